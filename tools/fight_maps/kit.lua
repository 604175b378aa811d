-- The pieces that maps are laid out with. x grows to the right and y upwards; a rectangle is given by its lower left cell.
local T = CS.Tolvaran
local Kind = T.g_emThingType
local kit = {}
local things, map, size, taken, books, named

function kit.begin(name)
  things, map = T.ThingMgr.Instance, T.World.Instance.map
  size, taken, books, named = map.Size, {}, {}, {}
  kit.paths, kit.translations = {}, {}
  math.randomseed(T.GameMain.HashText(name))
end

-- Calls `make` with those that the command names, or with all.
function kit.makeWanted(maps, make)
  local wanted = {}
  for _, name in pairs(arg) do wanted[name] = true end
  for _, map in ipairs(maps) do
    if wanted[map.name] or not next(wanted) then make(map) end
  end
end

function kit.write(file, bytes)
  os.execute(("mkdir -p '%s'"):format(file:match("(.*)/")))
  assert(io.open(file, "wb")):write(bytes):close()
end

local function key(x, y) return x >= 0 and y >= 0 and x < size and y < size and x + y * size or nil end

-- Shapes: each calls back with its cells.

function kit.rect(x0, y0, w, h)
  return function(visit)
    for y = y0, y0 + h - 1 do
      for x = x0, x0 + w - 1 do
        if key(x, y) then visit(key(x, y), x, y) end
      end
    end
  end
end

function kit.all() return kit.rect(0, 0, size, size) end

local function where(test)
  return function(visit)
    kit.all()(function(cell, x, y)
      if test(x, y) then visit(cell, x, y) end
    end)
  end
end

-- Round, more or less.
function kit.blob(cx, cy, radius)
  return where(function(x, y)
    local turn = math.atan(y - cy, x - cx)
    local edge = radius * (1 + 0.13 * math.sin(3 * turn + cx) + 0.08 * math.sin(5 * turn + cy))
    return (x - cx) ^ 2 + (y - cy) ^ 2 <= edge ^ 2
  end)
end

function kit.rim(depth)
  return where(function(x, y)
    return math.min(x, y, size - 1 - x, size - 1 - y) < depth + 1.5 * math.sin(x * 0.4 + y * 0.3)
  end)
end

-- Through the points x1, y1, x2, y2 ...
function kit.way(width, ...)
  local p = {...}
  return where(function(x, y)
    for i = 1, #p - 2, 2 do
      local dx, dy = p[i + 2] - p[i], p[i + 3] - p[i + 1]
      local t = math.max(0, math.min(1, ((x - p[i]) * dx + (y - p[i + 1]) * dy) / (dx * dx + dy * dy)))
      if (x - p[i] - t * dx) ^ 2 + (y - p[i + 1] - t * dy) ^ 2 <= (width / 2) ^ 2 then return true end
    end
  end)
end

-- Ground

function kit.ground(name, shape, stuff)
  shape(function(cell) map.Terrain:SetTerrain(cell, name, false, stuff) end)
end

-- Nothing that is sown afterwards grows there.
function kit.keepClear(shape)
  shape(function(cell) taken[cell] = true end)
end

function kit.path(name, shape, stuff)
  kit.ground(name, shape, stuff)
  kit.keepClear(shape)
end

function kit.pond(x, y, radius)
  kit.ground("Mud", kit.blob(x, y, radius + 1.5))
  kit.path("ShallowWater", kit.blob(x, y, radius))
  if radius > 3 then kit.ground("DepthWater", kit.blob(x, y, radius - 2)) end
end

function kit.paint()
  T.Stage.Get().MapPicture:LoadGround("")
end

-- Plants and rocks: one of the names on this share of the free cells

