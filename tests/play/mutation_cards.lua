-- Cards count what people do, act, and leave the rules as they found them.
local colony, mutations = require "colony", require "mutations"
local T = CS.Tolvaran
local mgr, cards, unstable, constant = mutations.mgr, mutations.cards, mutations.unstable, mutations.constant
local Place, Quality, Realm = T.g_emSleepPlace, T.g_emSleepQuality, T.g_emGongStageLevel

mutations.start{}
local a, b, c = table.unpack(colony.people())
colony.home = a.Key
local Hour = 25

-- Conditions: the deeds, and after which of them the card has acted how often
local function eat(npc, item) return function() mutations.feed(npc, "Item_" .. item) end end
local function sleep(hours, place, quality)
  return function() mgr():TryCheckMutationSleep(a, hours * Hour, place or Place.Bed, quality or Quality.Good) end
end
local function sit(hours) return function() mgr():TryCheckMutationDaZuo(a, hours * Hour) end end
local function neck(from, to) return function() mgr():OnStageLevelUpdate(a, Realm[to], Realm[from]) end end
local function love(success) return function() mgr():MutationDeclaration(a, b, success) end end
local function renown(score) return function() mgr():TryCheckMutationSchool(0, 0, 0, score) end end
local function level(now) return function() mgr():TryCheckMutationSchool(now - 1, now, 0, 0) end end
local function hurt(npc) return function() npc:AddDamage("LeftFoot", "Bruise1", 0.01) end end
local function talk(npc, other) return function() mgr():TalkToJHNpc(npc, other) end end
local function kill(kind) return function() mgr():TryCheckMutationKill(a, b, T.g_emKillKind[kind]) end end
local cases = {
  {"Eat", "000001", eat(a, "Pear"), eat(a, "Pear"), eat(b, "Pear"), eat(b, "Pear"), eat(a, "Cake"), eat(a, "Pear")},
  {"EatVaried", "00001", eat(a, "Pear"), eat(a, "Pear"), eat(a, "Cake"), eat(a, "Berry"), eat(a, "Peach")},
  {"ThreeHurt", "00011", hurt(a), hurt(a), hurt(b), hurt(c), hurt(a)},
  {"SleepRough", "00001", sleep(3, Place.Ground), sleep(2, Place.Ground), sleep(8), sleep(3, Place.Ground), sleep(3, Place.Ground)},
  {"BadNights", "00001", sleep(8, nil, Quality.Disturbed), sleep(8, nil, Quality.Disturbed), sleep(8, nil, Quality.Disturbed),
   sleep(1, nil, Quality.Disturbed), sleep(1, nil, Quality.Disturbed)},
  {"Naps", "001", sleep(57), sleep(3.9), sleep(2)},
  {"LongSitting", "0001", sit(5), sit(5), sit(7), sit(8)},
  {"GoldenCore", "011", neck("Qi", "Dan1"), neck("Qi", "God"), neck("Dan2", "God")},
  {"Breakthroughs", "011112", neck("Qi", "Qi"), neck("Qi", "Qi"), neck("Qi", "Qi"), neck("Qi", "Qi"), neck("Qi", "Qi"), neck("Qi", "Qi")},
  {"Spurned", "01", love(true), love(false)},
  {"RenownThousands", "01112", renown(900), renown(2500), renown(2000), renown(2900), renown(3000)},
  {"RenownFive", "011", level(4), level(5), level(6)},
  {"Talk", "0001", talk(a, b), talk(a, b), talk(a, c), talk(a, a)},
  {"Duel", "00", kill("Kill"), kill("KillDie")},
}
for _, case in ipairs(cases) do
  local card, acted = unstable("Deep", case[1], "Debug"), ""
  for i = 3, #case do
    case[i]()
    acted = acted .. card.UsedTimes
  end
  assert(acted == case[2], ("%s acted %s, not %s"):format(case[1], acted, case[2]))
  mutations.clear()
end
assert(not T.MutationCardSaveData.Compare(5, 5, T.g_emCompareOp.NotEqual))
assert(T.MutationCardSaveData.Compare(3, 5, T.g_emCompareOp.NotEqual))

-- Who is away when a change of the whole sect begins gets it on his return, also if there has been one before.
local changes = T.RuntimeVar.Var.SchoolNpcModifier
local function change()
  local effect = T.Effect_SchoolNpcModifier()
  effect.name = "Modifier_Mutation_Heavy"
  return changes:Add(effect)
