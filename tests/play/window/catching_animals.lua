-- Word comes of a thinking wolf. A disciple travels there, catches it, and leads it home with its thoughts.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local AnimalSecret = 9010
local id = trips.sect(1)[1]
T.GameEventMgr.Instance:TriggerEvent(11401)
local place = "Place_BigBamboo"  -- the nearest of those that the word may name
T.MapStoryMgr.Instance:FindSecret(function(one) return one.ID == AnimalSecret end)[0].Place = place
trips.again(id):AddCommand("GoMapExplore", {place, true, 0})
local function isThere() return #(T.PlacesMgr.Instance:GetPlaceData(place).Stay or {}) == 1 end
trips.await("the disciple is at " .. place, isThere)

game.attend()
local function thinkers() return trips.npcs(function(npc) return npc.ThinkableAnimal end) end
local disciple = trips.go(place, {id})
trips.strengthen(disciple)
local wolf = assert(thinkers()[1], "no animal waits at " .. place)
disciple:AddCommand("MoveTo", {wolf.Key})
trips.await("the wolf is seen", function() return not wolf.map:IsInDark(wolf.Key) end)

-- Away from home its thoughts can only be looked at.
T.Wnd_A2HCreateAgg.ShowNpc(wolf)
local thoughts = steps.window("Wnd_A2HCreateAgg")
steps.look("thoughts")
assert(thoughts.contentPane.m_thinks.childCount == 3 and not player.reaches(thoughts.contentPane.m_consider))
player.press(thoughts.contentPane.m_n77)

trips.order(wolf, "捕获")
steps.look("found")
trips.await("the wolf is caught", function() return not wolf.AtG end)
steps.look("caught")
trips.leave()
assert(not T.MapStoryMgr.Instance:HasSecret(AnimalSecret), "the wolf can be caught twice")

game.load(game.save("on-the-way"))
trips.await("both are home", function() return thinkers()[1] end, 1500)
wolf = thinkers()[1]
assert(#thinkers() == 1 and wolf.RaceDefName == "Wolf" and wolf.IsPlayerThing)
assert(wolf.A2H.thinkFrags[2].frags[0] == "Moonlight")
trips.lookAt(wolf, "home")
