#pragma once
// Going somewhere, exploring, leaving, formations, adventures, rituals.
#include "core/tasks/task.h"
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class Command;

class BehaviourMoveTo : public BehaviourBase {
  GAME_CLASS(BehaviourMoveTo)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourGotoAndStay : public BehaviourBase {
  GAME_CLASS(BehaviourGotoAndStay)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourSeach : public BehaviourBase {
  GAME_CLASS(BehaviourSeach)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourGoMapExplore : public BehaviourBase {
  GAME_CLASS(BehaviourGoMapExplore)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourLeaveMap : public BehaviourBase {
  GAME_CLASS(BehaviourLeaveMap)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourExplore : public BehaviourBase {
  GAME_CLASS(BehaviourExplore)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
  // Where the way towards the order's cell enters the dark, into its WorkParam0; 0: there is none.
  static Task<> FindPath(Ref<Command> cmd, Ref<Npc> npc);
};

class BehaviourInZhen : public BehaviourBase {
  GAME_CLASS(BehaviourInZhen)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourZhenAction : public BehaviourBase {
  GAME_CLASS(BehaviourZhenAction)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourFightWait : public BehaviourBase {
  GAME_CLASS(BehaviourFightWait)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourRPGNpcAI : public BehaviourBase {
  GAME_CLASS(BehaviourRPGNpcAI)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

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

class BehaviourStudyThing : public BehaviourBase {
  GAME_CLASS(BehaviourStudyThing)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourNY_Jingguai : public BehaviourBase {
  GAME_CLASS(BehaviourNY_Jingguai)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourNY_Zhuyao : public BehaviourBase {
  GAME_CLASS(BehaviourNY_Zhuyao)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
