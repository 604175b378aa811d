#pragma once
// What a spirit beast needs. Its tree looks after them; the range grows with the beast.
#include "npc/enums/need_type.h"
#include "npc/mind/need_base.h"

namespace Tolvaran {

class LsNeedBase : public NeedBase {
  GAME_CLASS(LsNeedBase)
 public:
  LsNeedBase(g_emNeedType type, Npc* npc, float v = 100) : NeedBase(type, npc), first_(v) { m_fValue = v; }
  float get_MaxValue() const override;
  float get_MinValue() const override { return 1; }
  int GetLevel() const override;

 protected:
  void start() override;

 private:
  float first_;
};

class LsFoodNeed : public LsNeedBase {
  GAME_CLASS(LsFoodNeed)
 public:
  LsFoodNeed(Npc* npc, float v) : LsNeedBase(g_emNeedType::Food, npc, v) {}
  float GetSubValue() override;
};

class LsWaterNeed : public LsNeedBase {
  GAME_CLASS(LsWaterNeed)
 public:
  LsWaterNeed(Npc* npc, float v) : LsNeedBase(g_emNeedType::Water, npc, v) {}
  float GetSubValue() override;
  float GetCurSubValue() { return GetSubValue(); }
};

class LsRestNeed : public LsNeedBase {
  GAME_CLASS(LsRestNeed)
 public:
  LsRestNeed(Npc* npc, float v) : LsNeedBase(g_emNeedType::Rest, npc, v) {}
  float GetSubValue() override;
};

// The pleasure of a spirit beast falls only by what it does.
class LsFunNeed : public LsNeedBase {
  GAME_CLASS(LsFunNeed)
 public:
  LsFunNeed(Npc* npc, float v) : LsNeedBase(g_emNeedType::Fun, npc, v) {}
};

}  // namespace Tolvaran
