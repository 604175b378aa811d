-- A script hands one person to the player: a click walks, the other button offers what can be done with a thing.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local map = T.World.Instance.map
local hero = map.Things:GetPlayerActiveNpcs()[0]
map:EnterRPGMode(hero)
assert(T.UILogicMgr.Instance.Mode == T.g_emUILogicMode.SingleNpc)

local bread = map:DropItem(T.ThingMgr.Instance:AddItemThing(0, "Item_Flatbread", nil, 3), hero.Key + 4)
trips.lookAt(bread)
player.clickCell(bread.Key, 1)
steps.look("actions")
player.press(player.captioned("食用"))
trips.await("he has eaten", function() return bread.Count == 2 end, 60)

local goal = bread.Key - 3
player.clickCell(goal)
trips.await("he has walked", function() return hero.Key == goal end, 60)
