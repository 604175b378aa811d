-- A sandbox is loaded as a sandbox and an ordinary game as an ordinary one, whichever was played before.
local T = CS.Tolvaran
local saved = {}
for _, mode in ipairs{"Build", "Normal"} do
  game.new{seed = "valley", size = 96, mode = mode, quiet = true}
  saved[mode] = game.save(mode)
end
for _, mode in ipairs{"Build", "Normal"} do
  game.load(saved[mode])
  local main, sandbox = T.GameMain.Instance, mode == "Build"
  assert(main.NoFog == sandbox and main.QuickBuild == sandbox, mode .. " is loaded with the other's switches")
end
