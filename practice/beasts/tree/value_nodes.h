#pragma once
// Leaves that yield a number or a text when they are stepped, and the node that compares two of them.
#include "practice/beasts/tree/node_base.h"

namespace Tolvaran {

class ValueNode : public NodeBase {
  GAME_CLASS(ValueNode)
 public:
  Str svalue;
  float fvalue = 0;

  virtual Str get_VType() const { return "number"; }  // or "string"
  int CompareTo(ValueNode* other) const;              // -1, 0, 1; -2: they are not alike

 protected:
  NodeState OnStep(int& cstep) override;
  virtual void Calc() = 0;
};

class FixValueNode : public ValueNode {
  GAME_CLASS(FixValueNode)
 public:
  Str vt;

  HIDDEN void InitByDef(const StringArray& ps) override;
  Str get_VType() const override { return vt; }

 protected:
  void Calc() override {}
};

// Adds, subtracts, multiplies or divides its two children.
class OptNode : public ValueNode {
  GAME_CLASS(OptNode)
 public:
  Str opt;

  HIDDEN void InitByDef(const StringArray& ps) override { opt = cellOf(ps, 1); }
  bool Check() override;

 protected:
  void Calc() override;
};

class PropertyNode : public ValueNode {
  GAME_CLASS(PropertyNode)
 public:
  Str lsproperty;
  Str property;

  HIDDEN void InitByDef(const StringArray& ps) override {
    (ps[0] == "LsProperty" ? lsproperty : property) = cellOf(ps, 1);
  }

 protected:
  void Calc() override;
};

class NeedNode : public ValueNode {
  GAME_CLASS(NeedNode)
 public:
  g_emNeedType needType = {};

  HIDDEN void InitByDef(const StringArray& ps) override { needType = needOf(ps, 1); }

 protected:
  void Calc() override;
};

// 1 to 100.
class RandomValueNode : public ValueNode {
  GAME_CLASS(RandomValueNode)
 protected:
  void Calc() override;
};

// A named value of the tree's data.
class BTValue : public ValueNode {
  GAME_CLASS(BTValue)
 public:
  Str key;
  Str vtype;

  HIDDEN void InitByDef(const StringArray& ps) override { key = cellOf(ps, 1), vtype = cellOf(ps, 2); }
  Str get_VType() const override { return vtype; }

 protected:
  void Calc() override;
};

// A value that another node has saved.
class GetSaveValue : public ValueNode {
  GAME_CLASS(GetSaveValue)
 public:
  Str k;

  HIDDEN void InitByDef(const StringArray& ps) override { k = cellOf(ps, 1); }
  Str get_VType() const override;

 protected:
  void Calc() override;
};

class CompareNode : public NodeBase {
  GAME_CLASS(CompareNode)
 public:
  List<int> validrs = List<int>::make();  // the outcomes that count as success

  HIDDEN void InitByDef(const StringArray& ps) override;
  bool Check() override;

 protected:
  NodeState OnStep(int& cstep) override;
};

}  // namespace Tolvaran
