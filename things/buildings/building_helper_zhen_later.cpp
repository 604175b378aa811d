// Operations that are declared and not built yet.
#include "things/buildings/building_helper_zhen.h"

namespace Tolvaran {

// Gives each of the formation's operations a body that does nothing except call LATER with a text
// naming the class and the operation. The last call of FightingCheck and CheckFabao is also their
// result, so what LATER yields must convert to a bool as well as to an ItemThing pointer.
void BuildingHelperZhen::OpenCMD() { LATER("building helper zhen: open cmd"); }
void BuildingHelperZhen::CloseCMD() { LATER("building helper zhen: close cmd"); }
void BuildingHelperZhen::Open() { LATER("building helper zhen: open"); }
void BuildingHelperZhen::Close() { LATER("building helper zhen: close"); }
void BuildingHelperZhen::OnStep(float) { LATER("building helper zhen: on step"); }
void BuildingHelperZhen::OnGetSaveData(SL_Building*) { LATER("building helper zhen: on get save data"); }
void BuildingHelperZhen::OnLoadSaveData(SL_Building*) { LATER("building helper zhen: on load save data"); }
bool BuildingHelperZhen::FightingCheck() const { return LATER("building helper zhen: fighting check"); }
ItemThing* BuildingHelperZhen::CheckFabao() const { return LATER("building helper zhen: check fabao"); }
void BuildingHelperZhen::dropCommand() { LATER("building helper zhen: drop command"); }

}  // namespace Tolvaran
