-- What the player makes with the sandbox's tools is there again in a replay.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, mode = "Build", quiet = true}
local begin = game.save("begin")
game.load(begin)
local function items() return T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item).Count end

local before, replay = items(), T.ReplayMgr.Instance
replay:StartRecord()
game.frames(10)
player.press(player.captioned("生成物品", T.Wnd_GameMain.Instance.UIInfo.m_buildmenulist))
local tools = steps.window("Wnd_GM").contentPane
player.press(player.captioned("普通物品", tools.m_n53))
player.press(tools.m_n54:getChildAt(0))
game.frames(5)
assert(items() == before + 1, "nothing was made")
game.key("Escape")
game.frames(30)

local last = T.World.Instance.FrameCount
T.GameWatch.Instance.ReplayFile = replay.Name
replay:Stop()
game.load(begin)
while T.World.Instance.FrameCount < last do game.frames(1) end
assert(items() == before + 1, "the replay makes nothing")
