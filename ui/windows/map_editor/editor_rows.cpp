#include "ui/windows/map_editor/editor_rows.h"

namespace Tolvaran {

EditorRow* addEditorRow(UI::ListView& list, const Str& title, EditorRowKind kind, bool canBeMarked) {
  auto row = as<EditorRow>(list.addItemFromPool());
  row->m_state->set_selectedIndex(canBeMarked);
  row->m_c1->set_selectedIndex(int(kind));
  row->set_title(title);
  row->set_tooltip({});
  row->set_data({});
  for (UI::Button* button : std::initializer_list<UI::Button*>{row->m_n108, row->m_n113, row->m_n115, row->m_n116}) {
    button->onClick().clear();
    button->set_selected(false);
  }
  return row;
}

void addPlusRow(UI::ListView& list, const Action<>& add) {
  addEditorRow(list, "+", EditorRowKind::Adds)->m_n108->onClick().set([add] { add(); });
}

}  // namespace Tolvaran
