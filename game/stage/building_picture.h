/*
 * Takes the simulation's news about a building: its state, facing, work and fire. The bodies are
 * empty, so a plain BuildingPicture accepts every call and shows nothing; Stage::MakeBuilding
 * returns one unless a derived stage overrides it.
 */
#pragma once
#include "game/stage/thing_picture.h"

namespace Tolvaran {

// Declared without their values, these enums can still be passed by value, as their underlying
// type is int.
enum class g_emBuildingState;
enum class g_emThingDir;

// The picture of a building; see ThingPicture.
class BuildingPicture : public ThingPicture {
  GAME_CLASS(BuildingPicture)
 public:
  virtual void ChangeState(g_emBuildingState) {}
  virtual void BuildFailed() {}
  virtual void CreateBuildAni() {}
  virtual void UpdateBuildAnis(float /*done*/) {}
  virtual void DestoruAni() {}
  virtual void Rot(g_emThingDir) {}
  virtual void ChangeSpr(const Str& /*name*/, bool /*fix*/ = false) {}
  virtual void ReSetSpr() {}
  virtual void SetOffset(Vec3) {}
  virtual void ResetColor() {}
  virtual void OnShowRoof(bool) {}
  virtual void EnterRoom() {}
  virtual void LeaveRoom() {}
  virtual void OnWorkBegin() {}
  virtual void OnWorkEnd() {}
  virtual void OnWorkFinished(bool /*succeeded*/) {}
  virtual void OnDriveBegin() {}
  virtual void OnDriveEnd() {}
  virtual void OnFire() {}
  virtual void OverFire() {}
};

}  // namespace Tolvaran
