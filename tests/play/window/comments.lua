-- A comment on a well. Another player likes it; its writer sees that, changes it, and takes it back.
local player, steps, services = require "player", require "steps", require "services"
local T = CS.Tolvaran
services.start()
services.use(services.settings:gsub("AccountAddress=%S+", "AccountAddress=")) -- so that the saves are anybody's
game.new{seed = "valley", size = 96, quiet = true}
local function become(name) T.UserMgr.DwyUID, T.UserMgr.DwyUserName = "id of " .. name, name end
local function await(what, done) return player.waitUntil(what, done, 1500) end
become("Mei")

local well = T.ThingMgr.Instance:AddBuildingThing(T.World.Instance.map.BornCenter, "Well", T.World.Instance.map, "Item_GrayRockBlock")
local panel = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo

local function open()
  T.UILogicMgr.Instance.BasicMode:SelectThing(well)
  game.frames(20)
  player.press(panel.m_Btn_Comment)
  local window = steps.window("Wnd_Comment").contentPane
  await("the comments and the likes", function() return window.m_TextField_Sum.title ~= "" end)
  return window
end

local function close(window)
  player.press(window.m_frame.m_n5)
  game.frames(20)
end

-- In Chinese the window tells that comments are looked at before others see them.
local function confirmSending()
  if T.TFMgr.Instance.IsSimpleChinese then steps.confirm() end
end

local window = open()
assert(window.m_n28.visible, "somebody has been here before")
steps.look("nobody-yet")
player.press(window.m_Btn_Comment)
steps.confirm() -- nothing was written
local said = "Fresh water, 100% of it & cold = good [b]"
player.write(window.m_TextField_Comment.m_title, said)
player.press(window.m_Btn_Comment)
await("the comment", function() return window.m_List_Best.numItems == 1 end)
confirmSending()
steps.look("written")
player.write(window.m_TextField_Comment.m_title, "again")
player.press(window.m_Btn_Comment)
steps.confirm() -- too soon
game.frames(30)
close(window)

become("Lan")
window = open()
local row = window.m_List_Best:getChildAt(0)
assert(row.m_TextField_PlayerID.text == "Mei" and row.m_TextField_Comment.text == said:gsub("%[", "［"))
assert(not row.m_Btn_Modify.visible and not row.m_Btn_Hide.visible, "it is Mei's")
player.press(row.m_Btn_Like)
await("the like", function() return row.m_TextField_LikeNum.text == "1" end)
game.frames(30)
steps.look("liked")
T.CommentMgr.CommentNetworkForAddTimer = 30
player.write(window.m_TextField_Comment.m_title, "And cold")
player.press(window.m_Btn_Comment)
await("the second comment", function() return window.m_List_Newest.numItems == 2 end)
confirmSending()
close(window)

become("Mei")
window = open()
await("the sum", function() return window.m_TextField_Sum.title == "1" end)
row = window.m_List_Best:getChildAt(0)
assert(row.m_TextField_LikeNum.text == "1" and not row.m_Btn_Like.enabled)
steps.look("seen")
player.press(row.m_Btn_Modify)
local change = steps.window("Wnd_CommentModify").contentPane
player.write(change.m_TextField_Comment.m_title, "Still fresh")
steps.look("change")
player.press(change.m_Btn_Modify)
steps.confirm()
confirmSending()
await("the new words", function() return window.m_List_Newest:getChildAt(0).m_TextField_Comment.text == "Still fresh" end)
game.frames(30)
steps.tidy()
window = open()
row = window.m_List_Newest:getChildAt(0)
assert(row.m_TextField_Comment.text == "Still fresh" and row.m_TextField_LikeNum.text == "1")
player.press(row.m_Btn_Hide)
steps.confirm()
game.frames(60)
close(window)
window = open()
assert(window.m_List_Best.numItems == 1, "it is still there")
close(window)

-- Elements without room for a comment button open their comments by a right click.
local hud = T.Wnd_GameMain.Instance.UIInfo
for element, topic in pairs{[hud.m_Clock] = "MainUIWorldTime", [hud.m_n121] = "MainUILingShi"} do
  player.press(element, 1)
  window = steps.window("Wnd_Comment").contentPane
  assert(window.m_frame.title == T.CommentMgr.GetCommentData({topic}).Title, window.m_frame.title)
  steps.look("right-click")
  close(window)
end

-- In a window that a script has opened, he reads first who will see what he writes.
T.LuaMgr.Instance:DoString([[local comments = CS.Tolvaran.CommentMgr
  comments.Instance:ShowCommentUI(comments.GenCommentUIDef("Item", "Bells", "Your account", "Type your password."))]])
window = steps.window("Wnd_Comment").contentPane
await("no comments", function() return window.m_n28.visible end)
T.CommentMgr.CommentNetworkForAddTimer = 30
player.write(window.m_TextField_Comment.m_title, "secret")
player.press(window.m_Btn_Comment)
steps.window("Wnd_Message")
steps.look("asked-first")
game.frames(60)
assert(window.m_List_Newest.numItems == 0, "it is sent at once")
steps.told("这是公开的评论，所有玩家都能看到你写的内容。确定要发表吗？")
await("the comment", function() return window.m_List_Newest.numItems == 1 end)
confirmSending()
close(window)

-- Away, the service is told of, and asked again on a click.
services.stop()
T.UILogicMgr.Instance.BasicMode:SelectThing(well)
game.frames(20)
player.press(panel.m_Btn_Comment)
window = steps.window("Wnd_Comment").contentPane
await("the end of patience", function() return window.m_n169.visible end)
steps.look("away")
services.start()
player.press(window.m_Btn_Refresh)
await("an answer", function() return window.m_List_Best.numItems == 1 end)
