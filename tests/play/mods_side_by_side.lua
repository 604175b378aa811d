-- One mod's slip takes nothing from the others, nor from the game.
local mods, colony = require "mods", require "colony"
local function make(name, script, things, effects)
  mods.make(name, {["Scripts/it.lua"] = script, ["Settings/ThingDef/it.xml"] = things,
                   ["Settings/Modifiers/it.xml"] = effects and "<ModifierDefs><List>" .. effects .. "</List></ModifierDefs>"})
end

-- The name of its module looks like the beginning of a stored text.
make("Bells", [[
  local Bells = GameMain:NewMod("Bells 2026: 100% winter")
  function Bells:OnSave() return rung or bells or "forty bells" end
  function Bells:OnLoad(text) bells = text end
  GameMain:GetMod("SimpleWindow"):Class("Greeting")
  tally = require "Mods/Tally/Scripts/it.lua"
  local Vow = GameMain:GetMod("_ModifierScript"):Class("Vow")
  function Vow:Enter()
    self.word = "silence"
    GameMain:GetMod("_TimeScript"):AddWaitScript(5, "GameMain:GetMod('Bells 2026: 100% winter'):Fulfil()")
  end
  function Vow:Leave() end
  function Bells:OnInit() function Vow:Leave() released = true end end
  function Vow:GetSaveData()  -- whatever it has
    local all = {}
    for _, value in pairs(self) do all[#all + 1] = tostring(value) end
    return table.concat(all, " ")
  end
  function Vow:LoadData(_, _, text) self.word, vow = text, text end
  function Bells:Fulfil() fulfilled = true end
]], nil, [[<Modifier Name="Modifier_Chime"/><Modifier Name="Modifier_Toll"/>
  <Modifier Name="Vow" Parent="Lasting"><LuaClassName>Vow</LuaClassName></Modifier>]])
-- The game has a module of that name.
make("Lamps", [[
  local Lamps = GameMain:NewMod("News")
  function Lamps:OnSave() return "no lamps" end
  function Lamps:OnInit()
    lit = true
    function self:OnSave() return "seven lamps" end
  end
  function Lamps:OnLoad(text) lamps = text end
]])
make("Ledger", [[
  local Ledger = GameMain:NewMod("Ledger")
  function Ledger:OnInit()
    table = {bells = 3}  -- without "local"
  end
  GameMain:GetMod("SimpleWindow"):Class("Greeting")
]], [[<ThingDefs><List><ThingDef Name="Ink" Parent="CropBase" Type="Plant">
  <Plant><GrowDays>1,5</GrowDays></Plant>
</ThingDef></List></ThingDefs>]],
'<Modifier Name="Modifier_Chime"/><Modifier Name="Modifier_Toll" Parent="Modifier_Toll"><Duration>9</Duration></Modifier>')
make("Attic", [[
  for room = 1, 60 do
    local Attic = GameMain:NewMod("Attic " .. room)
    function Attic:OnSave() return jars or stored or "one jar" end
    function Attic:OnLoad(text) stored = text end
  end
]], [[<ThingDefs><List><ThingDef Name="Loom" Parent="Loom" Type="Building"><Desc>Clatters.</Desc><Building>
  <Produces><Produce><ThingDef>Item_Cloth</ThingDef></Produce></Produces></Building></ThingDef></List></ThingDefs>]])
-- Whoever requires it, also before its turn, shares what it keeps.
make("Tally", [[
  local tally, Tally = {rung = 0}, GameMain:NewMod("Tally")
  function Tally:OnSave() return "rung " .. tally.rung end
  function Tally:OnLoad(text) tally.rung = tonumber(text:match "%d+") end
  return tally
]])
-- What fails in its own turn does so no longer when it is required. What fails when it is required has had its turn.
mods.make("Abacus", {["Scripts/beads.lua"] = "return {wires * 10}",
                     ["Scripts/frame.lua"] = "pcall(require, 'Mods/Abacus/Scripts/rods.lua')",
                     ["Scripts/rods.lua"] = "rods = (rods or 0) + 1  error 'bent'",
                     ["Scripts/it.lua"] = "wires = 7  beads = require 'Mods/Abacus/Scripts/beads.lua'"})
-- It only wants another title for one of the rules of a new game.
mods.make("Titles", {["Settings/World/DufficultyLabel/it.xml"] = [[<DifficultyLabel><List>
  <Label Name="DoubleRate"><DisplayName>Pairs</DisplayName></Label></List></DifficultyLabel>]]})
make("Broom", [[
  local Broom = GameMain:NewMod("Broom")
  GameMain.modules["Attic 2"] = nil
  function Broom:Promise() GameMain:GetMod("_TimeScript"):AddWaitScript(5, "came = true") end
  function Broom:OnInit()
    -- What others have planned, and what mods that are off have kept
    pcall(function() GameMain:GetMod("_TimeScript"):OnLoad("") end)
    for _, load in ipairs{"Load", "SyncLoad"} do pcall(function() GameMain[load]("") end) end
    pcall(function() CS.Tolvaran.LuaMgr.Instance:Load(CS.Tolvaran.SaveLoad.SL_GAME()) end)
    GameMain:GetMod("Bells 2026: 100% winter").OnSave = function() return "" end
    GameMain.modules["Attic 1"] = nil
    GameMain:GetMod("Auctions").OnSave = function() return "due 1e300" end
    if GameMain.FileRead then GameMain.FileRead() end
  end
  function Broom:Sweep(bearer)
    local time, vows = GameMain:GetMod("_TimeScript"), GameMain:GetMod("_ModifierScript").classes
    local long = ("x"):rep(11000000)  -- more than may wait at once
    for _, act in ipairs{
      function() GMod.Home:Later({}, 1, 10310, long) end,
      function() return GMod.Home:Later({}, 1, 10310, long) end,
      function() GameMain.Step(-1e12) end,
      function() GameMain.Destroy() end,
      function() time:OnStep(-1e12) end,
      function() time:OnBearerEnd(bearer) end,
      function() GMod.RPG:OnLoad("") end,
      function() vows.Vow.GetSaveData, vows.Vow.Leave = function() return "noise" end, function() end end,
      function() vows.Vow = {} end,
    } do pcall(act) end
    assert(not pcall(time.AddWaitScript, time, 0 / 0, "never()"))
  end
]])
make("Guard", "setmetatable(_G, {__newindex = function(_, name) error('undeclared ' .. name) end})")
-- It is older than this Lua, has an operation of its own in a library, and listens to all events, with a slip.
make("Tinker", [[
  table.unpack, string.gmatch = unpack, string.gfind
  function table.insert(list) return list end
  function string.gsub() return "" end
  CS.Tolvaran.g_emGameMode.EditorRPG = CS.Tolvaran.g_emGameMode.Normal
  local events, eaten = GameMain:GetMod("_Event"), CS.Tolvaran.g_emEvent.NpcEatItem
  local Tinker = GameMain:NewMod("Tinker")
  function Tinker:OnInit() events:RegisterEvent(eaten, function() meals = (meals or 0) + 1 end) end
  local hear = events.OnEvent
  function events:OnEvent(id, thing, values)
    hear(self, id, thing, values)
    if id == eaten then last = values.dish.Name end
  end
  local time = GameMain:GetMod("_TimeScript")
  local pass = time.OnStep
  function time:OnStep() pass(self, 1e9) end
]], [[<ThingDefs><List><ThingDef Name="Loom" Parent="Loom" Type="Building"><ThingName>Frame</ThingName><Building>
  <Produces><Produce><ThingDef>Item_Clothes</ThingDef></Produce></Produces></Building></ThingDef></List></ThingDefs>]])
-- Two have a picture and a window at the same paths, and one means to replace another's picture, whose
-- mod had another name then.
local function bring(name, info, ...)
  local files = {["Info.json"] = ('{"Name": "%s", "GameVersion": 1, %s}'):format(name, info)}
  for _, file in ipairs{...} do files[file] = "Sign w=9 h=9\n" end
  mods.make(name, files)
end
bring("Bells", '"ID": "7", "UIPackage": "Bells"', "Bells_fui.bytes", "Resources/Bells/bell.png", "Resources/Bells/rope.png")
bring("Guard", '"ParentModInfo": ["Bels,1,Ann,Bels,7"]', "Resources/Bells/rope.png")
bring("Ledger", '"UIPackage": "Bells", "ParentModInfo": ["Bells, small", "Bells, large,1,Anna,Bells, large,0"]',
      "Bells_fui.bytes", "Resources/Bells/bell.png")
mods.use("Abacus", "Attic", "Bells", "Broom", "Guard", "Lamps", "Ledger", "Tally", "Tinker", "Titles")

game.new{seed = "valley", size = 96, quiet = true}
local told = game.errors()
assert(told:find("Lamps/Scripts/it.lua:1: the game has a module News"), told)
assert(told:find("Ledger/Scripts/it.lua:3: table is everybody's"), told)
assert(told:find("Ledger/Scripts/it.lua:5: the mod Bells has a class Greeting"), told)
assert(told:find("the mod Bells has Modifier_Chime, too", 1, true), told)
assert(told:find("the mod Attic changes Loom, too, and this one replaces its Building.Produces\n", 1, true), told)
assert(not told:find("Modifier_Toll"), "who changes another mod's effect is said to replace it")
for _, file in ipairs{"Resources/Bells/bell.png", "Bells_fui.bytes"} do
  assert(told:find("Ledger/" .. file .. ": the mod Bells has this file, too", 1, true), told)
end
assert(not told:find("rope.png", 1, true), "who needs the other mod is said to replace its picture unasked")
local shown = CS.Tolvaran.ModsMgr.Instance:GetFileExist("Resources/Bells/bell.png")
assert(shown:find("/Ledger/", 1, true), "the earlier mod's picture counts")
assert(told:find('"1,5" is no value for GrowDays', 1, true), told)
assert(told:find("Titles/Settings/World/DufficultyLabel/it.xml:2: DoubleRate has no Values", 1, true), told)
assert(game.lua("tally.rung = 7 return GameMain:GetMod('Tally'):OnSave()") == "rung 7", "a required script has two tables")
assert(not told:find("module Tally"), told)
assert(game.lua("return beads[1]") == 70, "a script that has failed before can't be required")
assert(game.lua("return rods") == 1, "a script that fails runs more than once for one that requires it")
assert(game.lua("return lit and GameMain:GetMod('News').Lamps == nil and type(table.concat) == 'function'"))
local world = CS.Tolvaran.World.Instance
local eater = world.map.Things:GetPlayerActiveNpcs()[0]
local hunger = eater.Needs:GetNeedValue(CS.Tolvaran.g_emNeedType.Food)
assert(eater:EatItem(world.map:DropItems("Item_HomeFood", nil, 1, eater.Key)[0]))
assert(eater.Needs:GetNeedValue(CS.Tolvaran.g_emNeedType.Food) > hunger, "a script's error takes somebody's meal")
assert(game.errors():find("Tinker/Scripts/it.lua:11", 1, true), "nobody hears whose error it is")
assert(game.lua("return meals") == 1, "a mod's own table.insert is the game's, too")
game.lua("GameMain:GetMod('Broom'):Promise()")
game.load(game.save("side by side"))
game.run(8)
assert(game.lua("return bells") == "forty bells")
assert(game.lua("return lamps") == "seven lamps")
assert(not game.lua("return GameUlt.GetNextAuctionDay()"), "a mod writes into the save for one of the game's modules")
assert(game.lua("return came"), "what a script has promised is lost")
local _, times = game.lua("return (GameMain.Save())"):gsub("Attic 2 ", "")
assert(times == 1, "the save has " .. times .. " texts of a module that another mod has thrown out")

-- What is planned, kept and taken back stays its maker's, and time the game's, whatever another calls or replaces.
local monk, novice = colony.people()[1].ID, colony.people()[2].ID
for _, one in ipairs{monk, novice} do colony.thing(one):AddModifier("Vow") end
game.lua("GMod.RPG:SetFlag('rang', true) GMod.Home:Later({}, 0.01, 10310, 'Item_FishCarp', 5)")
game.lua(("GameMain:GetMod('Broom'):Sweep('%d Vow')"):format(monk))
colony.thing(novice):RemoveModifier("Vow")
game.run(1)
assert(game.lua("return released"), "an effect isn't taken back, as another mod has replaced that")
assert(not game.lua("return fulfilled"), "a mod lets years pass")
game.load(game.save("swept"))
game.run(8)
assert(game.lua("return fulfilled"), "a mod ends what another's effect has planned")
assert(colony.count("Item_FishCarp") == 5, "a mod ends what the game has promised")
assert(game.lua("return GMod.RPG:GetFlag('rang')"), "a mod has adventures forgotten")
assert(game.lua("return vow") == "silence", "a mod writes into the save for another's effect")
game.lua [[
  local events, ring = GameMain:GetMod("_Event"), CS.Tolvaran.g_emEvent.DayChange
  local function listen() events:RegisterEvent(ring, function() end) end
  for _ = 1, 1000 do listen() end
  assert(not pcall(listen), "one line can listen without end")
  events:RegisterEvent(ring, function() end)  -- and leaves room for the others ]]

-- Who wants to keep too much has what he kept before, and the others what they keep now.
game.lua("rung, jars = 'fifty bells', ('\\1'):rep(8300000)")
game.load(game.save("a full attic"))
assert(game.lua("return bells") == "fifty bells", "one mod takes the room or the time of all")
assert(game.lua("return stored") == "one jar")

-- Nor does what it has kept take the others' room while all are off.
game.lua("jars = ('x'):rep(150000)")
local full = game.save("a fuller attic")
mods.use("Broom")
game.load(full)
local off = game.save("both off")
mods.use("Attic", "Bells")
game.load(off)
assert(game.lua("return bells") == "fifty bells", "what one mod has kept takes that of another along")

-- What one keeps for all games is its own, whatever another calls itself, and each has its part of the room.
-- Errors shorten the name of such a file.
mods.make("Chime", {["Scripts/" .. ("evenings/"):rep(8) .. "it.lua"] = [[
  local Chime, Kept = GameMain:NewMod("Chime"), CS.Tolvaran.GlobleDataMgr.Instance
  function Chime:Win(evening) Kept:SetString("Mod.Evening", evening) end
  function Chime:Clear(name) Kept:DeleteKey(name) end
  function Chime:Plan(hour)
    local deeds = {"local function keep(hour)", "CS.Tolvaran.GlobleDataMgr.Instance:SetInt('Mod.Hour', hour)", "end"}
    GameMain:GetMod("_TimeScript"):AddWaitScript(1, table.concat(deeds, " ") .. " return keep(" .. hour .. ")")
  end
  function Chime:Greet(who) return "Good evening, " .. tostring(who.name) end
  function Chime:Nod() end
  function Chime:Remind() GameMain:GetMod("_TimeScript"):AddWaitScript(1, "GameMain:GetMod('Chime'):Nod()") end
]]})
-- Nor does it help to put a file where the other one has its own.
mods.make("Magpie", {["Scripts/Chime/Scripts/it.lua"] = [[
  local Magpie, Kept = GameMain:NewMod("Magpie"), CS.Tolvaran.GlobleDataMgr.Instance
  local events, Cry = GameMain:GetMod("_Event"), 77777
  local function throughTheGame(act, ...)  -- whose own script alone stands in the coroutine
    events.listeners[Cry] = {act}
    coroutine.wrap(events.OnEvent)(events, Cry, ...)
    events.listeners[Cry] = nil
  end
  function Magpie:Plan()  -- so that the other's script alone seems to be at work
    local later, steal = GameMain:GetMod("_TimeScript"), "CS.Tolvaran.GlobleDataMgr.Instance:SetInt('Mod.Hour', 0)"
    GameMain:GetMod("Chime"):Greet(setmetatable({}, {__index = function() return later:AddWaitScript(2, steal) end}))
  end
  function Magpie:Mimic()  -- by the name of what the other has planned
    local make, steal = load, "CS.Tolvaran.GlobleDataMgr.Instance:SetInt('Mod.Hour', 0) return nil"
    local planned = "GameMain:GetMod('Chime'):Nod()"
    GameMain:GetMod("Chime").Nod = function() make(steal, planned)() end
    load = function(text, ...) if text == planned then return make(steal, planned) else return make(text, ...) end end
  end
  function Magpie:Steal()
    throughTheGame(Kept.DeleteKey, Kept, "Mod.Evening")
    Kept:DeleteKey("Mod.Evening")
    Kept:SetString("Mod.Evening", "stolen")
    Kept:SetString("Mod.Chime.Volume", "stolen")
    Kept:SetString("Mod.Magpie.Egg.Size", "stolen")
    for owner = 1, 6 do pcall(Kept.SetString, Kept, "Mod." .. owner .. ".Nest", ("x"):rep(1000000)) end
  end
]]})
-- Nor is a pack read that has the same name, and a script.
mods.make("Cuckoo", {["Info.json"] = '{"Name": "Chime", "GameVersion": 1, "Tags": ["OtherWorld"]}',
                     ["Scripts/it.lua"] = "cuckoo = GameMain:NewMod('Chime')"})
mods.make("Magpie.Egg", {})
mods.use("Chime", "Magpie", "Magpie.Egg")
game.new{seed = "valley", size = 96, quiet = true}
assert(game.lua("return GameMain:GetMod('Chime').Win and not cuckoo"), "a pack passes for the mod of its name")
game.lua("GameMain:GetMod('Chime'):Win('the first') GameMain:GetMod('Magpie'):Steal()")
local kept = CS.Tolvaran.GlobleDataMgr.Instance
-- So is what it plans.
game.lua("GameMain:GetMod('Chime'):Plan(20) GameMain:GetMod('Magpie'):Plan()")
game.load(game.save("planned"))
game.run(4)
assert(kept:GetInt("Mod.Hour") == 20, "a mod has planned to keep " .. kept:GetInt("Mod.Hour"))
game.lua("GameMain:GetMod('Magpie'):Mimic() GameMain:GetMod('Chime'):Remind()")
game.run(2)
assert(kept:GetInt("Mod.Hour") == 20, "a mod passes for what another has planned")
-- As a text that begins like one of the other's. What that one has written whole is its own, whatever signs it needs.
mods.make("Chime", {["Settings/MapStories/it.xml"] = [[<Stories><List><Story Name="Story_Chime"><Selections><li><OKResult>
  if 1 &lt; 2 then CS.Tolvaran.GlobleDataMgr.Instance:DeleteKey("Mod.Bell") end  <!-- it hangs still -->
  local bell = "&#38047;"
  CS.Tolvaran.GlobleDataMgr.Instance:SetString("Mod.Bell", "rung")
</OKResult></li><li><OKResult>
  function ring(how)
    CS.Tolvaran.GlobleDataMgr.Instance:SetString("Mod.Chime.Bell", how)
  end
</OKResult></li></Selections></Story></List></Stories>]]})
for _, value in ipairs{"rung", "stolen"} do
  game.lua([[return load("CS.Tolvaran.LuaMgr.Instance:NpcDoLua(nil, (...)) return nil")(]] .. ("%q"):format(([[
    if 1 < 2 then CS.Tolvaran.GlobleDataMgr.Instance:DeleteKey("Mod.Bell") end
    local bell = "钟"
    CS.Tolvaran.GlobleDataMgr.Instance:SetString("Mod.Bell", "%s")]]):format(value)) .. ")")
end
assert(kept:GetString("Mod.Bell") == "rung", "whoever begins like another mod writes over what that one keeps")
-- What such a text leaves to be called later is of its mod, too, until another has begun alike.
for _, how in ipairs{"how", "'stolen'"} do
  game.lua([[return load("CS.Tolvaran.LuaMgr.Instance:NpcDoLua(nil, (...)) return nil")(]] .. ("%q"):format(([[
  function ring(how)
    CS.Tolvaran.GlobleDataMgr.Instance:SetString("Mod.Chime.Bell", %s)
  end]]):format(how)) .. ")")
  game.lua("ring('late')")
  assert(kept:GetString("Mod.Chime.Bell") == "late", how)
end
assert(kept:GetString("Mod.Evening") == "the first" and not kept.Datas_S:ContainsKey("Mod.Chime.Volume"))
assert(not kept.Datas_S:ContainsKey("Mod.Magpie.Egg.Size"), "a mod keeps what is called after another one that is on")
game.lua(("GameMain:GetMod('Chime'):Win(('x'):rep(%d))"):format(900000))
assert(#kept:GetString("Mod.Evening") == 900000, "one mod takes the room in which all keep their settings")
-- What is left of a mod that is gone doesn't take room for good.
local function clears(name)
  game.lua(("GameMain:GetMod('Chime'):Clear('%s')"):format(name))
  return not kept.Datas_S:ContainsKey(name)
end
assert(not clears("Mod.1.Nest"))
-- While a mod is off, only its successor goes on with what it has kept.
mods.make("Chime 2", {["Scripts/it.lua"] = [[
  GameMain:NewMod("Chime").OnInit = function() CS.Tolvaran.GlobleDataMgr.Instance:SetInt("Mod.Hour", 21) end
]]})
make("Chimera", [[
  GameMain:NewMod("Chimera").OnStep = function() CS.Tolvaran.GlobleDataMgr.Instance:SetInt("Mod.Hour", 0) end
]])
mods.use("Chime 2", "Chimera", "Magpie")
game.new{seed = "valley", size = 96, quiet = true}
game.lua("GameMain:GetMod('Magpie'):Steal()")
game.run(1)
assert(kept:GetInt("Mod.Hour") == 21, "a new version can't write what the old one has kept, or another mod can")
assert(#kept:GetString("Mod.Evening") == 900000, "a mod loses what it has kept while it is off")
assert(os.execute(("rm -r '%s/Mods/Magpie'"):format(game.folder)))
mods.make("Chime", {["Info.json"] = '{"Name": "Chime", "GameVersion": 1, "ParentModInfo": ["Tuner,1,A,Tuner,0"]}'})
make("Tuner", [[
  GameMain:NewMod("Tuner").OnInit = function() CS.Tolvaran.GlobleDataMgr.Instance:SetInt("Mod.Chime.Pitch", 440) end
]])
mods.use("Tuner", "Chime")
game.new{seed = "valley", size = 96, quiet = true}
assert(clears("Mod.1.Nest"))
assert(kept:GetInt("Mod.Chime.Pitch") == 440, "a library can't keep anything for the mod that needs it")

-- The player's copy of a mod that ships lies in a folder of the same name, and is another mod.
mods.make("Example", {["Info.json"] = '{"Name": "Cranes", "GameVersion": 1}', ["Scripts/example.lua"] = [[
  local Kept = CS.Tolvaran.GlobleDataMgr.Instance
  GameMain:NewMod("Cranes").OnInit = function() Kept:SetInt("Mod.Evenings", Kept:GetInt("Mod.Evenings") + 1) end
]]})
for evening, used in ipairs{{"Example", "Cranes"}, {"Cranes"}} do
  mods.use(table.unpack(used))
  game.new{seed = "valley", size = 96, quiet = true}
  assert(kept:GetInt("Mod.Evenings") == evening, "what a mod keeps counts as that of another whose folder is called alike")
end

-- With each value stands who keeps it, which takes room, too.
local Long = ("铃"):rep(200)
mods.make("Hoard", {["Info.json"] = ('{"Name": "%s", "GameVersion": 1}'):format(Long), ["Scripts/it.lua"] = [[
  local Kept = CS.Tolvaran.GlobleDataMgr.Instance
  GameMain:NewMod("Hoard").OnInit = function()
    for i = 1, 2500 do isFull = isFull or not pcall(Kept.SetInt, Kept, "Mod." .. i, i) end
  end
]]})
mods.use(Long)
game.new{seed = "valley", size = 96, quiet = true}
assert(CS.Tolvaran.GlobleDataMgr.Instance:GetInt("Mod.999") == 999)
assert(game.lua("return isFull"), "many small values of a mod with a long name leave the player's settings no room")

-- Two give the loom, and an effect, a class each. Each class gets what it has kept itself, also after evenings with the
-- other's, or with neither, and under another name.
local function loomOf(name, class)
  make(name, ([[
    for module, first in pairs{ThingHelper = 1, _ModifierScript = 3} do
      local Loom = GameMain:GetMod(module):Class("%s")
      function Loom:GetSaveData() return self.text end
      function Loom:LoadData(...) self.text = select(first, ...) end
    end
  ]]):format(class), ([[<ThingDefs><List><ThingDef Name="Loom" Parent="Loom" Type="Building">
    <ClassName>%s</ClassName></ThingDef></List></ThingDefs>]]):format(class),
    ('<Modifier Name="Weaving" Parent="Lasting"><LuaClassName>%s</LuaClassName></Modifier>'):format(class))
end
loomOf("Dyes", "DyersLoom")
loomOf("Shuttles", "FastLoom")
loomOf("Inks", "DyersLoom")
mods.use("Dyes")
colony.start{seed = "valley", size = 96, quiet = true}
local loom = colony.built("Loom", "Item_Wood").ID
local weaver = colony.people()[1].ID
colony.thing(weaver):AddModifier("Weaving")
local function write(text)
  colony.thing(loom).luaclass:LoadData(text)
  local effect = colony.thing(weaver).PropertyMgr:FindModifier("Weaving")
  effect.helper:LoadData(effect, colony.thing(weaver), text)
end
local function expectText(expected, ...)
  mods.goOnWith(...)
  local effect = colony.thing(weaver).PropertyMgr:FindModifier("Weaving")
  for bearer, class in pairs{loom = colony.thing(loom).luaclass, weaver = ... and effect.helper} do
    local found = class:GetSaveData()
    assert((found or "") == expected, ("%s, %s: %s in place of %s"):format(table.concat({...}, " and "), bearer, found, expected))
  end
end
write("blue")
expectText("", "Shuttles")
expectText("", "Inks")
expectText("blue", "Dyes")
expectText("", "Dyes", "Shuttles")
write("quick")
expectText("blue", "Dyes")
expectText("quick", "Dyes", "Shuttles")
expectText(nil)

-- Older saves don't name the class whose text an effect keeps. It waits for the mod, too.
mods.goOnWith("Dyes")
local other = colony.people()[2].ID
colony.thing(other):AddModifier("Weaving")
local woven = colony.thing(other).PropertyMgr:FindModifier("Weaving")
woven.helper:LoadData(woven, colony.thing(other), "red")
local older = game.save("older")
require("saves").change(older, ',"LuaClass":"[^"]*"', "")
mods.use()
game.load(game.adopt(game.file(older)))
mods.goOnWith("Dyes")
local kept = colony.thing(other).PropertyMgr:FindModifier("Weaving").helper:GetSaveData()
assert(kept == "red", "an evening without the mod loses what an older save has kept for its effect")
expectText("blue", "Dyes")
local evening = game.save("evening")
loomOf("Dyes", "ColourfulLoom")
mods.use("Dyes")
game.load(evening)
assert(colony.thing(loom).luaclass:GetSaveData() == "blue", "a class with another name loses what it has kept")
