-- A sect that is older than the way south still hears the rumour of it, and its story opens the way.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local South, Rumour = "Place_SouthMount", 9000
local stories, places = T.MapStoryMgr.Instance, T.PlacesMgr.Instance
T.DifficultyMgr.Instance:OnBeginRun()
assert(not stories:HasSecret(Rumour), "told before its day")
T.SchoolScheduleMgr.Instance.sldata.Finish = {2}
T.DifficultyMgr.Instance:OnBeginRun()
assert(stories:HasSecret(Rumour) and places:IsLocked(South))

local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
stories:TriggerStorySelection("Story_SouthRoad", npc, "Place_BigBamboo")
game.run(1)
assert(not places:IsLocked(South), "the story doesn't open the way")
game.noErrors()
