// Operations that are declared and not built yet.
#include "world/trade/school_trade_data.h"

namespace Tolvaran {

void SchoolTradeData::RentFabaoReturn(ItemThing*) { LATER("school trade data: rent fabao return"); }

}  // namespace Tolvaran
