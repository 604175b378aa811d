#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

class DamageInfo;

// Somebody protects the things in it with their own ling.
class AreaSheild : public AreaBase {
  GAME_CLASS(AreaSheild)
 public:
  SAVED int nNpcID = 0;

  Npc* get_Runner() const { return _RawRunner; }
  void set_Runner(OrNull<Npc> npc);
  float ReduceDamage(float v, OrNull<DamageInfo> damageinfo);  // what is left of it
  void OnAfterLoad() override;

 private:
  Ref<Npc> _RawRunner;
};

}  // namespace Tolvaran
