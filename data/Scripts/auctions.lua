-- When auctions take place. Once an invitation has been used, a sale is announced as a secret at some city; when it
-- has been held, or its time is over, the wait for the next one begins.
local T = CS.Tolvaran
local Auctions = GameMain:NewMod("Auctions")
GameUlt = GameUlt or {}

local DAY = 600
local DAYS_TO_FIRST, DAYS_BETWEEN = 1, 10
local USUAL, GRAND = {secret = 5101, sale = "Base"}, {secret = 5102, sale = "Grand"}
local GRAND_EVERY = 3

local due  -- the second at which the next sale is announced; nil while one is
local held -- how many sales had been held when it was announced

local function house() return T.TradeMgr.Instance:GetAuction() end
local function now() return T.World.Instance.TolSecond end
local function nextKind() return (house().FinishCount + 1) % GRAND_EVERY == 0 and GRAND or USUAL end

local function atHome()
  local mode, Mode = T.World.Instance.GameMode, T.g_emGameMode
  return mode ~= Mode.Fight and mode ~= Mode.RPG and mode ~= Mode.EditorRPG and mode ~= Mode.Build
end

local function announcement()
  for _, secret in pairs(T.MapStoryMgr.Instance.lisSecrets) do
    if secret.ID == USUAL.secret or secret.ID == GRAND.secret then return secret end
  end
end

-- The invitation shows the way to a city that the sect doesn't know yet.
local function announce()
  due, held = nil, house().FinishCount
  if not T.MapStoryMgr.Instance:AddSecret(nextKind().secret) then return GameUlt.StopNowAndReadyForNextAuction() end
  local city = announcement().Place
  if T.PlacesMgr.Instance:IsLocked(city) then T.PlacesMgr.Instance:UnLockPlace(city) end
end

function GameUlt.StopNowAndReadyForNextAuction()
  if announcement() or not house().CanUseAuction then return end -- some other secret has ended
  house():Stop()
  due, held = now() + DAYS_BETWEEN * DAY, nil
end

-- Nothing while auctions are not open to the sect.
function GameUlt.GetNextAuctionDay()
  if held then return 0 end
  return due and math.max(due - now(), 0) / DAY
end

-- Answers whether the invitation is used up.
function Auctions:UseInvitation()
  local refusal = house().CanUseAuction and T.TFMgr.Get("门派已在拍卖行的宾客名册上了。")
    or not atHome() and T.TFMgr.Get("回到门派之后才能回帖。")
  world:ShowMsgBox(refusal or T.TFMgr.Get("回帖已经送出。往后每逢开拍，拍卖行都会派人来知会。"))
  if refusal then return false end
  house():MakeAuctionCanUse()
  due = now() + DAYS_TO_FIRST * DAY
  return true
end

function Auctions:IsOpen() return held == house().FinishCount end

function Auctions:Attend(bidder)
  T.MapStoryMgr.TryRecordWait(function()
    local window = T.Wnd_TradeAuction and T.Wnd_TradeAuction.Instance
    if not window or not self:IsOpen() then return end
    house():TryStart(nextKind().sale)
    window:ShowAuction(bidder)
  end)
end

function Auctions:OnStep()
  if due and now() >= due and atHome() then announce() end
  if held and atHome() and not self:IsOpen() then
    local secret = announcement()
    if secret then T.MapStoryMgr.Instance:RemoveSecret(secret) else GameUlt.StopNowAndReadyForNextAuction() end
  end
end

function Auctions:OnSave() return due and ("due %.17g"):format(due) or held and "held " .. held end

function Auctions:OnLoad(text)
  due, held = tonumber(text:match("^due (.+)") or ""), tonumber(text:match("^held (%d+)") or "")
  if due then due = math.min(due, now() + DAYS_BETWEEN * DAY) end  -- other scripts can write anything there
end
