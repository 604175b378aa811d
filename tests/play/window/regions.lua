-- A region from the first agent to its wonder, by mouse.
local player, steps, regions = require "player", require "steps", require "regions"
local crowd, gods = require "crowd", require "gods"
local T = CS.Tolvaran
local HALL, POINT, WONDER = regions.HALL, regions.POINT, regions.WONDER
regions.begin(8, {{"Item_Wood", 150}, {"Item_LingStone", 250}})
local mgr, home = regions.manager()
game.frames(2)

local press = player.press
local world
local function openMap()
  press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
  world = steps.window("Wnd_World").contentPane
end
local function clickPlace()
  T.Wnd_World.Instance:LocalPlace("Place_BigBamboo", false)
  game.frames(15)
  player.click(player.placeOf(world.m_map.m_Places:getChild("Place_BigBamboo"))) -- or a traveller who stands on it
end
local function closeMap()
  local region = steps.shown("Wnd_OpenOutsWindow")
  if region then press(region.contentPane.m_frame.m_n5) end
  press(world.m_close)
end
local function openRegion()
  openMap()
  clickPlace()
  local ui = steps.window("Wnd_OpenOutsWindow").contentPane
  return ui, ui.m_n137
end
local function choose(index)
  local story = steps.window("Wnd_StorySelect")
  game.frames(60)
  steps.look("story")
  press(story.UIInfo.m_selection:getChildAt(index))
  game.frames(10)
end
-- The player is there for this story only: others, and floating news, would get in the way.
local function hear(cause, pages)
  game.attend()
  cause()
  game.attend(false)
  for _ = 1, pages do choose(0) end
end
local function wood() return regions.stock("Item_Wood") end
local function stones() return regions.stock("Item_LingStone") end

-- Influence comes from halls only, so whoever has none learns where the first one can stand.
T.PlacesMgr.Instance:UnLockPlace("Place_SouthMount")
openMap()
T.Wnd_World.Instance:LocalPlace("Place_SouthMount", true)
game.frames(15)
local first, button = T.OutspreadMgr.GetRegionDef("OurPlace").DisplayName, world.m_lilianpos.m_ruzhubtn
assert(button.greyed and button:tooltipText():find(first, 1, true), "nobody tells where to begin")
steps.look("too-dear")
closeMap()

-- An agent sets out, meets with something, is recalled, and sets out again.
local agent = regions.worker()
local function appoint(money)
  openMap()
  clickPlace()
  local woodBefore, stonesBefore = wood(), stones()
  steps.look("region-page")
  press(world.m_lilianpos.m_ruzhubtn)
  local candidate = player.captioned(agent.Name, steps.window("Wnd_SelectNpc").contentPane.m_n25)
  assert(candidate.m_stage.showing and candidate.m_stage.text:find(T.TFMgr.Get("魅力"), 1, true),
         "nothing tells who makes a good agent")
  steps.pick("Wnd_SelectNpc", agent.Name)
  press(steps.window("Wnd_Message").UIInfo.m_input2.m_n2)
  steps.look("name")
  steps.confirm()
  choose(money)
  steps.look("appointed")
  assert(wood() == woodBefore - 40 and stones() == stonesBefore - 100 * money)
  closeMap()
  regions.leaves(agent)
end
local atFirst = wood()
appoint(1)
regions.road(agent).RunTime, regions.road(agent).NextStoryTime = 100, 1
hear(function() pcall(game.run, 0.2) end, 2)
openMap()
press(world.m_npcs)
steps.look("on-the-way")
press(world.m_renyuanlist:getChildAt(0))
press(world.m_lilianpos.m_ruzhubtn)
steps.look("recalled")
closeMap()
regions.hurry(agent)
assert(not mgr:GetRegion("OurPlace") and wood() >= atFirst, "the cost has not come back")
appoint(0)
regions.hurry(agent)
home = mgr:GetRegion("OurPlace")
regions.finish(home, 0, HALL)

-- A site is begun, cancelled and begun again.
local ui, page = openRegion()
steps.look("region")
local function build(slot, name)
  press(slot)
  local row = ui.m_n187:getChild(name)
  ui.m_n187:scrollToView(ui.m_n187:getChildIndex(row))
  press(row)
  steps.look("build")
  press(ui.m_n423)
