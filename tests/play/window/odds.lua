-- Whoever selects an enemy reads who could fight it, and it comes true.
local colony, cultivators, player, steps = require "colony", require "cultivators", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local master, farmer = cultivators.disciple(0, "Gong_1_Shui"), T.World.Instance.map.Things:GetPlayerActiveNpcs()[1]
cultivators.reach(master, "Gold")
cultivators.prepare(master, 10)
local map = T.World.Instance.map
local beast = T.NpcMgr.Instance:CreateEliteEnemy("JYBoar", map:GetWalkableAround(master.Key, 8, true, 3), map, 0, 0, -1, false)

T.UILogicMgr.Instance.BasicMode:SelectThing(beast)
game.frames(2)
steps.look("odds")
local told = T.Wnd_GameMain.Instance.contentPane.m_thinginfo.m_odds.text
local function expect(npc, words)
  local line = T.TFMgr.Get("{0}：{1}"):gsub("{0}", npc:GetName()):gsub("{1}", (T.TFMgr.Get(words):gsub("%%", "%%%%")))
  assert(told:find(line, 1, true), told)
end
expect(master, "[color=#E0B060]能赢，却要打很久[/color]")  -- with bare hands
expect(farmer, "[color=#F08A70]毫无胜算[/color]")

-- Whoever sends several against it reads how these would fare.
local sent = T.World.Instance.map.Things:GetPlayerActiveNpcs()
sent:Remove(master)
local ui = T.UILogicMgr.Instance
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {{sent[0], sent[1]}, T.g_emIndividualCommandType.MulAttack})
player.press(T.Wnd_GameMain.Instance.UIInfo.m_n162.m_n164:getChild("EliteEnemy"))  -- which has a tab of its own
ui:GetCurMode():SetCheckKey(beast.Key, beast)
game.frames(2)
told = T.Wnd_GameMain.Instance.contentPane.m_thinginfo2.m_odds.text
expect(farmer, "[color=#F08A70]毫无胜算[/color]")
assert(not told:find(master:GetName(), 1, true), told)
ui:ToDefaultMode()

master:FightWith(beast, true, false)
T.UILogicMgr.Instance.BasicMode:SelectThing(master)
local going = T.Wnd_GameMain.Instance.contentPane.m_thinginfo
local function news() return (going.m_fightText.text or "") .. (going.m_n35.text or "") end
player.waitUntil("word of the fight", function()
  game.run(1)
  game.frames(2)
  return news():find(beast:GetName(), 1, true)
end, 60)
local state = beast:GetName() .. T.TFMgr.Get("{0}还有健康{1:P0}"):match("^{0}([^{]+)")  -- it may stand in the dark
assert(news():find(state, 1, true), "nobody tells how it fares")
steps.look("fight")
T.UILogicMgr.Instance.BasicMode:SelectThing(beast)
game.frames(2)
assert(going.m_odds.text:find(state, 1, true), "whoever looks at the beast reads only who might fight it")
player.waitUntil("the beast to fall", function()
  game.run(1)
  assert(master.HealthValue > 0.5, "the favourite loses")
  return beast.IsDeath or not beast.CanDoAction
end, 900)

-- Once it is slain, its odds say nothing any more, and its panel how it is butchered.
if not beast.IsDeath then beast.BodyData:Kill() end
T.UILogicMgr.Instance.BasicMode:SelectThing(beast)
game.frames(20)
local panel, words = T.Wnd_GameMain.Instance.contentPane.m_thinginfo, T.TFMgr.Get("它倒下了。点“屠宰”可取皮肉；不管它，过些时候便没了。")
assert((panel.m_odds.text or "") == "", panel.m_odds.text)
local about = player.find(function(element) return (element.text or ""):find(words, 1, true) end, panel)
assert(about, "nobody learns that it can be butchered")

-- How to end a senseless raider is told until somebody goes to do it.
local raider = T.ThingMgr.Instance:AddNpc("Human", master.Key + 3, map, T.g_emFightCamp.Enemy)
master:FightWith(raider, true, false)
player.waitUntil("the raider to fall", function()
  game.run(1)
  return not raider.CanDoAction
end, 300)
assert(not raider.IsDeath, "the raider is dead at once")
local goes = T.TFMgr.Get("昏倒了。{0}正去了结。"):gsub("{0}", master:GetName())
local function isTold(words)
  T.UILogicMgr.Instance.BasicMode:SelectThing(raider)
  for _ = 1, 20 do  -- he may be quick
    game.frames(1)
    local found = player.find(function(element) return (element.text or ""):find(words, 1, true) end, panel)
    if found then return found end
  end
end
master.JobEngine:InterruptJob("")
assert(not isTold(goes), "nobody goes, and yet it is told")
local place = master.Key
master:SetPostion(map:GetWalkableAround(raider.Key, 30, true, 20))  -- it takes him a while
master:FightWith(raider, true, false)
assert(isTold(goes), "who goes to end it isn't told")
master:SetPostion(place)

-- A treasure that draws new ling between two strikes doesn't turn the odds.
require("trips").arm(master, 9)
local other = T.NpcMgr.Instance:CreateEliteEnemy("JYBoar", map:GetWalkableAround(master.Key, 8, true, 3), map, 0, 0, -1, false)
master.JobEngine:InterruptJob("")
master:FightWith(other, true, false)
player.waitUntil("the treasure to fly", function()
  game.run(1)
  return master.FightBody.FabaoIDs.Count > 0
end, 60)
local function forecast()
  T.UILogicMgr.Instance.BasicMode:SelectThing(master)
  game.frames(2)
  return news():match("%b[]([^%[]*)%[/color%]")
