/*
 * Implements a dictionary that remembers the order of adding, in two layers. DictData holds the
 * entries in one vector, searched directly while it is short and through an open-addressed index
 * of positions once it is longer. Dict is the typed, shared handle: it converts keys and values to
 * their kept forms, so that many Dict types use the same DictData. Removing leaves positions as
 * they are, but adding may close gaps and move entries, so pointers and references to values must
 * not be used after an add.
 */
#pragma once
#include <string_view>
#include <vector>

#include "core/object/list.h"

namespace Tolvaran {

// What a key is looked up by: texts need no Str to be made.
template <class K>
using KeyView = std::conditional_t<std::is_same_v<K, Str>, std::string_view, const K&>;

uint32_t hashText(std::string_view s);
// Drawn anew in each run: a stranger's file can't name thousands of keys that all share one place.
struct HashSecret {
  HashSecret();
  uint64_t before, factor;
};
extern const HashSecret TodaysHash;
// The last bit is always set, so no key hashes to 0, which marks a removed entry.
inline uint32_t mixHash(uint64_t k) {
  auto product = static_cast<unsigned __int128>(k ^ TodaysHash.before) * TodaysHash.factor;
  return uint32_t((uint64_t(product) ^ uint64_t(product >> 64)) >> 16) | 1;
}
template <class K>
uint32_t hashKey(const K& key) {
  // Texts are hashed by content, but a Ref<Object> by its address: two equal-looking objects are
  // different keys.
  if constexpr (std::is_convertible_v<const K&, std::string_view>)
    return hashText(key);
  else if constexpr (std::is_integral_v<K> || std::is_enum_v<K>)
    return mixHash(uint64_t(key));
  else if constexpr (std::is_same_v<K, Ref<Object>>)
    return mixHash(uint64_t(key.get()));
  else
    return mixHash(std::hash<K>()(key));
}

// Entries stand in the order in which they were added. A removed one leaves a gap, closed when the table next grows.
template <class K, class V>
class DictData final : public Container {
 public:
  struct Entry : std::pair<K, V> {
    uint32_t hash;  // 0: removed
  };

  OWN_MEMORY(DictData)
  using Container::Container;
  size_t count() const override { return count_; }
  // The position is left just behind the returned entry, so that entry may be removed before the
  // next step.
  bool next(size_t& position, const void*& key, void*& element) override {
    position = skipGaps(position);
    if (position >= entries.size()) return false;
    key = &entries[position].first;
    element = &entries[position++].second;
    return true;
  }
  void* add(const void* key) override { return &at(*static_cast<const K*>(key)); }
  void* find(const void* key) override { return lookUp(*static_cast<const K*>(key)); }
  bool remove(const void* key) override { return erase(*static_cast<const K*>(key)); }
  void clear() override {
    entries.clear();
    index_.clear();
    count_ = 0;
    ever_ = 0;
  }
  void visitReferences(ReferenceVisitor& visitor) const override {
    // Gaps are visited too, because a removed entry still holds its key and the collector has to
    // account for that reference.
    for (auto& entry : entries) {
      visitHeld(visitor, entry.first);
      visitHeld(visitor, entry.second);
    }
  }

  V* lookUp(KeyView<K> key) {
    // A missing key gives SIZE_MAX, which is beyond any entry, so one comparison is enough here
    // and in the other callers.
    size_t i = position(key, hashKey(key));
    return i < entries.size() ? &entries[i].second : nullptr;
  }
  V& at(KeyView<K> key) {
    uint32_t hash = hashKey(key);
    size_t i = position(key, hash);
    if (i < entries.size()) return entries[i].second;
    K kept(key);  // the given one may stand in a gap
    // Closing gaps first often avoids growth: 8 entries with 3 gaps become 5, and the new one fits
    // without new memory. When nothing is left, this also resets the traces and the index.
    if (entries.size() == entries.capacity() || count_ == 0) closeGaps();
    if (entries.empty()) entries.reserve(4);
    entries.push_back({{std::move(kept), V{}}, hash});
    ever_ |= trace(hash);
    moveElements(entries);
    ++count_;
    if (entries.size() > Small) {
      // Counts gaps as well. The index thus stays at most half full, and a search always meets a
      // free slot to stop at. Built with 64 slots at the 9th entry, it is rebuilt at the 33rd,
      // with 256.
      if (entries.size() * 2 > index_.size())
        buildIndex();
      else
        enter(entries.size() - 1);
    }
    return entries.back().second;
  }
  bool erase(KeyView<K> key) {
    size_t i = position(key, hashKey(key));
    if (i >= entries.size()) return false;
    // The key and the index slot stay, so that searches for other keys can still step across this
    // slot to reach theirs.
    entries[i].hash = 0;
    entries[i].second = V{};
    --count_;
    return true;
  }
  size_t skipGaps(size_t i) const {
    while (i < entries.size() && !entries[i].hash) ++i;
    return i;
  }

