-- A save holds the game that the player sees, whatever scripts do to it while it is written, and mend once that is over.
local mods, player, saves = require "mods", require "player", require "saves"
local steps, trips = require "steps", require "trips"
local T = CS.Tolvaran

mods.make("Calm", {["Scripts/it.lua"] = [[
  local T, events = CS.Tolvaran, GameMain:GetMod("_Event")
  local Calm, former = GameMain:NewMod("Calm"), nil
  local function spoil(when)
    if WHEN ~= when or former then return end
    former = {}
    for _, it in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do former[it], it.Count = it.Count, 1 end
    local stone = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_RockBrown")
    for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do former[npc], npc.def = npc.def, stone end
    former.year, T.World.Instance.YearCount = T.World.Instance.YearCount, 99
    TIMES = (TIMES or 0) + 1
  end
  local function mend()
    for one, value in pairs(former or {}) do
      if one == "year" then T.World.Instance.YearCount = value
      elseif type(value) == "number" then one.Count = value
      else one.def = value end
    end
    former = nil
  end
  local function whileSaving(when) if T.GameWatch.Instance.Saving then spoil(when) end end
  function Calm:OnSave() spoil("OnSave") return "kept" end
  function Calm:OnLoad(text) KEPT = text end
  function Calm:OnSyncSave() spoil("OnSyncSave") end
  function Calm:OnRender()
    whileSaving("OnRender")
    if not T.GameWatch.Instance.Saving then mend() end
  end
  function Calm:OnInit()
    for _, event in pairs{"FreeStep", "GameSpeedChange"} do
      events:RegisterEvent(T.g_emEvent[event], function() whileSaving(event) end)
    end
    events:RegisterEvent(T.g_emEvent.FreeStep, function() spoil("any step") end)
  end
  local Vow = GameMain:GetMod("_ModifierScript"):Class("CalmVow")
  function Vow:GetSaveData() spoil("GetSaveData") return "sworn" end
  function Vow:LoadData(_, _, text) SWORN = text end
]], ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List>
  <Modifier Name="Calm vow" Parent="Lasting"><LuaClassName>CalmVow</LuaClassName></Modifier>
</List></ModifierDefs>]]})
mods.use("Calm")
local ids = trips.sect(3)
trips.again(ids[1]):AddModifier("Calm vow")

local function seen()
  local goods, people = 0, 0
  for _, it in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do goods = goods + it.Count end
  for _ in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do people = people + 1 end
  return ("%d people, %d goods, year %d"):format(people, goods, T.World.Instance.YearCount)
end

-- In a step that none knows
local function saveInTime()
  local watch = T.GameWatch.Instance
  local last = watch.LoadFile
  T.GameMain.Instance.CloseAutoSave = false
  T.MainManager.Instance:NeedSave()
  player.waitUntil("an automatic save", function() return watch.LoadFile ~= last and not watch.Saving end, 9000)
  T.GameMain.Instance.CloseAutoSave = true
end

local slot = game.file(game.save("main")):match("(.*)/")
local seenThen = {}
for _, when in ipairs{"OnSave", "GetSaveData", "OnRender", "FreeStep", "GameSpeedChange", "any step"} do
  game.lua(("WHEN, TIMES = %q"):format(when))
  if when == "any step" then saveInTime() else steps.autosave() end
  assert(game.lua("return TIMES"), "nothing was tried: " .. when)
  game.lua("WHEN = nil")
  game.frames(2)
  seenThen[when] = seen()
  saves.write(slot .. "/" .. when .. ".save", saves.read(game.file(T.GameWatch.Instance.LoadFile)))
end

-- At home everybody waits for those who come back from a journey.
local people = seen():match("%d+")
game.lua("WHEN = 'OnSave'")
trips.go("Place_SouthForest", {ids[1]})
trips.leave()
assert(seen():match("%d+") == people, "a journey costs the sect its people: " .. seen())

game.load("OnSave")
assert(game.lua("return KEPT .. SWORN") == "keptsworn", "what scripts keep is lost")
mods.use()
for when, before in pairs(seenThen) do
  game.load(when)
  assert(T.GameUlt.GetSaveHead(game.file(when)).Year == T.World.Instance.YearCount, "the list of saves tells another year")
  assert(seen() == before, ("%s leaves %s of %s"):format(when, seen(), before))
end
