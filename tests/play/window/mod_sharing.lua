-- The browser, the download window and the ways to an upload; the test stands in for a sharing service.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local mods, watch = T.ModsMgr.Instance, T.GameWatch.Instance
local menu = steps.menu()
local example = mods:FindMod("Example", nil, false)
local home = T.ModUpload.newFolder("home"):match("(.*)/Uploads/")

local exists = require("saves").exists
local function open(button, class)
  player.press(button)
  game.frames(10)
  local window = steps.window(class)
  return window.contentPane, window
end
local function offer(count, tags)
  local all = {}
  for id = 1, count do
    local mod = T.ModData()
    mod.ID, mod.Index, mod.Name, mod.DisplayName, mod.Desc, mod.Tags = tostring(id), id, "m" .. id, "Shared " .. id, "Fine", tags
    all[id] = mod
  end
  return all
end

-- An editor shares something with two pictures: nothing is sent, and the player is told where it is.
local folder
local dialog = T.Wnd_CreatUpdate.Show(function(name, about, record, further)
  folder = T.ModUpload.newFolder(name)
  record.Name, record.Desc, record.Path, record.itempreviewlist = name, about, folder, further
  record.GameVersion, record.IsInsideCreat, record.Tags = 1, true, {"OtherWorld", "Item"}
  T.ModUpload.DoUpLoadMod(record, function(_, sent) if not sent then T.ModUpload.tellNotSent(record) end end)
end, "../Bells, all").contentPane
player.press(dialog.m_up)
steps.told("还未设置该模组的预览图")
os.execute(("mkdir '%s/Pictures' && cp '%s'/Resources/Example/*.png '%s/Pictures'"):format(home, example.Path, home))
local picker = open(dialog.m_changePreview, "Wnd_SetPreviewWindow")
for number, way in ipairs{{"Pictures/", "bell.png"}, {"paper_crane.png"}} do
  player.press(picker.m_ModPreviewList:getChildAt(number - 1).m_n175)
  for _, name in ipairs(way) do steps.pick("Wnd_SelectCommon", name) end
  player.waitUntil("the picture", function() return picker.m_ModPreviewList.childCount == number + 1 end)
end
player.press(picker.m_ModPreviewList:getChildAt(1).m_n181)
steps.look("pictures")
player.press(picker.m_n11)
steps.look("upload")
player.press(dialog.m_up)
assert(steps.prepared() == folder)
assert(folder:find(home .. "/Uploads/", 1, true) == 1 and not folder:find("%.%./"), folder)
assert(exists(folder .. "/Preview.png") and exists(folder .. "/bell.png") and not exists(folder .. "/paper_crane.png"))

-- Copied into Mods, it shows in the browser, and is on once it is ticked there. Another mod lacks its parent.
os.execute(("mkdir -p '%s/Mods/Child' && cp -r '%s' '%s/Mods/'"):format(home, folder, home))
assert(io.open(home .. "/secret.png", "w")):close()
assert(io.open(home .. "/Mods/Child/Info.json", "w")):write([[{"Name": "Child", "GameVersion": 1, "Tags": ["Item"],
  "ParentModInfo": ["m1,1,Somebody,The parent,1"], "Previews": ["../../secret.png"]}]]):close()
mods:Init(true)
assert(not mods.Mods["../Bells all"], "what comes from a stranger is on by itself")

-- What the player has made is on, also where he has copied his saves to. Nothing but what the editors make is read there.
-- A mod that has its name isn't on.
local made = home .. "/saves/CreateItems"
local function record(name) return '{"Name": "' .. name .. '", "ID": "1000002", "GameVersion": 1, "IsInsideCreat": true}' end
os.execute(("mkdir -p '%s'"):format(made))
assert(io.open(made .. "/Info.json", "w")):write(record("Their things")):close()
mods:Init(true)
assert(mods.Mods.CreateItems, "what the player has made is off on another computer")
assert(os.execute(("cd '%s' && mkdir -p Scripts Settings/ThingDef/Item && touch Scripts/x.lua Settings/ThingDef/Item/x.xml"):format(made)))
assert(mods:GetFileExist("Settings/ThingDef/Item/x.xml"), "what the player has made isn't read")
assert(not mods:GetFileExist("Scripts/x.lua"), "scripts run that nobody has switched on")
assert(T.CustomItemMgr.Instance:CreatEnd() == nil)
local own = mods:FindMod(nil, "1000002", false)
own.Enable = true
mods:SaveWorkShopInfos()
os.execute(("mkdir -p '%s/Mods' && cp -r '%s' '%s/Mods/'"):format(home, made, home))
mods:Init(true)
assert(mods.Mods[own.Name].Path:find("/saves/", 1, true), "a mod is on because it is called like the player's own things")
os.execute(("rm -r '%s' '%s/Mods/CreateItems'"):format(made, home))
local manager = open(menu.m_n46, "Wnd_WorkShopUIManager")
local browser, browsing = open(manager.m_more, "Wnd_OnlineContentUI")
assert(browser.m_modlist.childCount == 1 and not browser.m_loading.visible)
player.press(browser.m_modlist:getChildAt(0).m_n101)
steps.look("browser")
player.press(browser.m_modlist:getChildAt(0).m_sub)
player.press(browser.m_confirm)
player.waitUntil("the switch to count", function() return mods.Mods["../Bells all"] end)
menu = steps.menu()

