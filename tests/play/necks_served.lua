-- Necks that no sitting breaks: one ends on a journey, one by a mortal's work.
local cultivators = require "cultivators"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
game.run(1)
T.SchoolMgr.Instance:CreateSchool()

local novice = T.World.Instance.map.Things:GetPlayerActiveNpcs()[2]
local traveller, places = cultivators.disciple(0, "Gong_1_Shui"), T.PlacesMgr.Instance
cultivators.reach(traveller, "Explore")
assert(traveller.Practice.StoryBroken >= 100)
traveller.Practice.StoryBroken = 5
local worker = cultivators.disciple(1, "Gong_1_Shui")
places:AddNpcMapExplore(traveller, "Place_SouthMount", true)
cultivators.runUntil("the journey to help", 30, function() return not traveller.Practice.TouchNeck end)

cultivators.reach(worker, "Work")
worker.Practice:BeginBroken(false)
assert(worker.Rank == T.g_emNpcRank.Worker)
worker.Practice.UnderstandV = 499
cultivators.runUntil("the work to help", 900, function() return not worker.Practice.TouchNeck end, 5)
assert(worker.Rank == T.g_emNpcRank.Disciple, "he stays a mortal")

-- Whoever is about to become a disciple already takes one of the sect's places, also after loading.
local function waiting() return T.SchoolMgr.Instance:GetSchoolData(T.g_emSchoolData.WaitReceive) end
novice.Practice:PreApprentice("Gong_9_Mu", nil)
game.run(2)
assert(waiting() == 1)
game.load(game.save("waiting"))
assert(waiting() == 1)
cultivators.runUntil("the new disciple", 40, function() return waiting() == 0 end)
