-- The panel follows what is selected, and its switches reach it.
local colony, player = require "colony", require "player"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local panel = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo
local selection, people = T.UILogicMgr.Instance.BasicMode, colony.people()
local function select(...)
  selection:ClearSelect()
  if #{...} == 1 then selection:SelectThing(...) else selection:SelectNpcs{...} end
  game.frames(2)
end

local disciple, body, worker = people[1], people[2], people[3]
disciple.Practice:Up2Disciple("Gong_1_Shui", 0)
body.Practice:Up2Disciple("Body_Gong_3", 1)
local rabbit = T.ThingMgr.Instance:AddNpc("Rabbit", colony.home + 3)
local wall = colony.plan("Wall", "Item_Wood")
local items = colony.map().Things:GetTypeThing(T.g_emThingType.Item)
for _, case in ipairs{{"Dnpc", disciple, true}, {"BodyNpc", body, true}, {"npc", worker, true}, {"npc", rabbit},
                      {"building", wall}, {"item", items[0]}} do
  local page, thing, takesOrders = table.unpack(case)
  select(thing)
  assert(panel.m_Mode.selectedPage == page and panel.m_n12.text:find(thing:GetName(), 1, true), "not the page " .. page)
  assert(panel.m_atk.showing == (takesOrders or false), "the fight bar of " .. thing:GetName())
  local before = thing.Priority
  player.press(panel.m_Level)
  assert(thing.Priority == (before + 1) % 3, "the priority of " .. thing:GetName())
end

-- An animal of the sect is said to need a pen, and not who is selected after it.
local stranger = T.ThingMgr.Instance:AddNpc("Human", colony.home + 5, nil, T.g_emFightCamp.Friend)
rabbit:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
for _, case in ipairs{{rabbit, true}, {stranger, false}} do
  select(case[1])
  assert(((panel.m_wayAhead.tooltip or "") ~= "") == case[2], case[1]:GetName())
end
T.ThingMgr.Instance:RemoveThing(stranger)

-- What a disciple is best at is told as on the page about him, which leaves out the chores he no longer does.
local Skill = T.g_emNpcSkillType
for _, kind in ipairs{Skill.Mining, Skill.Barrier} do disciple.PropertyMgr.SkillData:AddSkillBaseLevel(kind, 20) end
select(disciple)
local best = panel.m_bestAt.text
assert(best:find(T.GameDefine.GetSkillName(Skill.Barrier, true), 1, true), "best at: " .. best)
assert(not best:find(T.GameDefine.GetSkillName(Skill.Mining, true), 1, true), "best at: " .. best)

select(worker)
for _ = 1, 2 do
  player.press(panel.m_n28)
  game.frames(10)
  assert(T.Wnd_NpcInfo.Instance.isShowing, "a click on the mood doesn't show it")
  T.Wnd_NpcInfo.Instance.y = 40  -- the player drags it off the panel
end
T.Wnd_NpcInfo.Instance:HideImmediately()
select(disciple)
player.press(panel.m_n47:getChildAt(2))
assert(disciple.Practice.PracticeMode == T.g_emPracticeBehaviourKind.Quiet, "the way of practice isn't changed")
local targets = {}
for i = 1, 3 do
  player.press(panel.m_target)
  targets[disciple.TargetMode] = true
end
assert(targets[1] and targets[2] and not targets[0], "a disciple's targets")
player.press(panel.m_moveto)
assert(T.UILogicMgr.Instance.Mode == T.g_emUILogicMode.IndividualCommand, "no place is asked for")
player.press(panel.m_moveto)
game.frames(10)
assert(T.UILogicMgr.Instance.Mode == T.UILogicMgr.Instance.DefaultMode, "a second click doesn't give up")

select(wall)
assert(panel.m_Hp.value == 0 and panel.m_Hp.m_bar.fillAmount == 0, "a site shows health in place of progress")
local story = T.Wnd_StorySelect.Select("野猪", "一头野猪闻着米香找来了。")
game.key("F1")
game.frames(10)
assert(wall.IsValid, "F1 presses a button that a story covers")
story:Close()
game.frames(2)
game.key("F1")
game.frames(10)
assert(not wall.IsValid and not panel.visible, "F1 doesn't take the plan back")

-- "Melt" comes up where another button stood. A click that was meant for that one doesn't melt the treasure.
T.SchoolMgr.Instance:CreateSchool()
local treasure = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
colony.map():DropItem(treasure, colony.home + 2)
treasure:SetActable(false)
select(treasure)
local strip = panel.m_cmdbnts
local before, allow = strip.childCount, player.captioned("禁用", strip)
player.press(allow)
game.frames(2)
local melt = assert(player.captioned("熔炼", strip), "an allowed treasure can't be melted")
assert(strip.childCount > before and treasure.Actable)
local x, y = player.placeOf(melt)
player.tap(x, y)
game.frames(2)
assert(not treasure:CheckCommandSingle("Melting"), "it is melted by a click on what stood there")
player.press(melt)
assert(treasure:CheckCommandSingle("Melting"), "the button never answers")

