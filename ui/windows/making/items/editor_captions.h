#pragma once
#include "things/made_items/custom_item_mgr.h"
#include "uikit/component.h"

namespace Tolvaran {

// Captions and tips of an editor's elements come from a table, by the elements' names.
inline void showCaption(UI::Element& element, const Str& name) {
  if (auto caption = CustomItemMgr::GetUiDef(name)) {
    element.set_text(caption->DisplayName);
    element.set_tooltip(caption->Tips);
  }
}

inline void showCaptions(UI::Component& page) {
  CustomItemMgr::InitUiDef();
  for (int i = 0; i < page.get_childCount(); ++i)
    if (auto child = page.getChildAt(i); !child->get_name().empty()) showCaption(*child, child->get_name());
}

}  // namespace Tolvaran
