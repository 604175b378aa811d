#pragma once

namespace Tolvaran {

// A magic treasure in the air. What stands here is the silent version; places are those of the next moment.
class FabaoPicture : public Object {
  GAME_CLASS(FabaoPicture)
 public:
  virtual void SetNextPos(Vec3, bool /*jump*/ = false) {}
  virtual void SetNextAng(float) {}
  virtual void SetHeight(float) {}
  virtual void SetTarget(Vec3 /*it looks there*/) {}
  virtual void SetTrailLength(float) {}
  virtual void SetTrailIndex(int) {}
  virtual void SetScale(float) {}
  virtual void SetLineEnable(bool) {}
  virtual void ShowSpr() {}
  virtual void HideSpr() {}
  virtual void Leave() {}
};

// The cloud over somebody whom heaven tries.
class CloudPicture : public Object {
  GAME_CLASS(CloudPicture)
 public:
  virtual void SetPos(Vec3) {}
  virtual void SetMode(bool /*of faith*/) {}
  virtual void SetP(float /*gathered*/) {}
  virtual void Begin(bool /*bolts*/) {}
  virtual void Kill() {}
};

}  // namespace Tolvaran
