-- A script may lead back to the menu at any moment, also while the map of a journey is being set up.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(1)
local home = game.save("home")
for later = 0, 4, 2 do
  game.attend()
  T.FightMapMgr.Instance:Change2FightMap({trips.again(ids[1])}, "Place_SouthMount")
  player.waitUntil("the map", function() return T.GameMain.Instance and T.GameMain.Instance.FightMap end, 2000)
  game.frames(later)
  assert(not T.GameMain.Instance.Running)
  T.GameWatch.Instance:Back2Menu(false, false)
  player.waitUntil("the menu", function() return not T.GameWatch.InGame and steps.shown("Wnd_MainMenu") end, 2000)
  game.frames(10)
  assert(game.errors() == "", game.errors())
  game.attend(false)
  game.load(home)
end
