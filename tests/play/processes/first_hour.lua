-- From the main menu to the first breakthrough and a save, by mouse and keys alone; first_hour_continued.lua goes on.
--   tolvaran --user-dir DIR [--language cn] [--size 1920x1080] --pictures --headless first_hour.lua [PICTURE FOLDER]
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local Type = T.g_emThingType
local chinese = T.TFMgr.Instance.IsSimpleChinese

-- A new game on a known map

local menu = steps.menu()
steps.look("menu")
player.press(menu.m_n6)
local setup = steps.classic()
player.press(setup.contentPane.m_n271:getChildAt(0))
player.press(setup.contentPane.m_n285:getChildAt(0))
player.press(setup.contentPane.m_n267)
player.press(setup.contentPane.m_n240)
steps.answer("valley")
player.press(setup.contentPane.m_n243)
steps.look("set-up")

-- Three disciples: the lead with an experience, one rolled anew, one made from a name

local people = steps.begin(setup)
local tabs, panel = people.contentPane.m_n67, people.contentPane.m_PropertyPanel
player.press(panel.m_n143.m_n149:getChildAt(0))
steps.look("lead")
player.press(tabs:getChildAt(1))
player.press(panel.m_n48)
player.press(tabs:getChildAt(2))
player.press(panel.m_n78)
steps.personNamed(chinese and "林" or "Lin", chinese and "清" or "Qing")
steps.enter(people, "Valley")

local map, screen = T.World.Instance.map, T.Wnd_GameMain.Instance.contentPane
local disciples = map.Things:GetPlayerActiveNpcs()
assert(disciples.Count == 3, "not three disciples have come")
local home = disciples[0].Key

-- Living with the game

-- Reads what has come up, and lets the game go on.
local function tidy()
  local root = T.UI.Root.instance()
  for _ = 1, 20 do
    local covered = root.hasModalWindow or not player.reaches(screen.m_n151.m_goStopBtn)
    if T.MainManager.Instance.Runing and not covered then return end
    local story = steps.shown("Wnd_StorySelect")
    if story then
      game.frames(60)
      player.press(story.contentPane.m_selection:getChildAt(0))
    elseif T.MainManager.Instance.syspause > 0 or covered then
      game.key("Escape")
    else
      player.press(screen.m_n151.m_goStopBtn)
    end
  end
  error("the game doesn't go on")
end

local function await(what, days, done)
  local limit = T.MainManager.Instance.PassedSeconds + days * 600
  while not done() do
    assert(T.MainManager.Instance.PassedSeconds < limit, "waited in vain for " .. what)
    tidy()
    game.pace(0.25)
    game.frames(15)
    game.pace()
  end
  tidy()
end

-- The middle of the screen, where no panel lies
local function inReach(key)
  local x, y = player.placeOfCell(key)
  return math.abs(x / game.width - 0.5) < 0.22 and math.abs(y / game.height - 0.5) < 0.12
end

-- Moves the camera by its keys until the cell is well in view.
local function lookAt(key)
  for _ = 1, 400 do
    if inReach(key) then return game.frames(8) end
    local x, y = player.placeOfCell(key)
    x, y = x / game.width - 0.5, y / game.height - 0.5
    local way = math.abs(x) > math.abs(y) and (x > 0 and "D" or "A") or (y > 0 and "S" or "W")
    game.key{down = way}
    game.key{up = way}
  end
  error("the camera doesn't get there")
end

local function nearest(fits)
  local around = T.GridMgr.Inst:GetSpiralAroundGrid(home, 30)
  for i = 0, around.Count - 1 do
    if fits(around[i]) then return around[i] end
  end
  error("there is no such cell")
end

-- The corners of a free rectangle, with a way around it
local taken = {}
local function site(width, height)
  local function each(corner, test)
    for x = -1, width do
      for y = -1, height do
        if not test(corner + x + y * map.Size) then return false end
      end
    end
    return true
  end
  local corner = nearest(function(corner)
    return each(corner, function(key)
      local plant = map.Things:GetThingAtGrid(key, Type.Plant)
      return not taken[key] and map:CheckGridWalkAble(key, true) and not map.Things:GetThingAtGrid(key, Type.Item)
        and (not plant or plant.def.Plant.Kind == T.g_emPlantKind.LowPlant) and not map.Terrain:GetTerrain(key).Name:find("Water")
    end)
  end)
  each(corner, function(key) taken[key] = true return true end)
  return corner, corner + width - 1 + (height - 1) * map.Size
end

local function layOut(from, to)
  if to and to ~= from then player.dragCells(from, to) else player.clickCell(from) end
  game.frames(2)
  if screen.m_n157.showing then player.press(screen.m_n157) end
end

local function leaveMode()
  local logic = T.UILogicMgr.Instance
  for _ = 1, 4 do
    if logic.Mode == logic.DefaultMode and not screen.m_MainList.showing then return end
    game.key("Escape")
  end
  error("Escape doesn't lead back")
end

local function order(name, from, to)
  lookAt(to or from)  -- the upper end: above it lies the place that cancels a drag
  tidy()
  player.press(screen.m_cmds:getChild(name))
  layOut(from, to)
  leaveMode()
end

