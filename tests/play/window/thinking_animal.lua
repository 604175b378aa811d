-- By mouse: a rabbit eats the pill, watches, ponders, fuses its thoughts, is named, and withstands the thunder.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local function things() return T.ThingMgr.Instance end
local function evolution() return T.HumanoidEvolutionMgr.Instance end
local function screen() return T.Wnd_GameMain.Instance.UIInfo end
local function choose(npc)
  T.MapCamera.Instance:LookKey(npc.Key)
  T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
  game.frames(5)
end
local function order(npc, button, target)
  choose(npc)
  player.press(player.captioned(button, screen().m_thinginfo.m_cmdbnts))
  player.clickCell(target.Key)
  game.frames(1)
  if screen().m_n170.showing then player.press(screen().m_n170) end
  player.confirmOnMap()
  if T.UILogicMgr.Instance.Mode ~= T.UILogicMgr.Instance.DefaultMode then game.key("Escape") end
end
local function openTab(npc)
  choose(npc)
  player.press(screen().m_thinginfo.m_NpcInfoBnts:getChild("Info"))
  local window = steps.window("Wnd_NpcInfo").contentPane
  player.press(window.m_NpcInfoBnts:getChild("Parctice"))
  game.frames(2)
  return window.m_Practice
end
local function closeWindows()
  while steps.shown("Wnd_A2HCreateAgg") or steps.shown("Wnd_NpcInfo") do
    game.key("Escape")
    game.frames(20)
  end
end

local pen = colony.area("Breeding", 3, 3)
local function tame()
  local animal = things():AddNpc("Rabbit", pen.m_lisGrids[4], colony.map(), T.g_emFightCamp.Player)
  animal:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
  animal.BrAnimalData.BAreaID = pen.ID
  return animal
end
local rabbit = tame()
order(rabbit, "食用", things():AddItemThing(colony.site(1, 1), "Item_Dan_OpenMind", colony.map(), 1))
colony.await(60, function() return not rabbit.ThinkableAnimal and "the pill opens no mind" end, 1)
assert(rabbit.A2H.thinkFrags[0].frags[0] == "Curious")

-- In a pen to its liking it thinks four times as fast.
tame()
local weed = colony.map().Things:GetThingAtGrid(pen.m_lisGrids[0], T.g_emThingType.Plant)
if weed then things():RemoveThing(weed) end
things():AddPlantThing(pen.m_lisGrids[0], "Radish", colony.map())
colony.await(100, function() return evolution():GetThinkInterval(rabbit) ~= 48 and "it doesn't like its pen" end, 2)
colony.await(60, function() return rabbit.A2H.thinkFrags.Count < 2 and "no thought comes" end, 1)
choose(rabbit)
player.hover(screen().m_thinginfo.m_ysperferlevel)
assert(select(2, screen().m_thinginfo.m_ysperferlevel:tooltipText():gsub("√", "")) == 4)
steps.look("pen")

-- Watching gives a fragment, and costs a piece of an item.
local function holds(frag)
  for thought in colony.each(rabbit.A2H.thinkFrags) do
    if thought.Conflict > 0 and thought.frags[0] == frag then return true end
  end
end
local stones = things():AddItemThing(colony.site(1, 1), "Item_RockGray", colony.map(), 3)
order(rabbit, "观察", stones)
assert(not evolution():CanStudy(rabbit, stones), "it can be sent twice to the same thing")
colony.await(60, function() return stones.Count == 3 and "it doesn't watch the stones" end, 1)
assert(holds("Pebble") and stones.Count == 2 and stones.FreeCount == 2)
local lion = colony.plan("StoneLion", "Item_GrayRockBlock")
local above = colony.map().Things:GetItemAtGrid(lion.Key)
if above then things():RemoveThing(above) end -- a click would mean that
order(rabbit, "观察", lion)
colony.await(60, function() return not holds("StoneLion") and "it doesn't watch the lion" end, 1)
steps.look("watched")

-- One thought is remembered, three are pondered; a save lies between.
for _ = 1, 3 do evolution():AddThink(rabbit, "Moonlight", 0, false) end
local last = rabbit.A2H.thinkFrags.Count - 1
player.press(openTab(rabbit).m_showygthink)
local thoughts = steps.window("Wnd_A2HCreateAgg").contentPane
assert(not thoughts.m_thinks:getChildAt(0).m_consider.visible, "a single thought can be picked")
steps.look("thoughts")
player.press(thoughts.m_thinks:getChildAt(last).m_consider)
player.press(thoughts.m_thinks:getChildAt(0).m_remember)
steps.confirm()
player.press(thoughts.m_thinks:getChildAt(0).m_remember)
player.press(thoughts.m_vthinks:getChildAt(1).m_del)
steps.confirm()
assert(rabbit.A2H.thinkFragCaches.Count == 1 and rabbit.A2H:selectedThoughts().Count == 3)
player.hover(thoughts.m_think1)
steps.look("picked")
player.press(thoughts.m_consider)
steps.look("question")
steps.confirm()
assert(rabbit.A2H.ConsiderS == 2 and not thoughts.m_consider.showing)
steps.look("pondering")
closeWindows()
game.run(20)
local id = rabbit.ID
game.load(game.save("pondering"))
rabbit = things():FindThingByID(id)
rabbit.JobEngine.CurJob:GetCurToil().keeptime = 30
colony.await(20, function() return rabbit.A2H.ConsiderS ~= 0 and "it ponders for ever" end, 1)
local mind = rabbit.A2H
assert(not rabbit:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_NONEED), "it never eats again")
assert(mind.thinkAggregates[0].frag == "Moonlight" and mind.thinkAggregates[0].RemoveCountDown == 9)
assert(mind.thinkFrags.Count <= 1 and mind.thinkFragCaches[0].frags[0] == "Curious")

