#pragma once
// A dictionary whose keys have an order, with a log of what changed in it, so that lists beside it can follow.
#include <functional>
#include <unordered_map>
#include <vector>

namespace Tolvaran {

template <class V>
class OrderDic {
 public:
  // Entries for which `goesFirst` holds are put in front of the others.
  explicit OrderDic(std::function<bool(const V&)> goesFirst = {}) : goesFirst_(std::move(goesFirst)) {}

  std::function<void()> OnVersionChange;

  int Count() const { return int(keys_.size()); }
  const V* find(int key) const {
    auto found = nodes_.find(key);
    return found == nodes_.end() ? nullptr : &found->second;
  }
  V* find(int key) { return const_cast<V*>(std::as_const(*this).find(key)); }
  const V& First() const { return nodes_.at(keys_.at(0)); }
  int GetK(int index) const { return keys_.at(index); }
  int GetIdx(int key) const {
    auto found = std::find(keys_.begin(), keys_.end(), key);
    return found == keys_.end() ? -1 : int(found - keys_.begin());
  }
  auto begin() const { return keys_.begin(); }
  auto end() const { return keys_.end(); }

  void Add(int key, V value) {
    takeOut(key);
    bool first = goesFirst_ && goesFirst_(value);
    int place = first ? 0 : Count();
    opers_.push_back(place + 1);
    keys_.insert(keys_.begin() + place, key);
    nodes_.insert_or_assign(key, std::move(value));
    IncreateVersion();
  }
  void Remove(int key) {
    if (!takeOut(key)) return;
    nodes_.erase(key);
    IncreateVersion();
  }
  void Clear() {
    nodes_.clear();
    keys_.clear();
    ClearOper();
  }

  // n > 0: something was put in at n - 1; n < 0: what stood at -n - 1 went.
  const std::vector<int>& opers() const { return opers_; }
  void ClearOper() {
    opers_.clear();
    setVersion(0);
  }
  int Version() const { return version_; }
  void IncreateVersion() { setVersion(version_ + 1); }
  // While held back, changes are told together at the end.
  void set_NoEvent(bool hold) {
    if (hold == held_) return;
    held_ = hold;
    if (hold) {
      heldSince_ = version_;
    } else if (version_ != heldSince_) {
      tell();
    }
  }

 private:
  bool takeOut(int key) {
    int index = GetIdx(key);
    if (index < 0) return false;
    opers_.push_back(~index);
    keys_.erase(keys_.begin() + index);
    return true;
  }
  void setVersion(int version) {
    if (std::exchange(version_, version) != version && !held_) tell();
  }
  void tell() const {
    if (OnVersionChange) OnVersionChange();
  }

  std::function<bool(const V&)> goesFirst_;
  std::unordered_map<int, V> nodes_;
  std::vector<int> keys_, opers_;
  int version_ = 0, heldSince_ = 0;
  bool held_ = false;
};

}  // namespace Tolvaran
