/*
 * Declares the behaviours of animals, from ordered meals and rest to roaming free.
 */
#pragma once
// What animals do of themselves.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// Needs both health and an order of its own.
class BehaviourAnimalEatFood : public BehaviourBase {
  GAME_CLASS(BehaviourAnimalEatFood)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Unlike eating, rest doesn't depend on health.
class BehaviourAnimalTakeRest : public BehaviourBase {
  GAME_CLASS(BehaviourAnimalTakeRest)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Depends on followNpc alone, without an order.
class BehaviourAnimalFollow : public BehaviourBase {
  GAME_CLASS(BehaviourAnimalFollow)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Since it doesn't return null, behaviours with larger priority numbers aren't reached once it is
// asked.
class BehaviourBAnimalFree : public BehaviourBase {
  GAME_CLASS(BehaviourBAnimalFree)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
