// Before a sale: its bidders and its lots are drawn, and some lots are veiled.
#include <set>

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/random/weight_random.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"
#include "defs/most_made.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "things/item_defs.h"
#include "world/auctions/auction_data.h"
#include "world/auctions/trade_auction.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/sect_numbers.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using Customer = AuctionData::Customer;
using Lots = List<Ref<AuctionItem>>;
using Seats = List<Ref<Customer>>;
constexpr int HintsShown = 2;
// Reaches GetLike through SpecFlagLike. For a lot worth 1000 at a price of 1000, a raise of 1000
// still has a rate of 10 * 1000 / 2000 = 5 before the purse is weighed.
constexpr float LikeOfTaskItem = 10;
constexpr int FirstEnvoy = 21, LastEnvoy = 30;  // indexes among a sect's people

template <class T>
List<T> drawn(const List<T>& from, int count) {
  auto some = List<T>::make();
  MultiRandom::GetMulti(from, count, some);
  return some;
}
template <class T>
List<T> shuffled(const List<T>& all) {
  return drawn(all, all.Count());
}

void report(const TradeAuction& sale, const char* problem, const Str& name = "") {
  KLog::Err("Settings/Trade/Auction, {0}: {1}{2}", sale.Name, problem, name);
}

// --- Bidders ---

float valueOf(const MinMaxTxtValue* value) {
  if (!value) return 0;
  // With both bounds at 0, V stands as it is; otherwise they are factors, so V 1000 with 0.8 and
  // 1.2 gives 800 to 1200. A missing value gives 0, and a customer with no gold gets no raise past
  // the purse check in CheckAdd.
  return value->Min == 0 && value->Max == 0 ? value->V : value->V * World::RandomRange(value->Min, value->Max);
}

// A row is a label and names, with commas between them.
Str nameFrom(const Str& file, int row) {
  auto table = DefsLoader::LoadTab("Settings/Display/NpcName/TradeName/" + file.str(), true);
  const std::string* cell = table ? table->cell(row + 1, 1) : nullptr;
  auto names = splitText(cell ? std::string_view(*cell) : "", ",");
  // Entry 0 is the label, so the draw starts at 1 and a row needs at least two entries.
  if (names.size() >= 2) return names[World::RandomRange(1, int(names.size()))];
  KLog::Err("Settings/Display/NpcName/TradeName/{0}, row {1}: no names", file, row + 1);
  return {};
}

// Family and given name are drawn separately, and each falls back to the general human names when
// its own table is not set or yields nothing.
Str randomName(const AuctionNpc& kind, int school, g_emNpcSex sex) {
  int row = sex == g_emNpcSex::Male ? 0 : 1;
  auto part = [&](const Str& bySchool, const Str& bySex) {
    // Sect tables hold two rows for each sect, male first: a woman of sect 3 has row (3 - 1) * 2 +
    // 1 = 5. A sect table that yields nothing does not lead on to the table by sex.
    if (school >= 1 && !bySchool.empty()) return nameFrom(bySchool, (school - 1) * 2 + row);
    return bySex.empty() ? Str() : nameFrom(bySex, row);
  };
  Str family = part(kind.SchoolPrefix, kind.NamePrefix);
  if (family.empty()) family = NpcMgr::Instance->GetRandomPrefixName("Human", sex);
  Str given = part(kind.SchoolSuffix, kind.NameSuffix);
  if (given.empty()) given = NpcMgr::Instance->GetRandomSuffixName("Human", sex);
  return TFMgr::Instance->GetNpcFullName(family, given);
}

// The lowest relation wins, and on a tie the one met first stays. Sects from FirstFounded on are
// left out. The result is -1 if the sect has no power record or no candidate.
int worstEnemyOf(int school) {
  int worst = -1;
  if (SchoolPower* power = SchoolGlobleMgr::Instance->GetSchoolPower(school))
    for (auto& [other, relation] : power->Relation)
      if (other >= 1 && other < SectNumber::FirstFounded && other != school)
        if (worst < 0 || relation < power->Relation.get(worst)) worst = other;
  return worst;
}

