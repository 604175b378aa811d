-- A save that a test made in another process is loaded and saved once more: the same body. Two loads of it go on
-- alike for a day.
local saves = require "saves"
local name = game.adopt(arg[0])

-- What has come due by the calendar happens when play begins, and would be a difference.
local calendar = CS.Tolvaran.SchoolScheduleMgr
calendar():TryLoadSetting(false)
calendar.SortedSche:Clear()
calendar.SortedYearSche:Clear()

game.load(name)
local difference = saves.difference(name, game.save("again"))
assert(not difference, "loading changes the game" .. (difference or ""))

local function nextDay()
  game.load(name)
  game.run(600)
  return game.hash()
end
assert(nextDay() == nextDay(), "two loads of one save go different ways")
