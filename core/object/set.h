#pragma once
#include "core/object/dict.h"

namespace Tolvaran {

// A shared set that keeps the order of adding. It can be null, and reads as empty then.
template <class T>
class Set {
  using Keys = Dict<T, bool>;

 public:
  class Iterator {
   public:
    explicit Iterator(typename Keys::Iterator at) : at_(at) {}
    const T& operator*() const { return at_->first; }
    Iterator& operator++() {
      ++at_;
      return *this;
    }
    bool operator==(const Iterator& o) const = default;

   private:
    typename Keys::Iterator at_;
  };

  Set() = default;
  Set(std::nullptr_t) {}
  Set(std::initializer_list<T> items) : Set(make()) {
    for (auto& item : items) Add(item);
  }
  static Set make() { return of(createDict<KeptAs<T>, bool>(&typeOf<Set>)); }
  static Set of(Container* data) {
    Set set;
    set.keys_ = Keys::of(data);
    return set;
  }

  bool isNull() const { return keys_.isNull(); }
  explicit operator bool() const { return !isNull(); }
  bool operator==(const Set& o) const { return keys_ == o.keys_; }
  Container* container() const { return keys_.container(); }

  int Count() const { return keys_.Count(); }
  bool empty() const { return Count() == 0; }
  Iterator begin() const { return Iterator(keys_.begin()); }
  Iterator end() const { return Iterator(keys_.end()); }

  bool Contains(KeyView<T> item) const { return keys_.ContainsKey(item); }
  // False when it was there already.
  bool Add(KeyView<T> item) {
    if (isNull()) *this = make();
    int before = Count();
    keys_[item];
    return Count() > before;
  }
  bool Remove(KeyView<T> item) { return keys_.Remove(item); }
  void Clear() { keys_.Clear(); }

 private:
  Keys keys_;
};

template <class T>
struct Kept<Set<T>> {
  using type = Ref<Object>;
};
template <class T>
struct TypeMaker<Set<T>> {
  static constexpr Type make() {
    return {.kind = Kind::Set,
            .size = 8,
            .name = "HashSet",
            .key = &typeOf<T>,
            .element = &typeOf<T>,
            .create = createDict<KeptAs<T>, bool>};
  }
};

}  // namespace Tolvaran
