-- Whatever a mod does to a game stays in it. So the save from before them stays as it is, and the game goes on in
-- a new one; once for each mod.
local mods, player, saves, steps = require "mods", require "player", require "saves", require "steps"
local T = CS.Tolvaran
local watch = T.GameWatch.Instance
mods.make("Moth", {["Scripts/it.lua"] = "GameMain:NewMod('Moth')"})
mods.make("Bells", {["Scripts/it.lua"] = "GameMain:NewMod('Bells') require('Mods/Bells/lib/more.lua')",
  ["lib/more.lua"] = "GameMain:GetMod('Bells')"})
mods.make("Cups", {["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
  <ThingDef Name="Item_Cup" Parent="Item_Cloth" Type="Item"><ThingName>Cup</ThingName></ThingDef></List></ThingDefs>]]})
mods.make("Shades", {["Settings/Display/it.txt"] = "ID\tMMod\tFMod\nID\tMMod\tFMod\n1\t1\t1", ["Language/cn/CodeDictionary/it.txt"] = "",
  ["Language/fr/Settings/Cosmetics/it.xml"] = "<XmlTexts/>"})
-- Things on it can have buttons with scripts.
mods.make("Caves", {["Assets/Resources/FightMap/Cave/map.txt"] = '{"OtherItem": []}'})
mods.make("Tongues", {["Language/fr/Settings/World/SingleTxt/YearSchedule.txt"] = "Id\tYearDay\tSec\tEvent\n1\t1\t0\t11511"})

local function slot() return game.file(watch.LoadFile):match "(.*)/" end
local function filesIn(folder)
  local all = {}
  for file in io.popen(("ls '%s'/*.save"):format(folder)):lines() do all[#all + 1] = file .. saves.read(file) end
  return table.concat(all)
end

local function playAndSave(byItself, name)
  local told
  steps.run(1)
  T.MainManager.Instance:DoSave(byItself, false, name, function(saved) told = saved end)
  player.waitUntil("the save", function() return told end)
end

-- The game saves by itself. Gives whether it goes on beside the save that was loaded.
local function play()
  local folder = slot()
  playAndSave(true)
  game.frames(2)
  assert(not steps.shown("Wnd_Message"), "the player is told twice")
  return slot() == folder
end

-- Whatever they do that nobody notices in time, what the player had before stays for some days.
local all = T.GlobleDataMgr.path
local copies = all .. "/BeforeMods/"
local function run(command, ...) return io.popen(command:format(...)):read("a") end
mods.make("Jackdaw", {["Scripts/it.lua"] = "CS.Tolvaran.GlobleDataMgr.Instance:SetInt('Mod.Nest', 1)"})
run("mkdir -p '%s/PlayerData'; echo 1 > '%s/PlayerData/Reached.dat'", all, all)
T.GlobleDataMgr.Instance:SetInt("Mod.Nest", 7)
T.GlobleDataMgr.SaveData()
local record = saves.read(all .. "/GlobalData.gsave")
mods.use("Bells", "Jackdaw")
game.new{seed = "valley", size = 96, quiet = true}
T.GlobleDataMgr.SaveData()
assert(saves.read(all .. "/GlobalData.gsave") ~= record)
local today = copies .. run("ls '%s'", copies):match("%S+")
assert(saves.read(today .. "/GlobalData.gsave") == record, "what the player had kept is gone once a mod has written over it")
assert(saves.read(today .. "/PlayerData/Reached.dat") == "1\n")
mods.use("Bells")
game.save("first")
local first = saves.read(game.file(watch.LoadFile))
assert(play(), "a game that began with a mod leaves its save")
local id = slot():match("[^/]*$")
local copy = ("%s/%s/first.save"):format(today, id)
run("echo > '%s/first.save'", slot())  -- as by whoever copies something over it
assert(saves.read(copy) == first, "what is written into a save changes its copy")
run("cp '%s' '%s'", copy, slot())
for _ = 1, 2 do playAndSave(false, "first") end
assert(saves.read(slot() .. "/first.save") ~= first)
assert(saves.read(copy) == first, "the day's first save lies over the last day's")
run("rm '%s'/*.save; cp '%s' '%s'", slot(), copy, slot())
game.load(id .. "/first")
assert(saves.read(slot() .. "/first.save") == first)
-- They are large. Later days are there if the clock was set back, and take no other's place.
for day = 1, 9 do run("cp -r '%s' '%s20%d-01-0%d'", today, copies, day < 9 and 20 or 90, day) end
run("rm -r '%s/%s'", today, id)
playAndSave(false, "first")
assert(run("ls -d '%s'202*/%s | wc -l", copies, id) == "7\n", "the copies of saves pile up, or too few are left")
assert(run("ls '%s'", today):find(id, 1, true), "the day's copy goes at once")
assert(run("ls '%s'2020-01-01", copies):find("GlobalData.gsave", 1, true), "the player's records go with the saves")
for _, case in ipairs{
  {"without any", true}, {"with looks alone", true, "Shades"}, {"with things, and no script", false, "Cups"},
  {"with the same things", true, "Cups"}, {"with a mod that it knows", true, "Bells"},
  {"with a new one", false, "Bells", "Moth"}, {"with the same once more", true, "Moth"}, {"without it", true},
  {"with the same after an evening without", true, "Moth", "Bells"}, {"with a place of its own", false, "Caves"},
  {"with tables in the place of the game's", false, "Tongues"},
} do
  local what, stays = table.unpack(case)
  mods.use(table.unpack(case, 3))
  game.attend()
  game.load(watch.LoadFile)
  local folder, files = slot(), filesIn(slot())
  local note = steps.shown("Wnd_Message")
  assert(not note == stays and (stays or note.UIInfo.m_text.text:find("\n" .. case[#case], 1, true)), "what the player reads " .. what)
  steps.tidy()
  assert(play() == stays, what)
  for _ = 1, stays and 0 or 4 do assert(play(), "each save begins anew") end
  assert(stays or filesIn(folder) == files, "the saves from before have changed")
end

-- So do other scripts under the name of a mod that it knows, also if they come while the game is open. They may be an
-- update, so nobody is asked before the game.
mods.use("Bells")
local function change(script)
  mods.make("Bells", {["lib/more.lua"] = "GameMain:GetMod('Bells')" .. script})
  game.load(watch.LoadFile)
  assert(not steps.shown("Wnd_Message"), "each update has to be read of")
end
change("")
assert(play())
local folder, files = slot(), filesIn(slot())
change(".rings = 2")
assert(not play() and filesIn(folder) == files, "other scripts of the same name write over the save")
for _, script in ipairs{".rings = 2", "", ".rings = 2", ".rings = 3", ".rings = 4"} do
  change(script)
  assert(play(), "scripts that it knows leave the save, or each change of an evening does")
end
