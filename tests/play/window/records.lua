-- Achievements are announced in turn and listed; the handbook filters; an altar takes its due; goals show their state.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
game.run(10)  -- past the greeting
game.attend()
steps.window("Wnd_TreasureBook") -- it introduces itself
steps.tidy()
local screen = T.Wnd_GameMain.Instance.contentPane
local function close(class) player.press(steps.window(class).closeButton) end

local achievements = T.GameWatch.Instance.Achievement
achievements:AddCount(T.g_emAchievementCountKind.Dan_Count, 4)
for _, id in ipairs{103, 102} do achievements:UnLockAchievement(id) end
for _, id in ipairs{103, 102} do
  local note = steps.window("Wnd_AchievementShow")
  assert(note.AID == id, "out of turn")
  steps.look("announced")
  note.t = 1
  game.frames(2)
  player.press(note.contentPane.m_n76)
end
assert(not steps.shown("Wnd_AchievementShow"))
T.Wnd_AchievementsEntrance.Instance:ShowOrUpdate()
steps.look("entrance")
player.press(steps.window("Wnd_AchievementsEntrance").contentPane.m_n78)
local list = steps.window("Wnd_Achievement").contentPane
assert(list.m_n36:getChildAt(0).text == achievements:GetAchievementData(102).Name, "what is reached isn't first")
player.press(list.m_n36:getChildAt(2))
assert(list.m_n62.showing and list.m_n62.m_n195.text:find("4/10"), "no progress is told")
steps.look("achievements")
close("Wnd_Achievement")
close("Wnd_AchievementsEntrance")

T.AllIllustratedHandMgr.Instance:SetLighten(T.IllHandType.AllItem, T.IllHandLabel.Dan, "Item_Dan_Calm", 1)
game.key("I")
local book = steps.window("Wnd_AllIllustratedHandWindow").contentPane
assert(T.AllIllustratedHandMgr.Instance:GetLightenCount(T.IllHandType.MiaoFa) > 0, "the first method is undiscovered")
local pills = book.m_n115.numItems
steps.look("handbook")
steps.choose(book.m_sortorder, 1)
local owned = book.m_n115.numItems
steps.choose(book.m_sortorder, 2)
assert(owned > 0 and owned + book.m_n115.numItems == pills, "the filter loses entries")
steps.choose(book.m_sortorder, 0)
player.press(book.m_n112:getChildAt(0).m_n19)
for part = 0, 4 do
  book.m_n112.scrollPane:scrollToView(book.m_n112:getChildAt(part))
  player.press(book.m_n112:getChildAt(part).m_n19)
  for label = 0, book.m_n112:getChildAt(part).m_childitem.numItems - 1 do
    local chapter = book.m_n112:getChildAt(part).m_childitem:getChildAt(label)
    book.m_n112.scrollPane:scrollToView(chapter)  -- as the wheel does
    player.press(chapter)
    assert(book.m_n115.numItems > 0, "an empty label is offered")
    if part > 0 then steps.look("label") end
  end
  book.m_n112.scrollPane:scrollToView(book.m_n112:getChildAt(part))
  player.press(book.m_n112:getChildAt(part).m_n19)
end
close("Wnd_AllIllustratedHandWindow")

player.press(screen.m_MiniBtns.m_helpBtn)
local help = steps.window("Wnd_Help")
game.frames(20)
player.press(help.contentPane.m_boss)
local bestiary = steps.window("Wnd_IllustratedHandbookWindow")
local x, y = player.placeOf(bestiary.dragArea)
player.drag(x, y, game.width - 1, 1)
game.frames(2)
assert(player.reaches(bestiary.closeButton), "a window can be dragged out of reach")
local lore = bestiary.contentPane
assert(not lore.m_iconlist:getChildAt(0).enabled)
T.World.Instance:OpenIllustratedHandbook("Boss_Long", 1)
player.press(lore.m_iconlist:getChildAt(0))
assert(lore.m_contextlist.numItems == 1, "the lore stays shut")
steps.look("lore")
close("Wnd_IllustratedHandbookWindow")
game.key("Slash")
assert(not steps.shown("Wnd_Help"), "its key doesn't close the help")

colony.give("Item_Dan_Ling", 4)
T.Wnd_Sacrifices.Instance:ShowOrUpdate()
local altar = steps.window("Wnd_Sacrifices").contentPane
steps.look("altar")
player.press(altar.m_Elixir.m_n31)
game.frames(20)
steps.look("offered")
player.press(altar.m_n21.m_ok)
player.press(altar.m_Elixir.m_n31)
assert(altar.m_Elixir.text:find("1/3") and not altar.m_n21.showing, "the altar takes the wrong number")
close("Wnd_Sacrifices")

local goals = T.ChallengeMgr.Instance
for _, key in ipairs{"KillJiaoLong", "SuperJinDan", "Suzerain_2", "Lock_Suzerain_3", "KillDaNeng_Modifier_SpNpc_Shield"} do
  goals:AddCount(key, 1)
end
goals:CheckPopup()
local overview = steps.window("Wnd_Challenge").contentPane
assert(overview.m_n122.value == 1 and overview.m_n126.visible and not overview.m_n128.visible)
steps.look("goals")
for _, detail in ipairs{{overview.m_n105, "KillBoss"}, {overview.m_n107, "KillOld"}, {overview.m_n115, "School"}} do
  player.press(detail[1])
  assert(steps.window("Wnd_Challenge" .. detail[2]).contentPane.m_n122.value == 1, detail[2])
  steps.look("goal")
  close("Wnd_Challenge" .. detail[2])
end
close("Wnd_Challenge")
game.run(1)  -- no pause is left behind
