-- How sales are made up and rivals bid, and how sects come to their tasks.
local trips = require "trips"
local T = CS.Tolvaran
local disciple = trips.sect(1)[1]
local trade = T.TradeMgr.Instance
local tasks, house = trade.SchoolTask, trade:GetAuction()
local function near(a, b) return math.abs(a - b) < 1e-3 end

-- All that can come under the hammer has a price, a name and hints, and can be made --

for name, pool in pairs(T.TradeMgr.m_dicGoodPool) do
  for _, good in pairs(name:find("^Auction") and pool.Items or {}) do
    local price = trade:GetPrice(trade:GetPriceDef("Price_Auction"), good).BuyValue
    assert(price >= 200 and price < 99999 and good:GetDisplayName() ~= "", good:GetKey())
    assert(not good.ItemName or T.TradeMgr.GetItemDescript(good.ItemName).Count == 3, good:GetKey())
    T.ThingMgr.Instance:RemoveThing(trade:CreateTradeItem(good, 1))
  end
end

-- Every task can be offered, accepted and done --

for name in pairs(T.TradeMgr.m_dicTradeTask) do
  if not name:find("^Level") then
    local before = trade.SchoolTrade:Get(5).FriendPoint
    tasks:GetSchoolData(5, true).NextTaskAvaliableDay = 0
    tasks:StartTask(name, 5, 6)
    local offer = tasks.SchoolWaitAccept[0]
    assert(tasks:AcceptTask(offer), name)
    if offer.Secret then tasks:JiangHuNpcDie(T.SchoolTaskData.secretOf(name, 5).StayNpcs[0]) end
    for item, count in pairs(offer.ItemNeed or {}) do assert(tasks:GiveGiftTask(5, item, count)) end
    tasks:CheckTaskFinish(5)
    assert(trade.SchoolTrade:Get(5).FriendPoint > before, name)
  end
end
assert(trips.isPlanned(29131) and trips.isPlanned(29141))
game.run(2)

-- A sect waits between offers, unless the need is great; events ask of one side or of both --

tasks:StartTask("Task_Roof", 5, 0)
trade:EventEnter(29130, 7, 8)
assert(tasks.SchoolWaitAccept.Count == 0)
tasks.TASK_OPEN = true
trade:EventEnter(29130, 5, 5)
assert(tasks.SchoolWaitAccept.Count == 1)
trade:GetTradeRule().Task:GetEventTask(29140).Packs:RemoveAt(1)
trade:EventEnter(29140, 7, 8)
assert(tasks.SchoolWaitAccept.Count == 3 and trade:GetTendency(2):GetTendency("War") == 0)
tasks:StartTask("Task_Wounded", 5, 0)
assert(tasks.SchoolWaitAccept.Count == 4, tasks.SchoolWaitAccept.Count)

-- One gift counts for every task --

tasks:_StartTask(trade:GetTaskDef("Task_Roof"), 9, 0)
tasks:StartTask4Teach("Rest13", 9, "Item_Wood")
local roof = tasks:GetSchoolData(9, false).taskDatas[0]
local need = roof.ItemNeed["Item_Wood"]
tasks:GiveGiftTask(9, "Item_Wood", 3)
assert(tasks:CheckTaskFinish(9) == 1 and roof.ItemNeed["Item_Wood"] == need - 3)

-- A sect that has grown cold closes its border --

trade.SchoolTrade:Get(10):SetOpenBorder(true)
T.SchoolMgr.Instance:AddSchoolRelation(10, -500)
assert(trade.SchoolTrade:Get(10).OpenBorder == 0)

-- What a task needs comes up for sale, but never last --

house:MakeAuctionCanUse()
for round = 1, 20 do
  assert(house:TryStart(round % 2 == 0 and "Base" or "Grand") and not house:TryStart("Base"))
  local needed, hidden, lots = 0, 0, house.AuctionItems
  for _, lot in pairs(lots) do
    needed, hidden = needed + (lot.ItemName == "Item_Wood" and 1 or 0), hidden + (lot:IsHide() and 1 or 0)
  end
  assert(needed == 1 and lots[lots.Count - 1].allin == 1)
  assert(hidden >= house.tradeAuction.MinHide and hidden <= house.tradeAuction.MaxHide)
  house:Stop()
