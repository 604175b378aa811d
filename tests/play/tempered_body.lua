-- Somebody cultivates the body: a part is tempered, gains qualities, and the weapon made of it rises.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
game.run(10)
npc.Practice:AddZhuJi(1e9)
npc.Practice:Up2Disciple("Body_Gong_3", 1)
local body = npc.Practice.BodyPracticeData
assert(T.BodyPractice.DoQuenchingData().need == 0, "scripts don't find what stands beside a class")
assert(body and body:CheckQuenchingMethod("Quenching_Base") and body.SuperParts.Count >= 2, "no weapons of the body")
body:UnLockSuperPart("SuperPart_Back")

body:BeginBodyQuenching(npc.BodyData:GetPart("Chest"), "", "Quenching_Base", true, "")
for _ = 1, 60 do
  game.run(20)
  if body:PartHasDidData("Chest") then break end
end
assert(body:PartHasDidData("Chest"), "nothing was tempered")

body:AddLabel("Chest", "BQLabel_Solid", 4)
local back = body:GetSuperPartData("SuperPart_Back")
assert(back.Level == 2 and back:GetValue(T.g_emBodyPractice_Property.DefPower, nil) > 100, "the weapon doesn't rise")
assert(body:EquptSuperPart(T.g_emSuperPartEquptKind.Defense, "SuperPart_Back", 0))
game.run(10)
assert(body:DoDefense(10, nil, T.g_emElementKind.None, T.g_emDamageSource.NormalAttack) ~= nil)

-- Whoever breathes gains the essence of life from the animals around him.
local life = "Item_BodyPractice_ShengMingLv2"
body:CheckSpecialTunaItem(1)
local alone = body.TunaItems[life] or 0
T.ThingMgr.Instance:AddNpc("Rabbit", npc.Key)
body:CheckSpecialTunaItem(1)
assert(body.TunaItems[life] > alone, "the animals give nothing")

-- His body takes in what things are made of.
assert(body:DevourItem(T.ThingMgr.Instance:AddItemThing(0, "Item_Wood", nil, 1)), "he can't devour a piece of wood")

-- Whatever he fetches when he is hungry is fit for him, however fine it is.
local pill = T.ThingMgr.Instance:AddItemThing(0, "Item_Dan_BiGu", nil, 1)
pill.Rate = 12
assert(body:DevourItem(pill), "he refuses his own food")

-- Grudges burn once, for strength.
npc:AddMood("Hungry1")
assert(body.BadMoods.Count > 0, "hunger is no grudge")
local cast = T.SkillCastData()
cast.Skill, cast.TargetKey = "SYS_FightSkill_Body_AngerFire", npc.Key
npc.FightBody:DoCastSkill(cast)
game.run(0.1)
assert(npc.PropertyMgr:FindModifier("Modifier_BodyPractice_AngerFire") and body.BadMoods.Count == 0, "nothing burns")

-- A loaded body still knows what its weapons are made of, and what they live on.
local recovers, costs = body.RecoverZhenQi, body:GetZhenQiCost()
game.load(game.save("tempered"))
npc = T.ThingMgr.Instance:FindThingByID(npc.ID)
body = npc.Practice.BodyPracticeData
assert(math.abs(body.RecoverZhenQi - recovers) < 0.01 and math.abs(body:GetZhenQiCost() - costs) < 0.01,
       "the essence of the body is counted anew")
back = body:GetSuperPartData("SuperPart_Back")
assert(back.Level == 2)
body:RemoveLabel("Chest", "BQLabel_Solid")
assert(back.Level == 0 and back.EKind == T.g_emSuperPartEquptKind.None, "the weapon stays without what it is made of")

-- A body weapon in a locked slot has no effect, and counts only once when the slot opens again.
body:AddLabel("Chest", "BQLabel_Solid", 4)
assert(body:EquptSuperPart(T.g_emSuperPartEquptKind.Defense, "SuperPart_Back", 0))
local open = npc:GetProperty("BodyPractice_SuperPartDef_EquptMaxCount")
for _, change in ipairs{-open, open} do
  npc.PropertyMgr:ModifierProperty("BodyPractice_SuperPartDef_EquptMaxCount", change)
  body:OnSuperPartEquptMaxCountChanged(T.g_emSuperPartEquptKind.Defense)
  body:AddLabel("Chest", "BQLabel_Solid", 1)
  assert(change > 0 or body:GetZhenQiCost() == 0, "a locked weapon costs essence")
end
local cost = back:GetValue(T.g_emBodyPractice_Property.FightCost, nil)
assert(cost > 0 and math.abs(body:GetZhenQiCost() - cost) < 0.01, "a weapon is counted twice")

-- Essences decide what tempering brings, and bottlenecks teach further weapons and methods.
local function brings(essence, label)
  for seed = 1, 40 do
    local drawn = T.PracticeMgr.Instance:GetRandomQuenchingLabelList(npc, seed, "Chest", essence, "Quenching_Base", 1)
    for i = 1, drawn.Count - 1 do if drawn[i].Label == label then return true end end
  end
end
assert(brings("Item_BodyPractice_Huo", "BQLabel_Huo") and not brings("", "BQLabel_Huo"), "an essence has no effect")
local stages = npc.Practice.Gong.Stages
for stage = 0, 4 do npc.Practice:GetBronkenNeckRewards(stages[stage].Necks[0], false, false) end
assert(body:GetSuperPartData("SuperPart_Heart") and body:CheckQuenchingMethod("Quenching_Double"))
assert(body:GetSuperPartEquptMaxCount(T.g_emSuperPartEquptKind.Effect) == 2, "there is no room for another weapon")

-- With no weapon of the body to strike with, he still fells a robber before either of them starves.
local things, map = T.ThingMgr.Instance, T.World.Instance.map
local helpers = {}
for _, other in pairs(things:GetThingList(T.g_emThingType.Npc)) do
  if other.RaceDefName == "Human" and other.ID ~= npc.ID then helpers[#helpers + 1] = other end
end
for _, other in ipairs(helpers) do things:RemoveThing(other) end
local robber = things:AddNpc("Human", map:GetWalkableAround(npc.Key, 4), map, T.g_emFightCamp.Enemy)
npc:FightWith(robber)
robber:FightWith(npc)
local runUntil = require("cultivators").runUntil
runUntil("the end of a fight with bare fists", 300, function() return not robber.CanDoAction end)

-- Whoever is called off in the middle of a leap walks on no faster than before.
things:RemoveThing(robber)
local function leaps() return npc.PropertyMgr:FindModifier("SysJumpingModifier") end
for _, way in ipairs{30, -30, 30, -30} do
  npc.JobEngine:ClearJob()
  npc:AddCommand("MoveTo", map:GetWalkableAround(npc.Key + way, 4))
  runUntil("a leap", 30, leaps)
  npc:RemoveCommand("MoveTo")
  npc.JobEngine:ClearJob()
  game.run(0.1)
  assert(npc.IsFlying or not leaps(), "he keeps the speed of his leap")
end
