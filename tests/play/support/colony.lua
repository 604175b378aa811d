-- What a player does with the mouse, for the scripts that play: choosing places, planning, giving orders, waiting.
local T = CS.Tolvaran
local Type = T.g_emThingType
local colony = {each = require "each", Day = 600, long = os.getenv("TOLVARAN_LONG") ~= nil}

function colony.map() return T.World.Instance.map end
function colony.def(name) return T.ThingMgr.Instance:GetDef(Type.Item, name) end
function colony.count(item) return T.World.Instance.Warehouse:GetItemCount(item) end
function colony.give(item, count, key) return colony.map():DropItems(item, nil, count, key or colony.home) end
function colony.stands(building) return building and building.IsValid and building.BuildingState == T.g_emBuildingState.Working end

-- Whether the player's list has a message of this number.
function colony.isTold(id)
  for message in colony.each(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._AttributID == id and not message._IsRemove then return true end
  end
  return false
end

function colony.people()
  local people = {}
  for npc in colony.each(colony.map().Things:GetPlayerActiveNpcs()) do people[#people + 1] = npc end
  return people
end

function colony.job(npc)
  local job = npc.JobEngine.CurJob
  return job and job.jobdef.Name or "none"
end

-- What a player keeps in mind: plain values only, so that they outlive loading. Without notes he begins in this game.
function colony.resume(notes)
  notes = notes or {home = colony.people()[1].Key, size = colony.map().Size, taken = {}}
  colony.notes, colony.home, colony.size = notes, notes.home, notes.size
end

function colony.start(wish)
  game.new(wish)
  game.run(1)
  colony.resume()
end

function colony.thing(id) return id and T.ThingMgr.Instance:FindThingByID(id) end

-- Runs the game until `missing` answers nothing.
function colony.await(seconds, missing, step)
  step = step or 10
  for _ = 1, seconds // step do
    if not missing() then return end
    game.run(step)
  end
  local what = missing()
  if what then error(("after %d s: %s"):format(seconds, what), 2) end
end

local function reachable(key, mode) return colony.map():CheckPath(colony.home, key, mode, true, true) > 0 end

local function isFree(key, fertile)
  local map = colony.map()
  return not colony.notes.taken[key] and map:KeyVaild(key) and map:CheckGridWalkAble(key, true)
    and not map.Terrain:GetTerrain(key).Name:find("Water") and not map.Things:GetThingAtGrid(key, Type.Building)
    and (not fertile or map:GetFertility(key) >= 0.6)
end

function colony.cells(corner, width, height)
  local cells = {}
  for i = 0, width * height - 1 do cells[i + 1] = corner + i % width + i // width * colony.size end
  return cells
end

-- Makes the land around home flat and free, for whoever needs more room than each seed has.
function colony.level(radius)
  local map = colony.map()
  for key in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(colony.home, radius)) do
    if map:KeyVaild(key) then
      local plant = map.Things:GetThingAtGrid(key, Type.Plant)
      if plant then T.ThingMgr.Instance:RemoveThing(plant) end
      map.Terrain:SetTerrain(key, "Soil")
    end
  end
end

-- The nearest cell that nobody has explored yet
function colony.dark()
  local map = colony.map()
  for key in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(colony.home, 60)) do
    if map:KeyVaild(key) and map:IsInDark(key, true) then return key end
  end
end

-- The lower left cell of the nearest free rectangle, which is taken from now on.
function colony.site(width, height, fertile)
  local function fits(corner)
    for _, key in ipairs(colony.cells(corner, width, height)) do
      if not isFree(key, fertile) then return false end
    end
    return corner % colony.size + width < colony.size and reachable(corner, T.g_emPathEndMode.OnPos)
  end
  for corner in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(colony.home, 40)) do
    if fits(corner) then
      for _, key in ipairs(colony.cells(corner, width, height)) do colony.notes.taken[key] = true end
      return corner
    end
  end
  error(("no room for %d x %d cells"):format(width, height))
