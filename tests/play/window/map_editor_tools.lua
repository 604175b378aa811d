-- What is rarely used in the editor of adventure maps: several things at once, points, taking back, mending and deleting.
local adventures, editor, player = require "adventures", require "map_editing", require "player"
local saves, steps, trips = require "saves", require "steps", require "trips"
local T = CS.Tolvaran
local cellAt, close, tool, mgr = editor.cell, editor.close, editor.tool, adventures.mgr

-- A map with a landscape of its own
local screen = editor.new("518")

-- Two people share a group; what isn't ticked stays.
editor.put("角色生成", "人型角色", 6, 4, "")
editor.put("角色生成", "人型角色", 6, -3, "")
local one, other = T.ThingMgr.Instance.NpcList[0], T.ThingMgr.Instance.NpcList[1]
local name = other:GetName()
editor.button(one, "设置")
editor.aside("Wnd_RPGPPWindow")
game.key{down = "LeftShift"}
player.clickCell(other.Key)
game.key{up = "LeftShift"}
game.frames(10)
steps.look("several")
assert(T.UILogicMgr.Instance.BasicMode.SelectThings.Count == 2)
local group = editor.property("group")
player.write(group.m_n144, "pair")
if not group.m_n154.selected then player.press(group.m_n154) end
player.press(steps.window("Wnd_RPGPPWindow").contentPane.m_n141)
for _, npc in ipairs{one, other} do
  assert(mgr():GetInteractiveObjectForThingID(npc.ID).rIdentity.group == "pair")
end
assert(other:GetName() == name, "the other has lost his name")

-- A face is taken back.
editor.button(one, "编辑形象")
local looks, hair = steps.window("Wnd_RolepaintSet").contentPane, one.HairID
steps.choose(looks.m_Hair, hair % 6)
assert(one.HairID ~= hair)
player.press(looks.m_n309)
assert(one.HairID == hair)

-- A point gets a name, and goes with its marker.
editor.put("地图编辑", "坐标点", 5, 1)
local born = mgr().RPGInfo.BornPoint[0]
local marker
for _, thing in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building)) do
  if thing.Key == born.key then marker = thing end
end
editor.button(marker, "设置")
steps.look("point")
player.write(editor.property("nick").m_n144, "gate")
player.press(steps.window("Wnd_RPGPPWindow").contentPane.m_n141)
assert(mgr().RPGInfo.BornPoint[0].rIndentity.nick == "gate")
editor.button(marker, "删除")
game.frames(5)
assert(mgr().RPGInfo.BornPoint.Count == 0)

-- Routes: a point is moved, one deleted, then the route.
local routes = editor.addRoute()
for x = 0, 2 do player.clickCell(cellAt(2 * x, 4)) game.frames(3) end
local function keys() return mgr().RPGInfo.PointPaths[0].keys end
player.press(routes.m_n14:getChildAt(1).m_n115)
player.clickCell(cellAt(2, 6))
game.frames(3)
assert(keys().Count == 3 and keys()[1] == cellAt(2, 6), "the point hasn't moved")
player.press(routes.m_n14:getChildAt(0).m_n113)
assert(keys().Count == 2)
steps.look("mended")
player.press(routes.m_n19)
player.press(routes.m_n13:getChildAt(0).m_n113)
assert(mgr().RPGInfo.PointPaths.Count == 0)
close("Wnd_RPGPathSet")

-- Traps are erased cell by cell, and deleted.
local traps, trap = editor.addTrap(cellAt(2, 0), cellAt(4, 2))
local cells = trap.m_lisGrids.Count
player.press(traps.m_n4)
T.UILogicMgr.Instance:ToDefaultMode()
player.clickCell(one.Key)
game.frames(3)
assert(steps.window("Wnd_RPGPPWindow").m_curthing == one, "a click doesn't lead from the trap to a person")
close("Wnd_RPGPPWindow")
player.press(traps.m_n3)
player.dragCells(cellAt(2, 0), cellAt(4, 0))
player.confirmOnMap()
steps.look("erased")
assert(cells == 9 and trap.m_lisGrids.Count == 6, trap.m_lisGrids.Count)
player.press(traps.m_n1:getChildAt(0).m_n113)
if steps.shown("Wnd_Message") then steps.confirm() end
assert(mgr().RPGInfo.Areas.Count == 0)
close("Wnd_TrapSet")

