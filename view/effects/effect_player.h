#pragma once
#include "engine/visual/drawable.h"
#include "view/effects/effect_looks.h"

namespace Tolvaran {

// Shows an effect at the place of its object, which it destroys when nothing is left of it.
// It stands still while the game does, unless it has begun in a pause, as those of a talk do.
class EffectPlayer : public Engine::Drawable {
  GAME_CLASS(EffectPlayer)
 public:
  float scale = 1, turned = 0;  // the second: where circling ones begin, in parts of a turn
  HIDDEN float heading = 0;
  Color tint{1, 1, 1, 1};
  HIDDEN Engine::Handle<Engine::Drawable> bearer;  // it is seen only while that is

  HIDDEN void begin(const EffectLooks& looks, float seconds);  // 0 or less: until it is stopped, or over
  void stop() { stopped_ = true; }                             // what is in the air fades
  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  struct Piece {
    const EffectLayer* layer;
    Vec2 origin, at, speed;  // where the effect was when it began, and its way from there
    float age = 0, angle = 0;
  };
  void emit(const EffectLayer& layer, int count);
  bool isSeen() const;

  const EffectLooks* looks_ = nullptr;
  std::vector<Piece> pieces_;
  float age_ = 0, seconds_ = 0, strength_ = 1;
  bool stopped_ = false, seen_ = true, inPause_ = false;
};

}  // namespace Tolvaran
