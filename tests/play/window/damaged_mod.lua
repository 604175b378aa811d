-- Whatever is damaged in a mod is named in the log, and the game goes on.
local mods, player, steps = require "mods", require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()
local line = ""  -- of ancestors
for i = 300, 1, -1 do
  line = line .. ('<ThingDef Name="Item_Line%d" Parent="Item_Line%d" Type="Item" />'):format(i, i - 1)
end
mods.make("Cracked", {
  ["Info.json"] = '{"Name": "Cracked", "GameVersion": 1, "UIPackage": "Cracked,Torn,Lost", "ParentModInfo": null}',
  ["Preview.png"] = "\x89PNG\r\n\x1a\nno picture",
  ["Cracked_fui.bytes"] = "Page w=wide h=100\n  a is=Nothing fill\n  c is=text on=None:3 icon= font=strnog widht=3\n  d is=list item=Rwo skin=btnredd\n",
  ["Loose_fui.bytes"] = "Page w=9 h=9\n",
  ["Torn_fui.bytes"] = "Page\n      d \"\n\t\0\xff",
  ["Resources/Cracked/pot.png"] = "\x89PNG\r\n\x1a\nno picture",
  ["Resources/Cracked/lid.jpg"] = "\xff\xd8no picture",
  ["Resources/Cracked/ring.ogg"] = "OggS no sound",
  ["Scripts/cracked.lua"] = "this is no script",
  ["Settings/ThingDef/torn.xml"] = "<ThingDefs><List>",
  ["Settings/ThingDef/pot.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Pot" Parent="ItemBase" Type="Item">
    <ThingName>Pot</ThingName><TexPath>Cracked/pot.png</TexPath></ThingDef></List></ThingDefs>]],
  ["Settings/ThingDef/misplaced.xml"] = [[<ThingDefs><List>
    <ThingDef Name="CrackedPress" Parent="BuildingBase" Type="Building"><ThingName>Press</ThingName>
      <Collider><Data>[3]</Data></Collider><Building><ProduceKind>Smithing</ProduceKind></Building></ThingDef>
    <ThingDef Name="CrackedRadish" Parent="CropBase" Type="Plant"><GrowDays>3</GrowDays></ThingDef></List></ThingDefs>]],
  ["Settings/Npc/Race/rabit.xml"] = [[<RaceDefs><List><RaceDef Name="Rabit" Parent="Rabbit">
    <Mod>rabit</Mod></RaceDef></List></RaceDefs>]],
  ["../Bare/Readme.txt"] = "no mod",
  ["../Folded/Folded/Info.json"] = "{}",
  ["../Twin/Info.json"] = '{"Name": "Twin", "DisplayName": "Twin", "ID": "1", "GameVersion": 1}',
  ["../Other twin/Info.json"] = '{"Name": "Twin", "DisplayName": "Other", "ID": "2", "GameVersion": 1}',
  ["../Slip/Info.json"] = '{"Name": "Slip", "Autor": "X"}',
  ["Settings/Npc/Race/lid.xml"] = [[<RaceDefs><List><RaceDef Name="Lid" Parent="Rabbit">
    <Mod>Cracked/lid.jpg</Mod></RaceDef></List></RaceDefs>]],
  ["Settings/Npc/Race/many.xml"] = [[<RaceDefs><List><RaceDef Name="Many" Parent="Rabbit">
    <YearSkillPoint>2000000000</YearSkillPoint></RaceDef></List></RaceDefs>]],
  ["Settings/Biomes/lost.xml"] = '<BiomeDefs><List><Biome Name="Lost" Parent="Nowhere" /></List></BiomeDefs>',
  ["Settings/Biomes/own.xml"] = '<BiomeDefs><List><Biome Name="256Biome" Parent="SouthBiome" /></List></BiomeDefs>',
  ["Settings/World/Immortal/Constraint/lost.xml"] = [[<Defs><List><Def Name="Lost" Parent="Immortal">
    <Collection><li>Unwritten</li></Collection></Def></List></Defs>]],
  ["Scripts/slip.lua"] = 'local Slip = GameMain:NewMod("CrackedSlip")\nfunction Slip:Oninit() end\n',
  ["Settings/ThingDef/bare.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Bare" Parent="ItemBase" Type="Item">
    <TexPath>Cracked/pot</TexPath></ThingDef></List></ThingDefs>]],
  ["Settings/ThingDef/own.xml"] = '<ThingDefs><List><ThingDef Name="Item_Own" Parent="Item_Own" Type="Item" /><ThingDef Name="Item_Self" Parent="Item_Self" Type="Item"><Item /></ThingDef></List></ThingDefs>',
  ["Settings/PlantGroups/lost.txt"] = "Group\tArea\tName\n.\t.\t.\nNormall\tPlant\tWheat\n",
  ["Settings/PlantGroups/alone.txt"] = "Group\tArea\tName\nNormal\tPlant\tWheat\n",
  ["Settings/World/Events/twice.txt"] = "ID\tKind\tClassName\n.\t.\t.\n777001\tGood\tEventItemDrop\n777001\tGood\tEventItemDrop\n",
  ["Settings/MapStories/mute.xml"] = [[<Stories><List><Story Name="Story_Mute"><Selections>
    <li><OKResult>me:AddTreeExp(1)</OKResult></li></Selections></Story></List></Stories>]],
  ["Settings/Practice/Gong/empty.xml"] = '<Gongs><List><Gong Name="Gong_Empty" /></List></Gongs>',
  ["Settings/Practice/Spell/blank.xml"] = '<Spells><List><Spell Name="Spell_Blank"><DisplayName>Blank</DisplayName></Spell></List></Spells>',
  ["Settings/Npc/Race/orphan.xml"] = '<RaceDefs><List><RaceDef Name="Orphan" /></List></RaceDefs>',
  ["Settings/Ui/MainList/bild.xml"] = [[<MainList><List>
    <Data Kind="Builds" CMDType="Bild" Type="工坊" Label="作坊" Name="CrackedPress" /></List></MainList>]],
  ["Settings/ThingDef/unmade.xml"] = [[<ThingDefs><List>
    <ThingDef Name="Item_Unmade" Parent="ItemBase" Type="Item"><ThingName>Unmade</ThingName><Item />
      <ProduceMode><ProduceBuildings><li><Building>CrackedPress</Building></li></ProduceBuildings></ProduceMode></ThingDef>
    </List></ThingDefs>]],
  ["Settings/JobDef/free.xml"] = '<JobDefs><List><JobDef Name="JobFree"><DriverClass>World</DriverClass></JobDef></List></JobDefs>',
  ["Settings/ThingDef/bed.xml"] = [[<ThingDefs><List><ThingDef Name="Bed" Parent="Bed" Type="Building"><Building>
    <HelperClass>World</HelperClass></Building></ThingDef></List></ThingDefs>]],
  ["Settings/ThingDef/slips.xml"] = [[<ThingDefs><List>
    <ThingDef Name="CrackedSteps" Parent="BuildingBase" Type="Building"><Collider><Data>[3,1],[1]</Data></Collider></ThingDef>
    <ThingDef Name="CrackedLoft" Parent="BuildingBase" Type="Building"><Collider><Data>[1,1],[1,1]</Data></Collider>
      <Building><ProduceKind>Sew</ProduceKind><MaxWorker>few</MaxWorker>
      <WorkAnimation>producee</WorkAnimation></Building></ThingDef>
    <ThingDef Name="Item_CrackedHat" Parent="ItemBase" Type="Item"><Tags><Tag Name="_WearAbl" Level="1" /></Tags><Item>
      <Prices><Prices PriceTag="Normall" /></Prices>
      <Equip><ModPath>felthatt</ModPath></Equip></Item>
      <ProduceMode><ProduceBuildings><li><Building>Forgee</Building></li>
        <li><Building>CrackedLoft</Building></li></ProduceBuildings></ProduceMode></ThingDef>
    </List></ThingDefs>]],
  ["Settings/MapStories/slips.xml"] = [[<Stories><List><Story Name="Story_Slips"><Selections>
    <li><Display>a</Display><OKResult>GameMain:GetMod("CrackdSlip"):Go(me)</OKResult></li>
    <li><Display>b</Display><OKResult>world:BeginWeather("Drizle")</OKResult></li></Selections></Story></List></Stories>]],
  ["Settings/ThingDef/returns.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Returns" Parent="ItemBase" Type="Item">
    <Item><UseLua>return GMod.Home:Tell("Story_Home_Nest")</UseLua></Item></ThingDef>
    <ThingDef Name="Item_Sets" Parent="ItemBase" Type="Item"><Item><UseLua>used = 1</UseLua></Item></ThingDef></List></ThingDefs>]],
  ["Language/OfficialEnglish/Settings/ThingDef/pot.xml"] = [[<Texts><List>
    <Text Name="Item_Pot" sParam="Item"><ThingNam>Pot</ThingNam></Text></List></Texts>]],
  ["Language/cn/Settings/ThingDef/pot.xml"] = [[<Texts><List>
    <Text Name="Item_Pot" sParam="Item"><Dec>Pot</Dec></Text></List></Texts>]],
  ["Settings/World/Events/many.txt"] = "ID\tKind\tClassName\tfParam1\n.\t.\t.\t.\n777002\tGood\tEventItemDrop\tmany\n",
  ["Settings/World/Events/sort.txt"] = "ID\tClassName\tsParam1\n.\t.\t.\n777003\tEventItemDrop\tFoood\n",
  ["Settings/ThingDef/line.xml"] = "<ThingDefs><List>" .. line .. "</List></ThingDefs>",
})
T.ModsMgr.Instance:Init(true)
player.press(menu.m_n46)
local manager = steps.window("Wnd_WorkShopUIManager").contentPane
player.press(player.captioned("Cracked", manager.m_n85))
for _, name in ipairs{"Cracked", "Twin", "Other"} do player.press(player.captioned(name, manager.m_n85).parent.m_n1) end
steps.look("cracked")
player.press(manager.m_back)
steps.menu()
steps.window("Wnd_ActiveModList"):Hide()

