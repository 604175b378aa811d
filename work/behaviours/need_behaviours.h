/*
 * Declares the behaviours for food, drink, rest and fun. They work from orders that the NPC
 * already has, so without such an order Check returns null.
 */
#pragma once
// Hunger, thirst, tiredness and boredom.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class BehaviourEatFood : public BehaviourBase {
  GAME_CLASS(BehaviourEatFood)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourDrinkWater : public BehaviourBase {
  GAME_CLASS(BehaviourDrinkWater)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Also second in the list that JobNpcEngine::set_SearchTree builds, after moving.
class BehaviourEatItem : public BehaviourBase {
  GAME_CLASS(BehaviourEatItem)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourEatPractice : public BehaviourBase {
  GAME_CLASS(BehaviourEatPractice)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// May answer a rest order with a practice job, so don't take the job's class as proof of sleep.
class BehaviourTakeRest : public BehaviourBase {
  GAME_CLASS(BehaviourTakeRest)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Stores the chosen fun in the order under Param::Fun.
class BehaviourGetFun : public BehaviourBase {
  GAME_CLASS(BehaviourGetFun)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