-- Leafs through the build menu.
local function offer(name)
  local panel = screen.m_MainList
  for tab = 0, panel.m_ListType.numItems - 1 do
    player.press(panel.m_ListType:getChildAt(tab))
    for label = 0, panel.m_ListLable.numItems - 1 do
      if label > 0 then player.press(panel.m_ListLable:getChildAt(label)) end
      if panel.m_List:getChild(name) then return panel.m_List:getChild(name).m_n103 end
    end
  end
  error(name .. " isn't offered")
end

local function build(name, from, to)
  lookAt(to or from)
  tidy()
  player.press(screen.m_MainMenu:getChild("Building"))
  player.press(offer(name))
  layOut(from, to)
  steps.look("build")
  leaveMode()
  assert(map.Things:GetThingAtGrid(from, Type.Building), name .. " isn't planned")
  return {name = name, key = from}
end

local function act(npc, caption)
  if T.UILogicMgr.Instance.BasicMode.CurSelectThing ~= npc then
    player.press(player.find(function(element) return element.data4 == npc end, screen))
  end
  player.press(player.waitUntil(caption, function() return player.captioned(caption, screen) end, 30))
end

-- Orders, a wall, beds, and a store for the food

local methods = steps.window("Wnd_SelectGongs2")
steps.look("first-method")
player.press(methods.closeButton)
game.frames(120)
tidy()
await("the teacher to speak", 1, function() return T.GlobleDataMgr.Instance:GetInt("ShowTreasureBookAuto", 1) == 0 end)
steps.look("arrival")
player.press(screen.m_n151.m_speedBtn)
player.press(screen.m_n151.m_speedBtnList:getChildAt(1))

local store, storeEnd = site(4, 3)
order("AreaStorage", store, storeEnd)
local tree = map.Things:GetThingAtGrid(nearest(function(key)
  local plant = map.Things:GetThingAtGrid(key, Type.Plant)
  return plant and plant.def.Name:find("^Tree") and plant.GrowProgress > 60
end), Type.Plant)
order("Log", tree.Key)
local built = {
  build("Wall", site(3, 1)),
  build("Bed", (site(1, 2))),
  build("Well", (site(2, 2))),
  build("TrainingGround", (site(2, 2))),
}

order("AreaStorage", site(3, 2))  -- tools and weapons fill half of the first

await("the tree to fall", 2, function() return not tree.IsValid end)
for _, plan in ipairs(built) do
  await(plan.name, 2, function()
    return map.Things:GetThingAtGrid(plan.key, Type.Building).BuildingState == T.g_emBuildingState.Working
  end)
end
await("food in the store", 2, function()
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(Type.Item)) do
    if item.SpaceThing and item.def.Item.Food then return true end
  end
end)
lookAt(store)
steps.look("settled")

-- The first with a foundation takes up a method, and practises it up to its first neck

local pupil
await("a foundation", 8, function()
  for i = 0, disciples.Count - 1 do
    if disciples[i].Practice.IsZhuJi then pupil = disciples[i] end
  end
  return pupil
end)
act(pupil, "晋升内门")
methods = steps.window("Wnd_SelectGongs2")
steps.look("method")
player.press(methods.contentPane.m_n39)
if steps.shown("Wnd_Message") then steps.confirm() end
await("the first neck", 8, function() return pupil.Practice.TouchNeck end)

-- Who fails tries again.
local function tryBreakthrough()
  await("strength", 3, function() return pupil.CanDoMagic and pupil.LingV >= pupil.MaxLing * 0.99 end)
  act(pupil, "突破")
  local window = steps.window("Wnd_BrokenNeck")
  steps.look("breakthrough")
  player.press(window.contentPane.m_n145)
  local place = site(1, 1)
  lookAt(place)
  game.frames(200)  -- a message that lies over the place has gone
  player.clickCell(place)
  game.frames(2)
  assert(window.key == place and window.contentPane.m_keyps.numItems == 2, "the window doesn't judge the place")
  steps.look("place")
  player.press(steps.window("Wnd_ImmerseCMD").contentPane.m_n1)
  if steps.shown("Wnd_Message") then steps.confirm() end
  assert(pupil:CheckCommandSingle("BrokenNeck"), "no breakthrough is ordered")
  steps.look("ordered")
  if window.isShowing then player.press(window.closeButton) end
  await("the attempt", 2, function() return not pupil:CheckCommandSingle("BrokenNeck") end)
end
for _ = 1, 8 do
  if pupil.Practice.TouchNeck then tryBreakthrough() end
end
assert(pupil.Practice.StageIndex == 1, "nobody breaks through")
steps.look("broken-through")

-- Saving and leaving

local function system(entry)
  player.press(screen.m_MainMenu2:getChild("System"))
  player.press(player.captioned(entry, steps.window("Wnd_SystemPanel")))
end
local function lastSaved()
  return T.SaveMapHelper.ReadSlot(T.GameWatch.Instance.LoadFileID).MainSave.Head.GameTime
end
local before = lastSaved()
system("存档")
local saving = steps.window("Wnd_SelectSave")
player.press(saving.contentPane.m_n78)
player.waitUntil("the save", function() return lastSaved() > before and not T.GameWatch.Instance.Saving end)
steps.confirm()
steps.look("saved")
player.press(saving.closeButton)
system("返回主菜单")
if steps.shown("Wnd_Message") then steps.confirm() end
player.waitUntil("the end of the game", function() return not T.GameWatch.InGame end)
player.press(steps.menu().m_n92)
game.frames(2)
assert(not game.running(), "the program doesn't end")
