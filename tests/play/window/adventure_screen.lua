-- The screen of an adventure, by mouse and keys: walking, the party, things and their options, the bag, a fight.
local adventures, player, steps, trips = require "adventures", require "player", require "steps", require "trips"
local T = CS.Tolvaran
local mgr, find, cell = adventures.mgr, adventures.find, trips.cell
local ids = trips.sect(3)
trips.strengthen(trips.again(ids[1]))
local leader = adventures.enter("SunkenPalace", ids)
local screen = steps.window("Wnd_RPG").contentPane
local panel = screen.m_PanelThingInfo
local function await(what, done) return player.waitUntil(what, done, 1500) end
steps.look("arrival")
player.press(T.Wnd_GameMain.Instance.UIInfo.m_n141) -- folds the notes on the map

-- A key walks for as long as it is held, a click until the cell is reached.
local start = leader.Key
game.key{down = "W"}
await("a step", function() return leader.Key > start + 48 end)
game.key{up = "W"}
await("a halt", function() return not leader.MayMoveInRPG and not leader.IsMoving end)
local x, y = player.placeOfCell(leader.Key + 3)
start = leader.Key
game.mouse{x = x, y = y}
game.mouse{x = x, y = y, down = 0}
await("the leader to follow the pointer", function() return leader.Key % 48 > start % 48 + 3 end)
game.mouse{x = x, y = y, up = 0}
game.run(4)
player.clickCell(cell(24, 9))
await("the way back", function() return leader.Key == cell(24, 9) end)

T.World.Instance.map.CantFly = false
local function changeHeight(flies)
  game.frames(2)
  game.key("C")
  await("the change of height", function() return leader.IsFlying == flies end)
end
for _, flies in ipairs{true, false} do changeHeight(flies) end
player.press(screen.m_sprint)
await("the sprint", function() return leader.SprintCD > 0 end)
game.run(3)
leader:SetPostion(cell(24, 9))
T.Stage.Get():Changed("select", find("ferryman"))
assert(mgr().Leader == leader, "a stranger leads the party")

-- The key goes through the whole party, a card picks one; the new leader stands where the old one stood.
local led = {}
for _ = 1, 3 do
  game.key("V")
  game.frames(2)
  led[mgr().Leader.ID] = true
end
assert(led[ids[2]] and led[ids[3]] and mgr().Leader == leader)
game.run(2)
local stood = leader.Key
player.press(screen.m_PanelPlayerStates:getChildAt(0).m_Switch)
assert(mgr().Leader ~= leader and mgr().Leader.Key == stood)
player.press(screen.m_PanelPlayerStates:getChildAt(1).m_Switch)
assert(mgr().Leader == leader)

-- A click on somebody with a talk begins it; the key that ends it doesn't begin it again.
player.clickCell(find("ferryman").Key)
local talk = await("the talk", function() return steps.shown("Wnd_Dlg") end)
assert(panel.visible, "who is talked to isn't shown")
local function answer(index)
  await("answers", function()
    if talk.state == T.Wnd_Dlg.emDlgState.Option then return true end
    game.key("Space")
  end)
  steps.look("talk")
  player.press(talk.contentPane.m_options:getChildAt(index))
end
answer(1)
answer(0)
await("the end of the talk", function() game.key("Space") return not talk.isShowing end)
game.run(2)
assert(not talk.isShowing and mgr().bags[0].def.Name == "Item_Dan_Heal")
leader:SetPostion(find("ferryman").Key + 1)
game.run(1)
game.key("Space")
await("the second talk", function() return talk.isShowing end)
talk:Hide()

-- A scene's script looks at something else.
local camera, saber = T.MapCamera.Instance, find("saber")
camera:LockAtThing(saber, true)
game.run(1)
assert(camera.lockthing == saber and camera:InScreen2(saber.Pos), "the camera went back")
camera:LockAtThing(saber)
game.run(1)
assert(camera.lockthing == leader, "it stays there")

-- The card of what was looked at never stands in the way.
local function outOfReach()
  for key = cell(1, 1), cell(46, 46) do
    if saber:GetWalkAbleTouchGrid(key, false, true, true) <= 0 then return key end
  end
