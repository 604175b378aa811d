/*
 * Brings travelling traders to the map, draws their goods and prices, and works out what a trade
 * costs. Step waits for the day and AddTraderNpc places the visitor; his stock is drawn later, at
 * the first CreateUnExistWalkTaderItem for his name, and kept in name2Trader. In a Trader, t4sale
 * and lstFakeTradeItem must match position by position, so index() has to follow each change to
 * the entries. WalkTraderBack clears the stock and sets the next visit, while WalkTraderBeenKill
 * ends the regular visits.
 */
#include "world/trade/walk_trader_data.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/random/seeded_stream.h"
#include "core/random/weight_random.h"
#include "core/text/convert.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/map.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/npc.h"
#include "practice/esoterica_mgr.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/auctions/auction_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

class Data;

namespace {

using Stream = GMathUtl::RandomType;
constexpr Stream Own = Stream::emWalkTrader;
constexpr int WhenHeIsGone = 99999;  // days: the next one comes only after that
constexpr int DearestPiece = 99999;
constexpr const char* Failed[] = {"Item_Dan_Fail1", "Item_Dan_Fail2", "Item_Dan_Fail3", "Item_Dan_Fail4",
                                  "Item_Dan_Fail5"};

TradeItemPrices* pricesOf(const Str& name) {
  ThingDef* def = name.empty() ? nullptr : itemDef(name);
  return def && def->Item ? def->Item->Prices.get() : nullptr;
}

}  // namespace

// --- What one trader carries ---

bool Trader::Data::IsLostItem() const {
  Str name = get_ItemName();
  if (name.empty()) {
    if (!tradeitem || tradeitem->get_Kind() == TradeItem::Kind::None) return true;
    const bool isArt = tradeitem->get_Kind() == TradeItem::Kind::SysEsoterica;
    return isArt && !EsotericaMgr::Instance->GetEsotericaDef(tradeitem->EsoData->SysEso);
  }
  ThingDef* def = itemDef(name);
  return !def || def->Name == "SYS_LOASITEM";
}

void Trader::CreateWalkTaderItem(TradeWalkDef* def, Npc* npc) {
  pricename = defName = def->Name;
  seed = npc ? npc->Seed : World::RandomRange(0, 999999);
  // Not used by name, but it must live until both draws are done, since they draw from Own. The
  // order counts as well: one draw more or less in between changes what is drawn from Own after it
  // for the same seed.
  const SeededStream seeded(Own, seed);
  drawGoods(def, npc ? npc->WalkerExtraItems : List<Ref<WalkerExtraItem>>());
  drawPrices(def);
}

void Trader::RestoreWalkTraderItem() {
  if (defName.empty()) return;
  // Lost goods go first, as index() builds its list by position; that list is not saved and must
  // be rebuilt after a load.
  t4sale.RemoveAll([](auto& good) { return good->IsLostItem(); });
  index();
}

Trader::Data* Trader::find(const Str& item) const {
  for (auto& good : t4sale)
    if (good->get_ItemName() == item) return good;
  return nullptr;
}

void Trader::carry(const Str& item, float count) {
  auto good = make<Data>();
  good->item = item;
  good->count = count;
  t4sale.Add(good);
}

