-- A mod that is gone takes nobody with it, and nothing that it did to people stays for ever.
local crowd, halls, mods, regions = require "crowd", require "halls", require "mods", require "regions"
local T = CS.Tolvaran
local function effect(name)
  return ([[<Modifier Name="%s"><Duration>-1</Duration><Sync>1</Sync>
    <Properties><li Name="MoveSpeed" AddP="-0.1"/></Properties></Modifier>]]):format(name)
end
mods.make("Harbour", {
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="HardyFolk" Parent="NpcBase" Type="Npc"/>
    <ThingDef Name="Weapon_HardyFist" Parent="Weapon_Hand" Type="Item"/>
    <ThingDef Name="Item_Anvil" Parent="Item_SysAxe" Type="Item">
      <Item><Equip><ToolModifier>OfTool</ToolModifier></Equip></Item>
    </ThingDef>
    <ThingDef Name="StoneTub" Parent="BathTub" Type="Building">
      <Building><WorkModifier>OfTub</WorkModifier></Building>
    </ThingDef>
  </List></ThingDefs>]],
  ["Settings/Npc/Race/it.xml"] = [[<RaceDefs><List>
    <RaceDef Name="Human" Parent="Human"><Template>HardyFolk</Template>
      <NormalAttack>Weapon_HardyFist</NormalAttack></RaceDef>
  </List></RaceDefs>]],
  ["Settings/Modifiers/it.xml"] = "<ModifierDefs><List>" .. effect "OfTool" .. effect "OfTub"
    .. effect "OfWeather" .. effect "OfHall" .. "</List></ModifierDefs>",
  ["Settings/Weather/it.xml"] = [[<Weathers><List>
    <Weather Name="AshRain" Parent="Rainstorm"><Modifier>OfWeather</Modifier></Weather>
  </List></Weathers>]],
  ["Settings/Tang/it.xml"] = [[<TangDefs><List>
    <Tang Name="Tang_Brewers" Parent="Tang_DanYao"><Modifier>OfHall</Modifier></Tang>
  </List></TangDefs>]],
  ["Settings/Outspread/Region/it.xml"] = [[<Defs><List>
    <Def Name="Harbour" Parent="OurPlace"><ClickPlace>Place_OldSchool</ClickPlace></Def>
  </List></Defs>]],
})
mods.use("Harbour")
regions.begin(6)
local map, things = T.World.Instance.map, T.ThingMgr.Instance
local agent = regions.worker()
local bearer = regions.worker(agent)
local bather = regions.worker(agent, bearer)
regions.manager():DebugOpenUp(agent, "Harbour")
regions.leaves(agent)
regions.hurry(agent)
regions.finish(regions.manager():GetRegion "Harbour", 0, regions.HALL)
local function feels(npc, effect) return npc.PropertyMgr:FindModifier(effect) ~= nil end
bearer:EquipItem(things:AddItemThing(0, "Item_Anvil"))
local tub = require("colony").built("StoneTub", "Item_Wood", map:GetWalkableAround(bather.Key, 9, true, 3))
for key in pairs(tub.m_mapWorkSpace) do bather:JumpInBuilding(tub, key) end
T.World.Instance.Weather:BeginWeather("AshRain", true)
local master = map.Things:GetPlayerActiveNpcs()[0]
local hall = halls.found("Tang_Brewers", master, master, bearer).Id
halls.teach(master, master)
for who, effects in pairs{[bearer] = {"OfTool", "OfHall", "OfWeather"}, [bather] = {"OfTub", "OfWeather"}} do
  for _, effect in ipairs(effects) do assert(feels(who, effect), effect) end
end

local people = crowd.people()
local agentId, bearerId, batherId = agent.ID, bearer.ID, bather.ID
mods.use()
game.load(game.save "harbour")
game.load(game.save "saved before the first step")
local function person(id) return T.ThingMgr.Instance:FindThingByID(id) end
agent, bearer, bather = person(agentId), person(bearerId), person(batherId)
assert(crowd.people() == people, "people are gone")
assert(T.SchoolMgr.Instance.Created, "the sect has perished")
bearer.Equip:UnEquipAll()
bather:JumpOutFromBuilding()
T.SchoolMgr.Instance:SetTangNpcs(hall, {})
game.run(2)
for _, effect in ipairs{"OfTool", "OfTub", "OfWeather", "OfHall"} do
  assert(not feels(bearer, effect) and not feels(bather, effect), "an effect has no end: " .. effect)
end
for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
  if item.def.Item.Lable == T.g_emItemLable.Weapon then T.ThingMgr.Instance:RemoveThing(item) end
end
local rabbit = T.ThingMgr.Instance:AddNpc("Rabbit", bearer.Key, T.World.Instance.map, T.g_emFightCamp.None)
bearer.JobEngine:ClearJob()
bearer.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobFight", nil, {rabbit.ID, true}))
require "colony".await(300, function() return rabbit.IsValid and not rabbit.IsDeath and "unknown fists hurt nobody" end)
assert(agent.AtG and agent.OutsType == 0 and agent.Camp == T.g_emFightCamp.Player, "nobody comes home from a lost region")

-- He takes up his office again with the mod.
mods.use("Harbour")
game.load(game.save "without")
local region = regions.manager():GetRegion "Harbour"
agent = person(agentId)
assert(region.IsOpen and region.HasAgent and not region.UnionData.Agent)
assert(agent.def.Name == "HardyFolk")
regions.leaves(agent)
regions.hurry(agent)
assert(region.UnionData.Agent == agent)

