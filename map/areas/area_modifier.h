/*
 * Declares an area that holds both the modifiers to give and a saved record of those given, so
 * they can still be taken back after loading.
 */
#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

// The player's people carry certain modifiers while they are here.
class AreaModifier : public AreaBase {
  GAME_CLASS(AreaModifier)
 public:
  class ModifierToAdd : public Object {
    GAME_CLASS(ModifierToAdd, RECORD)
   public:
    Str modifierName;
    // A bare record starts at 0, while AddModifierInfo uses 1 by default.
    float modifierScale = 0;
  };

  SAVED List<Ref<ModifierToAdd>> modifierInfo = List<Ref<ModifierToAdd>>::make();
  // Ids of the modifiers given, by npc id.
  SAVED Dict<int, List<int>> npcModifierIDs = Dict<int, List<int>>::make();

  void AddModifierInfo(const Str& modifierName, float scale = 1);
  void AddModifier(Npc* npc);
  void RemoveModifier(Npc* npc);
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
};

}  // namespace Tolvaran
