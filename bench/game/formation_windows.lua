-- How long the windows of formations take to open, with every node known and the largest shape.
local figures = require "figures"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
T.ZhenMgr.Instance:UnlockAllZhenNode()
T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].Practice:LearnEsotericaEx("Esoterica_Zhen_ChartHeaven", 0, false)

figures.first("formation_editor", function() T.Wnd_CreateZhen.Instance:Show() end)
figures.first("largest_shape", function() T.Wnd_CreateZhen.Instance:SelectShapeID(1) end)
figures.first("node_catalogue", function() T.Wnd_ShowAllZhenNode.Instance:Show() end)
