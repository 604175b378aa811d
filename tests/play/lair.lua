-- The great beast sleeps on in a loaded game, wakes when a box goes, and doesn't starve then. Its boxes are worth it.
local cultivators = require "cultivators"
local T = CS.Tolvaran
local function find(kind, fits)
  for _, thing in pairs(T.ThingMgr.Instance:GetThingList(kind)) do
    if fits(thing) then return thing end
  end
end
local function sleeper() return find(T.g_emThingType.Npc, function(npc) return npc.JobEngine:IsInJob("JobYSSleep") end) end

game.new{seed = "valley", size = 96}
game.run(5)
game.load(game.save("lair"))
game.run(5)
local beast = assert(sleeper(), "loading wakes the beast")
local lair = T.AreaMgr.Instance:FindAreaByID(beast.GuardAreaId)
T.ThingMgr.Instance:RemoveThing(find(T.g_emThingType.Plant, function(plant)
  return plant.def.Name:find("^Box_") and lair:GridInArea(plant.Key)
end))
game.run(5)
assert(not sleeper(), "it sleeps through the theft")
local food = beast.Needs:GetNeedValue(T.g_emNeedType.Food)
game.run(60)
assert(beast.Needs:GetNeedValue(T.g_emNeedType.Food) >= food, "it starves in its lair")

-- Whoever takes them apart finds something in both kinds, once the beast is gone.
T.ThingMgr.Instance:RemoveThing(beast)
local map = T.World.Instance.map
for _, contents in ipairs{{"Box_Corpse", "Item_Drug"}, {"Box_Cargo", "Item_Cloth"}} do
  local kind, goods = table.unpack(contents)
  local box = find(T.g_emThingType.Plant, function(plant) return plant.def.Name == kind end)
  local npc = map.Things:GetPlayerActiveNpcs()[0]
  npc:SetPostion(map:GetWalkableAround(box.Key, 2, true, 1))
  npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobMine", box:AddCommand("Mine")))
  cultivators.runUntil(kind .. " to be opened", 60, function() return not box.IsValid end)
  local found = find(T.g_emThingType.Item, function(item) return item.def.Name == goods end)
  assert(found, kind .. " is empty")
end
