-- Who is gone in days that the player has given up stays in the book of the dead for a while, and is there again once he
-- returns to them.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local main = game.save("main")
local ascends = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local id = ascends.ID
T.NpcBiographyMgr.Instance:AddNpcBiography(ascends, 1)
ascends:ChangeToCorpse(true)
steps.autosave()
local automatic = T.GameWatch.Instance.LoadFile
assert(automatic ~= main, "no automatic save")
for _, save in ipairs{main, automatic} do  -- by another machine, whose clock is ahead
  local head = T.GameUlt.GetSaveHead(game.file(save))
  head.SaveTicks = head.SaveTicks + 8 * 3600 * 10000000
  assert(T.Wnd_FixSave.RewriteHead(game.file(save), head))
end
for _, case in ipairs{{main, true}, {main, false}, {automatic, true}} do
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
