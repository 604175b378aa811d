-- The search panel finds things by kind and name, leads to them, and offers only what fits an order.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
T.WorldDebugValue.NoTeacher = true  -- the map would go to him
game.new{seed = "valley", size = 96}
game.run(1)
local main, ui, manager = T.Wnd_GameMain.Instance, T.UILogicMgr.Instance, T.MainManager.Instance
local panel = main.UIInfo.m_n162
local tabs, list = panel.m_n164, panel.m_n163
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local function tab(kind)
  local button = tabs:getChild(kind)
  return button and button.showing and button
end

player.press(main.UIInfo.m_searchbnt)
assert(manager.syspause == 1, "the game goes on")
player.press(tabs:getChild("Member"))
assert(list.numItems == people.Count and not tab("Enemy"), "the tabs list the wrong people")
player.press(list:getChildAt(0).m_n172)
assert(ui.BasicMode.CurSelectThing == people[people.Count - 1], "the newest doesn't come first")
player.press(panel.m_n170:getChildAt(0))
player.press(list:getChildAt(0).m_n172)
assert(ui.BasicMode.CurSelectThing == people[0], "the order isn't turned round")

people[0]:SetSpecialFlag(T.g_emNpcSpecailFlag.MapExploring, 1)
player.press(panel.m_n170:getChildAt(0))
local last = list:getChildAt(list.numItems - 1)
assert(last.m_n199.showing and not list:getChildAt(0).m_n199.showing, "the list doesn't tell who is on a journey")
people[0]:RemoveSpecialFlag(T.g_emNpcSpecailFlag.MapExploring)

player.press(panel.m_n191:getChildAt(1))
assert(not tab("Food") and tab("Member"), "food counts as metal")
player.press(panel.m_n191:getChildAt(1))
assert(tab("Food"), "the filter stays")

player.write(panel.m_F.m_title, people[1]:GetName():lower())
assert(list.numItems == 1, "the name isn't found")
local ofLostRace = T.ThingMgr.Instance:AddNpc("SYS_LOST", people[1].Key)
ofLostRace:SetName("no such thing")
player.write(panel.m_F.m_title, "no such thing")
assert(tab("None") and not tab("Member") and panel.m_n175.showing, "nothing says that nothing was found")
T.ThingMgr.Instance:RemoveThing(ofLostRace)
player.press(panel.m_n162.m_n5)
assert(manager.syspause == 0, "the game stays held")

-- Guests have a tab in its own place, which moves no other. Names are sorted as they sound.
ui.BasicMode:SelectThing(nil)
game.frames(2)
player.press(main.UIInfo.m_searchbnt)
local animals = tabs:getChild("Animal")
local x, y = animals.x, animals.y
assert(not tab("Visitor"), "there are guests already")
player.press(panel.m_n162.m_n5)
local guests = {}
for i, name in ipairs{"钱一", "apple", "白二", "Bell", "陈三"} do
  guests[i] = T.ThingMgr.Instance:AddNpc("Human", people[1].Key, T.World.Instance.map, T.g_emFightCamp.Friend)
  guests[i]:SetName(name)
end
player.press(main.UIInfo.m_searchbnt)
animals = tabs:getChild("Animal")
assert(animals.x == x and animals.y == y, "a guest's coming moves the tabs")
player.press(tab("Visitor"))
for _ = 1, 2 do player.press(panel.m_n170:getChildAt(2)) end
local names = {}
for i = 0, list.childCount - 1 do names[i + 1] = list:getChildAt(i).m_n172.m_n176.text end
assert(table.concat(names, " "):find("白二 陈三 钱一", 1, true), "names aren't sorted by their sound: " .. table.concat(names, " "))
player.press(panel.m_n170:getChildAt(0))
for _, guest in ipairs(guests) do T.ThingMgr.Instance:RemoveThing(guest) end
player.press(panel.m_n162.m_n5)
assert(manager.syspause == 0, "the game stays held")

-- Food is picked in the list and confirmed. The list of workshops makes room for it.
main.ProduceMainPanel:Show()
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[0], T.g_emIndividualCommandType.EatItem})
assert(panel.showing and not tab("Member"), "people are offered as food")
player.press(tabs:getChild("Food"))
player.press(list:getChildAt(0).m_n172)
game.key("Return")
game.frames(2)
assert(panel.m_n183.numItems == 1, "the pick isn't listed")
assert(main.UIInfo.m_HeadMsg.text == T.TFMgr.Get("可多选目标，批量执行！"), "it still asks how many")
assert(main.UIInfo.m_n257.showing, "the followed task goes away")
player.confirmOnMap()
assert(people[0]:CheckCommandSingle("EatItem"), "nothing is ordered")
ui:ToDefaultMode()
assert(not panel.showing and manager.syspause == 0, "the panel outlives the order")

ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[1], T.g_emIndividualCommandType.EatItem})
assert(panel.showing and not main.SearchMainPanel.selectthing, "what another person got is marked")
ui:ToDefaultMode()

