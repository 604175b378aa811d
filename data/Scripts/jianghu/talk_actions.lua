-- What else can be done in a talk. An action has GetName, GetDesc, CheckEnable and Action, each called with the one
-- of ours who speaks and the one who is spoken to; it finds the window in self.TalkWindow.
local T = CS.Tolvaran
local Jianghu = GameMain:GetMod("JianghuMgr")
local Fact, Character = T.g_emJHNpcDataType, T.g_emJHNpc_Feature
local offered = {}

local function tr(text, ...) return T.TFMgr.Get(text, {...}) end

local function people() return T.JianghuMgr.Instance end
local function recordOf(target) return people():meet(target.JiangHuSeed) end
local function please(target, favour) people():AddKnowNpcData(target.JiangHuSeed, Fact.None, favour) end

local function doneToday(target, deed) return recordOf(target):CheckKnowKey(deed .. T.World.Instance.DayCount) end
local function noteToday(target, deed) recordOf(target):AddKnowKey(deed .. T.World.Instance.DayCount, deed) end

local function action(name, title, description)
  local class = Jianghu:Class(name)
  function class:GetName() return tr(title) end
  function class:GetDesc() return tr(description) end
  function class:CheckEnable() return true end
  offered[#offered + 1] = name
  return class
end

-- Buttons in place of the actions, each {title, tip, what it does}, and one that leads back.
local function choose(window, choices)
  choices[#choices + 1] = {tr("算了")}
  window:SetTempBntLua(choices, function(_, _, key)
    window:ExitTempAction()
    if choices[key][3] then choices[key][3]() end
  end)
end

function Jianghu.CheckTalkAction(player, target)
  local names = {}
  for _, name in ipairs(offered) do
    local class = Jianghu.classes[name]
    if not class.IsOffered or class:IsOffered(player, target) then names[#names + 1] = name end
  end
  return names
end

-- Gifts and invitations --

local Gift = action("Gift", "送礼", "送出一件随身之物。投其所好最能增进好感。")
function Gift:Action() self.TalkWindow:Gift() end

local Invite = action("Invite", "邀请做客", "请对方改日来门派小住。\n需要好感达到40。出门在外的人不会答应，须登门相邀。")
function Invite:CheckEnable(_, target) return recordOf(target).favour >= 40 end
function Invite:Action() self.TalkWindow:Invite() end

-- A debate: each character likes one way of arguing and resents another --

local Debate = action("Debate", "论道", "切磋见解，每日一次。说法合了对方的性格，好感便会增加。")
local STANCES = {
  {"据理力争", "坚韧与冷漠的人敬重对手。", likes = {Character.Tenacity, Character.Apathy}, resents = Character.Weak},
  {"虚心求教", "软弱与平淡的人喜欢被请教。", likes = {Character.Weak, Character.NoFeature}, resents = Character.Apathy},
  {"大谈奇遇", "天真与贪婪的人爱听故事。", likes = {Character.Naive, Character.Greedy}, resents = Character.Tenacity},
}

function Debate:CheckEnable(_, target) return not doneToday(target, "Debate_") end

function Debate:argue(stance, target)
  local character = people():GetJHNpcDataBySeed(target.JiangHuSeed).Feature
  local text, favour = "{0}客气地点着头，看了两回天色。", 2
  if character == stance.likes[1] or character == stance.likes[2] then
    text, favour = "{0}越说越起劲，茶凉了也没察觉。", 12
  elseif character == stance.resents then
    text, favour = "{0}不再接话了。", -5
  end
  noteToday(target, "Debate_")
  self.TalkWindow:SetTxt(tr(text, target.Name), function()
    please(target, favour)
    if favour > 2 then people():UnLockNpcDataKnow(target.JiangHuSeed, Fact.Feature) end
  end)
  self.TalkWindow:ExitTempAction()
end

function Debate:Action(_, target)
  local choices = {}
  for i, stance in ipairs(STANCES) do
    choices[i] = {tr(stance[1]), tr(stance[2]), function() self:argue(stance, target) end}
  end
  choose(self.TalkWindow, choices)
end

-- A long evening: who has opened their heart says more than they meant to --

local Confide = action("Confide", "促膝长谈", "听对方说说心里话，每日一次。\n需要好感达到60。心防打开之后，才会说到隐秘。")

function Confide:CheckEnable(_, target) return recordOf(target).favour >= 60 and not doneToday(target, "Confide_") end

function Confide:Action(_, target)
  local seed, window = target.JiangHuSeed, self.TalkWindow
  local person = people():GetJHNpcDataBySeed(seed)
  noteToday(target, "Confide_")
  if recordOf(target).HeartIsLock then
    people():UnLockNpcDataKnow(seed, Fact.Hobby)
    local hobby = people():GetHobby(person.Hobby[0])
    return window:SetTxt(tr("{0}说起一桩旧事，说到一半又住了口。", target.Name) .. "\n" .. hobby:GetHobbyTxt(person))
  end
  for i = 0, person.Secret and person.Secret.Count - 1 or -1 do
    local clue = people():GetClueData(person.Secret[i])
    if clue and not people():IsClueUnLocked(clue.Id) then
      return window:SetTxt(tr("{0}沉默良久，终于开了口。", target.Name) .. "\n" .. clue:GetTxt(), function()
        people():UnLockNpcDataKnow(seed, Fact.Secret + i)
        people():UnLockClue(clue.Id, false)
      end)
    end
  end
  window:SetTxt(tr("{0}已没有什么瞒着你的了，你们只是坐着看云。", target.Name), function() please(target, 5) end)
end

-- A letter: a guest carries our invitation to somebody whom we know by name --

local Letter = action("Letter", "托人捎信", "请对方给一位知名人物捎信，邀其上山，每日一次。\n需要好感达到20，且有在家的知名人物可请。")

local function addressees()
  local found = {}
  local sects = T.SchoolGlobleMgr
  for i = 0, sects.PureSchoolIds.Count - 1 do
    local named = sects.Instance:GetSchoolStoryNpcs(sects.PureSchoolIds[i])
    for j = 0, named.Count - 1 do
      if people():IsKnowNpc(named[j]) then found[#found + 1] = named[j] end
    end
  end
  return found
end

function Letter:CheckEnable(_, target)
  return recordOf(target).favour >= 20 and not doneToday(target, "Letter_") and #addressees() > 0
end

function Letter:Action(_, target)
  local window, choices = self.TalkWindow, {}
  for i, seed in ipairs(addressees()) do
    local name = people():GetJHNpcName(seed)
    choices[i] = {name, people():GetJHNpcName(seed, true), function()
      noteToday(target, "Letter_")
      Jianghu:SendFor(seed)
      window:SetTxt(tr("{0}把信折成纸鹤放了出去。{1}一两日内便到。", target.Name, name))
      window:ExitTempAction()
    end}
  end
  choose(window, choices)
end

-- A mark: somebody met abroad turns up in a rumour some days later --

local Mark = action("Mark", "暗留印记", "悄悄在对方身上留下一缕神识。三到七日后，便知其去了何处。\n需要好感达到20，每人每日一次。")
function Mark:IsOffered() return world:GetFightMapPlace() ~= nil end
function Mark:CheckEnable(_, target) return recordOf(target).favour >= 20 and not doneToday(target, "Mark_") end

function Mark:Action(player, target)
  noteToday(target, "Mark_")
  world:TrackNpc(target)
  self.TalkWindow:SetTxt(tr("{0}替{1}拂去肩上的落叶，印记就这样留下了。", player.Name, target.Name))
end

-- Conversion --

local Convert = action("Convert", "劝化", "劝对方舍弃尘世，进入神国。")
function Convert:IsOffered(player) return player.GongKind == T.g_emGongKind.God end

function Convert:Action(player, target)
  local god = player.Practice.GodPracticeData
  if god.lisCoreBelievers.Count < god.MaxCoreBelieverCount then return world:GodQuanhua(target, player) end
  self.TalkWindow:SetTxt(tr("{0}的神国已容不下更多核心信徒。", player.Name))
end
