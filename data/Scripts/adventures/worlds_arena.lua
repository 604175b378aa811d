-- The arena: a double of one of the party meets a disciple whom another player has sent. Nobody real is hurt.
local T = CS.Tolvaran
local say = T.TFMgr.Get
local RPG = GameMain:GetMod("RPG")
GameUlt = GameUlt or {}
local function mgr() return T.RPGMapMgr.Instance end
local function tell(text) T.Stage.Get():ShowMessage(text, say("应天台")) end

local Terrace, FightSeconds = {ofGame = true}, 300
RPG.worlds.ArenaTerrace = {first = "ArenaTerrace"}
RPG.maps.ArenaTerrace = Terrace

local function cell(nick)
  for _, point in pairs(mgr().RPGInfo.Points) do
    if point.rIndentity.nick == nick then return point.key end
  end
end

RPG.R.Operation.OpenArena = {
  IsValid = function() return not Terrace.opponent end,
  GetAni = function() return "gain" end,
  GetDuration = function() return 1 end,
  GetIcon = function() return "icon/crossed-swords" end,
  GetDisplayName = function() return say("登台") end,
  Act = function(_, _, worker)
    if not T.CommentMgr.Offered then return tell(say("应天台毫无回应。（没有连接论道服务，见不到别处的修行者。）")) end
    T.Wnd_YinTianTai.Show(worker, cell("guest"))
  end,
}

function GameUlt.FightInArena(own, opponent)
  local self = Terrace
  self.own, self.opponent, self.left = own, opponent, FightSeconds
  self.double = mgr():MakeEnterNpcCopy(cell("host"), own.ID)
  mgr():MakeNpcOverrideControl(self.double)
  opponent:SetPostion(cell("guest"))
  opponent:SetCamp(T.g_emFightCamp.Enemy)
  opponent:InitBehaviour()
  opponent:FightWith(self.double)
end

local function vigour(npc) return npc.HealthValue + npc.LingV / math.max(npc.MaxLing, 1) end

function Terrace:Step(dt)
  if not self.opponent then return end
  self.left = self.left - dt
  mgr():SetCountDown(self.left, say("应天之战"), say("时辰一到还没有分出胜负，便算伤耗较少的人赢。"), "")
  local own, opponent = self.double, self.opponent
  if not (opponent.IsValid and opponent.CanDoActionNoMagic) then
    self:Finish(true)
  elseif not own.CanDoActionNoMagic then
    self:Finish(false)
  elseif self.left <= 0 then
    self:Finish(vigour(own) > vigour(opponent))
  end
end

function Terrace:Finish(won)
  local own, opponent = self.own, self.opponent
  local code, kind = opponent.ShareCode, opponent.RPGFightType
  self.own, self.opponent, self.double = nil, nil, nil
  mgr():HideCountDown()
  mgr():BackLastControl()
  if opponent.IsValid then T.ThingMgr.Instance:RemoveThing(opponent) end
  -- The game itself tells how a fight for stones has ended.
  if kind ~= T.CommentFightType.YinTianFight then tell(say(won and "对手退下了台。这一战，你们赢了。" or "分身散去。这一战，你们输了。")) end
  mgr().OnlineFightNpc:UploadFightResult(own, code, won and 1 or 0, kind)
end
