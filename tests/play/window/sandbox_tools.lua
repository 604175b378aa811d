-- The sandbox's tool window makes items out of nothing, and its brush paints the map.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, mode = "Build", quiet = true}
game.run(1)
game.attend()
local T = CS.Tolvaran
local map, ui, grid = T.World.Instance.map, T.UILogicMgr.Instance, T.GridMgr.Inst
local screen = T.Wnd_GameMain.Instance.UIInfo
assert(not T.TreasureBookMgr.ShowInGameMain, "the sandbox has a task book")

-- Without the test switch nothing else of the developers' shows.
T.Wnd_GameMain.Instance:ShowMainMenu()
for _, entry in ipairs{"控制台", "工具面板", "秘闻事件选择工具"} do
  assert(not player.captioned(entry), entry .. " shows")
end
steps.shown("Wnd_SystemPanel"):Hide()
game.key{down = "LeftControl"}
game.key("F8")
game.key{up = "LeftControl"}
assert(not steps.shown("Wnd_ConsoleWindow") and not screen.m_TopMenu.visible and T.TestManager.Instance.Roots.Count == 0)

player.press(player.captioned("生成物品", screen.m_buildmenulist))
local window = steps.window("Wnd_GM")
local tools = window.contentPane
steps.look("items")
player.write(tools.m_n55, T.TFMgr.Get("随机秘籍"))
assert(window.datas.Count == 1, "the search finds " .. window.datas.Count .. " entries")
player.press(tools.m_n54:getChildAt(0))
local made = ui.BasicMode.CurSelectThing
assert(made and made.ThingType == T.g_emThingType.Item, "nothing was made, or it isn't selected")
steps.look("made")

player.write(tools.m_n55, "")
player.press(player.captioned("普通物品", tools.m_n53))
player.press(tools.m_n54:getChildAt(0))
assert(ui.BasicMode.CurSelectThing ~= made, "the next item isn't selected")
steps.look("ordinary")

-- What the editor of adventures paints with
local function cellAt(x, y) return map.BornCenter + x + y * grid.Size end
local function thing(key, kind) return map.Things:GetThingAtGrid(key, T.g_emThingType[kind]) end
local function paint(names, kind, ...)
  T.Wnd_GM.BuildPlantCommand(names, kind)
  game.frames(2)
  player.dragCells(...)
  steps.look(kind)
  player.confirmOnMap()
  game.frames(2)
end
window:Hide()
T.MapCamera.Instance:LookKey(cellAt(0, 0))
game.frames(3)
local from, to = cellAt(-3, -2), cellAt(3, 2)
paint("ShallowWater", "terrain", from, to)
assert(map.Terrain:GetTerrain(from).Name == "ShallowWater", "no water is painted")
paint("RockBrown,RockGray", "plant", cellAt(-3, 4), cellAt(3, 5))
assert(thing(cellAt(2, 4), "Plant").def.Name:find("^Rock"), "no rock is painted")
paint("Wheat", "plant", cellAt(-3, 7), cellAt(3, 8))
assert(thing(cellAt(0, 7), "Plant").IsRiped, "a crop that is painted fully grown bears nothing")
paint("TreePoplar", "plant", cellAt(5, -2), cellAt(8, 2))
paint(nil, "changeling", cellAt(5, -2), cellAt(8, 2))
assert(thing(cellAt(6, 0), "Plant").bLingPlant, "no plant becomes a spirit plant")
paint("Item_Wood", "item", cellAt(-8, 0), cellAt(-8, 1))
assert(thing(cellAt(-8, 0), "Item").def.Name == "Item_Wood", "no item is painted")
paint("esoterica", "roll", cellAt(-8, 2), cellAt(-8, 3))
paint("fabao", "roll", cellAt(-7, 2), cellAt(-7, 3))
paint("spell", "roll", cellAt(-6, 2), cellAt(-6, 3))

-- People come with what the window says of them.
T.Wnd_GameMain.UpdateRPGNPCMenu()
tools = steps.window("Wnd_GM").contentPane
for i, kind in ipairs{"人型角色", "动物角色", "妖兽角色"} do
  player.press(player.captioned(kind, tools.m_n53))
  player.press(tools.m_n54:getChildAt(0))
  if i == 1 then
    steps.choose(tools.m_n86, 2)
    steps.choose(tools.m_n96, 5)
  end
  steps.look("people")
  window:Hide()
  local place, before = cellAt(-10, -3 + 2 * i), T.ThingMgr.Instance.NpcList.Count
  player.clickCell(place)
  steps.look("person")
  player.confirmOnMap()
  game.frames(2)
  local list = T.ThingMgr.Instance.NpcList
  assert(list.Count == before + 1, kind .. " doesn't come")
  if i == 1 then
    local npc = list[list.Count - 1]
    assert(npc.Sex == T.g_emNpcSex.Female and npc.Practice.GongStateLevel > T.g_emGongStageLevel.None, "not as chosen")
  end
  T.Wnd_GM.ShowGM()
end
steps.look("all")
T.Wnd_GameMain.UpdateRPGWeather()
steps.look("weather")
