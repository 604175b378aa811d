-- Messages reach the player: as tips, at the side, on heads, in their window; and they lead to what they are about.
local mods, player, steps = require "mods", require "player", require "steps"
mods.make("Debts", {["Settings/Ui/NpcUIEvent/it.txt"] =
  "ID\tImportanceLevel\tRemoveType\tContent\nx\tx\tx\tx\n991873\t1\t2\t{0} owes the miller {1}\n"})
mods.use("Debts")
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local main, news = T.Wnd_GameMain.Instance, T.MessageMgr.Instance
local screen, side = main.UIInfo, main.UIInfo.m_msg
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local Attacked, Breakdown, NoAxe = 7, 33, 29
local function selected() return T.UILogicMgr.Instance.BasicMode.CurSelectThing end
local function rows(count, atOnce)
  player.point(600, 300)  -- the list waits while somebody aims at a row
  player.waitUntil(count .. " rows", function() return side.numItems == count end, 20)
  if atOnce then return end
  T.MainManager.Instance:Pause(false)
  game.frames(20)
  T.MainManager.Instance:Play(1, false)
end
news:ClearMessage()

-- Removing one message leaves others about the same person, also while they still wait to be posted.
news:AddMessage(Breakdown, {people[0]})
news:RemoveMessage(NoAxe, news.addInfos[news.addInfos.Count - 1].things)
news:AddMessage(Breakdown, {people[1]})
rows(2)
player.press(side:getChildAt(0))
assert(selected() == people[1], "the newest message doesn't lead to its person")

-- Whoever reaches for a row while news comes gets what he has aimed at.
player.press(side:getChildAt(1))
assert(selected() == people[0])
for i, attacked in ipairs{people[2], people[0]} do
  news:AddMessage(Attacked, {attacked})
  rows(2 + i, true)
end
player.press(side:getChildAt(0))
assert(selected() == people[1], "the rows slip away under the mouse")
news:RemoveMessage(Attacked)
rows(2)

-- The third folds them. The right button sends one away, for good where it was only to be read.
news:AddMessage(Breakdown, {people[2]})
rows(1)
assert(side:getChildAt(0).m_n6.text == news:GetMessageAttribute(Breakdown)._WholeContent, "the head names one of them")
player.press(side:getChildAt(0))
rows(4)
player.press(side:getChildAt(1), 1)
rows(2)

-- News without a place leads nowhere, but can be read at once.
local SignsInTheSky = 44
news:AddMessage(SignsInTheSky)
rows(3)
player.press(side:getChildAt(side.numItems - 1))
assert(not main.builduistop and not steps.shown("Wnd_Message"), "news opens something")
game.frames(1)
local root = T.UI.Root.instance()
local tip = root:getChildAt(root.childCount - 1).text
assert(tip and tip:find(side:getChildAt(side.numItems - 1).m_n6.text, 1, true), "a click hides what the news says")
steps.look("news")
news:RemoveMessage(SignsInTheSky)
rows(2)

-- A notice marks the head as long as it holds.
news:AddMessage(NoAxe, {people[2]}, nil, -1, 0, 0, nil, nil, true)
assert(news:GetNpcTipsShow(people[2]) == 1 and news:GetNpcTipsShow(people[1]) == 0, "the wrong head is marked")
local about = news.m_mapLevelMsg[news.m_mapLevelMsg.Count - 1]
news:RemoveMessage(about)
assert(news:GetNpcTipsShow(people[2]) == 0, "the mark stays")

-- The box at the edge of the screen also holds the one that was sent away.
local box = screen.m_n108
player.press(box.m_n5)
player.waitUntil("the box", function() return box.x == 0 end, 60)
assert(selected() and player.reaches(box.m_n13), "the panel of who is selected covers the box's settings")
player.press(box.m_n2:getChildAt(box.m_n2.numItems - 1)) -- what is over is folded
game.frames(2)
local kept = false
for i = 0, box.m_n2.numItems - 1 do kept = kept or box.m_n2:getChildAt(i).m_n6.text:find(people[2]:GetName(), 1, true) end
assert(kept, "a message that was sent away is gone")
player.press(box.m_n5)
player.waitUntil("its closing", function() return box.x < 0 end, 60)
rows(2)

