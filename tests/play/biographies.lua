-- Who goes back to an earlier save doesn't find those among the dead who live there.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local living, dead = people[0], people[1]
dead.PropertyMgr.BodyData:Kill()
for _, npc in ipairs{living, dead} do T.NpcBiographyMgr.Instance:AddNpcBiography(npc, 4) end
local names = {living.ID, dead.ID}
local first = game.save("first")
local function told(save, id) return T.NpcBiographyMgr.DoLoad(save):ContainsKey(id) end
assert(told(first, names[1]) and told(first, names[2]), "nobody is remembered")
game.load(first)
game.run(1)
local second = game.save("second")
assert(told(second, names[2]), "the dead are forgotten")
assert(not told(second, names[1]), "somebody who lives stands among the dead")