end
build(page.m_b2, "Build_Farm")
steps.look("construction")
press(ui.m_cancel)
assert(not home:GetWaitingBuild(1, POINT))
build(page.m_b2, "Build_Farm")
press(page.m_qingxiang)
press(ui.m_n174:getChild("Policy_Missionary"))
steps.look("policies")
press(ui.m_n423)
press(page.m_n360)
assert(home.Policy == "Policy_Missionary" and home.SpecialFocus)
closeMap()
regions.finish(home, 1, POINT)
regions.nextDay()

-- The event of a region is answered in the list of all regions, where the storehouse is emptied too.
crowd.give("Item_Wheat", 200)
-- In rapid mode it would be over before anybody had seen it: the game waits, unless the player's last answer holds.
local function stopsRapidMode()
  game.attend()
  mgr:TriggerPolicy4Teach(home, "Policy_Missionary", "PolicyStory_Give13")
  game.frames(20)
  game.attend(false)
  local stops = not T.MainManager.Instance.Runing
  steps.look(stops and "event-waits" or "event-goes-on")
  return stops
end
assert(player.rapidly(stopsRapidMode), "the event passes unseen")
press(T.Wnd_GameMain.Instance.contentPane.m_citystory.m_n396)
local list = steps.window("Wnd_QuickCityWindow").contentPane
local row = list.m_n3:getChild("Place_BigBamboo")
local charm = list.m_n31:getChild("3")
assert(charm:tooltipText():find("%d"), "nothing tells how good the agent is at it")
player.hover(charm)
steps.look("event")
local food = list.m_n31:getChild("5")
assert(food:tooltipText():find("20"), "nothing tells what the help costs")
local ending = T.MapStoryMgr.Instance:GetStoryDef("Region_Give13")
local settles = ending.GlobleOKResult
ending.GlobleOKResult = "me:AddMsg('')"  -- as a mod's event may end
press(food)
assert(not steps.window("Wnd_Message").UIInfo.m_text.text:find("20"), "a price is told that nobody asks")
game.key("Escape")
ending.GlobleOKResult = settles
press(food)
assert(steps.window("Wnd_Message").UIInfo.m_text.text:find("20"), "the question names no price")
steps.look("event-question")
steps.confirm()
press(row.m_n130)
steps.confirm()
assert(home.ProductStorage.Count == 0)
local believers = home.SelfReligionPopulation
home.RegionPolicy.StoryFinishTime = 0
hear(function() mgr:OnStep(1) end, 2)
assert(home.SelfReligionPopulation > believers + 500, "the event has won nobody")

-- A disaster and its relief
press(row.m_qingxiang)
mgr:StartDisaster(home, "EarthQuake", "t1") -- the open list gains its policy
game.frames(2)
press(list.m_n11:getChild("Policy_Relief"))
steps.look("relief")
press(list.m_n62)
regions.nextDay()
press(row.m_n142)
world = steps.window("Wnd_World").contentPane
ui = steps.window("Wnd_OpenOutsWindow").contentPane
assert(ui.m_zzaidpr.value > 20)
steps.look("disaster")
game.key("Escape")
game.frames(10)
steps.look("disaster-on-map")
closeMap()
press(list.m_frame.m_n5)
game.run(1)  -- the news of the disaster would stop it, too
assert(not player.rapidly(stopsRapidMode), "the game stops for what the player has decided before")
home.RegionPolicy.PolicyStory = ""
press(T.Wnd_GameMain.Instance:GetMainMenuBtn("Power"))
press(steps.window("Wnd_QuickCityWindow").contentPane.m_frame.m_n5)
while home.Disaster do regions.nextDay() end

-- People: two are sent, one is recruited, the agent is replaced.
mgr:AddInfluence(3000)
assert(mgr:AddBuild(home, 4, "Build_Hostel", POINT, true))
regions.finish(home, 4, POINT)
ui, page = openRegion()
press(page.m_b5)
steps.look("skill")
press(ui.m_n320:getChildAt(0))
local recruiting = steps.window("Wnd_ZhaoLanWindow").contentPane
steps.choose(recruiting.m_sortorder, 3)
steps.look("candidates")
assert(tonumber(recruiting.m_n355.m_n355:getChildAt(0).m_n358:getChildAt(0).m_levelb.text) > 2, "all abilities look alike")
for _, destination in ipairs{1, 0} do
  press(recruiting.m_n355.m_n355:getChildAt(0).m_get)
  steps.look("destinations")
  press(recruiting.m_n407:getChildAt(destination))
