-- A loaded game is the saved one, and two loads of one save go on alike.
game.new{seed = "valley", size = 96}
game.run(60)
local saved = game.hash()
local name = game.save("first")

local function load()
  game.load(name)
  local loaded = game.hash()
  game.run(60)
  return loaded, game.hash()
end
local loaded, later = load()
assert(loaded == saved, "the loaded game differs from the saved one")
local again, laterAgain = load()
assert(again == loaded and laterAgain == later, "two loads of one save differ")
