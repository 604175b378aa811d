#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class MapStoryMgr : public IManagerModule {
  GAME_CLASS(MapStoryMgr)
 public:
  static inline Ref<MapStoryMgr> Instance;

  void TriggerStorySelection(const Str& story, Npc* npc, Object* bind = nullptr, const Str& selection = {},
                             const Dict<Str, Str>& texts = {});
};

}  // namespace Tolvaran
