#pragma once
#include "game/i_rv_effect.h"

namespace Tolvaran {

enum class g_emBehaviourWorkKind;

// An event that comes again and again.
class Effect_EventTrigger : public IRvEffect {
  GAME_CLASS(Effect_EventTrigger)
 public:
  SAVED int EventId = 0;
  SAVED int StartDay = 0;
  SAVED int LastDay = 0;
  SAVED int IntervalDay = 0;
};

// Better items than this stay at home.
class Effect_BanFightmapItem : public IRvEffect {
  GAME_CLASS(Effect_BanFightmapItem)
 public:
  SAVED int MaxBanRate = 0;
};

// Kinds of work that nobody does.
class Effect_NpcBanJob : public IRvEffect {
  GAME_CLASS(Effect_NpcBanJob)
 public:
  SAVED List<g_emBehaviourWorkKind> lstBanKind;

  void EffectAddToData() override { count(1); }
  void EffectRemoveFromData() override { count(-1); }
  void EffectLoad() override { count(1); }

 private:
  void count(int change);
};

// Thunder takes longer to come. Several of them multiply.
class Effect_ThunderComingIncrease : public IRvEffect {
  GAME_CLASS(Effect_ThunderComingIncrease)
 public:
  SAVED float Increase = 0;  // 0.5: half as long again

  void EffectAddToData() override { multiply(); }
  void EffectRemoveFromData() override;
  void EffectLoad() override { multiply(); }

 private:
  void multiply() const;
};

}  // namespace Tolvaran
