-- By mouse and keys: an area, a room with its door and floor, a bed that is turned; what doesn't fit is refused.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map, ui, grid = T.World.Instance.map, T.UILogicMgr.Instance, T.GridMgr.Inst
local screen = T.Wnd_GameMain.Instance.UIInfo
local menu = screen.m_MainList
local npc = map.Things:GetPlayerActiveNpcs()[0]
local home = npc.Key
T.MapCamera.Instance:LookKey(home)
local function cell(x, y) return home + x + y * grid.Size end
local function building(x, y) return map.Things:GetThingAtGrid(cell(x, y), T.g_emThingType.Building) end
local function plan(name)
  ui:ChangeMode(T.g_emUILogicMode.Build, nil, false, {name})
  game.frames(1)
end
for x = 2, 10 do
  for y = 0, 5 do
    local plant = map.Things:GetThingAtGrid(cell(x, y), T.g_emThingType.Plant)
    if plant then T.ThingMgr.Instance:RemoveThing(plant) end
  end
end

-- Walls around a rectangle; the first one is dropped.
player.press(screen.m_MainMenu:getChild("Building"))
player.press(menu.m_List:getChildAt(0).m_n103)
player.clickCell(cell(3, 1))
assert(not ui:GetCurMode().InWaitConfirm, "a click lays a wall")
player.dragCells(cell(3, 1), cell(5, 3))
player.press(screen.m_n167)
assert(not ui:GetCurMode().InWaitConfirm and not building(3, 1), "the rectangle isn't dropped")
player.dragCells(cell(3, 1), cell(5, 3))
player.press(menu.m_List:getChildAt(1).m_n103)
assert(steps.shown("Wnd_PublicTips"), "walls vanish without a word when a door is chosen")
player.press(menu.m_List:getChildAt(0).m_n103)
player.dragCells(cell(5, 2), cell(9, 5))
player.dragCells(cell(2, 0), cell(3, 0))
assert(ui:GetCurMode().beginkey == cell(5, 2), "a drag beside the rectangle takes it away")
player.press(screen.m_n153)
steps.look("arrows")
local function dragHandle(x, y)
  local fromX, fromY = player.placeOf(screen.m_n228)
  local width = player.placeOfCell(home + 1) - player.placeOfCell(home)
  player.drag(fromX, fromY, fromX + x * width, fromY - y * width)
  game.frames(1)
end
dragHandle(0, -1)
assert(ui:GetCurMode().beginkey == cell(4, 1), "arrow and handle don't move the rectangle")
assert(T.Wnd_TipMouse.Instance.UIInfo.m_title.text:find("5x4"), "the size isn't told")
steps.look("walls")
local note = screen.m_HeadMsg.m_note
assert(note.visible and note.text:find("42"), "the timber for 14 cells isn't told")
player.confirmOnMap()
assert(building(4, 1) and building(8, 4) and not building(5, 2), "not the outline is planned")

-- What is pushed over the map's edge loses no more than that.
local edge = home - home % grid.Size + grid.Size - 1
T.MapCamera.Instance:LookKey(edge)
game.frames(1)
player.dragCells(edge - 7, edge + 2 * grid.Size)
dragHandle(3, 0)
assert(ui:GetCurMode().beginkey == edge - 4 and ui:GetCurMode().endkey == edge + 2 * grid.Size,
       "the rectangle collapses at the map's edge")
steps.look("edge")
player.press(screen.m_n167)
T.MapCamera.Instance:LookKey(home)
game.frames(1)

-- The tool that cancels plans
player.press(menu.m_n40:getChildAt(2))
player.clickCell(cell(6, 1))
steps.look("cancelling")
player.confirmOnMap()
assert(not building(6, 1) and building(5, 1), "not that one wall is cancelled")
player.press(menu.m_n40:getChildAt(0))

