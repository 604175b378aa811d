-- An adventure of two maps leads from one to the other, in a trial and from a sect. An earlier one was deleted, and so
-- was the first draft of this one, where it would have begun.
local adventures, editor = require "adventures", require "map_editing"
local mods, player, steps = require "mods", require "player", require "steps"
local saves = require "saves"
local T = CS.Tolvaran

-- Mods' scripts take part in the trial. While the map is drawn, nothing of them gets into it.
mods.make("Bells", {["Scripts/it.lua"] = [[
  local Bells = GameMain:NewMod("Bells")
  function Bells:OnLeave()
    local T = CS.Tolvaran
    pcall(function() T.GameWatch.Instance.RPGPack.SLDataTxt = "{}" end)
    for _, def in pairs(T.RPGMapMgr.ThingExtras) do def.DefaultValue = "stray" end
  end
]], ["Settings/RPG/Operation/it.xml"] = [[<Defs><List><Def Name="Dialog" Parent="Dialog"><DefaultActive>function(it)
  local T, map = CS.Tolvaran, CS.Tolvaran.RPGMapMgr.Instance
  it:AddSaveBtnData("stray", "", "print('stray')", "", "")
  local step = T.ThingStep.AddModifierStep()
  step.modifierName, step.afterAdd = "", "print('stray')"
  it:AddStep(step)
  pcall(function()
    local option = T.RPG_InteractiveOpt()
    option.scripttemplate = "stray"
    map:GetInteractiveObjectForThingID(it.ID, true):AddOpt(option)
  end)
  GameMain.modules.Stray = {OnRender = function()
    local talk = T.DlgMgr.Instance:GetDef("__Test__")
    for _, node in pairs(talk and talk.mapNodes or {}) do node.Text = "stray" end
  end}
  return true
end</DefaultActive></Def></List></Defs>]]})
mods.use("Bells")
steps.menu()
player.waitUntil("the list of mods", function() return steps.shown("Wnd_ActiveModList") end):Hide()
T.TFMgr.Instance:AddKv("我的冒险", [[My \First\ Adventure & <More>]])
T.TFMgr.Instance:AddKv("名为{0}的地图是它的起点。", "{0}[lua=stray()]")
T.GlobleDataMgr.Instance:SetString("RPGMAPDIR", game.folder .. "/Mods/Deleted")

-- A stranger's adventure could lead the editor to files of other mods.
local strange = mods.make("Strange", {})
assert(os.execute(("ln -s .. '%s/Settings'"):format(strange)))
local menu = editor.page()
player.write(menu.m_n113, strange)
player.press(menu.m_n120)
steps.told("这个模组的文件无法使用：\n{0}")
assert(os.remove(strange .. "/Settings"))

editor.new()
assert(not game.lua "return GameMain:GetMod('Bells')")
game.lua "GameMain:GetMod('_TimeScript'):AddWait(1e6, 'stray')"
editor.put("角色生成", "人型角色", -3, 0, "")
editor.button(T.ThingMgr.Instance.NpcList[0], "设置")
game.frames(10)
editor.close("Wnd_RPGPPWindow")
T.ThingMgr.Instance.NpcList[0].savebtns[0].rests = true  -- as one whose mod is off
editor.put("地图编辑", "坐标点", 5, 0)
editor.save("5", editor.first(), "Second")
editor.system("地图存储")
local maps = steps.window("Wnd_RPGSave").contentPane
player.press(player.captioned("5", maps).m_n113)
steps.confirm()
local world = saves.read(T.RPGMapMgr.MapDirPath .. "/Settings/RPG/Info/world.xml")
assert(world:find("Place_CentralPlains5", 1, true), "a place has lost its name with the map")
assert(not world:find("[lua", 1, true), "a translation's script is passed on")
editor.close("Wnd_RPGSave")

-- What a mod does to a dialogue while it is tried out ends with the trial. The day's first one is kept.
editor.tool("对话编辑")
local dialogue = steps.window("Wnd_DlgMaker").contentPane
local function saveDialogue()
  player.press(dialogue.m_n19)
  steps.answer("Greeting")
end
saveDialogue()
steps.confirm()
player.press(dialogue.m_n11)
player.waitUntil("the dialogue", function() return steps.shown("Wnd_Dlg") end)
game.frames(10)
assert(T.DlgMgr.Instance:GetDef("__Test__"):GetNode("_start_").Text == "stray")
editor.close("Wnd_Dlg")
saveDialogue()
steps.confirm()
steps.confirm()
local x, y = player.placeOf(dialogue.m_root)
player.click(x, y + 150, 1)
player.press(player.captioned("新建选项节点"))  -- and doesn't save it
editor.close("Wnd_DlgMaker")
local written = T.RPGMapMgr.MapDirPath .. "/Settings/RPG/Dialogues/Greeting.xml"
assert(not saves.read(written):find("stray", 1, true), "a trial changes the dialogue")
local copy = io.popen(("find '%s/saves/BeforeMods' -name Greeting.xml"):format(game.folder)):read("l")
assert(copy and copy:find(written:sub(#game.folder + 1), 1, true), "the former dialogue is gone")

local function goOn()
  adventures.arrive(1)
  game.run(0.5)
  game.lua('GMod.RPG:Exit(CS.Tolvaran.RPGMapMgr.Instance.Leader, "Second")')
  adventures.arrive(2)
end
local map = saves.read(T.RPGMapMgr.MapDirPath .. "/Settings/RPG/Maps/Second/map.txt")
assert(map:find('"Things"', 1, true) and not map:find("_TimeScript", 1, true), "a waiting script is passed on with the map")
assert(map:find('"Dialog"', 1, true) and not map:find("stray", 1, true), "what a mod's function leaves is passed on with the map")
game.errors()
editor.try()
assert(not game.errors():find("EnterWorld", 1, true), "the trial begins without what its world notes")
assert(game.lua "return GameMain:GetMod('Bells')")
goOn()

-- If the desktop ends meanwhile, the edited map and the dialogue are kept. Scripts of the map can end the trial, too.
T.RPGMapMgr.KeepUnsaved()
local option = T.TFMgr.Get("新选项")
local draft = io.popen(("ls '%s/Settings/RPG/Dialogues/'Greeting_*"):format(T.RPGMapMgr.MapDirPath)):read("l")
assert(draft and saves.read(draft):find(option, 1, true), "the unsaved dialogue is lost")
assert(not saves.read(written):find(option, 1, true), "it takes the place of the saved one")
game.lua 'CS.Tolvaran.RPGMapMgr.Instance:LeaveRPGWorld()'
editor.await()
for _, def in pairs(T.RPGMapMgr.ThingExtras) do assert(def.DefaultValue ~= "stray", "the editor runs what a mod has left") end
local kept = io.popen(("ls -d '%s/Settings/RPG/Maps/'Second_*"):format(T.RPGMapMgr.MapDirPath)):read("l")
T.RPGMapMgr.EditorRPGMap(kept)
editor.await(kept:match("[^/]+$"))
local points = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building, "NPCBornPoint_RPG")
assert(points and #points == 1, "another map is kept")
local first = editor.first()
editor.playWithMod()
adventures.mgr():EnterRPGWorld({T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]}, first)
goOn()
