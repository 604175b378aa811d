/*
 * Guards a deque with one mutex, which each public operation holds from start to end, so a batch
 * or PopAll is taken in one piece. None of them waits for items: an empty queue gives nullopt, 0
 * or an empty vector.
 */
#pragma once
// A queue with two ends that any thread may use.
#include <deque>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "core/state/puts_back.h"

namespace Tolvaran {

template <class T>
class KConcurrentQueue {
 public:
  void PushBack(T item) {
    const HeldLock guard(lock_);
    items_.push_back(std::move(item));
  }
  void PushFront(T item) {
    const HeldLock guard(lock_);
    items_.push_front(std::move(item));
  }
  std::optional<T> TryPopFront() { return tryPop(true); }
  std::optional<T> TryPopBack() { return tryPop(false); }
  // Moves as many items as there are and fit, and says how many.
  size_t BatchPopFront(std::span<T> into) { return batchPop(into, true); }
  // The last item comes first: from 1, 2, 3 a span of two gets 3, 2.
  size_t BatchPopBack(std::span<T> into) { return batchPop(into, false); }
  std::vector<T> PopAll() {
    const HeldLock guard(lock_);
    std::vector<T> all(std::make_move_iterator(items_.begin()), std::make_move_iterator(items_.end()));
    items_.clear();
    return all;
  }
  // The items are destroyed with the returned vector, after the lock is released.
  void Clear() { PopAll(); }
  size_t Length() const {
    const HeldLock guard(lock_);
    return items_.size();
  }

 private:
  // The caller holds the lock and has made sure that there is an item.
  T take(bool front) {
    T item = std::move(front ? items_.front() : items_.back());
    front ? items_.pop_front() : items_.pop_back();
    return item;
  }
  std::optional<T> tryPop(bool front) {
    const HeldLock guard(lock_);
    if (items_.empty()) return std::nullopt;
    return take(front);
  }
  size_t batchPop(std::span<T> into, bool front) {
    const HeldLock guard(lock_);
    size_t count = std::min(into.size(), items_.size());
    for (size_t i = 0; i < count; ++i) into[i] = take(front);
    return count;
  }

  mutable std::mutex lock_;
  std::deque<T> items_;
};

}  // namespace Tolvaran
