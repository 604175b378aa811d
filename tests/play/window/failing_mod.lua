-- A mod that fails while saving loses its own data, not the game; and the player is told.
local mods, player, steps = require "mods", require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
game.attend()
game.lua([[
  GameMain:NewMod("Broken lantern").OnSave = function() error("no oil") end
  GameMain:NewMod("Muddled").OnSave = function() return {} end
  GameMain:GetMod("_TimeScript"):AddWaitScript(2, "GameMain:GetMod('Sound'):Ring()")
]])
local name = game.save("with a faulty mod")
local dialog = steps.window("Wnd_Message")
assert(player.find(function(e) return (e.text or ""):find("Broken lantern, Muddled") end, dialog), "they aren't named")
steps.look("failing-mod")
steps.confirm()
local function rings()
  game.lua("GameMain:NewMod('Sound').Ring = function() rung = true end")
  game.run(3)
  return game.lua("return rung")
end
game.load(name)
assert(rings(), "the data of sound scripts is lost too")

-- A mod whose OnLoad fails doesn't keep the game from loading.
mods.make("Forgetful", {["Scripts/forgetful.lua"] = [[
  local module = GameMain:NewMod("Forgetful")
  function module:OnSave() return "a knot" end
  function module:OnLoad() error("what for?") end
]]})
mods.use("Forgetful")
game.load(name)
game.load(game.save("with a forgetful mod"))
assert(steps.window("Wnd_Message").UIInfo.m_text.text:find("Forgetful"), "it isn't named")
steps.look("forgetful-mod")
steps.confirm()
assert(rings(), "the scripts after it get nothing back")
