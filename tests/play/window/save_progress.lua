-- The player sees how far a save and a load have come, and nothing of it stays on the screen. He can leave at once.
local player, steps, saves = require "player", require "steps", require "saves"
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

-- Whoever leaves while the game is saved leaves when that is done, and stays when it has failed.
local file = game.file(game.save("main"))
local function toMenu() watch:Back2Menu(false, false) end
local function saveAnd(leave)
  T.MainManager.Instance:DoSave(false, false, "main")
  game.frames(1)
  assert(watch.Saving)
  for _ = 1, 2 do
    leave()
    game.frames(1)
  end
  while watch.Saving do game.frames(1) end
end
assert(os.execute(("mkdir '%s.writing'"):format(file)))
for _, leave in ipairs{toMenu, T.GameWatch.QuitApplication} do
  saveAnd(leave)
  game.frames(10)
  assert(game.running() and T.GameWatch.InGame, "the game is gone, and wasn't saved")
  steps.tidy()
end
assert(os.execute(("rmdir '%s.writing'"):format(file)))
local old = saves.read(file)
saveAnd(toMenu)
assert(saves.read(file) ~= old, "back in the menu without the save")
player.waitUntil("the menu", function() return steps.shown("Wnd_MainMenu") end)
game.load("main")
game.run(1)
old = saves.read(file)
saveAnd(T.GameWatch.QuitApplication)
assert(saves.read(file) ~= old, "the program ends without the save")
player.waitUntil("the program to end", function() return not game.running() end)  -- its temporary folder goes with it