void Trader::drawGoods(TradeWalkDef* def, const List<Ref<WalkerExtraItem>>& extras) {
  t4sale = List<Ref<Data>>::make();
  // Shared by all lines, so a piece that lies in several pools is drawn at most once.
  std::set<TradeItem*> drawn;
  for (auto& line : def->WalkGoods) {
    if (!World::RandomRate(line->Rate, Own)) continue;
    // The upper bound is not drawn, hence the + 1: 2 to 4 becomes RandomRange(2, 5). For a named
    // item n is the size of the stack, for pools the number of separate goods.
    int n = World::RandomRange(line->MinCount, line->MaxCount + 1, Own);
    if (!line->Item.empty()) {
      carry(line->Item, float(n));
      continue;
    }
    auto candidates = List<Ref<TradeItem>>::make();
    for (auto& name : line->pools)
      if (auto pool = TradeMgr::Instance->GetGoodPool(name)) candidates.AddRange(pool->Items);
    while (n-- > 0) {
      auto item = WeightRander::Random(
          candidates, [&](auto& i) { return !drawn.contains(i); }, 0, [](auto& i) { return i->get_Weight(); }, Own);
      if (!item) break;
      drawn.insert(item);
      auto range = item->GetInitCount();
      // A piece without a starting count still uses up one of the n draws and is not drawn again.
      if (!range) continue;
      auto good = make<Data>();
      good->tradeitem = item;
      good->count = float(World::RandomRange(int(range->Min), int(range->Max) + 1, Own));
      t4sale.Add(good);
    }
  }
  auto carryUsual = [&](const Str& name) {
    auto prices = pricesOf(name);
    if (prices && !find(name)) carry(name, float(prices->BaseCount));
  };
  // Counts tries, not finds: a name without prices or already carried brings nothing.
  for (int i = 0; i < std::min(def->AllRandomCount, MostMade); ++i) carryUsual(ThingMgr::Instance->RandomItemDefname());
  for (auto& [name, item] : ThingMgr::m_mapThingDefs.get(int(g_emThingType::Item)))
    if (auto prices = pricesOf(name); prices && prices->Fixed > 0) carryUsual(name);
  for (auto& extra : extras) {
    Data* good = find(extra->item);
    if (!good)
      carry(extra->item, float(extra->count));
    else if (!good->item.empty())
      good->count += float(extra->count);
  }
  // Comes after the steps that add goods, as more than one of them can bring the paper.
  if (TradeMgr::Instance->GetAuction()->CanUseAuction)
    t4sale.RemoveAll([](auto& good) { return good->item == "Item_AuctionPaper"; });
  float season = AffixMgr::Instance ? AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::TraderGoodsAdd) : 0;
  for (auto& good : t4sale) {
    // A bonus of 0.5 turns 4 into 6. Counts are floats, so part of a piece can remain; the extras
    // are scaled too.
    good->count *= 1 + season;
    if (good->item == SpiritStone) good->count *= RuntimeVar::get_Var()->WalkerLingStoneScale;
  }
  index();
}

void Trader::index() {
  lstFakeTradeItem = List<Ref<TradeItem>>::make();
  for (auto& good : t4sale) {
    Ref<TradeItem> item = good->tradeitem;
    if (!item) {
      item = new TradeItem;
      item->ItemName = good->item;
    }
    lstFakeTradeItem.Add(item);
  }
}

void Trader::drawPrices(TradeWalkDef* def) {
  if (!def->PriceScale) return;
  ItemSaleScale = Dict<int, float>::make();
  for (auto& kind : def->PriceScale) {
    if (!World::RandomRate(kind->Rate)) continue;
    // Labels already scaled are left out, so no label is scaled twice; if none is left, nothing is
    // added.
    auto scale = WeightRander::Random(
        kind->Price, [&](auto& s) { return !ItemSaleScale.ContainsKey(int(s->Kind)); }, 0, [](auto& s) { return s->W; },
        Own);
    if (scale) ItemSaleScale[int(scale->Kind)] = World::RandomRange(scale->Min, scale->Max, Own);
  }
  TradePriceDef* prices = TradeMgr::Instance->GetPriceDef(def->Price);
  if (!def->HighPriceItem || !prices) return;
  // Up to twenty tries for one item that he does not carry and that is worth 100 or more; if all
  // miss, he longs for nothing.
  for (int i = 0; i < 20; ++i) {
    Str name = ThingMgr::Instance->RandomItemDefname();
    if (name.empty() || find(name) || prices->GetItemPrice(name)->get_SaleValue() < 100) continue;
    float scale = World::RandomRange(def->HighPriceItem->Min, def->HighPriceItem->Max);
    ItemName2Scale = Dict<Str, float>::make();
    ItemName2Scale[name] = scale;
    // The names in Failed count as one ware: when one is drawn, all five get its scale.
    if (std::find(std::begin(Failed), std::end(Failed), name.str()) != std::end(Failed))
      for (auto pill : Failed) ItemName2Scale[pill] = scale;
    return;
  }
}

