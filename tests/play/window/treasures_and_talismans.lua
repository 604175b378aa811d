-- The ways to a treasure, its presentation, a fusion; and talismans, painted with the mouse.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
npc.Practice:Up2Disciple("Gong_1_Shui", 0)
game.run(1)

T.ThingUICommandDefine.DoRefiningCommand(npc, nil)
local ways = T.Wnd_FabaoMakeWindow.Instance
player.press(ways.contentPane.m_doublemake)
assert(ways.isShowing, "a young disciple may entrust his soul")
steps.look("ways")
player.press(ways.contentPane.m_normal)
assert(T.UILogicMgr.Instance.Mode == T.g_emUILogicMode.IndividualCommand, "no item is asked for")
T.UILogicMgr.Instance:ToDefaultMode()

local treasure = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
local goneOn = 0
local shown = T.Wnd_FaBaoInfo.Instance
shown:ShowOrUpdate({treasure, function() goneOn = goneOn + 1 end})
steps.look("treasure")
player.press(shown.contentPane.m_confirm)
assert(goneOn == 1, "the work doesn't go on")

npc:EquipItem(treasure)
npc.PropertyMgr:ModifierProperty("NpcLingMaxValue", 80)
local lent = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
lent.RentFrom = 1
npc:EquipItem(lent, T.g_emEquipType._BagCellBegin)
local fusion = T.Wnd_FabaoHeLianWindow.Instance
fusion:ShowOrUpdate({npc})
local info = fusion.contentPane
steps.look("fusion_types")
assert(not player.find(function(entry) return entry.icon == "thingid://" .. lent.ID end, info.m_EquipList),
  "his soul would leave with what is only lent")
npc.Equip:UnEquipItem(T.g_emEquipType._BagCellBegin, true)
player.press(info.m_typelist:getChildAt(0))
player.press(info.m_skillList:getChildAt(0))
player.press(info.m_EquipList:getChildAt(0))
assert(not info.m_confirm.enabled, "fusing costs no soul")
npc.Practice:AddDivideGodSoul(10)
player.press(info.m_EquipList:getChildAt(0))
steps.look("fusion")
player.press(info.m_confirm)
assert(npc:CheckCommand("RefiningFabao").Count == 1, "no fusion is ordered")
npc:RemoveCommand("RefiningFabao")

local painter = T.Wnd_FuPatinter.Instance
local function paint(choice, figure)
  local result
  T.Wnd_FuPatinter.Show(function(name, value, _, notemp) result = {name, value, notemp} end, npc)
  if choice then player.press(player.find(function(entry) return entry.data == choice end, painter.contentPane.m_n76)) end
  local paper = painter.contentPane.m_Center
  player.hover(paper)
  steps.paint(paper, figure)
  if choice then steps.look("painter") end
  game.frames(1)
  player.press(painter.contentPane.m_n51)
  return table.unpack(result, 1, 3)
end
local figure = T.PracticeMgr.Instance:GetSpellDef("Spell_Gather").Template
for _, case in ipairs{
  {"Spell_Gather", "10,10 90,90", nil, true}, {nil, figure, "Spell_Gather", true}, {"Spell_Gather", figure, "Spell_Gather", false},
} do
  local name, value, notemp = paint(case[1], case[2])
  assert(name == case[3] and notemp == case[4] and value > 0.8, ("%s, %s, %s"):format(name, value, notemp))
end

-- The painter promises what the best talisman on the chosen paper gives.
for rate, paper in ipairs{"Item_SpellPaper", "Item_SpellPaperLv2"} do
  local best = T.PracticeMgr.Instance:RandomSpellItem(paper, "Spell_Gather", 1, -1, -1, false, rate)
  local given = ("%.2f%%"):format(best.EquptData[0].addp * best:GetQualityEquipValue(false) * 100)
  T.Wnd_FuPatinter.Show(function() end, npc, false, rate)
  painter:ChangeFuKind("Spell_Gather")
  assert(painter.contentPane.m_txtn5.text:find(given, 1, true), "not " .. given .. ": " .. painter.contentPane.m_txtn5.text)
end
local wise = T.PracticeMgr.Instance:RandomSpellItem("Item_SpellPaperLv2", "Spell_Insight", 1, -1, -1, false, 2)
assert(T.Wnd_TipPopPanel.GetInfoTxt(wise, npc):find("12%", 1, true), "a talisman hides what it does for the mind")
local teaching = T.PracticeMgr.Instance:GetSpellDef("Spell_DeftHands")
teaching.SkillEffects[0].Level = 5
painter:ChangeFuKind("Spell_DeftHands")
assert(painter.contentPane.m_txtn5.text:find("+6 ", 1, true), "not 6 levels: " .. painter.contentPane.m_txtn5.text)
painter:Hide()

-- From the order to the item: a scribble becomes a talisman too.
local sheet = T.ThingMgr.Instance:AddItemThing(npc.Key + 2, "Item_SpellPaper", npc.map, 1)
T.MapCamera.Instance:LookKey(sheet.Key)
game.frames(2)
local function scribble()
  T.UILogicMgr.Instance:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {npc, T.g_emIndividualCommandType.PaintCharm})
  player.clickCell(sheet.Key)
  player.confirmOnMap()
  player.press(painter.contentPane.m_Center)
  game.frames(1)
  player.press(painter.contentPane.m_n51)
end
scribble()
assert(npc:CheckCommand("PaintCharm").Count == 1, "no talisman is ordered")
npc:RemoveCommand("PaintCharm")

-- With more paper the painting waits until it is known how many are wanted.
sheet:ChangeCount(3)
scribble()
game.frames(5)
game.key("Escape")
game.frames(5)
assert(painter.isShowing and not npc:CheckCommandSingle("PaintCharm"), "the painting is lost")
player.press(painter.contentPane.m_n51)
for _ = 1, 2 do player.press(steps.window("Wnd_Message").UIInfo.m_n45.m_addClick) end
steps.confirm()
game.frames(5)
assert(not painter.isShowing, "the painting is still there")
assert(npc:CheckCommand("PaintCharm").Count == 3, "not every talisman is ordered")
npc:RemoveCommand("PaintCharm")

-- A script that has something to ask first hides the window by itself.
local asked = 0
T.Wnd_FuPatinter.Show(function() asked = asked + 1 end, npc, true)
painter:DoHide()
painter:SetMousePainter(false)
player.press(painter.contentPane.m_Center)
game.frames(1)
assert(painter.isShowing and not painter.contentPane.m_n51.enabled, "the paper takes strokes")
painter:SetMousePainter(true)
player.press(painter.contentPane.m_Center)
game.frames(1)
player.press(painter.contentPane.m_n51)
player.press(painter.contentPane.m_n51)
assert(asked == 1 and painter.isShowing, "the window doesn't wait")
painter:DoHide()
assert(not painter.isShowing, "the window stays")

local heard = {}
npc:AddLing(npc.MaxLing)
T.Wnd_FuPatinter.ShowForFuBroken(npc, function(_, value) heard[#heard + 1] = value end)
local ling = npc.LingV
player.hover(painter.contentPane.m_Center)
local x, y = player.placeOf(painter.contentPane.m_Center)
player.drag(x, y, x + 40, y + 40)
assert(npc.LingV < ling, "painting for a breakthrough costs no ling")
steps.look("painter_neck")
game.key("Escape")
assert(#heard == 1 and heard[1] == 0, "closing doesn't give the breakthrough up")

local count
local dialog = T.Wnd_FuMakeCount.Show(1, function(n) count = n end)
steps.look("count")
player.press(dialog.contentPane.m_ok)
assert(count == 1)
game.run(1)
