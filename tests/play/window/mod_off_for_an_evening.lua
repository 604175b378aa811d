-- A game goes on while a mod is off, or has a mistake in one version, and is whole when the mod is back.
local mods = require "mods"
local colony = require "colony"
local cultivators = require "cultivators"
local player = require "player"
local steps = require "steps"
local trips = require "trips"
local T = CS.Tolvaran

mods.make("Manor", {
  -- What names itself as its parent is a change of what the game has.
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="Item_SilverCloth" Parent="Item_Cloth" Type="Item"><ThingName>Silver cloth</ThingName></ThingDef>
    <ThingDef Name="Item_TeaLeaf" Parent="Item_TeaLeaf" Type="Item"><MaxStack>900</MaxStack></ThingDef>
    <ThingDef Name="Bed" Parent="Bed" Type="Building"><Collider><Data>[7]</Data></Collider></ThingDef>
    <ThingDef Name="SilverLoom" Parent="Loom" Type="Building">
      <ThingName>Silver loom</ThingName><ClassName>ManorLoom</ClassName>
    </ThingDef>
    <ThingDef Name="SilverWall" Parent="Wall" Type="Building"/>
    <ThingDef Name="SilverTree" Parent="TreeBase" Type="Plant"><ClassName>ManorLoom</ClassName></ThingDef>
  </List></ThingDefs>]],
  ["Settings/AreaTypeDef/it.xml"] = [[<AreaTypeDefs><List>
    <AreaType Name="Granary" Parent="Storage" Class="AreaStorage"/>
    <AreaType Name="BuildingWorkSpace" Class="AreaTrade"/> <!-- a mistake: beds and looms rely on the game's -->
  </List></AreaTypeDefs>]],
  ["Settings/TerrainDef/it.xml"] = [[<TerrainDefs><List>
    <TerrainDef Name="Marble" Parent="StoneLand"><DisplayName>Marble</DisplayName></TerrainDef>
  </List></TerrainDefs>]],
  ["Settings/Biomes/it.xml"] = [[<BiomeDefs><List><Biome Name="256Biome" Parent="256Biome"><Plants>
    <Plant><Type>Random</Type><PlantName>Grass</PlantName><Param>30</Param></Plant>
  </Plants></Biome></List></BiomeDefs>]],
  ["Settings/Practice/Gong/it.xml"] = [[<Gongs><List>
    <Gong Name="Gong_Swords" Parent="Gong_8_Jin"><DisplayName>Way of swords</DisplayName></Gong>
  </List></Gongs>]],
  ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List><Modifier Name="Modifier_Hangover">
    <DisplayName>Hangover</DisplayName><Duration>60</Duration>
    <Properties><li Name="MoveSpeed" AddP="-0.9" /></Properties><BanJobs><li>Mine</li></BanJobs>
  </Modifier><Modifier Name="Modifier_Holiday"><Duration>-1</Duration><BanJobs><li>Plant</li></BanJobs>
    <SpecialFlags><li>FLAG_MAGICING</li></SpecialFlags><BanBodyParts><li>RightEar</li></BanBodyParts>
    <Properties><li Name="CookingSpeed" AddP="-0.8" /><li Name="MaxAge" AddV="50" /></Properties>
    <MapProperties><li Name="FertilityAddP" Value="-3" /></MapProperties>
  </Modifier><Modifier Name="Modifier_Vow"><Duration>9999</Duration><LuaClassName>ManorVow</LuaClassName>
  </Modifier></List></ModifierDefs>]],
  ["Settings/Npc/Features/it.xml"] = [[<FeatureDefs><List><Feature Name="Feature_MoonElder">
    <ModifierDef><Properties><li Name="MaxAge" AddV="200" /></Properties></ModifierDef>
  </Feature></List></FeatureDefs>]],
  ["Settings/Npc/Damages/it.xml"] = [[<DamageDefs><List>
    <Damage Name="Damage_Moonburn" Parent="Bruise1"><Lable>Huo</Lable><Pain>0.5</Pain><Trend>0</Trend></Damage>
  </List></DamageDefs>]],
  ["Scripts/it.lua"] = [[
    local Loom = GameMain:GetMod("ThingHelper"):Class("ManorLoom")
    function Loom:GetSaveData() return self.woven or "" end
    function Loom:LoadData(text) self.woven = text end
    local Vow = GameMain:GetMod("_ModifierScript"):Class("ManorVow")
    function Vow:GetSaveData() return self.word or "" end
    function Vow:LoadData(_, _, text) self.word = text end]],
  ["Settings/World/DufficultyLabel/it.xml"] = [[<DifficultyLabel><List><Label Name="FightDifficultCoefficient">
    <DisplayName>Enemies</DisplayName><Default>0</Default>
    <Values><li Name="Usual" Value="1"/><li Name="Peaceful" Value="0.2"/></Values>
  </Label></List></DifficultyLabel>]],
  ["Settings/Mutation/MutationEffect/it.xml"] = [[<Defs><List><Def Name="ManorFast"><Tag>Constant</Tag><Effects>
    <li><Kind>BanNpcJob</Kind><sParam1>Cooking</sParam1></li>
    <li><Kind>ModifierChange</Kind><sParam1>Modifier_Mutation_Heavy</sParam1></li>
    <li><Kind>DelayToHumanThunder</Kind><nParam1>3</nParam1></li>
    <li><Kind>Lua</Kind><LuaClass>Tuning</LuaClass><sParam1>RotSpeedScale</sParam1><fParam1>2</fParam1></li>
  </Effects></Def></List></Defs>]],
  ["Settings/Mutation/MutationConstantCard/it.xml"] = [[<Defs><List><Def Name="ManorYear">
    <DisplayName>Year of fasting</DisplayName><Weight>0,10,10</Weight><Effects><li>ManorFast</li></Effects>
  </Def></List></Defs>]],
  ["Settings/Npc/Race/it.xml"] = [[<RaceDefs><List>
    <RaceDef Name="MoonFolk" Parent="Human"><DisplayName>Moon folk</DisplayName></RaceDef>
    <RaceDef Name="MoonHare" Parent="Rabbit"><DisplayName>Moon hare</DisplayName></RaceDef>
  </List></RaceDefs>]],
})
mods.use("Manor")
colony.start{seed = "valley", size = 96, quiet = true}

