-- What is seen under the pointer is taken, though tops of rocks reach over the cells behind them. People who speak
-- side by side can all be read. Ruins tell what they were.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local T = CS.Tolvaran
local things, map, ui = T.ThingMgr.Instance, T.World.Instance.map, T.UILogicMgr.Instance
local people = map.Things:GetPlayerActiveNpcs()
local home, size = people[0].Key, map.Size

local function clear(key)
  for _, kind in ipairs{"Plant", "Building", "Item"} do
    local thing = map.Things:GetThingAtGrid(key, T.g_emThingType[kind])
    if thing then things:RemoveThing(thing) end
  end
  return key
end
local function at(x, y) return clear(home + x + y * size) end

T.MapCamera.Instance:LookKey(home)
local front, behind = at(4, 2), at(4, 3)
front, behind = things:AddPlantThing(front, "RockBrown", map), things:AddPlantThing(behind, "RockGray", map)
game.frames(30)
local x, y = player.placeOfCell(behind.Key)
local _, lower = player.placeOfCell(front.Key)
player.click(x, y + (lower - y) * 0.25)
assert(ui.BasicMode.CurSelectThing == front, "the rock behind the visible one is taken")
steps.look("rocks")
player.click(x, y)
assert(ui.BasicMode.CurSelectThing == behind, "the middle of a cell isn't its own")
game.key("Escape")

-- A name stands for its bearer, who may be hidden behind somebody.
T.MainManager.Instance:Pause(false)
people[0]:SetPostion(at(-3, 3))
at(-3, 2)
game.frames(5)
local nameX, nameY = player.placeOfCell(people[0].Key)
player.click(nameX, nameY + (lower - y) * 0.36 + 10)
assert(ui.BasicMode.CurSelectThing == people[0], "a click on a name picks nobody")
steps.look("name")
game.key("Escape")
T.MainManager.Instance:Play(1, false)

-- A frame, too, takes the things whose pictures lie in it, not what stands behind them.
player.press(T.Wnd_GameMain.Instance.UIInfo.m_cmds:getChild("Mine"))
player.drag(x - 8, y + (lower - y) * 0.25, x + 8, y + (lower - y) * 0.25)
game.frames(2)
steps.look("frame")
game.key("Return")
assert(front:CheckCommandSingle("Mine") and not behind:CheckCommandSingle("Mine"), "the frame takes what lies behind")
game.key("Escape")

T.MainManager.Instance:Pause(false)
for i = 0, 2 do
  people[i]:SetPostion(home + i % 2)
  T.Wnd_DialogboxWindow.Get(("What %s has to say takes some room."):format(people[i]:GetName()), people[i], 9)
end
game.frames(20)
steps.look("talk")

-- What somebody says hides nobody who stands behind him.
for i = 1, 2 do people[i]:SetPostion(home + (i + 1) * size) end
T.Wnd_DialogboxWindow.Find(people[1]):DoDispose(true)
T.Wnd_DialogboxWindow.Find(people[2]):DoDispose(true)
local words = T.Wnd_DialogboxWindow.Find(people[0])
player.waitUntil("a card beside them", function()
  local from = words:toGlobal(T.Vector2(0, 0))
  local to = words:toGlobal(T.Vector2(words.DialogboxWindow.width, words.DialogboxWindow.height))
  for i = 1, 2 do
    local x, y = player.placeOfPerson(people[i])
    if x > from.x and x < to.x and y > from.y and y < to.y then return false end
  end
  return true
end)
steps.look("those behind")

-- At the lower edge of the screen names go up, before the menu hides them, and stay there.
local menu, camera, view = T.Wnd_GameMain.Instance.UIInfo.m_MainMenu, T.MapCamera.Instance, T.Engine.Camera.main()
local edge = menu:toGlobal(T.Vector2(menu.width / 2, 0))
local from = view:screenToWorld(T.Vector2(edge.x, game.height - edge.y))
local middle = view:screenToWorld(T.Vector2(game.width / 2, game.height / 2))
camera:LookPos(people[0].Pos + T.Vector3(middle.x - from.x, middle.y - from.y, 0))
game.frames(30)
steps.look("lower edge")
local name = player.find(function(e) return e.m_Hp and e.m_title and e.m_title.text:find(people[0].Name, 1, true) end)
local title = name.m_title
local low = title:toGlobal(T.Vector2(0, title.height)).y
assert(low <= edge.y, "the menu hides a name")
game.frames(1)
assert(title:toGlobal(T.Vector2(0, title.height)).y == low, "names change places")
camera:LookKey(home)

-- Goods tell what they are, also where a crowd has left no room for its own names.
local throng = {}
for i = 1, 60 do throng[i] = things:AddNpc("Human", home + i % 2) end
game.frames(30)
for _, npc in ipairs(throng) do things:RemoveThing(npc) end
game.key{down = "LeftAlt"}
game.frames(60)
steps.look("goods")
local labels, goods = name.parent, 0
for i = 0, labels.childCount - 1 do
  local one = labels:getChildAt(i)
  if one.m_Mode.selectedIndex == 0 then
    goods = goods + 1
    assert(one.alpha == 1, one.m_title.text .. " has no name")
  end
end
assert(goods > 10, "no goods are seen")
game.key{up = "LeftAlt"}

for i, what in ipairs{"Wall", "Wall", "Wall", "Door", "Wall", "Bed", "Table", "Cushion"} do
  for row, stuff in ipairs{"Item_Wood", "Item_RockBrown"} do
    local x = i <= 5 and i - 7 or (i - 7) * 3
    local building = things:AddBuildingThing(at(x, row * 3 - (i <= 5 and 6 or 8)), what, map, stuff)
    if building then
      building:BuildFinish(true)
      if i ~= 1 then building:ReduceDamage(building.MaxHp * 2, people[0]) end
    end
  end
end
T.MainManager.Instance:Play(1, false)
game.run(1)
steps.tidy()
steps.look("ruins")

-- The news of them leads there.
local news = T.Wnd_GameMain.Instance.UIInfo.m_msg
local destroyed
for message in require "each"(T.MessageMgr.Instance.m_mapLevelMsg) do
  if message._AttributID == 80 then destroyed = message end
end
player.press(player.find(function(e) return e.m_n6 and e.m_n6.text == destroyed:GetDesc() and e.m_n14.text ~= "" end, news))
player.press(player.waitUntil("the single news", function()
  return player.find(function(e) return e.m_n6 and e.m_n6.text == destroyed:GetDesc() and e.m_n14.text == "" end, news)
end))
local chosen = ui.BasicMode.CurSelectThing
assert(chosen and chosen.BuildingState == T.g_emBuildingState.Destroied, "the news doesn't lead to the ruin")
steps.look("led")
game.noErrors()
