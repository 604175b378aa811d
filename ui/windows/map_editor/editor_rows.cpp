/*
 * Takes rows for the editor's lists from the list view's pool, brings them to a known state and
 * hands them out for the caller to wire up.
 */
#include "ui/windows/map_editor/editor_rows.h"

namespace Tolvaran {

EditorRow* addEditorRow(UI::ListView& list, const Str& title, EditorRowKind kind, bool canBeMarked) {
  auto row = as<EditorRow>(list.addItemFromPool());
  row->m_state->set_selectedIndex(canBeMarked);
  row->m_c1->set_selectedIndex(int(kind));
  row->set_title(title);
  row->set_tooltip({});
  row->set_data({});
  // A row from the pool may still have the clicks and ticks of its last use.
  for (UI::Button* button :
       std::initializer_list<UI::Button*>{row->button(), row->deleteButton(), row->editButton(), row->tickBox()}) {
    button->onClick().clear();
    button->set_selected(false);
  }
  return row;
}

void addPlusRow(UI::ListView& list, const Action<>& add) {
  addEditorRow(list, "+", EditorRowKind::Adds)->button()->onClick().set([add] { add(); });
}

}  // namespace Tolvaran
