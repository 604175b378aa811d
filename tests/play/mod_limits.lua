-- What the scripts of the game and of mods can't do, however they try.
local saves = require "saves"
game.new{seed = "valley", size = 96, quiet = true}

game.lua(("save = %q"):format(game.save("mine")))  -- before there is a link: kept saves bring their folder along
local outside = os.tmpname()
local Script = "return 'read from outside'"
saves.write(outside, Script)
assert(os.execute(("ln -s '%s' '%s/link'"):format(outside:match("(.*)/"), game.folder)))
game.lua(("T, outside, inside, bytecode = CS.Tolvaran, %q, %q, %q"):format(outside, game.folder, string.dump(load(Script))))
saves.write(game.folder .. "/account.key", Script)
game.lua([[
  climbing = ("../"):rep(20) .. outside
  function build(path) T.SaveMgr.BuildSaveFile("{}", path, 1.2, 0) end
]])

for _, case in ipairs{
  {'os.execute("true")', "global 'os'"},
  {'require("os").execute("true")', "no script os"},
  {'require("debug")', "no script debug"},
  {'package.loaded.io.popen("true")', "field 'io'"},
  {'assert(load(bytecode, "code", "b"))', "binary chunk"},
  {'require("Mods/Bells/notes.md")', "notes.md is no script"},  -- an update of it would go unnoticed
  {'T.ModsMgr.Instance:OpenTextLanguageOveride("Mods/Bells/notes.md")', "notes.md is no text"},
  {'require(climbing)', "outside"},
  {'require(outside)', "outside"},
  {'require((climbing:gsub("/", "\\\\")))', "outside"},
  {'build(outside)', "closed to scripts"},
  {'build(inside .. "/" .. climbing)', "closed to scripts"},
  {'build(inside .. "/link" .. outside:match(".*(/.*)"))', "closed to scripts"},
  {'build(outside .. "\\0/../.." .. inside .. "/file")', "tmp"},
  {'build(inside .. "-beside")', "closed to scripts"},
  {'build(inside .. "/saves/" .. save .. ".save")', "closed to scripts"},
  {'T.RPGMapMgr.Instance:TxtSave("saves")', "closed to scripts"},
  {'T.GameUlt.GetSaveHead(inside .. "/saves/" .. save .. ".save")', "closed to scripts"},
  {'T.ModsMgr.Instance:OpenTextLanguageOveride(climbing)', "closed to scripts"},
  {'T.ModsMgr.Instance:OpenTextLanguageOveride("account.key")', "closed to scripts"},
  {'require("account.key")', "is no script"},
  {'T.GEnv.AccountAddress = "http://127.0.0.1"', "to write"},
  {'T.SaveMgr.Instance:Save("", true, save, 0, 0, 1, false)', "not for scripts"},
  {'T.MainManager.Instance:DoSave(false, false, save)', "not for scripts"},
  {"T.MainManager.Instance.savetime = 1e9", "not for scripts to write"},
  {"T.World.Instance.GameMode = T.g_emGameMode.Build", "not for scripts to write"},
  {'T.BlueprintData():set_GetDisplayname("Old hut")', "not for scripts"},
  {'T.GameUlt.SetTypeValue(T.GameWatch.Instance, "LoadFileID", 1)', "not for scripts to write"},
  {'T.GameUlt.SetTypeValue(T.GlobleDataMgr.Instance, "NewFood.0", "x")', "not for scripts to write"},
  {'T.GameUlt.SetTypeValue(T.World.Instance, "map", nil)', "must not be nil"},
  {'T.GameUlt.SetTypeValue(T.World.Instance, "map.Things.m_lisNpcs.0", nil)', "must not be nil"},
  {'T.GameUlt.SetTypeValue(T.World.Instance, "map.Things.m_lisNpcs.0.Camp", 77777)', "g_emFightCamp"},
  {'T.World.Instance.map.Things.m_lisNpcs[0].Camp = 77777.5', "g_emFightCamp"},
  {"T.GameUlt.CopyJsonProperty(T.GameWatch.Instance, T.GameWatch.Instance)", "not for scripts to write"},
  {"T.FogOfWar.current:Reinitialize(65736)", "as wide as its map"},
  {"T.AStarUtils(70000, 2, 1)", "no map has so many cells"},
  {"T.MapTouchCache(T.AStarUtils(2, 2, 1)):GetFlag(1)", "cover the map"},
  {"T.GameUlt.InheritClass(T.GameWatch.Instance, T.World.Instance)", "not for scripts to write"},
  {"T.MainManager.Instance:SaveAndQuit()", "not for scripts"},
  {"T.SaveMapHelper.DoMainSave()", "not for scripts"},
  {"T.GameMain.Instance:DoGameEnd()", "not for scripts"},
  {"T.GridMgr.Inst.Size = 5", "not for scripts"},
  {"T.GlobleEvent.Instance:ForceDestroy()", "not for scripts"},
  {"T.GlobleEvent.Instance = T.GlobleEvent()", "made by the game"},
  {"T.World.Instance.map.Size = 5", "not for scripts"},
  {"T.GridMgr.Inst:Init(5)", "not for scripts"},
  {'T.TFMgr.Instance:SetLanguage("x")', "not for scripts"},
  {"T.GameWatch.Instance.Saving = true", "not for scripts to write"},
  {"T.WorldDebugValue.ForbidAutoSave = true", "to write"},
  {'T.UserMgr.DwyUID = "another"', "to write"},
  {'T.NpcBiographyMgr.Instance:Save(save, "nothing")', "not for scripts"},
  {'T.SaveMgr.TryAlignAutoSave(T.GameWatch.Instance.LoadFileID, true)', "not for scripts"},
  {'T.GameWatch.Instance.LoadFileID = 1', "not for scripts"},
  {'T.GlobleDataMgr.Instance:RemoveAll()', "not for scripts"},
  {'T.GlobleDataMgr.Instance:ClearMiniHelp()', "not for scripts"},
  {'T.Misc.AddCount(1000, 0 / 0)', "not for scripts"},
  {'T.WorldLuaHelper():AddAchievementCount("Kill_Count", -1000)', "not for scripts"},
  {'T.ModUpload.newFolder("x")', "not for scripts"},
  {'T.GameUlt.DisposeAllWindows()', "not for scripts"},
  {'T.Engine.Camera.drawAll()', "drawAll"},
  {'T.PlayerCosmeticsMgr.Instance:ForeachCos(function(_, skin) skin.Display = "x" end)', "not for scripts"},
  {'T.World.Instance:SaveFuValue("Spell_Fire", 1e30)', "not for scripts"},
  {'T.GameWatch.Instance:OnSceneLoaded("x")', "not for scripts"},
  {'T.DwyDataMgrBase.OnStep(T.PlayerDataMgr.Instance, 1)', "not for scripts"},
  {'T.GameWatch.Instance.Achievement:ClearAll()', "not for scripts"},
  {'for _, mod in pairs(T.ModsMgr.Instance.AllMods) do mod.Path = outside end', "not for scripts"},
  {'getmetatable(CS).__index(1, "Tolvaran")', "boolean"},
  {'setmetatable({}, {__gc = print})', "finalizers"},
  {'GMod.RPG:SetFlag("bells", ("x"):rep(2000000))', "bells is too long to be kept"},
  {'T.GameDefine.CanSee(nil, nil)', "must not be nil"},
  {'T.World.Instance.map = nil', "must not be nil"},
  {'T.World.Instance.map = coroutine.running()', "must not be nil"},
  {'T.ThingMgr.Instance = nil', "must not be nil"},
  {'T.World.Instance.map.Things:GetPlayerActiveNpcs():Add(nil)', "must not be nil"},
  {'T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]:ChangeDef(T.ThingMgr.WoodDef)', "is no Npc"},
  {'T.ThingMgr.Instance:Destroy()', "not for scripts"},
  {'T.IManagerModule.Destroy(T.ThingMgr.Instance)', "not for scripts"},
  {'T.World.Instance.map:Destroy()', "not for scripts"},
  {'T.LuaMgr.Instance.Env:Dispose()', "not for scripts"},
  {'T.UI.Controller(T.UI.Components.create("WindowFrame"), 0, "kept")', "made by the game"},
  {'T.UI.Transition(T.UI.Components.create("WindowFrame"), "kept")', "made by the game"},
  {'T.UI.Components.create("WindowFrame"):addChild(T.Wnd_GameMain.Instance)', "stays on the screen"},
} do
  local well, why = pcall(game.lua, case[1])
  assert(not well, case[1] .. " is allowed")
  assert(why:find(case[2], 1, true), case[1] .. " fails for another reason: " .. why)
