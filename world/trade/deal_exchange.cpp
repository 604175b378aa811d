// The goods of a deal leave the player's stock and arrive in the trade areas.
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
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

constexpr float GourdSeconds = 7.5f;

Map* map() { return World::Instance->map; }
ItemThing* itemAt(int key) { return as<ItemThing>(map()->Things->GetThingAtGrid(key, g_emThingType::Item)); }

std::vector<int> tradeCells() {
  std::vector<int> cells;
  for (auto& area : AreaMgr::Instance->GetAreas("Trade"))
    for (int key : area->m_lisGrids) cells.push_back(key);
  return cells;
}

void putDown(ItemThing* thing, List<int>& keys) {
  if (!thing) return;
  auto cells = tradeCells();
  auto free = std::ranges::find_if_not(cells, itemAt);
  int key = free != cells.end() ? *free : cells.empty() ? map()->RandomBronGrid() : cells[cells.size() / 2];
  map()->DropItem(thing, key, true, true, false, true);
  keys.Add(key);
}

// Onto stacks that lie there already; answers how many found no room.
int topUp(ThingDef* def, int count, List<int>& keys) {
  for (int key : tradeCells()) {
    ItemThing* stack = itemAt(key);
    if (!stack || stack->def != def || stack->get_Rate() != def->Rate) continue;
    int more = std::min(count, def->MaxStack - stack->Count);
    if (more < 1) continue;
    stack->SubCount(-more);
    count -= more;
    keys.Add(key);
  }
  return count;
}

void countTrade(const List<Str>& what) {
  if (TreasureBookMgr::Instance) TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Trade, 1, what);
}

// The seat of a sect shows how it stands with the player.
void announceStanding() { EventMgr::Instance->EventTrigger(g_emEvent::PlaceUpdate); }

// A gourd over the goods pours out what was bought, or else swallows what was given.
void showExchange(const List<int>& sold, const List<int>& bought) {
  if (sold.empty()) return;
  auto& stage = Stage::Get();
  Vec3 gourd = GridMgr::Inst->Grid2Pos(sold[0]);
  Color white(1, 1, 1, 1);
  stage.ShowEffect(Str(bought.empty() ? "Effect/System/hulu_xi" : "Effect/System/hulu_tu"), gourd, GourdSeconds);
  for (int key : bought) stage.Fly(gourd, GridMgr::Inst->Grid2Pos(key), white, {});
  if (bought.empty())
    for (int key : sold) stage.Fly(GridMgr::Inst->Grid2Pos(key), gourd, white, {});
}

}  // namespace

bool Deal::HasTradeArea() { return !tradeCells().empty(); }

void Deal::commit() {
  if (school_) school_->AddFriendPoint(-std::max(cost().favours, 0));
  auto sold = handOver();  // first, which makes room
  auto bought = List<int>::make();
  for (auto& ware : taken)
    if (ware.chosen > 0) receive(ware, bought);
  countTrade(trader_ ? List<Str>{"WalkTrader"} : List<Str>());
  showExchange(sold, bought);
  if (school_) announceStanding();
}

Deal::Gift Deal::giveAsGift() {
  int id = school_->SchId;
  PlayerNews::light(IllHandType::Tessvar, IllHandLabel::School, std::to_string(id));
  showExchange(handOver(), {});
  ++SchoolGlobleMgr::Instance->GetSchoolPower(id)->GiftCount;
  auto& trade = *TradeMgr::Instance->SchoolTrade;
  auto& tasks = *TradeMgr::Instance->SchoolTask;
  Gift gift = Gift::SinglePieces;
  for (auto& ware : given) {
    if (ware.chosen < 1 || !ware.isCounted()) continue;
    gift = std::max(gift, tasks.GiveGiftTask(id, ware.name, ware.chosen) ? Gift::HelpsTask : Gift::Goods);
    int wish = trade.GetSchoolLikeIdx(id, ware.name);
    if (wish < 0) continue;
    trade.FinishSchoolLike(id, wish);
    gift = Gift::MeetsWish;
  }
  if (tasks.CheckTaskFinish(id) > 0) gift = std::max(gift, Gift::EndsTask);
  SchoolMgr::Instance->AddSchoolRelation(id, 0);  // from now on they know each other
  if (gift == Gift::MeetsWish && TreasureBookMgr::Instance)
    TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Special, 1, {"FinishBaiShanLike"});
  announceStanding();
  return gift;
}

List<int> Deal::handOver() {
  auto keys = List<int>::make();
  for (auto& ware : given) {
    if (ware.chosen < 1) continue;
    ware.own->CostItem(ware.chosen, &keys);
    partner().AddHaveSaleCount(ware.name, ware.chosen);
  }
  return keys;
}

void Deal::receive(const Ware& ware, List<int>& keys) {
  if (ware.rent) {
    TradeMgr::Instance->SchoolTrade->RentNpc(school_->SchId, ware.rent);
    return;
  }
  if (ware.kind == WareKind::BuyGong) {
    school_->gongs.Remove(ware.name);
    return putDown(ThingMgr::Instance->AddGongItem(0, ware.name), keys);
  }
  if (ware.kind == WareKind::OpenBorder) {
    school_->SetOpenBorder(true);
  } else {
    partner().AddCount(ware.good, -float(ware.chosen));
    partner().AddHaveBuyCount(ware.name, ware.chosen);
    receiveGoods(ware, keys);
  }
  countTrade({ware.name});
}

void Deal::receiveGoods(const Ware& ware, List<int>& keys) {
  int left = ware.chosen, stack = 1;
  if (ware.good->get_Kind() == TradeItem::Kind::Item) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, ware.name);
    school_ ? DifficultyMgr::Instance->SetSchoolBuy(def->Rate) : DifficultyMgr::Instance->SetWalkerBuy(def->Rate);
    stack = std::max(def->MaxStack, 1);
    if (!ware.good->ItemExtraInfo) left = topUp(def, left, keys);
  }
  for (; left > 0; left -= stack) {
    ItemThing* thing = TradeMgr::Instance->CreateTradeItem(ware.good, std::min(left, stack));
    putDown(thing, keys);
    if (thing && school_ && ware.good->FabaoData) SchoolTradeData::RentFabao(school_, thing, ware.good->FabaoData);
  }
}

}  // namespace Tolvaran
