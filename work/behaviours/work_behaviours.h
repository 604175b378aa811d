/*
 * Declares the behaviours for outdoor and workshop work. They hold no state between calls except
 * for the kind of production in BehaviourMakeItem; all else is read afresh from the NPC and the
 * orders in each Check.
 */
#pragma once
// Work out of doors and in workshops.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// An enum class has int beneath it unless told otherwise, so this declaration is enough to hold
// one by value below.
enum class g_emProduceKind;

class BehaviourMine : public BehaviourBase {
  GAME_CLASS(BehaviourMine)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Covers two kinds of order, Log and Cutoff.
class BehaviourCutoff : public BehaviourBase {
  GAME_CLASS(BehaviourCutoff)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Passes over NPCs who have lost their hands, as hunting does.
class BehaviourCleanFloor : public BehaviourBase {
  GAME_CLASS(BehaviourCleanFloor)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourHarvest : public BehaviourBase {
  GAME_CLASS(BehaviourHarvest)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// May return a job for fetching a sickle or for clearing the spot instead of planting.
class BehaviourPlant : public BehaviourBase {
  GAME_CLASS(BehaviourPlant)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourMelting : public BehaviourBase {
  GAME_CLASS(BehaviourMelting)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourHunting : public BehaviourBase {
  GAME_CLASS(BehaviourHunting)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// One class for several workshops: instances differ in Kind, which is why it has a constructor of
// its own instead of inheriting that of the base.
class BehaviourMakeItem : public BehaviourBase {
  GAME_CLASS(BehaviourMakeItem)
 public:
  // Compared with the ProduceKind of each order; an order that differs is not taken. Zero unless
  // the constructor sets it.
  g_emProduceKind Kind = {};

  BehaviourMakeItem() = default;
  BehaviourMakeItem(g_emBehaviourKind kind, g_emBehaviourWorkKind workkind, int mainpriority, g_emProduceKind produce)
      : BehaviourBase(kind, workkind, mainpriority), Kind(produce) {}
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Check merely passes on to the static FindJob, so both give the same answer.
class BehaviourSlaughter : public BehaviourBase {
  GAME_CLASS(BehaviourSlaughter)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override { return FindJob(npc, seachr, tryfind); }
  static Ref<JobBase> FindJob(Npc* npc, int seachr, bool tryfind = false);
};

}  // namespace Tolvaran
