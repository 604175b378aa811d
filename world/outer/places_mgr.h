#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// Places of the outer world, and who explores them.
class PlacesMgr : public IManagerModule {
  GAME_CLASS(PlacesMgr)
 public:
  static inline Ref<PlacesMgr> Instance;

  bool CallBackNpc(Npc*) { return LATER("call back an explorer"), false; }
  bool CheckNpcExplore(Npc*) { return LATER("explorers"), false; }
  void UnLockPlace(const Str& /*name*/, int /*school*/ = 0, bool /*msg*/ = false) { LATER("unlock places"); }
};

}  // namespace Tolvaran
