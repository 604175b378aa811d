/*
 * Orders that NPCs take up for animals and egg clutches. Each gives its own answer in CouldBeFind,
 * and the boss's slaughter builds on a counted order.
 */
#pragma once
// Orders for animals.
#include "work/orders/base_commands.h"

namespace Tolvaran {

class CommandSlaughter : public Command {
  GAME_CLASS(CommandSlaughter)
 public:
  bool CouldBeFind(Npc* npc) override { return CheckTouchPath(npc) != 0; }
};

class CommandSlaughterBoss : public CommandMulCount {
  GAME_CLASS(CommandSlaughterBoss)
 public:
  bool waitsForMod() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandHunting : public Command {
  GAME_CLASS(CommandHunting)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// An egg clutch wants to be brooded.
class CommandBirthMe : public Command {
  GAME_CLASS(CommandBirthMe)
 public:
  // Mother and race live in the order's parameters, not in fields, so they can be read only after
  // given has set them.
  int get_BirthParentID() const { return get(Param::Mother); }
  Str get_BirthRaceDefName() const { return get(Param::Race); }
  HIDDEN void given(int mother, const Str& race);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
