-- How long the windows of formations take to open, with every node known and the largest shape.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
T.ZhenMgr.Instance:UnlockAllZhenNode()
T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].Practice:LearnEsotericaEx("Esoterica_Zhen_ChartHeaven", 0, false)

local function measure(name, open)
  local start = os.clock()
  open()
  print(("figure %s %f"):format(name, (os.clock() - start) * 1000))
  game.frames(2)
end
measure("formation_editor", function() T.Wnd_CreateZhen.Instance:Show() end)
measure("largest_shape", function() T.Wnd_CreateZhen.Instance:SelectShapeID(1) end)
measure("node_catalogue", function() T.Wnd_ShowAllZhenNode.Instance:Show() end)