plan("Door")
player.clickCell(cell(6, 1))
player.confirmOnMap()
assert(building(6, 1).def.Name == "Door", "no door is planned")
assert(note.visible and note.text:find("Esc"), "nothing tells that the next door is in hand")

-- A bed turns by its key, and doesn't go into a wall.
plan("Bed")
local low = cell(4, 0)
while select(2, player.placeOfCell(low - grid.Size)) < menu:toGlobal(T.Vector2(0, 0)).y do low = low - grid.Size end
player.clickCell(low)
game.frames(1)
steps.look("above_menu")
assert(player.reaches(screen.m_n228))
assert(player.reaches(screen.m_n160))
for task = 0, 1 do  -- beside the menu, without the followed task and below it
  T.GlobleDataMgr.Instance:SetInt("ShowMiniTask", task)
  game.frames(40)
  player.click(0.9 * game.width, 0.72 * game.height)
  game.frames(2)
  steps.look("beside_menu")
  for _, button in ipairs{screen.m_n167, screen.m_n155, screen.m_n154, screen.m_n153, screen.m_n228} do
    assert(player.reaches(button), "a button can't be reached beside the menu")
  end
end
T.MapCamera.Instance:LookKey(ui:GetCurMode().lastkey - 30)
game.frames(2)
assert(screen.m_n153.x > screen.width and player.reaches(screen.m_n167), "arrows stay without the bed, or nothing drops it")
T.MapCamera.Instance:LookKey(home)
game.frames(1)
player.clickCell(cell(4, 2))
game.frames(1)
steps.look("refused")
assert(not screen.m_n157.visible, "a bed in the wall can be confirmed")
local facing = ui:GetCurMode().dir
game.key("R")
assert(ui:GetCurMode().dir ~= facing, "the key doesn't turn the bed")
player.press(screen.m_n152)
dragHandle(0, 2)
assert(ui:GetCurMode().lastkey == cell(5, 4), "arrow and handle don't move the bed")

-- A gate leaves its middle free, but nothing may stand there.
plan("MountainGate")
player.clickCell(cell(6, 0))
game.frames(1)
assert(screen.m_n157.visible, "the gate doesn't fit on free ground")
local cushion = T.ThingMgr.Instance:AddBuildingThing(cell(6, 0), "Cushion", map, "Item_Wood")
player.clickCell(cell(9, 0))
player.clickCell(cell(6, 0))
game.frames(1)
assert(not screen.m_n157.visible, "a gate can be confirmed over a cushion")
T.ThingMgr.Instance:RemoveThing(cushion)

-- Once the room stands, one button gives it a floor.
for x = 4, 8 do
  for y = 1, 4 do
    if building(x, y) then building(x, y):BuildFinish() end
  end
end
game.key("Escape")
game.key("Escape")
assert(ui.Mode == ui.DefaultMode and not T.Wnd_GameMain.Instance.builduistop, "Escape doesn't lead back")
game.run(2)
player.press(screen.m_MainMenu:getChild("Building"))
plan("Floor_Wood")
player.press(screen.m_AutoBuildRoot:getChildAt(screen.m_AutoBuildRoot.childCount - 1))
steps.look("floor")
player.confirmOnMap()
assert(map.Things:GetVirtualBuildings(cell(5, 2)).Count == 1 and map.Things:GetVirtualBuildings(cell(7, 3)).Count == 1,
       "the room gets no floor")

-- A frame round its roof begins at the corner, on the same button.
plan("GrassRoof")
local aboutRoofs = T.TFMgr.Get("墙围成屋，便自有屋顶；想换样子，只算有墙的格子")
assert(note.text == aboutRoofs, "nobody learns that the room has a roof")
local left, top = player.placeOf(screen.m_AutoBuildRoot:getChildAt(screen.m_AutoBuildRoot.childCount - 1))
player.drag(left, top, player.placeOfCell(cell(8, 1)))
game.frames(1)
steps.look("roof")
local roof = ui:GetCurMode()
assert(roof.InWaitConfirm and roof.beginkey == cell(4, 4) and roof.endkey == cell(8, 1), "the corner's button stops the drag")
assert(note.text:find(aboutRoofs, 1, true), "nothing says why the cells within are red")
player.press(screen.m_n167)
game.key("Escape")
game.key("Escape")