// Compares keys, not pointers, so another TradeItem with the same key finds the good too. The
// position found in lstFakeTradeItem is then used in t4sale; of two equal keys the later wins.
Trader::Data* Trader::goodOf(TradeItem* item) const {
  Str key = item->GetKey();
  for (int i = lstFakeTradeItem.Count() - 1; i >= 0; --i)
    if (lstFakeTradeItem[i]->GetKey() == key) return t4sale[i];
  return nullptr;
}

float Trader::GetCount(TradeItem* item) {
  Data* good = goodOf(item);
  return good ? good->count : 0;
}

void Trader::AddCount(TradeItem* item, float count) {
  Data* good = goodOf(item);
  if (!good) return;
  // An emptied good stays in the list, which keeps the positions matched.
  good->count += count;
  if (good->count <= 0 && good->get_ItemName() == SpiritStone) AchievementMgr::unlock(AchievementId::EmptyPurse);
}

// --- Prices ---

int Trader::ScaleBuyPrice(int price, const Str& thingname) {
  if (thingname.empty() || thingname == SpiritStone) return price;
  return int(std::floor((1 + RuntimeVar::get_Var()->Trader_BuyAddp) * float(price)));
}

int Trader::ScaleSalePrice(int price, const Str& thingname) {
  if (thingname == SpiritStone) return price;
  // What he longs for skips both the general surcharge and the test on labels below.
  if (ItemName2Scale.ContainsKey(thingname)) return int(std::floor(float(price) * ItemName2Scale[thingname]));
  auto& var = *RuntimeVar::get_Var();
  ThingDef* def = thingname.empty() ? nullptr : itemDef(thingname);
  int label = def ? int(AllIllustratedHandMgr::Instance->GetThingHandLabel(def)) : -1;
  bool wanted = ItemSaleScale.ContainsKey(label);
  if (!wanted && var.StrictWalker > 0) return 0;
  // With Trader_SellAddp at -0.5, a price of 100 and a label scale of 1.5 this gives 75.
  return int(std::floor((1 + var.Trader_SellAddp) * float(price) * (wanted ? ItemSaleScale[label] : 1)));
}

void Trader::AddHaveBuyCount(const Str& thingname, int count) {
  if (!thingname.empty()) HaveBuyItemCountDic[thingname] += count;
}
void Trader::AddHaveSaleCount(const Str& thingname, int count) {
  if (!thingname.empty()) HaveSellItemCountDic[thingname] += count;
}

int Trader::GetBuyPrice(const Str& thingname, int scaledprice, int count) {
  if (thingname.empty() || thingname == SpiritStone) return scaledprice * count;
  // Rounded up when the player buys and down when he sells. Pieces recorded by AddHaveBuyCount
  // move the start along the curve, so splitting a purchase does not bring back the first price.
  return Calc(scaledprice, count, HaveBuyItemCountDic.get(thingname), RuntimeVar::get_Var()->Trader_BuyScaleUp, false,
              DearestPiece);
}
int Trader::GetSalePrice(const Str& thingname, int scaledprice, int count) {
  if (thingname.empty() || thingname == SpiritStone) return scaledprice * count;
  return Calc(scaledprice, count, HaveSellItemCountDic.get(thingname), RuntimeVar::get_Var()->Trader_SellScaleUp, true,
              DearestPiece);
}

// Piece k, counted from 0 over the trades so far, costs price * step^k; the sum over k from before
// to end is a geometric series in closed form. Price 100, rate 0.5, before 0 and count 3 give 100
// + 150 + 225 = 475; with before 1 and count 2 it is 375.
int Trader::Calc(int price, int count, int before, float rate, bool floor, int most) {
  if (price < 1 || count < 1) return 0;
  // Must come before the closed form, which would divide by 1 - step, and that is 0 here.
  if (rate == 0) return price * count;
  float step = 1 + rate;
  double last = 0;  // the last piece before the price stands still: at the most, or at nothing
  if (rate < 0) most = 0;
  // With most 99999, price 100 and rate 0.5 last is 17; a price above most gives -1, so every
  // piece costs most. When prices fall by half from 100, last is 6, since 100/64 is above 1 and
  // 100/128 below. A rate of -1 or less keeps last at 0, and only the very first piece counts.
  if (rate > 0)
    last = most / price > 0 ? std::floor(std::log(double(most / price)) / std::log(double(step))) : -1;
  else if (rate > -1)
    last = std::floor(std::log(1.0 / price) / std::log(double(step)));
  if (last < before) return count * most;
  // With last 17, before 16 and count 4, pieces 16 and 17 follow the curve and the other two cost
  // most.
  double end = std::min(double(before + count - 1), last);
  double sum = price * (std::pow(double(step), before) - std::pow(double(step), end + 1)) / double(1 - step);
  return int(floor ? std::floor(sum) : std::ceil(sum)) + int(before + count - 1 - end) * most;
}

