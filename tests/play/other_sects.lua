-- The other sects have members and a life of their own.
local T = CS.Tolvaran
local Fact, State = T.g_emJHNpcDataType, T.g_emSchoolState
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local function sects() return T.SchoolGlobleMgr.Instance end
local function people() return T.JianghuMgr.Instance end
local function events() return T.GameEventMgr.Instance end
local function stories() return T.MapStoryMgr.Instance end
local function seedOf(sect, stage, index) return T.JianghuMgr.JHNpcData2LocaltionSeed(sect, stage, index) end
local function relation(sect) return T.SchoolMgr.Instance:GetSchoolRelation(sect) end
local host = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
host.Practice:Up2Disciple("Gong_1_Shui", 0)
T.SchoolMgr.Instance:CreateSchool()

-- A number is always the same person, whatever sect and stage --

for _, seed in ipairs{seedOf(0, 0, 1003), seedOf(1, 1, 1), seedOf(11, 0, 9), seedOf(7, 3, 12), seedOf(3, 4, 1), seedOf(9, 5, 4)} do
  local first, second = people():GetNpc(seed), people():GetNpc(seed)
  assert(first.Name == people():GetJHNpcName(seed) and first.Name == second.Name and first.Age == second.Age, seed)
  assert(first.JiangHuSeed == seed and first.Practice.GongStateLevel == math.min(seed // 10000 % 10, 4), seed)
  for _, npc in ipairs{first, second} do T.ThingMgr.Instance:RemoveThing(npc) end
end

-- The named are placed once, even if their sect is listed twice --

T.SchoolGlobleMgr.SettingSchoolIds:Add(1)
sects().JianghuNpcs:Clear()
sects().JianghuNpcIndex:Clear()
sects():MakeJianghuNpcs()
T.SchoolGlobleMgr.SettingSchoolIds:RemoveAt(T.SchoolGlobleMgr.SettingSchoolIds.Count - 1)
assert(sects().JianghuNpcs.Count == T.JianghuMgr.sJHNpcs.Count)
local named = sects():FindJHNpcByTemplateName("PeiZhao")
sects():SaveJianghuNpcDie(named)
assert(sects():FindJHNpcByTemplateName("PeiZhao") == 0 and people():GetJHNpcDataBySeed(named).Secret.Count > 0)
assert(people():introduce("PeiZhao") == 0 and not people():IsKnowNpc(0), "the dead are introduced as nobody")
sects():RemoveJianghuNpcDie(named)
assert(sects():FindJHNpcByTemplateName("PeiZhao") == named)

-- Power --

local power = sects():GetSchoolPower(1)
for _, case in ipairs{{20000, 100, 20050}, {20000, -100, 19800}, {0, 1, 100}} do
  power.Power = case[1]
  power:AddPower(case[2])
  assert(math.abs(power.Power - case[3]) < 0.1, power.Power)
end
power.Power = 10000
assert(not sects():GetSchoolPower(77))

-- An elder goes abroad; only the living come back, and once --

for _, dies in ipairs{false, true} do
  local elder, count = power.Elders[0], power.Elders.Count
  people():AddKnowNpcData(elder)
  assert(stories():AddSecret(1015, false, nil, 1, elder))
  assert(sects():IsJianghuNpcLeave(elder) and people():GetKnowNpcData(elder).place and not power.Elders:Contains(elder))
  if dies then sects():SaveJianghuNpcDie(elder) end
  stories():RemoveSecret(stories().lisSecrets[stories().lisSecrets.Count - 1])
  power:ElderBack(elder)
  assert(power.Elders.Count == (dies and count - 1 or count) and not people():GetKnowNpcData(elder).place)
end
T.ThingMgr.Instance:RemoveThing(assert(power:CreateElderNpc(0)))

-- A member who comes over is paid for with favours, or avenged --

local account = T.TradeMgr.Instance.SchoolTrade:Get(2)
local convert = people():GetNpc(seedOf(2, 3, 20))
account.FriendPoint = 5
local before = relation(2)
sects():RobSchoolNpc(convert)
assert(account.FriendPoint == 2 and relation(2) == before)
sects():RobSchoolNpc(convert)
assert(account.FriendPoint == 2 and relation(2) == before - 150 and events().Data.Events[0][0] == 10079)
events().Data.Events:Clear()
T.ThingMgr.Instance:RemoveThing(convert)

-- A sect that hates us takes revenge, the harder the more it does --

sects():GetSchoolPower(2)
for _, case in ipairs{{-199}, {-200, 10019}, {-500, 10020}, {-1000, 10021}} do
  T.SchoolMgr.Instance:AddSchoolRelation(2, case[1] - relation(2))
  local planned = events().Data.Events
  assert((planned.Count > 0 and planned[0][0] or nil) == case[2], case[1])
  planned:Clear()
end

-- A leader who dies has a successor --

local leader = account:FindLeader().lseed
assert(people():IsKnowNpc(leader) and account.Leader.like.Count > 0)
sects():SaveJianghuNpcDie(leader)
assert(account:FindLeader().lseed ~= leader)

-- A guest stays a guest, also if he is attacked, and tells at home how it was --

local guest = T.World.Instance.map:AddWalker(seedOf(6, 1, 10), nil, 10, 102)
local guestSeed = guest.JiangHuSeed
guest.JobEngine:InterruptJob("arrived")
assert(guest.IsVistor and sects():IsJianghuNpcLeave(guestSeed))
guest:FightWith(T.World.Instance.map.Things:GetPlayerActiveNpcs()[0])
assert(guest.IsEnemyThing and guest.IsVistor, "a blow ends his visit")
before = relation(6)
guest:RemoveModifier("SysVistorModifier")
for _ = 1, 30000 do
  if not guest.SelfDestroyFlag then game.run(0.01) end
end
local told = relation(6)
assert(guest.IsValid and told ~= before, "he hasn't told")
guest:JobStep(1)  -- his turn to look for work can come before the step that takes him away
assert(not guest.JobEngine.CurJob, "he leaves once more, and tells it twice")
game.run(1)
assert(not guest.IsValid and not sects():IsJianghuNpcLeave(guestSeed) and relation(6) == told, "he hasn't gone home")

-- Every event of sects can happen --

for id, event in pairs(events():ForeachEvents()) do
  if event.ClassName == "EventPower" or event.ClassName == "EventSocial" then
    local data = T.EventSaveData()
    data.param1, data.param2, data.param3, data.txt = 3, 4, id % 2, "Somebody"
    assert(events():GetEventClass(event.ClassName):Enter(event, data), id)
    local rumour = sects().SchoolMsgs[sects().SchoolMsgs.Count - 1].Txt
    assert(rumour:find(sects():GetSchoolName(3), 1, true) and not rumour:find("[%[{]"), rumour)
  end
end
assert(sects().SchoolMsgs.Count == 30)

-- A season: rumours come, the weak close their gates, the submitted pay --

sects().SchoolMsgs:Clear()
sects():GetSchoolPower(12).Power = 3000
local vassal = sects():GetSchoolPower(5)
T.World.Instance.DayCount = 1
vassal:Submission()
for day = 100, 128 do
  T.World.Instance.DayCount = day
  events():CheckSchoolEvent(true)
  game.run(2)
end
assert(sects().SchoolMsgs.Count >= 15, "a quiet season")
assert(sects():GetSchoolPower(12).State == State.Close and stories():HasSecret(1005))

for id = 1, 12 do assert(T.PlacesMgr.Instance:GetSchoolPlace(id) == "Place_Seat" .. id, id .. " isn't at home") end

-- Loading keeps all of it --

local between, rumours = power:GetRelation(4), sects().SchoolMsgs.Count
game.load(game.save("sects"))
T.TreasureBookMgr.Instance:GetTaskDataById(66).fParam = 600  -- whatever the task book asks for (below)
power = sects():GetSchoolPower(1)
assert(power:GetRelation(4) == between and sects().SchoolMsgs.Count == rumours)
assert(sects():IsJianghuNpcDie(leader) and sects():FindJHNpcByTemplateName("PeiZhao") == named)
power.Relation:Remove(7)
sects():AfterLoad(T.SaveLoad.SL_GAME())
assert(power.Relation:ContainsKey(7) and power:GetRelation(4) == between, "a missing relation is not drawn")
-- The task book hears of a friend at once --

T.SchoolMgr.Instance:AddSchoolRelation(11, 900)
game.run(1)
assert(T.TreasureBookMgr.Instance.DataFactory:GetFloat("TB_Special_SectFriend") == 1, "a friend isn't counted")

-- It shows how far the sect's fame has come, also down again, and knows what an older save had reached --

local book = T.TreasureBookMgr.Instance
local function famous(score)
  T.SchoolMgr.Instance.BaseScore = T.SchoolMgr.Instance.BaseScore + score - T.SchoolMgr.Instance.Score
  game.run(26)  -- it looks every hour
  return book:GetTaskDataById(66).Progress
end
assert(famous(420) == 420 and famous(320) == 320, "the fame isn't counted")
book.DataFactory:SetFloat("TB_Special_SectGreat", 1)
assert(famous(900) == 600 and famous(300) == 600, "what was reached is lost")
assert(book:CheckTaskFinished(book:GetTaskDataById(71)), "a task of an older save has to be done again")

-- Of two things that belong together it counts neither before both are finished, in whatever order --

local colony, cultivators = require "colony", require "cultivators"
colony.resume{home = host.Key, size = 96, taken = {}}
cultivators.disciple(0, "Gong_9_Mu")  -- whom water feeds
local function counts(word)
  T.SchoolMgr.Instance:AddSchoolRelation(11, 1)  -- it looks at once, before anybody has built what is planned
  game.run(0.2)
  return book.DataFactory:GetFloat("TB_Special_" .. word) == 1
end
for _, case in ipairs{
  {"ElementPost", "SpiritCushion", "Item_Wood", "WaterBasin", "Item_RockGray"},
  {"BornJinBed", "Bed", "Item_IronBlock", "Candlestick", "Item_RockBrown"},
} do
  local word, first, stuff, second, stuffOfSecond = table.unpack(case)
  local planned = colony.plan(first, stuff)
  colony.built(second, stuffOfSecond, planned.Key - 1)
  assert(not counts(word), "a plan counts for " .. word)
  planned:BuildFinish()
  assert(counts(word), "both are built, which doesn't count for " .. word)
end
game.noErrors()
