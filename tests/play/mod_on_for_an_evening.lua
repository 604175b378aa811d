-- A mod is on for one evening, with slips in what it changes. Once it is off, nothing of that stays.
local mods, regions, saves, trips, T = require "mods", require "regions", require "saves", require "trips", CS.Tolvaran
local read = mods.read

local gongs, weathers = read "Practice/Gong/gongs.xml", read "Weather/weathers.xml"
local gong = gongs:match '<Gong Name="Gong_8_Jin">.-</Gong>':gsub("<Stages>.*</Stages>", function(all)
  return "<Stages>" .. all:match "<Stage .-</Stage>" .. "</Stages>"
end)
local storm = weathers:match '<Weather Name="DustStorm">.-</Weather>':gsub("<(Duration%a+)>.-<", "<%1>200<")
local labels = read "World/DufficultyLabel/labels.xml"
local thunder = labels:match '<Label Name="ThunderAddion">.-</Label>'
local lives, past = read("Npc/Backstories/more_lives.txt"):match "^([^\n]*\n[^\n]*\n)%d+([^\n]*\n)"
local english = "Language/OfficialEnglish/Settings/"
local families, arts = english .. "Display/NpcName/HumanFamily.txt", english .. "Esoterica/EsotericaLables.txt"
local treasures = english .. "Display/FabaoName/Prefix.txt"
local function withMoon(file) return read(file):gsub("(,[^,\r\n]+)(\r?\n)", "%1,Moon%2") end
mods.make("Slips", {
  [families] = read(families):gsub("\n*$", "\nMoon\n"),
  [arts] = withMoon(arts),
  [treasures] = withMoon(treasures),
  ["Settings/Npc/Backstories/one.txt"] = lives .. "880001" .. past,
  ["Settings/Npc/Features/one.xml"] = [[<FeatureDefs><List>
    <Feature Name="Feature_Slips" Parent="GreenThumb"/>
  </List></FeatureDefs>]],
  ["Settings/ThingDef/sweets.xml"] = "<ThingDefs><List>" .. ("Calm Deep Heal Warm Blood"):gsub("%a+", [[
    <ThingDef Name="Item_Sweet%0" Parent="Item_Dan_%0" Type="Item"/>]]) .. [[
    <ThingDef Name="Item_SweetSword" Parent="Item_Sword" Type="Item"/>
  </List></ThingDefs>]],
  ["Settings/HumanoidEvolution/ThinkFragment/sweets.xml"] = [[<Defs><List>
    <Def Name="Sweets" Parent="Hunger"><DisplayName>Sweets</DisplayName><Type>Emotion</Type><Tag>Need</Tag></Def>
    <Def Name="Hunger" Parent="Hunger"><DisplayName>Craving</DisplayName></Def>
  </List></Defs>]],
  ["Settings/Practice/BodyPractice/SuperPart/legs.xml"] = [[<BPSuperPartDefs><List>
    <Def Name="SuperPart_Legs" Parent="SuperPart_Legs"/>
  </List></BPSuperPartDefs>]],
  ["Language/OfficialEnglish/Settings/Jianghu/Hobby/more.txt"] =
    ("ID\tTitle\tHobby\n"):rep(2) .. ("31,32,33,34,35,"):gsub(",", "\tSweets\tSweets\n"),
  ["Settings/Practice/Gong/easier.xml"] = gongs:match "^.-<List>" .. gong .. gongs:match "</List>.*$",
  ["Settings/Weather/sand.xml"] = "<Weathers><List>" .. storm .. "</List></Weathers>",
  ["Settings/World/DufficultyLabel/more.xml"] = labels:match "^.-<List>"
    .. thunder:gsub("<Values>", '%0<li Name="None" Value="-0.9"/>') .. labels:match "</List>.*$",
  ["Settings/Npc/Race/quiet.xml"] = read "Npc/Race/animals.xml":gsub("<(ProductTime)>%d+<", "<%1>1000000<")
    :gsub("<(PregnantInterval)>%d+<", "<%1>1000000<"),
  ["Settings/Outspread/Policy/quiet.xml"] = read "Outspread/Policy/policies.xml":gsub('WaitSec="%d+"', 'WaitSec="1000000"'),
  ["Settings/ThingDef/Plants/slow.xml"] = read "ThingDef/Plants/wilds.xml":gsub("<GrowDays>[%d.]+<", "<GrowDays>9999<"),
  ["Settings/Trade/Rule/quiet.xml"] = read "Trade/Rule/rule.xml":gsub("(IntervalDay)>%d+<", "%1>9999<"),
})

