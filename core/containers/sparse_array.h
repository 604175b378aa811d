#pragma once
// Arrays of which only the places in use take room; the others read as empty.
#include <unordered_map>

namespace Tolvaran {

template <class T>
class SparseArray {
 public:
  T get(int x) const {
    auto found = places_.find(x);
    return found == places_.end() ? T{} : found->second;
  }
  T& operator[](int x) { return places_[x]; }
  void Clear() { places_.clear(); }

 private:
  std::unordered_map<int, T> places_;
};

// The second index stays below `height`.
template <class T>
class SparseTwoArray {
 public:
  explicit SparseTwoArray(int height = 10) : height_(height) {}
  T get(int x, int y) const { return places_.get(y + x * height_); }
  T& at(int x, int y) { return places_[y + x * height_]; }
  void Clear() { places_.Clear(); }

 private:
  int height_;
  SparseArray<T> places_;
};

}  // namespace Tolvaran
