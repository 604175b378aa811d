-- With a sensible player three people see the spring: fed, whole, in a house, and one of them past the first neck.
-- Meanwhile raiders, recruits and finds come, and the invariants hold.
local colony = require "colony"
local player = require "sensible_player"
local T = CS.Tolvaran
local Need = T.g_emNeedType

local function play(wish)
  local function expect(holds, what)
    assert(holds, ("%s on %d, day %d: %s"):format(wish.seed, wish.size, T.World.Instance.DayCount + 1, what))
  end
  player.begin(wish)
  local firstDay = T.World.Instance.YearDayCount
  local first, starving = colony.people(), 0
  local invariants = require("invariants").begin(player.spent())
  local lair, raided = {}, false
  for npc in colony.each(T.ThingMgr.Instance.NpcList) do lair[npc.ID] = true end
  local function watch()
    invariants:look()
    for npc in colony.each(T.ThingMgr.Instance.NpcList) do
      raided = raided or npc.IsEnemyThing and not lair[npc.ID]
    end
    for _, npc in ipairs(first) do
      expect(not npc.IsDeath, npc:GetName() .. " is dead")
      if npc.Needs:GetNeedValue(Need.Food) <= 0 or npc.Needs:GetNeedValue(Need.Water) <= 0 then starving = starving + 1 end
    end
  end
  local function playUntil(day)
    while T.World.Instance.DayCount < day do player.playDay(watch) end
  end

  playUntil(5)
  expect(player.pupil(), "no foundation")
  for _, npc in ipairs(first) do expect(npc.MyRoom, npc:GetName() .. " has no bedroom") end
  playUntil(8)
  expect(player.pupil().Practice.StageIndex >= 1, "no breakthrough")
  for chapter = 1, 2 do
    for task in colony.each(T.TreasureBookMgr.Instance:GetTasksByChapter(chapter)) do
      expect(task.Progress >= task.fParam, "the task book has missed: " .. task.Desc)
    end
  end
  playUntil(T.World.Instance.Weather.YearLength - firstDay + 1)
  expect(T.World.Instance.Weather:GetSeason() == T.g_emSeason.Spring, "no spring")
  expect(starving < 10, "hunger or thirst next to the stores")
  expect(T.World.Instance.Warehouse.FoodCount > 200, "nothing left to eat")
  expect(player.pupil().Needs:GetNeedValue(Need.Practice) >= 30, "the pupil's essence has run out")
  expect(player.pupil().Needs:GetNeedValue(Need.MindState) >= 30, "the pupil's mind is broken")
  if colony.long then playUntil(45) end
  invariants:finish()
  expect(raided, "no raid")
  expect(#colony.people() > #first, "no recruit")
  expect(invariants.events.Luck, "no find")
end

play{seed = "valley", size = 96}
if colony.long then
  play{seed = "hill", size = 96}
  play{seed = "river", size = 128}
  play{seed = "lake", size = 128}
  play{seed = "pines", size = 192}
end