end
local sword, before = master:GetEquip(T.g_emEquipType.AtkFabao), forecast()
sword:AddLing(-sword.LingV)
assert(before and forecast() == before, ("%s, and then %s"):format(before, forecast()))

-- Who can't reach it in the air is named, and says so when he gives up the attack that he was sent on.
farmer.Equip:EquipItem(colony.give("Item_Sword", 1)[0], T.g_emEquipType.Weapon)
farmer:SetPostion(map:GetWalkableAround(other.Key, 6, true, 3))
farmer:FightWith(other, true, false)
farmer.FightBody.AutoNext = true
forecast()
local grounded = T.TFMgr.Get("[color=#E0B060]它会飞，没有弓就够不着：{0}[/color]"):match("%b[]([^{]+)") .. farmer:GetName()
assert(news():find(grounded, 1, true), news())
player.waitUntil("word of him who gives up", function()
  game.run(1)
  return colony.isTold(118)
end, 60)

-- Whoever meets another foe on the ground is counted.
local robber = T.ThingMgr.Instance:AddNpc("Human", farmer.Key + 3, map, T.g_emFightCamp.Enemy)
farmer:FightWith(robber, true, false)
robber:FightWith(master, true, false)
forecast()
local hurt = T.TFMgr.Get("[color=#E0B060]可能重伤：{0}[/color]"):match("%b[]([^{]+)") .. farmer:GetName()
assert(news():find(hurt, 1, true), news())
T.ThingMgr.Instance:RemoveThing(robber)

-- Nobody is about to fall in a fight that he wins easily.
local weakling = T.ThingMgr.Instance:AddNpc("Human", master.Key + 3, map, T.g_emFightCamp.Enemy)
master.JobEngine:InterruptJob("")
master:FightWith(weakling, true, false)
master:AddLing(master.MaxLing * 0.15 - master.LingV)
local easily = T.TFMgr.Get("[color=#8FD39A]轻松取胜[/color]"):match("%b[]([^%[]*)")
assert(forecast() == easily, forecast())
local warning = T.TFMgr.Get("[color=#F08A70]快撑不住了：{0}[/color]"):match("%b[]([^{]+)")
assert(not news():find(warning, 1, true), "the winner is about to fall")

-- Against several at once there is one forecast, not another for each of them.
local several = {}
for i = 1, 2 do several[i] = T.ThingMgr.Instance:AddNpc("Human", master.Key + 3 + i, map, T.g_emFightCamp.Enemy) end
master.JobEngine:InterruptJob("")
master:FightWith(several[1], true, false)
several[2]:FightWith(master, true, false)
T.UILogicMgr.Instance.BasicMode:SelectThing(master)
game.frames(2)
local text = news()
local function names(npc) return text:find(npc:GetName(), 1, true) end
assert(names(several[1]) and names(several[2]) and select(2, text:gsub("%[color", "")) == 1, text)

-- Ours are told why a treasure spares whom they strike: another enemy's keeps it busy.
local treasures = T.TFMgr.Get("[color=#E0B060]我方法宝先斗敌方法宝[/color]")
assert(not text:find(treasures, 1, true), text)
require("trips").arm(several[2], 1)
game.frames(20)
assert(news():find(treasures, 1, true), news())
several[2].Equip:UnEquipItem(T.g_emEquipType.AtkFabao)

-- A stranger who fights the same foe is no foe.
local stranger = T.ThingMgr.Instance:AddNpc("Human", master.Key + 6, map, T.g_emFightCamp.Friend)
stranger:FightWith(several[1], true, false)
game.frames(20)
text = news()
assert(several[1].CanDoAction and names(several[1]) and not names(stranger), text)

-- Whoever strikes the stranger comes for ours next.
several[2]:FightWith(stranger, true, false)
game.frames(20)
text = news()
assert(several[2].FightBody.Target == stranger and names(several[2]) and not names(stranger), text)

-- Who lurks beside it in land that nobody has explored is counted, and named only once it is seen.
for _, npc in ipairs(require("trips").npcs(function(npc) return not npc.IsPlayerThing end)) do T.ThingMgr.Instance:RemoveThing(npc) end
local dark = colony.dark()
local hare = T.NpcMgr.Instance:CreateEliteEnemy("JYRabbit", dark, map, 0, 0, -1, false)
local steed = T.NpcMgr.Instance:CreateEliteEnemy("JYHorse", dark, map, 0, 0, -1, false)
local function weighs(npc)
  T.UILogicMgr.Instance.BasicMode:SelectThing(hare)
  game.frames(2)
  return panel.m_odds.text:find(npc:GetName(), 1, true)
end
assert(not weighs(steed), "a foe that nobody has seen is named: " .. panel.m_odds.text)
map:OpenFog(steed.Key)
assert(weighs(steed), panel.m_odds.text)

-- An animal that comes back after the winter is no friend of ours, and yet fights for nobody.
local hedgehog = T.ThingMgr.Instance:AddNpc("Hedgehog", dark, map, T.g_emFightCamp.Enemy)
assert(weighs(steed) and not weighs(hedgehog), panel.m_odds.text)

-- Whoever chooses a foe for one reads first how he would fare, however many others could go.
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {farmer, T.g_emIndividualCommandType.Attack})
ui:GetCurMode():SetCheckKey(steed.Key, steed)
game.frames(2)
told = T.Wnd_GameMain.Instance.contentPane.m_thinginfo2.m_odds.text
assert(told:find(farmer:GetName(), 1, true) < told:find(master:GetName(), 1, true), told)
