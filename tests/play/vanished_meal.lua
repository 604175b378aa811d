-- A meal that vanishes while somebody walks to it comes into no hand, and nobody eats it.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
local map, things = T.World.Instance.map, T.ThingMgr.Instance
for _, item in pairs(things:GetThingList(T.g_emThingType.Item)) do things:RemoveThing(item) end
local people = map.Things:GetPlayerActiveNpcs()
local hungry, Food = people[0], T.g_emNeedType.Food
for _, npc in pairs(people) do npc.Needs:AddNeedValue(Food, npc == hungry and -90 or 100) end
local meal = map:DropItems("Item_HomeFood", nil, 1, map:GetWalkableAround(hungry.Key, 8, true, 5))[0]

local function eats() return hungry.JobEngine.CurJob and hungry.JobEngine.CurJob.jobdef.Name == "JobEatFood" end
local function isNear() return T.GridMgr.Inst:Distance(hungry.Key, meal.Key) < 3 end
local Step = 1 / 15
for _ = 1, 1000 do
  if eats() and isNear() then break end
  game.run(Step)
end
assert(eats() and not hungry.ItemInHand, "nobody is on the way to the meal")
things:RemoveThing(meal)
for _ = 1, 1000 do
  if not eats() then break end
  game.run(Step)
  assert(not hungry.ItemInHand, "something that is gone lies in the hand")
end
assert(not eats(), "the meal is gone, and the job goes on")
game.noErrors()
