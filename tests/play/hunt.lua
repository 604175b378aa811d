-- An order to hunt leads to a fight, a death, a corpse, and meat and hide. A dead fellow is buried.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
-- Who hunts without a weapon goes all the same, and says what he lacks.
local function speaks() return colony.isTold(28) end
for _, name in ipairs{"Item_Sword", "Item_Spear", "Item_Bow"} do
  for item in colony.each(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.def.Name == name then T.ThingMgr.Instance:RemoveThing(item) end
  end
end
local fox = T.ThingMgr.Instance:AddNpc("LsFox", colony.site(1, 1))
fox:AddCommand("Hunting")
local hunter
colony.await(300, function()
  for _, npc in ipairs(colony.people()) do
    if colony.job(npc) == "JobHunting" then hunter = npc end
  end
  return not hunter and "nobody hunts" or not speaks() and "nobody says that he has no weapon"
end, 1)
T.ThingMgr.Instance:RemoveThing(fox)
hunter.Equip:EquipItem(colony.give("Item_Sword", 1)[0], T.g_emEquipType.Weapon)
assert(not speaks(), "the armed one still says that he has no weapon")

local deer = T.ThingMgr.Instance:AddNpc("Deer", colony.site(1, 1))
deer:AddCommand("Hunting")
local wounded, corpse
colony.await(1500, function()
  wounded = wounded or (not deer.IsDeath and deer.HealthValue < 1)
  corpse = corpse or deer.IsCorpse
  return deer.IsValid and (deer.IsDeath and "the deer isn't butchered" or "the deer lives")
end, 1)
assert(wounded, "no fight")
assert(corpse, "no corpse")
assert(colony.count("Item_Meat") > 0 and colony.count("Item_Leather") > 0, "nothing was dropped")

local tomb = colony.plan("Tomb", "Item_RockBrown")
colony.await(900, function() return not colony.stands(tomb) and "no tomb" end)
local dead = colony.people()[3]
dead.PropertyMgr.BodyData:Kill()
game.run(5)
assert(dead.IsCorpse, "no corpse of the dead fellow")
dead:AddCommand("BuryMe", {tomb})
colony.await(900, function() return not dead.InTomb and "unburied" end)

-- Who has no weapon strikes with his axe, or his pickaxe.
for _, tool in ipairs{"Item_SysAxe", "Item_SysPickaxe"} do
  local fighter = T.ThingMgr.Instance:AddNpc("Human", colony.site(1, 1), nil, T.g_emFightCamp.Player)
  fighter:ChangeRank(T.g_emNpcRank.Worker)
  fighter.Equip:EquipItem(colony.give(tool, 1, colony.site(1, 1))[0], T.g_emEquipType.Tool1)
  assert(fighter.Equip:GetWeapon().def.Name == tool)
  local boar = T.ThingMgr.Instance:AddNpc("Boar", colony.site(1, 1))
  local blow = T.FightMgr.Instance:GetSkillDef(fighter.FightBody.NormalAttack)
  for _ = 1, 30 do T.FightMgr.Instance:MeleeDamage(boar.FightBody, fighter, blow) end
  assert(boar.PropertyMgr.BodyData.m_DamageID.Count > 0, tool .. " wounds nobody")
end

-- He gets his fists on the map: whoever only looks at him makes no things there.
assert(not T.NpcRandomMechine.RandomNpc("Human").Equip:GetWeapon())

-- Nobody has to pass a blow on for ever. Changed saves hold parts that belong to each other.
local one, other = T.ThingMgr.Instance:AddNpc("Boar", colony.site(1, 1)), T.ThingMgr.Instance:AddNpc("Boar", colony.site(1, 1))
one.IsRootPart, one.ParentID, other.IsRootPart, other.ParentID = true, other.ID, true, one.ID
one:ReduceDamage(1, nil)
assert(one.IsDeath)

-- Whoever attacked a beast hears in time that it only lies senseless, until it gets up, also in a loaded game.
local Senseless = 101
local function change(beast, by) T.EventMgr.Instance:EventTrigger(T.g_emEvent.NpcHealthStateChanged, beast, {by}) end
for _, race in ipairs{"Wolf", "JYRabbit"} do
  local beast, fighter = T.ThingMgr.Instance:AddNpc(race, colony.site(1, 1)), colony.people()[1]
  game.run(1)
  fighter:FightWith(beast, true)
  game.run(1)
  T.MainManager.Instance:ChangeSpeed(3)
  change(beast, -1)
  game.run(1)
  assert(colony.isTold(Senseless), race .. ": nobody hears how the fight ended")
  assert(T.MainManager.Instance.gamespeed == 1, "it wakes before anybody can end the fight")
  change(beast, 1)
  fighter.AtkMode = 1
  change(beast, -1)
  assert(not colony.isTold(Senseless), "the player is called, though the fighter goes on to the end")
  fighter.AtkMode = 0
  change(beast, -1)
  local id = beast.ID
  game.load(game.save("senseless"))
  change(colony.thing(id), 1)
  game.run(1)
  assert(not colony.isTold(Senseless), race .. " is up again, and still called senseless")
  T.ThingMgr.Instance:RemoveThing(colony.thing(id))
end

-- Hunger ends the chase after an animal that only runs away, and no fight.
for _, strikesBack in ipairs{false, true} do
  local fighter, fox = colony.people()[1], T.ThingMgr.Instance:AddNpc("Fox", colony.site(1, 1))
  game.run(1)
  fighter:FightWith(fox, true)
  if strikesBack then fox:FightWith(fighter) end
  game.run(1)
  local food = fighter.Needs:GetNeedValue(T.g_emNeedType.Food)
  fighter.Needs:AddNeedValue(T.g_emNeedType.Food, -food)
  game.run(0.5)
  assert(fighter.FightBody.IsFighting == strikesBack, strikesBack and "he turns his back" or "he starves for a fox")
  fighter.Needs:AddNeedValue(T.g_emNeedType.Food, food)
  T.ThingMgr.Instance:RemoveThing(fox)
end

-- A young boar spirit strikes back, also at who flies. Meanwhile nobody muses, nor meets who comes to the gate.
local function musings() return T.NpcMgr.Instance:GetNpcStoryDef("Normal").Rate end
colony.await(30, function() return musings() == 0 and "nobody muses after a fight" end, 1)
local fighters = colony.people()
T.ThingMgr.Instance:AddNpc("Boar", colony.site(1, 1)):MakeEliteEnemyFromSelf(0)
local spirit
for npc in colony.each(T.ThingMgr.Instance.NpcList) do
  if npc.Race.Name == "JYBoar" then spirit = npc end
end
for _, fighter in ipairs(fighters) do
  fighter:SetSpecialFlag(T.g_emNpcSpecailFlag.FLAG_ADDTIONFLY, 1)
  fighter:FightWith(spirit, true)
end
colony.await(30, function() return not spirit.FightBody.IsFighting and "it lets itself be beaten" end, 1)
assert(fighters[1].IsFlying, "nobody flies")
assert(musings() == 0, "they muse while they fight")
assert(game.lua("return not GMod.Home:Tell('Story_Gate_Rice')"), "a fighter stands at the gate")
change(spirit, -1)
game.run(1)
assert(colony.isTold(Senseless), "nobody hears that the spirit lies senseless")
