-- How long the player waits: tolvaran --pictures --headless bench/start.lua
-- The stories' seconds are not counted, since frames follow each other at once here.
local player, steps = require "player", require "steps"

local function draw()
  local file = os.tmpname()
  game.shot(file)
  os.remove(file)
end

local menu = steps.menu()
draw()
print(("start to menu: %.2f s"):format(game.clock()))
player.press(menu.m_n6)
local began = game.clock()
steps.enter(steps.begin(steps.classic()), "Bench")
draw()
print(("menu to running new game: %.2f s"):format(game.clock() - began))
