-- Wild plants spread, but not onto what people have built, and so seldom that a year changes little.
local T = CS.Tolvaran
local Type = T.g_emThingType
game.new{seed = "valley", size = 96, quiet = true}
local at = require "village"(3)
game.run(2)
local things, map = T.ThingMgr.Instance, T.World.Instance.map

local function bushes()
  local found = {}
  for _, plant in pairs(things:GetThingList(Type.Plant)) do
    if plant.def.Name == "BerryBush" and plant.IsValid then found[#found + 1] = plant end
  end
  return found
end

-- Beside the walls of the houses and the paved way, for generations
for _, old in ipairs(bushes()) do things:RemoveThing(old) end
for _, key in ipairs{at(-12, 6), at(-4, 6), at(5, 8), at(-8, 1), at(2, 1)} do things:AddPlantThing(key, "BerryBush", map) end
for _ = 1, 8 do
  for _, bush in ipairs(bushes()) do bush:DoReproduce() end
end
local grown = bushes()
assert(#grown > 15, "they don't spread")
for _, bush in ipairs(grown) do
  local key = bush.Key
  assert(not map.Things:GetThingAtGrid(key, Type.Building), "a bush on a building")
  assert(map.Terrain:GetTerrain(key).IsFloor == 0 and not T.AreaMgr.Instance:CheckArea(key, "Room"), "a bush indoors")
end

-- Nobody says of what withers that it rests.
assert(grown[1].IsValid)
grown[1].IsRest, T.WorldDebugValue.WitherV = true, 1
game.run(5)
assert(not grown[1].IsRest, "a withering bush rests")
