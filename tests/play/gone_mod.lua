-- What a mod has left in a save ends with the mod, and the game's own scripts go on.
local mods = require "mods"
local T = CS.Tolvaran
local folder = mods.make("Clinging", {["Info.json"] = '{"Name": "Clinging", "GameVersion": 1.2, "Version": 1, "ID": "4711"}'})
mods.use("Clinging")

game.new{seed = "valley", size = 96, quiet = true}
game.lua([==[
  local text = [[
    clung = (clung or 0) + 1
    GameMain:GetMod("_TimeScript"):AddWaitScript(1, ("local text = %q "):format(text) .. text)
  ]]
  GameMain:GetMod("_TimeScript"):AddWaitScript(1, ("local text = %q "):format(text) .. text)
  CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0]:AddSaveBtnData("Cling", "", "clung = 1", "", "")
  GameMain:GetMod("_TimeScript"):AddWaitScript(9, 'GMod.Home:Heard("Story_Home_Nest", -1)')
]==])
game.run(5)
assert(game.lua("return clung") > 2)
local save = game.save("clung to")
local function clungAfterwards()
  game.load(save)
  game.lua("clung, GMod.Home.Heard = 0, function(_, story) heard = story end")
  game.run(6)
  assert(game.lua("return heard") == "Story_Home_Nest")
  return game.lua("return clung"), T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]:GetLuaBtnCount()
end
local clung, buttons = clungAfterwards()
assert(clung > 2 and buttons == 1, "a mod that is still there loses its scripts")
assert(os.execute("rm -r '" .. folder .. "'"))
T.ModsMgr.Instance:Init(true)
clung, buttons = clungAfterwards()
assert(clung == 0 and buttons == 0, "it goes on without its mod")
