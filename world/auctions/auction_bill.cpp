/*
 * Adds up what an npc owes an auction house and settles it. A sale's bill starts empty and grows
 * through add, while a ransom's bill starts from the stored ransom. Then pay takes the stones and
 * hands over the lots, or serve turns the debt into a ransom and a punishment. Settle before
 * AuctionData::Stop, as pay compares with the house's list of lots.
 */
#include "world/auctions/auction_bill.h"

#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/game_time.h"
#include "npc/npc.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "world/auctions/auction_ids.h"
#include "world/outer/places_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

constexpr float StonesPerTerm = 10000, DaysPerTerm = 3;

// Finds the tradable stones by the item's rate, then by its name. The bill keeps this entry, not a
// number, so ExistMoney reads its current count.
Ref<PlayerTradeItemInfo::SaleInfo> spiritStones() {
  int rate = itemDef(SpiritStone)->Rate;
  return TradeMgr::Instance->GetPlayerTradeInfo()->m_dicSaleInfo.get(rate).get(SpiritStone);
}

}  // namespace

AuctionBill::AuctionBill(AuctionData* house, Npc* bidder) : house_(house), npcId_(bidder->ID), money_(spiritStones()) {}

AuctionBill::AuctionBill(AuctionData* house)
    : house_(house),
      npcId_(house->ransom->NpcId),
      isRansom_(true),
      money_(spiritStones()),
      lots_(house->ransom->BuyItems),
      sum_(house->ransom->Money) {}

Npc* AuctionBill::debtor() const { return Npc::byId(npcId_); }

// A debt of 25000 makes 2.5 terms, so 7.5 days.
float AuctionBill::NeedPunishDay() const { return float(sum_) / StonesPerTerm * DaysPerTerm; }

// While a mod is off, nobody can hand over what it sells.
bool AuctionBill::canPay() const {
  return debtor() && LeftMoney() >= 0 && std::ranges::none_of(lots_, [](auto& lot) { return lot->NeedRemove; });
}

bool AuctionBill::canEscape() const {
  return debtor() && debtor()->HasSpecialFlag(g_emNpcSpecailFlag::CanEscapeFromAuction);
}

void AuctionBill::add(AuctionItem* lot, int price) {
  lots_.Add(lot);
  sum_ += price;
  // A lot with no usual price is left out of the markups, which also avoids dividing by zero.
  // Paying 300 for a usual 200 records 1.5.
  int usual = lot->priceIn(TradeMgr::Instance->GetPriceDef("Price_Walk"));
  if (usual >= 1) markups_.push_back(float(price) / float(usual));
}

void AuctionBill::pay() {
  if (!canPay()) return;
  // The sum is cleared as it is charged, so it can't be charged twice; after waive nothing is
  // taken.
  if (sum_ > 0) money_->CostItem(std::exchange(sum_, 0));
  if (isRansom_) {
    // With true, this also hands over the held lots, so they must not be added here again.
    house_->RemoveRansom(debtor(), true);
    PlacesMgr::Instance->StopPunish(npcId_);
  } else {
    CheckPayAndLeaveAchievement();
    debtor()->AddAuctionItems(lots_);
  }
}

void AuctionBill::serve() {
  // A ransom's debtor is held already, so serving does nothing for him.
  if (isRansom_ || !debtor()) return;
  house_->AddRansom(lots_, sum_, debtor());
  PlacesMgr::Instance->Punish(npcId_, NeedPunishDay() * DaySeconds, house_->aucName);
}

void AuctionBill::CheckPayAndLeaveAchievement() const {
  if (lots_.Count() == house_->AuctionItems.Count()) AchievementMgr::unlock(AchievementId::BoughtEveryLot);
  if (markups_.empty()) return;
  AchievementMgr::check(g_emAchievementCountKind::AuctionBuyScale, std::ranges::max(markups_));
  // One lot below the usual price is enough, such as a markup of 0.8.
  if (std::ranges::min(markups_) < 1) AchievementMgr::unlock(AchievementId::BargainAtAuction);
}

}  // namespace Tolvaran
