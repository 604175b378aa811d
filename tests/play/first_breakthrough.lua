-- From a foundation to the second stage: a gong is felt, practised up to its neck, and the neck is broken.
local cultivators = require "cultivators"
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local practice, runUntil = npc.Practice, cultivators.runUntil

game.run(10)
practice:AddZhuJi(1e9)
assert(practice.IsZhuJi, "no foundation")
practice:PreApprentice("Gong_1_Shui")
runUntil("a feeling for ling", 600, function() return npc.Rank == T.g_emNpcRank.Disciple end, 10)
assert(practice.Gong.Name == "Gong_1_Shui" and practice.StageIndex == 0)

-- Ling is drawn in on level ground, too, where none flows.
local ling = T.World.Instance.map.Ling
for _, key in pairs(ling:GetAllLing()) do
  ling:AddLing(key, -ling:GetLing(key))
  ling:AddLing(key, 1000)
end
npc:DynamicAddLing(0)
game.run(20)
assert(npc.DynamicLing > 0, "no ling from full ground")

runUntil("a neck", 6000, function() return practice.TouchNeck end, 10)

-- Who fails may try again.
for _ = 1, 30 do
  cultivators.begin(npc)
  assert(not game.lua("return GMod.Home:Tell('Story_First_Hem')"), "a story breaks in on the breakthrough")
  runUntil("the end of the attempt", 2500, function() return not npc.JobEngine:IsInJob("JobBrokenNeck") end, 10)
  if practice.StageIndex == 1 then return end
end
error("nobody breaks through")
