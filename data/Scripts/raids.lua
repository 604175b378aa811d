-- When raids come, and how the player hears of their end.
local T = CS.Tolvaran
GMod = GMod or {}
local Raids = GameMain:NewMod("Raids")
GMod.Raids = Raids

-- Raids of all kinds leave three days between them, whichever comes first. Each is planned some days before it comes.
local Notice = 2
local RaidEvery = {{"Enemy", 7}, {"EnemyLv2", 14}}  -- days, as in World/EventDriver.xml
local Kinds = {"Enemy", "EnemyLv2", "Rival"}
local function lastPlanned()
  local data, last = T.GameEventMgr.Instance.Data, 0
  for _, kind in ipairs(Kinds) do last = math.max(last, data:GetLastHappen(kind)) end
  return last
end

local function keepRaidsApart()
  local data, last = T.GameEventMgr.Instance.Data, lastPlanned()
  for _, raid in ipairs(RaidEvery) do  -- in this order in each game: pairs() has another each time
    local kind, days = raid[1], raid[2]
    data:SetLastHappen(kind, math.max(data:GetLastHappen(kind), last + 3 - days))
  end
end

function Raids:PlanRival()
  T.GameEventMgr.Instance.Data:SetLastHappen("Rival", T.World.Instance.DayCount)
  keepRaidsApart()
end

-- Since the last one came, also if only a story had promised it
function Raids:DaysSinceLast()
  return T.World.Instance.DayCount - T.GameEventMgr.Instance.Data:GetLastHappen("Raid")
end

-- Whether somebody is on the way whom a story has promised
local function isPromised()
  for _, due in pairs(T.World.Instance.map.DelayJoiners) do
    if due.Enemy then return true end
  end
end

function Raids:DaysSincePlanned()
  if isPromised() then return 0 end
  return math.min(T.World.Instance.DayCount - lastPlanned(), self:DaysSinceLast() + Notice)
end

local raiders  -- their ids while a raid lasts
function Raids:IsOn() return raiders ~= nil end

-- A spirit that lives on the mountain is none.
function Raids:IsRaider(npc)
  local livesHere = npc.IsEliteEnemy and npc.EliteEnemyStayInMap
  return npc.EnemyType == T.g_emEnemyType.Attacker and npc.IsEnemyThing and not livesHere
end

local function findRaiders()
  local found = {}
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if Raids:IsRaider(npc) and npc.CanDoAction then found[#found + 1] = npc.ID end
  end
  return found
end

-- Whoever comes to fight is seen, and can be attacked, also where nobody has been yet.
local Sight = 5
local function lightUp(npc)
  if npc.InDark and Raids:IsRaider(npc) then npc.map:OpenFog(npc.Key, Sight) end
end

-- Of a spirit isn't known yet whether it came to stay.
local function noticeArrival(npc)
  if GMod.Home:IsOnTheMountain() and not npc.IsEliteEnemy then lightUp(npc) end
end

local lookedAt = 0
local function followRaiders()
  local now = T.World.Instance.TolSecond
  if not raiders or math.abs(now - lookedAt) < 1 then return end
  lookedAt = now
  for _, id in ipairs(raiders) do
    local npc = T.ThingMgr.Instance:FindThingByID(id)
    if npc and npc.IsValid and npc.AtG then lightUp(npc) end
  end
end

local RaidersCome, RaidOver, RaidersStrike, Senseless = 6, 81, 105, 101  -- messages
local Beaten, Left = 0, 1  -- how a raid ended

-- A click on the message leads to one who can be searched. Those who will get up again are told of one by one.
local function tellOfRaidsEnd()
  local lies = 0
  for _, id in ipairs(raiders) do
    local npc = T.ThingMgr.Instance:FindThingByID(id)
    if npc and npc.IsValid and npc.AtG then
      lies = npc.Key
      if not npc.IsDeath and not npc.CanDoAction then T.MessageMgr.Instance:AddMessage(Senseless, {npc}) end
    end
  end
  for _, old in ipairs{RaidersCome, RaidOver} do T.MessageMgr.Instance:RemoveMessage(old) end  -- only the last is news
  T.MessageMgr.Instance:AddMessage(RaidOver, nil, nil, lies > 0 and Beaten or Left, lies)
end

-- Raiders gather before they strike. Meanwhile the player may have let time run fast again: their first blow slows it,
-- and shows where it falls.
local haveStruck = false
local function noticeFirstBlow(victim, values)
  if haveStruck or not raiders or not victim.IsPlayerThing then return end
  local raider = values[2]
  if not raider or raider.EnemyType ~= T.g_emEnemyType.Attacker or not raider.IsEnemyThing then return end
  haveStruck = true
  if T.MainManager.Instance.gamespeed > 1 and T.MapCamera.Instance then T.MapCamera.Instance:GlideTo(victim.Pos) end
  T.MessageMgr.Instance:AddMessage(RaidersStrike, nil, victim:GetName(), -1, victim.Key)  -- who may be dead by now
end

local isLoaded = false  -- and hasn't gone on yet
function Raids:OnAfterLoad() isLoaded = true end

function Raids:OnStep()
  followRaiders()
  local fighting, goesOn = T.MessageMgr.Instance.InFightN, isLoaded
  isLoaded = false
  if fighting == (raiders ~= nil) or not GMod.Home:IsOnTheMountain() then return end
  if not fighting then tellOfRaidsEnd() end
  raiders = fighting and findRaiders() or nil
  if fighting and not goesOn then T.GameEventMgr.Instance.Data:SetLastHappen("Raid", T.World.Instance.DayCount) end
  haveStruck = goesOn
  GMod.Home:Listen()
end

function Raids:OnInit()
  local events = GameMain:GetMod("_Event")
  events:RegisterEvent(T.g_emEvent.DayChange, function()
    if GMod.Home:IsAtHome() then keepRaidsApart() end
  end)
  events:RegisterEvent(T.g_emEvent.NpcPutDown, noticeArrival)
  events:RegisterEvent(T.g_emEvent.FightBodyBeHit, noticeFirstBlow)
  events:RegisterEvent(T.g_emEvent.ThingFightBodyBeHit, noticeFirstBlow)
end
