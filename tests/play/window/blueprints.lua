-- A room is kept as a blueprint, placed, turned and built again; labels, renaming and deleting; what is refused.
local player, steps = require "player", require "steps"
local colony, mods = require "colony", require "mods"
mods.make("Jade", {["Settings/TerrainDef/it.xml"] = [[<TerrainDefs><List>
  <TerrainDef Name="JadeFloor" Parent="Floor_Wood"></TerrainDef></List></TerrainDefs>]],
["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
  <ThingDef Name="Bed" Parent="Bed" Type="Building"><MaxHitPoints>400</MaxHitPoints></ThingDef></List></ThingDefs>]]})
mods.use("Jade")
colony.start{seed = "valley", size = 96, quiet = true}
game.run(20) -- past the opening
game.attend()
local T = CS.Tolvaran
local store, Type = T.BlueprintMgr, T.g_emThingType
local Bedroom, Hall = 101, 108
local screen, menu, mode

local function cell(corner, x, y) return corner + x + y * colony.size end
local function building(key) return colony.map().Things:GetThingAtGrid(key, Type.Building) end
local function entry(id) return menu.m_List:getChild(tostring(id)) end
local function says(text, chinese) return text:find(player.beginning(chinese), 1, true) end
local function openMenu(label)
  screen = T.Wnd_GameMain.Instance.UIInfo
  menu, mode = screen.m_MainList, T.UILogicMgr.Instance:GetModeBase(T.g_emUILogicMode.Blueprint)
  if not menu.showing then player.press(screen.m_MainMenu:getChild("Building")) end
  player.press(player.captioned("蓝图", menu.m_ListType))
  player.press(player.captioned(label, menu.m_ListLable))
end
local function look(key) -- so that the menu doesn't cover it
  T.MapCamera.Instance:ForceSetOSize(13)
  T.MapCamera.Instance:LookKey(cell(key, 0, -3))
  game.frames(3)
end
local function clearSite()
  local corner = colony.site(7, 7)
  for _, key in ipairs(colony.cells(corner, 7, 7)) do
    local plant = colony.map().Things:GetThingAtGrid(key, Type.Plant)
    if plant then T.ThingMgr.Instance:RemoveThing(plant) end
  end
  return cell(corner, 1, 1)
end

T.SchoolMgr.Instance.UnLockLevel = 99 -- a grown sect, of which there are no news
for _, shipped in pairs(store.blueprintdatadic) do
  assert(shipped:isWhole() and io.open(shipped:GetTexPath(false)), shipped.displayname .. " isn't whole")
  assert((shipped:CheckBuildUnLock() ~= nil) == (shipped.id == Hall), shipped.displayname .. " is locked, or isn't")
  for _, part in pairs(shipped.blueprintBuildDatas) do
    local named, material = part.stuffname or "", part:material()
    assert((material and material.Name or "") == named, part.name .. " isn't made of " .. named)
  end
end
local floor = store.GetBlueprintData(Bedroom).blueprintBuildDatas[0]
local wood = floor.stuffname
floor.stuffname = "Item_Esoterica"
assert(floor:material().Name == wood, "a stranger's blueprint lays the player's books as a floor")
floor.stuffname = wood
local covered = T.BlueprintBuildData()  -- by that floor, in the same cell
covered.x, covered.y, covered.name, covered.stuffname = floor.x, floor.y, floor.name, "Item_Bamboo"
store.GetBlueprintData(Bedroom).blueprintBuildDatas:Insert(0, covered)

-- The room to be copied stands at once.
local first, second = clearSite(), clearSite()
T.GameMain.Instance.QuickBuild = true
openMenu("官方蓝图")
look(cell(first, 2, 2))
player.press(entry(Bedroom).m_n103)
player.clickCell(cell(first, 2, 2))
player.confirmOnMap()
assert(not colony.map().Things:GetVirtualBuildings(cell(first, 2, 2)), "the plan of a laid floor stays")
local laid = colony.map().Terrain:GetTerrainDataUnit(cell(first, floor.x, floor.y))
assert(laid.Stuff == wood, "the floor below is laid: " .. laid.Stuff)
local shelf = T.ThingMgr.Instance:AddBuildingThing(cell(first, 3, 2), "Building_ItemShelf", nil, "Item_Wood")
shelf.Bag:AddItem("Item_Wood", 1)
T.GameMain.Instance.QuickBuild = false

