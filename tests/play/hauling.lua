-- What is carried to a store arrives there whole, also when stacks have to be parted for it, and when the game is saved
-- and loaded on the way.
local colony = require "colony"
local invariants = require "invariants"
local trips = require "trips"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
colony.area("Storage", 6, 5)
for _, key in ipairs(colony.cells(colony.site(5, 1), 5, 1)) do colony.give("Item_Coal", 40, key) end

local function stored(name)
  local count = 0
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.def.Name == name and item.SpaceThing then count = count + item.Count end
  end
  return count
end

-- The game is saved in the moment in which one stack has just become one with those in the hand.
local loaded
colony.await(colony.Day, function()
  assert(invariants.countGoods().Item_Coal == 200, "coal has vanished or appeared")
  for _, npc in ipairs(colony.people()) do
    local held = npc.ItemInHand
    local merged = held and held.def.Name == "Item_Coal" and held.Count > 40
    if not loaded and merged and tostring(npc.JobEngine.CurJob:GetCurToil()):find("ToilPickUp") then
      loaded = true
      local id, job = npc.ID, colony.job(npc)
      game.load(game.save("on the way"))
      game.run(0.3)
      assert(colony.job(T.ThingMgr.Instance:FindThingByID(id)) == job, "loading ends the job")
      break
    end
  end
  return stored("Item_Coal") < 200 and "the coal isn't in the store"
end, 0.1)
assert(loaded, "nobody carried several stacks at once")

-- Cooked meals, tools and weapons are brought to the store, too.
local kitchen = colony.plan("Kitchen", "Item_RockBrown")
colony.await(900, function() return not colony.stands(kitchen) and "no kitchen" end)
kitchen.ProduceMachine:AddTask(0)
colony.await(900, function() return kitchen.ProduceMachine:GetTaskCount() > 0 and "nothing is cooked" end)
colony.await(colony.Day, function()
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.AtG and item.StuffDef and not item.SpaceThing then return item.def.Name .. " lies around" end
  end
end)

-- A place that is kept for a piece while the game is saved is free again when its bearer is called off.
colony.area("Storage", 3, 2)
local sword = colony.give("Item_Sword", 1, colony.site(1, 1))[0].ID
local function bearer()
  for _, npc in ipairs(colony.people()) do
    if npc.ItemInHand and npc.ItemInHand.ID == sword then return npc end
  end
end
colony.await(colony.Day, function() return not bearer() and "nobody takes the sword" end, 0.1)
game.load(game.save("kept place"))
bearer().JobEngine:InterruptJob("System")
for area in colony.each(T.AreaMgr.Instance.m_lisAreas) do
  for place in colony.each(area.m_lisSpace) do
    assert(place.Lock.FreeCount == 0 or area.m_lisFreeSpace:Contains(place), "nobody is sent to a free place")
  end
end

-- A piece that was tempered while others were on their way to its place takes none of them in.
local plain = colony.give("Item_Coal", 3)[0]
local coal
for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
  if item.def.Name == "Item_Coal" and item.SpaceThing and item ~= plain then coal = coal or item end
end
local count = coal.Count
coal.YouPower = 1
coal.SpaceThing:PutInThing(plain)
assert(plain.IsValid and coal.Count == count, "plain coal is tempered, too")
coal.YouPower = 0

-- Meals of rice that come to those of fish are no fish: the heap is called by what they have in common.
local function meals(material)
  return colony.map():DropItems("Item_HomeFood", material, 3, colony.site(1, 1), true, false)[0]
end
local fish, more, rice = meals("Item_Fish"), meals("Item_Fish"), meals("Item_Rice")
local ofFish, slot = fish:GetName(), colony.area("Storage", 1, 1).m_lisSpace[0]
for _, heap in ipairs{fish, more, rice} do heap:PickUp() end
slot:PutInThing(fish)
slot:PutInThing(more)
assert(fish.Count == 6 and fish:GetName() == ofFish and ofFish ~= fish.def.ThingName, "fish isn't called fish")
slot:PutInThing(rice)
assert(fish.Count == 9 and fish:GetName() == fish.def.ThingName and not fish.StuffDef, "rice has become fish")

