#pragma once

namespace Tolvaran {

class NodeBase;
class NodeOutState;
class Tree;

// Conditions by name. What is neither known here nor a search of TreeThingFunc is asked of the scripts.
struct NodePreCondition {
  // The node's rows "C,check,name,..." must hold and its rows "CNOT,..." must not. What a check finds is handed on
  // under the name.
  static bool Check(NodeBase* node);
  // What was found once isn't searched for again in this round.
  static bool CheckOutState(NodeOutState* state, Tree* tree, const Str& name);
};

}  // namespace Tolvaran
