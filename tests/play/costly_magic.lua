-- A magic that costs goods finds them in the sleeve space, too, and they are gone.
local colony = require "colony"
local cultivators = require "cultivators"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local map, things, caster = colony.map(), T.ThingMgr.Instance, cultivators.disciple(1, "Gong_9_Mu")
caster.PropertyMgr:ModifierProperty("NpcLingMaxValue", 9000)
caster:AddLing(9000)

for item in colony.each(map.Things:GetTypeThing(T.g_emThingType.Item)) do
  if item.def.Name == "Item_LingStone" then things:RemoveThing(item) end
end
colony.built("Building_SleeveSpace", "Item_Wood", colony.site(3, 3))
assert(map:AddToSpaceRing("Item_LingStone", 25) and not map:AddToSpaceRing("Item_Robe", 1), "what it can hold")

local order = caster:AddCommand("MagicNormal", {{caster.ID}, true, "Magic_MergeStones"})
order.WorkParam3 = "Magic_MergeStones"
colony.await(200, function() return colony.count("Item_LingCrystal") < 1 and "ten stones make no crystal" end, 1)
assert(map:AddToSpaceRing("Item_LingStone", 1) and colony.count("Item_LingStone") == 16, "the crystal costs no stones")

-- A magic whose script fails leaves no marks on its caster and its target.
local Flag, victim = T.g_emNpcSpecailFlag, colony.people()[1]
local function marks(npc)
  local sum = 0
  for _, flag in ipairs{"FLAG_NOCOMMUNICATE", "LostEye", "FLAG_USEMAGIC", "FLAG_MAGICING", "FLAG_MAGIC"} do
    sum = sum + npc:CheckSpecialFlag(Flag[flag])
  end
  return sum
end
for _, hook in ipairs{"Init", "MagicEnter", "MagicLeave"} do
  game.lua(([[
    local class = GameMain:GetMod("MagicHelper"):Class("Bewilder")
    kept, class.%s = class.%s, function() error("x") end
  ]]):format(hook, hook))
  caster:AddLing(9000)
  game.errors()
  caster:AddCommand("MagicNormal", {{victim.ID}, true, "Magic_Bewilder"}).WorkParam3 = "Magic_Bewilder"
  colony.await(100, function() return game.errors() == "" and hook .. " isn't called" end, 1)
  game.run(2)
  for _, npc in ipairs{caster, victim} do
    npc.JobEngine:InterruptJob("")  -- what they do now may have such marks, too
    assert(marks(npc) == 0, "marks stay after a fault in " .. hook)
  end
  assert(not caster:CheckCommandSingle("MagicNormal"), "the order stays after a fault in " .. hook)
  game.lua(('GameMain:GetMod("MagicHelper"):Class("Bewilder").%s = kept'):format(hook))
end

-- Nor does an order that names no magic.
caster:AddCommand("MagicNormal", {{victim.ID}, true, "Magic_Bewilder"}).WorkParam3 = "Magic_Gone"
colony.await(100, function() return game.errors() == "" and "nobody tells of it" end, 1)
caster.JobEngine:InterruptJob("")
assert(marks(caster) == 0, "marks stay after an order without a magic")
