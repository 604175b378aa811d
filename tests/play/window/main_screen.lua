-- The main screen by mouse and keys: heads, stock, small map, orders, build menu, notes.
local player = require "player"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local main, ui, manager = T.Wnd_GameMain.Instance, T.UILogicMgr.Instance, T.MainManager.Instance
local screen, camera = main.UIInfo, T.MapCamera.Instance
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local function selected() return ui.BasicMode.CurSelectThing end

-- Heads: a click selects, the right button follows, the switch goes round the groups, and styles change.
local heads = screen.m_lisNpcs
assert(heads.numItems == people.Count, "not everybody has a head")
player.press(heads:getChildAt(1))
assert(selected() == main.Heads.Listed[1], "the head selects somebody else")
local doing = main.Heads.Listed[1].JobEngine.CurJob:GetDesc()
assert(heads:getChildAt(1).m_n11.text == doing, "what somebody does isn't told whole: " .. doing)

-- Whoever turns to somebody drops what was being chosen on the map, even for the same person, but not what a lesson
-- waits for.
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {selected(), T.g_emIndividualCommandType.MoveTo})
player.press(heads:getChildAt(1))
assert(ui.Mode == ui.DefaultMode, "an order of the same person is still being chosen")
game.key("X")
T.UILogicModeBase.SelectLock = true
player.press(heads:getChildAt(0))
assert(ui.Mode ~= ui.DefaultMode, "a head ends what a lesson waits for")
T.UILogicModeBase.SelectLock = false
player.press(heads:getChildAt(0))
assert(ui.Mode == ui.DefaultMode, "an order is still being chosen")

local absent = main.Heads.Listed[0]
absent:SetHide(true)
player.press(heads:getChildAt(0))
assert(screen.m_n70.visible, "no panel of who is away, and no orders either")
local function isAskedToClick()
  local question = T.TFMgr.Get("再点一次，细看此人。")
  return player.find(function(element) return (element.text or ""):find(question, 1, true) end)
end
assert(isAskedToClick())
player.press(heads:getChildAt(1))
assert(not isAskedToClick(), "a click on somebody else leaves the question")
player.press(heads:getChildAt(0))
game.frames(90)  -- to read it
player.press(heads:getChildAt(0))
assert(T.Wnd_NpcInfo.Instance.isShowing and T.Wnd_NpcInfo.Instance.npc == absent, "who is away can't be looked at")
T.Wnd_NpcInfo.Instance:Hide()
absent:SetHide(false)
player.press(heads:getChildAt(2), 1)
assert(camera.lockthing == main.Heads.Listed[2], "the camera doesn't follow")
for _, count in ipairs{0, people.Count, 0, people.Count} do  -- disciples, workers, nobody, all
  player.press(screen.m_n110)
  assert(heads.numItems == count, "the switch lists the wrong people")
end
player.press(screen.m_n110, 1)
assert(heads:getChildAt(0).resourceName == "Bnt_NpcHeadSimple", "the heads aren't small")
player.press(screen.m_n110, 1)
assert(heads:getChildAt(0).resourceName == "Bnt_NpcHead", "the heads aren't large again")

