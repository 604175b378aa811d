-- A monkey presses whatever it sees: nothing may crash, and no error may be logged. The same seed does the same on
-- every machine.
--   tolvaran --pictures --headless monkey.lua [SEED [ACTIONS [START [PICTURE]]]]
-- START: where it begins, one of `starts` or the file of a save. With TOLVARAN_REPLAY=1 it stays in that game, which is
-- recorded and must happen once more.
local player, steps, recorder = require "player", require "steps", require "recorder"
local T = CS.Tolvaran
local function argument(i) return arg.Count > i and arg[i] or nil end
local seed = tonumber(argument(0)) or 1
local actions = tonumber(argument(1)) or os.getenv("TOLVARAN_LONG") and 20000 or 600
local start, picture = argument(2) or "village", argument(3)
function steps.look() end  -- it would take the seed for a folder

-- The game's scripts may draw from Lua's own numbers.
local state = seed
local function random(from, to)
  if not to then from, to = 1, from end
  state = state * 6364136223846793005 + 1442695040888963407
  return from + (state >> 33) % (to - from + 1)
end
local function pick(list) return list[random(#list)] end

-- Where it begins

local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end

local function village()
  game.new{seed = "valley", size = 96}
  game.run(1)
  require "village"(6)
  people()[0].Practice:Up2Disciple("Gong_1_Shui")
  if seed % 2 == 0 then return end
  T.SchoolMgr.Instance:CreateSchool()  -- it opens more windows
  T.SchoolMgr.Instance.UnLockLevel = 9
  people()[1].Practice:Up2Disciple("Body_Gong_3", 1)
end

local starts = {
  village = village,
  menu = function() steps.menu() end,
  editor = function() require("map_editing").new("valley") end,
  fight = function()
    local trips = require "trips"
    trips.go(pick{"Place_SouthMount", "Place_Desert", "Place_SouthForest", "Place_FertileField1"}, trips.sect(2))
  end,
  adventure = function() require("adventures").enter("SunkenPalace", require("trips").sect(3)) end,
}

-- What can be pressed

local Leaving = T.TFMgr.Get("返回主菜单")
local function quits(element)
  local menu = T.Wnd_MainMenu.Instance
  return menu and menu.contentPane and element == menu.contentPane.m_n92
end
local records = os.getenv("TOLVARAN_REPLAY")
local Outside = {"System", "Sav", "Teach", "Setting", "MainMenu"}  -- windows beside the game
local function leaves(element)
  if quits(element) then return true end
  local name = tostring(element) .. (element.name or "")
  for _, word in ipairs(Outside) do
    if records and name:find(word) then return true end
  end
end
local chinese = {}  -- texts that it has seen, with the names of their elements

local function gather(holder, found)
  for i = 0, (holder.childCount or 0) - 1 do
    local child = holder:getChildAt(i)
    if child.showing and not leaves(child) then
      if (child.text or ""):find("[\xE4-\xE9]") then chinese[child.text] = child.name or "" end
      local reacts = child.selected ~= nil or child:listens(T.UI.EventType.Click) or tostring(child):find("TextInput")
      if reacts and child.touchable then found[#found + 1] = child end
      gather(child, found)
    end
  end
  return found
end

-- Going back is rare, or it would never get deep into a window.
local function isWayBack(element)
  return element.text == Leaving or tostring(element):find("Close") or tostring(element):find("ComeBack")
end

local function something()
  local found = gather(T.UI.Root.instance(), {})
  while #found > 0 do
    local element = table.remove(found, random(#found))
    if player.reaches(element) and (not isWayBack(element) or random(4) == 1) then return element end
  end
end

local function describe(element)
  local path = element.text or ""
  while element.parent.parent do element, path = element.parent, ("%s.%s"):format(element.name, path) end
  return ("%s %s"):format(element, path)
end

local function anywhere() return random(game.width) - 1, random(game.height) - 1 end

local function someThing()
  local map, ours = T.World.Instance.map, people()
  if ours.Count > 0 and random(2) == 1 then return ours[random(ours.Count) - 1].Key end
  local middle, size = map.BornCenter, map.Size
  for _ = 1, 50 do
    local key = middle + random(-12, 12) + size * random(-8, 9)
    if map.Things:GetThingsAtGrid(key) then return key end
  end
  return middle
end

local Keys = {"Space", "Equals", "Minus", "Tab", "Return", "Delete", "Backspace", "Slash", "Alpha1", "Alpha2", "PageUp"}
for letter in ("ABCDEFGHIJKLMNOPQRSTUVWXYZ"):gmatch(".") do Keys[#Keys + 1] = letter end
for i = 1, 8 do Keys[#Keys + 1] = "F" .. i end
local Texts = {"3", "-1", "99999999999", "wood", "Ünï", " ", "[b]{0}%s<a>", "../x", ("long "):rep(20)}

-- What it does, and how often

local done = {}
local trace = os.getenv("TOLVARAN_TRACE") and io.open(os.getenv("TOLVARAN_TRACE"), "w")
local function note(...)
  done[#done + 1] = table.concat({...}, " ")
  if trace then trace:write(done[#done], "\n"):flush() end
end

local function pressWith(button)
  return function()
    local element = something()
    if not element then return game.key("Escape") end
    note("press", button, describe(element))
    local x, y = player.placeOf(element)
    player.click(x, y, button)  -- also if a window has just opened over it
    if T.UI.Root.instance().focus and random(2) == 1 then game.type(pick(Texts)) end
  end
end

local Deeds = {
  {50, pressWith(0)},
  {3, pressWith(1)},
  {4, function()
    local element = something()
    if not element then return end
    note("rest on", describe(element))
    player.point(player.placeOf(element))
    game.frames(40)
  end},
  {12, function()
    if not T.GameWatch.InGame then return end
    local key = someThing()
    note("click cell", key)
    T.MapCamera.Instance:LookKey(key)
    game.frames(1)
    if T.GameWatch.InGame then player.clickCell(key) end  -- it may just have left
  end},
  {5, function()
    local x, y = anywhere()
    note("click", x, y)
    player.click(x, y, random(4) == 1 and 1 or 0)
  end},
  {6, function()
    local x, y = anywhere()
    note("drag", x, y)
    player.drag(x, y, x + random(-200, 200), y + random(-150, 150), pick{0, 0, 0, 1, 2})
  end},
  {2, function()
    note("wheel")
    game.wheel(random(-3, 3))
  end},
  {10, function()
    local held, key = random(4) == 1 and pick{"LeftShift", "LeftControl"}, pick(Keys)
    if records and key == "S" then return end  -- with Control it saves, which is no part of a recorded game
    note("key", held or "", key)
    if held then game.key{down = held} end
    game.key(key)
    if held then game.key{up = held} end
  end},
  {4, function()
    note("Escape")
    game.key("Escape")
  end},
  {4, function()
    note("wait")
    if T.GameWatch.InGame and T.MainManager.Instance.playerpause then game.key("Space") end
    game.pace(0.25)
    game.frames(20)
    game.pace()
  end},
}
local lots = {}
for _, deed in ipairs(Deeds) do
  for _ = 1, deed[1] do lots[#lots + 1] = deed[2] end
end

-- In a window with many buttons it would hardly ever find the one that leads out.
local met, top, since = {}, nil, 0
local function leaveIfBored()
  local window = T.UI.Root.instance().topWindow
  met[tostring(window):match("[%w_]*$")] = true
  top, since = window, window == top and since + 1 or 0
  if since > 40 and window and player.reaches(window.closeButton) then player.press(window.closeButton) end
end

-- Scenes change under its hands. In the menu it looks around for a while, and goes on with the game saved last.
local MenuStay, inMenu = start == "menu" and actions or 60, 0
local function comeBack()
  player.waitUntil("the game", function()
    if T.GameWatch.InGame then return T.Wnd_GameMain.Ready or steps.shown("Wnd_NpcGentrate") or steps.shown("Wnd_NewGameName") end
    return T.Wnd_MainMenu.Instance and not T.Wnd_MainMenu.InProgress
  end, 6000)
  inMenu = T.GameWatch.InGame and 0 or inMenu + 1
  if inMenu <= MenuStay then return end
  note("go on from the menu")
  for _ = 1, 20 do
    if not T.UI.Root.instance().hasAnyPopup and T.UI.Root.instance().topWindow == T.Wnd_MainMenu.Instance then break end
    game.key("Escape")
    game.frames(10)
  end
  T.Wnd_MainMenu.Instance.contentPane.m_Mode.selectedIndex = 0  -- it may show the page of the map editor
  T.SaveMapHelper.BuildSaveMap()
  if T.SaveMapHelper.AllSaves.Count > 0 then return steps.goOn() end
  game.attend(false)  -- nobody asks for a name
  village()
  game.attend()
end

-- Lessons say so when their window is gone: it may have closed it.
local LessonDisturbed = T.TFMgr.Get("查找{0}-{1}-{2}失败,请跳过"):match("[^}]*$")
local UnknownLand = "Missing Biomen"  -- typed into the map editor's settings
local function errorsSince()
  local all = {}
  for line in game.errors():gmatch("[^\n]+") do
    if not line:find(LessonDisturbed, 1, true) and not line:find(UnknownLand, 1, true) then all[#all + 1] = line end
  end
  return table.concat(all, "\n")
end

game.repeatable()
if starts[start] then
  starts[start]()
else
  game.load(game.adopt(start))
end
if records then recorder.begin(5) end
game.attend()
game.errors()
for i = 1, actions do
  if records and not recorder.runs() then break end
  leaveIfBored()
  local fine, errors = pcall(pick(lots))
  game.frames(2)
  local back, stuck = pcall(comeBack)
  assert(game.running(), "it has quit")
  errors = (fine and "" or errors .. "\n") .. (back and "" or stuck .. "\n") .. errorsSince()
  if errors ~= "" and picture then game.shot(picture) end
  assert(errors == "", ("seed %d, action %d:\n  %s\n%s"):format(
    seed, i, table.concat(done, "\n  ", math.max(1, #done - 7)), errors))
end
if records then recorder.again() end
if picture then game.shot(picture) end
if not T.TFMgr.Instance.IsSimpleChinese then
  for text, name in pairs(chinese) do print("untranslated in " .. name, text) end
end
for window in pairs(met) do print("met", window) end
