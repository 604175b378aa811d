-- A player makes an adventure: paints a map, places a person with a face, a route and a new dialogue, and a trap;
-- saves it, tries it out, and his disciples play it from the sect.
local adventures, editor, player = require "adventures", require "map_editing", require "player"
local steps, trips = require "steps", require "trips"
local T = CS.Tolvaran
local cellAt, close, tool = editor.cell, editor.close, editor.tool
local mgr = adventures.mgr

editor.new()
editor.put("地图编辑", "坐标点", 0, -4)
editor.put("地图编辑", "建筑", 4, -4, "Bonfire")
editor.put("角色生成", "人型角色", -3, 0, "")
local person = T.ThingMgr.Instance.NpcList[0]
local map = T.World.Instance.map
steps.look("placed")

-- A dialogue, written with the mouse: an answer to the greeting, then saved
tool("对话编辑")
local dialogue = steps.window("Wnd_DlgMaker").contentPane
local nodes = dialogue.m_root.m_noderoot
local function box(kind)
  return player.find(function(element) return element.m_Mode and element.m_Mode.selectedIndex == kind end, nodes)
end
steps.look("dialogue")
local greeting = box(1)
local x, y = player.placeOf(greeting)
player.click(x, y + 150, 1)
player.press(player.captioned("新建选项节点"))
local answer = box(2)
steps.look("answer")
local fromX, fromY = player.placeOf(greeting.m_n15)
player.drag(fromX, fromY, player.placeOf(answer))
steps.look("linked")
player.press(answer)
player.press(answer)
local node = steps.window("Wnd_NodeEdit").contentPane
steps.look("node")
player.write(node.m_n13, "告辞。[lua=math.max(1, 2)]")
player.press(node.m_frame.m_n5)
local note = "注：请尽量使用游戏编辑工具来进行修改对话，以免出现不可预计的错误"
T.TFMgr.Instance:AddKv(note, "--><DlgDefs/><!--")  -- a translation that would end it
player.press(dialogue.m_n19)
steps.answer("Greeting")
steps.look("saved-dialogue")
steps.confirm()
close("Wnd_DlgMaker")

-- The person's buttons: face, facing, the dialogue, a route, an option of his own, and an event
editor.button(person, "编辑形象")
local looks = steps.window("Wnd_RolepaintSet").contentPane
local hair = person.HairID
steps.choose(looks.m_Hair, hair % 6)
steps.look("face")
player.press(looks.m_n308)
assert(person.HairID ~= hair)
editor.button(person, "角色面向")
local facing = steps.window("Wnd_NpcLookSet").contentPane
player.write(facing.m_n16, "90")
steps.look("facing")
player.press(facing.m_n17)
assert(person.Ang == 90, person.Ang)
editor.button(person, "对话")
local choice = steps.window("Wnd_DlgSet").contentPane
steps.look("choose-dialogue")
local greeting = player.captioned("Greeting", choice)
greeting.parent:scrollToView(greeting.parent:getChildIndex(greeting))
player.press(greeting.m_n116)
player.press(choice.m_n2)

editor.addRoute()
for _, place in ipairs{{5, 1}, {8, 1}, {8, -1}} do
  player.clickCell(cellAt(place[1], place[2]))
  game.frames(3)
end
steps.look("route-points")
assert(mgr().RPGInfo.PointPaths[0].keys.Count == 3)
close("Wnd_RPGPathSet")

editor.button(person, "设置")
local properties = steps.window("Wnd_RPGPPWindow").contentPane
steps.look("properties")

-- A person's properties: only fighters can guard. This one walks the route, has an option and listens to an event
for _, camp in ipairs{2, 1} do
  local fights = camp == 2
  steps.choose(editor.property("Camp").m_box, camp)
  assert(editor.property("GuardRange").enabled == fights and editor.property("AttackWait").enabled == fights)
end
player.write(editor.property("nick").m_n144, "guide")
steps.choose(editor.property("MoveAI").m_box, 4)
steps.choose(editor.property("MoveRoute").m_box, 1)
player.press(player.captioned("+", editor.property("cusops")))
local option = steps.window("Wnd_OptSet").contentPane
player.press(option.m_n154)
player.write(option.m_n161, "Wave")
steps.look("option")
player.press(option.m_n158)
-- A mod has given the event a template that goes on where nobody looks, or behind what seems to be a remark.
T.RPGMapMgr.Events.Initialize.Callback = 'function(it) end -- come\r, print("mine")'
player.press(player.captioned("+", editor.property("event")))
local template = steps.window("Wnd_EventSet").contentPane.m_n179.text
assert(not template:find("[\r\n]"), "what looks like a remark is a script")
steps.window("Wnd_EventSet"):Hide()
T.RPGMapMgr.Events.Initialize.Callback = "function(it) end" .. ("\n"):rep(80) .. ', print("mine")'
player.press(player.captioned("+", editor.property("event")))
steps.look("event")
assert(steps.window("Wnd_EventSet").contentPane.m_n179.text == "function(it) end", "his map holds what he hasn't seen")
player.press(steps.window("Wnd_EventSet").contentPane.m_n187)
steps.look("properties-filled")
player.press(properties.m_n141)
local object = mgr():GetInteractiveObjectForThingID(person.ID)
assert(object.rIdentity.nick == "guide" and object.talk.key == "Greeting")
assert(object.LuaPostProcessing.MoveRoute == "newpaths 0" and object.callbacks.callbacks.Count == 1)
assert(object.opts[0].custom.displayName == "Wave", "his own option isn't the first")
assert(not object.opts[0].custom.script, "the empty script stands before the option's story")

