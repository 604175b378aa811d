#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

// Something happens when one of the sect's people walks in.
class AreaWarning : public AreaBase {
  GAME_CLASS(AreaWarning)
 public:
  SAVED int eventid = 0;
  SAVED int msgid = 0;
  SAVED bool destoryWhenTrigger = false;

  void OnNpcEnterArea(Npc* npc, int key) override;
};

}  // namespace Tolvaran
