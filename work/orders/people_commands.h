/*
 * Declares orders that tie their owner to another person or thing by a saved id. given() turns the
 * pointer into that id, and the getters turn it back, giving null if nothing is found.
 */
#pragma once
// Talks, visitors and robbers.
#include "work/orders/command.h"

namespace Tolvaran {

class CommandTryTalk : public Command {
  GAME_CLASS(CommandTryTalk)
 public:
  SAVED int TargetId = 0;

  Npc* get_target() const;
  HIDDEN void given(Thing* person);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandWalkerHelp : public Command {
  GAME_CLASS(CommandWalkerHelp)
 public:
  enum Kind { None, Accept, Help, Expel, Persuade };  // the definition's Param

  // 0 leaves the order open to everybody; a positive ID admits only that NPC.
  SAVED int BindNpc = 0;

  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandRobItem : public Command {
  GAME_CLASS(CommandRobItem)
 public:
  // Can be the id of any thing, not just of an item.
  SAVED int ItemId = 0;

  Thing* get_target() const;
  int get_GridKey() override;
  HIDDEN void given(Thing* prey);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

}  // namespace Tolvaran
