/*
 * Keeps what a foreign sect has in stock, what favours it owes and what it has lent to the player.
 * UpdateData drives the trade side: it builds the fixed goods once, refills their counts for the
 * time passed, and redraws gongs and random goods when their day comes. The state lies in one
 * saved Data record per sect, made by Get. Its SaveV seeds the fixed goods and the gongs, so a
 * loaded game offers the same ones. Lending writes the sect and the penalties onto the person or
 * treasure itself, and the loss methods read them back from there.
 */
#include "world/trade/school_trade_data.h"

#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/scripting.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_base.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/steps/item_steps.h"
#include "things/thing_mgr.h"
#include "world/enums/school_relation_rank.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

class Data;

// --- Definitions ---

void TradeItemPool::GetItems(List<Ref<TradeItem>> tradeItems) const {
  for (auto& name : V.empty() ? childpools : List<Str>{V})
    if (auto pool = TradeMgr::Instance->GetGoodPool(name)) tradeItems.AddRange(pool->Items);
}

// Turns a place in the list that GetItems builds into a pool and a place in that pool, so both
// must walk the child pools in the same order. With children of 3 and 5 goods, idx 4 passes the
// first (4 - 3 = 1) and gives the second pool, place 1. An idx beyond the last child leaves both
// results unset.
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

// The weakest first. Loading the game anew does not change the offer.
List<Str> drawGongs(int school, int count, int seed) {
  constexpr auto Own = GMathUtl::RandomType::emTrade;
  List<Str> left = PracticeMgr::Instance->RGongMgr->GetSchoolGongs(school).copy();
  std::vector<Str> drawn;
  World::SetRander(Own, new Dwy::GRandom(uint32_t(seed)));
  for (; count > 0 && !left.empty(); --count) {
    int which = World::RandomRange(0, left.Count(), Own);
    drawn.push_back(left[which]);
    left.RemoveAt(which);
  }
  // Takes the seeded generator away, so that later draws of this kind don't carry on from the
  // sect's number.
  World::SetRander(Own, nullptr);
  // A gong is made when it is first asked for, and a sort asks in an order that is the compiler's.
  std::map<std::string, int> levels;
  for (auto& name : drawn) levels[name.str()] = int(PracticeMgr::Instance->GetGongDef(name)->Level);
  std::ranges::stable_sort(drawn, {}, [&](const Str& name) { return levels[name.str()]; });
  auto gongs = List<Str>::make();
  for (auto& name : drawn) gongs.Add(name);
  return gongs;
}