-- A trap that gives the player an item
local traps, trap = editor.addTrap(cellAt(2, 0), cellAt(3, 2))
steps.look("trap")
assert(trap.m_lisGrids.Count == 6)
player.press(traps.m_n4)
properties = steps.window("Wnd_RPGPPWindow").contentPane
player.press(player.captioned("+", editor.property("event")))
local event = steps.window("Wnd_EventSet").contentPane
player.write(event.m_n179, 'function() GMod.RPG:Give("Item_Wood", 3) end')
player.press(event.m_n187)
player.press(properties.m_n141)
close("Wnd_TrapSet")

-- A map's name may have blanks and signs, though it is that of a folder. Saved and tried out: the guide walks his route
-- and says the new line, the trap gives its wood, and the editor is back as it was.
local first = editor.first()
-- The disk was full when he opened the editor, and is again: the next save writes what is missing.
local folder = T.RPGMapMgr.MapDirPath
assert(os.remove(folder .. "/Info.json"))
io.open(folder .. "/Settings/RPG/Info", "w"):close()
local function isRefused(name, why)
  editor.saveAs(name)
  steps.told(why)
  close("Wnd_RPGSave")
end
isRefused("Draft", "保存失败：{0}")
assert(os.remove(folder .. "/Settings/RPG/Info") and os.execute(("mkdir '%s/Settings/RPG/Info'"):format(folder)))
-- The game has an adventure of this name, which would be gone.
isRefused("NightMarket", "游戏自己有一场冒险叫{0}，请换一个名字。")
editor.save("Night [Market] & Co", first)
local world = require "saves".read(folder .. "/Settings/RPG/Info/world.xml")
assert(select(2, world:gsub("Night %[Market%] &amp; Co", "")) == 2, "the adventure calls its map otherwise")
local leader = editor.try()
game.frames(30)
steps.look("played")
local guide = adventures.find("guide")
local from = guide.Key
game.run(10)
assert(guide.Key ~= from, "the guide doesn't walk his route")
leader:SetPostion(cellAt(2, 1))
game.run(2)
assert(mgr().bags[0].def.Name == "Item_Wood", "the trap does nothing")
leader:SetPostion(guide.Key + 1)
T.UILogicMode_RPG.Instance:SelectThing(guide, true, 0)
game.frames(10)
steps.look("met")
player.press(steps.window("Wnd_RPG").contentPane.m_PanelThingInfo.m_Interactions:getChildAt(0))
local talk = player.waitUntil("the talk", function()
  return steps.shown("Wnd_Dlg") or game.run(0.1)
end).contentPane
game.frames(60)
steps.look("talk")
player.click(game.width / 2, game.height / 3)
player.press(player.waitUntil("the answer", function() return player.captioned("告辞。2", talk) end))
for _, stranger in ipairs(trips.npcs(function(npc) return npc.IsPlayerThing and npc ~= leader end)) do trips.kill(stranger) end
editor.endTrial(first)
tool("对话编辑")
nodes = steps.window("Wnd_DlgMaker").contentPane.m_root.m_noderoot
assert(box(2), "the open dialogue is gone")
close("Wnd_DlgMaker")
assert(adventures.find("guide").Key ~= 0 and mgr().RPGInfo.BornPoint.Count == 1, "the map isn't what it was")

-- Loaded again by a player who comes back
T.GameWatch.Instance:Back2Menu(false, false)
player.press(editor.page().m_n115)
steps.look("load")
player.press(player.captioned(first, steps.window("Wnd_RPGSave").contentPane))
editor.await(first)
person = adventures.find("guide")
object = mgr():GetInteractiveObjectForThingID(person.ID)
assert(person.Ang == 90 and object.talk.key == "Greeting" and object.opts.Count > 1)
assert(mgr().RPGInfo.PointPaths[0].keys.Count == 3 and mgr().RPGInfo.Areas.Count == 1)

-- The folder is a mod: disciples of a sect find the adventure in the world.
editor.playWithMod()
assert(mgr():HasUnlockWorldInPlace("Place_HuCity"))
adventures.enter("Night [Market] & Co", {T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].ID})
guide = adventures.find("guide")
assert(guide and mgr():GetRPGObjByThingID(guide.ID).talk.key == "Greeting")
mgr():DoRPGOpt(mgr().Leader, guide, T.RPG_InteractiveOpt("Dialog"))
player.waitUntil("the talk", function() return steps.shown("Wnd_Dlg") or game.run(0.1) end)
steps.look("from-the-sect")
assert(not game.errors():find("Greeting"), "a dialogue made here is called faulty")
