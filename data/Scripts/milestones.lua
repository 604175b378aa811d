-- What a grown sect aims at is counted for the task book once it is true, however it came about: a sect of an older
-- save may have got there long ago.
local T = CS.Tolvaran
local Milestones = GameMain:NewMod("Milestones")

local function risenTo(stage)
  local risen = 0
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local gathersLing = npc.IsDisciple and npc.IsRealPlayerThing and npc.GongKind == T.g_emGongKind.Dao
    if gathersLing and npc.Practice.GongStateLevel >= T.g_emGongStageLevel[stage] then risen = risen + 1 end
  end
  return risen
end

local function fame() return T.SchoolMgr.Instance.Created and T.SchoolMgr.Instance.Score or 0 end

local function hasFriend()
  local sect = T.SchoolMgr.Instance
  for id in pairs(sect.SchoolRelation or {}) do
    if sect:GetSchoolRelationRank(id) >= T.g_emSchoolRelationRank.Friendly then return true end
  end
end

local function isBuilt(building) return building.BuildingState == T.g_emBuildingState.Working end

local function isSeat(building) return isBuilt(building) and building.def.Building.IsBed < 1 end

local function maySitOn(seat, npc)
  return npc.IsDisciple and npc.Practice.Gong and (seat:HaveFreeOwner() or seat:CheckOwner(npc))
end

local function feeds(post, npc)
  local element = npc.Practice.Gong.ElementKind
  return element == T.g_emElementKind.None
    or T.GameDefine.CheckElementRelation(element, post.ElementKind) == T.g_emElementRelation.Born
end

local Posts, Beside = {"MetalPillar", "WoodTotem", "WaterBasin", "FirePillar", "EarthMound"}, 3
local function hasPost()
  local things = T.World.Instance.map.Things
  for _, name in ipairs(Posts) do
    for _, post in pairs(things:FindBuildingForName(name) or {}) do
      for _, seat in pairs(isBuilt(post) and things:FindBuildingForTag("Practice") or {}) do
        if isSeat(seat) and T.GridMgr.Inst:Distance(seat.Key, post.Key) <= Beside then
          for _, npc in pairs(things:GetPlayerActiveNpcs()) do
            if maySitOn(seat, npc) and feeds(post, npc) then return true end
          end
        end
      end
    end
  end
end

local GreatBeasts = {"Boss_FinishJiaoLong", "Boss_FinishXiongFeng", "Boss_FinishZhulong"}
local function hasSlainGreatBeast()
  for _, slain in ipairs(GreatBeasts) do
    if T.World.Instance:GetFlag(T.g_emWorldFlag[slain]) > 0 then return true end
  end
end

-- In this order, so that the same game goes on alike.
local reached = {
  {"SectFriend", hasFriend},
  {"ElementPost", hasPost},
  {"GoldenCore", function() return risenTo("Dan2") >= 1 end},
  {"PrimalSoul", function() return risenTo("God") >= 1 end},
  {"GreatBeast", hasSlainGreatBeast},
}

-- These show how far one is, up to what the task book asks for. Older saves know only, by another word, that it was
-- reached.
local growing = {
  {"SectFame500", fame, before = "SectGrown"},
  {"SectFame2000", fame, before = "SectGreat"},
  {"GoldenCores", function() return risenTo("Dan2") end, before = "ThreeCores"},
}

-- What the task book asks for: by word, the most that a task wants. The book stays the same throughout a game.
local aims
local function readAims()
  aims = {}
  for _, task in pairs(T.TreasureBookMgr.Instance.TaskDic) do
    local word = task.sParam or ""
    aims[word] = math.max(aims[word] or 0, task.fParam)
  end
end

local function counted(word) return T.TreasureBookMgr.Instance.DataFactory:GetFloat("TB_Special_" .. word) end
local function isCounted(word) return counted(word) >= 1 end

local function add(word, amount)
  T.TreasureBookMgr.Instance:AddCount(T.g_emTreasureBookCountKind.Special, amount, {word})
end

local function count(word)
  if not isCounted(word) then add(word, 1) end
end

-- What was reached stays so; until then the count also falls.
local function follow(word, aim, measure, before)
  local soFar = counted(word)
  if soFar >= aim then return end
  if isCounted(before) then  -- the player has long been told
    T.TreasureBookMgr.Instance.DataFactory:SetFloat("TB_Special_" .. word, aim)
    return T.TreasureBookMgr.Instance:SetDirty()
  end
  local now = math.max(0, math.min(aim, math.floor(measure())))
  if now ~= soFar then add(word, now - soFar) end
end

-- Whoever has come so far no longer needs to be told to hunt and to sew, nor of the rewards for it: those wait in the
-- book. The player can follow such tasks again.
local FirstSteps = 4  -- chapters
local function leaveFirstSteps()
  local book = T.TreasureBookMgr.Instance
  for chapter = 1, FirstSteps do
    for _, task in pairs(book:GetTasksByChapter(chapter)) do
      if task.Follow then task.Follow = false end
    end
  end
end

local function look()
  if not aims then readAims() end
  for _, task in ipairs(growing) do follow(task[1], aims[task[1]] or 0, task[2], task.before) end
  for _, milestone in ipairs(reached) do
    local word, isReached = table.unpack(milestone)
    if not isCounted(word) and isReached() then
      count(word)
      if word == "GoldenCore" then leaveFirstSteps() end
    end
  end
end

local Hour, nextLook = 25, 0
function Milestones:OnStep()
  if T.World.Instance.TolSecond < nextLook then return end
  nextLook = T.World.Instance.TolSecond + Hour
  look()
end

function Milestones:OnInit()
  local events = GameMain:GetMod("_Event")
  events:RegisterEvent(T.g_emEvent.BrokenNeckFinish, look)
  events:RegisterEvent(T.g_emEvent.UpdateSchool, function() nextLook = 0 end)  -- of fame and friends, in the next step
  events:RegisterEvent(T.g_emEvent.NpcGod, function(npc)
    if npc.IsRealPlayerThing then count("Ascended") end
  end)
end
