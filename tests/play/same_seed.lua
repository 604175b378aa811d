-- The same seed makes the same game, twice in one process, and looking at it as a save does changes nothing.
-- processes/driver compares two processes by what is printed.
local function play(looked)
  game.new{seed = "valley", size = 96}
  game.run(20)
  if looked then game.hash() end
  game.run(10)
  return game.hash()
end
local first, second = play(true), play(false)
print(first)
assert(first == second, "two games of one seed differ")
game.new{seed = "mountain", size = 96}
game.run(30)
assert(game.hash() ~= first, "another seed makes the same game")
