-- From a running game into a lesson; a step is skipped, the lesson left. The game that was saved before goes on, and
-- mouse and keys work as before.
local player, steps, pupil = require "player", require "steps", require "pupil"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(4)
game.attend()
game.key("Escape")
player.press(player.captioned("教程"))
pupil.pick("LookAround")
steps.confirm()
player.press(steps.window("Wnd_TeachingTip").contentPane.m_n7)

local lessons, buttons = T.TeachingMgr.Instance, steps.window("Wnd_TeachShow").contentPane
pupil.playUntil(function() return lessons.canskip end)
local skipped = lessons.step
player.press(buttons.m_n40)
steps.look("skip")
steps.confirm()
player.waitUntil("the next step", function() return lessons.step ~= skipped and not lessons.NoQuit end)

for _ = 1, 2 do  -- the first click may only close what the skipped step has opened
  if not lessons.InQuit then player.press(buttons.m_n39) end
  game.frames(10)
end
steps.look("quit")
steps.confirm()
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)

player.press(steps.menu().m_n8)
local slots = steps.window("Wnd_NewSave").contentPane
player.waitUntil("the slots", function() return slots.m_n2.numItems > 0 end)
player.press(slots.m_n2:getChildAt(0))
player.press(slots.m_n11)
player.waitUntil("the game", function()
  return T.GameWatch.InGame and T.MainManager.Instance and T.MainManager.Instance.Runing
end, 6000)
game.attend(false)
steps.tidy()
T.MainManager.Instance:Pause(false)
local npc, selection = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0], T.UILogicMgr.Instance.BasicMode
T.MapCamera.Instance:LookKey(npc.Key)
game.frames(20)
player.clickCell(npc.Key)
steps.look("back")
assert(selection.CurSelectThing == npc, "nobody can be selected")
player.click(game.width / 2 + 200, game.height / 2 - 100, 1)
assert(not selection.CurSelectThing, "the right button does nothing")
game.key("Space")
assert(T.MainManager.Instance.Runing, "the keys do nothing")
