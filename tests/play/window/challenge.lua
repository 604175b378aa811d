-- A challenge from the list of lessons: its cards, and a bad bed. A tripod of another material mends it.
local player, steps, pupil = require "player", require "steps", require "pupil"
local T = CS.Tolvaran
pupil.choose("Bed")
player.press(steps.window("Wnd_TeachingTip").contentPane.m_n7)
pupil.read(4)

local map, ui, screen = T.World.Instance.map, T.UILogicMgr.Instance, T.Wnd_GameMain.Instance.UIInfo
assert(not T.GameMain.Instance.TeachMode, "the game isn't the player's own")
local tripod = map.Things:FindBuildingForName("Building_SmallTripod")[0]
T.MapCamera.Instance:LookKey(tripod.Key)
player.press(screen.m_MainMenu:getChild("Building"))
local menu = screen.m_MainList
player.press(player.captioned("生活", menu.m_ListType))
player.press(player.captioned("灯火与装饰", menu.m_ListLable))
local offered = menu.m_List:getChild("Building_SmallTripod")
menu.m_List:scrollToView(menu.m_List:getChildIndex(offered))
player.press(offered.m_n103)
player.press(menu.m_StuffList:getChild("Item_SilverBlock"))
player.clickCell(tripod.Key - 2)  -- at the other side of the bed
assert(T.Wnd_GameMain.Instance.UIInfo.m_TeachPanel.showing and not screen.m_n257.showing, "the goal isn't told")
steps.look("planned")
player.confirmOnMap()
game.key("Escape")
game.key("Escape")
player.press(screen.m_cmds:getChild("Dismantle"))
player.clickCell(tripod.Key)
steps.look("removed")
if screen.m_n157.showing then player.confirmOnMap() end
game.key("Escape")
game.attend()
steps.await("the bed to be mended", 3000, function() return steps.shown("Wnd_Teach") end)
steps.look("mended")
assert(steps.shown("Wnd_Teach").contentPane.m_title.text:find(T.TFMgr.Get("恭喜你完成挑战！您可以回到主菜单选择其他内容或者继续游戏。"), 1, true), "no congratulation")
game.quit(0)