end
local Ways = {
  {"a click on the ground behind it", function() player.click(player.placeOf(panel)) end},
  {"Escape", function() game.key("Escape") end},
  {"walking on", function() game.key{down = "S"} game.run(2) game.key{up = "S"} end},
  {"what takes the party away from it", function() leader:SetPostion(outOfReach()) end},
}
for _, way in ipairs(Ways) do
  local place = leader.Key
  T.UILogicMode_RPG.Instance:SelectThing(saber, true, 0)
  game.frames(2)
  assert(panel.visible)
  way[2]()
  game.frames(2)
  assert(not panel.visible and not steps.shown("Wnd_SystemPanel"), way[1] .. " leaves the card open")
  player.press(screen.m_stop)
  leader:SetPostion(place)
  game.run(1)
end
assert(T.Wnd_GameMain.Instance.UIInfo.m_n151.m_goStopBtn.greyed, "the button promises a pause")

-- Whoever flies there crosses places from which he couldn't touch it.
local ground = leader.Key
changeHeight(true)
T.UILogicMode_RPG.Instance:SelectThing(saber, true, 0)
game.frames(2)
leader:SetPostion(outOfReach())
game.frames(2)
assert(panel.visible, "the card closes on the way")
leader:SetPostion(ground)
changeHeight(false)

-- The panel offers what can be done with a thing, and goes when the thing is taken.
mgr():ShowRPGThingInfo(saber)
assert(panel.visible and panel.m_Interactions.childCount == 2)
steps.look("thing")
game.key("E")
await("the saber", function() return mgr().bags[1] == saber end)
game.frames(2)
assert(not panel.visible)

-- The bag: what is put on changes places with what was worn, what is refused stays, the last piece empties its slot.
player.press(screen.m_n16)
local slots = steps.window("Wnd_RPGMapBags").contentPane.m_n145
local function use(slot, npc)
  player.press(slots:getChildAt(slot), steps.shown("Wnd_RPGSelectNpc") and 0 or 1)  -- the bag stays in use beside it
  local rows = steps.window("Wnd_RPGSelectNpc").contentPane.m_n25
  game.frames(2)
  steps.look("bag")
  for i = 0, rows.childCount - 1 do
    if rows:getChildAt(i).data == npc then return player.press(rows:getChildAt(i).m_get) end
  end
end
local function give(name)
  local item = T.ThingMgr.Instance:AddItemThing(0, name, nil, 1)
  assert(mgr():PickBagThing(item))
  return item, mgr().bags:IndexOf(item)
end
use(1, leader)
local second, slot = give("Item_Saber")
use(slot, leader)
assert(not mgr().bags:Contains(second) and mgr().bags:Contains(saber), "the old weapon is lost")
local bread, slot = give("Item_Flatbread")
use(slot, leader)
assert(not mgr().bags[slot] and not steps.shown("Wnd_RPGSelectNpc"))
local treasure = leader.Equip:UnEquipItem(T.g_emEquipType.AtkFabao, true):GetRPGSourceItem(leader)
assert(mgr():PickBagThing(treasure))
local mortal = trips.again(ids[2])
mortal.Rank = T.g_emNpcRank.Worker
use(mgr().bags:IndexOf(treasure), mortal)
steps.confirm()
assert(mgr().bags:Contains(treasure), "a refused item is lost")
mortal.Rank = T.g_emNpcRank.Disciple
use(mgr().bags:IndexOf(treasure), leader)
player.press(slots:getChildAt(0))
steps.confirm()
assert(not mgr().bags[0])
game.key("Escape")

-- A map's own button answers unless it is grey; the countdown shows.
local uid = game.lua [[return GMod.RPG:AddSkill("Wave", "", "icon/cycle", function() used = (used or 0) + 1 end)]]
local button = screen.m_mapskill:getChildAt(screen.m_mapskill.childCount - 1)
player.press(button)
mgr():SetCanUse(uid, false)
mgr():SetSkillCD(uid, 60)
player.press(button)
assert(game.lua("return used") == 1 and button.m_cd.fillAmount > 0.9)
mgr():SetCountDown(90061, "Tide", "", "")
assert(select(2, screen.m_n116.m_n118.text:gsub("1", "")) == 4)

