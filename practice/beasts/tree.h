#pragma once
#include "practice/beasts/tree/tree_data.h"

namespace Tolvaran {

class NodeBase;
class Npc;
class NodeHandler;

// The tree by which a spirit beast decides what to do. Its job engine runs a round whenever it has nothing to do, and
// twice a second during the jobs that the tree began. The nodes are in tree/, their descriptions in
// data/Settings/LingShou/Tree.
class Tree : public Object {
  GAME_CLASS(Tree)
 public:
  bool clearjob = false;  // the jobs of a loaded game don't belong to this tree
  Str treeName;
  Ref<Npc> npc;
  List<Ref<NodeBase>> nodes = List<Ref<NodeBase>>::make();  // with those of handlers
  Ref<NodeBase> root;
  Ref<TreeData> data = new TreeData;
  List<Ref<Npc>> eventBoardcastNpcs;  // who hear its events, too

  HIDDEN static Tree* of(Npc* beast);  // null for nobody, and for all but beasts

  void Start();
  void process();
  void enterEvent(NodeEvent* e);
  bool enterState(NodeOutState* e);
  void jobFinish(int nodeIdx, bool did);
  void AddIData(int nodeIdx, int idx, float v);
  void SetEventBoardcastNpcs(const List<int>& npcids);
  Ref<TreeSaveData> Save();
  bool Load(TreeSaveData* record);  // false: it was saved by another tree; the data are taken all the same

 private:
  using Handlers = List<Ref<NodeHandler>> NodeBase::*;

  bool doProcessor(Handlers handlers, const std::function<bool(NodeHandler*)>& accepts, NodeEvent* event);
  NodeBase* listening(int nodeIdx) const;
  void SaveNode(NodeBase* node, TreeSaveData* record);

  bool eventProcessing = false;
};

}  // namespace Tolvaran
