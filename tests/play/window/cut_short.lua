-- The desktop may end, and the game be saved, in the midst of what takes more than a moment. After loading it goes on,
-- and happens once.
local colony, steps = require "colony", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoEvent = true
local function saveAndLoad()
  steps.autosave()
  game.attend(false)
  game.load(T.GameWatch.Instance.LoadFile)
  game.attend()
end

-- Who comes years after the end of a sect finds what it has left.
local function left()
  local sect = T.SchoolMgr.Instance
  return ("year %d, %d methods"):format(T.World.Instance.YearCount, sect.GongListBak.Count)
end
for _, name in ipairs{"Gong_1_Shui", "Gong_9_Mu"} do T.SchoolMgr.Instance:UnLockGong(name, false) end
for _, npc in ipairs(colony.people()) do npc:DoDeath() end
game.attend(false)
colony.await(60, function() return T.World.Instance.Newborn <= 0 and "the sect goes on" end, 1)
T.World.Instance.Newborn = 0.1
game.attend()
steps.await("years to pass", 60, function() return T.World.Instance.YearCount > 0 end)
local found = left()
saveAndLoad()
steps.await("the newcomer", 60, function() return T.SchoolMgr.Instance:GetNpcCount() == 1 end)
steps.run(15)
assert(left() == found and T.World.Instance.Newborn == 0, left() .. " in place of " .. found)
