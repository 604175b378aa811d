-- Wild plants spread, but not onto what people have built, nor without end; and they die of age.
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
local def = things:GetDef(Type.Plant, "BerryBush").Plant
local lifespan = def.LifespanFraction
assert(lifespan > 0)
def.LifespanFraction = 10 / 600
for _, old in ipairs(bushes()) do things:RemoveThing(old) end
for _, key in ipairs{at(-12, 6), at(-4, 6), at(5, 8), at(-8, 1), at(2, 1)} do things:AddPlantThing(key, "BerryBush", map) end
for _ = 1, 150 do
  for _, bush in ipairs(bushes()) do bush:DoReproduce() end
end
def.LifespanFraction = lifespan

local grown = bushes()
assert(#grown > 15, "they don't spread")
assert(#grown < map.Size ^ 2 / 12, "they cover the map")
for _, bush in ipairs(grown) do
  local key = bush.Key
  assert(not map.Things:GetThingAtGrid(key, Type.Building), "a bush on a building")
  assert(map.Terrain:GetTerrain(key).IsFloor == 0 and not T.AreaMgr.Instance:CheckArea(key, "Room"), "a bush indoors")
end
for _ = 1, 12 do
  if #bushes() == 0 then return end
  game.run(10)
end
error("they don't die")
