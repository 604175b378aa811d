-- The task book pays each reward once, opens chapters in turn, and leads to the help, which can be searched.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
game.run(10)  -- past the greeting
game.attend()
T.GameEventMgr.Instance:SetDifPack(T.DifficultyPack())
local screen, tasks = T.Wnd_GameMain.Instance.contentPane, T.TreasureBookMgr.Instance
for task in colony.each(tasks:GetTasksByChapter(1)) do
  assert(T.UILogicMgr.Instance:GetHelpDef(task.HelpParam), "no help for task " .. task.ID)
end

-- It doesn't come over what he reads.
T.Wnd_Help.ShowHelp("Orders")
game.frames(200)
assert(not steps.shown("Wnd_TreasureBook"), "the book takes the help away")
player.press(steps.window("Wnd_Help").closeButton)
player.waitUntil("the book to introduce itself", function() return steps.shown("Wnd_TreasureBook") end, 600)
steps.confirm()
player.press(steps.window("Wnd_TreasureBook").closeButton)
player.waitUntil("the followed task", function() return screen.m_n257.showing end)
steps.look("followed")
local followed = tasks:UpdateFollowTask()
local name = followed.HelpTitle
followed.HelpTitle = name:rep(6)
game.frames(2)
assert(screen.m_n257.m_n5.height < 30, "a long name pushes the card's line out of it")
followed.HelpTitle = name
player.press(screen.m_n257.m_n1)
player.waitUntil("the card to fold", function() return not screen.m_n257.m_n8.showing end, 30)
player.press(screen.m_n257.m_n2)
player.waitUntil("the card to unfold", function() return screen.m_n257.m_n8.showing end, 30)
player.press(screen.m_n257.m_n8)
assert(not steps.shown("Wnd_TreasureBook"), "asking for help opens the book")
player.press(steps.window("Wnd_TreasureHelpPanel").closeButton)
player.press(screen.m_MiniBtns.m_EnterBook)
local window = steps.window("Wnd_TreasureBook")
local book = window.contentPane
local function chapter(index) return book.m_n8:getChildAt(index) end
local function row(index) return book.m_n12:getChildAt(index) end
player.press(chapter(2))  -- behind the long road, which is open from the start
assert(window.SelectChapter == 0, "a locked chapter opens")
player.press(chapter(1))
local several = 0
for i = 0, book.m_n12.numItems - 1 do several = several + (row(i).m_moreRewards.text and 1 or 0) end
assert(several == 6, "only the first of several rewards is shown")
-- A reward that is gone with its mod keeps no page from being shown.
local rewards, lost = tasks:GetTasksByChapter(1)[0].rewards, T.RewardInfo()
lost.SpecialID = "of a mod that is off"
rewards:Add(lost)
player.press(chapter(0))
game.frames(2)
rewards:Remove(lost)

tasks:AddCount(T.g_emTreasureBookCountKind.Build, 1, {"Well"})
game.frames(2)
steps.look("book")
local cakes = colony.count("Item_Cake")
player.press(row(5))
player.press(row(5))
assert(colony.count("Item_Cake") == cakes + 4, "the well isn't rewarded once")
player.press(row(0).m_n5)
assert(tasks:UpdateFollowTask().ID == 64, "the next task isn't followed")

player.press(row(4))
local panel = steps.window("Wnd_TreasureHelpPanel")
steps.look("task-help")
player.press(panel.contentPane.m_n10)
local help = steps.window("Wnd_Help").contentPane
assert(help.m_Text.text:find(T.UILogicMgr.Instance:GetHelpDef("Farming").Text, 1, true), "not the page of the task")
steps.look("help")
player.write(help.m_F, T.TFMgr.Instance.IsSimpleChinese and "火盆" or "BRAZIER")
player.press(help.m_search)
assert(help.m_menu.numItems == 1 and help.m_menu:getChildAt(0).m_childitem.numItems == 1, "the search finds others")
assert(help.m_Text.text:find("#FF0000"), "what was found isn't marked")
steps.look("search")
player.press(steps.shown("Wnd_Help").closeButton)
assert(not panel.showing, "the task is still in the way when its help was read")

tasks:SkipAllTask()
game.frames(2)
player.press(chapter(0))
assert(tasks:GetChapterDataById(1).Geted, "the chapter's reward isn't taken")
game.frames(2)
assert(chapter(0).m_waiting.text, "the rewards that still wait in it are hidden behind its tick")
steps.look("chapter")
player.press(window.closeButton)
player.press(screen.m_MiniBtns.m_EnterBook)
assert(window.SelectChapter == 1, "the book doesn't open at the next chapter")
for _ = 1, 60 do
  if window.SelectChapter ~= 1 then break end
  game.key("Return")
  game.frames(2)
end
assert(window.SelectChapter ~= 1, "Enter takes no rewards of other chapters")

player.press(book.m_n13)
assert(T.TreasureBookMgr.ShowMini, "it is hidden unasked")
steps.confirm()
assert(not T.TreasureBookMgr.ShowMini and not book.m_n13.selected, "it isn't hidden")

-- Pictures go round, by arrows and by dragging.
panel:ShowPanel(1, "Pictures", "", {{"Barter1.png", "Barter2.png"}})
game.frames(10)
local pictures = panel.contentPane
local x, y = player.placeOf(pictures.m_n0)
local function shown(index) return pictures.m_n3.selectedIndex == index and pictures.m_n0.scrollPane.posX % 1440 == index * 720 end
for turn, way in ipairs{-300, -300, -300, 300, 300, 300} do
  player.drag(x, y, x + way, y)
  player.waitUntil("picture after drag " .. turn, function() return shown(turn % 2) end, 60)
end
player.press(pictures.m_n20)
player.waitUntil("the picture before the first", function() return shown(1) end, 60)

-- The book may have grown since a chapter was finished.
tasks:Reset()
tasks:GetChapterDataById(1):Get()
assert(not tasks:GetChapterDataById(2).UnLock)
game.load(game.save("grown"))
assert(T.TreasureBookMgr.Instance:GetChapterDataById(2).UnLock, "a new task shuts the chapters that follow")
