#pragma once
// What people and animals do for themselves: eating, drinking, resting, enjoying themselves, their free time.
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

class BehaviourTakeRest : public BehaviourBase {
  GAME_CLASS(BehaviourTakeRest)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourGetFun : public BehaviourBase {
  GAME_CLASS(BehaviourGetFun)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourFree : public BehaviourBase {
  GAME_CLASS(BehaviourFree)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourWorkerPerform : public BehaviourBase {
  GAME_CLASS(BehaviourWorkerPerform)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourJustIdle : public BehaviourBase {
  GAME_CLASS(BehaviourJustIdle)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// --- Animals ---

class BehaviourAnimalEatFood : public BehaviourBase {
  GAME_CLASS(BehaviourAnimalEatFood)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourAnimalTakeRest : public BehaviourBase {
  GAME_CLASS(BehaviourAnimalTakeRest)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourAnimalFollow : public BehaviourBase {
  GAME_CLASS(BehaviourAnimalFollow)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourBAnimalFree : public BehaviourBase {
  GAME_CLASS(BehaviourBAnimalFree)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