-- The list tells before a game has begun.
player.press(steps.menu().m_n46)
manager = steps.window("Wnd_WorkShopUIManager").contentPane
assert(player.find(function(row) return (row.tooltip or ""):find("Cracked_fui", 1, true) end, manager.m_n85), "the list is silent")
for _, name in ipairs{"Twin", "Other"} do
  local function tells(row) return (row.tooltip or ""):find("^" .. name .. "\n.*/Mods/") end
  assert(player.find(tells, manager.m_n85), "of two mods with one name one is off, and " .. name .. " doesn't tell")
end
steps.look("twins")
player.press(manager.m_back)
steps.menu()

game.attend(false)
game.new{seed = "valley", size = 96, quiet = true}
local map = T.World.Instance.map
local key = map.Things:GetPlayerActiveNpcs()[0].Key
map:DropItems("Item_Pot", nil, 1, key)
T.ThingMgr.Instance:AddNpc("Lid", key, map, T.g_emFightCamp.None)
assert(T.BiomenMgr.GetBiomenDef("Lost").Seasons.Spring.Length > 0, "a country without a parent has no year")
assert(T.ThingMgr.Instance:AddBuildingThing(map:GetWalkableAround(key, 9, true, 3), "Bed", map, "Item_Wood").Helper, "nobody can use the bed")
T.MapCamera.Instance:LookKey(key)
T.GameEventMgr.Instance:TriggerEvent(777003)
for _, sound in ipairs{"ring", "lost"} do
  game.lua(("world:PlayAudio('Cracked/%s.ogg')"):format(sound))
  game.frames(5)
