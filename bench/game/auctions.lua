-- The opening of the auction window, and of the map of the world with a task from every sect.
local trips = require "trips"
local T = CS.Tolvaran
local bidder = trips.again(trips.sect(1)[1])
local trade = T.TradeMgr.Instance
for sect = 1, 12 do
  trade.SchoolTask:StartTask("Task_Winter", sect, 0)
  trade.SchoolTask:StartTask4Teach("Rest13", sect, "Item_Wood")
end
trade.Auction:MakeAuctionCanUse()

local function figure(name, open)
  local best = math.huge
  for _ = 1, 5 do
    trade.Auction:TryStart("Grand")
    local begin = game.clock()
    local shown = open()
    game.hit{x = game.width / 2, y = game.height / 2}
    best = math.min(best, game.clock() - begin)
    shown:Hide()
    game.frames(20)
  end
  print(("figure %s %g"):format(name, best * 1000))
end

figure("an_auction", function() return T.Wnd_TradeAuction.Instance, T.Wnd_TradeAuction.Instance:ShowAuction(bidder) end)
figure("the_world_with_tasks", function() return T.Wnd_World.Instance, T.Wnd_World.Instance:ShowOrUpdate() end)
