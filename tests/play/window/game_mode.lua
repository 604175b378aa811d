-- The choice of a mode waits for one, and leads on to the set-up.
local player, steps = require "player", require "steps"
steps.menu()
local window = CS.Tolvaran.Wnd_SelectGameMode()
window:Show()
game.frames(10)
player.press(window.contentPane.m_n73)
assert(window.showing, "no mode was chosen, yet the window closed")
player.press(window.contentPane.m_n8)
steps.look("mode")
player.press(window.contentPane.m_n73)
steps.window("Wnd_GameDIY")
