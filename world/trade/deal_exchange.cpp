// The goods of a deal leave the player's stock and arrive in the trade areas.
#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_trade.h"
#include "map/map.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/deal.h"

namespace Tolvaran {

namespace {

void putDown(ItemThing* thing, int key) { World::Instance->map->DropItem(thing, key, {.click = true}); }

void countTrade(const List<Str>& what) {
  if (TreasureBookMgr::Instance) TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Trade, 1, what);
}

// The seat of a sect shows how it stands with the player.
void announceStanding() { EventMgr::Instance->EventTrigger(g_emEvent::PlaceUpdate); }

}  // namespace

bool Deal::HasTradeArea() {
  return AreaMgr::Instance->CheckArea([](AreaBase* area) { return as<AreaTrade>(area) != nullptr; });
}

Str Deal::howToGetTradeArea() { return TFMgr::Get("在“建造”的“区划”里可划出一块。"); }

// Goods have a button for it once the sect is founded.
Str Deal::howGoodsGetThere() {
  return SchoolMgr::Instance->Created ? TFMgr::Get("选中货物，再按“交易区”，便会有人搬去。")
                                      : TFMgr::Get("开宗立派以前，把它划在货物所在的地方。");
}

// Doesn't ask verdict() itself; that is up to the caller.
void Deal::commit() {
  // Paid first, while the partner's counts are still those that the deal was priced with. The
  // clamp keeps a negative cost from earning favours.
  if (school_) school_->AddFriendPoint(-std::max(cost().favours, 0));
  auto bought = List<int>::make();
  for (auto& ware : taken)
    if (ware.chosen > 0) receive(ware, bought);
  auto sold = handOver();
  countTrade(trader_ ? List<Str>{"WalkTrader"} : List<Str>());
  TradeMgr::Instance->ShowTradeEffect(sold, bought);
  if (school_) announceStanding();
}

// Only for a deal with a sect. The answer is the highest Gift reached, so the order of that enum
// matters to each std::max here.
Deal::Gift Deal::giveAsGift() {
  int id = school_->SchId;
  PlayerNews::light(IllHandType::Tessvar, IllHandLabel::School, std::to_string(id));
  // The loop below still reads name and chosen, so handOver() must leave them as they are.
  TradeMgr::Instance->ShowTradeEffect(handOver(), nullptr);
  ++SchoolGlobleMgr::Instance->GetSchoolPower(id)->GiftCount;
  auto& trade = *TradeMgr::Instance->SchoolTrade;
  auto& tasks = *TradeMgr::Instance->SchoolTask;
  Gift gift = Gift::SinglePieces;
  for (auto& ware : given) {
    if (ware.chosen < 1 || !ware.isCounted()) continue;
    gift = std::max(gift, tasks.GiveGiftTask(id, ware.name, ware.chosen) ? Gift::HelpsTask : Gift::Goods);
    int wish = trade.GetSchoolLikeIdx(ware.name, id);
    if (wish < 0) continue;
    trade.FinishSchoolLike(id, wish);
    // A plain assignment will do, as this is the highest value and no later std::max can lower it.
    gift = Gift::MeetsWish;
  }
  // Asked after the loop, so that a task that needs two kinds of goods can end with one gift that
  // holds both.
  if (tasks.CheckTaskFinish(id) > 0) gift = std::max(gift, Gift::EndsTask);
  SchoolMgr::Instance->AddSchoolRelation(id, 0);  // from now on they know each other
  if (gift == Gift::MeetsWish && TreasureBookMgr::Instance)
    TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Special, 1, {"FinishBaiShanLike"});
  announceStanding();
  return gift;
}

// Takes the chosen goods out of the player's stock, notes them with the partner as sold and
// answers the places they came from, for the trade effect.
List<int> Deal::handOver() {
  auto keys = List<int>::make();
  for (auto& ware : given) {
    if (ware.chosen < 1) continue;
    ware.own->CostItem(ware.chosen, keys);
    partner().AddHaveSaleCount(ware.name, ware.chosen);
  }
  return keys;
}

void Deal::receive(const Ware& ware, List<int>& keys) {
  // A rented person isn't a thing to put down: no place is added to keys, and the trade isn't
  // counted under a ware's name.
  if (ware.rent) {
    TradeMgr::Instance->SchoolTrade->RentNpc(school_->SchId, ware.rent);
    return;
  }
  if (ware.kind == WareKind::BuyGong) {
    school_->gongs.Remove(ware.name);
    // One piece needs one place, hence the first entry; the empty name keeps it from joining a
    // pile.
    int key = TradeMgr::GetTradeDropKey({}, 1, 1)[0].key;
    putDown(ThingMgr::Instance->AddGongItem(0, ware.name), key);
    keys.Add(key);
    return;
  }
  if (ware.kind == WareKind::OpenBorder) {
    school_->SetOpenBorder(true);
  } else {
    // The partner's stock shrinks by what was bought, while the tally of purchases grows.
    partner().AddCount(ware.good, -float(ware.chosen));
    partner().AddHaveBuyCount(ware.name, ware.chosen);
    receiveGoods(ware, keys);
  }
  countTrade({ware.name});
}

void Deal::receiveGoods(const Ware& ware, List<int>& keys) {
  // Stays 1 for whatever isn't a plain item, so that such pieces aren't stacked.
  int stack = 1;
  Str joins;
  if (ware.good->get_Kind() == TradeItem::Kind::Item) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, ware.name);
    school_ ? DifficultyMgr::Instance->SetSchoolBuy(def->Rate) : DifficultyMgr::Instance->SetWalkerBuy(def->Rate);
    stack = std::max(def->MaxStack, 1);
    // Only goods without extra data may join a pile of the same name; on a pile, that data would
    // be lost.
    if (!ware.good->ItemExtraInfo) joins = def->Name;
  }
  for (auto& place : TradeMgr::GetTradeDropKey(joins, ware.chosen, stack)) {
    if (place.thing) {
      // Subtracting a negative count makes the pile that lies there larger.
      place.thing->SubCount(-place.count);
    } else if (ItemThing* thing = TradeMgr::Instance->CreateTradeItem(ware.good, place.count)) {
      putDown(thing, place.key);
      // A treasure from a sect is only lent, so it is registered with the sect once the thing
      // exists.
      if (school_ && ware.good->FabaoData) SchoolTradeData::RentFabao(school_, thing, ware.good->FabaoData);
    }
    keys.Add(place.key);
  }
}

}  // namespace Tolvaran
