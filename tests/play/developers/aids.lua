-- What only scripts of developers start: the small menu, a test map's content, the switches' helpers and the stopwatches.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(20)
game.attend()
local T = CS.Tolvaran
local map, tests = T.World.Instance.map, T.TestManager.Instance

-- Two steps down the small menu
tests:ShowMenu()
player.press(player.captioned("巨兽"))
steps.look("menu")
player.press(player.captioned("震屏"))
game.attend(false)

-- What stands on a test map from the start
tests.TestBuilding:Add("Bed")
tests.TestPlant:Add("TreePoplar")
local main, before = T.GameMain.Instance, T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item).Count
main.TestMap, main.TestItem = true, true
tests:GameStart()
main.TestMap, main.TestItem = false, false
assert(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item).Count > before + 100, "no items lie about")

T.TWatch.StartWatch("day")
game.run(5)
T.TWatch.StopWatch()
assert(T.TWatch.GetLog("day"):find("day"), "no time is taken")
assert(not T.TWatch.GetLog("night"))
T.TWatch.ShowAll("watches.txt")
assert(not T.TWatch.GetLog("day"), "the time isn't forgotten")

local switches = T.WorldDebugValue
switches.AddTrap4Debug()
switches.debugfrag()
local animal = T.ThingMgr.Instance:AddNpc("YGRabbit", map.BornCenter, map, T.g_emFightCamp.Friend)
switches.DebugNpc(animal)
game.run(5)
steps.look("after")
game.load(game.save("aids"))
