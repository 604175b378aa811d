#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

// Ground that guards watch over.
class AreaGuard : public AreaBase {
  GAME_CLASS(AreaGuard)
 public:
  SAVED Set<int> GuardIds;
  SAVED bool IsEnemyArea = false;
  SAVED bool IsLock = false;
  SAVED bool BornYs = false;  // of a beast that was here before the sect

  void AddGuard(OrNull<Npc> npc);
  void RemoveGuard(OrNull<Npc> npc);
  void AttackIntruder();
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;

 private:
  bool overlooks(Npc* guard, Npc* intruder) const;
};

}  // namespace Tolvaran
