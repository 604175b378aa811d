-- What a mod does to a map that the player draws, and saves unseen: the map as it was before the day comes back the way
-- saves do.
local editor, player, saves, steps = require "map_editing", require "player", require "saves", require "steps"
local T = CS.Tolvaran
editor.new()
editor.put("角色生成", "人型角色", -3, 0, "")
editor.save("Mine")
local folder = T.RPGMapMgr.MapDirPath .. "/Settings/RPG/Maps/"
local drawn = saves.read(folder .. "Mine/map.txt")
T.ThingMgr.Instance:RemoveThing(T.ThingMgr.Instance.NpcList[0])
editor.system("地图存储")
player.press(player.captioned("Mine", steps.window("Wnd_RPGSave").contentPane))
for _ = 1, 2 do
  steps.confirm()
  game.frames(20)
end
assert(saves.read(folder .. "Mine/map.txt") ~= drawn)

local function takeBack(name)
  T.GameWatch.Instance:Back2Menu(false, false)
  player.press(steps.menu().m_n8)
  player.press(steps.window("Wnd_NewSave").contentPane.m_Clear)
  local repair = steps.window("Wnd_FixSave").contentPane
  player.press(player.captioned("BeforeMods", repair.m_n2))
  steps.look("kept-map")
  player.press(player.captioned(name, repair.m_n58))
  steps.look("map-returns")
  steps.confirm()
  game.frames(20)
  editor.close("Wnd_NewSave")
  player.press(editor.page().m_n115)
end
local today = io.popen(("ls '%s/saves/BeforeMods'"):format(game.folder)):read("l")
takeBack(today .. "/Mine")
player.press(player.captioned("Mine2", steps.window("Wnd_RPGSave").contentPane))
editor.await("Mine2")
assert(saves.read(folder .. "Mine2/map.txt") == drawn, "another map comes back")
assert(T.ThingMgr.Instance.NpcList.Count == 1, "who stood on the map is gone")

-- Another one comes from an adventure that he has deleted, or from a friend's folder. It is called like a map of the
-- game's, whose place it doesn't take, and was kept at noon.
local gone = ("%s/saves/BeforeMods/%s/Mods/Gone/Settings/RPG/Maps/"):format(game.folder, today)
assert(os.execute(("mkdir -p '%s' && cp -r '%sMine' '%sFortGate~2'"):format(gone, folder, gone)))
takeBack(today .. "/FortGate~2")
assert(player.captioned("FortGate2", steps.window("Wnd_RPGSave").contentPane), "it is on no list")
