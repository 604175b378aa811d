-- Mods bring dishes that only workers are said to eat, and others for some races that are marked as everybody's. A
-- disciple neither starves nor thirsts beside them.
local cultivators, mods, T = require "cultivators", require "mods", CS.Tolvaran
local Need = T.g_emNeedType
local function dish(name, tags, level, food)
  local marks = tags:gsub("%w+", '<Tag Name="%0" Level="' .. level .. '"/>')
  return ([[<ThingDef Name="Item_%s" Parent="ItemBase" Type="Item"><ThingName>%s</ThingName><Tags>%s</Tags>
    <Item Kind="Consumable" Lable="Food"><Food><EatDirectable>1</EatDirectable><Nutrition>60</Nutrition><Water>60</Water>%s</Food></Item>
  </ThingDef>]]):format(name, name, marks, food)
end
mods.make("Dishes", {["Settings/ThingDef/Items/dishes_of_mods.xml"] = "<ThingDefs><List>"
  .. dish("Stew", "Food Water", 5, "")
  .. dish("BloodCake", "Food DiscipleFood Water", 6, "<FoodTag>BloodFood</FoodTag>")
  .. "</List></ThingDefs>"})
mods.use("Dishes")
game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local map, things = T.World.Instance.map, T.ThingMgr.Instance
local npc = cultivators.disciple(0, "Gong_1_Shui")
for _, item in pairs(things:GetThingList(T.g_emThingType.Item)) do
  if item.AtG then things:RemoveThing(item) end
end
assert(map:DropItems("Item_BloodCake", nil, 90, npc.Key)[0])
assert(map:DropItems("Item_Stew", nil, 20, npc.Key + 10)[0])
local function suffer(food, water)
  npc.Needs:AddNeedValue(Need.Food, food - npc.Needs:GetNeedValue(Need.Food))
  npc.Needs:AddNeedValue(Need.Water, water - npc.Needs:GetNeedValue(Need.Water))
  game.run(100)
  food, water = npc.Needs:GetNeedValue(Need.Food), npc.Needs:GetNeedValue(Need.Water)
  assert(math.min(food, water) > 30, "beside full stores: food " .. food .. ", water " .. water)
end
suffer(90, 25)
suffer(10, 90)
game.noErrors()
