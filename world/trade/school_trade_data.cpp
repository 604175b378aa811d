#include "world/trade/school_trade_data.h"

#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

// --- Definitions ---

void TradeItemPool::GetItems(List<Ref<TradeItem>>& tradeItems) const {
  for (auto& name : V.empty() ? childpools : List<Str>{V})
    if (auto pool = TradeMgr::Instance->GetGoodPool(name)) tradeItems.AddRange(pool->Items);
}

void TradeItemPool::GetRealPoolAndIdx(int idx, Out<Str> pool, Out<int> realidx) const {
  if (!V.empty() || !childpools) {
    pool = V;
    realidx = idx;
    return;
  }
  for (auto& name : childpools) {
    auto child = TradeMgr::Instance->GetGoodPool(name);
    int count = child ? child->Items.Count() : 0;
    if (idx < count) {
      pool = name;
      realidx = idx;
      return;
    }
    idx -= count;
  }
}

List<Ref<TradeItem>> TradeSchoolGood::get_Goods() const {
  auto goods = List<Ref<TradeItem>>::make();
  for (auto& part : {Goods_Eso, Goods_Item, Goods_Fabao, Goods_GAnimal}) goods.AddRange(part);
  return goods;
}

TradeTalkList* TradeTalkDef::GetOpenTalk(g_emSchoolRelationRank r) const {
  using Rank = g_emSchoolRelationRank;
  if (r == Rank::None) return nullptr;
  return r <= Rank::Hostility ? Hate : r <= Rank::Neutral ? Normal : Like;
}

// --- One sect ---

namespace {

constexpr float Endless = 9999;

// The same goods in every run: drawn by the sect's own number.
List<Ref<TradeItem>> goodsOf(SchoolTradeDef* def, int number) {
  if (!def->Goods) return List<Ref<TradeItem>>::make();
  auto goods = def->Goods->get_Goods();
  for (auto& pool : def->Goods->Pool) {
    auto candidates = List<Ref<TradeItem>>::make();
    pool->GetItems(candidates);
    for (int i = 0; i < pool->Count; ++i) {
      auto drawn = WeightRander::Random(
          candidates, [&](auto& item) { return !goods.Contains(item); }, number,
          [](auto& item) { return item->get_Weight(); });
      if (drawn) goods.Add(drawn);
    }
  }
  return goods;
}

}  // namespace

void SchoolTradeData::Data::UpdateItemList(SchoolTradeDef* def) {
  if (tradeitems) return;
  tradeitems = goodsOf(def, SaveV);
  for (auto& item : tradeitems) {
    Str key = item->GetKey();
    if (itemcount.ContainsKey(key)) continue;
    auto range = item->GetInitCount();
    itemcount[key] = range ? float(World::RandomRange(int(range->Min), int(range->Max))) : 0;
  }
}

void SchoolTradeData::Data::refill(TradeItem* item, int day, double sec) {
  auto def = TradeMgr::Instance->GetTradeCount(item->CountName);
  TradeCount* rule = def ? def->BuyCount.get() : nullptr;
  if (!rule) return;
  float& count = itemcount[item->GetKey()];
  if (rule->NoLimit >= 1) {
    count = Endless;
    return;
  }
  double more = rule->AddPerDay != 0 ? rule->AddPerDay * (day - lastday) : rule->AddPerSec * (sec - lastsec);
  if (more == 0) return;
  int limit =
      item->InitTradeCount && item->InitTradeCount->CountLimit ? item->InitTradeCount->CountLimit : rule->CountLimit;
  count += float(more);
  if (limit > 0) count = std::min(count, float(limit));
}

int SchoolTradeData::Data::get_CanUseFriendPoint() const {
  return FriendPoint + TradeMgr::Instance->SchoolTrade->FreeGlobalFriendPoint;
}

void SchoolTradeData::Data::AddFriendPoint(int add) {
  FriendPoint += add;
  AchievementMgr::check(g_emAchievementCountKind::SchoolLikePoint, float(get_CanUseFriendPoint()),
                        std::to_string(SchId));
}

