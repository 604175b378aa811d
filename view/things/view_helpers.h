#pragma once
// What single kinds of buildings show besides their picture: a fire, an inscription, the signs of work.
#include "view/effects/effect_pool.h"

namespace Tolvaran {

class BuildingThing;

class ViewHelperBase : public Object {
 public:
  // By the building's Perfab, or else by what it does; null where it needs none.
  static Ref<ViewHelperBase> of(BuildingThing& building);

  virtual void ChangeState(bool /*stands*/) {}
  virtual void Step(float /*dt*/) {}  // each frame
  virtual void OnWorkBegin() {}
  virtual void OnWorkEnd() {}
  virtual void OnWorkFinished(bool /*succeeded*/) {}
  virtual void OnMessage(const Str& /*name*/, const Value&) {}
  virtual void Tint(Color) {}  // as the building itself, to tell its fengshui

 protected:
  Vec3 middle() const;
  Ref<EffectHelper> show(const Str& effect) const { return EffectPool::GetEffect(effect, middle()); }

  BuildingThing* thing = nullptr;  // it holds the view that holds its helper
};

}  // namespace Tolvaran
