-- The rules of the regions: believers, builds and their prices, policies, disasters, gods; and all their stories run.
local regions = require "regions"
local T = CS.Tolvaran
local HALL, POINT, WONDER = regions.HALL, regions.POINT, regions.WONDER
regions.begin(4)
local mgr = regions.manager()
local function same(found, expected, what) assert(found == expected, ("%s: %s, not %s"):format(what, found, expected)) end
local function count(table, key) return table and table:ContainsKey(key) and table[key] or 0 end

-- Believers. A case: people, religions as {school, believers, appeal}, what happens, believers afterwards.
for name, case in pairs{
  ["unbelievers go by appeal"] = {10, {{1, 0, 0}, {2, 0, 4}, {3, 0, 30}}, "ReligonAttracive2Population", {}, {1, 4, 5}},
  ["a surplus stops at 0"] = {1000, {{1, 100, 0}, {2, 1200, 0}}, "ReligonAttracive2Population", {}, {0, 1000}},
  ["a rival keeps half"] = {1040, {{-1, 0, 10}, {2, 1000, 10}}, "TrulyAddRPopulation", {100, -1, false}, {70, 970}},
  ["not in a disaster"] = {1040, {{-1, 0, 10}, {2, 1000, 10}}, "TrulyAddRPopulation", {100, -1, true}, {100, 940}},
  ["all beliefs shrink"] = {100000, {{1, 40000, 0}, {2, 1000, 0}}, "AddPopulation", {-60000, 0}, {20000, 500}},
  ["one belief shrinks"] = {100000, {{1, 40000, 0}, {2, 3000, 0}}, "AddPopulation", {-2000, 2}, {40000, 1000}},
} do
  local region = T.Region()
  region.RegionName, region.Population = "OurPlace", case[1]
  for _, start in ipairs(case[2]) do
    local religion = region:GetOrAddReligion(start[1])
    religion.Population, religion.Attractive = start[2], start[3]
  end
  region[case[3]](region, table.unpack(case[4]))
  for i, start in ipairs(case[2]) do same(region:GetReligion(start[1]).Population, case[5][i], name) end
end

local home, city = regions.settle("OurPlace"), regions.settle("DaLiang")
local function stock(item, n) mgr:Add2RegionStorage(city, item, n) end
for stability, growth in pairs{[50] = 7443, [49] = 3721, [-50] = 0, [-51] = -7443} do
  home.Population, home.Stability = 50000, stability
  same(mgr:GetRegionPopulationAddPerday(home), growth, "growth at stability " .. stability)
end

-- A day: faith, the loss without a policy, the name of a city reaching the country.
home.Stability = 10
home:AddSchoolRPopulation(-1, 1000)
city.SelfReligionAttracitve = 61
regions.nextDay()
same(city.SelfReligionAttracitve, 60, "appeal at its source")
same(home.SelfReligionAttracitve, 22, "appeal from afar")
same(home.Faith, 204, "faith of 1022 believers")
same(home.SelfReligionPopulation, 970, "believers without a policy")
same(mgr.Influence, 21, "influence of two halls")

-- Prices: storehouses pay before the map, and a region that is given up returns what it cost.
require("crowd").give("Item_Wood", 20)
stock("Item_Wood", 15)
same(mgr:CanAdd_WithErrorCode(home, 0, "Build_Quarry", POINT, false, false), 4, "a quarry in the forest")
assert(mgr:SetBuild(home, 1, POINT, "Build_Farm"))
same(count(mgr.GlobalStorage, "Item_Wood"), 0, "wood in storehouses")
assert(mgr:CanCostItem("Item_Wood", 5))
mgr.slData.BuildCostReductp, mgr.slData.Influence = 0.5, 100
stock("Item_Wood", 30)
stock("Item_RockBrown", 15)
mgr:PreOpenRegion("Desert")
mgr:OpenupRegion("Desert")
mgr:StartDisaster(mgr:GetRegion("Desert"), "Drought", "Weather")
mgr.slData.BuildCostReductp = 0
mgr:ResetRegion("Desert")
same(mgr.Influence, 100, "influence after the refund")
same(count(mgr.GlobalWaitBuildCount, "Hall_1") + count(mgr.DisasterTriggerCount, "Weather"), 0, "left in the counts")

