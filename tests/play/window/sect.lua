-- A sect is founded, gets a master, rules and a hall, and expels somebody, all by mouse.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
game.run(60)  -- past the greeting and the reminder of the task book
game.attend()
local people, school = colony.people(), T.SchoolMgr.Instance
local name = T.TFMgr.Instance.IsSimpleChinese and "青云" or "Cloud"
local function open()
  if not steps.shown("Wnd_School") then player.press(T.Wnd_GameMain.Instance.contentPane.m_MainMenu:getChild("School")) end
  return steps.window("Wnd_School").contentPane
end

local sect = open()
assert(not sect.m_create.enabled and sect.m_createtiptxt.showing, "a sect without a disciple")
steps.look("unfounded")
game.key("Escape")
for i = 1, 2 do people[i].Practice:Up2Disciple("Gong_1_Shui", 0) end
steps.clearAway()
player.press(open().m_create)
local naming = steps.window("Wnd_Message").UIInfo
game.frames(2)
game.type(name)  -- the cursor is there
player.press(naming.m_SuffixBnt)
steps.pick("Wnd_SelectCommon", 5)
assert(naming.m_SuffixBnt.title == school:GetSuffixs(0)[5], "the question lies over its own choice of endings")
steps.look("naming")
steps.confirm()
assert(school.Created and sect.m_Head.showing, "no sect is founded")
steps.clearAway()

player.press(sect.m_n31:getChildAt(1))
player.press(sect.m_n32)
school.GoodScore, school.BadScore = 1500, 600
school:ScoreUpdate()
local danger = steps.window("Wnd_SchoolDanger").contentPane
steps.look("danger")
player.press(danger.m_Ok)
local suffix = school.Suffix
local endings = steps.window("Wnd_SelectCommon").contentPane.m_n25
assert(endings.selectedIndex == endings.childCount - 1, "the present ending isn't marked")
steps.pick("Wnd_SelectCommon", endings.childCount - 3)
assert(school.Suffix ~= suffix, "a grown sect keeps its old ending")
steps.clearAway()
suffix = school.Suffix
player.press(sect.m_n114)
steps.window("Wnd_SelectCommon")
game.key("Escape")
assert(not steps.shown("Wnd_SelectCommon") and school.Suffix == suffix, "closing the list of endings renames the sect")
assert(school.FoodIndex == 1 and school.AutoCook and sect.m_n32.selected, "the meals are forgotten")
steps.look("overview")

player.press(sect.m_n176) -- the words do as well as the picture
local rules = steps.window("Wnd_SchoolRuleConfig")
local chosen = T.MsgShowMgr.Instance.Story
local before = chosen.Count
player.press(rules.contentPane.m_n144:getChildAt(1).m_n141:getChildAt(1))
steps.look("rules")
player.press(rules.closeButton)
assert(T.MsgShowMgr.Instance:GetStorySelect("Rule_Finds") == "Blunt" and chosen.Count == before + 1)

player.press(sect.m_Head:getChildAt(1))
player.press(sect.m_n136)
steps.pick("Wnd_SelectNpc", 0)
assert(school.MasterID == people[1].ID, "nobody is master")
local leadership = 0
for part in sect.m_signsCaption.text:gmatch("-?%d[%d.]*") do leadership = leadership + part end
assert(math.abs(leadership - school:GetMasterPower(people[1])) < 1, "the figures aren't those of the master's signs")
steps.clearAway()
local function unit() return sect.m_n133:getChildAt(0) end
player.press(unit().m_n155)
steps.answer(name)
player.press(unit().m_n144)
steps.pick("Wnd_SelectCommon", 0)
player.press(unit().m_n168)
steps.pick("Wnd_SelectNpc", 1)
player.press(unit().m_n132.m_n134)
steps.pick("Wnd_SelectNpc", 0)
local hall = school.Tangs[0]
assert(hall:IsActive() and hall.Master == people[2].ID and hall.Npcs[0] == people[3].ID, "the hall isn't staffed")
steps.look("structure")
player.press(unit().m_n159)
steps.confirm()
assert(school.Tangs.Count == 0 and sect.m_n133.numItems == 1, "the hall stays")

for id = 1, 5 do school:AddSchoolRelation(id, id * 400 - 1200) end
player.press(sect.m_Head:getChildAt(2))
steps.look("followers")
local worker = tostring(people[3].ID)
local row = sect.m_n46:getChild(worker)
assert(row.m_state.text and row.m_mood.text and row.m_doing.text, "a name says little of a person")
player.press(row.m_n11)
steps.confirm()
assert(not people[3].IsRealPlayerThing and not sect.m_n46:getChild(worker), "nobody is expelled")
steps.clearAway()

player.press(sect.m_Head:getChildAt(3))
steps.look("relations")
player.press(sect.m_relation:getChild("2").m_moreinfo)
assert(steps.window("Wnd_SchoolInfo").schoolid == 2)
steps.look("other-sect")
