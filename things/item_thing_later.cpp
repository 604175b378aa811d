// Operations that are declared and not built yet.
#include "things/item_thing.h"

namespace Tolvaran {

void ItemThing::MakePackAnimal(TradeAnimal*) { LATER("item thing: make pack animal"); }
void ItemThing::FreePackAnimal() { LATER("item thing: free pack animal"); }

}  // namespace Tolvaran
