-- What a mod has left in a save ends with the mod. The game's own scripts go on, and those of the other mods.
local mods = require "mods"
local T = CS.Tolvaran
local Caravan = [==[
  local Caravan = GameMain:NewMod("Caravan")
  GMod.Road = {Toll = function() tolls = (tolls or 0) + 1 end}
  function Caravan:Come(goods) came, times = goods, (times or 0) + 1 end
  function Caravan:Plan(season)
    GameMain:GetMod("_TimeScript"):AddWaitScript(9, table.concat({"returns = 'in " .. season .. "'", "years = " .. 1}, " "))
  end
  function Caravan:OnSave() return ledger end
  function Caravan:OnLoad(text) ledger = text end
  local Cart = GameMain:GetMod("ThingHelper"):Class("Cart")
  function Cart:Init() cart = self end
  function Cart:GetSaveData()
    whip = self.whip and self.whip.ID
    return self.load
  end
  function Cart:LoadData(text) self.load = text end
  local Haste = GameMain:GetMod("_ModifierScript"):Class("Haste")
  function Haste:GetSaveData() return "half a day" end
  function Haste:LoadData(_, _, text) haste = text end
]==]
local Cart = [[<ThingDefs><List><ThingDef Name="Item_Cart" Parent="ItemBase" Type="Item">
  <ThingName>Cart</ThingName><ClassName>Cart</ClassName>
</ThingDef></List></ThingDefs>]]
local Spell = [[<Spells><List><Spell Name="Spell_Guard"><DisplayName>Guard</DisplayName></Spell></List></Spells>]]
local Haste = [[<ModifierDefs><List><Modifier Name="Haste"><LuaClassName>Haste</LuaClassName></Modifier></List></ModifierDefs>]]
local Tithe = [[<Stories><List><Story Name="Story_Tithe"><Desc>Tithe</Desc><Selections><li><Display>Later</Display>
  <OKResult>GameMain:GetMod("_TimeScript"):AddWaitScript(9,
    "GameMain:GetMod('_TimeScript'):AddWaitScript(9, \"tithe = 'paid &amp; noted'\")")</OKResult>
</li></Selections></Story></List></Stories>]]
local Secret = "ID\tName\tDoLua\n" .. "ID\tName\tDoLua\n" ..
  [[9001	Toll	GameMain:GetMod("_TimeScript"):AddWaitScript(9, "secret = 'told'")]] .. "\n"
local function make(name, script, tags, things, spells, effects)
  T.GameWatch.Instance.ReloadSettings = true  -- as the menu does
  local info = '{"Name": "%s", "GameVersion": 1.2, "Version": 1, "ID": "%d", "Tags": [%s]}'
  return mods.make(name, {["Info.json"] = info:format(name, #name, tags or ""), ["Scripts/it.lua"] = script,
                           ["Settings/ThingDef/it.xml"] = things, ["Settings/Practice/Spell/it.xml"] = spells,
                           ["Settings/Modifiers/it.xml"] = effects,
                           ["Settings/MapStories/it.xml"] = name == "Caravan" and Tithe or nil,
                           ["Settings/Jianghu/Secret/Type/it.txt"] = name == "Caravan" and Secret or nil,
                           ["Blueprint/1/Content.json"] = "{}"})
end
local pack = make("Friendly people", nil, '"OtherWorld"', (Cart:gsub("<Class.-\n", ""):gsub("Cart", "Gift")))
make("Caravan", Caravan, nil, Cart, Spell, Haste)
-- Its only script stands in a definition.
local clinging = mods.make("Clinging", {
  ["Info.json"] = '{"Name": "Clinging", "GameVersion": 1, "Version": 1, "ID": "99", "Tags": ["OtherWorld"]}',
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Burr" Parent="ItemBase" Type="Item">
    <Item><Elixir><Script>clung = 1</Script></Elixir></Item></ThingDef></List></ThingDefs>]],
})
mods.use("Friendly people", "Caravan", "Clinging")

