-- The player sees how far a save and a load have come, and nothing of it stays on the screen.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
game.attend()
local watch, manager = T.GameWatch.Instance, T.MainManager.Instance

local seen, count = {}, 0
manager:DoAutoSave(0, false, nil)
repeat
  local note = assert(T.Wnd_Message.Newest, "nothing tells of the save")
  assert(not manager.Runing, "the game runs while it is saved")
  if not seen[watch.CoroutineTip] then seen[watch.CoroutineTip], count = true, count + 1 end
  if arg.Count > 0 and count == 1 then game.shot(arg[0]) end
  game.frames(1)
until not watch.Saving
assert(count >= 4, "the save shows no progress")
assert(not T.Wnd_Message.Newest and manager.Runing, "the game doesn't go on after the save")

manager:ReLoad()
local told = false
for _ = 1, 200 do
  game.frames(1)
  told = told or (watch.CoroutineTip or "") ~= ""
  if T.MainManager.Instance and T.MainManager.Instance ~= manager and T.MainManager.Instance.Inited then break end
end
assert(told and (watch.CoroutineTip or "") == "", "the load shows no progress, or for ever")
game.run(1)
