-- Part of window/account.lua: a fresh machine with the account of the first. The save is only in the cloud.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()
player.press(menu.m_n8)
local page = steps.window("Wnd_NewSave").contentPane
player.waitUntil("the slots", function() return page.m_n2.numItems == 1 end)
game.frames(20)
steps.look("only-in-the-cloud")
local slot = T.SaveMapHelper.AllSaves[0]
assert(not T.SaveMapHelper.SaveMaps[slot].MainSave)
player.press(page.m_n2:getChildAt(0))
player.press(page.m_n11)
player.waitUntil("the download", function()
  local data = T.SaveMapHelper.SaveMaps[slot]
  return data and data.MainSave and not steps.shown("Wnd_Message")
end, 3000)
game.frames(20)
steps.look("downloaded")
player.press(page.m_n2:getChildAt(0))
player.press(page.m_n11)
player.waitUntil("the game", function() return T.MainManager.Instance and T.MainManager.Instance.Runing end, 3000)
steps.await("some seconds of play", 10, function() return T.MainManager.Instance.PassedSeconds > 8 end)

