-- While a mod is off, what is under way with its things rests in place of going on by the numbers of what stands in for
-- them, and goes on with the mod, also if that comes back as an update.
local mods, colony, trips, T = require "mods", require "colony", require "trips", CS.Tolvaran

local function files(work, days)
  return {
    ["Settings/ThingDef/it.xml"] = ([[<ThingDefs><List>
      <ThingDef Name="SlowHall" Parent="BuildingBase" Type="Building"><Building><BeMade><WorkToMake>WORK</WorkToMake>
        <StuffCategories><Stuff name="Wood"/></StuffCategories><CostStuffCount>5</CostStuffCount></BeMade></Building></ThingDef>
      <ThingDef Name="SlowFloor" Parent="Floor_Stone" Type="Building"/>
      <ThingDef Name="Item_SlowWood" Parent="Item_Wood" Type="Item"/>
      <ThingDef Name="SlowFire" Parent="Bonfire" Type="Building">
        <Building><Drive><AlwaysDrive>0</AlwaysDrive></Drive></Building></ThingDef>
      <ThingDef Name="SlowRoot" Parent="CropBase" Type="Plant"><Plant Kind="LowPlant"><GrowDays>DAYS</GrowDays>
        <TempMin>-40</TempMin><TempMax>60</TempMax><FertilityMin>0.1</FertilityMin></Plant></ThingDef>
      <ThingDef Name="Item_SlowIdol" Parent="ItemBase" Type="Item"><Item Kind="Material" Lable="Other">
        <BeMade><WorkToMake>WORK</WorkToMake><CostItems><Item name="Item_Wood" count="20"/></CostItems></BeMade></Item>
        <ProduceMode><ProduceBuildings><li><Building>Workbench</Building><Count>1</Count></li></ProduceBuildings></ProduceMode>
      </ThingDef>
    </List></ThingDefs>]]):gsub("WORK", work):gsub("DAYS", days),
    ["Settings/Practice/Magic/it.xml"] = [[<Magics><List><Magic Name="Magic_SlowCrystal" Type="Class">
      <CMD>MagicNormal</CMD><ClassName>CondenseLing</ClassName><Param1>60</Param1><Param2>1</Param2>
      <sParam1>Item_LingCrystal</sParam1><ItemCost><li name="Item_LingStone" count="5"/></ItemCost>
    </Magic></List></Magics>]],
    ["Settings/Npc/Race/it.xml"] = [[<RaceDefs><List><RaceDef Name="SlowDuck" Parent="Duck"/></List></RaceDefs>]],
    ["Settings/Practice/BodyPractice/QuenchingMethod/it.xml"] = [[<BPQuenchingMethods><List>
      <Def Name="Quenching_Eternal" Parent="Quenching_Base"><CycleScaleAddtion>400</CycleScaleAddtion></Def>
    </List></BPQuenchingMethods>]],
    ["Scripts/it.lua"] = [[
      local rules, Watch = CS.Tolvaran.RuntimeVar, GameMain:GetMod("JobHelper"):Class("SlowWatch")
      function Watch:FirstToil() return self.bind:Idle(60) end
      function Watch:JobEnter() rules.Var.PolicyCostScale = rules.Var.PolicyCostScale * 2 end
      function Watch:JobLeave() rules.Var.PolicyCostScale = rules.Var.PolicyCostScale / 2 end
    ]],
  }
end
mods.make("Slow", files(90000, 60))
mods.use("Slow")
colony.start{seed = "valley", size = 96, people = 6, quiet = true}
colony.level(14)
T.GameMain.Instance.NoNeed = true
colony.give("Item_Wood", 25)

local people, things = colony.people(), T.ThingMgr.Instance
people[2].JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Handwork, true)
local ascetic = people[1]
ascetic.Practice:AddZhuJi(1e9)
ascetic.Practice:Up2Disciple("Body_Gong_3", 1)
ascetic.Practice.BodyPracticeData:BeginBodyQuenching(ascetic.BodyData:GetPart("Chest"), "", "Quenching_Eternal", true, "")
local fire = colony.built("SlowFire", "Item_Wood")
fire.DriveMachine.Duration = 9000
local bench = colony.built("Workbench", "Item_Wood")
bench.ProduceMachine:AddTask("Item_SlowIdol")
local nest = colony.site(1, 1)
T.BreedingMgr.Instance:DoBirthNewAnimalEgg("SlowDuck", nest, "Item_BroodEgg")

-- How far each has come
local cases = {
  {"a hall", colony.plan("SlowHall", "Item_Wood"), function(hall) return hall.BuildPercentage end},
  {"a fire", fire, function(it) return 1 - it.DriveMachine.Duration / 9000 end},
  {"a plant", things:AddPlantThing(colony.site(1, 1), "SlowRoot", colony.map()), function(it) return it.GrowProgress end},
  {"an egg", colony.map().Things:GetItemAtGrid(nest), function(egg) return tonumber(egg:GetNameSuffix():match "%d+") end},
  {"a body", ascetic, function(it) return it.Practice.BodyPracticeData:GetDoingQuenching("Chest").keep end},
  {"an idol", bench, function(it)
    return it.ProduceMachine:GetTaskCount() > 0 and it.ProduceMachine:GetTask(0).value
  end},
}
for _, case in ipairs(cases) do case[2] = case[2].ID end
local function progress()
  local all = {}
  for i, case in ipairs(cases) do all[i] = case[3](colony.thing(case[2])) end
  return all