end
house:Stop()
assert(house.FinishCount == 20)

-- Rivals --

assert(house:TestAuction().Count > 0)
local function rivalOf(kind)
  for i = 0, house.Customers.Count - 1 do
    if house.Customers[i] and house.Customers[i].type == kind then return house.Customers[i] end
  end
end
local merchant, idler, lot = rivalOf("Merchant"), rivalOf("Idler"), T.AuctionItem()
assert(merchant.gold >= 0)
lot.ItemName, merchant.gold, merchant.tofrp = "Item_SoulCrystalYou", 2000, 0.5
assert(near(house:GetRate(lot, 400, 100, merchant, false), 800 / 500 * 1500 / 2000 / 0.5))
lot.allin, lot.hideDesc = 1, {"veiled"}
merchant.knowHide:Clear()
assert(near(house:GetRate(lot, 400, 100, merchant, false), 1))
merchant:Know(lot)
assert(near(house:GetRate(lot, 400, 100, merchant, false), 1.6) and house:CheckAdd(merchant, lot, 1950, {}, false) == 0)
for _, case in ipairs{
  {bids = {merchant, merchant}, raise = 0},
  {bids = {idler, merchant, merchant}, raise = 100},
  {bids = {merchant, idler, merchant}, raise = 0},
  {bids = {}, last = true, raise = 500},
  {bids = {}, last = true, bought = 1, raise = 0},
} do
  idler.bidtime, idler.buytime = 0, case.bought or 0
  assert(house:CheckAdd(idler, lot, 400, case.bids, case.last or false) == case.raise)
end

idler.bidtime, idler.buytime = 0, 0
local seats, bids = {idler, merchant}, {idler, merchant, merchant}
local bidder, raise = house:FindNextCustomer(lot, 400, seats, bids, false, 1)
assert(bidder == idler and raise == 100, "the highest bidder is asked again, or nobody is")

-- A sale outlasts a load, but for lots whose goods are gone --

local lots, last = house.AuctionItems.Count, house.AuctionItems[house.AuctionItems.Count - 1].tradeItem:GetKey()
local war = trade:GetTendency(7):GetTendency("War")
house.AuctionItems[0].goolpool = "Gone"
house.AuctionItems[lots - 1].idx = house.AuctionItems[lots - 1].idx + 1  -- as if a mod had put another good before it
house:AfterLoad()
game.load(game.save("sale"))
house = T.TradeMgr.Instance:GetAuction()
assert(house.AuctionItems.Count == lots - 1 and house.AuctionItems[lots - 2].tradeItem:GetKey() == last)
assert(rivalOf("Merchant").npcDef.Name == "Merchant" and T.TradeMgr.Instance:GetTendency(7):GetTendency("War") == war)

-- When nobody comes to a sale, the wait for the next one begins --

trips.toAuction()
T.MapStoryMgr.Instance:FindSecret(function(secret) return secret.ID == 5101 or secret.ID == 5102 end)[0].End = 1
T.GameMain.Instance.NoEvent = false
game.run(1)
T.GameMain.Instance.NoEvent = true
assert(not house:IsStart() and T.LuaMgr.Instance:NpcDoLuaWithResult(trips.again(disciple), "GameUlt.GetNextAuctionDay()") > 9)

-- A sale that is too large is cut to fit --

local sale = T.TradeMgr.GetAuctionDef("Base")
sale.NpcCount.NormalNpcs[0].C, sale.pools[0].Count = 9, 9
game.noErrors()
house:Start(sale)
assert(house.Customers.Count == 8 and house.AuctionItems.Count == 10 and house.AuctionItems[9].allin == 1)
local errors = game.errors()
assert(errors:find("more bidders than seats") and errors:find("more lots"), errors)
