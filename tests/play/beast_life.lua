-- A stray hound is adopted and lives three days by its tree, with saves in between.
local colony = require "colony"
local T = CS.Tolvaran
local Need = T.g_emNeedType
colony.start{seed = "river", size = 96}
local function things() return T.ThingMgr.Instance end
local function hound() return T.LingShouMgr.Instance:GetRaceLs("LsDog") end

T.World.Instance.DayCount = 20
game.run(80)
local strays = colony.map().Things:GetNpcsLua(function(npc) return npc.RaceDefName == "LsDog" end)
assert(strays.Count == 1, "no stray has come")
strays[0]:AddCommand("MoveToTakeLc")
colony.await(300, function() return not hound() and "nobody adopts the hound" end, 2)
assert(hound().IsPlayerThing and hound().Needs:GetNeed(Need.Food).MaxValue == 50)
assert(not colony.isTold(34011), "it is still said to stray about")

-- Only the hound works on the orders.
for _, npc in ipairs(colony.people()) do
  for _, kind in ipairs{"Mine", "Cutoff", "Carry"} do npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind[kind], false) end
end
colony.give("Item_Meat", 60)
colony.area("Storage", 2, 2)
local rock = things():AddPlantThing(colony.site(1, 1), "RockBrown", colony.map())
rock:AddCommand("Mine")
local rockId = rock.ID
colony.order("Log", 1, function(plant) return plant.def.Plant.Kind == T.g_emPlantKind.HighPlant end)

local did, saves = {}, 0
for second = 1, 3 * colony.Day do
  game.run(1)
  local job = colony.job(hound())
  if not did[job] and job ~= "none" and saves < 2 and second > 200 then
    saves = saves + 1
    game.load(game.save("hound" .. saves))
    assert(colony.job(hound()) == job, "loading has ended " .. job)
  end
  did[job] = true
end
for _, job in ipairs{"JobEatItem2", "JobDrinkWater", "JobLsSleep", "JobLsFun", "JobLsFollow", "JobLsMine", "JobLsCutoff",
                     "JobLsTrain", "JobGoShit"} do
  assert(did[job], "the hound never did " .. job)
end
local left = things():FindThingByID(rockId)
assert(not (left and left.IsValid), "the rock is still there")
assert(hound():GetProperty("LingShouNeiDan") > 1, "training on meat has done nothing")

local raider = things():AddNpc("Human", hound().Key, colony.map(), T.g_emFightCamp.Enemy)
raider.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobIdle", nil, {60, "", ""}))
colony.await(20, function() return not hound().FightBody.IsFighting and "the hound lets a raider be" end, 1)
local raiderId = raider.ID
game.load(game.save("fighting"))
raider = things():FindThingByID(raiderId)
local body = hound().FightBody
assert(body.IsFighting and body.Target == raider and body.Camp == hound().Camp and body.NormalAttack, "loading ends the fight")
colony.await(60, function() return raider.HealthState == 0 and not raider.IsDeath and "the raider still stands" end, 2)
game.noErrors()
