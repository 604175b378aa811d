-- Records a game from now on, and plays it once more from where it began: local recorder = require "recorder"
local T = CS.Tolvaran
local recorder = {}

-- The state after every so many steps, with all that was ordered since. The folder TOLVARAN_STATES gets those of both
-- games, to see what differs.
local folder = os.getenv("TOLVARAN_STATES")
local begin, name, hashes, last, another, interval
local function frame() return T.World.Instance.FrameCount end
local function watch(again)
  T.EventMgr.Instance:RegisterEvent(T.g_emEvent.UpdateFrame, function()
    local now = frame()
    if again and not hashes[now] or now % interval ~= 0 or another then return end
    local hash = game.hash(folder and ("%s/%s%d.json"):format(folder, again and "again" or "first", now))
    if not again then hashes[now], last = hash, now elseif hash ~= hashes[now] then another = now end
  end)
end

function recorder.begin(steps)
  hashes, last, another, interval = {}, 0, nil, steps or 100
  begin = game.save("begin")
  game.load(begin)
  game.attend()
  T.ReplayMgr.Instance:StartRecord()
  name = T.ReplayMgr.Instance.Name
  watch(false)
end

function recorder.runs()
  local replay = T.GameWatch.InGame and T.ReplayMgr.Instance
  return replay and replay.State == T.ReplayState.Recording
end

-- Fails if the second game becomes another one.
function recorder.again()
  assert(last > 0, "nothing has happened that could be compared")
  T.GameWatch.Instance.ReplayFile = name
  if recorder.runs() then T.ReplayMgr.Instance:Stop() end  -- else the player has left that game
  game.load(begin)
  game.attend()
  watch(true)
  while frame() < last and not another do game.frames(1) end
  T.GameWatch.Instance.ReplayFile = ""
  assert(not another, ("another game at step %s of %d"):format(another, last))
end

return recorder
