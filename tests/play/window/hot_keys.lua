-- The keys of the main screen do what its buttons do, and nothing while the player types or a dialog asks.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local manager, main, logic = T.MainManager.Instance, T.Wnd_GameMain.Instance, T.UILogicMgr.Instance
local function stroke(key)
  game.key(key)
  game.frames(2)
end

-- A script that never lets the game go on doesn't stop the player; what else holds it still does.
local goOn = main.UIInfo.m_n151.m_goStopBtn
game.lua("CS.Tolvaran.MainManager.Instance:Pause(true)")
stroke("B")
stroke("Space")
assert(main.builduistop and manager.syspause == 2, "the game goes on behind the build menu")
assert(goOn.greyed, "the button promises to end more than a script's pause")
stroke("B")
assert(not goOn.greyed, "the button doesn't show that it works again")
stroke("Space")
assert(manager.Runing and manager.syspause == 0, "a script holds the game for ever")
manager:Pause(false)
game.frames(60)
stroke("B")
stroke("B")
stroke("Space")
assert(manager.Runing, "a menu that closes counts as if the game had just stopped")

local Strokes = {
  {"Space", "pauses", function() return not manager.Runing end},
  {"Space", "goes on", function() return manager.Runing end},
  {"Equals", "speeds up", function() return manager.gamespeed == 2 end},
  {"Minus", "slows down", function() return manager.gamespeed == 1 end},
  {"Minus", "pauses at last", function() return not manager.Runing end},
  {"Space", "goes on at once", function() return manager.Runing end},
  {"B", "opens the build menu", function() return main.builduistop end},
  {"B", "closes it", function() return not main.builduistop and manager.Runing end},
  {"X", "begins an order", function() return logic.Mode ~= logic.DefaultMode end},
  {"Escape", "ends it", function() return logic.Mode == logic.DefaultMode end},
  {"Tab", "selects somebody", function() return main.UIInfo.m_thinginfo.showing end},
}
for _, case in ipairs(Strokes) do
  stroke(case[1])
  assert(case[3](), ("%s no longer %s"):format(case[1], case[2]))
end
manager:Pause(false) -- as an attack does at top speed, while the player reaches for the key
stroke("Space")
assert(not manager.Runing, "whoever pauses too late starts the game again")
stroke("Space")
assert(manager.Runing, "a second press no longer goes on")
local first = logic.BasicMode.CurSelectThing
stroke("Tab")
assert(logic.BasicMode.CurSelectThing ~= first, "Tab stays with the first")

game.key{down = "LeftControl"}
stroke("Alpha5")
game.key{up = "LeftControl"}
local kept = logic.BasicMode.CurSelectThing
stroke("Tab")
stroke("Alpha5")
assert(logic.BasicMode.CurSelectThing == kept, "the number doesn't return to who was kept")

stroke("P")
steps.confirm() -- there is no workshop yet
local map = T.World.Instance.map
T.ThingMgr.Instance:AddBuildingThing(map:GetWalkableAround(first.Key, 12, true, 6), "Workbench", map, "Item_Wood")
stroke("P")
assert(main.UIInfo.m_ProduceMain.showing, "the workshops aren't listed")
stroke("Escape")
assert(not main.UIInfo.m_ProduceMain.showing, "Escape leaves the list of workshops open")

-- The interface can be hidden while an order is given, too. It comes back by the same key, or when the game waits.
local function hideOrShow()
  game.key{down = "LeftControl"}
  stroke("H")
  game.key{up = "LeftControl"}
  game.frames(5)
  return T.UI.Root.instance().visible
end
stroke("X")
assert(manager.syspause > 0 and not hideOrShow(), "it doesn't stay hidden")
assert(hideOrShow(), "the key doesn't bring it back")
hideOrShow()
manager:Pause(true)
game.frames(2)
assert(T.UI.Root.instance().visible, "the game waits unseen")
manager:Play(0, true)
stroke("Escape")

-- Below a window nothing changes.
stroke("B")
T.Wnd_Achievement.Instance:Show()
game.frames(20)
stroke("B")
assert(main.builduistop, "a key closes the build menu below a window")
T.Wnd_Achievement.Instance:Hide()
game.frames(20)
stroke("B")

-- The plan of work lets the game go on. Its key closes it, too.
for _, shown in ipairs{true, false} do
  stroke("Y")
  game.frames(20)
  assert((steps.shown("Wnd_NpcWork") ~= nil) == shown, "Y doesn't " .. (shown and "open" or "close") .. " the plan of work")
end

-- The handbook hides the map, though the game goes on. The key that has opened it closes it.
stroke("I")
game.frames(20)
stroke("B")
assert(steps.shown("Wnd_AllIllustratedHandWindow") and not main.builduistop, "the build menu opens unseen")
local runs = manager.Runing
stroke("Space")
assert(manager.Runing ~= runs, "Space doesn't stop the game while somebody reads")
stroke("Space")
stroke("I")
game.frames(20)
assert(not steps.shown("Wnd_AllIllustratedHandWindow"), "its key doesn't close the handbook")

-- Escape may become a hot key, so it closes nothing while these are changed.
main:ShowMainMenu()
player.press(player.waitUntil("the entry", function() return player.captioned("系统设置") end))
player.press(steps.window("Wnd_Setting").contentPane.m_n160)
local keys = steps.window("Wnd_InputPanel")
stroke("Escape")
assert(keys.isShowing, "Escape closes the window of the hot keys")
player.press(keys.contentPane.m_CloseBtn)
stroke("Escape")
player.waitUntil("the settings to close", function() return not steps.shown("Wnd_Setting") end)

player.press(main.UIInfo.m_F)
stroke("B")
assert(not main.builduistop, "a typed letter opens the build menu")

-- The panel of a thing that ends gives way to the orders.
local wood = T.ThingMgr.Instance:AddItemThing(map:GetWalkableAround(first.Key, 12, true, 6), "Item_Wood", map, 3)
player.press(main.UIInfo.m_F)
game.type(wood:GetName())
game.key{"B", "Return"} -- at the end of this frame nobody types any more
game.frames(2)
assert(not T.UI.Root.instance().focus, "the keys aren't for what was found")
assert(not main.builduistop, "a letter of what was looked for opens the build menu")
logic.BasicMode:SelectThing(wood)
T.ThingMgr.Instance:RemoveThing(wood)
game.frames(10)
assert(main.UIInfo.m_cmds.showing and not main.UIInfo.m_thinginfo.showing, "the orders don't come back")

-- What the game saves by its key, it doesn't by one that a mod has put in its place.
game.lua [[
  local keys = CS.Tolvaran.InputMgr.Instance
  keys:RemoveInputKeyData("QuickSave")
  keys:AddNewInputKeyData("QuickSave", "Walk on", "Mod", "W", "", "", false) ]]
stroke("W")
assert(not T.GameWatch.Instance.Saving and not steps.shown("Wnd_Message"), "the key that moves the view saves")

-- The sandbox has no button to save with, but it has the key.
game.new{seed = "valley", size = 96, mode = "Build"}
game.run(1)
game.key{down = "LeftControl"}
stroke("S")
game.key{up = "LeftControl"}
assert(T.GameWatch.Instance.Saving or steps.shown("Wnd_Message"), "the sandbox isn't saved")
