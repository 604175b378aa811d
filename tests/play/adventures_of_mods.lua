-- Two makers have the same ideas: their adventures don't get into each other's way.
local adventures, colony, mods = require "adventures", require "colony", require "mods"
local saves, trips = require "saves", require "trips"
local T = CS.Tolvaran
local maps = mods.shipped .. "Settings/RPG/Maps/"

local Counting = [[
  local Steps, rules = GameMain:NewMod("Steps"), CS.Tolvaran.RuntimeVar
  function Steps:OnInit()
    self.maps = (self.maps or 0) + 1
    rules.Var.BuildSpeedScale = rules.Var.BuildSpeedScale / 2
  end
  function Steps:OnSyncSave() return tostring(self.maps) end
  function Steps:OnSyncLoad(text) self.maps = tonumber(text) end
  function Steps:OnSave() return self.kept end
  function Steps:OnLoad(text) self.kept = text end
  local Fast = GameMain:GetMod("_ModifierScript"):Class("AnnFast")
  function Fast:Enter() rules.Var.RotSpeedScale = rules.Var.RotSpeedScale / 2 end
  function Fast:Leave() rules.Var.RotSpeedScale = rules.Var.RotSpeedScale * 2 end
  local Altar = GameMain:GetMod("ThingHelper"):Class("AnnAltar")
  function Altar:Step()
    if self.done then return end
    self.done = true
    rules.Var.PriceGlobalScale = rules.Var.PriceGlobalScale / 2
  end
  function Altar:PickUp() rules.Var.PriceGlobalScale = rules.Var.PriceGlobalScale * 2 end
  function Altar:GetSaveData() return self.done and "done" end
  function Altar:LoadData(text) self.done = text == "done" end]]

-- The game has a world called Fight, too.
local worlds = {["Tom | English"] = "Fight", Ann = "AnnWorld"}
local function copyMap(source, folder, map)
  assert(os.execute(("mkdir -p '%s/Settings/RPG/Maps' && cp -r '%s' '%s/Settings/RPG/Maps/%s'"):format(
                        folder, maps .. source, folder, map)))