TradeTalkList* TradeTalkDef::GetOpenTalk(g_emSchoolRelationRank r) const {
  using Rank = g_emSchoolRelationRank;
  if (r == Rank::None) return nullptr;
  // Each bound includes its own rank, so Hostility still gets Hate and Neutral still gets Normal;
  // this leans on the enum's values rising with friendliness.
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
    for (int i = 0; i < std::min(pool->Count, MostMade); ++i) {
      // The filter looks at goods as it stands now, so a thing drawn in an earlier round or listed
      // as fixed can't come up again, though the rounds all pass the same number. A round that
      // draws nothing adds nothing: three candidates and a Count of 5 give three goods at most.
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
  // tradeitems isn't saved, so it is built once after a load, while itemcount is saved; the stock
  // from the save is therefore kept below, and just goods without a count get a first one.
  if (tradeitems) return;
  tradeitems = goodsOf(def, SaveV);
  for (auto& item : tradeitems) {
    Str key = item->GetKey(), former = item->shownKey();
    // The count moves to the new key before the ContainsKey test below; otherwise the goods would
    // look new and get a fresh stock.
    if (float count; former != key && itemcount.TryGetValue(former, count)) {  // in older saves
      itemcount[key] = count;
      itemcount.Remove(former);
    }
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
  // A daily rate goes before a rate by the second. At 2 a day, 3 days after lastday, a count of 7
  // grows by 6 to 13, and a limit of 10 cuts it back to 10. The count is a float, so that parts of
  // a piece add up over many short updates.
  double more = rule->AddPerDay != 0 ? rule->AddPerDay * (day - lastday) : rule->AddPerSec * (sec - lastsec);
  if (more == 0) return;
  int limit =
      item->InitTradeCount && item->InitTradeCount->CountLimit ? item->InitTradeCount->CountLimit : rule->CountLimit;
  count += float(more);
  if (limit > 0) count = std::min(count, float(limit));
}

bool SchoolTradeData::Data::HasLiveLeader() const {
  return Leader && Leader->lseed != 0 && !SchoolGlobleMgr::Instance->IsJianghuNpcDie(Leader->lseed);
}

SchoolTradeData::SchoolLeader* SchoolTradeData::Data::FindLeader() {
  if (HasLiveLeader()) return Leader;
  constexpr int Stage = int(g_emGongStageLevel::God2), BehindTheElders = 20;
  auto& people = *JianghuMgr::Instance;
  // A successor starts with an empty hsFinishLike, so his wishes are all open, whatever the former
  // leader had been given.
  Leader = new SchoolLeader;
  Leader->lseed =
      people.GetRandomSchoolNpcLSeeds(SchId, 1, Stage, Stage, {}, BehindTheElders, false, /*norandom=*/true)[0];
  Ref<JianghuNpcDef> def = people.GetJHNpcDataBySeed(Leader->lseed);
  Leader->name = def->fullName();
  Leader->like = def->LikeItems.copy();
  if (people.IsKnowNpc(Leader->lseed))
    DifficultyMgr::Instance->UpdateLeaderFavour();
  else
    people.AddKnowNpcData(Leader->lseed);
  return Leader;
}

void SchoolTradeData::Data::FinishLike(int idx) {
  if (Leader) Leader->hsFinishLike.Add(idx);
}

int SchoolTradeData::Data::get_CanUseFriendPoint() const {
  return FriendPoint + TradeMgr::Instance->SchoolTrade->FreeGlobalFriendPoint;
}

void SchoolTradeData::Data::AddFriendPoint(int add) {
  // add may be negative, as when something lent is lost; the shared FreeGlobalFriendPoint isn't
  // touched, so FriendPoint itself can fall below zero.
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
  // Goods already on offer are left alone, so a random draw doesn't add to the stock of fixed
  // goods.
  for (auto& item : GetTradeItems())
    if (item->ItemName == itemName) return;
  auto item = make<TradeItem>();
  item->ItemName = itemName;
  allrandomitems.Add(item);
  AddCount(item, float(count));
}

// --- All ---

void SchoolTradeData::Step() {
  if (!AskTrade) {
    AskTrade = new ThingStep::DayCheck;
    AskTrade->CreateNextCheckDayAndDaySec(0);
  }
  if (AskTrade->Check(SchoolRandomBuyWaitDay)) Trade2Player();
}

// One of the sects that were given presents may ask for something.
void SchoolTradeData::Trade2Player() {
  std::vector<int> friends;
  for (int id : SchoolGlobleMgr::PureSchoolIds)
    if (TradeMgr::Instance->IsSchoolValid(id) && SchoolGlobleMgr::Instance->giftsTo(id) > 0) friends.push_back(id);
  if (friends.empty()) return;
  int asker = friends[World::RandomRange(0, int(friends.size()))];
  TradeMgr::Instance->RandomBuy(SchoolRandomBuyRate, SchoolRandomBuyNeedValue, asker, nullptr);
}

SchoolTradeData::Data* SchoolTradeData::Get(int school, bool createIfNull) {
  if (!createIfNull) return schooldata.get(school);
  auto& data = schooldata[school];
  if (!data) {
    data = new Data;
    data->SchId = school;
    auto def = SchoolGlobleMgr::Instance->GetSchoolData(school);
    data->OpenBorder = def && def->DefOpen > 0;
    // Drawn once and saved with the sect; a new value would change its whole offer.
    data->SaveV = World::RandomRange(100000, 600000);
  }
  return data;
}

void SchoolTradeData::UpdateData(SchoolTradeDef* def) {
  Data* data = Get(int(Value(def->Name).toWhole()));
  int day = World::Instance->DayCount;
  double sec = World::Instance->TolSecondD;
  // Has to come first: the refill walks this list, and a first stock needs to be there to grow.
  data->UpdateItemList(def);
  for (auto& item : data->tradeitems) data->refill(item, day, sec);
  if (def->Gong && day >= data->nextsetgday) {
    int rhythm = def->Gong->ResetDay;
    // Jumps past day in whole periods, however many were missed. With ResetDay 30, nextsetgday 0
    // and day 65 it adds 30 * (65 / 30 + 1) = 90. The seed below takes this new date, 90 * 531 =
    // 47790 more than SaveV, so it changes from period to period and yet doesn't depend on the day
    // of the visit.
    if (rhythm > 0) data->nextsetgday += rhythm * ((day - data->nextsetgday) / rhythm + 1);
    data->gongs = drawGongs(data->SchId, def->Gong->Count, data->SaveV + data->nextsetgday % 1000 * 531);
    data->RemoveAllRandom();
    // Counts tries, not goods: an empty name, an item without prices or one already on offer uses
    // up its try.
    for (int i = 0; i < std::min(def->AllRandomCount, MostMade); ++i) {
      Str name = ThingMgr::Instance->RandomItemDefname();
      ThingDef* item = name.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, name);
      if (item && item->Item && item->Item->Prices) data->AddARItem(name, item->Item->Prices->BaseCount);
    }
  }
  // Set after the refill, which measures the time passed from the old values.
  data->lastsec = sec;
  data->lastday = day;
}

int SchoolTradeData::GetSchoolLikeIdx(const Str& item, int school) {
  SchoolLeader* leader = Get(school)->FindLeader();
  int index = leader->like.IndexOf(item);
  return leader->hsFinishLike.Contains(index) ? -1 : index;
}

void SchoolTradeData::FinishSchoolLike(int school, int likeidx) {
  auto leader = Scripting::existing(Get(school), school).FindLeader();
  if (!leader || leader->hsFinishLike.Contains(likeidx)) return;
  Get(school)->FinishLike(likeidx);
  SchoolTradeDef* def = &Scripting::existing(TradeMgr::Instance->GetSchoolTradeDef(school), school);
  AddFriendPoint(school, def->LikeFriendPoint);
  float before = SchoolMgr::Instance->GetSchoolRelation(school);
  // AddSchoolRelation returns the new standing, so the story shows what was really gained: from 95
  // to 100 is 5, whatever LikeRelation says.
  float gain = SchoolMgr::Instance->AddSchoolRelation(school, float(def->LikeRelation)) - before;
  Stage::Get().ShowStory(
      TFMgr::Get("投其所好"),
      formatText(TFMgr::Get("{0}的掌门很喜欢我们送的礼物。人情+{1}，好感度+{2}"),
                 SchoolGlobleMgr::Instance->GetSchoolName(school), def->LikeFriendPoint, int(std::round(gain))));
  AchievementMgr::unlock(AchievementId::JustTheThing);
}

// --- Borrowed people and treasures ---

Npc* SchoolTradeData::RentNpc(int school, TradeSchoolRent* rent) {
  int stage = int(GameDefine::GetGongStageLevel(rent->GLevel));
  int among = World::RandomRange(1000, 2001);
  auto drawn = JianghuMgr::Instance->GetRandomSchoolNpcLSeeds(school, 1, stage, stage, {}, among, true);
  Npc* npc = drawn.empty() ? nullptr : JianghuMgr::Instance->GetNpc(drawn[0]);
  // Leaving here changes nothing about the sect; the leave, the penalties and the count are set
  // once it is certain that somebody comes.
  if (!npc) return nullptr;
  SchoolGlobleMgr::Instance->AddJianghuNpcLeave(drawn[0]);
  npc->RentFrom = school;
  npc->LostFriendPoint = rent->LostFriendPoint;
  npc->LostRelation = rent->LostRelation;
  ++Get(school)->RentMan;
  TradeMgr::ShowUp(npc, g_emFightCamp::Player);
  if (auto stay = npc->AddModifier("Modifier_WaitLeave")) stay->Duration = rent->RentDay * DaySeconds;
  SchoolMgr::Instance->UpdateCount();
  AchievementMgr::unlock(AchievementId::HelpingHand);
  CheckRentNpcAchievement();
  return npc;
}

void SchoolTradeData::CheckRentNpcAchievement() const {
  int lenders = 0;
  // Counts sects, not people: three guests from one sect make one.
  for (auto& [id, data] : schooldata) lenders += data->RentMan > 0;
  AchievementMgr::check(g_emAchievementCountKind::RentSchoolMember, float(lenders));
}

// A sect takes offence when something or somebody that it lent is lost.
void SchoolTradeData::lose(Thing* thing, bool npc) {
  AddFriendPoint(thing->RentFrom, -thing->LostFriendPoint);
  SchoolMgr::Instance->AddSchoolRelation(thing->RentFrom, -float(thing->LostRelation));
  auto text = npc ? "{0}派遣过来支援的{1}已身受重伤，他们非常不悦，人情减少{2}点，好感度降低{3}。"
                  : "从{0}租来的{1}已损坏，他们非常不悦，人情减少{2}点，好感度降低{3}。";
  Stage::Get().Choose(formatText(TFMgr::Get(text), SchoolGlobleMgr::Instance->GetSchoolName(thing->RentFrom),
                                 thing->GetName(), thing->LostFriendPoint, thing->LostRelation),
                      TFMgr::Get("好感度降低"), {TFMgr::Get("确定")}, [](int) {});
}

void SchoolTradeData::RentNpcLostAct(Npc* npc) {
  if (npc->RentFrom <= 0) return;
  npc->RemoveModifier("Modifier_WaitLeave");
  lose(npc, true);
}

// Also if he has died: his grave stays.
void SchoolTradeData::RentNpcReturn(Npc* npc) {
  if (npc->RentFrom <= 0) return;
  // Counted anew rather than lowered by one, so a second call for the same person does no harm. He
  // is left out by hand because he may still stand in NpcList.
  int& lent = Get(npc->RentFrom)->RentMan = 0;
  for (auto& other : ThingMgr::Instance->NpcList)
    lent += other != npc && other->RentFrom == npc->RentFrom && other->IsValid && !other->IsCorpse;
  SchoolMgr::Instance->UpdateCountNextStep();
}

void SchoolTradeData::RentFabao(Data* schooldata, ItemThing* fabao, TradeFabao* fbData) {
  fabao->RentFrom = schooldata->SchId;
  fabao->LostFriendPoint = fbData->LostFriendPoint;
  fabao->LostRelation = fbData->LostRelation;
  ++schooldata->RentFB;
  auto loan = make<ThingStep::ReturnFbToRent>();
  loan->Dur = float(fbData->RentDay) * DaySeconds;
  loan->ReturnSec = World::Instance->TolSecondD + loan->Dur;
  fabao->AddStep(loan);
}

void SchoolTradeData::RentFabaoReturn(ItemThing* thing) {
  TradeMgr::Instance->SchoolTrade->Get(thing->RentFrom)->RetSuc = 1;
}

void SchoolTradeData::RentFabaoOnDestroy(ItemThing* thing) {
  if (thing->RentFrom <= 0 || onSpecialMap()) return;  // at home it is seen what is missing
  Data* data = Get(thing->RentFrom);
  --data->RentFB;
  // RetSuc marks that the sect got its treasure back; exchange clears it, so that the next one
  // destroyed counts as lost unless it is marked too.
  if (!std::exchange(data->RetSuc, 0)) lose(thing, false);
}

}  // namespace Tolvaran

#include "world/trade/school_trade_data.inc"
