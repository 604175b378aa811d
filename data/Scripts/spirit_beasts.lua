-- The jobs and conditions that the trees of spirit beasts name (Settings/LingShou/Tree). A mod adds its own to
-- GameUlt.TreeJobs and GameUlt.TreeConditions.
local T = CS.Tolvaran
GameUlt = GameUlt or {}

local function job(name, ...) return T.JobMgr.Instance:CreateJob(name, nil, {...}) end
local function trained(beast, value) return T.LingShouMgr.Instance:GetLsProperty(value, beast) end

-- What the node was handed by its "Load".
local function handed(_, node)
  local value = node:GetLoadIData(1)
  return value and value:GetValue()
end

-- The aptitude for which it has eaten most, and how training it looks.
local Aptitudes = {{"ShuFa", 1}, {"LingZhi", 2}, {"QiGan", 2}, {"HuTi", 3}, {"NeiDan", 4}}
local function bestFed(beast)
  local best, most = nil, 1
  for _, aptitude in ipairs(Aptitudes) do
    local fed = beast.LsInfo.Nurtition[aptitude[1]]
    if fed > most then best, most = aptitude, fed end
  end
  return best
end

local function thirst(beast)
  local order = beast:AddCommandIfNotExist("DrinkWater") or beast:CheckCommandSingle("DrinkWater")
  return order and order:CouldBeFind(beast) and order
end

local function patient(beast)
  local order = T.BehaviourCarryToBed.FindMoveToBedCMD(beast, true, 10000)
  return order and order.OwnerThing ~= beast and order.WorkParam0 and order
end

local function friends() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end

-- Finds somebody who is hungry and can't see to it, for the food that was handed to the node.
local function starving(beast, node)
  local food = handed(beast, node)
  for _, one in pairs(food and friends() or {}) do
    local helpless = one.InBuilding or not one.CanDoAction
    if not one.IsHide and helpless and one.Needs:GetNeedValue(T.g_emNeedType.Food) < 15 then
      return {one, food}
    end
  end
end

local Cures = {"LsBite", "LsBiteLighty", "JieNanHuangu"}
local function wounded(beast)
  local one = T.JobLsCure.FindNearestNpcWithMagicDamage(beast.Key)
  if one then return {one, "[Magic]"} end
  for _, wound in ipairs(Cures) do
    one = T.JobLsCure.FindNearestNpcWithDamage(wound, beast.Key)
    if one then return {one, wound} end
  end
end

-- `check` answers what `make` needs, or nothing if the job can't be done now.
GameUlt.TreeJobs = {
  Wait = {make = function(_, _, node) return job("JobIdle", node.waitsec, node.t or "", "") end},
  Eat = {check = handed, make = function(_, food) return job("JobEatItem2", food.ID) end},
  Forage = {make = function() return job("JobAnimalEatFood") end},
  Drink = {check = thirst, make = function(_, order) return T.JobMgr.Instance:CreateJob("JobDrinkWater", order) end},
  Sleep = {make = function() return job("JobLsSleep") end},
  SleepWith = {check = handed, make = function(_, npc) return job("JobLsSleepWithNpc", npc, "Modifier_WarmFur") end},
  Relieve = {make = function(_, _, node) return job("JobGoShit", node:GetLoadIData(1)) end},
  Fun = {make = function(_, _, node) return job("JobLsFun", node.jobp) end},
  Stroll = {make = function() return job("JobLsFun", "Stroll") end},
  PlayWith = {check = handed, make = function(_, toy) return job("JobPlayWithSth", toy.ID) end},
  Goto = {check = handed, make = function(_, thing) return job("JobLsGotoThing", thing) end},
  Comfort = {check = handed, make = function(_, npc) return job("JobLsHelpPlay", npc.ID) end},
  Nip = {check = handed, make = function(_, npc) return job("JobAtk4Fun", npc.ID, "Attack", 1) end},
  Gnaw = {check = handed, make = function(_, building) return job("JobAtk4Fun", building.ID, "Attack", 5) end},
  Water = {check = handed, make = function(_, field) return job("JobLsPee", field) end},
  Follow = {check = handed, make = function(beast, npc)
    beast:SetFollow(npc)
    return job("JobLsFollow", 30)
  end},
  Train = {check = bestFed, make = function(_, aptitude) return job("JobLsTrain", aptitude[1], aptitude[2]) end},
  Carry = {
    check = function(beast) return T.BehaviourCarry.FindCarryCommand(beast, 10000, true) end,
    make = function(beast) return job("JobLsCarry", trained(beast, "MoreLoads")) end},
  Mine = {
    check = function(beast) return T.JobLsMine.CanMine(beast) end,
    make = function(beast) return job("JobLsMine", trained(beast, "MoreRocks")) end},
  Cutoff = {
    check = function(beast) return T.JobLsCutoff.CanCutOff(beast) end,
    make = function(beast) return job("JobLsCutoff", trained(beast, "MoreTrees")) end},
  Heal = {check = wounded, make = function(_, found) return job("JobLsCure", found[1], found[2]) end},
  Feed = {check = starving, make = function(_, found) return job("JobLsFeedHim", found[1], found[2]) end},
  Deliver = {
    check = handed,
    make = function(_, load, node) return job("JobLsCarryToDest", load.ID, node:GetLoadIData(2).n) end},
  Rescue = {check = patient, make = function(_, order) return T.JobMgr.Instance:CreateJob("JobLsCarryToBed", order) end},
}

