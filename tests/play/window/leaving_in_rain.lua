-- Whoever goes back to the main menu while it rains gets there: each frame on the way is drawn.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
T.World.Instance.Weather:BeginWeather("Drizzle", true)
game.run(4)
game.attend()
game.drawAll()
game.frames(60)
game.key("Escape")
player.press(player.captioned("回到主菜单"))
steps.confirm()
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)
game.frames(60)
