-- A mod changes methods that disciples follow: none of them slips into another stage or loses what he has learned, and once
-- the mod is off, everybody stands where he stood.
local mods, cultivators, T = require "mods", require "cultivators", CS.Tolvaran
local read = mods.read

local gongs = read "Practice/Gong/gongs.xml"
local shorter = gongs:match '<Gong Name="Gong_8_Jin">.-</Gong>'
for _, stage in ipairs{2, 6} do
  shorter = shorter:gsub(('<Stage Name="Stage%d".-</Stage>'):format(stage), "")
end
local easier = read "Esoterica/magics.xml":gsub("<GLevel>%w+<", "<GLevel>Qi<")
local weapons = "Practice/BodyPractice/SuperPart/basics.xml"
local qualities = "Practice/BodyPractice/QuenchingLabel/basics.xml"
local stronger = "</SuperPartProperties><Modifier>Body_Fire</Modifier></li>"
local function withMoon(all)
  local back = all:match '<Def Name="SuperPart_Back">.-</Def>'
  return (all:gsub("</List>", function(last) return back:gsub("SuperPart_Back", "SuperPart_Moon") .. last end))
end
mods.make("Easier", {
  ["Settings/" .. qualities] = read(qualities):gsub("<MaxLevel>%d+<", "<MaxLevel>2<"),
  ["Settings/" .. weapons] = withMoon(read(weapons):gsub("</SuperPartProperties></li>", stronger)),
  ["Settings/Practice/Gong/shorter.xml"] = gongs:match "^.-<List>" .. shorter .. gongs:match "</List>.*$",
  ["Settings/Esoterica/easier.xml"] = easier,
})

game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local ids = {}
for i, stage in ipairs{5, 6, 2} do
  local npc = cultivators.disciple(i - 1, "Gong_8_Jin")
  cultivators.climb(npc, stage)
  ids[i] = npc.ID
end
local function way(i) return T.ThingMgr.Instance:FindThingByID(ids[i]).Practice end
way(2):AddPractice(1e9, true)  -- up to the neck where the golden core is formed

-- Another one tempers his body, and uses a weapon made of his chest.
local Defense = T.g_emSuperPartEquptKind.Defense
local fighter = T.ThingMgr.Instance:AddNpc("Human", T.ThingMgr.Instance:FindThingByID(ids[1]).Key)
fighter:SetCamp(T.g_emFightCamp.Player)
fighter.Practice:Up2Disciple("Body_Gong_3", 1)
ids[4] = fighter.ID
local function body() return way(4).BodyPracticeData end
body():UnLockSuperPart("SuperPart_Back")
body():AddLabel("Chest", "BQLabel_Solid", 4)
game.run(1)
local essence = body().MaxZhenQi
assert(essence > 0 and body():EquptSuperPart(Defense, "SuperPart_Back", 0))

