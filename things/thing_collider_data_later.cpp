// Operations that are declared and not built yet.
#include "things/thing_collider_data.h"

namespace Tolvaran {

void ThingColliderData::Init() { LATER("thing collider data: init"); }
List<List<int>> ThingColliderData::GetGridsData(g_emThingDir, ThingDef*) const {
  return LATER("thing collider data: get grids data");
}
Vec2 ThingColliderData::GetOffset(g_emThingDir, ThingDef*) const { return LATER("thing collider data: get offset"); }

}  // namespace Tolvaran
