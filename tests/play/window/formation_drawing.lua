-- A shape is drawn, saved, copied and shared, all by mouse; a secret art brings one that can't be changed.
local colony, editor = require "colony", require "editor"
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local Core, Eye = "ZhenMainNode_Lv0_3_1", "ZhenNode_Lv0_1_1"
local function learn(art)
  colony.people()[1].Practice:LearnEsotericaEx(art, 0, false)
  steps.clearAway()
end
local function begin(seed)
  colony.start{seed = seed, size = 96, quiet = true}
  game.run(10)
  editor.disciples{colony.people()[1]}
end

begin("river")
local otherGame = game.save("other")
begin("valley")
game.attend()
steps.clearAway()
editor.pressMenu()
steps.look("refused")
assert(not steps.shown("Wnd_CreateZhen"), "the editor opens without a node")
steps.clearAway()
learn("Esoterica_Zhen_Primer")
local ui = editor.open()
local function row(index) return ui.m_n28:getChild(tostring(index)) end
assert(row(1).data.nSystem == 1 and row(1).data.Legal, "the primer brings no shape")
steps.look("list")

player.press(row(0))
editor.click(0, 0)
assert(not editor.offered(Eye), "an eye is offered before the core")
editor.place(0, 0, Core)
assert(not editor.shape().Legal, "a core alone is complete")
player.press(ui.m_n24)
steps.told("当前阵图节点数过少，无法保存")
editor.place(0, 1, Eye)
editor.place(1, 0, Eye)
assert(not editor.shape().Legal and ui.m_editlegal.selectedIndex == 0, "an open slot goes unnoticed")
editor.click(0, 0)
game.frames(2)
assert(ui.m_type.selectedIndex == 1 and not steps.shown("Wnd_ZhenNodeTip"), "a node's text stands there twice")
steps.look("node")

-- Filters; and a choice that the list has lost places nothing
editor.click(-1, -1)
local all = ui.m_n55.numItems
player.press(editor.offered(Eye))
player.press(ui.m_nodesig.m_c0)
player.press(ui.m_nodesig.m_c1)
assert(ui.m_n55.numItems > 0 and ui.m_n55.numItems < all, "the sides filter nothing")
steps.look("filtered")
player.press(ui.m_n213)
assert(editor.shape().nodes.Count == 3, "a node that nobody chose")
editor.click(-1, -1)
player.press(ui.m_nodelevelfilter:getChildAt(0))
assert(ui.m_n55.numItems < all, "the levels filter nothing")
player.press(ui.m_nodelevelfilter:getChildAt(0))
player.press(ui.m_slotsuitfilter:getChildAt(2))
assert(ui.m_n55.numItems > 0 and ui.m_n55.numItems < all, "the slot suits filter nothing")
player.press(ui.m_slotsuitfilter:getChildAt(2))

editor.place(-1, -1, Eye)
assert(editor.shape().Legal and editor.shape():GetPressure() == 12, "the eyes don't turn to their slots")
player.press(ui.m_n220)
assert(not editor.shape().Legal, "a turned eye still links")
steps.look("turned")
editor.click(0, 0, 1)
steps.told("当前阵图仍有阵眼，无法删除阵枢")
editor.click(-1, -1, 1)
assert(editor.shape().nodes.Count == 3, "the right button removes nothing")
local x, y = editor.placeOf(3, 0)
player.drag(x, y, x - 60, y - 30)
assert(editor.placeOf(3, 0) < x - 30, "the map doesn't follow the mouse")
editor.place(-1, -1, Eye)
player.point(editor.placeOf(1, 0))
game.frames(30)
steps.look("complete")

-- The list can be looked at without leaving what is drawn, and marks it.
player.press(ui.m_switchshapeandinfo)
assert(row(0).m_bemodify.showing and not row(1).m_bemodify.showing, "the unsaved work isn't marked")
steps.look("list_beside_work")
player.press(ui.m_switchshapeandinfo)
assert(ui.m_showinfo.selectedIndex == 1 and editor.shape().nodes.Count == 4, "the way back loses the work")

