#pragma once
// Nodes that order their children, or choose among them.
#include "practice/beasts/tree/node_base.h"
#include "practice/enums/node_state.h"

namespace Tolvaran {

class ControlNodeBase : public NodeBase {
  GAME_CLASS(ControlNodeBase)
 public:
  NodeState prevStatus = {};
  Ref<NodeBase> runningNode;  // a child; or itself, where the round's budget has run out

  HIDDEN void SaveData(TreeSaveData* record) override;
  HIDDEN bool LoadSave(TreeSaveData* record) override;
  HIDDEN NodeBase* rawrunning() override;

 protected:
  NodeState OnStep(int& cstep) override;
  void OnInterrupt() override;
  virtual NodeState CStep(int& cstep) = 0;
  NodeState run(NodeBase* child, int& cstep);
  NodeState runWhile(NodeState goOn, int& cstep);  // one child after another
};

class SequenceNode : public ControlNodeBase {
  GAME_CLASS(SequenceNode)
 protected:
  NodeState CStep(int& cstep) override { return runWhile(NodeState::success, cstep); }
};

class SelectorNode : public ControlNodeBase {
  GAME_CLASS(SelectorNode)
 protected:
  NodeState CStep(int& cstep) override { return runWhile(NodeState::fail, cstep); }
};

class WeightRandomNode : public ControlNodeBase {
  GAME_CLASS(WeightRandomNode)
 protected:
  NodeState CStep(int& cstep) override;
};

class IfElseNode : public ControlNodeBase {
  GAME_CLASS(IfElseNode)
 public:
  int state = 0;  // the child it is at: condition, then, else

  HIDDEN void SaveData(TreeSaveData* record) override;
  HIDDEN bool LoadSave(TreeSaveData* record) override;
  bool Check() override { return NodeBase::Check() && Children.Count() > 2; }

 protected:
  NodeState CStep(int& cstep) override;
  void OnInterrupt() override;
};

// Asks the player, once in a beast's life. Of three children one follows: for silence, praise, or a scolding.
class FirstDecisionNode : public NodeBase {
  GAME_CLASS(FirstDecisionNode)
 public:
  int state = 0;
  Str k;
  Str talk;

  HIDDEN void InitByDef(const StringArray& ps) override { k = cellOf(ps, 1), talk = cellOf(ps, 2); }
  HIDDEN void SaveData(TreeSaveData* record) override;
  HIDDEN bool LoadSave(TreeSaveData* record) override;
  HIDDEN NodeBase* rawrunning() override { return this; }
  HIDDEN void jobFinish(bool did) override;

 protected:
  NodeState OnStep(int& cstep) override;
  void OnInterrupt() override;
};

}  // namespace Tolvaran
