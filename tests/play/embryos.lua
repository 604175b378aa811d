-- A treasure in the bud is made at the furnace, worn, woken by what its bearer does, and comes out with its abilities.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local npc = colony.people()[1]
local practice = npc.Practice
practice:AddZhuJi(1e9)
practice:Up2Disciple("Gong_1_Shui", 0)
local things, Slot = T.ThingMgr.Instance, T.g_emEquipType

local table_ = colony.built("RefiningCushion", "Item_Wood")
colony.give("Item_LingStone", 20)
colony.give("Item_IronBlock", 10)
table_.ProduceMachine:AddTask("Item_Embryo_Lamp")
colony.await(3000, function()
  npc:AddLing(1000)
  return colony.count("Item_Embryo_Lamp") < 1 and "no embryo is made"
end)
local lamp = colony.map().Things:FindItem(npc, 999, "Item_Embryo_Lamp")
assert(lamp.IsFabaoEmbryo and not lamp.FabaoAcriveData:CanActive(), "it is awake at once")
assert(npc:EquipItem(lamp, Slot._ToolBegin), "it can't be worn")
game.run(3 * 600 + 60)
assert(lamp.FabaoAcriveData:CanActive(), "carrying it doesn't wake it")
local spirits = npc:GetProperty("NpcFight_FightSkillSoul")
npc.Equip:UnEquipItem(lamp, true)
local treasure = lamp:ActiveFabaoEmbryo()
assert(treasure.IsMiBao, "a treasure without its ability")
assert(npc:EquipItem(treasure, Slot.AtkFabao))
game.run(2)
assert(npc:GetProperty("NpcFight_FightSkillSoul") >= spirits + 1, "it gives no spirit")

-- Every recipe makes something that can wake, and every ability works for whoever wears it.
for name in pairs(T.PracticeMgr.sFabaoFormulaDefs) do
  local recipe = T.PracticeMgr.Instance:GetFabaoFormulaDef(name)
  local embryo = things:AddItemThing(npc.Key + 1, recipe.ItemName, colony.map())
  assert(embryo.IsFabaoEmbryo and embryo.FabaoAcriveData.Actives.Count > 0, name)
  T.FabaoEventMgr.SetMaxFabaoActive(embryo)
  local woken = embryo:ActiveFabaoEmbryo()
  assert(woken.IsMiBao and woken.Fabao.AbilityDatas.Count == embryo.def.Item.Fabao.SpecialAbility.Count, name)
  assert(npc:EquipItem(woken, Slot.AtkFabao), name)
  game.run(5)
end
game.load(game.save("embryos"))
game.run(10)

-- A jade of a second life breaks in place of whoever wears it.
npc = T.ThingMgr.Instance:FindThingByID(npc.ID)
local jade = T.ThingMgr.Instance:AddItemThing(npc.Key + 1, "Item_Embryo_Jade", colony.map())
T.FabaoEventMgr.SetMaxFabaoActive(jade)
assert(npc:EquipItem(jade:ActiveFabaoEmbryo(), Slot.AtkFabao))
npc.PropertyMgr.BodyData:Kill()
assert(not npc.IsDeath and npc:GetEquip(Slot.AtkFabao) == nil, "the jade doesn't help")
assert(npc.Rank == T.g_emNpcRank.Disciple, "the jade takes what its bearer has learned")
local stage = npc.LogicStage
npc:Resurrection()
assert(npc.LogicStage == stage and not npc.IsDeath, "who is healed loses what he has learned")
