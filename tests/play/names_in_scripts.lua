-- A script that names what doesn't exist is told so: with its own place, the nearest name, and in the list of mods.
local mods = require "mods"
local T = CS.Tolvaran
mods.make("Chili", {
  ["Scripts/chili.lua"] = [[
local Chili = GameMain:NewMod("Chili")
function Chili:OnInit() GameMain:GetMod("_Event"):RegisterEvent(CS.Tolvaran.g_emEvent.DayChanged, print) end
function Chili:OnInt() end
function Chili:OnStepp() end
function Chili:OnSaves() end
function Chili:OnLoad() end
function Chili:OnLoads() end
function Chili:Leave() end
function Chili:Render() end
function Chili:HotKey() end
function Chili:Wrong(me, call) Calls[call](me, me.npcObj) end
]],
  ["Scripts/pot.lua"] = [[
local Pot = GameMain:GetMod("ThingHelper"):Class("ChiliPot")
function Pot:OnStep() GameMain:GetMod("Chili"):Render() end
local Menu = GameMain:GetMod("Windows"):Class("ChiliMenu")
function Menu:OnShow() end
function Menu:Init() self:Update() end
function Menu:Update() end
require("Mods/Chili/lib/more.lua")
]],
  ["lib/more.lua"] = "print(CS.Tolvaran.g_emEvent.DayChnge)",
  ["Settings/Practice/Tree/chili.xml"] = [[<SkillTree><List>
    <Node Name="Chili_Shield" Parent="Gong_1_Shui_Shield" Gong="Gong_8_Jin" /></List></SkillTree>]],
  ["Settings/MapStories/chili.xml"] = [[<Stories><List><Story Name="Story_Chili"><Desc>Hot</Desc><Selections>
    <li><Display>Eat</Display><OKResult>me:AddDamageRandomPart(0, "Bruise", 0.3)</OKResult></li>
    <li><Display>Drink</Display><OKResult>me:AddMsg("More than " .. water)</OKResult></li>
  </Selections></Story></List></Stories>]],
})
mods.make("Salt", {["Scripts/salt.lua"] = [[
local Menu = GameMain:GetMod("Windows"):Class("SaltMenu")
function Menu:Init() GameMain:GetMod("Chili"):HotKey() end
function Menu:OnEventListener(event) self[event.data](self) end
function Menu:Hide() end
]]})
mods.use("Chili", "Salt")
game.errors()
game.new{seed = "valley", size = 96, quiet = true}