  ElementVector<Entry> entries;

 private:
  static constexpr size_t Small = 8;  // up to here a plain search is quicker than an index
  // Marks an empty index slot, so no entry's position may ever reach this value.
  static constexpr uint32_t Free = ~0u;

  // Most questions are for what was never there: one bit answers them.
  static uint64_t trace(uint32_t hash) { return uint64_t(1) << (hash >> 26); }

  // Finds the entry's position in up to three stages: the trace bit, then a plain search or the
  // index. The hash must come from hashKey() for this same key.
  size_t position(KeyView<K> key, uint32_t hash) const {
    // The top 6 bits pick one of 64 bits: a hash of 0x0C000001 picks bit 3. A clear bit proves the
    // key absent; a set one may come from another key and only costs a search.
    if (!(ever_ & trace(hash))) return SIZE_MAX;
    if (index_.empty()) {
      for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i].hash == hash && entries[i].first == key) return i;
      return SIZE_MAX;
    }
    size_t mask = index_.size() - 1;
    for (size_t at = hash & mask; index_[at] != Free; at = (at + 1) & mask) {
      auto& entry = entries[index_[at]];
      // Comparing hashes first spares most key comparisons and rules out gaps, whose 0 equals no
      // key's hash.
      if (entry.hash == hash && entry.first == key) return index_[at];
    }
    return SIZE_MAX;
  }
  // Doesn't look for duplicates: at() has already made sure that the key is new.
  void enter(size_t i) {
    size_t mask = index_.size() - 1, at = entries[i].hash & mask;
    while (index_[at] != Free) at = (at + 1) & mask;
    index_[at] = uint32_t(i);
  }
  void buildIndex() {
    // The size must be a power of two, since the mask replaces a division. 9 entries ask for 36
    // slots and get 64.
    size_t size = 32;
    while (size < entries.size() * 4) size *= 2;
    index_.assign(size, Free);
    for (size_t i = 0; i < entries.size(); ++i)
      if (entries[i].hash) enter(i);
  }
  void closeGaps() {
    if (count_ == entries.size()) return;
    // Order is kept, but positions shift, so the old index is useless afterwards. The traces are
    // gathered again to forget removed keys.
    std::erase_if(entries, [](const Entry& e) { return !e.hash; });
    ever_ = 0;
    for (auto& entry : entries) ever_ |= trace(entry.hash);
    index_.clear();
    if (entries.size() > Small) buildIndex();
  }

  size_t count_ = 0;
  uint64_t ever_ = 0;  // traces of all keys that were added
  std::vector<uint32_t> index_;
};

// A shared dictionary that keeps the order of adding: copies are the same one. It can be null, and reads as empty then.
// A loop over it stays safe when entries are removed meanwhile: for (auto& [key, value] : dict).
template <class K, class V>
class Dict {
  static_assert(!std::is_pointer_v<K> && !std::is_pointer_v<V>, "a dictionary keeps references: Dict<int, Ref<Thing>>");
  using Data = DictData<KeptAs<K>, KeptAs<V>>;

 public:
  using Entry = std::pair<K, V>;
  using Key = KeyView<K>;

  // Holds a position instead of a pointer, so it survives the entries being moved to new memory.
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = Entry*;
    using reference = Entry&;

    Iterator() = default;
    Iterator(Data* data, size_t index) : data_(data), index_(index) {}
    Entry& operator*() const {
      // Shows the kept pair as the typed one. This relies on both having the same layout, such as
      // Ref<Object> and Ref<Thing>.
      return reinterpret_cast<Entry&>(static_cast<std::pair<KeptAs<K>, KeptAs<V>>&>(data_->entries[index_]));
    }
    Entry* operator->() const { return &**this; }
    Iterator& operator++() {
      index_ = data_->skipGaps(index_ + 1);
      return *this;
    }
    // end() is SIZE_MAX, which an advancing iterator never equals; being past the current entries
    // counts as the same.
    bool operator==(const Iterator& o) const { return index_ == o.index_ || (atEnd() && o.atEnd()); }

