-- Every test scene opens and does what its buttons say; the log console runs scripts and shows their errors in red.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran

game.new{seed = "valley", size = 96, quiet = true}
game.attend()
steps.window("Wnd_SelectGongs2"):Hide()
game.frames(20)

local function file(name)
  local found = io.open(game.folder .. "/" .. name, "rb")
  local text = found and found:read("a")
  return found and found:close() and text
end

local function open(name)
  T.Wnd_TestScene.Open(name)
  game.watch(3)
  steps.look(name)
  return steps.window("Wnd_TestScene").contentPane
end

local function press(pane, caption)
  player.press(player.captioned(caption, pane:getChild("controls")))
  game.watch(2)
end

for _, name in ipairs{"KinShipTest", "Cj", "DoTest", "Example", "CustomCursor", "TestHotFix", "NpcViewTest", "NpcViewTest2",
                      "NpcViewTest3", "sprcombie", "Treesprcombie", "meshmake", "ExampleClass", "PathTest2", "SaveTest",
                      "TestLine"} do open(name) end

local pane = open("lingtest")
for _, caption in ipairs{"Save", "record", "Load", "Step", "AutoRun", "svalue", "tocalc", "aura"} do press(pane, caption) end
assert(#file("ling.dat") == 10 + 15 * 96 * 96)

pane = open("drawmaptest")
for _, ground in ipairs{"Mud", "DepthWater", "ShallowWater", "StoneLand", "UpdateMask"} do press(pane, ground) end
assert(file("mask.png"))

pane = open("copytest")
assert(not file("unzip/Notes/sample.txt"))
press(pane, "UnZip2")
assert(file("unzip/Notes/sample.txt") and file("unzip/Scripts/main.lua") and not file("unzip/Scripts/lib.lua"))

press(open("CharacterCombine"), "CombineTest")
pane = open("NpcViewTestBH")
press(pane, "BuildBody")
press(pane, "MaskColor")
steps.look("dyed")
press(open("StuffColorTest"), "New")
open("JieBaTest")
steps.confirm()
game.frames(20)
press(steps.window("Wnd_TestScene").contentPane, "Do")

open("FaBao")
T.MainManager.Instance:Play(1, false)
game.frames(300)
steps.look("FaBao-later")
player.press(steps.window("Wnd_TestScene").closeButton)
game.noErrors()

-- The log console
T.GameWatch.Instance.Mode = T.g_emGameMode.HardCore
T.Wnd_Console.Open()
steps.confirm()
assert(T.GameWatch.Instance.Mode == T.g_emGameMode.Normal)
game.frames(10)
pane = steps.window("Wnd_Console").contentPane
local logs = pane:getChild("logs")

local function run(text)
  player.write(pane:getChild("lua"):getChild("title"), text)
  player.press(pane:getChild("run"))
  game.frames(2)
end
run("print(1 + 1)")
run("error('mine')")
run("error('mine')")
assert(logs.numItems == 3, logs.numItems)
steps.look("console")
player.press(pane:getChild("collapse"))
game.frames(2)
assert(logs.numItems == 2, logs.numItems)
local last = logs:getChildAt(logs.childCount - 1):getChild("title")
assert(last.text:find("#FF0000.*mine"), last.text)
player.press(pane:getChild("reload"))
run("CS.Tolvaran.Wnd_TestScene.Open('SaveTest')")
player.press(steps.window("Wnd_TestScene").closeButton)
player.press(pane:getChild("clear"))
game.frames(2)
assert(logs.numItems == 0)
