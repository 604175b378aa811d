-- The games that lessons and challenges are played on, in the order in which they are made.
local set, cultivators, regions = require "set", require "cultivators", require "regions"
local T = CS.Tolvaran
local Rank = T.g_emNpcRank
local EverythingUnlocked = 6

-- A small sect in its first days, on an open meadow: x 32 to 62, y 36 to 60. Its people are 900001 to 900003, its rocks
-- 900021 and on, its trees 900031 and on.
local function meadow()
  local first = set.begin{seed = "lessons", size = 96}
  T.SchoolMgr.Instance.UnLockLevel = EverythingUnlocked
  set.clear(32, 36, 62, 60)
  for i, place in ipairs{{45, 48}, {47, 47}, {49, 48}} do
    set.person(900000 + i, "Human", place[1], place[2]):ChangeRank(Rank.Worker)
  end
  for _, npc in ipairs(first) do set.things:RemoveThing(npc) end
  for i = 0, 3 do
    set.plant(900021 + i, "RockBrown", 53 + i, 51)
    set.plant(900031 + i, "TreePine", 38 + 2 * i, 52)
  end
  set.give("Item_WoodBlock", 200, 47, 44)
  set.give("Item_BrownRockBlock", 100, 48, 44)
  set.give("Item_HomeFood", 30, 49, 44)
  set.give("Item_Water", 30, 50, 44)
end

-- The same people some time later. 900001 is a disciple with a method; workshops stand in a row.
local function sect()
  meadow()
  for i, name in ipairs{"MaterialWorkPlace", "Forge", "RefiningCushion", "DanStove", "Bed", "Kitchen"} do
    set.build(900040 + i, name, 36 + 3 * i, 40)
  end
  set.give("Item_Wood", 60, 51, 44)
  set.give("Item_SpellPaper", 5, 47, 46)
  set.item(900051, "Item_IronBlock", 49, 46, 20)
  set.item(900052, "Item_SpellPaper", 45, 46)
  local disciple = set.things:FindThingByID(900001)
  disciple.Practice:Up2Disciple("Gong_1_Shui", 0)
  disciple.PropertyMgr:ModifierProperty("NpcLingMaxValue", 1000)  -- refining takes half of it, and he refines twice
  disciple:AddLing(disciple.MaxLing)
end

