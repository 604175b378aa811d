-- Frames a second with 100 people at work on the largest map, the main screen shown, and the memory that it takes.
-- The game moves on by a fortieth of a second in each frame, as it does at speed 1 and 40 frames a second.
--   build/release/tolvaran --size 1280x720 --pictures --headless bench/view/frames.lua
local Frames = 200
local village = require "village"

game.new{seed = "valley", size = 192}
game.run(1)
local T = CS.Tolvaran
local at, camera, world = village(100), T.MapCamera.Instance, T.World.Instance
for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do
  if plant.def.Plant.Kind == T.g_emPlantKind.HighPlant and plant.ID % 2 == 0 then plant:AddCommand("Cutoff") end
end
game.run(10)
game.pace(1 / 40)

local function measure(name, size, eachFrame)
  if arg.Count > 0 and arg[0] ~= name then return end
  camera:SetOSize(size)
  camera:LookKey(at(0, 0))
  local function frames(count)
    for frame = 1, count do
      if eachFrame then eachFrame(frame) end
      game.watch()
    end
  end
  frames(20)
  local begin, cpu = game.clock(), os.clock()
  frames(Frames)
  print(("%-10s %4.0f frames a second, %5.1f ms of processors each"):format(name, Frames / (game.clock() - begin),
                                                                           (os.clock() - cpu) * 1000 / Frames))
end

measure("usual", 10)
measure("near", 5)
measure("far", 20)
local middle, east = T.GridMgr.Inst:Grid2Pos(at(0, 0)), T.GridMgr.Inst:Grid2Pos(at(12, 0))
measure("scrolling", 10, function(frame) camera:LookPos(middle + (east - middle) * math.sin(frame / 30)) end)
world.Weather:BeginWeather("Rainstorm", true)
game.run(5)
measure("rain", 10)

-- Thirty fight with treasures and spells, and heaven tries one of them.
if arg.Count == 0 or arg[0] == "fight" then
  local cultivators = require "cultivators"
  local things, map, gongs = T.ThingMgr.Instance, world.map, {"1_Shui", "2_Mu", "3_Jin", "5_Tu", "6_Huo"}
  T.GameMain.Instance.NoNeed = true
  local ours = {}
  for _, npc in pairs(map.Things:GetPlayerActiveNpcs()) do ours[#ours + 1] = npc end
  for i = 1, 15 do
    local npc, way = ours[i], ours[i].Practice
    way:Up2Disciple("Gong_" .. gongs[(i - 1) % 5 + 1])
    for _ = 1, i > 1 and 12 or 0 do
      way:AddPractice(1e9, true)
      if way.TouchNeck then way:BrokenNeck() end
    end
    npc:AddLing(npc.MaxLing)
    for _ = 1, 2 do npc:EquipItem(T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 6, 12)) end
  end
  cultivators.reach(ours[1], "God")
  cultivators.prepare(ours[1], 12)
  cultivators.begin(ours[1])
  cultivators.runUntil("the storm", 400, function()
    local cloud = cultivators.cloud(ours[1])
    return cloud and cloud.JieRuning
  end)
  local raiders = 0
  while raiders < 15 do
    for _, raider in pairs(map:CallEnemies("Human", 4, 0)) do
      map:AddEnemyAtKey(raider, "E", ours[1].Key + 4 + raiders % 5 * map.Size + raiders // 5, 0, 600)
      raiders = raiders + 1
    end
  end
  game.pace(1 / 40)
  measure("fight", 10, function(frame)
    if frame == 1 then camera:LookKey(ours[1].Key) end
    if not T.MainManager.Instance.Runing then T.MainManager.Instance:Play(1, false) end
  end)
end
print(("%.0f MB at the most"):format(io.open("/proc/self/status"):read("a"):match("VmHWM:%s*(%d+)") / 1024))
