-- What burns fuel, what lies under the floor, what grows on wet land only, and who sits in front of the old gate.
local colony = require "colony"
local T = CS.Tolvaran
local Type = T.g_emThingType
colony.start{seed = "valley", size = 96}
T.GameMain.Instance.NoEvent = true
local map, things, people = colony.map(), T.ThingMgr.Instance, colony.people()
for _, npc in ipairs(people) do
  for _, kind in ipairs{"Build", "Cooking"} do npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind[kind], true) end
end
for _, item in ipairs{"Item_Wood", "Item_RockBrown", "Item_BrownRockBlock", "Item_IronBlock"} do colony.give(item, 200) end
colony.give("Item_HomeFood", 60)

local inside = colony.hut("Item_Wood")
local door = map.Things:GetThingAtGrid(inside - colony.size + 2, Type.Building)
assert(door.def.Name == "Door")
local flue = colony.plan("FloorFlue", "Item_BrownRockBlock", inside + 1)
local oven = colony.plan("Smokehouse", "Item_RockBrown")
local brazier = colony.plan("SpiritBrazier", "Item_IronBlock")
colony.give("Item_LingStone", 2)
local stones = colony.count("Item_LingStone")
colony.await(2400, function()
  for _, building in ipairs{door, flue, oven, brazier} do
    if not colony.stands(building) then return "unbuilt: " .. building.def.Name end
  end
end)

-- A warm floor is no obstacle, and furniture stands on it.
assert(map:CheckGridWalkAble(flue.Key), "the flue blocks the way")
colony.await(200, function()
  return map:GetTemperature(flue.Key) < map:GetGlobleTemperature() + 3 and "the flue doesn't warm the room"
end)
colony.await(1200, (function()
  local chair = colony.plan("Chair", "Item_Wood", flue.Key)
  return function() return not colony.stands(chair) and "no chair on the flue" end
end)())
assert(flue.IsValid, "the chair has pushed the flue away")
game.save("warm")

-- A red roof hangs couplets on the door.
local roof = colony.plan("FestiveRoof", "Item_BrownRockBlock", door.Key)
colony.await(900, function() return door.RoofDef ~= "FestiveRoof" and "no roof" end)

-- The oven waits for work before it takes wood; the brazier takes a whole batch.
assert(not oven.DriveMachine.Driving and oven.DriveMachine.Duration == 0, "it burns without work")
colony.give("Item_Meat", 8)
oven.ProduceMachine:AddTask(0, 1)
colony.await(900, function()
  if not brazier.DriveMachine.Driving then return "the brazier is cold" end
  return colony.count("Item_Jerky") < 4 and "nothing smoked"
end)
assert(brazier.DriveMachine.Duration > 2 * colony.Day, "a batch burns three days")
assert(colony.count("Item_LingStone") == stones - 2, "another number of stones was burnt")
local left = oven.DriveMachine.Duration
assert(left > 0, "no wood was taken")
game.run(60)
assert(oven.DriveMachine.Duration == left, "it burns on without anybody")

-- The lotus spreads over wet land, and nowhere else.
local wet, dry = 0, 0
local corner = colony.site(8, 6, true)
for i, key in ipairs(colony.cells(corner, 8, 6)) do
  local there = map.Things:GetThingAtGrid(key, Type.Plant)
  if there then things:RemoveThing(there) end
  map.Terrain:SetTerrain(key, T.TerrainMgr.GetTerraniDef((i - 1) % 8 < 4 and "WetLand" or "Soil"))
end
local lotus = things:AddPlantThing(corner + 3 + 2 * colony.size, "SpiritLotus", map)
for _ = 1, 60 do lotus:DoReproduce() end
for i, key in ipairs(colony.cells(corner, 8, 6)) do
  local there = map.Things:GetThingAtGrid(key, Type.Plant)
  if there and there.def.Name == "SpiritLotus" then
    if (i - 1) % 8 < 4 then wet = wet + 1 else dry = dry + 1 end
  end
end
assert(wet > 1 and dry == 0, ("%d on wet land, %d on dry"):format(wet, dry))
local stray = things:AddPlantThing(corner + 7 + 2 * colony.size, "SpiritLotus", map)
game.run(120)
assert(lotus.GrowProgress > stray.GrowProgress, "it grows on dry land just as well")

-- Whoever digs up the old master has to choose.
local bones = things:AddPlantThing(colony.site(1, 1), "Box_Corpse_OldMan1", map)
bones.GrowProgress = 100
bones:DoDrop(people[1])
