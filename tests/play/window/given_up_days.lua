-- Who has left in days that the player has given up isn't in the book of those who are gone, and is there again once he
-- returns to them.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local main = game.save("main")
local leaves = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local id = leaves.ID
T.NpcBiographyMgr.Instance:AddNpcBiography(leaves, 2)
T.ThingMgr.Instance:RemoveThing(leaves)
game.run(1)
steps.autosave()
local automatic = T.GameWatch.Instance.LoadFile
assert(automatic ~= main, "no automatic save")
for _, case in ipairs{{main, false}, {main, false}, {automatic, true}} do
  game.load(case[1])
  game.run(1)
  game.key{down = "LeftControl"}
  game.key("S")
  game.frames(2)
  game.key{up = "LeftControl"}
  player.waitUntil("the save", function() return not T.GameWatch.Instance.Saving end)
  game.frames(10)
  assert(T.NpcBiographyMgr.DoLoad(main):ContainsKey(id) == case[2], "the book of the dead is wrong")
end
