-- A beginner's own game from the list of lessons: he sees his people, and his aims leave the menu free.
local player, steps, pupil = require "player", require "steps", require "pupil"
local T = CS.Tolvaran
pupil.choose("Beginner")
player.press(steps.window("Wnd_TeachingTip").contentPane.m_n7)
player.waitUntil("the game", function() return T.World.Instance and T.World.Instance.NewBee and not T.GameMain.Instance.TeachMode end)
game.attend()
steps.tidy()
steps.look("home")

local home, camera = T.GridMgr.Inst:Grid2Pos(T.World.Instance.map.BornCenter), T.MapCamera.Instance.Pos
assert(math.abs(home.x - camera.x) < 3 and math.abs(home.y - camera.y) < 3, "the view is elsewhere")
local screen = T.Wnd_GameMain.Instance.contentPane
assert(screen.m_n94.showing and screen.m_task.numItems == 6, "the aims are missing")
local aims, menu = screen.m_n94, screen.m_MainMenu
assert(aims.y + aims.height <= menu:toObject(T.Vector2(0, 0), screen).y, "the aims reach into the menu")
game.quit(0)
