#pragma once
#include "practice/beasts/ls_tree_info.h"
#include "practice/beasts/tree.h"
#include "practice/enums/node_state.h"

namespace Tolvaran {

enum class g_emNeedType;

// What a node does about an event or a state of the world while it is in progress.
class NodeHandler : public Object {
  GAME_CLASS(NodeHandler)
 public:
  enum class Run { TakeOver, Stacked, Reset };

  Str checkfun;
  Ref<NodeBase> node;  // runs in place of the whole tree, or before the node goes on
  Run runstate = {};
};

class NodeBase : public Object {
  GAME_CLASS(NodeBase)
 public:
  static constexpr int Unlimited = 2147483647;

  Ref<Tolvaran::Tree> Tree;
  int NodeIdx = 0;
  GAMES_OWN Ref<NodeBase> Parent;  // a tree that leads back to itself would hold the game in each step
  GAMES_OWN List<Ref<NodeBase>> Children = List<Ref<NodeBase>>::make();
  GAMES_OWN Ref<NodeBase> replace;  // runs in its place until that ends
  List<StringArray> preCondition = List<StringArray>::make();
  List<Ref<NodeHandler>> eventProcessor = List<Ref<NodeHandler>>::make();
  List<Ref<NodeHandler>> stateProcessor = List<Ref<NodeHandler>>::make();
  Dict<Str, StringArray> decos = Dict<Str, StringArray>::make();

  // --- What the kinds of nodes do in their own way ---
  HIDDEN virtual void InitByDef(const StringArray&) {}
  HIDDEN virtual void SaveData(TreeSaveData*) {}
  HIDDEN virtual bool LoadSave(TreeSaveData*) { return true; }
  HIDDEN virtual NodeBase* rawrunning() { return nullptr; }  // the deepest node in progress
  HIDDEN virtual void jobFinish(bool /*did*/) {}
  virtual bool Check();  // whether it may be entered now

  Npc* get_npc() const { return Tree->npc; }
  NodeBase* get_running();  // as rawrunning, but in what replaces it
  NodeBase* get_Root();
  HIDDEN void AddChild(NodeBase* node);
  HIDDEN NodeState Step(int& cstep);  // every step takes one from the budget
  void Stop();
  StringArray GetDeco(const Str& kind) const { return decos.get(kind); }
  Str GetDecoV(const Str& kind, int idx) const { return cellOf(GetDeco(kind), idx); }
  Str GetSaveV(int idx) const { return GetDecoV("Save", idx); }
  Str GetLoadV(int idx) const { return GetDecoV("Load", idx); }
  TreeIntermediateData* GetLoadIData(int idx) const;  // "Race.name" reads the tree of another beast
  Str GetTalk(const Str& talk) const;
  void Talk(const Str& talk, float t) const;
  float GetWeight() const;

 protected:
  virtual NodeState OnStep(int& cstep) = 0;
  virtual void OnInterrupt() {}
  static NodeState result(bool yes) { return yes ? NodeState::success : NodeState::fail; }
  static float numberOf(const StringArray& ps, int i, float otherwise = 0);
  static g_emNeedType needOf(const StringArray& ps, int i);  // throws if it names none
};

// Stands for another tree, whose root is its only child.
class NodeShell : public NodeBase {
  GAME_CLASS(NodeShell)
 public:
  Str shellk;

  HIDDEN void InitByDef(const StringArray& ps) override { shellk = cellOf(ps, 1); }
  HIDDEN NodeBase* rawrunning() override { return Children[0]->rawrunning(); }

 protected:
  NodeState OnStep(int& cstep) override { return Children[0]->Step(cstep); }
};

}  // namespace Tolvaran