-- One that counts how often it was pressed is no other.
game.lua [[
  local sold = 0
  function sell(it)
    it:RemoveBtnData("Sold: " .. sold)
    sold = sold + 1
    it:AddBtnData("Sold: " .. sold, "", "sell(bind)", "", "")
  end]]
items[0]:AddBtnData("Sold: 0", "", "sell(bind)", "", "")
select(items[0])
x, y = player.placeOf(assert(player.captioned("Sold: 0", strip)))
for count = 1, 3 do
  player.tap(x, y)
  game.frames(2)
  assert(player.captioned("Sold: " .. count, strip), "a quick click is lost")
end
items[0]:RemoveBtnData("Sold: 3")

-- Several things follow the first.
local first, second = items[0], items[1]
second:SetActable(false)
select(first, second)
player.press(player.captioned("禁用", panel.m_cmdbnts))
assert(not first.Actable and not second.Actable, "not both are forbidden")
player.press(panel.m_Level)
assert(first.Priority == second.Priority and first.Priority ~= items[2].Priority, "the priority doesn't reach both")
select(disciple, worker)
player.press(player.captioned("食用", panel.m_cmdbnts))
local meal = colony.give("Item_HomeFood", 5, colony.site(3, 3) + colony.size + 1)[0]
T.MapCamera.Instance:LookKey(meal.Key)
game.frames(3)
player.clickCell(meal.Key)
game.frames(1)
player.press(T.Wnd_GameMain.Instance.UIInfo.m_n170)
player.confirmOnMap()
game.frames(5)
assert(T.UILogicMgr.Instance:GetCurMode().BindThing == worker, "the next of the group isn't asked what to eat")
T.UILogicMgr.Instance:ToDefaultMode()
select(disciple, worker)
player.press(panel.m_n131:getChildAt(1))
assert(selection.SelectThings.Count == 1 and selection.CurSelectThing == worker, "a head doesn't select its person")

