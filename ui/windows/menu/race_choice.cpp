/*
 * Offers races in a combo box: the player reads display names while the values are the race names,
 * both lists built in one order.
 */
#include "ui/windows/menu/race_choice.h"

#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"

namespace Tolvaran {

List<Str> racesToName() {
  // A copy, because the loop below adds to it and the shared list must stay unchanged.
  auto races = NpcMgr::GentrateNpcRaces.copy();
  for (auto& name : NpcMgr::m_mapRaceDefs.Keys()) {
    Str animal = NpcMgr::Instance->GetRaceDef(name)->FromRace;
    bool thinks = !animal.empty() && HumanoidEvolutionMgr::RaceInfos.ForEachKey().ContainsKey(animal);
    if (thinks && !races.Contains(name)) races.Add(name);
  }
  return races;
}

void offerRaces(UI::ComboBox& box) {
  auto races = racesToName(), names = List<Str>::make();
  for (auto& race : races) names.Add(NpcMgr::Instance->GetRaceDef(race)->DisplayName);
  box.set_items(names);
  box.set_values(races);
}

}  // namespace Tolvaran
