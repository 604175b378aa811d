-- Incense before the shell of an ascended ancestor earns the favours that its buttons ask for.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
for _, item in ipairs{"Item_Wood", "Item_Herb"} do colony.give(item, 20) end
local ancestor = T.ThingMgr.Instance:AddNpc("Human", colony.home, colony.map(), T.g_emFightCamp.Player)
ancestor.Practice:Up2Disciple("Gong_4_None", 11)
local shell = colony.built("Building_YiTui1")
shell.Helper:SetNpc(ancestor)
ancestor:PickUp()

game.attend()
game.frames(60)
steps.settle()
T.UILogicMgr.Instance.BasicMode:SelectThing(shell)
game.frames(12)
player.press(player.captioned("祭祀", T.Wnd_GameMain.Instance.contentPane.m_thinginfo.m_cmdbnts))
local offerings = steps.window("Wnd_BuildingProduce").contentPane
game.frames(10)
steps.look("offerings")
player.press(offerings.m_SelectList:getChildAt(0))
player.press(offerings.m_n32)
player.press(offerings.m_frame.m_n5)
steps.await("incense", 600, function() return shell.Incense > 5 end)
