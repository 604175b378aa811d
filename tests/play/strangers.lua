-- After a load, new people get names that nobody had before.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
local known = {}
local function meet(npc)
  assert(not known[npc:GetName()], "there are two of the name " .. npc:GetName())
  known[npc:GetName()] = true
end
for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do meet(npc) end
for round = 1, 2 do
  game.load(game.save("round " .. round))
  for _ = 1, 3 do meet(T.NpcRandomMechine.RandomNpc("Human")) end
end
