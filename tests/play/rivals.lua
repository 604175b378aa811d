-- After some quiet days a sect with a golden core is challenged, a young one never. Whoever comes does so two days
-- later, also after a load, and is no stronger than those at home.
local colony, cultivators = require "colony", require "cultivators"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.SchoolMgr.Instance:CreateSchool()
local world, first = T.World.Instance, colony.people()[1]
local told
local function listen()
  T.EventMgr.Instance:RegisterEvent(T.g_emEvent.StoryTold, function(_, what) told = what[0] end)
end
local function isChallenged()
  told = nil
  T.GameMain.Instance.NoEvent = false
  game.lua("GMod.Rivals:Challenge()")
  T.GameMain.Instance.NoEvent = true
  return told ~= nil and told:find("^Story_Rival_") ~= nil
end
listen()

first.Practice:Up2Disciple("Gong_1_Shui")
cultivators.reach(first, "God")
world.DaySecond = 300
assert(not isChallenged(), "a young sect is challenged")
world.DayCount = 81
assert(isChallenged(), "nobody challenges a strong sect")
world.TolSecond = world.TolSecond + 600
assert(not isChallenged(), "one challenge follows on another")

T.MapStoryMgr.Instance:DidStorySelect("Story_Rival_Letter", first, 0, "", "")
game.load(game.save("challenged"))
T.GameMain.Instance.NoEvent = false
local strongest
T.EventMgr.Instance:RegisterEvent(T.g_emEvent.AddEnemies, function(_, who)
  for npc in colony.each(who[0]) do strongest = math.max(strongest or 0, npc.Practice.LogicStage) end
end)
local function run(seconds)
  for _ = 1, seconds // 10 do
    T.MainManager.Instance:Play(1, false)  -- raids pause the game
    pcall(game.run, 10)
  end
end
run(1150)
assert(not strongest, "they come too early")
colony.await(600, function()
  run(10)
  return not strongest and "they don't keep their word"
end)
assert(strongest <= 3, "one who stands alone meets foes of stage " .. strongest)
game.noErrors()
