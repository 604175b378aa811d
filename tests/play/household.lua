-- The things of a household do what their descriptions promise.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
T.GameMain.Instance.NoEvent = true
local map, people = colony.map(), colony.people()
for _, npc in ipairs(people) do npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Build, true) end
for _, item in ipairs{"Item_Wood", "Item_RockBrown"} do colony.give(item, 200) end

local inside = colony.hut("Item_Wood")
local brazier, lantern = colony.plan("Brazier", "Item_RockBrown", inside), colony.plan("Lantern", "Item_Wood")
local well, tank = colony.plan("Well", "Item_RockBrown"), colony.plan("WaterTank", "Item_RockBrown")
local chess = colony.plan("ChessTable", "Item_Wood")
local paved = colony.site(1, 1)
colony.plan("Floor_Stone", "Item_RockBrown", paved)
assert(map:CheckGridWalkAble(paved), "a planned floor blocks the way")
local grove = colony.area("Plant", 2, 1)
grove.PlantName = "TreeBamboo"
colony.await(1800, function()
  for _, building in ipairs{brazier, lantern, well, tank, chess} do
    if not colony.stands(building) then return "unbuilt: " .. building.def.Name end
  end
  if not brazier.AtRoom then return "no room" end
  if map.Terrain:GetTerrain(paved).IsFloor == 0 then return "no floor" end
  if tank.Bag:GetItemCount("Item_Water") == 0 then return "an empty tank" end
  local shoot = map.Things:GetThingAtGrid(grove.m_lisGrids[0], T.g_emThingType.Plant)
  if not shoot or shoot.def.Name ~= "TreeBamboo" then return "no bamboo" end
end)
local size = T.GridMgr.Inst.Size
local _, stuff = map.Terrain:GetTerrain(paved % size, paved // size, nil, 0)
assert(stuff == "Item_RockBrown", "a floor of " .. tostring(stuff))

colony.await(600, function() return T.World.Instance.DayHour > 2 and "no night" end)
assert(map:GetLight(lantern.Key + 1) > map:GetLight(lantern.Key + 20) + 20, "the lantern gives no light")
assert(map:GetTemperature(inside + 2) > map:GetGlobleTemperature() + 6, "the brazier doesn't warm the room")

colony.await(1800, function()
  for _, npc in ipairs(people) do
    if colony.job(npc) == "JobPlayWithBuilding" then return end
    npc.Needs:AddNeedValue(T.g_emNeedType.Fun, -3)
  end
  return "nobody plays go"
end, 5)

chess:AddCommand("Dismantle")
colony.await(900, function() return chess.IsValid and "the go table still stands" end)

-- Who asks to join is taken in.
assert(T.GameEventMgr.Instance:TriggerEvent(11101))
local seeker
for npc in colony.each(T.ThingMgr.Instance.NpcList) do
  if npc.IsValid and npc.Rank == T.g_emNpcRank.Joiner and npc:HasSpecialFlag(T.g_emNpcSpecailFlag.WaitHelping) then seeker = npc end
end
seeker:AddCommand("WalkerAccept")
colony.await(900, function() return #colony.people() < 4 and "nobody has joined" end)

-- Who is expelled goes.
T.SchoolMgr.Instance:KickNpc(seeker.ID)
colony.await(600, function() return seeker.IsValid and "the expelled stays" end)

-- Whoever takes the last water out of a tank leaves none there.
tank.Bag:DelAll()
local drinker, water = colony.people()[1], tank.Bag:AddItem("Item_Water", 10)
local had = drinker.Bag:GetItemCount("Item_Water")
drinker:PickItem(water:Split(10), false)
drinker:MoveItemInHand2Bag()
assert(tank.Bag:GetItemCount("Item_Water") == 0, "the water is in two places")
assert(drinker.Bag:GetItemCount("Item_Water") == had + 10)
