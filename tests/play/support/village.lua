-- Builds a small village around the first people of a running game; gives the cell at x, y from its middle.
local colony = require "colony"
return function(people)
  local T = CS.Tolvaran
  local things, map = T.ThingMgr.Instance, T.World.Instance.map
  local home = map.Things:GetPlayerActiveNpcs()[0].Key
  local function at(x, y) return home + x + y * map.Size end
  local function each(left, low, right, high, act)
    for y = low, high do for x = left, right do act(at(x, y), x, y) end end
  end
  local function build(key, name, stuff)
    local there = map.Things:GetThingAtGrid(key, T.g_emThingType.Building)
    if there and there.def.Name == "GuestMat" then things:RemoveThing(there) end  -- the teacher unrolls it meanwhile
    return colony.built(name, stuff or "Item_Wood", key)
  end
  local function room(left, low, right, high, door, stuff, floor)
    each(left, low, right, high, function(key, x, y)
      if x > left and x < right and y > low and y < high then
        build(key, floor, stuff)
      elseif key ~= door then
        build(key, "Wall", stuff)
      end
    end)
    build(door, "Door")
  end
  local function area(kind, left, low, right, high)
    local made = T.AreaMgr.Instance:CreateArea(kind, at(left, low), map)
    each(left, low, right, high, function(key) if key ~= at(left, low) then made:AddGrid(key) end end)
    return made
  end

  each(-12, -8, 12, 9, function(key)
    local plant = map.Things:GetThingAtGrid(key, T.g_emThingType.Plant)
    if plant then things:RemoveThing(plant) end
  end)
  room(-11, 3, -5, 8, at(-8, 3), "Item_Wood", "Floor_Wood")
  room(-3, 4, 4, 9, at(4, 6), "Item_RockBrown", "Floor_Stone")
  for x = -10, -6, 2 do build(at(x, 7), "Bed") end
  for _, one in ipairs{{-2, 8, "Kitchen"}, {2, 8, "Workbench"}, {0, 6, "Table"}, {-1, 6, "Chair"}, {-6, 4, "Lantern"},
                       {7, 7, "Well"}, {10, 7, "Forge"}, {7, 3, "Bonfire"}, {-4, 1, "Lantern"}, {10, 3, "Cushion"},
                       {10, 1, "TrainingGround"}} do
    build(at(one[1], one[2]), one[3])
  end
  each(-11, 2, 5, 2, function(key) build(key, "Floor_Stone", "Item_RockBrown") end)
  area("Storage", 5, -7, 10, -4)
  area("Plant", -11, -7, -5, -3).PlantName = "Rice"
  each(-11, -7, -8, -3, function(key, x)
    local crop = things:AddPlantThing(key, "Rice", map)
    crop.GrowProgress = (-7 - x) * 25
    crop:UpdateSize()
  end)
  for x = -2, 2 do things:AddBuildingThing(at(x, -7), "Wall", map, "Item_Wood") end
  things:AddBuildingThing(at(0, -5), "Bed", map, "Item_Wood")
  for y = -1, 0 do things:AddPlantThing(at(-11, y), "RockBrown", map):AddCommand("Mine") end
  local tree = things:AddPlantThing(at(11, -2), "TreePine", map)
  tree.GrowProgress = 100
  tree:AddCommand("Cutoff")
  things:AddNpc("Deer", at(7, -1)):AddCommand("Hunting")
  for i = 4, people do
    things:AddNpc("Human", map:GetWalkableAround(home, 12, true, i // 12), map, T.g_emFightCamp.Player)
      :ChangeRank(T.g_emNpcRank.Worker)
  end
  return at
end
