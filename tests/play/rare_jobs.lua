-- Jobs that a colony seldom meets leave what they should.
local colony = require "colony"
local cultivators = require "cultivators"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
T.GameMain.Instance.NoEvent = true
local jobs = T.JobMgr.Instance
local npc, master = cultivators.disciple(0, "Gong_9_Mu"), cultivators.disciple(1, "Gong_9_Mu")

local function doing(who)
  local job = who.JobEngine.CurJob
  return job and job.jobdef.Name
end
local function stop(who)
  if doing(who) then who.JobEngine.CurJob:FinishJob() end
  game.run(0.2)
end

-- Fun feeds the skill tree.
local watching, experience = jobs:CreateJob("JobLookAtSky"), npc.Practice.TreeExp
for _, fun in pairs(npc.Fun.m_lisFuns) do
  if fun.FunDef.Name == "LookAtSky" then watching.FunID = fun.ID end
end
npc.JobEngine:BeginJobImmediately(watching)
cultivators.runUntil("experience from fun", 60, function() return npc.Practice.TreeExp > experience end)
assert(doing(npc) == "JobLookAtSky")

-- A master stands guard until the breakthrough is over.
local breakthrough = npc:AddCommand("BrokenNeck", {npc.Key})
npc.JobEngine:BeginJobImmediately(jobs:CreateJob("JobIdle", nil, {500, "Idle", ""}))
master.JobEngine:BeginJobImmediately(jobs:CreateJob("JobMasterHelp", nil, {breakthrough}))
cultivators.runUntil("the guard", 60, function() return npc.PropertyMgr:HasModifier("Sys_MasterHelp") end)
game.run(15)
assert(doing(master) == "JobMasterHelp", "the guard leaves")
breakthrough:FinishCommand()
game.run(1)
assert(not npc.PropertyMgr:HasModifier("Sys_MasterHelp"))
stop(npc)

-- Whoever is called away from his own work goes on with it, however the other's part ends.
local function begin(who, job, order, given)
  who.JobEngine:ClearJob()
  who.JobEngine:BeginJob(jobs:CreateJob(job, order, given or {}))
  return who.JobEngine.CurJob.ID
end
local function beginOwnWork()
  npc:SetPostion(colony.home)
  return begin(npc, "JobIdle", nil, {500, "dazuo", ""})
end
local function goesOn(own)
  cultivators.runUntil("his return", 60, function() return doing(npc) ~= "JobFaceIdle" end)
  assert(doing(npc) and npc.JobEngine.CurJob.ID == own and npc.Key == colony.home, "his own work was ended")
end
local afar = colony.map():GetWalkableAround(colony.home, 20, true, 12)

-- He began it after the healer had set out.
colony.give("Item_Drug", 9, afar)
npc.JobEngine:ClearJob()
npc:AddDamage("LeftFoot", "Cut1", 0.2)
game.run(0.5)
local wound = npc:CheckCommandSingle("TreatHim", true)
assert(wound:CouldBeFind(master))
npc.JobEngine:ClearJob()
begin(master, "JobTreatHim", wound)
local work = beginOwnWork()
cultivators.runUntil("the healer's call", 90, function() return doing(npc) == "JobFaceIdle" end, 0.1)
cultivators.runUntil("the treatment", 90, function() return doing(master) ~= "JobTreatHim" end, 0.1)
goesOn(work)

-- The teacher gives up before his pupil has come to him.
master:SetPostion(afar)
npc.Practice:AddTreeExp(50000, true)
work = beginOwnWork()
begin(master, "JobTeachHim", master:AddCommand("TeachHim", {npc.ID, "Gong_9_Mu_Ling"}))
cultivators.runUntil("the call", 5, function() return doing(npc) == "JobFaceIdle" end, 0.1)
master.JobEngine:ClearJob()
goesOn(work)

-- Another teacher has called him meanwhile: he stays with that one.
npc.JobEngine:ClearJob()
local second = cultivators.disciple(2, "Gong_9_Mu")
for _, teacher in ipairs{master, second} do
  begin(teacher, "JobTeachHim", teacher:CheckCommandSingle("TeachHim", true) or
        teacher:AddCommand("TeachHim", {npc.ID, "Gong_9_Mu_Ling"}))
  game.run(0.1)