game.new{seed = "valley", size = 96, quiet = true}
for _ = 1, 2000 do
  assert(T.PracticeMgr.Instance:RandomSpellName() ~= "Spell_Guard", "a spell is drawn that a mod has left without a picture")
end
game.lua([==[
  local later = GameMain:GetMod("_TimeScript")
  local text = [[
    clung = (clung or 0) + 1
    GameMain:GetMod("_TimeScript"):AddWaitScript(1, ("local text = %q "):format(text) .. text)
  ]]
  later:AddWaitScript(1, ("local text = %q "):format(text) .. text)
  for i = 1, 1000 do later:AddWaitScript(9, "junk = " .. i) end
  later:AddWaitScript(9, "tithe = 'paid & noted'")
  later:AddWaitScript(9, "secret = 'told'")
  later:AddWaitScript(9.5, "CS.Tolvaran.FightMapMgr.Instance:NoOpenBorderAttack()")  -- as the game does
  for _ = 1, 100 do
    later:AddWaitScript(10, "GMod.Home:Heard()")
    later:AddWaitScript(10, "GMod.Road:Toll()")
  end
  local somebody = CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  somebody:AddSaveBtnData("Cling", "", "clung = 1", "", "")
  somebody:AddSaveBtnData("Buy", "", "GameMain:GetMod('Caravan'):Come(me)", "", "")
  GameMain:GetMod("_TimeScript"):AddWaitScript(9, 'GMod.Home:Heard("Story_Home_Nest", -1)')
  for _ = 1, 3000 do
    GameMain:GetMod("_TimeScript"):AddWaitScript(9, 'GameMain:GetMod("Caravan"):Come("silk, tea")')
  end
  GameMain:GetMod("Caravan"):Plan("spring")
  ledger = "forty days of trade"
  local whip = CS.Tolvaran.ItemRandomMachine.RandomItem("Item_Staff")
  CS.Tolvaran.World.Instance.map:DropItems("Item_Cart", "", 1, somebody.Key)
  CS.Tolvaran.World.Instance.map:DropItems("Item_Gift", "", 1, somebody.Key)
  cart.whip = whip
  cart.load = "salt"
  somebody:AddModifier("Haste")
]==])
game.run(5)
assert(game.lua("return clung") > 2)
local save = game.save("clung to")
local whip = game.lua("return whip")
local attack = ("NoOpenBorderAttack"):gsub(".", function(letter) return ("%02x"):format(letter:byte()) end)
local function countButtons()
  local somebody, count = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0], 0
  for i = 0, somebody:GetLuaBtnCount() - 1 do
    if not somebody:GetLuaBtnData(i).rests then count = count + 1 end
  end
  return count
end
local function clungAfterwards()
  game.load(save)
  assert(game.lua("return GameMain:GetMod('_TimeScript'):OnSave()"):find(attack), "a sect forgets who came uninvited")
  game.lua("clung, calls, GMod.Home.Heard = 0, 0, function(_, story) heard, calls = story or heard, calls + 1 end")
  game.run(6)
  assert(game.lua("return heard") == "Story_Home_Nest")
  return game.lua("return clung"), countButtons()
end
local function remove(folder)
  assert(os.execute(('rm -r "%s"'):format(folder)))
  T.ModsMgr.Instance:Init(true)
  T.GameWatch.Instance.ReloadSettings = true
end
remove(pack)
local clung, buttons = clungAfterwards()
assert(clung > 2 and buttons == 2 and game.lua("return calls") == 101, "mods that are still there lose their scripts")
assert(game.lua("return returns") == "in spring")
assert(T.ThingMgr.Instance:FindThingByID(whip), "a thing whose number the cart wrote down in its save is gone")
remove(clinging)
clung, buttons = clungAfterwards()
assert(clung == 0 and buttons == 1, "it goes on without its mod")
local news = ""
for message in require("each")(T.MessageMgr.Instance.m_mapLevelMsg) do news = news .. (message._Tips or "") end
for _, name in ipairs{"Gift", "Friendly people", "Clinging"} do
  assert(news:find(name), "somebody loses a gift, and reads nothing of " .. name .. ": " .. news)
