-- Whatever a script does to the camera and the parts of the screen, the next picture is drawn.
game.new{seed = "valley", size = 96, quiet = true}
game.frames(5)
local picture = os.tmpname()
for _, script in ipairs{
  "T.Engine.Camera.main().size = 0",
  "T.Engine.Camera.main().size = 0 / 0",
  "T.Engine.Camera.main().size = 1e30",
  "T.Engine.Camera.main().size = 10",
  [[local holder = T.UI.Components.create("WindowFrame")
    T.UI.Root.instance():addChild(holder)
    assert(not pcall(holder.addChild, holder, T.UI.Root.instance()) and not pcall(holder.addChild, holder, holder))]],
} do
  game.lua("local T = CS.Tolvaran " .. script)
  game.frames(2)
  game.shot(picture)
end
os.remove(picture)