local function madeUpTrees()
  local all, lines = T.PracticeMgr.Instance, {}
  for school = 1, 4 do
    local name = all.RGongMgr:GetSchoolGongs(school)[0]
    for _, node in pairs(all.SkillTree:GetGongTree(name)) do
      lines[#lines + 1] = node .. " " .. tostring(all.SkillTree:GetDef(node).Esoterica)
    end
  end
  return table.concat(lines, "\n")
end

local function expect(when, ...)
  for i, stage in ipairs{...} do
    assert(way(i).LogicStage == stage, ("%s: stage %d became %d"):format(when, stage, way(i).LogicStage))
  end
end
expect("before", 5, 6, 2)
local known, before = madeUpTrees(), game.save("before")

mods.use("Easier")
game.load(before)
expect("with the mod", 5, 7, 3)
assert(not way(2).TouchNeck and way(2).StageValue == 0, "he has the next stage behind him")
assert(madeUpTrees() == known, "what was learned stands elsewhere")
cultivators.climb(T.ThingMgr.Instance:FindThingByID(ids[3]), 4)
assert(body().MaxZhenQi == essence + 300, "the weapon is as it was")
body():AddLabel("Chest", "BQLabel_Solid", 1)
assert(body():GetPartLabelLevel("Chest", "BQLabel_Solid") == 4, "tempering makes his chest weaker")
body():UnEquptSuperPart(Defense, 0)
assert(body().MaxZhenQi == essence, "the weapon takes more than it has given")
body():UnLockSuperPart("SuperPart_Moon")
assert(body():EquptSuperPart(Defense, "SuperPart_Moon", 0) and body().MaxZhenQi == essence + 300)
local evening = game.save("evening")

mods.use()
game.load(evening)
expect("without it", 5, 6, 4)
assert(way(2).CurNeck.Kind == T.g_emGongBottleNeckType.Gold, "he never gets a golden core")
assert(madeUpTrees() == known)
game.run(1)
assert(body().MaxZhenQi == essence, "the mod's weapon works without it")
local morning = game.save("morning")

mods.use("Easier")
game.load(morning)
game.run(1)
assert(body().MaxZhenQi == essence + 300, "the mod's weapon has left its slot")

-- A neck can be another one after a load: nobody stays a worker, without ling, or without anything to look for.
game.new{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
game.run(1)
local at = {}
for i, kind in ipairs{"Work", "Gold", "Chance"} do
  local npc = cultivators.disciple(i - 1, "Gong_1_Shui")
  cultivators.reach(npc, kind)
  at[kind] = npc.ID
end
local function him(kind) return T.ThingMgr.Instance:FindThingByID(at[kind]) end
him("Work").Practice:BeginBroken(false)
cultivators.begin(him("Gold"))
game.run(5)
assert(him("Work").Rank == T.g_emNpcRank.Worker and him("Gold").IsBrokenNeck)
local becomes = {Work = "Chance", Gold = "Chance", Chance = "Explore"}
mods.update("Necks", {["Settings/Practice/Gong/gongs.xml"] = gongs:gsub('Kind="(%a+)"', function(kind)
  return ('Kind="%s"'):format(becomes[kind] or kind)
end)})
game.run(100)
assert(him("Work").Rank == T.g_emNpcRank.Disciple, "he works on for ever")
assert(not him("Gold").IsBrokenNeck and not him("Gold"):HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_NOLING), "no ling comes back")
assert(him("Chance").Practice.StoryBroken >= 100, "no journey helps him")

-- Whose method is a mod's lives on as a mortal while that is off, but not for ever.
local own = gongs:match '<Gong Name="Gong_1_Shui">.-</Gong>':gsub("Gong_1_Shui", "Gong_Own")
mods.make("Own", {["Settings/Practice/Gong/own.xml"] = gongs:match "^.-<List>" .. own .. gongs:match "</List>.*$"})
mods.use("Own")
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local mortal = cultivators.disciple(0, "Gong_Own")
at.Own = mortal.ID
cultivators.reach(mortal, "Work")
mortal.Practice:BeginBroken(false)
mortal.Practice.UnderstandV = 300
local late = cultivators.disciple(1, "Gong_Own")  -- before his golden core
cultivators.climb(late, 6)
at.Late = late.ID
before = game.save("mortal")
mods.use()
game.load(before)
game.run(1)
assert(him("Own").Rank == T.g_emNpcRank.Worker and him("Own").Practice.UnderstandV >= 300, "he has to begin anew")
him("Own").Practice:AddResource(T.g_emPracticeResourceType.Understand, 200)
assert(him("Own").Rank == T.g_emNpcRank.Disciple, "he works on for ever without the mod")

-- Nor does he who meditates meanwhile pass the neck that lies ahead, however much he gains.
for _ = 1, 3 do him("Late").Practice:AddPractice(1e9, true) end
assert(him("Late").Practice.LogicStage == 6, "he goes on without his method, and never gets a golden core")
mods.goOnWith("Own")
him("Late").Practice:AddPractice(1, true)
assert(him("Late").Practice.CurNeck.Kind == T.g_emGongBottleNeckType.Gold, "he goes on without a golden core")

-- An update changes what a manual and a method give: whoever knows them has that once the game is loaded, and no more.
local function teach(powers, effect, ofMethod)
  local function list(names) return names:gsub("%a+", "<li>Magic_%0</li>") end
  mods.update("Lessons", {
    ["Settings/Esoterica/it.xml"] = ([[<Esotericas><List><Esoterica Name="Art_Walk"><DisplayName>Walking</DisplayName>
      <GLevel>Qi</GLevel><Type>Art</Type><Magics>%s</Magics><Modifier>%s</Modifier></Esoterica></List></Esotericas>]])
      :format(list(powers), effect),
    ["Settings/Modifiers/it.xml"] = ([[<ModifierDefs><List><Modifier Name="%s" Parent="Lasting">
      <Properties><li Name="MoveSpeed" AddP="1"/></Properties></Modifier>
      <Modifier Name="Fetching" Parent="Lasting"><UnLockMagic><li>Magic_Fetch</li></UnLockMagic></Modifier>
      </List></ModifierDefs>]])
      :format(effect == "" and "Walk_None" or effect),
    ["Settings/Practice/Gong/it.xml"] = ([[<Gongs><List><Gong Name="Gong_Walk" Parent="Gong_8_Jin"><Magic>%s</Magic></Gong>
      </List></Gongs>]]):format(list(ofMethod)),
  })
  game.run(1)
end
mods.use()
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
teach("Fetch OpenMind", "", "FieldRain")
local walker = cultivators.disciple(0, "Gong_Walk")
at.Walker = walker.ID
local slow = walker:GetProperty("MoveSpeed", true)
walker.Practice:LearnEsotericaEx("Art_Walk", 0, false)
walker.Practice:RemoveMagic("Magic_OpenMind")  -- for good
walker.Practice:AddMagic("Magic_Restore")  -- from elsewhere
local function expectWalker(expected, when)
  local powers = {}
  for _, name in pairs(him("Walker").Practice.Magics) do powers[#powers + 1] = name:match "Magic_(.*)" end
  table.sort(powers)
  local state = ("%s, speed %.0f"):format(table.concat(powers, " "), him("Walker"):GetProperty("MoveSpeed", true) / slow)
  assert(state == expected, when .. ": " .. state)
end
expectWalker("Fetch FieldRain Restore, speed 1", "at first")
teach("Fetch OpenMind SowHerb", "Walk_A", "FieldRain SplitRock")
expectWalker("Fetch FieldRain Restore SowHerb SplitRock, speed 2", "with more")
him("Walker"):AddModifier("Fetching")  -- which gives him a power of the manual, too
teach("FieldRain OpenMind SowHerb", "Walk_B", "SplitRock")
expectWalker("Fetch FieldRain Restore SowHerb SplitRock, speed 2", "with others")
mods.goOnWith()
mods.goOnWith("Lessons")
game.run(1)
expectWalker("Fetch FieldRain Restore SowHerb SplitRock, speed 2", "after an evening without the mod")
teach("FieldRain OpenMind SowHerb", "", "SplitRock")
expectWalker("Fetch FieldRain Restore SowHerb SplitRock, speed 1", "without an effect")
him("Walker"):RemoveModifier("Fetching")
game.run(1)
expectWalker("FieldRain Restore SowHerb SplitRock, speed 1", "without what gave it")

-- What a manual has from that of a mod which is off for an evening is neither lost nor given anew.
local function manual(mod, name, parent, powers)
  mods.make(mod, {["Settings/Esoterica/it.xml"] = ([[<Esotericas><List><Esoterica Name="%s"%s>
    <DisplayName>Flying</DisplayName><GLevel>Qi</GLevel><Type>Art</Type>%s</Esoterica></List></Esotericas>]])
    :format(name, parent, powers)})
end
manual("Birds", "Art_Bird", "", "<Magics><li>Magic_Fetch</li><li>Magic_OpenMind</li></Magics>")
manual("Cranes", "Art_Crane", ' Parent="Art_Bird"', "")
mods.goOnWith("Lessons", "Birds", "Cranes")
him("Walker").Practice:LearnEsotericaEx("Art_Crane", 0, false)
him("Walker").Practice:RemoveMagic("Magic_OpenMind")
for _, on in ipairs{{"Lessons", "Cranes"}, {"Lessons", "Birds", "Cranes"}} do
  mods.goOnWith(table.unpack(on))
  game.run(1)
  expectWalker("Fetch FieldRain Restore SowHerb SplitRock, speed 1", "with " .. table.concat(on, " and "))
end
