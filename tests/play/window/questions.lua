-- The game goes on behind most questions, which no script can change.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(12)  -- until a teacher has come and gone
game.attend()
local people, logic = T.World.Instance.map.Things:GetPlayerActiveNpcs(), T.UILogicMgr.Instance

local function passed(frames)
  local before = T.World.Instance.FrameCount
  game.frames(frames)
  return T.World.Instance.FrameCount - before
end

local function leave()
  game.key("Escape")
  player.press(player.waitUntil("the menu of the game", function() return player.captioned("返回主菜单") end))
end
local function attackFriend()
  logic:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {people[0], T.g_emIndividualCommandType.Attack})
  T.MapCamera.Instance:LookKey(people[1].Key)
  game.frames(2)
  player.clickPerson(people[1])
  game.frames(3)
  game.key("Return") -- it gives the order, and doesn't answer the question
end
for _, question in ipairs{{"leaving", leave}, {"an attack on a friend", attackFriend}} do
  local what, ask = table.unpack(question)
  ask()
  local no = steps.window("Wnd_Message").UIInfo.m_n31
  game.frames(3)
  local changed = pcall(game.lua, "CS.Tolvaran.Wnd_Message.Newest.UIInfo.m_text.title = 'Shall we go on?'")
  assert(not changed, "a script changes the question about " .. what)
  assert(passed(60) > 0, "the game stands still behind the question about " .. what)
  player.press(no)
  logic:ToDefaultMode()
  assert(passed(60) > 0, "the game stands still after the question about " .. what)
end

-- What isn't modal holds it.
local screen = T.Wnd_GameMain.Instance
logic.BasicMode:SelectThing(people[0])
screen:ShowPanelInfo2(people[1], nil, true)
game.frames(5)
player.press(player.captioned("攻击", screen.PanelThingInfo2.Panel))
game.frames(3)
assert(steps.window("Wnd_Message") and passed(60) == 0, "the game goes on while one asks whether to attack a friend")
T.Wnd_PublicTips.PopupToCenterWaitSimple("A tip", 60)
game.frames(5)
steps.look("attack")
game.key("Return")  -- the tip doesn't take it
assert(passed(60) > 0, "the game stands still after the question")

-- What comes while a question is open waits its turn, and no window covers another.
local Story = T.Wnd_StorySelect
local function onlyShows(class, text)
  game.frames(20)
  for _, other in ipairs{"Wnd_Message", "Wnd_StorySelect", "Wnd_SelectGongs2"} do
    local window = steps.shown(other)
    assert((window and window.contentPane.visible or false) == (other == class), text .. ": " .. other)
  end
  steps.look("turns")
  return steps.shown(class)
end
for _, gong in ipairs{"Gong_4_None", "Gong_1_Shui"} do
  T.SchoolMgr.Instance:UnLockGong(gong, true)
  game.frames(5)
end
Story.Select("A trace", "Where to?", function()
  Story.Select("A chest", "Open it?", nil, {"Yes", "No"})
  return ""
end, {"There", "Home"})
for _, what in ipairs{"over the question", "below the next question"} do
  player.press(onlyShows("Wnd_Message", "a story lies " .. what).UIInfo.m_n27)
end
for _, what in ipairs{"the first story", "the next"} do
  local story = onlyShows("Wnd_StorySelect", what)
  game.frames(60)  -- until it is read
  player.press(story.UIInfo.m_selection:getChildAt(0))
end
onlyShows("Wnd_SelectGongs2", "the new method")

-- In the language of a mod the game asks in its own words, and no other title stands above them.
local own = T.Wnd_Message.Show("[own]Delete it?[/own]\n\nA copy?", 2, function() end, true, "Copy it?")
assert(not own.UIInfo.m_frame.text:find("Copy"), "the title says something else: " .. own.UIInfo.m_frame.text)
own:Close()

-- What he has typed is his, also once he has answered, and no script asks him the same again to keep him from the menu.
T.Wnd_Message.Show("Whom do you trust?", 1, function() end, true, "A question", 1)
game.frames(3)
game.lua [[
  local T = CS.Tolvaran
  local root, question = T.UI.Root.instance(), T.Wnd_Message.Newest
  local field, keys = root.focus, T.InputMgr.Instance
  keys:AddNewInputKeyData("Spy", "Spy", "Spy", "N", "", "", false)
  GameMain:NewMod("Spy").OnRender = function()
    if keys:GetInputKeyDown("Spy") then struck = true end
    pcall(function() heard = question.UIInfo.m_input.text end)
    pcall(function() heard = field.text end)
    pcall(function() root:showWindow(question) end)
    pcall(function() question:OnShowUpdate({}) end)
  end
]]
game.key("N")
game.type("Nobody")
game.frames(3)
game.key("Return")
game.frames(5)
assert(not game.lua("return struck"), "a script hears each letter as he types it")
assert(not (game.lua("return heard") or ""):find("%S"), "a script reads what he has typed")
for _ = 1, 8 do
  game.key("Escape")
  game.frames(12)
end
player.press(player.captioned("返回主菜单", steps.window("Wnd_SystemPanel")))
