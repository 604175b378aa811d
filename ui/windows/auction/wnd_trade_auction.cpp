/*
 * Opens an auction with a view of its lots, or goes straight to the bill for a ransom. ShowAuction
 * and ShowRansom must set house_, isRansom_ and bill_ before ShowOrUpdate, because OnShowUpdate
 * chooses its way by them. For an auction it then lists the lots, fills the seats and may reveal
 * some hidden lots before the button to enter appears. OnHide stops what still runs and clears the
 * state for the next opening.
 */
#include "ui/windows/auction/wnd_trade_auction.h"

#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_AuctionItem.h"
#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_WndBnt_StorySelect.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/tweens.h"
#include "world/auctions/auction_ids.h"
#include "world/auctions/trade_auction.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {
constexpr int LotsSeenThrough = 2;
constexpr float SecondsToSeeThrough = 2;
}  // namespace

void Wnd_TradeAuction::ShowAuction(Npc* npc, const Str& aname) {
  AuctionData* house = TradeMgr::Instance->GetAuction(aname);
  // While the window is open, a second call must not replace the house_ and bill_ in use.
  if (!npc || !house->IsStart() || get_isShowing()) return;
  house_ = house;
  isRansom_ = false;
  bill_.emplace(house, npc);
  ShowOrUpdate();
  if (TreasureBookMgr::Instance)
    TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Special, 1, {"EnterAuction"});
}

void Wnd_TradeAuction::ShowRansom(const Str& aname) {
  AuctionData* house = TradeMgr::Instance->GetAuction(aname);
  if (!house->ransom || get_isShowing()) return;
  house_ = house;
  isRansom_ = true;
  bill_.emplace(house);
  ShowOrUpdate();
}

void Wnd_TradeAuction::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  set_modal(true);
  useFrame(this, ui.m_frame);
  for (auto& seat : {ui.m_p1, ui.m_p2, ui.m_p3, ui.m_p4, ui.m_p5, ui.m_p6, ui.m_p7, ui.m_p8})
    seats_.emplace_back(seat, seats_.size() < AuctionData::MostSeats / 2);
  ui.m_entertrade->keyCap()->set_visible(false);
  ui.m_entertrade->onClick().set([this] { EnterTrade(); });
  ui.m_add100->onClick().set([this] { Bid(100); });
  ui.m_add500->onClick().set([this] { Bid(500); });
  ui.m_add1000->onClick().set([this] { Bid(1000); });
  ui.m_skip->onClick().set([this] { Bid(0); });
  // Only sets a flag, where m_skip makes a bid of 0 at once.
  ui.m_skipall->onClick().set([this] { skip_ = Skip::All; });
  ui.messages()->itemRenderer = [this](int index, Element* row) { row->set_text(messages_[index]); };
  ui.messages()->setVirtual();
}

void Wnd_TradeAuction::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // There is no bill_ if the window was opened by another way than ShowAuction or ShowRansom.
  if (!bill_) return Hide();
  if (isRansom_) {
    UIInfo->heading()->set_text(TFMgr::Get("赎人"));
    return showBill();
  }
  UIInfo->heading()->set_text(house_->tradeAuction ? house_->tradeAuction->DisplayName : Str());
  UIInfo->m_page->set_selectedIndex(Lots);
  UIInfo->m_bid->set_selectedIndex(0);
  RefreshLeftMoneyShow();
  ShowItems(house_->AuctionItems);
  ShowCustomers();
  CheckSeeUnknow();
  AchievementMgr::unlock(AchievementId::AttendedAuction);
}

void Wnd_TradeAuction::OnHide() {
  SingletonWindowEx::OnHide();
  // Stopped first, so that the routine cannot go on after house_ and bill_ are cleared below.
  if (auto routine = std::exchange(TradeCoroutine, nullptr)) routine->stop();
  // CheckSeeUnknow hangs its timer on this list; left running, it could show the enter button at
  // the wrong time in the next auction.
  UI::Tweens::kill(UIInfo->m_showItemList);
  if (house_ && !isRansom_) house_->Stop();
  for (auto& seat : seats_) seat.vacate();
  UIInfo->messages()->set_numItems(0);
  messages_.clear();
  house_ = nullptr;
  bill_.reset();
  raise_.reset();
  skip_ = Skip::Nothing;
}

