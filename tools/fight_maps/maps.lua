-- Four wild places, two villages and four seats of sects, from the harmless to the deadly. The party comes from below.
local kit = require "kit"
local rect, blob, way = kit.rect, kit.blob, kit.way
local maps = {}

local function map(name, size, layOut) maps[#maps + 1] = {name = name, size = size, layOut = layOut} end

local Hut = {wall = "Item_WoodBlock", floor = "Floor_Wood", floorStuff = "Item_WoodBlock", roof = "GrassRoof"}
local Hall = {wall = "Item_GrayRockBlock", floor = "Floor_Wood", floorStuff = "Item_WoodBlock", roof = "TiledRoof"}
local Temple = {wall = "Item_MarbleBlock", floor = "Floor_Stone", floorStuff = "Item_MarbleBlock", roof = "TiledRoof"}
local Vault = {wall = "Item_BrownRockBlock", floor = "Floor_Stone", floorStuff = "Item_BrownRockBlock", roof = "TiledRoof"}
local Meadow = {"Grass", "Grass", "Grass", "Shrub", "WildFlowers"}

local function dwelling(x, y, style)
  kit.house(x, y, 7, 6, style)
  kit.put("Bed", x + 1, y + 4)
  kit.put("Lantern", x + 5, y + 4)
end

-- Wild places

map("BambooSea", 64, function()
  kit.ground("FertileSoil", kit.all())
  kit.pond(14, 44, 6)
  kit.path("Mud", way(2, 32, 0, 31, 12, 35, 22, 32, 32))
  kit.ground("LingSoil", blob(33, 39, 7))
  kit.keepClear(blob(33, 39, 8))
  kit.arrival(32, 16)
  dwelling(30, 44, Hut)
  kit.shelf(33, 48, "Item_Tea")
  kit.book("Random", 34, 46)
  kit.put("Well", 27, 43)
  kit.stock("Item_Bamboo", 39, 38)
  kit.sow("Box_Cargo", rect(50, 22, 1, 1))
  kit.beasts("Rabbit", 3, 18, 24)
  kit.beasts("Random", 1, 50, 50)
  kit.folk(0, 22, 42, 44, 29, 45, 47) -- nobody lives here: this is where those hide whom a secret brings
  kit.outpost(3, 22)
  kit.rocks({"RockGray", "RockGray", "RockGray", "IronOre"}, blob(57, 36, 5))
  kit.sow("TreeBamboo", kit.rim(7), 0.4)
  kit.sow("TreeBamboo", kit.all(), 0.11)
  kit.sow({"Grass", "Grass", "WildMushroom", "WildHerb"}, kit.all(), 0.06)
end)

map("BearCave", 64, function()
  kit.ground("Soil", kit.all())
  kit.path("StoneLand", way(3, 30, 0, 26, 14, 36, 26, 32, 38, 32, 48))
  kit.path("StoneLand", blob(32, 52, 7))
  kit.area("熊穴", blob(32, 52, 7))
  kit.arrival(28, 8)
  kit.sow("Box_Corpse", rect(37, 30, 1, 1))
  kit.treasure(35, 56, 4, "寒潭剑", "Sword of the Cold Pool")
  kit.guardians("JYBoar", 1, 12, 28)
  kit.beasts("Goat", 3, 48, 20)
  kit.elders(0.3, 52, 30)
  kit.outpost(44, 18)
  kit.rocks("SilverOre", blob(23, 55, 2))
  kit.rocks("LingStne", blob(41, 55, 1.5))
  kit.rocks({"RockGray", "RockGray", "RockGray", "RockGray", "RockGray", "CopperOre"}, blob(32, 56, 16))
  kit.rocks("RockGray", blob(4, 44, 8))
  kit.sow("TreePine", kit.all(), 0.07)
  kit.sow(Meadow, kit.all(), 0.05)
end)

map("MiasmaMarsh", 64, function()
  kit.ground("WetLand", kit.all())
  for _, pool in ipairs{{14, 20, 7}, {48, 26, 8}, {22, 46, 6}, {54, 54, 5}} do kit.pond(table.unpack(pool)) end
  kit.path("Mud", way(2, 32, 0, 30, 16, 33, 32, 38, 46))
  kit.ground("LingSoil", blob(38, 49, 5))
  kit.arrival(31, 6)
  kit.put("Bonfire", 8, 36)
  kit.elders(0.7, 7, 34, 10, 35)
  kit.stock("Item_Dan_Heal", 6, 37)
  kit.book("Random", 9, 38)
  kit.item("Item_LingWood", 40, 52)
  kit.item("Item_StarEssence", 37, 53, 2)
  kit.guardians("JYFrog", 2, 38, 47)
  kit.guardians("Random", 1, 54, 40)
  kit.beasts("Snake", 3, 26, 30)
  kit.sow("MagicHerb", blob(38, 49, 4), 0.12)
  kit.sow({"TreeWillow", "TreeMaple", "TreeGinkgo"}, kit.all(), 0.08)
  kit.sow({"Shrub", "WildMushroom", "WildHerb", "Azalea"}, kit.all(), 0.08)
end)

map("DesertRuin", 64, function()
  kit.ground("DesertSand", kit.all())
  kit.ground("Soil", blob(12, 14, 6))
  kit.pond(12, 14, 3)
  kit.path("Floor_Stone", rect(24, 34, 17, 15), "Item_BrownRockBlock")
  kit.path("Floor_Stone", rect(31, 22, 3, 12), "Item_BrownRockBlock")
  kit.arrival(32, 7)
  kit.walls(23, 33, 19, 17, "Item_BrownRockBlock", 2)
  kit.put("Building_SealAltar", 32, 44)
  for _, x in ipairs{29, 35} do
    kit.put("StoneLion", x, 31)
    kit.put("Building_ShiBei", x, 46)
  end
  kit.put("Building_Xiongfeng_danbroken", 25, 36)
  kit.treasure(26, 47, 7, "沉沙", "Sunken in Sand")
  kit.writing(39, 47, 7, "瀚海残卷", "Fragment from the Sea of Sand")
  kit.item("Item_SoulCrystalYou", 39, 36, 1)
  kit.guardians("JYSnake", 2, 32, 28)
  kit.elders(0.6, 50, 40, 52, 38, 14, 48)
  kit.sow("Box_Corpse", rect(44, 20, 1, 1))
  kit.sow("TreePoplar", blob(12, 14, 7), 0.15)
  for _, rock in ipairs{{54, 12, 4}, {6, 38, 4}, {56, 56, 6}, {18, 58, 4}} do kit.rocks("RockBrown", blob(table.unpack(rock))) end
  kit.sow("Shrub", kit.all(), 0.008)
end)

-- Villages

local function field(crop, x, y, w, h)
  kit.ground("FertileSoil", rect(x, y, w, h))
  kit.sow(crop, rect(x, y, w, h))
end

map("HempVillage", 64, function()
  kit.ground("Soil", kit.all())
  kit.path("Mud", way(3, 32, 0, 32, 50))
  kit.path("Mud", way(2, 12, 30, 52, 30))
  kit.arrival(32, 8)
  for _, at in ipairs{{14, 33}, {23, 33}, {36, 33}, {45, 33}, {23, 21}} do dwelling(at[1], at[2], Hut) end
  kit.house(27, 46, 11, 7, Hut)
  kit.put("AncestorTablet", 32, 51)
  kit.shelf(29, 51, "Item_LingCrystal")
  kit.put("Well", 35, 27)
  kit.put("Loom", 39, 27)
  kit.stock("Item_Cloth", 41, 26)
  kit.stock("Item_Hemp", 42, 26)
  kit.stock("Item_HomeFood", 26, 37)
  kit.stock("Item_Water", 36, 26)
  kit.folk(1, 30, 28, 34, 32, 38, 24, 20, 31)
  kit.folk(0.5, 46, 29, 31, 43, 16, 26)
  kit.beasts("Chicken", 4, 44, 42)
  kit.outpost(46, 19)
  field("Hemp", 10, 16, 9, 7)
  field("Cotton", 37, 14, 8, 7)
  kit.sow({"TreePeach", "TreePoplar", "TreePear"}, kit.rim(9), 0.09)
  kit.sow(Meadow, kit.all(), 0.06)
end)

map("RiceVillage", 64, function()
  kit.ground("Soil", kit.all())
  kit.ground("Mud", way(7, 0, 20, 24, 24, 44, 20, 63, 25))
  kit.path("ShallowWater", way(4, 0, 20, 24, 24, 44, 20, 63, 25))
  kit.path("Mud", way(3, 30, 0, 30, 17))
  kit.path("Floor_Wood", rect(29, 18, 3, 10), "Item_WoodBlock")
  kit.path("Floor_Stone", rect(24, 30, 14, 7), "Item_GrayRockBlock")
  kit.arrival(30, 8)
  for _, at in ipairs{{15, 38}, {39, 38}, {48, 33}, {7, 32}} do dwelling(at[1], at[2], Hut) end
  kit.house(25, 41, 11, 8, Hall)
  for x = 26, 28 do kit.stock("Item_Rice", x, 47) end
  kit.stock("Item_Wine", 33, 47)
  kit.stock("Item_HomeFood", 34, 47)
  kit.shelf(31, 47, "Item_Dan_IncreaseLife1")
  kit.put("Well", 26, 35)
  kit.put("Pavilion", 35, 34)
  kit.folk(1, 28, 32, 32, 31, 20, 35, 42, 35, 30, 38)
  kit.folk(0.5, 12, 29, 50, 30)
  kit.members(0.4, 31, 34)
  kit.beasts("Chicken", 3, 20, 48)
  kit.outpost(44, 62)
  field("Rice", 8, 7, 14, 7)
  field("Rice", 38, 6, 14, 7)
  kit.sow("TreeWillow", way(12, 0, 20, 24, 24, 44, 20, 63, 25), 0.04)
  kit.sow({"TreePoplar", "TreeMaple"}, kit.rim(7), 0.08)
  kit.sow(Meadow, kit.all(), 0.06)
end)

-- Seats. All have a guarded court, a forbidden hall at its far end with the sect's manuals, and a ward of swords.

local function forbiddenHall(x, y, style, treasures)
  kit.house(x, y, 13, 8, style)
  kit.area("禁地", rect(x + 1, y + 1, 11, 6))
  for i, name in ipairs(treasures) do kit.shelf(x + (i == 1 and 1 or 11), y + 6, name) end
  for _, dx in ipairs{4, 6, 8} do kit.manual(x + dx, y + 5) end
  kit.book("Random", x + 2, y + 3)
  kit.put("Candlestick", x + 10, y + 3)
end

local function storehouse(x, y, style, goods)
  kit.house(x, y, 7, 6, style)
  for i, name in ipairs(goods) do kit.stock(name, x + i, y + 4) end
end

-- The court is 41 cells wide and lies around x = 36, from y = 20 up to 62.
local function court(style, wall)
  kit.keepClear(rect(16, 20, 41, 43))
  kit.path(style.floor, rect(35, 12, 3, 16), style.floorStuff)
  kit.path("Floor_Stone", rect(27, 28, 19, 21), style == Temple and "Item_MarbleBlock" or "Item_GrayRockBlock")
  if wall then kit.walls(16, 20, 41, 43, wall, 2) end
  kit.arrival(36, 7)
  kit.put("MountainGate", 36, 17)
  kit.put("Building_SwordWard", 36, 42)
  for _, x in ipairs{28, 44} do
    kit.put("Lantern1", x, 29)
    kit.put("Lantern1", x, 47)
  end
  for _, y in ipairs{24, 33} do dwelling(18, y, style) end
  dwelling(48, 24, style)
  kit.put("Well", 50, 44)
  kit.put("Kitchen", 53, 44)
  kit.stock("Item_HomeFood", 52, 41)
  kit.stock("Item_Water", 51, 41)
  kit.elders(1, 31, 38, 33, 36, 36, 35, 39, 36, 41, 38, 34, 39, 38, 39)
  kit.members(0.8, 34, 23, 38, 23, 29, 32, 43, 32, 22, 42, 47, 39)
  kit.folk(0.7, 24, 31, 49, 31, 51, 39, 20, 46)
end

local function guard() kit.area("Vigilance", rect(17, 21, 39, 41)) end

map("Stockade", 72, function()
  kit.ground("Soil", kit.all())
  kit.ground("Mud", blob(36, 40, 20))
  court(Hut, "Item_Wood")
  forbiddenHall(30, 52, Hut, {"Item_YaoLeather1", "Item_Dan_Neck"})
  storehouse(48, 33, Hut, {"Item_Jerky", "Item_Leather", "Item_Wine", "Item_LingStone"})
  kit.put("Bonfire", 21, 52)
  kit.put("TargetPost", 50, 54)
  kit.put("Building_Gu", 32, 25)
  kit.beasts("Wolf", 2, 8, 60)
  guard()
  kit.sow("TreePine", kit.all(), 0.13)
  kit.sow(Meadow, kit.all(), 0.06)
end)

map("LakeHalls", 72, function()
  kit.ground("FertileSoil", kit.all())
  kit.pond(5, 44, 9)
  kit.pond(67, 36, 8)
  kit.pond(22, 55, 3)
  field("Herb", 47, 51, 7, 8)
  court(Hall)
  forbiddenHall(30, 52, Hall, {"Item_Dan_IncreaseLife1", "Item_SoulCrystalLing"})
  storehouse(48, 33, Hall, {"Item_Herb", "Item_Dan_Heal", "Item_Dan_Calm", "Item_TeaLeaf"})
  kit.put("Building_HerbTripod", 36, 46)
  kit.put("Pavilion", 24, 14)
  kit.beasts("Crane", 2, 56, 12)
  guard()
  kit.sow({"TreeWillow", "TreePeach", "TreeBamboo"}, kit.all(), 0.08)
  kit.sow({"Grass", "WildFlowers", "Azalea", "TeaBush"}, kit.all(), 0.08)
end)

map("PeakTemple", 72, function()
  kit.ground("Soil", kit.all())
  kit.ground("StoneLand", blob(36, 46, 27))
  court(Temple, "Item_MarbleBlock")
  forbiddenHall(30, 52, Temple, {"Item_StarEssence", "Item_LingCrystal"})
  storehouse(48, 33, Temple, {"Item_LingStone", "Item_SpellPaperLv2", "Item_Dan_Ling", "Item_IronBlock"})
  kit.treasure(40, 56, 6, "青岚", "Blue Mist")
  kit.put("Building_Tower2", 21, 56)
  kit.put("Building_StarDial", 51, 56)
  kit.put("Building_Zhong", 32, 25)
  for _, x in ipairs{32, 40} do kit.put("StoneLion", x, 18) end
  guard()
  for _, peak in ipairs{{4, 60, 9}, {68, 58, 9}, {3, 30, 6}, {69, 24, 6}} do kit.rocks("RockMarble", blob(table.unpack(peak))) end
  kit.sow({"TreePine", "TreePine", "TreeGinkgo"}, kit.all(), 0.07)
  kit.sow(Meadow, kit.all(), 0.04)
end)

map("DarkPalace", 72, function()
  kit.ground("StoneLand", kit.all())
  kit.ground("Mud", way(6, 0, 13, 20, 15, 52, 13, 71, 16))
  kit.path("BloodWater", way(3, 0, 13, 20, 15, 52, 13, 71, 16))
  court(Vault, "Item_BrownRockBlock")
  forbiddenHall(30, 52, Vault, {"Item_SoulCrystalYou", "Item_SoulPearl"})
  storehouse(48, 33, Vault, {"Item_Bone", "Item_SoulCrystalNing", "Item_LingStone", "Item_Dan_JingYuan"})
  kit.treasure(40, 56, 8, "饮血", "Blood Drinker")
  for _, at in ipairs{{32, 25}, {40, 25}, {36, 46}} do kit.put("Building_EverFire", at[1], at[2]) end
  for x = 19, 25, 2 do kit.put("Tomb", x, 57) end
  kit.guardians("JYWolf", 1, 8, 40)
  guard()
  for _, crag in ipairs{{4, 62, 8}, {68, 50, 8}, {66, 4, 4}} do kit.rocks("RockBrown", blob(table.unpack(crag))) end
  kit.sow("TreeMaple", kit.all(), 0.03)
  kit.sow("Shrub", kit.all(), 0.02)
end)

return maps
