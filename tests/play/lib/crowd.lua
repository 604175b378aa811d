-- Fills a running game with people and work, for the soak run and the benchmarks. Whatever is random here comes from
-- math.random, which the caller seeds.
local T = CS.Tolvaran
local crowd = {}

local function things() return T.ThingMgr.Instance end
local function map() return T.World.Instance.map end
local function pick(list) return list[math.random(#list)] end

local Farthest = 50  -- beyond lies the border of the largest map

-- A free cell about so far from where the first people stood.
local function free(distance) return map():GetWalkableAround(map().BornCenter, distance + 10, true, distance) end

local function isUnused(key)
  for _, kind in ipairs{"Storage", "Plant"} do
    if T.AreaMgr.Instance:CheckArea(key, kind) then return false end
  end
  return not map().Things:GetThingAtGrid(key, T.g_emThingType.Building)
end

local function all(kind, test)
  local found = {}
  for _, thing in pairs(things():GetThingList(kind) or {}) do
    if thing.IsValid and thing.AtG and (not test or test(thing)) then found[#found + 1] = thing end
  end
  return found
end

function crowd.people() return map().Things:GetPlayerActiveNpcs().Count end

function crowd.growTo(count)
  for i = crowd.people() + 1, count do
    things():AddNpc("Human", free(i // 12 % Farthest), map(), T.g_emFightCamp.Player):ChangeRank(T.g_emNpcRank.Worker)
  end
end

function crowd.give(name, count) map():DropItems(name, nil, count, map().BornCenter) end

function crowd.feed()
  crowd.give("Item_HomeFood", 2 * crowd.people())
  crowd.give("Item_Water", 3 * crowd.people())
end

function crowd.area(kind, distance, side)
  local corner, area = free(distance)
  for i = 0, side * side - 1 do
    local key = corner + i % side + i // side * map().Size
    if key < map().Size ^ 2 and map():CheckGridWalkAble(key) and isUnused(key) then
      if area then area:AddGrid(key) else area = T.AreaMgr.Instance:CreateArea(kind, key, map()) end
    end
  end
  return area
end

function crowd.orderRocks(count)
  for i = 1, count do
    local key = free(5 + i // 25 % (Farthest - 5))
    if not map().Things:GetThingAtGrid(key, T.g_emThingType.Plant) then
      things():AddPlantThing(key, "RockBrown", map()):AddCommand("Mine")
    end
  end
end

-- The trees nearest to where the first people stood.
function crowd.orderTrees(count)
  local home, size = map().BornCenter, map().Size
  local function distance(tree) return (tree.Key % size - home % size) ^ 2 + (tree.Key // size - home // size) ^ 2 end
  local trees = all(T.g_emThingType.Plant, function(plant) return plant.def.Plant.Kind == T.g_emPlantKind.HighPlant end)
  table.sort(trees, function(a, b)
    local near, far = distance(a), distance(b)
    return near < far or near == far and a.ID < b.ID
  end)
  for i = 1, math.min(count, #trees) do trees[i]:AddCommandIfNotExist("Cutoff") end
end

-- Returns how many were given.
function crowd.orderUnreachable(count)
  local home = map().Things:GetPlayerActiveNpcs()[0].Key
  local rocks = all(T.g_emThingType.Plant, function(plant)
    return plant.def.Plant.Kind == T.g_emPlantKind.Mine and
           map():CheckPath(home, plant.Key, T.g_emPathEndMode.Touch, true, true) == 0
  end)
  for i = 1, math.min(count, #rocks) do rocks[i]:AddCommand("Mine") end
  return math.min(count, #rocks)
end

local function near(thing)
  local size, home = map().Size, map().BornCenter
  return math.abs(thing.Key % size - home % size) + math.abs(thing.Key // size - home // size) < 35
end

local function some(kind, count, test, act)
  local found = all(kind, function(thing) return near(thing) and test(thing) end)
  for _ = 1, math.min(count, #found) do act(table.remove(found, math.random(#found))) end
end

local function orderPlants(kind, order)
  return function()
    some(T.g_emThingType.Plant, 4, function(plant) return plant.IsSelectAble and plant.def.Plant.Kind == T.g_emPlantKind[kind] end,
         function(plant) plant:AddCommandIfNotExist(order) end)
  end
end

local function plan()
  local name = pick{"Wall", "Wall", "Wall", "Door", "Chair", "Lantern", "Bonfire", "Cushion"}
  local kinds = things():GetDef(T.g_emThingType.Building, name).Building.BeMade.StuffCategories
  local stuff = kinds and kinds.Count > 0 and things():RandomStuffItemDefname(kinds[0].name, 0, 1) or nil
  if stuff then crowd.give(stuff, 5) end
  local key = free(math.random(3, 14))
  if isUnused(key) and not map().Things:GetThingAtGrid(key, T.g_emThingType.Plant) then
    things():AddBuildingThing(key, name, map(), stuff)
  end
end

local Orders = {
  orderPlants("Mine", "Mine"), orderPlants("HighPlant", "Cutoff"), orderPlants("LowPlant", "Cutoff"), plan, plan, plan,
  function() crowd.area("Storage", math.random(3, 12), 2) end,
  function()
    local field = crowd.area("Plant", math.random(8, 16), 2)
    if field then field.PlantName = "Rice" end
  end,
  function()
    some(T.g_emThingType.Npc, 1, function(npc) return npc.RaceDefName == "Rabbit" and not npc.IsDeath end,
         function(rabbit) rabbit:AddCommandIfNotExist("Hunting") end)
  end,
  function()
    some(T.g_emThingType.Building, 1, function(building) return building.IsPlayerThing and building:CanWork() end,
         function(building) building:AddCommandIfNotExist("Dismantle") end)
  end,
  function()  -- the player changes their mind
    some(T.g_emThingType.Plant, 2, function(plant) return plant:CheckCommandSingle("Cutoff") end,
         function(plant) plant:RemoveCommand("Cutoff") end)
  end,
}

function crowd.orderAtRandom(count)
  for _ = 1, count do pick(Orders)() end
end

return crowd