end
local call = npc.JobEngine.CurJob
assert(call.FromJob == second.JobEngine.CurJob.ID and call.ParentJobID > 0)
master.JobEngine:ClearJob()
assert(npc.JobEngine.CurJob == call, "he runs away from his teacher")
master:CheckCommandSingle("TeachHim", true):FinishCommand()
T.ThingMgr.Instance:RemoveThing(second)
stop(npc)

-- Helping a stranger counts for the sect.
local sect = T.SchoolMgr.Instance
local stranger = colony.map():AddWalker(0, nil, 1, 0)
stranger:SetPostion(npc.Key + 1)
npc.JobEngine:BeginJobImmediately(jobs:CreateJob("JobWalkerHelp", stranger:AddCommand("WalkerHelp")))
cultivators.runUntil("a good deed", 90, function() return sect:GetSchoolData(T.g_emSchoolData.Help) == 1 end)

-- Whoever dies before the host gets there is not talked to.
stranger:SetPostion(colony.map():GetWalkableAround(npc.Key, 20, true, 12))
npc:AddCommand("TryTalk", {stranger})
cultivators.runUntil("a talk", 60, function() return doing(npc) == "JobTryTalk" end, 0.1)
stranger.PropertyMgr.BodyData:Kill("")
game.run(0.2)
assert(stranger.IsDeath and doing(npc) ~= "JobTryTalk", "the host goes on to talk with the dead")

-- An animal that turns on its attacker is not tamed.
local Husbandry, achievements = 2051, T.GameWatch.Instance.Achievement
local deer = T.ThingMgr.Instance:AddNpc("Deer", npc.Key, colony.map(), T.g_emFightCamp.Friend)
deer:FightWith(npc)
assert(deer.IsEnemyThing and not achievements:IsUnLockAchievement(Husbandry))
deer:SetCamp(T.g_emFightCamp.Player, false)
assert(achievements:IsUnLockAchievement(Husbandry))
T.ThingMgr.Instance:RemoveThing(deer)

-- A spirit that becomes human wakes as one of the sect.
local stone = colony.give("Item_GrayRockBlock", 1)[0]
T.TongLingMgr.Instance:SetItemLife(stone.ID, false)
local born = T.TongLingMgr.Instance:CreatTongLingNpc(stone.ID, T.g_emNpcSex.Female, "Shi", "Ling")
game.run(1)
assert(born.IsPlayerThing and doing(born) == "JobJGRevival")

-- The dead rise, and a zombie can strike.
local function corpse(key)
  local dead = T.ThingMgr.Instance:AddNpc("Human", key, colony.map(), T.g_emFightCamp.Friend)
  dead.PropertyMgr.BodyData:Kill("")
  if not dead.IsCorpse then dead:ChangeToCorpse() end
  return dead
end
local puppet, zombie = corpse(npc.Key), corpse(npc.Key)
puppet:Change2Puppet()
zombie:Change2Zombie()
assert(puppet.IsPlayerThing and puppet.PropertyMgr:HasModifier("SysNpcPuppet"))
assert(zombie.IsEnemyThing and zombie.PropertyMgr:HasModifier("Sys_Zombie"))
for _, soulless in ipairs{puppet, zombie, T.ThingMgr.Instance:AddPuppet(3, npc.Key)} do
  assert(soulless:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_NONEED), soulless:GetName() .. " will starve")
end
local whole = puppet.Hp
zombie:FightWith(puppet)
game.run(5)
assert(puppet.Hp < whole - 10, "the zombie does no harm")

-- Whoever dies on a journey is dead when it ends.
local journey = master:AddCommand("GoMapExplore", {"Place_BigBamboo", false, 1})
master.JobEngine:BeginJobImmediately(jobs:CreateJob("JobLeave2Explore", journey))
game.run(1)
master.PropertyMgr.BodyData:Kill("")
assert(not master.IsDeath)
stop(master)
assert(master.IsDeath, "death is forgotten on the way")
