-- A player who puts a lantern where the cook stands is told so, until it is gone.
local colony = require "colony"
local T = CS.Tolvaran
local Blocked = 96
colony.start{seed = "valley", size = 96, quiet = true}
colony.level(20)
local map, things = T.World.Instance.map, T.ThingMgr.Instance

local function isTold(building)
  for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
    local stands = message._AttributID == Blocked and not message._IsRemove
    if stands and message._ThingID:Contains(building.ID) then return message:GetDesc() end
  end
end

local stove = colony.built("Kitchen", "Item_Wood", colony.home)
assert(not isTold(stove), "a free stove is said to be blocked")

local lanterns = {}
for _, cell in pairs(stove:GetWorkSpaces()) do lanterns[#lanterns + 1] = colony.built("Lantern", "Item_Wood", cell) end
game.run(1)
assert(isTold(stove), "nobody is told that the cook can't get to the stove")
for _, lantern in ipairs(lanterns) do things:RemoveThing(lantern) end
game.run(4)
assert(not isTold(stove), "the stove is still said to be blocked")

-- A place of work under a tree or a rock is told of before anybody builds there, unless that is to go, and no longer
-- once the plan is gone.
for name, order in pairs{TreeMulberry = "Log", CoalSeam = "Mine"} do
  local thing = things:AddPlantThing(stove.Key + 20, name, map)
  local plan = things:AddBuildingThing(thing.Key + 96, "Workbench", map, "Item_Wood")
  game.run(4)
  assert(not plan:CheckWorkSpaceOK(), name .. " doesn't stand in the way")
  local told = isTold(plan) or ""
  assert(told:find(thing:GetName(), 1, true), "nobody says what stands where the workers would: " .. told)
  thing:AddCommand(order)
  game.run(4)
  assert(not isTold(plan), "what is to go is still said to stand in the way: " .. name)
  thing:RemoveCommand(order)
  game.run(4)
  assert(isTold(plan), "nobody says that it stays: " .. name)
  things:RemoveThing(plan)
  game.run(4)
  assert(not isTold(plan), "a plan that is gone is still told of")
  things:RemoveThing(thing)
end

-- The builders themselves fell a tree that stands in a doorway, or where somebody is to sit.
for i, name in ipairs{"Door", "Cushion"} do
  local tree = things:AddPlantThing(stove.Key + 18 + 2 * i, "TreeMulberry", map)
  local plan = things:AddBuildingThing(tree.Key, name, map, "Item_Wood")
  game.run(4)
  assert(not plan:CheckWorkSpaceOK() and not isTold(plan), "the player is to fell what the builders fell: " .. name)
  colony.await(600, function() return tree.IsValid and "nobody fells the tree in place of the " .. name end)
end
