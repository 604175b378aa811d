#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

class Tang;

// A hall of the sect: its members grow better at its craft while they are here.
class AreaTang : public AreaBase {
  GAME_CLASS(AreaTang)
 public:
  SAVED int BindTang = 0;
  SAVED float T = 5;
  List<int> Npcs = List<int>::make();

  AreaTang() { NeedUpdate = true; }
  void SetTang(OrNull<Tang> tang);  // null: none
  void OnInit(AreaTypeDef* type) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void OnRemove() override;
  void Step(float dt) override;
};

}  // namespace Tolvaran
