-- A god among other people: he traces them, converts them, and fights with his guardians' spells.
local adventures, cultivators, gods, trips = require "adventures", require "cultivators", require "gods", require "trips"
local T = CS.Tolvaran
local Fact, Need = T.g_emJHNpcDataType, T.g_emNeedType
local npc, god = gods.begin()
local people, sects, map = T.JianghuMgr.Instance, T.SchoolGlobleMgr.Instance, T.World.Instance.map
T.SchoolMgr.Instance:CreateSchool()
gods.found(npc, 480000)

-- Indulgence without any mood doesn't rush him into godhood.
npc.Practice:ChangeMode(T.g_emPracticeBehaviourKind.God_Indulge)
npc.MoodData:RemoveAllMood()
local fall = npc.Needs:GetNeed(Need.GodPower):GetSubValue()
assert(npc.MoodData.MoodComplexity == 0 and fall < 0 and fall > -0.01, fall)
npc.Practice:ChangeMode(T.g_emPracticeBehaviourKind.None)

-- Finding the place of a wish leaves the world's luck alone.
local shrine = gods.build(god, "Niche", 1)
gods.build(god, "Cottages", 25)
local function nextDraw(between)
  T.World.SetRandomSeed(7)
  between()
  return T.World.RandomRange(0, 1000000)
end
assert(nextDraw(function() god:cellOfWish(3) end) == nextDraw(function() end))

-- Enough believers find anybody.
local sought = sects:FindJHNpcByTemplateName("PeiZhao")
people:AddKnowNpcData(sought, Fact.Feature, 0)
assert(npc.Practice.Magics:Contains("Magic_God_Trace") and not people:IsKnowNpc(sought, Fact.Track))
local order = npc:AddCommand("Linhunwenzhong", {nil, sought})
order.WorkParam2, order.WorkParam3 = sought, "Magic_God_Trace"
cultivators.runUntil("the trace", 90, function()
  god.Population, god.Obsession = 1e7, 0
  return not npc:CheckCommandSingle("Linhunwenzhong", false)
end, 0.1)
assert(people:IsKnowNpc(sought, Fact.Track), "he isn't found")
god.Population, god.Obsession, god.FaithJieColdDown = 1000, 0, 0

-- A convert leaves the world, but only if the realm has room for him.
local guest = map:AddWalker(sects:FindJHNpcByTemplateName("YeXiaozhou"), nil, 10, 0)
local seed, name = guest.JiangHuSeed, guest:GetName()
people:KnowNpcAllData(seed, false)
local function preach()
  local talk, record = T.Conversation(guest, npc), people:meet(seed)
  local notes = {}
  talk.spoken, talk.noted = function() end, function(line) table.insert(notes, line) end
  record.favour, record.hlock = 1000, 1  -- beyond all doubt
  talk:QuanhuaTalkAbout(T.SelectTargetData(1, Fact.Feature, seed), "word")
  talk:finishExchange()
  game.run(1)
  return table.concat(notes, " ")
end
npc.PropertyMgr:ModifierProperty("GodCity_MaxCoreBeliever", -10)
game.run(2)
local full = T.TFMgr.Get("{0}愿意追随{1}，但神国已容不下更多核心信徒"):match("[^}]+$")
assert(preach():find(full, 1, true), "nobody says why he stays")
assert(guest.IsValid and not sects:IsJianghuNpcDie(seed), "he is lost for nothing")
npc.PropertyMgr:ModifierProperty("GodCity_MaxCoreBeliever", 10)
game.run(2)
preach()
assert(not guest.IsValid and sects:IsJianghuNpcDie(seed))
npc, god = gods.reload(npc, "convert")
assert(god.lisCoreBelievers[0].name == name and god.lisCoreBelievers[0].belive >= 0)

-- An enshrined guardian's spell hurts.
for _, case in ipairs{{"Tiger", "God_TigerRoar"}, {"Thunder", "God_Thunderbolt"}} do
  god:UnLockGodGuard("GodGuard_" .. case[1])
  god:SetGodGuard(god:GetBuilding(shrine.id), god.GuardMID)
  local wolf = T.ThingMgr.Instance:AddNpc("Wolf", npc.Key + 5, npc.map, T.g_emFightCamp.Enemy)
  npc:AddLing(npc.MaxLing)
  npc:FightWith(wolf)
  game.run(0.5)
  npc:CastSkill(case[2], wolf)
  cultivators.runUntil(case[2], 20, function() return npc.FightBody.Skills[case[2]] > 0 and not wolf.CanDoAction end)
  T.ThingMgr.Instance:RemoveThing(wolf)
end

-- He makes one relic in his life, and it comes home from every journey, worn, in the bag or left on the ground. So does
-- a hat that he has replaced.
local Flag, id = T.g_emNpcSpecailFlag, npc.ID
local relic = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
relic:SetSpecialFlag(Flag.GodFabaoOwnerID, id)
npc:SetSpecialFlag(Flag.GodFabaoID, relic.ID)
npc:EquipItem(T.ThingMgr.Instance:AddItemThing(0, "Item_BambooHat"))
T.PlacesMgr.Instance:UnlockAll()
local function his() return trips.again(id).Practice.GodPracticeData:GetGodFabao() end
local function wears() return his() and trips.again(id):GetEquip(T.g_emEquipType.AtkFabao) == his() end
local function leaveIt() trips.again(id).Equip:UnEquipItem(his(), true) end
local function pocketIt() leaveIt() adventures.use(his(), "Pickup") adventures.switch("MirrorLake") end
local function fillTheBag()
  game.lua('for _ = 1, 15 do GMod.RPG:Give("Item_Sword") end')
  local cap = T.World.Instance.map:DropItem(T.ThingMgr.Instance:AddItemThing(0, "Item_TigerCap"), trips.again(id).Key)
  game.run(1)
  adventures.use(cap, "Equip")
  leaveIt()
  adventures.switch("MirrorLake")
end
local function visit() trips.go("Place_BigBamboo", {id}) end
local function adventure() adventures.enter("MirrorValley", {id}) end
for _, case in ipairs{
  {"worn on a visit", visit, function() end, trips.leave}, {"left on a visit", visit, leaveIt, trips.leave},
  {"worn in an adventure", adventure, function() end, adventures.leave},
  {"left in an adventure", adventure, leaveIt, adventures.leave},
  {"in the bag", adventure, pocketIt, adventures.leave}, {"beside a full bag", adventure, fillTheBag, adventures.leave},
} do
  local what, go, act, leave = table.unpack(case)
  trips.again(id):EquipItem(his(), T.g_emEquipType.AtkFabao)
  go()
  game.run(2)
  assert(wears(), what .. ": he has dropped it there")
  act()
  leave()
  game.run(2)
  assert(his() and his().IsValid and his():HasSpecialFlag(Flag.GodFabaoOwnerID), what .. ": it is lost")
end
assert(#trips.items("Item_BambooHat") == 1, "a replaced hat is lost")