end
-- Only what may be empty can be emptied.
game.lua[[
  local him = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  him.FightBody.Target, him.ItemInHand = nil, nil
]]
-- What is closed can be read, and a change of it changes nothing.
game.lua([[
  local managers = T.MainManager.Instance.m_lisManagers
  local count = managers.Count
  managers:Clear()
  assert(count > 10 and T.MainManager.Instance.m_lisManagers.Count == count)
]])
-- Who takes out of a list what he doesn't look for leaves it in the game.
game.lua([[
  local all, things, Plant = T.ThingMgr.Instance, T.World.Instance.map.Things, T.g_emThingType.Plant
  local stock = T.World.Instance.Warehouse
  for place, list in ipairs{
    function() return all:GetThingList(Plant) end, function() return things:GetTypeThing(Plant) end,
    function() return things.m_TypeThings[Plant] end, function() return things.m_TypeThings end,
    function() return all.NpcList end, function() return T.NpcMgr.Instance.m_lisNpc end,
    function() return things:GetNameItemList("Item_Wood") end, function() return stock:GetItemData("Item_Wood") end,
    function() return stock:GetItemLableData(T.g_emItemLable.Wood) end,
    function() return stock.m_mapItemsAtGround end, function() return stock.m_mapitemLableAtGround end,
    function() return T.EsotericaMgr.Instance.m_mapEsoterica end, function() return T.JobMgr.Instance.m_mapJobs end,
    function() return T.GridMgr.Inst:GetNeighbor(500) end, function() return all:GetBuildNamesByTag("Sleep") end,
  } do
    local count = list().Count
    list():Clear()
    assert(count > 0 and list().Count == count, "the game has lost what was in list " .. place)
  end
]])
-- The player's settings stay, and scripts may keep values beside them.
game.lua([[
  local settings = T.GlobleDataMgr.Instance
  settings:SetInt("Mod.Bells", 3)
  for _, change in ipairs{function() settings.Datas:Clear() end, function() settings:SetInt("AutoSave", 2) end,
                          function() settings:DeleteKey("AutoSave") end} do
    change()
    assert(settings:GetInt("Mod.Bells", 0) == 3 and settings:GetInt("AutoSave", 7) == 7)
  end
]])
game.lua([[T.GameUlt.DoBindFileHeadToUser(outside, "me")]])
assert(saves.read(outside) == Script, "a file outside has changed")
os.remove(outside)
assert(os.execute(("mkdir -p '%s/FromScripts'"):format(game.folder)))
os.remove(game.folder .. "/link")

