-- Every kind of job is started the way the game starts it, and does its work without an error.
local colony = require "colony"
local cultivators = require "cultivators"
local T = CS.Tolvaran
local Type, Camp, Need, Flag = T.g_emThingType, T.g_emFightCamp, T.g_emNeedType, T.g_emNpcSpecailFlag
colony.start{seed = "valley", size = 96}
T.GameMain.Instance.NoEvent = true
for _, race in pairs(T.NpcMgr.m_mapRaceDefs) do race.JYRace = "" end  -- no animal turns into a monster
local things, jobs, orders, map = T.ThingMgr.Instance, T.JobMgr.Instance, T.CommandMgr.Instance, colony.map()
local worker = colony.people()[1]
for kind = 1, 16 do worker.JobEngine:ChangeBehaviourEnable(kind, true) end
local sage, pupil = cultivators.disciple(1, "Gong_9_Mu"), cultivators.disciple(2, "Gong_9_Mu")
colony.site(5, 5)  -- where they stand

-- --- What the jobs need ---

local function someone(race, camp)
  return things:AddNpc(race, map:GetWalkableAround(colony.home, 5, true, 2), map, camp or Camp.Player)
end
local function adept(gong)
  local npc = someone("Human")
  npc.Practice:Up2Disciple(gong, 1)
  return npc
end
local function tempered() return adept("Body_Gong_3") end
local function helpless()
  local npc = someone("Human")
  for _, part in ipairs{"LeftFoot", "RightFoot", "LeftHand", "Chest"} do npc:AddDamage(part, "Cut1", 0.9) end
  npc:AddHealthState(T.g_emNpcHealthState.Coma)
  return npc
end
local function corpse(camp)
  local dead = someone("Human", camp)
  dead.PropertyMgr.BodyData:Kill("")
  if not dead.IsCorpse then dead:ChangeToCorpse() end
  return dead
end
local function item(name, count) return colony.give(name, count or 1, colony.site(1, 1))[0] end
local function plant(name)
  local made = things:AddPlantThing(colony.site(1, 1), name, map)
  made.GrowProgress = 100
  return made
end
local function site(name)
  local planned = things:AddBuildingThing(colony.site(1, 1), name, map, "Item_Wood")
  planned.Bag:RemoveBeg()
  return planned
end
local function building(name)
  local cells = colony.cells(colony.site(3, 3), 3, 3)
  for _, key in ipairs(cells) do
    local tree = map.Things:GetThingAtGrid(key, Type.Plant)  -- nobody could work there
    if tree then things:RemoveThing(tree) end
  end
  return colony.built(name, "Item_Wood", cells[5])
end
local function spirit()
  local stone = item("Item_GrayRockBlock")
  T.TongLingMgr.Instance:SetItemLife(stone.ID, false)
  return stone
end

-- An order that can be taken
local function order(thing, name, args, who)
  local cmd = assert(thing:AddCommand(name, args or {}), "there is no order " .. name)
  assert(cmd:CouldBeFind(who or worker), name .. " can't be served")
  return cmd
end
local function onCell(name, key) return assert(orders:AddSingleCMD(name, key or colony.site(1, 1))) end
local function ofNeed(npc, need, name)
  npc.Needs:AddNeedValue(Need[need], 15 - npc.Needs:GetNeedValue(Need[need]))
  game.run(2)
  local cmd = assert(npc:CheckCommandSingle(name, true), "no need of " .. need)
  assert(cmd:CouldBeFind(npc), name .. " can't be served")
  return cmd
end
local function awaited(thing, name)
  colony.await(200, function() return not thing:CheckCommandSingle(name, true) and name .. " is not ordered" end, 1)
  return thing:CheckCommandSingle(name, true)
end

-- --- The jobs: what makes one gives the order, the parameters, and who does it if it isn't the worker ---

local function plain(...)
  local given = {...}
  return function() return nil, given end
end
local function by(who, ...)
  local given = {...}
  return function() return nil, given, type(who) == "function" and who() or who end
end
local function bySage(make) return function() return make(), {}, sage end end

-- A job of a script: its one toil is a leap back.
game.lua([[
  local plan = GameMain:GetMod("JobHelper"):Class("EveryJob")
  function plan:FirstToil() return CS.Tolvaran.ToilBodyBack(self.Worker.Key + 5) end
]])

