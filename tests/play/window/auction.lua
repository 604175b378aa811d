-- From the invitation to the lot at home; then a bid beyond the sect's means, and the ways out of it.
local player, steps, trips, market = require "player", require "steps", require "trips", require "market"
local T = CS.Tolvaran
local press, STONE = player.press, "Item_LingStone"
local id = trips.sect(1)[1]
local function bidder() return trips.again(id) end
local function house() return T.TradeMgr.Instance:GetAuction() end
local function trip() return T.PlacesMgr.Instance.MapExplors[0] end
local function announced() return T.MapStoryMgr.Instance:FindSecret(function(s) return s.ID == 5101 or s.ID == 5102 end) end
local function daysToNext() return T.LuaMgr.Instance:NpcDoLuaWithResult(bidder(), "GameUlt.GetNextAuctionDay()") end
local ui

local function hurry()
  trip().StageP = 1e4
  pcall(game.run, 1) -- ends early when a story holds the game still
end
local function travel()
  trips.toAuction()
  bidder():AddCommand("GoMapExplore", {announced()[0].Place, false, 0})
  trips.await("he has left", function() return T.PlacesMgr.Instance.MapExplors.Count > 0 end)
  hurry()
  game.attend()
  hurry()
  while not steps.shown("Wnd_TradeAuction") do trips.readStory("door") end
  game.attend(false)
  ui = steps.window("Wnd_TradeAuction").contentPane
end
local function comeHome()
  local function away() return bidder():HasSpecialFlag(T.g_emNpcSpecailFlag.MapExploring) end
  hurry()
  trips.await("he is home", function() return not away() end)
end
local function ourTurn()
  return player.waitUntil("our turn", function() return ui.m_bid.selectedIndex == 1 end, 6000)
end
-- Raises until the lot is ours.
local function win(button)
  repeat
    ourTurn()
    press(button)
    player.waitUntil("the others", function() return ui.m_bid.selectedIndex ~= 2 end, 6000)
  until ui.m_bid.selectedIndex == 0
  return tonumber(ui.m_nowprice.text)
end
local function choose(caption)
  press(player.waitUntil(caption, function() return player.captioned(caption, ui.m_selection) end))
end
local function firstLotIs(item, hidden)
  local lot = T.AuctionItem()
  lot.ItemName, lot.hideDesc = item, hidden and {"a hint"} or nil
  house().AuctionItems[0] = lot
  for _, rival in pairs(house().Customers) do
    if rival then rival.gold = 900 end
  end
end
local function overbid()
  travel()
  firstLotIs("Item_FeiLeather")
  press(ui.m_entertrade)
  local price = win(ui.m_add1000)
  press(ui.m_skipall)
  return price
end

-- The invitation --

local function carriedBy(name)
  for i = 1, 12 do
    local trade, stranger = T.TradeMgr.Instance, T.JianghuMgr.Instance:GetNpc(0, 0, 1000 + i)
    local trader = trade.WalkTrader:CreateUnExistWalkTaderItem(trade:GetWalkTradeDef(), name .. i, stranger)
    T.ThingMgr.Instance:RemoveThing(stranger)
    for _, good in pairs(trader.t4sale) do
      if good.item == "Item_AuctionPaper" then return true end
    end
  end
