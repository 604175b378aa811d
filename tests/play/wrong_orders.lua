-- A script gives orders to things that can't have them. People try a few times, and then do what else is to be done; the
-- author reads in which line he gave them.
local T = CS.Tolvaran
local crowd = require "crowd"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
crowd.give("Item_Wood", 1)
game.lua[[
  local T = CS.Tolvaran
  local things, map = T.ThingMgr.Instance, T.World.Instance.map
  local home = map.Things:GetPlayerActiveNpcs()[0].Key
  local lantern = things:AddBuildingThing(map:GetWalkableAround(home, 5, true, 4), "Lantern", map, "Item_Wood")
  lantern:BuildFinish()
  local log = things:GetThingList(T.g_emThingType.Item, "Item_Wood")[0]
  log:AddCommand("Mine")
  log:AddCommand("Cutoff")
]]
local told = ""
for _ = 1, 20 do
  game.run(5)
  told = told .. game.errors()
end
for _, text in ipairs{
  "chunk:7: Nobody can do the order Mine on Item_Wood",
  "chunk:8: Nobody can do the order Cutoff on Item_Wood",
} do
  local _, times = told:gsub(text, "")
  assert(times == 1, ("%s: told %d times"):format(text, times))
end

-- Also in a save that has them already
game.load(game.save("wrong orders"))
local things, map = T.ThingMgr.Instance, T.World.Instance.map
local home = map.Things:GetPlayerActiveNpcs()[0].Key

-- An alarm calls people to any of the player's buildings, and the button there ends it.
local lantern = things:GetThingList(T.g_emThingType.Building, "Lantern")[0]
lantern:AddCommand("Alarmbell")
game.run(5)
local function comesToAlarm()
  for _, npc in pairs(map.Things:GetPlayerActiveNpcs()) do
    if npc.JobEngine:IsInJob("JobAlarmbell") then return true end
  end
end
assert(comesToAlarm(), "nobody comes")
for _, button in pairs(T.ThingUICommandDefine.Offered(T.g_emSelectThingSort.Building, lantern, nil, false)) do
  if button.IsActed(lantern, nil) then button.Act(lantern, nil) end
end
assert(not lantern:CheckCommandSingle("Alarmbell", true), "the alarm goes on")

local function add(plant, distance, order)
  local thing = things:AddPlantThing(map:GetWalkableAround(home, distance, true, distance - 1), plant, map)
  thing:AddCommand(order)
  return thing
end
local rock, tree = add("RockBrown", 7, "Mine"), add("TreePine", 9, "Cutoff")
require("colony").await(200, function() return (rock.IsValid or tree.IsValid) and "nobody mines or fells any more" end, 5)
