#pragma once
#include "map/grid_mgr.h"
#include "map/per_cell.h"

namespace Tolvaran {

// One value per cell, and the keys of those that have one, in the order in which they first got it.
template <class T>
class GridManagerEx {
 public:
  GridManagerEx() { ClearUp(); }

  T GetGridData(int key, T otherwise = {}) const {
    const T* found = find(key);
    return found ? *found : otherwise;
  }
  // Null where there is no value.
  const T* find(int key) const { return size_t(key) < data_.size() && data_[key] ? &data_[key] : nullptr; }
  void SetGridData(int key, T value) {
    T& place = data_[key];
    if (bool(value) != bool(place)) {
      if (value)
        keys_.Add(key);
      else
        keys_.Remove(key);
    }
    place = std::move(value);
  }
  // The value of this cell, made if it has none.
  template <class Make>
  T& getOrMake(int key, Make&& make) {
    T& place = data_[key];
    if (!place) {
      place = make();
      keys_.Add(key);
    }
    return place;
  }
  const List<int>& GetExistDataKeys() const { return keys_; }
  void ClearUp() {
    data_.assign(GridMgr::Inst->GridCount, T{});
    keys_ = List<int>::make();
  }
  bool IsVaild(int key) const { return GridMgr::Inst->KeyVaild(key); }
  void visitReferences(ReferenceVisitor& visitor) const {
    for (int key : keys_) visitor.visit(heldBy(data_[key]));
  }

 private:
  template <class U>
  static const Object* heldBy(const Ref<U>& ref) {
    return static_cast<const Object*>(static_cast<const void*>(ref.get()));
  }
  template <class U>
  static const Object* heldBy(const U& container) {
    return container.container();
  }

  PerCell<T> data_;
  List<int> keys_;
};

}  // namespace Tolvaran
