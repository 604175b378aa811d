#pragma once
// Looking after others, talks, visitors, robbing.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class Command;

class BehaviourBuryHim : public BehaviourBase {
  GAME_CLASS(BehaviourBuryHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourTreatHim : public BehaviourBase {
  GAME_CLASS(BehaviourTreatHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourMoveToBed : public BehaviourBase {
  GAME_CLASS(BehaviourMoveToBed)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourMoveNpc : public BehaviourBase {
  GAME_CLASS(BehaviourMoveNpc)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourCloseTo : public BehaviourBase {
  GAME_CLASS(BehaviourCloseTo)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourTryTalk : public BehaviourBase {
  GAME_CLASS(BehaviourTryTalk)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourWalkHelp : public BehaviourBase {
  GAME_CLASS(BehaviourWalkHelp)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourRobItem : public BehaviourBase {
  GAME_CLASS(BehaviourRobItem)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourFeedHim : public BehaviourBase {
  GAME_CLASS(BehaviourFeedHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int range, bool tryfind = false) override { return FindJob(npc, range, tryfind); }
  static Ref<JobBase> FindJob(Npc* npc, int range, bool tryfind = false);
};

class BehaviourCarryToBed : public BehaviourBase {
  GAME_CLASS(BehaviourCarryToBed)
 public:
  BehaviourCarryToBed() = default;
  BehaviourCarryToBed(g_emBehaviourKind kind, g_emBehaviourWorkKind workkind, int mainpriority)
      : BehaviourBase(kind, workkind, mainpriority) {
    NotChangeP = true;
  }
  Ref<JobBase> Check(Npc* npc, int range, bool tryfind = false) override { return FindJob(npc, range, tryfind); }
  static Ref<JobBase> FindJob(Npc* npc, int range, bool tryfind = false);
  static Command* FindMoveToBedCMD(Npc* npc, bool skipSelf, int range);
  static Fn<bool(Command*)> GetCMDCon(Npc* npc, bool skipSelf);
  static bool Disciple_FindMoveToBed(Command* cmd);
};

}  // namespace Tolvaran
