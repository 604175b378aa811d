#include "story/mutations/effects.h"

#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

void Effect_AnimalToMonster::EffectAddToData() { StartDay = World::Instance->DayCount; }

// Everybody in the sect gets the modifier now; who joins later gets it from Npc::UpdateSchoolGlobalModifier.
void Effect_SchoolNpcModifier::EffectAddToData() {
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs().copy())
    if (!npc->get_IsVistor()) npc->DoModifierEffect(name);
}

// Whoever joined while it was off hasn't got it yet.
void Effect_SchoolNpcModifier::EffectLoad() {
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs().copy())
    if (auto& given = npc->m_GlobalModifierData; !given || !given->dicModifierNameToIds.ContainsKey(name))
      if (!npc->get_IsVistor()) npc->DoModifierEffect(name);
}

// Also from those who are away now: they would have it for good.
void Effect_SchoolNpcModifier::EffectRemoveFromData() {
  for (auto& npc : ThingMgr::Instance->NpcList.copy()) npc->UndoModifierEffect(name);
}

}  // namespace Tolvaran

#include "story/mutations/effects.inc"