-- An entry for several things tells the quality of the one that is pointed at, else how far they differ.
local ground = people[1].Key
for _, quality in ipairs{0.35, 0.75} do
  T.ThingMgr.Instance:AddItemThing(ground, "Item_Staff", T.World.Instance.map, 1):SetQuality(quality)
end
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[1], T.g_emIndividualCommandType.EquipItem})
player.press(tabs:getChild("Equip"))
local staffs = player.find(function(element) return (element.text or ""):find("35–75", 1, true) end, list)
assert(staffs, "one of two qualities is told for both")
steps.look("two staffs")
local row = staffs.parent
assert(row.tooltip:find("Damage: %d+%.%d–%d+%.%d"), "the strength of weapons isn't told: " .. row.tooltip)
for _ = 1, 2 do
  player.press(row)
  local chosen = main.SearchMainPanel.selectthing
  assert(row.m_level.text:find(("(%.0f)"):format(chosen:GetQuality() * 100), 1, true), "another thing's quality is told")
end
ui:ToDefaultMode()

-- Of several heaps that are alike a double click takes one piece, without a further press. The map, which showed where
-- they lie, comes back to where it was.
local camera = T.MapCamera.Instance
game.frames(5)  -- it may still be on its way
camera:LookKey(ground + 20)
local before = camera.Pos
local function isBack() return math.abs(camera.Pos.x - before.x) + math.abs(camera.Pos.y - before.y) < 0.1 end
for i = 1, 2 do T.ThingMgr.Instance:AddItemThing(ground + i, "Item_FriedRice", T.World.Instance.map, 2) end
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[1], T.g_emIndividualCommandType.EatItem})
player.press(tabs:getChild("Food"))
local rice = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_FriedRice").ThingName
local heaps = player.find(function(element) return (element.text or ""):find(rice, 1, true) end, list)
for _ = 1, 2 do player.press(heaps.parent) end
assert(people[1]:CheckCommandSingle("EatItem"), "a double click takes nothing")
ui:ToDefaultMode()
game.frames(5)
assert(isBack(), "the map stays where the food lies")
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[1], T.g_emIndividualCommandType.EatItem})
player.press(tabs:getChild("Food"))
player.press(list:getChildAt(0).m_n172)
game.frames(5)
assert(not isBack(), "the map doesn't show where the food lies")
camera:LookKey(ground - 10)  -- as by hand
ui:ToDefaultMode()
game.frames(5)
assert(not isBack(), "the map leaves the place that the player has moved it to")

-- What is ordered leaves the list where it is, or the next double click would take another thing.
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[1], T.g_emIndividualCommandType.RobItem})
player.press(tabs:getChild("None"))
list.scrollPane.posY = 80
game.frames(2)
local entry = list:getChildAt(1).m_n172
for _ = 1, 2 do player.press(entry) end
assert(panel.m_n183.numItems == 1, "a double click orders nothing")
assert(list.scrollPane.posY > 0, "the list jumps to its top")
ui:ToDefaultMode()

-- An order that was just given isn't refused.
local wood = T.ThingMgr.Instance:AddItemThing(ground + 3, "Item_Wood", T.World.Instance.map, 2)
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[2], T.g_emIndividualCommandType.RobItem})
game.frames(5)
player.clickCell(wood.Key)
game.key("Return")
game.frames(2)
assert(people[2]:CheckCommandSingle("RobItem"), "Enter orders nothing")
local taken = T.TFMgr.Get("物品被锁定")
local head = T.Wnd_GameMain.Instance.UIInfo.m_HeadMsg.text
assert(not head:find(taken, 1, true), "what was just ordered is refused")
assert(player.captioned("完成"), "the way out seems to take the order back")
ui:ToDefaultMode()

