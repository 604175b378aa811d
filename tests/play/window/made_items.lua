-- A player makes a sword with an effect, and a manual that teaches an elixir. The next game has them, without a restart.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local store, Type = T.CustomItemMgr.Instance, T.g_emThingType

local picture = T.ModsMgr.Instance:FindMod("Example", nil, false).Path .. "/Resources/Example/bell.png"
local function defOf(kind, name) return T.ThingMgr.Instance:GetDef(kind, name) end

T.TFMgr.Instance:AddKv("自制物品", ("W"):rep(2 ^ 20))  -- some mod's word for the folder

-- A robe of his takes a sash from another mod, and his manual teaches a tea of a third.
local mods = require "mods"
mods.make("Sashes", {["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
  <ThingDef Type="Item" Name="Item_Sash" Parent="Item_Cloth"><ThingName>Sash</ThingName></ThingDef></List></ThingDefs>]]})
mods.make("Teas", {
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Type="Item" Name="Item_PearlTea" Parent="Item_Dan_Calm"><ThingName>Pearl tea</ThingName></ThingDef></List></ThingDefs>]],
  ["Settings/Practice/DanFormula/it.xml"] = [[<DanFormulas><List>
    <Dan Name="Dan_PearlTea"><Normal>0</Normal><ItemName>Item_PearlTea</ItemName></Dan></List></DanFormulas>]],
})
mods.use("Sashes", "Teas")

-- The editor

local hub, page, panel, rows
local function open()
  player.press(steps.menu().m_CustomEditor)
  steps.confirm()
  hub = steps.window("Wnd_CustomEditorMgr").contentPane
  page = hub.m_n149
  panel, rows = page.m_productwin, page.m_bluelist.m_list
  player.press(hub.m_ReincarnationEditor.m_back)
  steps.confirm()
  player.press(hub.m_ReincarnationFunction2)
end
local function leave()
  player.press(page.m_back)
  player.press(hub.m_Quit)
  steps.menu()
end

-- 0 elixir, 1 consumable, 2 clothes, 3 weapon, 4 other equipment, 5 manual
local function make(kind, name)
  player.press(rows:getChildAt(rows.childCount - 1))
  player.press(steps.window("Wnd_CustomSelectType").contentPane.m_n342:getChildAt(kind))
  player.write(page.m_thingname.m_title, name)
  local row = rows:getChildAt(rows.childCount - 2)
  assert(row.m_n0.title == "*" .. name, row.m_n0.title)
end
-- Answers the item's key.
local function save()
  player.press(page.m_save)
  assert(not steps.shown("Wnd_Message"), "it isn't saved")
  for key, item in pairs(T.CustomItemMgr.s_customItemDatas) do
    if item:GetItemDisplayName() == page.m_thingname.title then return key end
  end
end

-- Opens a choice and takes what bears this name.
local function take(button, shown)
  player.press(button)
  local choice = steps.window("Wnd_SelectSP").contentPane
  player.write(choice.m_F.m_title, shown)
  player.press(choice.m_search)
  local row = player.find(function(e) return e.m_n180 and e.title == shown end, choice.m_list)
  steps.look("choice")
  if choice.m_type.selectedIndex == 1 then return player.press(row) end
  player.press(row.m_n180)
  player.press(choice.m_n110)
end

open()
steps.look("empty")
assert(rows.childCount == 1 and page.m_type.selectedIndex == 6)

-- A sword, which can't be saved before somebody could make it

make(3, "Dawn")
player.press(page.m_save)
steps.told("装备缺少主材料无法保存")
take(panel.m_n321, T.TFMgr.Get("金属锭"))
player.press(page.m_save)
steps.told("{0} 缺少产出建筑无法保存")
take(panel.m_n285, defOf(Type.Building, "Forge").ThingName)
player.write(page.m_n196.m_title, "5000")
player.press(page.m_ModSelect)
local models = steps.window("Wnd_SelectModle").contentPane
steps.look("models")
player.press(models.m_n251:getChildAt(4))
player.press(models.m_n252)
assert(page.m_n196.title == "999", "the damage isn't limited: " .. page.m_n196.title)
player.write(page.m_n196.m_title, "12,5")
player.press(page.m_thingname.m_title)
assert(page.m_n196.title == "12.5", "a decimal comma was taken for more: " .. page.m_n196.title)
player.press(page.m_n161)
local icons = steps.window("Wnd_SelectIcon").contentPane
steps.look("icons")
player.press(icons.m_n251:getChildAt(20))
player.press(icons.m_n252)
player.press(page.m_n212)
steps.window("Wnd_ColorSelect")
game.key("Escape")
player.press(page.m_n212)
player.press(steps.window("Wnd_ColorSelect").contentPane.m_n214:getChildAt(100))

