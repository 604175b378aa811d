-- From a running game into a lesson; steps are skipped, the lesson left. The game that was saved before goes on, and
-- mouse and keys work as before. The prologue can be left, too.
local player, steps, pupil, editor = require "player", require "steps", require "pupil", require "map_editing"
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
local skipped = 0
pupil.playUntil(function()  -- up to the third task
  assert(not lessons.Error, "a skipped step leaves the next one without its aim")
  if lessons.canskip then
    local step = lessons.step
    player.press(buttons.m_n40)
    steps.look("skip")
    steps.confirm()
    player.waitUntil("the next step", function() return lessons.step ~= step end)
    skipped = skipped + 1
  end
  return lessons.tasknum == 3 and not lessons.NoQuit
end)
assert(skipped > 1, "nothing can be skipped")

for _ = 1, 2 do  -- the first click may only close what the skipped step has opened
  if not lessons.InQuit then player.press(buttons.m_n39) end
  game.frames(10)
end
steps.look("quit")
steps.confirm()
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)

-- From a map that is being drawn, which is kept, too
editor.new("valley")
editor.system("教程")
pupil.pick("LookAround")
steps.confirm()
steps.window("Wnd_TeachingTip")
assert(io.popen(("find '%s/Mods' -name map.txt"):format(game.folder)):read("l"), "the drawn map is gone")
T.GameWatch.Instance:Back2Menu(false, false)
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)

steps.goOn()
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

game.attend()
game.key("Escape")
player.press(player.captioned("教程"))
pupil.pick("FristTeach")
steps.confirm()
player.waitUntil("the first words", function() return steps.shown("Wnd_TalkPanel") end, 6000)
player.press(steps.window("Wnd_TeachShow").contentPane.m_n39)
steps.look("quit-prologue")
steps.confirm()
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)
