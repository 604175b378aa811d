/*
 * Gives the program a list shared by handle: List holds one counted reference to a ListData, and
 * copying the handle copies no elements. ListData answers by index through untyped pointers, for
 * callers that know only the Container. Elements are stored in a kept form and handed out as T& by
 * a cast, so both forms must have the same layout. Add, Insert, RemoveAt and Clear end in
 * moveElements, so a reference to an element must not be used after a change. Iterators hold an
 * index instead, and sorting works on indexes too.
 */
#pragma once
#include <algorithm>
#include <initializer_list>
#include <vector>

#include "core/object/container.h"
#include "core/object/element_memory.h"
#include "core/object/moving.h"

namespace Tolvaran {

// std::vector<bool> has no elements to point to.
struct BoolElement {
  bool value = false;
};
// Elements of bool are stored in a struct, so that a T& can refer to one; other kinds are stored
// as they are.
template <class T>
using ListElement = std::conditional_t<std::is_same_v<T, bool>, BoolElement, T>;
template <class T>
using ElementVector = std::vector<T, ElementAllocator<T>>;

// Where both fit equally well, overload resolution prefers the plain functions below, so callers
// need not know which kinds are compiled apart.
template <class T>
void appendElement(ElementVector<T>& items, T&& item) {
  items.push_back(std::move(item));
}
// The common kinds are compiled once.
void appendElement(ElementVector<Ref<Object>>& items, Ref<Object>&& item);
void appendElement(ElementVector<Str>& items, Str&& item);
void appendElement(ElementVector<int>& items, int&& item);

template <class T>
class ListData final : public Container {
 public:
  OWN_MEMORY(ListData)
  using Container::Container;
  size_t count() const override { return items.size(); }
  // The position belongs to the caller and is moved past the element that is given. It is checked
  // against the present size each time, so elements added during the walk are still reached.
  bool next(size_t& position, const void*& key, void*& element) override {
    if (position >= items.size()) return false;
    key = nullptr;
    element = &items[position++];
    return true;
  }
  void* add(const void*) override {
    // The first element makes room for four, so the next three need no new memory.
    if (items.empty()) items.reserve(4);
    items.emplace_back();
    moveElements(items);
    // The address is taken after moveElements, which may just have moved the new element.
    return &items.back();
  }
  // The key of a list is an int64_t index.
  void* find(const void* key) override {
    auto i = *static_cast<const int64_t*>(key);
    // Out of range gives null here, where List's operator[] throws.
    return i >= 0 && size_t(i) < items.size() ? &items[i] : nullptr;
  }
  bool remove(const void* key) override {
    if (!find(key)) return false;
    items.erase(items.begin() + *static_cast<const int64_t*>(key));
    moveElements(items);
    return true;
  }
  void clear() override {
    items.clear();
    moveElements(items);
  }
  void visitReferences(ReferenceVisitor& visitor) const override {
    for (auto& item : items) visitHeld(visitor, item);
  }

  ElementVector<ListElement<T>> items;
};

// One sorting for all lists: a std::stable_sort for each comparison would take long to compile.
void sortByIndex(int count, void* comparison, bool (*less)(void* comparison, int, int), void* list,
                 void (*swap)(void* list, int, int));

// A shared list: copies are the same list. It can be null, and reads as empty then; adding makes it.
// Indexes out of range throw. A loop over it stays safe when elements are added or removed meanwhile.
template <class T>
class List {
  static_assert(!std::is_pointer_v<T>, "a list keeps references: List<Ref<Thing>>");
  using Data = ListData<KeptAs<T>>;

 public:
  using value_type = T;

  // Holds a plain pointer to the data and an index, so growth of the vector can't invalidate it;
  // it does not keep the list alive. After the current element is removed, ++ passes over the one
  // that moved into its place.
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    using pointer = T*;
    using reference = T&;

    Iterator() = default;
    Iterator(Data* data, size_t index) : data_(data), index_(index) {}
    T& operator*() const { return reinterpret_cast<T&>(data_->items[index_]); }
    T* operator->() const { return &**this; }
    Iterator& operator++() {
      ++index_;
      return *this;
    }
    Iterator operator++(int) { return {data_, index_++}; }
    // Positions at or past the end are all equal: in a list of three, index 3 equals end(), which
    // is SIZE_MAX. Null data counts as the end too, so a loop over a null list does nothing.
    bool operator==(const Iterator& o) const { return index_ == o.index_ || (atEnd() && o.atEnd()); }
    size_t index() const { return index_; }

   private:
    bool atEnd() const { return !data_ || index_ >= data_->items.size(); }
    Data* data_ = nullptr;
    size_t index_ = 0;
  };

  using const_iterator = Iterator;
  using iterator = Iterator;

  List() = default;
  List(std::nullptr_t) {}
  List(std::initializer_list<T> items) : List(make()) {
    for (auto& item : items) Add(item);
  }
  // An empty range still makes a list: Count() is 0, but isNull() is false.
  template <class It>
  List(It from, It to) : List(make()) {
    for (; from != to; ++from) Add(*from);
  }
  static List make() { return of(createList<KeptAs<T>>(&typeOf<List>)); }
  // The cast is unchecked: the container must be a ListData of the same kept element type.
  static List of(Container* data) { return List(static_cast<Data*>(data)); }