-- What they may do
game.lua([[
  assert(load("return 1")() == 1 and load("return x", "code", "t", {x = 2})() == 2)
  function string.shout(text) return text:upper() .. "!" end
  assert(("bells"):shout() == "BELLS!")
  GMod.RPG:SetFlag("won", true)
  for _, file in ipairs{"Scripts/time.lua", "Scripts/adventures/stay.lua", "./Scripts//main.lua"} do
    package.loaded[file] = nil
    require(file)
  end
  assert(GMod.RPG:GetFlag("won"), "whoever looks into a script of the game empties what it keeps")
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.UpdateFrame, function() heard = true end)
  build(inside .. "/FromScripts/own.save")
  assert(not T.GameDefine.CanSee(1000000000, T.World.Instance.map.BornCenter), "one sees from beyond the map")
  T.World.SetDefRt(T.GMathUtl.RandomType.emNone)
  T.World.SetDefRt(nil)
]])
game.run(1)

-- Nothing of the player's own is lost to them.
local work = game.folder .. "/FromScripts/work.lua"
saves.write(work, "the player's")
for _ = 1, 3 do game.lua('build(inside .. "/FromScripts/work.lua")') end
assert(saves.read(work .. ".former") == "the player's" and not io.open(work .. ".former2"))

-- A script that never ends is stopped, and the game and other scripts go on.
game.errors()
game.lua([[
  steps = 0
  GameMain:NewMod("Endless").OnStep = function() while true do end end
  GameMain:NewMod("Sound").OnStep = function() steps = steps + 1 end
]])
game.run(2)
local stopped = game.errors()
assert(stopped:find("chunk:2: the script has run for ten seconds", 1, true) or
         stopped:find("chunk:2: the script lets the game wait for a minute", 1, true))  -- where others keep the machine
