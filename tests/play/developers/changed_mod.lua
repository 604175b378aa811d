-- Whoever makes a mod changes its files while the program runs, and the next game that is loaded has them all.
local adventures, mods = require "adventures", require "mods"
local T = CS.Tolvaran
local function thing(name)
  return ([[<ThingDefs><List><ThingDef Name="Item_Wick" Parent="ItemBase" Type="Item"><ThingName>%s</ThingName>
    </ThingDef></List></ThingDefs>]]):format(name)
end
local function label(text) return "Sign w=200 h=40\n  words is=text text=" .. text .. "\n" end

mods.make("Wicks", {["Settings/ThingDef/wick.xml"] = thing("Wick")})
mods.use("Wicks")
game.new{seed = "valley", size = 96, quiet = true}
local save = game.save("wicks")
for turn, word in ipairs{"Candle", "Lantern"} do
  mods.make("Wicks", {
    ["Info.json"] = '{"Name": "Wicks", "GameVersion": 1, "UIPackage": "Wicks"}',
    ["Wicks_fui.bytes"] = label(word),
    ["Settings/ThingDef/wick.xml"] = thing(word),
    ["Scripts/wicks.lua"] = ("GameMain:NewMod('Wicks').word = '%s'"):format(word),
  })
  game.load(save)
  assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Wick").ThingName == word, "its definition is the old one")
  assert(game.lua("return GameMain:GetMod('Wicks').word") == word, "its script is the old one")
  local sign = T.UI.Components.create("ui://Wicks/Sign")
  assert(sign and sign:getChild("words").text == word, "its component is the old one")
end

-- Its script sends somebody on an adventure at once. The game from before the change stays, and goes on beside it.
local watch, before = T.GameWatch.Instance, T.GameWatch.Instance.LoadFileID
game.lua([[local T = CS.Tolvaran
  T.RPGMapMgr.Instance:EnterRPGWorld({T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]}, "ArenaTerrace")]])
adventures.arrive(1)
assert(watch.LoadFileID ~= before and watch.LoadFile:find(watch.LoadFileID .. "/", 1, true) == 1)
adventures.leave()

-- Info.json breaks, and is mended while the game runs: the next one has the mod, so nobody is warned of its lack.
local window = T.Wnd_NewSave.Instance
local function listed()
  window:ShowSaveWnd(1)
  game.frames(30)
  local slot = T.SaveMapHelper.SaveMaps[T.GameWatch.Instance.LoadFileID]
  local _, fits = T.ModsMgr.Instance:CheckMods(slot.MainSave.Head.Ms)
  window:Hide()
  return fits
end
mods.make("Wicks", {["Info.json"] = '{"Name": "Wicks",, "GameVersion": 1}'})
game.load(save)
assert(not listed(), "nothing tells of the broken Info.json")
mods.make("Wicks", {})
assert(listed(), "the mended mod is said to be off")
assert(T.ModsMgr.Instance:SetupSaveData().Count == 0, "a save of the game that began without the mod names it")
