-- What scenes are laid out with: a known piece of ground, and things with known numbers. Cells are written as x, y.
local T = CS.Tolvaran
local Kind = T.g_emThingType
local set = {}
local things, map, size

function set.begin(wish)
  wish.quiet = true
  game.new(wish)
  game.run(1)
  T.World.Instance.HasTeacher = true  -- nobody interrupts a lesson
  things, map = T.ThingMgr.Instance, T.World.Instance.map
  size = map.Size
  set.map, set.things = map, things
  return set.people()
end

function set.people()
  local people = {}
  for _, npc in pairs(map.Things:GetPlayerActiveNpcs()) do people[#people + 1] = npc end
  return people
end

function set.animals()
  local animals = {}
  for _, npc in pairs(things:GetThingList(Kind.Npc)) do
    if npc.RaceType == T.g_emNpcRaceType.Animal then animals[#animals + 1] = npc end
  end
  return animals
end

function set.key(x, y) return x + y * size end

function set.each(x0, y0, x1, y1, visit)
  for y = y0, y1 do
    for x = x0, x1 do visit(set.key(x, y), x, y) end
  end
end

-- Flat ground without anything on it
function set.clear(x0, y0, x1, y1, terrain)
  set.each(x0, y0, x1, y1, function(cell)
    for _, kind in ipairs{Kind.Plant, Kind.Building, Kind.Item} do
      local thing = map.Things:GetThingAtGrid(cell, kind)
      if thing then things:RemoveThing(thing) end
    end
    map.Terrain:SetTerrain(cell, terrain or "Soil", true)
    map:OpenFog(cell, 3)
  end)
end

-- The next thing gets this number, if there is one. What had it must go.
local function numbered(id, make)
  if not id then return make() end
  local other = things:FindThingByID(id)
  if other then things:RemoveThing(other) end
  local after = things.mid
  things.mid = id
  local thing = make()
  things.mid = math.max(after, id + 1)
  assert(thing.ID == id, "another thing took the number " .. id)
  return thing
end

function set.plant(id, name, x, y)
  local plant = numbered(id, function() return things:AddPlantThing(set.key(x, y), name) end)
  plant.GrowProgress = 100
  return plant
end

function set.item(id, name, x, y, count)
  local item = numbered(id, function() return things:AddItemThing(set.key(x, y), name, map, count or 1) end)
  item:FoundMe()
  return item
end

function set.build(id, name, x, y, stuff)
  local building = numbered(id, function() return things:AddBuildingThing(set.key(x, y), name, map, stuff or "Item_WoodBlock") end)
  building:BuildFinish()
  return building
end

function set.person(id, race, x, y, camp, sex)
  camp = camp or T.g_emFightCamp.Player
  local person = numbered(id, function()
    if not sex then return things:AddNpc(race, set.key(x, y), map, camp) end
    return T.NpcMgr.Instance:AddNpc(T.NpcRandomMechine.RandomNpc(race, sex), set.key(x, y), map, camp)
  end)
  if race == "Human" then
    for _, kind in ipairs{T.g_emItemLable.Clothes, T.g_emItemLable.Trousers} do
      person:EquipItem(T.ItemRandomMachine.RandomItem(kind, 0, 12, 0, T.g_emSeason.Spring, "Item_Silk"))
    end
  end
  return person
end

function set.give(name, count, x, y) return map:DropItems(name, nil, count, set.key(x, y)) end

-- One room: walls, a door at the lower side or in another row, floor and roof
function set.room(x0, y0, x1, y1, stuff, doorRow)
  local middle = (x0 + x1) // 2
  set.each(x0, y0, x1, y1, function(cell, x, y)
    local edge = x == x0 or x == x1 or y == y0 or y == y1
    if not edge then return end
    local building = things:AddBuildingThing(cell, x == middle and y == (doorRow or y0) and "Door" or "Wall", map, stuff or "Item_WoodBlock")
    building:BuildFinish()
  end)
end

return set
