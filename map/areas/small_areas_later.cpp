// Operations that are declared and not built yet.
#include "map/areas/small_areas.h"

namespace Tolvaran {

void AreaTang::SetTang(Object*) { LATER("set tang"); }
void AreaTang::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaTang::OnAddGird(int) { LATER("on add gird"); }
void AreaTang::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaTang::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaTang::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaTang::OnRemove() { LATER("on remove"); }
void AreaTang::Step(float) { LATER("step"); }
bool AreaTrap::CheckEventCondition(Npc*) const { return LATER("check event condition"); }
void AreaTrap::report(const char*, const Str&, Npc*, float) { LATER("adventures hear of their traps"); }

}  // namespace Tolvaran
