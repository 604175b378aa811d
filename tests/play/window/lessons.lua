-- Every lesson is played from the menu to its last card, as its texts ask; then the prologue.
local player, steps, pupil = require "player", require "steps", require "pupil"
local T = CS.Tolvaran

local function mark(name) return T.PlayerDataMgr.Instance.PlayerMiscData:GetInt("TEACHING_" .. name) end

local names = {"LookAround", "Orders", "Building", "Stores", "Work", "Cultivate", "Treasures", "Fights", "Trade", "World"}
pupil.choose(names[1])
for i, name in ipairs(names) do
  pupil.learn(name)
  assert(mark(name) == 1, name .. " isn't marked as finished")
  local card = steps.window("Wnd_TeachingTip").contentPane
  steps.look(name .. "-end")
  player.press(i < #names and card.m_n8 or card.m_n9)
end

player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)
pupil.choose("FristTeach")
assert(pupil.prologue():find("Quorvel"), "the prologue stops before its last card")
assert(T.PlayerDataMgr.Instance.PlayerMiscData:GetInt("Teach") > 0, "the prologue isn't marked as played")
