-- Names may be asked for by chance as often as one likes: the game's own luck stays as it was.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(5)
game.attend()
T.MainManager.Instance:Pause(true)
T.Wnd_InputNpc.Instance:ShowCloseButton(false)
T.Wnd_InputNpc.Instance:InputName(function() end, "A", "B", 0)
game.frames(20)
local pane = steps.window("Wnd_InputNpc").contentPane
assert(pane.m_frame.m_hasClose.selectedIndex == 0, "whoever must answer can close the window")
local family = pane.m_F

local function luckAfter(element)
  T.World.SetRandomSeed(5)
  player.press(element)
  return T.World.RandomRange(1, 1000000)
end
local luck = luckAfter(family.m_title)
assert(luckAfter(family.m_n2) == luck, "another game")
assert(family.text ~= "A", "no name")
game.noErrors()
