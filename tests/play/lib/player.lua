-- What a player does with mouse and keys, and no more than a player could: local player = require "player"
-- Beside it stand game.key("Escape"), game.key{down = "LeftShift"}, game.type("text"), game.wheel(1), game.frames(n).
local T = CS.Tolvaran
local player = {}

function player.point(x, y) game.mouse{x = x, y = y} end

local function pathOf(element)
  if not element then return "nothing" end
  local name = element.name or "?"
  return element.parent and pathOf(element.parent) .. "." .. name or name
end

-- The button alone, on whatever is there.
function player.tap(x, y, button)
  game.mouse{x = x, y = y, down = button or 0}
  game.mouse{x = x, y = y, up = button or 0}
end

-- The news of an achievement stays for a minute; a click sends it away.
local function uncover(x, y)
  local note = T.Wnd_AchievementShow.Instance
  if not (note and note.isShowing) then return end  -- while a game is left there is none
  game.frames(1)  -- it comes to the front again
  while pathOf(game.hit{x = x, y = y}):find("AchievementShow") do
    player.tap(x, y)
    game.frames(30)  -- or the next one would make it a double click
  end
end

-- A window that has just come up by itself takes no press.
local function read(x, y)
  while game.unread{x = x, y = y} do game.frames(1) end
end

-- button: 0 or nothing for the left one, 1 for the right one
function player.click(x, y, button)
  uncover(x, y)
  read(x, y)
  player.point(x, y)
  player.tap(x, y, button)
end

function player.drag(x, y, toX, toY, button)
  uncover(x, y)
  player.point(x, y)
  game.mouse{x = x, y = y, down = button or 0}
  player.point((x + toX) / 2, (y + toY) / 2)
  player.point(toX, toY)
  game.mouse{x = toX, y = toY, up = button or 0}
end

-- Lets frames pass until done() answers something, and returns that.
function player.waitUntil(what, done, frames)
  for _ = 0, frames or 600 do
    local result = done()
    if result then return result end
    game.frames(1)
  end
  error("waited in vain for " .. what, 2)
end

-- The real main menu, with which the program begins. From here on every question waits for the player.
function player.menu()
  game.attend()
  return player.waitUntil("the menu", function()
    local menu = T.Wnd_MainMenu.Instance
    return menu and menu.isShowing and menu
  end)
end

-- In rapid mode, in which the map isn't drawn.
function player.rapidly(act)
  local settings, main = T.GlobleDataMgr.Instance, T.MainManager.Instance
  local speed = main.gamespeed
  settings:SetInt("OpenTopSpeedMode", 1)
  main:Play(T.Wnd_GameSpeedBtn.TopSpeed, false)
  local result = act()
  settings:SetInt("OpenTopSpeedMode", 0)
  main:Play(speed, false)
  return result
end

-- Elements

local function holds(holder, element)
  while element and element ~= holder do element = element.parent end
  return element ~= nil
end

function player.placeOf(element)
  local at = element:toGlobal(T.Vector2(element.width / 2, element.height / 2))
  return at.x, at.y
end

-- Whether a click at its middle would meet it; else also why not.
function player.reaches(element)
  if not element then return false, "there is no such element" end
  if not element.showing then return false, pathOf(element) .. " isn't shown" end
  local x, y = player.placeOf(element)
  if x < 0 or y < 0 or x >= game.width or y >= game.height then return false, pathOf(element) .. " is off the screen" end
  local met = game.hit{x = x, y = y}
  if not holds(element, met) then return false, pathOf(element) .. " is covered by " .. pathOf(met) end
  return true
end

-- Moves the mouse onto it, once a window that is just opening has come to rest.
function player.hover(element)
  if element and element.showing and not pathOf(element):find("AchievementShow") then uncover(player.placeOf(element)) end
  for i = 1, 15 do
    if player.reaches(element) then break end
    if element and element.showing then  -- answers that open under the mouse wait until it moves
      local x, y = player.placeOf(element)
      player.point(x, y + i % 2)
    end
    game.frames(1)
  end
  local reached, why = player.reaches(element)
  if not reached then error(why, 2) end
  player.point(player.placeOf(element))
end

function player.press(element, button)
  player.hover(element)
  local x, y = player.placeOf(element)
  read(x, y)
  player.tap(x, y, button)
end

-- The first shown element below `holder` (nothing: the whole screen) that fits; topmost first.
function player.find(fits, holder)
  holder = holder or T.UI.Root.instance()
  for i = (holder.childCount or 0) - 1, 0, -1 do
    local child = holder:getChildAt(i)
    local found = child.showing and (fits(child) and child or player.find(fits, child))
    if found then return found end
  end
end

-- The element that shows this Chinese text, in whatever language the game runs.
function player.captioned(text, holder)
  local shown, order = T.TFMgr.Get(text), T.TFMgr.Get("order:" .. text)
  return player.find(function(element) return element.text == shown or element.text == order end, holder)
end

-- What this Chinese text says before its first figure or name, in whatever language the game runs.
function player.beginning(text) return T.TFMgr.Get(text):match("^[^{]+") end

-- Replaces what stands in a text field.
function player.write(field, text)
  player.press(field)
  game.key{down = "LeftControl"}
  game.key("A")
  game.key{up = "LeftControl"}
  game.type(text)
end

-- The map

local function placeOf(corner)
  local at = T.Engine.Camera.main():worldToScreen(T.Vector3(corner.x + 0.5, corner.y + 0.5, 0))
  return at.x, game.height - at.y
end

function player.placeOfCell(key) return placeOf(T.GridMgr.Inst:Grid2Pos(key)) end

function player.clickCell(key, button)
  local x, y = player.placeOfCell(key)
  player.click(x, y, button)
end

-- On the figure, which may be between two cells, and beside another.
function player.placeOfPerson(npc) return placeOf(npc.view.Pos) end

function player.clickPerson(npc, button)
  local x, y = player.placeOfPerson(npc)
  player.click(x, y, button)
end

-- Confirms the place or the things that are chosen there.
function player.confirmOnMap() player.press(T.Wnd_GameMain.Instance.UIInfo.m_n157) end

function player.dragCells(from, to)
  local x, y = player.placeOfCell(from)
  player.drag(x, y, player.placeOfCell(to))
end

-- A row of a list that just grows. Who clicks as soon as it is there means what stood there before.
function player.settled(what, find)
  player.waitUntil(what, find)
  game.frames(20)
  return find()
end

function player.corners(text) return text:toGlobal(T.Vector2(0, 0)), text:toGlobal(T.Vector2(text.width, text.height)) end

function player.covers(one, other)
  local from, to = player.corners(one)
  local otherFrom, otherTo = player.corners(other)
  return from.x < otherTo.x and otherFrom.x < to.x and from.y < otherTo.y and otherFrom.y < to.y
end

return player
