-- The great beast sleeps on in a loaded game, wakes when a box goes, and doesn't starve then.
local T = CS.Tolvaran
local function find(kind, fits)
  for _, thing in pairs(T.ThingMgr.Instance:GetThingList(kind)) do
    if fits(thing) then return thing end
  end
end
local function sleeper() return find(T.g_emThingType.Npc, function(npc) return npc.JobEngine:IsInJob("JobYSSleep") end) end

game.new{seed = "valley", size = 96}
game.run(5)
game.load(game.save("lair"))
game.run(5)
local beast = assert(sleeper(), "loading wakes the beast")
local lair = T.AreaMgr.Instance:FindAreaByID(beast.GuardAreaId)
T.ThingMgr.Instance:RemoveThing(find(T.g_emThingType.Plant, function(plant)
  return plant.def.Name:find("^Box_") and lair:GridInArea(plant.Key)
end))
game.run(5)
assert(not sleeper(), "it sleeps through the theft")
local food = beast.Needs:GetNeedValue(T.g_emNeedType.Food)
game.run(60)
assert(beast.Needs:GetNeedValue(T.g_emNeedType.Food) >= food, "it starves in its lair")
