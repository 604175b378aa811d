#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// Spirit beasts.
class LingShouMgr : public IManagerModule {
  GAME_CLASS(LingShouMgr)
 public:
  static inline Ref<LingShouMgr> Instance;

  bool CanToLs(const Str& race);
  void BuildTreeToNpc(Npc* npc, bool toStone = false, const Str& tree = {});
  void SetBuildWorkable(BuildingThing* bd, bool workable);
};

}  // namespace Tolvaran
