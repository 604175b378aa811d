-- With all regions settled: their day, and the opening of their windows.
local regions = require "regions"
local T = CS.Tolvaran
regions.begin(3)
local mgr = regions.manager()
for _, name in pairs(mgr:GetAllRegionName()) do
  if name ~= "Region_Base" then
    local region = regions.settle(name)
    mgr:SetPolicy(region, "Policy_Missionary")
    for slot, build in ipairs{"Build_Lecture", "Build_Hostel"} do
      mgr:AddBuild(region, slot - 1, build, regions.POINT, true)
      mgr:FinishWait(region, slot - 1, regions.POINT)
    end
  end
end

local function figure(name, act, undo)
  local best = math.huge
  for _ = 1, 5 do
    local begin = game.clock()
    local result = act()
    best = math.min(best, game.clock() - begin)
    if undo then undo(result) end
  end
  print(("figure %s %g"):format(name, best * 1000))
end
local function window(name, open)
  local function laidOut()
    local shown = open()
    game.hit{x = game.width / 2, y = game.height / 2}
    return shown
  end
  figure(name, laidOut, function(shown)
    shown:Hide()
    game.frames(20)
  end)
end

figure("day", regions.nextDay)
window("a_region", function() return T.Wnd_OpenOutsWindow.Instance, T.Wnd_OpenOutsWindow.Instance:ShowRegion("OurPlace") end)
window("all_regions", function() return T.Wnd_QuickCityWindow.Instance, T.Wnd_QuickCityWindow.Instance:ShowOrUpdate() end)
window("recruiting", function() return T.Wnd_ZhaoLanWindow.GetNpc(8, 2) end)
