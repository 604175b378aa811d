#pragma once
#include "world/rpg/rpg_elements.h"

namespace Tolvaran {

class AreaBase;
class Npc;
class Thing;

// Something on an edited map, and what the map keeps of it besides.
struct PropertyTarget {
  Ref<Thing> thing;
  Ref<AreaBase> area;
  Ref<RPG_Element_Identity> identity;         // null for a point that the map doesn't know
  Ref<RPG_Element_InteractiveObject> object;  // of things but for points
  Ref<RPG_Element_Area> element;              // of areas

  static PropertyTarget of(Thing* thing);
  static PropertyTarget of(AreaBase* area);
  static bool isPoint(Thing* thing);
};

}  // namespace Tolvaran
