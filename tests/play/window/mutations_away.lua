-- Cards go on counting on a far map and pay at home.
local trips = require "trips"
local mutations = require "mutations"
local T = CS.Tolvaran
local cards = mutations.cards
local id = trips.sect(1)[1]

local function stones()
  local count = 0
  for _, item in ipairs(trips.items("Item_LingStone")) do count = count + item.Count end
  return count
end
local function meals() return cards()[0].Stats:GetStats(id, "", T.g_emMutationNpcStatsGetMode.One_Total) end

mutations.skipDays(3)
mutations.unstable("Shallow", "Eat", "Purse")
mutations.unstable("Middle", "Kills", "Stones")
mutations.mgr():AddDebugCard("Middle", "YinYang", "", "Mutation_Effect_Light")
mutations.feed(trips.again(id), "Item_Pear")
local atHome, speed = stones(), trips.again(id):GetProperty("MoveSpeed")

local traveller = trips.go("Place_BigBamboo", {id})
assert(traveller:GetProperty("MoveSpeed") == speed, "the blessing doesn't travel along, or counts twice")
assert(cards()[0].ExpireDay == 10 and meals() == 1, "the cards stayed at home")
local there = stones()
for _ = 1, 5 do mutations.feed(traveller, "Item_Pear") end
assert(stones() == there, "paid in the wilderness")

-- A foe who is only knocked down counts too.
local foe = T.NpcRandomMechine.RandomNpc("Human")
T.NpcMgr.Instance:AddNpc(foe, traveller.Key, T.World.Instance.map, T.g_emFightCamp.Enemy)
foe:FightWith(traveller)
trips.await("the foe attacks", function() return foe.FightBody.IsFighting end)
foe.FightBody:SetLastHit(traveller)
foe:AddHealthState(T.g_emNpcHealthState.Downed)
trips.leave()

assert(stones() == atHome + 10 and cards()[0].UsedTimes == 1, "not paid once at home")
assert(meals() == 2 and cards()[1]:GetProgress().globalProgress.value == 1, "the progress stayed behind")
game.load(game.save("home"))
game.run(1)
assert(stones() == atHome + 10, "paid again after loading")
mutations.clear()
assert(trips.again(id):GetProperty("MoveSpeed") < speed, "the traveller keeps the blessing of a card that is gone")
game.noErrors()