player.press(screen.m_n253)
local all = T.Wnd_NormalMessageBox.Instance.GUIInfo
assert(T.MainManager.Instance.syspause == 0, "the window of messages holds the game")
player.press(all.m_n222)
rows(0)
player.press(all.m_frame.m_n5)

-- The alarm goes round those who are attacked, and ends by itself.
news:AddMessage(Attacked, {people[1]})
news:AddMessage(Attacked, {people[2]})
for _, index in ipairs{1, 2, 1} do
  player.press(screen.m_n223)
  assert(selected() == people[index], "the alarm leads to the wrong person")
end
game.run(11)
assert(not screen.m_n223.visible, "the alarm stays")

-- An attack tells who strikes now, until the player sends it away; then the next one is news again.
local map, fire = T.World.Instance.map, T.g_emSpreadKind.Fire
news:ClearMessage()
rows(0)
for _, kind in ipairs{"Boar", "Wolf"} do
  local beast = T.ThingMgr.Instance:AddNpc(kind, map:GetWalkableAround(people[1].Key, 8, true, 2), map, T.g_emFightCamp.Enemy)
  people[1]:ReduceDamage(0.1, beast)
  T.ThingMgr.Instance:RemoveThing(beast)
  rows(1)
  for _, sign in ipairs{side:getChildAt(0), screen.m_n223} do
    assert(sign:tooltipText():find(beast:GetName(), 1, true), "nobody learns who attacks")
  end
end
player.press(side:getChildAt(0), 1)
rows(0)
people[1]:ReduceDamage(0.1, people[2])
rows(1)
news:ClearMessage()
rows(0)

-- What an event has told is old after a day. A line that a mod keeps there waits for the player.
local Debt, NewShoes = 991873, 10310
news:AddMessage(Debt, {people[0]}, "a sack of rice")
assert(T.GameEventMgr.Instance:TriggerEvent(NewShoes))
rows(2)
for _, message in pairs(news.m_mapLevelMsg) do message._Time = message._Time - 2 * 600 end
T.EventMgr.Instance:EventTrigger(T.g_emEvent.DayChange)
rows(1)
assert(side:getChildAt(0).m_n6.text:find "a sack of rice", "a debt is forgotten after a day")
news:ClearMessage()
rows(0)

-- A fire is told as long as it burns.
local before, burning = side.numItems, map:GetActivityScope()[0]
map.Spread:SetSpread(burning, fire, 1)
rows(before + 1)
map.Spread:SetSpread(burning, fire, 0)
rows(before)

-- A thing that is picked up is no longer selected; arriving enemies are.
local found = map:DropItems("Item_Wood", nil, 5, burning)[0]
T.UILogicMgr.Instance.BasicMode:SelectThing(found)
found:PickUp()
assert(not selected(), "the selected thing isn't there any more")
local came, raiders = map:AddEnemyAtSide(nil, "Human", T.g_emThingDir.None, 0, T.g_emNpcRichLable.Normal, 0, 600)
assert(came and raiders.Count > 0, "a script isn't told who has come")
assert(selected().IsEnemyThing, "the player doesn't see who comes")
T.ThingMgr.Instance:RemoveThing(selected())
news:ClearMessage()
T.MainManager.Instance:Play(1, false)

