-- Larger steps of a player in the real windows. With a folder as the script's argument, `look` leaves pictures there.
local player = require "player"
local T = CS.Tolvaran
local steps = {}

local folder, pictures = arg.Count > 0 and arg[0], 0
function steps.look(name)
  if not folder then return end
  game.frames(6)
  pictures = pictures + 1
  game.shot(("%s/%s-%02d.png"):format(folder, name, pictures))
end

-- The open window of this class, or nothing
function steps.shown(class)
  local root = T.UI.Root.instance()
  for i = root.childCount - 1, 0, -1 do
    local window = root:getChildAt(i)
    if tostring(window):find(class .. "%f[^%w_]") and window.showing then return window end
  end
end

function steps.window(class) return player.waitUntil(class, function() return steps.shown(class) end) end

-- Puts away what has come up.
function steps.tidy()
  for _ = 1, 20 do
    game.frames(2)
    local waits = T.MainManager.Instance.syspause > 0 or T.UI.Root.instance().hasModalWindow
    if not waits and not steps.shown("Wnd_TreasureBook") then return end
    game.key("Escape")
  end
end

-- Lets the game run on, whatever interrupts it.
function steps.run(seconds)
  for _ = 1, seconds do
    if T.MainManager.Instance.syspause > 0 then steps.tidy() end
    local ran, trouble = pcall(game.run, 1)
    assert(ran or trouble:find("paused"), trouble)
  end
end

-- The same until `done`
function steps.await(what, seconds, done)
  for _ = 1, seconds do
    if done() then return end
    steps.run(1)
  end
  error("waited in vain for " .. what, 2)
end

-- As the game saves by itself: not in the same frame as what was done before
function steps.autosave()
  game.frames(1)
  local saved
  T.MainManager.Instance:DoAutoSave(0, true, nil, function(well) saved = well end)
  player.waitUntil("the save", function() return saved ~= nil end)
  assert(saved, "the game can't be saved")
end

-- The desktop ends, and the player goes on from the automatic save.
function steps.saveAndLoad()
  steps.autosave()
  game.attend(false)
  game.load(T.GameWatch.Instance.LoadFile)
  game.attend()
  pcall(game.run, 0.2)
end

function steps.confirm()
  local dialog = steps.window("Wnd_Message").UIInfo
  player.press(dialog.m_n30.showing and dialog.m_n30 or dialog.m_n27)
end

-- A message says this Chinese text: it has the longest piece between what is filled in. It is put away; the answer is
-- all that it said.
function steps.told(chinese)
  local expected, text = "", nil
  for piece in T.TFMgr.Get(chinese):gsub("{.-}", "\0"):gmatch("%Z+") do
    if #piece > #expected then expected = piece end
  end
  player.waitUntil("a message: " .. expected, function()
    local message = steps.shown("Wnd_Message")
    text = message and message.UIInfo.m_text.text or ""
    return text:find(expected, 1, true)
  end, 3000)
  steps.confirm()
  player.waitUntil("the message to go", function() return not steps.shown("Wnd_Message") end)
  return text
end

-- What was uploaded isn't sent, for want of a service. The answer is the folder in which it lies ready.
function steps.prepared()
  return steps.told("没有可用的分享服务，内容并未发送。它保存在下面的文件夹里，复制到任何玩家的 Mods 文件夹，由他启用后即可使用：\n{0}"):match("[^\n]*$")
end

-- Follows the strokes of a talisman on its paper.
function steps.paint(paper, figure)
  for stroke in figure:gmatch("[^;]+") do
    local at
    for x, y in stroke:gmatch("(%d+),(%d+)") do
      local first = not at
      at = paper:toGlobal(T.Vector2((x + 1) * paper.width / 100, y * paper.height / 100))
      player.point(at.x, at.y)
      if first then game.mouse{x = at.x, y = at.y, down = 0} end
    end
    game.mouse{x = at.x, y = at.y, up = 0}
  end
end

-- Chooses entries of Wnd_SelectNpc or Wnd_SelectCommon by what they say or by their place, and confirms.
function steps.pick(class, ...)
  local picker = steps.window(class).contentPane
  for _, wanted in ipairs{...} do
    local entry = type(wanted) == "number" and picker.m_n25:getChildAt(wanted) or player.captioned(wanted, picker.m_n25)
    player.waitUntil(wanted .. " to be within reach", function() return player.reaches(entry) end)
    player.press(entry)
    -- Beside details a click only shows them.
    if class == "Wnd_SelectNpc" and picker.m_n49.showing and not entry.selected then player.press(picker.m_n49) end
  end
  steps.look("picker")
  player.press(picker.m_n27)
end

