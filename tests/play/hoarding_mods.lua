-- A mod that keeps a little more in each step, be it in the game's own objects, rests before all memory is gone. The
-- game goes on, saves and loads, and so do the other mods. Whoever lets go of what he has made may make more.
local mods = require "mods"
local function make(mod, act)
  mods.make(mod, {["Scripts/it.lua"] = ([[
    local mod, other = GameMain:NewMod("%s"), GameMain:NewMod("%s beside")
    beats%s = 0
    function other:OnStep() beats%s = beats%s + 1 end
    function mod:OnSave() return "kept" end
    function mod:OnStep()
      for i = 1, 10 do
        local node = CS.Tolvaran.UI.TreeNode(false, "")
        node.data = ("x"):rep(300000) .. i
        %s
      end
    end ]]):format(mod, mod, mod, mod, mod, act)})
end
make("Hoard", "kept = {node, kept}")
make("Sound", "last = node")
mods.use("Hoard", "Sound")
game.bytesOfMod(100 << 20)

game.new{seed = "valley", size = 96, quiet = true}
local function beats(mod) return game.lua("return beats" .. mod) end
game.run(10)
assert(game.errors():find "Hoard/Scripts/it.lua:%d+: the scripts keep more", "nobody tells which mod keeps too much")
local before = beats "Hoard"
game.run(10)
assert(beats "Hoard" == before, "the mod doesn't rest")
assert(beats "Sound" > 2 * before, "another mod rests, too")
local save = game.save("meanwhile")
assert(game.errors():find "OnSave of Hoard")

game.lua "kept = nil collectgarbage()"
game.run(5)
assert(beats "Hoard" > before, "the mod still rests, and holds nothing")
game.noErrors()
game.load(save)
game.run(1)
assert(beats "Hoard" > 0)
game.bytesOfMod(2 << 30)
