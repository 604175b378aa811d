#pragma once

namespace Tolvaran {

// What a tree of decisions remembers.
class TreeData : public Object {
  GAME_CLASS(TreeData)
 public:
  Ref<Tree> inTree;
};

class TreeSaveData : public Object {
  GAME_CLASS(TreeSaveData)
 public:
  SAVED Str treeName;
  SAVED List<int> eventBoardcastNpcs;
};

// The tree by which a spirit beast decides what to do.
class Tree : public Object {
  GAME_CLASS(Tree)
 public:
  Str treeName;
  bool clearjob = false;
  Ref<Npc> npc;
  Ref<TreeData> data;

  void Start() { LATER("start a beast's tree"); }
  Ref<TreeSaveData> Save() { return LATER("save a beast's tree"), nullptr; }
  void Load(TreeSaveData*) { LATER("load a beast's tree"); }
  void AddIData(int /*nodeIdx*/, int /*idx*/, float /*v*/) { LATER("what a node of a beast's tree remembers"); }
  void SetEventBoardcastNpcs(const List<int>&) { LATER("who hears a beast's events"); }
};

}  // namespace Tolvaran
