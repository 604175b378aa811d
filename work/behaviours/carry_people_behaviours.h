/*
 * Declares the behaviours for going to bed, moving NPCs and carrying them to bed. The last one
 * exposes its search as static steps: FindJob asks FindMoveToBedCMD for an order, which filters
 * with the test from GetCMDCon.
 */
#pragma once
// Carrying people, and going to bed.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class Command;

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

class BehaviourCarryToBed : public BehaviourBase {
  GAME_CLASS(BehaviourCarryToBed)
 public:
  BehaviourCarryToBed() = default;
  // Written out instead of inherited because it has to set NotChangeP; the default constructor
  // leaves that field as the base class has it.
  BehaviourCarryToBed(g_emBehaviourKind kind, g_emBehaviourWorkKind workkind, int mainpriority)
      : BehaviourBase(kind, workkind, mainpriority) {
    NotChangeP = true;
  }
  Ref<JobBase> Check(Npc* npc, int range, bool tryfind = false) override { return FindJob(npc, range, tryfind); }
  static Ref<JobBase> FindJob(Npc* npc, int range, bool tryfind = false);
  static Command* FindMoveToBedCMD(Npc* npc, bool skipSelf, int range);
  // Returns an empty function if neither the disciple rule nor skipSelf asks for a condition.
  static Fn<bool(Command*)> GetCMDCon(Npc* npc, bool skipSelf);
  static bool Disciple_FindMoveToBed(Command* cmd);
};

}  // namespace Tolvaran
