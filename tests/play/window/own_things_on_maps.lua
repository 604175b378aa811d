-- What the player has made himself goes along with the maps that he draws: as it stands in his files, whatever mods do
-- to it meanwhile, and over nothing that he has written there by hand.
local editor, mods, saves, steps = require "map_editing", require "mods", require "saves", require "steps"
local T = CS.Tolvaran
local Things = "/Settings/ThingDef/Item/"
local function item(name, description)
  return ([[<ThingDefs><List><ThingDef Type="Item" Name="%s" Parent="ItemBase"><ThingName>%s</ThingName>
    <Desc>%s</Desc><OtherWorld>1</OtherWorld><Item Lable="Food" Kind="Consumable"></Item></ThingDef></List></ThingDefs>]]):format(name, name, description)
end
local own = game.folder .. "/saves/CreateItems"
os.execute(("mkdir -p '%s'"):format(own .. Things))
saves.write(own .. "/Info.json", '{"Name":"2","GameVersion":1,"Version":1,"ID":"2","Tags":["OtherWorld"],"IsInsideCreat":true}')
for _, name in ipairs{"Cake", "Tea"} do saves.write(own .. Things .. name .. ".xml", item(name, "Sweet.")) end
mods.use("2")

steps.menu()
editor.new()
for i, name in ipairs{"Cake", "Tea"} do
  T.World.Instance.map:DropItem(T.ThingMgr.Instance:AddItemThing(0, name), editor.cell(2 * i, 2))
  T.CustomItemMgr.Instance:GetCustData(name).TDef.Desc = "Strange."
end
local adventure, byHand = T.RPGMapMgr.MapDirPath .. Things, item("Tea", "Written in long evenings.")
os.execute(("mkdir -p '%s'"):format(adventure))
saves.write(adventure .. "Tea.xml", byHand)
editor.save("Mine")
local given = saves.read(adventure .. "Cake.xml")
assert(given:find("Sweet.", 1, true) and given:find("<DownMod>1<", 1, true), given)
assert(saves.read(adventure .. "Tea.xml") == byHand, "what he has written by hand is gone")
