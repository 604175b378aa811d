-- Every workshop is built, and everything that workshops offer is made.
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local things, map = T.ThingMgr.Instance, T.World.Instance.map
local home = map.Things:GetPlayerActiveNpcs()[0].Key

local function give(name, count) map:DropItems(name, nil, count, home) end
map.Spread.FalseFire = true  -- or a fire takes the workshops in one game of a hundred
give("Item_HomeFood", 60)
give("Item_Water", 100)

-- Its materials, and the one that it is to be made of.
local function giveMaterials(made)
  if made.CostItems then
    for i = 0, made.CostItems.Count - 1 do give(made.CostItems[i].name, 3 * made.CostItems[i].count) end  -- some get eaten
  end
  local kinds = made.StuffCategories
  if not kinds or kinds.Count == 0 then return end
  local stuff = things:RandomStuffItemDefname(kinds[0].name, 0, 12)
  give(stuff, 30)
  return stuff
end

local function wait(what, seconds, left)
  for _ = 1, seconds / 20 do
    if not left() then return end
    game.run(20)
  end
  error(what .. ": " .. left())
end

local shops = {}  -- in order: pairs() would go through names in another one each time, and the game with it
for _, name in ipairs{"Kitchen", "Workbench", "StoneCutter", "MaterialWorkPlace", "Loom", "Forge", "DrugBench"} do
  local stuff = giveMaterials(things:GetDef(T.g_emThingType.Building, name).Building.BeMade)
  table.insert(shops, things:AddBuildingThing(map:GetWalkableAround(home, 24, true, 6), name, map, stuff))
end
wait("unbuilt", 1200, function()
  for _, shop in ipairs(shops) do
    if shop.BuildingState ~= T.g_emBuildingState.Working then return shop.def.Name end
  end
end)

for _, shop in ipairs(shops) do
  local queue = shop.ProduceMachine
  for i = 0, queue.m_lisProduceMenu.Count - 1 do
    local stuff = giveMaterials(queue.m_lisProduceMenu[i].thingDef.Item.BeMade)
    queue:AddTask(i, -1, stuff and things:GetDef(T.g_emThingType.Item, stuff))
  end
end
wait("not made", 3000, function()
  for _, shop in ipairs(shops) do
    if shop.ProduceMachine:GetTaskCount() > 0 then return shop.ProduceMachine:GetTask(0).thingDef.Name end
  end
end)
