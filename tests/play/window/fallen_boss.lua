-- The body of a boss becomes a building, which the party cuts open.
local adventures, player, steps, trips = require "adventures", require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
trips.strengthen(trips.again(ids[1]))
game.lua('world:UnLockWorld("SunkenPalace")')
local leader = adventures.enter("SunkenPalace", ids)
local bixi = adventures.find("bixi")
assert(bixi.LingV > 0, "the boss has no ling")
leader:SetPostion(bixi.Key - 3)
trips.lookAt(bixi, "boss")
local screen = steps.window("Wnd_RPG").contentPane
player.press(T.Wnd_GameMain.Instance.UIInfo.m_n141)  -- the note on the map lies over it
player.press(screen.m_atk)
local x, y = player.placeOfCell(bixi.Key)
player.click(x - 38, y - 12)  -- its shell reaches far beyond its cell
game.frames(2)
player.confirmOnMap()
assert(leader.FightBody.Target == bixi, "a click on the boss means something else")
trips.await("it has fallen", function() return bixi.BodyBuildingID > 0 end)
local shell = trips.again(bixi.BodyBuildingID)
trips.await("the fight is over", function() return not leader.FightBody.IsFighting end)
trips.lookAt(shell)
player.clickCell(shell.Key)
game.frames(10)
local panel = screen.m_PanelThingInfo
steps.look("shell")
player.press(panel.m_Interactions:getChildAt(0))
trips.await("it is open", function() return not shell.IsValid end)
game.run(1)
assert(#trips.items("Item_YaoLeather1") > 0, "it held nothing")
steps.look("open")
