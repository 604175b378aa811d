/*
 * Hands out lists and objects given back earlier and makes new ones only when none wait. Lists
 * share one pool per element type, while each ObjectPool holds its own objects.
 */
#pragma once
// Lists and objects that are used for a moment and then again.
#include <deque>

#include "core/object/list.h"

namespace Tolvaran {

struct ListPool {
  template <class T>
  static List<T> Get() {
    auto& pool = lists<T>();
    if (pool.empty()) return List<T>::make();
    List<T> list = std::move(pool.back());
    pool.pop_back();
    return list;
  }
  template <class T>
  static void Release(List<T>& list) {
    if (!list) return;
    list.Clear();
    // The caller's variable becomes null and can't reach the pooled list any more.
    lists<T>().push_back(std::exchange(list, nullptr));
  }

 private:
  template <class T>
  static std::vector<List<T>>& lists() {
    static std::vector<List<T>> pool;
    return pool;
  }
};

template <class T>
class ObjectPool {
 public:
  Ref<T> TakeOut() {
    if (free_.empty()) return new T;
    Ref<T> object = std::move(free_.front());
    free_.pop_front();
    return object;
  }
  // The object keeps its state; TakeOut returns it as it is.
  void PutBack(T* object) { free_.push_back(object); }

 private:
  std::deque<Ref<T>> free_;
};

}  // namespace Tolvaran
