-- Rules that the player chose for the game: they add people, wake events and change the land.
local T = CS.Tolvaran
local Beasts = 11321
game.new{seed = "valley", size = 96, quiet = true}
local events = T.GameEventMgr.Instance
assert(not events:FirstCheck(events:GetEventData(Beasts)), "beasts come uncalled")

game.new{seed = "valley", size = 96, quiet = true, rules = function(pack)
  for _, rule in ipairs{"Fate_Sleeper", "Land_Beasts", "Env_Warm"} do pack.Constraints:Add(rule) end
end}
events = T.GameEventMgr.Instance
assert(events:FirstCheck(events:GetEventData(Beasts)), "no beasts come")
assert(T.World.Instance.map.Biomedef.Name == "SouthBiome")

game.run(5)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local sleeper = people[people.Count - 1]
assert(people.Count == 4 and not sleeper.CanDoAction, "nobody sleeps")
sleeper:RemoveModifier("BornComa")
game.run(5)
assert(sleeper.CanDoAction, "the sleeper doesn't wake")

-- Whatever makes the game hard enough lets its achievements be earned.
game.new{seed = "valley", size = 96, quiet = true, mode = "HardCore", rules = function(pack)
  pack.Constraints:Add("Npc_Poor")
end}
local difficulty, rules = T.DifficultyMgr.Instance, T.DifficultyMgr.IConstraints
assert(rules:GetDef("Npc_Poor").Point == 20 and rules:GetDef("Npc_Por") == nil)
local demand = T.DifficultyMgr.IAchievement:GetDef("Immortal_LongDie").Condition[0]
assert(demand:GetACType() == T.DifficultyMgr.ACType.LongDie, "scripts can't tell what it demands")
difficulty:LongDie()
assert(difficulty.alreadyUnlock:Contains("Immortal_LongDie"), "the dragon's death counts for nothing")
