// Properties whose value is a formula of other properties and of variables.
#include <unordered_set>

#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "core/text/convert.h"
#include "core/text/expression.h"
#include "core/text/name_hash.h"
#include "game/runtime_var.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/property_mgr.h"

namespace Tolvaran {

namespace {

// Stored in a node's t, where it decides which other fields count: v for Number, hashp and s for
// PropertyName, s for Variable, opt for Operator.
enum NodeKind { Number, PropertyName, Variable, Operator };

// The operation is a position in the list of signs that _Create searches, so both have to change
// together. Operation 3 with 8 and 2 gives 4; a number outside the list gives 0.
float combine(int operation, float left, float right) {
  switch (operation) {
    case 0: return left + right;
    case 1: return left - right;
    case 2: return left * right;
    case 3: return left / right;
    case 4: return std::pow(left, right);
  }
  return 0;
}

// Used where the expression is empty. An unknown name gives 0, which still goes through the pipes.
float specialValue(const Str& name) {
  if (name == "SFabao") return RuntimeVar::get_Var()->LingShouFabaoSpecial;
  if (name == "SLing") return RuntimeVar::get_Var()->LingShouMaxLingSpecial;
  return 0;
}

}  // namespace

// Built on first use and kept in the formula, so entries added to VarDef afterwards aren't seen.
// Of two variables with one name, the later counts.
const PropertyMgr::Variables& PropertyMgr::variablesOf(MathematicaProperty* formula) {
  if (!formula->vars) {
    formula->vars = Variables::make();
    for (auto& variable : formula->VarDef) formula->vars[variable->Variable] = variable;
  }
  return formula->vars;
}

// Follows variables and the values of all pipes, since which pipe is chosen depends on the result.
// The known set ends the walk where variables name each other. A property may be listed more than
// once.
std::vector<int> PropertyMgr::namesIn(MathematicaProperty* formula) try {
  const Variables& vars = variablesOf(formula);
  std::vector<int> names;
  std::vector<MathematicValue*> values{formula->Value};
  std::unordered_set<MathematicValue*> known;
  for (size_t i = 0; i < values.size(); ++i) {
    MathematicValue* value = values[i];
    const auto add = [&](MathematicValue* more) {
      if (known.insert(more).second) values.push_back(more);
    };
    if (!value) continue;
    auto nodes = value->lnodes;
    if (!value->Expression.empty() && !nodes) _Create(nodes, value->Expression, vars);
    value->lnodes = nodes;  // a faulty one is read again by whoever asks for its value, and is told what is wrong
    for (auto& node : nodes)
      if (node->t == PropertyName)
        names.push_back(node->hashp);
      else if (node->t == Variable)
        add(vars.at(node->s)->Value);
    for (auto& pipe : value->VarPipes) add(pipe->Value);
  }
  return names;
} catch (const std::exception&) { return {}; }  // a faulty one gives 0, and says so then

float PropertyMgr::_GetMathematicaProperty(PropertyDef* def, Npc* npc) {
  try {
    MathematicaProperty* formula = def->MathProperty;
    return _GetMathemathicValue(formula->Value, npc, variablesOf(formula));
  } catch (const std::exception& error) {
    KLog::Err("_GetMathematicProperty({0}) Error. {1}", def->Name, error.what());
    return 0;
  }
}

float PropertyMgr::_GetMathemathicValue(MathematicValue* value, Npc* npc, const Variables& vars) {
  if (!value) throw std::invalid_argument("a value is missing");
  if (value->Expression.empty()) return throughPipes(value, specialValue(value->SpecialValue), npc, vars);
  // depth_ is shared with GetProperty2, so formulas and plain properties that ask for each other
  // use up the same limit.
  const Meanwhile deeper(depth_, depth_ + 1);
  if (depth_ > MostDepth) throw std::runtime_error("variables that depend on each other");
  if (!value->lnodes) _Create(value->lnodes, value->Expression, vars);

  std::vector<float> operands;
  auto take = [&] {
    if (operands.empty()) throw std::invalid_argument("an operator lacks an operand");
    float v = operands.back();
    operands.pop_back();
    return v;
  };
  for (auto& node : value->lnodes) {
    if (node->t != Operator) {
      operands.push_back(valueOf(node, npc, vars));
      continue;
    }
    // The right operand was pushed last, so it is taken first. The nodes 8 2 3 * - give 2 * 3 = 6,
    // then 8 - 6 = 2.
    float right = take(), left = take();
    operands.push_back(combine(node->opt, left, right));
  }
  // A list that _Create left empty after a failed parse makes take throw here.
  return throughPipes(value, take(), npc, vars);
}

// The result only picks a pipe, whose own value then replaces it. Min belongs to the pipe and Max
// doesn't: with pipes from 0 to 10 and from 10 to 20, a result of 10 takes the second. If none
// fits, the value is 0.
float PropertyMgr::throughPipes(MathematicValue* value, float result, Npc* npc, const Variables& vars) {
  if (value->VarPipes.empty()) return result;
  auto pipe = value->VarPipes.Find([&](auto& p) { return p->Min <= result && result < p->Max; });
  return pipe ? _GetMathemathicValue(pipe->Value, npc, vars) : 0;
}

float PropertyMgr::valueOf(MathematicValueNode* node, Npc* npc, const Variables& vars) {
  switch (node->t) {
    case Number: return node->v;
    case PropertyName:
      if (!npc) throw std::invalid_argument("a property is asked for without an NPC");
      if (!GetDef(node->hashp)) throw std::invalid_argument("there is no property " + node->s.str());
      return npc->PropertyMgr->GetProperty_NoOverride(node->hashp);
    case Variable: return _GetMathemathicValue(vars.at(node->s)->Value, npc, vars);
  }
  return 0;
}

// Both branches are appended before their operator, as the operand stack in _GetMathemathicValue
// needs: 1 + 2 becomes 1 2 +. Variables are tried before numbers and properties, so a variable
// hides a property of the same name.
void PropertyMgr::_Create(List<Ref<MathematicValueNode>>& nodes, const Str& expression, const Variables& vars) {
  auto made = List<Ref<MathematicValueNode>>::make();
  std::function<void(const ExpressFunc::Node*)> append = [&](const ExpressFunc::Node* from) {
    if (!from) return;
    append(from->left.get());
    append(from->right.get());
    auto node = Tolvaran::make<MathematicValueNode>();
    if (from->symv > 0) {
      node->t = Operator;
      node->opt = int(std::string_view("+-*/^").find(from->k));
    } else if (vars.ContainsKey(from->k)) {
      node->t = Variable;
      node->s = from->k;
    } else if (auto number = parseFloat(from->k)) {
      node->t = Number;
      node->v = *number;
    } else {
      node->t = PropertyName;
      node->s = from->k;
      node->hashp = nameHash(from->k);
    }
    made.Add(node);
  };
  try {
    append(ExpressFunc::Parse(expression).get());
  } catch (const std::invalid_argument&) {
    nodes = List<Ref<MathematicValueNode>>::make();  // a faulty one isn't read again and again
    throw;
  }
  nodes = made;
}

}  // namespace Tolvaran
