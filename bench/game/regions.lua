-- With all regions settled: their day, and the opening of their windows.
local figures = require "figures"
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

figures.best("day", regions.nextDay)
figures.window("a_region", function()
  return T.Wnd_OpenOutsWindow.Instance, T.Wnd_OpenOutsWindow.Instance:ShowRegion("OurPlace")
end)
figures.window("all_regions", function()
  return T.Wnd_QuickCityWindow.Instance, T.Wnd_QuickCityWindow.Instance:ShowOrUpdate()
end)
figures.window("recruiting", function()
  return T.Wnd_ZhaoLanWindow.GetNpc(8, 2)
end)