-- Chronicles count as new until they are opened.
local button = screen.m_MiniBtns.m_n212
news:AddChainEventMessage(8, -1, "far away", 0, 0, nil, "rumours")
player.waitUntil("the count", function() return button.m_c1.selectedIndex == 1 end)
player.press(button)
local chronicles = T.Wnd_ChainMessageBox.Instance.GUIInfo
player.press(chronicles.m_n219:getChildAt(chronicles.m_n219.childCount - 1))
local function tells(what) return chronicles.m_n218.m_n123:getChildAt(0).m_n113.text:find(what) end
assert(news.NewChainNum == 0 and tells("far away"))
game.key("Escape")
news:RemoveChainEventMessage(8) -- it is over, and can still be read
news:AddChainEventMessage(9, -1, "nearby", 0, 0, nil, "news")
game.frames(5)
player.press(button)
player.press(chronicles.m_n219:getChildAt(0))
assert(tells("far away"), "what is over can't be read")
game.key("Escape")

-- From the list one opens in a small box, which goes on with it while the game runs.
news:AddChainEventMessage(9, -1, "nearer", 0, 0, nil, "tidings")
player.press(player.settled("its row", function() return player.captioned("tidings", side) end).parent)
local box = T.Wnd_ChainEventBox_Msg.Instance
assert(box.isShowing and T.MainManager.Instance.Runing and box.contentPane.m_n123.childCount == 2, "not beside the map")
assert(news.NewChainNum == 0, "it still counts as new on the button")
news:AddChainEventMessage(9, -1, "here", 0, 0, nil, "tidings")
player.waitUntil("what follows", function() return box.contentPane.m_n123.childCount == 3 end, 60)
game.key("Escape")
assert(not box.isShowing)
news:AddChainEventMessage(9, -1, "there", 0, 0, nil, "tidings")
news:AddChainEventMessage(10, -1, "elsewhere", 0, 0, nil, "hearsay")
player.press(player.settled("its row", function() return player.captioned("hearsay", side) end).parent)
assert(news.NewChainNum == 1, "what was read in the small box counts again")
game.key("Escape")

-- Between two rows the wheel scrolls the list too, and never zooms the map, which still gets the clicks there.
news:ClearMessage()
for i = 1, 9 do news:AddChainEventMessage(10 + i, -1, "far away", 0, 0, nil, "rumours " .. i) end
player.waitUntil("a long list", function() return side.numItems >= 9 end, 60)
local x, y = player.placeOf(side:getChildAt(1))
local _, below = player.placeOf(side:getChildAt(2))
player.point(x, (y + below) / 2)
local distance = T.MapCamera.Instance.OSize
assert(not game.hit{x = x, y = (y + below) / 2}.parent, "the gap takes clicks")
game.wheel(-1)
assert(side.scrollPane.posY > 0 and T.MapCamera.Instance.OSize == distance, "the wheel zooms the map behind the list")

-- Red news is seen, however far the list was scrolled.
news:AddMessage(Breakdown, {people[0]})
player.point(600, 300)
player.waitUntil("the news in sight", function()
  local row = player.find(function(element) return (element.text or ""):find(people[0].Name, 1, true) end, side)
  return row and player.reaches(row.parent)
end, 20)
for i = 1, 9 do news:RemoveChainEventMessage(10 + i) end
news:ClearMessage()

-- Waiting tips come one after the other; others at once.
local Tips = T.Wnd_PublicTips
local function tipsEnd()
  player.waitUntil("the end of all tips", function()
    steps.tidy()  -- they wait, too, while a story that has come by itself is read
    return Tips.allTips.Count == 0
  end)
end
tipsEnd()
Tips.PopupToCenterWaitSimple("first", 0.1)
Tips.PopupToCenterWaitSimple("second", 0.1)
Tips.PopupToCheterSimple("at once")
assert(Tips.allTips.Count == 2 and Tips.HasNext())
player.waitUntil("the second tip", function() return not Tips.HasNext() end, 40)

-- A thing has one bubble, which stays while the game is paused.
local Bubble = T.Wnd_DialogboxWindow
T.MapCamera.Instance:LookKey(people[0].Key)
local bubble = Bubble.Get("one", people[0], 0.5)
assert(bubble and Bubble.Get("two", people[0], 0.5) == bubble)
T.MainManager.Instance:Pause(false)
game.frames(20)
assert(bubble.isShowing, "the bubble ends in the pause")
T.MainManager.Instance:Play(1, false)
game.run(1.5)
assert(not bubble.isShowing, "the bubble stays")

