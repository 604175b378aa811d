-- What happens on the maps of places. A place names its class; `self.helper` is what the game offers it.
-- The maps themselves are laid out by tools/fight_maps.
local T = CS.Tolvaran
local Maps = GameMain:GetMod("_FightMap")
local say = T.TFMgr.Get
local LeastFlyingPower = 3 -- a weaker monster can only run from disciples on their swords

local function cell(x, y) return T.GridMgr.Inst:P2Key(x, y) end
local function map() return T.World.Instance.map end
local function buildingAt(key) return map().Things:GetThingAtGrid(key, T.g_emThingType.Building) end
local function tell(title, text) world:ShowStoryBox(text, title) end

-- On every map: people who have something to tell can be asked by a disciple who stands near them.

local TalkDistance = 8
local Questions = {button = "打听", tip = "让近旁的弟子上前打听。魅力最高的开口。", talent = "GetCharisma"}
local Debate = {button = "论道", tip = "让近旁的弟子上前论道。悟性最高的开口；悟性高的，会有所得。", talent = "GetIntelligence"}

local function topicOf(npc) return npc.TalkStory == "Talk_Cultivator" and Debate or Questions end

-- Of those who stand near enough, whoever has most of what it takes.
local function speakerTo(npc)
  local speaker, most
  for _, one in pairs(map().Things:GetPlayerActiveNpcs()) do
    local helper = one.LuaHelper
    local talent = helper[topicOf(npc).talent](helper)
    if T.GridMgr.Inst:Distance(one.Key, npc.Key) <= TalkDistance and (not most or talent > most) then
      speaker, most = one, talent
    end
  end
  return speaker
end

local function stopTalk(npc)
  npc:RemoveBtnData(say(topicOf(npc).button))
  npc:RemoveBtnData(say("攀谈")) -- its name in earlier saves
end

function Maps:Talk(npc)
  local ours = speakerTo(npc)
  if not npc.CanDoAction then return world:ShowMsgBox(say("对方这时答不了话。")) end
  if npc.IsEnemyThing then return world:ShowMsgBox(say("对方无意交谈。")) end
  if not ours then return world:ShowMsgBox(say("请先让一名弟子走到近旁。")) end
  npc:Face2Pos(ours.Key)
  -- Whoever leaves without a word can come again.
  local function answered() stopTalk(npc) end
  T.MapStoryMgr.Instance:TriggerStorySelection(npc.TalkStory, ours, T.FightMapMgr.MainMap.FromMap, nil, answered)
end

local Normal = Maps:Class("FightMapNormal")

function Normal:Enter()
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.TalkStory and npc.TalkStory ~= "" then
      local topic = topicOf(npc)
      npc:AddBtnData(say(topic.button), "icon/talk", "GameMain:GetMod('_FightMap'):Talk(bind)", say(topic.tip), "")
    end
  end
end

-- The bamboo sea: a wolf has driven a hermit from his clearing, and his things still lie there.

local Bamboo = Maps:Class("FightMapBamboo")

function Bamboo:Enter()
  Normal.Enter(self)
  self.wolf = self.helper:AddMonster("JYWolf", cell(32, 36), false, true, LeastFlyingPower, 0.3)
  if self.wolf then -- old and starved: two beginners can beat it
    self.wolf.PropertyMgr:ModifierProperty("YaoShou_BaseLing", -0.75 * self.wolf.MaxLing)
    self.wolf:AddLing(self.wolf.MaxLing - self.wolf.LingV)
  end
  self.helper:AddItem(cell(35, 39), "Item_BambooHat", nil, 1, -1, false, true)
  self.helper:AddItem(cell(29, 39), "Item_SilverRock", nil, 12, -1, false, true)
  self.helper:AddPlant(cell(38, 42), "MagicHerb", 200, false)
end

function Bamboo:NpcDie(npc)
  if npc ~= self.wolf then return end
  tell(say("竹海复静"), say("狼精倒下了。隐士留下的东西，如今无人看守。"))
  world:UnLockPlace("Place_OldSchool")
end

-- The cave in the southern mountain: who enters wakes its bears, and they go back to sleep when all have left.

local Cave = Maps:Class("FightMapCave")
local Cleared, Visits = 1, 2

function Cave:Enter()
  Normal.Enter(self)
  self.inside = 0
  self.helper:AddItem(cell(32, 55), "Item_LingCrystal", nil, 3, -1, false, true)
  self.helper:AddItem(cell(28, 53), "Item_LingStone", nil, 15, -1, true, true)
end

function Cave:NpcEnterArea(npc, area)
  if area.Name ~= "熊穴" then return end
  self.inside = self.inside + 1
  if self.helper:GetFlag(Cleared) > 0 then return end
  if not self.bears then
    local power = LeastFlyingPower + math.min(self.helper:GetFlag(Visits), 2) -- they learn from each visit
    self.bears = {self.helper:AddMonster("JYBear", cell(29, 52), true, true, power, -1),
                  self.helper:AddMonster("JYBear", cell(35, 52), true, true, power, -1)}
    world:CameraShake(1, 0.3)
  end
  for _, bear in ipairs(self.bears) do bear:FightWith(npc) end