assert(game.lua("return steps") > 10)
-- Whoever can't be asked any more loses nothing of what he has kept, however often it is saved.
game.lua([[
  local saved = 0
  GameMain:GetMod("Sound").OnSave = function() saved = saved + 1 while saved == 2 do end return "precious" end
]])
for i = 1, 3 do
  local save = saves.read(game.file(game.save("kept")))
  assert(save:find("Sound 8:precious", 1, true), "save " .. i .. " has lost what the module kept")
end
-- What is far too long, of one module, keeps no other from being saved.
game.lua([[
  local Long, Diary, saved = GameMain:NewMod("Long"), GameMain:NewMod("Diary"), 0
  function Long:OnSave() saved = saved + 1 if saved == 1 then return ("\1"):rep(300 << 20) end end
  function Diary:OnSave() return "page " .. page end
]])
for page = 1, 2 do
  game.lua("page = " .. page)
  local save = saves.read(game.file(game.save("long")))
  assert(save:find("Diary 6:page " .. page, 1, true), "a long text ends the saving of all")
end

-- Nor does what they leave behind keep the game from going on: its kind, the events to come, and automatic saves.
do
  local T = CS.Tolvaran
  local World, Game = T.World.Instance, T.MainManager.Instance
  game.lua [[
    T.RPGMapMgr.Instance:TxtSave("FromScripts/map")
    local events = T.GameEventMgr.Instance.Data.Events
    events:Insert(0, nil)
    events:Insert(0, {7})
    events:Add({11503, 0, 0})
    GameMain:NewMod("Slow").OnStep = function() T.MainManager.Instance:ChangeSpeed(1e9) end
    GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.Step, function() T.MainManager.Instance:ChangeSpeed(1) end) ]]
  local before = Game.savetime
  game.run(10)
  assert(World.GameMode == T.g_emGameMode.Normal, "a written map has changed the kind of game")
  assert(T.GameEventMgr.Instance.Data.Events.Count == 0, "no event comes any more")
  assert(Game.savetime > before + 9, "no automatic save comes any more")
  game.lua 'GameMain:GetMod("Slow").OnStep = nil'
end

-- A wrong call by one script doesn't delay the waiting scripts of others.
game.lua([[
  local later = GameMain:GetMod("_TimeScript")
  for _, wrong in ipairs{{1}, {"soon", "return"}, {1, {}}} do assert(not pcall(later.AddWait, later, table.unpack(wrong))) end
  later:AddWait(1, "this is no script")
  later:AddWait(1, "inTurn = true")
]])
game.run(2)
assert(game.lua("return inTurn and heard"))

