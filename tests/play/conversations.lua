-- Talks without their window: every topic has its lines, and every secret can be solved both ways.
local T = CS.Tolvaran
local Fact, Topic = T.g_emJHNpcDataType, T.SelectTargetData
local SECRET, PERSON, CLUE = 0, 1, 2
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local people, sects, map = T.JianghuMgr.Instance, T.SchoolGlobleMgr.Instance, T.World.Instance.map
local host = map.Things:GetPlayerActiveNpcs()[0]
host.Practice:Up2Disciple("Gong_1_Shui", 0)
host.PropertyMgr.SkillData:AddSkillLevelAddion(T.g_emNpcSkillType.SocialContact, 20)
T.SchoolMgr.Instance:CreateSchool()

local heard
local function meet(name)
  local guest = map:AddWalker(sects:FindJHNpcByTemplateName(name), nil, 10, 0)
  local talk = T.Conversation(guest, host)
  talk.spoken = function(text)
    assert(not text:find("%[%u+%]"), text)
    heard = text
  end
  talk.noted = function(line) heard = heard .. "\n" .. line end
  return talk, people:meet(guest.JiangHuSeed)
end
local function about(talk, how, kind, fact, id)
  talk[how](talk, Topic(kind, fact, id), "word")
  talk:finishExchange()
end

-- Favour --

local talk, record = meet("YeXiaozhou")
local seed = talk.targetseed
for _, case in ipairs{{from = 55, add = 20, to = 60}, {from = 5, add = -10, to = 0}, {from = 30, add = 10, to = 31, wary = true},
                      {from = 30, add = -10, to = 10, wary = true}} do
  record.favour, record.Vigilance = case.from, case.wary and T.World.Instance.DayCount or -1
  people:AddKnowNpcData(seed, Fact.None, case.add)
  assert(record.favour == case.to, record.favour)
end
record.Vigilance = -1

-- A fifth liked item pleases, and is not taken for a hated one --

local function give(name)
  local item = T.ItemRandomMachine.RandomItem(name)
  host:EquipItem(item, T.g_emEquipType._ToolBegin)
  talk:give(item)
  talk:finishExchange()
end
talk.targetdef.LikeItems = {"Item_Cake", "Item_Pear", "Item_Peach", "Item_Tea", "Item_Wine"}
give("Item_Wine")
assert(record.favour >= 30 and not record:IsKnowInfo(Fact.HateItem))
give("Item_Radish")
local known, hated = record:IsKnowInfo(Fact.HateItem)
assert(record.favour <= 20 and known and hated == "Item_Radish", hated)
people:AddKnowNpcData(seed, Fact.Track, 0, "Place_Nowhere")
assert(people:IsKnowNpc(seed, Fact.Track), "what a script tells of somebody's whereabouts is forgotten")

-- Who is at home can be invited, once --

sects:AddJianghuNpcBack(seed)
local rules, events = T.RuntimeVar.Var, T.GameEventMgr.Instance.Data.Events
rules.NoInviteNpc = 1
talk:Invite()
assert(events.Count == 0 and not sects:IsJianghuNpcLeave(seed), "the rules forbid it")
rules.NoInviteNpc = 0
for _ = 1, 2 do talk:Invite() end
assert(events.Count == 1 and sects:IsJianghuNpcLeave(seed))
events:Clear()

-- Tracking fails where there is no place to go to --

local places = T.PlacesMgr.Instance.Places
T.PlacesMgr.Instance.Places = {}
local found = 0
for index = 100, 139 do
  local stranger = T.JianghuMgr.JHNpcData2LocaltionSeed(3, 1, index)
  local tracked = people:learn(stranger, Fact.Track)
  assert(tracked == people:IsKnowNpc(stranger, Fact.Track))
  found = found + (tracked and 1 or 0)
end
assert(found < 10)
T.PlacesMgr.Instance.Places = places

-- Asked for one obsession, he may tell another: that one is shown --

