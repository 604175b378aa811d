-- What the stories and secrets of the outer world do with its people.
local T = CS.Tolvaran
local Jianghu = GameMain:GetMod("JianghuMgr")
local INVITED_GUEST = 102
local FIRST_STAGE, LAST_STAGE = 1, 3
local BEHIND_THE_NAMED = 8

function Jianghu:CanCome(seed)
  local sects = T.SchoolGlobleMgr.Instance
  return seed > 0 and not sects:IsJianghuNpcDie(seed) and not sects:IsJianghuNpcLeave(seed)
end

function Jianghu:SendFor(seed)
  if not self:CanCome(seed) then return false end
  T.SchoolGlobleMgr.Instance:AddJianghuNpcLeave(seed)
  T.GameEventMgr.Instance:addEventInDays(INVITED_GUEST, world:RandomFloat(0.5, 1.5), nil, seed)
  return true
end

-- We hear who was involved, and the witness comes to see us.
function Jianghu:OpenCase(clue, witness, ...)
  world:UnLockJianghuClue(clue)
  for _, name in ipairs({witness, ...}) do world:UnLockJianghuNpc(name) end
  self:SendFor(T.SchoolGlobleMgr.Instance:FindJHNpcByTemplateName(witness))
end

function Jianghu:TellHow(me)
  me:AddMsg(T.TFMgr.Get("“江湖”里记下了此案。知情人几日内上山来：选中他，按“交流”，先多闲聊；他的执念要向认识他的人打听，再同他谈。等他信得过了，再谈论线索。凑齐动机、参与者和证据，便可推导真相。"))
end

-- Pairs of a sect and what it thinks of our verdict.
function Jianghu:CloseCase(opinions)
  for _, opinion in ipairs(opinions) do T.SchoolMgr.Instance:AddSchoolRelation(opinion[1], opinion[2]) end
end

-- A rumour about some members of any one sect. Whoever asked for it hears it at once.
function Jianghu:SendParty(secret, count, listener)
  local sects = T.SchoolGlobleMgr
  local sect = sects.PureSchoolIds[world:RandomInt(0, sects.PureSchoolIds.Count)]
  local party = sects.Instance:GetRandomSchoolNpcIndex(sect, count, FIRST_STAGE, LAST_STAGE, nil, BEHIND_THE_NAMED, true)
  local leader = party.Count > 0 and T.JianghuMgr.Instance:GetJHNpcName(party[0]) or nil
  local isTold = T.MapStoryMgr.Instance:AddSecret(secret, false, nil, sect, 0, leader, nil, party, nil, leader)
  local rumours = T.MapStoryMgr.Instance.lisSecrets
  if isTold and listener then listener:AddMsg(rumours[rumours.Count - 1]:told()) end
end

-- Changes our relation with the sect that a rumour is about.
function Jianghu:Sway(me, story, goodwill)
  if story.Secret then me:AddSchoolRelation(story.Secret.Param1, goodwill) end
end

-- The party of a rumour goes home pleased with us, and its leader comes to call.
function Jianghu:Befriend(story, goodwill)
  local secret = story.Secret
  if not secret then return end
  T.MapStoryMgr.TryRecordWait(function()
    T.SchoolMgr.Instance:AddSchoolRelation(secret.Param1, goodwill)
    T.MapStoryMgr.Instance:RemoveSecret(secret)
    if secret.StayNpcs and secret.StayNpcs.Count > 0 then
      T.JianghuMgr.Instance:AddKnowNpcData(secret.StayNpcs[0], T.g_emJHNpcDataType.None, goodwill / 2)
      self:SendFor(secret.StayNpcs[0])
    end
  end)
end

-- The dragon stays long enough for whoever invited it to get home, and grants a wish for each coin.
function Jianghu:CallDragon()
  local STAY_SECONDS = 6000
  T.MapStoryMgr.TryRecordWait(function()
    local map = T.World.Instance.map
    local dragon = T.ThingMgr.Instance:AddNpc("SP_Zhulong", map:GetRandomWalkAbleKeyinLifeArea(), map, T.g_emFightCamp.Friend)
    dragon:AddSpecialFlag(T.g_emNpcSpecailFlag.FLAG_COMPULSORYCOMMUNICATION)
    local stay = T.ThingStep.AutoDestroyStep()
    stay.T = STAY_SECONDS
    dragon:AddStep(stay)
  end)
end

local TRIBUTES = {  -- by sect
  [1] = {"Item_Dan_Swift", 4},
  [2] = {"Item_Dan_Heal", 6},
  [3] = {"Item_StarEssence", 2},
  [4] = {"Item_Dan_Warm", 6},
  [5] = {"Item_Wine", 30},
  [6] = {"Item_Dan_Deep", 4},
  [7] = {"Item_YaoLeather1", 10},
  [8] = {"Item_Dan_JingYuan", 4},
  [9] = {"Item_SoulCrystalYou", 2},
  [10] = {"Item_LingCrystal", 3},
  [11] = {"Item_SoulCrystalNing", 3},
  [12] = {"Item_LingWood", 15},
}

function Jianghu:TakeTribute(collector, sect)
  collector:DropAwardItem("Item_LingStone", 200)
  if TRIBUTES[sect] then collector:DropAwardItem(table.unpack(TRIBUTES[sect])) end
end