local Ends = {
  JobLua = plain("EveryJob"),
  -- Work
  JobMine = function() return order(plant("RockBrown"), "Mine") end,
  JobCutoff = function() return order(plant("TreePine"), "Cutoff", {true}) end,
  JobCutoffTree = function() return order(plant("TreePine"), "Log") end,
  JobHarvest = function() return order(plant("Rice"), "Harvest") end,
  JobSlaughter = function() return order(someone("Rabbit", Camp.Friend), "Slaughter") end,
  JobHunting = function() return order(someone("Rabbit", Camp.Friend), "Hunting") end,
  JobCleanFloor = function() return onCell("NeedClean") end,
  JobRemoveFloor = function()
    local key = colony.site(1, 1)
    map.Terrain:SetTerrain(key, "Floor_Wood")
    return onCell("RemoveFloor", key)
  end,
  JobPlant = function()
    local field = colony.area("Plant", 1, 1)
    field.PlantName = "Rice"
    return awaited(map.Things:GetThingAtGrid(field.m_lisGrids[0], Type.Space), "Plant")
  end,
  JobBuild = function()
    colony.give("Item_Wood", 50)
    return awaited(things:AddBuildingThing(colony.site(1, 1), "Chair", map, "Item_Wood"), "Build")
  end,
  JobFixBuilding = function()
    local chair = building("Chair")
    chair:AddHealth(-20)
    return order(chair, "FixBuilding")
  end,
  JobDismantle = function() return order(building("Chair"), "Dismantle") end,
  JobMoveBuilding = function() return order(building("Chair"), "MoveBuilding", {site("Chair").ID}) end,
  JobSetupBuilding = function()
    local chair, box = building("Chair"), item("Item_BuildingBox")
    chair:PickUp()
    box.PackBuilding = chair.ID
    return order(box, "MoveBuilding", {site("Chair").ID})
  end,
  JobMakeItem = function()
    colony.give("Item_Rice", 50)
    local kitchen = building("Kitchen")
    kitchen.ProduceMachine:AddTask(0)
    return awaited(kitchen, "MakeItem")
  end,
  JobMelting = bySage(function() return order(item("Item_Sword"), "Melting", {}, sage) end),
  JobOutFire = function()
    local key = colony.site(1, 1)
    map.Spread:AddFireAtKey(key, 1)
    game.run(0.2)
    local cmd = orders:AddSingleCMD("OutFire", key) or
                map.Things:GetThingAtGrid(key, Type.CMD):CheckCommandSingle("OutFire", true)
    assert(cmd:CouldBeFind(worker))
    return cmd
  end,
  JobAlarmbell = function() return order(building("Building_Zhong"), "Alarmbell") end,

  -- Hauling
  JobCarry = function()
    colony.area("Storage", 2, 2)
    return order(item("Item_Wood", 5), "Carry")
  end,
  JobCarryOut = function() return order(item("Item_Wood", 5), "Carry", {0, nil, true}) end,
  JobCarryWater = function()
    building("Well")
    return order(building("WaterTank"), "CarryWater", {1})
  end,
  JobObtainThing = function() return nil, {false, 0, item("Item_HomeFood"), 1} end,
  JobMoveThingTo = function() return order(plant("Rice"), "YunYang", {item("Item_Wood", 5).ID, 3}) end,
  JobEquipItem = function() return order(worker, "EquipItem", {item("Item_SysAxe")}) end,

  -- Needs
  JobEatFood = function()
    colony.give("Item_HomeFood", 5)
    return ofNeed(worker, "Food", "EatFood")
  end,
  JobDrinkWater = function() return ofNeed(worker, "Water", "DrinkWater") end,
  JobEatItem = function() return order(worker, "EatItem", {item("Item_HomeFood")}) end,
  JobEatPracticeFood = bySage(function()
    colony.give("Item_HerbPorridge", 3)
    return ofNeed(sage, "Practice", "PracticeFood")
  end),
  JobTakeRest = plain(),
  JobLookAtSky = function()
    local cmd = ofNeed(worker, "Fun", "GetFun")
    for _, fun in pairs(worker.Fun.m_lisFuns) do
      if fun.FunDef.Name == "LookAtSky" then cmd.WorkParam1 = fun.ID end
    end
    return cmd, {3}
  end,
  JobPlayWithBuilding = function()
    local cmd, table = ofNeed(worker, "Fun", "GetFun"), building("ChessTable")
    for _, fun in pairs(worker.Fun.m_lisFuns) do
      if fun.FunDef.NeedBuilding == "ChessTable" then cmd.WorkParam1 = fun.ID end
    end
    return cmd, {table}
  end,
  JobPerformWithBuilding = function() return nil, {building("Kitchen")} end,
  JobAnimalEatFood = by(function() return someone("Rabbit") end),

  -- Care
  JobBuryHim = function() return order(corpse(), "BuryMe", {building("Tomb")}) end,
  JobMoveNpc = function() return order(corpse(), "MoveNpc", {colony.site(1, 1)}) end,
  JobCarryToBed = function()
    building("Bed")
    return order(helpless(), "MoveToBed")
  end,
  JobFeedHim = function()
    order(helpless(), "EatItem", {item("Item_HomeFood")})
    return T.BehaviourFeedHim.FindJob(worker, 9999, false)
  end,
  JobTreatHim = function()
    colony.give("Item_Drug", 5)
    local patient = someone("Human")
    patient:AddDamage("LeftFoot", "Cut1", 0.3)
    return order(patient, "TreatHim")
  end,
  JobCloseTo = function() return order(worker, "CloseToTreat", {sage}) end,

  -- Going about
  JobMoveTo = function() return order(worker, "MoveTo", {colony.site(1, 1)}) end,
  JobGotoAndStay = function()
    local book = item("Item_Sys_Gong")
    book:InitGong("Gong_YaoShou")
    return order(book, "Move2UnlockGong")
  end,
  JobExplore = function()
    local cmd = onCell("Explore", colony.dark())
    cmd.WorkParam0 = colony.home  -- where the way begins
    return cmd
  end,
  JobGoToWalkable = plain(),
  JobNpcLeaveDanger_Special = plain(),
  JobLeaveMap = by(function() return someone("Human", Camp.Friend) end, true),
  JobYSSleep = plain(5, 0),
  JobLcOutpread = plain("", 5, "", "", 1),
  JobLcSchool = plain(1, 5, "", "", 1),
  JobFree = plain(),
  JobRunAway = plain(true),
  JobPerformFree = plain(),
  JobIdle = plain(5, "Idle", ""),
  JobWaitCMD = plain(5, "Idle"),
  JobFaceIdle = function() return nil, {sage, 5, ""} end,
  JobConfuse = plain(5),
  JobJGRevival = plain(5),

  -- People
  JobTalk = function() return nil, {sage, false} end,
  JobTryTalk = function() return order(worker, "TryTalk", {sage}) end,
  JobWalkerHelp = function() return order(someone("Human", Camp.Friend), "WalkerHelp") end,
  JobRobItem = function()
    local robber = someone("Human", Camp.Enemy)
    return order(robber, "RobItem", {item("Item_Wood", 3)}, robber), {}, robber
  end,
  JobSeachNpc = function() return order(corpse(Camp.Enemy), "Seach") end,
  JobSeachItem = function() return order(plant("Box_Cargo"), "Seach") end,
  JobSimpleAction = function() return building("Chair"):AddSimpleActionCommand(5, "", "", "", 0) end,
  JobSacrifice = function()
    local altar = building("Building_SacrificialTable")
    local meat = colony.give("Item_Meat", 8, altar.Key + 1)[0]
    game.lua(("GameMain:GetMod('Offerings'):Ask(CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d))"):format(altar.ID))
    return meat:CheckCommandSingle("Sacrifice")
  end,
  JobDiMuWish = function()
    colony.give("Item_Rice", 50)
    return order(building("Building_SacrificialTable"), "GoWishDimu")
  end,
  JobJGTunShi = function()
    local meal = item("Item_Wood")
    local cmd = order(spirit(), "JGTunShi", {meal})
    assert(meal:AddCommand("JGTunShiItem", {cmd}), "the meal isn't marked")
    return cmd
  end,

  -- Fights
  JobFight = function() return nil, {someone("Rabbit", Camp.Friend).ID, true} end,
  JobKill = function() return nil, {someone("Rabbit", Camp.Friend)} end,

  -- Cultivation
  JobBasePractice = function()
    building("TrainingGround")
    return nil, {true}
  end,
  JobPracticeFeeling = by(sage),
  JobTeachHim = bySage(function()
    pupil.Practice:AddTreeExp(50000, true)
    return order(sage, "TeachHim", {pupil.ID, "Gong_9_Mu_Ling"}, sage)
  end),
  JobReceiveApprentice = bySage(function() return order(sage, "ReceiveApprentice", {pupil}, sage) end),
  JobRobBody = function()
    local thief = adept("Gong_9_Mu")
    return order(thief, "RobBodyLow", {someone("Human").ID}, thief), {}, thief
  end,
  JobRefiningFabao = bySage(function()
    building("RefiningCushion")
    return order(sage, "RefiningFabao", {T.g_emItemLable.FightFabao, item("Item_Sword"), 0}, sage)
  end),
  JobPaintCharm = bySage(function()
    local charm = T.PracticeMgr.Instance:RandomSpellItem("Item_SpellPaper", "Spell_Gather", 1, -1, -1, false, 1)
    sage.Bag:AddItem(charm)
    sage:AddLing(sage.MaxLing)
    return order(sage, "PaintCharm", {item("Item_SpellPaper"), charm.ID}, sage)
  end),
  JobAbsorbGong = bySage(function()
    sage:AddLing(sage.MaxLing)
    local cmd = order(sage, "Healing_Physique", {someone("Human")}, sage)
    cmd.WorkParam3 = "Magic_Healing_Physique_1"
    return cmd
  end),

  -- Animals
  JobBAnimalFree = by(function() return someone("Chicken") end),
  JobBirthIt = function()
    local hen = someone("Chicken")
    return order(item("Item_Egg"), "BirthMe", {hen.ID, "Chicken"}, hen), {}, hen
  end,
  JobBAnimalGiveBirth = function()
    local sow = someone("Boar")
    sow.npcPregnant = T.Pregnant()
    sow.npcPregnant.IsPregnant = true
    return nil, {""}, sow
  end,
  JobStudyThing = function()
    local fox = someone("Fox")
    fox:ChangeToBreedingAnimal(Camp.Player)
    fox:QiZhi()
    return order(fox, "StudyThing", {item("Item_Wood")}, fox), {}, fox
  end,
  JobYsThink = by(function() return someone("Fox") end, 5),
  JobYsToHuman = by(function() return someone("Fox") end, 5),
  JobPlayWithSelf = by(function() return someone("LsFox") end),
  JobPlayWithSth = function() return nil, {item("Item_Wood").ID}, someone("LsFox") end,
  JobLsGotoThing = function() return nil, {item("Item_Wood").ID, 1}, someone("LsFox") end,
  JobDemonClaustrophobia = plain(),
}

