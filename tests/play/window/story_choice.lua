-- A story waits for the player's answer, tells what comes of it, and lets the game go on.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(20) -- past the opening
game.attend()
local T = CS.Tolvaran
local heard = {}
local function tell(answer)
  return T.Wnd_StorySelect.Select("林间老者", "一位采药老者的背篓散落一地。", function(choice)
    heard[#heard + 1] = choice
    return answer
  end, {"帮他收拾", "", "转身离开"})
end
local function wait() game.frames(60) end
local function press(window, index) player.press(window.UIInfo.m_selection:getChildAt(index)) end

local window = tell("老者连声道谢。")
game.frames(1)
local x, y = player.placeOf(window.UIInfo.m_selection:getChildAt(1))
player.click(x, y)
game.mouse{x = x, y = y, down = 0}
wait()
game.mouse{x = x, y = y, up = 0}
assert(#heard == 0, "a click that was meant for the map answers the story")
assert(not pcall(game.run, 1), "the game goes on behind the story")
wait()
assert(window.UIInfo.m_selection.numItems == 2, "an empty answer is shown")
press(window, 1)
assert(heard[1] == 2, "the wrong answer is heard")
wait()
assert(window.UIInfo.m_desc.text:find("老者连声道谢", 1, true), "the outcome isn't told")
press(window, 0)
assert(#heard == 1 and not T.Wnd_StorySelect.Newest, "the story doesn't end")
game.run(1)

-- What an answer takes stands beside it, with what the one who is asked has, however that is compared.
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local toll = T.MapStoryMgr.Instance:GetStoryDef("Story_Toll").Selections[0]
toll.Condition = toll.Condition:gsub(">= 6", "< 6.5")
T.MapStoryMgr.Instance:TriggerStorySelection("Story_Toll", npc, "Place_BigBamboo")
game.frames(2)
window = T.Wnd_StorySelect.Newest
local fight = ("%.1f"):format(npc.LuaHelper:GetSkillLevel("Fight")):gsub("%.0$", "") .. (T.TFMgr.Instance.SpaceConnect and ", 0" or "、0")
assert(window.UIInfo.m_selection:getChildAt(0).text:find(fight, 1, true), "nobody knows how a fight would end")
assert(window.UIInfo.m_selection:getChildAt(0).text:find("#2F7D4F", 1, true), "a value that is enough looks as if it weren't")
steps.look("odds")
wait()
press(window, 0)
wait()
press(T.Wnd_StorySelect.Newest, 0)

-- A price isn't followed by the buyer's luck, which decides unseen what he gets for it.
T.ThingMgr.Instance:AddItemThing(npc.Key, "Item_LingStone", T.World.Instance.map, 50)
game.frames(2)
T.MapStoryMgr.Instance:TriggerStorySelection("Story_Gate_Quack", npc)
game.frames(2)
window = T.Wnd_StorySelect.Newest
local price = T.MapStoryMgr.Instance:GetStoryDef("Story_Gate_Quack").Selections[0].Tip
assert(price == "12 spirit stones", "his luck stands beside the price: " .. price)
wait()
press(window, window.UIInfo.m_selection.numItems - 1)
wait()
press(T.Wnd_StorySelect.Newest, 0)

-- It opens at the very moment in which somebody clicks into another window.
T.Wnd_NpcInfo.Instance:ShowOrUpdate({npc, 0})
game.frames(10)
window = tell()
game.frames(1)
T.Wnd_NpcInfo.Instance:BringToFront()
wait()
assert(window.isTop, "another window lies over the story")
window:Close()
T.Wnd_NpcInfo.Instance:Hide()
game.frames(2)

-- The keys for answers are the player's to choose. One that is only touched is no answer yet.
heard = {}
window = tell()
T.InputMgr.Instance:GetInputKeyData("Story2")._NewKey1[0] = T.Engine.KeyCode.F7
wait()
game.key("F7")
game.frames(2)
assert(#heard == 0, "a key that is only touched answers the story")
game.key{down = "F7"}
wait()
game.key{up = "F7"}
assert(heard[1] == 2, "the chosen key doesn't answer the story")

-- With so many answers some open under the pointer. It needn't move before it gives one.
heard = {}
game.mouse{x = 640, y = 540}
game.frames(2)
window = T.Wnd_StorySelect.Select("长卷", ("一段很长的故事。"):rep(200), function(choice) heard[1] = choice end,
                                  {"一", "二", "三", "四", "五", "六"})
game.frames(1)
player.click(640, 540)
game.frames(2)
assert(#heard == 0, "an answer is given that nobody has seen")
wait()
player.click(640, 540)
game.frames(2)
assert(#heard == 1, "nobody can answer before the pointer moves")

local cook = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
game.attend()
T.MapStoryMgr.Instance:TriggerStorySelection("Story_First_Ladle", cook)
local first = T.Wnd_StorySelect.Newest.UIInfo.m_selection:getChildAt(0)
assert(first.title:find(cook:GetName(), 1, true), "an answer doesn't name its person: " .. first.title)

game.frames(40)
player.press(T.Wnd_StorySelect.Newest.UIInfo.m_playerinfo)
game.frames(2)
assert(not player.reaches(T.Wnd_GameMain.Instance.UIInfo.m_searchbnt), "the game can be played behind an open story")
game.key("Escape")
assert(T.Wnd_StorySelect.Newest and not T.Wnd_NpcInfo.Instance.isShowing, "nothing leads back to the story")
T.Wnd_StorySelect.Newest:ShowOrUpdate()

game.key("Escape")
assert(T.Wnd_StorySelect.Newest, "a key that was meant for another window takes a decision away")
wait()
game.key("Escape")
assert(not T.Wnd_StorySelect.Newest, "nobody can leave a story without an answer")
window = tell()
game.frames(15)  -- a second
game.key("Escape")
assert(window.isShowing, "a story that has hardly been seen is gone for good")
window:Close()

-- An outcome that may be put back isn't kept because the story that led to the question is closed first. It is kept if
-- the question gets no answer, and what happens later doesn't wait for one.
game.frames(2)
local kept
local function keep() kept = true end
local function draw()
  kept = false
  local drawing = T.Wnd_StorySelect.Select("签筒", "抽一支？", function()
    T.MapStoryMgr.BeginRecordReroll()
    T.MapStoryMgr.TryRecordWait(keep)
    T.Wnd_StorySelect.Select("签筒", "留下，还是放回去？", function()
      T.MapStoryMgr.EndRecordReroll(false)
      return ""
    end, {"放回去", "再想想"})
    return "上签。"
  end, {"抽"})
  wait()
  press(drawing, 0)
  local question = T.Wnd_StorySelect.Newest
  wait()
  press(drawing, 0)
  assert(T.Wnd_StorySelect.Newest == question and not kept, "the question is gone")
  wait()
  return question
end
press(draw(), 0)
assert(not kept, "what was put back lasts")
draw()
wait()
game.key("Escape")
assert(not T.Wnd_StorySelect.Newest and kept, "a question without an answer takes the outcome away")
kept = false
T.MapStoryMgr.TryRecordWait(keep)
assert(kept, "a question without an answer holds up all that follows")

-- So does an outcome that is told by a story or a talk, while its script still asks.
local oldMan = T.MapStoryMgr.Instance:GetStoryDef("Story_OldMan")
oldMan.Selections[0].OKResult = [[
  local stories = CS.Tolvaran.MapStoryMgr
  stories.BeginRecordReroll()
  Kept = false
  stories.TryRecordWait(function() Kept = true end)
  world:ShowStoryBox("留下，还是放回去？", "签筒", {"放回去"}, function() stories.EndRecordReroll(false) return "" end)]]
for mode = 0, 1 do
  oldMan.TalkMode = mode
  T.MapStoryMgr.Instance:TriggerStorySelection("Story_OldMan", cook)
  wait()
  press(mode == 0 and T.Wnd_StorySelect.Newest or steps.shown("Wnd_NpcTalk"), 0)
  wait()
  if mode == 1 then
    press(steps.shown("Wnd_NpcTalk"), 0)  -- goodbye
    wait()
  end
  assert(game.lua("return Kept") == false, "the outcome lasts before anybody has decided")
  press(T.Wnd_StorySelect.Newest, 0)
  wait()
  assert(game.lua("return Kept") == false, "what was put back lasts")
end

-- A rule of the sect answers on the land that it names; the news of somebody who is hidden asks nothing.
local rules, stories = T.MsgShowMgr.Instance, T.MapStoryMgr.Instance
rules:SetStorySelect("School_1", "Polite")
rules:SetNpcHide(cook.ID, true)
stories:TriggerStorySelection("Story_TeaHost", cook, "Place_Seat1")
stories:TriggerStorySelection("Story_TitleGold", cook)
assert(not T.Wnd_StorySelect.Newest, "a story asks in spite of a rule")
stories:TriggerStorySelection("Story_TeaHost", cook, "Place_Seat2")
assert(T.Wnd_StorySelect.Newest, "the rule for one sect's land holds on another's")
rules:SetStorySelect("School_1", "")
T.Wnd_StorySelect.Newest:Close()

-- By a slip, the only answer leads back to the same question. Once that has gone on for a while, it can be left.
for _, key in ipairs{false, "Escape"} do
  game.lua [[
    times = 0
    function ask() world:ShowStoryBox("Attempt " .. times, "Rice", {"None"}, function() times = times + 1 ask() end) end
    ask()
  ]]
  for _ = 1, 9 do
    wait()
    assert(T.Wnd_StorySelect.Newest.UIInfo.m_selection.numItems == 1, "an honest story can be left")
    press(T.Wnd_StorySelect.Newest, 0)
  end
  wait()
  if key then game.key(key) else press(T.Wnd_StorySelect.Newest, 1) end
  wait()
  assert(not T.Wnd_StorySelect.Newest and game.lua("return times") == 9, "nobody gets out of the story")
end
assert(game.errors():find('"Rice" has led back to itself', 1, true), "its author hears nothing")

-- In a shop, the same talk comes back as often as somebody buys. It has its own way out.
game.lua [[
  T = CS.Tolvaran
  function shop(ends)
    T.Wnd_StorySelect.Select("Shop", "What may it be?", function(i) if i == 0 or not ends then shop(ends) end return "" end,
                             {"One more", "Enough"}, nil, nil, true)
  end
]]
for _, ends in ipairs{true, false} do
  game.lua(("shop(%s)"):format(ends))
  for round = 1, 11 do
    wait()
    local talk = steps.shown("Wnd_NpcTalk")
    assert(talk.UIInfo.m_selection.numItems == 2, "an honest talk can be left")
    press(talk, ends and 0 or round // 11)
  end
  wait()
  local talk = steps.shown("Wnd_NpcTalk")
  assert(talk.UIInfo.m_selection.numItems == (ends and 2 or 3), "nobody gets out of the talk")
  press(talk, ends and 1 or 2)
  wait()
  assert(not steps.shown("Wnd_NpcTalk"), "the talk goes on")
end

-- An order that was being given when the story comes is left, so that nothing is picked behind it.
local logic = T.UILogicMgr.Instance
logic:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {cook, T.g_emIndividualCommandType.AbsorbLing})
window = tell()
assert(logic.Mode == logic.DefaultMode, "the map still takes an order behind the story")
wait()
press(window, 0)
