#pragma once
// What lists and dictionaries don't do by themselves.
#include "core/containers/two_key.h"
#include "core/text/string_util.h"

namespace Tolvaran {

struct ListExtra {
  template <class T>
  static void Resize(List<T>& list, int count, const T& filler = T{}) {
    while (list.Count() > count) list.RemoveAt(list.Count() - 1);
    while (list.Count() < count) list.Add(filler);
  }
};

struct KExtensionMethods {
  // Quick, but the last element takes the free place.
  template <class T>
  static void SwapRemove(List<T>& list, int index) {
    if (index < 0 || index >= list.Count()) return;
    std::swap(list[index], list.last());
    list.RemoveAt(list.Count() - 1);
  }
};

// Dictionaries from lists. The last element of a key counts, or each key has a list of its own.
struct l2d {
  template <class T, class K, class F>
  static void Parse(const List<T>& list, Dict<K, T>& byKey, F keyOf) {
    if (!list) return;
    byKey = Dict<K, T>::make();
    for (const T& item : list) byKey[keyOf(item)] = item;
  }
  template <class T, class K, class F>
  static void Parse(const List<T>& list, Dict<K, List<T>>& groups, F keyOf) {
    if (!list) return;
    groups = Dict<K, List<T>>::make();
    for (const T& item : list) TwoKeyDictExtension::GetOrCreate(groups, K(keyOf(item))).Add(item);
  }
};

struct DataTools_l {
  static List<Str> GetStringForSymbols(const Str& s, std::string_view symbols) {
    List<Str> parts = List<Str>::make();
    if (s.empty()) return parts;
    for (std::string_view part : splitText(s, symbols)) parts.Add(part);
    return parts;
  }
  static List<int> StringArrayToIntArray(const List<Str>& texts) {
    return TwoKeyDictExtension::VArray(texts, [](const Str& text) { return toValue<int>(text); });
  }
  static Str GetMaxDes(const Str& des, int maxcount);
  // Whether two lists are as long and all of the second is in the first.
  template <class T>
  static bool ContrastTwoList(const List<T>& first, const List<T>& last) {
    if (first.isNull() != last.isNull() || first.Count() != last.Count()) return false;
    return std::all_of(last.begin(), last.end(), [&](const T& item) { return first.Contains(item); });
  }
};

// Each value at the ends of dictionaries in dictionaries, with the keys that lead there:
//   DFSEnumerator::each(skills, [](const Str& school, int skill, float level) { ... });
struct DFSEnumerator {
  template <class K, class V, class F, class... Keys>
  static void each(const Dict<K, V>& dict, F&& use, const Keys&... keys) {
    for (auto& [key, value] : dict) inner(value, use, keys..., key);
  }

 private:
  template <class K, class V, class F, class... Keys>
  static void inner(const Dict<K, V>& dict, F& use, const Keys&... keys) {
    each(dict, use, keys...);
  }
  template <class V, class F, class... Keys>
  static void inner(const V& value, F& use, const Keys&... keys) {
    use(keys..., value);
  }
};

}  // namespace Tolvaran
