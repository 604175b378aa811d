-- The brush of the tool window. It paints the cells that the player lays out with what the window has written into its
-- magic: sParam1 names, with commas between; sParam3 the kind; Param1 the share of cells; Param2 and Param3 how far
-- plants have grown, in percent; Param4 the number of items, -1 any; sParam2, sParam4 and sParam5 sex, level and way of
-- practice of people. A mod adds kinds of its own: GameMain:GetMod("Brush").kinds.Name = {fits = ..., paint = ...}
local T = CS.Tolvaran
local Brush = GameMain:NewMod("Brush")
Brush.kinds = {}

local function things() return T.ThingMgr.Instance end
local function map() return T.World.Instance.map end
local function plantAt(cell) return map().Things:GetThingAtGrid(cell, T.g_emThingType.Plant) end
local function standable(cell) return map():CheckGridWalkAble(cell) end

Brush.kinds.terrain = {
  fits = function(cell) return not map().Things:GetThingAtGrid(cell, T.g_emThingType.Building) end,
  paint = function(cell, name) map().Terrain:FullTerrain(cell, name) end,
}

Brush.kinds.plant = {
  fits = function(cell, name)
    local people = map().Things:GetNpcByKey(cell)
    return (not people or people.Count == 0) and map():ClearPlantArea(name, cell, true)
  end,
  paint = function(cell, name, magic)
    map():ClearPlantArea(name, cell, false)
    local plant = things():AddPlantThing(cell, name)
    if not plant.GrowDisable then
      plant.GrowProgress = magic.Param2 + (magic.Param3 - magic.Param2) * T.World.RandomRange(0, 101) / 100
      if plant.GrowProgress >= 100 then plant.HarvestProgress = 100 end
      plant:CheckGrowAndHarvest()
    end
    plant:Draw()
  end,
}

-- Plants become spirit plants.
Brush.kinds.changeling = {
  fits = function(cell)
    local plant = plantAt(cell)
    return plant and not plant.GrowDisable and not plant.bLingPlant
  end,
  paint = function(cell) plantAt(cell):ChangeToLingPlant() end,
}

Brush.kinds.item = {
  fits = standable,
  paint = function(cell, name, magic) T.ItemRandomMachine.DropRPGItems(name, cell, math.floor(magic.Param4)) end,
}

local rolls = {
  esoterica = function() return things():AddEsotericaItem(0, T.World.RandomRange(4, 12), map()) end,
  fabao = function() return T.ItemRandomMachine.RandomItem(T.g_emItemLable.FightFabao, 1, 13) end,
  spell = function() return T.ItemRandomMachine.RandomFu() end,
}
Brush.kinds.roll = {
  fits = standable,
  paint = function(cell, name)
    local item = rolls[name]()
    if item then map():DropItem(item, cell, true, false) end
  end,
}

for _, kind in ipairs{"human", "animal", "monster"} do
  Brush.kinds[kind] = {
    fits = standable,
    paint = function(cell, race, magic)
      things():AddNormalNpc(race, tonumber(magic.sParam2), cell, kind, magic.sParam4, magic.sParam5)
    end,
  }
end

local magic = GameMain:GetMod("MagicHelper"):Class("Brush")

function magic:Init() end
function magic:EnableCheck() return true end

function magic:TargetCheck(cell)
  local kind = Brush.kinds[self.magic.sParam3]
  return kind and kind.fits(cell, self.magic.sParam1) and true or false
end

function magic:MagicEnter(cells)
  local kind, names = Brush.kinds[self.magic.sParam3], {}
  for name in (self.magic.sParam1 or ""):gmatch("[^,]+") do names[#names + 1] = name end
  local alone = cells.Count == 1
  for i = 0, cells.Count - 1 do
    if alone or T.World.RandomRate(self.magic.Param1) then
      kind.paint(cells[i], #names > 0 and names[T.World.RandomRange(1, #names + 1)], self.magic)
    end
  end
end

function magic:MagicStep() return 1 end
function magic:MagicLeave() end
function magic:GetProgress() return 1 end
function magic:GetSaveData() return "" end
function magic:LoadData() end