-- The map's own settings
player.press(screen.m_n143)
local settings = steps.window("Wnd_RPGSetting").contentPane
player.press(settings.m_n154)
player.write(settings.m_n148, "30")
steps.look("settings")
player.press(settings.m_n145)
assert(mgr().RPGInfo.SettingInfo.NoFly == 1 and mgr().RPGInfo.SettingInfo.FogRecoveryTime == 30)

-- A dialogue of the game is opened by name, acted out by strangers, and refused under a faulty name.
tool("对话编辑")
local window = steps.window("Wnd_DlgMaker")
local dialogue = window.contentPane
window:LoadByName("Palace_Ferryman")
game.frames(5)
player.press(dialogue.m_n10)
dialogue.m_n14.m_n14.value = 50
game.frames(3)
steps.look("ferryman")
player.press(dialogue.m_n11)
player.waitUntil("the trial", function() return steps.shown("Wnd_Dlg") end)
game.frames(60)
steps.look("acted")
steps.shown("Wnd_Dlg"):Hide()
local function people() return #trips.npcs(function(npc) return npc.RaceDefName == "Human" end) end
assert(people() == 4)
player.press(dialogue.m_n23)
assert(people() == 2, "the strangers stay")
player.press(dialogue.m_n24)
steps.confirm()
player.press(dialogue.m_n19)
steps.answer("../outside")
steps.look("refused")
steps.confirm()
player.press(dialogue.m_n19)
steps.answer("Night talk")
steps.told("保存成功")
-- Of a file with many, the editor changes the one that it shows, and there the game finds it.
local talks = T.RPGMapMgr.MapDirPath .. "/Settings/RPG/Dialogues/"
local shipped = T.ModsMgr.Instance:GetFileExist("Settings/RPG/Dialogues/sunken_palace.xml")
assert(os.execute(("cp '%s' '%s/palace.xml'"):format(shipped, talks)))
local function count() return select(2, saves.read(talks .. "palace.xml"):gsub("<Def ", "")) end
local before = count()
window:Open(talks .. "palace.xml")
player.press(dialogue.m_n19)
steps.confirm()
steps.confirm()
steps.told("保存成功")
assert(before > 1 and count() == before, "the others are gone")
assert(not io.open(talks .. "Palace_Ferryman.xml"), "there are two of it")
-- What a friend has written sets nothing of the player's when it is tried.
saves.write(talks .. "gift.xml", [[<DlgDefs><List><Def Name="Gift"><Nodes>
  <li Type="Begin" Name="_start_"><Links><li>a</li></Links></li>
  <li Type="Speech" Name="a"><Text>x</Text><Npc>[TARGET]</Npc>
    <ExecuteScript>CS.Tolvaran.GlobleDataMgr.Instance:SetInt("AutoSave", 3)</ExecuteScript></li></Nodes></Def></List></DlgDefs>]])
window:Open(talks .. "gift.xml")
player.press(dialogue.m_n11)
player.waitUntil("the gift", function() return steps.shown("Wnd_Dlg") end)
game.frames(60)
steps.shown("Wnd_Dlg"):Hide()
assert(T.GlobleDataMgr.Instance:GetInt("AutoSave", 1) == 1, "a friend's dialogue has changed the settings")
player.press(dialogue.m_n23)
-- What needs the game to run ends in a trial, too.
window:LoadByName("Palace_Spring")
player.press(dialogue.m_n11)
local talk, State = steps.window("Wnd_Dlg"), T.Wnd_Dlg.emDlgState
player.waitUntil("the choice", function()
  if talk.state == State.Option then return true end
  player.click(game.width / 2, game.height / 3)
end)
player.press(talk.contentPane.m_options:getChildAt(0))
assert(talk.state == State.FunctionRuning)
player.waitUntil("the end of the rest", function() return talk.state ~= State.FunctionRuning end)
steps.look("rested")
talk:Hide()
close("Wnd_DlgMaker")

-- A map is saved, and deleted.
editor.save("Second")
local notes = T.RPGMapMgr.Instance.EditFolder .. "/notes"
assert(io.open(notes, "w")):close()
editor.system("地图存储")
local maps = steps.window("Wnd_RPGSave").contentPane
local row = player.captioned("Second", maps)
while not row.m_n113 do row = row.parent end
player.press(row.m_n113)
steps.look("delete")
steps.confirm()
game.frames(20)
assert(not player.captioned("Second", maps), "it is still there")
assert(io.open(notes), "the player's notes are gone")
