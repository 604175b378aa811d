-- An adventure of two maps leads from one to the other, in a trial and from a sect.
local adventures, editor = require "adventures", require "map_editing"
local T = CS.Tolvaran

editor.new()
editor.put("地图编辑", "坐标点", 5, 0)
editor.save("MyAdventure", "Second")

local function goOn()
  adventures.arrive(1)
  game.run(0.5)
  game.lua('GMod.RPG:Exit(CS.Tolvaran.RPGMapMgr.Instance.Leader, "Second")')
  adventures.arrive(2)
end
editor.try()
goOn()
editor.endTrial()
editor.playWithMod()
adventures.mgr():EnterRPGWorld({T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]}, "MyAdventure")
goOn()