-- It makes room for the lists at both sides.
local speaker = people[0]
for _, beside in ipairs{12, -12} do
  T.MapCamera.Instance:LookPos(T.Vector3(speaker.Pos.x + beside, speaker.Pos.y - 2, 0))
  game.frames(5)
  bubble = Bubble.Get("three", speaker, 5, 0, 0.5, 0, true)
  game.frames(2)
  local from, to = bubble.x, bubble.x + bubble.DialogboxWindow.width
  local heads, stock = screen.m_lisNpcs, screen.m_resfull.m_n76
  assert(heads.childCount > 0 and stock.childCount > 0, "nothing stands at the sides")
  for _, list in ipairs{heads, stock, screen.m_msg} do
    for i = 0, list.childCount - 1 do
      local entry = list:getChildAt(i)
      local at = entry:toObject(T.Vector2(0, 0), T.UI.Root.instance())
      local apart = to <= at.x or from >= at.x + entry.width or bubble.y >= at.y + entry.height or
                        bubble.y + bubble.DialogboxWindow.height <= at.y
      assert(apart, "speech lies behind " .. entry.name)
    end
  end
end
bubble:DoDispose(true)

-- The older list keeps one message for each person and type, until it is looked at. Scripts may prefer it.
local old, Hurt, listed = T.MsgMgr.Instance, 50, news.addInfos.Count
T.MessageMgr.UseOldMessage = true
news:AddMessage(Hurt, {people[0]}, "a")
news:AddMessage(Hurt, {people[0]}, "b")
assert(news.addInfos.Count == listed and old:CheckNpcMsgCount(people[0])[1] == 1)
player.waitUntil("the mark on his head", function()
  for i = 0, screen.m_lisNpcs.childCount - 1 do
    local head = screen.m_lisNpcs:getChildAt(i)
    if head.title == people[0].Name then return head.m_MsgInfo.selectedIndex & 2 > 0 end
  end
end)
news:RemoveMessage(Hurt, {people[0]})
assert(not old:CheckNpcMsgCount(people[0]))
news:AddMessage(Hurt, {people[0]})
T.MessageMgr.UseOldMessage = false
old:ChangeMsgOwner(people[0], people[1])
assert(not old:CheckNpcMsgCount(people[0]) and old:GetNpcMsgs(people[1]):find(people[1]:GetName(), 1, true))
old:LookAllMsg(people[1])
assert(not old:CheckNpcMsgCount(people[1]))

-- After loading, people are still marked, and their news ends with them. What waits for the game to go on isn't lost.
news:AddMessage(NoAxe, {people[0]})
game.run(1)
news:AddMessage(NoAxe, {people[1]})
local id, other = people[0].ID, people[1].ID
game.load(game.save("news"))
news = T.MessageMgr.Instance
game.run(1)
assert(news:GetNpcTipsShow(T.ThingMgr.Instance:FindThingByID(other)) == 1, "news posted in a pause is lost")
local someone = T.ThingMgr.Instance:FindThingByID(id)
assert(news:GetNpcTipsShow(someone) == 1, "a loaded game forgets the mark")
someone:DoDeath()
assert(news:GetNpcTipsShow(someone) == 0, "the news outlives the person")

-- A group that is sent away from the side stays in the large window, also after loading.
news:ClearMessage()
local AwaitsMethod, who = 34, T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
for i = 1, 3 do news:AddMessage(AwaitsMethod, {who}, "", -1, 0, i) end
local function listed() return T.Wnd_GameMain.Instance.UIInfo.m_msg end
local function head()
  return player.find(function(e) return e.m_n14 and e.m_n14.text == "(3)" end, listed())
end
player.press(player.settled("the group", head), 1)
player.waitUntil("the group to go", function() return not head() end)
game.load(game.save("sent away"))
game.run(1)
local held = 0
for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
  if message._AttributID == AwaitsMethod and not message._IsRemove then held = held + 1 end
