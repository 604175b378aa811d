#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_Auction.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/auction/auction_seat.h"
#include "world/auctions/auction_bill.h"

namespace Tolvaran {

class Bidding;

// A disciple at an auction: first the lots are shown, then sold one by one, then paid for. The last page also serves
// to ransom a disciple who could not pay.
class Wnd_TradeAuction : public SingletonWindowEx<Wnd_TradeAuction, UI::InGame::UI_Auction>, public IEscOverride {
  GAME_CLASS(Wnd_TradeAuction)
 public:
  static inline bool DEBUG = false;  // no waiting, no talk, and nothing to pay

  void ShowAuction(OrNull<Npc> npc, const Str& aname = {});  // of a sale that has been started
  void ShowRansom(const Str& aname);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void Esc() override {}  // nobody leaves without settling

 private:
  enum Page { Lots, Sale, Result };
  enum class Skip { Nothing, Lot, All };

  static void SetAuctionItem(AuctionItem& item, UI::InGame::UI_AuctionItem& cell, int index);
  UI::InGame::UI_AuctionItem& cellAt(int index) const;
  void ShowItems(const List<Ref<AuctionItem>>& items);
  void ShowCustomers();
  void CheckSeeUnknow();
  void AddMessage(const Str& text);

  // wnd_trade_auction_bidding.cpp
  void EnterTrade();
  Task<> _EnterTrade();
  Task<> Trade(int lot);
  Task<> chatAbout(Ref<AuctionItem> lot, bool last);
  Task<> wait(float seconds);
  void announce(int lot, bool last);
  void showAnswer(int seat, int raise, int outbid, int price);
  void knockDown(const Bidding& bidding, AuctionItem* lot);
  void Bid(int bidvalue);
  bool IsSkip(Skip level) const { return DEBUG || skip_ >= level; }
  bool Talk(int seat, AuctionSeat::Occasion occasion, bool mustshow = false, bool ignoreSkip = false);
  void RefreshLeftMoneyShow();

  // wnd_trade_auction_result.cpp
  void ShowAuctionResult();
  void showBill();
  void addChoice(const Str& title, const Action<>& click);
  void ShowLeave();
  void ShowUnknowThenLeave();

  Ref<AuctionData> house_;
  bool isRansom_ = false;
  std::optional<AuctionBill> bill_;
  std::vector<AuctionSeat> seats_;
  std::vector<Str> messages_;
  RoutineRef TradeCoroutine;
  Skip skip_ = Skip::Nothing;
  std::optional<int> raise_;  // what the player has decided, for his next turn
};

}  // namespace Tolvaran
