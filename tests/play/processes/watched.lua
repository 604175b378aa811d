-- A village lives through work, a raid, rain and night. Its state is written to a file, or compared with that:
-- whoever watches, with pictures and sounds, changes nothing.
local village = require "village"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local at, world = village(8), T.World.Instance
local camera = T.MapCamera.Instance

local function watch(seconds, size)
  if camera then camera:SetOSize(size) end
  for _ = 1, seconds / 5 do
    game.run(5)
    game.watch()
  end
end
watch(20, 6)
world.Weather:BeginWeather("LightningStorm", true)
world:SetDay(world.DayCount, 21)
T.ThingMgr.Instance:AddNpc("Human", at(0, -2), world.map, T.g_emFightCamp.Enemy).FightBody
  :SetTarget(world.map.Things:GetPlayerActiveNpcs()[0])
watch(30, 18)

local file, hash = arg[0], game.hash(arg[0] .. (camera and ".watched" or "") .. ".json")
if not camera then return assert(io.open(file, "w")):write(hash):close() end
assert(io.open(file):read("a") == hash, "the picture changes the game: compare " .. file .. "*.json")
