-- How long the windows of the outer world's people take to open, late in a game: 300 people known, all clues found.
local figures = require "figures"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local people, map = T.JianghuMgr.Instance, T.World.Instance.map
for i = 1, 300 do people:KnowNpcAllData(T.JianghuMgr.JHNpcData2LocaltionSeed(i % 12 + 1, i % 5 + 1, i), false) end
for _, secret in ipairs{1, 2, 3, 4, 5, 6, 8, 9} do people:UnlockSecrect(secret, false) end
T.Wnd_JianghuStory.UnLockAllCutes()
local guest = map:AddWalker(people:UnLockJiangHuNpc("GuChangfeng"), nil, 10, 0)
game.frames(2)

figures.first("story_window", function() T.Wnd_JianghuStory.Instance:ShowOrUpdate() end)
T.Wnd_JianghuStory.Instance:Hide()
figures.first("talk_window", function() T.Wnd_JianghuTalk.Instance:Talk(guest, map.Things:GetPlayerActiveNpcs()[0]) end)
figures.first("choice_of_topics", function() T.Wnd_JianghuStory.Instance:SelectMode(guest.JiangHuSeed, function() end) end)
T.Wnd_JianghuStory.Instance:Hide()
