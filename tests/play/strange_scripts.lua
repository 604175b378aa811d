-- A save, a map or a person may have scripts in any of their texts. They run as long as their mod is on.
local mods = require "mods"
local T = CS.Tolvaran
mods.make("Singers", {["Scripts/it.lua"] = [==[
  local Singers = GameMain:NewMod("Singers")
  function SING(times, tune) sung = tune .. times end
  function Singers:Teach(npc, tune)
    local skills, Element = CS.Tolvaran.FightMgr.Instance.SkillTemplate, CS.Tolvaran.g_emElementKind
    for times, name in ipairs{"Song", "NormalAttack"} do
      local song = skills:RandomNewDef(1, CS.Tolvaran.g_emFightSkillKind.Damage, Element.Huo, name)
      song.Desc = "[lua=SING(" .. times .. ", '" .. tune .. "')]"
    end
    local echo = [[SING(4, "far")]]
    skills:RandomNewDef(1, CS.Tolvaran.g_emFightSkillKind.Damage, Element.Huo, "Echo").Desc =
      "[lua=GMod.RPG:Tell('" .. echo .. "')][lua=" .. echo .. "]"
    npc:AddSaveBtnData("Sing", "", "SING(3, 'loud')", "", "")
  end
]==]})
mods.use("Singers")

local function singer() return T.World.Instance.map.Things:GetPlayerActiveNpcs()[0] end
local function sung(name)
  game.lua("sung = nil")
  T.FightDefine.GetSkillDesc(name, singer())
  return game.lua("return sung")
end

game.new{seed = "valley", size = 96, quiet = true}
game.lua("GameMain:GetMod('Singers'):Teach(CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0], 'low')")
assert(sung("Song") == "low1" and sung("NormalAttack") == "low2")
local save = game.save("singing")
game.load(save)
assert(sung("Song") == "low1", "a mod no longer runs what it has put together")
assert(not sung("NormalAttack"), "what was made up takes the place of the game's own")

mods.use()
game.load(save)
game.lua("function SING() sung = 'alone' end")
assert(not sung("Song"), "a script runs without its mod")
assert(not sung("Echo"), "a script runs without its mod, as another text has named it")

-- Nor does one that waits.
game.lua([[GameMain:GetMod("_TimeScript"):AddWaitScript(2, "SING(" .. 5 .. ", 'late')")]])
game.load(game.save("waiting"))
game.lua("function SING() sung = 'late' end")
game.run(4)
assert(not game.lua("return sung"), "a script that waits in a save runs without its mod")

-- But the player may have scripts beside his mods.
os.execute(("mkdir -p '%s/Scripts'"):format(game.folder))
io.open(game.folder .. "/Scripts/mine.lua", "w"):write([[
  function PLAN(what) GameMain:GetMod("_TimeScript"):AddWaitScript(2, what .. " = 'mine'") end]]):close()
game.load(save)
game.lua("PLAN('sung')")
game.load(game.save("mine"))
game.run(4)
assert(game.lua("return sung") == "mine", "what the player's own script has put together to wait is lost")