local goods = require("invariants").countGoods
colony.give("Item_TeaLeaf", 700)
colony.give("Item_SilverCloth", 30)
local corner = colony.site(1, 3)
for i = 0, 2 do
  colony.built("Bed", "Item_Wood", corner + i * colony.size)
end
local loom = colony.built("Loom", "Item_Wood", colony.site(3, 1))
local unknown = loom.ProduceMachine:AddTask("Item_Cloth")
unknown.thingDef = colony.def("Item_SilverCloth")
loom.ProduceMachine:AddTask("Item_Cloth")
local bench = colony.built("Workbench", "Item_Wood", colony.site(4, 1))
bench.ProduceMachine:AddTask("Item_Staff").StuffDef = colony.def("Item_SilverCloth")
local silverLoom = colony.built("SilverLoom", "Item_Wood", colony.site(5, 1))
silverLoom.ProduceMachine:AddTask("Item_Cloth").Loop = 7
silverLoom.luaclass:LoadData("12 bales")
local dark = colony.dark()
T.ThingMgr.Instance:AddPlantThing(dark, "SilverTree", colony.map()).luaclass:LoadData("3 buds")
local wall = colony.built("SilverWall", "Item_Wood", colony.site(1, 1))
local wallId, wallHp = wall.ID, wall.MaxHp
local loomId, unknownId, benchId, silverLoomId = loom.ID, unknown.ID, bench.ID, silverLoom.ID
colony.map().Terrain:SetTerrain(colony.home, "Marble")
local granaryId = T.AreaMgr.Instance:CreateArea("Granary", colony.site(1, 1), colony.map()).ID
local swordsman, drinker = cultivators.disciple(0, "Gong_Swords"), colony.people()[2]
cultivators.climb(swordsman, 4)
-- However slowly people stroll
local function speed() return drinker.PropertyMgr:GetProperty("MoveSpeed", true) end
local sober = speed()
drinker:AddModifier("Modifier_Hangover")
assert(speed() < sober / 2)
local function fertility() return colony.map():GetMapProperty(T.g_emMapProperty.FertilityAddP) end
for _, elder in ipairs{drinker, swordsman} do elder.PropertyMgr:AddFeature("Feature_MoonElder") end
local cooking, years, plain = drinker:GetProperty("CookingSpeed"), drinker.MaxAge, fertility()
drinker:AddModifier("Modifier_Holiday")
local function hasHoliday()
  local isBanned = drinker.PropertyMgr:IsJobBan(T.g_emBehaviourWorkKind.Plant)
  assert(isBanned == drinker:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_MAGICING)
    and isBanned == drinker.PropertyMgr.BodyData:PartIsBroken("RightEar")
    and isBanned == (drinker:GetProperty("CookingSpeed") < cooking / 2)
    and isBanned == (fertility() == plain - 3), "half a holiday")
  return isBanned
