-- A part of the body is tempered from its window; results are chosen at once, or later; breathing is planned.
local mods, player, saves, steps = require "mods", require "player", require "saves", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
npc.Practice:Up2Disciple("Body_Gong_3", 1)
game.run(1)
local body = npc.Practice.BodyPracticeData
body:UnLockSuperPart("SuperPart_Back")
T.GlobleDataMgr.Instance:SetInt("BodyFristQuenching", 1)
body:AddLabel("Belly", "BQLabel_Solid", 1)
body.QuenchingMethod:Add("Quenching_Reset")

local window, choice = T.Wnd_BodyPractice.Instance, T.Wnd_BodyRollLabel.Instance
window:ShowBody(npc)
local info = window.contentPane
player.press(player.find(function(entry) return entry.data == "SuperPart_Back" end, info.m_n211))
player.press(info.m_n166:getChildAt(1))
assert(info.m_n283.showing and not info.m_n172.showing, "a beginner tempers bones")
player.press(info.m_n211:getChildAt(0))
player.press(info.m_n166:getChildAt(1))  -- the upper body opens
steps.look("body")
npc.Needs:AddNeedValue(T.g_emNeedType.Practice, -1e6)
player.press(player.find(function(entry) return (entry.title or ""):find("^Belly") end, info.m_n166))
assert(not info.m_n172.enabled, "tempering is free")
npc.Needs:AddNeedValue(T.g_emNeedType.Practice, 100)
player.waitUntil("essence to count", function() return info.m_n172.enabled end)
steps.look("body_part")

-- Of the materials only those that suffice can be taken.
body:AddQuenchingItem("Item_BodyPractice_Tu", 5)
body:AddPartQuenchingCount("Belly", 300)
player.press(info.m_n243)
local offer = T.Wnd_SelectCommon.Instance
player.press(offer.contentPane.m_n25:getChildAt(0))
player.press(offer.contentPane.m_n27)
assert(offer.isShowing, "a material is taken of which there is too little")
player.press(offer.closeButton)
body:AddPartQuenchingCount("Belly", -300)
local essence = npc.Needs:GetNeedValue(T.g_emNeedType.Practice)
player.press(info.m_n247)
steps.choose(info.m_n238, body.QuenchingMethod.Count - 1)
game.frames(20)
assert(not info.m_n247.enabled and not info.m_n247.selected, "a method that can't be repeated is")
steps.look("once")
steps.choose(info.m_n238, 0)
game.frames(20)
player.press(info.m_n172)
assert(body:GetDoingQuenching("Belly").loop and npc.Needs:GetNeedValue(T.g_emNeedType.Practice) < essence - 9)
steps.look("body_running")

local draws = 0
local function finishOnce()
  draws = draws + 1
  body.NextSeed = draws
  assert(body:DoQuenchingStep(1e6, "Belly") == -2)
  body:ReBeginDoQuenching("Belly", true)
end
local function level() return body:GetPartLabelLevel("Belly", "BQLabel_Solid") end
-- A draw that offers only the plain quality is taken without asking.
local asked = 0
local function chooseUntil(done)
  player.waitUntil("the choice", function()
    if not choice.isShowing then return done() end
    asked = asked + 1
    steps.look("body_cards")
    player.press(choice.contentPane.m_n71:getChildAt(0))
  end)
end
local before = level()
finishOnce()
chooseUntil(function() return level() > before end)
assert(level() >= before + 2 and not body:PartHasDidData("Belly"), "a result that is watched isn't chosen at once")

window:Hide()
for _ = 1, 4 do finishOnce() end
window:ShowBody(npc, "", "Belly")
player.press(info.m_plus)
local results = T.Wnd_BodyRollShow.Instance.contentPane
chooseUntil(function() return results.m_n86.enabled end)
assert(asked > 0 and level() >= before + 10 and results.m_n85.childCount == 4, ("asked %d times, level %d, %d rows"):format(asked, level(), results.m_n85.childCount))
steps.look("body_results")
player.press(results.m_n86)
player.press(info.m_n188)
assert(not body:GetDoingQuenching("Belly"), "it isn't stopped")
window:Hide()

local plan = T.Wnd_BodyTunaPlan.Instance
body:SetTunaTime({1})
plan:ShowOrUpdate({npc})
player.press(plan.contentPane.m_n10:getChildAt(6))
steps.look("tuna")
game.key("Escape")
assert(body.TunaTime.Count == 2 and body.TunaTime[0] == 1 and body.TunaTime[1] == 7, "the plan isn't kept")
game.run(1)

T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
player.press(T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_NpcInfoBnts:getChild("Info"))
local person = T.Wnd_NpcInfo.Instance.contentPane
player.press(person.m_NpcInfoBnts:getChild("Parctice"))
player.press(person.m_Practice.m_n249)
assert(window.isShowing and not T.Wnd_SkillTree.Instance.isShowing, "the page of cultivation doesn't lead to the body alone")

-- At a bottleneck the stage grows by nothing.
local function ahead()
  T.Wnd_NpcInfo.Instance:ShowOrUpdate(npc, 3)
  game.frames(2)
  return T.Wnd_NpcInfo.Instance.contentPane.m_Practice.m_wayAhead.text
end
assert(#ahead() > 0, "nothing tells what the stage grows by")
npc.Practice:AddPractice(1e9, true)
assert(npc.Practice.TouchNeck and ahead() == "", "it is said to grow at a bottleneck, too")

-- Who leaves the game while the cards lie there finds the same ones again, whatever a mod adds to them.
T.Wnd_NpcInfo.Instance:Hide()
local function cards()
  local all = {}
  for _, card in pairs(T.Wnd_BodyRollLabel.Instance.Labels) do all[#all + 1] = card.Label .. card.Lv end
  return table.concat(all, " ")
end
for seed = 1, 30 do
  local drawn = T.DoQuenchingData()
  drawn.part, drawn.method, drawn.seeds = "Belly", "SYS_yishan", {seed}
  choice:SelectLabel(npc, drawn, true)
  if choice.isShowing then break end
end
local offered, person = cards(), npc.ID
local left = game.save("left")
local more = mods.read "Practice/BodyPractice/LabelCache/basics.xml":match '<Def Name="Cache1">.-</Def>'
mods.make("Sunny", {["Settings/Practice/BodyPractice/LabelCache/sun.xml"] = "<BPLabelCacheDefs><List>"
  .. more:gsub("<Labels>", '%0<li Label="BQLabel_Sun" Lv="1" Weight="1000"/>') .. "</List></BPLabelCacheDefs>"})
mods.use("Sunny")
local function cardsAfterLoading()
  game.load(left)
  local page = T.Wnd_BodyPractice.Instance
  page:ShowBody(T.ThingMgr.Instance:FindThingByID(person), "", "Belly")
  game.frames(2)
  player.press(page.contentPane.m_plus)
  game.frames(2)
  return cards()
end
local found = cardsAfterLoading()
assert(found == offered, ("%s has become %s"):format(offered, found))

-- Those of a mod that is gone are drawn anew, also if nobody has looked at them for an evening.
game.load(left)
left = game.save("later")
saves.change(left, '"offered":%b[]', function(all) return (all:gsub('"BQLabel_', "%0Gone")) end)
left = game.adopt(game.file(left))
found = cardsAfterLoading()
assert(not found:find "Gone", "there are cards that nobody knows: " .. found)
