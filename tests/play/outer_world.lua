-- Somebody explores a place of the outer world and comes back; what is known of places outlives a save.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local places = T.PlacesMgr.Instance
game.run(5)
assert(not places:IsLocked("Place_BigBamboo"), "the first place is not known")
assert(places:IsLocked("Place_CentralPlains"))
assert(places:UnLockPlace("Place_CentralPlains", 0, false))
assert(not places:UnLockPlace("Place_CentralPlains", 0, false), "found twice")

local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
npc.Practice:Up2Disciple("Gong_1_Shui", 0)
npc:AddCommand("GoMapExplore", {"Place_BigBamboo", false, 1})
local function wait(what, test)
  for _ = 1, 60 do
    if test() then return end
    game.run(20)
  end
  error(npc.Name .. " never " .. what)
end
wait("set out", function() return places:IsInExplore(npc.ID) end)
assert(npc.IsHide)
for i = 0, places.MapExplors.Count - 1 do places.MapExplors[i].NeedTime = 30 end
wait("came back", function() return not places:IsInExplore(npc.ID) end)
assert(not npc.IsHide, "home, but out of sight")
assert(places:GetPlaceData("Place_BigBamboo").ArrivedCount > 0)

game.save("outer")
game.load("outer")
assert(not T.PlacesMgr.Instance:IsLocked("Place_CentralPlains"), "forgotten")