-- Whom a story has promised, and who sits in a crate, waits for the mod.
mods.race("Moon", "MoonFolk", "Human")
game.load(game.save "before the promise")
T.World.Instance.map:AddDelayJoiner("MoonFolk", 1, 1, 0)
local crate = T.ThingMgr.Instance:AddItemThing(T.World.Instance.map.BornCenter, "Item_AnimalBox", T.World.Instance.map, 1)
crate:MakePackAnimal(T.TradeMgr.Instance:GetGoodPool("ThinkingAnimals").Items[0].Animal)
crate.pAnimal.race = "MoonFolk"
local function waiting() return T.World.Instance.map.DelayJoiners.Count end
mods.goOnWith()
local everybody = T.ThingMgr.Instance.NpcList.Count
game.run(2)
person(crate.ID):FreePackAnimal()
assert(waiting() == 1 and person(crate.ID).pAnimal, "they come without their race")
assert(T.ThingMgr.Instance.NpcList.Count == everybody)
mods.goOnWith("Moon")
game.run(2)
assert(waiting() == 0, "nobody comes with the mod")

-- A slip in an update of the mod makes animals of its people.
mods.race("Moon", "MoonFolk", "Human")
game.load(game.save "moon")
for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do npc.RaceDefName = "MoonFolk" end
people = crowd.people()
mods.race("Moon", "MoonFolk", "Rabbit")
game.load(game.save "rabbits")
assert(crowd.people() == people and T.SchoolMgr.Instance.Created)

-- In a stranger's save somebody is of a race of animals, whose mod is off. In the player's own game they stay animals.
mods.race("Moon", "MoonHare", "Rabbit")
game.load(game.save "before the hares")
map = T.World.Instance.map
local hare = T.ThingMgr.Instance:AddNpc("MoonHare", map.BornCenter, map, T.g_emFightCamp.None).ID
local own = game.save "own"
person(bearerId).RaceDefName = "MoonHare"
local strangers = game.save "a stranger's"
mods.use()
game.load(strangers)
assert(person(bearerId).IsSmartRace)
game.load(own)
assert(not person(hare).IsSmartRace, "a stranger's save makes people of the player's animals")

-- What somebody has lost of a body that a mod has made is still lost when the mod is back. A slip in the name
-- of a body or of a list of names costs nothing, and a mood whose group an update changes is still replaced by its like.
local tailed = mods.read "Npc/Body/bodies.xml":match('<BodyDef Name="HumanBody">.-</BodyDef>')
  :gsub('"HumanBody"', '"TailedBody"'):gsub("<Parts>", '<Parts><li Name="Tail" Kind="Flesh" Rate="0.1" DisplayName="尾"/>', 1)
local function withBody(name, group)
  mods.update("Tails", {
    ["Settings/Npc/Body/it.xml"] = "<BodyDefs><List>" .. tailed .. "</List></BodyDefs>",
    ["Settings/Npc/Race/it.xml"] = ([[<RaceDefs><List><RaceDef Name="Human" Parent="Human"><Body>%s</Body>
      <NameGeneratorPrefix>Families.txt</NameGeneratorPrefix></RaceDef>
      </List></RaceDefs>]]):format(name),
    ["Settings/Npc/Moods/it.xml"] = ([[<MoodDefs><List><Mood Name="BedroomExpect7" Parent="BedroomExpect7" Group="%s"/>
      <Mood Name="Death1" Parent="Death1" Group="%s"/></List></MoodDefs>]]):format(group, group .. "OrDeath"),
  })
end
withBody("TailedBody", "BedroomExpect")
assert(#T.NpcMgr.Instance:GetRandomPrefixName("Human", 1) > 0, "there are no names for newcomers")
local function body() return person(bearerId).PropertyMgr.BodyData end
local function isWhole(part) return body():GetPart(part).Integrity > 0 end
body():CutPart "Tail"
body():CutPart "LeftEar"
for _, mood in ipairs{"BedroomExpect7", "Death1", "Death1"} do person(bearerId):AddMood(mood) end
withBody("TailedBoddy", "Bedrooms")
assert(not body():GetPart "Tail" and not isWhole "LeftEar", "an ear has grown again")
withBody("TailedBody", "BedroomExpect")
assert(not isWhole "Tail" and not isWhole "LeftEar", "a tail has grown again")
person(bearerId):AddMood "BedroomExpect6"
local rooms, deaths = 0, 0
for _, mood in pairs(person(bearerId).PropertyMgr.MoodData.m_mapId2Mood) do
  if mood.def.Name:find "^BedroomExpect[67]$" then rooms = rooms + 1 end
  if mood.def.Name == "Death1" then deaths = deaths + 1 end
end
assert(rooms == 1 and deaths == 2, ("%d moods about one bedroom, %d about two deaths"):format(rooms, deaths))

-- What a script has begun to give, and waits for, comes when its mod is back.
mods.update("Oath", {["Scripts/it.lua"] = "local Oath = GameMain:NewMod('Oath') function Oath:Swear() sworn = true end"})
game.lua([[
  local step = CS.Tolvaran.ThingStep.AddModifierStep()
  step.modifierName, step.afterAdd = "Art_Heart", "GameMain:GetMod('Oath'):Swear()"
  CS.Tolvaran.ThingMgr.Instance:FindThingByID(]] .. bearerId .. [[):AddStep(step)
]])
mods.goOnWith()
game.run(2)
assert(not feels(person(bearerId), "Art_Heart"))
mods.goOnWith "Oath"
game.run(2)
assert(feels(person(bearerId), "Art_Heart") and game.lua "return sworn", "the oath is forgotten")