openMenu("我的蓝图")
player.press(entry("MyBlueprintCreat").m_n103)
player.dragCells(first, cell(first, 4, 4))
player.confirmOnMap()
local dialog = steps.window("Wnd_BlueprintCreat").contentPane
player.waitUntil("the photo", function() return dialog.m_ok.enabled end)
assert(dialog.m_des.title:find(T.TFMgr.Get("屋顶") .. " x 16"), dialog.m_des.title)
player.press(dialog.m_ok)
assert(says(steps.window("Wnd_Message").UIInfo.m_text.text, "请输入蓝图名称"))
steps.confirm()
player.write(dialog.m_title, "Hut")
steps.look("dialog")
shelf.RoofDef, shelf.RoofStuff = "what a mod has hidden there", "Item_Wood"
player.press(dialog.m_ok)
local id = tonumber(menu.m_List:getChildAt(1).name)
for _, part in pairs(store.GetBlueprintData(id).blueprintBuildDatas) do assert(not part.name:find "hidden", part.name) end
assert(store.GetBlueprintData(id).displayname == "Hut")
assert(building(cell(first, 1, 3)).FromMod:find "Jade" and not store.GetBlueprintData(id):CheckMod(), "a stronger bed is no longer the game's")
player.hover(entry(id).m_n103)
game.frames(40)
steps.look("entry")

-- Moved by click, arrow, handle and drag; turned; refused over what stands and beyond the map's edge.
player.press(entry(id).m_n103)
player.clickCell(cell(first, 3, 2))
game.frames(1)
steps.look("refused")
assert(not screen.m_n157.visible, "it can be confirmed over the old room")
mode:SetBuildKey(cell(0, colony.size - 1, 40))
assert(not mode.ischeckenble, "it fits beyond the edge")
look(cell(second, 2, 2))
player.clickCell(cell(second, 1, 2))
game.frames(1)
assert(says(screen.m_HeadMsg.m_note.text, "点别处只是挪动，圆箭头可以转向，按“确定”才会建"), "a click counts as planned")
player.press(screen.m_n152)
assert(mode.buildkey == second, "the arrow doesn't move it")
local x, y = player.placeOf(screen.m_n228)
local step = player.placeOfCell(second + 1) - player.placeOfCell(second)
player.drag(x, y, x + 2 * step, y)
game.frames(1)
assert(mode.buildkey == second + 2, "the handle doesn't move it")
player.dragCells(cell(second, 4, 2), cell(second, 2, 2))
assert(mode.buildkey == second, "dragging doesn't move it")
player.press(screen.m_n160)
steps.look("turned")
player.confirmOnMap()
assert(building(cell(second, 0, 2)).def.Name == "Door", "the door isn't planned in the west")
local bed = building(cell(second, 3, 3))
assert(bed.def.Name == "Bed" and building(cell(second, 2, 3)) == bed, "the bed hasn't turned with the room")
game.frames(1)
assert(not screen.m_n157.visible, "it can be planned twice")
assert(says(screen.m_HeadMsg.text, "已规划好。这里放不下第二份："), "it seems to be refused")
local left = T.TFMgr.Get("还剩{0}可用", {""})
player.waitUntil("what this plan leaves", function() return menu.m_title.text:find(left, 1, true) end)
steps.look("planned")
T.Wnd_GameMain.Instance:CloseBuild()

game.attend(false)  -- nothing asks meanwhile
colony.give("Item_Wood", 250)
game.run(60)
local wood = colony.count("Item_Wood")
game.load(game.save("half built"))
assert(building(cell(first, 3, 2)).Bag.m_lisItems[0].Key == cell(first, 3, 2), "the shelf's wood is off the map")
assert(colony.count("Item_Wood") == wood, "loading changes the stock")
colony.await(2400, function()
  for _, key in ipairs(colony.cells(second, 5, 5)) do
    local part = building(key)
    if part and not colony.stands(part) then return "unbuilt: " .. part.def.Name end
    if part and part.def.Name == "Wall" and part.RoofStuff ~= "Item_Wood" then return "a wall has no roof" end
  end
  if colony.map().Terrain:GetTerrain(cell(second, 2, 2)).Name ~= "Floor_Wood" then return "no floor" end
  if building(cell(second, 2, 1)).Bag.m_lisItems.Count == 0 then return "the shelf is empty" end
end)
game.attend()