local function selectChild()
  manager = open(menu.m_n46, "Wnd_WorkShopUIManager")
  player.press(player.captioned("Child", manager.m_n85))
end
selectChild()
local downloads, downloading = open(manager.m_loadmod, "Wnd_DownMod")
assert(downloads.m_mload.visible and not downloads.m_alldown.enabled and downloads.m_modlist.childCount == 0)
steps.look("parents")
player.press(downloads.m_back)
player.waitUntil("the window to close", function() return not downloading.isShowing end)

-- With a service the parent is downloaded and switched on.
watch.Online = true
open(manager.m_loadmod, "Wnd_DownMod")
assert(downloads.m_mload.visible)
downloading:GetBack(offer(1, {"Item"}))
player.press(downloads.m_alldown)
downloading:Enqueue(1)
downloading:DownBack(1, false)
downloading:Enqueue(1)
downloading:DownBack(1, true)
player.press(downloads.m_allactive)
steps.look("downloaded")
player.press(downloads.m_back)
player.waitUntil("the parent", function() return manager.m_parenmod:getChildAt(0).m_color.selectedIndex == 0 end)

-- A failed upload leaves the mod as it was, and its list of pictures leads nowhere else.
local edit = open(manager.m_modUp, "Wnd_WorkShopEdit")
assert(edit.m_ModPreviewList.childCount == 0 and edit.m_version.title == "1")
player.write(edit.m_version, "1.2a")
player.press(edit.m_n136)
steps.told("版本号请使用浮点数")
player.write(edit.m_version, "2")
player.press(edit.m_n136)
steps.told("不存在预览图！")
open(edit.m_n166, "Wnd_SetPreviewWindow")
player.press(picker.m_ModPreviewList:getChildAt(0).m_n175)
steps.pick("Wnd_SelectCommon", "bell.png")
player.press(picker.m_n11)
player.press(edit.m_tags:getChildAt(1))
player.press(edit.m_n174:getChildAt(0).m_n180)
steps.look("tags")
player.press(edit.m_n179)
steps.look("edit")
os.execute(("cd '%s/Mods/Child' && mkdir .git Settings && touch .git/config Settings/a.xml Settings/a.xml.former2"):format(home))
player.press(edit.m_n136)
steps.confirm()
local prepared = T.ModsMgr.GetModDataFromPath(home .. "/Uploads/Child-1")
assert(exists(prepared.Path .. "/Settings/a.xml") and not exists(prepared.Path .. "/Settings/a.xml.former2"))
assert(not exists(prepared.Path .. "/.git/config"), "what the maker keeps for himself is shared")
assert(prepared.Version == 2 and prepared.Tags[0] == "Reincarnation" and exists(prepared.Path .. "/Preview.png"))
assert(T.ModsMgr.GetModDataFromPath(home .. "/Mods/Child").Version == 0 and not exists(home .. "/Mods/Child/Preview.png"))
assert(exists(home .. "/secret.png"))

-- A successful upload updates the mod, which keeps its place in the list.
local function placeOfChild() return mods:FindMod("Child", nil, false).Sort end
mods:FindMod("Child", nil, false).Sort = 7
local _, editing = open(manager.m_modUp, "Wnd_WorkShopEdit")
editing:_Back(prepared, true)
assert(T.ModsMgr.GetModDataFromPath(home .. "/Mods/Child").Version == 2 and exists(home .. "/Mods/Child/Preview.png"))
assert(manager.m_mod_versions.text == "2" and placeOfChild() == 7 and exists(home .. "/secret.png"))

-- The browser of mods: pages, a subscription after its notice, a download and a vote.
watch.gmod = T.GameWatch.GMode.WG
browsing:ShownLineMod(1)
browsing:GetHotBack(offer(1, {"Item"}))
browsing:GetBack(offer(13, {"Item"}))
player.press(browser.m_downpage)
browsing:GetBack({})
assert(browser.m_modlist.childCount == 1 and not browser.m_downpage.enabled)
player.press(browser.m_modlist:getChildAt(0).m_n101)
local notice = open(browser.m_dosub, "Wnd_ModTips")
steps.look("notice")
player.press(notice.m_n0.m_n30)
browsing:Enqueue(13)
player.press(browser.m_confirm)
browsing:DownBack(12, true)
assert(browsing.isShowing and not browser.m_dosub.enabled, "the download has ended early")
browsing:DownBack(13, true)
browsing:VoteBack(true, 13, true)
assert(browser.m_good.selected and browser.m_modlist:getChildAt(0).m_n101.m_vote.text == "5")
watch.Online = false
browsing:ShownLineMod(1)
steps.look("workshop")

-- Exactly one page has no next one.
browsing:ShownLineMod(2, function() end)
browsing:GetBack(offer(12, {"Item"}))
assert(browser.m_modlist.childCount == 12 and not browser.m_downpage.enabled)
game.noErrors()
