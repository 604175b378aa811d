-- What the player chooses in the menu's windows reaches the game: settings, keys, surroundings, rules, names and faces.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()

player.press(menu.m_n12)
local settings = steps.window("Wnd_Setting").contentPane
player.press(settings.m_n169.m_save:getChildAt(2))
steps.look("settings")
player.press(settings.m_n166)
steps.choose(settings.m_n202.m_n239, 5)
steps.look("sound")
player.press(settings.m_n202.m_n239)
game.key{down = "Escape"}
game.key{up = "Escape"}
game.frames(2)
assert(steps.shown("Wnd_Setting") and not T.UI.Root.instance().hasAnyPopup, "a quick Escape closes more than the list")

-- A key that the game needs is refused, and the window goes on waiting.
player.press(settings.m_n160)
local keys = steps.window("Wnd_InputPanel").contentPane
local up = player.find(function(row) return row.name == "Up" end, keys)
player.press(up.m_n18)
game.key("Alpha5")
assert(keys.m_NeedEPoint.visible, "no warning")
steps.look("keys")
game.key{down = "LeftControl"}
game.key("K")
game.key{up = "LeftControl"}
assert(up.m_n18.text == "LCtrl+K", up.m_n18.text)
player.press(up.m_n19, 1)
local reply = player.find(function(row) return row.name == "Story1" end, keys)
keys.m_n1.scrollPane:scrollToView(reply)
game.frames(2)
player.press(reply.m_n18)
game.key("Alpha5")
game.frames(2)
assert(reply.m_n18.text == "5", "no digit chooses a reply: " .. reply.m_n18.text)
game.key("Escape")
game.key("Escape")
assert(not steps.shown("Wnd_Setting") and T.GlobleDataMgr.Instance:GetInt("AutoSave", 1) == 2, "Escape doesn't store")

-- A share code brings back what it was made from.
player.press(menu.m_n6)
local setup = steps.classic()
local page = setup.contentPane
player.press(page.m_n267)
player.press(page.m_gameenv:getChildAt(1))
player.press(page.m_gameenvyiwu:getChildAt(1))
player.press(page.m_gameenvanimal:getChildAt(2))
player.press(page.m_n240)
steps.answer("far north")
steps.look("surroundings")
local code = setup:CopyEditSeed()
player.press(page.m_n244)
assert(setup.pack.Constraints.Count == 0 and T.GameWatch.Instance.Seed ~= "far north", "cancelling applies")
player.press(page.m_n267)
assert(not setup:PasteEditSeed("no code") and not setup:PasteEditSeed(code:sub(1, 24)))
player.press(page.m_n264)
steps.answer(code)
player.press(page.m_n243)

player.press(page.m_n271:getChildAt(2))
player.press(page.m_n285:getChildAt(0))
player.press(page.m_n272:getChildAt(2))
player.press(page.m_n303)
player.press(page.m_immortallist:getChildAt(0).m_n19:getChildAt(2))
player.press(page.m_immortallist:getChildAt(2).m_n19:getChildAt(0))
steps.look("rules")
player.press(page.m_n282)
steps.look("set-up")

-- The same name gives the same person, but not twice; closing the face's panel takes the change back.
local people = steps.begin(setup)
local tabs, panel, face = people.contentPane.m_n67, people.contentPane.m_PropertyPanel, people.contentPane.m_n88
local function made(slot)
  player.press(tabs:getChildAt(slot))
  player.press(panel.m_n78)
  steps.personNamed("Lin", "Qing")
  return people.Mechine.npcs[slot]
end
local age = made(1).Age
player.press(panel.m_n48)
local lin = made(1)
assert(lin.Age == age, "another person")
assert(made(2).Name ~= lin.Name, "a name is given twice")
steps.confirm()
player.press(tabs:getChildAt(1))
local function changeMouth(button)
  local before, slider = lin.MouthID, face.m_n289.m_Mouth
  player.press(panel.m_n286)
  player.press(before > 1 and slider.m_reduceClick or slider.m_addClick)
  steps.look("face")
  player.press(button)
  return lin.MouthID ~= before
