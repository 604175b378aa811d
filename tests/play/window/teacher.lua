-- The teacher of a new game comes, gives advice when asked, and takes leave.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local Teaches = T.g_emNpcSpecailFlag.TeachFlag
game.new{seed = "valley", size = 96, quiet = true}

local function teacher()
  local people = T.World.Instance.map.Things:GetActiveNpcs()
  for i = 0, people.Count - 1 do
    if people[i]:CheckSpecialFlag(Teaches) ~= 0 then return people[i] end
  end
end
local function said() return steps.window("Wnd_TalkPanel").contentPane.m_Txt.text end

steps.await("the teacher", 120, teacher)
local landed, map = teacher().Key, T.World.Instance.map
game.run(15)
for up = -4, 4 do
  for right = -4, 4 do
    local plant = map.Things:GetThingAtGrid(landed + right + up * map.Size, T.g_emThingType.Plant)
    local kind = plant and plant.def.Plant.Kind
    assert(kind ~= T.g_emPlantKind.HighPlant and kind ~= T.g_emPlantKind.Mine, "he came down in the woods")
  end
end
game.attend()
T.MapCamera.Instance:LookKey(teacher().Key)
game.frames(20)
T.UILogicMgr.Instance.BasicMode:SelectThing(teacher())
game.frames(5)
local ours = map.Things:GetPlayerActiveNpcs()
for i = 0, ours.Count - 1 do ours[i]:SetPostion(map:GetWalkableAround(teacher().Key, 16, true, 12)) end  -- all have a way to go
player.press(player.captioned("请教"))
local function asker()
  for i = 0, ours.Count - 1 do
    if ours[i].JobEngine:IsInJob("JobSimpleAction") then return ours[i] end
  end
end
steps.await("somebody to go to him", 100, asker)
local asking = asker()
game.run(1)
teacher():SetPostion(map:GetWalkableAround(teacher().Key, 8, true, 6))  -- he goes elsewhere meanwhile
player.waitUntil("his advice", function() return steps.shown("Wnd_TalkPanel") end, 6000)
assert(T.GridMgr.Inst:Distance(asking.Key, teacher().Key) < 3, "he is asked where he no longer is")
for _ = 1, 2 do player.tap(game.width / 2, game.height / 3) end
assert(steps.shown("Wnd_TalkPanel"), "clicks that were meant for the map take his words away")
game.frames(20)
for _ = 1, 2 do game.key("Escape") end
assert(steps.shown("Wnd_TalkPanel"), "keys that were meant for other windows take his words away")
steps.look("advice")
assert(said():find("fire"), "he doesn't see that there is no fire")

game.attend(false)
steps.tidy()
local cushion = require("colony").built("Cushion", "Item_Wood", map:GetWalkableAround(teacher().Key, 3, true))
game.run(1200)
local mat = map.Things:FindBuildingForName("GuestMat")[0]
assert(teacher().InBuilding == mat and cushion.WorkerCount == 0, "he takes the disciples' mat")
steps.await("his leave", 4000, function() return not teacher() end)
steps.await("his mat to go with him", 700, function() return not mat.IsValid end)
