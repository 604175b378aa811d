#pragma once
// The three rows of boxes that narrow a list of nodes. Each tells when the player has changed it.
#include <set>

#include "practice/formations/zhen_shape.h"
#include "ui/bindings/UI_ZhenNodeSig.h"
#include "uikit/list_view.h"

namespace Tolvaran {

// By the sides that have slots, however the node is turned.
class NodeSigSearch {
 public:
  void Init(UI::InGame::UI_ZhenNodeSig* sig, const Action<>& changed);
  void ResetSearchCondition();
  bool IsNodeDefMatch(ZhenNodeDef* def) const { return !NodeSearchSig || def->IsMatchSignature(NodeSearchSig); }
  std::optional<int> rotationOf(ZhenNodeDef* def) const;  // that puts its slots on the ticked sides

 private:
  std::vector<Ref<UI::Button>> boxes_;  // by side
  int NodeSearchSig = 0;                // 0: any
};

class NodeLevelSearch {
 public:
  void Init(UI::ListView* list, const Action<>& changed);
  bool CheckNodeLv(int lv) const { return !NodeLevelSig || NodeLevelSig >> (lv & 31) & 1; }

 private:
  unsigned NodeLevelSig = 0b11111;  // 0: any
};

// By slots that could help towards every ticked slot suit.
class ZhenSlotSuitFilter {
 public:
  void Init(UI::ListView* list, const Action<>& changed);
  // The boxes' tips tell how far `shape` has come. Ticks of suits that are no longer offered are dropped.
  void UpdateFilter(const List<Str>& suits, ZhenShape* shape, bool showAllName);
  bool CheckSlotSuitFilter(ZhenNodeDef* def) const;

 private:
  Ref<UI::ListView> list_;
  Action<> changed_;
  std::set<std::string> slotSuitFilter;
};

struct NodeFilters {
  NodeSigSearch sides;
  NodeLevelSearch levels;
  ZhenSlotSuitFilter suits;

  template <class Content>
  void bind(Content& content, const Action<>& changed) {
    sides.Init(content.m_nodesig, changed);
    levels.Init(content.m_nodelevelfilter, changed);
    suits.Init(content.m_slotsuitfilter, changed);
  }
  bool CheckZhenNodeDefSig(ZhenNodeDef* def) const {
    return sides.IsNodeDefMatch(def) && levels.CheckNodeLv(def->Lv) && suits.CheckSlotSuitFilter(def);
  }
};

}  // namespace Tolvaran
