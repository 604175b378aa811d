#pragma once
#include "core/math/rect.h"
#include "engine/scene/component.h"

namespace Tolvaran::Engine {

// Where an object can be hit by a click or a selection: a rectangle that follows it at once, and never turns.
class HitBox : public Component {
  GAME_CLASS(HitBox)
 public:
  Vec2 center;  // from the object's place, in its own units
  Vec2 size{1, 1};

  Rect bounds() const;

 protected:
  void onEnable() override;
  void onDisable() override;
};

// Objects by their place. The mask has a bit for each layer, 1 << layer. The front one comes first, and of those side
// by side the nearest to the middle.
class HitQuery {
 public:
  static std::vector<HitBox*> atPoint(Vec2 point, int mask = -1);
  static std::vector<HitBox*> inBox(Vec2 center, Vec2 size, int mask = -1);
  static std::vector<HitBox*> betweenCorners(Vec2 a, Vec2 b, int mask = -1);
  static std::vector<HitBox*> inCircle(Vec2 center, float radius, int mask = -1);

 private:
  friend class HitBox;
  template <class F>
  static std::vector<HitBox*> find(int mask, float middle, F&& isHit);
  static inline std::vector<HitBox*> boxes_;
};

}  // namespace Tolvaran::Engine
