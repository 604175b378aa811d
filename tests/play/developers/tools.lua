-- What the developers' tools do to a running game: painting and building, making an immortal, calling a boss, events, the
-- console with its scripts and reloading.
--   tolvaran --test --pictures --headless tools.lua [FOLDER]
local mods, player, steps = require "mods", require "player", require "steps"
local function beekeeper(combs, slip)
  mods.make("Beekeeper", {["Scripts/bees.lua"] = ([[
    local combs, swarms, Bees = 0, 0, GameMain:NewMod("Bees")
    local T = CS.Tolvaran
    local function readAgain() T.LuaMgr.Instance:LoadAll() end
    assert(not pcall(readAgain))
    T.RuntimeVar.Var.RotSpeedScale = T.RuntimeVar.Var.RotSpeedScale * 0.5
    function Bees:OnInit()
      local function bring() combs, swarms = combs + %d, swarms + 1 end
      GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.TestEvent, bring)
    end
    function Bees:Swarms() return swarms end
    function Bees:OnSave() return combs .. " combs" end
    local Wax = {}
    setmetatable(GameMain:GetMod("ThingHelper"):Class("Comb"), {__index = Wax})
    %s
    function Bees:OnLoad(text) combs = combs + tonumber(text:match("%%d+")) end
    function Bees:OnSyncSave() return not pcall(readAgain) and tostring(swarms) end
    function Bees:OnSyncLoad(text) swarms = tonumber(text) end
    local Hive = GameMain:NewMod("Hive")
    function Hive:OnStep()
      if self.isBuilt then return end
      self.isBuilt = true
      GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.TestEvent, function() hums = (hums or 0) + 1 end)
    end
    setmetatable(Bees, {__newindex = function(_, name) error(name .. " is misspelt") end})
  ]]):format(combs, slip or "")})
end
beekeeper(3)
mods.use("Beekeeper")
game.new{seed = "valley", size = 96, quiet = true}
game.run(20)
game.attend()
local T = CS.Tolvaran
local map, ui, grid = T.World.Instance.map, T.UILogicMgr.Instance, T.GridMgr.Inst
local screen = T.Wnd_GameMain.Instance.UIInfo
local function say(text) return T.TFMgr.Get(text) end
local function cell(x, y) return map.BornCenter + x + y * grid.Size end
local function thing(key, kind) return map.Things:GetThingAtGrid(key, T.g_emThingType[kind]) end

-- The way in is the button on the main screen.
player.press(screen.m_TopMenu:getChildAt(0))
local window = steps.window("Wnd_GM")
local tools = window.contentPane
local function choose(text)
  player.write(tools.m_n55, say(text))
  for i = 0, window.datas.Count - 1 do
    if window.datas[i].name == say(text) then return player.press(tools.m_n54:getChildAt(i)) end
  end
  error("there is no " .. text)
end

-- Ore over a rectangle
choose("随机高级矿石")
steps.look("ore")
T.MapCamera.Instance:LookKey(cell(0, -8))
window:Hide()
game.frames(3)
player.dragCells(cell(-3, -10), cell(3, -8))
player.confirmOnMap()
game.frames(2)
local ore = thing(cell(0, -9), "Plant")
assert(ore and ore.def.Plant.Kind == T.g_emPlantKind.Mine, "no ore is painted")

-- A building, by way of its materials
T.TestManager.ShowTools()
local bed = T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Bed").ThingName
choose(bed)
player.press(tools.m_n54:getChildAt(0))  -- back to what was searched
for i = 0, window.datas.Count - 1 do
  assert(window.datas[i].name:lower():find(bed:lower(), 1, true), "the search is forgotten")
end
choose(bed)
assert(window.datas[0].name == say("返回") and window.datas.Count > 1, "no materials are offered")
steps.look("materials")
player.press(tools.m_n54:getChildAt(1))
window:Hide()
player.clickCell(cell(0, -6))
player.confirmOnMap()
assert(thing(cell(0, -6), "Building"), "no bed is planned")
ui:ToDefaultMode()

local function command(text)
  local function run()
    if not window.isShowing then T.TestManager.ShowTools() end
    choose(text)
  end
  if not pcall(run) then  -- an event has come up before it
    steps.settle()
    run()
  end
  steps.settle()
end

-- A worker becomes a disciple, and an immortal.
local npc = map.Things:GetPlayerActiveNpcs()[0]
ui.BasicMode:SelectThing(npc)
command("一键升级")
assert(npc.IsDisciple, "no disciple")
command("一键真仙")
assert(npc.Practice.GongStateLevel == T.g_emGongStageLevel.God2, "no immortal")
steps.look("immortal")

-- A boss comes, and falls with all enemies.
local function enemies()
  local count = 0
  for _, other in pairs(T.ThingMgr.Instance.NpcList) do
    if other.IsEnemyThing and not other.IsDeath then count = count + 1 end
  end
  return count
end
command("蛟龙")
assert(enemies() > 0, "nobody came")
for _ = 1, 10 do  -- it comes back to life
  if enemies() > 0 then command("一键敌人全死") end
end
command("脱离BOSS战")
assert(enemies() == 0, "somebody is left")
window:Hide()

