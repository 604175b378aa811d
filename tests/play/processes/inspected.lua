-- A game that waits to be looked into, until the file "enough" appears in the player's folder.
game.new{seed = "inspected", size = 96, quiet = true}
print("ready")
local function exists(name)
  local file = io.open(game.folder .. "/" .. name)
  return file and file:close()
end
local limit = game.clock() + 120
while not exists("enough") and game.clock() < limit do game.frames(1) end
print("errors:" .. game.errors())
