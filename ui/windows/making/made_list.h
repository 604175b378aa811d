#pragma once
#include "core/object/dict.h"
#include "ui/windows/making/made_content.h"
#include "uikit/list_view.h"

namespace Tolvaran {

// The list of what the player has made of one kind: entries to open and to tick, with a "*" while they aren't saved,
// and a "+" that makes another.
struct MadeList {
  struct Entry {
    Str name;
    bool unsaved, open, ticked;
  };
  std::function<void(int)> open, tick;  // the entry's place
  std::function<void()> add;

  void show(UI::ListView& list, const std::vector<Entry>& entries) const;

  // Of one kind of record, each as it is now: the saved ones in the order in which they were made, then new ones.
  template <class Key, class T>
  static List<Ref<T>> inOrder(const Dict<Key, Ref<T>>& saved, const Dict<Key, Ref<T>>& unsaved, const char* kind) {
    std::vector<Key> keys;
    for (auto& [key, record] : saved) keys.push_back(key);
    MadeContent::sortByAge(keys, kind);
    for (auto& [key, record] : unsaved)
      if (!saved.ContainsKey(key)) keys.push_back(key);
    auto records = List<Ref<T>>::make();
    for (auto& key : keys) records.Add(unsaved.get(key, saved.get(key)));
    return records;
  }

  // A record that was saved or changed is a new object with the key of the old one, and stays ticked.
  template <class T, class Owner, class Key>
  static void keepTicks(List<Ref<T>>& ticked, const List<Ref<T>>& records, Key Owner::*key) {
    auto kept = List<Ref<T>>::make();
    for (auto& record : records)
      if (std::ranges::any_of(ticked, [&](auto& old) { return old.get()->*key == record.get()->*key; }))
        kept.Add(record);
    ticked = kept;
  }
};

}  // namespace Tolvaran