  bool isNull() const { return !data_.get(); }
  explicit operator bool() const { return data_.get(); }
  // Compares identity: two lists with equal elements are different.
  bool operator==(const List& o) const { return data_.get() == o.data_.get(); }
  Container* container() const { return data_.get(); }
  // The content for the standard algorithms; makes the list if it is null.
  auto& items() {
    // Just this handle gets the new list; copies made while it was null stay null.
    if (!data_) *this = make();
    return reinterpret_cast<ElementVector<ListElement<T>>&>(data_->items);
  }

  int Count() const { return data_ ? int(data_->items.size()) : 0; }
  bool empty() const { return Count() == 0; }
  T& operator[](int64_t i) const {
    if (i < 0 || i >= Count()) throwOutOfRange(i, Count());
    return reinterpret_cast<T&>(data_->items[i]);
  }
  T& first() const { return (*this)[0]; }
  // An empty list gives index -1, which throws.
  T& last() const { return (*this)[Count() - 1]; }
  Iterator begin() const { return {data_.get(), 0}; }
  // Not bound to the size at the start, so a loop also visits what is added meanwhile, and one
  // that adds at each step doesn't end.
  Iterator end() const { return {data_.get(), SIZE_MAX}; }

  void Add(const T& item) {
    T copy = item;  // may be an element of this list
    items();
    appendElement(data_->items, reinterpret_cast<ListElement<KeptAs<T>>&&>(copy));
    moveElements(data_->items);
  }
  void AddRange(const List& other) {
    // The count is taken first, so a list can be added to itself: 1, 2 becomes 1, 2, 1, 2.
    for (int i = 0, n = other.Count(); i < n; ++i) Add(other[i]);
  }
  void Insert(int64_t i, const T& item) {
    // An index equal to Count() is allowed and appends; for a null list that is 0.
    if (i < 0 || i > Count()) throwOutOfRange(i, Count());
    T copy = item;
    items();
    data_->items.insert(data_->items.begin() + i, reinterpret_cast<ListElement<KeptAs<T>>&&>(copy));
    moveElements(data_->items);
  }
  int IndexOf(const T& item) const {
    for (int i = 0; i < Count(); ++i)
      if ((*this)[i] == item) return i;
    return -1;
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  bool Remove(const T& item) {
    int i = IndexOf(item);
    if (i >= 0) RemoveAt(i);
    return i >= 0;
  }
  void RemoveAt(int64_t i) {
    if (i < 0 || i >= Count()) throwOutOfRange(i, Count());
    data_->items.erase(data_->items.begin() + i);
    moveElements(data_->items);
  }
  // Swaps what is kept to the front in its old order, then cuts off the rest. With a test for more
  // than 4, the list 5, 1, 6, 2 becomes 1, 2, 6, 5 and is cut to two. Removed elements stay in the
  // list until the last test has run. A null list has count 0, so its data is not touched.
  template <class F>
  int RemoveAll(F test) {
    int kept = 0, count = Count();
    for (int i = 0; i < count; ++i)
      if (!test((*this)[i])) std::swap((*this)[kept++], (*this)[i]);
    if (kept < count) data_->items.resize(kept);
    return count - kept;
  }
  void Clear() {
    if (!data_) return;
    data_->items.clear();
    moveElements(data_->items);
  }
  void Reverse() {
    if (data_) std::reverse(data_->items.begin(), data_->items.end());
  }
  // Stable, and safe with a comparison that contradicts itself.
  template <class F>
  void Sort(F less) {
    if (Count() < 2) return;
    // The elements stay in place while indexes are compared and are swapped once the order is
    // known, so a comparison that throws leaves the list as it was.
    auto byIndex = [&](int a, int b) -> bool { return less((*this)[a], (*this)[b]); };
    using Less = decltype(byIndex);
    sortByIndex(
        Count(), &byIndex, [](void* f, int a, int b) { return (*static_cast<Less*>(f))(a, b); }, this,
        [](void* list, int a, int b) { std::swap((*static_cast<List*>(list))[a], (*static_cast<List*>(list))[b]); });
  }
  void Sort() {
    Sort([](const T& a, const T& b) { return a < b; });
  }
  // The first element that passes, or a default value.
  template <class F>
  T Find(F test) const {
    for (T item : *this)  // the test may change the list
      if (test(item)) return item;
    return T{};
  }
  // Elements are copied as they are, so references still lead to the same objects. Null stays
  // null.
  List copy() const { return data_ ? List(begin(), end()) : List(); }

 private:
  explicit List(Data* data) : data_(data) {}
  Ref<Data> data_;
};

// A list inside a list is kept as a plain object reference, which fits because the handle has no
// member but one Ref.
template <class T>
struct Kept<List<T>> {
  using type = Ref<Object>;
};
// The count of the new container is zero until a Ref takes it, as List::of does at once.
template <class K>
Container* createList(const Type* type) {
  return new ListData<K>(type);
}
template <class T>
struct TypeMaker<List<T>> {
  static constexpr Type make() {
    return {.kind = Kind::List, .size = 8, .name = "List", .element = &typeOf<T>, .create = createList<KeptAs<T>>};
  }
};

// Compiled once for the whole program.
#define COMMON_ELEMENTS(X) X(int) X(int64_t) X(float) X(double) X(bool) X(Str) X(Vec3) X(Ref<Object>)
// Keeps these templates from being instantiated wherever the header is included. A kind added to
// COMMON_ELEMENTS therefore needs an explicit instantiation in one source file.
#define ONCE(T)                      \
  extern template class ListData<T>; \
  extern template Container* createList<T>(const Type*);
COMMON_ELEMENTS(ONCE)
#undef ONCE

}  // namespace Tolvaran