end
local once, twice = change(), change()
changes:Remove(once)
assert(c.PropertyMgr:FindModifier("Modifier_Mutation_Heavy"), "two changes of one kind end with the first of them")
changes:Remove(twice)
game.run(1)
assert(not c.PropertyMgr:FindModifier("Modifier_Mutation_Heavy"), "they don't end")
c:SetCamp(T.g_emFightCamp.Friend)
local second = change()
c:SetCamp(T.g_emFightCamp.Player)
assert(c.PropertyMgr:FindModifier("Modifier_Mutation_Heavy"), "who was away is spared the change")
local sky = T.World.Instance.Weather
assert(sky:BeginWeather("BlossomRain", true, 0, true) and c.PropertyMgr:FindModifier("Modifier_BlossomRain"))
mgr():AddDebugCard("Deep", "YinYang", "", "Mutation_Effect_LateThunder")
c.AnimalHumanFrom = T.AToHFrom()
c.AnimalHumanFrom.ThunderComing = 30
c:PickUp()
changes:Remove(second)  -- he leads a region meanwhile
sky:StopWeatherImmediate("BlossomRain")
mutations.clear()
assert(c.AnimalHumanFrom.ThunderComing == 20, "his thunder waits as if the card still held")
c.AnimalHumanFrom.ThunderComing = 1e9
c:SetPostion(colony.home)
game.run(1)
assert(not c.PropertyMgr:FindModifier("Modifier_Mutation_Heavy"), "who was away when it ended has it for good")
assert(not c.PropertyMgr:FindModifier("Modifier_BlossomRain"), "who was away when the rain ended walks in it for good")

-- Real sleep and real work reach the cards.
local sleeping, slept = unstable("Deep", "Sleep", "Debug"), unstable("Deep", "Naps", "Debug")
local felling = unstable("Deep", "Felling", "Debug")
a.Needs:AddNeedValue(T.g_emNeedType.Rest, -95)
colony.await(200, function() return not sleeping.Stats and "nobody's sleep counts" end, 5)
game.run(2 * Hour)
a.JobEngine:InterruptJob("Test", true)
assert(slept:GetProgress().globalProgress.value >= 1, "a finished sleep doesn't count")
local tree = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)[0]
T.EventMgr.Instance:EventTrigger(T.g_emEvent.CutTree, b, {tree})
assert(felling:GetProgress().globalProgress.value == 1, "the script feeds no condition")
mutations.clear()

