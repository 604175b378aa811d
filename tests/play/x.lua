local colony = dofile("tests/play/support/colony.lua")
local T = CS.Tolvaran
colony.start{seed = "river", size = 96}
local things = T.ThingMgr.Instance
for _, p in ipairs(colony.people()) do p.JobEngine:ClearBehaviour(true) end
local fox = things:AddLingChong("LsDog", colony.site(1, 1), colony.map(), T.g_emFightCamp.Player)
game.run(3)
local r = things:AddNpc("Human", colony.site(7,7), colony.map(), T.g_emFightCamp.Enemy)
r.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobIdle", nil, {60, "", ""}))
for i=1,14 do game.run(2) local j=fox.JobEngine.CurJob print(j and j:GetDesc(), fox.Key, r.Key, fox:GetSpeed(), fox.FightBody:GetWeapon(), fox.FightBody.NormalAttack, fox.FightBody.FabaoID, r.PropertyMgr.BodyData.m_DamageID.Count, r.HealthState, colony.job(r)) end
