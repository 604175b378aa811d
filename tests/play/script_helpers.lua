-- What scripts do to the game through `world` and the helper of a person, and the tags of their stories.
game.new{seed = "valley", size = 96}
game.run(5)
game.lua([[
  T = CS.Tolvaran
  people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
  npc, me = people[0], people[0].LuaHelper
  -- The lines that it adds to a story's result
  function told(act)
    T.GameDefine.ClearTempDesc()
    T.GameDefine.SetTempDescOpen(true)
    act()
    T.GameDefine.SetTempDescOpen(false)
    return T.GameDefine.TempDesc or ""
  end
]])

game.lua([[
  assert(world == WorldLua and world.Hour == T.World.Instance.DayHour and world:GetUtcNow().Year > 2000)
  local own = T.World.Instance:GetFlag(7)
  T.MapStoryMgr.BeginRecordReroll()
  world:SetWorldFlag(7, 2)
  T.MapStoryMgr.EndRecordReroll(false)
  assert(world:GetWorldFlag(7) == 0, "a rejected outcome lasts")
  world:SetWorldFlag(7, 5)
  assert(world:GetWorldFlag(7) == 5 and T.World.Instance:GetFlag(7) == own)
  world:SetFlag(npc, 3, 9)
  assert(me:GetFlag(3) == 9)

  world:SetRandomSeed(12)
  local first = world:RandomInt(0, 1000000)
  world:SetRandomSeed(12)
  assert(world:RandomInt(0, 1000000) == first)

  local place = T.PlacesMgr.Instance:RandomPlaceUnOrLock(2)
  assert(world:CheckPlaceUnLock(place))
  assert(told(function() assert(world:UnLockPlace(place)) end):find(world:GetPlaceName(place), 1, true))
  assert(not world:CheckPlaceUnLock(place) and not world:UnLockPlace(place))
  assert(world:RandomSchool(50, 60) == 0 and not world:IsSchoolClosed(world:RandomSchool()))

  local produce = T.PlacesMgr.Instance:GetPlaceDef("Place_BigBamboo").Produce
  assert(told(function() me:DropAwardItemFromCache(produce) end):find("%d, %a"), "several gains run together")

  local treasure = world:DropFabao(0, nil, nil, "Thorn", "It pricks.")
  assert(treasure:GetName():find("Thorn") and treasure.Key > 0, "the treasure lies nowhere")
  assert(world:DropEsotericCustomize("Own", 1, 6).IsEsoterica)

  local answers = {}
  world:ShowSureBox("Sure?", function() answers.sure = true end)
  world:ShowSelectBox("Which?", {"a", "b", "c"}, 2, 2, function(chosen) answers.count = chosen.Count end)
  world:FlyLineEffect(npc.Key, npc.Key + 1, 1, function() answers.arrived = true end)
  assert(answers.sure and answers.count == 2 and answers.arrived)
  local things = T.World.Instance.map.Things
  assert(things:GetNpcsLua(world:GetNpcCondition(function(one) if one == npc then return false end end)).Count == 1)

  -- Wrong names are errors of the script, and no more than that.
  for i, wrong in ipairs{
    function() world:UnLockJianghuSecret(-5) end,
    function() world:GetFlag(nil, 1) end, function() world:GetItemCountByLable("Nonsense") end,
    function() me:GetSkillLevel("Nonsense") end, function() me:GetGElementKind() end,
    function() me:AddDamage("Cut1", "NoSuchPart") end,
  } do
    assert(not pcall(wrong), i)
  end
]])

-- Out of an unknown material nothing is made.
local spear = CS.Tolvaran.ItemRandomMachine.RandomItem("Item_Spear", "Item_Mist")
assert(not spear and game.errors():find("ItemName:Item_Spear", 1, true))

