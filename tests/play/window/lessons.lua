-- Every lesson is played from the menu to its last card, as its texts ask; then the prologue.
local player, steps, pupil, each = require "player", require "steps", require "pupil", require "each"
local trips = require "trips"
local T = CS.Tolvaran

local function mark(name) return T.PlayerDataMgr.Instance.PlayerMiscData:GetInt("TEACHING_" .. name) end

local names = {"LookAround", "Orders", "Building", "Stores", "Work", "Cultivate", "Treasures", "Fights", "Formations", "Trade", "World"}
pupil.choose(names[1])
player.waitUntil("the main screen", function() return T.GameWatch.InGame and T.Wnd_GameMain.Ready end, 6000)
player.press(T.Wnd_GameMain.Instance.contentPane.m_MiniBtns.m_EnterBook)
steps.window("Wnd_TeachingTip")
assert(not steps.shown("Wnd_TreasureBook"), "what was opened before the lesson lies over it")
-- What has come of the orders
local results = {
  Building = function(map)
    for _, kind in ipairs{"Door", "Bed"} do
      assert(map.Things:FindBuildingForName(kind).Count > 0, "the house has no " .. kind)
    end
  end,
  Stores = function() assert(T.AreaMgr.Instance:GetAreas("Plant")[0].PlantName ~= "", "nothing is sown") end,
  Fights = function()
    local rabbit
    for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
      if npc.Camp == T.g_emFightCamp.Enemy and npc.RaceDefName == "Rabbit" then rabbit = npc end
    end
    assert(rabbit, "no enemy has come")
    assert(rabbit.IsDeath or rabbit.HealthValue < 0.5, "nobody fights")  -- how soon it falls is left to chance
  end,
}
for i, name in ipairs(names) do
  pupil.learn(name)
  if results[name] then results[name](T.World.Instance.map) end
  assert(mark(name) == 1, name .. " isn't marked as finished")
  local card = steps.window("Wnd_TeachingTip").contentPane
  steps.look(name .. "-end")
  player.press(i < #names and card.m_n8 or card.m_n7)
end

-- Who stays in the world of a lesson can leave it like any other.
local traveller
for npc in each(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
  if npc.IsDisciple then traveller = npc end
end
trips.go("Place_SouthForest", {traveller.ID})
T.GameWatch.Instance:Back2Menu(false, false)

player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)
pupil.choose("FristTeach")
local last = pupil.prologue()
assert(last:find("序章") or last:find("prologue"), "the prologue stops before its last card")
assert(T.PlayerDataMgr.Instance.PlayerMiscData:GetInt("Teach") > 0, "the prologue isn't marked as played")
