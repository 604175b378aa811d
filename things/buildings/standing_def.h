#pragma once

namespace Tolvaran {

class ThingDef;

// The definition of a building that a save has standing. A finished floor is no thing any more: what stands was
// something else before its mod's update, stays there without a definition, and may be itself again after the next.
Ref<ThingDef> standingDef(ThingDef* def);

}  // namespace Tolvaran
