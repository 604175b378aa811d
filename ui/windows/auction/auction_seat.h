#pragma once
#include "ui/bindings/UI_AuctionPerson.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "world/auctions/auction_data.h"

namespace Tolvaran {

// One bidder in the auction window: his portrait, his bids and his remarks.
class AuctionSeat {
 public:
  using Occasion = Ref<AuctionNpcTalkPart> AuctionNpcTalk::*;

  AuctionSeat(UI::InGame::UI_AuctionPerson* ui, bool mirrored);

  void seat(AuctionData::Customer* rival);
  void seat(Npc* ours);
  void vacate();

  UI::InGame::UI_AuctionPerson* operator->() const { return ui_; }
  void reset();  // for a new lot
  void SetAddPrice(int add);
  bool talk(Occasion occasion, bool mustshow);  // false: he is silent

 private:
  void occupy(const Str& name, bool absent);

  Ref<UI::InGame::UI_AuctionPerson> ui_;
  Ref<NpcRolepaintUI> portrait_;
  Ref<AuctionData::Customer> rival_;
};

}  // namespace Tolvaran
