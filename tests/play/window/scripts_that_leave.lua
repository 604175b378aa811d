-- A script may end the game, but the player is asked, and only once: what isn't saved is his.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "another", size = 96, quiet = true}
game.save("another")
local other = T.GameWatch.Instance.LoadFileID
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
game.attend()
local Leave = "CS.Tolvaran.GameWatch.Instance:Back2Menu(true, true) CS.Tolvaran.GameWatch.QuitApplication()"

game.lua(Leave)
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
steps.tidy()
game.lua(Leave)
game.frames(10)
assert(not steps.shown("Wnd_Message"), "he is asked again")

game.load(game.save("kept"))

-- One that presses the player's buttons for him can save, but no other game goes for it.
game.lua("other = " .. other)
game.lua([[
  local T = CS.Tolvaran
  local window = T.Wnd_NewSave.Instance
  window:ShowSaveWnd(0)
  local slots, row = window.contentPane.m_n2, 0
  while window.SelectSelectID ~= other do
    row = row + 1
    slots:clickItem(row)
  end
  window.contentPane.m_n11:click()
  T.Wnd_Message.Newest.UIInfo.m_n30:click()
]])
player.waitUntil("the end of the save", function() return game.errors():find("only be deleted by the player") end, 3000)
assert(T.SaveMapHelper.ReadSlot(other), "another game is deleted")
steps.tidy()

-- Nor do they answer for him by a key.
game.lua([[
  CS.Tolvaran.Wnd_NewSave.Instance.contentPane.m_n9:click()
  local key = CS.Tolvaran.ReplayCommandKey()
  key.key = 13
  pressed = pcall(key.Do, key)
]])
game.frames(10)
assert(not game.lua("return pressed") and steps.shown("Wnd_Message"), "a script has answered the question")
steps.tidy()

game.lua(Leave)
steps.confirm()
player.waitUntil("the menu", function() return steps.shown("Wnd_MainMenu") end)
