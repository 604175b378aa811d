-- The desktop may end, and the game be saved, in the midst of what takes more than a moment. After loading it goes on,
-- and happens once.
local colony, steps = require "colony", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoEvent = true
local function things() return T.ThingMgr.Instance end

-- Guests come in a line, somebody plans his way into the dark, a thing and an animal wait for their human names.
local function guests()
  local count = 0
  for npc in colony.each(things().NpcList) do if npc.RaceDefName:find("^NY_") then count = count + 1 end end
  return count
end
T.World.Instance:SetDay(1, 20, 1)
local map, scout = colony.map(), colony.people()[1]
local compass = colony.built("FengShui", "Item_Wood")
T.TongLingMgr.Instance:SetItemLife(compass.ID, false)
local wolf = things():AddNpc("Wolf", colony.home, map, T.g_emFightCamp.Player)
wolf:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
wolf:QiZhi()
wolf.A2H.QiZhiPassTime = 16000
for _ = 1, 3 do
  wolf.A2H:AddThinkFinal(T.HumanoidEvolutionMgr.Instance:Frag2FinalNode("Joy", "Fire", "Meadow"))
end
game.run(1)
game.attend()
local jobs = T.JobMgr.Instance
wolf.JobEngine:BeginJobImmediately(jobs:CreateJob("JobYsToHuman", nil, {1}))
wolf.JobEngine.CurJob:GetCurToil().keeptime = 0.5
scout.JobEngine:BeginJobImmediately(jobs:CreateJob("JobExplore", T.CommandMgr.Instance:AddSingleCMD("Explore", colony.dark())))
map:AddFirecrackerCount(9)
pcall(game.run, 5)
local holding = T.MainManager.Instance.syspause
T.TongLingMgr.Instance:ZaoHuaSuTi(compass.ID)
assert(T.MainManager.Instance.syspause == holding, "one question has taken the other's place")
assert(guests() == 1, guests())
local people, scoutId = T.SchoolMgr.Instance:GetNpcCount(), scout.ID

steps.saveAndLoad()
for _, name in ipairs{"白", "青"} do
  steps.personNamed(name, "露")
  game.frames(10)
end
steps.run(5)
assert(guests() >= 5, "only " .. guests() .. " guests have come")
assert(T.SchoolMgr.Instance:GetNpcCount() == people + 2, "who was to be named isn't human")
local way = things():FindThingByID(scoutId).JobEngine.CurJob
assert(way and way.jobdef.Name == "JobExplore" and way.CMD.WorkParam0, "he still plans")

-- Who comes years after the end of a sect finds what it has left.
local function left()
  local sect = T.SchoolMgr.Instance
  return ("year %d, %d methods"):format(T.World.Instance.YearCount, sect.GongListBak.Count)
end
for _, name in ipairs{"Gong_1_Shui", "Gong_9_Mu"} do T.SchoolMgr.Instance:UnLockGong(name, false) end
for _, npc in ipairs(colony.people()) do npc:DoDeath() end
game.attend(false)
colony.await(60, function() return T.World.Instance.Newborn <= 0 and "the sect goes on" end, 1)
T.World.Instance.Newborn = 0.1
game.attend()
steps.await("years to pass", 60, function() return T.World.Instance.YearCount > 0 end)
local found = left()
steps.saveAndLoad()
steps.await("the newcomer", 60, function() return T.SchoolMgr.Instance:GetNpcCount() == 1 end)
steps.run(15)
assert(left() == found and T.World.Instance.Newborn == 0, left() .. " in place of " .. found)
