#pragma once
// Areas that do one small thing each.
#include "map/areas/area_base.h"

namespace Tolvaran {

class AreaAura : public AreaBase {
  GAME_CLASS(AreaAura)
};

// Marks the things in it as being at home.
class AreaLife : public AreaBase {
  GAME_CLASS(AreaLife)
 public:
  void OnThingEnter(int key, Thing* thing) override;
  void OnThingLeave(int key, Thing* thing) override;
};

// Ground that the player gives a name.
class AreaFlag : public AreaBase {
  GAME_CLASS(AreaFlag)
 public:
  void OnInit(AreaTypeDef* type) override;
};

// The cells from which people work at a building.
class AreaBuildingWorkSpace : public AreaBase {
  GAME_CLASS(AreaBuildingWorkSpace)
 public:
  Ref<BuildingThing> Building;

  void OnThingEnter(int key, Thing* thing) override;
  void OnThingLeave(int key, Thing* thing) override;
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void OnNpcEnter(int key, Npc* npc) override;
  void OnNpcLeave(int key, Npc* npc) override;
};

}  // namespace Tolvaran
