// Another sect or a visiting trader asks for one piece of the player's goods.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "things/item_defs.h"
#include "world/schools/school_globle_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

// One of the player's goods that the asker would take, its value for one piece by the asker's
// price table, and that table, so that whatever is offered in return is valued by the same prices.
struct Wish {
  Ref<PlayerTradeItemInfo::SaleInfo> goods;
  int value = 0;
  Ref<TradePriceDef> prices;
};

std::string colored(const Str& name) { return "[color=#D06508]" + name.str() + "[/color]"; }

// Text and outcome have gaps for the names.
void ask(const std::string& text, const std::string& outcome, std::function<void()> agree) {
  // Answer 0 is the first option, so the order of the two labels carries the meaning; another
  // answer changes nothing. Capturing by copy keeps the texts and agree usable if the answer comes
  // after ask has returned.
  Stage::Get().Choose(text, TFMgr::Get("购买物资"), {TFMgr::Get("接受"), TFMgr::Get("拒绝")}, [=](int answer) {
    if (answer != 0) return;
    agree();
    Stage::Get().ShowMessage(outcome);
  });
}

// What the partner gives in return: worth one and a half to five times as much, or else its best item below that.
Ref<TradeItem> offerFor(const Wish& wish, ITradeItemData* partner) {
  std::vector<Ref<TradeItem>> fitting;
  Ref<TradeItem> best;
  int bestValue = -1;
  for (auto& item : partner->GetTradeItems()) {
    if (item->get_Kind() != TradeItem::Kind::Item || item->ItemName == wish.goods->name) continue;
    auto price = wish.prices->GetItemPrice(item->ItemName);
    if (!price->SalePrice || partner->GetCount(item) < 1 || price->get_SaleValue() > wish.value * 5) continue;
    // With a wish worth 600, goods from 900 to 3000 fit. If none does, best holds the dearest one
    // below 900, or null when nothing passed the checks above.
    if (float(price->get_SaleValue()) >= float(wish.value) * 1.5f) fitting.push_back(item);
    if (price->get_SaleValue() <= bestValue) continue;
    bestValue = price->get_SaleValue();
    best = item;
  }
  return fitting.empty() ? best : fitting[World::RandomRange(0, int(fitting.size()))];
}

// Swaps one piece for one piece, whatever the two values. The callers pass the same object as
// partner and data: the Ref keeps it alive until the answer, data is used to count its goods.
// Without a fitting offer nothing is asked.
void exchange(const Wish& wish, const Ref<Object>& partner, ITradeItemData* data, const char* text, const Str& name) {
  Ref<TradeItem> offer = offerFor(wish, data);
  if (!offer) return;
  auto wanted = colored(wish.goods->GetThingName()), given = colored(offer->GetDisplayName());
  // Read from the untranslated text: the sect's wording opens with its name and puts the wanted
  // piece before the offered one, the trader's wording does the reverse. Rewording the opening
  // would swap the two.
  bool sect = std::string_view(text).starts_with("{0}");
  ask(sect ? formatText(TFMgr::Get(text), name, wanted, given) : formatText(TFMgr::Get(text), name, given, wanted),
      formatText(TFMgr::Get("你失去了{0}\n你获得了{1}"), wanted, given), [wish, partner, data, offer] {
        data->AddCount(offer, -1);
        wish.goods->CostItem(1);
        TradeMgr::Instance->DropGoods(offer, 1);
      });
}

void askOfSect(const Wish& wish, int school) {
  Ref<SchoolTradeData::Data> data = TradeMgr::Instance->GetSchoolTrade(school);
  Str name = SchoolGlobleMgr::Instance->GetSchoolName(school);
  // Half the time it is a swap, otherwise a gift repaid with one point, whatever the piece is
  // worth.
  if (!World::RandomRate(0.5f)) return exchange(wish, data, data, "{0}近日急需{1}，愿使用派内宝物{2}与你交换。", name);
  auto wanted = colored(wish.goods->GetThingName());
  ask(formatText(TFMgr::Get("{0}近日急需{1}，如果你能赠与，他们将感激不尽。"), name, wanted),
      formatText(TFMgr::Get("你失去了{0}\n你获得了{1}点人情"), wanted, 1), [wish, data] {
        wish.goods->CostItem(1);
        data->AddFriendPoint(1);
      });
}

void askOfTrader(const Wish& wish, Npc* npc) {
  auto& mgr = *TradeMgr::Instance;
  Ref<Trader> trader = mgr.WalkTrader->CreateUnExistWalkTaderItem(mgr.GetWalkTradeDef(), npc->WalkTraderName, nullptr);
  if (!trader) return;
  if (!World::RandomRate(0.5f))
    return exchange(wish, trader, trader, "行商{0}受人所托，愿使用{1}换取一个{2}", npc->GetName());
  Ref<TradeItem> money;
  for (auto& item : trader->GetTradeItems())
    if (!money && item->ItemName == SpiritStone) money = item;
  // A wish worth 500 brings 250 to 750 stones, cut down to what he carries: with 300 in his purse
  // he offers at most 300.
  int sum = int(World::RandomRange(0.5f, 1.5f) * float(wish.value));
  if (money) sum = std::min(sum, int(trader->GetCount(money)));
  if (!money || sum < 1) return;
  auto wanted = colored(wish.goods->GetThingName());
  ask(formatText(TFMgr::Get("行商{0}受人所托，愿使用{1}灵石换取一个{2}"), npc->GetName(), sum, wanted),
      formatText(TFMgr::Get("你失去了{0}\n你获得了灵石 X {1}"), wanted, sum), [wish, trader, money, sum] {
        // Counted again, since the purse may have shrunk between question and answer.
        int paid = std::min(sum, int(trader->GetCount(money)));
        if (paid < 1) return;
        TradeMgr::Instance->DropGoods(money, paid);
        trader->AddCount(money, -float(paid));
        wish.goods->CostItem(1);
      });
}

}  // namespace

void TradeMgr::RandomBuy(float rate, float minWantValue, int school, Npc* trader) {
  SchoolTradeDef* offer = trader ? nullptr : GetSchoolTradeDef(school);
  TradeWalkDef* usual = GetWalkTradeDef();
  // For a trader the walking trader's table is used and school is ignored. A sect without a trade
  // definition has no table and asks for nothing.
  Ref<TradePriceDef> prices = trader && usual ? GetPriceDef(usual->Price) : offer ? GetPriceDef(offer->Price) : nullptr;
  if (!prices || !World::RandomRate(rate)) return;
  std::vector<Wish> wishes;
  auto info = GetPlayerTradeInfo();
  // Each entry of the stock makes one wish however many pieces it holds, so a large stack is no
  // likelier to be asked for than a single piece.
  for (auto& [rank, names] : info->m_dicSaleInfo)
    for (auto& [name, goods] : names)
      if (int value = prices->GetItemPrice(name, rank)->get_SaleValue(); float(value) >= minWantValue)
        wishes.push_back({goods, value, prices});
  if (wishes.empty()) return;
  auto& wish = wishes[World::RandomRange(0, int(wishes.size()))];
  if (trader)
    askOfTrader(wish, trader);
  else
    askOfSect(wish, school);
}

}  // namespace Tolvaran
