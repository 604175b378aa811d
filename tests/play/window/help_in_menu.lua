-- The main menu has read no definitions, yet its help has pages and its achievements can be looked at.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()
player.press(menu.m_n110)
local help = steps.window("Wnd_Help")
assert(help.modal and help.contentPane.m_menu.numItems > 0, "the help is empty")
local function search(word)
  player.write(help.contentPane.m_F.m_title, word)
  game.key("Return")
  return help.contentPane.m_Text.text
end
local gods = T.UILogicMgr.Instance:GetHelpDef("GodWay").Title
assert(search(gods:lower()):find(gods, 1, true), "a page isn't found by its title")
assert(search("no such thing"):find(gods, 1, true) and steps.shown("Wnd_PublicTips"), "nothing tells that nothing was found")
steps.look("help")
player.press(help.closeButton)
T.Wnd_Help.ShowHelp("Formations")
local topics = T.Wnd_Help.Instance.contentPane.m_menu
topics.scrollPane:scrollToView(topics:getChildAt(2).m_childitem:getChildAt(9))
game.frames(2)
local before = topics.scrollPane.posY
player.press(topics:getChildAt(2).m_childitem:getChildAt(9))
game.frames(2)
assert(before > 0 and topics.scrollPane.posY == before, "the list moves under the mouse")
player.press(T.Wnd_Help.Instance.closeButton)
player.press(menu.m_n147)
player.press(steps.window("Wnd_AchievementsEntrance").contentPane.m_n78)
local list = steps.window("Wnd_Achievement").contentPane
player.press(list.m_n36:getChildAt(4))
assert(list.m_n62.showing)
steps.look("achievements")