end
assert(game.lua("return came == 'silk, tea' and returns == 'in spring' and tolls == 100"),
  "it has taken another mod's scripts along")
assert(game.lua("return tithe") == "paid & noted", "what a mod's story has planned ends with another mod")
assert(game.lua("return secret") == "told", "what a mod's table has planned ends with another mod")
assert(game.lua("return not junk"))
assert(game.lua("return calls") == 29, "what it has planned for years goes on without it")

-- One version of a mod has a mistake, and the next one has none.
make("Caravan", Caravan .. "end")
clungAfterwards()
assert(game.lua("return not ledger and not came") and countButtons() == 0)
save = game.save("without the caravan")
make("Caravan", Caravan)
game.load(save)
assert(game.lua("return ledger") == "forty days of trade", "what it has kept is lost")
assert(game.lua("return cart.load") == "salt", "what its things have kept is lost")
assert(countButtons() == 1, "a button that it has left is lost")
game.run(5)
assert(game.lua("return came") == "silk, tea" and game.lua("return times") == 3000, "what it has promised is lost")

-- Only one operation has a mistake. The things stay, and what they have kept; so does the game.
for _, operation in ipairs{"Cart:Init", "Cart:PutDown", "Cart:LoadData", "Cart:AfterLoad", "Haste:LoadData", "Caravan:OnSave",
                        "Caravan:OnLoad"} do
  make("Caravan", Caravan .. "function " .. operation .. "() self.it:AddBtnDat() end")
  game.load(save)
  assert(T.WorldLuaHelper():GetItemCount("Item_Cart") == 1, "a mistake in " .. operation .. " takes the thing away")
  save = game.save("with a mistake")
end
make("Caravan", (Caravan:gsub("function Caravan:OnLoad", "GMod.Road.Pave() %0")))
game.load(save)
save = game.save("read halfway")
make("Caravan", Caravan)
game.load(save)
assert(game.lua("return cart.load") == "salt" and game.lua("return haste") == "half a day")
assert(game.lua("return ledger") == "forty days of trade", "a mistake in one version takes what the mod has kept")

-- A cart from before its script kept anything, which its LoadData doesn't expect: what it loads from now on is kept.
game.lua("cart.load = nil")
save = game.save("an empty cart")
make("Caravan", Caravan .. "function Cart:LoadData(text) self.load = text .. '' end")
game.load(save)
game.lua("cart.load = 'tea'")
game.load(game.save("a cart of tea"))
assert(game.lua("return cart.load") == "tea", "a thing whose first text was missing never keeps anything")

-- A script that only looks like a call of a module
for text, module in pairs{
  ["GMod.Home:Tell('Story', -1)"] = "Home",
  ['GameMain:GetMod("Two words"):Ring()'] = "Two words",
  ['GMod.Home:Tell("It\'s late", 3)'] = "Home",
  [ [[GameMain:GetMod('_Bells'):Ring("Lin \"Iron\" Qing", 1e+15, {id = 3, [4] = {'a'}; "b"})]] ] = "_Bells",
  ["GameMain:GetMod('Bells'):Ring('Lin\\\nQing',\n  .5)"] = "Bells",
  ["GameMain:GetMod('Bells'):Ring({id = again()})"] = "",
  ["GameMain:GetMod('Bells'):Ring({again{}})"] = "",
  ["GameMain:GetMod('Bells'):Ring({[ [=[\"]=], again'', [=[\"]=] ]=1})"] = "",
  ["GameMain:GetMod('Bells'):Ring('a')\nagain('b')"] = "",
  ["GameMain:GetMod('_TimeScript'):AddWait(1, 'again()')"] = "",
  ["GMod.Home:Tell('a') again('b')"] = "",
  ["GMod.Home:Tell(again 'b')"] = "",
  ["GMod.Home:Tell(again())"] = "",
  [ [[GMod.Home:Tell('"', again(), '"')]] ] = "",
  [ [[GameMain:GetMod("X'):Y(".. again() .."", '')]] ] = "",
} do
  assert(game.lua(("return (GameMain.CalledModule(%q)) or ''"):format(text)) == module, text)
