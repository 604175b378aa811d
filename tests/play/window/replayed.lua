-- A recorded game, with areas, orders and walks that were given by mouse, happens once more from the same save.
local player, living = require "player", require "living"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(10)
local begin = game.save("begin")
game.load(begin)

local seen = {}
local function people()
  local all = {}
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local job = npc.JobEngine.CurJob
    all[#all + 1] = ("%d %s"):format(npc.Key, job and job.jobdef.Name or "idle")
  end
  return table.concat(all, ", ")
end
local function pass(frames)
  for _ = 1, frames do
    game.frames(1)
    seen[T.World.Instance.FrameCount] = people()
  end
end

local replay = T.ReplayMgr.Instance
replay:StartRecord()
pass(10)
local screen, logic = T.Wnd_GameMain.Instance.UIInfo, T.UILogicMgr.Instance
player.press(screen.m_F)
game.type("a")
game.key{"B", "Return"} -- with what it finds the typing ends
assert(not T.UI.Root.instance().focus, "nothing is found")
pass(2)
game.key("Escape")
pass(2)
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local home = npc.Key
local function cell(x, y) return home + x + y * T.GridMgr.Inst.Size end
T.MapCamera.Instance:LookKey(home)
pass(2)
for _, order in ipairs{{"AreaStorage", cell(1, 1), cell(3, 2)}, {"Log", cell(-8, -3), cell(8, 6)}} do
  player.press(screen.m_cmds:getChild(order[1]))
  player.dragCells(order[2], order[3])
  game.key("Return")
  game.key("Escape")
  pass(2)
end
living.select(npc)
player.press(screen.m_thinginfo.m_moveto)
player.clickCell(cell(4, -3))
pass(40)
living.select(npc)
player.press(screen.m_thinginfo.m_stop)
player.press(screen.m_thinginfo.m_def)
player.press(player.captioned("食用", screen.m_thinginfo))
pass(10)
player.press(screen.m_n162.m_n163:getChildAt(0).m_n172)
pass(5)
for _, button in ipairs{screen.m_n170, screen.m_n157} do
  if button.showing then player.press(button) end
  pass(5)
end
logic:ToDefaultMode()
assert(npc:CheckCommandSingle("EatItem"), "nothing to eat")
-- Of a menu over a window Escape closes the menu alone, whatever keys came before it.
player.press(screen.m_MainMenu:getChild("Works"))
local function works() return T.Wnd_NpcWork.Instance.isShowing end
player.press(T.Wnd_NpcWork.Instance.contentPane.m_n24.m_n25:getChildAt(0))
game.key("F8")
game.key("Escape")
player.press(screen.m_n108.m_n5)
pass(300)
assert(works() and screen.m_n108.x == 0, "the window or the box of messages isn't open")
local id, defends = npc.ID, npc.DefMode
local last = T.World.Instance.FrameCount
local function trees()
  local marked = 0
  for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do
    if plant:CheckCommandSingle("Log", true) then marked = marked + 1 end
  end
  return marked
end
local marked = trees()
assert(marked > 0 and T.AreaMgr.Instance:CheckArea(cell(2, 1), "Storage"), "the keys confirm nothing")

T.GameWatch.Instance.ReplayFile = replay.Name
replay:Stop()
game.load(begin)
local other  -- the step from which on the games differ; who is idle may find a new pastime a step earlier
while T.World.Instance.FrameCount < last do
  game.frames(1)
  assert(not T.Wnd_GameMain.Instance.builduistop, "a typed letter opens the build menu")
  local frame = T.World.Instance.FrameCount
  if seen[frame] then other = seen[frame] ~= people() and (other or frame) or nil end
  assert(not other or frame <= other + 1, "another game from frame " .. (other or 0) .. " on")
end
assert(T.ThingMgr.Instance:FindThingByID(id).DefMode == defends, "the switches aren't repeated")
assert(trees() == marked and T.AreaMgr.Instance:CheckArea(cell(2, 1), "Storage"), "the orders aren't repeated")
assert(works() and T.Wnd_GameMain.Instance.UIInfo.m_n108.x == 0, "the replay leaves other windows open")
