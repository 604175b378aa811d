-- Living with a running game by mouse and keys alone: local living = require "living"
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local Type = T.g_emThingType
local living = {}

local function screen() return T.Wnd_GameMain.Instance.contentPane end
local function map() return T.World.Instance.map end

-- Reads what has come up, and lets the game go on.
function living.tidy()
  local root = T.UI.Root.instance()
  for _ = 1, 20 do
    local covered = root.hasModalWindow or steps.shown("Wnd_TreasureBook")
      or not player.reaches(screen().m_n151.m_goStopBtn)
    if T.MainManager.Instance.Runing and not covered then return end
    local story = steps.shown("Wnd_StorySelect")
    if story and not steps.shown("Wnd_Message") then
      game.frames(60)
      player.press(story.contentPane.m_selection:getChildAt(0))
    elseif T.MainManager.Instance.syspause > 0 or covered then
      game.key("Escape")
    else
      player.press(screen().m_n151.m_goStopBtn)
    end
  end
  error("the game doesn't go on")
end

-- Lets days pass, or less if `done` answers something.
function living.pass(days, done)
  local limit = T.MainManager.Instance.PassedSeconds + days * 600
  while not (done and done()) do
    if T.MainManager.Instance.PassedSeconds >= limit then return false end
    living.tidy()
    game.pace(0.25)
    game.frames(15)
    game.pace()
  end
  living.tidy()
  return true
end

function living.await(what, days, done)
  assert(living.pass(days, done), "waited in vain for " .. what)
end

-- The middle of the screen, where no panel lies
local function inReach(key)
  local x, y = player.placeOfCell(key)
  return math.abs(x / game.width - 0.5) < 0.22 and math.abs(y / game.height - 0.5) < 0.12
end

-- Moves the camera by its keys until the cell is well in view.
function living.lookAt(key)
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

function living.nearest(home, fits)
  local around = T.GridMgr.Inst:GetSpiralAroundGrid(home, 30)
  for i = 0, around.Count - 1 do
    if fits(around[i]) then return around[i] end
  end
  error("there is no such cell")
end

-- The corners of a free rectangle near home, with a way around it
local taken = {}
function living.site(home, width, height)
  local size = map().Size
  local function each(corner, test)
    for x = -1, width do
      for y = -1, height do
        if not test(corner + x + y * size) then return false end
      end
    end
    return true
  end
  local corner = living.nearest(home, function(corner)
    return each(corner, function(key)
      local plant = map().Things:GetThingAtGrid(key, Type.Plant)
      return not taken[key] and map():CheckGridWalkAble(key, true) and not map().Things:GetThingAtGrid(key, Type.Item)
        and not map().Things:GetThingAtGrid(key, Type.Building) and not T.AreaMgr.Instance:CheckArea(key, "Plant")
        and (not plant or plant.def.Plant.Kind == T.g_emPlantKind.LowPlant)
        and not map().Terrain:GetTerrain(key).Name:find("Water")
    end)
  end)
  each(corner, function(key) taken[key] = true return true end)
  return corner, corner + width - 1 + (height - 1) * size
end

local function layOut(from, to)
  if to and to ~= from then player.dragCells(from, to) else player.clickCell(from) end
  game.frames(2)
  if screen().m_n157.showing then player.confirmOnMap() end
end

local function leaveMode()
  local logic = T.UILogicMgr.Instance
  for _ = 1, 4 do
    if logic.Mode == logic.DefaultMode and not screen().m_MainList.showing then return end
    game.key("Escape")
  end
  error("Escape doesn't lead back")
end

function living.order(name, from, to)
  living.lookAt(to or from)  -- the upper end: above it lies the place that cancels a drag
  living.tidy()
  player.press(screen().m_cmds:getChild(name))
  layOut(from, to)
  leaveMode()
end

-- Leafs through the build menu.
local function offer(name)
  local panel = screen().m_MainList
  for tab = 0, panel.m_ListType.numItems - 1 do
    player.press(panel.m_ListType:getChildAt(tab))
    for label = 0, panel.m_ListLable.numItems - 1 do
      if label > 0 then player.press(panel.m_ListLable:getChildAt(label)) end
      if panel.m_List:getChild(name) then return panel.m_List:getChild(name).m_n103 end
    end
  end
  error(name .. " isn't offered")
end

function living.build(name, from, to)
  living.lookAt(to or from)
  living.tidy()
  player.press(screen().m_MainMenu:getChild("Building"))
  player.press(offer(name))
  layOut(from, to)
  steps.look("build")
  leaveMode()
  assert(map().Things:GetThingAtGrid(from, Type.Building), name .. " isn't planned")
  return {name = name, key = from}
end

function living.select(npc)
  if T.UILogicMgr.Instance.BasicMode.CurSelectThing == npc then return end
  player.press(player.find(function(element) return element.data4 == npc end, screen()))
  game.frames(20)
end

-- Somebody's button
function living.act(npc, caption)
  living.select(npc)
  player.press(player.waitUntil(caption, function() return player.captioned(caption, screen()) end, 30))
end

return living
