-- Insight is spent in the window of the tree, a power is used from its list, and the library gives orders to study.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local npc, other = people[0], people[1]
local practice = npc.Practice
practice:Up2Disciple("Gong_1_Shui", 0)
other.Practice:Up2Disciple("Gong_8_Jin", 0)
game.run(1)
practice.TreeExp = 0

local tree = T.Wnd_SkillTree.Instance
T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
player.press(T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_NpcInfoBnts:getChild("Info"))
local person = T.Wnd_NpcInfo.Instance.contentPane
player.press(person.m_NpcInfoBnts:getChild("Parctice"))
player.press(person.m_Practice.m_n249)
assert(tree.isShowing, "the page of cultivation doesn't lead to the tree")
local chart = tree.chart
local function learn(item)
  player.press(item)
  player.press(chart.SkillTreeInfo.m_n174)
end
learn(chart:slotOf("Gong_1_Shui_Ling"))
assert(not practice:IsLearnedTreeUnit("Gong_1_Shui_Ling"), "a node is learned without insight")
practice.TreeExp = 100000
learn(chart:slotOf("Gong_1_Shui_Ling"))
assert(practice:IsLearnedTreeUnit("Gong_1_Shui_Ling") and practice.TreeExp < 100000, "the node isn't learned and paid")
learn(chart:slotOf("Gong_1_Shui_Shield"))
steps.look("tree_card")
player.press(chart.SkillTreeInfo.m_n188)
learn(chart:slotOf("Gong_1_Shui_Magic"))
assert(not practice:IsLearnedTreeUnit("Gong_1_Shui_Magic"), "a node is learned before the one it needs")
local skills = npc.PropertyMgr.SkillData
player.press(chart.SkillTreeInfo.m_n188)
local level = skills:GetSkillLevel(T.g_emNpcSkillType.Fabao)
learn(tree.contentPane.m_workskill:getChildAt(0))
assert(skills:GetSkillLevel(T.g_emNpcSkillType.Fabao) == level + 1, "the skill doesn't rise")

-- A manual tells its effect in the form that gear and meals have.
local sea = T.ThingMgr.Instance:AddSysEsotericaItem(npc.Key, "Esoterica_Shui_Sea")
local capacity = T.PropertyMgr.Instance:GetDef("NpcLingMaxValue").DisplayName .. ": +20.00%"
assert(T.Wnd_TipPopPanel.GetInfoTxt(sea, npc):find(capacity, 1, true), "a manual tells its effect in another form")

local book = T.ThingMgr.Instance:AddSysEsotericaItem(npc.Key, "Esoterica_Jin_Ling")
assert(npc:EquipItem(book, T.g_emEquipType.Tool1))
practice:AddDaoHang(40)
tree:UpdateDate()
player.press(tree.contentPane.m_equptskill:getChildAt(0))
steps.look("tree_book")
player.press(chart.SkillTreeInfo.m_n174)
assert(practice:IsLearnedEsoterica("Esoterica_Jin_Ling"), "the book isn't learned")
player.press(chart.SkillTreeInfo.m_n188)
steps.look("tree")
player.hover(chart:slotOf("Gong_1_Shui_Breath"))
game.wheel(30)
assert(chart.lastscale == 2.5, "the zoom is " .. chart.lastscale)
steps.look("tree_zoom")
player.press(player.find(function(head) return head.data == other end, tree.contentPane.m_n178))
assert(chart:slotOf("Gong_8_Jin_Ling") and chart.lastscale == 2.5, "a head doesn't lead to that disciple's tree, as near")
game.key("Escape")
assert(not tree.isShowing, "Escape doesn't close the tree")
T.Wnd_NpcInfo.Instance:Hide()

T.Wnd_GongSkillTree.ShowSkillTree("Gong_8_Jin")
local preview = T.Wnd_GongSkillTree.Instance
player.press(preview.chart:slotOf("Gong_8_Jin_Ling"))
assert(preview.chart.SkillTreeInfo.showing and not preview.chart.SkillTreeInfo.m_n174.showing, "looking offers to learn")
steps.look("gong_tree")
preview:Hide()

-- A power that needs a target leaves the list, and cancelling leads back to it.
T.PracticeMgr.Instance:UnLockAllMagic(npc)
npc:AddLing(npc.MaxLing)
local powers = T.Wnd_SkillSelectPanel.Instance
powers:OpenMagicSelect(npc, nil, true)
steps.look("powers")
player.press(powers.contentPane.m_magicBtns:getChildAt(0))
player.press(powers.contentPane.m_Use)
assert(not powers.isShowing, "the list stays while a target is picked")
game.key("Escape")
player.waitUntil("the list of powers", function() return powers.isShowing end, 5)
powers:Hide()

local library = T.CangJingGeMgr.Instance
library._maxmemorySize = 1000
assert(library:AddGong("Gong_8_Jin") and library:AddGong("Gong_9_Mu"))
local ways, way = T.Wnd_BookShelfWindow.Instance
ways:ShowOrUpdate({function(key) way = key end})
steps.look("shelf")
player.press(ways.contentPane.m_suoxue)
assert(way == "2" and not ways.isShowing, "the shelf doesn't tell what is to be stored")
local window = T.Wnd_CangJingGeWindow.Instance
window:ShowOrUpdate({false, 1, npc})
local info, all = window.contentPane, window.showesoshowlist.Count
player.press(info.m_n8:getChildAt(T.g_emElementKind.Jin).m_n0)
assert(window.showesoshowlist.Count > 0 and window.showesoshowlist.Count < all, "the element filters nothing")
player.press(info.m_n8:getChildAt(T.g_emElementKind.Jin).m_n0)
player.press(info.m_gonglist:getChildAt(1))
player.press(info.m_onlylrean.m_n0)
player.press(info.m_elist:getChildAt(0).m_n1)
player.press(info.m_select)
player.press(info.m_cot)
assert(library:CheckCollectList(window.selectlist[0]), "the art isn't marked")
player.press(info.m_onlylrean.m_n0)
steps.look("library")
local room = info.m_daohang.text
library.WaitMemorySize = library.WaitMemorySize + 5
assert(info.m_daohang.text ~= room, "the room that is kept isn't shown")
library.WaitMemorySize = library.WaitMemorySize - 5
player.press(info.m_copyall)
assert(npc:CheckCommand("CangJingGe").Count == 1, "no study is ordered")

local methods, chosen = T.Wnd_SelectGongs3.Instance
methods:Select(npc, function(gong) chosen = gong end)
local entry = methods.contentPane.m_list:getChildAt(0)
player.press(entry.m_n0)
steps.look("methods")
player.press(entry.m_n39)
if methods.isShowing then player.press(T.Wnd_Message.Newest.UIInfo.m_n30) end
assert(T.SchoolMgr.Instance:IsGongUnLocked(chosen), "the plain list of methods doesn't answer with one of the sect")
game.run(1)
