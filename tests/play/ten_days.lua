-- Left alone with a field for ten days, people eat, drink, sleep, sow and harvest, and nobody starves; food lasts as long
-- as the screen says.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "river", size = 96}
colony.area("Plant", 4, 3).PlantName = "Wheat"
local people, did, eaten = colony.people(), {}, 0
local stores = T.World.Instance.Warehouse
local toldDaily = stores.FoodCount / stores:daysOfFood(1)
T.EventMgr.Instance:RegisterEvent(T.g_emEvent.NpcEatItem, function(_, values)
  local food = values[0].def.Item.Food
  eaten = eaten + (food and food.RealNutrition or 0)
end)
for step = 1, 10 * colony.Day // 4 do
  game.run(4)
  for _, npc in ipairs(people) do
    did[colony.job(npc)] = true
    assert(not npc.IsDeath and not npc.PropertyMgr.BodyData:HasDamage("Hungry")
      and not npc.PropertyMgr.BodyData:HasDamage("Thirsty"), npc:GetName() .. " starves after " .. 4 * step .. " s")
  end
end
for _, job in ipairs{"JobEatFood", "JobDrinkWater", "JobTakeRest", "JobPlant", "JobHarvest"} do
  assert(did[job], "nobody did " .. job)
end
assert(colony.count("Item_Wheat") > 0, "no wheat")
assert(math.abs(eaten / 10 / #people / toldDaily - 1) < 0.2, ("%.0f eaten a day, %.0f told"):format(eaten / 10 / #people, toldDaily))
