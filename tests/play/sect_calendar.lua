-- A few days after its founding a sect gets presents and hears of a road; festivals come once in every year.
local mods = require "mods"
game.new{seed = "valley", size = 96, quiet = true}
game.run(5)
local T = CS.Tolvaran
local function world() return T.World.Instance end
local function timetable() return T.SchoolScheduleMgr.Instance end
local npc = world().map.Things:GetPlayerActiveNpcs()[0]
local id = npc.ID

local function onDay(day, year)
  world().YearDayCount, world().YearCount = day, year or world().YearCount
  world().DaySecond = 300
  timetable():OnStep(0)
end
local function tea()
  local sum = 0
  for _, thing in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item) or {}) do
    if thing.def.Name == "Item_Tea" then sum = sum + thing.Count end
  end
  return sum
end

npc.Practice:Up2Disciple("Gong_1_Shui", 0)
npc.Practice:Apprentice(nil)
assert(T.SchoolMgr.Instance.ApprenticeLevel >= 0, "the sect doesn't hear of its first disciple")
T.SchoolMgr.Instance:CreateSchool()
assert(not timetable():IsSchoolScheduleFinish(1))

local before = tea()
world().DayCount = world().DayCount + 26
onDay(4)
assert(tea() > before, "no presents")
assert(T.MapStoryMgr.Instance:HasSecret(9000) and T.PlacesMgr.Instance:IsLocked("Place_SouthMount"))
local years = timetable().sldata.Y

game.load(game.save("calendar"))
npc, before = T.ThingMgr.Instance:FindThingByID(id), tea()
timetable():OnStep(0)
assert(tea() == before, "the presents come again")
assert(timetable().sldata.Y == years and timetable():IsSchoolScheduleFinish(2))

local function merry() return npc.MoodData:CheckMood("Mood_HarvestHome") end
onDay(24)
assert(merry(), "no harvest home")
npc.MoodData:RemoveMoodByGroup("Mood_HarvestHome")
onDay(25)
assert(not merry(), "harvest home comes twice in a year")
onDay(24, world().YearCount + 1)
assert(merry(), "next year there is none")
game.noErrors()

-- A mod's longer summer begins with the next year, and goes on while the mod is off.
mods.make("Summers", {["Settings/Biomes/it.xml"] = [[<BiomeDefs><List><Biome Name="256Biome" Parent="256Biome">
  <Seasons><Summer Length="40"/></Seasons></Biome></List></BiomeDefs>]]})
local function midnight()
  world().DaySecond = 599.9
  game.run(1)
end
mods.goOnWith("Summers")
world().YearDayCount = world().Weather.YearLength - 1
midnight()
world().YearDayCount = 45
local year = world().YearCount
mods.goOnWith()
midnight()
assert(world().YearCount == year and world().Weather:GetSeason() == T.g_emSeason.Summer, "a year ends in its summer")