end
assert(not recruiting.m_n355.m_n355:getChildAt(0).m_get.enabled)
press(recruiting.m_n357)
press(ui.m_Head:getChild("zhuchi"))
press(page.m_n279)
local first = regions.worker()
local second = regions.worker(first)
steps.pick("Wnd_SelectNpc", first.Name, second.Name)
steps.confirm()
closeMap()
game.run(1.1)
ui, page = openRegion()
press(ui.m_Head:getChild("zhuchi"))
press(page.m_n264)
steps.look("agent")
press(ui.m_n302)
local successor = regions.worker(first, second)
steps.pick("Wnd_SelectNpc", successor.Name)
closeMap()
local travellers = {first.ID, second.ID, successor.ID}
for _, npc in ipairs{first, second, successor} do regions.leaves(npc) end
game.save("regions")
game.load("regions")
mgr = regions.manager()
home = mgr:GetRegion("OurPlace")
for _, id in ipairs(travellers) do regions.hurry(T.ThingMgr.Instance:FindThingByID(id)) end
ui, page = openRegion()
press(ui.m_Head:getChild("zhuchi"))
assert(page.m_n280.childCount == 3 and home.UnionData.PMId == travellers[3])
press(page.m_n280:getChildAt(0).m_n286)
steps.look("member")
press(page.m_n280:getChildAt(0).m_n293)
steps.confirm()
assert(home.UnionData.members.Count == 2)

-- The hall grows twice; a statue and a wonder follow.
home.Population = 100000
home:AddSchoolRPopulation(-1, 60000)
for _, item in ipairs{"WoodBlock", "RockBrown", "BrownRockBlock", "LingStone", "IronBlock"} do
  mgr:Add2RegionStorage(home, "Item_" .. item, 400)
end
for level = 2, 3 do
  press(ui.m_Head:getChild("daili"))
  press(page.m_b0)
  steps.look("hall")
  press(ui.m_up)
  mgr:FinishWait(home, 0, HALL)
  T.Wnd_OpenOutsWindow.Instance:ShowRegion("OurPlace")
  assert(home.Level == level)
end
press(page.m_b2)
press(ui.m_change)
assert(not ui.m_n187:getChild("Build_Farm").enabled)
press(page.m_b2)
press(ui.m_clear)
steps.confirm()
assert(not home:GetBuild(1, POINT))
build(page.m_n216, "Statue")
build(page.m_bq, "Wonder_Engines")
closeMap()
regions.finish(home, 1, HALL)
hear(function() regions.finish(home, 0, WONDER) end, 0)
local wonder = steps.window("Wnd_OutspreadBuild").contentPane
steps.look("wonder")
press(wonder.m_yes)

-- A god moves into the statue; the sect leads the region and takes charge of it.
local god = regions.worker()
god.Practice:Up2Disciple("Gong_God_Earth", 0)
local city = god.Practice.GodPracticeData
gods.found(god, 480000)
gods.build(city, "Sculptor", 1)
steps.tidy()
ui, page = openRegion()
press(page.m_n216)
steps.pick("Wnd_SelectNpc", god.Name)
steps.look("grown")
assert(home.FaithNpc == god)
city.Population = 0
for _ = 1, 101 do mgr:OnStep(1) end
assert(city.Population > 0, "nobody moves into the god's city")
press(page.m_n361)
home:AddFaith(90000)
press(ui.m_Head:getChild("xinyang"))
press(page.m_goexp)
steps.look("believers")
press(ui.m_frame.m_n5)
press(world.m_outsinfo)
game.wheel(-3)
steps.look("influence")
assert(world.m_map.m_n46.m_part13.m_school.selectedIndex == 0, "the region hasn't the sect's colour")
closeMap()
home.SupData.StopTime = 0
game.run(1.1)
assert(home.IsSupervise and home.NotMeReligionCount == 0)

-- News lead to what they are about.
local function follow(id)
  T.MessageMgr.Instance:ClearMessage()
  T.MessageMgr.Instance:AddMessage(id, nil, "news", -1, 0, 0, "OurPlace")
  game.run(0.2)
  local function row() return player.find(function(entry) return tostring(entry):find("MessageItem") end) end
  press(player.settled("the news", row))
end
follow(30009)
assert(steps.window("Wnd_OpenOutsWindow").contentPane.m_n137.m_showtype.selectedIndex == 2, "not the page of faith")
world = steps.window("Wnd_World").contentPane
closeMap()
follow(30011)
assert(steps.window("Wnd_QuickCityWindow").contentPane.m_n11.showing, "no policies are offered")
steps.look("no-policy")
