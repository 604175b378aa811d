-- Mods change one figure of what everybody needs, and forget to name its parent, or name a wrong one. The game goes on
-- as it was.
local mods, trips = require "mods", require "trips"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(3)
local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end
people()[0].Practice:Up2Disciple("Gong_8_Jin", 7)
T.SchoolMgr.Instance:CreateSchool()
local count, year = people().Count, T.World.Instance.map.Biomedef.Seasons.Winter.Length
local mine = game.save("mine")
mods.make("Forgetful", {
  ["Settings/Npc/Race/young.xml"] = [[<RaceDefs><List>
    <RaceDef Name="Human"><AdultAge>14</AdultAge></RaceDef>
  </List></RaceDefs>]],
  ["Settings/Biomes/rich.xml"] = [[<BiomeDefs><List><Biome Name="256Biome">
    <BeginItem><li Name="Item_Wood" Count="900" /></BeginItem>
  </Biome></List></BiomeDefs>]],
})
mods.use("Forgetful")
game.load(mine)
game.run(3)
assert(people().Count == count and T.SchoolMgr.Instance.Created, "the sect is lost")
assert(game.errors():find("Human has neither a Parent nor a <Body>", 1, true), "nobody tells the mod's author")
game.new{seed = "valley", size = 96, quiet = true}
local country = T.World.Instance.map.Biomedef
assert(country.BeginItem[0].Count == 900 and country.Seasons.Winter.Length == year)

-- Who changes one value of a book or a place names it as its own parent.
local function book() return T.EsotericaMgr.Instance:GetEsotericaDef("Book_Essence") end
local function place() return T.PlacesMgr.Instance:GetPlaceDef("Place_OldSchool") end
local icon, parent = place().Icon, place().ParentPlace
local function forest() return T.PlacesMgr.Instance:GetPlaceDef("Place_SouthForest") end
local village = forest().VillageID
mods.make("Careful", {
  ["Settings/Esoterica/it.xml"] = [[<Esotericas><List>
    <Esoterica Name="Book_Essence" Parent="Book_Essence"><Difficulty>7</Difficulty></Esoterica>
  </List></Esotericas>]],
  ["Settings/World/Places/it.xml"] = [[<Places><List>
    <Place Name="Place_OldSchool" Parent="Place_OldSchool"><Level>4</Level></Place>
    <Place Name="Place_SouthForest" Parent="Place_SouthForest"><FightMap><PowerLevel>9</PowerLevel></FightMap></Place>
    <Place Name="Place_Snow" Parent="Place_OldSchool"><UnLocked>1</UnLocked></Place>
  </List></Places>]],
})
mods.use("Careful")
game.load(mine)
assert(book().Difficulty == 7 and book().Dans[0] == "Dan_JingYuan", "the book has lost what it teaches")
assert(T.EsotericaMgr.m_WorldDrop:Contains("Book_Essence"), "nobody finds the book any more")
assert(place().Level == 4 and place().Icon == icon and place().ParentPlace == parent and place().Children.Count == 1,
       "the rest of the place is lost")
assert(forest().FightMap.PowerLevel == 9 and forest().FightMap.Name == "MiasmaMarsh")
local snow = T.PlacesMgr.Instance:GetPlaceData("Place_Snow")
assert(snow and snow.UnLock, "a game that began without the mod lacks its place")
T.PlacesMgr.Instance.Places:Remove("Place_Snow")
game.load(game.save("buried"))
assert(not T.PlacesMgr.Instance:GetPlaceData("Place_Snow"), "what a mod's story has destroyed is there again")
assert(village > 0 and forest().VillageID == village, "those of the forest are the people of another village")

-- Parents that lead back to the child, people who take after rabbits, an order of another class, values left out
local function person() return people()[0].PropertyMgr end
mods.use()
game.load(mine)
local life, health = person():GetProperty("MaxAge"), person():GetProperty("MaxHp")
mods.make("Tangled", {
  ["Settings/Npc/Race/rabbits.xml"] = [[<RaceDefs><List>
    <RaceDef Name="Human" Parent="Rabbit"><AdultAge>14</AdultAge></RaceDef>
  </List></RaceDefs>]],
  ["Settings/Biomes/ring.xml"] = [[<BiomeDefs><List><Biome Name="256Biome" Parent="SouthBiome" /></List></BiomeDefs>]],
  ["Settings/ThingDef/ring.xml"] = [[<ThingDefs><List>
    <ThingDef Name="Bed" Parent="Cushion" Type="Building" />
    <ThingDef Name="Cushion" Parent="Bed" Type="Building" />
  </List></ThingDefs>]],
  ["Settings/CommandDef/other.xml"] = [[<CommandTypes><List>
    <CommandType Name="Carry" Class="CommandBagBegItem" />
  </List></CommandTypes>]],
  ["Settings/Property/short.xml"] = [[<Properties><List>
    <Property Name="MaxAge"><MinValue>1</MinValue><FiveBase><li Name="Physique" Base="0.8" Addion="0.04" /></FiveBase></Property>
    <Property Name="MaxHp" Parent="MaxHp"><MinValue>1</MinValue></Property>
  </List></Properties>]],
})
mods.use("Tangled")
game.load(mine)
game.run(3)
assert(people().Count == count and T.SchoolMgr.Instance.Created, "the sect is lost")
assert(T.World.Instance.map.Biomedef.Seasons.Winter.Length == year, "the year has changed")
assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Bed").Building, "nobody can build a bed")
assert(person():GetProperty("MaxAge") == life and person():GetProperty("MaxHp") == health, "people die early")
game.new{seed = "valley", size = 96, quiet = true}
assert(people().Count > 0, "nobody sets out")

-- A mod's cattle that a wrong parent makes people for an evening are cattle again.
mods.race("Cows", "RedCow", "Cattle")
game.load(mine)
local player = T.g_emFightCamp.Player
T.ThingMgr.Instance:AddNpc("RedCow", people()[0].Key, T.World.Instance.map, player):ChangeToBreedingAnimal(player)
for _, parent in ipairs{"Human", "Cattle"} do
  local evening = game.save "evening"
  mods.race("Cows", "RedCow", parent)
  game.load(evening)
  game.run(3)
end
assert(people().Count == count, "the cow is still one of the people")

-- People of a race that the game knows as animals stay people without the mod that made them so.
mods.race("Fox folk", "Fox", "Human")
game.load(mine)
local fox = T.ThingMgr.Instance:AddNpc("Fox", people()[0].Key, T.World.Instance.map, player)
fox:ChangeRank(T.g_emNpcRank.Worker)
fox.Practice:Up2Disciple("Gong_8_Jin", 7)
local function another() return T.ThingMgr.Instance:AddNpc("Fox", people()[0].Key, T.World.Instance.map, T.g_emFightCamp.None) end
local id, wild = fox.ID, another().ID
mods.use()
game.load(game.save "evening")
game.run(3)
assert(people().Count == count + 1, "the fox is an animal")
local function isAnimal(npc) return npc.RaceType == T.g_emNpcRaceType.Animal end
assert(isAnimal(trips.again(wild)) and isAnimal(another()), "all foxes are people")
T.PlacesMgr.Instance:UnlockAll()
assert(not isAnimal(trips.go("Place_SouthForest", {id})), "the fox is an animal on its way")
trips.leave()
assert(not isAnimal(trips.again(id)), "the fox has come home as an animal")
