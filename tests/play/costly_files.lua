-- What comes from strangers can ask for hours or for all memory. It is given up with its name in the log, and the next
-- game is as sound as ever.
local mods, saves = require "mods", require "saves"
local T = CS.Tolvaran

local function begin()
  T.GameWatch.Instance.ReloadSettings = true
  game.new{seed = "valley", size = 96, quiet = true}
end
local function refused(what, open, named)
  game.errors()
  assert(not pcall(open), what .. " can be played")
  local log = game.errors()
  assert(log:find(named, 1, true), what .. " isn't named in:\n" .. log)
end

-- Saves of some kilobytes, once they are packed
begin()
local sound = game.save("sound")
local text = saves.read(game.file(sound))
local function loadWith(pattern, new)
  local from, to = text:find(pattern)
  local file = game.folder .. "/changed.save"
  saves.write(file, text:sub(1, from - 1) .. new .. text:sub(to + 1))
  game.load(game.adopt(file))
end
refused("a save with millions of empty objects", function()
  loadWith('"Story":{', '"Story":{"Secrets":[' .. ("{},"):rep(6000000) .. "{}],")
end, "adopted")
-- An area larger than any map is lost alone.
loadWith('"_gridsave|F":%b{}', '"_gridsave|F":{"_nearGrid":[' .. ("0,1048576,"):rep(700) .. "0,1]}")
assert(game.errors():find("AreaBase", 1, true), "nobody tells that an area is lost")
-- Of a hundred thousand plants in one cell, a few are there.
loadWith('"RockBrown":%[%d+', '"RockBrown":[221' .. (",221"):rep(100000))
game.load(sound)
game.run(1)

-- Countries of a mod
local shipped = T.ModsMgr.Instance:FindMod("Example", nil, false).Path:match("(.*)/Mods/")
local valley = saves.read(shipped .. "/Settings/Biomes/valley.xml")
local folder = mods.make("Endless", {["Settings/Biomes/endless.xml"] = ""})
mods.use("Endless")
local function grow(pattern, new) saves.write(folder .. "/Settings/Biomes/endless.xml", (valley:gsub(pattern, new))) end
grow("<Param>[^<]*</Param>", "<Param>2000000000</Param>")
refused("a forest without an end", begin, "128Biome Endless|0: reading it takes too long")
grow('<Spring Length="[^"]*"', '<Spring Length="2000000000"')  -- which costs nothing
begin()
game.run(1)
game.load(game.save("in an endless spring"))

-- Definitions by the ten thousands without anything in them, and as many that are their own parents
local plants = {}
for i = 1, 50000 do
  plants[i] = ('<ThingDef Name="Bare%d" Type="Plant"/><ThingDef Name="Ring%d" Parent="Ring%d" Type="Plant"/>'):format(i, i, i)
end
mods.make("Bare", {["Settings/ThingDef/bare.xml"] = "<ThingDefs><List>" .. table.concat(plants, "\n") .. "</List></ThingDefs>"})
mods.use("Bare")
local started = os.clock()
begin()
local seconds = os.clock() - started
assert(seconds < 20, seconds .. " s for plants without anything in them")
assert(game.errors():find("the definition lacks its <Plant> and is left out", 1, true))

-- A race of a mod that bears thousands at once, and would never stop
mods.make("Teeming", {["Settings/Npc/Race/teeming.xml"] = [[<RaceDefs><List><RaceDef Name="Teeming" Parent="Rabbit">
  <RacePregnant><PregnantTime>1</PregnantTime><MinBirthCount>16000</MinBirthCount><MaxBirthCount>16000</MaxBirthCount>
  </RacePregnant></RaceDef>
  <RaceDef Name="BodyPart" Parent="BodyPart"><FightParts><li Name="root"/><li Name="scale"/></FightParts></RaceDef>
</List></RaceDefs>]]})
mods.use("Teeming")
begin()
assert(game.errors():find("teeming.xml:1: Teeming: no litter has more than 50 young", 1, true))
local map = T.World.Instance.map
local doe = T.BreedingMgr.Instance:DoBirthNewAnimal("Teeming", map.BornCenter, map)
local function herd() return map.Things:GetPlayerActiveNpcs(T.g_emNpcRaceType.Animal).Count end
doe.npcPregnant = T.Pregnant()
T.BreedingMgr.Instance:GiveBirth(doe)
assert(herd() == 51, herd() .. " animals after the first litter")
for _ = 1, 40 do T.BreedingMgr.Instance:GiveBirth(doe) end
assert(herd() == 2000, herd() .. " animals")
-- Nor have the parts of a great beast parts of their own.
local people = T.ThingMgr.Instance.NpcList
local all = people.Count
map:CallBoss("Boss_Long", map.BornCenter)
assert(people.Count > all + 1 and people.Count < all + 10, people.Count - all .. " parts")

-- A million staves fall from the sky, in place of a hundred.
local row = "990001 Weather 10 0 Rain x EventItemDrop 1000000 1000000 Item_Staff\n"
mods.make("Rain", {["Settings/World/Events/rain.txt"] =
  ("ID Kind Weight PopTip Name Desc ClassName fParam1 fParam2 sParam2\n" .. "x x x x x x x x x x\n" .. row):gsub(" ", "\t")})
mods.use("Rain")
begin()
local function heaps() return T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item).Count end
local before = heaps()
T.GameEventMgr.Instance:AddEvent(990001, 0)
game.run(2)
assert(heaps() > before + 4000 and heaps() < before + 5100, heaps() - before .. " staves")

mods.use()
begin()
game.run(1)
assert(game.errors() == "")