-- Every effect works, and those that change a rule change it back.
local function rules()
  local var, values = T.RuntimeVar.Var, {}
  for name in ([[OpenElixirGas OpenSacrific OpenLingQiSurge KillIfChangeWeather Trader_BuyAddp Trader_SellAddp
      OpenInverseFiveElement DrugFesistanceAddp NoInviteNpc FreeJG FreeWorker FreePet ForceBadZhenWu PersuasionAddv
      WorkerDiscipleRoomNeed WorkerFlyable GodPuppet OpenRealFightMapTime RefineCostAddv RefineSuccessRateAdd
      WorkEfficiencyAddP KillWhenGetAncientStoneChest GetAncientStoneChestRate WorkTimeLimit PlantGrowthAddP
      PlantIgnoreTemp DisableBuildingFunction OpenNpcLeaveDanger CantDrawFuAndRandomFu WorkInVain ToHumanThunderDelay
      ExtraFuActive MapSecretTriggerTimeFactorAddp NpcFavourAddp OpenGetGoodBadScoreRandom GoodBadScoreScaleMax
      ZhuJiValueAddP StageValueAddP OpenSchoolFengShuiChange EasyHeartLock ThunderComingScale RotSpeedScale
      BuildSpeedScale RefineDanProduceScale]]):gmatch("%S+") do
    values[#values + 1] = ("%s=%.3f"):format(name, math.abs(var[name]))
  end
  for name in ("EventIds SpecialAbilities EatFoodDrops BanNpcJob BanFightmapItem AnimalToMonster"):gmatch("%S+") do
    local active = var[name]:GetDataValues()
    values[#values + 1] = name .. "=" .. (active and active.Count or 0)
  end
  local _, _, worn = T.MutationMgr.MakeMutationBuffCollection(a.PropertyMgr.m_lisModifiers, -1)
  return table.concat(values, " ") .. (worn or "")
end
local ban, mine = T.Effect_NpcBanJob(), T.g_emBehaviourWorkKind.Mine
ban.lstBanKind = {mine}
local banned = T.RuntimeVar.Var.BanNpcJob:Add(ban)
assert(T.RuntimeVar.Var:IsWorkKindBan(mine) and T.RuntimeVar.Var.BanNpcJob.HasValue)
assert(T.RuntimeVar.Var.BanNpcJob:Remove(banned) and not T.RuntimeVar.Var:IsWorkKindBan(mine), "a ban stays for good")
local effects, before = T.MutationMgr.m_MutationEffectDefLoader, rules()
local happenOnce = {Mutation_Effect_Debug = true, Mutation_Effect_NoFog = true, Mutation_Effect_Nodes = true}
for name in colony.each(effects.Keys) do
  if effects:GetDef(name).Tag == T.g_emMutationCardTag.Unstable then
    mgr():AddDebugCard("Deep", "Unstable", "MutationCondition_Debug", name)
    mgr():TriggerDebugCondition(a, "", 1)
    assert(cards()[0].UsedTimes == 1, name .. " didn't act")
  else
    mgr():AddDebugCard("Deep", "YinYang", "", name)
    assert(happenOnce[name] or rules() ~= before, name .. " changes nothing")
  end
  mutations.clear()
  assert(rules() == before, name .. " isn't undone")
end
assert(T.SchoolMgr.Instance:IsGongUnLocked("Gong_4_None") and colony.map().NoFog, "what happened once is undone")

-- A shallow card without a condition is used up by its workings, not by entering.
local craft = constant("Shallow", "SureRefining")
assert(craft.ExpireTrigger == 2)
for _ = 1, 2 do assert(colony.give("Item_Sword", 1)[0]:SoulCrystalYouPowerUp(0, 0.0001, 1), "a sure refining failed") end
assert(cards().Count == 0 and rules() == before, "refining doesn't use the card up")

-- Covers end with their card; its days and its progress are saved.
constant("Middle", "Tithe")
constant("Middle", "Holiday")
mgr():TryCheckLuaCondition(a, "Harvest", "", 7)
mutations.skipDays(27)
local during, id = rules(), a.ID
game.load(game.save("cards"))
a = T.ThingMgr.Instance:FindThingByID(id)
assert(rules() == during and cards()[0].ExpireDay == 1 and cards()[0]:GetProgress().globalProgress.value == 7)
mutations.skipDays(1)
game.run(2)
assert(cards().Count == 0 and rules() == before, "the cards outlive their days")

-- Under Haldorn an effect gives way to another, and its text with it.
local pack = T.DifficultyPack()
pack.MutationSelect:Add("Haldorn")
mgr():RemakeRules(pack)
mgr().SkipShowUI = true
local fickle = unstable("Middle", "Debug", "Renown")
local text = fickle.EffectDesc
for _ = 1, 20 do
  if not fickle.PreEffectNames then mgr():TriggerDebugCondition(nil, "", 1) end
end
assert(fickle.PreEffectNames[0] == "Mutation_Effect_Renown" and fickle.EffectDesc ~= text and fickle.UsedTimes == 0)
mutations.clear()

-- Rewards earned on a battlefield are paid at home.
local world, mode = T.World.Instance, T.World.Instance.GameMode
local earned, stones = unstable("Deep", "Debug", "Purse"), colony.count("Item_LingStone")
mgr():RemakeRules(T.DifficultyPack())
world.GameMode = T.g_emGameMode.Fight
mgr():TriggerDebugCondition(a, "", 1)
local brought = mgr():SaveMutationBackData()
assert(colony.count("Item_LingStone") == stones, "paid on the battlefield")
world.GameMode, earned.WaitEffectNpcId = mode, nil
mgr():LoadMutationBackData(brought)
mgr():OnBeginRun()
mgr():OnBeginRun()
assert(colony.count("Item_LingStone") == stones + 10, "not paid once at home")
mutations.clear()

-- An effect that was skipped because its content pack is off takes place when the pack is switched on.
local flight = effects:GetDef("Mutation_Effect_Flight")
flight.DlcInfo = "Quillon"
flight:Parse()
T.DifficultyMgr.ClosedDLC:Add(T.DLC.Quillon)
constant("Deep", "Flight")
assert(T.RuntimeVar.Var.WorkerFlyable == 0 and T.RuntimeVar.Var.FreeWorker == 1)
T.LuaMgr.Instance:RefreshDLCLuaFlag()
assert(game.lua("return DLC_HALVIK and not DLC_QLLN"), "scripts take a closed pack for an open one")
T.DifficultyMgr.ClosedDLC:Remove(T.DLC.Quillon)
T.DifficultyMgr.Instance.readOpenDLC = {T.DLC.Quillon}
T.DifficultyMgr.Instance:OnBeginRun()
mgr():OnBeginRun()
assert(T.RuntimeVar.Var.WorkerFlyable == 1 and T.RuntimeVar.Var.FreeWorker == 1)
mutations.clear()

-- In a list of ids the second number is the weight.
local friends = effects:GetDef("Mutation_Effect_Friends").Effects[0]
friends.sParam1, friends.nParam3 = "1,100000; 12,1; 11,0", 1
local liked = T.SchoolMgr.Instance:GetSchoolRelation(12)
unstable("Deep", "Debug", "Friends")
for _ = 1, 5 do mgr():TriggerDebugCondition(nil, "", 1) end
assert(T.SchoolMgr.Instance:GetSchoolRelation(12) == liked, "the id was taken for the weight")
mutations.clear()

-- Under the card of surging skies, forcing the weather kills the caster and ends the card.
constant("Shallow", "Surge")
T.World.Instance.Weather:BeginWeather("Rainstorm", true, 0, true, a)
assert(a.IsDeath and cards().Count == 0, "the skies spared the caster")
game.noErrors()
