/*
 * Declares the behaviours by which an NPC travels, searches, explores or leaves the map. Check
 * returns a job to begin, or null when there is nothing to do now.
 */
#pragma once
// Going about, exploring, going home.
#include "core/tasks/task.h"
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class Command;

// JobNpcEngine::set_SearchTree puts this first in its list, so an NPC with a tree follows a move
// order before it eats or absorbs.
class BehaviourMoveTo : public BehaviourBase {
  GAME_CLASS(BehaviourMoveTo)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// The kinds of order come from CommandMgr::GotoAndStayCmd, whose sequence ranks them.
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

// Needs no order and ignores the search range.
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
  // Stores in Param::EdgeOfDark where the way to the order's cell enters the dark; 0 if it doesn't.
  static Task<> FindPath(Ref<Command> cmd, Ref<Npc> npc);
};

}  // namespace Tolvaran
