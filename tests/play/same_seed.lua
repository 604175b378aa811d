-- The same seed makes the same game, twice in one process, and looking at it as a save does changes nothing.
-- processes/driver compares two processes by what is printed.
local T = CS.Tolvaran
local function play(looked)
  game.new{seed = "valley", size = 96}
  local words, somebody = "", T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  for _ = 1, 20 do words = words .. T.GMyUBB.Tell("[rand_string=a,b]", somebody) end
  game.run(20)
  if looked then game.hash() end
  game.run(10)
  return game.hash(), words
end
local first, words = play(true)
local second, others = play(false)
print(first)
assert(first == second, "two games of one seed differ")
assert(words == others, "the stories of the last game change the words of the next")
game.new{seed = "mountain", size = 96}
game.run(30)
assert(game.hash() ~= first, "another seed makes the same game")