end

function Cave:NpcLeaveArea(_, area)
  if area.Name ~= "熊穴" then return end
  self.inside = self.inside - 1
  if self.inside > 0 then return end
  for _, bear in ipairs(self.bears or {}) do
    if bear.IsValid and bear.FightBody.IsFighting then bear.FightBody:InterruptFight() end
  end
end

function Cave:NpcDown()
  if not self.bears or self.helper:GetFlag(Cleared) > 0 then return end
  for _, bear in ipairs(self.bears) do
    if bear.IsValid and bear.CanDoAction then return end
  end
  self.helper:SetFlag(Cleared, 1)
  tell(say("熊穴已平"), say("两头熊精再也站不起来了。此后再来，不会有谁拦路。"))
end

Cave.NpcDie = Cave.NpcDown

function Cave:Leave()
  if self.bears then self.helper:SetFlag(Visits, self.helper:GetFlag(Visits) + 1) end
end

-- The ruin in the desert: its crystal holds down something that will come for whoever takes it.

local Ruin = Maps:Class("FightMapRuin")
local SealBroken, DaysUntilItComes = 29033, 6

function Ruin:Enter()
  Normal.Enter(self)
  self.altar = buildingAt(cell(32, 44))
  local place = cell(32, 42)
  local crystal = T.ThingMgr.Instance:AddItemThing(place, "Item_Wonder_QianKunLingJing", nil, 1, true)
  crystal:FoundMe()
  self.crystal = self.helper:AddItem(place, crystal, false)
  if self.crystal then self.helper:SetWonderItem(crystal) else T.ThingMgr.Instance:RemoveThing(crystal) end
end

function Ruin:NpcPickItem(npc, item)
  if item ~= self.crystal then return end
  self.crystal, self.thief, self.collapse = nil, npc, 3
  world:CameraShake(3, 0.5)
  T.GameEventMgr.Instance:AddEvent(SealBroken, T.World.Instance.TolSecond + DaysUntilItComes * 600)
end

function Ruin:Step(dt)
  if not self.collapse then return end
  self.collapse = self.collapse - dt
  if self.collapse > 0 then return end
  self.collapse = nil
  if self.altar and self.altar.IsValid then self.helper:RobWonderBuilding(self.altar) end
  for _, x in ipairs{28, 36} do self.helper:AddMonster("JYSnake", cell(x, 40), true, true, 6, -1):FightWith(self.thief) end
  tell(say("祭坛崩塌"), say("灵晶离位，祭坛应声而碎。地底深处，有什么东西睁开了眼睛。"))
end

-- The seat of a sect: nobody walks openly into its forbidden hall. Once it has submitted, tribute lies at its gate.

local Seat = Maps:Class("FightMapSeat")
local LastTribute, DaysBetweenTributes = 1, 28
local LingOfTheMountain = 5000000

Seat.Enter = Normal.Enter

function Seat:NpcEnterArea(npc, area)
  if area.Name == "禁地" and not npc:IsInConcealment() and not T.FightMapMgr.MainMap.NoEnemy then
    self.helper:BeginSchoolAttack(npc, true)
  end
end

-- The ward leads the mountain's ling to the core of the elders' formation. Without it they can be worn down.
function Seat:WatchWard()
  local maps = T.FightMapMgr.Instance
  local ward = T.ThingMgr.Instance:FindThingByID(maps.ZhenID)
  if self.cutOff or not maps.attackhappen or (ward and ward.IsValid and ward.Hp > 0) then return end
  self.cutOff = true
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.IsEnemyThing and npc:HasSpecialFlag(T.g_emNpcSpecailFlag.Is_ZhenCore) and npc.MaxLing > LingOfTheMountain then
      local share = npc.LingV / npc.MaxLing
      npc.PropertyMgr:ModifierProperty("NpcLingMaxValue", -LingOfTheMountain)
      npc.LingV = npc.MaxLing * share
      return tell(say("剑坛已毁"), say("护山剑坛一倒，山中灵脉便不再供养大阵。长老们只能靠自己的灵气支撑了。"))
    end
  end
end

function Seat:Step()
  if not self.helper:IsSubmission() then return self:WatchWard() end
  local today, last = T.World.Instance.DayCount + 1, self.helper:GetFlag(LastTribute)
  if last > 0 and today < last + DaysBetweenTributes then return end
  self.helper:SetFlag(LastTribute, today)
  self.helper:AddItem(T.FightMapMgr.Instance.CenterKey, "Item_LingStone", nil, 60, -1, true, true)
end

-- Abroad a fight is lost in moments: time slows down for the first blow that ours take, and for each who is badly hurt
-- or falls.

local Lull = 60 -- seconds without a blow, after which another fight begins
local lastBlow, hurt = -Lull, {}

local function slowDown()
  if T.MainManager.Instance.gamespeed > 1 then T.MainManager.Instance:ChangeSpeed(1) end
end

