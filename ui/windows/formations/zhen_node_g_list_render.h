#pragma once
#include "practice/formations/zhen_defs.h"
#include "uikit/list_view.h"

namespace Tolvaran {

// Fills a list with kinds of nodes that the player knows, in the order of their definitions.
class ZhenNodeGListRender {
 public:
  using Test = Fn<bool(ZhenNodeDef*)>;

  void Init(UI::ListView* list, const Action<ZhenNodeDef*>& clicked, bool marksClicked);
  int Select(const Test& listed);  // answers with their number
  void ClearZhenTips();
  void ClearUp();
  ZhenNodeDef* chosen() const { return m_SelectDef; }  // clicked last since the list was filled

 private:
  void RenderSelectListItem(int index, UI::Element* entry);

  Ref<UI::ListView> list_;
  std::vector<Ref<ZhenNodeDef>> defs4Select;
  Ref<ZhenNodeDef> m_SelectDef;
  bool marksClicked_ = false;
};

}  // namespace Tolvaran
