-- The editor of maps has no saves; if a frame computes there for far too long, the map is kept all the same.
local editor, mods = require "map_editing", require "mods"
local T = CS.Tolvaran
editor.new()
local function drafts()
  return io.popen(("ls '%s/Settings/RPG/Maps' 2>/dev/null"):format(T.RPGMapMgr.MapDirPath)):read("a")
end
assert(drafts() == "", drafts())
mods.hang("GameMain:NewMod('Hasty').OnRender", function() game.frames(10) end)
assert(drafts() ~= "", "the edited map is lost")