end
local function awaitAll(before, when)
  colony.await(900, function()
    for i, value in ipairs(progress()) do
      if value <= before[i] then return ("%s %s stays at %f"):format(cases[i][1], when, value) end
    end
  end)
end

awaitAll({0, 0, 5, 0, 0, 0}, "at first")
game.run(300)
local floor = things:AddBuildingThing(colony.site(1, 1), "SlowFloor", colony.map(), "Item_RockBrown")
local key, id = floor.Key, floor.ID
local before = progress()
for i = 3, 4 do
  people[i].JobEngine:ClearJob()
  people[i].JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobLua", nil, {"SlowWatch"}))
end
assert(T.RuntimeVar.Var.PolicyCostScale == 4, "nobody watches")
local gone = people[4].ID
mods.goOnWith()
things:RemoveThing(colony.thing(gone))
colony.give("Item_RockBrown", 10)
for _ = 1, 4 do game.run(600) end
assert(colony.thing(id).BuildingState < T.g_emBuildingState.Working, "people lay a floor that nobody knows")
mods.goOnWith()
mods.goOnWith("Slow")
assert(T.RuntimeVar.Var.PolicyCostScale == 1, "a watch that ended without its mod never ends for its script")
for i, value in ipairs(progress()) do
  assert(math.abs(value - before[i]) < 1e-3, ("%s went from %f to %f"):format(cases[i][1], before[i], value))
end
awaitAll(before, "with the mod again")
colony.await(600, function() return colony.map().Terrain:GetTerrain(key).IsFloor ~= 1 and "nobody lays the floor" end)

-- With other numbers, too, nothing of it is lost or finished at once.
before = progress()
mods.update("Slow", files(60000, 40))
for i, value in ipairs(progress()) do
  assert(value >= before[i] - 1e-3 and value <= 2 * before[i], ("%s goes from %f to %f"):format(cases[i][1], before[i], value))
end
awaitAll(progress(), "after the update")

-- A magic is begun anew, and costs nothing the second time; one that nobody has begun waits, too.
local casters, stones = {people[3].ID, people[5].ID}, colony.count("Item_LingStone")
for i, caster in ipairs(casters) do
  local it = colony.thing(caster)
  it.Practice:AddZhuJi(1e9)
  it.Practice:Up2Disciple("Gong_1_Shui", 1)
  it:AddCommand("MagicNormal", {{}, false, "Magic_SlowCrystal"}).WorkParam3 = "Magic_SlowCrystal"
  colony.await(300, function() return i == 1 and colony.count("Item_LingStone") == stones and "no magic begins" end, 1)
end
mods.goOnWith()
game.run(100)
mods.goOnWith("Slow")
colony.await(900, function() return colony.count("Item_LingCrystal") < 2 and "a magic is lost with its mod" end)
assert(colony.count("Item_LingStone") == stones - 10, "a magic is paid for twice")

-- So does what is planned or begun of a material of the mod, or it would never be of that.
colony.give("Item_SlowWood", 40)
colony.people()[5].JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Build, true)
local sound, bed = colony.built("Bed", "Item_SlowWood").MaxHp, colony.plan("Bed", "Item_SlowWood").ID
local workshop = colony.built("Workbench", "Item_Wood")
for _, wood in ipairs(trips.items "Item_Wood") do things:RemoveThing(wood) end
local pickaxe = workshop.ProduceMachine:AddTask(0)  -- of any material
colony.await(900, function() return pickaxe.value == 0 and "nobody makes a pickaxe" end, 1)
mods.goOnWith()
game.run(600)
local function isNewPickaxe(item) return item.ID > bed and item.def.Name == "Item_SysPickaxe" end
assert(not trips.find(isNewPickaxe), "a pickaxe is made of what nobody knows")
mods.goOnWith("Slow")
local function isNewOfIt(item) return item.ID > bed and item.StuffDef and item.StuffDef.Name == "Item_SlowWood" end
colony.await(900, function() return not trips.find(isNewOfIt) and "there is no pickaxe of that wood" end)
colony.await(900, function() return not colony.stands(colony.thing(bed)) and "nobody builds the bed" end)
assert(colony.thing(bed).MaxHp == sound, "a bed is of no material")

-- Nobody hauls for ever what the heap in the store takes no more of.
local store = colony.area("Storage", 1, 1)
colony.give("Item_SlowWood", 6, store.m_lisGrids[0])
local rest = colony.give("Item_SlowWood", 3, colony.site(1, 1))[0].ID
mods.goOnWith()
game.run(200)
assert(colony.thing(rest).Count == 3, "somebody hauls it to and fro")