end
game.lua("pcall(CS.Tolvaran.UI.Components.create, 'ui://Cracked/Page')")
game.frames(20)
steps.look("cracked-game")
local log = game.errors()
for _, name in ipairs{"Preview.png", "Cracked_fui.bytes", "Torn_fui.bytes", "pot.png", "lid.jpg", "ring.ogg", "lost.ogg",
                      "cracked.lua", "torn.xml", "many.xml", "too many ancestors", "Nowhere", "Unwritten",
                      "Info.json is missing", "Info.json lies in Folded", "Item_Self is its own ancestor", "own.xml:1: 256Biome is its own ancestor, and is left out", "did you mean Author", 'component "Nothing"', 'font "strnog"', 'word "widht"', "Loose_fui.bytes",
                      "nobody can work at CrackedPress", "has no GrowDays; it belongs in <Plant>", "did you mean rabbit",
                      "alone.txt:2: nobody reads this line",
                      "did you mean Normal?", "did you mean OnInit?", "there is no picture Cracked/pot", "own.xml:1: Item_Own: the definition lacks its <Item>", "another event has the number 777001",
                      "JobFree: World is no job", "bed.xml:1: Bed: World is no helper of buildings",
                      "Story_Mute: a choice without <Display>", "nobody can practise Gong_Empty", "nobody can trace Spell_Blank", "Orphan has neither",
                      'nobody knows "Bild"; did you mean Build?', "no workshop can make Item_Unmade", "CrackedRadish bears nothing",
                      'there is no element or component "Rwo"', 'no skin "btnredd"; did you mean btnred?',
                      "slips.xml:2: CrackedSteps is left out: the rows of its Collider differ in length",
                      "slips.xml:3: nobody can work at CrackedLoft", "slips.xml:3: CrackedLoft has no middle",
                      "slips.xml:5: nobody can move like producee; did you mean produce?",
                      'slips.xml:6: the game knows no "_WearAbl"; did you mean _WearAble?',
                      'slips.xml:7: the game knows no "Normall"; did you mean Normal?',
                      "slips.xml:8: there is no model felthatt; did you mean felthat?", "slips.xml:6: cant find def-2:Forgee",
                      "cant find def-2:CrackedLoft (Item_CrackedHat, Cracked|0); it is left out because of ",
                      "slips.xml:2: there is no module CrackdSlip; did you mean CrackedSlip?",
                      "returns.xml:2: UseLua takes a value", "returns.xml:3: UseLua takes a value",
                      "slips.xml:3: there is no Drizle in Settings/Weather; did you mean Drizzle?",
                      "ThingDef has no ThingNam; did you mean ThingName?", 'the game knows no "Dec"; did you mean Desc?', "fParam1 must be a number",
                      "sort.txt:3: there is no g_emItemLable Foood; did you mean Food?", "sort.txt:3: not a value of this kind: Foood"} do
  assert(log:find(name, 1, true), name .. " isn't named in:\n" .. log)
end
