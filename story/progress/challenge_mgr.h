#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// What players count for rankings.
class ChallengeMgr : public IManagerModule {
  GAME_CLASS(ChallengeMgr)
 public:
  static inline Ref<ChallengeMgr> Instance;

  void AddCount(const Str& /*key*/, int /*v*/, bool /*needCheck*/ = false) { LATER("counts for rankings"); }
  void RecordBossDamage(const Str& /*gong*/, float) { LATER("damage of demon lords"); }
  void RecordeEliteKill(const Str& /*gong*/, int /*v*/ = 1) { LATER("kills of elites"); }
};

}  // namespace Tolvaran
