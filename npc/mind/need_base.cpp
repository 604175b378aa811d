/*
 * Stores a need's value and tells the derived kind about changes. Step and ChangeValue go through
 * set_Value, which renews Level before the callbacks because they read it, and reports the level
 * before the value. Setting the same value again does nothing.
 */
#include "npc/mind/need_base.h"

#include "map/running.h"

namespace Tolvaran {

void NeedBase::begin() {
  set_Value(100);
  start();
}

void NeedBase::set_Value(float v) {
  if (v == m_fValue) return;
  int oldLevel = Level;
  float old = get_RealValue();
  m_fValue = v;
  Level = GetLevel();
  if (isLoading()) return;
  if (Level != oldLevel) OnLevelChange(Level, oldLevel);
  OnValueChange(get_RealValue(), old);
}

int NeedBase::GetLevel() const {
  float v = get_RealValue();
  return v >= 30 ? 1 : v >= 20 ? 2 : v >= 0.01f ? 3 : 4;
}

void NeedBase::ChangeValue(float v, float p) {
  set_Value(std::min(v, get_MaxValue()));
  fParam = p;
}

void NeedBase::Step(float dt) {
  set_Value(std::clamp(m_fValue - GetSubValue(dt) * dt, get_MinValue(), get_MaxValue()));
  OnStep(dt);
}

}  // namespace Tolvaran

#include "npc/mind/need_base.inc"
