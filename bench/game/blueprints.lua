-- How long the blueprints take to show: tolvaran --pictures --headless bench/game/blueprints.lua
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)

local function seconds(work)
  local began = os.clock()
  work()
  game.frames(1)
  return os.clock() - began
end
local function measure(name, work) print(("figure %s %.1f"):format(name, 1000 * (seconds(work) - seconds(os.clock)))) end

local screen, logic = T.Wnd_GameMain.Instance, T.UILogicMgr.Instance
screen:OpenBuild()
game.frames(5)
measure("tab", function() screen:UpdateList(logic.AllBlueprintType) end)
measure("preview", function()
  local hall = T.BlueprintMgr.GetBlueprintData(108)
  logic:ChangeMode(T.g_emUILogicMode.Blueprint, nil, false, {T.g_emUICommandType.BlueprintBuilding, hall})
end)
measure("list", function() T.Wnd_BlueprintWindow.Instance:ShowOrUpdate() end)
