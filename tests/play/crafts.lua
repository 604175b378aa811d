-- Every workshop is built, and everything that workshops offer is made.
local colony = require "colony"
colony.start{seed = "valley", size = 96}
local T = CS.Tolvaran
local things = T.ThingMgr.Instance

colony.map().Spread.FalseFire = true  -- a spoilt meal sets the stove on fire
T.GameMain.Instance.NoEvent = true
colony.give("Item_HomeFood", 60)
colony.give("Item_Water", 100)

-- Brings the materials of an item, and the kind of stuff that it is to be made of.
local function giveMaterials(made)
  for cost in colony.each(made.CostItems) do colony.give(cost.name, 3 * cost.count) end  -- some get eaten
  local kinds = made.StuffCategories
  if not kinds or kinds.Count == 0 then return end
  local stuff = things:RandomStuffItemDefname(kinds[0].name, 0, 12)
  colony.give(stuff, 30)
  return stuff
end

local shops = {}  -- in order: pairs() would go through names in another one each time, and the game with it
for _, name in ipairs{"Kitchen", "Workbench", "StoneCutter", "MaterialWorkPlace", "Loom", "Forge", "DrugBench"} do
  table.insert(shops, colony.plan(name, giveMaterials(things:GetDef(T.g_emThingType.Building, name).Building.BeMade)))
end
colony.await(1200, function()
  for _, shop in ipairs(shops) do
    if not colony.stands(shop) then return "unbuilt: " .. shop.def.Name end
  end
end)

local longest = 0  -- of the lists
for _, shop in ipairs(shops) do
  local queue = shop.ProduceMachine
  longest = math.max(longest, queue.m_lisProduceMenu.Count)
  for i = 0, queue.m_lisProduceMenu.Count - 1 do
    local stuff = giveMaterials(queue.m_lisProduceMenu[i].thingDef.Item.BeMade)
    queue:AddTask(i, -1, stuff and colony.def(stuff))
  end
end
colony.await(300 * longest, function()
  for _, shop in ipairs(shops) do
    local task = shop.ProduceMachine:GetTaskCount() > 0 and shop.ProduceMachine:GetTask(0)
    if task then  -- fruit rots, and other workshops take what they need
      for cost in colony.each(task.thingDef.Item.BeMade.CostItems) do
        if colony.count(cost.name) < cost.count then colony.give(cost.name, cost.count) end
      end
      if task.StuffDef and colony.count(task.StuffDef.Name) < 30 then colony.give(task.StuffDef.Name, 30) end
      return "not made: " .. task.thingDef.Name
    end
  end
end)

local kitchen = shops[1]
local queue = kitchen.ProduceMachine
local planned = queue:GetTaskCount()
assert(not pcall(queue.AddProduce, queue, T.BuildingProduceData()) and queue:GetTaskCount() == planned, "nothing is to be made")

-- What is both the main material and asked for by name is needed twice.
for i = 0, queue.m_lisProduceMenu.Count - 1 do
  if queue.m_lisProduceMenu[i].thingDef.Name == "Item_DelicacyFood" then queue:AddTask(i, 1, colony.def("Item_Mushroom")) end
end
local feast, mushrooms = queue:GetTask(0), {}
for _, one in ipairs{{"Item_Mushroom", 3}, {"Item_Mushroom", 2}, {"Item_Meat", 3}, {"Item_Wine", 1}} do
  local item = things:AddItemThing(0, one[1], nil, one[2])
  item.TaskFlag = feast.ID
  kitchen.Bag.m_lisItems:Add(item)
  if one[1] == "Item_Mushroom" then table.insert(mushrooms, item) end
end
for _ = 1, 2 do queue:Step(0) end
assert(feast.makecmd and mushrooms[1].FreeCount + mushrooms[2].FreeCount == 0, "the feast lacks mushrooms")
queue:RemoveTask(0, true)

-- A script that changes a task is refused what no workshop makes, and keeps nobody from taking the task out.
queue:AddTask(0)
game.lua(("T = CS.Tolvaran task = T.ThingMgr.Instance:FindThingByID(%d).ProduceMachine:GetTask(0)"):format(kitchen.ID))
for name, kind in pairs{Forge = "Building", Item_Mushroom = "Item"} do
  local def = ("T.ThingMgr.Instance:GetDef(T.g_emThingType.%s, '%s')"):format(kind, name)
  local done, why = pcall(game.lua, "task.thingDef = " .. def)
  assert(not done and why:find("no workshop makes " .. name, 1, true), tostring(why))
end
game.lua "task.thingDef, task.makecmd = task.thingDef, T.ExParam.Create('x')"
queue:RemoveTask(0, true)
assert(queue:GetTaskCount() == 0, "the task stays for good")

-- A workshop for disciples only: nobody here is one.
kitchen.Permission = T.g_emBuildingPermission.Disciple
kitchen.ProduceMachine:AddTask(0, 1)
giveMaterials(kitchen.ProduceMachine.m_lisProduceMenu[0].thingDef.Item.BeMade)
game.run(300)
assert(kitchen.ProduceMachine:GetTaskCount() == 1, "made by somebody who may not")
kitchen.Permission = T.g_emBuildingPermission.All
colony.await(900, function() return kitchen.ProduceMachine:GetTaskCount() > 0 and "still not made" end)

-- What was made for the head is worn there.
local people = colony.people()
for i, name in ipairs{"Item_StrawHat", "Item_DaoCrown"} do
  local hat = colony.map().Things:FindItem(people[i], 999, name)
  people[i]:AddCommand("EquipItem", {hat})
  colony.await(600, function() return people[i]:GetEquip(T.g_emEquipType.Hat) ~= hat and name .. " isn't worn" end)
end
