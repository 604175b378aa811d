/*
 * Declares leaves that turn a yes or no into a node's result. InitByDef takes the parameters from
 * the row, and OnStep asks SuccessCheck anew on each step. As they don't stay in progress, they
 * need no state of their own.
 */
#pragma once
// Leaves that answer a question at once.
#include "practice/beasts/tree/node_base.h"

namespace Tolvaran {

// A new check needs only SuccessCheck, and InitByDef if it has parameters.
class SimpleCheckNode : public NodeBase {
  GAME_CLASS(SimpleCheckNode)
 protected:
  NodeState OnStep(int&) override { return result(SuccessCheck()); }
  virtual bool SuccessCheck() = 0;
};

class ResultNode : public SimpleCheckNode {
  GAME_CLASS(ResultNode)
 public:
  bool rs = false;

  // "0" or no cell gives failure, any other text success: "Return,1" succeeds, "Return" fails.
  HIDDEN void InitByDef(const StringArray& ps) override { rs = ps.Count() > 1 && ps[1] != "0"; }

 protected:
  bool SuccessCheck() override { return rs; }
};

class HasDecisionNode : public SimpleCheckNode {
  GAME_CLASS(HasDecisionNode)
 public:
  Str k;

  HIDDEN void InitByDef(const StringArray& ps) override { k = cellOf(ps, 1); }

 protected:
  // A row without a name fails instead of looking up a null key.
  bool SuccessCheck() override { return !k.isNull() && !Tree->data->ReadRecord(k).isNull(); }
};

class LsPropertyCheckNode : public SimpleCheckNode {
  GAME_CLASS(LsPropertyCheckNode)
 public:
  Str k;
  float v = 0;  // it must be below

  HIDDEN void InitByDef(const StringArray& ps) override { k = cellOf(ps, 1), v = numberOf(ps, 2); }

 protected:
  bool SuccessCheck() override;
};

class RateCheckNode : public SimpleCheckNode {
  GAME_CLASS(RateCheckNode)
 public:
  float rate = 0;

  HIDDEN void InitByDef(const StringArray& ps) override { rate = numberOf(ps, 1); }

 protected:
  bool SuccessCheck() override;
};

class NeedCheckNode : public SimpleCheckNode {
  GAME_CLASS(NeedCheckNode)
 public:
  g_emNeedType needType = {};
  int v = 0;  // at most

  // Fractions are cut off: 30.7 becomes 30, and a need of 30.5 then fails.
  HIDDEN void InitByDef(const StringArray& ps) override { needType = needOf(ps, 1), v = int(numberOf(ps, 2)); }

 protected:
  bool SuccessCheck() override;
};

class CheckCDNode : public SimpleCheckNode {
  GAME_CLASS(CheckCDNode)
 public:
  Str k;
  // -1 stands for a row that gives no seconds, and is passed on to CheckCD like that.
  double sec = -1;

  HIDDEN void InitByDef(const StringArray& ps) override { k = cellOf(ps, 1), sec = numberOf(ps, 2, -1); }

 protected:
  bool SuccessCheck() override { return Tree->data->CheckCD(k, sec); }
};

class ShitCheckNode : public SimpleCheckNode {
  GAME_CLASS(ShitCheckNode)
 protected:
  bool SuccessCheck() override;
};

// Has no field for its target; the check reads it by its place in the row.
class CanFightWithNode : public SimpleCheckNode {
  GAME_CLASS(CanFightWithNode)
 protected:
  bool SuccessCheck() override;
};

// Succeeds if a beast of the race can be found.
class HasRaceLsNode : public SimpleCheckNode {
  GAME_CLASS(HasRaceLsNode)
 public:
  Str race;

  HIDDEN void InitByDef(const StringArray& ps) override { race = cellOf(ps, 1); }

 protected:
  bool SuccessCheck() override;
};

}  // namespace Tolvaran
