-- Where many fight on one spot, everybody's side and health are seen, names don't lie over each other, and whoever
-- the player points at has his.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
require("crowd").growTo(6)
game.attend()
steps.tidy()
local ours, foes, key = colony.people(), {}, colony.home
for _, npc in ipairs(ours) do npc:SetPostion(key) end
for i = 1, 2 * #ours do foes[i] = T.ThingMgr.Instance:AddNpc("Human", key + i % 2) end
T.MapCamera.Instance:LookKey(key)
game.frames(20)
for i, foe in ipairs(foes) do  -- guests until they are attacked
  local npc = ours[(i + 1) // 2]
  npc:FightWith(foe, false, false)
  foe:FightWith(npc, false, false)
end
steps.run(2)
steps.settle()
T.MainManager.Instance:Pause()
local sect = T.SchoolGlobleMgr.Instance:GetSchoolName(2)
foes[1].SchoolID = 2
foes[1]:SetTitle(foes[1]:AddTitle(sect .. "长老"))
game.frames(60)
steps.look("crowd")

local function label(npc)
  local labels = T.UI.Root.instance():getChildAt(0)
  for i = 0, labels.childCount - 1 do
    local one = labels:getChildAt(i)
    if one.m_title.text:find(npc.Name, 1, true) then return one end
  end
end
assert(#sect > 0 and label(foes[1]).m_npctitle.text == "长老", "a fighter wears his sect's name over his own")
local Foes, Ours = 0, 1
local named, nameless = {}, {}
for side, people in pairs{[Ours] = ours, [Foes] = foes} do
  for _, npc in ipairs(people) do
    local one = label(npc)
    assert(one and one.m_Hp.showing and one.m_Hp.m_mode.selectedIndex == side, npc.Name .. " shows no health, or another's")
    assert(one.m_Hp.y - one.m_title.y == 16, "the name of " .. npc.Name .. " doesn't stand by his health")
    local list = one.m_title.alpha > 0 and named or nameless
    list[#list + 1] = npc
  end
end
assert(#named >= 4 and #nameless > 0, #named .. " have room for their names")
for i, npc in ipairs(named) do
  for j = i + 1, #named do
    assert(not player.covers(label(npc).m_title, label(named[j]).m_title), npc.Name .. " lies over " .. named[j].Name)
  end
end
local function isNamedWhenPointedAt(npc)
  player.point(player.placeOfPerson(npc))
  game.frames(2)
  return label(npc).m_title.alpha > 0
end
local found = false
for _, npc in ipairs(nameless) do found = found or isNamedWhenPointedAt(npc) end
assert(found, "nobody can be asked for his name")
steps.look("pointed at")

-- A first click on a portrait leaves the view where it is. The view that follows somebody through the fight stays with
-- him when he gets an order.
local camera, main = T.MapCamera.Instance, T.Wnd_GameMain.Instance
local function head(npc)
  return player.find(function(element) return element.data == npc.ID end, main.UIInfo.m_lisNpcs)
end
camera:LookKey(1)
player.press(head(ours[1]))
assert(not camera:InScreenAccurate(ours[1].ViewPos), "the view leaves what the player looks at")
player.press(head(ours[1]))
assert(camera:InScreenAccurate(ours[1].ViewPos), "a second click on a portrait doesn't lead there")
local panel = main.UIInfo.m_thinginfo
player.press(panel.m_n24)
player.press(panel.m_atk)
player.clickPerson(foes[12])
game.frames(30)
game.key("Return")
game.frames(2)
assert(T.UILogicMgr.Instance.Mode == T.g_emUILogicMode.Select, "the order isn't given")
assert(camera.lockthing == ours[1], "after an order the view has lost whom it followed")
player.press(head(ours[1]))
assert(not camera.lockthing, "a click on who is selected doesn't hold the view")

-- Several are told at once how their fights end.
game.key{down = "LeftShift"}
player.press(head(ours[2]))
game.key{up = "LeftShift"}
ours[2].AtkMode = 1
for _, kills in ipairs{1, 0} do
  player.press(panel.m_atk, 1)
  game.frames(2)
  assert(ours[1].AtkMode == kills and ours[2].AtkMode == kills, "one of them fights otherwise than told")
end

-- Nobody hides behind another when the view comes to them while time stands still.
local place = colony.home + 6
camera:LookKey(1)
game.frames(3)
local one, other = T.ThingMgr.Instance:AddNpc("Human", place), T.ThingMgr.Instance:AddNpc("Human", place)
game.frames(3)
camera:LookKey(place)
game.frames(3)
assert(math.abs(one.view.Pos.x - other.view.Pos.x) > 0.5, "two in one cell are seen as one")

-- A large fight is drawn close together; that leaves a small one beside it its room.
camera:LookKey(1)
one:FightWith(other, false, false)
other:FightWith(one, false, false)
game.frames(3)
camera:LookKey(colony.home + 3)
game.frames(3)
assert(math.abs(one.view.Pos.x - other.view.Pos.x) > 0.65, "those who fight alone have no more room than a crowd")

-- An animal behind a person in the next cell is seen, too.
local row = T.World.Instance.map.Size
one, other = T.ThingMgr.Instance:AddNpc("Human", place + 3), T.ThingMgr.Instance:AddNpc("Wolf", place + 3 + row)
game.frames(3)
assert(math.abs(one.view.Pos.x - other.view.Pos.x) > 0.5, "the wolf is hidden")

-- Of a party that stands together as it has arrived everybody is seen, and each name stands by its bearer.
local party = {}
for i, cell in ipairs{0, 1, row, row + 1} do
  party[i] = T.ThingMgr.Instance:AddNpc("Human", place + 6 * row + cell, nil, T.g_emFightCamp.Player)
end
camera:LookKey(party[1].Key)
game.frames(60)
steps.look("party")
for i = 1, 2 do
  local front, behind = party[i], party[i + 2]
  assert(math.abs(front.view.Pos.x - behind.view.Pos.x) > 0.5, "somebody in the second row is hidden")
end
for i, npc in ipairs(party) do
  local name = label(npc).m_title
  assert(name.alpha > 0, "a name of four has no room")
  local from, to = player.corners(name)
  for j, other in ipairs(party) do
    local x, y = player.placeOfPerson(other)
    y = y - 20  -- the chest
    if j == i then
      assert(math.abs((from.x + to.x) / 2 - x) < 80 and math.abs(to.y - y) < 80, "a name is far from its bearer")
    else
      assert(x < from.x or x > to.x or y < from.y or y > to.y, npc.Name .. " lies on " .. other.Name)
      assert(not player.covers(name, label(other).m_title), "two names lie on each other")
    end
  end
end

-- Whoever stands just above a panel of the screen has his name over his head, and not on his face.
local low, panelTop = party[1], panel.m_n6:toGlobal(T.Vector2(0, 0)).y
low:SetPostion(place + 10 * row)
player.press(head(low))
game.frames(3)
local _, lowFeet = player.placeOfPerson(low)
local _, cellAbove = player.placeOfCell(low.Key + row)
local _, cellBelow = player.placeOfCell(low.Key)
local cellHeight = cellBelow - cellAbove
camera:LookPos(camera.Pos + T.Vector3(0, (panelTop - 8 - lowFeet) / cellHeight, 0))
game.frames(60)
steps.look("above the panel")
_, lowFeet = player.placeOfPerson(low)
assert(panel.showing and math.abs(panelTop - 8 - lowFeet) < 4, "he doesn't stand above the panel")
local lowName = label(low).m_title
assert(lowName.alpha > 0 and lowName:toGlobal(T.Vector2(0, lowName.height)).y < lowFeet - cellHeight,
  "the name lies on its bearer's face")

-- Whoever stands in a doorway isn't pushed into the wall by who waits before it.
local inside = colony.builtHut("Item_Wood")
local door = inside + 2 - row
one, other = T.ThingMgr.Instance:AddNpc("Human", door), T.ThingMgr.Instance:AddNpc("Human", door - row)
camera:LookKey(door)
game.frames(60)
steps.look("doorway")
local middle = T.GridMgr.Inst:Grid2Pos(door).x
assert(math.abs(one.view.Pos.x - middle) < 0.25 and math.abs(other.view.Pos.x - middle) > 0.3, "somebody stands in the wall")

-- Of those who train on one ground, nobody hides the next.
local ground = colony.built("TrainingGround", "Item_Wood")
camera:LookKey(1)
game.frames(3)
one, other = T.ThingMgr.Instance:AddNpc("Human", ground.Key), T.ThingMgr.Instance:AddNpc("Human", ground.Key)
one:JumpInBuilding(ground, ground.Key - 1)
other:JumpInBuilding(ground, ground.Key - 1 + row)
camera:LookKey(ground.Key)
game.frames(3)
assert(math.abs(one.view.Pos.x - other.view.Pos.x) > 0.5, "somebody who trains is hidden")

-- A great beast is wider, and seen beside whoever fights it. Its name stands no lower than his.
local hunter, beast = ours[2], T.ThingMgr.Instance:AddNpc("JYBoar", place + 9, nil, T.g_emFightCamp.Enemy)
beast:MakeSelfToEliteEnemy(3, 0.3, false)
hunter:SetPostion(place + 9)
hunter:FightWith(beast, false, false)
beast:FightWith(hunter, false, false)
camera:LookKey(place + 9)
game.frames(60)
steps.look("beast")
assert(math.abs(hunter.view.Pos.x - beast.view.Pos.x) > 1.2, "the hunter hides the beast")
assert(label(beast).y <= label(hunter).y, "the enemy's name stands below")

-- Whoever is knocked out as the game stops lies there at once.
local function headHeight() return hunter.view:BonePos("Bip001 Head").y - hunter.view.Pos.y end
local upright = headHeight()
hunter:SetTitle(hunter:AddTitle("长老"))
hunter:AddHealthState(T.g_emNpcHealthState.Coma)
game.frames(3)
assert(headHeight() < upright / 2, "the unconscious stands upright until the game goes on")
game.frames(60)
steps.look("fallen")
local _, ground = player.placeOfPerson(hunter)
assert(label(hunter).m_npctitle:toGlobal(T.Vector2(0, 0)).y > ground + 8, "his title hides the unconscious")

-- Around one animal each name is read: none lies on another, nor for long on somebody else, and they keep calm.
local clearing, fighters = colony.home - 14 * row, {}
for i = 1, 3 do
  fighters[i] = T.ThingMgr.Instance:AddNpc("Human", clearing + i - 1 + i % 2 * row, nil, T.g_emFightCamp.Player)
end
local wolf = T.ThingMgr.Instance:AddNpc("Wolf", clearing + 1, nil, T.g_emFightCamp.Enemy)
fighters[4] = wolf
camera:LookKey(clearing)
local seen = {}
game.pace(1 / 40)
for frame = 1, 100 do
  if frame % 20 == 1 then
    for i, npc in ipairs(fighters) do
      npc.PropertyMgr.BodyData:RemoveAllDamange()
      if not npc.FightBody.IsFighting then npc:FightWith(i < 4 and wolf or fighters[1], false, false) end
    end
  end
  if not T.MainManager.Instance.Runing then T.MainManager.Instance:Play(1, false) end
  game.watch()
  for i, npc in ipairs(fighters) do
    local name, note = label(npc).m_title, seen[i] or {named = 0, onOthers = 0, turns = 0}
    seen[i] = note
    if name.alpha > 0 then
      note.named = note.named + 1
      local from, to = player.corners(name)
      for j, other in ipairs(fighters) do
        local x, y = player.placeOfPerson(other)
        if j == i then
          if note.isBelow ~= nil and note.isBelow ~= (from.y > y) then note.turns = note.turns + 1 end
          note.isBelow = from.y > y
        else
          assert(j < i or label(other).m_title.alpha == 0 or not player.covers(name, label(other).m_title),
            npc:GetName() .. " lies over " .. other:GetName())
          local chest = y - (other == wolf and 12 or 25)
          if x > from.x and x < to.x and chest > from.y and chest < to.y then note.onOthers = note.onOthers + 1 end
        end
      end
    end
  end
  if frame % 50 == 0 then steps.look("around a wolf") end
end
for i, note in ipairs(seen) do
  local who = fighters[i]:GetName()
  assert(note.named > 80, who .. " has no name most of the time")
  assert(note.onOthers < 30, "the name of " .. who .. " lies on somebody else")
  assert(note.turns <= 1, "the name of " .. who .. " goes up and down while he fights")
end
