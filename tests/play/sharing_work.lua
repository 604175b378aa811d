-- No two people take the same work or the same item, and an order that nobody can reach is left alone.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local things, map, people = T.ThingMgr.Instance, colony.map(), colony.people()
-- At first each kind of work is one person's.
for _, kind in ipairs{"Mine", "Build", "Plant", "Cutoff"} do
  local able = 0
  for _, npc in ipairs(people) do
    if npc.JobEngine:CheckBehaviourEnable(T.g_emBehaviourWorkKind[kind]) then able = able + 1 end
    npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind[kind], true)  -- as the player may choose
  end
  assert(able == 1, able .. " of them do " .. kind)
end

-- The ground is cleared where the teacher comes down.
colony.await(60, function() return not T.World.Instance.HasTeacher and "no teacher comes" end, 1)

-- A rock inside a ring of rocks, which is nearer than the others.
colony.site(7, 7)  -- where the people stand
local ring = colony.cells(colony.site(3, 3), 3, 3)
local rocks = {}
local function addRock(key)
  local plant = map.Things:GetThingAtGrid(key, T.g_emThingType.Plant)
  if plant then things:RemoveThing(plant) end
  return things:AddPlantThing(key, "RockGray", map)
end
for _, npc in ipairs(people) do npc:SetPostion(colony.home) end -- or one may stand among the rocks
for i, key in ipairs(ring) do ring[i] = addRock(key) end
local enclosed = ring[5]:AddCommand("Mine")
for i = 1, 2 do
  rocks[i] = addRock(colony.site(3, 3) + colony.size + 1)
  rocks[i]:AddCommand("Mine")
end

-- Marble for two walls of the three.
local cost = colony.def("Item_RockMarble").Item.BeMaterial:GetCostCount(3)
colony.give("Item_RockMarble", 2 * cost)
local walls = {}
for i = 1, 3 do walls[i] = colony.plan("Wall", "Item_RockMarble") end

local miners = {}
colony.await(900, function()
  local taken = {}
  for _, npc in ipairs(people) do
    local order = npc.JobEngine.CurJob and npc.JobEngine.CurJob.CMD
    if order and (order.def.Name == "Mine" or order.def.Name == "Build") then
      assert(order.ID ~= enclosed.ID, npc:GetName() .. " sets out for the enclosed rock")
      assert(not taken[order.ID], "two people at one " .. order.def.Name)
      taken[order.ID] = true
      if order.def.Name == "Mine" then miners[npc.ID] = true end
    end
  end
  local standing = 0
  for _, wall in ipairs(walls) do standing = standing + (colony.stands(wall) and 1 or 0) end
  assert(standing <= 2, "marble was used twice")
  if rocks[1].IsValid or rocks[2].IsValid then return "a rock is left" end
  if standing < 2 then return standing .. " walls stand" end
end, 1)
assert(next(miners, next(miners)), "one miner did it all")
assert(colony.count("Item_RockMarble") == 0, "marble is left over")

-- The order waits, and is carried out once there is a way.
game.run(30)
assert(ring[5].IsValid and ring[5]:CheckCommandSingle("Mine"), "the order was dropped")
ring[2]:AddCommand("Mine")
colony.await(900, function() return ring[5].IsValid and "the rock is left although the ring is open" end)
