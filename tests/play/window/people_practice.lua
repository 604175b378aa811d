-- From foundation to golden core on the page of cultivation, with spells, talismans and a talk on the way.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local map = T.World.Instance.map
local npc = map.Things:GetPlayerActiveNpcs()[0]
local practice, window = npc.Practice, T.Wnd_NpcInfo.Instance
local function open(tab, thing)
  window:ShowOrUpdate(thing or npc, tab)
  game.frames(2)
end

open(3)
local ui = window.contentPane
local page = ui.m_Practice
assert(page.m_zhuji.showing and not page.m_n149.showing, "promotion is offered without a foundation")
-- What an hour of training is said to bring is what it brings.
local hourly = tonumber(page.m_n168.text:match("%d+"))
npc.HardZJ = true
steps.await("somebody to train", 200, function() return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_BASEPRACTICE) end)
local had = practice.ZhuJiValue
game.run(5)
local gained = (practice.ZhuJiValue - had) * 5
assert(math.abs(gained - hourly) < hourly / 10, ("an hour of training brings %.0f, not %d"):format(gained, hourly))
practice:AddZhuJi(1e6)
game.frames(2)
assert(page.m_n149.showing, "no promotion is offered")
steps.look("founded")

-- A neck that is reached while the page is open can be clicked.
practice:Up2Disciple("Gong_1_Shui", 0)
open(3)
local neck = page.m_n106.m_nick1.m_right
assert(neck.greyed, "a neck is open before it is reached")
practice:AddPractice(1e5)
game.frames(2)
player.press(neck)
assert(T.Wnd_BrokenNeck.Instance.isShowing and not window.isShowing, "the neck doesn't lead to the breakthrough")
game.key("Escape")

T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
game.frames(2)
player.press(T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_NpcInfoBnts:getChild("Comprehend"))
assert(T.Wnd_SkillTree.Instance.isShowing, "the panel doesn't lead to the tree of skills")
game.key("Escape")

practice:MakeGold(50000)
npc:EquipItem(T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao))
T.PracticeMgr.Instance:UnLockAllMagic(npc)
npc.FightBody:AddSkill("JointJian")
npc.FightBody.AutoSkills = {"Art_PalmThunder"}  -- he has forgotten it since
npc.PropertyMgr:ModifierProperty("NpcFight_FightSkillSoul", 1)
open(3)
assert(page.m_n155.showing and not page.m_n267.showing, "the cauldron stands in place of the golden core")
assert(page.m_FightPs:getChildAt(0).text:find("[1-9]"), "the treasure doesn't count")
steps.look("golden")
player.press(page.m_n453)
local spells = T.Wnd_SkillSelectPanel.Instance.contentPane
player.press(spells.m_n15)
assert(npc.FightBody.AutoSkills:Contains("JointJian"), "the spell gets no spirit")
steps.look("spells")
player.press(spells.m_n15)
assert(not npc.FightBody.AutoSkills:Contains("JointJian"), "the spirit isn't withdrawn")
game.key("Escape")

-- Three talismans can be active at once.
open(4)
local Slot = T.g_emEquipType
for i = 1, 4 do
  local talisman = T.ThingMgr.Instance:AddItemThing(npc.Key, "Item_Spell", map)
  talisman:SetName("talisman " .. i)
  npc:EquipItem(talisman)
end
local function switch(i, on)
  player.press(ui.m_equpt["m_fu" .. i])
  player.press(on and ui.m_n206 or ui.m_n207)
  return npc.Equip:CheackFuThingActive(Slot["Fu" .. i])
end
assert(switch(1, true) and switch(2, true) and switch(3, true) and not switch(4, true), "the limit of talismans")
assert(not switch(1, false) and switch(4, true), "one that is switched off doesn't make room")
player.press(ui.m_equpt.m_fu4_a)
assert(not npc.Equip:CheackFuThingActive(Slot.Fu4), "its flame doesn't switch a talisman")
steps.look("talismans")

-- A made treasure is no embryo. A ripe embryo is claimed, and comes back as a treasure.
local embryo = npc:GetEquip(Slot.AtkFabao)
assert(not embryo.IsFabaoEmbryo and not ui.m_equpt.m_AtkFabao.m_use.showing, "a made treasure waits to be claimed")
embryo.FabaoAcriveData = T.FabaoEmbryo()
player.press(ui.m_equpt.m_AtkFabao)
player.press(ui.m_n199)
player.press(T.Wnd_Message.Newest.UIInfo.m_n30)
game.frames(20)
game.run(40)
local claimed = npc:GetEquip(Slot.AtkFabao)
assert(claimed and claimed ~= embryo and not claimed.IsFabaoEmbryo, "the treasure isn't claimed")

local spirit = T.ThingMgr.Instance:AddItemThing(npc.Key + 2, "Item_Sword", map)
T.TongLingMgr.Instance:SetItemLife(spirit.ID, false)
open(5, spirit)
assert(window.isShowing and ui.m_n169.showing and not ui.m_npcshow.showing, "the page of an item's spirit")
steps.look("spirit")
window:Hide()

game.attend()
local other = map.Things:GetPlayerActiveNpcs()[1]
local secret = T.SecretData()
secret.Bind = other.ID
T.MapStoryMgr.Instance:TriggerStorySelection("Story_SoulSeach", npc, "_InMap", secret)
for _, replies in ipairs{3, 1} do
  game.frames(60)
  assert(player.find(function(element) return element.name == "Title" and element.text == other:GetName() end),
    "who talks isn't named")
  local list = player.find(function(element) return element.name == "selection" end)
  assert(list and list.childCount == replies and not pcall(game.run, 1), "the talk doesn't wait for a reply")
  steps.look("talk" .. replies)
  player.press(list:getChildAt(0))
end
game.run(1)

-- Time goes on while a question stands: who has died meanwhile doesn't use the pill up.
local pill = T.ThingMgr.Instance:AddItemThing(0, "Item_Dan_Heal", map, 1)
npc:EquipItem(pill)
open(4)
player.press(player.find(function(slot) return slot.icon == "thingid://" .. pill.ID end, ui.m_equpt))
player.press(ui.m_n199)
steps.window("Wnd_Message")
npc.PropertyMgr.BodyData:Kill("")
game.frames(10)
assert(npc.IsDeath)
steps.confirm()
game.frames(5)
assert(pill.IsValid, "a dead man has taken a pill")
