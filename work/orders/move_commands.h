#pragma once
// Orders to go somewhere, and to explore.
#include "work/orders/command.h"

namespace Tolvaran {

enum class g_emGridDir;

class CommandExplore : public Command {
  GAME_CLASS(CommandExplore)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// A standing order of a definition: SParam is "movement|seconds|script", Param who may do it (1 workers, 2 disciples).
class CommandGotoAndStay : public Command {
  GAME_CLASS(CommandGotoAndStay)
 public:
  bool needRemove = false;

  bool CheckRemoveAble() override { return needRemove; }
  bool CouldBeFind(Npc* npc) override;
};

class CommandMoveTo : public Command {
  GAME_CLASS(CommandMoveTo)
 public:
  SAVED int target = 0;
  SAVED int dirx = 0, diry = 0;  // steered by the player

  bool get_IsMoveDir() const { return dirx || diry; }
  int GetNext(Npc* npc, Out<g_emGridDir> nextdir);
  HIDDEN void given(int cell) { target = cell; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
};

class CommandGoMapExplore : public Command {
  GAME_CLASS(CommandGoMapExplore)
 public:
  SAVED Str place;
  SAVED bool istary = false;  // stays there
  SAVED int count = 0;        // trips; -1: until it is cancelled

  HIDDEN void given(const Str& where, bool stays = false, int trips = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool waitsForMod() override;
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
