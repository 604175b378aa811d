// The sale, at a pace that the player can follow and may hasten.
#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/text/format.h"
#include "engine/app/time.h"
#include "game/game_watch.h"
#include "npc/npc.h"
#include "ui/bindings/UI_AuctionItem.h"
#include "ui/windows/auction/wnd_trade_auction.h"
#include "world/auctions/bidding.h"

namespace Tolvaran {

namespace {

enum Turn { BetweenLots, Ours, Theirs };
constexpr float TRADE_BASE_WAIT = 1.5f, TRADE_LONG_WAIT = 2.5f, TRADE_GAP_WAIT = 4, RemarkWait = 0.75f;
constexpr float Craving = 15;  // who likes a lot more than this can't keep it to himself

// The bolder the bid, the sooner it comes.
float hesitationOver(int raise) { return raise > 800 ? 1 : raise > 300 || raise < 1 ? TRADE_BASE_WAIT : 1.75f; }

// Gives the m_warnlevel page: 1000 or more left is 0, 999 is 1, 499 is 2, and 99 or less, debts
// included, is 3.
int warningAt(int stonesLeft) { return stonesLeft < 100 ? 3 : stonesLeft < 500 ? 2 : stonesLeft < 1000 ? 1 : 0; }

// A null entry in Customers is the player's own seat.
Str nameInLog(const AuctionData::Customer* rival) { return rival ? rival->name : TFMgr::Get("我"); }

}  // namespace

// The page is switched before the coroutine starts, so a second press finds another page than Lots
// and can't start a second sale.
void Wnd_TradeAuction::EnterTrade() {
  if (UIInfo->m_page->get_selectedIndex() != Lots) return;
  UIInfo->m_page->set_selectedIndex(Sale);
  TradeCoroutine = GameWatch::Instance()->StartMonoCoroutine(_EnterTrade());
}

Task<> Wnd_TradeAuction::_EnterTrade() {
  for (int lot = 0; lot < house_->AuctionItems.Count(); ++lot) co_await Trade(lot);
  ShowAuctionResult();
}

// Looks at the skip level on each frame, so a skip during the wait ends it at the next one, and a
// skip set before lets it return at once.
Task<> Wnd_TradeAuction::wait(float seconds) {
  for (float waited = 0; waited < seconds && !IsSkip(Skip::Lot); waited += Engine::Time::realDelta())
    co_await NextFrame();
}

Task<> Wnd_TradeAuction::Trade(int lot) {
  Bidding bidding(house_, lot);
  Ref<AuctionItem> item = house_->AuctionItems[lot];
  // A raise left over from the last lot would otherwise answer the first turn of this one.
  raise_.reset();
  announce(lot, bidding.isLastLot());
  co_await chatAbout(item, bidding.isLastLot());
  co_await wait(TRADE_LONG_WAIT);

  UIInfo->m_bid->set_selectedIndex(Theirs);
  while (!bidding.isOver()) {
    // The highest bidder is read before answer() takes the raise, so showAnswer() still knows whom
    // the new bid has beaten.
    int seat = bidding.turn(), outbid = bidding.highest(), raise = 0;
    seats_[seat]->m_curround->set_selectedIndex(1);
    if (bidding.asked()) {
      raise = bidding.rivalsRaise();
      // A raise of 900 comes after 1 second, 500 after 1.5 and 200 after 1.75; a pass takes 1.5.
      co_await wait(hesitationOver(raise));
    } else {
      UIInfo->m_warnlevel->set_selectedIndex(warningAt(bill_->LeftMoney() - bidding.price()));
      // The turn lasts until Bid() has stored a raise or the whole sale is skipped. Skip::Lot
      // alone doesn't end it, but a pass through Bid() stores its raise together with that level.
      UIInfo->m_bid->set_selectedIndex(Ours);
      while (!raise_ && skip_ != Skip::All) co_await NextFrame();
      UIInfo->m_bid->set_selectedIndex(Theirs);
      // Skipping the whole sale counts as a pass, even over a raise already stored. The reset that
      // follows keeps one decision from answering two turns.
      raise = skip_ == Skip::All ? 0 : raise_.value_or(0);
      raise_.reset();
    }
    bidding.answer(raise);
    showAnswer(seat, raise, outbid, bidding.price());
  }
  knockDown(bidding, item);
  co_await wait(TRADE_GAP_WAIT);
}

void Wnd_TradeAuction::announce(int lot, bool last) {
  auto& ui = *UIInfo;
  SetAuctionItem(*house_->AuctionItems[lot], *ui.currentLot(), -1);
  ui.m_nowprice->set_text(std::to_string(Bidding::OpeningPrice));
  ui.m_warnlevel->set_selectedIndex(0);
  Str round = last ? TFMgr::Get("最后一轮竞拍") : Str(formatText(TFMgr::Get("第{0}轮竞拍"), lot + 1));
  ui.m_tradetitle->set_text(round);
  AddMessage(round);
  AddMessage(formatText(TFMgr::Get("竞拍品:[{0}]"),
                        house_->AuctionItems[lot]->IsHide() ? Str("？？？") : ui.currentLot()->itemName()->get_text()));
  for (auto& seat : seats_) seat.reset();
}

Task<> Wnd_TradeAuction::chatAbout(Ref<AuctionItem> lot, bool last) {
  MultiRandomObj order;
  order.Start(house_->Customers.Count());
  for (int seat = order.Next(); seat >= 0; seat = order.Next()) {
    AuctionData::Customer* rival = house_->Customers[seat];
    if (!rival) continue;
    // The first match wins: on the last lot even a craving rival speaks of its being the last.
    // Plain chat goes without mustshow, and the pause follows only if Talk() returns true.
    AuctionSeat::Occasion occasion = last                                                ? &AuctionNpcTalk::Last
                                     : AuctionData::GetLike(rival, lot, false) > Craving ? &AuctionNpcTalk::Like
                                     : lot->IsHide()                                     ? &AuctionNpcTalk::DontKnow
                                                                                         : &AuctionNpcTalk::Chat;
    if (Talk(seat, occasion, occasion != &AuctionNpcTalk::Chat)) co_await wait(RemarkWait);
  }
}

void Wnd_TradeAuction::showAnswer(int seat, int raise, int outbid, int price) {
  Str name = nameInLog(house_->Customers[seat]);
  seats_[seat]->m_curround->set_selectedIndex(0);
  seats_[seat].SetAddPrice(raise);
  if (raise < 1) {
    Talk(seat, &AuctionNpcTalk::Chat);
    seats_[seat]->m_pass->set_selectedIndex(1);
    return AddMessage(formatText(TFMgr::Get("【{0}】放弃了"), name));
  }
  UIInfo->m_nowprice->set_text(std::to_string(price));
  Talk(seat, &AuctionNpcTalk::Bid);
  if (outbid != Bidding::Nobody) {
    Talk(outbid, &AuctionNpcTalk::Exceed);
    seats_[outbid]->m_highprice->set_selectedIndex(0);
  }
  seats_[seat]->m_highprice->set_selectedIndex(1);
  AddMessage(formatText(TFMgr::Get("【{0}】出价[{1}]"), name, price));
}

void Wnd_TradeAuction::knockDown(const Bidding& bidding, AuctionItem* lot) {
  auto& ui = *UIInfo;
  if (int seat = bidding.highest(); seat == Bidding::Nobody) {
    ui.m_tradetitle->set_text(TFMgr::Get("此物品流拍！"));
    AddMessage(TFMgr::Get("流拍"));
  } else {
    AuctionData::Customer* rival = house_->Customers[seat];
    if (!rival) bill_->add(lot, bidding.price());
    // ignoreSkip lets the winner speak though the player has passed on the lot; Skip::All and
    // DEBUG still silence him.
    Talk(seat, &AuctionNpcTalk::Buy, true, /*ignoreSkip=*/true);
    seats_[seat]->m_highprice->set_selectedIndex(0);
    ui.m_tradetitle->set_text(formatText(TFMgr::Get("恭喜{0}以价格{1}赢得本次竞拍！"),
                                         rival ? rival->name : bill_->debtor()->GetName(), bidding.price()));
    AddMessage(formatText(TFMgr::Get("【{0}】赢得竞拍"), nameInLog(rival)));
  }
  AddMessage(std::string(30, '-'));
  // A pass hastens one lot only, while Skip::All stays for the rest. This comes before the gap
  // wait in Trade(), which can then run and leave the result readable.
  if (skip_ == Skip::Lot) skip_ = Skip::Nothing;
  RefreshLeftMoneyShow();
  ui.m_bid->set_selectedIndex(BetweenLots);
}

// Anything below 1 is a pass and also speeds up the rest of the lot. std::max keeps it from
// lowering Skip::All.
void Wnd_TradeAuction::Bid(int bidvalue) {
  raise_ = bidvalue;
  if (bidvalue < 1) skip_ = std::max(skip_, Skip::Lot);
}

// During a skip the seat isn't asked at all and the answer is false, so chatAbout() doesn't pause
// either.
bool Wnd_TradeAuction::Talk(int seat, AuctionSeat::Occasion occasion, bool mustshow, bool ignoreSkip) {
  return !IsSkip(ignoreSkip ? Skip::All : Skip::Lot) && seats_[seat].talk(occasion, mustshow);
}

void Wnd_TradeAuction::RefreshLeftMoneyShow() {
  int left = bill_->LeftMoney();
  UIInfo->m_lstoneleft->set_text(formatText(left < 0 ? "[color=#FF0000]{0}[/color]" : "{0}", left));
}

}  // namespace Tolvaran
