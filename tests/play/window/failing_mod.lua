-- A mod that fails while saving loses its own data, not the game; and the player is told.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
game.attend()
game.lua([[
  GameMain:NewMod("Broken lantern").OnSave = function() error("no oil") end
  GameMain:NewMod("Muddled").OnSave = function() return {} end
  GameMain:GetMod("_TimeScript"):AddWaitScript(2, "kept = true")
]])
local name = game.save("with a faulty mod")
local dialog = steps.window("Wnd_Message")
assert(player.find(function(e) return (e.text or ""):find("Broken lantern, Muddled") end, dialog), "they aren't named")
steps.look("failing-mod")
steps.confirm()
game.load(name)
game.run(3)
assert(game.lua("return kept"), "the data of sound scripts is lost too")
