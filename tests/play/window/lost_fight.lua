-- The spirit beast is called and a thinking animal caught; then the party is beaten and thrown out, once.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
local hound = T.ThingMgr.Instance:AddNpc("LsDog", trips.again(ids[1]).Key, nil, T.g_emFightCamp.Player)
T.LingShouMgr.Instance:BuildTreeToNpc(hound, true, hound.Race.LsTreeName)
T.GameEventMgr.Instance:TriggerEvent(11401)
local place = T.MapStoryMgr.Instance:FindSecret(function(one) return one.ID == 9010 end)[0].Place
local name = hound.Name
trips.station(place, ids)

game.attend()
local first, second = trips.go(place, ids)
for _, beast in ipairs(trips.npcs(function(npc) return npc.IsEnemyThing end)) do T.ThingMgr.Instance:RemoveThing(beast) end
T.World.Instance.map:SetNoFog()

-- If only fighters are drawn during a fight, the land is drawn again after it.
local news, camera = T.MessageMgr.Instance, T.Engine.Camera.main()
local all = camera.layerMask
news.tempFightRenderless = true
for _, fighting in ipairs{true, false} do
  news.InFightN = fighting
  assert((camera.layerMask ~= all) == fighting, fighting and "the land is drawn" or "the land stays hidden")
end
news.tempFightRenderless = false

trips.order(first, "召唤灵宠")
local called = trips.ofRace("LsDog")[1]
assert(called.Name == name and not T.FightMapMgr.Instance:CanCallLc())
trips.await("the beast follows somebody", function()
  local job = called.JobEngine.CurJob
  return job and job.jobdef.Name == "JobLsFollow"
end, 60)
local foe = T.ThingMgr.Instance:AddNpc("Human", called.Key + 2, nil, T.g_emFightCamp.Enemy)
trips.await("the beast fights", function() return called.FightBody.IsFighting end, 60)
T.ThingMgr.Instance:RemoveThing(foe)
local animal = trips.npcs(function(npc) return npc.ThinkableAnimal end)[1]
trips.order(animal, "捕获")
trips.await("the animal is caught", function() return not animal.AtG end)
trips.lookAt(first, "beast")
called:AddLing(-called.LingV - 1)
game.run(1)
assert(not called.AtG, "a beast without ling fights on")
trips.lookAt(first)
T.UILogicMgr.Instance.BasicMode:SelectThing(first)
game.frames(20)
local call = player.captioned("召唤灵宠", T.Wnd_GameMain.Instance.UIInfo.m_thinginfo)
assert(call and call.greyed and call.tooltip:find(T.TFMgr.Get("每趟只能召唤一次。灵宠灵气耗尽，便回门派歇息，并不受伤。"), 1, true),
       "nobody can read where the beast is")

trips.kill(first)
trips.kill(second)
trips.await("they have lost", function() return steps.shown("Wnd_StorySelect") end, 2)
second:ChangeToCorpse()
trips.readStory("beaten")
trips.beHome()
assert(not steps.shown("Wnd_StorySelect"), "the defeat is told twice")
game.run(1)
assert(not T.MapStoryMgr.Instance:HasSecret(9010))
game.save("beaten")
game.load("beaten")
assert(#(trips.again(ids[1]).CatchAnimals or trips.again(ids[2]).CatchAnimals) == 1, "the animal stays behind")
local dying, isTold = player.beginning("垂危，{0}后到家"), false
trips.await("they come home to die", function()
  local job = trips.again(ids[1]).JobEngine.CurJob
  isTold = isTold or job and job:GetDesc():find(dying, 1, true)
  return trips.again(ids[1]).IsDeath and trips.again(ids[2]).IsDeath
end, 3000)
assert(isTold, "nobody hears who is coming home, and how")
trips.lookAt(trips.again(ids[1]), "home")

-- Half a day is left to save whoever has only just fallen.
local saved = trips.again(ids[1])
T.UILogicMgr.Instance.BasicMode:SelectThing(saved)
game.frames(2)
steps.look("dying")
saved:EatItem(T.ThingMgr.Instance:AddItemThing(0, "Item_Dan_LastBreath", nil, 1))
assert(not saved.IsDeath, "the pill saves nobody")