// An index below 0 shows no numeral.
void Wnd_TradeAuction::SetAuctionItem(AuctionItem& item, UI_AuctionItem& cell, int index) {
  std::string hints;
  for (auto& hint : item.hideDesc) hints += (hints.empty() ? "" : "\n") + hint.str();
  cell.m_unknow->set_selectedIndex(item.IsHide() && !item.showHide);

  TradeItem* good = item.tradeItem;
  // A lot needs a trade item or an item name with a def. The trade item is preferred for name and
  // tip, the def for the picture, and each stands in where the other is null.
  ThingDef* def = item.itemName().empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, item.itemName());
  cell.itemName()->set_text(good ? good->GetDisplayName() : def->get_ThingName());
  if (def) {
    showThingIcon(cell.picture(), def);
    cell.picture()->useOwnColor();  // not that of what was shown there before
  } else {
    cell.picture()->set_url(good->GetIcon());
    cell.picture()->set_color(good->GetColor());
  }
  Str tip = good ? good->GetToolTips() : def->get_Desc();
  // The choice is made when the tip is shown, so a lot revealed later changes from the hints to
  // its real tip without being set again.
  cell.setTooltip([tip, hints = Str(hints)](Element* shown, const Value&) {
    return as<UI_AuctionItem>(shown)->m_unknow->get_selectedIndex() == 1 ? hints : tip;
  });
  cell.numberBox()->set_visible(index >= 0);
  if (index >= 0) cell.numberText()->set_text(GameUlt::Num2BigString(index + 1));
}

UI_AuctionItem& Wnd_TradeAuction::cellAt(int index) const {
  return *as<UI_AuctionItem>(UIInfo->m_showItemList->getChildAt(index));
}

void Wnd_TradeAuction::ShowItems(const List<Ref<AuctionItem>>& items) {
  auto& list = *UIInfo->m_showItemList;
  list.removeChildrenToPool();
  for (int i = 0; i < items.Count(); ++i)
    if (!items[i]->NeedRemove) SetAuctionItem(*items[i], *as<UI_AuctionItem>(list.addItemFromPool()), i);
}

void Wnd_TradeAuction::ShowCustomers() {
  for (int i = 0; i < house_->Customers.Count(); ++i) {
    AuctionData::Customer* rival = house_->Customers[i];
    // A null customer stands for our own side, whose NPC is the debtor of the bill.
    rival ? seats_.at(i).seat(rival) : seats_.at(i).seat(bill_->debtor());
  }
}

void Wnd_TradeAuction::CheckSeeUnknow() {
  auto& ui = *UIInfo;
  auto hidden = List<int>::make(), seen = List<int>::make();
  for (int i = 0; i < house_->AuctionItems.Count(); ++i)
    if (house_->AuctionItems[i]->IsHide()) hidden.Add(i);
  Npc* npc = bill_->debtor();
  // Without the flag, or with nothing hidden, seen stays empty and the enter button is offered at
  // once.
  if (npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_SEE_UNKNOW_AUCTION))
    MultiRandom::GetMulti(hidden, LotsSeenThrough, seen);
  ui.m_showunknow->set_visible(!seen.empty());
  ui.m_entertrade->set_visible(seen.empty());
  if (seen.empty()) return;
  ui.m_showunknow->set_text(
      formatText(TFMgr::Get("{0}凭借玄凤的火眼金睛，看破了{1}个物品的真面目！"), npc->GetName(), seen.Count()));
  for (int i : seen) {
    // Kept on the item as well, so that a later SetAuctionItem shows it open too.
    house_->AuctionItems[i]->showHide = true;
    cellAt(i).m_unknow->set_selectedIndex(0);
    cellAt(i).m_decrypt->play();
  }
  // Holds the enter button back for 2 seconds while the revealing plays.
  UI::Tweens::wait(ui.m_showItemList, SecondsToSeeThrough, [this] { UIInfo->m_entertrade->set_visible(true); });
}

void Wnd_TradeAuction::AddMessage(const Str& text) {
  // The rows read messages_ by index, so the text must be stored before the count grows.
  messages_.push_back(text);
  UIInfo->messages()->set_numItems(int(messages_.size()));
  UIInfo->messages()->scrollToView(int(messages_.size()) - 1);
}

}  // namespace Tolvaran

#include "ui/windows/auction/wnd_trade_auction.inc"
