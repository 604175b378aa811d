-- Days of random orders with a save on each: the invariants hold, nothing leaks, no error is logged.
local crowd, saves = require "crowd", require "saves"
local Days = os.getenv("TOLVARAN_LONG") and 30 or 2
math.randomseed(tonumber(arg.Count > 0 and arg[0] or 7))

local function noErrors(when)
  local errors = game.errors()
  assert(errors == "", when .. ":\n" .. errors)
end

game.new{seed = "valley", size = 96}
crowd.growTo(6)
local first = game.save("start")

local function objectsOfFirstDay()
  game.load(first)
  return game.objects()
end
local objects = objectsOfFirstDay()

crowd.area("Storage", 4, 5)
local watch = require("invariants").begin()
for day = 1, Days do
  crowd.feed()
  watch:scatter()
  for _ = 1, 4 do
    crowd.orderAtRandom(4)
    for _ = 1, 15 do
      game.run(10)
      watch:look()
    end
  end
  CS.Tolvaran.SchoolScheduleMgr.Instance:OnStep(0)  -- after a load, what is due happens at once
  local saved = game.save("day " .. day)
  if day % 3 == 1 then  -- a game must also bear days without a load
    game.load(saved)
    watch:followLeavers()
    local difference = saves.difference(saved, game.save("again"))
    assert(not difference, "loading day " .. day .. " changes the game" .. (difference or ""))
  end
  noErrors("day " .. day)
end
watch:finish()

game.save("end")
CS.Tolvaran.MainManager.Instance:DoSave(false, false, "end")  -- over it, as players do
game.run(1)

-- All objects are known to the program, so the sanitizer sees none of them as lost: they are counted.
local kept = objectsOfFirstDay() - objects
noErrors("the end")
assert(kept < 100, kept .. " objects outlive their game")  -- a few are made once and serve all games