game.lua([[
  local sect = T.SchoolMgr.Instance
  local gong = world:RandomGong()
  assert(told(function() me:UnLockGong(gong) end) ~= "" and world:IsGongUnLocked(gong))
  assert(told(function() me:UnLockGong(gong) end) == "", "a known method is told as new")
  assert(me:GetSuperPartLevel("Any") == -1 and not me:UnLockSuperPart("Any") and me:MakeHorseFromSelf(false, 1) == nil)
  assert(me:GetBlackStoryAndFeatureValue(npc, 1, 0) > 0 and me:GetBlackStoryAndFeatureValue(nil, 1, 1) == 0)

  assert(told(function() me:LearnEsotericCustomize("Own", 1, 6) end) == "", "a worker learns a secret art")
  npc:ChangeRank(T.g_emNpcRank.Disciple)
  npc.PropertyMgr.Practice:ChangeGong("Gong_9_Mu")
  assert(told(function() me:LearnEsotericCustomize("Own", 1, 6) end):find(npc:GetName(), 1, true))
  assert(me:IsLearnedEsoteric(npc.PropertyMgr.Practice:GetRandomLearnedEsoterica()))

  local count = T.World.Instance.map.Things.m_lisNpcs.Count
  me:GrabJoiners(2, 1)
  assert(T.World.Instance.map.Things.m_lisNpcs.Count == count + 2, "nobody is brought along")
]])

