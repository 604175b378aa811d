/*
 * Fills a list view with one row for each entry and a last row that adds another.
 */
#include "ui/windows/making/made_list.h"

#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_CSave.h"
#include "ui/bindings/UI_CSaveListItem.h"

namespace Tolvaran {

void MadeList::show(UI::ListView& list, const std::vector<Entry>& entries) const {
  // Rows may be drawn after this call has ended, so the renderer holds copies of the callbacks and
  // the entries.
  list.itemRenderer = [use = *this, entries](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_CSaveListItem>(item);
    // With three entries, places 0 to 2 are theirs and place 3 is the "+".
    bool adds = size_t(i) == entries.size();
    const Entry entry = adds ? Entry{"+"} : entries[size_t(i)];
    row->button()->set_title(entry.unsaved ? entry.name + "*" : entry.name);
    row->button()->m_select->set_selectedIndex(entry.open);
    row->button()->onClick().set([use, adds, i] { adds ? use.add() : use.open(i); });
    row->tick()->set_visible(!adds);
    row->tick()->set_selected(entry.ticked);
    row->tick()->onChanged().set([use, i] { use.tick(i); });
  };
  list.set_numItems(int(entries.size()) + 1);
}

}  // namespace Tolvaran
