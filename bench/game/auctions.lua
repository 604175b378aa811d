-- The opening of the auction window, and of the map of the world with a task from every sect.
local figures = require "figures"
local trips = require "trips"
local T = CS.Tolvaran
local bidder = trips.again(trips.sect(1)[1])
local trade = T.TradeMgr.Instance
for sect = 1, 12 do
  trade.SchoolTask:StartTask("Task_Winter", sect, 0)
  trade.SchoolTask:StartTask4Teach("Rest13", sect, "Item_Wood")
end
trade.Auction:MakeAuctionCanUse()

local function startAuction() trade.Auction:TryStart("Grand") end
figures.window("an_auction", function()
  return T.Wnd_TradeAuction.Instance, T.Wnd_TradeAuction.Instance:ShowAuction(bidder)
end, startAuction)
figures.window("the_world_with_tasks", function()
  return T.Wnd_World.Instance, T.Wnd_World.Instance:ShowOrUpdate()
end, startAuction)
