-- Faces: what was drawn or chosen once stays, until somebody grows up or takes an elixir.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local portraits = T.NpcRolepaintMgr.Instance
local function picture(npc) return portraits:GetNpcRolepaintData(npc) end
local function mouth(npc) return picture(npc).basicpart[T.NpcRolepaintPart.Mouth] end

-- The chosen mouth is shown; neither a look nor a trait that allows other parts draws anew.
local lin = people[0]
assert(lin.MouthID > 0 and lin.REyesID > 0, "no parts are noted")
lin.MouthID = lin.MouthID % 2 + 1
local before = portraits:GetNpcRolepaintDataJson(lin)
assert(mouth(lin) == lin.MouthID, "the portrait has another mouth")
lin.PropertyMgr:AddFeature("Scarred")
lin.PropertyMgr:AddAge(1, false)
assert(mouth(lin) == lin.MouthID and picture(lin).basicpart[T.NpcRolepaintPart.RightEye] == lin.REyesID)

-- Clothes have the same colour there as on the map.
local worn = lin:GetEquip(T.g_emEquipType.Clothes)
worn.StuffDef = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_PurpleCloth")
assert(picture(lin).clothcolor == worn.StuffDef.Item.BeMaterial.ClothesColorID, "a dyed robe isn't dyed on the portrait")

-- A child's face changes when the child grows up, and only then.
local child = people[1]
local adult = child.Race.AdultAge
child.PropertyMgr:AddAge(8 - child.Age, false)
child.LastAgeLevel = -1
child.PropertyMgr:AddAge(1, false)
local small = child.MouthID
assert(picture(child).agelevel == 0 and small >= 4, "no child's face")
child.PropertyMgr:AddAge(1, false)
assert(child.MouthID == small, "a birthday changes the face")
child.PropertyMgr:AddAge(adult - child.Age, false)
assert(picture(child).agelevel > 0 and child.MouthID < 4, "a grown-up with a child's face")

-- Whoever took the elixir of youth looks as old as on that day.
local young = people[2]
young.PropertyMgr:AddAge(25 - young.Age, false)
local map = T.World.Instance.map
map:DropItems("Item_Dan_Youth", nil, 1, young.Key)
young:EatItem(map.Things:FindItem(young, 99, "Item_Dan_Youth"))
local age, lips = picture(young).agelevel, young.MouthID
young.PropertyMgr:AddAge(young.MaxAge - 30, false)
assert(young.ZhuYan == 1 and picture(young).agelevel == age and young.MouthID == lips, "the years are seen")

-- Ladies who join with the same hairdo dye and adorn it differently. Guests look as ever.
local ways = {}
for i = 1, 6 do
  local guest = T.ThingMgr.Instance:AddNpc("Human", lin.Key + i, map, T.g_emFightCamp.Friend)
  guest.PropertyMgr:SetSex(T.g_emNpcSex.Female)
  guest.HairID, guest.Seed = 3, 4 * i
  assert(picture(guest).hairway == 0, "a guest dyes her hair")
  guest:SetCamp(T.g_emFightCamp.Player)
  local way = picture(guest).hairway
  assert(not ways[way], "a newcomer has a twin in the sect")
  ways[way] = true
end
