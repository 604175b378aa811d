#pragma once

namespace Tolvaran {

// A running effect. It may be told to end before it has begun.
class EffectPicture : public Object {
  GAME_CLASS(EffectPicture)
 public:
  virtual void SendEffectMessage(const Str& /*name*/, const Value& = {}) {}
  virtual void Move2Pos(Vec3) {}
  virtual void Face(Vec3) {}
  virtual void SetScale(float) {}
  virtual void SetColor(Color) {}
  virtual void Kill() {}
  virtual void Rev() {}
};

}  // namespace Tolvaran
