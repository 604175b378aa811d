/*
 * Declares the behaviours for actions, rituals and stories. Most serve a single kind of order
 * each; a new ritual of that sort needs a class here and one line in its Check.
 */
#pragma once
// Actions, rituals and stories.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// Serves three kinds of order with the same job class, JobSimpleAction.
class BehaviourSimpleAction : public BehaviourBase {
  GAME_CLASS(BehaviourSimpleAction)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourSimpleCMDAction : public BehaviourBase {
  GAME_CLASS(BehaviourSimpleCMDAction)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourJGTunShi : public BehaviourBase {
  GAME_CLASS(BehaviourJGTunShi)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourSacrifice : public BehaviourBase {
  GAME_CLASS(BehaviourSacrifice)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Meant for animals that can think, and only while they are healthy; the order must be the
// animal's own.
class BehaviourStudyThing : public BehaviourBase {
  GAME_CLASS(BehaviourStudyThing)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Doesn't look at the NPC or the range at all, so its priority decides what it shuts out.
class BehaviourNY_Jingguai : public BehaviourBase {
  GAME_CLASS(BehaviourNY_Jingguai)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Offers patrolling as long as the NPC carries FLAG_NYFOLLOW.
class BehaviourNY_Zhuyao : public BehaviourBase {
  GAME_CLASS(BehaviourNY_Zhuyao)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
