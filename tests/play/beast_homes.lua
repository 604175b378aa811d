-- Of several spirit beasts with a home each, the one comes that was called.
local colony = require "colony"
colony.start{seed = "river", size = 96, quiet = true}
local T = CS.Tolvaran
local beasts, things = T.LingShouMgr.Instance, T.ThingMgr.Instance
local hound = things:AddLingChong("LsDog", colony.site(1, 1), colony.map(), T.g_emFightCamp.Player)
for _ = 1, 2 do
  colony.built("LsDogHouse", "Item_Wood", colony.cells(colony.site(4, 4), 4, 4)[6])
end
local fox = things:AddNpc("LsFox", colony.site(1, 1), colony.map(), T.g_emFightCamp.Player)
beasts:BuildTreeToNpc(fox, true, fox.Race.LsTreeName)
game.run(2)
assert(not fox.AtG, "two spirit beasts walk about")
for _, called in ipairs{fox, hound, fox} do
  beasts:ActiveLcBuild(things:FindThingByID(beasts.waitSwitchNpc[0].BdId))
  assert(beasts.waitBornNpc.NpcId == called.ID, "another beast comes than the one that was called")
  beasts:RebornFromStone(beasts.waitBornNpc)
  assert(called.AtG)
end

-- A pair comes back by itself, whichever of the two has run out of ling.
for _, other in ipairs{hound, fox} do things:RemoveThing(other) end
local elder = things:AddNpc("LsVorrelXian", colony.site(1, 1), colony.map(), T.g_emFightCamp.None)
elder.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobCallOfVorrel"))
colony.await(60, function() return not elder.LsInfo and "no pair" end)
for _, tired in ipairs{elder, elder.LsInfo.OtherVorrel} do
  tired:AddLing(-tired.LingV - 1)
  assert(not elder.AtG and beasts.waitBornNpc, "nobody calls the pair")
  beasts:RebornFromStone(beasts.waitBornNpc)
  assert(elder.AtG and elder.LsInfo.OtherVorrel.AtG)
end