-- A waiting one that multiplies itself ends alone.
game.lua([[
  local later = GameMain:GetMod("_TimeScript")
  grow = "for _ = 1, 9 do GameMain:GetMod('_TimeScript'):AddWait(0, grow) end"
  later:AddWait(1, grow)
  later:AddWait(5, "afterwards = true")
]])
game.run(6)
assert(game.lua("return afterwards"), "the others are ended, too")

-- Where a script has spoilt the game's data, the game logs the error and goes on.
if game.survivesFaults() then
  game.lua([[
    local wood = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Wood")
    for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do plant.def = wood end
    steps = 0
  ]])
  game.run(20)
  assert(game.errors():find("What a script has done makes the game fail", 1, true))
  assert(game.lua("return steps") > 100, "the game stands still")
end
game.lua([[
  T.World.Instance:SetFlag(T.g_emWorldFlag.FinaleFinish, 1)
  T.ThingMgr.Instance:AddEmptyNpcThing("NpcBase")
  local world = T.World.Instance
  for _, npc in pairs(world.map.Things:GetPlayerActiveNpcs()) do npc.ID = -npc.ID end
  world.TolSecond, world.YearDayCount = 1e9, -2147483648
  T.DifficultyMgr.ConstraintLevel = ("x"):rep(1 << 20)
]])
local function people() return CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs().Count end
local before = people()
local spoilt = game.save("spoilt")
assert(not CS.Tolvaran.SaveMapHelper.ReadSlot(CS.Tolvaran.GameWatch.Instance.LoadFileID).MainSave.Head.F, "the save counts as that of an ended game")
game.load(spoilt)
game.run(1)
assert(people() == before, "somebody is lost")

-- The script of a story or a button may end the game.
game.lua([[
  local T = CS.Tolvaran
  local him = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  T.LuaMgr.Instance:NpcDoLua(him, "CS.Tolvaran.GameWatch.Instance:Back2Menu(false, false)", {})
]])
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)

