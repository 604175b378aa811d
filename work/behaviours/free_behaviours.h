/*
 * Declares what NPCs do in their free time: practise or roam, perform as a worker, or stand idle.
 * The classes carry no state; Check makes the choice anew each time, partly by chance.
 */
#pragma once
// Free time.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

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

}  // namespace Tolvaran
