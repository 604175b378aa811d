#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// Stories that happen on the map, and what the player chooses in them.
class MapStoryMgr : public IManagerModule {
  GAME_CLASS(MapStoryMgr)
 public:
  static inline Ref<MapStoryMgr> Instance;

  void TriggerStorySelection(const Str& /*story*/, Npc*, Object* /*bind*/ = nullptr, const Str& /*selection*/ = {},
                             const Dict<Str, Str>& /*texts*/ = {}) {
    LATER("stories on the map");
  }
  void AddSecret(int) { LATER("secrets of the map"); }
  // Whether a story is being told, which does this afterwards.
  bool TryRecordWait(const Action<>&) { return false; }
};

}  // namespace Tolvaran