-- The old sect on the eve of its end. The story knows these people, things and cells by their numbers.
local function prologue()
  local first = set.begin{seed = "Haldorn", size = 128}
  T.World.Instance.map.Biomedef = T.BiomenMgr.GetBiomenDef("EveBiome")
  T.World.Instance.YearCount = T.World.Instance.YearCount - 1  -- the player's own story begins in the next
  T.SchoolMgr.Instance.UnLockLevel = EverythingUnlocked
  set.clear(46, 74, 88, 112)   -- the master's garden, the mine and the ward
  set.clear(48, 46, 74, 74)    -- the disciples' village
  set.clear(74, 50, 124, 66)   -- the road to the gate
  for _, npc in ipairs(set.animals()) do set.things:RemoveThing(npc) end  -- one would sleep in a bedroom
  set.clear(53, 83, 55, 106, "StoneLand")
  set.clear(68, 55, 124, 57, "StoneLand")
  local stage = T.TeachExMgr.Instance
  local function people(ids, places, camp)
    for i = 0, ids.Count - 1 do
      local npc = set.things:FindThingByID(ids[i]) or set.person(ids[i], "Human", places[i + 1][1], places[i + 1][2], camp)
      npc.LockStep = true
      for _, need in ipairs{"Food", "Water", "Fun"} do npc.Needs:AddNeedValue(T.g_emNeedType[need], 100) end  -- they stay
      if camp ~= T.g_emFightCamp.Enemy then npc:ChangeRank(Rank.Worker) end
    end
  end
  people(stage.PNpcs, {{56, 55}, {58, 54}, {57, 53}, {60, 57}, {54, 58}, {55, 84}, {54, 90}, {56, 96}, {70, 98}})
  -- While the hero mines, the player has nothing but the map to look at.
  set.things:FindThingByID(stage.Zhujue).PropertyMgr:ModifierProperty("MiningSpeed", 4)
  set.person(stage.smid, "Human", 59, 52, nil, T.g_emNpcSex.Female):ChangeRank(Rank.Worker)  -- the others say "she"
  people(stage.DNpcs, {{114, 56}, {115, 58}, {113, 60}, {54, 78}, {112, 57}}, T.g_emFightCamp.Friend)
  people(stage.ENpcs, {{120, 56}, {121, 58}, {120, 60}, {122, 57}, {121, 62}}, T.g_emFightCamp.Enemy)
  for i = 0, stage.ENpcs.Count - 1 do  -- the view finds them fighting at the gate, and there they fall
    set.things:FindThingByID(stage.ENpcs[i]).PropertyMgr:ModifierProperty("MoveSpeed", 0, -0.8)
  end
  local master = set.person(stage.Master, "Human", 77, 100)
  master.Practice:Up2Disciple("Gong_1_Shui", 0)
  cultivators.reach(master, "Gold")
  master.LockStep = true
  for _, npc in ipairs(first) do set.things:RemoveThing(npc) end

  set.build(stage.ZhenId, "Building_MountainWard", 54, 81, "Item_CopperBlock")
  set.build(stage.MineMaker, "Forge", 68, 106, "Item_BrownRockBlock")
  set.plant(stage.Mine, "SilverOre", 72, 108)
  for i = 0, 3 do set.plant(700001 + i, "RockGray", 73 + i, 109) end
  set.give("Item_SilverRock", 20, 67, 104)
  set.give("Item_HomeFood", 30, 70, 100)
  for _, house in ipairs{{50, 48, 54, 52}, {62, 48, 66, 52}, {62, 60, 66, 64}, {50, 60, 54, 64}} do
    set.room(table.unpack(house))
    set.build(nil, "Bed", house[1] + 1, house[2] + 2)
  end
  for i, name in ipairs{"Lantern", "Lantern", "StoneLion", "StoneLion"} do set.build(nil, name, 74 + 2 * i, 96) end

  -- What the opening flies over: the way up to the ward, and the road to the village, hung with lights for the new year
  for y = 84, 104, 5 do
    for _, x in ipairs{51, 57} do set.build(nil, "Lantern", x, y) end
    for _, x in ipairs{48, 60} do set.plant(nil, "TreePlum", x, y + 2) end
  end
  for x = 70, 118, 8 do
    set.build(nil, "Lantern", x, 59)
    set.plant(nil, "TreePine", x + 4, 61)
    set.plant(nil, "TreePlum", x + 3, 53)
  end
end

-- How to deal with a pedlar: goods in a trade area, somebody who is sent to him, and the barter.
local function barter(shoot)
  local trade, camera = T.TradeMgr.Instance, T.MapCamera.Instance
  set.each(50, 47, 52, 48, function(cell) T.AreaMgr.Instance:CreateOrAddArea("Trade", cell) end)
  set.give("Item_LingStone", 300, 50, 47)
  set.give("Item_Cloth", 30, 51, 47)
  set.give("Item_Drug", 12, 52, 47)
  local pedlar = trade.WalkTrader:AddTraderNpcOnly("lesson")
  pedlar:SetPostion(set.key(48, 48), true)
  pedlar.LockStep = true
  game.run(1)
  camera:LookKey(set.key(49, 46))
  camera:ForceSetOSize(5)
  T.UILogicMgr.Instance.BasicMode:SelectThing(pedlar)
  T.GameMain.Instance.TeachMode = true  -- no news of achievements
  shoot("Barter1")
  T.Wnd_SchoolTrade.Instance:ShowWalkTrader("lesson", pedlar)
  shoot("Barter2")
end

-- A sect with a disciple who stands at a bottleneck.
local function neck()
  sect()
  local disciple = set.things:FindThingByID(900001)
  cultivators.reach(disciple, "Chance")
end