end
local function invitation() return T.ThingMgr.Instance:AddItemThing(0, "Item_AuctionPaper", T.World.Instance.map, 1) end
assert(carriedBy("early") and not house():TryStart("Base") and not daysToNext())
local paper = invitation()
T.World.Instance.map:DropItem(paper, bidder().Key + 3)
trips.order(bidder(), "装备道具", paper)
trips.await("he carries it", function() return paper.EquipByWho == id end)
T.UILogicMgr.Instance.BasicMode:SelectThing(bidder())
press(T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_NpcInfoBnts:getChild("Info"))
local person = steps.window("Wnd_NpcInfo").contentPane
press(person.m_NpcInfoBnts:getChild("Equpt"))
press(player.find(function(slot) return slot.icon == "thingid://" .. paper.ID end, person.m_equpt))
press(person.m_n199)
steps.confirm()
assert(house().CanUseAuction and #trips.items("Item_AuctionPaper") == 0)
assert(not invitation():UseItem(bidder()) and not carriedBy("late"))
while steps.shown("Wnd_Message") do steps.confirm() end
game.load(game.save("invited"))
assert(math.ceil(daysToNext()) == 1)

-- A sale that is paid for --

market.put(STONE, 2500)
travel()
steps.look("lots")
for i = 0, 4 do assert(player.reaches(ui.m_showItemList:getChildAt(i)), "a bidder sits before lot " .. i + 1) end
firstLotIs("Item_SoulCrystalYou", true)
press(ui.m_entertrade)
ourTurn()
steps.look("bidding")
local price = win(ui.m_add500)
steps.look("won")
assert(ui.m_lstoneleft.text == tostring(2500 - price))
ourTurn()
press(ui.m_skip)
ourTurn()
steps.look("third")
press(ui.m_skipall)
assert(ui.m_page.selectedIndex == 2 and ui.m_showItemList.childCount == 1)
local lot = ui.m_showItemList:getChildAt(0)
assert(lot.m_unknow.selectedIndex == 1 and lot:tooltipText() == "a hint")
steps.look("bill")
choose("好")
assert(lot.m_unknow.selectedIndex == 0 and market.count(STONE) == 2500 - price)
choose("离开")
game.run(1)
assert(not house():IsStart() and announced().Count == 0 and daysToNext() > 9)
game.load(game.save("bought"))
comeHome()
assert(#trips.items("Item_SoulCrystalYou") == 1)

-- Service, and a ransom --

T.TradeMgr.Instance:GetPlayerTradeInfo().m_dicSaleInfo[T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, STONE).Rate][STONE]
  :CostItem(2500)
price = overbid()
assert(ui.m_selection.childCount == 1)
steps.look("short")
choose("好")
assert(math.abs(trip().PunishTime - price / 10000 * 1800) < 0.1)
game.run(2)
game.load(game.save("serving"))
local function openTravellers()
  press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
  local world = steps.window("Wnd_World").contentPane
  press(world.m_npcs)
  return world, world.m_renyuanlist:getChildAt(0)
end
local function ransom(button)
  press(button)
  ui = steps.window("Wnd_TradeAuction").contentPane
  steps.look("ransom")
end
local world, entry = openTravellers()
press(entry)
steps.look("held")
ransom(world.m_payransom)
assert(ui.m_selection.childCount == 1)
choose("好")
market.put(STONE, price)
house().ransom.NpcId = 999999
ransom(entry.m_n18)
assert(ui.m_selection.childCount == 1, "a ransom is offered for nobody")
choose("好")
press(world.m_close)
world, entry = openTravellers()
press(entry)
assert(not entry.m_n18.showing and not world.m_payransom.showing, "whoever pays for him ransoms another debtor")
press(world.m_close)
house().ransom.NpcId = id
local lot = house().ransom.BuyItems[0]
for _, isKnown in ipairs{false, true} do
  lot.NeedRemove = not isKnown  -- its mod is off
  world, entry = openTravellers()
  ransom(entry.m_n18)
  if isKnown then break end
  assert(ui.m_selection.childCount == 1, "he pays for what nobody can hand over")
  choose("好")
  press(world.m_close)
end
choose("赎金在这里")
assert(market.count(STONE) == 0 and not house().ransom and not world.m_renyuanlist:getChildAt(0).m_n18.showing)
press(world.m_close)
comeHome()
assert(#trips.items("Item_FeiLeather") == 1)

-- The third sale is a grand one. Pills show what is veiled, and the way out; service brings nothing home --

bidder():AddModifier("Modifier_Dan_PhoenixEye")
bidder():AddModifier("Modifier_Dan_Cicada")
travel()
assert(house().aucType == "Grand" and ui.m_showunknow.showing)
player.waitUntil("the way in", function() return ui.m_entertrade.showing end)
steps.look("grand")
firstLotIs("Item_FeiLeather")
press(ui.m_entertrade)
win(ui.m_add1000)
steps.look("grand-bidding")
press(ui.m_skipall)
assert(player.captioned("溜了溜了", ui.m_selection))
choose("好")
trip().PunishTimeLeft = 1
game.run(3)
assert(not house().ransom)
comeHome()
assert(#trips.items("Item_FeiLeather") == 1)
