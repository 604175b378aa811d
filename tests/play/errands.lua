-- Somebody goes to a book, a crate, a pedlar or an animal and does there what the order says, once.
local colony = require "colony"
local T = CS.Tolvaran
local Camp = T.g_emFightCamp
colony.start{seed = "valley", size = 96}
local things, map = T.ThingMgr.Instance, colony.map()

local function carryOut(thing, order)
  assert(thing:AddCommand(order), "there is no order " .. order)
  colony.await(600, function() return thing.IsValid and thing:CheckCommandSingle(order) and order .. " waits" end, 2)
end
local function item(name)
  return map:DropItem(things:AddItemThing(0, name, map, 1, false), colony.site(1, 1))
end
local function awaitGone(animal)
  local id = animal.ID
  colony.await(900, function() return things:FindThingByID(id) and "the animal stays" end)
end

local book = item("Item_Sys_Gong")
book:InitGong("Gong_YaoShou")
assert(not T.SchoolMgr.Instance:IsGongUnLocked("Gong_YaoShou"))
carryOut(book, "Move2UnlockGong")
assert(T.SchoolMgr.Instance:IsGongUnLocked("Gong_YaoShou") and not book.IsValid)

local crate, offer = item("Item_AnimalBox"), T.TradeAnimal()
offer.Race, offer.fivebase = "Rabbit", "5,6,7,8,9"
crate:MakePackAnimal(offer)
local id = crate.ID
game.load(game.save("crate"))
things, map = T.ThingMgr.Instance, colony.map()
crate = things:FindThingByID(id)
carryOut(crate, "MoveToFreePackAnimal")
local rabbit
for npc in colony.each(map.Things.m_lisNpcs) do rabbit = npc.ThinkableAnimal and npc or rabbit end
assert(not crate.IsValid and rabbit.RaceDefName == "Rabbit" and rabbit.IsPlayerThing and rabbit.BrAnimalData)
assert(rabbit.PropertyMgr.BaseData:GetValue(T.g_emNpcBasePropertyType.Intelligence) == 8)
carryOut(rabbit, "MoveToKickoutAnimal")
awaitGone(rabbit)

local stray = things:AddNpc("LsDog", colony.home, map, Camp.Friend)
carryOut(stray, "MoveToRefuseLc")
awaitGone(stray)
stray = things:AddNpc("LsDog", colony.home, map, Camp.Friend)
carryOut(stray, "MoveToTakeLc")
assert(stray.IsLingShou and stray.IsPlayerThing)
local elder = things:AddNpc("LsVorrelXian", colony.home, map, Camp.Friend)
carryOut(elder, "MoveToTakeLc")
game.run(15)
assert(things:FindThingByID(elder.LsInfo.OtherVorrelID).LsInfo.OtherVorrelID == elder.ID, "no pair")

local altar = colony.built("Building_SacrificialTable", "Item_Wood", colony.site(3, 3) + 1 + colony.size)
local hare, fertility = things:AddNpc("Rabbit", colony.home, map), map:GetFertility(altar.Key)
hare:ChangeToBreedingAnimal(Camp.Player)
game.lua(("GameMain:GetMod('Offerings'):AskForAnimal(CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d))"):format(altar.ID))
assert(not stray:CheckCommandSingle("Sacrifice"), "a spirit beast is offered")
awaitGone(hare)
assert(map:GetFertility(altar.Key) > fertility, "the ground gets nothing")

local pedlar = T.TradeMgr.Instance.WalkTrader:AddTraderNpc("first")
carryOut(pedlar, "MoveToTalk")
game.run(5)
assert(T.TradeMgr.Instance.WalkTrader:GetTrader("first").freeCount == 1, "the pedlar gave nothing")
carryOut(pedlar, "MoveToTrade")

local quarry = things:AddNpc("Rabbit", colony.home, map, Camp.Friend)
quarry:QiZhi()
quarry:SetSpecialFlag(T.g_emNpcSpecailFlag.FightMapAnimalFromSecretIdx, 3)
T.FightMapMgr.MainMap = T.MainMapData()
carryOut(quarry, "MoveToTake")
local caught = T.FightMapMgr.MainMap.CatchAnimals[0]
assert(caught.FromSecretIdx == 2 and caught.NpcId > 0 and caught.catchAnimal.race == "Rabbit" and not quarry.AtG)
