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
  // While an outcome is being recorded, the act waits until it is confirmed.
  bool TryRecordWait(const Action<>& act) {
    act();
    return false;
  }
};

}  // namespace Tolvaran
