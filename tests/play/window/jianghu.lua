-- Guests are met, befriended and questioned, and a secret is deduced, all by mouse.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local Fact = T.g_emJHNpcDataType
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local function people() return T.JianghuMgr.Instance end
local function sects() return T.SchoolGlobleMgr.Instance end
local function map() return T.World.Instance.map end
local function byId(id) return T.ThingMgr.Instance:FindThingByID(id) end
local host = map().Things:GetPlayerActiveNpcs()[0]
host.Practice:Up2Disciple("Gong_1_Shui", 0)
host.PropertyMgr.SkillData:AddSkillLevelAddion(T.g_emNpcSkillType.SocialContact, 20)
T.SchoolMgr.Instance:CreateSchool()

local function closeNotes()
  for _ = 1, 20 do
    local note = steps.shown("Wnd_StorySelect") or steps.shown("Wnd_Message")
    if not note then return end
    note:Hide()
    game.frames(1)
  end
end

local function receive(name)
  local guest = map():AddWalker(sects():FindJHNpcByTemplateName(name), nil, 10, 102)
  guest:SetPostion(map():GetWalkableAround(host.Key, 3, true))
  guest.JobEngine:InterruptJob("arrived")
  closeNotes()
  return guest
end

local talk, ui
local function approach(guest, button)
  T.UILogicMgr.Instance.BasicMode:SelectThing(guest)
  game.frames(5)
  player.press(player.captioned(button, T.Wnd_GameMain.Instance.UIInfo.m_thinginfo))
  steps.pick("Wnd_SelectNpc", host.Name)
  pcall(game.run, 120)  -- ends early: the window pauses the game
  talk = steps.window("Wnd_JianghuTalk")
  ui = talk.UIInfo
end

local function read()
  game.frames(2)
  if ui.m_Level.selectedIndex == 4 then player.click(game.width / 2, game.height / 2) end
  player.waitUntil("the text to be typed", function() return not talk.talk or ui.m_Level.selectedIndex ~= 4 end)
end
local function press(button) player.press(button) read() end
local function says(text) return talk.Txt:find(text, 1, true) end
local function leave()
  press(ui.m_n96)
  assert(not steps.shown("Wnd_JianghuTalk"), "the farewell doesn't end the talk")
end

local function story() return steps.window("Wnd_JianghuStory").contentPane end
local function rowOf(seed, family) return story().m_npclist:getChild(seed .. "/" .. family) end
local function turnTo(page) player.press(story().m_Head:getChildAt(page)) end
local function openStory()
  player.press(T.Wnd_GameMain.Instance:GetMainMenuBtn("Story"))
  return story()
end

local function act(caption)
  if ui.m_Mode.selectedIndex ~= 3 then player.press(ui.m_n119) end
  press(player.captioned(caption, ui.m_n127))
end

local function give(name)
  local item = T.ItemRandomMachine.RandomItem(name)
  assert(host:EquipItem(item, T.g_emEquipType._ToolBegin))
  act("送礼")
  steps.pick("Wnd_SelectCommon", item:GetName())
  read()
  assert(not item.IsValid, "the gift is still there")
  act("返回")
end

-- A naive guest --

local guest = receive("YeXiaozhou")
local seed, guestId, hostId = guest.JiangHuSeed, guest.ID, host.ID
approach(guest, "交流")
assert(ui.m_n91.greyed, "strangers can be questioned")
steps.look("stranger")
press(ui.m_n89)
local record = people():GetKnowNpcData(seed)
assert(record.favour > 0)
steps.look("first-words")

player.press(ui.m_n91)
local like = rowOf(seed, Fact.LikeItem).m_n20:getChildAt(0)
player.hover(like)
steps.look("topics")
player.hover(rowOf(seed, Fact.Hobby).m_n21:getChildAt(0))
game.frames(2)
assert(story().m_n79.text:find(T.TFMgr.Get("（自己不会说，要问认识的人）"), 1, true), "nobody reads that others must be asked")
steps.look("refused")
press(like)
assert(people():IsKnowNpc(seed, Fact.LikeItem) and not steps.shown("Wnd_JianghuStory"), talk.Txt)
local before = record.favour
give("Item_Cake")
assert(record.favour >= math.min(before + 20, 60), "a liked gift doesn't please")
for _ = 1, 20 do
  if record.HeartIsLock then press(ui.m_n89) end
end
steps.look("open-heart")
act("论道")
steps.look("debate")
act("大谈奇遇")
steps.look("actions")
assert(people():IsKnowNpc(seed, Fact.Feature) and player.captioned("论道", ui.m_n127).greyed)
act("返回")
assert(not record.HeartIsLock and not record:hasPartedWith(0))
leave()