end
assert(hasHoliday())
drinker:AddModifier("Modifier_Vow")
local function vow() return drinker.PropertyMgr:FindModifier("Modifier_Vow") end
vow().helper:LoadData(vow(), drinker, "no more wine")
drinker.PropertyMgr.Age = 150
drinker:AddDamage("LeftFoot", "Damage_Moonburn", 0.5)
local function pain() return drinker.PropertyMgr:GetBodyFunction(T.g_emNpcBasePropertyType.Pain) end
local function hasSpellWounds() return drinker:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_MAGICDAMAGE) end
assert(pain() > 0.2 and hasSpellWounds())
local stage, slow = swordsman.Practice.LogicStage, speed()

-- All are of the mod's race.
for _, person in ipairs(colony.people()) do person.RaceDefName = "MoonFolk" end
T.SchoolMgr.Instance:CreateSchool()
swordsman.PropertyMgr.RelationData:AddRelationShip(drinker, "Spouse")
local deadId = colony.people()[3].ID
colony.thing(deadId):DoDeath()
local hareId = T.ThingMgr.Instance:AddNpc("MoonHare", corner, colony.map(), T.g_emFightCamp.None).ID
local function checkPeople(race)
  assert(T.SchoolMgr.Instance.Created, "the sect has perished")
  assert(swordsman.PropertyMgr.RelationData:GetRelationShip(drinker):Contains("Spouse"), "the marriage is over")
  assert(swordsman.Race.DisplayName == race and not swordsman.CanBeHunting)
  assert(colony.thing(hareId).CanBeHunting, "hares are people")
  assert(not colony.thing(deadId).CanBeSlaughter, "people butcher their dead")
end

T.GameEventMgr.Instance:GetDifPack():SetLabelSelect("FightDifficultCoefficient", 1)
T.MutationMgr.Instance:AddDebugCard("Deep", "Constant", "ManorYear")
local function year()
  local rules, heavy = T.RuntimeVar.Var, 0
  for _, person in ipairs(colony.people()) do
    if person.PropertyMgr:FindModifier("Modifier_Mutation_Heavy") then heavy = heavy + 1 end
  end
  return ("%s, %d heavy, %.0f, %.0f"):format(rules:IsWorkKindBan(T.g_emBehaviourWorkKind.Cooking), heavy,
                                             rules.RotSpeedScale, rules.ToHumanThunderDelay)
