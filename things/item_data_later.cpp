// Operations that are declared and not built yet.
#include "things/item_data.h"

namespace Tolvaran {

float NpcFabaoActiveData::get_GetActiveMax() const { return LATER("npc fabao active data: get active max"); }
int NpcFabaoActiveData::get_MaxCount() { return LATER("npc fabao active data: max count"); }
bool FabaoEmbryo::CanActive() const { return LATER("fabao embryo: can active"); }
void FabaoEmbryo::DoActice() { LATER("fabao embryo: do actice"); }

}  // namespace Tolvaran
