/*
 * Computes the numbers and texts that a beast's tree reasons with, and compares them. Stepping a
 * value node runs Calc, which leaves the result in fvalue or svalue for the parent to read.
 * Parents therefore step their children first, through operand(), and read afterwards. Check
 * compares the types of two children beforehand.
 */
#include "practice/beasts/tree/value_nodes.h"

#include "game/world.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/enums/node_state.h"

namespace Tolvaran {

NodeState ValueNode::OnStep(int&) {
  Calc();
  return NodeState::success;
}

// Unlike types give -2, which CompareNode never lists as valid. NaN sorts below any number and
// equals another NaN, so the result stays in order.
int ValueNode::CompareTo(ValueNode* other) const {
  Str type = get_VType();
  if (type != other->get_VType()) return -2;
  if (type == "string") return std::clamp(svalue.sv().compare(other->svalue.sv()), -1, 1);
  if (type != "number") return -2;
  float a = fvalue, b = other->fvalue;
  if (std::isnan(a) || std::isnan(b)) return int(std::isnan(b)) - int(std::isnan(a));
  return int(a > b) - int(a < b);
}

// Null unless the node has just two children, values of one type.
static Str operandType(NodeBase* node) {
  if (node->Children.Count() != 2) return {};
  auto a = as<ValueNode>(node->Children[0].get()), b = as<ValueNode>(node->Children[1].get());
  return a && b && a->get_VType() == b->get_VType() && a->Check() && b->Check() ? a->get_VType() : Str();
}

// Steps the child so that its value is fresh; null if it is missing or no value node.
static ValueNode* operand(NodeBase* node, int i, int& cstep) {
  auto value = i < node->Children.Count() ? as<ValueNode>(node->Children[i].get()) : nullptr;
  if (value) value->Step(cstep);
  return value;
}

// A number cell that cannot be read comes out as NaN and throws here, at setup.
void FixValueNode::InitByDef(const StringArray& ps) {
  vt = cellOf(ps, 1) == "1" ? "number" : "string";
  svalue = cellOf(ps, 2);
  fvalue = numberOf(ps, 2, NAN);
  if (vt == "number" && std::isnan(fvalue)) throw std::runtime_error(std::string(svalue.sv()) + " is no number");
}

bool OptNode::Check() { return operandType(this) == "number"; }
// Division follows float rules: 1/0 is infinite, 0/0 is NaN. An unknown operator keeps the former
// value.
void OptNode::Calc() {
  int cstep = Unlimited;
  ValueNode *first = operand(this, 0, cstep), *second = operand(this, 1, cstep);
  if (!first || !second) return;
  float a = first->fvalue, b = second->fvalue;
  fvalue = opt == "+" ? a + b : opt == "-" ? a - b : opt == "*" ? a * b : opt == "/" ? a / b : fvalue;
}

void PropertyNode::Calc() {
  fvalue = lsproperty.empty() ? get_npc()->GetProperty(property)
                              : LingShouMgr::Instance->GetLsProperty(lsproperty, get_npc());
}
void NeedNode::Calc() { fvalue = get_npc()->Needs->GetNeedValue(needType); }
void RandomValueNode::Calc() { fvalue = float(World::RandomRange(1, 101)); }

void BTValue::Calc() {
  if (vtype == "number") fvalue = Tree->data->GetNum(key);
  if (vtype == "string") svalue = Tree->data->GetStr(key);
}

// A value not saved yet counts as a string, so the type can change between steps.
Str GetSaveValue::get_VType() const {
  TreeIntermediateData* value = Tree->data->GetIData(k);
  return !value || value->get_IsString() ? "string" : "number";
}
void GetSaveValue::Calc() {
  TreeIntermediateData* value = Tree->data->GetIData(k);
  svalue = value ? value->s : Str("");
  if (value) fvalue = value->get_IsFloat() ? value->f : float(value->n);
}

// Cells 1, 2 and 3 stand for less, equal and greater. With "1" in cells 2 and 3, the node succeeds
// when the first is at least the second.
void CompareNode::InitByDef(const StringArray& ps) {
  for (int outcome : {-1, 0, 1})
    if (cellOf(ps, outcome + 2) == "1") validrs.Add(outcome);
}
bool CompareNode::Check() { return !operandType(this).isNull(); }
NodeState CompareNode::OnStep(int& cstep) {
  ValueNode *first = operand(this, 0, cstep), *second = operand(this, 1, cstep);
  return result(first && second && validrs.Contains(first->CompareTo(second)));
}

}  // namespace Tolvaran

#include "practice/beasts/tree/value_nodes.inc"
