-- Whoever makes a mod changes its files while the program runs, and the next game that is loaded has them all.
local mods = require "mods"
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