end

local function fell(cells)
  for _, cell in ipairs(cells) do
    local plant = colony.map().Things:GetThingAtGrid(cell, Type.Plant)
    if plant and plant.def.Plant.Kind == T.g_emPlantKind.HighPlant then plant:AddCommandIfNotExist("Log") end
  end
end

-- Without a cell the building gets a place of its own, with a way around it: a tree on the cell where one works
-- would keep it idle.
function colony.plan(name, stuff, key)
  if not key then
    local cells = colony.cells(colony.site(3, 3), 3, 3)
    fell(cells)
    key = cells[5]
  end
  return T.ThingMgr.Instance:AddBuildingThing(key, name, colony.map(), stuff)
end

-- One that nobody need build.
function colony.built(name, stuff, key)
  local building = colony.plan(name, stuff, key)
  building:BuildFinish()
  return building
end

function colony.area(kind, width, height)
  local cells = colony.cells(colony.site(width, height, kind == "Plant"), width, height)
  local area = T.AreaMgr.Instance:CreateArea(kind, cells[1], colony.map())
  for i = 2, #cells do area:AddGrid(cells[i]) end
  return area
end

-- Walls around 5 x 3 cells, with a door below and no trees inside. Answers the lower left cell inside.
function colony.hut(stuff)
  local corner = colony.site(9, 7) + colony.size + 1
  fell(colony.cells(corner + colony.size + 1, 5, 3))
  for i, key in ipairs(colony.cells(corner, 7, 5)) do
    local x, y = (i - 1) % 7, (i - 1) // 7
    if x % 6 == 0 or y % 4 == 0 then colony.plan(i == 4 and "Door" or "Wall", stuff, key) end
  end
  return corner + colony.size + 1
end

-- One that nobody need build, with nothing growing in it.
function colony.builtHut(stuff)
  local inside, things = colony.hut(stuff), colony.map().Things
  for _, key in ipairs(colony.cells(inside - colony.size - 1, 7, 5)) do
    local plant, building = things:GetThingAtGrid(key, Type.Plant), things:GetThingAtGrid(key, Type.Building)
    if plant then T.ThingMgr.Instance:RemoveThing(plant) end
    if building then building:BuildFinish() end
  end
  return inside
end

-- Ore lies deep in the rock, and whoever wants it digs a tunnel: from home towards the nearest, what bars the way first.
local function digTo(wanted)
  local map, size = colony.map(), colony.size
  for key in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(colony.home, 60)) do
    local ore = map.Things:GetThingAtGrid(key, Type.Plant)
    if ore and wanted(ore) then
      local x, y = colony.home % size, colony.home // size
      local width, height = math.abs(key % size - x), math.abs(key // size - y)
      local right, up, ordered = key % size > x and 1 or -1, key // size > y and 1 or -1, 0
      local across, along = 0, 0
      while across + along < width + height do  -- one side at a time: nobody squeezes through between two corners
        if (1 + 2 * across) * height < (1 + 2 * along) * width then across, x = across + 1, x + right
        else along, y = along + 1, y + up end
        local rock = map.Things:GetThingAtGrid(x + y * size, Type.Plant)
        if rock and rock.def.Plant.Kind == T.g_emPlantKind.Mine then
          rock:AddCommandIfNotExist("Mine")
          ordered = ordered + 1
          if ordered == 6 then return end
        end
      end
      return
    end
  end
end

-- Sees to it that the nearest `count` plants that are wanted and can be reached bear the order.
function colony.order(order, count, wanted)
  local map, most = colony.map(), count
  for key in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(colony.home, 40)) do
    local plant = map.Things:GetThingAtGrid(key, Type.Plant)
    if plant and wanted(plant) and reachable(key, T.g_emPathEndMode.Touch) then
      plant:AddCommandIfNotExist(order)
      count = count - 1
      if count == 0 then return end
    end
  end
  if order == "Mine" and count == most then digTo(wanted) end
end

return colony