-- An event, from the second tool window
T.Wnd_GameMain.Instance:ShowMainMenu()
player.press(player.captioned("秘闻事件选择工具"))
local events = steps.window("Wnd_GM2")
player.press(player.captioned("事件", events.contentPane.m_n53))
player.write(events.contentPane.m_n55, T.GameEventMgr.m_mapEvents[11002].Name)
player.press(events.contentPane.m_n54:getChildAt(0))
game.run(2)
assert(T.World.Instance.Weather:CheckWeatherExist("Drizzle"), "it doesn't rain")
steps.look("event")
events:Hide()

-- A script that fails is told of in red; a definition that has changed is read.
game.key{down = "LeftControl"}
game.key("F8")
game.key{up = "LeftControl"}
local console = steps.window("Wnd_ConsoleWindow")
local info = console.contentPane
local function line(i) return info.m_n130:getChildAt(i).title end
player.write(info.m_n119.m_title, "nothing()")
player.press(info.m_DO)
game.frames(2)
assert(player.find(function(e) return (e.text or ""):find("#FF0000.*nil value") end, info.m_n130), "no red line")
os.execute(('mkdir -p "%s/Settings/MapStories"'):format(game.folder))
local file = assert(io.open(game.folder .. "/Settings/MapStories/made_now.xml", "w"))
file:write('<Stories><List><Story Name="MadeNow"><Desc>.</Desc></Story></List></Stories>')
file:close()
player.press(player.captioned("重载MapStory", info.m_function))
assert(T.MapStoryMgr.m_mapStories:ContainsKey("MadeNow"), "the story isn't read")

-- Scripts that are read again go on with what they had to remember, and with what has changed in them.
game.lua("GameMain:GetMod('_TimeScript'):AddWaitScript(600, 'waited = true')")
local function kept() return game.lua("return (GameMain.Save())") end
local function bring() T.EventMgr.Instance:EventTrigger(T.g_emEvent.TestEvent) end
bring()
local before = kept()
local function layComb() game.lua("GameMain:GetMod('ThingHelper'):NewThingClass('Comb'):PutDown()") end
layComb()
for _, slip in ipairs{"it isn't Lua", "Bees.Smoke()", "function Wax:PutDown() isLaid = true end"} do
  beekeeper(4, slip)
  player.press(player.captioned("重载Lua", info.m_function))
  assert(#kept() == #before and kept():find("3 combs"), "scripts forget what they had to remember")  -- seconds go by
end
assert(game.lua("return GameMain:GetMod('Bees'):Swarms()") == 1, "scripts forget what they take along on journeys")
game.run(1)
game.lua("hums = 0")
bring()
assert(kept():find("7 combs"), "what has changed in a script isn't heard of")
layComb()
assert(game.lua("return isLaid"), "what a class inherits is what it inherited before")
assert(game.lua("return hums") == 1, "what a script has begun in its first step goes on beside the new one")
assert(T.RuntimeVar.Var.RotSpeedScale == 0.5, "what a script does at the start is done once more")
assert(info.m_n119.m_title.focused, "after a click on a button, what is typed reaches the game")
steps.look("console")
game.key{down = "LeftControl"}
game.key("F8")
game.key{up = "LeftControl"}
game.frames(10)
assert(not console.isShowing, "the console stays")
T.Wnd_ConsoleWindow.ToShow()
game.frames(3)
local lines = steps.window("Wnd_ConsoleWindow").contentPane.m_n130
assert(lines.childCount > 1, "the console has forgotten what it heard")
T.Wnd_ConsoleWindow.ToHide()

-- After a load it has what was heard, and the errors of the mods that are on.
local id = npc.ID
local function isInConsole(text)
  T.Wnd_ConsoleWindow.ToShow()
  game.frames(3)
  local page = steps.window("Wnd_ConsoleWindow").contentPane
  assert(page.m_n119.m_title.focused, "what is typed reaches the game")
  local line = player.find(function(e) return (e.text or ""):find(text) end, page.m_n130)
  T.Wnd_ConsoleWindow.ToHide()
  return line ~= nil
end
mods.make("Torn", {["Settings/MapStories/torn.xml"] = "<Stories><List>"})
mods.use("Torn")
game.load(game.save("tools"))
assert(isInConsole("Torn/Settings"), "the console is silent about a mod")
mods.use()
game.load(game.save("tools"))
assert(not isInConsole("Torn/Settings"), "the console tells of a mod that is off")
assert(isInConsole("nil value"), "the console forgets an error with the load")
npc = CS.Tolvaran.ThingMgr.Instance:FindThingByID(id)
assert(npc.Practice.GongStateLevel == T.g_emGongStageLevel.God2, "the immortal is lost")
map = CS.Tolvaran.World.Instance.map
assert(thing(cell(0, -9), "Plant") and thing(cell(0, -6), "Building"), "what was painted is lost")

-- The map is written, and visited as a battlefield.
T.TestManager.ShowTools()
window = steps.window("Wnd_GM")
tools = window.contentPane
command("导出地图")
command("切到战场")
local fight = T.g_emGameMode.Fight
player.waitUntil("the battlefield", function()
  return T.GameWatch.Instance.Mode == fight and T.Wnd_GameMain.HasInstance and T.MainManager.Instance.Inited
end)
steps.look("battlefield")
