#pragma once
// The small helpers. Doors and formations have headers of their own.
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

class Thing;

class BuildingHelperAutoLight : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperAutoLight)
};

// All who practise in such buildings move in step.
class BuildingHelperBasePractice : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperBasePractice)
 public:
  static inline float nextbegin = 0;  // world time at which the shared movement ends
  static inline Str ani;
  static inline int npccount = 0;

  void OnNpcJumpIn(Npc*) override { ++npccount; }
  void OnNpcJumpOut(Npc*) override;
};

class BuildingHelperBed : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperBed)
 public:
  void OnNpcJumpIn(Npc* npc) override;
};

// A stele with an inscription.
class BuildingHelperBei : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperBei)
 public:
  bool title = false;

  void OnStep(float dt) override;
};

class BuildingHelperGate : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperGate)
 public:
  bool title = false;

  void OnStep(float dt) override;
};

class BuildingHelperBonfire : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperBonfire)
 public:
  void OnPutDown() override;
  void OnDirveBegin() override;
  void OnDriveEnd() override;
};

class BuildingHelperFengshui : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperFengshui)
 public:
  void OnPutDown() override;
  void OnPickUp() override;
};

class BuildingHelperSacrificialTable : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperSacrificialTable)
 public:
  void OnPutDown() override;
};

// What a cultivator leaves behind.
class BuildingHelperYiTui : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperYiTui)
 public:
  int NpcID = 0;

  void SetNpc(Npc* npc);
  void OnDraw(bool first) override;
  void OnGetSaveData(SL_Building* data) override;
  void OnLoadSaveData(SL_Building* data) override;
};

class BuildingHelperTomb : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperTomb)
 public:
  float tt = 0;

  void OnStep(float dt) override;

 private:
  void rise(Npc* npc);
};

class BuildingHelperWaterTank : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperWaterTank)
 public:
  void OnPutDown() override;
  void OnPickUp() override;
  void OnDraw(bool first) override;
  void OnAfterLoad(SL_Building* data) override;
  void OnBagUpdate(Thing* t, const List<Value>& args);

 private:
  int water() const;
  void showLevel();
};

// Shows the first item of the building's bag.
class BuildingHelperItemShelf : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperItemShelf)
 public:
  bool update = false;
  bool doing = false;

  void OnAfterLoad2() override;
  void OnStep(float dt) override;
  void OnPutDown() override;
  void OnPickUp() override;
  void OnBagUpdate(Thing* t, const List<Value>& args);

 private:
  void showFirst(bool updateTime);
};

// Burns for a while and lights its neighbours.
class BuildingHelperFirecracker : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperFirecracker)
 public:
  bool Runing = false;
  float ft = 0;     // until it lights its neighbours
  float keept = 0;  // until it goes out

  void TurnOn(bool init = false);
  void TurnOff(bool init = false);
  void OnInit() override;
  void OnPutDown() override;
  void OnPickUp() override { TurnOff(false); }
  void OnStep(float dt) override;
  void OnGetSaveData(SL_Building* data) override;
  void OnLoadSaveData(SL_Building* data) override;
  void OnAfterLoad(SL_Building* data) override;

 private:
  void lightNeighbours();
};

}  // namespace Tolvaran
