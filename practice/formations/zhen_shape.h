#pragma once
// The plan of a formation: nodes on a hexagonal grid, linked where their slots face and match each other.
#include "core/containers/sparse_array.h"
#include "game/define/game_define.h"
#include "practice/formations/zhen_defs.h"

namespace Tolvaran {

class Node : public Object {
  GAME_CLASS(Node)
 public:
  SAVED Str nodeName;
  SAVED int x = 0;
  SAVED int y = 0;
  SAVED int roti = 0;  // turned by so many sixths

  ZhenNodeDef* get_def();

 private:
  Ref<ZhenNodeDef> def_;
};

// How a link between unequal slots matched.
class SlotMatchExtra : public Object {
  GAME_CLASS(SlotMatchExtra)
 public:
  int nSpecKey = 0;
  GameDefine::ZhenNodeSlotMatchType matchType = {};
};

class ZhenShape : public Object {
  GAME_CLASS(ZhenShape)
 public:
  static constexpr int UNREACHABLE = 2147483647;

  SAVED List<Ref<Node>> nodes;  // the main node first; the others count from it
  SAVED int centerx = 0;        // the main node's cell in the editor
  SAVED int centery = 0;
  SAVED int ID = 0;
  SAVED Str ShapeName;
  SAVED Str Descript;
  SAVED int nSystem = 0;  // 1: not drawn by the player
  SAVED int Enemy = 0;

  // Found by parsing
  List<List<int>> chains;          // from the main node outwards
  List<int> shortest_path_length;  // links from the main node
  List<int> shortest_chain_idx;    // -1: not linked with it
  List<int> active_node_link;      // number of links, and above it a bit for each linked side
  HIDDEN SparseTwoArray<int> active_node_link_nodeidx;
  HIDDEN SparseTwoArray<Ref<SlotMatchExtra>> node_link_matchextrainfo;
  Dict<Str, int> node_slotlink_count;  // by the pair of slot types, see ZhenMgr::ABLink2K
  bool Legal = false;

  Ref<ZhenShape> Clone();
  int GetNodeLinkCount(int nodeidx) const;
  bool IsNodePosLink(int nodeidx, int pos) const;
  int GetNodePosLinkNodeIdx(int nodeidx, int pos) const;
  int GetPressure() const;
  int GetNodePress(int i) const;
  // Of the part that hangs on a node
  int GetNodeChainPreesure(int nodeidx) const;
  int GetNodeChainNodeCount(int nodeidx) const;
  void Reset();
  void CheckLegal();

 private:
  bool reached(int nodeidx) const;
  Set<int> hangingOn(int nodeidx) const;
};

// Who stands where when a formation is formed from a shape.
class ZhenScheme : public Object {
  GAME_CLASS(ZhenScheme)
 public:
  static constexpr const char* Unnamed = "未命名配置";  // translated only where it is shown

  int ID = 0;
  SAVED int nShapeID = 0;
  SAVED List<int> npcids;  // by node, 0: nobody
  SAVED Str name;
};

}  // namespace Tolvaran
