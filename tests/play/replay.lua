-- What is recorded in one game happens in the next one at the same frame.
local saves = require "saves"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
local seed = T.GameMain.Instance.Seed
local replay = T.ReplayMgr.Instance
replay:StartRecord()
game.run(2)
local frame = T.World.Instance.FrameCount
replay:RecordCMD(T.ReplayCommandSchoolPlan({T.g_emTimePlanning.Practice}, 5, true))
replay:RecordCMD(T.ReplayCommandPlantArea(nil, ("long"):rep(50)))
replay:RecordCMD(T.ReplayCommandStorageArea(nil, {T.g_emItemLable.Wood}))
local name = replay.Name
replay:Stop()

game.new{seed = "another", size = 96, replay = name}
replay = T.ReplayMgr.Instance
assert(T.GameMain.Instance.Seed == seed, "the replay's seed isn't taken")
local sect = T.SchoolMgr.Instance
while T.World.Instance.FrameCount < frame do
  assert(sect.FoodIndex == 0, "played too early")
  game.frames(1)
end
game.frames(2)
assert(sect.FoodIndex == 2 and sect.AutoCook and sect.TimePlanning[0] == T.g_emTimePlanning.Practice, "not played")
assert(replay.State == T.ReplayState.Stop, "it goes on after its end")
assert(not replay:StartPlay("missing") and not replay:StartPlay("../replay/" .. name))

-- A damaged number would keep the program busy for years.
replay:StartRecord()
replay:RecordCMD(T.ReplayCommandSpeed(1e30))
name = replay.Name
replay:Stop()
game.new{seed = "valley", size = 96, replay = name}
replay = T.ReplayMgr.Instance
game.frames(2)
assert(replay.State == T.ReplayState.Stop and game.errors():find("impossible speed"), "it is played")

-- A recording that began with a save contains that save. A save outside the player's folder is refused.
local watch = T.GameWatch.Instance
watch.ReplayFile = ""
local save = game.save("begin")
local function recordedFrom(file)
  replay = T.ReplayMgr.Instance
  watch.LoadFile = file
  replay:Load(nil)
  replay:StartRecord()
  replay:Stop()
  return replay.Name
end
for _, outside in ipairs{"../begin", "/begin", "1/../../begin"} do
  local recorded = recordedFrom(outside)
  assert(not replay:StartPlay(recorded) and game.errors():find("outside of the folder"), outside)
end
game.run(1)
local other = game.save("other")
watch.ReplayFile = recordedFrom(save)
game.load(other)
assert(watch.LoadFile == save, "the replay's save isn't loaded")

-- The replay's save is found also when another one has been written over it, and that one stays.
local place, later = game.file(save), saves.read(game.file(other))
local day = T.World.Instance.TolSecond
saves.write(place, later)
game.load(other)
assert(math.abs(T.World.Instance.TolSecond - day) < 0.5 and saves.read(place) == later, "the replay begins with another save")

-- A replay of another version is refused with a message.
local file = game.folder .. "/replay/" .. watch.ReplayFile .. ".replay"
local recorded = saves.read(file)
saves.write(file, recorded:sub(1, 4) .. string.pack("<f", 2) .. recorded:sub(9))
assert(not T.ReplayMgr.Instance:StartPlay(watch.ReplayFile) and game.errors():find("another version"))

-- A replay presses where another player has pressed, perhaps to throw something away: what this player has made stays.
local store = T.BlueprintMgr
local folder = store.modpath .. store.SubPath .. "/777"
assert(os.execute(("mkdir -p '%s'"):format(folder)))
saves.write(folder .. "/Content.json", '{"id": 777, "displayname": "Hut", "creat": 1, "blueprintBuildDatas": []}')
store.InitBlueprintData()
saves.write(file, recorded)
assert(T.ReplayMgr.Instance:StartPlay(watch.ReplayFile))
assert(not store.RemoveBlueprintData(777) and saves.read(folder .. "/Content.json"), "the player's blueprint is gone")
T.ReplayMgr.Instance:Stop()
game.frames(5)
assert(store.RemoveBlueprintData(777), "the player can't delete it, either")
