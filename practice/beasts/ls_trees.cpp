// From descriptions to trees, and what the trees ask of the manager.
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "core/text/format.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree/job_nodes.h"

namespace Tolvaran {

namespace {

// Turns a translated row into a node of the class that its first cell names. The short names of
// otherNames go first, then the cell as it stands, then with "Node" added, so that "RateCheck" can
// find RateCheckNode.
Ref<NodeBase> makeNode(const StringArray& row) {
  static const Dict<Str, Str> otherNames{
      {"T", "NodeShell"},          {"NeedValue", "NeedNode"},    {"LsProperty", "PropertyNode"},
      {"Return", "ResultNode"},    {"GetSave", "GetSaveValue"},  {"CanAttack", "CanFightWithNode"},
      {"Attack", "FightWithNode"}, {"StartFun", "StartAutoFun"}, {"StopFun", "StopAutoFun"}};
  const Str& type = row[0];
  for (const Str& name : {otherNames.get(type), type, type + "Node"}) {
    if (Ref node = makeNamed<NodeBase>(name.empty() ? nullptr : findClassByShortName(name.sv()))) {
      node->InitByDef(row);
      return node;
    }
  }
  KLog::Err("illegal type {0}", type);
  // An unknown type doesn't stop the building: a node that says the type's name takes its place,
  // so the mistake shows in the game.
  auto standIn = make<TalkWait>();
  standIn->talk = type;
  return standIn;
}

// Builds into one tree; throws where a description names what doesn't exist.
class TreeBuilder {
 public:
  explicit TreeBuilder(Tree* tree) : tree_(tree) {}

  // Appends the nodes of the named description to the tree and returns the first of them. Parents
  // are given by their index in the description, so base is added: with 10 nodes already there,
  // parent 2 is node 12.
  NodeBase* add(const Str& name, const StringArray& call = {}) {
    LsTreeInfo* info = LingShouMgr::dicTreeInfo.get(name);
    if (!info || info->nodes.empty()) throw std::runtime_error(formatText("No Tree {0}", name));
    // Trees called by shells and handlers count too, so a ring of trees ends here instead of using
    // up the stack.
    if (++depth_ > Deepest) throw std::runtime_error(formatText("Tree {0} contains itself", name));
    const int base = tree_->nodes.Count();
    for (auto& row : info->nodes) {
      Ref<NodeBase> node = makeNode(info->TranslateStrings(row->p, call));
      node->Tree = tree_;
      node->NodeIdx = tree_->nodes.Count();
      tree_->nodes.Add(node);
      if (row->parent >= 0) tree_->nodes[base + row->parent]->AddChild(node);
    }
    // Waits until the nodes above are all in place: handlers and shells append whole trees, and
    // base + i holds only while the nodes of this description stand together. It also gives
    // handlers higher indices than their nodes, which saving relies on.
    for (int i = 0; i < info->nodes.Count(); ++i)
      for (auto& deco : info->nodes[i]->decos) decorate(tree_->nodes[base + i], info->TranslateStrings(deco, call));
    // The shell's row is translated first, so arguments of the outer call reach the inner tree.
    for (int i = 0; i < info->nodes.Count(); ++i)
      if (Ref<NodeShell> shell = as<NodeShell>(tree_->nodes[base + i].get()))
        shell->AddChild(add(shell->shellk, info->TranslateStrings(info->nodes[i]->p, call)));
    --depth_;
    return tree_->nodes[base];
  }

 private:
  static constexpr int Deepest = 32;

  void decorate(NodeBase* node, const StringArray& row) {
    const Str& kind = row[0];
    if (kind == "C" || kind == "CNOT") {
      node->preCondition.Add(row);
    } else if (kind == "Event" || kind == "State" || kind == "Reset") {
      // One row can name several events or states; a handler that can't be built is left out.
      for (int i = 1; i < row.Count(); ++i)
        if (Ref answer = handler(kind, row[i]))
          (kind == "State" ? node->stateProcessor : node->eventProcessor).Add(answer);
    } else {
      // A second decoration of the same kind replaces the first.
      node->decos[kind] = row;
    }
  }

