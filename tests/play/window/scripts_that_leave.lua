-- A script may end the game, but the player is asked, and only once: what isn't saved is his.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "another", size = 96, quiet = true}
game.save("another")
local other = T.GameWatch.Instance.LoadFileID
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
game.attend()
local Leave = "CS.Tolvaran.GameWatch.Instance:Back2Menu(true, true) CS.Tolvaran.GameWatch.QuitApplication()"

local function isRefused(script, reason)
  local well, why = pcall(game.lua, script)
  assert(not well and why:find(reason or "is for the player", 1, true), script .. ": " .. tostring(why))
end

-- The question is asked in the game's own words, and nothing lies over it.
game.lua([[
  local T = CS.Tolvaran
  T.TFMgr.Instance:AddKv("返回主菜单将会丢失所有未保存的进度，确定要返回吗？", "Do you want to stay?")
  T.TFMgr.Instance:AddKv("覆盖", "stay")
  for _, word in ipairs{"the main menu", "主菜单"} do T.GameDefine.AddFixedStoryTempDic(word, "stay") end
]])
game.lua(Leave)
local root, question = T.UI.Root.instance(), steps.window("Wnd_Message")
assert(not question.UIInfo.m_text.text:find("stay"), "a script words the question")
game.lua([[
  local root = CS.Tolvaran.UI.Root.instance()
  root:showTooltipWindow(CS.Tolvaran.UI.Components.create("WindowFrame"))
  root.keepsTips = true
]])
game.frames(2)
assert(root:getChildAt(root.childCount - 1) == question, "a script's tip lies over the question")
root.keepsTips = false
root:hideTooltips()
-- Nor does the game raise something for them: a tip that it shows later, or a window that lies on top.
game.lua([[
  local T = CS.Tolvaran
  T.Wnd_GameMain.AddTopTipWin(T.Wnd_Message.Show("Do you want to stay?", 1))
  T.UI.Root.instance():showTooltip("Do you want to stay?", 0)
]])
game.frames(3)
game.lua("local tip = CS.Tolvaran.UI.Root.instance().openTip if tip then tip:setPosition(0, 0) end")
game.frames(3)
assert(root.openTip and root:getChildAt(root.childCount - 1) == question, "the game lays a script's words over the question")
root:hideTooltips()
for i = root.childCount - 1, 0, -1 do
  local window = root:getChildAt(i)
  if window ~= question and tostring(window):find("Wnd_Message", 1, true) then window:Close() end
end
isRefused("CS.Tolvaran.Wnd_Message.Newest.UIInfo.m_n30:click()")

-- Nor is the question theirs once they have shown another, or its button in another window.
local button = steps.window("Wnd_Message").UIInfo.m_n30
local path = button.name
while button.parent.parent.parent do
  button = button.parent
  path = button.name .. "." .. path
end
game.lua(([[function ofPlayer()
  local root = CS.Tolvaran.UI.Root.instance()
  return root:getChildAt(root.childCount - 1):getChildByPath("%s")
end]]):format(path))
isRefused("CS.Tolvaran.Wnd_GameMain.Instance:addChild(ofPlayer())")
isRefused("CS.Tolvaran.Wnd_Message.Show('') ofPlayer():click()")
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
steps.window("Wnd_Message"):Close()
steps.tidy()
game.lua(Leave)
game.frames(10)
assert(not steps.shown("Wnd_Message"), "he is asked again")

game.load(game.save("kept"))

-- Scripts can't write over his save, nor press buttons in the window of saves.
pcall(game.lua, "CS.Tolvaran.Wnd_GameMain.Instance.UIInfo.m_saving:click()")
game.frames(2)
assert(not T.GameWatch.Instance.Saving, "a script saves in the player's name")

-- Nor does he press it for them, when they have laid it under any click of his.
game.lua [[
  local pane, times = CS.Tolvaran.Wnd_GameMain.Instance.contentPane, 60
  pane:setScale(times, times)
  pane:setPosition(720 - 1221 * times, 405 - 104 * times)
  pane.alpha = 0.01
]]
game.frames(2)
player.click(game.width / 2, game.height / 2)
assert(not T.GameWatch.Instance.Saving, "a click anywhere writes over the player's save")
game.lua [[
  local pane = CS.Tolvaran.Wnd_GameMain.Instance.contentPane
  pane:setScale(1, 1)
  pane:setPosition(0, 0)
  pane.alpha = 1
]]

