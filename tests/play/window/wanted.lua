-- A sect wants somebody dead. To strike them down isn't enough, and the party hears that before it leaves.
local player, trips = require "player", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(1)
local Hideout, Place, Sender = 5111, "Place_BigBamboo", 3
local quarry = T.SchoolGlobleMgr.Instance:GetRandomSchoolNpcIndex(2, 1, 2, 2, nil, 100, true)
local name = T.JianghuMgr.Instance:GetJHNpcName(quarry[0])
assert(T.MapStoryMgr.Instance:AddSecret(Hideout, true, Place, Sender, 0, name, "KillTraitor", quarry, "_St_sp2"))
local function says(text, chinese) return text:find(T.TFMgr.Get(chinese, {name}), 1, true) end

game.attend()
trips.go(Place, ids)
trips.readStory("here")
local enemy = trips.npcs(function(npc) return npc.Name == name end)[1]
enemy:AddModifier("BornComa")
pcall(game.run, 2) -- until the story stops the game
assert(says(trips.readStory("down"),
            "{0}倒下了，却还活着，醒来便能走掉。人死了，这件事才算了结：选一个自己人，点“攻击”（交叉的双剑），再点{0}。"))
player.hover(T.Wnd_GameMain.Instance.UIInfo.m_back)
game.frames(60)
local function warns(element) return element.text and says(element.text, "要找的{0}还活着，此事还没了结。") end
assert(player.find(warns), "one can leave without a word")
