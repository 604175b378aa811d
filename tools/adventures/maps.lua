-- Three adventures of two maps each, a market, and the last one of the game. The party comes from below.
local kit, cast = require "kit", require "cast"
local rect, blob, way = kit.rect, kit.blob, kit.way
local maps = {}

local function map(name, layOut) maps[#maps + 1] = {name = name, size = 48, layOut = layOut} end

local Meadow = {"Grass", "Grass", "Grass", "Shrub", "WildFlowers"}
local Hut = {wall = "Item_WoodBlock", floor = "Floor_Wood", floorStuff = "Item_WoodBlock", roof = "GrassRoof"}

local function foe(group, more)
  local part = {Camp = "Enemy", group = group, GroupHatred = 1, GuardRange = 4, LeaveFightRange = 18}
  for name, value in pairs(more or {}) do part[name] = value end
  return part
end

map("PalaceShore", function()
  cast.about({"退潮的湖岸", "The Shore at Low Tide"}, {"水退了三里，露出一条石路。", "The water has drawn back, and bared a road of stone."},
    {"石路尽头的两盏灯之间便是宫门。龟卫绕着路巡行，惊动一只，便是惊动全部。东滩上睡着一头老赑屃，绕开它。", "The palace gate lies between the two lamps at the road's end. Turtles guard the road: alarm one, and all will come. An old bixi sleeps on the eastern bank: keep away."},
    {OpenFog = 1, NoFly = 1})
  kit.ground("Soil", kit.all())
  kit.ground("WetLand", rect(0, 16, 48, 32))
  for _, pool in ipairs{{6, 28, 7}, {42, 30, 7}, {10, 43, 7}, {38, 44, 7}} do kit.pond(table.unpack(pool)) end
  kit.path("Floor_Stone", way(2, 24, 14, 24, 42), "Item_GrayRockBlock")
  kit.path("Mud", way(2, 24, 3, 24, 13))
  cast.arrival(24, 9)
  cast.exit(24, 2)
  cast.exit(24, 42, "PalaceHall")
  cast.man(0, 20, 12, {name = {"老艄公", "Old Ferryman"}, nick = "ferryman", talk = "Palace_Ferryman"})
  cast.building("Bonfire", 17, 10, {opts = {"Rest"}})
  cast.building("Building_ShiBei", 28, 15, {talk = "Palace_Stele"})
  cast.woman(0, 35, 10, {name = {"逃出来的宫卫", "Runaway Guard"}, talk = "Palace_Deserter", MoveAI = "Free"})
  cast.chest(30, 8)
  cast.loot("Item_Flatbread", 21, 8, 3, {nick = "bread"})
  cast.loot("Item_Saber", 27, 11, 1, {nick = "saber"})
  cast.route("round", 18, 25, 30, 25, 30, 34, 18, 34)
  for i = 0, 2 do cast.beast("Turtle", 18 + 2 * i, 34, foe("turtles", {name = {"龟卫", "Turtle Guard"}, MoveAI = "Route", MoveRoute = "round"})) end
  cast.beast("Boss_Bixi", 37, 20, {name = {"老赑屃", "Old Bixi"}, nick = "bixi", Camp = "Enemy", GuardRange = 3, LeaveFightRange = 14, MoveAI = "None", Once = 1})
  kit.keepClear(rect(17, 24, 15, 12))
  kit.sow("TreeWillow", rect(0, 0, 48, 16), 0.04)
  kit.sow(Meadow, kit.all(), 0.07)
end)

map("PalaceHall", function()
  cast.about({"沉水宫", "The Sunken Palace"}, {"梁上还挂着水草，灯却亮着。", "Weeds hang from the beams, and yet the lamps burn."},
    {"潮水不等人。宫中灵气不生，水行之力伤不了这里的东西。宝库在大殿之后。", "The tide waits for nobody. Ling doesn't return here, and water harms nothing that lives here. The treasury lies behind the hall."},
    {NoFly = 1, FogRecoveryTime = 600})
  kit.ground("DepthWater", kit.all())
  kit.ground("ShallowWater", rect(6, 1, 37, 46))
  kit.ground("StoneLand", rect(9, 2, 31, 43))
  kit.path("Floor_Stone", rect(11, 13, 27, 30), "Item_MarbleBlock")
  kit.walls(11, 13, 27, 19, "Item_MarbleBlock", 1)
  for _, x in ipairs{23, 24, 25} do
    local things = CS.Tolvaran.World.Instance.map.Things
    CS.Tolvaran.ThingMgr.Instance:RemoveThing(things:GetThingAtGrid(x + 31 * 48, CS.Tolvaran.g_emThingType.Building))
  end
  kit.walls(18, 34, 13, 9, "Item_MarbleBlock", 1)
  cast.arrival(24, 8)
  cast.exit(24, 3, "PalaceShore")
  for _, y in ipairs{16, 22, 28} do cast.lamp(20, y) cast.lamp(28, y) end
  kit.put("StoneLion", 21, 11) kit.put("StoneLion", 27, 11)
  cast.woman(0, 15, 19, {name = {"溺亡的宫女", "Drowned Maid"}, talk = "Palace_Maid", MoveAI = "None"})
  cast.building("Building_Zhong", 33, 17, {talk = "Palace_Bell"})
  cast.building("Screen", 14, 28, {talk = "Palace_Mural"})
  cast.building("Well", 33, 9, {talk = "Palace_Spring"})
  for i = 0, 1 do cast.beast("Snake", 33 + i, 27, foe("snakes", {name = {"水虺", "Water Viper"}, MoveAI = "Patrol"})) end
  cast.man(3, 24, 33, {name = {"守藏吏", "Keeper of the Treasury"}, nick = "keeper", talk = "Palace_Keeper", Once = 1})
  cast.loot("Item_LingCrystal", 24, 40, 1, {name = {"夜明珠", "Night-Shining Pearl"}, nick = "pearl"})
  cast.loot("Item_LingStone", 21, 39, 30)
  cast.loot("Item_Dan_Ling", 27, 39, 2)
  cast.chest(20, 36)
  cast.chest(28, 36)
end)

map("MirrorPath", function()
  cast.about({"镜谷小径", "The Path to Mirror Valley"}, {"竹影落在地上，比竹子多出一倍。", "There are twice as many shadows here as stems."},
    {"法宝在谷中飞不起来。洼地里有瘴气，不可久留。", "No treasure flies in this valley. There are fumes in the hollow: don't linger."}, {})
  kit.ground("FertileSoil", kit.all())
  kit.path("Mud", way(3, 24, 3, 24, 12, 14, 20, 24, 29, 32, 35, 24, 43))
  kit.path("WetLand", blob(24, 29, 4))
  cast.trap(blob(24, 29, 4), "fumes", 5)
  cast.arrival(24, 8)
  cast.exit(24, 2)
  cast.exit(24, 43, "MirrorLake")
  kit.keepClear(blob(30, 14, 6))
  kit.house(30, 15, 7, 6, Hut)
  cast.man(0, 28, 12, {name = {"谷口的隐士", "Hermit"}, talk = "Mirror_Hermit"})
  cast.woman(0, 13, 21, {name = {"迷路的痴人", "Lost Simpleton"}, talk = "Mirror_Child", MoveAI = "None"})
  cast.building("Building_ShiBei", 35, 35, {talk = "Mirror_Grave"})
  cast.plant("TreePeach", 20, 13, {opts = {"Cutoff"}})
  cast.loot("Item_Herb", 25, 30, 10)
  cast.beast("Wolf", 31, 38, foe("wolves", {AttackWait = 120}))
  kit.sow("TreeBamboo", kit.rim(6), 0.4)
  kit.sow("TreeBamboo", kit.all(), 0.1)
  kit.sow(Meadow, kit.all(), 0.06)
end)

map("MirrorLake", function()
  cast.about({"镜湖", "Mirror Lake"}, {"水里的那个人，比你慢了半拍。", "The one in the water moves half a beat after you."},
    {"石壁后的门闩只能从里面拔开。镜石或许能把另一个你送进去。此地施不得法术。", "The bolt behind the rocks can only be drawn from within. The mirror stone might send another you inside. No spell works here."},
    {OpenFog = 1, NoFly = 1})
  kit.ground("FertileSoil", kit.all())
  kit.pond(14, 24, 8)
  kit.path("Mud", way(2, 24, 3, 26, 20, 32, 29))
  cast.arrival(24, 8)
  cast.exit(24, 2, "MirrorPath")
  cast.building("Building_ShiBei", 28, 19, {name = {"镜石", "Mirror Stone"}, nick = "stone", talk = "Mirror_Stone"})
  cast.building("Well", 20, 14, {talk = "Mirror_Pool"})
  cast.man(0, 24, 25, {name = {"画师", "Painter"}, talk = "Mirror_Painter"})
  kit.path("LingSoil", rect(28, 32, 9, 9))
  kit.keepClear(rect(32, 29, 1, 3))
  cast.plant("RockMarble", 32, 31, {nick = "barrier", Once = 1})
  kit.rocks("RockGray", rect(26, 30, 13, 13))
  cast.point("double", 32, 36)
  cast.building("Building_SmallTripod", 30, 34, {name = {"压着门闩的铜鼎", "Tripod on the bolt"}, nick = "bolt", script = "DrawBolt"})
  cast.loot("Item_Dan_Calm", 34, 39, 2)
  cast.loot("Item_StarEssence", 30, 39, 1)
  cast.plant("SilverOre", 40, 20, {opts = {"Mine"}, Once = 1, nick = "ore"})
  kit.keepClear(blob(40, 20, 2))
  kit.sow({"TreeMaple", "TreePeach", "TreeBamboo"}, kit.all(), 0.05)
  kit.sow(Meadow, kit.all(), 0.08)
end)

map("FortGate", function()
  cast.about({"黑风寨外", "Below Blackwind Fort"}, {"车辙到这里就拐上了山。", "Here the wheel tracks turn uphill."},
    {"寨门在北面。哨兵来回巡逻，看准空当，也能不动刀兵地过去。", "The gate is to the north. The sentries walk their round; pick your moment, and you may pass without a fight."}, {OpenFog = 1})
  kit.ground("Soil", kit.all())
  kit.path("Mud", way(3, 0, 6, 47, 7))
  kit.path("Mud", way(2, 24, 3, 22, 20, 24, 43))
  kit.keepClear(rect(10, 28, 29, 5))
  cast.arrival(24, 9)
  cast.exit(24, 2)
  cast.exit(24, 42, "FortYard")
  for x = 8, 40 do
    if math.abs(x - 24) > 1 then kit.put("Wall", x, 38, "Item_WoodBlock") end
  end
  cast.man(0, 29, 13, {name = {"樵夫", "Woodcutter"}, talk = "Fort_Woodcutter", MoveAI = "Free"})
  cast.building("Building_ShiBei", 19, 11, {talk = "Fort_Notice"})
  cast.building("Building_SmallTripod", 15, 20, {talk = "Fort_Shrine"})
  cast.plant("Box_Corpse", 33, 20, {Once = 1, opts = {"Search"}})
  cast.route("sentry", 11, 30, 37, 30)
  for i = 0, 1 do cast.man(0, 11 + i, 30, foe("sentries", {name = {"哨兵", "Sentry"}, MoveAI = "Route", MoveRoute = "sentry"})) end
  kit.rocks("RockBrown", blob(2, 40, 7))
  kit.rocks("RockBrown", blob(46, 40, 7))
  kit.sow("TreePine", kit.all(), 0.06)
  kit.sow(Meadow, kit.all(), 0.06)
end)

map("FortYard", function()
  cast.about({"黑风寨", "Blackwind Fort"}, {"酒气、烟气，还有别人家的箱笼。", "Wine, smoke, and other people's luggage."},
    {"寨主一倒，喽啰自散。寨中没有工夫养伤。", "When the chief falls, his band will scatter. There is no time here for wounds to heal."}, {OpenFog = 1})
  kit.ground("Soil", kit.all())
  kit.path("Mud", rect(9, 2, 31, 38))
  kit.walls(8, 6, 33, 35, "Item_WoodBlock", 1)
  cast.arrival(24, 9)
  cast.exit(24, 2, "FortGate")
  kit.house(10, 32, 8, 7, Hut)
  kit.put("Table", 24, 33)
  kit.put("Bonfire", 24, 22)
  cast.man(4, 24, 30, {name = {"寨主", "Bandit Chief"}, nick = "chief", group = "band", GroupHatred = 1, talk = "Fort_Chief", events = "chief", Once = 1})
  for i = 0, 2 do cast.man(0, 32 + i, 28, foe("band", {name = {"喽啰", "Bandit"}, MoveAI = "Patrol", GuardRange = 3})) end
  cast.woman(0, 12, 14, {name = {"被掳的客商", "Captive Merchant"}, talk = "Fort_Captive"})
  cast.man(0, 35, 13, {name = {"伙夫", "Cook"}, talk = "Fort_Cook"})
  cast.building("WaterTank", 37, 16, {
    name = {"酒缸", "Wine Vat"},
    nick = "vat",
    custom = {
      displayName = {"舀一坛", "Fill a jug"}, icon = "icon/potion-ball", ani = "gain", needt = 2,
      condition = "function() return not GMod.RPG:GetFlag('FortWine') end",
      script = "function() GMod.RPG:SetFlag('FortWine', true) GMod.RPG:Give('Item_Wine', 3) end",
    },
  })
  cast.chest(30, 37)
  cast.chest(34, 37)
  cast.loot("Item_SilverBlock", 32, 38, 20)
  cast.loot("Item_Jerky", 36, 11, 5)
  kit.sow("TreePine", kit.rim(6), 0.2)
end)

map("SkyStair", function()
  cast.about({"天外", "Beyond the Sky"}, {"阶下是来路，阶上没有人回来过。", "Below lies the way you came. From above, nobody has returned."},
    {"沿长阶向北。守门人点了头，或是倒下了，天门才会开。", "Follow the stair north. The gate opens when its keeper nods, or falls."}, {OpenFog = 1, NoFly = 1})
  kit.ground("DepthWater", kit.all())
  for _, isle in ipairs{{24, 7, 7}, {20, 21, 7}, {26, 38, 9}} do
    kit.ground("ShallowWater", blob(isle[1], isle[2], isle[3] + 2))
  end
  kit.keepClear(kit.rim(2))
  kit.ground("StoneLand", rect(22, 3, 5, 42))
  for _, isle in ipairs{{24, 7, 7}, {20, 21, 7}, {26, 38, 9}} do kit.ground("LingSoil", blob(table.unpack(isle))) end
  kit.path("Floor_Stone", rect(23, 3, 3, 42), "Item_MarbleBlock")
  cast.arrival(24, 6)
  for y = 12, 36, 8 do cast.lamp(22, y) cast.lamp(26, y) end
  cast.building("Building_ShiBei", 28, 8, {talk = "Sky_Stair"})
  cast.man(0, 20, 9, {name = {"扫阶人", "Sweeper"}, talk = "Sky_Sweeper"})
  cast.building("Bonfire", 17, 20, {talk = "Sky_Hearth"})
  cast.man(0, 19, 23, {name = {"掌教的残影", "Shade of the Master"}, talk = "Sky_Master"})
  cast.man(8, 25, 38, {name = {"守门人", "Gatekeeper"}, nick = "keeper", talk = "Sky_Gatekeeper", events = "keeper"})
  kit.put("StoneLion", 21, 42) kit.put("StoneLion", 27, 42)
  cast.trap(rect(23, 42, 3, 3), "gate")
  for _, isle in ipairs{{24, 7, 5}, {20, 21, 5}, {26, 38, 7}} do
    kit.sow("TreePeach", blob(table.unpack(isle)), 0.04)
    kit.sow({"WildFlowers", "Azalea", "Grass"}, blob(table.unpack(isle)), 0.15)
  end
  kit.put("MountainGate", 24, 44)
end)

map("ArenaTerrace", function()
  cast.about({"应天台", "The Terrace of Answers"}, {"台上无人，台面却被踩得发亮。", "Worn by many feet."},
    {"登台的是分身，败了也不伤性命。别处的修行者也会送人来此。", "Doubles fight here, and nobody real is hurt. People from elsewhere send theirs, too."}, {OpenFog = 1, NoFly = 1})
  kit.ground("StoneLand", kit.all())
  kit.ground("LingSoil", blob(24, 30, 17))
  kit.path("Floor_Stone", blob(24, 30, 12), "Item_MarbleBlock")
  kit.path("Floor_Stone", way(3, 24, 3, 24, 20), "Item_MarbleBlock")
  cast.arrival(24, 8)
  cast.exit(24, 2)
  for _, x in ipairs{18, 30} do for _, y in ipairs{20, 40} do cast.lamp(x, y) end end
  cast.point("host", 24, 25)
  cast.point("guest", 24, 34)
  cast.building("Building_ShiBei", 21, 11, {name = {"应天碑", "Stone of Answers"}, nick = "platform", script = "OpenArena"})
  kit.put("StoneLion", 21, 13) kit.put("StoneLion", 27, 13)
  cast.building("Bonfire", 30, 11, {opts = {"Rest"}})
  kit.sow("TreePine", kit.rim(6), 0.3)
end)

map("NightMarket", function()
  cast.about({"鬼市", "The Ghost Market"}, {"太阳在这条街上不作数。要问时辰，只有听钟。", "The sun doesn't count in this street. The bell alone tells the hour."},
    {"更夫绕着街走，每经过大钟便敲一更。敲过三更，北巷的门才开。提灯的纸人走过祠前时，来客都能沾些灵气。", "The watchman walks round the streets, and strikes the bell as he passes it. At the third stroke the northern lane opens. When the paper bearers carry their lamps past the shrine, ling falls to whoever has business here."},
    {OpenFog = 1, NoFly = 1})
  kit.ground("Soil", kit.all())
  kit.path("Floor_Stone", way(3, 24, 3, 24, 18), "Item_GrayRockBlock")
  kit.path("Floor_Stone", rect(15, 17, 19, 15), "Item_GrayRockBlock")
  cast.arrival(24, 8)
  cast.exit(24, 2)
  for _, x in ipairs{19, 29} do for _, y in ipairs{20, 28} do cast.lamp(x, y) end end
  cast.route("watch", 17, 18, 31, 18, 31, 30, 17, 30)
  cast.man(0, 17, 22, {name = {"更夫", "Night Watchman"}, nick = "watchman", talk = "Market_Watchman", MoveAI = "Route", MoveRoute = "watch"})
  cast.building("Building_Zhong", 24, 33, {name = {"更钟", "Bell of the Watches"}, nick = "bell"})
  cast.gate(rect(23, 29, 3, 3), "bell", {matchIdentityNick = "watchman"})
  cast.route("procession", 21, 22, 27, 22, 27, 26, 21, 26)
  for i = 0, 1 do
    cast.woman(0, 21 + 2 * i, 22, {name = {"提灯纸人", "Paper Bearer"}, group = "bearers", MoveAI = "Route", MoveRoute = "procession"})
  end
  cast.building("Building_SmallTripod", 24, 24, {name = {"无名祠", "Nameless Shrine"}, nick = "shrine"})
  cast.gate(rect(24, 26, 1, 1), "shrine", {matchIdentityGroup = "bearers"})
  kit.put("Table", 12, 20)
  cast.woman(0, 13, 23, {name = {"戴面具的摊主", "Masked Seller"}, nick = "seller", talk = "Market_Seller", MoveAI = "None"})
  kit.put("Table", 35, 20)
  cast.man(0, 36, 23, {
    name = {"算命先生", "Fortune-Teller"},
    nick = "teller",
    MoveAI = "None",
    custom = {displayName = {"求一支签", "Draw a lot"}, icon = "icon/scroll-quill", ani = "gain", needt = 2, mapstory = "Story_NightMarket_Lot"},
  })
  kit.walls(18, 36, 13, 8, "Item_WoodBlock", 0)
  cast.part(kit.put("Wall", 24, 36, "Item_WoodBlock"), {name = {"北巷的门", "Gate of the Northern Lane"}, nick = "gate"})
  cast.chest(21, 41)
  cast.loot("Item_StarEssence", 24, 40, 1, {name = {"没卖出去的星屑", "Unsold Stardust"}})
  cast.loot("Item_LingStone", 27, 41, 15)
  kit.sow("TreeWillow", kit.rim(7), 0.25)
  kit.sow(Meadow, kit.all(), 0.05)
end)

return maps