-- Puts away what the game has to say; other windows stay open.
function steps.clearAway()
  for _ = 1, 12 do
    game.frames(3)
    local story = steps.shown("Wnd_StorySelect")
    if story then
      game.frames(60)
      player.press(story.contentPane.m_selection:getChildAt(0))
    elseif steps.shown("Wnd_Message") then
      steps.confirm()
    else
      return
    end
  end
  error("the game has ever more to say", 2)
end

-- Answers the dialog that asks for a text.
function steps.answer(text)
  player.write(steps.window("Wnd_Message").UIInfo.m_input, text)
  steps.confirm()
end

-- Answers every question, talk and story that has come up, somehow, and closes the other windows that hold the game.
-- Texts that are asked for come from the list `answers`, else they are "1".
function steps.settle(answers)
  local asked = 0
  for _ = 1, 60 do
    game.frames(2)
    local message, talk, story = steps.shown("Wnd_Message"), steps.shown("Wnd_Dlg"), steps.shown("Wnd_StorySelect")
    if message then
      asked = asked + 1
      pcall(message.UIInfo.m_input.showing and steps.answer or steps.confirm, answers and answers[asked] or "1")
      if message.isShowing then message:Hide() end
    elseif talk then
      local options = talk.contentPane.m_options
      local last = options.showing and options.childCount > 0 and options:getChildAt(options.childCount - 1)
      if last then player.press(last) else player.click(game.width / 2, game.height / 3) end
    elseif story then
      story.UIInfo.m_selection:clickItem(0)
    elseif T.MainManager.Instance.syspause > 0 or T.UI.Root.instance().hasModalWindow then
      local top = T.UI.Root.instance().topWindow
      if top and top.isShowing and not tostring(top):find("Wnd_GameMain") then top:Hide() else game.key("Escape") end
    else
      return
    end
  end
  error("the game stands still", 2)
end

function steps.choose(box, index)
  player.press(box)
  player.press(box.dropdown:getChild("list"):getChildAt(index))
end

-- The menu, ready for use; the notice of the first start is put away.
function steps.menu()
  local menu = player.menu()
  player.waitUntil("the start-up", function() return not T.Wnd_MainMenu.InProgress end)
  local notice = steps.shown("Wnd_DefaultSettingShow")
  if notice then
    steps.look("first-start")
    player.press(notice.contentPane.m_n35)
  end
  return menu.contentPane
end

-- Chooses a slot in the window that loads: the one with this number, or the one that was saved last.
function steps.pickSave(slots, wanted)
  player.waitUntil("the slots", function() return slots.m_n2.numItems > 0 end)
  local place, savedAt = 0, 0
  for i, id in pairs(T.SaveMapHelper.AllSaves) do
    local main = T.SaveMapHelper.SaveMaps[id].MainSave
    if id == wanted or (not wanted and main and main.Head.SaveTicks > savedAt) then
      place, savedAt = i, main.Head.SaveTicks
    end
  end
  player.press(slots.m_n2:getChildAt(place))
end

-- From the menu into the game that was saved last
function steps.goOn()
  player.press(steps.menu().m_n8)
  local slots = steps.window("Wnd_NewSave").contentPane
  steps.pickSave(slots)
  player.press(slots.m_n11)
  player.waitUntil("the game", function()
    return T.GameWatch.InGame and T.MainManager.Instance and T.MainManager.Instance.Runing
  end, 6000)
end

-- From the choice of a mode to the set-up of a classic game
function steps.classic()
  local modes = steps.window("Wnd_SelectGameMode").contentPane
  player.press(modes.m_n8)
  player.press(modes.m_n73)
  return steps.window("Wnd_GameDIY")
end

-- From the set-up to the window of the first disciples
function steps.begin(setup)
  player.press(setup.contentPane.m_n175)
  steps.window("Wnd_GameStartDesc")
  steps.look("story")
  player.waitUntil("the story to pass", function() return not steps.shown("Wnd_GameStartDesc") end)
  return steps.window("Wnd_NpcGentrate")
end

-- From there into the running game, with its first save
function steps.enter(people, name, whileAsked)
  player.press(people.contentPane.m_entergame)
  while steps.shown("Wnd_Message") do steps.confirm() end
  steps.window("Wnd_NewGameName")
  if whileAsked then whileAsked() end
  game.type(name)
  steps.look("name")
  game.key("Return")
  player.waitUntil("the game", function() return T.MainManager.Instance.Runing and not T.GameWatch.Instance.Saving end)
end

function steps.personNamed(family, given)
  local input = steps.window("Wnd_InputNpc").contentPane
  player.write(input.m_F, family)
  player.write(input.m_L, given)
  steps.look("person-name")
  player.press(input.m_ok)
end

return steps
