-- A loaded game is the saved one, and two loads of one save go on alike.
local function look()
  return game.lua([[
    local world, things = CS.Tolvaran.World.Instance, CS.Tolvaran.ThingMgr.Instance
    local seen = {string.format("%.3f", world.TolSecond), CS.Tolvaran.SchoolMgr.Instance.GongList.Count}
    for _, npc in pairs(things.NpcList) do
      seen[#seen + 1] = string.format("%d %s %d %.3f", npc.ID, npc:GetName(), npc.Key, npc.Age)
      local moods = npc.PropertyMgr.MoodData
      for _, group in pairs(moods and moods.MoodList or {}) do
        for _, mood in pairs(group) do seen[#seen + 1] = mood.def.Name end
      end
    end
    return table.concat(seen, "\n")]])
end

game.new{seed = "valley", size = 128}
game.run(60)
local saved = look()
local name = game.save("first")

local function load()
  game.load(name)
  local loaded = game.hash()
  assert(look() == saved, "the loaded game differs from the saved one")
  game.run(60)
  return loaded, game.hash()
end
local loaded, later = load()
local again, laterAgain = load()
assert(again == loaded and laterAgain == later, "two loads of one save differ")

-- A loaded game lets the one before go, also while people sleep and practise.
require "village"(1)
local T = CS.Tolvaran
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
for i, job in ipairs{"JobTakeRest", "JobBasePractice"} do
  people[i].JobEngine:BeginJob(T.JobMgr.Instance:CreateJob(job))
end
for _, bed in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building)) do
  local cells = bed.def.Name == "Bed" and bed:GetObstacle()
  if cells then T.ThingMgr.Instance:AddBuildingThing(cells[cells.Count - 1], "Wall") end  -- has no place in the room
end
game.run(20)
name = game.save("night")
game.load(name)
local objects = game.objects()
game.load(name)
assert(game.objects() < objects + 100, game.objects() - objects .. " objects stay")

-- So does a game those who have left it, dead or alive, but for the list of all who came.
local function held()
  game.objects()
  game.lua "collectgarbage()"
  return game.objects()
end
local things, map = T.ThingMgr.Instance, T.World.Instance.map
objects = held()
for i = 1, 20 do
  local comer = things:AddNpc(i > 10 and "Human" or "Wolf", map.BornCenter, map, T.g_emFightCamp.Enemy)
  if i % 2 == 0 then comer.PropertyMgr.BodyData:Kill() end
  things:RemoveThing(comer)
end
game.run(5)
T.NpcMgr.Instance.m_lisNpc:Clear()
assert(held() < objects + 1000, held() - objects .. " objects stay of twenty who are gone")