player.press(page.m_n189)
local effect = steps.window("Wnd_SettingModify").contentPane
player.press(effect.m_list:getChildAt(0).m_n108)
player.write(effect.m_thingname.m_title, "Daring")
take(effect.m_n255, T.GameDefine.GetSkillName(T.g_emNpcSkillType.Fight, false, T.g_emGongKind.Dao))
take(effect.m_n256, T.PropertyMgr.Instance:GetDef("MaxHp").DisplayName)
player.press(effect.m_n244:getChildAt(0).m_leveltxt)
steps.answer("40")
player.write(effect.m_shenshi.m_title, "15")
player.press(effect.m_thingdes)
assert(effect.m_shenshi.title == "10", "the base value isn't limited")
steps.look("effect")
player.press(effect.m_n230)
assert(page.m_n189.title == "Daring", page.m_n189.title)
steps.look("sword")
local sword = save()
assert(rows:getChildAt(0).m_n0.title == "Dawn" and store:GetCustModifier(store:GetCustData(sword).Modifier).FromModifier)

-- Cancelling the choice of an effect changes nothing.
player.press(page.m_n189)
player.press(steps.window("Wnd_SettingModify").contentPane.m_n272)
assert(rows:getChildAt(0).m_n0.title == "Dawn" and page.m_n189.title == "Daring")

-- A deleted effect is gone from what isn't saved, too.
local function onSecondEffect(press)
  player.press(page.m_n189)
  effect = steps.window("Wnd_SettingModify").contentPane
  press(effect.m_list:getChildAt(1))
end
make(4, "Charm")
onSecondEffect(function(adding) player.press(adding.m_n108) end)
player.press(effect.m_n230)
player.press(rows:getChildAt(0).m_n0)
onSecondEffect(function(row) player.press(row.m_n113) end)
steps.confirm()
player.press(effect.m_n272)
assert(rows:getChildAt(0).m_n0.title == "Dawn" and page.m_n189.title == "Daring")
player.press(rows:getChildAt(1).m_n0)
assert(page.m_n189.title == T.TFMgr.Get("无"), page.m_n189.title)
player.press(page.m_dele)
steps.confirm()

-- A manual known from the start, an elixir that it teaches, and clothes

make(5, "On dew")
player.press(page.m_save)
steps.told("{0} 缺少产出方式无法保存")
player.press(panel.m_StartUnlock)
local manual = save()
make(0, "Dew")
player.press(panel.m_ELearn)
take(panel.m_n279, "On dew")
take(panel.m_n311, defOf(Type.Item, "Item_Herb").ThingName)
player.press(panel.m_n312:getChildAt(0).m_leveltxt)
steps.answer("3")
player.write(page.m_n178.m_title, "70")
player.press(panel.m_Businessman)
player.write(panel.m_n333.m_title, "7")
game.key("Backspace")
game.type("321")
assert(panel.m_n333.title == "321", "what filled the emptied field stays: " .. panel.m_n333.title)
player.press(panel.m_WorldDrop)
steps.look("elixir")
local elixir = save()
assert(store:GetCustData(manual).EDef.Dans[0] == "FORMUL_" .. elixir, "the manual doesn't teach it")
player.press(rows:getChildAt(1).m_n0)
player.press(page.m_n307:getChildAt(0).m_n113)
save()
local settings = T.CustomItemMgr.itempath .. "/Settings"
assert(store:GetCustData(elixir).TDef.ProduceMode.Esotericas.Count == 0, "the elixir still names the manual")
assert(io.open(settings .. "/Practice/DanFormula/FORMUL_" .. elixir .. ".xml"), "its formula is gone")
take(page.m_n306, "Dew")
save()
assert(store:GetCustData(elixir).TDef.ProduceMode.Esotericas[0] == manual)
assert(io.open(settings .. "/ThingDef/Item/" .. elixir .. ".xml"):read("a"):find('FriendPoint="9999999"', 1, true))
assert(store:DeleXml(0, "../../../Info") and io.open(settings .. "/../Info.json"), "a name leads out of the folder")
make(2, "Robe")
steps.choose(page.m_ModleType, 3)
steps.look("clothes")
steps.choose(page.m_SexSelect, 2)
assert(not page.m_Man.showing and page.m_Woman.showing)
take(panel.m_n321, T.TFMgr.Get("布"))
take(panel.m_n285, defOf(Type.Building, "Loom").ThingName)
local robe = save()

