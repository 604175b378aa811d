/*
 * Declares the behaviours that give out work on buildings: constructing, dismantling, repairing,
 * removing floors and moving. They hold no data of their own and take their constructors from
 * BehaviourBase, so kind and priority come from whoever creates them. Check is the whole
 * interface: it returns a job, or null if there is none for this NPC.
 */
#pragma once
// Work on buildings.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class BehaviourBuild : public BehaviourBase {
  GAME_CLASS(BehaviourBuild)
 public:
  using BehaviourBase::BehaviourBase;
  // The definition ignores tryfind and accepts only orders of the NPC's own camp.
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourDismantle : public BehaviourBase {
  GAME_CLASS(BehaviourDismantle)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourFixBuilding : public BehaviourBase {
  GAME_CLASS(BehaviourFixBuilding)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourRemoveFloor : public BehaviourBase {
  GAME_CLASS(BehaviourRemoveFloor)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourMoveBuilding : public BehaviourBase {
  GAME_CLASS(BehaviourMoveBuilding)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
