-- The editor of maps has no saves; if a frame computes there for far too long, the map is kept all the same.
local editor = require "map_editing"
local T = CS.Tolvaran
editor.new()
local function drafts()
  return io.popen(("ls '%s/Settings/RPG/Maps' 2>/dev/null"):format(T.RPGMapMgr.MapDirPath)):read("a")
end
assert(drafts() == "", drafts())
game.errors()
game.longestFrame(2)
game.lua "GameMain:NewMod('Hasty').OnRender = function() while true do end end"  -- ended after ten seconds
game.frames(10)
game.longestFrame(60)
assert(game.errors():find("frame: the game has failed", 1, true), "the frame went on to its end")
assert(drafts() ~= "", "the edited map is lost")
