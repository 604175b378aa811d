#pragma once
#include "game/stage/thing_picture.h"

namespace Tolvaran {

// The picture of a plant; see ThingPicture.
class PlantPicture : public ThingPicture {
  GAME_CLASS(PlantPicture)
 public:
  virtual void ChangeMainSpr(const Str& /*path*/, bool /*burnt*/ = false) {}
  virtual void ChangeMainSprHpRate(float) {}
  virtual void SetScale(float, bool /*must*/ = false) {}
  virtual void SetSprSortingLayer(const Str&) {}
  virtual void ShowGlow(bool /*hide*/) {}
  virtual void BeginCut() {}
  virtual void CutEnd() {}
  virtual void OnFire() {}
  virtual void FireRest() {}
  virtual void FireRemove() {}
};

}  // namespace Tolvaran
