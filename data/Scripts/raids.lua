-- When raids come, and how the player hears of their end.
local T = CS.Tolvaran
GMod = GMod or {}
local Raids = GameMain:NewMod("Raids")
GMod.Raids = Raids

local Day = 600

-- Raids that come by chance leave two days between themselves and any other, so that people can eat, sleep and mend
-- what was broken. What somebody has brought upon himself comes when it comes.
local ByChance = {Enemy = true, EnemyLv2 = true}
local Deserved = {[10019] = true, [10020] = true, [10021] = true, [10079] = true, [29010] = true}
local lastRaid = -3 * Day  -- when it began

local function nextFree(time, raids)
  for _, raid in ipairs(raids) do
    if math.abs(time - raid) < 2 * Day then return nextFree(raid + 2 * Day, raids) end
  end
  return time
end

local function putRaidsOff()
  local events = T.GameEventMgr.Instance
  local planned, raids, movable = events.Data.Events, {lastRaid}, {}
  for i = planned.Count - 1, 0, -1 do
    local id, time = math.floor(planned[i][0]), planned[i][1]
    if Deserved[id] then raids[#raids + 1] = time end
    if ByChance[events:GetEventData(id).Kind] then table.insert(movable, 1, {id = id, time = time, place = i}) end
  end
  local late = {}
  for _, raid in ipairs(movable) do
    local time = nextFree(raid.time, raids)
    raids[#raids + 1] = time
    if time > raid.time then table.insert(late, 1, {id = raid.id, time = time, place = raid.place}) end
  end
  for _, raid in ipairs(late) do planned:RemoveAt(raid.place) end
  for _, raid in ipairs(late) do events:AddEvent(raid.id, raid.time) end
end

local RaidEvery = {{"Enemy", 7}, {"EnemyLv2", 14}}  -- days, as in World/EventDriver.xml
local function keepRaidsApart()
  putRaidsOff()
  local data = T.GameEventMgr.Instance.Data
  local last = math.max(data:GetLastHappen("Enemy"), data:GetLastHappen("EnemyLv2"))
  for _, raid in ipairs(RaidEvery) do  -- in this order in each game: pairs() has another each time
    local kind, days = raid[1], raid[2]
    data:SetLastHappen(kind, math.max(data:GetLastHappen(kind), last + 3 - days))
  end
end

local raiders  -- their ids while a raid lasts
function Raids:IsOn() return raiders ~= nil end

local function findRaiders()
  local found = {}
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.EnemyType == T.g_emEnemyType.Attacker and npc.IsEnemyThing and npc.CanDoAction then found[#found + 1] = npc.ID end
  end
  return found
end

local RaidersCome, RaidOver, RaidersStrike = 6, 81, 105  -- messages
local Beaten, Left = 0, 1                               -- how a raid ended

-- A click on the message leads to one who can be searched.
local function tellOfRaidsEnd()
  local lies = 0
  for _, id in ipairs(raiders) do
    local npc = T.ThingMgr.Instance:FindThingByID(id)
    if npc and npc.IsValid and npc.AtG then lies = npc.Key end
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
  local fighting, goesOn = T.MessageMgr.Instance.InFightN, isLoaded
  isLoaded = false
  if fighting == (raiders ~= nil) or not GMod.Home:IsOnTheMountain() then return end
  if not fighting then tellOfRaidsEnd() end
  raiders = fighting and findRaiders() or nil
  haveStruck = goesOn
  if raiders and not goesOn then
    lastRaid = math.floor(T.World.Instance.TolSecond)
    putRaidsOff()
  end
  GMod.Home:Listen()
end

function Raids:OnInit()
  local events = GameMain:GetMod("_Event")
  events:RegisterEvent(T.g_emEvent.DayChange, function()
    if GMod.Home:IsAtHome() then keepRaidsApart() end
  end)
  events:RegisterEvent(T.g_emEvent.FightBodyBeHit, noticeFirstBlow)
  events:RegisterEvent(T.g_emEvent.ThingFightBodyBeHit, noticeFirstBlow)
end

function Raids:OnSave() return lastRaid > 0 and tostring(lastRaid) or nil end
function Raids:OnLoad(text) lastRaid = tonumber(text) or lastRaid end
