#pragma once
// What traders and the leaders of sects have to say.
#include "world/trade/deal.h"

namespace Tolvaran {

using Occasion = Ref<TradeTalkList> TradeTalkDef::*;

Str lineOfSchool(int school, Occasion occasion);  // empty if it has none
Str greetingOfSchool(int school);
Str greetingOfTrader(const Trader& trader);
Str remarkOn(const Ware& offered);
Str priceHint(int price);

}  // namespace Tolvaran
