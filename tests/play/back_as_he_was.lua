-- Whoever comes home from a journey is what he was there. Each member that a save keeps of him is changed on the way and
-- has to come home, but for those that are named here: so a later one isn't forgotten.
local trips = require "trips"
local T = CS.Tolvaran

local Stays = {
  ["of a moment, or of the place where he is"] = [[
    CreateTime GuardAreaId FollowID Follower Following StopFollowNextStop m_nWorkSpaceIndex m_bLockMove SelfDestroyFlag
    Dust LastBeHit LockStep DOutFire KillNpc SprintCD FishOn BodyFightNeedBack Ang RPGMode sqrLastCarryToDest IsSleeping
    IsBrokenNeck IsMoving HealthState CurAni IsFlying IsJumping BornGrid nextSkillModifyInfo LastRPGCommand
    BodyBuildingID D ActDisable ActLogicDisable Hide _LockS _CMDLockS EnemyType DynamicLing nListenLing IsLead]],
  ["what he is to the sect, and does for it"] = [[
    JobEngine AwardItems CatchAnimals BuyAuctionItems WearCMD StoryCMD Priority IsGod TangMaster TangJoined TangMasterData
    MasterData SchoolID BecomePlayerDiscipleTime BecomePlayerTime Leave OutsType Rank Camp OCamp bOSet]],
  ["how he came into the world"] = [[
    BornNpc RaceDefName MemeryList ComeNpc Reaincarnate IsPrefabNpc Seed dicRebornCount ShareCode TongLingCount
    ThingToHuman FromMod sort def]],
  ["of foes, traders, beasts and goods"] = [[
    DayC EliteEnemyData OneOffDrops bDaNeng DNModifiers DNModifierScales EnemyTarget BodyPuppet BodyZombie BrAnimalData
    npcPregnant npcProducts SplitFromID SplitChildID FightParts ParentID IsRootPart NoDropParts WalkTraderName
    WalkTraderType WalkerExtraItems LsInfo A2H RoofStuff BurningPoint DontFire NoStackFlag JGBack StuffDef NewStuffDef
    StuffCount Author m_sEqMod m_spell m_mElementKind AccommodateAddv lstExtraMapEffectData RentFrom LostFriendPoint
    LostRelation]],
  ["comes home in its own way"] = [[
    PropertyMgr FightBody Bag GrabJoiners m_listStep IsCorpse CorpseTime InTomb AnimalHumanFrom SkillData Practice BaseData
    m_mapPropertyExDatas m_mapPropertyExDatas_Int]],
  ["of a fight"] = [[
    IsFighting CantStop TargetID AutoNext MustAutoNext IsAttacker AttackWait AttackTime ResetAttackWait ResetAttackTime
    FightStartKey FabaoIDs NormalAttack LastHit RunAway JointFabaoLing]],
  -- Below, some are changed by the operations that change them. Whom he knows stays, as it also stands with the others.
  ["kept by a record in place of a member"] = [[
    BackStory BackStoryDesc Feature Experience ExperienceSpecDesc Modifier BodyData MoodData RelationData ReincarnateDes
    MaxAge]],
}
local stays = {}
for _, names in pairs(Stays) do for name in names:gmatch("%S+") do stays[name] = true end end

local ids = trips.sect(2)
local function hero() return trips.again(ids[1]) end

-- Answers what tells whether it is still so.
local function change(owner, name, kind)
  local old, element = owner[name], kind:match("^list,(.+)")
  local made = (element or kind):match("^object:Tolvaran%.(.+)")
  if element then
    local one = made and T[made]() or element == "text" and "a tree" or 7
    if old then old:Add(one) else owner[name] = {one} end
    return function(now) return now and now.Count end
  elseif kind:find("^dict") then
    owner[name][kind:find(",text$") and "a tree" or 7] = 7
    return function(now) return now:ContainsKey(kind:find(",text$") and "a tree" or 7) end
  elseif made then
    owner[name] = T[made]()
    return function(now) return now ~= nil end
  end
  if kind == "bool" then owner[name] = not old
  elseif kind == "text" then owner[name] = "a tree"
  else owner[name] = old > 1 and old - 1 or old + 1 end
  return function(now) return now end
end