  Ref<NodeHandler> handler(const Str& kind, const Str& name) {
    auto made = make<NodeHandler>();
    // No tree answers here: the event that SetActionWeight sends when a level drops makes the node
    // start again.
    if (kind == "Reset") {
      made->checkfun = "LvDown_" + name;
      made->runstate = NodeHandler::Run::Reset;
      return made;
    }
    LsEventInfo* info = (kind == "State" ? LingShouMgr::dicStateInfo : LingShouMgr::dicEventInfo).get(name);
    const LsTreeInfo* answer = info ? LingShouMgr::dicTreeInfo.get(info->nodeName).get() : nullptr;
    if (!answer || answer->nodes.empty()) {  // every beast's tree has it: all of them would stand still
      KLog::Err("No {0} {1}", kind, name);
      return nullptr;
    }
    made->checkfun = info->CheckFunc;
    // Built without a call, so parameters in an answering tree stay as written. Its first node
    // gets no parent, which marks it as standing alone.
    made->node = add(info->nodeName);
    made->runstate = info->stop == 0 ? NodeHandler::Run::Stacked : NodeHandler::Run::TakeOver;
    return made;
  }

  Tree* tree_;
  int depth_ = 0;
};

}  // namespace

// Returns null if a description is missing, empty or nested too deeply; the half-built tree is
// dropped.
Ref<Tree> LingShouMgr::BuildNpcTree(const Str& treeName) {
  auto tree = make<Tree>();
  tree->treeName = treeName;
  tree->data->inTree = tree;
  try {
    tree->root = TreeBuilder(tree).add(treeName);
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return nullptr;
  }
  return tree;
}

// If the tree can't be built, the beast keeps what it had.
void LingShouMgr::BuildTreeToNpc(Npc* npc, bool tryToStone, const Str& treeName) {
  Ref<Tree> tree = BuildNpcTree(treeName.empty() ? Str(UsualTree) : treeName);
  if (!tree) return;
  // Start already uses npc, so it has to be set first.
  tree->npc = npc;
  tree->Start();
  npc->MakeSelfToLingShou(tree, tryToStone);
}

// Does nothing for those without a tree. The npc travels with the event under ek, or "ETarget" if
// ek is null, and reaches the tree's data only once a handler takes the event.
void LingShouMgr::AddEvent(Npc* ls, const Str& eventk, Npc* npc, const Str& ek) {
  Tree* tree = Tree::of(ls);
  if (!tree) return;
  auto event = make<NodeEvent>();
  event->s = eventk;
  if (npc) {
    event->eventtid = Dict<Str, Ref<TreeIntermediateData>>::make();
    event->eventtid[ek.isNull() ? Str("ETarget") : ek] = TreeIntermediateData::Create(npc);
  }
  tree->enterEvent(event);
}

// Keeps a null for names that give no function, too, so the script is asked once for each name.
Value LingShouMgr::GetJobLuaFunc(const Str& func) {
  if (!_jobLuaFunc.ContainsKey(func)) {
    Value found = LuaMgr::Instance->NpcDoLuaWithResult(nullptr, func);
    _jobLuaFunc[func] = found.kind() == Kind::Func ? found : Value();
  }
  return _jobLuaFunc.get(func);
}

// Returns null if there is no such function; otherwise the script gets all four values, null ones
// included.
Value LingShouMgr::callScript(const Str& func, const Value& a, const Value& b, const Value& c, const Value& d) {
  Value script = GetJobLuaFunc(func);
  return script.isNull() ? script : script.to<Fn<Value(Value, Value, Value, Value)>>()(a, b, c, d);
}

}  // namespace Tolvaran
