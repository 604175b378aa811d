#pragma once
// Hauling: what is asked for, what lies about, water, tools.
#include "things/things_bag.h"
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class BuildingThing;
class _CommandCarry;

class BehaviourCarry : public BehaviourBase {
  GAME_CLASS(BehaviourCarry)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override { return FindJob(npc, seachr, tryfind); }
  static Ref<JobBase> FindJob(Npc* npc, int seachr, bool tryfind = false);
  static _CommandCarry* FindCarryCommand(Npc* npc, int seachr, bool tryfind = false);
  static bool Check(Command* c);
  static int SqrCheck(Command* c);
};

// Brings what bags ask for; building sites are cleared first.
class BehaviourBagBeg : public BehaviourBase {
  GAME_CLASS(BehaviourBagBeg)
 public:
  ThingsBag::emBegType m_BagType = {};  // None: any

  BehaviourBagBeg() = default;
  BehaviourBagBeg(g_emBehaviourKind kind, g_emBehaviourWorkKind workkind, int mainpriority,
                  ThingsBag::emBegType bagType = {})
      : BehaviourBase(kind, workkind, mainpriority), m_BagType(bagType) {}
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
  // The job that clears the building's ground of plants and items; null if nothing is in the way, or it can't be moved.
  static Ref<JobBase> GetCarryOutJob(BuildingThing* building, Npc* npc);
  // isBeingCleared: somebody else is about to take something away from there.
  HIDDEN static Ref<JobBase> GetCarryOutJob(BuildingThing* building, Npc* npc, bool& isBeingCleared);
};

class BehaviourCarryWater : public BehaviourBase {
  GAME_CLASS(BehaviourCarryWater)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourMoveThingTo : public BehaviourBase {
  GAME_CLASS(BehaviourMoveThingTo)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourEquipItem : public BehaviourBase {
  GAME_CLASS(BehaviourEquipItem)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