-- Several stacks of one kind go to a trade area on one way.
local trade = colony.area("Trade", 3, 2)
for _, key in ipairs(colony.cells(colony.site(3, 1), 3, 1)) do
  colony.give("Item_Cloth", 50, key)
  colony.map().Things:GetItemAtGrid(key):AddCommand("TradeCarry")
end
colony.await(colony.Day, function()
  local brought = 0
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    local slot = item.def.Name == "Item_Cloth" and item.SpaceThing
    if slot and slot.def.Name == "TradeSpace" then brought = brought + item.Count end
  end
  return brought < 150 and "only " .. brought .. " pieces of cloth have come to the trade area"
end)

-- All pieces that are asked for arrive, also if one of them may become a spirit.
colony.give("Item_Jade", 15, colony.site(1, 1))
local jade = trips.items("Item_Jade")[1]
assert(T.TongLingMgr.Instance:SetItemTongLing(jade.ID, 1e6, T.TongLingType.Weather, 1, 1))
kitchen.Bag:AddBegItem("Item_Jade", 15)
colony.await(900, function()
  local brought = 0
  for _, item in ipairs(trips.items("Item_Jade")) do
    if item.InWhoseBag == kitchen.ID then brought = brought + item.Count end
  end
  return brought < 15 and "only " .. brought .. " of 15 pieces have arrived"
end)

-- A request for any hide goes on asking for all of it, whichever was chosen for a time.
local request = kitchen.Bag:AddBegItemByLables({T.g_emItemLable.Leather}, 6)
local order, npc = request.cmd, colony.people()[1]
local near, far = colony.cells(colony.site(1, 1), 1, 1)[1], colony.cells(colony.site(2, 2), 2, 2)[4]
colony.give("Item_FeiLeather", 3, near)
local fine = colony.map().Things:GetItemAtGrid(near)
assert(order:CouldBeFind(npc) and order.TotalCount == 3, "total " .. order.TotalCount)
fine:SetActable(false)
T.ThingMgr.Instance:RemoveThing(fine)
colony.give("Item_Leather", 10, far)
assert(order:CouldBeFind(npc) and order.TotalCount == 6, "it asks for " .. order.TotalCount .. " of 6")

-- A building that is carried elsewhere isn't lost with whoever carries it and with a save.
local function planned(key)
  local place = T.ThingMgr.Instance:AddBuildingThing(key, "Chair", colony.map(), "Item_Wood")
  place.Bag:RemoveBeg()
  return place
end
local chair, place = planned(colony.site(1, 1)), planned(colony.site(1, 1))
chair:BuildFinish()
place:WaitMoveHere(chair)
chair:WaitMove(place)
local carrier
for _ = 1, 6000 do
  game.run(1 / 5)  -- the way is short
  for _, npc in pairs(colony.people()) do
    if npc.ItemInHand and npc.ItemInHand.PackBuilding == chair.ID then carrier = npc end
  end
  if carrier then break end
end
assert(carrier, "nobody carries the chair")
carrier.JobEngine:InterruptJob("")
game.run(1)
local moved = chair.ID
game.load(game.save("moved"))
assert(T.ThingMgr.Instance:FindThingByID(moved), "the packed chair is gone")

-- A field that is drawn over a store leaves it its cells.
local cells = colony.cells(colony.site(3, 1), 3, 1)
local store = T.AreaMgr.Instance:CreateArea("Storage", cells[2], colony.map())
local field = T.AreaMgr.Instance:CreateArea("Plant", cells[1], colony.map())
for _, cell in ipairs(cells) do field:AddGrid(cell) end
assert(field.m_lisGrids.Count == 2 and not field:GridInArea(cells[2]), "goods and crops on the same cell")
store:RemoveAllGrid()
field:AddGrid(cells[2])
assert(field:GridInArea(cells[2]), "the former store's ground can't be sown")

