-- Tasks of other sects, by mouse: goods in two deliveries, a killing, a broken promise; and the sects' news on the map.
local player, steps, trips, market = require "player", require "steps", require "trips", require "market"
local T = CS.Tolvaran
local press = player.press
local ids = trips.sect(1)
local function tasks() return T.TradeMgr.Instance.SchoolTask end
local function standing(sect)
  return T.TradeMgr.Instance.SchoolTrade:Get(sect).FriendPoint, T.SchoolMgr.Instance:GetSchoolRelation(sect)
end
local world
local function openTasks()
  press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
  world = steps.window("Wnd_World").contentPane
  press(world.m_schoolta)
  return world.m_schooltaskacceptlist
end
local function accept(entry, stock)
  assert(entry.m_n0.m_goods.text:find(stock or "^$"), "the list doesn't tell what they want")
  press(entry.m_n0)
  local told = T.Wnd_StorySelect.Newest.UIInfo.m_stock
  assert(told.showing == (stock ~= nil) and (not stock or told.text:find(stock, 1, true)), "it isn't told what we have")
  trips.readStory("offer")
  trips.readStory("accepted")
end
local function offer(task, sect)
  tasks():GetSchoolData(sect, true).NextTaskAvaliableDay = 0
  tasks():StartTask(task, sect, 0)
  return tasks().SchoolWaitAccept[tasks().SchoolWaitAccept.Count - 1]
end

-- Offers come by themselves --

T.GameMain.Instance.NoEvent = false
game.run(2)
T.GameMain.Instance.NoEvent = true
tasks().RandomDayC.Day = -1
game.run(2)
assert(tasks().SchoolWaitAccept.Count >= 6)
local list = openTasks()
assert(list.childCount == tasks().SchoolWaitAccept.Count)
player.hover(list:getChildAt(0).m_n1)
game.frames(60)
steps.look("offers")
press(world.m_close)
tasks().SchoolWaitAccept:Clear()

-- Goods --

offer("Task_Herbs", 2).ItemNeed["Item_Herb"] = 20
accept(openTasks():getChildAt(0), T.World.Instance.Warehouse:GetItemCount("Item_Herb") .. "/20")
local function give(answer, wanted)
  local gift = steps.window("Wnd_SchoolGiveGift").contentPane
  press(gift.m_rightitem:getChild("Item_Herb"))
  press(gift.m_n48)
  assert(gift.m_wanted.showing and gift.m_wanted.text:find("x" .. wanted .. ".*x1[02]"), "what they wait for is hidden")
  press(gift.m_yes)
  assert(gift.m_npctalk.text == T.TradeMgr.Instance:GetTalkDef("Courteous")[answer].Talks[0], gift.m_npctalk.text)
  return gift
end
local function marker() return world.m_map.m_Npcs:getChild("2") end
T.Wnd_World.Instance:LocalPlace("Place_Seat2", false)
steps.look("needs")
assert(marker().showing and world.m_n461.showing)
local favours, relation = standing(2)
market.put("Item_Herb", 10)
press(marker().m_n25)
press(give("TaskNeed", 20).m_no)
assert(marker().m_n20:getChild("Item_Herb").m_n7.text == "10" and standing(2) == favours)
press(world.m_close)

game.load(game.save("half"))
market.put("Item_Herb", 12)
market.put("Item_SpellPaper", 5)
assert(tasks():AcceptTask(offer("Task_Paper", 2)))
local accepted = tasks():GetSchoolData(2, false).taskDatas
local other = accepted[1]
game.attend()
local task = openTasks():getChildAt(0)
assert(player.captioned("物资已齐", task), "nobody sees that it lies ready")
press(task.m_n0)
local chosen = steps.window("Wnd_SchoolGiveGift").contentPane
assert(chosen.m_Counttxt.showing and chosen.m_Counttxt.text == "10", "what they wait for has to be sought")
assert(chosen.m_rightselect.numItems == 1, "what another task asks for is given away, too")
accepted:Remove(other)
local gift = give("Task", 10)
trips.readStory("done")
press(gift.m_no)
assert(standing(2) == favours + 1 and select(2, standing(2)) > relation)
assert(not marker() and world.m_schooltaskacceptlist.childCount == 0)
press(world.m_close)
game.attend(false)

