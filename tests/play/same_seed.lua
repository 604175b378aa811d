-- The same seed makes the same game, twice in one process. processes/driver compares two processes by what is printed.
local function play()
  game.new{seed = "valley", size = 96}
  game.run(30)
  return game.hash()
end
local first, second = play(), play()
print(first)
assert(first == second, "two games of one seed differ")
game.new{seed = "mountain", size = 96}
game.run(30)
assert(game.hash() ~= first, "another seed makes the same game")
