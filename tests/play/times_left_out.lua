-- What a mod lets come again and again, without a time between, comes at a pace that the game can bear.
local mods, regions = require "mods", require "regions"
local T = CS.Tolvaran
local function without(file, element)
  return (mods.read(file):gsub("<" .. element .. ">[^<]*</" .. element .. ">", ""))
end
mods.make("Hasty", {
  ["Settings/Npc/Race/hasty.xml"] = without("Npc/Race/animals.xml", "ProductTime"),
  ["Settings/Outspread/Disaster/hasty.xml"] = without("Outspread/Disaster/disasters.xml", "IntervalDay"),
  ["Settings/Trade/Rule/hasty.xml"] = without("Trade/Rule/rule.xml", "%w*IntervalDay"),
})
mods.use "Hasty"
regions.begin(4)
local told = game.errors()
for _, line in ipairs{"Cattle has no <ProductTime>", "EarthQuake has no <IntervalDay>", "Usual has no <RandomTaskIntervalDay>"} do
  assert(told:find(line, 1, true), line)
end

local region = regions.settle "OurPlace"
regions.manager():StartDisaster(region, "EarthQuake", "t1")
local map = T.World.Instance.map
local cow = T.ThingMgr.Instance:AddNpc("Cattle", map.Things:GetPlayerActiveNpcs()[0].Key, map, T.g_emFightCamp.None)
cow.PropertyMgr.Sex = T.g_emNpcSex.Female
cow:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
local tasks = T.TradeMgr.Instance.SchoolTask
tasks.TASK_OPEN = true
local stories, last = 0
for _ = 1, 1300 do
  game.run(1)
  local next = region.Disaster and region.Disaster.StoryTriggerTime
  if next ~= last then stories = stories + 1 end
  last = next
end
local milk = require("trips").count "Item_Milk"
local found = ("%d milk, %d stories, %d tasks"):format(milk, stories, tasks.SchoolWaitAccept.Count)
assert(milk > 0 and milk <= 12 and stories <= 4 and tasks.SchoolWaitAccept.Count <= 36, found)