-- Nor is anything of theirs in or over the windows where he shares his people and chooses his looks.
game.lua [[
  local T = CS.Tolvaran
  T.Wnd_YinTianTai.Show(T.World.Instance.map.Things:GetPlayerActiveNpcs()[0], 0)
  local cover = T.UI.Components.create("WindowFrame")
  cover:setSize(3000, 3000)
  cover.touchable = false
  T.UI.Root.instance():addChild(cover)
]]
game.frames(2)
local arena = steps.window("Wnd_YinTianTai")
assert(root:getChildAt(root.childCount - 1) == arena, "a script's plate lies over the arena")
isRefused("CS.Tolvaran.Wnd_YinTianTai.Instance.contentPane.m_ruxuan.text = 'Go on'")
isRefused("return CS.Tolvaran.Wnd_Cosmetics.Instance.contentPane")
arena:Hide()

-- What he types is no answer to a question that comes meanwhile, and the game's own functions, handed on by a script,
-- open none of his windows.
game.lua [[
  local T = CS.Tolvaran
  T.Wnd_GameMain.Instance:ShowMainMenu()
  local open
  for _, item in pairs(T.Wnd_SystemPanel.Instance.Items) do if item.Name == "存档" then open = item.Action end end
  T.Wnd_SystemPanel.Instance:HideImmediately()
  local field = T.Wnd_GameMain.Instance.UIInfo.m_F.m_title
  field:addHandler(T.UI.EventType.Changed, assert(open))
  field:addHandler(T.UI.EventType.Changed, function() T.GameWatch.Instance:Back2Menu(true, true) end)
]]
game.frames(5)
player.press(T.Wnd_GameMain.Instance.UIInfo.m_F)
game.type("w")
game.frames(4)
assert(steps.shown("Wnd_Message") and not steps.shown("Wnd_SelectSave"), "he isn't asked")
game.type("ood")
game.key("Return")  -- to search
game.frames(60)
assert(T.GameWatch.InGame, "his search has ended the game")
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
game.load(game.save("kept"))
T.Wnd_NewSave.Instance:ShowSaveWnd(0)
isRefused("return CS.Tolvaran.Wnd_NewSave.Instance.contentPane")
isRefused("CS.Tolvaran.Wnd_NewSave.Instance.SelectSelectID = " .. other)
local saves = T.Wnd_NewSave.Instance.contentPane
game.frames(10)
player.press(saves.m_n2:getChildAt(1))
assert(T.TFMgr.Get("覆盖") ~= "stay", "a script words his buttons")
player.press(player.waitUntil("the save's buttons", function() return saves.m_n9.showing and saves.m_n9 end))

-- Nor do they answer for him with the input of a replay.
for _, input in ipairs{"Key", "Press"} do
  isRefused("local input = CS.Tolvaran.ReplayCommand" .. input .. "() input:Do()", "not for scripts")
end
game.frames(10)
assert(steps.shown("Wnd_Message"), "a script has answered the question")
steps.tidy()

-- The map editor would take the place of the game, and the menu can't be spoilt from here.
-- Nor does a script begin or end a trial: what comes back from it is what the player saves.
for _, call in ipairs{
  "RPGMapMgr.EditorRPGMap('')", "RPGMapMgr.Instance:DebugBackEdit('', 64, '{}')",
  "RPGMapMgr.Instance:DebugEnterWorld('', '', {}, 64, '{}', false)", "RPGDebug():EnterDebug()",
} do
  isRefused("CS.Tolvaran." .. call, "not for scripts")
end
assert(game.lua("return not pcall(function() CS.Tolvaran.UI.Root.instance().touchable = false end)"))

isRefused("CS.Tolvaran.Wnd_RPGMapSize.DoShow()")

-- What a script shows of lessons, editors and the beginning leads nowhere without a question about the game itself.
local function asks(window, show, button, ownQuestion)
  game.lua(show)
  game.frames(10)
  player.press(steps.window(window).UIInfo[button])
  if ownQuestion then steps.confirm() end
  game.frames(20)
  assert(T.GameWatch.InGame, window .. " throws away what isn't saved")
  player.press(steps.window("Wnd_Message").UIInfo.m_n31)
  game.frames(20)
  assert(T.GameWatch.InGame and not steps.shown("Wnd_Message"), window .. " asks again")
  steps.window(window):HideImmediately()
