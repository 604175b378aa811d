-- The same seed makes the same game: twice in one process, and in every other one (see hash.txt of the caller).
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
