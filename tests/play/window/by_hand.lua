-- With the mouse: an order for trees is chosen, dragged and confirmed; people and things are selected; walls are
-- planned, and one of them is taken back.
local player = require "player"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map, ui = T.World.Instance.map, T.UILogicMgr.Instance
local screen = T.Wnd_GameMain.Instance.UIInfo
local npc = map.Things:GetPlayerActiveNpcs()[0]
T.MapCamera.Instance:LookKey(npc.Key)

local function orders()
  local list = T.CommandMgr.Instance.m_mapCommands["Log"]
  return list and list.Count or 0
end

player.press(screen.m_cmds:getChild("Log"))
local below = screen.m_HeadMsg.m_note
player.drag(635, 345, 645, 355)
assert(below.text:find("foot"), "nobody says that the frame holds no tree")
player.press(screen.m_n167)
player.drag(300, 250, 900, 500)
assert(orders() == 0 and ui:GetCurMode().InWaitConfirm, "the order doesn't wait")
assert(not below.text:find("foot"), "the frame is called empty")
for i = 0, ui:GetCurMode().LastGrid.Count - 1, 40 do player.clickCell(ui:GetCurMode().LastGrid[i]) end
assert(orders() == 0 and ui:GetCurMode().InWaitConfirm, "a click gives the order at once")
player.confirmOnMap()
assert(orders() > 0, "no tree is ordered")
player.click(640, 300, 1)
assert(ui.Mode == ui.DefaultMode, "the right button doesn't end the mode")
player.click(640, 350)
assert(ui.BasicMode.CurSelectThing == npc, "nobody is selected")
local goods = map.Things:FindItem(npc, 9999, "Item_Wood")
T.MapCamera.Instance:LookKey(goods.Key)
-- Nobody stands there, who would be taken before all things. A note comes up while the button is held.
game.mouse{x = 590, y = 320, down = 0}
player.point(740, 460)
local note = T.Wnd_Message.Show("!", 1)
game.mouse{x = 740, y = 460, up = 0}
note:Hide()
assert(ui.BasicMode.SelectThings.Count > 5, "the things on the ground aren't selected")

T.MapCamera.Instance:LookKey(npc.Key)

local function buildings()
  local list = map.Things:GetTypeThing(T.g_emThingType.Building)
  return list and list.Count or 0
end
local before = buildings()
for button = 0, 1 do  -- to select somebody, and to follow him
  player.press(screen.m_MainMenu:getChild("Building"))
  player.press(screen.m_lisNpcs:getChildAt(button), button)
  game.frames(2)
  assert(screen.m_thinginfo.showing, "the build menu hides who is clicked")
end
player.press(screen.m_MainMenu:getChild("Building"))
player.press(screen.m_MainList.m_List:getChildAt(0).m_n103)
player.drag(900, 250, 1000, 330)
player.confirmOnMap()
assert(buildings() == before + 10, "not the ten walls are planned")
player.click(1000, 280, 1)  -- the wall, then the menu
player.click(1000, 280, 1)
game.run(0.1)  -- the game goes on
player.click(900, 250)
local actions = screen.m_thinginfo.m_cmdbnts
player.press(actions:getChildAt(actions.childCount - 1))
assert(buildings() == before + 9, "the wall isn't taken back")
