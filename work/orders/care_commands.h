/*
 * Orders whose owner is a patient, a corpse or an NPC to be moved or led to something. They save
 * IDs and cells instead of pointers and look the things up when asked, so each lookup may come
 * back empty. What given stores lasts as long as the order, while tombs, drugs and beds for the
 * work are set by CouldBeFind.
 */
#pragma once
// Care of the wounded and the dead.
#include "work/orders/command.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
enum class g_emBodyPartKind;

class CommandBuryMe : public Command {
  GAME_CLASS(CommandBuryMe)
 public:
  SAVED int BuildingID = 0;  // the tomb

  BuildingThing* get_Building() const;
  int get_GridKey() override;
  HIDDEN void given(BuildingThing* tomb);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandTreatHim : public Command {
  GAME_CLASS(CommandTreatHim)
 public:
  // Orders with a wound that an available drug can treat. Often there are none, and checking every order is slow.
  HIDDEN static std::vector<Command*> treatableBy(Npc* healer);
  // Changes the order as well: it sets the wound and the drug on success and empties the drug on
  // failure once the patient himself has passed.
  bool CouldBeFind(Npc* npc) override;

 private:
  ItemThing* findDrug(Npc* npc, g_emBodyPartKind part) const;
};

class CommandMoveToBed : public Command {
  GAME_CLASS(CommandMoveToBed)
 public:
  bool CouldBeFind(Npc* npc) override;

 private:
  BuildingThing* findBed(Npc* patient) const;
};

class CommandMoveNpc : public Command {
  GAME_CLASS(CommandMoveNpc)
 public:
  // A cell, not an ID. It doubles as the grid key, so the order lies at the goal and not where the
  // NPC stands.
  SAVED int Target = 0;

  int get_GridKey() override { return Target; }
  HIDDEN void given(int cell) { Target = cell; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandCloseTo : public Command {
  GAME_CLASS(CommandCloseTo)
 public:
  SAVED int targetID = 0;

  HIDDEN void given(Thing* target);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