local function disciple() return T.World.Instance.map.Things:GetPlayerActiveNpcs()[0] end
local world = function() return T.World.Instance end
local function others()
  local names = {}
  for school = 1, 12 do
    local people = {}
    for stage = 1, 3 do people[stage] = T.JianghuMgr.JHNpcData2LocaltionSeed(school, stage, 1) end
    for _, elder in pairs(T.SchoolGlobleMgr.Instance:GetSchoolPower(school).Elders) do people[#people + 1] = elder end
    for _, elder in ipairs(people) do
      names[#names + 1] = T.JianghuMgr.Instance:GetJHNpcName(elder)
      local def = T.JianghuMgr.Instance:GetJHNpcDataByRandomSeed(elder)
      for _, item in pairs(def.LikeItems) do names[#names + 1] = item end
      for _, hobby in pairs(def.Hobby) do names[#names + 1] = hobby end
      local person = T.JianghuMgr.Instance:GetNpc(elder)
      for _, past in pairs(person.PropertyMgr.BackStory) do names[#names + 1] = past and past.Name end
      for _, trait in pairs(person.PropertyMgr.FeatureList) do names[#names + 1] = trait.Name end
      for _, slot in ipairs{"Weapon", "AtkFabao", "Clothes", "Trousers"} do
        local worn = person.Equip:GetEquip(T.g_emEquipType[slot])
        names[#names + 1] = worn and worn:GetName()
      end
      local body = person.Practice.BodyPracticeData
      for part in pairs(body and body.SuperParts or {}) do names[#names + 1] = part end
      for _, insight in pairs(person.AnimalHumanFrom and person.AnimalHumanFrom.thinkFinals or {}) do
        for _, thought in pairs(insight.aggregates) do names[#names + 1] = thought.frag end
      end
      T.ThingMgr.Instance:RemoveThing(person)  -- or saves would hold them all
    end
  end
  return table.concat(names, "\n")
end
game.new{seed = "valley", size = 96}
game.run(3)
disciple().Practice:Up2Disciple("Gong_8_Jin", 7)
game.run(3)
local function blows() return T.GameEventMgr.Instance:GetCurDriver().ThunderAddion end
T.GameEventMgr.Instance:GetDifPack():SetLabelSelect("ThunderAddion", 2)
local function bookThere()
  return trips.find(function(item) return item.AtG and item.IsEsoterica end):GetName()
end
trips.go("Place_SouthForest", {disciple().ID})
local book = bookThere()
trips.leave()
local stage, known, before = disciple().Practice.LogicStage, others(), game.save("before")
local head, body = saves.parts(before)

mods.use("Slips")
body = body:gsub('"(%a+%.txt) (%d)"', function(words, line)  -- as some games have written them
  local ofTreasures = ({["Prefix.txt"] = true, ["Mid.txt"] = true})[words]
  return ofTreasures and ('"Settings/Display/FabaoName/%s %d"'):format(words, line + 1)
end)
for _, newer in ipairs{"StageName", "NameLists", "ItemRates"} do  -- older games wrote none
  body = body:gsub('"' .. newer .. '":', '"Unknown":')
  saves.write(game.file(before), head .. body)
  game.load(game.adopt(game.file(before)))
  assert(others() == known, "with more of everything, people of other sects are others")
end
assert(math.abs(blows() - 0.3) < 0.01, "with one more choice, thunder has another strength: " .. blows())
game.lua [[
  CS.Tolvaran.SchoolMgr.Instance:CreateSchool()
  local map, Camp = CS.Tolvaran.World.Instance.map, CS.Tolvaran.g_emFightCamp
  local home = map.Things:GetPlayerActiveNpcs()[0].Key
  CS.Tolvaran.ThingMgr.Instance:AddNpc("Cattle", home, map, Camp.None):ChangeToBreedingAnimal(Camp.Player)
  world:BeginWeather("DustStorm", true)
  CS.Tolvaran.World.Instance:SetDay(10, 8, 6000)  -- and back
  CS.Tolvaran.World.Instance:SetDay(10, 8, 10)]]
game.run(60)
assert(disciple().Practice.LogicStage < stage, "the mod's method isn't shorter")
trips.go("Place_SouthForest", {disciple().ID})
assert(others() == known, "on a journey people of other sects are others")
assert(bookThere() == book, "another book lies there")
trips.leave()
local function animal(race)
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do if npc.RaceDefName == race then return npc end end
end
animal("Cattle").npcPregnant = T.Pregnant()
T.BreedingMgr.Instance:GiveBirth(animal("Cattle"))
regions.settle("FertileField")
local function policy() return regions.manager():GetRegion("FertileField").RegionPolicy end
regions.manager():SetPolicy(regions.manager():GetRegion("FertileField"), "Policy_Harvest")
policy().lastPolicyTime = -1e9
game.run(5)
assert(policy().PolicyStory, "nothing happens in the region")
local function tasks() return T.TradeMgr.Instance.SchoolTask end
tasks():StartTask("Task_Roof", 3, 0)
local evening = game.save("evening")

mods.use()
game.load(evening)
game.run(1300)
assert(math.abs(blows() - 0.3) < 0.01, "thunder keeps another strength: " .. blows())
assert(disciple().Practice.LogicStage == stage, "the disciple stays at stage " .. disciple().Practice.LogicStage)
local waits = {
  tasks = tasks().RandomDayC.Day - world().DayCount,
  ["a sect's next task"] = tasks():GetSchoolData(3, false).NextTaskAvaliableDay - world().DayCount,
}
for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
  for _, product in pairs(npc.npcProducts or {}) do waits[npc.RaceDefName] = product.durProduct / 600 end
end
for _, weather in pairs(world().Weather.Weathers) do
  if weather.Bind < 1 then waits[weather.Name] = (weather.EndTime - world().TolSecond) / 600 end
end
waits.calves = (animal("Cattle").npcPregnant.NextCanPregnantTime - world().TolSecond) / 600
waits["the region's event"] = (policy().StoryFinishTime - world().TolSecond) / 600
for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do
  waits.seeds = math.max(waits.seeds or 0, plant.m_fReproduceTime / 600)
end
assert(waits.Cattle and waits.DustStorm, "it tries nothing")
for name, days in pairs(waits) do assert(days < 100, ("%s: %.0f days"):format(name, days)) end
local drawn = T.GameEventMgr.Instance.Data.LastTryDay
assert(drawn > 10 and drawn <= world().DayCount, "events were last drawn on day " .. drawn)
