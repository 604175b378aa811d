/*
 * Declares the behaviours for ordered arts; each looks at the NPC's own orders and ignores the
 * search range.
 */
#pragma once
// Arts of cultivation that were ordered.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// Covers many orders with one job, ranked by their place in a list.
class BehaviourAbsorbGong : public BehaviourBase {
  GAME_CLASS(BehaviourAbsorbGong)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Does the same for a second list and falls back on MagicNormal, which has a job of its own.
class BehaviourAbsorbLing : public BehaviourBase {
  GAME_CLASS(BehaviourAbsorbLing)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// The order served here is also the one that BehaviourMasterHelp looks for.
class BehaviourBrokenNeck : public BehaviourBase {
  GAME_CLASS(BehaviourBrokenNeck)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Serves a single order.
class BehaviourBuildBody : public BehaviourBase {
  GAME_CLASS(BehaviourBuildBody)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Also takes orders to paint charms, and needs a healthy NPC.
class BehaviourRefiningFabao : public BehaviourBase {
  GAME_CLASS(BehaviourRefiningFabao)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Two orders lead to one job.
class BehaviourRobBody : public BehaviourBase {
  GAME_CLASS(BehaviourRobBody)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