-- Stock: a group unfolds, and its kinds lead to their items. So does the search field.
local stock = screen.m_resfull.m_n76
for _ = 1, 2 do player.press(stock:getChild("1")) end
assert(stock:getChild("1").m_days.visible and not stock:getChild("2").m_days.visible, "not food alone tells its days")
player.press(stock:getChild("3"))
player.press(stock:getChild("Item_Wood"))
assert(selected().def.Name == "Item_Wood", "the row doesn't lead to the wood")
local wood = ("%s %d"):format(selected().def.ThingName, T.World.Instance.Warehouse:GetItemCount("Item_Wood"))
assert(stock:getChild("3").tooltip:find(wood, 1, true), "the sum doesn't tell how much of it is wood")
player.write(screen.m_F.m_title, T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_LingStone").ThingName:upper())
game.key("Return")
assert(selected().def.Name == "Item_LingStone", "the field doesn't find the stones")

-- The small map
local x, y = player.placeOf(screen.m_n102)
local way = 60 * game.width / 1280
player.drag(x, y, x - way, y - way)
assert(camera.Pos.x < 20 and camera.Pos.y > 76, "the camera isn't dragged to the upper left")
assert(main.MiniMap.DotCount >= people.Count, "people have no dots")
game.key("Escape")

-- Ctrl shows the counterparts of orders.
game.key{down = "LeftControl"}
assert(screen.m_cmds:getChild("RemovePlantArea") and not screen.m_cmds:getChild("AreaPlant"))
game.key{up = "LeftControl"}
assert(screen.m_cmds:getChild("AreaPlant"))

-- Whoever lays out an area finds the way back where orders have it.
local function goBack() player.press(player.find(function(element) return element.resourceName == "ComeBackButton" end)) end
player.press(screen.m_cmds:getChild("AreaStorage"))
assert(ui.Mode == T.g_emUILogicMode.Area)
goBack()
assert(ui.Mode == ui.DefaultMode, "the area isn't left")

-- The build menu holds the game once, keeps its material, and is left by the button that leads back.
local menu = screen.m_MainList
player.press(screen.m_MainMenu:getChild("Building"))
main:OpenBuild()
local function choose(building) player.press(menu.m_List:getChildAt(building).m_n103) end
choose(0)
local other = menu.m_StuffList:getChildAt(1).name
player.press(menu.m_StuffList:getChildAt(1))
assert(ui:GetCurMode().StuffDef.Name == other and menu.m_Stuff.selectedIndex == 1, "the material isn't taken")
main:CloseBuild()
local warehouse = T.World.Instance.Warehouse
local stock = warehouse:GetItemCount(other)
warehouse:AddItemNeed(stock - 1, other)
main:OpenBuild()
choose(0)
assert(ui:GetCurMode().StuffDef.Name == other, "the material is forgotten")
assert(menu.m_title.text:find(("(%d)"):format(stock), 1, true) and
  menu.m_title.text:find(T.TFMgr.Get("还剩{0}可用", {1}), 1, true), "what other plans need is offered again")
assert(player.reaches(screen.m_resfull.m_n76:getChildAt(0)), "the stores aren't shown while one builds")
warehouse:RemoveItemNeed(stock - 1, other)
player.clickCell(T.World.Instance.map.BornCenter, 1)
goBack()
assert(not main.builduistop and manager.syspause == 0 and ui.Mode == ui.DefaultMode, "the menu isn't left")

-- Items that orders lack are listed until they are no longer needed.
local needs = screen.m_ResNeed.m_n77
local count = warehouse:GetItemCount("Item_Wood") + 4
warehouse:AddItemNeed(count, "Item_Wood")
assert(player.waitUntil("the need", function() return needs:getChild("Item_Wood") end).text == "-4")
warehouse:RemoveItemNeed(count, "Item_Wood")
player.waitUntil("the end of the need", function() return needs.childCount == 0 end)

-- A window that can be closed holds the game and covers the map. Notes are kept page by page.
player.press(screen.m_notebook)
local notes = T.Wnd_NoteBook.Instance.GUIInfo
local page = notes.m_n119
local foot = page:toGlobal(T.Vector2(page.width / 2, page.height - 20))
player.click(foot.x, foot.y)
game.type("more beds")
assert(manager.syspause == 1 and not player.reaches(screen.m_cmds), "the game goes on behind the notes")
player.press(notes.m_n120:getChildAt(1))
assert((notes.m_n119.text or "") == "" and T.World.Instance:GetNoteBook(0) == "more beds", "the note is lost")
player.press(notes.m_frame.m_n5)
game.frames(1)
assert(manager.syspause == 0, "the game stays held")

-- The switch at the last head changes their style, and back.
local function lastHead() return screen.m_lisNpcs:getChildAt(screen.m_lisNpcs.childCount - 1) end
player.press(lastHead().m_n61)
game.frames(10)
player.press(lastHead().m_headStyleBtn)
game.frames(10)
assert(lastHead().m_n61, "the simple heads stay")

-- Settings that are applied have the clicked cell told anew, not the one under their button.
camera:LookKey(people[0].Key)
game.frames(3)
local other, otherText, told
for i = 0, 40 do
  local key = people[0].Key + i % 8 - 4 + (i // 8 - 2) * 2 * T.GridMgr.Inst.Size
  player.clickCell(key)
  told = screen.m_n32.text
  if otherText and told ~= otherText then break end
  other, otherText = key, told
end
assert(told ~= otherText, "all cells are alike")
player.point(player.placeOfCell(other))
game.frames(2)
main:UpdateGridInfo(true)
assert(screen.m_n32.text == told, "the settings tell of a cell that nobody has clicked")

-- In rapid mode nobody sees the map, so a click there means nothing on it.
player.rapidly(function() player.clickCell(other) end)
assert(screen.m_n32.text == told, "a map that isn't drawn takes clicks")

-- A double click on the way back doesn't open what comes to lie there.
game.key("X")
local back = T.wnd_GameMainBack.Instance.contentPane.m_n232
local x, y = player.placeOf(back)
player.press(back)
assert(ui.Mode == ui.DefaultMode and player.reaches(screen.m_MainMenu:getChild("Produce")), "it doesn't lead back")
player.tap(x, y)
game.frames(2)
assert(player.reaches(screen.m_MainMenu:getChild("Produce")), "the second click opens the workshops")

-- The chart of the elements is there in a loaded game as in a new one.
screen.m_n79.visible = false
game.load(game.save("main screen"))
game.frames(2)
assert(T.Wnd_GameMain.Instance.UIInfo.m_n79.visible, "the chart of the elements is gone after loading")
