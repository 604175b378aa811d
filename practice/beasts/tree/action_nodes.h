/*
 * Declares the actions that a tree can name in its rows. A node is made once, InitByDef reads its
 * parameters from the cells after the type, and stepping it then calls Enter, Run and Leave in
 * that order. Only State goes into a save; the parameters come from the description again when the
 * tree is rebuilt.
 */
#pragma once
// Leaves that do something. They never fail: their preconditions say whether they run.
#include "practice/beasts/tree/node_base.h"

namespace Tolvaran {

// Subclasses fill in the hooks and leave State alone, since it decides whether Enter or Leave is
// still due.
class ActionNode : public NodeBase {
  GAME_CLASS(ActionNode)
 public:
  int State = 0;  // 1: entered

  HIDDEN void SaveData(TreeSaveData* record) override { record->Write(State); }
  HIDDEN bool LoadSave(TreeSaveData* record) override;
  // Holds whether or not the node was entered, so Tree::Save writes each action that it reaches.
  HIDDEN NodeBase* rawrunning() override { return this; }

 protected:
  NodeState OnStep(int& cstep) override;
  void OnInterrupt() override;
  virtual void Enter() = 0;
  // Called at the end and also on an interrupt, so what Enter began can be ended here.
  virtual void Leave() {}
  // Called on each step, the first included, right after Enter.
  virtual void Run() {}
  // Asked after Run, so a node runs at least once.
  virtual bool NeedStop() = 0;
};

// Done as soon as it is entered.
class SimpleAction : public ActionNode {
  GAME_CLASS(SimpleAction)
 protected:
  // Enter, Run and Leave fall into one step, and State is back at 0 when it ends.
  bool NeedStop() override { return true; }
};

// The beast enjoys itself until the round ends.
class StartAutoFun : public SimpleAction {
  GAME_CLASS(StartAutoFun)
 public:
  // Stays 1 if the row gives no number.
  float speed = 1;

  HIDDEN void InitByDef(const StringArray& ps) override { speed = numberOf(ps, 1, 1); }

 protected:
  void Enter() override;
};

// Ends the fun early; does no harm if none was started.
class StopAutoFun : public SimpleAction {
  GAME_CLASS(StopAutoFun)
 protected:
  void Enter() override;
};

// The change stays after the node ends, as nothing takes it back in Leave. A row without a
// property does nothing.
class PropertyModify : public SimpleAction {
  GAME_CLASS(PropertyModify)
 public:
  Str property;
  float addv = 0, addp = 0;

  HIDDEN void InitByDef(const StringArray& ps) override {
    property = cellOf(ps, 1), addv = numberOf(ps, 2), addp = numberOf(ps, 3);
  }

 protected:
  void Enter() override;
};

// Trains an action by addv, or untrains it if negative. It holds for the whole race, and the
// stored weight is kept between MinExp and MaxExp.
class ActionWeightModify : public SimpleAction {
  GAME_CLASS(ActionWeightModify)
 public:
  Str actionweightname;
  float addv = 0;

  HIDDEN void InitByDef(const StringArray& ps) override { actionweightname = cellOf(ps, 1), addv = numberOf(ps, 2); }

 protected:
  void Enter() override;
};

// Sets the cooldown that a CheckCDNode with the same k asks about.
class SetCDNode : public SimpleAction {
  GAME_CLASS(SetCDNode)
 public:
  Str k;

  HIDDEN void InitByDef(const StringArray& ps) override { k = cellOf(ps, 1); }

 protected:
  void Enter() override { Tree->data->SetCD(k); }
};

// The player may praise or scold it for this.
class ActionHappenNode : public SimpleAction {
  GAME_CLASS(ActionHappenNode)
 public:
  Str action;

  HIDDEN void InitByDef(const StringArray& ps) override { action = cellOf(ps, 1); }

 protected:
  void Enter() override;
};

// Reaches those listed as active on the beast's map, not just the player's people.
class AddModifierToAllPlayerNode : public SimpleAction {
  GAME_CLASS(AddModifierToAllPlayerNode)
 public:
  Str modifiername;

  HIDDEN void InitByDef(const StringArray& ps) override { modifiername = cellOf(ps, 1); }

 protected:
  void Enter() override;
};

// The hearer finds the sender under "ENpc". Its handler answers at once, within this node's step.
class AddEventNode : public SimpleAction {
  GAME_CLASS(AddEventNode)
 public:
  Str eventname;
  Str race;  // of the beast that hears it

  HIDDEN void InitByDef(const StringArray& ps) override { eventname = cellOf(ps, 1), race = cellOf(ps, 2); }

 protected:
  void Enter() override;
};

// Keeps values beyond the round, also for other beasts.
class SaveLastAction : public SimpleAction {
  GAME_CLASS(SaveLastAction)
 public:
  // The name to keep, and the name that the value has in this round.
  Dict<Str, Str> kvs = Dict<Str, Str>::make();

  HIDDEN void InitByDef(const StringArray& ps) override;

 protected:
  void Enter() override;
};

// Brings what a beast of fromRace last saved into this round, under the same names. If there is
// none, the node still succeeds.
class ReadLastAction : public SimpleAction {
  GAME_CLASS(ReadLastAction)
 public:
  Str fromRace;

  HIDDEN void InitByDef(const StringArray& ps) override { fromRace = cellOf(ps, 1); }

 protected:
  void Enter() override;
};

// Clears what this beast saved; the saves of others stay.
class ClearLastAction : public SimpleAction {
  GAME_CLASS(ClearLastAction)
 protected:
  void Enter() override;
};

// v is added to the need, so a negative number lowers it.
class AddNeedNode : public SimpleAction {
  GAME_CLASS(AddNeedNode)
 public:
  g_emNeedType needType = {};
  float v = 0;

  HIDDEN void InitByDef(const StringArray& ps) override { needType = needOf(ps, 1), v = numberOf(ps, 2); }

 protected:
  void Enter() override;
};

// Counts how often it did this today.
class AddTimeNode : public SimpleAction {
  GAME_CLASS(AddTimeNode)
 public:
  Str action;

  HIDDEN void InitByDef(const StringArray& ps) override { action = cellOf(ps, 1); }

 protected:
  void Enter() override;
};

// Speaks and ends in the same step, without waiting for the words to pass.
class TalkNode : public SimpleAction {
  GAME_CLASS(TalkNode)
 public:
  Str talk;
  float talkt = 0;

  HIDDEN void InitByDef(const StringArray& ps) override { talk = cellOf(ps, 1), talkt = numberOf(ps, 2); }

 protected:
  void Enter() override { Talk(talk, talkt); }
};

}  // namespace Tolvaran
