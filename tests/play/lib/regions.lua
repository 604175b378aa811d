-- Short cuts to a sect with branches, for tests and benchmarks.
local crowd = require "crowd"
local T = CS.Tolvaran
local regions = {HALL = T.OutsBuildType.Region, POINT = T.OutsBuildType.Point, WONDER = T.OutsBuildType.Wonder}

function regions.manager() return T.OutspreadMgr.Instance end
function regions.stock(item) return T.World.Instance.Warehouse:GetItemCount(item) end

-- A founded sect with so many people, and goods in its stores.
function regions.begin(people, goods)
  game.new{seed = "valley", size = 96, quiet = true}
  game.run(1)
  crowd.growTo(people)
  T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].Practice:Up2Disciple("Gong_1_Shui", 0)
  T.SchoolMgr.Instance:CreateSchool()
  for _, good in ipairs(goods or {}) do crowd.give(table.unpack(good)) end
  game.run(2)
end

-- An outer disciple who is at home
function regions.worker(except, another)
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    if npc.Rank == T.g_emNpcRank.Worker and npc.OutsType == 0 and npc ~= except and npc ~= another then return npc end
  end
end

function regions.wait(what, done)
  for _ = 1, 150 do
    if done() then return end
    game.run(1)
  end
  error("waited in vain until " .. what, 2)
end

function regions.road(npc) return npc.JobEngine.CurJob:GetCurToil() end

function regions.leaves(npc)
  regions.wait(npc.Name .. " is past the edge", function() return npc.OutsType > 1 end)
end

-- The rest of the way takes a moment.
function regions.hurry(npc)
  local road = regions.road(npc)
  road.RunTime = road.NeedTime
  if tostring(road):find("GotoOutspread") then road.NeedWait = 0 end
  game.run(2)
end

function regions.finish(region, index, kind)
  region:GetWaitingBuild(index, kind).FinishTime = 0
  regions.manager():OnStep(1)
end

-- With its hall and an agent, at once and for nothing.
function regions.settle(name, agent, prefix, suffix)
  local mgr = regions.manager()
  mgr:OpenupRegion(name)
  local region = mgr:GetRegion(name)
  mgr:SetRegionDisplayName(region, prefix or name, suffix or "Temple")
  mgr:FinishWait(region, 0, regions.HALL)
  agent = agent or T.ThingMgr.Instance:AddNpc("Human", T.World.Instance.map.BornCenter, T.World.Instance.map, T.g_emFightCamp.Friend)
  mgr:SetRegionPM(region, agent)
  agent:PickUp()
  agent.OutsType = 3
  return region
end

-- The regions live through the turn of a day; the rest of the world doesn't.
function regions.nextDay()
  local mgr = regions.manager()
  mgr.slData.LastUpdateDay = T.World.Instance.DayCount - 1
  for _, region in pairs(mgr.Regions) do
    region.LastAutoProductDay = mgr.slData.LastUpdateDay
    if region.RegionPolicy then region.RegionPolicy.lastCostDay = mgr.slData.LastUpdateDay end
  end
  mgr:OnStep(1)
end

return regions
