-- A disciple calls on another sect, invites one member, marks a second, and learns where a third is going.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local Fact = T.g_emJHNpcDataType
local INVITED_GUEST, MARK_ANSWERS, MARKED, ABROAD = 102, 103, 1013, 1014
local function people() return T.JianghuMgr.Instance end
local function sects() return T.SchoolGlobleMgr.Instance end
local ids = trips.sect(1)
game.attend()
T.TradeMgr.Instance.SchoolTrade:Get(1):SetOpenBorder(true)
local envoy = trips.go("Place_Seat1", ids)
local members = trips.npcs(function(npc) return npc.JiangHuSeed > 0 and npc.SchoolID == 1 and not npc.IsEnemyThing end)
assert(#members >= 3)

local talk, ui
local function press(button)
  player.press(button)
  game.frames(2)
  if ui.m_Level.selectedIndex == 4 then player.click(game.width / 2, game.height / 2) end
  player.waitUntil("the text to be typed", function() return not talk.talk or ui.m_Level.selectedIndex ~= 4 end)
end
local function greet(member)
  envoy:SetPostion(T.World.Instance.map:GetWalkableAround(member.Key, 2, true))
  game.run(1)
  trips.order(member, "交流")
  if steps.shown("Wnd_SelectNpc") then steps.pick("Wnd_SelectNpc", envoy.Name) end
  pcall(game.run, 60)  -- ends early: the window pauses the game
  talk = steps.window("Wnd_JianghuTalk")
  ui = talk.UIInfo
  press(ui.m_n89)
  people():GetKnowNpcData(member.JiangHuSeed).favour = 60
  return member.JiangHuSeed
end
local function act(caption)
  player.press(ui.m_n119)
  press(player.captioned(caption, ui.m_n127))
  steps.look("action")
  press(player.captioned("返回", ui.m_n127))
end
local function askWhereabouts(seed)
  player.press(ui.m_n91)
  press(steps.window("Wnd_JianghuStory").contentPane.m_npclist:getChild(seed .. "/" .. Fact.Track).m_n22)
  steps.look("whereabouts")
end

local invited = greet(members[1])
act("邀请做客")
press(ui.m_n96)
local marked = greet(members[2])
act("暗留印记")
press(ui.m_n96)
local asked = greet(members[3])
askWhereabouts(asked)
assert(people():IsKnowNpc(asked, Fact.Track), talk.Txt)
local place = people():GetKnowNpcData(asked).place
askWhereabouts(asked)
assert(people():GetKnowNpcData(asked):CheckKnowKey(asked .. "Track_" .. place))
press(ui.m_n96)

-- All of it holds at home, and after a load --

trips.leave()
game.load(game.save("called"))
assert(sects():IsJianghuNpcLeave(invited) and trips.isPlanned(INVITED_GUEST) and trips.isPlanned(MARK_ANSWERS))
assert(people():IsKnowNpc(asked, Fact.Track) and T.MapStoryMgr.Instance:HasSecret(ABROAD))
for _, event in pairs(T.GameEventMgr.Instance.Data.Events) do event[1] = 0 end
for _ = 1, 3 do
  pcall(game.run, 1)  -- ends early, with the news
  while steps.shown("Wnd_StorySelect") do trips.readStory("news") end
end
assert(#trips.npcs(function(npc) return npc.JiangHuSeed == invited end) == 1, "the guest hasn't come")
local stories = T.MapStoryMgr.Instance
local trail = stories:FindSecret(function(secret) return secret.ID == MARKED end)[0]

-- The news of a rumour's end names its sect --

T.MsgShowMgr.Instance:SetEventHide("t_rumour", false) -- the player asks for windows
local heard = game.lua([[
  local heard
  GameMain:GetMod("JianghuMgr"):SendParty(111, 2, {AddMsg = function(_, text) heard = text end})
  return heard]])
assert(trips.readStory("rumour") == heard, "who asks for a rumour hears " .. tostring(heard))
local rumour = stories.lisSecrets[stories.lisSecrets.Count - 1]
rumour.End = 0.01
T.GameMain.Instance.NoEvent = false
stories:Step(0)
assert(trips.readStory("rumour-ends"):find(sects():GetSchoolName(rumour.Param1), 1, true))

-- The marked one is where the news says --

trips.go(trail.Place, ids)
assert(#trips.npcs(function(npc) return npc.JiangHuSeed == marked end) == 1, "he isn't there")
local here = T.FightMapMgr.MainMap.FromMap
for index = 100, 139 do
  local stranger = T.JianghuMgr.JHNpcData2LocaltionSeed(3, 1, index)
  assert(people():learn(stranger, Fact.Track) and people():GetKnowNpcData(stranger).place ~= here, "he sets out for here")
end
game.noErrors()
