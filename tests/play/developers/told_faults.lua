-- The note about mods' errors waits while somebody reads where it would lie: here the first page of a new game.
local mods, steps = require "mods", require "steps"
mods.make("Wicks", {["Scripts/wicks.lua"] = [[
  local wicks = GameMain:NewMod("Wicks")
  function wicks:OnStep() if wicks.lit then error("no oil") end end
]]})
mods.use("Wicks")
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
game.attend()
steps.tidy()
game.lua("GameMain:GetMod('Wicks').lit = true")
game.run(0.2)
local note = steps.window("Wnd_PublicTips")
steps.look("note")
assert(note.UIInfo.visible, "nothing tells of the error")
steps.window("Wnd_SelectGongs2")
game.frames(60 * 20)
steps.look("page")
assert(not note.UIInfo.visible, "it covers what one reads")
local Tips = CS.Tolvaran.Wnd_PublicTips
Tips.PopupToCenterWaitSimple("On our way")
assert(Tips.allTips[Tips.allTips.Count - 1].name == "On our way", "other notes wait behind it")
steps.tidy()
steps.look("note again")
assert(note.isShowing and note.UIInfo.visible, "its time ran out behind the page")
