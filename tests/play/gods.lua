-- A god's rules: faith, land, what buildings and guardians grant and take back, the mind, and the tribulations.
local cultivators, gods = require "cultivators", require "gods"
local T = CS.Tolvaran
local Need, Mode, God = T.g_emNeedType, T.g_emPracticeBehaviourKind, T.GodPractice
local function near(value, expected, what)
  assert(math.abs(value - expected) <= 1e-3 * math.max(1, math.abs(expected)), what .. ": " .. value .. ", not " .. expected)
end

for id, place in pairs{[0] = {0, -1}, [8] = {1, 7}, [9] = {2, 0}, [48] = {3, 23}, [80] = {4, 31}, [81] = {-1, 0}} do
  local ring, index = God.GetRingAndIndex(id)
  assert(ring == place[1] and index == place[2], "the place of cell " .. id)
end
assert(God.GetNearlyCellIDs(24, 2)[1] == 9 and God.GetRingIDs(3)[23] == 48)

-- Believers give faith, faith gives ling and, by magic, cultivation.
local npc, god = gods.begin()
assert(god:GetRingIDs(3)[23] == 48, "an object doesn't have the operations of its class")
assert(god.GodGuards.Count == 2 and npc:GetProperty("NpcFight_FabaoNum") <= 0, "what the gong brings")
assert(god:AddPopulation(5000) == 1000, "believers without a city")
god:FaithAutoAdd(600)
near(god.Faith, 100 * god:GetGodPowerEffect() * god:GetMoodComplexityEffect(), "a day's faith")
npc:AddLing(-npc.LingV)
god:AddFaith(5000)
game.run(10)
assert(npc.LingV > 0 and god.Faith < 7000, "faith doesn't become ling")
local function cast(magic)
  npc:AddLing(npc.MaxLing)
  local faith, order = god.Faith, npc:AddCommand("MagicNormal", {nil, false, magic})
  order.WorkParam1, order.WorkParam3 = 1200, magic
  cultivators.runUntil(magic, 90, function() return not npc:CheckCommandSingle("MagicNormal", false) end)
  assert(god.Faith < faith - 100, magic .. " costs no faith")
end
god.Population = 0
cast("Magic_God_Incense")
assert(npc.Practice.StageValue > 0 and npc.Needs:GetNeedValue(Need.GodPower) >= 1)
cast("Magic_God_Apparition")
assert(god.Population == 60)
god:AddFaith(3000)
cast("Magic_God_Fasting")
for _, change in ipairs{44, -20, -15} do
  npc.Needs:AddNeedValue(Need.GodPower, change)
  local stacks = npc:CheckSpecialFlag(T.g_emNpcSpecailFlag.GodPowerEffectCount)
  assert(stacks == math.floor(npc.Needs:GetNeedValue(Need.GodPower)), "divine power doesn't follow divinity")
end
npc.Needs:AddNeedValue(Need.GodPower, -npc.Needs:GetNeedValue(Need.GodPower))
assert(npc:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_MINDHOLD))

-- Cells that nobody has seen yet don't count twice.
gods.found(npc, 480000)
assert(god.GodCityArea == 48 and god.WillAddCount == 48 and npc.Practice.Magics:Contains("Magic_God_Armour"))
for _ = 1, 40 do god:AddCellWill() end
assert(god.GodCityArea == 80 and god.GodName[0], "won land is lost")

-- Whatever is built, stopped, enshrined, saved and removed, the god is afterwards as before.
local watched = {"GodCity_MaxResident", "GodCity_PracticeEffect", "GodCity_MaxCoreBeliever", "GodPractice_LingConvert",
                 "NpcFight_ShieldConversionRateAddP", "NpcFight_SpellPowerAddP", "MaxAge", "GodCity_ThunderAddion"}
local before = {}
for _, name in ipairs(watched) do before[name] = npc:GetProperty(name) end
local relic = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
npc.map:DropItem(relic, npc.Key)
npc:SetSpecialFlag(T.g_emNpcSpecailFlag.GodFabaoID, relic.ID)
local abilities, gifts = relic.Fabao.AbilityDatas.Count, relic.EquptData and relic.EquptData.Count
gods.fill(god)
assert(relic.Rate > 1 and relic.Fabao.AbilityDatas.Count == abilities + 1 and god.StatueCount > 0, "the relic")
god:ClearGodFabaoData(true)
assert(relic.Rate == 1 and relic.Fabao.AbilityDatas.Count == abilities, "the relic of a dead god")
assert((relic.EquptData and relic.EquptData.Count) == gifts, "what the city gave stays in the relic")
god:ClearGodFabaoData(false)
local kinds, enshrined = {"Door", "Tiger", "River", "Tiger", "Thunder", "Star", "Phoenix", "Marshal"}, 0
for id, building in pairs(god.Buildings) do
  local def = T.PracticeMgr.Instance:GetGodCityBuildingDef(building.name)
  if def.Kind == T.g_emGodCityBuildingKind.Guard then
    enshrined = enshrined + 1
    god:UnLockGodGuard("GodGuard_" .. kinds[enshrined])
    god:SetGodGuard(building, god.GuardMID)
  end
  if id % 3 == 0 or building.name == "GodCity_Orchard" then god:CloseOrOpenBuilding(building) end
