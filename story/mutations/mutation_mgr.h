#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// What is different in this world.
class MutationMgr : public IManagerModule {
  GAME_CLASS(MutationMgr)
 public:
  static inline Ref<MutationMgr> Instance;

  bool HasChosenTriggerType = false;  // the player wants mutations in this game

  void AddCardWorkCount(g_emMutationEffectKind, int /*card*/) { LATER("cards of mutations"); }
  emMutationState GetModeType() { return {}; }
  void TryCheckMutationDamage(Npc* /*target*/, NpcDamage*) { LATER("mutations after wounds"); }
  void TryCheckMutationKill(Npc* /*killer*/, Npc* /*target*/, g_emKillKind) { LATER("mutations after kills"); }
};

}  // namespace Tolvaran
