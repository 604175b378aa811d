// Operations that are declared and not built yet.
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

void BuildingHelperBase::Init(BuildingThing*) { LATER("building helper base: init"); }
// The result of LATER is returned here, so it has to convert to bool, as it does again in working.
bool BuildingHelperBase::IsBuildingViewValid() const { return LATER("building helper base: is building view valid"); }
bool BuildingHelperBase::working() const { return LATER("building helper base: working"); }
// The default for the second argument stands in the class and may not be repeated here.
void BuildingHelperBase::sendToView(const Str&, const Value&) const { LATER("building helper base: send to view"); }
void BuildingHelperBase::switchLight(bool) { LATER("building helper base: switch light"); }

}  // namespace Tolvaran
