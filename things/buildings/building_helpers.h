#pragma once
// The small helpers; the others have headers of their own.
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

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
  void OnPickUp() override { title = false; }
};

class BuildingHelperGate : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperGate)
 public:
  bool title = false;

  void OnStep(float dt) override;
  void OnPickUp() override { title = false; }
};

class BuildingHelperBonfire : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperBonfire)
 public:
  void OnPutDown() override;
  void OnDirveBegin() override;
  void OnDriveEnd() override;
  void OnPickUp() override;
};

class BuildingHelperFengshui : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperFengshui)
 public:
  void OnPutDown() override;
  void OnPickUp() override;

 private:
  bool counts_ = false;  // a plan doesn't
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

}  // namespace Tolvaran