-- Tabs keep their places when one empties, or the next click would open another kind.
T.ThingMgr.Instance:AddItemThing(ground + 4, "Item_Dan_Heal", T.World.Instance.map, 1)
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[2], T.g_emIndividualCommandType.RobItem})
player.press(tabs:getChild("Dan"))
for _ = 1, 2 do player.press(list:getChildAt(0).m_n172) end
assert(list.numItems == 0 and tab("Dan"), "a tab is gone with its last thing")
ui:ToDefaultMode()

-- Whoever can be attacked comes out from under the list.
local foe = T.ThingMgr.Instance:AddNpc("Human", ground, T.World.Instance.map, T.g_emFightCamp.Enemy)
local function lookBeside()
  game.frames(10)
  camera:LookPos(T.Vector3(foe.Pos.x + camera.OSize * 0.8, foe.Pos.y, 0))
  game.frames(2)
end
local function openAttack()
  ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[1], T.g_emIndividualCommandType.Attack})
  game.frames(20)
end
lookBeside()
local frame = panel.m_n162
local function isHidden() return player.placeOfPerson(foe) < frame:toGlobal(T.Vector2(frame.width, 0)).x end
assert(isHidden(), "the foe doesn't stand where the list opens")
openAttack()
steps.look("attack")
assert(not isHidden(), "the list hides whom it names")
ui:ToDefaultMode()

-- The list leads the map to a foe. With an order it goes on with who was sent, wherever the foe goes, else it comes back.
ui.BasicMode:SelectThing(people[1])
for _, isOrdered in ipairs{false, true} do
  game.frames(10)
  camera:LookKey(ground + 20)
  openAttack()
  before = camera.Pos
  player.press(player.find(function(element) return element.text == foe.Name end, list).parent)
  game.frames(10)
  assert(not isBack(), "the map doesn't show whom one may attack")
  game.key(isOrdered and "Return" or "Escape")
  game.frames(10)
  assert(isOrdered == (camera.lockthing == people[1]) and isOrdered ~= isBack(), "the map loses who fights")
end
game.run(1)
assert(camera.lockthing == people[1], "the map leaves him in his fight")
player.press(main.UIInfo.m_thinginfo.m_atkleave)
game.run(1)
assert(not people[1].FightBody.IsFighting and camera.lockthing == people[1], "the map leaves him in his flight")
people[1]:AddHealthState(T.g_emNpcHealthState.Coma)
game.run(1)
assert(not camera.lockthing, "the map stays with him after his fight")
people[1]:RemoveHealthState(T.g_emNpcHealthState.Coma)

-- But not if another foe would go below the news for it, and an animal isn't worth it.
local function staysFor(what)
  lookBeside()
  local at = camera.Pos.x
  openAttack()
  assert(math.abs(camera.Pos.x - at) < 0.1, "the map moves for " .. what)
  ui:ToDefaultMode()
end
local other = T.ThingMgr.Instance:AddNpc("Human", foe.Key + 18, T.World.Instance.map, T.g_emFightCamp.Enemy)
staysFor("one of two foes")
for _, enemy in ipairs{other, foe} do T.ThingMgr.Instance:RemoveThing(enemy) end
foe = T.ThingMgr.Instance:AddNpc("Rabbit", ground, T.World.Instance.map, T.g_emFightCamp.None)
staysFor("a rabbit")

-- Whoever is no enemy stays in sight while the player is asked. If he thinks better of it, the map comes back.
game.attend()
camera:LookKey(ground + 20)
openAttack()
before = camera.Pos
player.press(player.find(function(element) return element.text == foe.Name end, list).parent)
game.key("Return")
game.frames(10)
assert(steps.shown("Wnd_Message") and not isBack() and not camera.lockthing, "the map leaves the rabbit in question")
game.key("Escape")
game.frames(20)
assert(isBack(), "the map stays with a rabbit that nobody attacks")
game.attend(false)

-- One is enough for somebody who can't fight back. The others stay, and the player hears why. The map follows who goes.
foe = T.ThingMgr.Instance:AddNpc("Human", ground, T.World.Instance.map, T.g_emFightCamp.Enemy)
for _, npc in ipairs{foe, people[0]} do npc:AddHealthState(T.g_emNpcHealthState.Coma) end
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {{people[0], people[1]}, T.g_emIndividualCommandType.MulAttack})
player.press(player.find(function(element) return element.text == foe.Name end, list).parent)
game.key("Return")
game.frames(2)
local told = steps.shown("Wnd_PublicTips")
assert(told and told.name:find(people[1].Name, 1, true), "nothing says why the others stay")
game.frames(10)
assert(camera.lockthing == people[1], "the map follows somebody else")
