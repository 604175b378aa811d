#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

// A field: its cells are sown with one plant and harvested when it is ripe.
class AreaPlant : public AreaBase {
  GAME_CLASS(AreaPlant)
 public:
  SAVED Str PlantName;
  SAVED Set<int> m_lisRemoveList = Set<int>::make();  // built upon; they leave with their slot's next step
  SAVED bool IsDisciple = false;                      // a field of herbs

  AreaPlant() : AreaBase("PlantSpace") {}
  int get_TiledID() const override { return -38; }
  std::optional<Color> get_TiledColor() const override;
  void OnInit(AreaTypeDef* type) override;
  void OnAfterLoad() override;
  void SpaceStep(float dt, SpaceThing* t) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
  void OnBuildingEnter(int key, BuildingThing*) override { m_lisRemoveList.Add(key); }
};

class AreaDisciplePlant : public AreaPlant {
  GAME_CLASS(AreaDisciplePlant)
 public:
  AreaDisciplePlant() { IsDisciple = true; }
  std::optional<Color> get_TiledColor() const override { return {}; }
  void OnInit(AreaTypeDef* type) override;
};

// The ground around a spirit plant. Who practises there feels the plant, and the plant feels them.
class AreaLingPlant : public AreaBase {
  GAME_CLASS(AreaLingPlant)
 public:
  SAVED int PlantID = 0;
  SAVED float StepWait = 0;
  SAVED Dict<int, int> DicNpcModifierId;  // who practises, and the modifier given for it
  Ref<PlantThing> plant;
  Set<int> AreaNpcIds = Set<int>::make();
  float JiaoGanNpcLingShaIncreaseSpeed = 0;

  void NpcEnterPrative(Npc* npc);
  void NpcLeavePrative(Npc* npc);
  void RefreshNpcPrativeModifier();
  float GetLingShaModifierScale() const;
  float GetJiaoGanNpcLingShaIncreaseSpeed() const;
  void RefreshJiaoGanNpcLsIncreaseSpeed();
  float GetAreaElementPowerAverage() const;

  void OnInit(AreaTypeDef* type) override;
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void Step(float dt) override;
  void OnRemove() override;
  void OnAfterLoad() override;
  void OnAfterLoad2() override;
};

}  // namespace Tolvaran
