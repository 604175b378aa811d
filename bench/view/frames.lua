-- Frames a second with 100 people at work on the largest map, the main screen shown, and the memory that it takes.
-- Each frame holds a whole step of the game, which at 40 frames a second only three of eight do.
--   build/release/tolvaran --size 1280x720 --pictures --headless bench/view/frames.lua
local Frames = 300
local village = dofile(debug.getinfo(1).source:match("@(.*/)") .. "../../tests/play/support/village.lua")

local function read(file, pattern)
  local stream = assert(io.open(file))
  local text = stream:read("a")
  stream:close()
  return tonumber(text:match(pattern))
end
local function now() return read("/proc/uptime", "%S+") end

game.new{seed = "valley", size = 192}
game.run(1)
local T = CS.Tolvaran
local at, camera, world = village(100), T.MapCamera.Instance, T.World.Instance
for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do
  if plant.def.Plant.Kind == T.g_emPlantKind.HighPlant and plant.ID % 2 == 0 then plant:AddCommand("Cutoff") end
end
game.run(10)

local function measure(name, size, eachFrame)
  if arg.Count > 0 and arg[0] ~= name then return end
  camera:SetOSize(size)
  camera:LookKey(at(0, 0))
  local function frames(count)
    for frame = 1, count do
      if eachFrame then eachFrame(frame) end
      game.mouse{x = 640, y = 300}
    end
  end
  frames(20)
  local begin, cpu = now(), os.clock()
  frames(Frames)
  print(("%-10s %4.0f frames a second, %5.1f ms of processors each"):format(name, Frames / (now() - begin),
                                                                           (os.clock() - cpu) * 1000 / Frames))
end

measure("usual", 10)
measure("near", 5)
measure("far", 20)
local middle = T.GridMgr.Inst:Grid2Pos(at(0, 0))
measure("scrolling", 10, function(frame) camera:LookPos({x = middle.x + 12 * math.sin(frame / 30), y = middle.y, z = 0}) end)
world.Weather:BeginWeather("Rainstorm", true)
game.run(5)
measure("rain", 10)
print(("%.0f MB at the most"):format(read("/proc/self/status", "VmHWM:%s*(%d+)") / 1024))
