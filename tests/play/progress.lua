-- The task book counts what is done, rewards arrive on the map, the handbook is lit, and all of it survives a save.
game.new{seed = "valley", size = 96}
game.run(5)
game.lua([[
  T = CS.Tolvaran
  T.GameEventMgr.Instance:SetDifPack(T.DifficultyPack())
  book = T.TreasureBookMgr.Instance
  assert(T.TreasureBookMgr.Enable, "no task book in a new game")
  followed = function() return book:UpdateFollowTask() or book:UpdateFollowTask() end
  assert(followed().ID == 1)
  Build = T.g_emTreasureBookCountKind.Build
  book:AddCount(Build, 2, {"Bed", "", "Item_Wood"})
  assert(book:GetTaskDataById(3).Progress == 2 and not book:CheckTaskFinished(3))
  book:AddCount(Build, 5, {"Bed", "Item_Wood"})
  assert(book:GetTaskDataById(3).Progress == 3 and book:CheckTaskFinished(3))
  assert(not book:GetChapterDataById(2).UnLock)
]])
local given = game.lua([[
  local given
  local stacks = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_LingStone")
  local before = stacks and stacks.Count or 0
  T.GameThingRewardMgr.Instance:GiveRewards(book:GetChapterDataById(1).rewards, function(ok) given = ok end)
  return given and T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_LingStone").Count > before
]])
assert(given, "the reward found no place")
game.lua([[
  T.ChallengeMgr.Instance:AddCount("KillZhulong", 1, true)
  T.ChallengeMgr.Instance:RecordeEliteKill("Gong_8_Jin", 2)
  local handbook = T.AllIllustratedHandMgr.Instance
  assert(handbook:GetCount(T.IllHandType.None) > 100, "an empty handbook")
  assert(handbook:GetLightenCount(T.IllHandType.None) <= handbook:GetCount(T.IllHandType.None))
  T.World.Instance.NewBee = true
  T.TeachMgr.Instance:FinishTask(4)
  T.TeachMgr.Instance:FinishTask(4)
]])
game.load(game.save("progress"))
game.lua([[
  local T = CS.Tolvaran
  local book = T.TreasureBookMgr.Instance
  assert(book:CheckTaskFinished(3), "the task book is forgotten")
  assert(T.ChallengeMgr.Instance:GetCount("KillZhulong") == 1)
  assert(T.TeachMgr.Instance.Finished.Count == 1 and T.TeachMgr.Instance:CheckTask(4))
]])

-- A sect that the player has founded stands among the others, but has nobody to submit to. A goal that an older game
-- missed is noted when it is loaded.
game.lua([[
  local sect = CS.Tolvaran.SchoolMgr.Instance
  sect:CreateSchool()
  local level = sect.Level
  sect.Level, sect.Prefix = 3, "White Crane"
  sect:SelectSchoolName(true)
  sect.Level = level
]])
game.load(game.save("founded"))
game.lua([[
  local goals = CS.Tolvaran.ChallengeMgr.Instance
  assert(CS.Tolvaran.SchoolGlobleMgr.m_mapSchoools:ContainsKey(100000), "the founded sect isn't there")
  for _, power in pairs(goals:CheckPowerSubmission()) do power:Submission() end
  assert(goals:AllPowerSubmission(), "all have submitted, and the goal isn't reached")
  goals:AddAll()
  assert(goals:GetCount("Perfect") == 1)
  goals:ClearCount("Perfect")
  goals:OnBeginRun()
  assert(goals:GetCount("Perfect") == 1, "a missed goal stays missed")
]])

-- The talisman and the rumour that beginners are sent for are there, under the names that they are told.
game.lua([[
  local T = CS.Tolvaran
  local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  local charm = T.PracticeMgr.Instance:RandomSpellItem("", "Spell_Swift")
  npc:EquipItem(charm)
  assert(T.TeachMgr.Instance:CheckTask(15), "no " .. T.TFMgr.Get("轻身符") .. " but " .. charm:GetName())
  assert(T.MapStoryMgr.Instance:AddSecret(39))
  T.PlacesMgr.Instance:TriggerStory2("Place_BigBamboo", npc.ID)
]])
game.run(1)
assert(game.lua("return CS.Tolvaran.TeachMgr.Instance:CheckTask(16)"), "the stone chest finishes no task")
