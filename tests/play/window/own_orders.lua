-- By mouse and keys: selecting one and several, and orders for one person that need a target.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map, ui, grid = T.World.Instance.map, T.UILogicMgr.Instance, T.GridMgr.Inst
local screen, selection = T.Wnd_GameMain.Instance.UIInfo, ui.BasicMode
local Order = T.g_emIndividualCommandType
local people = map.Things:GetPlayerActiveNpcs()
local npc = people[0]
local home = npc.Key
T.MainManager.Instance:Pause(false)
T.MapCamera.Instance:LookKey(home)
local function cell(x, y) return home + x + y * grid.Size end
local function action(name) return player.captioned(name, screen.m_thinginfo.m_cmdbnts) end
local function says(text) return screen.m_HeadMsg.text:find(T.TFMgr.Get(text), 1, true) end
local function drop(name, x, y) return T.ThingMgr.Instance:AddItemThing(cell(x, y), name, map, 3) end
for i = 1, people.Count - 1 do people[i]:SetPostion(cell(2 * i, 0)) end
local food, wood = drop("Item_Berry", 6, 2), drop("Item_Wood", 7, 2)
game.frames(2)

-- A second click on somebody goes on to the goods under them, but not after a look at somebody else.
local cloth = drop("Item_Cloth", 0, 0)
game.frames(2)
player.clickCell(home)
player.press(screen.m_lisNpcs:getChildAt(T.Wnd_GameMain.Instance.Heads.Listed[0] == npc and 1 or 0))
assert(selection.CurSelectThing ~= npc, "a portrait selects nobody")
game.frames(15)
player.clickCell(home)
assert(selection.CurSelectThing == npc, "a click on somebody takes what lies under them")
game.frames(15)
player.clickCell(home)
assert(selection.CurSelectThing == cloth, "a second click doesn't go on")
T.ThingMgr.Instance:RemoveThing(cloth)

-- Shift adds and takes away; a drag takes all.
player.clickCell(home)
game.key{down = "LeftShift"}
player.clickCell(people[1].Key)
assert(selection.SelectThings.Count == 2, "Shift doesn't add")
player.clickCell(people[1].Key)
game.key{up = "LeftShift"}
assert(selection.SelectThings.Count == 1 and not people[1].IsSelected, "Shift doesn't take away")
player.dragCells(cell(-1, -1), cell(2 * people.Count, 1))
assert(selection.SelectThings.Count == people.Count, "the drag doesn't take everybody")
selection:ClearSelect()
game.key{down = "LeftShift"}
player.clickCell(people[1].Key)
player.clickCell(people[1].Key)
game.key{up = "LeftShift"}
assert(selection.SelectThings.Count == people.Count, "with Shift a double click doesn't take all alike")

-- A group walks to cells of their own.
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {selection.SelectThings, Order.MulMoveTo})
player.clickCell(cell(3, 3))
local targets = {}
for i = 0, people.Count - 1 do
  local target = people[i]:CheckCommandSingle("MoveTo").target
  assert(not targets[target], "two go to the same cell")
  targets[target] = true
end
assert(ui.Mode == ui.DefaultMode, "the mode stays after the order")
game.key("Escape")
assert(not selection.CurSelectThing, "Escape leaves the selection")

-- Wood is refused as food, berries are not; a second press takes the order back.
player.clickCell(home)
steps.look("selected")
player.press(action("食用"))
player.clickCell(wood.Key)
game.frames(1)
steps.look("wood")
assert(says("该物品不能食用") and not screen.m_n157.visible, "wood can be eaten")
T.MapCamera.Instance:LookKey(food.Key)  -- beside the tip of the wood
game.frames(2)
player.clickCell(food.Key)
game.frames(1)
steps.look("berries")
assert(not screen.m_n157.visible and says("请选择数量！"), "what is looked at is picked")
player.press(screen.m_n170)
player.confirmOnMap()
assert(npc:CheckCommandSingle("EatItem") and ui.Mode == ui.DefaultMode, "nothing is to be eaten")
game.frames(10)
player.press(action("食用"))
assert(not npc:CheckCommandSingle("EatItem"), "the order isn't taken back")

-- A script's purpose
ui:ChangeMode(T.g_emUILogicMode.Lua, nil, false, {"StudyThing", npc})
player.clickCell(wood.Key)
player.confirmOnMap()
assert(npc:CheckCommandSingle("StudyThing").thing == wood, "the script doesn't hear of the choice")

-- Every button can be asked about everything on the map.
local Sort, Buttons = T.g_emSelectThingSort, T.ThingUICommandDefine
for _, kind in ipairs{"Npc", "Item", "Plant", "Building"} do
  local things = T.ThingMgr.Instance:GetThingList(T.g_emThingType[kind])
  for i = 0, math.min(things and things.Count or 0, 200) - 1 do Buttons.Offered(Sort[kind], things[i], nil) end
end
assert(Buttons.ThingUIActionBntCMD("Harvest", nil, {"Cutoff"}).Links.Count == 1)

-- None takes a person for a building, whatever a replay of strangers says.
for i, button in pairs(Buttons.sThingUICommands[Sort.Building]) do assert(not pcall(button.Act, npc, nil), i) end
