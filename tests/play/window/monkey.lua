-- A monkey in a village presses whatever it sees: nothing may crash, and no error may be logged.
--   tolvaran --pictures --headless monkey.lua [SEED [ACTIONS [PICTURE]]]
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local function argument(i) return arg.Count > i and arg[i] or nil end
local seed = tonumber(argument(0)) or 1
local actions = tonumber(argument(1)) or os.getenv("TOLVARAN_LONG") and 20000 or 600
local random = math.random
math.randomseed(seed)
local function pick(list) return list[random(#list)] end

game.new{seed = "valley", size = 96}
game.run(1)
local at = dofile(debug.getinfo(1, "S").source:match("@(.*/)") .. "../support/village.lua")(6)
T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].Practice:Up2Disciple("Gong_1_Shui")
if seed % 2 == 1 then  -- a founded sect opens more windows
  T.SchoolMgr.Instance:CreateSchool()
  T.SchoolMgr.Instance.UnLockLevel = 9
  T.World.Instance.map.Things:GetPlayerActiveNpcs()[1].Practice:Up2Disciple("Body_Gong_3", 1)
end
game.attend()

-- What can be pressed

local Leaving = T.TFMgr.Get("返回主菜单")
local chinese = {}  -- texts that it has seen, with the names of their elements

local function gather(holder, found)
  for i = 0, (holder.childCount or 0) - 1 do
    local child = holder:getChildAt(i)
    if child.showing and child.text ~= Leaving then
      if (child.text or ""):find("[\xE4-\xE9]") then chinese[child.text] = child.name or "" end
      local reacts = child.selected ~= nil or child:listens(T.UI.EventType.Click) or tostring(child):find("TextInput")
      if reacts and child.touchable then found[#found + 1] = child end
      gather(child, found)
    end
  end
  return found
end

-- Closing is rare, or it would never get deep into a window.
local function something()
  local found = gather(T.UI.Root.instance(), {})
  while #found > 0 do
    local element = table.remove(found, random(#found))
    local closes = tostring(element):find("Close") or tostring(element):find("ComeBack")
    if player.reaches(element) and (not closes or random(4) == 1) then return element end
  end
end

local function describe(element)
  local path = element.text or ""
  while element.parent.parent do element, path = element.parent, ("%s.%s"):format(element.name, path) end
  return ("%s %s"):format(element, path)
end

local function anywhere() return random(game.width) - 1, random(game.height) - 1 end

local function someThing()
  local things = T.World.Instance.map.Things
  local people = things:GetPlayerActiveNpcs()
  if people.Count > 0 and random(2) == 1 then return people[random(people.Count) - 1].Key end
  for _ = 1, 50 do
    local key = at(random(-12, 12), random(-8, 9))
    if things:GetThingsAtGrid(key) then return key end
  end
  return at(0, 0)
end

local Keys = {"Space", "Equals", "Minus", "Tab", "Return", "Delete", "Backspace", "Slash", "Alpha1", "Alpha2", "PageUp"}
for letter in ("ABCDEFGHIJKLMNOPQRSTUVWXYZ"):gmatch(".") do Keys[#Keys + 1] = letter end
for i = 1, 8 do Keys[#Keys + 1] = "F" .. i end
local Texts = {"3", "-1", "99999999999", "wood", "Ünï", " ", "[b]{0}%s<a>", "../x", ("long "):rep(20)}

-- What it does, and how often

local done = {}
local function note(...) done[#done + 1] = table.concat({...}, " ") end

local function pressWith(button)
  return function()
    local element = something()
    if not element then return game.key("Escape") end
    note("press", button, describe(element))
    player.press(element, button)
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
    player.hover(element)
    game.frames(40)
  end},
  {12, function()
    local key = someThing()
    note("click cell", key)
    T.MapCamera.Instance:LookKey(key)
    game.frames(1)
    player.clickCell(key)
  end},
  {5, function()
    note("click")
    local x, y = anywhere()
    player.click(x, y, random(4) == 1 and 1 or 0)
  end},
  {6, function()
    note("drag")
    local x, y = anywhere()
    player.drag(x, y, x + random(-200, 200), y + random(-150, 150), pick{0, 0, 0, 1, 2})
  end},
  {2, function()
    note("wheel")
    game.wheel(random(-3, 3))
  end},
  {10, function()
    local held, key = random(4) == 1 and pick{"LeftShift", "LeftControl"}, pick(Keys)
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
    if T.MainManager.Instance.playerpause then game.key("Space") end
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

-- Lessons and endings lead into the menu. From there it goes on with the game that was saved last.
local function comeBack()
  player.waitUntil("the game", function()
    local menu = T.Wnd_MainMenu.Instance
    if T.GameWatch.InGame then return T.Wnd_GameMain.Ready end  -- it may load one
    return menu and menu.isShowing and not T.Wnd_MainMenu.InProgress
  end, 6000)
  if T.GameWatch.InGame then return end
  note("go on from the menu")
  for _ = 1, 20 do
    if not T.UI.Root.instance().hasAnyPopup and T.UI.Root.instance().topWindow == T.Wnd_MainMenu.Instance then break end
    game.key("Escape")
    game.frames(10)
  end
  steps.goOn()
end

for i = 1, actions do
  leaveIfBored()
  local fine, errors = pcall(pick(lots))
  game.frames(2)
  local back, stuck = pcall(comeBack)
  errors = (fine and "" or errors .. "\n") .. (back and "" or stuck .. "\n") .. game.errors()
  if errors ~= "" and argument(2) then game.shot(argument(2)) end
  assert(errors == "", ("seed %d, action %d:\n  %s\n%s"):format(
    seed, i, table.concat(done, "\n  ", math.max(1, #done - 7)), errors))
end
if argument(2) then game.shot(argument(2)) end
if not T.TFMgr.Instance.IsSimpleChinese then
  for text, name in pairs(chinese) do print("untranslated in " .. name, text) end
end
for window in pairs(met) do print("met", window) end
