-- A game with mutations, from the choice of its triggers to the end of a card, in the real windows.
local player, steps = require "player", require "steps"
local mutations = require "mutations"
local T = CS.Tolvaran
local mgr, cards = mutations.mgr, mutations.cards

local function tipShown(text)
  game.frames(3)
  return player.captioned(text)
end

-- The triggers

local function triggerPage()
  local modes = steps.window("Wnd_SelectGameMode").contentPane
  player.press(modes.m_n29)
  player.press(modes.m_n73)
  local setup = steps.window("Wnd_GameDIY")
  return setup.contentPane.m_n341, setup
end
player.press(steps.menu().m_n6)
player.press(triggerPage().m_frame.m_n5)
assert(not steps.shown("Wnd_GameDIY"), "the set-up goes on without a trigger")

local page, setup = triggerPage()
local function toggle(index)
  player.press(page.m_n12:getChildAt(index))
  game.frames(2)
  return page.m_n12:getChildAt(index).selected
end
assert(not toggle(5) and tipShown("需要先启用太始/太终/太虚/太真中任意一个天道！"), "an advanced trigger alone")
steps.look("locked")
assert(toggle(1) and toggle(4) and not toggle(1) and not page.m_n12:getChildAt(4).selected, "it outlives the basic one")
assert(toggle(0) and toggle(5))
steps.look("triggers")
player.press(page.m_n16)
T.GameWatch.Instance.Seed = "valley"
player.press(setup.contentPane.m_n285:getChildAt(0))
steps.look("set-up")
steps.enter(steps.begin(setup), "Stirring")

-- Offers

local window = steps.window("Wnd_MutationMain")
local choice, result = window.contentPane.m_n8, window.contentPane.m_n11
local function hurry(what, done)
  player.waitUntil(what, function()
    if done() then return true end
    player.click(20, game.height // 2)
  end)
end
local function nextChoice()
  hurry("a choice", function() return choice.showing and not choice.m_AnimMask.showing end)
end
local function confirm(button)
  player.press(button)
  player.waitUntil("the card", function() return result.showing end)
  game.frames(15)
  steps.look("card")
end
local function answer()
  nextChoice()
  local constant = choice.m_n27.showing
  local button = constant and choice.m_Confirm or choice.m_ConfirmGroup
  player.press(button)
  assert(button.greyed and choice.showing, "nothing was chosen, yet it went on")
  for _, list in ipairs(constant and {choice.m_n27} or {choice.m_n25, choice.m_n26}) do player.press(list:getChildAt(1)) end
  steps.look("choice")
  confirm(button)
end
local function finish() hurry("the window to close", function() return not window.showing end) end
local function offer(extent, kind)
  mgr():TestTrigger(T.g_emMutationTriggerType.TaiZhong, extent, kind)
end

game.frames(20)
steps.look("trigger")
game.key("Escape")
assert(window.showing and not T.MainManager.Instance.Runing, "the window lets the game go on")
offer("Shallow", "Unstable")
offer("Middle", "YinYang")
offer("Deep", "Constant")
for _ = 1, 5 do answer() end
finish()
assert(cards().Count == 5)

-- The opening has waited for them.
steps.window("Wnd_SelectGongs2"):Hide()
T.GameMain.Instance.NoEvent = true
T.WorldDebugValue.NoTeacher = true

-- The button and the overview

local function overview()
  player.press(T.Wnd_GameMain.Instance.contentPane.m_n308)
  return steps.window("MutationCardDetailWindow").contentPane
end
local button = T.Wnd_GameMain.Instance.contentPane.m_n308
assert(button.m_number1.text .. button.m_number2.text .. button.m_number3.text == "122", "the button miscounts")
local eater = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local card = mutations.unstable("Shallow", "Eat", "Purse")
mutations.unstable("Middle", "Feast", "Timber")
for _ = 1, 3 do mutations.feed(eater, "Item_Pear") end
local list = overview()
local shallow = list.m_n4:getChildAt(2).m_lis
assert(shallow:getChildAt(1).m_title.tooltip == eater:GetName() .. " [3/4]", "no progress is shown")
player.hover(shallow:getChildAt(1).m_title)
game.frames(20)
steps.look("overview")
mgr():RemoveDebugCard(2)
game.frames(2)
assert(list.m_n4:getChildAt(2).m_lis.numItems == 1, "the overview keeps a card that has left")
steps.look("faded")
player.press(list.m_n12)

-- Under Haldorn the card shows its old effect beside the new one.
for _ = 1, 16 do
  if not card.PreEffectNames then mutations.feed(eater, "Item_Pear") end
end
hurry("the changed card", function() return result.showing end)
game.frames(25)
assert(result.m_n16.m_OldEffect.showing and result.m_n16.m_OldEffect.text ~= result.m_n16.m_Effect.text)
steps.look("changed")
finish()
steps.look("news")

-- Under TaiXuan fate chooses.
mgr().Rule.NoSelect, mgr().Rule.ExpandRandomRange = 1, 1
offer("Middle", "Unstable")
steps.window("Wnd_MutationMain")
nextChoice()
player.click(player.placeOf(choice.m_n25:getChildAt(0)))
assert(tipShown("受太玄天道影响，无法手动选择！") and choice.m_n25.selectedIndex < 0 and not choice.m_ConfirmGroup.showing)
steps.look("fate")
player.press(choice.m_Random)
game.frames(20)
hurry("the spin", function() return choice.m_ConfirmGroup.showing end)
steps.look("spun")
local condition = choice.m_n25:getChildAt(choice.m_n25.selectedIndex).data
confirm(choice.m_ConfirmGroup)
finish()
assert(cards()[cards().Count - 1].ConditionName == condition)

-- The save list counts the cards, and the triggers can be looked up.
game.load(game.save("Stirring"))
local saves = T.Wnd_NewSave.Instance
saves:ShowSaveWnd(1)
game.frames(20)
player.press(saves.contentPane.m_n14)
local counts = player.waitUntil("the counts", function()
  return player.find(function(element) return element.name == "n142" end, saves)
end)
assert(counts.numItems == 3 and counts:getChildAt(1).m_n1.text == "4", "the save list miscounts")
steps.look("saves")
saves:Hide()
T.Wnd_GameMain.Instance:ShowMainMenu()
player.press(player.waitUntil("the entry", function() return player.captioned("查看难度") end))
setup = steps.window("Wnd_GameDIY")
for i = 0, 2 do
  local level = setup.contentPane.m_n271:getChildAt(i)
  assert(level.selected or (level.greyed and #level.tooltip > 0), "a running game seems to offer another difficulty")
end
player.press(setup.contentPane.m_n336)
page = setup.contentPane.m_n341
assert(toggle(0) and not toggle(1), "the triggers of a running game were changed")
steps.look("in-game")
game.noErrors()

-- An offer that nobody could answer is dropped.
game.key("Escape")
game.key("Escape")
local strange = T.MutationData()
strange.Type = "Nonesuch"
mutations.offers():Add(strange)
mgr():OnTryShowTriggerUi(nil)
game.frames(5)
assert(mutations.offers().Count == 0 and not steps.shown("Wnd_MutationMain") and game.errors():find("Nonesuch"))