-- Three aggregates are fused, three times.
local function ponder(frag)
  mind:ClearThink()
  for _ = 1, 3 do evolution():AddThink(rabbit, frag, 0, false).TState = 1 end
  mind:FinishThink(rabbit)
end
for _, frag in ipairs{"Chess", "Fear", "Meadow", "Berries", "Wary", "Meadow", "Scripture", "Awe"} do ponder(frag) end
local tab = openTab(rabbit)
player.press(tab.m_openmind)
assert(not steps.shown("Wnd_Message"), "its mind opens too early")
steps.look("aggregates")
for round = 1, 3 do
  for card = 0, 2 do player.press(tab.m_ysaggs:getChildAt(card)) end
  if round == 3 then steps.look("fusing") end
  player.press(tab.m_fnodeyes)
  steps.confirm()
  game.frames(2)
end
assert(mind.thinkFinals.Count == 3 and mind.thinkAggregates.Count == 0)
mind.QiZhiPassTime = 10000
player.hover(tab.m_fnode2)
game.frames(30)
steps.look("fused")

colony.people()[1].Practice:Up2Disciple("Gong_1_Shui")  -- the story of the first disciple would wait for an answer
game.attend()
mind.QiZhiPassTime = 16000
player.press(tab.m_openmind)
steps.confirm()
closeWindows()
game.run(1)
rabbit.JobEngine.CurJob:GetCurToil().keeptime = 3
pcall(game.run, 10)  -- ends early: the question for its name pauses the game
steps.personNamed("白", "露")
game.run(2)
local demon
for _, npc in ipairs(colony.people()) do demon = npc.AnimalHumanFrom and npc or demon end
assert(not rabbit.IsValid and demon.RaceDefName == "YGRabbit" and demon.Rank == T.g_emNpcRank.Worker)
assert(demon.PropertyMgr.SuffixName == "露" and demon.PropertyMgr:CheckFeature("Fleet"))
choose(demon)
player.press(screen().m_thinginfo.m_NpcInfoBnts:getChild("Info"))
player.press(steps.window("Wnd_NpcInfo").contentPane.m_n213)
steps.look("half-demon")
closeWindows()

-- As a disciple it calls the thunder, and has three forms afterwards.
demon.Practice:Up2Disciple("Gong_1_Shui")
demon.PropertyMgr:ModifierProperty("NpcLingMaxValue", 20000)
demon:AddLing(20000)
tab = openTab(demon)
steps.look("awaits-thunder")
player.press(tab.m_huaxintianjie)
local trial = steps.window("Wnd_BrokenNeck")
steps.look("thunder-window")
trial:Hide()
closeWindows()
demon.AnimalHumanFrom.ThunderComing = 1
game.run(12)
assert(demon.AnimalHumanFrom.state == 1)
steps.look("thunder")
local elements, last = 0, nil
colony.await(100, function()
  local cloud = T.FightMgr.Instance.FabaoMgr:GetFaBao(demon.Practice.JieCloudID)
  if cloud and cloud.Ling > 1 then
    if cloud.FromItem.ElementKind ~= last then elements, last = elements + 1, cloud.FromItem.ElementKind end
    cloud:AddLing(0.5 - cloud.Ling)  -- each would rage for hours
  end
  return demon.AnimalHumanFrom.state ~= 2 and demon.IsValid and "the thunder doesn't end"
end, 1)
assert(elements == 5)
assert(demon.IsValid and demon.AnimalHumanFrom.bodyType == 2)
demon.Practice:LearnEsotericaEx("Magic_PlantGrowUp_1", 0, 0, true)
for _, form in ipairs{0, 1, 2} do
  choose(demon)
  steps.choose(screen().m_thinginfo.m_yz, form)
  assert(demon.AnimalHumanFrom.bodyType == form)
  assert(demon.PropertyMgr:HasModifier("AnimalForm_Rabbit") == (form == 0))
  assert(demon.FightBody.Skills:ContainsKey("BornSkill_Rabbit") == (form == 0))
  assert(demon.Practice:CheckMagic("Magic_PlantGrowUp_1"), "it forgets what it has studied")
  steps.look("form")
end
