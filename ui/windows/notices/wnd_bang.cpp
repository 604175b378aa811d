/*
 * Fills two lists with entries from two tab-separated files. OnShowUpdate reads each file when its
 * list is not yet set, then rebuilds the rows from the pool at every showing.
 */
#include "ui/windows/notices/wnd_bang.h"

#include "core/files/file_util.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

// Entries with tabs between them
static List<Str> readEntries(const char* file) {
  auto entries = List<Str>::make();
  // A file that gives no text counts as empty and yields no entries.
  std::string text = GFileUtil::ReadTXT(file).value_or("");
  for (auto entry : splitText(trimmed(text), "\t"))
    if (!entry.empty()) entries.Add(entry);
  return entries;
}

void Wnd_Bang::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  set_modal(true);
  CenterOn(Root::instance(), true);
}

void Wnd_Bang::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!thank1) thank1 = readEntries("Settings/Ui/Thank1.txt");
  UIInfo->leftList()->removeChildrenToPool();
  for (auto& entry : thank1) {
    auto row = UIInfo->leftList()->addItemFromPool();
    row->set_text(entry);
    row->set_tooltip(entry);
  }
  if (!thank2) thank2 = readEntries("Settings/Ui/Thank2.txt");
  UIInfo->rightList()->removeChildrenToPool();
  for (auto& entry : thank2) {  // "[flag]name", or a name alone
    // In "[a.png]Li" the bracket is at 6: the icon takes the 5 characters from 1, the name starts
    // at 7.
    size_t end = entry.sv().find(']');
    bool hasFlag = end != std::string_view::npos && end > 0;
    auto row = UIInfo->rightList()->addItemFromPool();
    // Set even without a flag, because a pooled row may still carry an earlier one.
    row->set_icon(hasFlag ? formatText("res/Sprs/flags/{0}", Str(entry.sv().substr(1, end - 1))) : Str());
    row->set_text(hasFlag ? Str(entry.sv().substr(end + 1)) : entry);
    row->set_tooltip(entry);
  }
}

}  // namespace Tolvaran

#include "ui/windows/notices/wnd_bang.inc"
