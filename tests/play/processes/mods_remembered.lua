-- The choices of mods_chosen.lua hold in the next run, and scripts can ask for them.
local function placeOf(name) return CS.Tolvaran.ModsMgr.Instance:FindMod(name, "", false).Sort end
assert(placeOf("Oil") < placeOf("Lantern, red"), "the order is forgotten")
game.new{seed = "valley", size = 96}
game.lua([[
  assert(world:GetModState("Wick") == 0 and world:GetModState("Lantern, red") == 1 and world:GetModState("None") == -1)
  assert(world:GetModVersionStr("Wick") == "0.3" and world:GetModVersionStr("None") == "0")
]])