end

-- GMod is a table of its own, in which mods keep more than modules.
game.lua("GMod.Tea = {Brew = function(_, cups) brewed = cups end}")
game.lua("GameMain:GetMod('_TimeScript'):AddWaitScript(1, 'GMod.Tea:Brew(3)')")
game.run(5)
assert(game.lua("return brewed") == 3, "what isn't a module is never called")

-- A mod whose tables throw errors for what they lack: others keep what they have, also those that are off.
make("Austere", [[
  local Austere = GameMain:NewMod("Austere")
  function Austere:OnSaves() end
  local function deny(_, name) error("there is no " .. name) end
  local none = {__index = deny, __newindex = deny}
  setmetatable(Austere, none)
  setmetatable(GameMain.modules, none)
]])
mods.use("Austere")
game.load(save)
save = game.save("beside a strict one")
make("Caravan", Caravan)
mods.use("Austere", "Caravan")
game.load(save)
assert(game.lua("return ledger") == "forty days of trade", "a strict mod takes what others have kept")

-- What a mod has set in a sect holds in each version, as does what it remembers, also on another machine with an earlier
-- one, and if it gets another name. But what a version has left waiting ends when an earlier one is back: that may have
-- been an evening with another mod of its name.
local Gongs = [[
  local Gongs = GameMain:NewMod("Gongs")
  function Gongs:OnSave() return "gongs" end
  function Gongs:Set(value) CS.Tolvaran.RuntimeVar.Var.RotSpeedScale = value end
  function Gongs:SendAway(npc) npc:SetCamp(CS.Tolvaran.g_emFightCamp.Friend) end
]]
local function load(script, name)
  make(name or "Gongs", Gongs .. script)
  mods.use(name or "Gongs")
  game.load(save)
  game.lua("beats = 0")
  game.run(4)
  return game.lua("return beats") > 0, CS.Tolvaran.RuntimeVar.Var.RotSpeedScale
end
make("Gongs", Gongs)
mods.use("Gongs")
game.new{seed = "valley", size = 96, quiet = true}
save = game.save("before the evening")
local later = [[
  function Gongs:Stay()
    local text = "local text = %q beats = beats + 1 GameMain:GetMod('_TimeScript'):AddWait(1, text:format(text))"
    return GameMain:GetMod("_TimeScript"):AddWait(1, text:format(text))
  end
]]
load(later)
game.lua("GameMain:GetMod('Gongs'):Stay()")
local traveller = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].ID
game.lua(("GameMain:GetMod('Gongs'):SendAway(CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d))"):format(traveller))
game.run(0.1)  -- the sect counts its people
local rule = 1
local evenings = {{"-- version 2", true, 0.4}, {"-- version 2", true, name = "Chime"}, {"-- version 3", true, 0.5}, {"", false, 1},
                  {later, false, 0.5}, {"", false}, {"-- version 4", false}}  -- "Chime" has the same id
for _, case in ipairs(evenings) do
  save = game.save("on the next machine")
  local goesOn, found = load(case[1], case.name)
  assert(goesOn == case[2], "an update loses what waits, or an earlier version goes on with it: " .. case[1])
  assert(math.abs(found - rule) < 0.001, "a version has another rule than the one before it has set: " .. case[1])
  assert(not T.ThingMgr.Instance:FindThingByID(traveller).IsPlayerThing, "who has left is back: " .. case[1])
  rule = case[3] or rule
  game.lua(("GameMain:GetMod('Gongs'):Set(%s)"):format(rule))
end
