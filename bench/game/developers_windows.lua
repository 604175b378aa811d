-- How long the developers' windows take to open for the first time; runs with --test.
local player, steps, figures = require "player", require "steps", require "figures"
game.new{seed = "valley", size = 96, quiet = true}
game.run(20)
game.attend()
local T = CS.Tolvaran
local function laidOut(open)
  return function()
    open()
    game.hit{x = game.width / 2, y = game.height / 2}
  end
end
figures.first("tools", laidOut(T.TestManager.ShowTools))
steps.shown("Wnd_GM"):Hide()
figures.first("console", laidOut(T.Wnd_ConsoleWindow.ToShow))
steps.shown("Wnd_ConsoleWindow"):Hide()
game.frames(20)
T.Wnd_GameMain.Instance:ShowMainMenu()
game.frames(20)
local entry = player.captioned("秘闻事件选择工具")
figures.first("secrets_and_events", function() player.press(entry) end)