-- What he has taken off or lost there he is without, and a trait is more than its effects.
local Ended, Work = {"Modifier_Dan_Rabbit", "Modifier_Dan_Blood_Spent"}, T.g_emBehaviourWorkKind.Mine
for _, name in ipairs(Ended) do hero():AddModifier(name) end
hero():EquipItem(T.ThingMgr.Instance:AddItemThing(0, "Item_FeltHat", nil, 1), T.g_emEquipType.Hat)
hero().PropertyMgr:AddFeature("RainLover")
game.run(1)
assert(hero():GetNpcModPath() == "rabbit" and hero().PropertyMgr:IsJobBan(Work))
trips.go("Place_SouthForest", ids)
local chance = T.World.RandomRange(0, 1000000000)
for _, name in ipairs(Ended) do hero():RemoveModifier(name) end
hero().Equip:UnEquipItem(T.g_emEquipType.Hat, true)
hero().PropertyMgr:RemoveFeature("RainLover")
hero().PropertyMgr:AddFeature("MountainBorn")
hero().PropertyMgr:AddExperience("Exp_Noble")
hero().PropertyMgr:EffectStory(T.NpcMgr.Instance:GetStory(100001))
hero():AddModifier("Modifier_Dish_PepperSoup")
game.run(60)
local eaten = hero().PropertyMgr:FindModifier("Modifier_Dish_PepperSoup"):GetCurDuration().x
trips.leave()
local left = hero().PropertyMgr:FindModifier("Modifier_Dish_PepperSoup"):GetCurDuration().x
assert(math.abs(left - eaten) < 0.01, "what he has eaten there works longer at home: " .. left)
game.run(1)
assert(hero():GetNpcModPath() ~= "rabbit" and not hero().PropertyMgr:IsJobBan(Work), "what an effect did to him outlives it")
assert(not hero():GetEquip(T.g_emEquipType.Hat), "he has the hat on again")
assert(not hero().LuaHelper:CheckFeature("RainLover") and hero().LuaHelper:CheckFeature("MountainBorn"))
assert(hero().PropertyMgr.ExperienceList.Count > 0 and hero().PropertyMgr.BackStory[2].ID == 100001)

local owners = {
  Npc = hero, NpcPropertyMgr = function() return hero().PropertyMgr end,
  FightBody = function() return hero().FightBody end, ["SaveLoad.SL_NpcPropertyMgr"] = function() return {} end,
}
local changed = {}
trips.go("Place_SouthForest", ids)
assert(T.World.RandomRange(0, 1000000000) ~= chance, "at each visit the dice fall as they did the first time")
for class, owner in pairs(owners) do
  for name, kind in game.saved("Tolvaran." .. class):gmatch("(%S+) (%S+)\n") do
    if not stays[name] then
      assert(not class:find("SL_"), name .. " is new in the record: does BeOverride take it?")
      local look = change(owner(), name, kind)
      changed[#changed + 1] = {name = name, look = function() return look(owner()[name]) end}
    end
  end
end
for _, one in ipairs(changed) do one.there = one.look() end
trips.leave()
local forgotten = {}
for _, one in ipairs(changed) do
  if one.look() ~= one.there then
    forgotten[#forgotten + 1] = ("%s (%s, not %s)"):format(one.name, one.look(), one.there)
  end
end
assert(#forgotten == 0, "forgotten on the way home: " .. table.concat(forgotten, ", "))
assert(#changed > 40)

-- Who joins the sect on a journey comes home with the party, and whom it sends there waits at the gate.
local function people() return trips.npcs(function(npc) return npc.IsRealPlayerThing and npc.IsSmartRace end) end
local before = #people()
trips.go("Place_SouthForest", {ids[2]})
game.lua[[
  local T = CS.Tolvaran
  local map = T.World.Instance.map
  local key = map.Things:GetPlayerActiveNpcs()[0].Key
  awoken = map:DropItems("Item_Dan_Calm", nil, 1, key)[0].ID
  T.TongLingMgr.Instance:SetItemLife(awoken, false)
  for _, name in ipairs{"Newcomer", "Fallen"} do
    local npc = T.ThingMgr.Instance:CallNpc("Human", T.g_emNpcRichLable.Normal, 0)
    npc:SetName(name)
    T.NpcMgr.Instance:AddNpc(npc, key, map, T.g_emFightCamp.Player)
    npc:ChangeRank(T.g_emNpcRank.Worker)
    if name == "Fallen" then
      npc.Practice:Up2Disciple("Gong_1_Shui", 0)  -- who would breathe for a while
      npc.PropertyMgr.BodyData:Kill()
    end
  end
  map:AddJoiner("Human", 1)]]
game.run(2)
local awoken = game.lua "return awoken"
trips.leave()
assert(not T.TongLingMgr.Instance:GetTongLingData(awoken), "what gets its number here will be a spirit")
game.run(20)
local newcomer = trips.npcs(function(npc) return npc:GetName() == "Newcomer" end)[1]
assert(newcomer and newcomer.Rank == T.g_emNpcRank.Worker and newcomer.Equip:HasEquip(), "he is left behind")
assert(newcomer.JobEngine.CurJob, "he stands about")
for _, npc in pairs(T.ThingMgr.Instance.NpcList) do assert(npc:GetName() ~= "Fallen", "who fell there lies at the gate") end
assert(#people() == before + 1)
assert(#trips.npcs(function(npc) return npc.Rank == T.g_emNpcRank.Joiner end) > 0, "nobody waits at the gate")
game.noErrors()