-- Leaving the editor with an unnamed formation asks for its name first.
player.press(ui.m_back2list)
steps.confirm()
assert(ui.m_showinfo.selectedIndex == 1 and editor.shape().nodes.Count == 4, "the work is gone before it has a name")
steps.answer("Tripod")
assert(ui.m_showinfo.selectedIndex == 0 and ui.m_n28.numItems == 3 and row(2).m_n1.text == "Tripod")
player.press(row(2))
steps.look("picked")
player.press(ui.m_n266)
assert(ui.m_n28.numItems == 4, "no copy")
player.press(row(3))
player.press(ui.m_n250)
steps.answer("Old")
assert(row(3).m_n1.text == "Old", "the name stays")
player.press(ui.m_n262)
assert(ui.m_n28.numItems == 3, "the shape stays")
player.press(row(2))
player.press(ui.m_n263)
local eye = T.ZhenMgr.Instance:GetNodeDef(Eye)
eye.Name = "what a mod has hidden there"
player.press(ui.m_n39)
steps.confirm()
player.press(ui.m_n40)
assert(not steps.window("Wnd_Message").UIInfo.m_input.title:find "hidden", "friends get a mod's letter")
game.key("Escape")
eye.Name = Eye
player.press(ui.m_n39)
steps.confirm()
game.key("Escape")
game.key("Escape")
assert(not steps.shown("Wnd_CreateZhen"))

game.load(otherGame)
learn("Esoterica_Zhen_Primer")
ui = editor.open()
local function known()
  player.press(ui.m_viewallnode2)
  local catalogue = steps.window("Wnd_ShowAllZhenNode").contentPane
  player.hover(catalogue.m_n6:getChildAt(6))
  game.frames(30)
  steps.look("catalogue")
  local count = catalogue.m_n6.numItems
  player.press(catalogue.m_n186)
  return count
end
local knownAtFirst = known()
player.press(ui.m_addshape)
steps.pick("Wnd_SelectNpc", colony.people()[1].Name)  -- the core by whom it is measured
steps.answer("Gift")
local function paste(text)
  player.press(ui.m_n40)
  steps.answer(text)
end
for _, bad in ipairs{"words", "900|900|0|" .. Core, "7|9|6|" .. Core, "7|9|0|" .. Core .. "|7|9|0|" .. Eye} do
  paste(bad)
  steps.told("分享字符串错误，无法使用")
end
paste("7|9|0|ZhenMainNode_Abyss")
steps.told("存在未激活阵眼，无法使用")
player.press(ui.m_n40)
steps.confirm()  -- it proposes what the clipboard holds
assert(editor.shape().Legal and editor.shape().nodes.Count == 4, "the shared shape doesn't arrive")
player.press(ui.m_n24)
game.key("Escape")
game.key("Escape")

learn("Esoterica_Zhen_Carps")
learn("Esoterica_Zhen_ChartCarps")
game.load(game.save("shapes"))
ui = editor.open()
assert(known() > knownAtFirst, "the catalogue hasn't grown")
assert(ui.m_n28.numItems == 4 and row(1).data.nSystem == 1 and row(3).data.Legal, "the art's shape isn't the first")
player.press(row(1))
steps.look("given")
player.press(ui.m_n250)
steps.told("此阵法之名已流传千古，切不可随意更名！")
player.press(ui.m_n262)
steps.told("此阵法弥足珍贵，切不可删除！")
player.press(ui.m_n263)
editor.click(2, 0, 1)
steps.told("不能改变仙阵阵图")
player.press(ui.m_n40)
steps.told("不能改变仙阵阵图")
editor.click(1, 0)
steps.look("fixed")
game.noErrors()

-- A mod with one of the eyes is off for a while. The shape can be changed, and keeps it.
game.key("Escape")
game.key("Escape")
row(3).data.nodes[1].nodeName = "ZhenNode_OfAMod"
game.load(game.save("without"))
steps.clearAway()
ui = editor.open()
player.press(row(3))
player.press(ui.m_n263)
editor.click(1, 0)
player.press(ui.m_n220)
player.press(ui.m_n24)
local nodes = editor.shape().nodes
assert(nodes.Count == 4 and nodes[1].nodeName == "ZhenNode_OfAMod", "what the mod has is gone")

-- If the game ends while he draws, what he has drawn is kept beside what he had saved.
player.press(ui.m_n220)
local ReturnToMenu, saved = 1, nil
T.MainManager.Instance:DoAutoSave(ReturnToMenu, true, nil, nil)
player.waitUntil("the menu", function()
  saved = T.GameWatch.Instance.LoadFile
  return not T.MainManager.Instance
end, 3000)
game.load(saved)
steps.clearAway()
ui = editor.open()
assert(ui.m_n28.numItems == 5 and row(3).data.nodes.Count == 4, "what is drawn is lost")
assert(row(4).data.ShapeName == "Gift" and row(4).data.nodes.Count == 4, "it takes the place of what was saved")