-- What Home keeps of stories that were told is theirs, and has been.
local save, strange = game.save("strange"), "0 Story_Unknown=1 Story_Home_Nest=99999999999"
saves.change(save, '"ModSave":"', ("%%0Home %d:%s"):format(#strange, strange))
game.load(game.adopt(game.file(save)))
assert(not (game.lua("return GMod.Home:OnSave()") or ""):find("="))

-- What the player has founded and discovered is his, also in the next game.
local T = CS.Tolvaran
local sect, book = T.SchoolMgr.Instance, T.AllIllustratedHandMgr.Instance
sect:CreateSchool()
game.run(1)
sect.Level, sect.Prefix, sect.GrandMaster = 3, "White Crane", "Bai Lu"
sect:SelectSchoolName(true)
game.lua [[
  local sect = CS.Tolvaran.SchoolMgr.Instance
  for i = 1, 100 do
    sect.Prefix = "Crane " .. i
    sect:SelectSchoolName(true)
  end ]]
-- Nor does the game for a script that has only changed what the game looks at.
game.lua [[
  local T, moon = CS.Tolvaran, 0
  GameMain:NewMod("Tea").OnStep = function()
    local sect = T.SchoolMgr.Instance
    moon = moon + 1
    sect.Prefix, sect.GrandMaster, sect.Scores, sect.Level = "Moon " .. moon, "a fool", {50000, 0, 0}, T.g_emSchoolLevel.None
    sect.UpdatePower = -1
  end
  T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_FishCarp").Item.Fish.BaseWeight = 3e38 ]]
game.run(3)
game.lua 'GameMain:GetMod("Tea").OnStep = nil'
local carp = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_FishCarp")
T.ThingMgr.Instance:_DoAddFishThing(0, carp, 0)
assert(book:GetHandMapData(T.IllHandType.AllItem, carp.IllustratedHandLabel, carp.Name).fParam < 100,
  "what a script has made heavy is the heaviest in all later games")
assert(T.GameWatch.Instance.Achievement:IsUnLockAchievement(3162), "the big fish of a mod is none")
local kind, label, known = T.IllHandType.AllItem, T.IllHandLabel.Material, "Item_Wood"
book:SetLighten(kind, label, known, 1)
-- Nor does a script that notes ever more take the room of what stories lead to.
game.lua [[
  local T = CS.Tolvaran
  local book, kind, label = T.AllIllustratedHandMgr.Instance, T.IllHandType.AllItem, T.IllHandLabel.Material
  for n = 1, 10000 do book:SetHandMapData(kind, label, "Note " .. n, 1, 1) end
  assert(book:GetHandMapData(kind, label, "Note 1") and not book:GetHandMapData(kind, label, "Note 10000"))
  book:SetLighten(kind, label, "Item_RockBrown", 1)
  assert(book:GetLighten(kind, label, "Item_RockBrown") == 1, "what the game knows finds no room") ]]
T.GlobleDataMgr.Instance.PlayerSchools["White Crane"].Game = 0  -- as older versions wrote it
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local sects = T.GlobleDataMgr.Instance.PlayerSchools
sects["Red Crane"] = T.SchoolData()
sects["Red Crane"].GMaster, sects["Red Crane"].Game = "Bai Lu", T.World.Instance.SaveID
game.lua [[
  local own = CS.Tolvaran.SchoolMgr.Instance
  own.Level, own.Prefix, own.GrandMaster = 2, "Red Crane", "a fool"
  own:SelectSchoolName(true)]]
assert(sects["Red Crane"].GMaster == "Bai Lu", "the number of the game is enough to take a sect's place")
sects:Remove("Red Crane")
game.lua [[
  local T = CS.Tolvaran
  local founded = T.GlobleDataMgr.Instance.PlayerSchools
  assert(founded["White Crane"].GMaster == "Bai Lu")
  local own = T.SchoolMgr.Instance
  own:CreateSchool()
  for _, founder in ipairs{"a fool", "Bai Lu"} do
    own.Level, own.Prefix, own.GrandMaster = 2, "White Crane", founder
    own:SelectSchoolName(true)
  end
  founded = T.GlobleDataMgr.Instance.PlayerSchools
  assert(founded["White Crane"].GMaster == "Bai Lu" and founded["White Crane"].Level == 3,
    "a script takes another game's sect for its own")
  assert(founded.Count < 20, "a script founds sects without end")
  for _, known in ipairs{founded, T.SchoolGlobleMgr.m_mapSchoools} do
    for _, sect in pairs(known) do sect.GMaster = "Nobody" end
  end
  T.AllIllustratedHandMgr.Instance:SetLighten(T.IllHandType.AllItem, T.IllHandLabel.Material, "Item_Wood", 0)
  local somebody = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  somebody:SetName(("\1"):rep(30000000))]]  -- each takes six in a save
for part = 1, 20 do  -- as each script has its time, and all of them no more than ten times that of the game
  game.lua(([[
    local T, part = CS.Tolvaran, %d
    local known = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].ElixirFesistance
    for i = 1, 150000 do known["something that is long enough for a name" .. part .. i] = 1 end
    for i = 1, 30000 do T.NpcMgr.Instance.HotNpc[30000 * part + i] = {1, 2} end]]):format(part))
  game.run(0.2)
end
game.lua [[
  local T = CS.Tolvaran
  local somebody, sword = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0], T.ThingMgr.Instance:AddItemThing(0, "Item_Sword")
  somebody:EquipItem(sword, T.g_emEquipType.Weapon)
  local worn = somebody.Equip.m_mapEquips
  for i = 1, 150000 do worn[5000 + i] = sword end ]]
game.load(game.save("filled by a script"))
game.new{seed = "valley", size = 96, quiet = true}
local masters = {}
for _, one in pairs(T.SchoolGlobleMgr.m_mapSchoools) do masters[one.GMaster] = true end
assert(masters["Bai Lu"], "a script has changed who founded a sect")
assert(T.AllIllustratedHandMgr.Instance:GetLighten(kind, label, known) == 1, "a script has emptied the handbook")
-- A function that the game asks about a list's elements may change the list.
game.lua [[
  local him = CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  local all = him.PropertyMgr.m_lisModifiers
  local first, count = all[0], all.Count
  local function grow()
    for _ = 1, 3000 do all:Add(first) end
    return true
  end
  assert(him.PropertyMgr:FindModifier(first.def.Name, grow) == first)
  while all.Count > count do all:RemoveAt(all.Count - 1) end ]]
game.lua [[
  local T = CS.Tolvaran
  local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
  local him, worker = people[0], people[1]
  local room = T.AreaMgr.Instance:CreateOrAddArea("Room", him.Key)
  local rank = him.Rank
  him.Rank = T.g_emNpcRank.Disciple
  room.m_lisOwner:Add(worker)
  local told = {}
  T.GameDefine.CanShareThisRoom(room, him, function(reason, owner)
    told[reason] = owner
    room.m_lisOwner:Remove(worker)
  end)
  assert(told[1] == worker and told[2] == worker)
  him.Rank = rank
  T.AreaMgr.Instance:RemoveArea(room) ]]
-- Or have all memory tidied up, take things away, give more orders, and keep what the game has done with.
game.run(1)
game.errors()
game.lua [[
  T = CS.Tolvaran
  him = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  local person = him.PropertyMgr
  for _ = 1, 4 do person.m_lisModifiers:Add(person.m_lisModifiers[0]) end
  person:FindModifier(person.m_lisModifiers[0].def.Name, function(modifier)
    person.m_lisModifiers = {modifier, modifier}
    collectgarbage() collectgarbage()
    T.GameUlt.GCCollect()
  end)

  local trees = {}  -- some grow in sight of any place where a sect begins
  for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do
    if plant.def.Name:find "Tree" then trees[#trees + 1] = plant end
  end
  for i = 2, #trees do trees[i]:AddCommand("Cutoff") end
  local function compare(meanwhile)
    local asked = 0
    T.CommandMgr.Instance:FindCommand("Cutoff", him.Key, 500, him, nil, function()
      asked = asked + 1
      meanwhile(asked)
      return 0
    end, false, true)
    return asked
  end
  local all = compare(function() end)
  assert(all > 2 and compare(function() trees[1]:AddCommand("Cutoff") end) == all, "not all orders are compared")

  for _, name in ipairs{"Work", "Eat1", "GetWet", "Sleep1"} do person.MoodData:AddMood(name) end
  states, acts = {}, {}
  for i = 1, 50 do
    states[i] = T.ToilIdle().state
    acts[i] = T.ThingUICommandDefine.ThingUIActionBntCMD("Mine", nil, {}).Act
  end
  collectgarbage() collectgarbage() ]]
game.run(2)
game.lua [[
  local feelings = him.PropertyMgr.MoodData
  feelings.m_mapId2Mood:Clear() feelings.MoodList:Clear()
  collectgarbage() collectgarbage()
  for _, state in ipairs(states) do state:Step(0.1) state:Jump2End() end
  for _, act in ipairs(acts) do act(him, nil) end ]]
game.run(5)
game.noErrors()
-- Or have all things take their step while they do.
game.lua [[
  local map, plants = T.World.Instance.map, {}
  for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do plants[#plants + 1] = plant end
  plants[1].EventOnDestroy_Lua = {x = function()
    for i = 2, 200 do plants[i].D = 1 end
    steps, refusal = pcall(T.ThingMgr.Instance.Step, T.ThingMgr.Instance, 0.1)
  end}
  plants[1].D, plants[201].D = 1, 1 ]]
game.run(60)
game.lua [[ assert(steps == false and refusal:find "within itself", refusal) ]]
game.noErrors()
