-- What the player has made stays his, whatever a mod calls its own things, and in whatever row it stands.
local mods, saves = require "mods", require "saves"
local T = CS.Tolvaran
local own = game.folder .. "/saves/"

local Item = "0f8fad5b-d9cb-469f-a165-70867728950e"
local function item(title)
  return ([[<ThingDefs><List><ThingDef Type="Item" Name="%s" Parent="ItemBase"><ThingName>%s</ThingName><Desc>x</Desc>
    <OtherWorld>1</OtherWorld><Item Lable="Dan" Kind="Consumable"></Item></ThingDef></List></ThingDefs>]]):format(Item, title)
end
local function tables(titles, row)
  titles = titles:gsub(" ", "\t") .. "\n"
  return titles .. titles .. row:gsub(" ", "\t") .. "\n"
end
local function files(title)
  return {
    ["Settings/ThingDef/Item/" .. Item .. ".xml"] = item(title),
    ["Settings/Npc/Backstories/888.txt"] = tables("ID Race Grades Sex Name Desc BeginYear IsCreat", "888 Human 1 0 " .. title .. " text 0 1"),
    ["Settings/Npc/Reincarnate/777.txt"] = tables("ID LastName FristName Desc Sex Age BodyType Race Seed IsCreat",
                                                  "777 Bai " .. title .. " text 1 30 1 Human 5 1"),
  }
end

for folder, id in pairs{CreateItems = 2, CreateReincarnation = 1} do
  for file, text in pairs(files("Mine")) do
    if file:find("ThingDef", 1, true) == nil == (folder ~= "CreateItems") then
      os.execute(("mkdir -p '%s'"):format((own .. folder .. "/" .. file):match("(.*)/")))
      saves.write(own .. folder .. "/" .. file, text)
      -- He keeps copies of what he has changed since.
      local place, name, ending = file:match("(.*)/(.*)(%..*)")
      os.execute(("mkdir -p '%s/backup'"):format(own .. folder .. "/" .. place))
      for _, copy in ipairs{"backup/" .. name .. ending, name .. "_old" .. ending, "a readable name" .. ending:upper()} do
        saves.write(("%s%s/%s/%s"):format(own, folder, place, copy), (text:gsub("Mine", "Former")))
      end
    end
  end
  saves.write(own .. folder .. "/Info.json",
              ('{"Name":"%s","GameVersion":1,"Version":1,"ID":"%d","Tags":["OtherWorld"],"IsInsideCreat":true}'):format(folder, id))
end
local Thoughts = "/Settings/HumanoidEvolution/ThinkFragment/"
local function thought(name, rest) return ('<Defs><List><Def Name="%s" Parent="Scene_Template">%s</Def></List></Defs>'):format(name, rest) end
os.execute(("mkdir -p '%sCreateReincarnation%s'"):format(own, Thoughts))
saves.write(own .. "CreateReincarnation" .. Thoughts .. "Mine.xml", thought("Mine", "<Tag>Mod</Tag><OtherWorld>1</OtherWorld><BaseFive>1,0,0,0,0</BaseFive>"))
local gift = files("Stranger")
local People = "Settings/Npc/Reincarnate/777.txt"
gift[People] = gift[People]:gsub("1\n$", "0\n")  -- one whom all may meet, and who was copied from the player's
gift["Settings/HumanoidEvolution/ThinkFragment/it.xml"] =
  thought("Scene_Template", "<Level>3</Level><Properties><li><PName>NpcFight_BasePower</PName><Addv>5</Addv></li></Properties>")
gift["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List><Modifier Name="Tea_Joy"/></List></ModifierDefs>]]
gift["Settings/ThingDef/base.xml"] = [[<ThingDefs><List><ThingDef Type="Item" Name="ItemBase" Parent="ItemBase">
  <Item><BeMade><CostItems><Item name="Item_Wood" count="1"/></CostItems></BeMade></Item></ThingDef></List></ThingDefs>]]
mods.make("Gift", gift)

for row = 0, 1 do
  local all = T.ModsMgr.Instance
  all:Init(true)
  for _, mod in pairs(all.AllMods) do
    mod.Enable = mod.Name ~= "Example"
    if mod.Name == "Gift" then mod.Sort = row end
  end
  all:SaveWorkShopInfos()
  all:Init(true)
  game.new{seed = "valley", size = 96, quiet = true}
  local people, stories = T.NpcMgr.Instance:GetCreatReincarnatesValues(), T.NpcMgr.Instance:GetCreatNpcBackStorys()
  assert(people.Count == 1 and people[777].FristName == "Mine", "a stranger's person is taken for the player's")
  assert(stories.Count == 1 and stories[888].Name == "Mine", "a stranger's life story is taken for the player's")
  local items = T.CustomItemMgr.s_customItemDatas
  assert(items.Count == 1 and items[Item].TDef.ThingName == "Mine", "a stranger's item is taken for the player's")
  -- What a mod gives to all items is none of what he has set, and doesn't get into his file.
  assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, Item).Item.BeMade.CostItems.Count == 1)
  assert(not T.CustomItemMgr.Instance:Save2Xml(items[Item], game.folder .. "/written"))
  local written = saves.read(game.folder .. "/written/ThingDef/Item/" .. Item .. ".xml")
  assert(written:find("Mine") and not written:find("Item_Wood"), written)
  local thought = T.HumanoidEvolutionMgr.Fragments:GetDef("Mine")
  assert(thought.Level == 3 and thought.Properties.Count == 1)
  assert(T.Wnd_LZCombinationSelect.write(thought, game.folder .. "/written") == "")
  written = saves.read(game.folder .. "/written" .. Thoughts .. "Mine.xml")
  assert(written:find("1,0,0,0,0", 1, true) and not written:find("NpcFight_BasePower") and not written:find("<Level>3", 1, true), written)