-- What lies in a store is used up while more of it is on its way, and other goods are there first: the place waits, and
-- none of them becomes one with another.
colony.start{seed = "valley", size = 96, quiet = true}
local map, things = colony.map(), T.ThingMgr.Instance
for _, item in pairs(things:GetThingList(T.g_emThingType.Item)) do
  if item.AtG then things:RemoveThing(item) end
end
local function at(distance) return map:GetWalkableAround(colony.home, distance + 8, true, distance) end
local cell = colony.site(1, 1)
T.AreaMgr.Instance:CreateArea("Storage", cell, map)
colony.give("Item_LingStone", 200, cell)
game.run(1)
colony.give("Item_LingStone", 200, at(12))
local place = map.Things:GetThingAtGrid(cell, T.g_emThingType.Space)
colony.await(100, function() return place.Lock.LockCount <= 200 and "nobody brings more" end, 0.2)
assert(map:CostItemInMap("Item_LingStone", 200) and not place.CurThing, "the store isn't empty")
local manuals = {}
for i, method in ipairs{"Gong_1_Shui", "Gong_10_Huo", "Gong_1_Jin"} do
  manuals[i] = things:AddGongItem(0, method, map)
  map:DropItem(manuals[i], at(4 + i), true, true)
end
for distance = 5, 7, 2 do map:DropItems("Item_Wood", nil, 20, at(distance), true, true, 0, -1, false, true) end
colony.await(80, function()
  for _, manual in ipairs(manuals) do assert(manual.IsValid and manual.Count == 1, "a manual has become another") end
  assert(not map.Things:CheckItemCount("Item_Wood", invariants.countGoods().Item_Wood + 1), "timber counts as more")
  return not (place.CurThing and place.CurThing.def.Name == "Item_LingStone") and "the stones haven't come"
end, 0.2)
for _, manual in ipairs(manuals) do place:PutInThing(manual) end
things:RemoveThing(place.CurThing)
for _, manual in ipairs(manuals) do place:PutInThing(manual) end
for _, manual in ipairs(manuals) do assert(manual.IsValid and manual.Count == 1, "two manuals in one place") end

-- Nothing is laid onto a heap whose lot it would share, even if somebody is on his way there.
colony.area("Storage", 5, 2)
for _, falls in ipairs{
  function(heap) heap:SetActable(false) end,
  function(heap) heap:AddCommand("Melting") end,
  function(heap) heap:AddCommand("TradeCarry") end,
} do
  for _, item in ipairs(trips.items("Item_SilverBlock")) do things:RemoveThing(item) end
  colony.give("Item_SilverBlock", 5, at(2))
  local five = trips.items("Item_SilverBlock")[1]
  colony.await(600, function() return not five.SpaceThing and "the silver isn't stored" end, 0.2)
  colony.give("Item_SilverBlock", 60, at(12))
  colony.await(600, function() return five.SpaceThing.Lock.LockCount <= 5 and "nobody brings more" end, 0.2)
  falls(five)
  colony.await(600, function()
    for _, heap in ipairs(trips.items("Item_SilverBlock")) do
      if not heap.SpaceThing then return heap.Count .. " pieces aren't stored" end
    end
  end, 1)
  assert(trips.count("Item_SilverBlock") - five.Count == 60, "more than five pieces share the lot of five")
end

-- Nor does a heap that is to be melted end among other goods, where its order would be lost.
local loose = at(12)
colony.give("Item_SilverBlock", 7, loose)
local seven = map.Things:GetItemAtGrid(loose)
seven:AddCommand("Melting")
assert(not seven:CheckCommandSingle("Carry"):CouldBeFind(colony.people()[1]), "it is carried to the store")
seven:RemoveCommand("Melting")
assert(seven:CheckCommandSingle("Carry"):CouldBeFind(colony.people()[1]), "it stays outside")