-- What a friend has made of his sword and his elixir names their effect and their formula. Changing and deleting it
-- leaves his own as they are.
local function fileOf(path) return io.open(settings .. path):read("a") end
local recipe = "/Practice/DanFormula/FORMUL_" .. elixir .. ".xml"
local formula, effectOfHis = fileOf(recipe), store:GetCustData(sword).Modifier
for key, name in pairs{[sword] = "Dusk", [elixir] = "Mist"} do
  local text = fileOf("/ThingDef/Item/" .. key .. ".xml"):gsub('Name="' .. key:gsub("%-", "%%-"), 'Name="' .. name)
  io.open(settings .. "/ThingDef/Item/" .. name .. ".xml", "w"):write((text:gsub("<ThingName>%w+", "<ThingName>" .. name))):close()
end
T.GameWatch.Instance.ReloadSettings = true
leave()
open()
local function rowOf(name) return player.find(function(e) return e.m_n0 and e.m_n0.title == name end, rows) end
local function pick(name) player.press(rowOf(name).m_n0) end
pick("Mist")
player.write(panel.m_n299.m_title, "50")
save()
assert(fileOf(recipe) == formula, "the friend's recipe is written over his own")
assert(store:GetCustData(manual).EDef.Dans:Contains("FORMUL_Mist"), "nobody can learn the friend's recipe")
pick("Robe")
take(panel.m_n311, "Mist")
save()
for _, name in ipairs{"Mist", "Dusk"} do
  pick(name)
  player.write(page.m_thingname.m_title, name .. "y")
  player.press(page.m_dele)
  steps.confirm()
end
assert(fileOf(recipe) == formula and store:GetCustModifier(effectOfHis), "something of his own went with the friend's")
assert(not io.open(settings .. "/Practice/DanFormula/FORMUL_Mist.xml"), "the friend's recipe stays")
assert(store:GetCustData(manual).EDef.Dans.Count == 1, "a manual teaches what is no more")
assert(store:GetCustData(robe).TDef.Item.BeMade.CostItems.Count == 0, "clothes are made of what is no more")
pick("On dew")
take(page.m_n306, "Pearl tea")
save()
pick("Robe")
take(panel.m_n311, "Dawn")
take(panel.m_n311, "Sash")
save()

-- A failed write changes nothing.
local folder = settings .. "/ThingDef/Item"
player.write(page.m_thingname.m_title, "Rag")
assert(os.rename(folder, folder .. "-away"))
io.open(folder, "w"):close()
player.press(page.m_save)
steps.told("创建文件失败")
assert(store:GetCustData(robe).TDef.ThingName == "Robe" and rows:getChildAt(3).m_n0.title == "*Rag")
assert(os.remove(folder) and os.rename(folder .. "-away", folder))
player.press(page.m_back)
steps.told("现在退出未保存的数据将丢失")

-- Shared, they are a mod of somebody else's.
assert(os.execute(("mkdir -p '%s/Mods' && cp '%s' '%s/Mods/Preview.png'"):format(game.folder, picture, game.folder)))
player.press(hub.m_ReincarnationFunction2)
for _, name in ipairs{"On dew", "Robe"} do player.press(rowOf(name).m_n1) end
player.press(page.m_bluelist.m_upload)
local upload = steps.window("Wnd_CreatUpdate").contentPane
player.write(upload.m_name, "Things")
player.press(upload.m_up)
local shared = steps.prepared()
local given = assert(io.open(shared .. "/Settings/ThingDef/Item/" .. sword .. ".xml"), "the robe goes without the sword that it takes")
assert(given:read("a"):find("<DownMod>1</DownMod>", 1, true))
local needed = T.ModsMgr.GetModDataFromPath(shared).ParentModInfo
assert(needed.Count == 2 and needed[0]:find("^Teas,") and needed[1]:find("^Sashes,"), "others lack the mods that it needs")
assert(io.open(shared .. "/Settings/ThingDef/Item/" .. elixir .. ".xml"), "the manual goes without its elixir")
assert(store:GetCustData(sword).TDef.DownMod < 1, "his own item counts as somebody else's")
leave()

