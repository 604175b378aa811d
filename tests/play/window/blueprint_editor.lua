-- From the menu into the editors: blueprints are made, changed, shared and deleted; the shared folder works as a mod.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local store = T.BlueprintMgr

local function quoted(path) return "'" .. path .. "'" end

player.press(steps.menu().m_CustomEditor)
steps.confirm()
-- The editors begin with the people.
local function toMenu(hub)
  player.press(hub.m_ReincarnationEditor.m_back)
  steps.confirm()
end

local hub = steps.window("Wnd_CustomEditorMgr").contentPane
toMenu(hub)
local page = hub.m_BlueprintEditor
local rows, name = page.m_bluelist.m_list, page.m_n152.m_n19
game.frames(20)
game.key("Escape")
steps.look("hub")
player.press(hub.m_BlueFuction)
player.press(page.m_bluelist.m_upload)
steps.told("未选择需要上传的内容")
player.press(page.m_newblueprint)
steps.confirm()

local screen = T.Wnd_GameMain.Instance.UIInfo
local menu = screen.m_MainList
T.SchoolMgr.Instance.UnLockLevel = 99 -- a new stage of the game closes the menu
player.press(screen.m_MainMenu:getChild("Building"))
player.press(player.captioned("蓝图", menu.m_ListType))
player.press(menu.m_List:getChild("101").m_n103)
T.UILogicMgr.Instance:GetCurMode():SetBuildKey(55)
player.confirmOnMap()
steps.look("map")
for _, title in ipairs{"One", "Two"} do
  player.press(menu.m_List:getChild("BlueprintCreat").m_n103)
  T.MapCamera.Instance:LookKey(45)
  game.frames(3)
  player.dragCells(33, 77)
  player.confirmOnMap()
  local dialog = steps.window("Wnd_BlueprintCreat").contentPane
  player.write(dialog.m_title, title)
  player.press(dialog.m_ok)
end
T.Wnd_GameMain.Instance:CloseBuild()
steps.look("way-back")
player.press(screen.m_creatback)
assert(rows.childCount == 2 and name.title == "One", "the new blueprints aren't listed")
local id = rows:getChildAt(0).data

player.write(name, "First")
assert(rows:getChildAt(0).m_n0.title == "*First", rows:getChildAt(0).m_n0.title)
steps.look("editor")
player.press(page.m_back)
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
for i = 0, 1 do player.press(rows:getChildAt(i).m_n1) end
player.press(page.m_bluelist.m_upload)
steps.told("上传的内容中有未保存的建筑蓝图，请先保存")

-- A failed write changes nothing.
local folder = store.GetBlueprintData(id).filepath
assert(os.rename(folder, folder .. "-away"))
io.open(folder, "w"):close()
player.press(page.m_bluelist.m_save)
steps.told("蓝图无法保存：\n{0}")
assert(store.GetBlueprintData(id).displayname == "One" and rows:getChildAt(0).m_n0.title == "*First")
assert(os.remove(folder) and os.rename(folder .. "-away", folder))
player.press(rows:getChildAt(0).m_n0)
player.press(page.m_save)
assert(rows:getChildAt(0).m_n0.title == "First")

for i = 0, 1 do player.press(rows:getChildAt(i).m_n1) end
player.press(page.m_bluelist.m_upload)
local upload = steps.window("Wnd_CreatUpdate").contentPane
player.write(upload.m_name, "Huts")
steps.look("upload")
player.press(upload.m_up)
local shared = steps.prepared()
assert(io.open(shared .. "/Preview.png"), "the mod has no picture")

for i = 0, 1 do player.press(rows:getChildAt(i).m_n1) end
assert(io.open(folder .. "/notes", "w")):close()
player.press(page.m_bluelist.m_dele)
steps.told("确定删除以下建筑蓝图吗？\n\n{0}")
assert(rows.childCount == 0 and name.title == "" and not io.open(folder .. "/Content.json"), "they aren't deleted")
assert(io.open(folder .. "/notes"), "the player's notes are gone")
player.press(page.m_back)
player.press(hub.m_Quit)
local mainMenu = steps.menu()

-- A mod's blueprint is never the player's, whatever its file says.
local file = ("%s%s/%d/Content.json"):format(shared, store.SubPath, id)
local forged = io.open(file):read("a"):gsub('"creat":2', '"creat":1')
assert(io.open(file, "w"):write(forged):close())
local mods = shared:match("(.*)/Uploads/") .. "/Mods"
assert(os.execute(("mkdir -p %s && cp -r %s %s"):format(quoted(mods), quoted(shared), quoted(mods))))
T.ModsMgr.Instance:Init(true)
for _, mod in pairs(T.ModsMgr.Instance.AllMods) do mod.Enable = mod.Enable or mod.Path:find(mods, 1, true) ~= nil end
T.ModsMgr.Instance:SaveWorkShopInfos()
T.ModsMgr.Instance:Init(true)
player.press(mainMenu.m_CustomEditor)
steps.confirm()
hub = steps.window("Wnd_CustomEditorMgr").contentPane
toMenu(hub)
player.press(hub.m_BlueFuction)
assert(hub.m_BlueprintEditor.m_bluelist.m_list.childCount == 0, "the editor lists a mod's blueprints")
local arrived = store.GetBlueprintData(id)
assert(arrived.mod == "Huts" and arrived:isWhole() and io.open(arrived:GetTexPath(false)))
assert(not store.RemoveBlueprintData(id) and not store.ModifyBlueprintInfo(id, "Mine", "", 0))
T.UILogicMgr.Instance:ChangeMode(T.g_emUILogicMode.Blueprint, nil, false, {T.g_emUICommandType.BlueprintBuilding, arrived})
local mode = T.UILogicMgr.Instance:GetCurMode()
mode:SetBuildKey(55)
mode:DoBuildBlueprint()
assert(T.World.Instance.map.Things:GetThingAtGrid(35, T.g_emThingType.Building).def.Name == "Door", "it isn't placed")
