-- Each thing has its English name and description, also where it inherits them, and where a mod only changes its figures.
local mods = require "mods"
local T = CS.Tolvaran
local function whole(file, name) return mods.read(file):match('<%a+ Name="' .. name .. '".-</%a+Def>') end
mods.make("Angler", {["Settings/Npc/Race/rabbit.xml"] =
  "<RaceDefs><List>" .. whole("Npc/Race/races.xml", "Rabbit") .. "</List></RaceDefs>",
["Settings/ThingDef/rice.xml"] = "<ThingDefs><List>" ..
  whole("ThingDef/Items/food.xml", "Item_Rice"):gsub('BuyPrice Value="%d+"', 'BuyPrice Value="40"') .. "</List></ThingDefs>",
["Settings/ThingDef/carp.xml"] = [[<ThingDefs><List>
  <ThingDef Name="Item_FishCarp" Parent="Item_FishCarp" Type="Item">
    <Desc>一条好鱼。</Desc><Item><Fish><LevelAmp>1</LevelAmp><BaseWeight>0</BaseWeight></Fish></Item>
  </ThingDef>
</List></ThingDefs>]]})
mods.use("Angler")
game.new{seed = "valley", size = 96}
local missing = {}
for _, defs in pairs(T.ThingMgr.s_mapThingDefs) do
  for name, def in pairs(defs) do
    if ((def.ThingName or "") .. (def.Desc or "")):find("[\xE4-\xE9]") then missing[#missing + 1] = name end
  end
end
assert(table.concat(missing, ", ") == "Item_FishCarp", "still Chinese: " .. table.concat(missing, ", "))
local carp = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_FishCarp")
assert(carp.Desc == "一条好鱼。" and not carp.ThingName:find("[\xE4-\xE9]"), "the mod's text is gone, or the game's in Chinese")
local fish = carp.Item.Fish
assert(not T.NpcMgr.Instance:GetRaceDef("Rabbit").DisplayName:find("[\xE4-\xE9]"), "rabbits are called in Chinese")
assert(fish.LevelAmp == 1 and fish.BaseWeight == 0 and fish.Weight == 40, "not only what the mod gives has changed")
