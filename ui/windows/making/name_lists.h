#pragma once
// Lists whose entries have names among which the player chooses.
#include "core/object/list.h"

namespace Tolvaran {

template <class Entry, class NameOf>
List<Str> namesOf(const List<Entry>& entries, NameOf nameOf) {
  auto names = List<Str>::make();
  for (auto& entry : entries) names.Add(nameOf(entry));
  return names;
}

// Afterwards the list has these names, each as often as it is among them: entries that were there before keep their
// place and their numbers, new ones follow in the order of the names.
template <class Entry, class NameOf, class Make>
void match(List<Entry>& entries, const List<Str>& names, NameOf nameOf, Make make) {
  auto kept = List<Entry>::make();
  auto added = names.copy();
  for (auto& entry : entries)
    if (added.Remove(nameOf(entry))) kept.Add(entry);
  for (auto& name : added) kept.Add(make(name));
  entries = kept;
}

}  // namespace Tolvaran
