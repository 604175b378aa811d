-- A sensible player leads one disciple from the first day up to heaven, granted nothing. The long form plays three
-- games to their end, or those whose seeds are its arguments, and each season's save goes on; the short one sees the
-- first steps. What must hold holds all the while.
local colony = require "colony"
local player = require "sensible_player"
local T = CS.Tolvaran
local Earliest, Latest = 120, 300
local DaysPerDeath = 25  -- at the least: careful play seldom loses anybody

local function day() return T.World.Instance.DayCount end

-- How many of the sect have died; guests don't count.
local function countDead(ours)
  local dead = 0
  for _, npc in ipairs(colony.people()) do
    if npc.IsRealPlayerThing and not npc.IsRent then ours[npc.ID] = ours[npc.ID] or "lives" end
  end
  for id, state in pairs(ours) do
    local npc = colony.thing(id)
    if state == "lives" and npc and npc.IsDeath then
      ours[id] = "dead"
      if colony.long then print(("%s dies on day %d: %s"):format(npc:GetName(), day() + 1, npc.DieCause)) end
    end
    if ours[id] == "dead" then dead = dead + 1 end
  end
  return dead
end

local function play(wish, days)
  player.begin(wish)
  local invariants, stage, season = require("invariants").begin(player.spent()), 0, nil
  local ours, dead = {}, 0
  local function expect(holds, what) assert(holds, ("%s, day %d: %s"):format(wish.seed, day() + 1, what)) end
  local looks = 0
  local function watch()
    looks, dead = looks + 1, countDead(ours)
    if looks % 6 == 0 then invariants:look() else invariants:glance() end
  end

  while day() < days do
    player.playDay(watch)
    local pupil, now = player.pupil(), T.World.Instance.Weather:GetSeason()
    if pupil then
      expect(not pupil.IsDeath, pupil:GetName() .. " is dead")
      if pupil.IsGod then break end
      if pupil.Practice.LogicStage ~= stage then
        stage = pupil.Practice.LogicStage
        if colony.long then print(("%s: stage %d on day %d"):format(wish.seed, stage, day() + 1)) end
      end
    end
    if now ~= season then
      season = now
      if colony.long then
        game.load(game.save("season"))
        invariants:followLeavers()
      end
    end
  end
  invariants:finish()
  return player.pupil(), day() + 1, dead
end

if colony.long then
  local wishes = {{seed = "valley", size = 96}, {seed = "hill", size = 96}, {seed = "river", size = 128}}
  if arg.Count > 0 then wishes = {} end
  for seed in colony.each(arg) do table.insert(wishes, {seed = seed, size = 96}) end
  for _, wish in ipairs(wishes) do
    local pupil, day, dead = play(wish, Latest)
    assert(pupil.IsGod, ("%s: still at stage %d on day %d"):format(wish.seed, pupil.Practice.LogicStage, day))
    assert(day >= Earliest, ("%s: the end comes on day %d"):format(wish.seed, day))
    assert(dead * DaysPerDeath <= day, ("%s: careful play loses %d people"):format(wish.seed, dead))
    print(("%s: ascends on day %d; %d have died"):format(wish.seed, day, dead))
  end
else
  local pupil = play({seed = "valley", size = 96}, 10)
  assert(pupil.Practice.LogicStage >= 3, "the disciple doesn't rise")
  assert(pupil.MyPractice and pupil.MyPractice.def.Name == "SpiritCushion", "he has no place of his own")
end
