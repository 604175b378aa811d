#include "ui/windows/making/made_list.h"

#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_CSave.h"
#include "ui/bindings/UI_CSaveListItem.h"

namespace Tolvaran {

void MadeList::show(UI::ListView& list, const std::vector<Entry>& entries) const {
  list.itemRenderer = [use = *this, entries](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_CSaveListItem>(item);
    bool adds = size_t(i) == entries.size();
    const Entry entry = adds ? Entry{"+"} : entries[size_t(i)];
    row->m_n0->set_title(entry.unsaved ? entry.name + "*" : entry.name);
    row->m_n0->m_select->set_selectedIndex(entry.open);
    row->m_n0->onClick().set([use, adds, i] { adds ? use.add() : use.open(i); });
    row->m_n1->set_visible(!adds);
    row->m_n1->set_selected(entry.ticked);
    row->m_n1->onChanged().set([use, i] { use.tick(i); });
  };
  list.set_numItems(int(entries.size()) + 1);
}

}  // namespace Tolvaran