   private:
    bool atEnd() const { return !data_ || index_ >= data_->entries.size(); }
    Data* data_ = nullptr;
    size_t index_ = 0;
  };

  using value_type = Entry;
  using const_iterator = Iterator;
  using iterator = Iterator;

  Dict() = default;
  Dict(std::nullptr_t) {}
  Dict(std::initializer_list<Entry> entries) : Dict(make()) {
    for (auto& [key, value] : entries) (*this)[key] = value;
  }
  static Dict make() { return of(createDict<KeptAs<K>, KeptAs<V>>(&typeOf<Dict>)); }
  // The cast is unchecked: the container must have been made for the same kept key and value
  // types.
  static Dict of(Container* data) { return Dict(static_cast<Data*>(data)); }

  bool isNull() const { return !data_.get(); }
  explicit operator bool() const { return data_.get(); }
  bool operator==(const Dict& o) const { return data_.get() == o.data_.get(); }
  Container* container() const { return data_.get(); }

  int Count() const { return data_ ? int(data_->count()) : 0; }
  bool empty() const { return Count() == 0; }
  Iterator begin() const { return {data_.get(), data_ ? data_->skipGaps(0) : 0}; }
  Iterator end() const { return {data_.get(), SIZE_MAX}; }

  // The value of this key, added if it is missing.
  V& operator[](Key key) {
    // Only this handle gets the new dictionary. Copies taken while it was null stay null and don't
    // see what is added.
    if (!data_) *this = make();
    return reinterpret_cast<V&>(data_->at(kept(key)));
  }
  V* find(Key key) const { return data_ ? reinterpret_cast<V*>(data_->lookUp(kept(key))) : nullptr; }
  V& at(Key key) const {
    V* found = find(key);
    if (!found) throwNoKey();
    return *found;
  }
  // The value, or the given one if the key is missing.
  V get(Key key, V otherwise = V{}) const {
    V* found = find(key);
    return found ? *found : otherwise;
  }
  bool TryGetValue(Key key, V& value) const {
    V* found = find(key);
    // A missing key overwrites the caller's value with an empty one.
    value = found ? *found : V{};
    return found;
  }
  bool ContainsKey(Key key) const { return find(key); }
  // Replaces the value if the key exists. The copy is made before the lookup, since the given
  // value may lie in this dictionary and adding can move it.
  void Add(Key key, const V& value) { (*this)[key] = V(value); }
  bool Remove(Key key) { return data_ && data_->erase(kept(key)); }
  // Empties it for everyone who shares it.
  void Clear() {
    if (data_) data_->clear();
  }
  List<K> Keys() const {
    auto list = List<K>::make();
    for (auto& entry : *this) list.Add(entry.first);
    return list;
  }
  List<V> Values() const {
    auto list = List<V>::make();
    for (auto& entry : *this) list.Add(entry.second);
    return list;
  }
  // Copies the entries but not the objects they refer to; null stays null.
  Dict copy() const {
    if (!data_) return {};
    Dict other = make();
    for (auto& [key, value] : *this) other[key] = value;
    return other;
  }

 private:
  explicit Dict(Data* data) : data_(data) {}
  // Converts a typed key to the form DictData searches by, without copying it.
  static KeyView<KeptAs<K>> kept(Key key) {
    if constexpr (std::is_same_v<K, Str>)
      return key;
    else
      return reinterpret_cast<const KeptAs<K>&>(key);
  }
  Ref<Data> data_;
};

// A dictionary inside a container is kept as a plain object reference, so nested ones need no
// DictData of their own.
template <class K, class V>
struct Kept<Dict<K, V>> {
  using type = Ref<Object>;
};
template <class K, class V>
Container* createDict(const Type* type) {
  return new DictData<K, V>(type);
}
template <class K, class V>
struct TypeMaker<Dict<K, V>> {
  static constexpr Type make() {
    // key and element name the declared types, while create makes the shared kept form.
    return {.kind = Kind::Dict,
            .size = 8,
            .name = "Dictionary",
            .key = &typeOf<K>,
            .element = &typeOf<V>,
            .create = createDict<KeptAs<K>, KeptAs<V>>};
  }
};

#define ONCE(T)                                               \
  extern template class DictData<int, T>;                     \
  extern template class DictData<Str, T>;                     \
  extern template Container* createDict<int, T>(const Type*); \
  extern template Container* createDict<Str, T>(const Type*);
// container.cpp instantiates these same templates once, so both lists have to stay in step.
COMMON_ELEMENTS(ONCE)
#undef ONCE

}  // namespace Tolvaran