local asked
for index = 200, 2000 do
  asked = T.JianghuMgr.JHNpcData2LocaltionSeed(1, 1, index)
  if people:CheckNpcKnowOther(seed, asked, Fact.Hobby) and not people:CheckNpcKnowOther(seed, asked, Fact.Hobby + 1) then break end
end
record:UnlockHeart()
record.favour = 100
about(talk, "TalkAbout", PERSON, Fact.Hobby + 1, asked)
local def = people:GetJHNpcDataBySeed(asked)
assert(people:IsKnowNpc(asked, Fact.Hobby) and heard:find(people:GetHobby(def.Hobby[0]):GetHobbyTxt(def), 1, true))

-- Every topic, with the living and the dead, the reserved and the trusting --

people:UnlockSecrect(1, false)
people:UnlockSecrect(2, false)
local other = sects:FindJHNpcByTemplateName("PeiZhao")
for _, name in ipairs{"OuyangLian", "GuChangfeng", "DuZhong"} do
  talk, record = meet(name)
  for round = 1, 4 do
    for _, how in ipairs{"TalkAbout", "LingHunTalkAbout", "QuanhuaTalkAbout"} do
      local function ask(kind, fact, id)
        record.favour, record.hlock, record.Vigilance = round > 1 and 100 or 0, round > 2 and 1 or 0, -1
        talk.target.CorpseTime = 100
        about(talk, how, kind, fact, id)
      end
      for fact = Fact.None, Fact.Track do
        for _, person in ipairs{talk.targetseed, other} do
          if people:GetJHNpcDataBySeed(person):DataExits(fact) then ask(PERSON, fact, person) end
        end
      end
      for _, id in ipairs{1, 2, 3} do ask(SECRET, Fact.None, id) end
      for _, id in ipairs{103, 105, 204} do ask(CLUE, Fact.None, id) end
    end
    if round == 1 then people:KnowNpcAllData(talk.targetseed, false) end
  end
  talk.target.CorpseTime = 0
end
assert(people:IsClueUnLocked(102) and people:IsClueUnLocked(107), "he keeps his clues")

-- Each clue has somebody who holds it, and each outcome is reached by its own clues alone --

local held = {}
for name in pairs(T.JianghuMgr.sJHNpcs) do
  local person = people:GetJianghuNpcDef(name)
  for _, clue in pairs(person.Secret or {}) do held[clue] = true end
  for _, item in pairs(person.LikeItems) do assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, item, false), item) end
end
for id in pairs(T.JianghuMgr.sClues) do assert(held[id], id) end
for id, secret in pairs(T.JianghuMgr.sSecrets) do
  for _, branch in pairs(secret.Branchs or {}) do
    local needs = branch.Condition
    people:UnlockSecrect(id, false)
    assert(people:CheckSecretTruth(id, needs.IntList1, needs.IntList3, needs.IntList2) == branch, id)
    assert(not people:CheckSecretTruth(id, needs.IntList1, needs.IntList3, {}), id)
    people:SecretChange2Branch(id, branch)
  end
end
assert(people:IsSecretUnLocked(7) and people:IsSecretUnLocked(105) and people:IsSecretUnLocked(108))

-- The stories of the rumours, with each of their choices --

local stories = T.MapStoryMgr.Instance
for id = 101, 116 do
  local name = stories:GetSecretDef(id).Story
  for choice = 0, stories:GetStoryDef(name).Selections.Count - 1 do
    if id < 111 or id >= 115 then stories:AddSecret(id, false, nil, 0, 0, nil, nil, nil, nil, nil, true)
    else T.LuaMgr.Instance:DoString(('GameMain:GetMod("JianghuMgr"):SendParty(%d, 2)'):format(id)) end
    local secret = stories.lisSecrets[stories.lisSecrets.Count - 1]
    local story = T.StoryLuaHelper()
    story.Secret = secret
    T.LuaMgr.Instance:SetGlobal("story", story)
    assert(secret.ID == id and stories:DidStorySelect(name, host, choice, "", "", false, false, secret, secret.Place), name)
  end
end
game.noErrors()
people:UnLockClue(99999, false)
assert(not people:IsClueUnLocked(99999) and game.errors():find("99999"))
