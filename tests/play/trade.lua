-- A travelling trader comes with goods, waits, and leaves; other sects have goods of their own.
game.new{seed = "valley", size = 96}
game.run(5)
local T = CS.Tolvaran
local trade = T.TradeMgr.Instance
local visits = trade.WalkTrader
local npc = visits:AddTraderNpc("first")
assert(npc and npc.IsWalkTrader)
game.run(60)
assert(T.ThingMgr.Instance:FindThingByID(npc.ID), "the trader did not wait")

local trader = visits:CreateUnExistWalkTaderItem(trade:GetWalkTradeDef(), "first", npc)
assert(trader.t4sale.Count >= 3, "hardly any goods")
local prices = trade:GetPriceDef(trade:GetWalkTradeDef(trader.pricename).Price)
for _, item in pairs(trader:GetTradeItems()) do
  assert(trader:GetCount(item) > 0, item:GetDisplayName() .. " is sold out at once")
end
assert(prices:GetItemPrice("Item_Cloth").BuyPrice.Value == 16)
assert(prices:GetItemPrice("Item_Cloth", 3).BuyPrice.Value == 32, "better pieces cost more")
assert(T.Trader.Calc(100, 5, 0, 0.1, true, 99999) == 610 and T.Trader.Calc(100, 5, 3, 0.1, false, 99999) == 813)

local sect = trade:GetSchoolTrade(1)
assert(sect.tradeitems.Count == 11, "a sect offers " .. sect.tradeitems.Count)

local pool, goods = T.TradeItemPool(), {}
pool.V = "ThinkingAnimals"
pool:GetItems(goods)
assert(#goods > 0 and #goods == trade:GetGoodPool(pool.V).Items.Count, "a script gets no goods")

local carried = trader.t4sale.Count
local gone = T.Trader.Data()  -- the secret art of a mod that is switched off
gone.tradeitem = T.TradeItem()
gone.tradeitem.EsoData = T.TradeEso()
gone.tradeitem.EsoData.SysEso = "Art_OfAMod"
assert(gone:IsLostItem() and #gone.tradeitem:GetDisplayName() > 0 and gone.tradeitem:GetToolTips())
game.load(game.save("trader"))
trader = T.TradeMgr.Instance.WalkTrader:GetTrader("first")
assert(trader.t4sale.Count == carried and trader:GetTradeItems().Count == carried, "goods were lost")

-- A trader wants what the sect puts up for sale. Without a player the answer is yes.
local map = T.World.Instance.map
local crystals = T.ThingMgr.Instance:AddItemThing(0, "Item_SoulCrystalLing", map, 30, false)
map:DropItem(crystals, map:GetRandomWalkAbleKeyinLifeArea())
T.AreaMgr.Instance:CreateOrAddArea("Trade", crystals.Key)
npc = T.ThingMgr.Instance:FindThingByID(npc.ID)
for _ = 1, 10 do T.TradeMgr.Instance:RandomBuy(1, 200, 0, npc) end
assert(crystals.Count < 30, "nobody wants a crystal")
-- Scripts hear where the goods lay.
local cells = {}
for _, ofRank in pairs(T.TradeMgr.Instance:GetPlayerTradeInfo().m_dicSaleInfo) do
  for _, goods in pairs(ofRank) do goods:CostItem(1, cells) end
end
assert(cells[1] == crystals.Key, "nothing was taken")
for _ = 1, 10 do T.TradeMgr.Instance:RandomBuy(1, 200, 1, nil) end
assert(T.TradeMgr.Instance:GetSchoolTrade(1).FriendPoint > 0, "no favours")

-- Other traders come for a fee, or because they are lost. They don't change when the next regular one is due.
local things = T.ThingMgr.Instance
map = T.World.Instance.map
local function others()
  local found = {}
  for _, other in pairs(map.Things.m_lisNpcs) do
    if other.WalkTraderType > 0 then found[other.WalkTraderType] = other end
  end
  return found
end
visits = T.TradeMgr.Instance.WalkTrader
local pedlar = visits:AddTraderNpc("pedlar")
local stock = visits:CreateUnExistWalkTaderItem(T.TradeMgr.Instance:GetWalkTradeDef(), "pedlar", pedlar).t4sale
local treasure = T.Trader.Data()
treasure.tradeitem, treasure.count = T.TradeMgr.Instance:GetGoodPool("AuctionTreasures").Items[0], 1
stock:Clear()
stock:Add(treasure)
assert(not visits:WalkTraderBaipiao(pedlar), "he gives a treasure away")
local stones = things:AddItemThing(0, "Item_LingStone", map, 70, false)
map:DropItem(stones, map:GetRandomWalkAbleKeyinLifeArea())
T.AreaMgr.Instance:CreateOrAddArea("Trade", stones.Key)
T.MapStoryMgr.Instance:DidStorySelect("Story_Pedlar_Talk", pedlar, 1, "", "")
assert(others()[2], "who was paid doesn't come")
local due = visits.NextComeDay.Day
T.MapStoryMgr.Instance:DidStorySelect("Story_Home_Lost", map.Things:GetPlayerActiveNpcs()[0], 0, "", "")
assert(others()[1] and visits.NextComeDay.Day == due)

-- The pedlar makes the maimed whole, for a fee.
local patient = map.Things:GetPlayerActiveNpcs()[1]
local body = patient.PropertyMgr.BodyData
body:CutPart("LeftEar")
pedlar:SetPostion(map:GetWalkableAround(patient.Key, 3, true))  -- nobody meets him in the fog
T.MapStoryMgr.Instance:DidStorySelect("Story_Pedlar_Talk", pedlar, 2, "", "")
assert(pedlar.JobEngine:IsInJob("JobBuildBody"), "the pedlar does nothing")
for _ = 1, 200 do
  if body.RemovedParts.Count > 0 then game.run(1) end
end
assert(body.RemovedParts.Count == 0, "no limb is regrown")
game.run(10)
assert(patient.RelationData:GetCurFavour(pedlar) > 0, "no thanks")

-- A sect whose disciple has died here lends another.
local lender = T.TradeMgr.Instance:GetSchoolTrade(2)
local helper = T.TradeMgr.Instance.SchoolTrade:RentNpc(2, T.TradeMgr.Instance:GetSchoolTradeDef(2).Rents[0])
assert(lender.RentMan == 1)
helper:ChangeToCorpse()
assert(lender.RentMan == 0, "the dead are awaited")

-- A sect's stock stays what it was when its goods are translated. Older saves have it under the translated word.
local function notes()
  sect = T.TradeMgr.Instance:GetSchoolTrade(1)
  for _, item in pairs(sect:GetTradeItems()) do
    if item:GetKey():find "^E2" then return item end
  end
end
local note = notes()
local key, word = note:GetKey(), note.EsoData.NamePrefix
sect:SetCount(key, 77)
note.EsoData.NamePrefix = "Quicksilver"
assert(sect:GetCount(note) == 77, "in another language the notes are others")
sect.itemcount:Remove(key)
sect:SetCount((key:gsub(word, "Quicksilver")), 77)
game.load(game.save("translated"))
note = notes()
assert(sect:GetCount(note) == 77, "an older save's stock is lost")
note.EsoData.NamePrefix = word
game.noErrors()
