-- The example mod is switched on, seen, heard and played; a save remembers it.
local mods, player, steps = require "mods", require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()

-- The guide's script for a button, as a mod of its own
local guide = assert(io.open(mods.shipped .. "Mods/Example/README.md")):read("a")
mods.make("Bells", {
  ["Scripts/bells.lua"] = guide:match("```lua\n(.-)```"),
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List><ThingDef Name="BellPress" Parent="BuildingBase" Type="Building">
    <Collider><Data>[3]</Data></Collider></ThingDef></List></ThingDefs>]],
  ["Settings/Ui/MainList/it.xml"] = [[<MainList><List>
    <Data Kind="Builds" CMDType="Build" Type="Workshops" Label="Trades" Name="BellPress" /></List></MainList>]],
})
mods.use("Bells")

local function enterMenu()
  menu = steps.menu()
  local inUse = steps.shown("Wnd_ActiveModList")
  if inUse then inUse:Hide() end
end
local function switch()
  player.press(menu.m_n46)
  local page = steps.window("Wnd_WorkShopUIManager").contentPane
  player.press(player.captioned("Example: bell and ...", page.m_n85).parent.m_n1)
  steps.look("example")
  player.press(page.m_back)
  enterMenu()
end
local function hasComponent() return T.UI.Components.create("ui://Example/BellWindow") ~= nil end

local function tab(building)
  for name, entries in pairs(T.UILogicMgr.Instance.MainMenuListDatas["Builds"]) do
    for _, entry in pairs(entries) do
      if entry.Name == building then return name end
    end
  end
end

-- A mod in English has players who read Chinese.
local language = T.TFMgr.Instance.lan
for _, other in ipairs{"cn", language} do
  T.TFMgr.Instance.lan = other
  T.UILogicMgr.Instance:Init()
  assert(tab("BellPress") and tab("BellPress") == tab("Loom"), "the press isn't among the workshops: " .. other)
end

assert(not hasComponent())
switch()
player.press(menu.m_n6)
local setup = steps.classic()
player.press(setup.contentPane.m_n271:getChildAt(0))
player.press(setup.contentPane.m_n285:getChildAt(0))
steps.enter(steps.begin(setup), "Bells")
assert(tab("ExampleFoundry") == tab("Loom"), "the foundry isn't among the workshops")
for _, country in ipairs{"Normal", "South"} do
  local crops = T.BiomenMgr.Instance:GetPlantFromGroup(country, "Plant")
  assert(crops:Contains("ExampleBellflower") and crops:Contains("Rice"), "fields take the crop beside those of the game")
end
local forge = T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Forge").Building.Produces
assert(forge[forge.Count - 1].ThingDef == "Item_ExampleBell", "the forge doesn't make the bell")
local greeting = steps.window("Wnd_Simple").contentPane
player.waitUntil("the guide's button", function() return player.captioned("Bells", T.Wnd_GameMain.Instance.UIInfo) end)
steps.look("greeting")
greeting.m_html:send(T.UI.EventType.ClickLink, "bell")
local bell = steps.window("Wnd_LuaWindowBase").contentPane
player.press(bell:getChild("ring"))
player.press(bell:getChild("ring"))
assert(bell:getChild("count").showing and bell:getChild("count").text:find("2"))
steps.look("bell")
player.press(bell:getChild("frame"):getChild("n5"))

T.LuaMgr.Instance:LoadAll()
game.run(1)
local bells = 0
player.find(function(e) bells = bells + (e.title == "Bells" and 1 or 0) end, T.Wnd_GameMain.Instance.UIInfo)
assert(bells == 1, "scripts that are read again leave their button on the screen")

-- The method has manuals, and the foundry a button for the bell: here for a new window.
game.lua("GameMain:GetMod('Example').bell = nil")
steps.window("Wnd_SelectGongs2"):Hide()
assert(T.PracticeMgr.Instance.SkillTree:GetGongTree("Gong_ExampleBell").Count > 5, "the method has no manuals")
local map = T.World.Instance.map
local foundry = require("colony").built("ExampleFoundry", nil, map:GetWalkableAround(map.BornCenter, 8, true, 2))
T.UILogicMgr.Instance.BasicMode:SelectThing(foundry)
game.frames(5)
steps.look("foundry")
player.press(player.captioned("Look at the bell"))
bell = steps.window("Wnd_LuaWindowBase").contentPane
game.noErrors()

-- A hook that fails is logged, and the window goes on. A name is no code.
game.lua("GameMain:GetMod('Windows').classes.ExampleBell.OnHide = function() error('cracked') end")
player.press(bell:getChild("frame"):getChild("n5"))
player.waitUntil("the window to close", function() return not steps.shown("Wnd_LuaWindowBase") end)
assert(game.lua([[return CS.Tolvaran.Wnd_Simple.CreateWindow("') intruded = ('1") == nil and not intruded]]))
assert(game.errors():find("cracked.*1 Error"))
game.lua("CS.Tolvaran.Wnd_Simple.CreateWindow('ExampleGreeting').window:Show()")
game.lua("GMod.Home:Tell('Story_ExampleBell')")
local story, root = steps.window("Wnd_StorySelect"), T.UI.Root.instance()
assert(root:getChildIndex(story) > root:getChildIndex(steps.window("Wnd_Simple")), "the greeting hides a story")
story:Hide()
player.press(steps.window("Wnd_Simple").contentPane:getChild("close"))
player.waitUntil("the button to answer", function() return not steps.shown("Wnd_Simple") end)
T.MapCamera.Instance:LookKey(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_ExampleBell")[0].Key)
player.point(game.width / 2, game.height / 2)
game.wheel(8)
game.frames(30)
steps.look("crane")

-- Without the mod the save is marked; with it, all is back.
game.save("with the bell")
local head = T.SaveMapHelper.ReadSlot(T.GameWatch.Instance.LoadFileID).MainSave.Head
local function fits() return select(2, T.ModsMgr.Instance:CheckMods(head.Ms)) end
T.GameWatch.Instance:Back2Menu(true, true)
enterMenu()
switch()
assert(not fits() and not hasComponent())
player.press(menu.m_n8)
local saves = steps.window("Wnd_NewSave")
local slot = player.waitUntil("the save", function() return saves.contentPane.m_n2:getChildAt(0) end)
assert(slot.m_error.visible, "the save isn't marked")
player.hover(slot)
game.frames(40)
steps.look("marked")
saves:HideImmediately()
switch()
assert(fits() and hasComponent())
game.load("with the bell")
assert(game.lua("return GameMain:GetMod('Example').rung") == 2)
assert(game.lua("return GameMain.SyncSave()"):find("Example 1:2", 1, true), "on a journey the crane greets again")
assert(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_ExampleBell").Count == 1)
game.noErrors()
