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
make("Later", [[  -- each text is another one
  GameMain:GetMod("_TimeScript"):AddWait(0, ("texts = {('x'):rep(300000) .. %d, texts}"):format(beatsLater * 10 + i))]])
mods.use("Hoard", "Sound", "Later")
game.bytesOfMod(100 << 20)

game.new{seed = "valley", size = 96, quiet = true}
local function beats(mod) return game.lua("return beats" .. mod) end
game.run(10)
assert(game.errors():find "Hoard/Scripts/it.lua:%d+: the scripts keep more", "nobody tells which mod keeps too much")
local function length(list)
  return game.lua(("local all, count = %s, 0 while all do all, count = all[2], count + 1 end return count"):format(list))
end
local before, sound = beats "Hoard", beats "Sound"
game.run(20)  -- 300 steps, each for three megabytes
assert(length "kept" < 500 and length "texts" < 500, "they keep more and more")
assert(beats "Sound" >= sound + 299, "another mod rests, too")
local save = game.save("meanwhile")
game.errors()

game.lua "kept = nil collectgarbage()"
game.run(5)
assert(beats "Hoard" > before, "the mod still rests, and holds nothing")
game.noErrors()
game.load(save)
game.run(1)
assert(beats "Hoard" > 0)
game.bytesOfMod(2 << 30)