end
local function info(name, id) return ('{"Name": "%s", "GameVersion": 1, "ID": "%d"}'):format(name, id) end
for _, who in ipairs{"Tom | English", "Ann"} do
  local folder = mods.make(who, {
    ["Info.json"] = info(who, #who),
    ["Settings/RPG/Info/world.xml"] = ([[<Defs><List><Def Name="%s"><Title>%s</Title><Desc>A cave</Desc>
      <Places><li>Place_BigBamboo</li></Places><MaxEnterNpc>3</MaxEnterNpc></Def></List></Defs>]]):format(worlds[who], who),
    ["Settings/RPG/Dialogues/it.xml"] = ([[<DlgDefs><List><Def Name="Greeting"><Nodes>
      <li Type="Begin" Name="_start_"><Links><li>a</li></Links></li>
      <li Type="Speech" Name="a"><Text>Hello from %s</Text><Npc>[TARGET]</Npc></li>
    </Nodes></Def></List></DlgDefs>]]):format(who),
    ["Settings/Modifiers/it.xml"] = who == "Ann" and [[<ModifierDefs><List><Modifier Name="AnnFast" Parent="Lasting">
      <LuaClassName>AnnFast</LuaClassName></Modifier></List></ModifierDefs>]] or nil,
    ["Settings/ThingDef/it.xml"] = who == "Ann" and [[<ThingDefs><List><ThingDef Name="AnnAltar" Parent="Bonsai"
      Type="Building"><ClassName>AnnAltar</ClassName></ThingDef></List></ThingDefs>]] or nil,
    ["Scripts/it.lua"] = who == "Ann" and Counting or nil,
  })
  -- The game has a PalaceHall, too, in which the tide rises.
  for map, source in pairs{[worlds[who]] = "MirrorPath", PalaceHall = "PalaceShore"} do copyMap(source, folder, map) end
end
-- Tom has written into his map what Ann's script would have kept.
local toms = game.folder .. "/Mods/Tom | English/Settings/RPG/Maps/Fight/map.txt"
saves.write(toms, (saves.read(toms):gsub('"ModSave":"', "%0Steps 4:lost", 1)))
mods.use("Tom | English", "Ann")
local ids = trips.sect(1)
trips.strengthen(trips.again(ids[1]))

local taken, other -- in Ann's world; its maker lets only the first be gone for good
for _, who in ipairs{"Tom | English", "Ann"} do
  local greeting = T.DlgMgr.Instance:GetDef("Greeting", who)
  assert(greeting and greeting:GetNode("a").Text == "Hello from " .. who, who .. "'s people are silent")
  adventures.enter(worlds[who], ids)
  assert(not game.lua("return GameMain:GetMod('Steps').kept"), "a map tells another maker's script what it has kept")
  assert(game.lua("return GMod.RPG.mapName") == who .. "/" .. worlds[who], "the party is in the game's world of that name")
  for _, object in pairs(adventures.mgr().RPGInfo.Objects) do
    local values = {}
    object:PostProcess2Table(values)
    if values.PickAndRemove == "1" then taken = object.thingid else other = other or object.thingid end
  end
  adventures.mgr():SwitchMap("PalaceHall", who)
  adventures.arrive(2)
  assert(not game.lua("return GMod.RPG.map.Step"), "the game's tide rises there")
  local chest = assert(adventures.find("chest"), "who was in Tom's cave has emptied Ann's")
  adventures.use(chest, "Search")
  adventures.leave()
end
local maps = game.lua("return GameMain:GetMod('Steps').maps")
assert(maps == 7, "a mod remembers " .. maps .. " maps: home, and two adventures of two each with the ways back")

-- What an effect does to the rules begins and ends with it, wherever that is. What a mod does at the start holds once, and
-- so does what a thing at home has done.
colony.resume()
colony.built("AnnAltar", "Item_Wood")
local function hero() return trips.again(ids[1]) end
local function expectRot(scale, when)
  game.run(2)
  local rules = T.RuntimeVar.Var
  assert(rules.RotSpeedScale == scale, when .. " it rots as fast as " .. rules.RotSpeedScale)
  assert(rules.BuildSpeedScale == 0.5, when .. " they build as fast as " .. rules.BuildSpeedScale)
  assert(rules.PriceGlobalScale == 0.5, when .. " prices are " .. rules.PriceGlobalScale)
end
for _, begins in ipairs{true, false} do
  local before, after = begins and 1 or 0.5, begins and 0.5 or 1
  expectRot(before, "at home")
  adventures.enter("AnnWorld", ids)
  expectRot(before, "on the map")
  if begins then hero():AddModifier("AnnFast") else hero():RemoveModifier("AnnFast") end
  expectRot(after, "then")
  adventures.switch("PalaceHall")
  expectRot(after, "on the next")
  adventures.leave()
  expectRot(after, "home again")
end

-- The game's own adventures go on as ever, whatever these call their maps, and whatever lies beside the mods. Only a mod
-- without any adventure means to change them.
copyMap("PalaceShore", game.folder, "PalaceHall")
adventures.enter("SunkenPalace", ids)
adventures.switch("PalaceHall")
assert(adventures.find("pearl"), "the palace has another one's hall")
adventures.leave()
copyMap("MirrorLake", mods.make("New hall", {}), "PalaceHall")
mods.use("Tom | English", "Ann", "New hall")
assert(T.RPGMapMgr.GetInfoFile("PalaceHall"):find("New hall", 1, true), "no mod can change the palace")
mods.use("Tom | English", "Ann")

-- Saves of earlier versions remember without the mod's name what was taken on its map.
for _, id in ipairs{taken, other} do game.lua(('GMod.RPG:SetFlag("gone AnnWorld %d", true)'):format(id)) end
adventures.enter("AnnWorld", ids)
assert(not T.ThingMgr.Instance:FindThingByID(taken).IsValid, "what was taken before the update lies there again")
assert(T.ThingMgr.Instance:FindThingByID(other).IsValid, "who may come back since the maker's last change stays away")
adventures.leave()

-- What adventures remember
game.lua([[
  GMod.RPG:SetFlag("a letter", "100% true:\n\tI wait at the bridge.")
  GMod.RPG:SetFlag("bridge is open", true)
  GMod.RPG:SetFlag(3, 7)
  GMod.RPG:SetFlag("gone Ann/AnnWorld 5", true)
]])
local flags = game.save("flags")
mods.make("Ann", {["Info.json"] = info("Ann's cave", #"Ann")})  -- an update gives the adventure its name
mods.use("Tom | English", "Ann's cave")
game.load(flags)
assert(game.lua('return GMod.RPG:GetFlag("a letter")') == "100% true:\n\tI wait at the bridge.")
assert(game.lua('return GMod.RPG:GetFlag("bridge is open") and GMod.RPG:GetFlag(3)') == 7)
assert(game.lua([[return GMod.RPG:GetFlag("gone Ann's cave/AnnWorld 5")]]), "what was taken there lies there again")
