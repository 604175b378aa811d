-- However much room a stranger's texts ask for, the player gets out of what he has brought.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()
steps.look("menu")
assert(T.TFMgr.Instance.lan == "odd")
assert(player.reaches(menu.m_n92), "the game can't be left")

player.press(menu.m_n46)
local manager = steps.window("Wnd_WorkShopUIManager").contentPane
game.frames(20)
steps.look("mods")
for i = 0, manager.m_n85.childCount - 1 do
  local row = manager.m_n85:getChildAt(i)
  if row.m_n4.title == "Tongue" then player.press(row.m_n1) end
end
player.press(manager.m_back)
player.waitUntil("the mod to be off", function() return T.ModsMgr.Instance.Mods.Count == 0 end)

menu = steps.menu()
player.press(menu.m_n12)
local settings = steps.window("Wnd_Setting").contentPane
game.frames(20)
steps.look("settings")
assert(player.reaches(settings.m_n200), "no setting can be kept")
steps.choose(settings.m_LagSelect, 0)
steps.look("chosen")
assert(T.TFMgr.Instance.TargetLanguage ~= "odd")
