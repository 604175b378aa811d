-- A mod that changes prices goes off or is updated while materials are on their way. What was planned is built, and what
-- workshops have begun to collect for is made, of what was asked for then.
local colony, mods = require "colony", require "mods"
local T = CS.Tolvaran

local function item(name, costs)
  return ([[<ThingDef Name="%s" Parent="%s" Type="Item"><Item><BeMade><CostItems>%s</CostItems></BeMade></Item></ThingDef>]])
    :format(name, name, costs)
end
local function building(name, stuff, costs)
  return ([[<ThingDef Name="%s" Parent="%s" Type="Building"><Building><BeMade><CostStuffCount>%d</CostStuffCount>
    <CostItems>%s</CostItems></BeMade></Building></ThingDef>]]):format(name, name, stuff, costs or "")
end
local function prices(factor)
  mods.make("Prices", {["Settings/ThingDef/it.xml"] = "<ThingDefs><List>" .. table.concat{
    '<ThingDef Name="Item_Nail" Parent="Item_Cloth" Type="Item"/>',
    building("Bed", factor), building("Chair", 0), building("Bench", 2, '<Item name="Item_Nail" count="3"/>'),
    item("Item_BlueCloth", ('<Item name="Item_Cloth" count="%d"/><Item name="Item_Indigo" count="%d"/>'):format(factor, factor)),
    item("Item_RedCloth", '<Item name="Item_Cloth" count="1"/><Item name="Item_Nail" count="1"/>'),
  } .. "</List></ThingDefs>"})
end

-- What lies in store comes later.
local function bring(to, name)
  for request in colony.each(to.Bag.m_lisGetingList) do
    if request.name == name then
      return to.Bag:AddItem(T.ThingMgr.Instance:AddItemThing(0, name, colony.map(), request.count), request)
    end
  end
end

for _, factor in ipairs{1, 30} do
  prices(factor)
  mods.use "Prices"
  colony.start{seed = "valley", size = 96, quiet = true}
  local planned, vats = {}, {}
  for _, name in ipairs{"Bed", "Chair", "Bench"} do
    local plan = colony.plan(name, "Item_Wood")
    bring(plan, "Item_Wood")
    planned[name] = plan.ID
  end
  for _, name in ipairs{"Item_BlueCloth", "Item_RedCloth"} do
    local vat = colony.built("DyeVat", "Item_Wood")
    vat.ProduceMachine:AddTask(name)
    bring(vat, "Item_Cloth")
    vats[name] = vat.ID
  end

  local evening = game.save("planned")
  mods.use()
  game.errors()
  game.load(evening)
  for _, name in ipairs{"Item_Indigo", "Item_Safflower", "Item_Cloth"} do colony.give(name, 40) end
  colony.await(1800, function()
    for name, id in pairs(planned) do
      if not colony.stands(colony.thing(id)) then return name .. " isn't built" end
    end
    for name, id in pairs(vats) do
      if colony.thing(id).ProduceMachine:GetTaskCount() > 0 then return name .. " isn't made" end
    end
  end)
  for name, id in pairs(vats) do
    local bag = colony.thing(id).Bag
    assert(colony.count(name) > 0, "no " .. name)
    assert(bag.m_lisItems.Count + bag.m_lisGetingList.Count == 0, "the vat keeps, or asks for, what it needs no more")
  end
  assert(not game.errors():find("JobBuild", 1, true), "builders go there in vain")
end