-- What a mod's operation asks, and what its author hears
local cases = {
  {"map:DropItems('Item_Rcie', nil, 1, him.Key)", "there is no ThingDef Item_Rcie; did you mean Item_Rice?"},
  {"him.def.Type = 0", "Type can't be written: the game finds this ThingDef by it"},
  {"him.def.Name = 'Nix'", "Name can't be written: the game finds this ThingDef by it"},
  {"CS.Tolvaran.FightMgr.Instance:GetSkillDef('God_TigerRoar'):set_Name('Nix')", "Name can't be written: the game finds this "},
  {"CS.Tolvaran.GameUlt.SetTypeValue(him, 'def.Name', 'Nix')", "Name can't be written: the game finds this ThingDef by it"},
  {"him:AddMood(nil)", "there is no NpcMoodDef nil"},
  {"me:AddMsg('{0} and {1}', 1)", "nothing is put in the place of {1}"},
  {"him:AddMood('Eat11')", "there is no NpcMoodDef Eat11; did you mean Eat1?"},
  {"him:AddModifier('Modifier_Nix')", "there is no ModifierDef Modifier_Nix"},
  {"me:UnLockGong('Gong_Nix')", "there is no GongDef Gong_Nix"},
  {"me:DropEsoteric('Esoterica_Nix')", "there is no EsotericaDef Esoterica_Nix"},
  {"me:GetProperty('MoveSpede')", "there is no PropertyDef MoveSpede; did you mean MoveSpeed?"},
  {"me:UnLockPlace('Place_BigBambo')", "there is no PlaceDef Place_BigBambo; did you mean Place_BigBamboo?"},
  {"me:CheckFeature('Nix')", "there is no NpcFeatureDef Nix"},
  {"world:GetItemCount('Item_Wod')", "there is no ThingDef Item_Wod; did you mean Item_Wood?"},
  {"pcall(world.BeginWeather, world, 'SunyDay')", "there is no WeatherDef SunyDay; did you mean SunnyDay?"},
  {"CS.Tolvaran.UI.Components.create('ui://Chili/WndBtn')", "there is no component Chili/WndBtn; did you mean WndBnt?"},
  {"CS.Tolvaran.ThingMgr.Instance:AddNpc('Rabit', him.Key, map, CS.Tolvaran.g_emFightCamp.None)",
   "there is no RaceDef Rabit; did you mean Rabbit?"},
  {"CS.Tolvaran.MapStoryMgr.Instance:TriggerStorySelection('Story_Home_Nst', him)",
   "there is no MapStoryDef Story_Home_Nst; did you mean Story_Home_Nest?"},
  -- Numbers that would stay in sums for good; as much as there is room for is another thing, and so is a text.
  {"him:AddLing(math.huge) him:AddMaxAge(math.huge) him:AddModifier('Modifier_Dan_Warm', 1 / 0)",
   "argument 2 of AddModifier is Infinity: was"},
  {"me:AddMsg('{0}% won', 0 / 0) him:AddHealth(0 / 0)", "argument 1 of AddHealth is NaN: was"},
  {"him:DynamicAddLing(0 / 0)", "argument 1 of DynamicAddLing is NaN: was"},
  {"if not CS.Tolvaran.World.RandomRate(0 / 0) then him.LingV = 0 / 0 end", "LingV must be a number: was"},
}
local log = game.errors()
assert(log:find("chili.xml:2: Chili_Shield can't be learned: it needs ", 1, true), log)
assert(log:find("Chili/Scripts/chili.lua:3: Chili.OnInt is never called; did you mean OnInit?", 1, true), log)
assert(log:find("Chili/Scripts/chili.lua:4: Chili.OnStepp is never called; did you mean OnStep?", 1, true), log)
assert(log:find("Chili/Scripts/chili.lua:5: Chili.OnSaves is never called; did you mean OnSave?", 1, true), log)
assert(log:find("Chili/Scripts/chili.lua:8: Chili.Leave is never called; did you mean OnLeave?", 1, true), log)
assert(log:find("Chili/Scripts/pot.lua:2: ChiliPot.OnStep is never called; did you mean Step?", 1, true), log)
assert(log:find("Chili/Scripts/pot.lua:4: ChiliMenu.OnShow is never called; did you mean OnShown?", 1, true), log)
for _, own in ipairs{"OnLoads", "Render", "Update", "HotKey", "Hide"} do assert(not log:find(own, 1, true), log) end
assert(log:find("Chili/Scripts/chili.lua:2: g_emEvent has no such event", 1, true), log)
assert(log:find("Chili/Scripts/chili.lua:2: g_emEvent has no DayChanged; did you mean DayChange?", 1, true), log)
assert(log:find("[^/]Chili/lib/more%.lua:1: g_emEvent has no DayChnge"), "whose file it is that another requires: " .. log)
-- Members that are nearly called so
local slips = {
  {"return him.Nmae", "Npc has no Nmae; did you mean Name?"},
  {"return CS.Tolvaran.World.Instance.Map", "World has no Map; did you mean map?"},
  {"return map.Things:GetPlayerActiveNpcs().Cuont", "a list has no Cuont; did you mean Count?"},
  {"map.Things:GetItemCount('Item_Wood')", "ThingsData has no GetItemCount; did you mean world:GetItemCount?"},
  {"him:AddMod('Eat1')", "(method 'AddMod'): Npc has no AddMod; did you mean AddMood?"},
  {"me:AddMood('Eat1')", "NpcLuaHelper has no AddMood; did you mean npcObj:AddMood?"},
  {"GMod.Home:Tel('Story_Home_Nest')", "(method 'Tel'); did you mean Tell?"},
  {"CS.Tolvaran.World.RandomRat(0.3)", "(field 'RandomRat'): World has no RandomRat; did you mean RandomRate?"},
  {"return CS.Tolvaran.Wrld.Instance", "(field 'Wrld'); did you mean World?"},
  {"return CS.Tolvaran.g_emFightCamp.Nun", "g_emFightCamp has no Nun, only None"},
  {"CS.Tolvaran.UI.Components.create('ui://InGame/WndBnt'):getChild('titel'):getChild('icon')",
   "WndBnt has no element titel; did you mean title?"},
  {"CS.Tolvaran.UI.Components.create('ui://InGame/WndBnt'):getChild('titel').text = tostring(him)",
   "attempt to index a nil value: WndBnt has no element titel; did you mean title?"},
  {"GameMain:GetMod('Chilli'):Wrong()", "a nil value: there is no module Chilli; did you mean Chili?"},
}
for _, slip in ipairs(slips) do table.insert(cases, slip) end
for i, case in ipairs(cases) do
  local _, failed = pcall(game.lua, ([[
    map = CS.Tolvaran.World.Instance.map
    Calls = Calls or {}
    Calls[%d] = load("local me, him = ... " .. %q, "Chili/Scripts/case%d.lua")
    GameMain:GetMod("Chili"):Wrong(map.Things:GetPlayerActiveNpcs()[0].LuaHelper, %d)
  ]]):format(i, case[1], i, i))
  log = game.errors() .. tostring(failed)
  assert(log:find(('Chili/Scripts/case%d.lua"]:1: '):format(i), 1, true) and log:find(case[2], 1, true), case[1] .. ": " .. log)
  assert(not log:find(case[2], select(2, log:find(case[2], 1, true)) + 1, true), "it is told twice: " .. log)
end

-- What stands in a definition has no file of its own. The log names the one where it is written.
for answer, fault in ipairs{"there is no NpcDamageDef Bruise;", "attempt to concatenate a nil value"} do
  game.errors()
  T.MapStoryMgr.Instance:DidStorySelect("Story_Chili", T.World.Instance.map.Things:GetPlayerActiveNpcs()[0], answer - 1, "", "")
  log = game.errors()
  assert(log:find(("MapStories/chili.xml:%d: [me:"):format(answer + 1), 1, true) and log:find(fault, 1, true), log)
end

-- A question that tells plants from people
game.errors()
game.lua([[
  Calls[0] = load("local me, him = ... return him.IsRest", "Chili/Scripts/question.lua")
  GameMain:GetMod("Chili"):Wrong(map.Things:GetPlayerActiveNpcs()[0].LuaHelper, 0)
]])
log = game.errors()
assert(not log:find("IsRest", 1, true), log)

-- A script can make a definition like another one. It stays itself, or a save would lose all that there is of it.
game.lua [[
  local T = CS.Tolvaran
  local rice = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Rice")
  local wall = T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Wall")
  T.GameUlt.CopyJsonProperty(wall, rice)
  T.GameUlt.MergeClass(rice, wall)
  assert(rice.ThingName == wall.ThingName, "it is no more like the other one")
  assert(rice.Name == "Item_Rice" and rice.Type == T.g_emThingType.Item, "rice is now a " .. rice.Name)
]]
