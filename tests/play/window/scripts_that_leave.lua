-- A script may end the game, but the player is asked, and only once: what isn't saved is his.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
game.attend()
local Leave = "CS.Tolvaran.GameWatch.Instance:Back2Menu(true, true) CS.Tolvaran.GameWatch.QuitApplication()"

game.lua(Leave)
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
steps.tidy()
game.lua(Leave)
game.frames(10)
assert(not steps.shown("Wnd_Message"), "he is asked again")

game.load(game.save("kept"))
game.lua(Leave)
steps.confirm()
player.waitUntil("the menu", function() return steps.shown("Wnd_MainMenu") end)
