/*
 * A base for orders aimed at one person, and two orders on top of it: taking in an apprentice and
 * teaching an art. The base finds the person and checks the way to him, and the derived orders
 * tighten its answers.
 */
#pragma once
// Orders of a cultivator about another person.
#include "practice/magic_def.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

// With another person.
class PersonCommand : public Command {
  GAME_CLASS(PersonCommand)
 public:
  // Only the id is kept, and get_npc looks him up on each call, so callers must expect null.
  SAVED int NpcID = 0;

  Npc* get_npc() const;
  int get_GridKey() override;
  HIDDEN void given(GivenThing person = {}) { NpcID = person.id; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool isOwnArt() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
};

class CommandReceiveApprentice : public PersonCommand {
  GAME_CLASS(CommandReceiveApprentice)
 public:
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandTeachHim : public PersonCommand {
  GAME_CLASS(CommandTeachHim)
 public:
  SAVED Str EId;  // the secret art

  bool waitsForMod() override;
  HIDDEN void given(GivenThing student, const Str& art);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