void makeEnvoy(Customer& customer, int school) {
  auto& sects = *SchoolGlobleMgr::Instance;
  auto seeds = sects.GetRandomSchoolNpcIndex(school, 1, int(g_emGongStageLevel::Dan1), int(g_emGongStageLevel::God2),
                                             {}, World::RandomRange(FirstEnvoy, LastEnvoy + 1));
  // Leaving here keeps lseed at 0, by which makeCustomer sees that the customer still needs a
  // random name.
  if (seeds.empty()) return;
  auto person = JianghuMgr::Instance->GetJHNpcDataBySeed(seeds[0]);
  customer.lseed = seeds[0];
  customer.jhNpcLike = person->LikeItems.copy();
  customer.name = person->fullName();
  customer.schoolname = sects.GetSchoolName(school);
  // Envoys of the task's sect and of its enemy both get this like, so they bid against each other
  // for the task's item.
  customer.SpecFlagLike[AuctionData::TaskItemFlag] = LikeOfTaskItem;
}

Ref<Customer> makeCustomer(AuctionNpc& kind, int taskSchool) {
  using Spec = AuctionNpc::SpecT;
  Ref customer = new Customer;
  customer->spec = kind.Spec;
  customer->type = kind.Name;
  customer->npcDef = &kind;
  // Kept from 0 to 1 because GetRate divides by it: a smaller share makes him bolder, and 0
  // switches the weighing of the purse off.
  customer->tofrp = std::clamp(valueOf(kind.ToleranceOfRemainPercent), 0.f, 1.f);
  customer->maxgold = customer->gold = int(valueOf(kind.Money) * TradeMgr::Instance->get_Price_Global_Scale());
  customer->sex = World::RandomRate(0.5f) ? g_emNpcSex::Male : g_emNpcSex::Female;
  customer->PaintSeed = World::RandomRange(10000, 50000);
  // A bidder from outside the task's sect comes from its worst enemy. That may be -1, which
  // becomes 0 for the envoy and makes randomName use the tables by sex.
  int school = kind.Spec == Spec::NoTaskSchool && taskSchool > 0 ? worstEnemyOf(taskSchool) : taskSchool;
  if (kind.Spec == Spec::TaskSchool || kind.Spec == Spec::NoTaskSchool) makeEnvoy(*customer, std::max(school, 0));
  if (customer->lseed == 0) customer->name = randomName(kind, school, customer->sex);
  return customer;
}

Seats createCustomers(const TradeAuction& sale, int taskSchool) {
  auto rivals = Seats::make();
  auto invite = [&](const Str& name) {
    AuctionNpc* kind = sale.GetAuctionNpcByName(name);
    kind ? rivals.Add(makeCustomer(*kind, taskSchool)) : report(sale, "there is no bidder ", name);
  };
  if (sale.NpcCount) {
    for (auto& line : sale.NpcCount->NormalNpcs)
      for (int i = 0; i < std::min(line->C, MostMade); ++i) invite(line->T);
    for (auto& group : sale.NpcCount->Random)
      for (int i = 0; i < std::min(group->C, MostMade) && !group->Npcs.empty(); ++i)
        invite(group->Npcs[World::RandomRange(0, group->Npcs.Count())]);
  }
  // One seat must remain for the null entry added below, so at most MostSeats - 1 rivals are kept.
  if (rivals.Count() >= AuctionData::MostSeats) report(sale, "more bidders than seats");
  while (rivals.Count() >= AuctionData::MostSeats) rivals.RemoveAt(rivals.Count() - 1);

  auto seats = Seats::make();
  if (!rivals.empty()) {
    // The first rival invited stays ahead of the others; just the rest are shuffled.
    seats.Add(rivals[0]);
    rivals.RemoveAt(0);
  }
  seats.AddRange(shuffled(rivals));
  // The null entry is the seat without a rival, which FindNextCustomer passes over. The upper
  // bound is Count + 1 so that it can also come last.
  seats.Insert(World::RandomRange(0, seats.Count() + 1), nullptr);
  return seats;
}

// --- Lots ---

// No item comes up twice in a sale.
class Catalogue {
 public:
  explicit Catalogue(const TradeAuction& sale) : sale_(sale) {}

  Lots fromPool(const TradeItemPool& pool) {
    auto goods = List<Ref<TradeItem>>::make();
    pool.GetItems(goods);
    if (goods.empty()) report(sale_, "there are no goods in the pool ", pool.V);
    auto lots = Lots::make();
    MultiRandomObj order;
    order.Start(goods.Count());
    // Goods that admit refuses do not count towards pool.Count, so the draw goes on until enough
    // are found or Next turns negative. The pool can then give fewer lots than asked.
    for (int i; lots.Count() < pool.Count && (i = order.Next()) >= 0;) {
      if (!goods[i]->ItemName.empty() && !admit(goods[i]->ItemName)) continue;
      Ref lot = new AuctionItem;
      lot->tradeItem = goods[i];
      lot->good = goods[i]->GetKey();
      lot->specFlag = goods[i]->AucType;
      // The index must still be the place in the list as GetItems filled it, so goods may not be
      // sorted or filtered before this.
      pool.GetRealPoolAndIdx(i, lot->goolpool, lot->idx);
      lots.Add(lot);
    }
    return lots;
  }