-- A store leaves out the walls.
player.press(screen.m_cmds:getChild("AreaStorage"))
player.dragCells(cell(7, 2), cell(10, 3))
player.press(screen.m_cmds:getChild("Mine"))
game.frames(2)
steps.look("not_laid_out")
local tip = steps.shown("Wnd_PublicTips")
assert(tip and tip.name == T.TFMgr.Get("区域没有确认，不会划出"), "a frame vanishes without a word")
player.press(screen.m_cmds:getChild("AreaStorage"))
player.dragCells(cell(7, 2), cell(10, 3))
steps.look("area")
player.confirmOnMap()
local store = T.AreaMgr.Instance:CheckArea(cell(9, 2), "Storage")
assert(store and not store.m_lisGrids:Contains(cell(8, 2)), "the store is wrong")

-- A field's soil is called what each of its cells is called. What was told of one rests meanwhile.
for x = 2, 8 do
  for y = -5, -2 do map.Terrain:SetTerrain(cell(x, y), "Soil") end
end
while ui.Mode ~= ui.DefaultMode do game.key("Escape") end
player.clickCell(cell(5, -3))
game.frames(2)
local good = T.TFMgr.Get("土壤良质")
assert(screen.m_n32.showing and screen.m_n32.text:find(good, 1, true), "the cell's soil isn't told")
player.press(screen.m_cmds:getChild("AreaPlant"))
player.dragCells(cell(2, -5), cell(8, -2))
game.frames(2)
steps.look("field")
assert(note.text == good, "a field of good soil is called " .. note.text)
assert(not screen.m_n32.showing, "what was told of a cell covers the map")
player.confirmOnMap()
game.frames(2)
steps.look("laid_out")
local howToSow = T.TFMgr.Get("田里种什么还没定：返回后点这块田来选。点到野草，便再点一下。")
assert(note.text == howToSow, "nobody learns how its crop is chosen")
while ui.Mode ~= ui.DefaultMode do game.key("Escape") end

-- The frame of an order is answered before another is drawn, and its buttons stay beside it.
ui:ChangeMode(T.g_emUILogicMode.Command, nil, false, {T.g_emUICommandType.Log, "", ""})
game.frames(1)
player.dragCells(cell(3, 1), cell(5, 2))
game.frames(2)
local x, y = player.placeOf(screen.m_n157)
player.dragCells(cell(7, 3), cell(9, 5))
game.frames(2)
local nowX, nowY = player.placeOf(screen.m_n157)
assert(x == nowX and y == nowY, "the buttons leave the frame that they confirm")
player.confirmOnMap()
steps.look("nothing_to_fell")
assert(not ui:GetCurMode().InWaitConfirm, "the frame still waits")

-- What is only moved stays where it stands when the player turns to something else.
while ui.Mode ~= ui.DefaultMode do game.key("Escape") end
local lamp = T.ThingMgr.Instance:AddBuildingThing(cell(3, 1), "PoleLamp", map, "Item_Wood")
player.press(screen.m_MainMenu:getChild("Building"))
ui:ChangeMode(T.g_emUILogicMode.Build, nil, false, {"PoleLamp", nil, lamp})
game.frames(1)
player.clickCell(cell(5, 1))
assert(ui:GetCurMode().InWaitConfirm, "no place is chosen")
player.press(menu.m_List:getChildAt(1).m_n103)
tip = steps.shown("Wnd_PublicTips")
assert(not tip or not tip.name:find(lamp.def.ThingName, 1, true), "a lamp that stands there is said never to be built")
