// Operations that are declared and not built yet.
#include "things/item_thing.h"

namespace Tolvaran {

bool ItemThing::get_IsMiBao() const { return LATER("item thing: is mi bao"); }
Str ItemThing::GetFengshuiItemDesc() { return LATER("item thing: get fengshui item desc"); }
void ItemThing::MakePackAnimal(TradeAnimal*) { LATER("item thing: make pack animal"); }
void ItemThing::FreePackAnimal() { LATER("item thing: free pack animal"); }

}  // namespace Tolvaran