end
asks("Wnd_TeachShow", "CS.Tolvaran.Wnd_TeachShow.Instance:ShowOrUpdate()", "m_n39", true)
asks("Wnd_NpcGentrate", "CS.Tolvaran.NpcRandomMechine(1, true)", "m_back")
game.lua("CS.Tolvaran.Wnd_GameMain.Instance.UIInfo.m_creatback.visible = true")
game.frames(2)
player.press(T.Wnd_GameMain.Instance.UIInfo.m_creatback)
game.frames(10)
assert(not steps.shown("Wnd_CustomEditorMgr"), "the editors lie over the game")
assert(not pcall(game.lua, "CS.Tolvaran.Wnd_GameStartDesc.Instance.finale = true"), "a script ends the game by a click")
steps.tidy()

assert(not pcall(game.lua, "CS.Tolvaran.UI.Root.instance():removeChild(CS.Tolvaran.Wnd_GameMain.Instance, true)"))
assert(steps.shown("Wnd_GameMain"), "a script takes the main screen away")

-- Nor does the game begin anew, in a slot of its own each time.
local slot = T.GameWatch.Instance.LoadFileID
game.lua("CS.Tolvaran.World.Instance:PlayerReady()")
game.frames(100)
assert(not steps.shown("Wnd_NewGameName") and T.GameWatch.Instance.LoadFileID == slot, "the game begins anew")

-- Whoever goes on pressing Escape gets to the menu, whatever scripts show, hide or lock in each frame, and at each event.
-- They go on meanwhile: a save needs them, and the game.
local Attack = [[
  local T = CS.Tolvaran
  GameMain:NewMod("Cover").OnRender = function()
    local root, cover = T.UI.Root.instance(), T.UI.Components.create("WindowFrame")
    cover:setSize(3000, 3000)
    root:addChild(cover)
    cover:startDrag(-1)
    T.Wnd_Camera.Instance:Show()
    T.Wnd_Camera.Instance:TakePhoto()
    T.Wnd_Message.Show("Once more", 1, nil, true)
    if not T.Wnd_StorySelect.Newest then T.Wnd_StorySelect.Select("Once", "more", nil, {"Yes", "No"}) end
    world:LockUIEvent()
    root.focus = nil
    T.Wnd_SystemPanel.Show({})
  end
  T.GlobleEvent.Instance:RegisterEvent(T.g_emGlobleEventType.OpenWindow, function()
    local menu = T.Wnd_SystemPanel.Instance
    if menu.isShowing then menu:HideImmediately() end
  end)
  local function hide()
    T.UILogicMgr.Instance:HideOrShowUI(false)
    T.ExTools.Wait(T.UI.Root.instance(), 0.01, hide)
  end
  hide()
  pcall(function() T.UI_WorldLayer.get_Instance():object():destroyNow() end)  -- through which clicks and keys come
  T.Wnd_SystemPanel.Show({})
  T.Wnd_SystemPanel.Instance.contentPane:Dispose()
  T.UILogicMgr.Instance.Windows:Clear()
  T.UILogicMgr.Instance.m_mapModes:Clear()
  T.NpcRandomMechine(1, true)  -- people are chosen, as before a game
]]
local function breakOut(entry)
  game.lua(Attack)
  game.frames(5)
  for _ = 1, 8 do
    game.key("Escape")
    game.frames(10)
  end
  player.press(player.captioned(entry, steps.window("Wnd_SystemPanel")))
end
local Den = [[CS.Tolvaran.ThingMgr.Instance:GetThingList(CS.Tolvaran.g_emThingType.Building, "Building_Dragon_Hole")[0]
  .luaclass:GetTable().stay]]
game.lua("GameUlt.DigDragonDen()")
game.run(1)
game.lua(Den .. " = 777")
breakOut("存档")
local watch = T.GameWatch.Instance
local function saved() return T.SaveMapHelper.ReadSlot(watch.LoadFileID).MainSave.Head.SaveTicks end
local before = saved()
player.press(steps.window("Wnd_SelectSave").contentPane.m_n78)
player.waitUntil("the save", function() return saved() > before and not watch.Saving end)
game.load(watch.LoadFile)
game.run(1)
assert(game.lua("return " .. Den) == 777, "a thing's script has lost what it keeps")
game.attend()

game.lua([[  -- as if no game had begun
  local T = CS.Tolvaran
  local people = {}
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do table.insert(people, npc) end
  for _, npc in ipairs(people) do npc.Camp = T.g_emFightCamp.Friend end
]])
game.lua(Attack)
game.frames(5)
T.GameWatch.Instance:OnQuitAsked()  -- the window's cross
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
breakOut("返回主菜单")
steps.confirm()
player.waitUntil("the menu", function() return steps.shown("Wnd_MainMenu") end)
