-- Buildings that get another material or wait to be moved go on after loading where they were, and count once.
local colony = require "colony"
local T = CS.Tolvaran
local State = T.g_emBuildingState
colony.start{seed = "valley", size = 96, quiet = true}
local map = colony.map()
colony.notes.taken[colony.home] = true  -- ways begin there

local function counted() return T.World.Instance.Warehouse:GetBuildingCount("Wall") end
local function lifeCells() return colony.map().m_mapLifeAreaCount.Count end
local function reload(building)
  local id = building.ID
  game.load(game.save("changed"))
  map = colony.map()
  return colony.thing(id)
end

local model = colony.built("Wall", "Item_BrownRockBlock", colony.site(1, 1)).ID
local cells, walls = lifeCells(), counted()
local wall = colony.built("Wall", "Item_WoodBlock", colony.site(1, 1))
colony.give("Item_BrownRockBlock", 60)
wall:AddChangeMatsNeed("Item_BrownRockBlock", false)
for _ = 1, 2000 do
  if wall.BuildingState == State.ChangeMats then break end
  game.run(1 / 5)
end
wall = reload(wall)
assert(wall.BuildingState == State.ChangeMats and wall.StuffDef.Name == "Item_WoodBlock", "it has its new material already")
colony.await(120, function() return wall.BuildingState ~= State.Working and "the wall isn't done" end, 2)
assert(wall.StuffDef.Name == "Item_BrownRockBlock" and wall:GetName() == colony.thing(model):GetName(), wall:GetName())
assert(counted() == walls + 1, "it counts twice")
T.ThingMgr.Instance:RemoveThing(wall)
assert(lifeCells() == cells, "its surroundings are still lived in")

local function toBeMoved(name, size)
  local building = colony.built(name, "Item_WoodBlock", colony.site(size, size))
  game.run(5)  -- its feng shui is reckoned
  local place = T.ThingMgr.Instance:AddBuildingThing(colony.site(size, size), name, map, "Item_WoodBlock")
  place.Bag:RemoveBeg()
  place:WaitMoveHere(building)
  building:WaitMove(place)
  return building
end
T.SchoolMgr.Instance:CreateSchool()
local bed
repeat bed = toBeMoved("Bed", 3).ID until T.SchoolMgr.Instance.map_FengshuiTol:ContainsKey(bed)  -- on neutral ground it isn't told
local lamp = toBeMoved("PoleLamp", 1)
lamp = reload(lamp)
assert(T.SchoolMgr.Instance.map_FengshuiTol:ContainsKey(bed), "the feng shui of what is to be moved is lost")
assert(lamp.BuildingState == State.WaitMove, "it isn't to be moved any more")
assert(lamp.m_lisLastObstacle.Count == 1, "people walk through it")
local move = lamp:CheckCommandSingle("MoveBuilding")
T.ThingMgr.Instance:RemoveThing(colony.thing(move.MoveToID))
move.MoveToID = 0  -- as if nothing were known of the place any more
game.run(1)
assert(lamp.BuildingState == State.Working, "a lamp that stays is of no use")

-- A room keeps the name that it was given when a wall changes, or falls and is built again after a load.
local inside = colony.builtHut("Item_WoodBlock")
local corner = inside - colony.size - 1
local function room() return T.AreaMgr.Instance:CheckArea(inside, "Room") end
room():ChangeName("My library")
wall = map.Things:GetThingAtGrid(corner + 1, T.g_emThingType.Building)
wall:AddChangeMatsNeed("Item_BrownRockBlock", false)
colony.await(600, function() return wall.StuffDef.Name == "Item_WoodBlock" and "the wall isn't done" end, 2)
assert(room().Name == "My library", "a new wall takes away the name of the room")
T.ThingMgr.Instance:RemoveThing(wall)
assert(not room())
lamp = reload(lamp)
colony.built("Wall", "Item_WoodBlock", corner + 1)
assert(room().Name == "My library", "a wall that is rebuilt takes away the name of the room")

-- What is built where it was torn down is another one.
local parts = {}
for _, key in ipairs(colony.cells(corner, 7, 5)) do
  local part = T.World.Instance.map.Things:GetThingAtGrid(key, T.g_emThingType.Building)
  if part then
    parts[#parts + 1] = {part.def.Name, key}
    T.ThingMgr.Instance:RemoveThing(part)
  end
end
for _, part in ipairs(parts) do colony.built(part[1], "Item_WoodBlock", part[2]) end
assert(room() and room().Name ~= "My library", "a new house has the name of one that was torn down")
game.run(2)  -- its feng shui is reckoned anew

-- A brazier without wood is dark and cold, also where it is put up anew.
local brazier = colony.built("Brazier", "Item_RockBrown", colony.site(1, 1))
for _, when in ipairs{"new", "moved"} do
  assert(not brazier.LightSource and not brazier.m_cHeatSource, "a " .. when .. " brazier burns without wood")
  if when == "new" then
    brazier:WaitMove(brazier, true)
    brazier:PickUp()
    brazier:SetPostion(colony.site(1, 1))
    brazier:QuitWaitMove()
  end
end

-- A door stops the light, but not while somebody stands in it.
local door = colony.built("Door", "Item_Wood", colony.site(3, 3))
for _, when in ipairs{"new", "loaded"} do
  local npc = colony.people()[1]
  npc:SetPostion(door.Key + 2)
  assert(door.m_bSetLightBlock, "light shines through the " .. when .. " door")
  npc:SetPostion(door.Key)
  assert(not door.m_bSetLightBlock, "the " .. when .. " door stays closed")
  if when == "new" then door = reload(door) end
end

-- A script can plan something where a wall stands. The wall keeps its place.
wall = colony.built("Wall", "Item_RockBrown", colony.site(1, 1))
T.ThingMgr.Instance:AddBuildingThing(wall.Key, "Bed", map, "Item_Wood")
wall = reload(wall)
assert(map.Things:GetThingAtGrid(wall.Key, T.g_emThingType.Building) == wall, "the wall is gone")

-- An update of a mod makes a floor of a building. What stands of it waits for the update after that.
local mods = require "mods"
local function rug(parent)
  mods.make("Rug", {["Settings/ThingDef/it.xml"] = ([[<ThingDefs><List>
    <ThingDef Name="Rug" Parent="%s" Type="Building"/>
  </List></ThingDefs>]]):format(parent)})
  mods.use("Rug")
end
rug "Bed"
reload(lamp)
local laid = colony.built("Rug", "Item_Wood", colony.site(1, 1))
rug "FloorBase"
laid = reload(laid)
assert(laid and laid.AtG, "it is gone")
rug "Bed"
assert(reload(laid).def.Parent == "Bed")
