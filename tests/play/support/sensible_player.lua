-- Somebody who plays with common sense and no tricks: looks after the colony a few times a day, and gives only orders
-- that the windows offer.
local colony = ...
local T = CS.Tolvaran
local player = {}
local built, chores, beds, annex

local function isTree(plant) return plant.def.Name:find("^Tree") and plant.GrowProgress > 60 and plant.IsAlive end
local function isRock(plant) return plant.def.Name == "RockBrown" end
local function isRipe(name) return function(plant) return plant.def.Name == name and plant.IsRiped end end

local function plan(name, stuff, key) built[name] = colony.plan(name, stuff, key) end

-- One after another, as the hours pass.
local function firstChores()
  local inside
  return {
    function()
      colony.area("Storage", 6, 5)
      colony.area("Plant", 5, 4).PlantName = "Wheat"
      plan("TrainingGround", "Item_Wood")
      plan("Well", "Item_RockBrown")
    end,
    function()
      inside = colony.hut("Item_Wood")
      for i = 0, 2 do plan("Bed", "Item_Wood", inside + 2 * colony.size + 2 * i) end
    end,
    function() plan("Kitchen", "Item_RockBrown") end,
    function() plan("Bonfire", "Item_Wood", inside) end,
    function()
      plan("Table", "Item_Wood")
      plan("Cushion", "Item_Wood")
    end,
    function() plan("Workbench", "Item_Wood") end,
  }
end

local function keepStocks()
  if colony.count("Item_Wood") < 100 then colony.order("Log", 4, isTree) end
  if colony.count("Item_RockBrown") < 30 then colony.order("Mine", 2, isRock) end
  if T.World.Instance.Warehouse.FoodCount < 600 then colony.order("Harvest", 4, isRipe("BerryBush")) end
  local kitchen = built.Kitchen
  if kitchen and colony.stands(kitchen) and kitchen.ProduceMachine:GetTaskCount() == 0
    and colony.count("Item_HomeFood") < 6 then
    kitchen.ProduceMachine:AddTask(0)
    kitchen.ProduceMachine:LoopTask(0, 2)
  end
end

-- The first with a foundation cultivates; the others keep the house.
local function guide()
  for _, npc in ipairs(colony.people()) do
    local practice = npc.Practice
    if not player.pupil and practice.IsZhuJi then
      player.pupil = npc
      practice:PreApprentice(T.SchoolMgr.Instance.GongList[0])
    elseif practice.TouchNeck then
      npc:AddCommandIfNotExist("BrokenNeck", {npc.Key})
    end
  end
end

-- Whoever is left does what needs doing.
local function shareWork()
  local Work = T.g_emBehaviourWorkKind
  for _, npc in ipairs(colony.people()) do
    for _, kind in ipairs{"Build", "Cooking", "Mine", "Plant", "Cutoff", "Treat"} do
      npc.JobEngine:ChangeBehaviourEnable(Work[kind], true)
    end
  end
end

-- Takes in who asks, up to a number; each gets a bed.
local function welcome()
  local Flag = T.g_emNpcSpecailFlag
  local WantsToJoin, Enough = 2, 6
  for npc in colony.each(T.ThingMgr.Instance.NpcList) do
    local asks = npc.IsValid and npc:HasSpecialFlag(Flag.WaitHelping) and npc:CheckSpecialFlag(Flag.HelperType) == WantsToJoin
    if asks and #colony.people() < Enough then npc:AddCommandIfNotExist("WalkerAccept") end
  end
  while beds < #colony.people() do
    if beds % 3 == 0 then annex = colony.hut("Item_Wood") end
    plan("Bed", "Item_Wood", annex + 2 * colony.size + beds % 3 * 2)
    beds = beds + 1
    shareWork()
  end
end

function player.begin(wish)
  colony.start(wish)
  built, chores, beds, player.pupil = {}, firstChores(), #colony.people(), nil
  shareWork()
end

-- `watch` is called every ten seconds.
function player.playDay(watch)
  for _ = 1, 4 do
    local chore = table.remove(chores, 1)
    if chore then chore() end
    keepStocks()
    guide()
    welcome()
    for _ = 1, colony.Day // 40 do
      game.run(10)
      if watch then watch() end
    end
  end
end

return player
