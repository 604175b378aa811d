-- Nobody lives on buying and selling: not with every discount there is, nor with the pedlar who pays best.
game.new{seed = "valley", size = 96, quiet = true}
local T, each = CS.Tolvaran, require "each"
local trade, regions, Item, Money = T.TradeMgr, T.OutspreadMgr, 2, "Item_LingStone"

-- Wonders stand once, other buildings at each point that has room for them.
local function places(building)
  if building.BuildType == "Wonder" then return 1 end
  local count = 0
  for _, region in pairs(regions.m_RegionDef) do
    for point in each(region.Points) do
      for symbol in each(regions.GetPointDef(point.Point).BuildSymbols) do
        if building.BuildCondition.Symbols:Contains(symbol) then
          count = count + 1
          break
        end
      end
    end
  end
  return count
end

local discount = 1
for _, building in pairs(regions.m_BuildDef) do
  if building.BuyPriceReduce > 0 then
    discount = discount * (1 - building.BuyPriceReduce / 100) ^ places(building)
  end
end
assert(discount < 0.95, "nothing makes goods cheaper")

-- A pedlar pays best for the one dear thing that he was sent for; all failed pills count as one.
local forOneKind, forOneThing = 1, 1
for _, pedlar in pairs(trade.m_dicWalkTrade) do
  forOneThing = math.max(forOneThing, pedlar.HighPriceItem.Max)
  for wish in each(pedlar.PriceScale) do
    for price in each(wish.Price) do forOneKind = math.max(forOneKind, price.Max) end
  end
end

assert(forOneThing >= 2, "no pedlar says what he pays well for")
local function bestScale(name, def, price)
  local wanted = def.Item.NotRandom == 0 and price >= 100 or name:find("Item_Dan_Fail")
  return wanted and forOneThing or forOneKind
end

local gains = {}
for name, def in pairs(T.ThingMgr.s_mapThingDefs[Item]) do
  local least, most = math.huge, 0
  for _, partner in ipairs{"Common", "Price_Walk"} do
    local price = trade.Instance:GetPriceDef(partner):GetItemPrice(name)
    if price.Fix == 0 then
      least = math.min(least, price.BuyPrice.Value * discount)
      local sale = price.SalePrice.Value
      most = math.max(most, sale * (partner == "Price_Walk" and bestScale(name, def, sale) or 1))
    end
  end
  if most > least and name ~= Money then gains[#gains + 1] = ("%s costs %.0f and brings %.0f"):format(name, least, most) end
end
assert(#gains == 0, table.concat(gains, "\n"))