end
assert(enshrined > 3 and npc:GetProperty("GodCity_MaxResident") > 100000)
god:MindStateLevelLevelUp()
npc.Needs:AddNeedValue(Need.MindState, 500)
npc, god = gods.reload(npc, "full city")
assert(npc.Needs:GetNeedValue(Need.MindState) > 190, "loading takes a god's peace of mind")
god:RemoveAllBuilding()
for _, name in ipairs(watched) do near(npc:GetProperty(name), before[name], name) end
assert(god.CostPopulation == 0 and god.StatueCount == 0 and god.GodFabaoLables.Count == 0 and god:GetGodFabaoRate() == 1)
assert(not npc.Practice.Magics:Contains("Magic_God_Rain") and not npc.FightBody.Skills:ContainsKey("God_TigerRoar"))

-- A shrine without a strength lends what its guardian has. It leaves all its land, also if it would need less by then.
local niche = T.PracticeMgr.Instance:GetGodCityBuildingDef("GodCity_Niche")
niche.Levels[0].Effects:Clear()
niche.Size = 2
god:UnLockGodGuard("GodGuard_Tiger")
god:SetGodGuard(gods.build(god, "Niche", 1), god.GuardMID)
near(npc:GetProperty("NpcFight_SpellPowerAddP"), before.NpcFight_SpellPowerAddP + 0.2, "a tiger's power")
niche.Size = 1
god:RemoveAllBuilding()
assert(god:GetCell(2).BuildingID == 0, "land is lost")
near(npc:GetProperty("NpcFight_SpellPowerAddP"), before.NpcFight_SpellPowerAddP, "without the tiger")

-- A larger yard of sculptors takes no statue away; an empty city and useless faith stay finite.
god.Population = 1000
local yard = gods.build(god, "Sculptor", 1)
local region = require("regions").settle("OurPlace")
T.OutspreadMgr.Instance:SetFaithNpc(region, npc)
god:BuildingLevelUp(yard)
assert(god.StatueCount == 2 and region.FaithNpc == npc, "the region has lost its god")
god.Population = 0
npc.PropertyMgr:ModifierProperty("GodPractice_LingConvert", -100)
npc:AddLing(-npc.LingV)
game.run(8)
assert(god.Obsession > 0 and god.Obsession < 100 and god.Faith > 0 and god.Faith < math.huge)
npc.PropertyMgr:ModifierProperty("GodPractice_LingConvert", 100)
god:RemoveAllBuilding()
assert(not region or not region.FaithNpc)

-- Three days of indulgence in peace deepen the mind.
god.MindStateMaxLevel, god.MindLevelUpValue = T.g_emMindStateLevel.Lv0, 1798
npc.Practice:ChangeMode(Mode.God_Indulge)
local divinity = npc.Needs:GetNeedValue(Need.GodPower)
game.run(4)
assert(god.MindStateMaxLevel == T.g_emMindStateLevel.Lv1 and npc.Needs:GetNeedValue(Need.GodPower) < divinity + 2)
npc.Practice:ChangeMode(Mode.None)

-- Resentment calls a tribulation, which a prepared god survives.
local function endure(what, done)
  npc:AddModifier("God_GoldenBody")
  npc:AddLing(npc.MaxLing)
  cultivators.runUntil(what, 600, function() return done() or npc.IsDeath end, 5)
end
god.Population = 1000
gods.build(god, "Pool", 1, 1)
gods.build(god, "Gate", 9, 1)
god:AddObsession(100)
assert(god.FaithJieColdDown == 300)
god.FaithJieColdDown = 2
endure("the tribulation of faith", function() return god.FaithJieCount == 1 end)
assert(not npc.IsDeath and god.Obsession < 1)

-- An ascension whose time runs out during another breakthrough is announced again, but not while it runs.
npc.Needs:AddNeedValue(Need.GodPower, 100)
game.run(1.5)
assert(god.FeishengJieColdDown > 290)
god.FeishengJieColdDown = 0
game.run(1.5)
assert(god.FeishengJieColdDown > 290, "the ascension is lost")
cultivators.runUntil("the end of the job", 20, function() return not npc.JobEngine:IsInJob("JobBrokenNeck") end)
god.FeishengJieColdDown = 2
game.run(5)
assert(npc.JobEngine:IsInJob("JobBrokenNeck") and god.FeishengJieColdDown == 0)
local key = npc.Key
endure("the ascension", function() return god.FaithJieCount == 2 and not god.NeedFeisheng end)
local remains = T.World.Instance.map.Things:GetThingAtGrid(key, T.g_emThingType.Building)
assert(god.FaithJieCount == 2 and remains and remains.def.Name == "Building_YiTui1", "no relic remains")
