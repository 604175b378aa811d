-- Saves that the game makes by itself; saves and loads that fail; saves of an early version.
local saves = require "saves"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local watch = T.GameWatch.Instance
local main = game.save("main")
local slot = game.file(main):match("(.*)/")

-- In time the game saves beside the main save, and goes on.
T.GameMain.Instance.CloseAutoSave = false
T.MainManager.Instance:NeedSave()
game.run(1)
T.GameMain.Instance.CloseAutoSave = true
assert(watch.LoadFile ~= main and game.file(watch.LoadFile):find(slot, 1, true), "no automatic save")

-- Nothing can be written: the player who wanted to save and leave stays, and so does the old save.
local old = saves.read(game.file(main))
local told
local function allowFilesOf(bytes) assert(os.execute("prlimit --pid $PPID --fsize=" .. bytes .. ":")) end
allowFilesOf(1000)  -- as schools do
T.MainManager.Instance:DoAutoSave(1, false, "main", function(saved) told = saved end)
game.run(1)
allowFilesOf("unlimited")
assert(told == false, "a save that is cut off is reported as done")
told = nil
T.MainManager.Instance:DoAutoSave(1, false, "main", function(saved) told = saved end)
assert(os.execute(("mkdir '%s/maina.save.writing'"):format(slot)))
game.run(1)
assert(told == false, "a failed save is reported as done")
assert(saves.read(game.file(main)) == old and not watch.Saving)

-- Whoever waits for a save hears of it, too, if it can't begin.
for _, case in ipairs{{watch, "Saving"}, {T.WorldDebugValue, "ForbidAutoSave"}} do
  local object, switch = table.unpack(case)
  told = nil
  object[switch] = true
  T.MainManager.Instance:DoAutoSave(0, false, nil, function(saved) told = saved end)
  object[switch] = false
  assert(told == false, "nobody hears that there is no save: " .. switch)
end
assert(game.errors():find("save.writing"), "the log doesn't say what failed")

-- Somebody else's saves can claim to be the latest ever. The game's own ones stay all the same, and so does a copy that
-- the player has made of an older one.
saves.write(slot .. "/before the fight.save", saves.read(game.file(watch.LoadFile)))
for _, name in ipairs{"a", "b", "c"} do
  local file = slot .. "/" .. name .. ".save"
  local head = T.GameUlt.GetSaveHead(game.file(watch.LoadFile))
  head.Type, head.SaveTicks, head.file = 1, math.maxinteger, name
  saves.write(file, T.GameUlt.SaveHeadText(head) .. select(2, saves.parts(watch.LoadFile)))
end
T.GameMain.Instance.CloseAutoSave = false
T.MainManager.Instance:NeedSave()
game.run(1)
T.GameMain.Instance.CloseAutoSave = true
assert(io.open(game.file(watch.LoadFile)), "an automatic save is gone as soon as it is written")
assert(io.open(slot .. "/before the fight.save"), "the player's copy is gone")

-- Somebody else's save can have a link in the place of its pictures. What that leads to stays.
local elsewhere = os.tmpname()
os.remove(elsewhere)
assert(os.execute(("mkdir '%s' && touch '%s/mine' && rm -rf '%s/cache' && ln -s '%s' '%s/cache'"):format(
  elsewhere, elsewhere, slot, elsewhere, slot)))
T.GameMain.Instance.CloseAutoSave = false
T.MainManager.Instance:NeedSave()
game.run(1)
T.GameMain.Instance.CloseAutoSave = true
assert(io.open(elsewhere .. "/mine"), "what a link in a save leads to is deleted")
assert(os.execute("rm -r '" .. elsewhere .. "'"))

-- A thing that fails late, when all others stand already, is lost alone.
local map = T.World.Instance.map
local site = map:GetWalkableAround(map.BornCenter, 9, true, 5)
T.ThingMgr.Instance:AddBuildingThing(site, "Wall", map, "Item_RockBrown")
game.run(1)
local planned = game.save("planned")
saves.change(planned, '"locktool":%b{}', '"locktool":null')
local well, why = pcall(game.load, planned)
assert(not well and why:find("its file is damaged"), why)
game.load(game.adopt(game.file(planned)))
game.run(20)
local function wall() return T.World.Instance.map.Things:GetThingAtGrid(site, T.g_emThingType.Building) end
local errors = game.errors()
assert(not wall() and errors:find("Wall"), "nobody tells what is lost")
assert(not errors:find("the game has failed"), "what is lost ends half done")

-- So is one that a script has spoilt, and the save has all others.
local all, Plant = T.ThingMgr.Instance, T.g_emThingType.Plant
all:AddBuildingThing(site, "Wall", T.World.Instance.map, "Item_RockBrown")
game.run(1)
T.CommandMgr.Instance:RemoveCommandByThing(wall())  -- as nobody can build it after loading
wall().def = all:GetDef(T.g_emThingType.Item, "Item_RockBrown")
local plants = all:GetThingList(Plant).Count
game.load(game.save("spoilt by a script"))
assert(not wall() and game.errors():find("BuildingThing can't be saved"), "nobody tells what isn't saved")
assert(plants > 0 and T.ThingMgr.Instance:GetThingList(Plant).Count == plants, "more is lost than what was spoilt")

-- Where the whole game relies on it, no half-loaded one runs.
if game.survivesFaults() then
  planned = game.save("planned")
  saves.change(planned, '"DImmortal":{', '%0"EnvDamage":[null],')
  assert(not pcall(game.load, game.adopt(game.file(planned))) and game.errors():find("AfterLoad"))
  assert(not pcall(game.run, 1), "a half-loaded game runs")
end

-- An early version meets all corrections: the lost material of the space ring comes back, once.
local Material = "Item_Wonder_QianKunLingJing"
local function dropped() return T.MiscellaneousSaveMgr.Instance:GetInt("Drop_" .. Material) end
game.load(main)
T.SchoolMgr.Instance.UnLockBds:Add("Building_SleeveSpace")
local name, _, body = game.save("early")
for _, case in ipairs{{version = 1.1, dropped = 0}, {version = 0.9, dropped = 1}} do
  if case.version > 1 then _, body = saves.parts(name) end
  T.SaveMgr.BuildSaveFile(body, game.file(name), case.version, T.g_emGameMode.Normal)
  game.load(name)
  assert(dropped() == case.dropped, "wrong corrections for version " .. case.version)
  game.run(5)
end

-- Closing the window while a game is loading writes no save of half a game.
T.MainManager.Instance:ReLoad()
repeat game.frames(1) until T.MainManager.Instance and T.MainManager.Instance.InLoading
assert(watch.TrueQuit, "what isn't loaded yet would be missing from the save")
