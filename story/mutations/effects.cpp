#include "story/mutations/effects.h"

#include "game/runtime_var.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_records.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

void Effect_AnimalToMonster::EffectAddToData() { StartDay = World::Instance->DayCount; }

// Everybody in the sect gets the modifier now; who joins later gets it from Npc::UpdateSchoolGlobalModifier.
void Effect_SchoolNpcModifier::EffectAddToData() {
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs().copy())
    if (!npc->get_IsVistor()) npc->DoModifierEffect(name);
}

// Most have it from the save. Whoever joined while it was off hasn't got it yet.
void Effect_SchoolNpcModifier::EffectLoad() {
  if (!World::Instance || !World::Instance->map) return;
  int all = 0;
  for (auto& [id, effect] : RuntimeVar::get_Var()->SchoolNpcModifier) all += effect && effect->name == name;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs().copy()) {
    auto& given = npc->m_GlobalModifierData;
    const int has = given ? given->dicModifierNameToIds.get(name).Count() : 0;
    if (!npc->get_IsVistor() && has < all) npc->DoModifierEffect(name);
  }
}

// Also from those who are away now: they would have it for good.
void Effect_SchoolNpcModifier::EffectRemoveFromData() {
  for (auto& npc : ThingMgr::Instance->NpcList.copy()) npc->UndoModifierEffect(name);
}

}  // namespace Tolvaran

#include "story/mutations/effects.inc"