end

-- A friend's elixir, put beside the player's own, names its formula. Deleting the one leaves the other.
local settings, Formula = own .. "CreateItems/Settings/", "Practice/DanFormula/Mine.xml"
for _, name in ipairs{"Elixir", "Friends"} do
  saves.write(settings .. "ThingDef/Item/" .. name .. ".xml", (item(name):gsub('Name="[^"]*"', ('Name="%s"'):format(name))
    :gsub("</ThingDef>", "<ProduceMode><DanFormula>Mine</DanFormula></ProduceMode>%0")))
end
assert(os.execute(("mkdir -p '%s'"):format((settings .. Formula):match("(.*)/"))))
saves.write(settings .. Formula, '<DanFormulas><List><Dan Name="Mine"><ItemName>Elixir</ItemName></Dan></List></DanFormulas>')
-- What another file leaves out of a sword isn't made up when the player changes that.
saves.write(settings .. "ThingDef/Item/Sword.xml", (item("Sword"):gsub('Name="[^"]*"', 'Name="Sword"')
  :gsub("<Item .*</Item>", '<Item Lable="Weapon" Kind="Equipment"><Equip><Damage>12</Damage></Equip></Item>')))
-- A friend's file holds several; the player has changed the first. Another bears the name of its first.
local function several(names)
  return (item("x"):gsub("<ThingDef .*</ThingDef>", function(one)
    local all = ""
    for _, name in ipairs(names) do all = all .. one:gsub('Name="[^"]*"', ('Name="%s"'):format(name)) end
    return all
  end))
end
saves.write(settings .. "ThingDef/Item/of Anna.XML", "<!-- hers -->" .. several{"Anna1", "Anna2", "Anna3"})
saves.write(settings .. "ThingDef/Item/Anna1.xml", (several{"Anna1"}:gsub("<ThingName>x", "<ThingName>Changed")))
saves.write(settings .. "ThingDef/Item/Bela1.xml", several{"Bela1", "Bela2"})
-- None of his takes the place of the game's, of a mod's, nor of what the game makes up for a trait.
assert(os.execute(("mkdir -p '%sModifiers'"):format(settings)))
saves.write(settings .. "ThingDef/Item/gift.xml", several{"Item_Wood", "Gift"})
saves.write(settings .. "Modifiers/gift.xml", (([[<ModifierDefs><List><Modifier Name="SysDoBasePractice">x</Modifier>
  <Modifier Name="_F_Brave">x</Modifier><Modifier Name="Tea_Joy">x</Modifier><Modifier Name="Gift">x</Modifier></List></ModifierDefs>]]):gsub(">x<", "><OtherWorld>1</OtherWorld><")))
-- A friend's sect may be called anything.
local sect = T.SchoolData()
sect.Name = "<font size=300>\n" .. ("W"):rep(800)
T.GlobleDataMgr.Instance.PlayerSchools.Cloud = sect
T.GameWatch.Instance.ReloadSettings = true
game.new{seed = "valley", size = 96, quiet = true}
local store, formulas = T.CustomItemMgr.Instance, T.PracticeMgr.sDanFormulaDefs
assert(not store:RemoveItemData("Friends") and formulas:ContainsKey("Mine") and saves.exists(settings .. Formula))
assert(not store:RemoveItemData("Elixir") and not formulas:ContainsKey("Mine") and not saves.exists(settings .. Formula))
local items, effects = T.CustomItemMgr.s_customItemDatas, T.ModifierMgr.m_mapModifierDefs
assert(items.Gift and not items.Item_Wood and effects.Gift)
assert(effects.SysDoBasePractice.OtherWorld ~= 1 and not effects._F_Brave, "a friend's effect replaces the game's")
assert(effects.Tea_Joy.OtherWorld ~= 1, "a friend's effect replaces a mod's")
assert(not store:Save2Xml(items.Sword, game.folder .. "/written"))
local sword = saves.read(game.folder .. "/written/ThingDef/Item/Sword.xml")
assert(sword:find("<Damage>12</Damage>", 1, true) and not sword:find("<AttackSpeed>", 1, true), sword)
assert(items.Anna1.TDef.ThingName == "Changed" and items.Anna2 and items.Anna3, "a file counts whole or not at all")
assert(not store:RemoveItemData("Bela1") and not saves.exists(settings .. "ThingDef/Item/Bela1.xml"))
assert(saves.exists(settings .. "ThingDef/Item/Bela1 2.xml"), "an item goes with another one")
assert(not store:RemoveItemData("Anna2"))
local left = saves.read(settings .. "ThingDef/Item/of Anna.XML")
assert(not left:find("Anna2") and left:find("Anna3") and left:find("hers"), "a deleted item comes back")
assert(not store:RemoveItemData("Anna1") and not store:RemoveItemData("Anna3"))
assert(not saves.exists(settings .. "ThingDef/Item/of Anna.XML"), "the last item of a file comes back")
local name = T.SchoolGlobleMgr.Instance:GetSchoolName(100000)
assert(#name == 60 and not name:find("[<\n]"), name)
