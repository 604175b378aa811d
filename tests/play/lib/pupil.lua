-- Does what lessons ask for, by mouse and keys, and clicks only what their mask leaves open: local pupil = require "pupil"
local player, steps, each = require "player", require "steps", require "each"
local T = CS.Tolvaran
local Kind, Type = T.TeachTaskType, T.g_emThingType
local pupil = {}

local function lessons() return T.TeachingMgr.Instance end
local function map() return T.World.Instance.map end
local function layer() return T.Wnd_TeachShow.Instance.contentPane end
local function mask() return T.Wnd_TeachMash.Instance end

local function hole()
  local at = mask().contentPane.m_Hole
  return at:toGlobal(T.Vector2(at.width / 2, at.height / 2))
end

local function clickHole()
  local at = hole()
  player.click(at.x, at.y)
end

local function keysDown(names, act)
  for _, name in ipairs(names) do game.key{down = name} end
  act()
  for _, name in ipairs(names) do game.key{up = name} end
end

local function cellsOf(ids)
  local cells = {}
  for id in each(ids) do
    local thing = T.ThingMgr.Instance:FindThingByID(id)
    if thing then cells[#cells + 1] = thing.Key end
  end
  return cells
end

-- Corners of the smallest rectangle around the cells
local function corners(cells)
  local size = map().Size
  local x0, y0, x1, y1 = size, size, 0, 0
  for _, cell in ipairs(cells) do
    x0, x1 = math.min(x0, cell % size), math.max(x1, cell % size)
    y0, y1 = math.min(y0, cell // size), math.max(y1, cell // size)
  end
  return x0 + y0 * size, x1 + y1 * size
end

local function confirm()
  local button = T.Wnd_GameMain.Instance.contentPane.m_n157
  if button.showing and player.reaches(button) then player.press(button) end
end

local function layOut(cells)
  local from, to = corners(cells)
  if from == to then player.clickCell(from) else player.dragCells(from, to) end
end

local function list(of)
  local all = {}
  for one in each(of) do all[#all + 1] = one end
  return all
end

local Special = {Cancel = function() player.click(game.width / 2, game.height / 2, 1) end,
                 F1 = function() game.key("F1") end, F2 = function() game.key("F2") end,
                 LCtrl1 = function() keysDown({"LeftControl"}, function() game.key("Alpha1") end) end,
                 Num1 = function() game.key("Alpha1") end}

local function pressBinding(name)
  local keys = list(T.InputMgr.Instance:GetInputKeyData(name)._NewKey1)
  for i, key in ipairs(keys) do keys[i] = tostring(key):match("%w+$") end
  local last = table.remove(keys)
  keysDown(keys, function()
    game.key{down = last}
    game.frames(2)
    game.key{up = last}
  end)
end

local Do = {
  [Kind.ClickItem] = function() clickHole() end,
  [Kind.ClickArea] = function() clickHole() end,
  [Kind.ClickMapKey] = function(step)
    if step.MapKeyData.CMD == "" then return clickHole() end
    local cells = list(step.MapKeyData.Keys)
    for _, cell in ipairs(cellsOf(step.MapKeyData.Items)) do cells[#cells + 1] = cell end
    layOut(cells)
    game.frames(2)
    confirm()
  end,
  [Kind.ClickCodeKey] = function(step)
    local name = step.InputData.InputName
    if Special[name] then Special[name]() else pressBinding(name) end
  end,
  [Kind.HoverKey] = function(step)
    local cells = list(step.MapKeyData.Keys)
    local x, y = player.placeOfCell(cells[1] or cellsOf(step.MapKeyData.Items)[1])
    player.point(x, y)
    game.frames(60)
    player.click(x, y)  -- what it tells has been read
  end,
  [Kind.Draging] = function(step)
    local held = {}
    if step.DragingData.Shift == 1 then held[1] = "LeftShift" end
    if step.DragingData.Ctrl == 1 then held[#held + 1] = "LeftControl" end
    local cells = cellsOf(step.DragingData.Items)
    if step.DragingData.CMD == "Select" then  -- the frame goes around them
      local from, to = corners(cells)
      cells = {from - map().Size - 1, to + map().Size + 1}
    end
    keysDown(held, function() layOut(cells) end)
  end,
  [Kind.DrawArea] = function(step) layOut(list(step.AreaData.Keys)) end,
  [Kind.BluePrint] = function(step)
    local cells = {}
    for building in each(step.BlueprintData.Bulids) do cells[#cells + 1] = building.Key end
    if step.BlueprintData.Bulids[0].Name == "Wall" and #cells > 1 then layOut(cells) else
      for _, cell in ipairs(cells) do
        if lessons():CheckBlueprintKey(cell) then player.clickCell(cell) break end
      end
    end
    game.frames(2)
    confirm()
  end,
  [Kind.WaitDrawFu] = function()
    local window = steps.window("Wnd_FuPatinter").contentPane
    local paper = window.m_n46 or window
    local x, y = player.placeOf(paper)
    player.drag(x - 40, y - 40, x + 40, y + 40)
    player.press(window.m_n51)
  end,
}

local unplanned = 0

-- One frame of attention: what is on the screen now?
function pupil.attend()
  local shown = layer()
  if not shown then return end
  if shown.m_showchapter.selectedIndex == 1 then
    if shown.m_chaptertxt.text ~= "" then steps.look("chapter") player.press(shown.m_n29) end
    return
  end
  local step = lessons().step
  if not step then return end
  if steps.shown("Wnd_Message") and not shown.m_n5.visible and not (mask().isShowing and mask().BindObj) then
    unplanned = unplanned + 1  -- a step may ask for this answer soon
    return unplanned > 50 and steps.confirm()
  end
  unplanned = 0
  local treasure = steps.shown("Wnd_FaBaoInfo")
  if treasure then return player.press(treasure.contentPane.m_confirm) end
  if step.Type == Kind.HoverKey then return Do[step.Type](step) end
  if shown.m_n5.visible and not shown.m_n35.visible then
    return player.click(game.width / 2, game.height / 2)
  end
  if mask().isShowing and mask().BindObj and not mask().contentPane.m_Hole.hasTween and not lessons().NoQuit then
    if shown.m_n5.visible then return end
    return clickHole()
  end
  local act = Do[step.Type]
  if act and not lessons().NoQuit then act(step) end
end

-- Begins a lesson from the open list.
function pupil.pick(name)
  local window = steps.window("Wnd_Teaching").contentPane
  local groups, lessons = window.m_n111, window.m_n113
  for i = 0, groups.numItems - 1 do
    player.press(groups:getChildAt(i))
    game.frames(2)
    local entry = player.find(function(element) return element.data == name end, lessons)
    if entry then
      player.press(entry)
      game.frames(5)
      steps.look("chosen")
      return player.press(window.m_n114)
    end
  end
  error("no lesson " .. name, 2)
end

-- The same from the main menu. The lesson's first card stands there then.
function pupil.choose(name)
  player.press(steps.menu().m_n32)
  pupil.pick(name)
end

-- Reads a number of cards that come one after another.
function pupil.read(count)
  for i = 1, count do
    local card = steps.window("Wnd_Teach").contentPane
    game.frames(20)
    steps.look("card")
    player.press(card.m_n93)
    game.frames(20)
  end
end

function pupil.playUntil(done)
  for _ = 1, 3000 do
    if done() then return end
    pupil.attend()
    game.frames(4)
  end
  error("the lesson doesn't come so far", 2)
end

local function bears(element, name)
  if (element.text or ""):sub(1, #name) == name then return true end
  for i = 0, (element.childCount or 0) - 1 do
    if bears(element:getChildAt(i), name) then return true end
  end
  return false
end

-- What a text has in brackets is written on the button that the step points at.
local function checkNames(step)
  local button = mask().isShowing and not lessons().NoQuit and mask().BindObj
  if not step or step.Type ~= Kind.ClickUi or not button then return end
  for name in step.TaskDesc:gmatch("%[(.-)%]") do
    assert(bears(button, name), ("no button is called so: %s"):format(step.TaskDesc))
  end
end

-- Plays the running lesson up to its last card.
function pupil.learn(name)
  local tip = steps.window("Wnd_TeachingTip").contentPane
  steps.look(name)
  player.press(tip.m_n7)
  local last, since = nil, 0
  for _ = 1, 60000 do
    game.frames(4)
    if steps.shown("Wnd_TeachingTip") then return end
    assert(not lessons().Error, ("%s: nothing is found by the step\n%s"):format(name, last and T.TeachTask and tostring(last.TaskDesc)))
    if lessons().step ~= last then
      last, since = lessons().step, 0
      steps.look(name)
    end
    checkNames(last)
    since = since + 1
    if since > 900 then steps.look(name .. "-stuck") error(("%s: no way on in the step %s: %s"):format(name, tostring(last.Type), last.TaskDesc), 0) end
    pupil.attend()
  end
end

-- Plays the prologue, until the menu is back; returns what was said last.
function pupil.prologue()
  local last
  local function look(name)
    if name ~= last then steps.look("prologue") end
    last = name
  end
  for _ = 1, 100000 do
    game.frames(4)
    if not T.GameWatch.InGame and T.Wnd_MainMenu.Instance and T.Wnd_MainMenu.Instance.isShowing then return last end
    local talk, card = steps.shown("Wnd_TalkPanel"), steps.shown("Wnd_Teach")
    local covered = steps.shown("Wnd_TeachMash")
    if card then
      look(card.contentPane.m_title.text)
      player.press(card.contentPane.m_n93)
    elseif talk then
      player.click(game.width / 2, game.height / 2)
      game.frames(2)
      look(talk.contentPane.m_Txt.text)
    elseif covered and not covered.contentPane.m_Hole.hasTween and covered.contentPane.m_Hole.width > 0 then
      if not covered.BindObj or not lessons().NoQuit then
        look(T.Wnd_GameMain.Instance.contentPane.m_TeachPanel.text)
        clickHole()
      end
    elseif not covered and T.UILogicMgr.Instance and T.UILogicMgr.Instance.BasicMode then
      local wanted = T.UILogicMgr.Instance.BasicMode.JustThing
      local thing = wanted > 0 and T.ThingMgr.Instance:FindThingByID(wanted)
      if thing and T.UILogicMgr.Instance.BasicMode.CurSelectThing ~= thing then
        if thing.ThingType == T.g_emThingType.Npc then player.clickPerson(thing) else player.clickCell(thing.Key) end
      end
    end
  end
  error("the prologue doesn't end", 0)
end

return pupil
