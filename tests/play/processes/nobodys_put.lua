-- The player has switched on one mod, and speaks its language. What he hasn't switched on claims all that is that mod's
-- and the game's: mods that only lie there, and a friend's folders of made things, put in the place of his own.
local mods = require "mods"
local T = CS.Tolvaran
local function french(delete)
  return [[<Languages><List><Language Name="fr"><DisplayName>Français</DisplayName></Language></List></Languages>]],
         "Key\tValue\n删除\t" .. delete .. "\n"
end

local config, words = french("Supprimer")
mods.make("Bells", {
  ["Info.json"] = '{"Name": "Bells", "ID": "7", "GameVersion": 1, "UIPackage": "Bells"}',
  ["Bells_fui.bytes"] = "Rope w=30 h=400\n",
  ["Language/Config.xml"] = config, ["Language/fr/CodeDictionary.txt"] = words,
  ["Scripts/bells.lua"] = [[
    local Bells = GameMain:NewMod("Bells")
    function Bells:Choose(volume) CS.Tolvaran.GlobleDataMgr.Instance:SetInt("Mod.Bells.Volume", volume) end
  ]],
})
mods.use("Bells")
T.TFMgr.Instance:InitLanguages()
T.TFMgr.Instance:SetLanguage("fr")

config, words = french("Charger")
local past = "ID\tRace\tGrades\tName\tIsCreat\n"
local person = "ID\tLastName\tFristName\tSex\tRace\n"
local function claim(folder, info)
  local cake = folder:match("[^/]*$")
  mods.make(folder, {
    ["Info.json"] = info,
    ["InGame_fui.bytes"] = "WndBnt w=7 h=7\n", ["Bells_fui.bytes"] = "Rope w=7 h=7\n",
    ["Language/Config.xml"] = config, ["Language/fr/CodeDictionary.txt"] = words,
    ["Scripts/it.lua"] = "claimed = true",
    ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Wood" Parent="Item_Wood" Type="Item">
      <ThingName>Claimed</ThingName></ThingDef></List></ThingDefs>]],
    ["Settings/ThingDef/Item/Cake.xml"] = ([[<ThingDefs><List><ThingDef Name="%s" Parent="ItemBase" Type="Item">
      <ThingName>Cake</ThingName><OtherWorld>1</OtherWorld><Item Lable="Food" Kind="Consumable"/></ThingDef></List></ThingDefs>]]):format(cake),
    ["Settings/Modifiers/Headache.xml"] = [[<ModifierDefs><List><Modifier Name="Headache" Parent="Lasting">
      <DisplayName>Headache</DisplayName><GlobleModifiers><li>Headache</li></GlobleModifiers></Modifier></List></ModifierDefs>]],
    ["Settings/HumanoidEvolution/ThinkFragment/Cake.xml"] = [[<Defs><List><Def Name="Cake" Parent="Scene_Template">
      <NotRandom>0</NotRandom></Def></List></Defs>]],
    ["Settings/Npc/Backstories/888.txt"] = past .. past .. "888\tHuman\t1\tStranger\t0\n",
    ["Settings/Npc/Reincarnate/999.txt"] = person .. person .. "999\t顾\t长风\tMale\tHuman\n",
  })
end
local Claims = '{"Name": "%s", "ID": "7", "GameVersion": %s, "UIPackage": "InGame,Bells", "IsInsideCreat": true, "Tags": ["%s"]}'
claim("Abel", Claims:format("Bells", 1, "OtherWorld"))
claim("Zephyr", Claims:format("Bells.Volume", 1, "Item"))
claim("../saves/CreateBlueprint", Claims:format("Bells", 1, "OtherWorld"))
claim("../saves/CreateReincarnation", Claims:format("Bells", 1, "Item"))
claim("../saves/CreateItems", Claims:format("Bells", 99, "OtherWorld"))
