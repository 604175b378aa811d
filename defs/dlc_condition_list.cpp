/*
 * Picks the first text whose required packs are all active and whose excluded packs are all
 * inactive.
 */
#include "defs/dlc_condition_list.h"

#include "core/text/string_util.h"

namespace Tolvaran {

static bool allPacks(const Str& names, bool installed) {
  // An empty list demands nothing, so an item without any packs always fits and belongs last.
  if (names.empty()) return true;
  const auto pieces = splitText(names, "|");
  return std::all_of(pieces.begin(), pieces.end(), [&](std::string_view name) {
    // For NoDLC, "Vorrel|Halvik" fails as soon as one is active.
    return DLCTypeBase::IsInstalled(DLCTypeBase::GetDlcByStr(name)) == installed;
  });
}

bool DLCCondtionItem::Check() const { return allPacks(HasDLC, true) && allPacks(NoDLC, false); }

Str DLCConditionList::GetValid() const {
  for (auto& item : Conditions) {
    if (item->Check()) return item->Value;
  }
  return nullptr;
}

}  // namespace Tolvaran

#include "defs/dlc_condition_list.inc"
