-- Raiders gather at the border for a minute. Once they fight, their treasures strike past the front at who stands farther
-- off, up to fifty steps away. So those who cultivate walk up to them before the first blow, and the others run from
-- whoever comes close. Who has had enough may go. To strike down mortals burdens the conscience, and heaven answers with
-- stronger thunder: that is left to those who needn't face it soon.
local colony = require "colony"
local T = CS.Tolvaran
local Attacker, Disciple = T.g_emEnemyType.Attacker, T.g_emNpcRank.Disciple
local defending = {}

local function distance(npc) return T.GridMgr.Inst:Distance(npc.Key, colony.home) end

-- Some wild beasts only lie about.
local function attacks(npc)
  return npc.IsValid and npc.AtG and npc.EnemyType == Attacker and npc.IsEnemyThing and npc.CanDoAction and
         npc.HealthValue > 0.6 and colony.job(npc) ~= "JobLeaveMap" and
         (npc.FightBody.IsAttacker or npc.FightBody.IsFighting and distance(npc) < 40)
end

-- The nearest of all, and of those who cultivate
local function attackers()
  local nearest, strongest
  for npc in colony.each(T.ThingMgr.Instance.NpcList) do
    if attacks(npc) then
      if not nearest or distance(npc) < distance(nearest) then nearest = npc end
      if npc.Practice.LogicStage > 0 and (not strongest or distance(npc) < distance(strongest)) then strongest = npc end
    end
  end
  return nearest, strongest
end

-- Without ling the next blow strikes the body.
local function isFit(npc)
  local least = npc.FightBody.IsFighting and 0.15 or 0.3
  return npc.Rank == Disciple and npc.CanDoAction and npc.HealthValue > 0.7 and npc.LingV > least * npc.MaxLing and
         not npc.IsBrokenNeck and not T.PlacesMgr.Instance:CheckNpcExplore(npc)
end

local function flee(npc)
  npc.FightBody:InterruptFight()
  npc.FightBody.RunAway = 180
  npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobRunAway", nil, {true}))
end

-- An enemy whom nobody reaches would keep him from his meals.
local function approach(npc, enemy)
  if npc.Needs:GetNeedValue(T.g_emNeedType.Food) < 10 then return end
  local key = colony.map():GetWalkableAround(enemy.Key, 8, true, 4)
  if key < 1 or npc:CheckCommandSingle("MoveTo") then return end
  npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobMoveTo", npc:AddCommand("MoveTo", {key})))
end

local function meet(npc, enemy)
  local waits = not enemy.FightBody.IsFighting and T.GridMgr.Inst:Distance(npc.Key, enemy.Key) > 12
  if waits then approach(npc, enemy) else npc:FightWith(enemy, true, false) end
end

-- A beaten beast would come again. Whoever keeps the house puts an end to it.
local function finishBeasts()
  for beast in colony.each(T.ThingMgr.Instance.NpcList) do
    local lies = beast.IsValid and beast.AtG and beast.IsEnemyThing and beast.RaceType == T.g_emNpcRaceType.Animal and
                 beast.IsAlive and not beast.IsCorpse and not beast.CanDoAction and distance(beast) < 60
    for _, npc in ipairs(lies and colony.people() or {}) do
      if npc.Rank ~= Disciple and npc.CanDoAction and not npc.FightBody.IsFighting and colony.job(npc) ~= "JobKill" then
        npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobKill", nil, {beast}))
        return
      end
    end
  end
end

-- Great beasts leave after a day, and few can stand up to one. Nobody calls the thunder while it is about.
local function greatBeast()
  for beast in colony.each(T.ThingMgr.Instance.NpcList) do
    if beast.IsValid and beast.AtG and beast.IsBoss and beast.IsEnemyThing and beast.CanDoAction then return beast end
  end
end

-- People flee from a beast that minds only who comes close.
local function keepAwayFrom(beast)
  for _, npc in ipairs(colony.people()) do
    local near = T.GridMgr.Inst:Distance(npc.Key, beast.Key) < 18
    if near and npc.CanDoAction and not npc.IsBrokenNeck and npc.FightBody.RunAway < 30 then flee(npc) end
  end
end

function defending.isNeeded() return attackers() ~= nil or greatBeast() ~= nil end

function defending.look()
  finishBeasts()
  local beast = greatBeast()
  if beast then keepAwayFrom(beast) end
  local nearest, strongest = attackers()
  if not nearest then return end
  local people, fighters = colony.people(), 0
  for _, npc in ipairs(people) do fighters = fighters + (isFit(npc) and 1 or 0) end
  for _, npc in ipairs(people) do
    local near = T.GridMgr.Inst:Distance(npc.Key, nearest.Key) < 15
    local spared = npc.ID == colony.notes.pupil and fighters > 1
    if isFit(npc) then
      local enemy = spared and strongest or not spared and nearest
      if enemy and not npc.FightBody.IsFighting and npc.JobEngine:CanInterruptJob() then meet(npc, enemy) end
    elseif (near or npc.FightBody.IsFighting) and npc.CanDoAction and not npc.IsBrokenNeck and
           npc.FightBody.RunAway < 30 then
      flee(npc)
    end
  end
end

return defending