game.lua([[
  local map = T.World.Instance.map
  world:BeginWeather("Rainstorm", true, 0, true)
  assert(world:CheckWeatherExist("Rainstorm") and world:StopWeather("Rainstorm"))

  me:AddYaoShou("Wolf", 2)
  local beast = map.Things:GetNpcsLua(function(one) return one.IsEliteEnemy end)
  assert(beast.Count > 0 and beast[0].LuaHelper:MakeHorseFromSelf(false, 1) == nil, "a sound monster is ridden")

  local sect = T.SchoolMgr.Instance
  local heirloom = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
  sect.OldFbao = heirloom.ID
  me:DropOldSchoolFabao()
  assert(heirloom.Key > 0 and not me:HasOldSchoolFabao())

  local masters = {}
  world:GetDaNeng(masters)
  local known = #masters
  assert(told(function() world:AddDaNeng() end) ~= "")
  world:GetDaNeng(masters)
  assert(#masters == known + 1)

  world:FengSi(npc.Key)
  assert(T.World.Instance:GetFlag(T.g_emWorldFlag.Boss_FinishXiongFeng) == 1)
]])

game.lua([[
  local function story(text)
    local told = me:ParseNpcStory(text)
    return told and T.GMyUBB.WithoutColors(told)
  end
  assert(me:ParseNpcStory("[NAME]") == "<font color=MYCOLOR>" .. npc:GetName() .. "</font>")
  for text, expected in pairs{
    ["a [PLACE] [b]b[/b] [/name]["] = "a [PLACE] [b]b[/b] [", ["[rand_lable=he,phe]"] = "it", ["[phename]"] = "a stranger",
    ["[desc_daytime=-20]"] = "over half a year ago", ["[lua=6 * 7]"] = "42", ["[obj_tongling]"] = "",
    ["[get=1]"] = false, ["[obj_friend=3]"] = false, ["x [other=nothing]"] = false,
    ["[NAME] [lua=him.Name]"] = false,  -- half a story is none
  } do
    assert(story(text) == (expected or nil), text .. ": " .. tostring(story(text)))
  end
  local words = {}
  for _ = 1, 30 do words[story("[rand_string=a,b]")] = true end
  assert(words.a and words.b, "one moment tells everything in the same words")
  local function tip() return T.GMyUBB.Plain("[rand_string=a,b]", npc) end
  for _ = 1, 30 do assert(tip() == tip(), "a tip changes while it is read") end
  for _, text in ipairs{"[obj_friend]=[phename]", "[set=1,obj_nearthing][get=1]=[get=1]"} do
    local one, other = story(text):match("(.+)=(.+)")
    assert(one == other, text)
  end
  -- Anybody can have typed a name: no tag begins in it, nor in two that stand side by side.
  local other = people[1]
  npc.PropertyMgr:ChangeName("[lua=6*7]", "[b]Mei[/b]")
  other.PropertyMgr:ChangeName("[lua=6*7--", "Lan")
  for _, text in ipairs{"[NAME]", "[name=1]", "[HENAME]", "[TXT]", "[obj]", "[HENAME][NAME]"} do
    local told = T.GMyUBB.Plain(text, npc, other, "[Mei] [lua=6*7]")
    assert(told:find("lua=6*7", 1, true) and not told:find("42"), text .. ": " .. told)
  end
  assert(T.GMyUBB.Plain("[NAME]", npc):find("[b]Mei[/b]", 1, true), "other brackets are lost")
  -- Nor does what takes a tag's place begin one that ends behind it.
  for _, weather in pairs(T.GameEventMgr.m_mapWeathers) do weather.StoryDesc = "[lu" end
  assert(story("[desc_weather]a=6*7]") == "［lua=6*7]", story("[desc_weather]a=6*7]"))
  T.GameDefine.AddFixedStoryTempDic("[HERE]", "[lu")
  local filled = T.GameDefine.GetFixedStory(npc, "[HERE]a=6*7]")
  assert(story(filled) == "［lua=6*7]", story(filled))
  T.GMyUBB.Test(npc, other, "a cup")
  assert(T.GMyUBB.inst:ParseStory("[name][lua=1]b", nil) == "<font color=MYCOLOR></font>b", "nobody has no story")
  assert(T.NpcStoryDefine.GetObjAction("sleep") and not T.NpcStoryDefine.GetNpcStoryOther("nothing"))
  me:LearnEsoteric()
  npc:AddDamage("LeftFoot", "Cut1", 0.1)
  T.World.Instance.map:DropItems("Item_HomeFood", nil, 1, npc.Key)
  for _, tag in ipairs{
    "desc_time", "desc_weather", "desc_place", "other=obj", "obj_gong", "obj_lockmapplace", "obj_fabao", "obj_food",
    "obj_damage", "obj_badmood", "obj_relation", "obj_unlockmapplace",
  } do
    assert(#(story("[" .. tag .. "]") or "") > 0, tag)
  end
]])

-- A job of a script decides on its next toil when one has ended.
game.lua([[
  local patrol = GameMain:GetMod("JobHelper"):Class("Patrol")
  done = ""
  function patrol:FirstToil()
    return self.bind:SetToil(self.bind:MoveTo(T.World.Instance.map:GetWalkableAround(self.Worker.Key + 2, 5)), "walk", "")
  end
  function patrol:ToilFinish(toil)
    done = done .. toil .. " "
    if toil == "walk" then self.bind:AddToil(self.bind:SetToil(self.bind:WaitInLua("On guard"), "watch", "")) end
  end
  function patrol:JobStep(_, toil)
    assert(toil == "watch" and self.bind:GetDesc() == "On guard")
    return 1
  end
  function patrol:JobLeave(success) done = done .. tostring(success) end
  setmetatable(GameMain:GetMod("JobHelper"):Class("NightPatrol"), {__index = patrol})
  npc.JobEngine:ClearJob()
  npc.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobLua", nil, {"NightPatrol"}))
]])
for _ = 1, 60 do
  if game.lua("return done"):find("watch") then break end
  game.run(1)
end
assert(game.lua("return done") == "walk watch true", game.lua("return done") .. game.errors())

-- It can be given any of the game's own steps, also those that need nothing yet.
game.lua([[
  local rock = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)[0]
  assert(T.ToilMine(rock) and T.ToilSlaughter(npc) and T.ToilLockThing(rock.ID, 1))
  assert(T.ToilEatItem() and T.ToilMoveItemToBag() and T.ToilPickUpNpc(nil, true))
  local walk = T.ToilGoto():SetFlag("there")
  local well, why = pcall(function() return walk.movespeed end)
  assert(not well and why:find("a ToilGoto can't do that yet", 1, true), why)
]])

-- Mods may use the tools that touch no files.
game.lua([[
  local Define = T.GameDefine
  assert(Define.GetValueByMap({[0] = "low", [10] = "high", [5] = "middle"}, 7) == "middle")
  assert(Define.GetValueByMap(Define.FSItemRoomLevel, 30) == 3)
  assert(Define.RandomByMap({a = 0, b = 2}, function(weight) return weight end) == "b")
  assert(npc.def:GetParam("Nothing", 7) == 7)
  local sword = world:DropFabao(0, nil, nil, "甲", "")
  T.ThingMgr.Instance:ReloadItemThingDisplay({["甲"] = "乙", ["乙"] = "甲"})
  assert(sword.m_szName == "乙", "two words can't change places")
  local tools = T.ScriptTools
  assert(tools.ConvertNumb(35) == "三十五" and tools.CleanStringColor("[#ff0000]x[-]y") == "xy")
  assert(not pcall(tools.CleanStringColor, "[[a]b]"), "brackets within brackets go unnoticed")
  local rows = tools.ReadTable("Name\tCount\nLamp\t2\nBook\t5")
  assert(rows.Count == 2 and rows[1].Name == "Book" and tools.ReadIni("[Tea]\nheat=80").Tea.heat == "80")
  assert(tools.RandomIndex({0, 3, 0}) == 1 and tools.RandomIndex({0, 0}) == -1)
  local due, day = T.Misc.DayCheck(10, 13, 3)
  assert(due and day == 13 and not T.Misc.DayCheck(day, 15, 3), "the record doesn't get in, or not out")
  T.Misc.SetDefV(nil)
]])
game.load(game.save("helpers"))
assert(game.lua("return world:GetWorldFlag(7)") == 5)

-- Everybody has a table for what scripts want to remember of him.
game.lua([[
  local npc = CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  npc.PropertyMgr.PropertyTable.visits = 3
  assert(npc.PropertyMgr.PropertyTable.visits == 3 and npc.PropertyMgr.PropertyTable.self == npc.PropertyMgr)
  CS.Tolvaran.PropertyMgr.Instance:GetPropertyAddtionDesc("MaxHp", nil, 5, 0)
]])

-- Nobody did it, or nothing is there any more: scripts may say so.
game.lua([[
  local T = CS.Tolvaran
  local things, map = T.ThingMgr.Instance, T.World.Instance.map
  local people = map.Things:GetPlayerActiveNpcs()
  local npc, other = people[0], people[1]
  things:RemoveThing(things:FindThingByID(987654321))
  for _, hurt in ipairs{things:AddBuildingThing(npc.Key + 2, "Wall", nil, "Item_Wood"), npc} do hurt:ReduceDamage(1, nil) end
  assert(map:DropItems(npc.Race.SlaughterItems, nil, npc.Key) == nil)
  assert(T.FightMgr.Instance:GetFightBody(nil, npc.Camp, T.g_emFightBodyType.Npc).Count == people.Count)
  npc:SetFollow(other)
  npc:SetFollow(nil)
  npc:SetBed(nil)
  assert(npc.FollowID == 0 and not npc.PropertyMgr.BanJobMap:ContainsKey(T.g_emBehaviourWorkKind.Mine))
  assert(not things.m_hsUnlockMade:Contains("Nothing"))
  local age = T.NpcRandomMechine.RandomNpc("Human", T.g_emNpcSex.Female, 0, T.Vector2(20, 30)).Age
  assert(age >= 20 and age <= 30, "a woman of " .. age)
]])

-- Whom and what a script has made only to look at goes again, whatever it has read of them, as soon as it lets go of them
-- or ends. Whatever else a script does with them, somebody may need them later.
local T = CS.Tolvaran
game.lua [[
  T = CS.Tolvaran
  npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  function staff() return T.ItemRandomMachine.RandomItem("Item_Staff") end
  function person() return T.NpcRandomMechine.RandomNpc("Human") end
]]
local function all(kind) return T.ThingMgr.Instance:GetThingList(T.g_emThingType[kind]) end
local function make(texts)
  local made = {}
  for _, text in ipairs(texts) do
    game.lua(text)
    local things = all((text:find("person", 1, true) or text:find("Npcs", 1, true)) and "Npc" or "Item")
    local last = things.Count - 1
    while not things[last].IsValid do last = last - 1 end  -- who wasn't among the best
    made[text] = things[last].ID
  end
  return made
end
local held = make{
  "variable = staff()",
  "local mine = staff() closure = function() return mine end",
  "task = coroutine.wrap(function() local mine = staff() coroutine.yield() return mine end) task()",
  "body = person().PropertyMgr.BodyData",
  "for _, one in pairs(person().PropertyMgr.BodyData.m_mapName2Part) do part = one end",
  "list = T.NpcRandomMechine.RandomBestNpcs('Human', 2, 1)",
}
local kept = make{
  "number = staff().ID",
  "number = person().PropertyMgr.me.ID",
  "npc:AddAwardItem(staff())",
  "npc.Bag:AddItem(staff())",
  "T.World.Instance.map:DropItem(staff(), npc.Key)",
  "staff():SetName('Kept')",
  "staff().NeedClick = true",
  "tostring(staff())",
  "staff().Lock.OwenerID = 0",
  "npc.PropertyMgr.RelationData:AddRelationShip(person(), 'Friend')",
  "person().PropertyMgr.RelationData:AddRelationShip(npc, 'Friend')",
}
local function count() return T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item).Count + all "Npc".Count end
local before, Few = count(), 20  -- animals come and go
local Look = [[
  local random, people = T.ItemRandomMachine, T.NpcRandomMechine
  for i = 1, %d do
    local who, what = person(), staff()
    assert(#who:GetName() > 0 and who.Age > 0 and what.Rate >= 0 and what:GetDesc())
    assert(#what.def.ThingName > 0 and who.PropertyMgr:GetProperty("MaxHp") > 0 and #who.LuaHelper.npcObj:GetName() > 0)
    assert(not who.PropertyMgr:FindModifier("Haste") and what.map:CheckGridWalkAble(npc.Key, false))
    assert(random.RandomFabao(T.g_emItemLable.FightFabao).Fabao and random.RandomFu().Quality > 0)
    assert(T.ThingMgr.Instance:AddItemThing(0, "Item_Wood").def.Item)
    if i %% 10 == 0 then assert(people.RandomBestNpcs("Human", 2, 1)[1].Age > 0) end
  end
]]
local objects = game.objects()
game.lua(Look:format(100))
game.run(6)  -- until the lists have been gone through
assert(count() <= before + Few, count() - before .. " are left of whom nobody knows")
game.lua "collectgarbage()"  -- the game's own scripts have looked at them, too
assert(game.objects() < objects + 5000, game.objects() - objects .. " objects are left of those who are gone")
game.lua(Look:format(20))
local save = game.save("looked at")
for _, things in ipairs{held, kept} do
  for text, id in pairs(things) do
    local thing = T.ThingMgr.Instance:FindThingByID(id)
    assert(thing and thing.IsValid, "gone: " .. text)
  end
end
game.load(save)
game.run(6)
assert(count() <= before + Few, count() - before .. " came with the save")
for text, id in pairs(kept) do assert(T.ThingMgr.Instance:FindThingByID(id), "not saved: " .. text) end
for text, id in pairs(held) do assert(not T.ThingMgr.Instance:FindThingByID(id), "left for nobody: " .. text) end