function GameUlt.CheckTreeJob(beast, name, node)
  local kind = GameUlt.TreeJobs[name] or error("spirit beasts know no job " .. name)
  return not kind.check or kind.check(beast, node) or nil
end

function GameUlt.CreateTreeJob(beast, name, found, node)
  found = found or GameUlt.CheckTreeJob(beast, name, node)
  return found and GameUlt.TreeJobs[name].make(beast, found, node)
end

GameUlt.TreeConditions = {
  CanWork = function(node, name) return GameUlt.CheckTreeJob(node.npc, name, node) end,
  -- Anybody of the sect.
  Friend = function(node, name)
    local find = T.TreeThingFunc.FindMatchThing
    local friend = find(node.Tree, "Disciple") or find(node.Tree, "NotDisciple")
    node.Tree.data:AddIData(name, friend)
    return friend
  end,
}

function GameUlt.CheckPreConditionCheck(node, name, row)
  local holds = GameUlt.TreeConditions[name] or error("spirit beasts know no condition " .. name)
  return holds(node, row.Count > 2 and row[2] or nil) or nil
end

-- What a magic takes from a beast besides its ling: food that it has in store, and a little of its growth.
function GameUlt.BeastsPay(caster, cost)
  if not caster.IsLingShou then return end
  cost:Add("LcQiGanNu", 5)
  cost:Add("LcGrowth", 1)
end

-- As the sect settles in, stray beasts turn up, each of them once. Young ones stay, and awaken when they are told to.
local Strays = GameMain:NewMod("StrayBeasts")
local strays = {
  {race = "LsDog", day = 20, mark = "STRAY_HOUND", message = 34011},
  {race = "LsFox", day = 60, mark = "STRAY_FOX", message = 34012},
  {race = "LsXuanWu", day = 120, mark = "STRAY_TURTLE", message = 34013},
  {race = "MiniLong", awakens = "LsDragon", day = 180, mark = "YOUNG_DRAGON", message = 34014, story = "Story_Home_Dragon"},
  {race = "MiniFeng", awakens = "LsPhoenix", day = 240, mark = "YOUNG_PHOENIX", message = 34015, story = "Story_Home_Phoenix"},
}

local function atHome()
  local mode, Mode = T.GameWatch.Instance.Mode, T.g_emGameMode
  return mode == Mode.Normal or mode == Mode.HardCore
end

-- One of the sect, in whose body nobody else lives
local function ownBeast(race)
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    local isOwn = npc.RaceDefName == race and npc.IsPlayerThing and npc.AtG and not npc.IsDeath
    if isOwn and not (npc.A2H and npc.A2H.BeRob) then return npc end
  end
end

-- Told once, at the next look after the player has woken it.
local function tellOfAwakening(stray)
  local beasts, mark = T.LingShouMgr.Instance, stray.mark .. "_AWAKE"
  if not stray.story or beasts:GetLSGSaveK(stray.mark) == 0 or beasts:GetLSGSaveK(mark) > 0 then return end
  if ownBeast(stray.awakens) and GMod.Home:Tell(stray.story) then beasts:SetLSGSaveK(mark, 1) end
end

-- A young one waits until it is woken: whoever comes back to the game is told again.
local reminded = {}
local function remindOf(stray)
  if not stray.awakens or reminded[stray] or not T.LingShouMgr.Instance:CanToLs(stray.awakens) then return end
  local young = ownBeast(stray.race)
  if not young then return end
  reminded[stray] = true
  T.MessageMgr.Instance:AddMessage(stray.message, {young})
end

function Strays:OnStep(dt)
  self.look = (self.look or 0) - dt
  if self.look <= 0 and T.World.Instance and atHome() then
    self.look = 200  -- so that it seldom follows at once on the news of another companion
    for _, stray in ipairs(strays) do
      tellOfAwakening(stray)
      remindOf(stray)
    end
  end
  self.wait = (self.wait or 0) - dt
  if self.wait > 0 then return end
  self.wait = 60
  local world, beasts = T.World.Instance, T.LingShouMgr.Instance
  if not world or not atHome() then return end
  for _, stray in ipairs(strays) do
    if world.DayCount >= stray.day and beasts:GetLSGSaveK(stray.mark) == 0 and beasts:CanToLs(stray.awakens or stray.race) then
      local key = world.map:GetRandomWalkAbleKeyinLifeArea()
      if key <= 0 then return end
      beasts:SetLSGSaveK(stray.mark, 1)
      reminded[stray] = true
      local camp = stray.awakens and T.g_emFightCamp.Player or T.g_emFightCamp.None
      local beast = T.ThingMgr.Instance:AddNpc(stray.race, key, world.map, camp)
      return T.MessageMgr.Instance:AddMessage(stray.message, {beast})
    end
  end
end
