/*
 * Keeps a binary heap in a vector, ordered by less_; Push and Pop restore the heap after each
 * change.
 */
#pragma once
// The smallest element comes out first; equal ones in any order.
#include <algorithm>
#include <functional>
#include <vector>

namespace Tolvaran {

template <class T, class Less = std::less<T>>
class FastPriorityQueue {
 public:
  explicit FastPriorityQueue(Less less = {}) : less_(std::move(less)) {}

  void Push(T item) {
    heap_.push_back(std::move(item));
    std::push_heap(heap_.begin(), heap_.end(), after());
  }
  // The queue must not be empty, and the same holds for top.
  T Pop() {
    std::pop_heap(heap_.begin(), heap_.end(), after());
    T item = std::move(heap_.back());
    heap_.pop_back();
    return item;
  }
  const T& top() const { return heap_.front(); }
  int Count() const { return int(heap_.size()); }
  void Clear() { heap_.clear(); }

 private:
  auto after() const {
    // The arguments are swapped because the standard heap keeps its largest element in front.
    return [this](const T& a, const T& b) { return less_(b, a); };
  }
  Less less_;
  std::vector<T> heap_;
};

}  // namespace Tolvaran