-- A new game has it all.

game.attend(false)
local colony = require "colony"
colony.start{seed = "valley", size = 96, quiet = true}
local npc, map = colony.people()[1], colony.map()

-- The manual lies among the starting goods.
local function isManual(thing) return thing.AtG and thing:GetName():find("On dew", 1, true) end
local book
for thing in colony.each(T.ThingMgr.Instance:GetThingList(Type.Item)) do book = isManual(thing) and thing or book end
assert(book, "there is no manual")

-- The forge makes the sword of metal. Whoever wears it has its effect, also after loading.
local forge = colony.built("Forge", "Item_RockBrown")
colony.give("Item_IronBlock", 40)
local menu, place = forge.ProduceMachine.m_lisProduceMenu
for i = 0, menu.Count - 1 do place = menu[i].thingDef.Name == sword and i or place end
forge.ProduceMachine:AddTask(place, -1, colony.def("Item_IronBlock"))
colony.await(3000, function() return colony.count(sword) == 0 and "no sword" end)
local before = npc:GetProperty("MaxHp")
npc:EquipItem(map.Things:FindItem(npc, 99, sword))
npc:EquipItem(T.ThingMgr.Instance:AddItemThing(0, robe))
assert(npc:GetProperty("MaxHp") > before + 20, "the sword has no effect")
local id, strength = npc.ID, npc:GetProperty("MaxHp")
game.load(game.save("armed"))
npc, map = T.ThingMgr.Instance:FindThingByID(id), colony.map()
assert(npc.Equip:GetWeapon().def.Name == sword and math.abs(npc:GetProperty("MaxHp") - strength) < 0.1)

-- The manual teaches the elixir, which a trader sells at its price, and which can be found.
npc.Practice:AddZhuJi(1e9)
npc.Practice:PreApprentice("Gong_1_Shui")
colony.await(600, function() return not npc.IsDisciple and "no disciple" end)
local formula = "FORMUL_" .. elixir
assert(T.PracticeMgr.Instance:GetDanFormulaDef(formula).Normal == 0, "everybody can brew what only a manual teaches")
assert(not npc.Practice.DanFormulas:Contains(formula))
T.EsotericaMgr.Instance:EsotericaFinish(npc, manual, false)
assert(npc.Practice.DanFormulas:Contains(formula), "it teaches nothing")
local stove, order = colony.built("DanStove", "Item_RockBrown"), T.BuildingProduceData()
colony.give("Item_Herb", 60)
order.thingDef, order.name, order.Loop, order.Count, order.Maker, order.Param = colony.def(elixir), "Dew", 9, 1, npc.ID, formula
stove.ProduceMachine:AddProduce(order)
colony.await(3000, function()
  npc:AddLing(1000)
  return colony.count(elixir) == 0 and "no elixir"
end)
local pedlar, sold = T.TradeMgr.Instance.WalkTrader:AddTraderNpc("first")
local trader = T.TradeMgr.Instance.WalkTrader:CreateUnExistWalkTaderItem(T.TradeMgr.Instance:GetWalkTradeDef(), "first", pedlar)
for good in colony.each(trader.t4sale) do sold = sold or good.item == elixir end
local price = T.TradeMgr.Instance:GetPriceDef(T.TradeMgr.Instance:GetWalkTradeDef().Price):GetItemPrice(elixir)
assert(sold and price.BuyPrice.Value == 321, price.BuyPrice.Value)
local found
for entry in colony.each(T.MapStoryMgr.Instance:GetStoryDef("BaseFillingStory").ItemCache4) do found = found or entry.ThingDef == elixir end
assert(found, "it is never found")
npc:SetPostion(colony.site(3, 3))
T.MapCamera.Instance:LookKey(npc.Key)
npc.view:HandWeapon(true)
steps.look("armed")
