/*
 * Starts and stops the sale of an auction house, restores it after loading and keeps the ransom
 * for a debtor. Whether a sale runs depends on ruleName alone, which Stop clears. The ransom is
 * separate from the sale, so it outlasts Stop until RemoveRansom or a new AddRansom.
 */
#include "world/auctions/auction_data.h"

#include "core/text/format.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "world/auctions/trade_auction.h"
#include "world/schools/school_globle_mgr.h"
#include "world/sect_tasks/trade_rule_def.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

void findGoodsAgain(const List<Ref<AuctionItem>>& lots) {
  for (auto& lot : lots) lot->AfterLoad();
}

}  // namespace

// An lseed of 0 means he is nobody of the outer world, so he is never absent.
bool AuctionData::Customer::isAbsent() const { return lseed != 0 && SchoolGlobleMgr::Instance->IsJianghuNpcDie(lseed); }

void AuctionData::Customer::Know(AuctionItem* item) {
  if (!item->itemName().empty()) knowHide.Add(item->itemName());
}

// A lot without an item name counts as known, because Know can't record it.
bool AuctionData::Customer::IsKnow(AuctionItem* item) const {
  return item->itemName().empty() || knowHide.Contains(item->itemName());
}

Str AuctionData::Customer::ToString() const {
  return formatText("{0}-{1}-{2}-{3}/{4}", name, bidtime, buytime, gold, maxgold);
}

bool AuctionData::TryStart(const Str& atrade) {
  TradeAuction* sale = TradeMgr::GetAuctionDef(atrade);
  if (!CanUseAuction || IsStart() || !sale) return false;
  Start(sale);
  return true;
}

void AuctionData::Stop() {
  // Counted before ruleName is cleared, so a second Stop adds nothing.
  if (IsStart()) ++FinishCount;
  ruleName = nullptr;
  priceDef = nullptr;
  Customers = nullptr;
  AuctionItems = nullptr;
}

void AuctionData::AuctionLeave() { LuaMgr::Instance->NpcDoLua(nullptr, "GameUlt.StopNowAndReadyForNextAuction()"); }

void AuctionData::AfterLoad() {
  // The saved type comes first. Without one, a running sale falls back on the normal auction of
  // the current trade rule.
  if (!aucType.empty())
    tradeAuction = TradeMgr::GetAuctionDef(aucType);
  else if (TradeRuleDef* rule = IsStart() ? TradeMgr::Instance->GetTradeRule() : nullptr)
    tradeAuction = TradeMgr::GetAuctionDef(rule->NormalAuction);
  if (tradeAuction) priceDef = TradeMgr::Instance->GetPriceDef(tradeAuction->Price);
  findGoodsAgain(AuctionItems);
  // Lots that can't be found again leave the sale. Those of a ransom stay, with NeedRemove set,
  // and AuctionBill::canPay then refuses.
  AuctionItems.RemoveAll([](auto& lot) { return lot->NeedRemove; });
  if (ransom) findGoodsAgain(ransom->BuyItems);
  for (auto& customer : Customers)
    if (customer && tradeAuction) customer->npcDef = tradeAuction->GetAuctionNpcByName(customer->type);
}

void AuctionData::AddRansom(const List<Ref<AuctionItem>>& buyitems, int money, Npc* npc) {
  ransom = new Ransom;
  // A copy, so that later changes to the caller's list don't reach the ransom. There is one ransom
  // at a time; a new one replaces the old.
  ransom->BuyItems = buyitems.copy();
  ransom->Money = money;
  ransom->NpcId = npc->ID;
}

void AuctionData::RemoveRansom(Npc* npc, bool pay) {
  // Does nothing if the ransom is for somebody else.
  if (!ransom || ransom->NpcId != npc->ID) return;
  if (pay) npc->AddAuctionItems(ransom->BuyItems);
  ransom = nullptr;
}

}  // namespace Tolvaran

#include "world/auctions/auction_data.inc"
