/*
 * Gives the player's npcs a set of modifiers when they enter and takes them back when they leave.
 * npcModifierIDs records what each npc was given, and an entry there also keeps it from being
 * given twice. Cells that are added or removed under an npc take the same path as its own steps.
 */
#include "map/areas/area_modifier.h"

#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "story/modifiers/modifier_base.h"

namespace Tolvaran {

void AreaModifier::AddModifierInfo(const Str& modifierName, float scale) {
  auto info = make<ModifierToAdd>();
  info->modifierName = modifierName;
  info->modifierScale = scale;
  modifierInfo.Add(info);
}

void AreaModifier::AddModifier(Npc* npc) {
  if (modifierInfo.empty()) return;
  List<int> given = List<int>::make();
  // Modifiers that came back null are not recorded, so RemoveModifier does not ask for them.
  for (auto& info : modifierInfo)
    if (ModifierBase* modifier = npc->AddModifier(info->modifierName, info->modifierScale)) given.Add(modifier->ID);
  npcModifierIDs[npc->ID] = given;
}

void AreaModifier::RemoveModifier(Npc* npc) {
  for (int modifier : npcModifierIDs.get(npc->ID)) npc->RemoveModifier(modifier);
  npcModifierIDs.Remove(npc->ID);
}

void AreaModifier::OnNpcEnterArea(Npc* npc, int) {
  if (npc->get_IsPlayerThing() && !npcModifierIDs.ContainsKey(npc->ID)) AddModifier(npc);
}
void AreaModifier::OnNpcLeaveArea(Npc* npc, int) {
  // The side is not checked here: an npc that has changed sides since entering still loses its
  // modifiers.
  if (npcModifierIDs.ContainsKey(npc->ID)) RemoveModifier(npc);
}
void AreaModifier::OnAddGird(int key) {
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) OnNpcEnterArea(npc, key);
  AreaBase::OnAddGird(key);
}
void AreaModifier::OnRemoveGird(int key) {
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) OnNpcLeaveArea(npc, key);
  AreaBase::OnRemoveGird(key);
}

}  // namespace Tolvaran

#include "map/areas/area_modifier.inc"