end
assert(held == 3 and not head(), "they come back or are lost")

-- A store that is full is told of on the same day.
local StorageFull, map = 95, T.World.Instance.map
local coal = T.ThingMgr.Instance:AddItemThing(map.BornCenter, "Item_Coal", map, 1)
T.AreaMgr.Instance:CreateOrAddArea("Storage", coal.Key)
steps.await("news of the full store", 60, function() return require("colony").isTold(StorageFull) end)

-- Whoever comes back to a sect reads how it fares, once a day, and time waits for him.
T.SchoolMgr.Instance:CreateSchool()
T.World.Instance.DayCount = 20
local kept = game.save("sect")
game.attend()
for _, isNews in ipairs{true, false} do
  game.load(kept)
  game.frames(60)
  assert((steps.shown("Wnd_Message") ~= nil) == isNews, "not told, or again")
  assert(not isNews or not T.MainManager.Instance.Runing, "the game runs on")
end

-- A warning that has stopped the top speed stays, but not over what the player opens meanwhile.
tipsEnd()
local manager = T.MainManager.Instance
manager:Play(T.Wnd_GameSpeedBtn.TopSpeed, false)
T.MessageMgr.Instance:AddMessage(Attacked, {T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]})
player.waitUntil("the warning", function() return Tips.allTips.Count > 0 end)
manager:Pause(false)
local warning = Tips.allTips[0]
player.waitUntil("its stay", function() return warning.wait end)
assert(warning.UIInfo.showing, "nothing is seen of it")
steps.look("warning")
player.press(T.Wnd_GameMain.Instance.contentPane.m_MainMenu:getChild("School"))
game.frames(2)
steps.look("warning below a window")
assert(not warning.UIInfo.showing, "it covers the window")
game.key("Escape")
game.frames(2)
assert(warning.isShowing and warning.UIInfo.showing, "it doesn't come back")
local card = T.Wnd_BossFouseWindow.Get(T.World.Instance.map.Things:GetPlayerActiveNpcs()[0])
game.frames(2)
assert(not warning.UIInfo.showing, "it covers the card of the great beast that it tells of")
card:Hide()

-- One that comes while a window is open is seen over it.
manager:Play(T.Wnd_GameSpeedBtn.TopSpeed, false)
tipsEnd()
player.press(T.Wnd_GameMain.Instance.contentPane.m_MainMenu:getChild("Works"))
T.MessageMgr.Instance:AddMessage(Attacked, {T.World.Instance.map.Things:GetPlayerActiveNpcs()[1]})
player.waitUntil("the next warning", function() return Tips.allTips.Count > 0 end)
manager:Pause(false)
warning = Tips.allTips[0]
player.waitUntil("its stay", function() return warning.wait end)
game.frames(2)
assert(warning.UIInfo.showing, "the game stands still, and nobody sees why")

-- A great beast leaves within a day: whoever plays at the top speed finds the game stopped once he has read its story.
steps.tidy()
player.rapidly(function()
  T.GameEventMgr.Instance:TriggerEvent(29031)
  player.waitUntil("its story", function() return steps.shown("Wnd_StorySelect") end)
  steps.tidy()
  player.waitUntil("the warning", function() return not manager.Runing end)
end)

-- So he does if the warning had its turn among the tips while he read.
tipsEnd()
player.rapidly(function()
  Tips.PopupToCenterWaitSimple("news", 1)
  T.MessageMgr.Instance:AddMessage(Breakdown, {T.World.Instance.map.Things:GetPlayerActiveNpcs()[1]})
  player.waitUntil("the warning to queue", function() return T.MessageMgr.Instance.warningTips > 0 end)
  T.Wnd_StorySelect.Select("", "", nil, {})
  player.waitUntil("its turn", function() return T.MessageMgr.Instance.warningTips == 0 end)
  steps.tidy()
  game.frames(2)
  assert(not manager.Runing, "the game rushes on")
end)
