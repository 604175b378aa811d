-- The console offers what the makers have published, and runs only that.
local player, steps, services, trips = require "player", require "steps", require "services", require "trips"
local T = CS.Tolvaran
services.start()
game.new{seed = "valley", size = 96, quiet = true}
local function stones() return trips.count("Item_LingStone") end

T.MainManager.Instance:Pause(true)
game.attend()
T.Wnd_ConsoleWindow.ToShow()
local page = steps.window("Wnd_ConsoleWindow").contentPane
player.waitUntil("the list", function() return page.m_cmd.enabled end)
local function choose()
  local other = steps.shown("Wnd_SelectGongs2")  -- somebody is ready to learn
  if other then other:Hide() end
  game.frames(20)
  player.press(page.m_cmd)
  game.frames(5)
  steps.look("online-commands")
  player.press(player.find(function(e) return (e.text or ""):find("^灵石") end))
  game.frames(60)
end
local before = stones()
choose()
assert(stones() == before + 10, "the command doesn't run")

services.use((services.settings:gsub("ServicePublishing=%S+", "ServicePublishing=" .. ("A"):rep(43) .. "=")))
choose()
assert(stones() == before + 10, "a forged command runs")