-- Who lacks what is asked for learns where it comes from --

offer("Task_Retreat", 2)
local bench = T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "DrugBench").ThingName
assert(openTasks():getChildAt(0).m_n0:tooltipText():find(bench, 1, true), "nobody learns how to get fasting pills")
steps.look("source")
press(world.m_close)
tasks().SchoolWaitAccept:Clear()

-- A promise costs something when it runs out, an offer nothing --

local promised, ignored = offer("Task_Roof", 3), offer("Task_Roof", 4)
promised.ExpireDay, ignored.ExpireDay = 0, 0
promised.DaySec, ignored.DaySec = 0, 0
assert(tasks():AcceptTask(promised))
local third, fourth = select(2, standing(3)), select(2, standing(4))
game.run(2)
assert(select(2, standing(3)) == third - 15 and select(2, standing(4)) == fourth and tasks().SchoolWaitAccept.Count == 0)

-- A killing --

offer("Task_Traitor", 1).Secret = T.TradeTaskSecret()
local killing = tasks().SchoolWaitAccept[0]
killing.Secret.Id = 5111
accept(openTasks():getChildAt(0))
assert(tasks().SchoolWaitAccept:Contains(killing), "accepted though the victim has no place to be")
killing.Secret.Place = "Place_BigBamboo"
accept(world.m_schooltaskacceptlist:getChildAt(0))
press(world.m_schooltaskacceptlist:getChildAt(0).m_n0)
assert(T.PlacesMgr.Instance:GetPlaceDef("Place_BigBamboo").DisplayName == world.m_lilianpos.m_frame.text)
player.hover(world.m_schooltaskacceptlist:getChildAt(0).m_n1)
game.frames(60)
steps.look("killing")
press(world.m_close)
local victim = T.SchoolTaskData.secretOf("Task_Traitor", 1).StayNpcs[0]
favours = standing(1)
game.load(game.save("hunting"))
game.attend()
local hunter = trips.go("Place_BigBamboo", ids)
local hunted = assert(trips.npcs(function(npc) return npc.JiangHuSeed == victim end)[1])
assert(hunted.Key ~= hunter.Key, "he waits on the very cell where the party arrives")
assert(hunted.IsEnemyThing, "nothing tells him from the other people there")
assert(trips.readStory("found"):find(hunted.Name, 1, true), "nobody says who it is")
assert(not steps.shown("Wnd_StorySelect"), "the same is told twice")
trips.kill(hunted)
assert(trips.readStory("hunted"):find(hunted.Name, 1, true), "nobody says that it is done")
game.attend(false)
game.run(2)
trips.leave()
game.run(2)
assert(standing(1) == favours + 3 and not T.MapStoryMgr.Instance:HasSecret(5111), standing(1))

-- A sect with a high number is listed too --

local sects = T.SchoolGlobleMgr.Instance
sects:AddNewSchool(13, sects:GetSchoolData(1))
tasks():StartTask4Teach("Rest13", 13, "Item_Wood")

-- What the sects have done --

sects.SchoolMsgs:Clear()
sects:AddSchoolMsg("alone", 2, 0, 0, nil, 2)
sects:AddSchoolMsg("of nobody")
sects:AddSchoolMsg("friends", 1, 2, 1, nil, 0)
sects:AddSchoolMsg("foes", 3, 12, 2, "Place_BigBamboo", 1)
assert(openTasks().childCount == 1)
press(world.m_schoolta)
assert(world.m_n102.showing)
local lines, seat = world.m_map.m_Lines, world.m_map.m_Places:getChild("Place_Seat2")
local before = lines.childCount
press(world.m_schoolinfo)
assert(lines.childCount == before + 3 and seat.m_msgs.childCount == 1)
local last = lines:getChildAt(before + 2)
assert(not last.showing)
game.frames(90)
steps.look("sects")
assert(last.showing and not world.m_n102.showing and sects.ShowNew)
local length = last.width
T.Wnd_World.Instance:ChangeMapSize(0.5)
assert(last.width > length)
press(world.m_schoolinfo)
assert(lines.childCount == before and seat.m_msgs.childCount == 0)