local function noticeBlow(victim)
  if not victim.IsPlayerThing or T.World.Instance.GameMode ~= T.g_emGameMode.Fight then return end
  local now = T.World.Instance.TolSecond
  local isFirst, isHurt = math.abs(now - lastBlow) >= Lull, victim.HealthValue < 0.5
  lastBlow = now
  if isFirst then hurt = {} end
  if not isFirst and (not isHurt or hurt[victim.ID]) then return end
  hurt[victim.ID] = isHurt
  slowDown()
  local news = isHurt and "{0}伤得不轻。打不过，就选中大家，点“撤离”。" or "{0}挨了打。打不过，就选中大家，点“撤离”。"
  T.Stage.Get():ShowTip(say(news, {victim.Name}))
end

local Blows = GameMain:NewMod("BlowsAbroad")
function Blows:OnInit() GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.FightBodyBeHit, noticeBlow) end

-- The spirit beast that was called is taken from the map as soon as its ling is spent.
local called
function Blows:OnStep()
  local visit = T.World.Instance.GameMode == T.g_emGameMode.Fight and T.FightMapMgr.MainMap
  local beast = visit and visit.calllc > 0 and T.ThingMgr.Instance:FindThingByID(visit.calllc)
  local isHere = beast and beast.AtG
  if visit and called and not isHere and not (beast and beast.IsDeath) then
    T.Stage.Get():ShowTip(say("{0}灵气耗尽，回门派歇息去了。它没有受伤。", {called}))
  elseif isHere and not called then
    T.Stage.Get():ShowTip(say("{0}来了。它的灵气一旦耗尽，便会回门派。", {beast.Name}))
  end
  called = isHere and beast.Name or nil
end

-- On every map: whoever falls is named, and how many can still fight. Of the enemies only those whom the player sees:
-- others may still lie in wait in the dark.

local function isSeenEnemy(npc) return npc.IsEnemyThing and (npc.IsSeen or npc.IsWarningAttacker) end

local function report(visit, npc, killer)
  visit.fallen = visit.fallen or {}
  if visit.fallen[npc.ID] or not (npc.IsPlayerThing or npc.IsEnemyThing) then return end
  visit.fallen[npc.ID] = true
  if npc.IsPlayerThing then slowDown() end
  local ours, theirs = 0, {}
  for _, other in pairs(T.ThingMgr.Instance.NpcList) do
    if other ~= npc and other.AtG and other.CanDoAction then
      if other.IsPlayerThing then ours = ours + 1 elseif isSeenEnemy(other) then theirs[#theirs + 1] = other:GetName() end
    end
  end
  local news = killer and say("{0}被{1}击倒。", {npc.Name, killer.Name}) or say("{0}倒下了。", {npc.Name})
  local isFew = #theirs > 0 and #theirs <= 3
  local form = isFew and "{0}\n尚能一战：我方{1}人，眼前的敌人{2}人（{3}）" or "{0}\n尚能一战：我方{1}人，眼前的敌人{2}人"
  T.Stage.Get():ShowTip(say(form, {news, ours, #theirs, T.ScriptTools.ListNames(theirs)}))
end

local function isHunted(npc)
  local groups = T.GameWatch.Instance.ChangePack.SecretNpcs
  local group = npc:CheckSpecialFlag(T.g_emNpcSpecailFlag.FightMapStayNpcIndex)
  return group > 0 and groups[group - 1].flag == "NpcOutKill"
end

-- Whoever is hunted knows why strangers come, and the player which of all the people there it is.
local function unmask(visit)
  if visit.unmasked then return end
  visit.unmasked = true
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if isHunted(npc) then
      npc:SetCamp(T.g_emFightCamp.Enemy, false)
      tell(say("人在此地"), say("要找的{0}就在这里。敌人一露面，小地图上便有红点，名字也是红的。", {npc.Name}))
    end
  end
end

-- Whoever wants somebody dead doesn't pay for a beating.
local function urge(npc, victor)
  local goesOn = victor and victor.AtkMode == 1
  if goesOn or not isHunted(npc) or npc.CanDoAction or npc.IsDeath or npc.IsLingering then return end
  tell(say("还没了结"), say("{0}倒下了，却还活着，醒来便能走掉。人死了，这件事才算了结：选一个自己人，点“攻击”（交叉的双剑），再点{0}。",
                        {npc.Name}))
end

-- The dead don't talk, and whoever hunted them is paid at home.
local function mourn(npc)
  stopTalk(npc)
  if isHunted(npc) then
    local news = npc.IsLingering and "{0}只剩一口气，活不成了。众人一离开此地，这件事便有了交代。"
                   or "{0}已死。众人一离开此地，这件事便有了交代。"
    tell(say("此行已了"), say(news, {npc.Name}))
  end
end

for _, class in pairs(Maps.classes) do
  local enter = class.Enter
  class.Enter = function(visit)
    if enter then enter(visit) end
    unmask(visit)
  end
  for _, hook in ipairs{"NpcDown", "NpcDie"} do
    local own = class[hook]
    class[hook] = function(visit, npc, killer)
      report(visit, npc, killer)
      if hook == "NpcDie" then mourn(npc) else urge(npc, killer) end
      if own then own(visit, npc, killer) end
    end
  end
end
