-- People who are left without beds, roof and kitchen lose heart.
local colony = require "colony"
colony.start{seed = "valley", size = 96}
local function mood()
  local people, sum = colony.people(), 0
  for _, npc in ipairs(people) do sum = sum + npc.PropertyMgr.MoodData.RealMoodValue end
  return sum / #people
end
game.run(colony.Day)
assert(mood() > 45, "one night in the open is too much: " .. mood())
game.run(5 * colony.Day)  -- the joy of arriving has passed
colony.await(8 * colony.Day, function() return mood() > 55 and "a hard life doesn't show: " .. mood() end, 60)