-- The lodge lowers its own replacement's price; that it is gone by then must not lose both.
mgr.slData.Influence = 5000
mgr:AddBuildUnlockFlag(home, "Build_Workshop", 1)
assert(mgr:AddBuild(home, 3, "Build_Workshop", POINT, true))
regions.finish(home, 3, POINT)
stock("Item_RockBrown", 95)
assert(mgr:SetBuild(home, 3, POINT, "Build_Dyke") and home:GetWaitingBuild(3, POINT), "the replacement is lost")
same(mgr:CanAdd_WithErrorCode(home, 0, "Build_Lumber", POINT, false, true), 6, "a third site at the first hall")

-- Production stops at a full storehouse.
regions.finish(home, 1, POINT)
home:AddIntoStorage("Item_Herb", 295)
regions.nextDay()
same(home.CanStorageSize, 0, "room")
same(game.lua('return CS.Tolvaran.OutspreadMgr.Instance:GetRegion("OurPlace"):GetProductInfo(false)[2].Product'), "Grain", "the farm's product")
mgr:TakeProductFromStorage(home)
same(count(mgr.GlobalStorage, "Item_Herb"), 0, "herbs in storehouses")

-- What scripts ask for in lists comes back.
local products, costs = mgr:GetOutsInfo(nil, nil)
assert(products:ContainsKey("Grain") and costs.Count == 0)
same(mgr:GetUnlockPolicy(home, nil)[0], "None", "the first policy")
assert(mgr:GetUnlockBuild(home, nil, POINT, 0).Count > 0)
assert(mgr:GetCost(home.UnionData.Agent, city.def, nil) > 0)
assert(T.JobMgr.Instance:CreateJob("JobLeaveOutspread", nil, {"OurPlace", 1}))

-- Policies: rarer the more follow them; the focus has its own terms, or else the usual ones.
local function upgrade(region)
  region:AddSchoolRPopulation(-1, 40000)
  for _, item in ipairs{"Item_WoodBlock", "Item_RockBrown", "Item_BrownRockBlock", "Item_LingStone"} do stock(item, 200) end
  mgr:UpgradeBuild(region, 0, HALL)
  regions.finish(region, 0, HALL)
end
mgr:SetPolicy(home, "Policy_Missionary")
mgr:SetPolicy(city, "Policy_Missionary")
same(mgr:GetPolicyInterval(home), 750, "interval of two")
mgr:SetSpecialFocus(city)
same(mgr:GetPolicyInterval(home) .. " " .. mgr:GetPolicyInterval(city), "600.0 300.0", "intervals with a focus")
mgr:AddPolicyUnlockFlag(nil, "Policy_Patrol", 1)
mgr:SetPolicy(city, "Policy_Patrol")
same(mgr:GetPolicyInterval(city), 600, "focus on a policy without terms for it")
mgr:AddPolicyUnlockFlag(nil, "Policy_Patrol", -1)
same(city.Policy, nil, "a policy that is locked again")
home.Population = 200000
home:SetWaitBuild(0, HALL, "Hall_OfAbsentMod")  -- is in nobody's way
upgrade(home)
mgr:SetPolicy(home, "Policy_Treasure")
upgrade(home)
same(home.Policy, "Policy_Treasure", "the policy after an upgrade of the hall")
mgr:SetPolicy(city, "Policy_Alms")
T.RuntimeVar.Var.PolicyCostScale = 1000
regions.nextDay()
T.RuntimeVar.Var.PolicyCostScale = 1
same(city.Policy, nil, "a policy that can't be paid")

-- A disaster brings its policy and its secret, and takes them along.
mgr:StartDisaster(home, "EarthQuake", "t1")
same(home:GetStability(), -60, "stability in an earthquake")
assert(T.MapStoryMgr.Instance:HasSecret(4101))
stock("Item_Wheat", 200)
mgr:SetPolicy(home, "Policy_Relief")
local days = 0
while home.Disaster do days = days + 1, regions.nextDay() end
assert(days <= 5 and not home.Policy and not T.MapStoryMgr.Instance:HasSecret(4101), "relief took " .. days .. " days")

-- A god's daily faith follows the believers.
local god = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
assert(mgr:AddBuild(home, 1, "Statue", HALL, true))
regions.finish(home, 1, HALL)
mgr:SetFaithNpc(home, god)
mgr:SetFaithNpc(city, god)
mgr:SetPolicy(home, "Policy_Miracle")
local faith = mgr:GetNpcFaithAddPerDay(god)
home:AddSchoolRPopulation(-1, 20000)
regions.nextDay()
assert(mgr:GetNpcFaithAddPerDay(god) > faith and mgr:GetFaithNpcTianJieAbout(god) > 0, "the god's faith stands still")
mgr:NpcFaithCountChange(god, 1)
assert(home.FaithNpc == god and not city.FaithNpc)
mgr:SetBuild(home, 1, HALL, nil)
assert(not home.FaithNpc and not home.Policy, "a god without a statue")

