-- Every map can be visited; nothing is doubled or lost on the way; and what is faulty leaves the sect as it was.
local choices, halls, player, trips = require "choices", require "halls", require "player", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(1)
local function hero() return trips.again(ids[1]) end
local function maps() return T.FightMapMgr.Instance end
trips.strengthen(hero())
local crystal = T.ThingMgr.Instance:AddItemThing(0, "Item_LingCrystal", nil, 1)
assert(hero():EquipItem(crystal, T.g_emEquipType._BagCellBegin))
hero():DoModifierEffect("Modifier_Mutation_Hardy")
hero():AddModifier("Modifier_Dan_Warm")
hero():AddModifier("Modifier_Dan_Lingzhi")
local axe = T.ThingMgr.Instance:AddItemThing(0, "Item_SysAxe", nil, 1)
assert(hero():EquipItem(axe))
local ling, crystals = hero().MaxLing, #trips.items("Item_LingCrystal")
assert(not T.PlacesMgr.Instance:IsLocked("Place_Seat8"))
-- A teahouse in a region tells what people like best.
local function likes() return T.JHNpcData():IsKnowInfo(T.g_emJHNpcDataType.LikeItem) end
T.OutspreadMgr.Instance.slData.KnowLike = 1
assert(likes())

for _, place in ipairs{"SouthForest", "FertileField1", "FertileField2", "Seat12", "Seat9", "Seat8"} do
  trips.go("Place_" .. place, ids)
  assert(#trips.npcs(function(npc) return not npc.IsPlayerThing end) > 0, place .. " is empty")
  assert(not T.PlacesMgr.Instance:IsLocked("Place_Seat8"), "the party has forgotten which places it knows")
  assert(likes(), "the party has forgotten what people like")
  game.run(10)
  hero().AtkMode = 1
  trips.leave()
end
assert(hero().AtkMode == 1, "how the player lets him fight is forgotten on the way home")
assert(not T.GameWatch.Instance.TrueQuit, "the hardest games end without their save")
assert(hero().MaxLing == ling and hero():HasAtkFabao(), "the journeys have changed the traveller")
for _, name in ipairs{"Modifier_Mutation_Hardy", "Modifier_Dan_Warm", "Modifier_Dan_Lingzhi", "Tool_Axe"} do
  assert(hero().PropertyMgr:FindModifier(name), name .. " ends with a journey")
end
assert(#trips.items("Item_LingCrystal") == crystals, "what was taken along doesn't exist once")
do
  local all = {}
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do all[#all + 1] = npc end
  T.ThingMgr.Instance:SetHotKey(all, 4)
  local groupSize = T.ThingMgr.Instance:GetHotKey(4).Count
  assert(groupSize > 1)
  for _ = 1, 9 do T.EsotericaMgr.Instance:RandomEsoterica(3, T.g_emEsotericaType.Skill) end  -- with names of their own
  local copy = T.ThingMgr.Instance:AddEsotericaItem(hero().Key, 1)
  local art = copy.EsotericaID
  local book = T.ThingMgr.Instance:AddEsotericaItemById(0, art)
  assert(hero():EquipItem(book, T.g_emEquipType._BagCellBegin + 1))
  local made = choices.make(trips.go("Place_SouthForest", ids))
  hero().Practice:LearnEsoterica(trips.again(book.ID))
  T.ThingMgr.Instance:SetHotKey(hero(), 5)
  game.lua("world:UnlockRandomGong(0)")
  local function newest()
    local gongs = T.SchoolMgr.Instance.GongList
    return T.PracticeMgr.Instance:GetGongDef(gongs[gongs.Count - 1]).DisplayName
  end
  local gong = newest()
  trips.leave()
  choices.check(hero(), made)
  assert(newest() == gong, "a method that was made up there is lost")
  trips.again(copy.ID):OnDeath(T.g_emDamageSource.Fire)
  assert(T.EsotericaMgr.Instance:GetEsoterica(art), "an art that he has learnt there burns with another copy at home")
  assert(T.ThingMgr.Instance:GetHotKey(4).Count == groupSize, "who stayed at home has left the group")
  assert(hero().HotKey == 5, "he doesn't know the key that he was given there")
end

-- A treasure that lends spells takes them back on a journey, too.
do
  local slot = T.g_emEquipType.AtkFabao
  local function layDown() return hero().Equip:UnEquipItem(slot, false) end
  local function hasLent() return hero().FightBody:HasFightSkill("Art_SpringWater") end
  local treasure, book = layDown(), T.EsotericaMgr.Instance:GetSysEsoterica("Book_SpringWater", true)
  treasure:InitHelian(hero(), T.FabaoHeLianMgr.GetFabaoHelianData(14), book.Name)
  hero().Equip:EquipItem(treasure, slot)
  assert(hasLent())
  trips.go("Place_SouthForest", ids)
  treasure = layDown()
  assert(not hasLent())
  hero().Equip:EquipItem(treasure, slot)
  trips.leave()
  assert(hasLent())
  treasure = layDown()
  assert(not hasLent())
  hero().Equip:EquipItem(treasure, slot)
end

-- Who comes home feels his room's fengshui again, and has the master who stayed there.
do
  local master = T.ThingMgr.Instance:AddNpc("Human", hero().Key, nil, T.g_emFightCamp.Player)
  master.Practice:Up2Disciple("Gong_1_Shui", 0)
  hero().Practice:Apprentice(master)
  local at = require "village"(0)
  hero():SetBed(T.World.Instance.map.Things:GetThingAtGrid(at(-10, 7), T.g_emThingType.Building))
  game.run(2)
  local function feels() return hero().PropertyMgr:FindModifier("FengShui" .. hero().MyRoom.FengShui) end
  assert(feels())
  trips.go("Place_SouthForest", ids)
  assert(not hero().Practice.Master, "his master has come along")
  trips.leave()
  assert(feels(), "a journey ends what a good room gives")
  assert(hero().Practice.Master, "a journey parts him from his master")
end

-- Who falls on a visit is dead at home.
do
  local fallen = T.ThingMgr.Instance:AddNpc("Human", hero().Key, nil, T.g_emFightCamp.Player).ID
  T.SchoolMgr.Instance:UpdateCount()
  hero().PropertyMgr.RelationData:AddRelationShip(trips.again(fallen), "Friend")
  trips.go("Place_SouthForest", {ids[1], fallen})
  local friends = hero().PropertyMgr.RelationData:GetRelationShip(trips.again(fallen))
  assert(friends and friends:Contains "Friend", "who is unpacked first doesn't know his friend")
  trips.kill(trips.again(fallen))
  trips.leave()
  assert(trips.again(fallen).IsDeath, "the dead come home alive")
end

-- Whoever is killed there counts, though a cultivator still breathes when the party leaves.
do
  local function kills() return T.SchoolMgr.Instance:GetSchoolData(T.g_emSchoolData.KillDisciple) end
  local before = kills()
  local visitor = trips.go("Place_SouthForest", ids)
  local foe = T.ThingMgr.Instance:AddNpc("Human", visitor.Key, nil, T.g_emFightCamp.Enemy)
  foe.Practice:AddZhuJi(1e9)
  foe.Practice:Up2Disciple("Gong_1_Shui", 0)
  foe.FightBody.LastHit = visitor.ID
  trips.kill(foe)
  assert(foe.IsLingering)
  trips.leave()
  assert(kills() == before + 1, "who was killed on a journey isn't counted")
end

-- On another sect's ground ours bears its name: it rises at home, and later games know it by its own.
do
  local name, founded = T.SchoolMgr.Instance.Prefix, T.GlobleDataMgr.Instance.PlayerSchools
  trips.go("Place_Seat8", ids)
  T.SchoolMgr.Instance.BaseScore = 600
  trips.leave()
  game.load(game.save "risen")  -- he goes home and to bed
  game.run(1)
  assert(founded.Count == 1 and founded[name].Level == T.g_emSchoolLevel.Pai, "another sect counts as the player's")
end

-- On a long journey a hall's guidance goes on, and a rented treasure goes back in time.
do
  local head, master
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    if npc.ID ~= ids[1] then head, master = npc, head end
  end
  halls.found("Tang_DanYao", head, master, hero())
  halls.teach(head, master)
  local function guided() return hero().PropertyMgr:FindModifier("Tang_DanYao_Member") end
  assert(guided())

  local terms = T.TradeFabao()
  terms.RentDay, terms.LostFriendPoint = 1, 7
  local function lender() return T.TradeMgr.Instance.SchoolTrade:Get(1, true) end
  local rented = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 1, 1, 1, "Item_Sword", "Item_IronBlock", 1)
  T.TradeMgr.Instance.SchoolTrade:RentFabao(lender(), rented, terms)
  assert(hero():EquipItem(rented, T.g_emEquipType._BagCellBegin + 1))
  local id, favours = rented.ID, lender().FriendPoint
  trips.go("Place_SouthForest", ids)
  game.run(620)
  assert(not trips.again(id) and guided(), "the treasure stays, or the hall has forgotten its member")
  trips.leave()
  game.run(1)
  assert(not trips.again(id) and lender().RentFB == 0 and lender().FriendPoint == favours, "the sect has its treasure back, and complains")
  assert(guided(), "the hall has forgotten its member")
end

-- The bears wake for whoever enters their den, and stay away once they are beaten.
local visitor = trips.go("Place_SouthMount", ids)
visitor:SetPostion(trips.cell(32, 44))
visitor:AddCommand("MoveTo", {trips.cell(32, 50)})
trips.await("the bears wake", function() return #trips.ofRace("JYBear") == 2 end, 60)
for _, bear in ipairs(trips.ofRace("JYBear")) do trips.kill(bear) end
game.run(1)
trips.leave()
assert(maps():GetMapFlag("Place_SouthMount", 1) == 1)

-- The ruin falls with its crystal, and what it held down sets out for the sect.
visitor = trips.go("Place_Desert", ids)
for _, foe in ipairs(trips.npcs(function(npc) return not npc.IsPlayerThing end)) do T.ThingMgr.Instance:RemoveThing(foe) end
visitor:SetPostion(trips.cell(32, 40))
game.run(1)
visitor:AddCommand("RobItem", {trips.items("Item_Wonder_QianKunLingJing")[1]})
trips.await("the altar falls", function() return #trips.ofRace("JYSnake") == 2 end, 60)
trips.leave()
assert(trips.isPlanned(29033) and #trips.items("Item_Wonder_QianKunLingJing") == 1)
trips.go("Place_Desert", ids)
assert(#trips.items("Item_Wonder_QianKunLingJing") == 0)
for _, member in ipairs{"Mode", "GameSpeed"} do
  assert(not pcall(game.lua, ("CS.Tolvaran.FightMapMgr.MainMap.%s = 3"):format(member)), "a script changes the game at home")
end
-- Whatever scripts leave behind for the way home, the party gets there, and what it has found, too.
local hat = T.ThingMgr.Instance:AddItemThing(0, "Item_BambooHat", nil, 1)
assert(hero():EquipItem(hat, T.g_emEquipType._BagCellBegin + 2))
game.lua [[
  local maps, home = CS.Tolvaran.FightMapMgr.Instance, CS.Tolvaran.FightMapMgr.MainMap
  maps:AddEvent(123456789, 1)
  home.NpcFail:Add({})
  home.BackNpcs:Insert(0, "null")
  home.Submission = true
  maps.MapSchool, maps.IsSchoolCore, maps.attackhappen = 7777, true, true ]]
trips.leave()
assert(trips.count("Item_BambooHat") == 1, "what was found is lost")
local errors = game.errors()
assert(not errors:find("FightMapMgr OnBack2School", 1, true), "what comes after a wrong entry is lost")
assert(errors:find("the pack holds nobody", 1, true) and not errors:find("the game has failed", 1, true),
  "the game fails over a wrong entry, in place of naming it")

-- Land of a sect away from its seat: one great elder comes for whoever stays without leave.
trips.go("Place_FertileField3", ids)
trips.await("the elder comes", function()
  return #trips.npcs(function(npc) return npc.EnemyType == T.g_emEnemyType.Defender and npc.FightBody.IsFighting end) == 1
end, 60)
trips.leave()

-- Without its ward, the formation of a seat has only the ling of its elders.
visitor = trips.go("Place_Seat2", ids)
maps():BeginSchoolAttack(visitor, true)
local core = trips.npcs(function(npc) return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.Is_ZhenCore) end)[1]
assert(core.MaxLing > 5e6)
trips.again(maps().ZhenID):AddHealth(-1e6)
game.run(1)
assert(core.MaxLing < 1e6 and core.LingV <= core.MaxLing and not maps().IsSubmission)

-- Who breaks off the fight runs straight to where he came in, and gets away from there though he is pursued.
visitor:SetPostion(trips.cell(36, 40))
game.run(1)
assert(maps():CheckCanBack2School())
visitor.FightBody:InterruptFight()
visitor.FightBody.RunAway = 180
visitor.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobRunAway", nil, {true}))
local far = T.GridMgr.Inst:Distance(visitor.Key, maps().CenterKey)
trips.await("he can leave", function()
  local left = T.GridMgr.Inst:Distance(visitor.Key, maps().CenterKey)
  assert(left < far + 3, "he runs back among his foes")
  far = math.min(far, left)
  return not maps():CheckCanBack2School()
end, 20)
assert(core.FightBody.IsFighting)
trips.leave()

-- The sect resents it.
local friendship = T.SchoolMgr.Instance:GetSchoolRelation(2)
game.run(62)
assert(T.SchoolMgr.Instance:GetSchoolRelation(2) == friendship - 250)

-- A sect of the body has no formation: it surrenders when its elders have fallen.
visitor = trips.go("Place_Seat12", ids)
maps():BeginSchoolAttack(visitor, true)
for _, elder in ipairs(trips.npcs(function(npc) return npc.bDaNeng end)) do trips.kill(elder) end
game.run(1)
assert(maps().IsSubmission)
trips.leave()
assert(T.SchoolGlobleMgr.Instance:IsSubmissionToPlayer(12))
assert(not T.GameWatch.Instance.TrueQuit, "who is home again could leave without the last save")

assert(not pcall(function() assert(maps():MakeMap("../outside")) end), "a name becomes a path")
T.PlacesMgr.Instance:GetPlaceDef("Place_BigBamboo").FightMap.Name = "Old Fort"
maps():Change2FightMap({hero()}, "Place_BigBamboo")
game.run(1)
assert(not T.FightMapMgr.MainMap and not T.GameWatch.Instance.ChangePack and hero().IsValid)
assert(game.errors():find("Old Fort"))

local folder = game.folder .. "/Assets/Resources/FightMap/Old Fort"
os.execute(("mkdir -p '%s'"):format(folder))
require("saves").write(folder .. "/maplite.txt", '{"Size":64}')
require("saves").write(folder .. "/map.txt", '{"terrainData":')
local before = T.World.Instance
maps():Change2FightMap({hero()}, "Place_BigBamboo")
player.waitUntil("the scene to change", function() return T.World.Instance ~= before end, 3000)
trips.beHome()
assert(game.errors():find("Old Fort") and hero().MaxLing == ling)
game.run(1)

-- Where a script has spoilt what the game needs to get home, the save from before the journey still loads.
if not game.survivesFaults() then return end
trips.go("Place_SouthForest", ids)
local kept = T.GameWatch.Instance.LoadFile
game.lua "CS.Tolvaran.PracticeMgr.Instance.m_mapSpellDefs:Clear()"
maps():Back2School()
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 3000)
game.load(kept)
assert(hero().MaxLing == ling)