-- These go on until something else ends them.
local GoOn = {
  JobFindAndCarry = plain(), JobGetFun = plain(),
  JobDemonBlank = plain(), JobDemonLoseSoul = plain(), JobDemonWail = plain(),
  JobFollow = function()
    local pet = someone("Rabbit")
    pet:SetFollow(worker)
    return nil, {}, pet
  end,
  JobGoFishing = function()
    local water = colony.cells(colony.site(7, 7), 7, 7)[25]
    for x = -1, 1 do
      for y = -1, 1 do map.Terrain:SetTerrain(water + x + y * colony.size, "DepthWater") end
    end
    return order(worker, "GoFishing", {water})
  end,
  JobFreeFollow = function()
    someone("NY_Shuyao", Camp.Friend):AddModifier("SysNewYearHead")
    return nil, {}, someone("NY_Jingguai", Camp.Friend)
  end,
  JobFreePatrol = function()
    local beast = someone("NY_Shuyao", Camp.Friend)
    beast:SetSpecialFlag(Flag.FLAG_NYFOLLOW, 1)
    return nil, {}, beast
  end,
  JobWaitHelp = by(function() return someone("Human", Camp.Friend) end, 2, "", 0),
  JobMoveToBed = function()
    building("Bed")
    local patient = someone("Human")
    for _, part in ipairs{"LeftFoot", "RightFoot", "LeftHand", "Chest"} do patient:AddDamage(part, "Cut1", 0.9) end
    return order(patient, "MoveToBed", {}, patient), {}, patient
  end,
  JobLeave2Explore = bySage(function() return order(sage, "GoMapExplore", {"Place_BigBamboo", false, 1}, sage) end),
  JobPractice = by(sage), JobPracticeSkill = by(sage), JobJiangdao = by(sage), JobGodPractice = by(sage),
  JobBodyPractice = by(tempered),
  JobBodyTuna = function()
    local npc = tempered()
    return order(npc, "BodyTuna", {npc.Key}, npc), {}, npc
  end,
}

