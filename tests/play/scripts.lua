-- Scripts of the game: waits survive a save, events arrive, windows end with their game.
game.new{seed = "valley", size = 96}
game.lua([[
  heard = 0
  GameMain:GetMod("_Event"):RegisterEvent(CS.Tolvaran.g_emEvent.FreeStep, function() heard = heard + 1 end)
  GameMain:GetMod("_TimeScript"):AddWaitScript(1000, "GameMain:GetMod('Notes'):Write('first')")
  GameMain:GetMod("_TimeScript"):AddWaitScript(20, "GameMain:GetMod('Notes'):Write('is \"it\"')")
]])
game.lua([[
  local Note = GameMain:GetMod("SimpleWindow"):Class("Note")
  for _, hook in ipairs{"Init", "OnShown", "OnShowUpdate", "OnUpdate", "OnHide"} do Note[hook] = function() end end
  CS.Tolvaran.Wnd_Simple.CreateWindow("Note").window:Show()
]])
game.run(10)
assert(game.lua("return heard") > 100, "no events")
game.load(game.save("scripts"))
game.lua("GameMain:NewMod('Notes').Write = function(_, text) written = (written or '') .. text end")
assert(game.lua("return written") == nil)
game.run(15)
assert(game.lua("return written") == 'is "it"')
assert(game.lua("return CS.Tolvaran.TradeMgr.BASE_AUC_NAME") == "Base", "a constant text can't be read")
assert(game.lua("return CS.Tolvaran.EsotericaMgr.Instance.m_mapEsoterica[nil]") == nil)
game.noErrors()

-- One that never ends is ended with the next one that it has left to wait, and alone.
game.lua([[
  local later = GameMain:GetMod("_TimeScript")
  hog = "hogs = (hogs or 0) + 1 GameMain:GetMod('_TimeScript'):AddWait(0, hog) while true do end"
  later:AddWait(1, hog)
  later:AddWait(1, "besides = true")
]])
game.run(3)
assert(game.lua("return hogs == 1 and besides"), "a waiting script that never ends comes back")

-- Texts that wait can't fill the save up: nobody else's would be kept any more.
local fits, told = pcall(game.lua, [[
  for i = 1, 1100 do GameMain:GetMod("_TimeScript"):AddWaitScript(1e6, "--" .. ("x"):rep(9900)) end
]])
assert(not fits and told:find("too many scripts wait at once", 1, true), told)
