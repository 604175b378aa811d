/*
 * Gathers helpers for Dict and List that spare callers the check for a missing entry. Reading with
 * Get or SafeGet leaves the map as it is and yields a fallback, while GetOrCreate puts a value in
 * and returns a reference to it for changing. The forms with two keys work on a dictionary of
 * dictionaries, taking one key after the other.
 */
#pragma once
// Short ways with dictionaries and lists: counters, values made when first asked for, and two keys for one value.
#include "core/object/dict.h"
#include "core/object/list.h"
#include "core/text/format.h"

namespace Tolvaran {

struct TwoKeyDictExtension {
  template <class K1, class K2, class V>
  static void Set(Dict<K1, Dict<K2, V>>& map, const K1& k1, const K2& k2, const V& value) {
    map[k1][k2] = value;
  }
  template <class K1, class K2, class V>
  static V Get(const Dict<K1, Dict<K2, V>>& map, const K1& k1, const K2& k2, V otherwise = V{}) {
    auto* inner = map.find(k1);
    return inner ? inner->get(k2, otherwise) : otherwise;
  }

  // A missing value is made: an empty list or dictionary, or an object by its default constructor.
  template <class K, class V>
  static V& GetOrCreate(Dict<K, V>& map, const K& key) {
    if (V* found = map.find(key)) return *found;
    return map[key] = madeNew<V>();
  }
  template <class K, class V, class Make>
  static V& GetOrCreate(Dict<K, V>& map, const K& key, Make make) {
    if (V* found = map.find(key)) return *found;
    // make runs before the entry exists, so none is left behind if it throws.
    return map[key] = make(key);
  }
  template <class K1, class K2, class V>
  static V& GetOrCreate(Dict<K1, Dict<K2, V>>& map, const K1& k1, const K2& k2) {
    // The inner call makes the dictionary for k1 if needed, the outer one the value in it.
    return GetOrCreate(GetOrCreate(map, k1), k2);
  }

  template <class K, class V>
  static V SafeGet(const Dict<K, V>& map, const K& key, V otherwise = V{}) {
    return map.get(key, otherwise);
  }
  template <class T>
  static T SafeGet(const List<T>& list, int index) {
    return index >= 0 && index < list.Count() ? list[index] : T{};
  }
  template <class T>
  static int SafeLength(const List<T>& list) {
    return list.Count();
  }

  // A count of zero leaves no entry.
  template <class K, class V>
  static V AddCount(Dict<K, V>& counts, const K& key, V add) {
    // With 3 stored, adding -3 removes the entry and returns 0.
    V sum = counts.get(key) + add;
    if (sum != V{}) {
      counts[key] = sum;
    } else {
      counts.Remove(key);
    }
    return sum;
  }

  template <class T, class F>
  static auto VArray(const List<T>& list, F convert) {
    // list[0] only gives the type here and isn't evaluated, so an empty list does no harm.
    List<std::decay_t<decltype(convert(list[0]))>> converted;
    for (const T& item : list) converted.Add(convert(item));
    return converted;
  }
  template <class T>
  static List<Str> StrArray(const List<T>& list) {
    return VArray(list, [](const T& item) { return Str(Arg(item).text()); });
  }

 private:
  template <class V>
  static V madeNew() {
    // The order of the cases counts: a type with make() uses it, a pointer-like type with get()
    // gets a new object, and the rest start as V{}, which is 0 for an int.
    if constexpr (requires { V::make(); }) {
      return V::make();
    } else if constexpr (requires(V v) { new std::remove_pointer_t<decltype(v.get())>; }) {
      return new std::remove_pointer_t<decltype(std::declval<V>().get())>;
    } else {
      return V{};
    }
  }
};

}  // namespace Tolvaran
