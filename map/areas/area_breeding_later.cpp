// Operations that are declared and not built yet.
#include "map/areas/area_breeding.h"

namespace Tolvaran {

// OnAfterLoad2 calls this inline, so that hook ends here as well.
void AreaBreeding::BuildNearGrid() { LATER("build near grid"); }
// OnNpcEnterArea forwards here and OnNpcLeaveArea to RemoveNpcFromArea; both drop the cell key on
// the way.
void AreaBreeding::AddNpcToArea(Npc*) { LATER("add npc to area"); }
void AreaBreeding::RemoveNpcFromArea(Npc*) { LATER("remove npc from area"); }
// What LATER yields has to convert to bool here.
bool AreaBreeding::HasPlant(const Str&, bool) { return LATER("has plant"); }
void AreaBreeding::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaBreeding::AfterRemoveAllGrid() { LATER("after remove all grid"); }
void AreaBreeding::OnAddGird(int) { LATER("on add gird"); }
void AreaBreeding::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaBreeding::_AddNearGrid(int) { LATER("add near grid"); }

}  // namespace Tolvaran