-- Three inner disciples with a first formation, and their places in it.
local function formation()
  sect()
  local members = {}
  for i = 1, 3 do
    local npc = set.things:FindThingByID(900000 + i)
    if i > 1 then npc.Practice:Up2Disciple("Gong_1_Shui", 0) end
    npc:AddLing(npc.MaxLing)
    members[i] = npc.ID
  end
  set.things:FindThingByID(members[1]).Practice:LearnEsotericaEx("Esoterica_Zhen_Primer", 0, false)
  local formations = T.ZhenMgr.Instance
  for _, shape in pairs(formations.m_mapZhenShape) do
    local scheme = formations:CreateZhenScheme(shape.ID)
    scheme.name, scheme.npcids = shape.ShapeName, members
  end
  formations:MarkZhenSchemeChange()
end

-- A sect with a settled region, where an agent works.
local function realm()
  sect()
  local country = T.OutspreadMgr.GetRegionDef("OurPlace").DisplayName
  regions.settle("OurPlace", nil, country, T.TFMgr.Instance.IsSimpleChinese and "别院" or "Hermitage")
end

-- A household with a bad fengshui: iron stands beside wooden beds. `Bed` and `Mansion` of the game's challenges.
local function household(challenge, rooms)
  set.begin{seed = "lessons", size = 96}
  T.SchoolMgr.Instance.UnLockLevel = EverythingUnlocked
  set.clear(32, 36, 62, 60)
  for i, npc in ipairs(set.people()) do npc:SetPostion(set.key(44 + i, 47), true) end
  for _, corner in ipairs(rooms) do
    local x, y = corner[1], corner[2]
    if #rooms > 1 then  -- too bare without its tripod, and the door at the wrong side
      set.room(x, y, x + 7, y + 5, nil, y + 5)
    else
      set.room(x, y, x + 6, y + 5)
    end
    set.build(nil, "Bed", x + 2, y + 2)
    if #rooms > 1 then set.build(nil, "Bed", x + 4, y + 2) end
    set.build(nil, "Building_SmallTripod", x + 3, y + 2, "Item_IronBlock")
  end
  set.build(nil, "FengShui", 47, 49)
  set.give("Item_SilverBlock", 40, 45, 45)
  set.give("Item_WoodBlock", 200, 46, 45)
  set.give("Item_BrownRockBlock", 100, 47, 45)
  set.give("Item_HomeFood", 40, 48, 45)
  set.give("Item_Water", 40, 49, 45)
  local world = T.World.Instance
  world.GameMode, world.ChallengeIndex = T.g_emGameMode.Challenge, challenge
end

local function bed() household(1, {{44, 52}}) end

local function mansion() household(2, {{36, 39}, {52, 39}, {36, 50}, {52, 50}}) end

-- A first sect, whose teacher gives advice.
local function beginner()
  set.begin{seed = "Haldorn", size = 128}
  T.World.Instance.NewBee = true
  T.World.Instance.HasTeacher = false
end

-- Views: x, y and the size of what the camera sees; without x and y, where people begin. `windows` takes pictures of
-- windows for the task book.
return {
  {name = "Prologue", make = prologue, snow = 160, views = {Prologue = {58, 56, 8}, teach1 = {57.6, 54.9, 3.4}}},
  {name = "Meadow", make = meadow, views = {LookAround = {47, 48, 6}, Orders = {43, 51, 5}, Building = {48, 44, 4}, Stores = {49, 44, 3}},
    films = {LookAround = {47, 48, 6}}},
  {name = "Sect", make = sect, views = {
    Work = {44, 41, 5}, Treasures = {45, 42, 3}, Fights = {49, 48, 4}, Trade = {49, 44, 4},
  }, windows = barter},
  {name = "Formation", make = formation, views = {Formations = {47, 48, 4}}},
  {name = "Realm", make = realm, views = {World = {48, 48, 14}}},
  {name = "Neck", make = neck, views = {Cultivate = {46, 48, 3}}},
  {name = "Bed", make = bed, views = {
    Bed = {47, 54, 4}, JD1 = {47, 54, 3}, JD2 = {47, 52, 6}, JD3 = {47, 49, 3}, JD4 = {47, 54, 2},
  }},
  {name = "Mansion", make = mansion, views = {Mansion = {47, 48, 10}, KN1 = {47, 48, 12}, KN2 = {39, 42, 4}, teach7 = {47, 47, 5}}},
  {name = "Beginner", make = beginner, views = {Beginner = {nil, nil, 6}}},
}
