// The last page: paying, serving, or running off.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "story/progress/achievement_mgr.h"
#include "ui/bindings/UI_AuctionItem.h"
#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WndBnt_StorySelect.h"
#include "ui/windows/auction/wnd_trade_auction.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/tweens.h"
#include "world/auctions/auction_ids.h"

namespace Tolvaran {

namespace {

constexpr float SecondsToReveal = 2;

Str GetCostDesc(const AuctionBill& bill) {
  if (bill.NeedPayMoney() == 0) return TFMgr::Get("你什么也没有买");
  std::string text = formatText(TFMgr::Get("花费{0}灵石拍卖到以下道具："), bill.NeedPayMoney());
  if (!bill.debtor()) return text + TFMgr::Get("\n被扣下的人已不在了，无从赎起。").str();
  if (bill.LeftMoney() >= 0) return text;
  // A started day counts in full: 2.1 days are shown as 3.
  return text + formatText(TFMgr::Get("（[color=#990000]因无法支付，你将被迫服役{0}天[/color]）"),
                           int(std::ceil(bill.NeedPunishDay())));
}

}  // namespace

void Wnd_TradeAuction::ShowAuctionResult() {
  // Without lots nothing can have been bought, so no bill is shown, only the way out.
  if (!house_->AuctionItems.empty()) return showBill();
  UIInfo->m_page->set_selectedIndex(Result);
  UIInfo->m_auctionresult->set_text(TFMgr::Get("本次拍卖遭遇意外，暂停一次"));
  ShowLeave();
}

void Wnd_TradeAuction::showBill() {
  UIInfo->m_page->set_selectedIndex(Result);
  UIInfo->m_auctionresult->set_text(GetCostDesc(*bill_));
  UIInfo->m_selection->removeChildrenToPool();
  ShowItems(bill_->BuyItems());
  RefreshLeftMoneyShow();
  // Comes before canPay() decides on the choices below, so that a debug sale is already waived by
  // then. A ransom is left as it is.
  if (DEBUG && !isRansom_) bill_->waive();
  auto pay = [this] {
    bill_->pay();
    RefreshLeftMoneyShow();
    Wnd_World::refreshTravellers();
    ShowUnknowThenLeave();
  };
  // Who can pay for a sale gets no other choice. Past this line canPay() can only be true for a
  // ransom, so a buyer short of stones must serve, or run if canEscape() allows it.
  if (!isRansom_ && bill_->canPay()) return addChoice(TFMgr::Get("好"), pay);
  addChoice(TFMgr::Get("好"), [this] {
    bill_->serve();
    Wnd_World::refreshTravellers();
    Hide();
  });
  if (bill_->canPay()) addChoice(TFMgr::Get("赎金在这里"), pay);
  if (bill_->canEscape()) addChoice(TFMgr::Get("溜了溜了"), [this] { Hide(); });
}

void Wnd_TradeAuction::addChoice(const Str& title, const Action<>& click) {
  auto button = as<UI::InGame::UI_WndBnt_StorySelect>(UIInfo->m_selection->addItemFromPool());
  button->keyCap()->set_visible(false);
  button->set_text(title);
  // Buttons come from a pool, so set() replaces the click of an earlier use instead of adding to
  // it. The click does nothing once the bill is gone.
  button->onClick().set([this, click] {
    if (bill_) click();
  });
}

void Wnd_TradeAuction::ShowLeave() {
  UIInfo->m_selection->removeChildrenToPool();
  addChoice(TFMgr::Get("离开"), [this] { Hide(); });
}

void Wnd_TradeAuction::ShowUnknowThenLeave() {
  // With the choices gone and Esc() doing nothing, it is ShowLeave() that gives the player a way
  // out again after the reveal.
  UIInfo->m_selection->removeChildrenToPool();
  bool revealed = false;
  for (int i = UIInfo->m_showItemList->get_childCount() - 1; i >= 0; --i) {
    // Page 0 means that the item is already uncovered; if that holds for all of them, the window
    // closes without a delay.
    if (cellAt(i).m_unknow->get_selectedIndex() == 0) continue;
    cellAt(i).m_unknow->set_selectedIndex(0);
    cellAt(i).m_decrypt->play();
    revealed = true;
  }
  if (!revealed) return Hide();
  if (!isRansom_) AchievementMgr::unlock(AchievementId::BoughtHiddenLot);
  UI::Tweens::wait(UIInfo->m_showItemList, SecondsToReveal, [this] { ShowLeave(); });
}

}  // namespace Tolvaran