end
local function checkRules(isOn)
  assert(math.abs(T.GameEventMgr.Instance:GetCurDriver().FightDifficultCoefficient - 0.2) < 0.01, "enemies are stronger")
  local expected = isOn and ("true, %d heavy, 3, 1800"):format(#colony.people()) or "false, 0 heavy, 1, 0"
  assert(year() == expected, year() .. " in place of " .. expected)
end

local function reload(name, ...)
  mods.use(...)
  local ids = {swordsman.ID, drinker.ID}
  game.load(name)
  swordsman, drinker = colony.thing(ids[1]), colony.thing(ids[2])
end
reload(game.save("with the mod"))
assert(not T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_SilverCloth", false), "the mod is still on")
assert(goods().Item_TeaLeaf == 700, "larger stacks lose what is above the usual size")
game.run(2)
checkPeople(T.NpcMgr.Instance:GetRaceDef("SYS_LOST").DisplayName)
checkRules(false)
local beds = 0
for building in colony.each(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building)) do
  if building.AtG and building.def.Name == "Bed" then beds = beds + 1 end
end
assert(beds == 3, "beds that don't fit any more are gone")
loom = colony.thing(loomId)
assert(loom.ProduceMachine:GetTaskCount() == 1, "the loom has something to weave that nobody knows")
for request in colony.each(loom.Bag.m_lisGetingList) do
  assert(request.TaskID ~= unknownId, "people bring materials for it")
end
assert(colony.thing(benchId).ProduceMachine:GetTaskCount() == 0, "something is to be made of a material that nobody knows")
assert(swordsman.Practice.LogicStage == stage, "he begins anew")
assert(speed() == slow, "the effect is over")
assert(not hasHoliday(), "nobody is there to end it")
assert(drinker.MaxAge > years + 40, "the old die of it")
drinker.PropertyMgr.BodyData:RemoveAllDamange()
assert(math.abs(pain()) < 0.01, "the wound is healed, the pain stays")
assert(not hasSpellWounds(), "healers treat it forever")
swordsman.PropertyMgr:RemoveFeature("Feature_MoonElder")
game.run(100)
assert(not drinker.IsDeath, "without the trait that gave him a long life he has died of old age")
assert(speed() > 3 * slow and not drinker.PropertyMgr:IsJobBan(T.g_emBehaviourWorkKind.Mine), "it never ends")

-- Somebody carries off a part of the cloth, and the swordsman goes on a journey.
for thing in colony.each(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
  if thing.def.Name == "Item_SilverCloth" and thing.Count > 12 then
    colony.map():DropItem(thing:Split(12), colony.home)
    break
  end
end
local swordsmanId, drinkerId = swordsman.ID, drinker.ID
trips.go("Place_SouthMount", {swordsmanId})
trips.leave()
swordsman, drinker = colony.thing(swordsmanId), colony.thing(drinkerId)

reload(game.save("without"), "Manor")
assert(goods().Item_SilverCloth == 30)
assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_SilverCloth").ThingName == "Silver cloth")
local tasks = colony.thing(loomId).ProduceMachine
assert(tasks:GetTask(tasks:GetTaskCount() - 1).thingDef.Name == "Item_SilverCloth", "nobody weaves silver cloth any more")
assert(colony.thing(silverLoomId).ProduceMachine:GetTask(0).Loop == 7, "the mod's workshop has lost its orders")
assert(colony.thing(silverLoomId).luaclass:GetSaveData() == "12 bales", "its script has forgotten what it kept")
local tree = colony.map().Things:GetThingAtGrid(dark, T.g_emThingType.Plant)
assert(tree.luaclass:GetSaveData() == "3 buds", "a plant's script forgets what it kept where nobody sees it")
assert(hasHoliday(), "the mod has lost its holiday")
assert(not swordsman.PropertyMgr:FindModifier("_F_Feature_MoonElder"), "he is no elder any more, but has an elder's years")
assert(math.abs(drinker.MaxAge - years - 50) < 1 and math.abs(pain()) < 0.01)
drinker:RemoveModifier("Modifier_Holiday")
game.run(1)
assert(not hasHoliday(), "the holiday never ends")
assert(vow().helper:GetSaveData() == "no more wine", "an effect's script has forgotten what it kept")
assert(not T.SchoolMgr.Instance.map_FengshuiTol:ContainsKey(wallId), "a wall counts for the sect's feng shui")
assert(colony.thing(wallId).MaxHp == wallHp and colony.thing(wallId).Hp == wallHp, "a wall is as weak as an unknown building")
assert(colony.map().Terrain:GetTerrain(colony.home).DisplayName == "Marble", "the marble is mere soil")
assert(T.AreaMgr.Instance:FindAreaByID(granaryId).def.Name == "Granary")
assert(swordsman.Practice.Gong.DisplayName == "Way of swords" and swordsman.Practice.LogicStage == stage)
checkPeople("Moon folk")
checkRules(true)
T.MutationMgr.Instance:RemoveDebugCard(0)
game.run(5)
assert(year() == "false, 0 heavy, 1, 0", "the year of fasting never ends: " .. year())

-- An update changes an effect while somebody is under it: the land goes by the new one, and is itself again afterwards.
local function update(does)
  mods.make("Manor", {["Settings/Modifiers/it.xml"] = ([[<ModifierDefs><List>
    <Modifier Name="Modifier_Hangover"><Duration>60</Duration>%s</Modifier>
    <Modifier Name="Modifier_Feast"><BanJobs><li>Cooking</li></BanJobs></Modifier>
  </List></ModifierDefs>]]):format(does)})
end
local function feasting() return drinker.PropertyMgr:IsJobBan(T.g_emBehaviourWorkKind.Cooking) end
local function lacks(part) return drinker.PropertyMgr.BodyData:PartIsBroken(part) end
local size = drinker.ScaleAdd
update[[<MapProperties><li Name="FertilityAddP" Value="7" /></MapProperties>
  <BanBodyParts><li>LeftEye</li><li>LeftEar</li></BanBodyParts><GlobleModifiers><li>Modifier_Feast</li></GlobleModifiers>]]
reload(game.save("plain"), "Manor")
drinker:AddModifier("Modifier_Hangover")
assert(fertility() == plain + 7 and lacks "LeftEye" and lacks "LeftEar" and feasting())
drinker.PropertyMgr.BodyData:RevivePart("LeftEar")  -- somebody heals it
update[[<MapProperties><li Name="FertilityAddP" Value="2" /></MapProperties><ModScale>0.5</ModScale>
  <BanBodyParts><li>LeftEar</li></BanBodyParts>]]
reload(game.save("fertile"), "Manor")
assert(fertility() == plain + 2, "the land goes by the old effect")
assert(not lacks "LeftEar", "what was healed is lost again")
assert(not lacks "LeftEye" and math.abs(drinker.ScaleAdd - size - 0.5) < 0.01, "the body goes by the old effect")
game.run(100)
assert(fertility() == plain, "the land stays changed")
assert(math.abs(drinker.ScaleAdd - size) < 0.01 and not feasting(), "people stay changed")

-- What the classes of things and effects do to the rules ends with these: also if they do it anew with each load, if the mod
-- is off at their end, or if somebody leaves for good.
mods.make("Altars", {["Scripts/it.lua"] = [==[
  local T = CS.Tolvaran
  local function ban(job)
    local one = T.Effect_NpcBanJob()
    one.lstBanKind = {T.g_emBehaviourWorkKind[job]}
    return T.RuntimeVar.Var.BanNpcJob:Add(one)
  end
  local function lift(id) T.RuntimeVar.Var.BanNpcJob:Remove(id) end
  local Altar = GameMain:GetMod("ThingHelper"):Class("RestAltar")
  function Altar:PutDown()
    self.id = ban "Mine"
    local calm = T.Effect_SchoolNpcModifier()
    calm.name = "Calm"
    self.gift = T.RuntimeVar.Var.SchoolNpcModifier:Add(calm)
    T.RuntimeVar.Var.RotSpeedScale = T.RuntimeVar.Var.RotSpeedScale * 0.5
  end
  function Altar:PickUp()
    lift(self.id)
    T.RuntimeVar.Var.SchoolNpcModifier:Remove(self.gift)
    T.RuntimeVar.Var.RotSpeedScale = T.RuntimeVar.Var.RotSpeedScale * 2
  end
  local Vowed = GameMain:GetMod("ThingHelper"):Class("VowAltar")  -- it remembers what it has done
  function Vowed:PutDown() self.id = self.id or ban "Hunting" end
  function Vowed:PickUp() lift(self.id) end
  function Vowed:GetSaveData() return tostring(self.id) end
  function Vowed:LoadData(text) self.id = tonumber(text) end
  local Feast = GameMain:GetMod("ThingHelper"):Class("FeastAltar")  -- by a button, and at an event
  function Feast:Init()
    self.it:AddBtnData("Feast", "", "bind.luaclass:GetTable():Begin('Plant')", "", "")
    GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.TestEvent, function() self:Begin "Cooking" end)
  end
  function Feast:Begin(job) self[job] = self[job] or ban(job) end
  function Feast:PickUp() for _, job in ipairs{"Plant", "Cooking"} do if self[job] then lift(self[job]) end end end
  function Feast:GetSaveData() return ("%s %s"):format(self.Plant, self.Cooking) end
  function Feast:LoadData(text)
    local plant, cooking = text:match "(%S+) (%S+)"
    self.Plant, self.Cooking = tonumber(plant), tonumber(cooking)
  end
  local Fast = GameMain:GetMod("_ModifierScript"):Class("Fast")
  function Fast:Enter() self.id = ban "Cooking" end
  function Fast:Leave() lift(self.id) end
  function Fast:GetSaveData() return tostring(self.id) end
  function Fast:LoadData(_, _, text) self.id = tonumber(text) end
  local function rot(times) T.RuntimeVar.Var.RotSpeedScale = T.RuntimeVar.Var.RotSpeedScale * times end
  local Song = GameMain:GetMod("MagicHelper"):Class("WorkSong")
  for name, answer in pairs{Init = 0, TargetCheck = true, EnableCheck = true, MagicStep = 0, GetProgress = 0} do
    Song[name] = function() return answer end
  end
  function Song:GetSaveData() return "" end
  function Song:MagicEnter() rot(3) end
  function Song:MagicLeave() rot(1 / 3) end
  Song.LoadData = Song.MagicEnter  -- it does so anew, as the two below
  local Torch = GameMain:GetMod("ThingHelper"):Class("Torch")
  function Torch:Step() if not self.burns then self:LoadData() end end
  function Torch:PickUp() rot(0.5) end
  function Torch:GetSaveData() return "burns" end
  function Torch:LoadData()
    self.burns = true
    rot(2)
  end
  local Vigil = GameMain:GetMod("_ModifierScript"):Class("Vigil")
  function Vigil:Enter() rot(5) end
  function Vigil:Leave() rot(0.2) end
  function Vigil:GetSaveData() return "awake" end
  Vigil.LoadData = Vigil.Enter
  GameMain:GetMod("MutationHelper").effects.AltarYear = {
    Apply = function() rot(4) end,
    Leave = function() rot(0.25) end,
  }
]==], ["Settings/Mutation/MutationEffect/it.xml"] = [[<Defs><List><Def Name="AltarYear"><Tag>Constant</Tag>
  <Effects><li><Kind>Lua</Kind><LuaClass>AltarYear</LuaClass></li></Effects></Def></List></Defs>]], ["Settings/Practice/Magic/it.xml"] = [[<Magics><List><Magic Name="Magic_WorkSong" Type="Class">
  <CMD>MagicNormal</CMD><ClassName>WorkSong</ClassName></Magic></List></Magics>]], ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List>
  <Modifier Name="ShortFast"><Duration>60</Duration><LuaClassName>Fast</LuaClassName></Modifier>
  <Modifier Name="Calm" Parent="Lasting"/>
  <Modifier Name="Vigil" Parent="Lasting"><LuaClassName>Vigil</LuaClassName></Modifier>
  <Modifier Name="LongFast" Parent="Lasting"><LuaClassName>Fast</LuaClassName></Modifier>
</List></ModifierDefs>]], ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
  <ThingDef Name="RestAltar" Parent="PoleLamp" Type="Building"><ClassName>RestAltar</ClassName></ThingDef>
  <ThingDef Name="VowAltar" Parent="PoleLamp" Type="Building"><ClassName>VowAltar</ClassName></ThingDef>
  <ThingDef Name="FeastAltar" Parent="PoleLamp" Type="Building"><ClassName>FeastAltar</ClassName></ThingDef>
  <ThingDef Name="Torch" Parent="PoleLamp" Type="Building"><ClassName>Torch</ClassName></ThingDef>
  <ThingDef Name="Item_Idol" Parent="ItemBase" Type="Item"><MaxStack>1</MaxStack><ClassName>RestAltar</ClassName>
    <Item Kind="Equipment" Lable="Other"><Equip/></Item></ThingDef>
</List></ThingDefs>]]})
mods.use("Altars")
colony.start{seed = "valley", size = 96, quiet = true, people = 6}
T.SchoolMgr.Instance:CreateSchool()
local function banned()
  game.run(3)
  local rules, all = T.RuntimeVar.Var, {}
  for _, job in ipairs{"Mine", "Hunting", "Cooking", "Plant"} do
    if rules:IsWorkKindBan(T.g_emBehaviourWorkKind[job]) then all[#all + 1] = job end
  end
  if colony.people()[2].PropertyMgr:FindModifier("Calm") then all[#all + 1] = "calm" end
  return ("%s %.2f"):format(table.concat(all, " "), rules.RotSpeedScale)
end
local function expect(state, when) assert(banned() == state, when .. ": " .. banned()) end
local function altars()
  return {colony.built("RestAltar", "Item_Wood").ID, colony.built("VowAltar", "Item_Wood").ID}
end
local function tearDown(ids) for _, id in ipairs(ids) do T.ThingMgr.Instance:RemoveThing(colony.thing(id)) end end
local standing = altars()
for evening = 1, 3 do
  expect("Mine Hunting calm 0.50", "evening " .. evening)
  mods.goOnWith("Altars")
end
tearDown(standing)
expect(" 1.00", "without altars")

standing = altars()
local faster, longFaster = colony.people()[1].ID, colony.people()[5].ID
colony.thing(faster):AddModifier("ShortFast")
expect("Mine Hunting Cooking calm 0.50", "a fast")
mods.goOnWith()
expect(" 1.00", "without the mod")
tearDown(standing)
game.run(100)
mods.goOnWith("Altars")
expect(" 1.00", "all has ended meanwhile")

local feast = colony.built("FeastAltar", "Item_Wood")
T.UILogicMgr.Instance.BasicMode:SelectThing(feast)
game.frames(10)
player.press(player.captioned("Feast", T.Wnd_GameMain.Instance.contentPane))
game.frames(5)
T.EventMgr.Instance:EventTrigger(T.g_emEvent.TestEvent)
expect("Cooking Plant 1.00", "a feast")
mods.goOnWith()
tearDown{feast.ID}
mods.goOnWith("Altars")
expect(" 1.00", "the feast's altar is gone")

local idol = T.ThingMgr.Instance:AddItemThing(0, "Item_Idol")
colony.map():DropItem(idol, colony.home)
expect("Mine calm 0.50", "an idol lies at home")
mods.goOnWith()
local bearer = colony.people()[1]
assert(bearer:EquipItem(colony.thing(idol.ID), T.g_emEquipType._BagCellBegin))
mods.goOnWith("Altars")
expect(" 1.00", "somebody carries it")
colony.people()[1].Equip:UnEquipItem(T.g_emEquipType._BagCellBegin + 1, true)
expect("Mine calm 0.50", "it lies at home again")
T.ThingMgr.Instance:RemoveThing(colony.thing(idol.ID))
expect(" 1.00", "without the idol")

colony.thing(longFaster):AddModifier("LongFast")
mods.goOnWith()
T.MutationMgr.Instance:AddDebugCard("Deep", "YinYang", "", "Mutation_Effect_NoHunt")
expect("Hunting 1.00", "a card of the game's own")
mods.goOnWith("Altars")
expect("Hunting Cooking 1.00", "beside the card")
T.SchoolMgr.Instance:KickNpc(longFaster)
for _ = 1, 60 do
  if not colony.thing(longFaster) or not colony.thing(longFaster).IsValid then break end
  game.run(10)
end
expect("Hunting 1.00", "who fasts has left")

cultivators.disciple(0, "Gong_9_Mu"):AddCommand("MagicNormal", {{}, false, "Magic_WorkSong"}).WorkParam3 = "Magic_WorkSong"
colony.await(60, function() return T.RuntimeVar.Var.RotSpeedScale < 3 and "nobody sings" end, 1)
local torch = colony.built("Torch", "Item_Wood").ID
colony.people()[1]:AddModifier("Vigil")
for evening = 1, 3 do
  expect("Hunting 30.00", "a song, a torch and a vigil, evening " .. evening)
  mods.goOnWith("Altars")
end
tearDown{torch}
colony.people()[1]:RemoveModifier("Vigil")
expect("Hunting 3.00", "the song alone")
mods.goOnWith()
expect("Hunting 1.00", "a song without the mod")
colony.people()[1]:RemoveCommand("MagicNormal")  -- else he begins it anew
mods.goOnWith("Altars")
expect("Hunting 1.00", "the song has ended meanwhile")

-- A card takes along what it did, but for what it does each time that its condition is fulfilled.
for _, condition in ipairs{"", "MutationCondition_Debug"} do
  T.MutationMgr.Instance:AddDebugCard("Deep", "Unstable", condition, "AltarYear")
  if condition ~= "" then T.MutationMgr.Instance:TriggerDebugCondition(nil, "", 1) end
  expect("Hunting 4.00", "a year of altars")
  mods.goOnWith()
  expect("Hunting 1.00", "the year without the mod")
  T.MutationMgr.Instance:RemoveDebugCard(1)
  mods.goOnWith("Altars")
  expect(condition == "" and "Hunting 1.00" or "Hunting 4.00", "the year has ended meanwhile")
end

-- A weather without end rests with its mod, and so does what people and land have of it.
mods.make("Mists", {["Settings/Weather/it.xml"] = [[<Weathers><List>
  <Weather Name="HolyMist" Parent="SunnyDay"><Kind>Mists</Kind><Modifier>Art_Heart</Modifier>
    <DurationMin>9999</DurationMin><DurationMax>9999</DurationMax>
    <MapEffect><li Name="FertilityAddP" Value="0.5" SpeedPerDay="60"/></MapEffect></Weather>
</List></Weathers>]]})
mods.goOnWith("Mists")
local bare = fertility()
game.lua 'world:BeginWeather("HolyMist", true)'
game.run(10)
-- Whether it is there, and what everybody has of it; and what the land has
local function mist()
  local isThere = T.World.Instance.Weather:CheckWeatherExist("HolyMist")
  local isFelt = colony.people()[1].PropertyMgr:FindModifier("Art_Heart") ~= nil
  assert(isThere == isFelt, isThere and "nobody feels the mist" or "people feel a mist that isn't there")
  return isThere, fertility() - bare
end
local _, grown = mist()
assert(grown > 1.4, "nothing grows in the mist")
local function expectNone(when)
  game.run(2)
  local isThere, left = mist()
  assert(not isThere and math.abs(left) < 0.01, when)
end
for _ = 1, 2 do
  mods.goOnWith()
  expectNone "the mist lasts without its mod"
end
mods.goOnWith("Mists")
game.run(2)
local isThere, now = mist()
assert(isThere and now >= grown and now < grown + 0.4, "the mist is gone for good")
T.World.Instance.Weather:StopWeather("HolyMist")
expectNone "something of the mist stays"

-- A message that nobody has taken away is away with its mod, and comes back.
mods.make("Songs", {
  ["Settings/Ui/NpcUIEvent/it.txt"] = "ID\tImportanceLevel\tRemoveType\tContent\n.\t.\t.\t.\n994441\t1\t2\t{0} has learned a song\n",
})
mods.goOnWith("Songs")
T.MessageMgr.Instance:AddMessage(994441, {colony.people()[1]})
game.run(2)
assert(colony.isTold(994441))
mods.goOnWith()
assert(not colony.isTold(994441))
mods.goOnWith("Songs")
assert(colony.isTold(994441), "the message is gone for good")

-- Whoever plays without the mod and loads a save that has it is also told what becomes of this evening.
mods.goOnWith()
game.attend()
T.Wnd_NewSave.Instance:ShowSaveWnd(1)
local saves = steps.window("Wnd_NewSave").contentPane
game.frames(60)
player.press(saves.m_n14)
player.press(saves.m_n11)
local question = steps.window("Wnd_Message").UIInfo.m_text.text
for _, text in ipairs{"Songs", player.beginning "当前未保存的进度将会丢失，确定要读取存档{0}吗？"} do
  assert(question:find(text, 1, true), question)
end
game.key "Escape"
