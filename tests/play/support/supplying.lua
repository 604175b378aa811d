-- What a sensible player keeps in store, and how he gets what is missing.
local colony = require "colony"
local T = CS.Tolvaran
local supplying = {}

local function isTree(plant) return plant.def.Name:find("^Tree") and plant.GrowProgress > 60 and plant.IsAlive end
local function isRipe(plant) return plant.IsRiped end
local function named(name, also)
  return function(plant) return plant.def.Name == name and (not also or also(plant)) end
end

-- The newest building of each kind is the one he uses.
function supplying.build(name, stuff, key)
  local building = colony.plan(name, stuff, key)
  colony.notes[name] = building.ID
  return building
end

function supplying.workshop(name)
  local building = colony.thing(colony.notes[name])
  return building and colony.stands(building) and building
end

-- What fire or raiders have taken is built anew, as soon as there are stones for it.
function supplying.replace(name, stuff, stones)
  if not colony.notes[name] then return end
  local lost = colony.thing(colony.notes[name])
  local gone = not lost or not lost.IsValid or lost.BuildingState == T.g_emBuildingState.Destroied
  if gone and colony.count("Item_LingStone") >= stones then supplying.build(name, stuff) end
end

-- Has a workshop make something unless it is busy with it.
local function make(workshop, item, times)
  local place = supplying.workshop(workshop)
  if not place then return end
  local machine = place.ProduceMachine
  for i = 0, machine:GetTaskCount() - 1 do
    if machine:GetTask(i).thingDef.Name == item then return end
  end
  machine:AddTask(item).Loop = times
end
supplying.make = make

local function mined(rock) return function() colony.order("Mine", 2, named(rock)) end end

-- Builds the workshop first, if there are stones enough, and sees to what it needs.
local function made(workshop, stuff, needs, stones)
  return function(item)
    local built = colony.notes[workshop]
    if not built and colony.count("Item_LingStone") >= (stones or 0) then supplying.build(workshop, stuff) end
    local enough = true
    for _, need in ipairs(needs) do enough = supplying.want(need[1], need[2]) and enough end
    if enough then make(workshop, item, 1) end
  end
end

local Sources = {
  Item_Wood = function() colony.order("Log", 4, isTree) end,
  Item_RockBrown = mined "RockBrown",
  Item_RockMarble = mined "RockMarble",
  Item_IronRock = mined "IronOre",
  Item_Clay = mined "ClayBank",
  Item_SilverRock = mined "SilverOre",
  Item_Herb = function() colony.order("Harvest", 4, named("WildHerb", isRipe)) end,
  Item_Coal = made("Forge", "Item_RockBrown", {{"Item_Wood", 12}}),
  Item_IronBlock = made("Forge", "Item_RockBrown", {{"Item_IronRock", 4}}),
  Item_SilverBlock = made("Forge", "Item_RockBrown", {{"Item_SilverRock", 4}, {"Item_Coal", 2}}),
  Item_Dan_Calm = made("DanStove", "Item_RockBrown", {{"Item_Herb", 6}, {"Item_TeaLeaf", 2}}, 10),
  Item_Dan_Deep = made("DanStove", "Item_RockBrown", {{"Item_Herb", 8}, {"Item_LingStone", 3}}, 10),
  Item_Dan_Neck = made("DanStove", "Item_RockBrown", {{"Item_Herb", 12}, {"Item_LingStone", 5}}, 10),
  Item_Staff = made("Workbench", "Item_Wood", {{"Item_Wood", 20}}),
  Item_MarbleBlock = made("StoneCutter", "Item_RockBrown", {{"Item_RockMarble", 2}}),
}

function supplying.want(item, count)
  if colony.count(item) < count and Sources[item] then Sources[item](item) end
  return colony.count(item) >= count
end

-- Tame animals multiply as long as they are let.
local Herd = 6
local function cullHerd()
  local count = 0
  for animal in colony.each(T.ThingMgr.Instance.NpcList) do
    local ours = animal.IsValid and animal.AtG and animal.IsPlayerThing and animal.RaceType == T.g_emNpcRaceType.Animal
    if ours and not animal.IsCorpse then
      count = count + 1
      if count > Herd then animal:AddCommandIfNotExist("Slaughter") end
    end
  end
end

function supplying.keepStocks()
  cullHerd()
  supplying.want("Item_Wood", 100)
  supplying.want("Item_RockBrown", 30)
  supplying.want("Item_Herb", 30)
  if T.World.Instance.Warehouse.FoodCount < 600 then colony.order("Harvest", 4, named("BerryBush", isRipe)) end
  if colony.count("Item_HomeFood") < 2 * #colony.people() then make("Kitchen", "Item_HomeFood", 3) end
end

return supplying
