-- What the player has made himself goes along with the maps that he draws: as it stands in his files, whatever mods do
-- to it meanwhile, and over nothing that he has written there by hand. What others will lack he is told.
local editor, mods = require "map_editing", require "mods"
local saves, steps = require "saves", require "steps"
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
mods.make("Jade", {
  ["Settings/TerrainDef/it.xml"] = [[<TerrainDefs><List>
    <TerrainDef Name="JadeGround" Parent="StoneLand"><DisplayName>Jade ground</DisplayName></TerrainDef>
    <TerrainDef Name="JadeFloor" Parent="Floor_Wood"><DisplayName>Jade floor</DisplayName></TerrainDef></List></TerrainDefs>]],
  ["Settings/Npc/Race/it.xml"] = [[<RaceDefs><List><RaceDef Name="JadeCrane" Parent="Rabbit">
    <DisplayName>Jade crane</DisplayName></RaceDef></List></RaceDefs>]],
})
mods.use("CreateItems", "Jade")

steps.menu()
steps.window("Wnd_ActiveModList"):Hide()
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

local map = T.World.Instance.map
map.Terrain:SetTerrain(editor.cell(-1, 2), "JadeFloor", true, "Item_Wood")
map.Terrain:SetTerrain(editor.cell(-2, 2), "JadeGround")
T.ThingMgr.Instance:AddNpc("JadeCrane", editor.cell(-3, 2), map, T.g_emFightCamp.None)
editor.saveAs("Jade")
local told = steps.window("Wnd_Message").UIInfo.m_text.text
for _, name in ipairs{"Jade crane", "Jade floor", "Jade ground"} do
  assert(told:find(name, 1, true), "nobody says that others lack the " .. name .. ": " .. told)
end

-- Also while their mod is off
steps.confirm()
editor.close("Wnd_RPGSave")
T.GameWatch.Instance:Back2Menu(false, false)
steps.menu()
mods.use("CreateItems")
T.RPGMapMgr.EditorRPGMap(T.RPGMapMgr.MapDirPath .. "/Settings/RPG/Maps/Jade")
editor.await("Jade")
game.frames(20)
steps.confirm()
editor.saveAs("Jade2")
told = steps.window("Wnd_Message").UIInfo.m_text.text
for _, name in ipairs{"JadeCrane", "JadeFloor", "JadeGround"} do
  assert(told:find(name, 1, true), "nobody says that others lack " .. name .. ": " .. told)
end
