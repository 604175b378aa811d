-- What a party gains and suffers comes home once; what it has taken stays gone; what is faulty leaves the sect as it was.
local adventures, choices, player, trips =
  require "adventures", require "choices", require "player", require "trips"
local T = CS.Tolvaran
local mgr, find, use, cell = adventures.mgr, adventures.find, adventures.use, trips.cell
local ids = trips.sect(3)
local function hero() return trips.again(ids[1]) end
local count = trips.count
local function apart(a, b) return T.GridMgr.Inst:Distance(a.Key, b.Key) end
trips.strengthen(hero())
local book = T.ThingMgr.Instance:AddEsotericaItem(0, 1)
assert(hero():EquipItem(book, T.g_emEquipType._BagCellBegin))
local hat = T.ThingMgr.Instance:AddItemThing(0, "Item_BambooHat")
hat:SetName "Heirloom"
assert(hero():EquipItem(hat))
local art, ling, stones, sabers = book.EsotericaID, hero().MaxLing, count("Item_LingStone"), count("Item_Saber")

assert(not mgr():HasUnlockWorldInPlace("Place_HuCity"))
game.lua('world:UnLockWorld("SunkenPalace")')
assert(mgr():HasUnlockWorldInPlace("Place_HuCity"))

-- It is the same year there. The others follow the leader, who equips, eats and searches.
T.World.Instance.YearCount = 8
local leader = adventures.enter("SunkenPalace", ids)
assert(T.World.Instance.YearCount == 8, "the adventure lies in the past")
assert(leader == hero() and leader.MaxLing == ling and leader:HasAtkFabao())
leader:AddCommand("MoveTo", {cell(24, 19)})
game.run(10)
assert(leader.Key == cell(24, 19) and apart(leader, trips.again(ids[3])) < 4, "the party doesn't walk")
use(find("saber"), "Equip")
assert(leader.Equip:GetWeapon().def.Name == "Item_Saber")
local cap = T.World.Instance.map:DropItem(T.ThingMgr.Instance:AddItemThing(0, "Item_TigerCap"), leader.Key)
game.run(1)
use(cap, "Equip")
use(find("bread"), "Eat")
assert(find("bread").Count == 2)
use(find("chest"), "Search")
assert(not find("chest"))

-- One guard alarms all.
local guards = trips.ofRace("Turtle")
assert(guards[1].Key ~= guards[1].CenterKey, "the guards don't walk their round")
leader:SetPostion(guards[1].Key + 1)
game.run(1)
for _, guard in ipairs(guards) do assert(guard.FightBody.IsFighting, "a guard stands by") end
for _, guard in ipairs(guards) do trips.kill(guard) end
game.run(5)
use(guards[1], "Slaughter")
trips.await("the guard is cut up", function() return not guards[1].IsValid end, 5)

-- Through a trap to the second map, with a bag and a wound.
use(find("bread"), "Pickup")
leader:SetPostion(cell(24, 39))
leader:AddCommand("MoveTo", {cell(24, 42)})
leader = adventures.arrive(2)
assert(mgr().bags[1].def.Name == "Item_Flatbread" and leader.Equip:GetWeapon().def.Name == "Item_Saber")
leader:SetPostion(cell(24, 38))
game.run(2)
use(trips.items("Item_LingStone")[1], "Pickup")
mgr():UseMapSkill("MapSkill1")
assert(leader.LingV < leader.MaxLing, "the water doesn't press")
assert(leader.PropertyMgr.BodyData:AddDamage("LeftFoot", "Cut1", 0.1))
local made = choices.make(hero())
adventures.leave()
choices.check(hero(), made)
assert(hero().PropertyMgr.BodyData:HasDamage("Cut1") and hero().MaxLing == ling and hero():HasAtkFabao())
assert(count("Item_LingStone") == stones + 30 and count("Item_Saber") == sabers + 1, "the loot isn't here once")
assert(hero().Equip:GetWeapon().def.Name == "Item_Saber" and trips.again(book.ID).EsotericaID == art)
assert(trips.items("Item_BambooHat")[1]:GetName() == "Heirloom", "what he wore before is lost")
local function isLucky() return hero().PropertyMgr:FindModifier("Wear_TigerCap") ~= nil end
assert(isLucky() and hero().Equip:UnEquipItem(T.g_emEquipType.Hat))
game.run(5)
assert(not isLucky(), "what was put on there works on without it")
game.save("Home")
game.load("Home")
adventures.enter("SunkenPalace", ids)
assert(not find("chest") and not find("saber") and find("ferryman"), "what was taken is back")