-- A label is a tab for as long as it holds something.
openMenu("我的蓝图")
local back = T.wnd_GameMainBack.Instance
local wayBack = back.defselect
player.press(entry(id).m_n107)
local labels = steps.window("Wnd_BlueprintLabel").contentPane
assert(not back.contentPane.m_n230.visible and back.defselect == 0, "it covers the map or offers a way back")
player.write(labels.m_n2, " Small homes ")
player.press(labels.m_n3)
player.press(labels.m_n5:getChildAt(0).m_n118)
steps.look("labels")
player.press(labels.m_n4)
assert(wayBack > 0 and back.defselect == wayBack, "no way back from the build menu")
T.GlobleDataMgr.LoadData()  -- as at the next start
player.press(menu.m_ListLable:getChild("Small homes"))
player.press(entry(id).m_n108)
dialog = steps.window("Wnd_BlueprintCreat").contentPane
player.write(dialog.m_title, "Cabin")
steps.look("rename")
store.GetBlueprintData(id).blueprintBuildDatas[0].name = "what a mod has hidden there"
player.press(dialog.m_ok)
store.InitBlueprintData()
assert(not store.GetBlueprintData(id).blueprintBuildDatas[0].name:find "hidden", "renaming keeps what a mod has changed")
assert(entry(id).m_n103.title == "Cabin" and store.GetBlueprintData(id).displayname == "Cabin", "not renamed")

player.press(menu.m_n18)
local list = steps.window("Wnd_BlueprintWindow").contentPane
player.press(list.m_n4:getChildAt(0))
assert(says(list.m_n11.title, "\n放置物品：\n"), list.m_n11.title)
steps.look("list")
player.press(list.m_n4:getChildAt(0).m_n113)
assert(store.CheakExist(id), "deleted without a question")
assert(steps.window("Wnd_Message").UIInfo.m_text.text:find("Cabin"), "nobody reads which one is deleted")
steps.confirm()
assert(not store.CheakExist(id) and not menu.m_ListLable:getChild("Small homes"), "it or its tab stays")
player.press(list.m_frame.m_n5)

-- What the sect can't build is named and left out.
openMenu("官方蓝图")
menu.m_List:scrollToView(menu.m_List.childCount - 1)
assert(not entry(Hall).m_n108.enabled and not entry(Hall).m_n109.enabled and entry(Hall).m_n107.enabled)
assert(says(entry(Hall).m_n103.tooltip, "蓝图中存在未解锁建筑!"))
player.press(entry(Hall).m_n103)
for key in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(colony.home, 30)) do
  if not mode.ischeckenble then mode:SetBuildKey(key) end
end
look(mode.lastkey)
player.confirmOnMap()
steps.look("locked")
assert(building(cell(mode.buildkey, 3, 5)) and not building(cell(mode.buildkey, 4, 5)), "not just the known is planned")

-- One with a mod's floor isn't shared.
openMenu("我的蓝图")
colony.map().Terrain:SetTerrain(cell(first, 2, 2), "JadeFloor", true, "Item_Wood")
look(cell(first, 2, 2))
player.press(entry("MyBlueprintCreat").m_n103)
player.dragCells(cell(first, 2, 2), cell(first, 3, 3))
player.confirmOnMap()
dialog = steps.window("Wnd_BlueprintCreat").contentPane
player.waitUntil("the photo", function() return dialog.m_ok.enabled end)
player.write(dialog.m_title, "Jade")
player.press(dialog.m_ok)
assert(store.GetBlueprintData(tonumber(menu.m_List:getChildAt(1).name)):CheckMod(), "others would lack the floor")

-- Another command places nothing.
T.UILogicMgr.Instance:ChangeMode(T.g_emUILogicMode.Blueprint, nil, false, {T.g_emUICommandType.BlueprintCreat})
player.clickCell(cell(mode.lastkey, 0, 1))
assert(not mode.ischeckenble and not mode.blueprintData)
