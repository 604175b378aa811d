/*
 * Gives a building's extra behaviour a set of hooks to fill in. Their bodies are empty rather than
 * pure, so a derived class overrides just the events it handles, and it reaches the building
 * itself through the shared back reference that the validity checks test.
 */
#pragma once
// What a building does beyond its kind: doors, lights, tanks, tombs. Definitions name the class.

namespace Tolvaran {

class BuildingThing;
class Npc;
namespace SaveLoad {
class SL_Building;
}  // namespace SaveLoad

class BuildingHelperBase : public Object {
  GAME_CLASS(BuildingHelperBase)
 public:
  Ref<BuildingThing> building;

  virtual void OnGetSaveData(SL_Building*) {}
  virtual void OnLoadSaveData(SL_Building*) {}
  virtual void UpdateBuildingRot() {}
  virtual void OnAfterLoad2() {}
  virtual void OnAfterLoad(SL_Building*) {}
  virtual void OnStep(float /*dt*/) {}
  virtual void OnPutDown() {}
  virtual void OnPickUp() {}
  virtual void OnInit() {}
  virtual void OnNpcJumpIn(Npc*) {}
  virtual void OnNpcJumpOut(Npc*) {}
  virtual void OnDirveBegin() {}
  virtual void OnDriveEnd() {}
  virtual void OnNpcEnter(OrNull<Npc>) {}
  virtual void OnNpcLeave(OrNull<Npc>) {}
  virtual void OnDraw(bool /*first*/) {}
  virtual void OnRender(float /*dt*/) {}

  void Init(BuildingThing* b);
  bool IsBuildingValid() const { return building; }
  // The building is tested first, so the view is not asked for when there is no building.
  bool IsBuildingDataValid() const { return building && IsBuildingViewValid(); }
  bool IsBuildingViewValid() const;

 protected:
  static bool loading();
  bool working() const;
  void sendToView(const Str& message, const Value& value = {}) const;
  void switchLight(bool on);
};

}  // namespace Tolvaran
