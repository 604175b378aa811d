-- Strange visitors: a spirit of spring crosses the valley and vanishes, or runs when it is startled. A story shows
-- whom it is about.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local map, screen = colony.map(), T.Wnd_GameMain.Instance.UIInfo

local function spirit()
  for i = 0, map.Things.m_lisNpcs.Count - 1 do
    if map.Things.m_lisNpcs[i].RaceDefName == "NY_Jingguai2" then return map.Things.m_lisNpcs[i] end
  end
end

local function comes()
  assert(T.GameEventMgr.Instance:TriggerEvent(11501))
  return spirit()
end

map:SetNoFog()
comes()
steps.await("it vanishes at the far border", 300, function() return not spirit() end)

local one = comes()
game.run(15)
local news = T.MessageMgr.Instance.m_mapLevelMsg
assert(news[news.Count - 1]:GetDesc():find(one:GetName(), 1, true), "nobody hears of it")
T.MainManager.Instance:Pause(false)
T.MapCamera.Instance:LookKey(one.Key)
game.frames(60)
player.clickCell(one.Key)
game.frames(5)
steps.look("selected")
player.press(player.captioned("吓它一跳", screen.m_thinginfo))
T.MainManager.Instance:Play(1)
game.run(0.5)
steps.look("startled")
game.run(1)
assert(one.IsValid and one.JobEngine:IsInJob("JobLeaveMap"), "it doesn't run")
steps.look("runs")
steps.await("it runs off the map", 300, function() return not spirit() end)

game.attend()
local person = colony.people()[1]
T.MapStoryMgr.Instance:TriggerStorySelection("Story_OldMan", person)
local story = steps.window("Wnd_StorySelect")
game.frames(60)
steps.look("story")
player.press(story.UIInfo.m_playerinfo)
game.frames(10)
steps.look("person")
assert(T.Wnd_NpcInfo.Instance.isShowing and T.Wnd_NpcInfo.Instance.npc == person)
