#pragma once

namespace Tolvaran {

class BuildingDriveData;
class BuildingThing;
class Command;

// Burns fuel from the building's bag; without it nobody produces there.
class BuildingDrive : public Object {
  GAME_CLASS(BuildingDrive, RECORD)
 public:
  UNSAVED Ref<BuildingThing> Building;
  bool m_bGetMat = false;  // fuel was asked for
  float Duration = 0;      // game seconds left
  bool Driving = false;
  int BMGetDataID = 0;  // that request
  bool BonfireMode = true;

  void Init(BuildingThing* b);
  void Step(float dt);
  void OnDriveBegin();
  void OnDriveEnd();
  void AfterLoad(BuildingThing* b);
  void UpdateAfterMove();

 private:
  void BonfireModeStep(float dt);
  void TirggerModeStep(float dt);
  void refill(BuildingDriveData* data);
  void requestBatch(BuildingDriveData* data);
  void burnBatch(BuildingDriveData* data);
  void start();
  bool stopWhenOut();
  void watch(Command* cmd);
  void requestEnded(bool);
  BuildingDriveData* data() const;
};

}  // namespace Tolvaran