-- Every item can be told of.
local tip = T.Wnd_TipPopPanel.Instance
select(first)
player.press(panel.m_n280)
assert(tip.isShowing and tip.thing == first, "no details")
local dialog = T.Wnd_Message.Show("?", 1)
game.frames(3)
assert(T.UI.Root.instance():getChildIndex(dialog) > T.UI.Root.instance():getChildIndex(tip), "details cover a dialog")
dialog:HideImmediately()
for item in colony.each(items) do assert(#T.Wnd_TipPopPanel.GetInfoTxt(item, disciple) > 40, item.def.Name) end

-- A tool tells what it does for its bearer.
local axe, speed = colony.give("Item_SysAxe", 1)[0], worker:GetProperty("CuttingSpeed")
local told = T.Wnd_TipPopPanel.GetInfoTxt(axe, worker):match(T.PropertyMgr.Instance:GetDef("CuttingSpeed").DisplayName .. ": %+([%d.]+)%%")
worker:EquipItem(axe)
local gain = worker:GetProperty("CuttingSpeed") / speed - 1  -- of what he does already, which hangs on his nature
assert(told and math.abs(gain / told * 100 - 1) < 0.5, "an axe hides what it does")

-- A cap that promises luck brings it.
worker.PropertyMgr.BaseData:SetBaseValue(T.g_emNpcBasePropertyType.Luck, 5)
local cap, luck = colony.give("Item_TigerCap", 1)[0], worker.PropertyMgr.Luck
cap:SetQuality(0.8)
local more = T.Wnd_TipPopPanel.GetInfoTxt(cap, worker):match(T.TFMgr.Get("机缘") .. ": %+(%d+)%%")
worker:EquipItem(cap)
assert(more and math.abs(worker.PropertyMgr.Luck / luck - 1 - more / 100) < 0.01, "a cap's luck is a mere promise")

-- A pill tells how much insight somebody gains by it.
local pill, insight = colony.give("Item_Dan_JingYuan", 1)[0], disciple.Practice.TreeExp
local hers = player.beginning("此人约得{0:N0}\n")
local promised = T.Wnd_TipPopPanel.GetInfoTxt(pill, disciple):match(hers .. "(%d+)")
disciple:EatItem(pill)
assert(math.abs(disciple.Practice.TreeExp - insight - promised) <= 1, "a pill promises another insight than it gives")

-- A plant tells how long it takes where it stands as soon as it is sown, also in water that a wheel made fertile.
local before = player.beginning("约{0}初收，此后约{1}一收")
for _, fertility in ipairs{0, 0.3} do
  local pond = colony.site(1, 1)
  colony.map().Terrain:SetTerrain(pond, "ShallowWater")
  colony.map().Effect:AddEffect(pond, T.g_emMapEffectKind.Fertility, fertility)
  local lotus = T.ThingMgr.Instance:AddPlantThing(pond, "LotusPond", colony.map())
  local function days() return tonumber(T.Wnd_TipPopPanel.GetInfoTxt(lotus, worker):match(before .. "([%d.]+)")) end
  local sown = days()
  game.run(10)  -- plants take turns to grow
  local expected = (lotus.def.Plant.GrowDays + lotus.def.Plant.HarvestDays) / lotus.GrowEfficiency
  assert(math.abs(days() - expected) < 0.1 and sown == days(), ("lotus takes %g days, not %g"):format(expected, sown))
end

-- Only a cow is said to give milk.
local milk, herd = colony.def("Item_Milk").ThingName, {}
while not (herd[T.g_emNpcSex.Male] and herd[T.g_emNpcSex.Female]) do
  local beast = T.ThingMgr.Instance:AddNpc("Cattle", colony.home + 3)
  herd[beast.Sex] = beast
end
for sex, beast in pairs(herd) do
  select(beast)
  local isTold = panel.m_n12.tooltip:find(milk, 1, true) ~= nil
  assert(isTold == (sex == T.g_emNpcSex.Female), "who gives milk?")
end

-- A crop promises what whoever harvests it brings home, in an easy game more than it bears.
local Farming = T.g_emBehaviourWorkKind.Plant
for npc in colony.each(colony.map().Things:GetPlayerActiveNpcs()) do
  npc.JobEngine:ChangeBehaviourEnable(Farming, npc == worker)
end
T.GameEventMgr.Instance:GetCurDriver().DropAddp = 0.8
local rice = T.ThingMgr.Instance:AddPlantThing(colony.site(1, 1), "Rice", colony.map())
rice.GrowProgress, rice.HarvestProgress = 100, 100
local gift = T.TFMgr.Get("每株收{0}×{1}"):gsub("{0}", colony.def("Item_Rice").ThingName):gsub("{1}", "(%%d+)")
local promise, harvested = tonumber(T.Wnd_TipPopPanel.GetInfoTxt(rice, worker):match(gift)), colony.count("Item_Rice")
assert(promise > rice.def.Harvest.HarvestItems[0].Count, "an easy game brings no more")
for npc in colony.each(colony.map().Things:GetPlayerActiveNpcs()) do npc.JobEngine:ChangeBehaviourEnable(Farming, false) end
assert(tonumber(T.Wnd_TipPopPanel.GetInfoTxt(rice, worker):match(gift)) == promise, "without a farmer it promises more")
worker.JobEngine:ChangeBehaviourEnable(Farming, true)
rice:AddCommand("Harvest")
colony.await(120, function() return rice.HarvestProgress > 50 and "nobody harvests" end, 1)
assert(colony.count("Item_Rice") - harvested == promise, "a crop brings another harvest than it promises")

-- Details that stay open tell of the thing as it is now.
select(rice)
if not tip.isShowing then player.press(panel.m_n280) end
for _, ripe in ipairs{"41", "7"} do
  rice.GrowProgress, rice.HarvestProgress = 100, tonumber(ripe)
  player.waitUntil("how ripe it is now", function() return tip.UIInfo.m_n227.m_ThingInfoTxt.text:find("%D" .. ripe .. "%.%d%%") end)
end
rice.def.Harvest.HarvestItems[0].Rate = 0.5
assert(T.Wnd_TipPopPanel.GetInfoTxt(rice, worker):find(gift:gsub("%(.*", "0–" .. promise)), "what is left to chance is promised")

-- A dish tells what it does in figures, and so does the effect on whoever has eaten it.
local effect = T.ModifierMgr.Instance:GetDef("Modifier_Dish_FriedRice")
local figure = T.PropertyMgr.Instance:GetDef(effect.Properties[0].Name).DisplayName .. ": +8.00%"
local dish = colony.give("Item_FriedRice", 1)[0]
assert(T.Wnd_TipPopPanel.GetInfoTxt(dish, worker):find(figure, 1, true), "a dish hides what it does")
worker:AddModifier(effect.Name)
select(worker)
game.frames(10)
local tips = ""
for i = 0, panel.m_buffs.childCount - 1 do tips = tips .. panel.m_buffs:getChildAt(i).tooltip end
assert(tips:find(figure, 1, true), "an effect hides what it does: " .. tips)
local small = T.ModifierMgr.Instance:GetDef("TangArea_ChuanGong_Nei"):GetSimpleDesc(1)[0]
assert(small:find("^%+0%.%d%%"), "half a per cent is told as nothing: " .. small)

T.ThingMgr.Instance:RemoveThing(first)
game.frames(10)
assert(not tip.isShowing, "details of a thing that is gone")

-- Whoever breaks through for certain doesn't need the pill for it, and its card says so while he chooses what to eat.
require("cultivators").reach(disciple, "Work")
local pill = colony.give("Item_Dan_Neck", 1, colony.site(3, 3) + colony.size + 1)[0]
select(disciple)
player.press(player.captioned("食用", panel.m_cmdbnts))
T.MapCamera.Instance:LookKey(pill.Key)
game.frames(3)
player.clickCell(pill.Key)
game.frames(2)
local needless = T.TFMgr.Get("<font color=#D06508>{0}下一次突破必定成功，用不着它</font>\n"):match("{0}([^<]+)")
local card = tip.UIInfo.m_n227.m_ThingInfoTxt.text
assert(card:find(disciple:GetName() .. needless, 1, true), card)