-- --- Running them ---

local ended = {}
T.EventMgr.Instance:RegisterEvent(T.g_emEvent.JobEvent, function(_, what)
  if what[1] > 0 then ended[what[0].ID] = what[1] end
end)

local function start(name, make)
  worker.JobEngine:ClearJob()
  sage.JobEngine:ClearJob()
  local made, given, who = make()
  who = who or worker
  who.JobEngine:ClearJob()
  local job = made and made.jobdef and made or jobs:CreateJob(name, made, given or {})
  local id = assert(job, name .. " isn't made").ID
  who.JobEngine:BeginJob(job)
  return id, who, job.CMD
end
local function check(cases, run)
  local names = {}
  for name in pairs(cases) do names[#names + 1] = name end
  table.sort(names)
  for _, name in ipairs(names) do
    local wild = {}
    for npc in colony.each(map.Things:GetActiveNpcs()) do
      local monster = npc.RaceType == T.g_emNpcRaceType.Monster and npc.Camp == Camp.Enemy
      local animal = npc.RaceType == T.g_emNpcRaceType.Animal and npc.Camp == Camp.None
      if monster or animal then wild[#wild + 1] = npc end
    end
    for _, npc in ipairs(wild) do things:RemoveThing(npc) end  -- a monster would come for the worker
    for _, need in ipairs{"Food", "Water", "Rest"} do worker.Needs:AddNeedValue(Need[need], 100) end
    local id, who, cmd = start(name, cases[name])
    run(name, id, who)
    if cmd then cmd:FinishCommand(true) end  -- standing orders would call everybody
    local errors = game.errors()
    assert(errors == "", name .. ": " .. errors)
  end
end

-- These may break off: an idle person is talked to, work calls whoever looks at the sky, an animal can't reach its goal, a
-- fire burns out, and there is no room to hide in.
local Breakable = {
  JobFree = true, JobLookAtSky = true, JobBAnimalFree = true, JobOutFire = true, JobDemonClaustrophobia = true,
}
check(Ends, function(name, id)
  colony.await(300, function() return not ended[id] and name .. " doesn't end" end, 1)
  assert(ended[id] == 1 or Breakable[name], name .. " has failed " .. game.errors())
end)
check(GoOn, function(name, id, who)
  game.run(20)
  assert(not ended[id], name .. " ends too soon")
  who.JobEngine:ClearJob()
  game.run(0.2)
  assert(not who:CheckHealthState(T.g_emNpcHealthState.Demon), name .. " leaves its mark")
end)

-- Those that need an adventure, a formation, a region, a god or a beast's mind are started by other tests.
local Elsewhere = {
  ["adventure_party, adventure_maps"] = {"^JobRPG", "^JobAIPathMove$"},
  ["beast_trees, beast_life"] = {"^JobLs", "^JobAtk4Fun$", "^JobEatItem2$", "^JobGoShit$", "^JobCallOfVorrel$"},
  ["formation_arts, formations"] = {"Zhen"},
  ["region_journeys"] = {"^JobGoOuts", "^JobLeaveOutspread$"},
  ["gods"] = {"^JobGodPractice_Renunciation$"},
  ["first_breakthrough, thunder"] = {"^JobBrokenNeck$", "^JobToHumanThunder$"},
  ["magics, rare_jobs, library"] = {"^JobAbsorbLing$", "^JobMagicNormal$", "^JobMasterHelp$", "^JobCangJingGe$"},
  ["trade"] = {"^JobBuildBody$"},
  ["window/spring_spirit"] = {"^JobSpringXiaoYao"},
  ["only scripts of mods"] = {"^JobFeelEsoterica$"},
  ["great_beasts, raid"] = {"^JobFightDriver$", "^JobFighting$", "^JobBodyFighting$"},
}
for name in pairs(T.JobMgr.JobDefs) do
  local known = Ends[name] or GoOn[name]
  for _, patterns in pairs(Elsewhere) do
    for _, pattern in ipairs(patterns) do known = known or name:find(pattern) end
  end
  assert(known, name .. " is never started")
end

-- --- Begun bare, as a careless script may do it: refused, or ended with an error, but the game goes on ---

local refused = 0
local names = {}
for name in pairs(T.JobMgr.JobDefs) do names[#names + 1] = name end
table.sort(names)
for _, name in ipairs(names) do
  local careless = someone("Human")  -- some jobs lead away from the map
  game.errors()
  local job = jobs:CreateJob(name)
  if job then
    careless.JobEngine:BeginJob(job)
    game.run(1)
    if careless.IsValid then careless.JobEngine:ClearJob() end
  else
    refused = refused + 1
    assert(game.errors():find(name .. ": it can't be done without its order", 1, true), name .. " is refused silently")
  end
  if careless.IsValid then things:RemoveThing(careless) end
end
game.errors()
local gone = someone("Human")
things:RemoveThing(gone)
game.run(1)
gone.JobEngine:BeginJob(jobs:CreateJob("JobFree"))
assert(game.errors():find("JobFree: its worker is gone", 1, true))
assert(refused >= 45, "only " .. refused .. " jobs ask for their order")

-- Whom the inner demon drives can't act, but he walks.
colony.level(12)
local from = colony.home
worker:SetPostion(from)
start("JobDemonBlank", plain())
colony.await(60, function() return worker.Key == from and "he only stands there" end, 1)
