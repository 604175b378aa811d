-- What the simulation costs on the largest map: ./play --headless bench/game/simulation.lua [CASE ...]
-- Running is measured in processor time, waiting for a game or a save by the clock.
local crowd = require "crowd"
local Step = 1 / 15

local function figure(name, value) print(("figure %s %g"):format(name, value)) end

local function waited(act, ...)
  local begin = game.clock()
  act(...)
  return game.clock() - begin
end

local function begin(people)
  math.randomseed(1)
  game.new{seed = "valley", size = 192}
  game.run(1)
  crowd.growTo(people)
end

-- How many times faster than real time the game runs, and its longest step in milliseconds.
local function speed(seconds)
  local begin, longest = os.clock(), 0
  for _ = 1, seconds / Step do
    local before = os.clock()
    game.run(Step)
    longest = math.max(longest, os.clock() - before)
  end
  return seconds / (os.clock() - begin), longest * 1000
end

local function printManagers(seconds)
  local names, sum = {}, 0
  for name, time in pairs(seconds) do names[#names + 1], sum = name, sum + time end
  table.sort(names, function(a, b) return seconds[a] > seconds[b] end)
  for _, name in ipairs(names) do
    if seconds[name] > sum / 200 then print(("share %s %.1f"):format(name, 100 * seconds[name] / sum)) end
  end
end

local function busyColony(people)
  begin(people)
  crowd.area("Storage", 3, 10)
  crowd.orderRocks(3.2 * people // 1)
  if people > 250 then crowd.orderTrees(people) end  -- there are too few places for rocks
  game.run(5)
end

local function megabytes(what)
  return tonumber(io.open("/proc/self/status"):read("a"):match(what .. ":%s*(%d+)")) / 1024
end

local cases = {}

-- The first thing that this process reads: nothing of it is known yet.
function cases.definitions()
  local managers = CS.Tolvaran.MainManager()
  figure("definitions", waited(managers.ResPreInit, managers, false))
  managers:Destroy()
end

function cases.start() figure("new_game", waited(game.new, {seed = "valley", size = 192})) end

function cases.idle()
  begin(3)
  figure("idle_speed", (speed(300)))
end

function cases.work()
  busyColony(250)
  local times, longest = speed(60)
  figure("work_speed", times)
  figure("longest_step", longest)
end

function cases.burdened()
  busyColony(250)
  assert(crowd.orderUnreachable(1000) == 1000, "this map has too few rocks out of reach")
  figure("burdened_speed", (speed(60)))
end

function cases.shares()
  busyColony(250)
  printManagers(game.profile(function() game.run(60) end))
end

function cases.crowd()
  local times, longest = 0, math.huge
  for _ = 1, 3 do
    busyColony(1000)
    local now, step = speed(60)
    times, longest = math.max(times, now), math.min(longest, step)
  end
  figure("crowd_speed", times)
  figure("crowd_longest_step", longest)
end

-- The same hundred people live through 120 days, with room for their goods and medicine for their wounds.
function cases.age()
  begin(100)
  crowd.area("Storage", 3, 25)
  for day = 1, 120 do
    crowd.feed()
    if day % 5 == 1 then
      for _, cure in ipairs{"WoundPowder", "HeartPowder", "MeridianBalm", "ColdPowder"} do crowd.give("Item_" .. cure, 5) end
    end
    crowd.orderAtRandom(20)
    CS.Tolvaran.MainManager.Instance:Play(10, false)  -- the longer steps of the highest speed: it takes a third
    game.run(600)
    if day == 1 or day == 120 then game.save("day" .. day) end
  end
end

local function dayFrom(save)
  math.randomseed(1)
  figure("loaded", waited(game.load, save))
  crowd.feed()
  crowd.orderAtRandom(20)
  local begin = os.clock()
  game.run(600)
  figure("day", os.clock() - begin)
  figure("memory", megabytes("VmRSS"))
end
function cases.day1() dayFrom("day1") end
function cases.day120() dayFrom("day120") end

-- What the player waits for, and the memory that the program takes with everything drawn.
function cases.pictures()
  local player = require "player"
  game.lockstep(false)
  player.menu()
  game.watch(1)
  figure("menu", game.clock())
  while game.clock() < 3 do game.watch(1) end  -- nobody chooses a save at once
  figure("loaded", waited(function()
    game.load("day120")
    game.watch(1)
  end))
  game.watch(200)
  figure("memory", megabytes("VmHWM"))
end

-- The people come a few each day, as they do in a game.
function cases.saves()
  begin(3)
  crowd.area("Storage", 3, 8)
  for day = 1, 30 do
    crowd.growTo(day < 28 and 3 + day or 100)
    crowd.feed()
    crowd.orderAtRandom(10 + day)
    game.run(600)
  end
  crowd.growTo(100)
  figure("save", waited(game.save, "large"))
  figure("load", waited(game.load, "large"))
  figure("save_size", #require("saves").read(game.file("large")) / 1e6)
end

-- The longest time for which the picture stands still, in milliseconds.
function cases.automatic_save()
  busyColony(250)
  game.lockstep(false)
  local best = math.huge
  for _ = 1, 3 do
    local done, longest = false, 0
    CS.Tolvaran.MainManager.Instance:DoAutoSave(0, true, nil, function(saved) done = assert(saved, "it failed") end)
    while not done do
      local begin = game.clock()
      game.frames(1)
      longest = math.max(longest, game.clock() - begin)
    end
    best = math.min(best, longest)
  end
  game.lockstep(true)
  figure("save_standstill", 1000 * best)
end

function cases.journey()
  local trips = require "trips"
  local party = trips.sect(3)
  crowd.growTo(100)
  game.run(5)
  figure("party_window", 1000 * waited(CS.Tolvaran.Wnd_SelectNpc4Map.ShowPlace, "Place_Seat2"))
  game.key("Escape")
  figure("going", waited(trips.go, "Place_Seat2", party))
  figure("coming_home", waited(trips.leave))
  local adventures = require "adventures"
  figure("entering", waited(adventures.enter, "MirrorValley", party))
  figure("switching", waited(adventures.switch, "MirrorLake"))
  figure("returning", waited(adventures.leave))
end

function cases.gongs()
  begin(3)
  local T, count, wanted = CS.Tolvaran, 100, CS.Tolvaran.RandomRuleInfo()
  wanted.lv = 4
  figure("made_up_gong", 1000 / count * waited(function()
    for _ = 1, count do T.PracticeMgr.Instance.RGongMgr:Random(nil, wanted, false) end
  end))
end

for i = 0, arg.Count - 1 do cases[arg[i]]() end
if arg.Count == 0 then
  for _, name in ipairs{"definitions", "start", "idle", "work", "shares", "saves", "gongs"} do cases[name]() end
end