-- Magic is cast from the bar, and given up by walking away.
for _, name in ipairs{"Magic_AbsorbLing_Aoe_1", "Magic_ClosedDoor_1"} do leader.Practice:AddMagic(name) end
leader:SetPostion(cell(24, 9))
leader:AddLing(-0.1 * leader.MaxLing)
player.press(screen.m_n117)
game.run(2)
assert(not screen.m_miracles:getChildAt(1).greyed, "a retreat is refused")
local function absorbs() return tostring(leader.JobEngine.CurJob):find("JobAbsorbLing") end
for _, giveUp in ipairs{"W", "Q"} do
  game.frames(30)
  player.press(screen.m_miracles:getChildAt(0))
  player.clickCell(leader.Key + 2)
  game.frames(2)
  player.confirmOnMap()
  await("the magic", absorbs)
  game.key{down = giveUp}
  game.frames(20)
  game.key{up = giveUp}
  game.run(3)
  assert(not absorbs(), "the leader is held by his magic")
end
player.press(screen.m_n117)

-- Enemies are listed and picked; a skill is cast from the bar, but only in a fight.
leader.FightBody:AddSkill("Ls_FoxFire")
game.frames(2)
local skill = screen.m_miracles:getChildAt(0)
assert(skill.m_None.selectedIndex == 0 and skill.greyed)
local guards = trips.ofRace("Turtle")
leader:SetPostion(guards[1].Key + 1)
await("the fight", function() return screen.m_n118.numItems >= #guards and not skill.greyed end)
game.key("Tab")
assert(panel.visible and panel.m_ThingDisplayName.text:find(guards[1]:GetName(), 1, true))
steps.look("fight")
game.key("Alpha1")
game.frames(2)
if T.UILogicMgr.Instance.Mode ~= T.g_emUILogicMode.RPG then player.clickCell(guards[2].Key) end
await("the spell", function() return skill.greyed end)
player.press(screen.m_n117)
assert(screen.m_MiraclesIcon.icon == "magic-swirl")
player.press(screen.m_Health)
assert(steps.window("Wnd_NpcInfo").contentPane.m_Mode.selectedIndex == 2)
steps.look("health")
game.key("Escape")

for _, guard in ipairs(guards) do trips.kill(guard) end
game.run(5)
local victim = find("ferryman")
victim:SetCamp(T.g_emFightCamp.Enemy)
leader:SetPostion(victim.Key + 2)
game.run(1)
player.press(screen.m_atk)
player.press(player.captioned(victim.Name, screen.m_n118))  -- as good as a click on him
game.frames(2)
player.confirmOnMap()
assert(leader.FightBody.Target == victim, "the attack isn't made")
game.attend()
player.press(screen.m_atk)  -- who aims can leave, too
player.clickCell(victim.Key)
-- A script may end the game here, but the player is asked.
game.lua "CS.Tolvaran.World.Instance:SetFlag(CS.Tolvaran.g_emWorldFlag.FinaleFinish, 1)"
player.press(T.Wnd_GameMain.Instance.UIInfo.m_maoback)
steps.confirm()
player.press(await("the question", function() return not T.RPGMapMgr.RPGNow and steps.shown("Wnd_Message") end).UIInfo.m_n31)
adventures.beHome()
assert(not steps.shown("Wnd_RPG") and T.UILogicMgr.Instance.Mode == T.g_emUILogicMode.Select)

-- The ghost market: its traps heed its own people; a drawn lot is a story; a talk shows its effects while the game waits.
leader = adventures.enter("NightMarket", {ids[1]})
leader:AddLing(-leader.LingV)
trips.await("the third watch", function() return not find("gate") end, 120)
assert(leader.LingV > leader.MaxLing / 2, "the bearers' lamps do nothing")
local function begin(nick, class, from)
  leader:SetPostion(from or find(nick).Key + 1)
  game.run(1)
  mgr():DoRPGOpt(leader, find(nick), mgr():GetRPGObjByThingID(find(nick).ID).opts[0])
  return await(class, function() return steps.shown(class) or (pcall(game.run, 0.1) and nil) end)
end
mgr():GetRPGObjByThingID(find("teller").ID).opts[0].custom.needt = 0  -- the story comes without a wait, too
player.press(begin("teller", "Wnd_StorySelect").UIInfo.m_selection:getChildAt(0))
steps.settle()
assert(mgr().bags[0].def.Name == "Item_SoulPearl")
talk = begin("watchman", "Wnd_Dlg", cell(24, 36))
assert(T.GridMgr.Inst:Distance(leader.Key, find("watchman").Key) < 3, "he has walked on, and is talked to from afar")
assert(talk.contentPane.m_Staly.selectedIndex == 2)
answer(1)
assert(talk.contentPane.m_Staly.selectedIndex == 0, "a line without a speaker shows one")
game.frames(10)
steps.look("borrowed-light")
