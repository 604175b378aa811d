-- Magics take their time, cost ling, and do what their definitions say.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
T.GameMain.Instance.NoEvent = true
local caster, other = table.unpack(colony.people())
caster.Practice:AddZhuJi(1e9)
caster.Practice:PreApprentice("Gong_9_Mu")
colony.await(600, function() return not caster.IsDisciple and "no disciple" end)
caster.PropertyMgr:ModifierProperty("NpcLingMaxValue", 9000)

local function cast(name, target, done, thing)
  local magic = T.PracticeMgr.Instance:GetMagicDef(name)
  caster:AddLing(9000)
  local ling, least = caster.LingV, caster.LingV
  local order = caster:AddCommand(magic.CMD, thing and {nil, nil, thing} or {target})
  order.WorkParam3 = name
  colony.await(600, function()
    least = math.min(least, caster.LingV)
    return (caster:CheckCommandSingle(magic.CMD) or not done()) and name .. " does nothing"
  end, 1)
  assert(least < ling - magic.CostLing / 2, name .. " costs nothing")
end

local physique = other.PropertyMgr.Physique
cast("Magic_Healing_Physique_1", other, function() return other.PropertyMgr.Physique > physique end)

other.PropertyMgr.BodyData:CutPart("LeftEar")
cast("Magic_BuildBody_1", other, function() return other.PropertyMgr.BodyData.RemovedParts.Count == 0 end)

cast("Magic_BuidPuppet", colony.give("Item_WoodBlock", 1)[0],
  function() return caster:CheckSpecialFlag(T.g_emNpcSpecailFlag.NpcBindPuppet) > 0 end)

local spirits, haunted = T.TongLingMgr.Instance, colony.give("Item_GrayRockBlock", 1)[0]
spirits:SetItemLife(haunted.ID, false)
assert(spirits:IsJingGuai(haunted.ID))
cast("Magic_MakeSoulCrystal", nil, function() return not spirits:IsJingGuai(haunted.ID) end, haunted)
assert(colony.count("Item_SoulCrystalYuanLing") == 1, "the spirit leaves no crystal")

T.GameEventMgr.Instance:AddEvent(11301, T.World.Instance.TolSecond + 3 * colony.Day)
cast("Magic_Prophesy_1", nil, function() return true end)
cast("Magic_Prophesy_MapStory_1", nil, function() return true end)

-- A bond knows who made it, and the same magic undoes it.
local function bond() return other.PropertyMgr:FindModifier("Sys_AbsorbGong_5") end
cast("Magic_AbsorbGong_5_1", other, bond)
game.run(3)
assert(bond().npcid == caster.ID)
cast("Magic_AbsorbGong_5_1", other, function() return not bond() end)

local Count, achievements = T.g_emAchievementCountKind, T.GameWatch.Instance.Achievement
local years, casts = achievements:GetCount(Count.ClosedDoor_Count), T.SchoolMgr.Instance:GetSchoolData(T.g_emSchoolData.Magic)
assert(casts == 8, "the sect counts " .. casts .. " magics")
caster:AddLing(9000)
caster.Needs:AddNeedValue(T.g_emNeedType.Practice, 100)
caster:AddCommand("ClosedDoor", {caster.Key, nil, 1}).WorkParam3 = "Magic_ClosedDoor_1"
colony.await(200, function()
  return achievements:GetCount(Count.ClosedDoor_Count) < years + 0.2 and "the retreat is not counted"
end, 1)
caster.JobEngine:InterruptJob("")

-- Warded ground is kept by its caster's ling, on blessed ground people are at peace; each caster has one of a kind.
local areas = T.AreaMgr.Instance
local function castHere(name)
  caster:AddLing(9000)
  caster:AddCommand("MagicNormal", {{}, false, name}).WorkParam3 = name
  colony.await(300, function() return caster:CheckCommandSingle("MagicNormal") and name .. " doesn't end" end, 1)
end
for _ = 1, 2 do
  castHere("Magic_WardGround")
  castHere("Magic_BlessGround")
end
assert(areas:GetAreas("Sheild").Count == 1 and areas:GetAreas("Modifier").Count == 1, "a second ground of a kind")
assert(caster.PropertyMgr:FindModifier("BlessedGround"), "the ground isn't blessed")
local ling = caster.LingV
areas:GetAreas("Sheild")[0]:ReduceDamage(50, T.DamageInfo())
assert(caster.LingV < ling, "the ward costs nothing")
castHere("Magic_RouseGuards")

-- A rebirth uses its item up.
local vessels = colony.count("Item_LingCrystal") + 1
cast("Magic_RebornSelf", colony.give("Item_LingCrystal", 1)[0], function() return not caster.IsDisciple end)
assert(colony.count("Item_LingCrystal") == vessels - 1, "a rebirth costs no item")