  Lots fromTypes() {
    auto lots = Lots::make();
    // The count is tested before admit, because admit marks the item as used even if no lot were
    // made of it.
    for (auto& type : shuffled(sale_.AuctionItemType))
      if (lots.Count() < sale_.TypeItemNeed && admit(type->Name)) lots.Add(plainLot(type->Name, type->Type));
    return lots;
  }

  static Ref<AuctionItem> plainLot(const Str& item, const Str& flag) {
    Ref lot = new AuctionItem;
    lot->ItemName = item;
    lot->specFlag = flag;
    return lot;
  }

 private:
  // Both asks and records: insert reports false for a name already taken. Calling it twice for one
  // lot would refuse that lot.
  bool admit(const Str& item) {
    if (itemDefOrNull(item)) return used_.insert(item.str()).second;
    report(sale_, "there is no item ", item);
    return false;
  }

  const TradeAuction& sale_;
  std::set<std::string> used_;
};

Lots CreateAuctionItems(const TradeAuction& sale) {
  // One catalogue serves the whole sale, so an item drawn from an early pool is no longer open to
  // the later ones or to LastPool.
  Catalogue catalogue(sale);
  auto lots = Lots::make();
  for (auto& pool : sale.pools) lots.AddRange(catalogue.fromPool(*pool));
  lots.AddRange(catalogue.fromTypes());
  // Shuffled before the closing lots are added, which keeps those at the end. Their allin makes
  // GetRate ignore how much of the purse would remain.
  lots = shuffled(lots);
  if (sale.LastPool && sale.LastPool->Count > 0) {
    for (auto& lot : catalogue.fromPool(*sale.LastPool)) {
      lot->allin = 1;
      lots.Add(lot);
    }
  }
  if (lots.Count() > AuctionData::MostLots) report(sale, "more lots than the table holds");
  while (lots.Count() > AuctionData::MostLots) lots.RemoveAt(0);  // the closing ones stay
  return lots;
}

// The row of ItemDescription.txt that has its hints.
Str hintKeyOf(const AuctionItem& lot) {
  return lot.tradeItem && lot.tradeItem->Animal ? Str("[ANIMAL]") : lot.itemName();
}

void hide(AuctionItem& lot, const Seats& seats) {
  lot.hideDesc = drawn(TradeMgr::GetItemDescript(hintKeyOf(lot)), HintsShown);
  // Two to four seats are drawn, and the null one may be among them, so as few as one rival may
  // learn what the lot is. Those who know it value it by its price and not by ValueOfTheUnknown.
  for (auto& connoisseur : drawn(seats, World::RandomRange(2, 5)))
    if (connoisseur) connoisseur->Know(&lot);
}

}  // namespace

// The order matters: the task's sect decides who is invited, the customers must be seated before
// hide picks those who know a lot, and the task's item goes in before the veiling so that it can
// be veiled too. GetItemValue needs the priceDef set here.
void AuctionData::Start(TradeAuction* ta) {
  tradeAuction = ta;
  priceDef = TradeMgr::Instance->GetPriceDef(ta->Price);
  if (!priceDef) report(*ta, "there is no price table ", ta->Price);
  ruleName = aucType = ta->Name;

  int school = 0;
  Ref<SchoolTaskData::TaskData> task;
  TradeMgr::Instance->SchoolTask->RandomExistNeedItemTrak(school, task);
  Customers = createCustomers(*ta, school);
  AuctionItems = CreateAuctionItems(*ta);
  if (task && AuctionItems.Count() >= 2) {
    // The upper bound is exclusive, so the last lot is never replaced: with 5 lots the place is 0
    // to 3. This is why two lots are required.
    int place = World::RandomRange(0, AuctionItems.Count() - 1);
    auto& [needed, count] = *task->ItemNeed.begin();
    AuctionItems[place] = Catalogue::plainLot(needed, TaskItemFlag);
  }
  // Both bounds can be reached: MinHide 1 and MaxHide 2 veil one lot or two.
  for (auto& lot : drawn(AuctionItems, World::RandomRange(ta->MinHide, ta->MaxHide + 1))) hide(*lot, Customers);
}

}  // namespace Tolvaran
