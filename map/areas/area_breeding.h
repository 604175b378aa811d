#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

// A pen for animals.
class AreaBreeding : public AreaBase {
  GAME_CLASS(AreaBreeding)
 public:
  Set<int> nearGrid = Set<int>::make();  // next to the pen
  Set<int> hsGrid = Set<int>::make();
  Set<Ref<Npc>> hsNpcInArea = Set<Ref<Npc>>::make();
  Dict<Str, int> raceCount = Dict<Str, int>::make();
  Set<Str> hsPlants;  // found at the last look
  double dLastPlantT = 0;

  void BuildNearGrid();
  void AddNpcToArea(Npc* npc);
  void RemoveNpcFromArea(Npc* npc);
  int GetNpcCount() const { return hsNpcInArea.Count(); }
  // Whether such a plant grows in or next to the pen. Looks every ten seconds.
  bool HasPlant(const Str& plantName, bool force = false);

  int get_TiledID() const override { return -45; }
  void OnInit(AreaTypeDef* type) override;
  void OnAfterLoad2() override { BuildNearGrid(); }
  void BeforeRemoveAllGrid() override { removeAll = true; }
  void AfterRemoveAllGrid() override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
  void OnNpcEnterArea(Npc* npc, int) override { AddNpcToArea(npc); }
  void OnNpcLeaveArea(Npc* npc, int) override { RemoveNpcFromArea(npc); }

 private:
  void _AddNearGrid(int grid);
  bool removeAll = false;
};

}  // namespace Tolvaran