-- A region whose god has died gives its faith to the sect again.
local saint = T.ThingMgr.Instance:AddNpc("Human", god.Key, god.map, god.Camp)
mgr:SetFaithNpc(city, saint)
game.run(1)
assert(city.FaithNpc == saint)
saint:ChangeToCorpse()
game.run(1)
assert(city.FaithNpcId == 0, "a region worships the dead")

-- Every build comes and goes without a trace; the counts are the same after a load.
local function state()
  return ("%.3f %.3f %d %d %d %d %d"):format(math.abs(mgr.BuildCostReducep), math.abs(mgr.PopulationAddp), mgr.KnowLike,
    mgr.GodCityAdd, city.MaxFaith, city.MaxStorageSize, city.UnionData.MaxMember)
end
local before = state()
for name in pairs(T.OutspreadMgr.m_BuildDef) do
  local def = T.OutspreadMgr.GetBuildDef(name)
  local kind = T.OutspreadMgr.GetBuildTypeDef(def.BuildType).Type
  if kind ~= HALL then
    local region = regions.settle("HuCity")
    region:SetWaitBuild(0, kind, name)
    mgr.GlobalWaitBuildCount[name] = count(mgr.GlobalWaitBuildCount, name) + 1
    mgr:FinishWait(region, 0, kind)
    for _, skill in pairs(def.UnlockSkill or {}) do
      if skill ~= "Skill_Recruit" then mgr:UseBuildSkill(region, skill, kind, 0) end
    end
    T.ThingMgr.Instance:RemoveThing(region.UnionData.Agent)
    mgr:ResetRegion("HuCity")
  end
end
same(state(), before, "after all builds")
mgr.slData.BuildCostReductp = 6e-8  -- what five workshops leave behind
same(mgr.BuildCostScale, 1, "the price of builds")
assert(mgr:AddBuild(home, 0, "Wonder_Hospice", WONDER, true))
game.save("region_rules")
game.load("region_rules")
mgr = regions.manager()
home, city = mgr:GetRegion("OurPlace"), mgr:GetRegion("DaLiang")
city:UnlockCount(WONDER, 1)
same(mgr:CanAdd_WithErrorCode(city, 0, "Wonder_Hospice", WONDER, false, true), 5, "the same wonder twice")
assert(city.SpecialFocus)

-- A disciple who visits the region gathers its faith.
home.Faith = 5000
T.PlacesMgr.Instance:TriggerStory("Place_BigBamboo", T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].ID)
same(home.Faith, 0, "faith after a visit")

-- A trigger starts no more disasters than it may.
regions.settle("SouthMount")
for _, event in pairs(T.OutspreadMgr.m_DisasterTriggerDef["t1"].Events) do event.Rate = 1 end
mgr.slData.DisasterDC.Day = -1
for _ = 1, 200 do mgr:OnStep(1) end
assert(home.Disaster and count(mgr.DisasterTriggerCount, "t1") == 1, "not one earthquake")

-- Every event with every way, and every choice of the other stories: each tells what came of it.
home.Disaster.AidNeed = 1000000
local stories = T.MapStoryMgr.Instance
for _, item in ipairs{"Item_Wheat", "Item_LingStone", "Item_Wood", "Item_RockBrown", "Item_Herb"} do stock(item, 9000) end
local info = T.OutsStoryInfo()
info.region, info.waitingBuild, info.schools = home, home:GetWaitingBuild(0, WONDER), {12, 1}
local visitor = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local function tell(name, target, choice)
  local helper = T.StoryLuaHelper()
  helper.target = target
  T.LuaMgr.Instance:SetGlobal("story", helper)
  local text = stories:DidStorySelect(name, visitor, choice, "", "")
  assert(text and text ~= "", name .. " tells nothing")
end
for _, event in pairs(T.OutspreadMgr.m_PolicyStoryDef) do
  for way = 0, 9 do
    home.RegionPolicy.Way = way
    tell(event.Story, info, 0)
  end
end
for name in pairs(T.MapStoryMgr.m_mapStories) do
  local choices = stories:GetStoryDef(name).Selections
  local letter = name == "Region_Report" or stories:GetStoryDef(name).Parent == "Region_Report" -- told above
  if choices and not letter and (name:find("^Region_") or name == "CollectFaith") then
    for choice = 0, choices.Count - 1 do
      home.Faith = 1000
      tell(name, name:find("Road") and T.ToilGotoOutspread() or info, choice)
    end
  end
end