// --- Visits ---

void WalkTraderData::AfterLoad() {
  for (auto& [name, trader] : name2Trader) trader->RestoreWalkTraderItem();
}

void WalkTraderData::Step(float) {
  using Mode = g_emGameMode;
  Mode mode = GameWatch::Instance()->Mode;
  if (KillTrader > 0 || mode == Mode::Build || mode == Mode::Create) return;
  if (!NextComeDay) {
    NextComeDay = new ThingStep::DayCheck;
    NextComeDay->SetDay(FirstComeDay);
  }
  // Passing the check also sets a wait so long that no second one comes while he is here;
  // WalkTraderBack puts in the real interval.
  if (!NextComeDay->Check(WhenHeIsGone)) return;
  if (Npc* npc = AddTraderNpc(std::to_string(World::Instance->DayCount)))
    TradeMgr::Instance->RandomBuy(WalkRandomBuyRate, float(WalkRandomBuyNeedValue), 0, npc);
}

Npc* WalkTraderData::AddTraderNpc(const Str& name, const List<Ref<WalkerExtraItem>>& items) {
  Npc* npc = AddTraderNpcOnly(name, items);
  if (!npc) return nullptr;
  npc->SetTitle(npc->AddTitle(TFMgr::Get("天下行商")));
  MessageMgr::Instance->AddMessage(MSG_WALK_TRADER, {npc}, npc->GetName());
  GameEventMgr::Instance->TriggerEvent(EventId::TraderCalls, npc);
  return npc;
}

Npc* WalkTraderData::AddTraderNpcOnly(const Str& name, const List<Ref<WalkerExtraItem>>& items) {
  const int level = World::RandomRange(10, 13);
  // Name and extras are kept on the npc, as the goods are drawn only when his name is first looked
  // up.
  auto takeGoods = [&](Npc* npc) {
    npc->WalkTraderName = name;
    npc->WalkerExtraItems = items;
  };
  auto needsNothing = [](Npc* npc) { npc->SetSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED, 1); };
  Npc* npc = TradeMgr::AddNpc(level, g_emNpcRichLable::Richest, g_emFightCamp::Friend, takeGoods, needsNothing);
  if (!npc) return nullptr;
  if (auto leaves = npc->AddModifier("Modifier_WaitLeave")) leaves->Duration = WalkTradeStaySec;
  return npc;
}

// Besides the visits that come by themselves; these don't change when the next one is due.
Npc* WalkTraderData::bring(const Str& name, int type, const char* title, int key) {
  using Mode = g_emGameMode;
  Mode mode = GameWatch::Instance()->Mode;
  if (GameMain::Instance->TeachMode || mode == Mode::Build || mode == Mode::Create || mode == Mode::Fight)
    return nullptr;
  Npc* npc = AddTraderNpcOnly(name);
  if (!npc) return nullptr;
  npc->SetTitle(npc->AddTitle(TFMgr::Get(title)));
  npc->SetPostion(key);
  npc->WalkTraderType = type;
  MessageMgr::Instance->AddMessage(MSG_WALK_TRADER, {npc}, npc->GetName());
  return npc;
}

void WalkTraderData::AddSpecialTrader(int key) {
  constexpr int Lost = 1;
  if (Npc* npc = bring(std::to_string(World::Instance->DayCount), Lost, "迷惘的行商", key))
    GameEventMgr::Instance->TriggerEvent(EventId::LostTrader, npc);
}

void WalkTraderData::AddPayTrader(int key) {
  constexpr int Paid = 2;
  // The letter keeps this name apart from the regular ones, which are bare day counts, so he does
  // not share their stock.
  bring("t" + std::to_string(World::RandomRange(5000, 100000)), Paid, "天下行商", key);
}

