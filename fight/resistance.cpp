/*
 * Adds an NPC's own resistance to an element and the one the weather gives; anything outside Jin
 * to Tu yields 0.
 */
#include "fight/resistance.h"

#include "defs/enums/element_kind.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "npc/npc.h"

namespace Tolvaran {

float resistanceTo(g_emElementKind element, Npc* npc) {
  if (element < g_emElementKind::Jin || element > g_emElementKind::Tu) return 0;
  // Jin gives 0, so the weather properties must follow the order of the elements.
  const int place = int(element) - int(g_emElementKind::Jin);
  return npc->GetProperty(Str("NpcFight_ShieldResistanceTo") + nameOf(element)) +
         World::SafeGetWeatherProperty(g_emMapProperty(int(g_emMapProperty::NpcFight_ShieldResistanceToJin) + place));
}

}  // namespace Tolvaran
