-- Where an order waits in vain, the player can read why.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local screen, selection = T.Wnd_GameMain.Instance.UIInfo, T.UILogicMgr.Instance.BasicMode

local function panelSays(thing, text)
  selection:ClearSelect()
  selection:SelectThing(thing)
  T.MapCamera.Instance:LookKey(thing.Key)
  game.frames(40)
  steps.look("panel")
  return player.find(function(e) return e.text and e.text:find(text, 1, true) end, screen.m_thinginfo)
end
local function expectInPanel(thing, text) assert(panelSays(thing, text), "nothing says " .. text) end

local function letAllDo(work, may)
  for _, npc in ipairs(colony.people()) do npc.JobEngine:ChangeBehaviourEnable(work, may) end
end

-- No material
local bed = colony.plan("Bed", "Item_LingWood")
game.run(20)
expectInPanel(bed, colony.def("Item_LingWood").ThingName)
assert(player.reaches(screen.m_ResNeed.m_n77:getChild("Item_LingWood")), "the main screen shows no shortage")

-- Material that nobody may touch
local function allowWood(may)
  for item in colony.each(colony.map().Things:GetTypeThing(T.g_emThingType.Item)) do
    if item.def.Name == "Item_Wood" then item:SetActable(may) end
  end
end
allowWood(false)
local wooden = colony.plan("Bed", "Item_Wood")
game.run(2)
expectInPanel(wooden, T.TFMgr.Get("禁用的和交易区里的不能取用"))
allowWood(true)
colony.built("Well", "Item_RockBrown")
wooden.Bag:AddBegItem("Item_Water", 500)
assert(panelSays(wooden, colony.def("Item_Water").ThingName))
assert(not panelSays(wooden, T.TFMgr.Get("禁用的和交易区里的不能取用")), "water from the well is said to be forbidden")
T.ThingMgr.Instance:RemoveThing(wooden)  -- at the end, somebody sleeps on the ground

-- A tree where one would stand to work
local bench = colony.built("Workbench", "Item_Wood")
for key in pairs(bench.m_mapWorkSpace) do
  local plant = colony.map().Things:GetThingAtGrid(key, T.g_emThingType.Plant)
  if plant then T.ThingMgr.Instance:RemoveThing(plant) end
  T.ThingMgr.Instance:AddPlantThing(key, "TreePine", colony.map())
end
game.run(5)
expectInPanel(bench, T.TFMgr.Get("[color=#FF0000]工作位被阻挡[/color]\n"):match("%](.-)%["))
local isCleared = T.TFMgr.Get("动工时会先清掉。\n"):match("^(.-)\n")
assert(not panelSays(bench, isCleared), "nobody clears the place before a bench that stands")

-- A tree on the building's own site
local doorway = T.ThingMgr.Instance:AddPlantThing(colony.map():GetWalkableAround(bench.Key, 6, true, 5), "TreePine", colony.map())
local door = T.ThingMgr.Instance:AddBuildingThing(doorway.Key, "Door", colony.map(), "Item_Wood")
expectInPanel(door, isCleared)
T.ThingMgr.Instance:RemoveThing(door)
T.ThingMgr.Instance:RemoveThing(doorway)

-- A crop says when it is ripe and what it gives, or what it suffers from
local around = colony.map():GetWalkableAround(colony.people()[1].Key, 5, true, 4)
colony.map().Terrain:SetTerrain(around, "Soil")
local cabbage = T.ThingMgr.Instance:AddPlantThing(around, "Cabbage", colony.map())
game.run(5)
local limit, inDays = cabbage.def.Plant.TempMax, T.TFMgr.Get("\n约{0}后成熟"):match("^\n(.-)%s*{")
expectInPanel(cabbage, inDays)
local plant = cabbage.def.Plant
local grows, ripens = plant.GrowDays, plant.HarvestDays
plant.GrowDays, plant.HarvestDays = 0.1, 0.1
expectInPanel(cabbage, T.TFMgr.Get("{0:N0}个钟头", {math.floor(0.2 * 24 / cabbage.GrowEfficiency + 0.5)}))
plant.GrowDays, plant.HarvestDays = grows, ripens
expectInPanel(cabbage, T.TFMgr.Get("每株收{0}×{1}"):gsub("{0}", colony.def("Item_Cabbage").ThingName):gsub("{1}", ""))
cabbage.def.Plant.TempMax = -1
game.run(5)
expectInPanel(cabbage, "[temperature]-1.0[")
assert(not panelSays(cabbage, inDays), "a crop that doesn't grow promises a harvest")
cabbage.def.Plant.TempMax = limit
T.ThingMgr.Instance:RemoveThing(cabbage)

