-- A frame computes for far too long: here in one script, where the game notices it only after that. It is left, and the
-- game saved beside the player's own saves; that one loads without the mod, and holds everybody.
local mods = require "mods"
local T = CS.Tolvaran
mods.make("Hasty", {["Scripts/it.lua"] = "GameMain:NewMod('Hasty')", ["Info.json"] = '{"Name": "Hasty", "DisplayName": "Great haste", "GameVersion": 1}'})
mods.use("Hasty")
game.new{seed = "valley", size = 96, quiet = true}
game.run(3)
local function people()
  local names = {}
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do names[#names + 1] = npc:GetName() end
  table.sort(names)
  return table.concat(names, ", ")
end
local everybody, before = people(), T.GameWatch.Instance.LoadFile
mods.hang("GameMain:GetMod('Hasty').OnStep", function() game.run(0.1) end)
local save = T.GameWatch.Instance.LoadFile
assert(save ~= before and save:find("_saved_when_stuck$"), save)
game.run(3)

mods.use()
game.load(save)
assert(people() == everybody, people() .. " in place of " .. everybody)
game.run(3)
game.load(before)
