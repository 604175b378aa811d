-- People are given their places in a shape, gather round their core, and fight until the formation breaks.
local colony, editor = require "colony", require "editor"
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
require("crowd").growTo(4)
game.run(10)
local people = colony.people()
editor.disciples(people)
for _, art in ipairs{"Primer", "Carps", "ChartCarps"} do people[1].Practice:LearnEsotericaEx("Esoterica_Zhen_" .. art, 0, false) end
game.run(2)
game.attend()
steps.clearAway()

local ui = editor.open()
player.press(ui.m_n28:getChild("1"))
player.press(ui.m_n267:getChildAt(0))
for i, x in ipairs{1, 0, 2} do
  editor.click(x, 0)
  player.press(ui.m_selectFakeNpc0)
  steps.pick("Wnd_SelectNpc", people[i].Name)
end
steps.look("scheme")
player.press(ui.m_back2list2)
steps.confirm()
steps.answer("Guard")
steps.clearAway()
player.press(ui.m_n28:getChild("1"))
assert(ui.m_n267:getChildAt(0).m_n260.text == "Guard", "a name that is given on leaving is lost")
player.press(ui.m_n263)
assert(ui.m_inzhenscheme.selectedIndex == 0 and ui.m_showinfo.selectedIndex == 1, "the shape doesn't open")
player.press(ui.m_shapetoscheme)
steps.look("slots")
player.press(ui.m_scheme1)
player.press(ui.m_n38)
local preview = steps.window("Wnd_AccidentZhen")
assert(not steps.shown("Wnd_CreateZhen"), "the editor lies in front of the preview")
player.press(preview.contentPane.m_n8)

game.load(game.save("scheme"))
people = colony.people()
local core, formations = people[1], T.ZhenMgr.Instance
local function panel()
  T.UILogicMgr.Instance.BasicMode:SelectThing(core)
  game.frames(20)
  return player.find(function(element) return element.name == "jiezhenc" or element.name == "jiezhen" end)
end
player.press(panel())
preview = steps.window("Wnd_AccidentZhen")
game.frames(40)
steps.look("preview")
local ring = T.Engine.Camera.main():worldToScreen(preview:PlaceOfNode(2))
player.click(ring.x, game.height - ring.y)
steps.pick("Wnd_SelectNpc", people[4].Name)
steps.look("exchanged")
player.press(preview.contentPane.m_makezhen)
game.run(5)
assert(colony.job(core) == "JobZhenFighting", "the core has left the fight, with weapons lying near")
local formation = formations:GetZhen(core)
assert(formation and people[2].InZhen and people[4].InZhen and not people[3].InZhen, "the wrong people stand together")
assert(math.abs(people[2].ViewPos.x - core.ViewPos.x) > 1, "names and blows seek a member where the core is")

steps.clearAway()
panel()
player.press(player.find(function(element) return element.name == "setfocus" end))
local watch = steps.window("Wnd_ZhenFouseWindow").contentPane
steps.look("watched")
local firm = formation.fStability
T.GameEventMgr.Instance:TriggerEvent(11301)
local function pass(seconds)
  steps.clearAway()
  T.MainManager.Instance:Play(1, false)
  pcall(game.run, seconds)  -- raids pause the game
end
local raider
for _ = 1, 30 do
  pass(2)
  raider = colony.map().Things:GetNpcsLua(function(npc) return npc.Camp == T.g_emFightCamp.Enemy end)
  if raider.Count > 0 then break end
end
raider = raider[0]
core.FightBody:SetTarget(raider)
pass(1)

local skills = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_zhenskillbnts
for _ = 1, 40 do
  if formations:GetZRPoint(formation) > 0 then break end
  pass(2)
end
panel()
steps.look("fight")
player.press(player.find(function(button) return button.title == T.FightMgr.Instance:GetSkillDef("JointSkill").DisplayName end, skills))
for _ = 1, 60 do
  if core.nextSkillModifyInfo then break end
  pass(0.1)
end
assert(core.nextSkillModifyInfo, "the joint skill isn't cast")

-- Blows cost ling, and with it stability.
formations:HitZhen(formation, core.MaxLing, nil, raider)
pass(1)
game.frames(40)
assert(formation.fStability < firm and watch.m_Ling.value < firm, "the formation stands as firm as before")
steps.look("shaken")
formations:AddStability(formation, -1000)
pass(2)
assert(not core.InZhen and not steps.shown("Wnd_ZhenFouseWindow"), "the window outlasts the formation")
game.noErrors()