-- Goods without a storage area, and a workshop that has all it needs but hands
colony.give("Item_Wood", 100)
local shop, Handwork = colony.built("Workbench", "Item_Wood"), T.g_emBehaviourWorkKind.Handwork
letAllDo(Handwork, false)
shop.ProduceMachine:AddTask(1)
game.run(2)
expectInPanel(shop, T.TFMgr.Get("眼下没有{0}：在“工作”里给谁勾上。"):gsub("{0}", T.GameDefine.GetWorkName(Handwork)))
letAllDo(Handwork, true)
local stray
for item in colony.each(colony.map().Things:GetTypeThing(T.g_emThingType.Item)) do
  if item.def.Name == "Item_Wood" and item:CheckCommandSingle("Carry") then stray = item break end
end
local noRoom = T.TFMgr.Get("储存区里没有它的地方。在“建造”的“区划”里可再划一块。")
expectInPanel(assert(stray, "no wood lies about"), noRoom)
T.AreaMgr.Instance:CreateArea("Storage", stray.Key, colony.map())
assert(stray.SpaceThing and stray:CheckCommandSingle("Carry") and not panelSays(stray, noRoom), "what is stored has no room")

-- Goods for a trade area that is full
local trade, fullTrade = colony.area("Trade", 1, 1), T.TFMgr.Get("交易区里没有它的地方。在“建造”的“区划”里可再划一块。")
colony.give("Item_Cloth", 1, trade.m_lisGrids[0])
stray:AddCommand("TradeCarry")
expectInPanel(stray, fullTrade)
colony.area("Trade", 1, 1)
assert(not panelSays(stray, fullTrade), "a larger trade area is said to be full")

-- A field without a crop
local function isTold() return colony.isTold(107) end
local field = T.AreaMgr.Instance:CreateArea("Plant", colony.map():GetWalkableAround(bench.Key, 6, true, 3), colony.map())
game.run(10)
assert(not isTold(), "whoever has just marked out a field is told to choose a crop")
colony.await(60, function() return not isTold() and "nobody is told that the field waits for a crop" end)
field.PlantName = "Wheat"
game.run(4)
assert(not isTold(), "the field is still said to have no crop")

-- Nobody does that work
letAllDo(T.g_emBehaviourWorkKind.Build, false)
game.run(1)
assert(T.NpcMgr.Instance:GetWorkTip():find(T.GameDefine.GetWorkName(T.g_emBehaviourWorkKind.Build), 1, true))
local works = screen.m_MainMenu:getChild("Works")
steps.look("works")
assert(works and works:getController("MsgIcon").selectedIndex == 1, "the button of work bears no mark")
colony.plan("Workbench", "Item_Wood")
game.run(40)
assert(colony.isTold(109), "nobody is told why nothing is built")
colony.people()[1].JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Build, true)
game.run(4)
assert(not colony.isTold(109), "it is still said that nobody builds")

-- Nobody makes what a workshop is to make
letAllDo(Handwork, false)
bench.ProduceMachine:AddTask(0, 1)
game.run(40)
assert(colony.isTold(109), "nobody is told why nothing is made")
colony.people()[1].JobEngine:ChangeBehaviourEnable(Handwork, true)

-- No bed
local sleeper = colony.people()[1]
colony.await(1200, function() return not sleeper.PropertyMgr.MoodData:CheckMood("Sleep6") and "the ground is as good as a bed" end)

-- A task without material holds up those behind it: they say what is lacking.
local queue, hemp = shop.ProduceMachine, colony.def("Item_Hemp").ThingName
while queue:GetTaskCount() > 0 do queue:RemoveTask(0, true) end
for item in colony.each(colony.map().Things:GetTypeThing(T.g_emThingType.Item)) do
  item:SetActable(false)
end
queue:AddTask("Item_SpellPaper")
queue:AddTask("Item_SysAxe")
game.run(2)
T.Wnd_BuildingProduce.Instance:ShowBuild(shop)
game.frames(25)
local window = T.Wnd_BuildingProduce.Instance.contentPane
local function says(text) return window.m_n25.text:find(text, 1, true) end
player.press(window.m_Plist:getChildAt(1))
steps.look("queue")
assert(says(hemp), "the axe doesn't say that the paper before it lacks hemp")
player.press(window.m_Up)
game.frames(2)
assert(queue:GetTask(0).thingDef.Name == "Item_SysAxe" and not says(hemp), "the axe still waits for hemp")
game.run(2)
local axe = queue:GetTask(0).thingDef.ThingName
assert(says(T.TFMgr.Get("{0}还缺{1}", {axe, ""})), "wood that nobody may touch is said to be there for the axe")
T.Wnd_BuildingProduce.Instance:Hide()
expectInPanel(shop, T.TFMgr.Get("禁用的和交易区里的不能取用"))
