-- The window of a breakthrough asks for what it costs, judges the place, and gives way to Escape step by step.
local cultivators, player, steps = require "cultivators", require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local way, logic, window = npc.Practice, T.UILogicMgr.Instance, T.Wnd_BrokenNeck.Instance
T.MapCamera.Instance:LookKey(npc.Key)
way:Up2Disciple("Gong_1_Shui")

local function open(type)
  window:Show(npc, type or T.BrokenNeckType.Normal)
  game.frames(2)
  return window.contentPane
end

cultivators.reach(npc, "Chance")
npc:AddLing(-npc.LingV)
local page = open()
assert(not page.m_n145.enabled and page.m_ps.numItems == 7, "it can begin without strength")
assert(page.m_n145.tooltip:find("%d"), "nothing tells why it can't begin")
steps.look("weak")
npc:AddLing(npc.MaxLing)
game.frames(2)
local chance = math.floor(100 * way:GetBrokenRate(0, npc.Key) + 0.01) .. "%"
assert(page.m_atPresentPlace.text:find(chance, 1, true), "nobody knows the chance before a place is chosen")
assert(page.m_n190.visible and page.m_n190.text:find("%d.*%d"), "what the present place adds isn't told")
steps.look("ready")

-- The sum that is written out comes to the chance.
npc.Needs:AddNeedValue(T.g_emNeedType.MindState, 20 - npc.Needs:GetNeedValue(T.g_emNeedType.MindState))
game.frames(2)
local percent, sum, result = 0, page.m_n190.text:match("([^\n]*) ≈ (%d+)%%$")
for value, share in sum:gmatch("(-?[%d.]+)(%%?)") do
  percent = share == "%" and percent + value or percent * value
end
local rate = 100 * way:GetBrokenRate(0, npc.Key)
assert(rate > 5 and rate < 95 and math.abs(percent - result) < 1.5, ("%s makes %s, not %s"):format(sum, percent, result))
assert(math.abs(result - rate) < 1, ("%s %% are told as the sum, it is %s"):format(result, rate))
window.x = window.x + 60 -- the player has moved it
local stood = window.x
player.press(page.m_n145)
game.frames(2)
local buttons = T.Wnd_ImmerseCMD.Instance.contentPane.m_n4
assert(buttons.visible and buttons.x > 900, "the buttons lie over the middle of the map, where most people would click")
assert(window.key == npc.Key and logic:GetCurMode().canselect, "to stay where he is takes a click on the map")
player.clickCell(npc.Key + 3)
game.frames(2)
steps.look("place")
assert(window.key == npc.Key + 3 and page.m_keyps.numItems == 2, "the place isn't judged")
game.key("Escape")
assert(window.isShowing and logic.Mode == logic.DefaultMode and window.key == 0, "Escape doesn't end the choice")
assert(window.x == stood, "it doesn't come back to where it stood")
game.key("Escape")
assert(not window.isShowing)

-- Once it has begun, the window leaves the middle of the map, where it happens, until it is called off.
page = open()
player.press(page.m_n145)
game.frames(2)
player.clickCell(npc.Key + 3)
game.frames(2)
game.key("Return")
game.frames(2)
steps.look("begun")
assert(npc:CheckCommandSingle("BrokenNeck") and window.x == 0 and window.width < 500, "it covers the breakthrough")
player.press(page.m_cancel)
game.frames(2)
assert(window.x > 0 and page.m_n145.showing, "it can't be begun anew")
window:Hide()

open(T.BrokenNeckType.Age)
assert(not window.isShowing, "a beginner may call a tribulation")

cultivators.reach(npc, "Gold")
open()
assert(page.m_ps.numItems == 5)
steps.look("core")
way:BrokenNeck()
game.frames(2)
assert(not window.isShowing, "it outlasts its neck")

-- With its mod a method's way on is gone: the button is grey, and says why.
way:SetGong_4RPG(T.PracticeMgr.Instance:GetGongDef("Gong_LOST"))
way.TouchNeck = true
logic.BasicMode:SelectThing(npc)
game.frames(2)
local button = player.captioned("突破", T.Wnd_GameMain.Instance.contentPane)
player.hover(button)
steps.look("lost")
local reason = T.TFMgr.Get("功法已失传，无从突破。它若来自模组，重新启用便可继续。")
assert(button.greyed and button.tooltip:find(reason, 1, true), "a button does nothing, and says nothing")
local person, told = T.Wnd_NpcInfo.Instance, T.TFMgr.Instance:SentenceFirstCapitalize(T.TFMgr.Get("功法已失传，无从突破"))
person:ShowOrUpdate(npc, 3)
game.frames(2)
steps.look("lost")
assert(person.contentPane.m_Practice.m_wayAhead.text == told, "his practice doesn't say why it stands still")
person:Hide()

local function gradeIn(text)
  for grade = 9, 1, -1 do  -- the text also says that the first is best
    if text:find(T.TFMgr.Get("{0}品", {T.GameUlt.Num2Chinese(grade)}), 1, true) then return grade end
  end
end

-- A method with two cores: what each promises by day and by night is what comes of it, whatever the sun does now.
for _, hour in ipairs{12, 0} do
  game.new{seed = "valley", size = 96, quiet = true}
  game.run((hour - T.World.Instance.DayHour) % 24 * 25 + 1)
  npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  way, window = npc.Practice, T.Wnd_BrokenNeck.Instance
  way:Up2Disciple("Gong_12_None")
  cultivators.reach(npc, "Gold")
  page = open()
  local told = {}
  for core = 0, 1 do
    page.m_yinyang.selectedIndex = core
    game.frames(2)
    told[core] = gradeIn(page.m_atPresentPlace.text)
  end
  window:Hide()
  cultivators.begin(npc)
  cultivators.runUntil("two cores", 600, function() return not way.TouchNeck end, 5)
  for core, ling in pairs{[0] = way.GoldLing, [1] = way.GoldLingYin} do
    local grade = T.GameDefine.GetValueByMap(T.GameDefine.GoldDanLevel, ling)
    assert(math.abs(told[core] - grade) <= 1, ("at %d o'clock core %d of grade %d is promised, not %d"):format(hour, core, told[core], grade))
  end
end