function kit.sow(names, shape, share)
  if type(names) == "string" then names = {names} end
  shape(function(cell)
    if cell == 0 or taken[cell] or math.random() > (share or 1) then return end
    taken[cell] = true
    local plant = things:AddPlantThing(cell, names[math.random(#names)])
    plant.GrowProgress = 100
  end)
end

function kit.rocks(names, shape)
  shape(function(cell)
    if not taken[cell] then map.Terrain:SetTerrain(cell, "StoneLand", false) end
  end)
  kit.sow(names, shape)
end

-- Buildings

local Usual = {Wood = "Item_Wood", WoodBlock = "Item_WoodBlock", Rock = "Item_RockGray", RockBlock = "Item_GrayRockBlock",
               Metal = "Item_CopperRock", MetalBlock = "Item_CopperBlock", Cloth = "Item_Cloth"}

local function stuffFor(name)
  local made = things:GetDef(Kind.Building, name).Building.BeMade
  local found
  for _, category in pairs(made and made.StuffCategories or {}) do
    for label, stuff in pairs(Usual) do
      if T.g_emItemLable[label] == category.name and (not found or label:find("Block")) then found = stuff end
    end
  end
  return found
end

function kit.put(name, x, y, stuff)
  local building = things:AddBuildingThing(key(x, y), name, map, stuff or stuffFor(name))
  assert(building.AtG, name .. " can't stand at " .. x .. ", " .. y)
  taken[key(x, y)] = true
  for _, cell in pairs(building:GetObstacle() or {}) do taken[cell] = true end
  return building
end

-- With a gap or door in the middle of its lower side.
function kit.walls(x0, y0, w, h, stuff, entrance)
  local middle = x0 + w // 2
  kit.rect(x0, y0, w, h)(function(_, x, y)
    if x > x0 and x < x0 + w - 1 and y > y0 and y < y0 + h - 1 then return end
    if y == y0 and math.abs(x - middle) <= (entrance or 0) then
      if not entrance then kit.put("Door", x, y) end
    else
      kit.put("Wall", x, y, stuff)
    end
  end)
end

-- style: wall, floor, floorStuff, roof
function kit.house(x, y, w, h, style)
  kit.path(style.floor, kit.rect(x, y, w, h), style.floorStuff)
  kit.keepClear(kit.rect(x - 1, y - 2, w + 2, h + 3))
  kit.walls(x, y, w, h, style.wall)
  kit.rect(x, y, w, h)(function(cell)
    local wall = map.Things:GetThingAtGrid(cell, Kind.Building)
    if wall then wall.RoofDef = style.roof end
  end)
end

function kit.area(name, shape)
  local area = T.AreaMgr.Instance:MustCreateArea("MapFlagArea")
  shape(function(cell)
    if not T.AreaMgr.Instance:CheckArea(cell, "MapFlagArea") then area:AddGrid(cell) end
  end)
  area.Name = name
end

-- Items

local function lay(item, x, y)
  item:SetPostion(key(x, y))
  item:FoundMe()
  taken[key(x, y)] = true
  return item
end

-- Once taken it is gone for good.
function kit.item(name, x, y, count) return lay(things:AddItemThing(0, name, map, count or 1), x, y) end
-- Stock can't be taken: it is there again on every visit.
function kit.stock(name, x, y) kit.item(name, x, y):SetActable(false) end

function kit.shelf(x, y, name)
  kit.put("Building_ItemShelf", x, y)
  if name then kit.item(name, x, y) end
end

function kit.book(art, x, y)
  books[#books + 1] = {art, key(x, y)}
  taken[key(x, y)] = true
end

-- These two are kept whole, so their names are translated by the map's own tables.
function kit.treasure(x, y, rate, name, english)
  local item = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, rate, rate, 0.8, "Item_Sword", "Item_IronBlock", rate)
  item:SetName(name)
  item.Fabao.OName = name
  named[item.ID] = {name, english}
  lay(item, x, y)
end

function kit.writing(x, y, level, name, english)
  local item = things:AddEsotericaItem(0, level)
  T.EsotericaMgr.Instance:GetEsoterica(item.EsotericaID).DisplayName = name
  item:SetName(name)
  named[item.ID] = {name, english}
  lay(item, x, y)
end

function kit.amend(record)
  for _, book in ipairs(books) do
    local cells = {book[2]}
    if record.Esoterica:ContainsKey(book[1]) then record.Esoterica[book[1]]:Add(book[2]) else record.Esoterica:Add(book[1], cells) end
  end
  for i = 0, record.OtherItem.Count - 1 do
    local item = record.OtherItem[i]
    local name, english = table.unpack(named[item.ID])
    local function rule(path, id, how) table.insert(kit.paths, table.concat({"Things", path, name, id, how}, "\t")) end
    rule(("OtherItem.%d.m_szName"):format(i), i, "_ReplaceThingName")
    if item.IsFaBao then rule(("OtherItem.%d.Fabao.OName"):format(i), i, "_ReplaceFabaoOName") end
    if item.IsEsoterica then rule(("EsotericaData.%s.DisplayName"):format(item.EsotericaID), item.EsotericaID, "_ReplaceEsotericaName") end
    table.insert(kit.translations, name .. "\t" .. english)
  end
end

-- Marks: where somebody or something will be

local function marks(name)
  return function(chance, ...)
    local p = {...}
    for i = 1, #p, 2 do
      local mark = kit.put(name, p[i], p[i + 1])
      mark.Hp = mark.MaxHp * chance
    end
  end
end

kit.elders, kit.members, kit.folk = marks("NPCBornPoint_Random"), marks("NPCBornPoint_Fill"), marks("NPCBornPoint_Ordinary")

function kit.arrival(x, y)
  kit.put("ExploreBackPlace", x, y)
  kit.keepClear(kit.blob(x, y, 3))
end

function kit.beasts(race, count, x, y) kit.put("NPCBornPoint_Animal", x, y):SetDesc(race .. "|" .. count) end
function kit.guardians(race, count, x, y) kit.put("NPCBornPoint_JYMonster", x, y):SetDesc(race .. "|" .. count) end
function kit.manual(x, y) kit.put("BDSetPoint_Gong", x, y) end
function kit.outpost(x, y) kit.put("BDSetPoint_Outs", x, y) end

return kit
