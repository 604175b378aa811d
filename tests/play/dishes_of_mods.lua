-- Mods bring dishes that only workers are said to eat, and others for some races that are marked as everybody's. A
-- disciple doesn't starve beside them.
local cultivators, mods, T = require "cultivators", require "mods", CS.Tolvaran
local Food = T.g_emNeedType.Food
local function dish(name, tags, food)
  local marks = tags:gsub("%w+", '<Tag Name="%0" Level="5"/>')
  return ([[<ThingDef Name="Item_%s" Parent="ItemBase" Type="Item"><ThingName>%s</ThingName><Tags>%s</Tags>
    <Item Kind="Consumable" Lable="Food"><Food><EatDirectable>1</EatDirectable><Nutrition>60</Nutrition>%s</Food></Item>
  </ThingDef>]]):format(name, name, marks, food)
end
mods.make("Dishes", {["Settings/ThingDef/Items/dishes_of_mods.xml"] = "<ThingDefs><List>"
  .. dish("Stew", "Food", "")
  .. dish("BloodCake", "Food DiscipleFood", "<FoodTag>BloodFood</FoodTag>")
  .. "</List></ThingDefs>"})
mods.use("Dishes")
game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local map, things = T.World.Instance.map, T.ThingMgr.Instance
local npc = cultivators.disciple(0, "Gong_1_Shui")
for _, item in pairs(things:GetThingList(T.g_emThingType.Item)) do
  if item.AtG then things:RemoveThing(item) end
end
for _, name in ipairs{"Stew", "BloodCake"} do
  assert(map:DropItems("Item_" .. name, nil, 20, npc.Key)[0], name)
end
npc.Needs:AddNeedValue(Food, 10 - npc.Needs:GetNeedValue(Food))
game.run(100)
assert(npc.Needs:GetNeedValue(Food) > 40, "hungry beside full stores: " .. npc.Needs:GetNeedValue(Food))
game.noErrors()