void SchoolTradeData::Data::SetOpenBorder(bool isopen) {
  if (OpenBorder == int(isopen)) return;
  OpenBorder = isopen;
  EventMgr::Instance->EventTrigger(g_emEvent::SchoolOpenBorder, nullptr, {Value(SchId), Value(isopen)});
}

List<Ref<TradeItem>> SchoolTradeData::Data::GetTradeItems() {
  if (allrandomitems.empty()) return tradeitems;
  auto all = tradeitems.copy();
  all.AddRange(allrandomitems);
  return all;
}

void SchoolTradeData::Data::RemoveAllRandom() {
  for (auto& item : allrandomitems) itemcount.Remove(item->GetKey());
  allrandomitems.Clear();
}

void SchoolTradeData::Data::AddARItem(const Str& itemName, int count) {
  for (auto& item : GetTradeItems())
    if (item->ItemName == itemName) return;
  auto item = make<TradeItem>();
  item->ItemName = itemName;
  allrandomitems.Add(item);
  AddCount(item, float(count));
}

// --- All ---

SchoolTradeData::Data* SchoolTradeData::Get(int school, bool createIfNull) {
  if (!createIfNull) return schooldata.get(school);
  auto& data = schooldata[school];
  if (!data) {
    data = new Data;
    data->SchId = school;
    auto def = SchoolGlobleMgr::Instance->GetSchoolData(school);
    data->OpenBorder = def && def->DefOpen > 0;
    data->SaveV = World::RandomRange(100000, 600000);
  }
  return data;
}

void SchoolTradeData::UpdateData(SchoolTradeDef* def) {
  Data* data = Get(int(Value(def->Name).toWhole()));
  int day = World::Instance->DayCount;
  double sec = World::Instance->TolSecondD;
  data->UpdateItemList(def);
  for (auto& item : data->tradeitems) data->refill(item, day, sec);
  if (def->Gong && day >= data->nextsetgday) {
    int rhythm = def->Gong->ResetDay;
    if (rhythm > 0) data->nextsetgday += rhythm * ((day - data->nextsetgday) / rhythm + 1);
    data->RemoveAllRandom();
    for (int i = 0; i < def->AllRandomCount; ++i) {
      Str name = ThingMgr::Instance->RandomItemDefname();
      ThingDef* item = name.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, name);
      if (item && item->Item && item->Item->Prices) data->AddARItem(name, item->Item->Prices->BaseCount);
    }
  }
  data->lastsec = sec;
  data->lastday = day;
}

// --- Borrowed people and treasures ---

// Whoever lent it takes offence.
void SchoolTradeData::lose(Thing* thing, bool npc) {
  AddFriendPoint(thing->RentFrom, -thing->LostFriendPoint);
  SchoolMgr::Instance->AddSchoolRelation(thing->RentFrom, -float(thing->LostRelation));
  auto text = npc ? "{0}派遣过来支援的{1}已身受重伤，他们非常不悦，人情减少{2}点，好感度降低{3}。"
                  : "从{0}租来的{1}已损坏，他们非常不悦，人情减少{2}点，好感度降低{3}。";
  Stage::Get().ShowStory(TFMgr::Get("好感度降低"),
                         formatText(TFMgr::Get(text), SchoolGlobleMgr::Instance->GetSchoolName(thing->RentFrom),
                                    thing->GetName(), thing->LostFriendPoint, thing->LostRelation));
}

void SchoolTradeData::RentNpcLostAct(Npc* npc) {
  if (npc->RentFrom <= 0) return;
  npc->RemoveModifier("Modifier_WaitLeave");
  lose(npc, true);
}

void SchoolTradeData::RentNpcReturn(Npc* npc) {
  if (npc->RentFrom > 0) --Get(npc->RentFrom)->RentMan;
}

void SchoolTradeData::RentFabaoReturn(ItemThing* thing) {
  TradeMgr::Instance->SchoolTrade->Get(thing->RentFrom)->RetSuc = 1;
}

void SchoolTradeData::RentFabaoOnDestroy(ItemThing* thing) {
  if (thing->RentFrom <= 0) return;
  Data* data = Get(thing->RentFrom);
  --data->RentFB;
  if (!std::exchange(data->RetSuc, 0)) lose(thing, false);
}

}  // namespace Tolvaran

#include "world/trade/school_trade_data.inc"
