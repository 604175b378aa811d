#pragma once
// What one side of a deal can give, line by line, and how much of each line is put into the deal.
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

// In the order of their headings. Between Item and ItemEnd: by the label of the handbook.
enum class WareKind {
  LingStone = 0,
  Item = 1,
  ItemEnd = 100,
  Eso = 1002,
  Fabao = 1004,
  Animal = 1005,
  SaleFabao = 1008,
  SaleEso = 1009,
  BuyGong = 1010,
  SaleGong = 1011,
  RentMan = 1098,
  OpenBorder = 1099
};

struct Ware {
  WareKind kind = WareKind::ItemEnd;
  Str name;  // of the item or the method
  Str title, tip, icon;
  std::optional<Color> tint;  // of a plain picture; things bring their own
  Str term;                   // shown in place of a count
  Str unmet;                  // a condition that keeps it out of the deal
  int rate = 0;
  int stock = 1, limit = 1;  // what there is, and the most that one deal takes
  int chosen = 0;
  Ref<TradeItem> good;                     // of a trader
  Ref<TradeSchoolRent> rent;               // of a sect that lends a disciple
  Ref<PlayerTradeItemInfo::SaleInfo> own;  // of the player

  bool isCounted() const { return kind <= WareKind::Animal && kind != WareKind::Fabao; }
  void choose(int count) { chosen = unmet.empty() ? std::clamp(count, 0, limit) : 0; }
};
using Wares = std::vector<Ware>;

Wares waresOfPlayer();
Wares waresOfTrader(ITradeItemData& trader);
Wares waresOfSchool(SchoolTradeData::Data& school);

Str headingOf(WareKind kind);
bool anyChosen(const Wares& wares);

}  // namespace Tolvaran