-- When all have fallen the stay ends.
for _, id in ipairs{ids[2], ids[3]} do mgr():DeletePlayerNpc(id) end
for _, id in ipairs{ids[2], ids[3]} do trips.kill(trips.again(id)) end
assert(T.RPGMapMgr.RPGNow.SerializeDataV == 0)
mgr():DeletePlayerNpc(ids[1])
trips.kill(hero())
adventures.beHome()
assert(T.ThingMgr.Instance.mid < 10000000, "new things will count as those of an adventure")

-- A double gets behind the rocks, and the party is given back.
adventures.enter("MirrorValley", ids)
game.run(5)
adventures.switch("MirrorLake")
assert(hero():IsForbidSkill(), "spells work on the lake")
game.lua("GMod.RPG:Borrow()")
local double = mgr().Leader
assert(mgr():FindOriIdByCopyId(double.ID) == ids[1] and not hero().AtG and double:HasAtkFabao())
use(find("bolt"))
assert(not find("barrier"))
local copied = double.Equip:UnEquipItem(T.g_emEquipType.AtkFabao, true)
game.run(1)
assert(not copied.IsValid, "the double's treasure can be taken home")
hat = T.World.Instance.map:DropItem(T.ThingMgr.Instance:AddItemThing(0, "Item_BambooHat", nil, 1), double.Key)
game.run(1)
use(hat, "Equip")
game.lua("GMod.RPG:GiveBack()")
game.run(1)
assert(mgr().bags[0].def.Name == "Item_BambooHat" and mgr():DeleBagThing(0, false, true), "what it put on is lost")
assert(not double.IsValid and hero().AtG and mgr().Leader.ID ~= double.ID and hero():HasAtkFabao())
mgr().Leader:AddCommand("MoveTo", {find("ore").Key})  -- a click on the rock: nobody can stand there, and the order stays
use(find("ore"), "Mine")
assert(not find("ore"))

-- Whom the player has chosen leads on, after a double and on the next map.
mgr().Leader = trips.again(ids[2])
game.lua("GMod.RPG:Borrow()")
game.lua("GMod.RPG:GiveBack()")
assert(mgr().Leader.ID == ids[2], "another leads once the double is gone")
adventures.switch("MirrorPath")
game.run(1)
assert(mgr().Leader.ID == ids[2], "another leads on the next map")

-- A party walks into the dark.
local map, dark = T.World.Instance.map
for _, key in pairs(T.GridMgr.Inst:GetAroundGrid(mgr().Leader.Key, 25)) do
  if map:IsInDark(key, true) and map:CheckPath(mgr().Leader, key, T.g_emPathEndMode.OnPos, true, false) > 0 then dark = key end
end
mgr().Leader:AddCommand("MoveTo", {dark})
game.run(20)
assert(mgr().Leader.Key == dark, "the leader doesn't go where nobody has been")

-- The band scatters with its chief. Whoever has fallen doesn't lead there.
local fallen = mgr().Leader
fallen:AddHealthState(T.g_emNpcHealthState.Coma)
adventures.switch("FortGate")
assert(mgr().Leader.ID ~= fallen.ID, "one who lies there unconscious leads on the next map")
game.run(5)
adventures.switch("FortYard")
use(find("vat"))
assert(mgr().bags[0].def.Name == "Item_Wine")
trips.kill(find("chief"))
game.run(1)
assert(#trips.npcs(function(npc) return npc.IsEnemyThing end) == 0)
adventures.leave()
assert(count("Item_Saber") == sabers + 1)

mgr():EnterRPGWorld({hero()}, "Nowhere")
game.run(2)
assert(not T.RPGMapMgr.RPGNow and hero().IsValid and game.errors():find("Nowhere"))

-- A treasure on loan that is lost there is missed at home.
local function lender() return T.TradeMgr.Instance:GetSchoolTrade(1) end
local lent = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 1, 1, 1, "Item_Sword", "Item_IronBlock", 1)
local terms = T.TradeFabao()
terms.RentDay = 1
T.TradeMgr.Instance.SchoolTrade:RentFabao(lender(), lent, terms)
assert(hero():EquipItem(lent, T.g_emEquipType._BagCellBegin + 1))
adventures.enter("MirrorValley", {ids[1]})
T.ThingMgr.Instance:RemoveThing(trips.again(lent.ID))
adventures.leave()
assert(lender().RentFB == 0, "the sect thinks that we have its treasure")