people():AddKnowNpcData(seed, Fact.Track, 0, "")  -- a script tells of no place
local window = openStory()
player.press(window.m_npclist:getChildAt(0))
player.press(window.m_npclist:getChild(tostring(seed)))
assert(window.m_npclist:getChildAt(0).text == sects():GetSchoolName(1), "she isn't listed under her sect")
steps.look("people")
turnTo(3)
steps.look("lore")
turnTo(1)
assert(window.m_npclist.showing, "the tabs don't lead back from the lore")
game.key("Escape")

-- After a load she is the same, and returns a gift --

local name, favour = guest.Name, record.favour
game.load(game.save("guest"))
guest, host, record = byId(guestId), byId(hostId), people():GetKnowNpcData(seed)
assert(guest.Name == name and people():GetJHNpcName(seed) == name and record.favour == favour)
approach(guest, "交流")
assert(talk.Txt == "", "the last talk goes on")
record.favour = math.max(record.favour, 55)
give("Item_Cake")
assert(record.favour >= 70 and record:hasPartedWith(0), talk.Txt)
steps.look("return-gift")
leave()

-- A secret: its witness knows who took part, and they know the rest --

T.LuaMgr.Instance:DoString("world:UnLockJianghuSecret(1)")
assert(people():IsClueUnLocked(103) and people():IsKnowNpc(sects():FindJHNpcByTemplateName("PeiZhao")))
record.favour = 100
approach(guest, "交流")
player.press(ui.m_n91)
turnTo(2)
press(story().m_cluelist:getChild("103"))
assert(people():IsClueUnLocked(104) and says(people():GetClueTitle(104)), talk.Txt)
steps.look("clue")
act("促膝长谈")
assert(people():IsClueUnLocked(105))
act("托人捎信")
steps.look("letter")
local suspect = sects():FindJHNpcByTemplateName("PeiZhao")
press(player.find(function(button) return button.text == people():GetJHNpcName(suspect) end, ui.m_n127))
assert(sects():IsJianghuNpcLeave(suspect), "the letter has no effect")
act("返回")
leave()
for _, clue in ipairs{101, 102, 106, 107} do people():UnLockClue(clue, false) end

window = openStory()
turnTo(0)
local function case() return window.m_n91:getChild("1") end
local function pick(kind, clue)
  player.press(case()[kind])
  player.press(window.m_cluelist:getChild(tostring(clue)))
  steps.look("picking")
  player.press(window.m_n98)
end
local function deduce()
  player.press(case().m_n99)
  steps.confirm()
  game.frames(2)
end
assert(case().m_n99.greyed)
pick("m_n100", 101)
pick("m_n103", 104)
pick("m_n104", 107)
deduce()
steps.look("wrong")
assert(steps.window("Wnd_Message").UIInfo.m_text.text:find(people():GetClueTitle(104), 1, true), "no word of what is missing")
steps.confirm()
pick("m_n104", 106)
game.attend()
local relation = T.SchoolMgr.Instance:GetSchoolRelation(1)
deduce()
steps.look("new-person")
steps.confirm()
steps.look("solved")
assert(case().m_Mode.selectedIndex == 2 and T.SchoolMgr.Instance:GetSchoolRelation(1) > relation)
assert(people():IsKnowNpc(sects():FindJHNpcByTemplateName("GuChangfeng")))
game.key("Escape")

-- A guest is killed, and his soul questioned until it disperses --

local victim = receive("HouQi")
seed, relation = victim.JiangHuSeed, T.SchoolMgr.Instance:GetSchoolRelation(5)
victim:FightWith(host)
victim.FightBody:SetLastHit(host)
victim.BodyData:Kill()
closeNotes()
approach(victim, "灵魂拷问")
for _ = 1, 40 do
  if ui.m_n112.enabled then
    player.press(ui.m_n112)
    turnTo(1)
    press(story().m_npclist:getChild(tostring(seed)))
    victim.CorpseTime = math.min(victim.CorpseTime, 25)
  end
end
steps.look("soul")
assert(not ui.m_n112.enabled, "the soul never disperses")
player.press(ui.m_n114)
pcall(game.run, 5)  -- ends early, with the news of his death
steps.look("news")
closeNotes()
assert(sects():IsJianghuNpcDie(seed) and T.SchoolMgr.Instance:GetSchoolRelation(5) < relation)
window = openStory()
player.press(player.captioned(sects():GetSchoolName(5), window.m_npclist))
assert(window.m_npclist:getChild(tostring(seed)).greyed, "he isn't marked as dead")
steps.look("dead")
game.noErrors()
