#pragma once
// What a spirit beast needs. Its tree looks after them; the range grows with the beast.
#include "npc/mind/need_base.h"

namespace Tolvaran {

class LsNeedBase : public NeedBase {
  GAME_CLASS(LsNeedBase)
 public:
  using NeedBase::NeedBase;
  float get_MaxValue() const override;
  float get_MinValue() const override { return 1; }
  int GetLevel() const override;
};

class LsFoodNeed : public LsNeedBase {
  GAME_CLASS(LsFoodNeed)
 public:
  using LsNeedBase::LsNeedBase;
  float GetSubValue() override;
};

class LsWaterNeed : public LsNeedBase {
  GAME_CLASS(LsWaterNeed)
 public:
  using LsNeedBase::LsNeedBase;
  float GetSubValue() override;
  float GetCurSubValue() { return GetSubValue(); }
};

class LsRestNeed : public LsNeedBase {
  GAME_CLASS(LsRestNeed)
 public:
  using LsNeedBase::LsNeedBase;
  float GetSubValue() override;
};

// The pleasure of a spirit beast falls only by what it does.
class LsFunNeed : public LsNeedBase {
  GAME_CLASS(LsFunNeed)
 public:
  using LsNeedBase::LsNeedBase;
};

}  // namespace Tolvaran