void WalkTraderData::ResetComeInterval() {
  // A draw of 15 at scale 0.5 gives 7.5, rounded up to 8 days.
  ComeInterval = int(std::ceil(float(World::RandomRange(NextComeDay_Min, NextComeDay_Max + 1)) *
                               RuntimeVar::get_Var()->WalkerIntervalScale));
}

void WalkTraderData::WalkTraderBack(Npc* npc) {
  if (npc->WalkTraderType != 0) return;
  MessageMgr::Instance->RemoveMessage(MSG_WALK_TRADER, {npc});
  name2Trader.Remove(npc->WalkTraderName);
  if (!NextComeDay) return;
  ResetComeInterval();
  NextComeDay->CreateNextCheckDayAndDaySec(ComeInterval);
}

void WalkTraderData::WalkTraderBeenKill(Npc* npc) {
  MessageMgr::Instance->RemoveMessage(MSG_WALK_TRADER, {npc});
  AchievementMgr::unlock(AchievementId::BadForBusiness);
  // Sets the mark and tests its old value at once: a later death still runs the two lines above,
  // but leaves no goods and brings no second message.
  if (std::exchange(KillTrader, 1) > 0) return;
  MessageMgr::Instance->AddMessage(MessageId::TraderKilled, {}, npc->GetName());
  GameEventMgr::Instance->TriggerEvent(EventId::TradeRoadCloses);
  // Draws the goods now if his name was never looked up. The Ref keeps them while the entry in
  // name2Trader is removed below.
  Ref<Trader> trader = CreateUnExistWalkTaderItem(TradeMgr::Instance->GetWalkTradeDef(), npc->WalkTraderName, npc);
  name2Trader.Remove(npc->WalkTraderName);
  if (!trader) return;
  for (auto& good : trader->t4sale) {
    bool stacks = !good->get_ItemName().empty();
    int stack = stacks ? std::max(1, itemDef(good->get_ItemName())->MaxStack) : 1;
    // When mostMadeOf leaves 25 pieces and a stack holds 10, they fall as 10, 10 and 5. Unnamed
    // goods fall one by one.
    for (int left = mostMadeOf(int(good->count), stack); left >= 1; left -= stack)
      drop(npc->Key, good, std::min(left, stack));
  }
}

void WalkTraderData::drop(int key, Trader::Data* good, int count) {
  Map* map = World::Instance->map;
  ItemThing* thing = good->tradeitem ? TradeMgr::Instance->CreateTradeItem(good->tradeitem, count)
                                     : ThingMgr::Instance->AddItemThing(0, good->item, map, count);
  if (thing) map->DropItem(thing, key, {.found = false});
}

bool WalkTraderData::WalkTraderBaipiao(Npc* npc) {
  if (!npc || KillTrader >= 1 || npc->WalkTraderName.empty()) return false;
  Trader* trader = CreateUnExistWalkTaderItem(TradeMgr::Instance->GetWalkTradeDef(), npc->WalkTraderName, npc);
  if (!trader || trader->freeCount >= 1) return false;
  // No treasures and no manuals
  auto isSmall = [](auto& g) { return !g->get_ItemName().empty() || (g->tradeitem && g->tradeitem->Animal); };
  // Equal weights: a good is as likely as the next one, however large its stack.
  auto good = WeightRander::Random(
      trader->t4sale, [&](auto& g) { return isSmall(g) && !g->IsLostItem() && g->count > 0; }, 0,
      [](auto&) { return 1; });
  if (!good) return false;
  drop(npc->Key, good, 1);
  good->count -= 1;
  // Counted only here at the end, so a try that found nothing to give can be repeated.
  ++trader->freeCount;
  return true;
}

Trader* WalkTraderData::CreateUnExistWalkTaderItem(TradeWalkDef* walkDef, const Str& name, Npc* npc) {
  if (name.empty() || !walkDef) return nullptr;
  // Adds an empty entry for a new name and fills it in place. For a known name walkDef and npc
  // change nothing: the stock drawn first stays.
  auto& trader = name2Trader[name];
  if (!trader) {
    trader = new Trader;
    trader->CreateWalkTaderItem(walkDef, npc);
  }
  return trader;
}

}  // namespace Tolvaran

#include "world/trade/walk_trader_data.inc"
