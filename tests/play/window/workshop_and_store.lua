-- With the mouse: a workshop is told what to make and makes it; a storage area is told what not to take.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
colony.level(20)
local panel = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo
local function open(key, action)
  T.MapCamera.Instance:LookKey(key)
  game.frames(2)
  for _ = 1, 4 do  -- each click takes the next of what lies there
    player.clickCell(key)
    game.frames(25)
    local button = player.captioned(action, panel.m_cmdbnts)
    if button then return player.press(button) end
  end
  error("nothing there offers " .. action)
end

colony.give("Item_Wood", 100)
local shop = colony.plan("Workbench", "Item_Wood")
colony.await(600, function() return not colony.stands(shop) and "no workshop" end)
open(shop.Key, "生产")
local window, queue = T.Wnd_BuildingProduce.Instance.contentPane, shop.ProduceMachine
player.press(window.m_SelectList:getChildAt(0))
local needs = T.GameDefine.GetBeMadeTip(queue.m_lisProduceMenu[0].thingDef.Item.BeMade)
assert(#needs > 0 and window.m_n25.text:find(needs, 1, true), "the sheet doesn't say what the first product takes")
player.press(window.m_n31)
player.press(window.m_SelectList:getChildAt(1))
player.press(window.m_list:getChildAt(1))
player.press(window.m_n32)
local endless, once = queue:GetTask(0), queue:GetTask(1)
assert(endless.Loop == -1 and not endless.StuffDef, "the first task isn't endless, of any material")
assert(once.Loop == 1 and once.StuffDef.Name == "Item_Wood", "the second task isn't one of wood")
player.press(window.m_Plist:getChildAt(1))
player.press(window.m_Plist:getChildAt(1))  -- it stays chosen
player.press(window.m_Up)
assert(queue:GetTask(0) == once, "the task isn't moved up")
player.press(window.m_frame.m_n5)
game.frames(10)
player.press(panel.m_Producelist:getChildAt(1))
player.press(panel.m_n263)
assert(queue:GetTaskCount() == 1 and queue:GetTask(0) == once, "the panel doesn't remove the endless task")
local before = colony.count(once.thingDef.Name)
colony.await(600, function() return queue:GetTaskCount() > 0 and "nothing is made" end)
assert(colony.count(once.thingDef.Name) == before + 1, "not one is made")
game.frames(10)
assert(not panel.m_n263.showing, "the panel still offers a task that is done")

T.MainManager.Instance:Pause(false)  -- nobody sets out before the filter stands
local store = colony.area("Storage", 5, 5)
local function stored(name)
  local count = 0
  for item in colony.each(colony.map().Things:GetTypeThing(T.g_emThingType.Item)) do
    if item.def.Name == name and item.AtG and T.AreaMgr.Instance:CheckArea(item.Key, "Storage") == store then count = count + 1 end
  end
  return count
end
local function toggleWood()
  open(store.m_lisGrids[24], "仓库筛选")
  local filter = T.Wnd_StorageArea.Instance.contentPane
  player.press(filter.m_n25:getChild("Material").m_n17:getChild("Wood"))
  player.press(filter.m_frame.m_n5)
end
toggleWood()
T.MainManager.Instance:Play(0, false)
colony.await(600, function() return stored(once.thingDef.Name) == 0 and "nothing is hauled" end)
game.run(200)
assert(stored("Item_Wood") == 0, "wood is hauled in against the filter")
toggleWood()
colony.await(600, function() return stored("Item_Wood") == 0 and "wood stays outside" end)

-- What is chosen in a window is in each save, and the window stays open.
open(store.m_lisGrids[24], "仓库筛选")
player.press(T.Wnd_StorageArea.Instance.contentPane.m_n25:getChild("Material").m_n17:getChild("Wood"))
local key = store.m_lisGrids[24]
steps.autosave()
assert(T.Wnd_StorageArea.Instance.isShowing, "a save closes the window")
game.load(T.GameWatch.Instance.LoadFile)
assert(T.AreaMgr.Instance:CheckArea(key, "Storage").ExcludeItemLable:Contains(T.g_emItemLable.Wood), "the choice is lost")

-- A sabre takes eight ingots of one metal.
local forge = colony.built("Forge", nil, colony.site(3, 3))
local function canMakeSabre()
  local workshop = T.Wnd_BuildingProduce.Instance
  workshop:ShowBuild(forge)
  game.frames(2)
  return workshop.contentPane.m_SelectList:getChild("Item_Saber").m_n21.visible
end
colony.give("Item_IronBlock", 4)
colony.give("Item_CopperBlock", 4)
assert(not canMakeSabre(), "a sabre of two metals")
colony.give("Item_IronBlock", 4)
assert(canMakeSabre(), "eight ingots make no sabre")

-- Before it is forged its recipe tells what its card will, of any metal and of the chosen one.
local workshop = T.Wnd_BuildingProduce.Instance
local sabre = T.ThingMgr.Instance:AddItemThing(0, "Item_Saber", colony.map())  -- of no metal yet
local function expectInRecipe()
  sabre:SetQuality(0.5)
  local card = T.Wnd_TipPopPanel.GetInfoTxt(sabre, nil)
  for _, form in ipairs{"伤害强度：{0:N1}\n", "攻击速度：{0:N2}次/秒\n", "攻击距离：{0:N2}米\n"} do
    local line = card:match(player.beginning(form) .. "[%d.]+")
    assert(workshop.contentPane.m_n25.text:find(line, 1, true), "the recipe doesn't tell " .. line)
  end
end
game.frames(25)
player.press(workshop.contentPane.m_SelectList:getChild("Item_Saber"))
expectInRecipe()
player.press(workshop.contentPane.m_list:getChildAt(1))
sabre:InheritDataFromMade(workshop.ProduceList.Chosen.StuffDef, 8, 0, nil, 0)
expectInRecipe()

-- Whoever chooses a dish is told what it will do for people.
local stove = colony.built("Kitchen", nil, colony.site(3, 3))
local kitchen = T.Wnd_BuildingProduce.Instance
kitchen:ShowBuild(stove)
game.frames(25)
player.press(kitchen.contentPane.m_SelectList:getChild("Item_BoneBroth"))
local broth = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_BoneBroth").Item.Food
for _, given in ipairs{tostring(math.floor(broth.RealNutrition)), T.ModifierMgr.Instance:GetDef(broth.Modifier).DisplayName} do
  assert(kitchen.contentPane.m_n25.text:find(given, 1, true), "the recipe doesn't tell of " .. given)
end
