-- A sect with a golden core is known among cultivators. Every fifth day one of them comes by, always to the disciple who
-- is farthest on the way, and what comes of it saves days of practice or costs some.
local T = CS.Tolvaran
GMod = GMod or {}
local Peers = GameMain:NewMod("Peers")
GMod.Peers = Peers

local Hour, Morning, Evening = 25, 240, 500
local Every, GoldenCore = 5, 7  -- days; a stage
local Smoke = 51  -- an effect of SkillEffect.txt
local Visitors = {"Cloud", "Gourds", "Frog", "Debt", "Thunder", "Endgame", "Child", "Mirror"}

-- Of those at home
local function farthest()
  local best
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local gathersLing = npc.IsDisciple and npc.IsRealPlayerThing and npc.GongKind == T.g_emGongKind.Dao
    local isThere = gathersLing and not T.PlacesMgr.Instance:CheckNpcExplore(npc)
    local stage = isThere and npc.Practice.LogicStage or 0
    if stage >= GoldenCore and (not best or stage > best.Practice.LogicStage) then best = npc end
  end
  return best
end

-- Whoever is asleep or busy with heaven can't be talked to.
local function canTalk(npc)
  return npc.CanDoAction and not npc.IsBrokenNeck and not npc.IsSleeping and not npc.FightBody.IsFighting
end

function Peers:Host()
  local npc = farthest()
  return npc and canTalk(npc) and npc
end

-- Every game has its own days.
local function shifted(day) return day + T.World.Instance.GlobleSeed % Every end

function Peers:IsExpected(day) return shifted(day) % Every == 0 and farthest() ~= nil end

function Peers:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    local day = T.World.Instance.DayCount
    if GMod.Home:IsAtHome() and self:IsExpected(day) then
      GameMain:GetMod("_TimeScript"):AddWaitScript(Morning, ("GMod.Peers:Come(%d)"):format(shifted(day) // Every))
    end
  end)
end

function Peers:Come(turn)
  if not GMod.Home:IsAtHome() or not farthest() or T.World.Instance.DaySecond > Evening then return end
  local npc = GMod.Home:MayCall() and self:Host()
  if not npc then
    return GameMain:GetMod("_TimeScript"):AddWaitScript(Hour, ("GMod.Peers:Come(%d)"):format(turn))
  end
  T.MapStoryMgr.Instance:TriggerStorySelection("Story_Peer_" .. Visitors[turn % #Visitors + 1], npc, "_InNpcStory")
end

-- By a share of the present stage. At a bottleneck nothing can be gained but calm, and nothing is lost.
function Peers:Further(me, share)
  if me.test then return end
  local practice = me.npcObj.Practice
  if practice.TouchNeck then return share > 0 and me:AddModifier("Modifier_Dan_Calm") end
  me:AddPracticeResource("Stage", math.floor(share * practice.CurStageValue))
end

-- Away on a cloud, out of sight; the story is told on coming back.
local function ride(me, job, where, story)
  if me.test then return end
  T.MapStoryMgr.TryRecordWait(function()
    local engine = me.npcObj.JobEngine
    engine:InterruptJob(job)
    engine:BeginJob(T.JobMgr.Instance:CreateJob(job, nil, {where, 2 * Hour, story, T.TFMgr.Get("乘云在外"), Smoke}))
  end)
end

local function regions() return T.OutspreadMgr.Instance:GetOpenRegions() or {Count = 0} end
function Peers:HasRegion() return regions().Count > 0 end
function Peers:RideToRegion(me)
  local open = regions()
  if open.Count > 0 then ride(me, "JobLcOutpread", open[world:RandomInt(0, open.Count)], "Region_FromACloud") end
end
function Peers:RideToSect(me) ride(me, "JobLcSchool", world:RandomSchool(), "Story_Peer_Cup") end

function Peers:HasRoom()
  local sect = T.SchoolMgr.Instance
  return sect:GetNpcCount() < T.GameDefine.GetSchoolMaxNpc(sect.Level)
end