end
assert(not changeMouth(face.m_n285) and changeMouth(face.m_n282))
player.press(panel.m_n18)
steps.window("Wnd_EntryDescriptionPanel")
steps.look("explained")
game.key("Escape")

-- Whoever closes the window while the game asks for its name leaves no save of a game that hasn't begun. What is typed
-- replaces the usual name.
local watch, named = T.GameWatch.Instance
steps.enter(people, "North", function()
  T.EventMgr.Instance:RegisterEvent(T.g_emEvent.OnGameStart, function(_, what) named = what[0] end)
  watch.NoConfirmQuit = true
  assert(watch:OnQuitAsked(), "it is saved")
  watch.NoConfirmQuit = false
  player.press(steps.window("Wnd_NewGameName").contentPane.m_n83)
end)
assert(named == "North", named)

local rules = T.DifficultyMgr
assert(T.GameWatch.Instance.Seed == "far north" and T.GameWatch.Instance.Mode == T.g_emGameMode.HardCore)
for name, active in pairs{Env_Warm = true, Animal_Wild = true, Trade_Dear = true, Build_Costly = false} do
  assert(rules.IsConstraintActive(name) == active, name)
end
assert(rules.ClosedDLC:Contains(T.DLC.Quillon) and rules.ClosedDLC.Count == 1)
local binding = T.InputMgr.Instance:GetInputKeyData("Up")
assert(binding._NewKey1.Count == 2 and binding._NewKey2.Count == 0, "the keys are forgotten")

-- The running game shows what was chosen, and doesn't let it be changed.
player.press(T.Wnd_GameMain.Instance.UIInfo.m_immortallevel)
page = steps.window("Wnd_GameDIY").contentPane
steps.look("chosen")
assert(page.m_n271.selectedIndex == 2 and page.m_gameenv.selectedIndex == 1 and not page.m_n243.enabled)

-- A content pack that was left out can be added when the game is loaded.
steps.tidy()
game.save("North")
T.GameWatch.Instance:Back2Menu(false, false)
player.waitUntil("the menu", function() return T.Wnd_MainMenu.Instance.isShowing and not T.GameWatch.InGame end)
player.press(steps.menu().m_n8)
local saves = steps.window("Wnd_NewSave").contentPane
player.press(saves.m_n2:getChildAt(0))
local offer = saves.m_n8:getChildAt(saves.m_n8.childCount - 1)
player.press(offer.m_n1:getChildAt(1))
assert(offer.m_n1.selectedIndex == 0, "a pack joins for good, and nobody asks")
steps.confirm()
assert(offer.m_n1.selectedIndex == 1)
steps.look("joins")
player.press(saves.m_n11)
steps.window("Wnd_GameMain")
assert(rules.ClosedDLC.Count == 0, "the pack stays away")

-- A sandbox has no rules of the game before, and can be left while its story is told.
T.GameWatch.Instance:Back2Menu(false, false)
game.frames(5)
menu = steps.menu()
player.press(menu.m_n67)
player.press(menu.m_n17)
steps.window("Wnd_GameStartDesc")
assert(not rules.IsConstraintActive("Env_Warm"), "the sandbox has the rules of the game before")
player.waitUntil("the system menu", function()
  game.key("Escape")
  return steps.shown("Wnd_SystemPanel")
end)
player.press(player.captioned("返回主菜单"))
steps.confirm()
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)
game.frames(150)
assert(steps.menu(), "the game fails")

-- The hardest mode saves before it ends, and no script leaves it for the player.
game.load("North")
game.lua "CS.Tolvaran.Wnd_Console.Open()"
watch.NoConfirmQuit = true
assert(not watch:OnQuitAsked(), "the game ends without a save")
player.waitUntil("the program to end", function() return not game.running() end)
