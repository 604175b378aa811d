#pragma once
// Services of which there is one, made when first asked for:
//   class TFMgr : public Object, public Singleton<TFMgr> { ... };     TFMgr::Instance()->Get(text)
#include <atomic>
#include <functional>
#include <mutex>

#include "core/object/object.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// Ends services together. Those that want it are made anew at their next use.
class SingletonResetHelper {
 public:
  static void Register(std::function<void()> destroy, bool comesAgain);
  static void ReInstance();  // ends those that come again after a reset
  static void destroyAll();
};

template <class T, bool ComesAgain = false>
class Singleton {
 public:
  static T* Instance() {
    if (T* made = instance().load(std::memory_order_acquire)) return made;
    const HeldLock guard(lock());
    if (T* made = instance()) return made;
    T* made = new T;
    if constexpr (std::is_base_of_v<Object, T>) retain(made);
    instance().store(made, std::memory_order_release);
    SingletonResetHelper::Register(DestroyInstance, ComesAgain);
    return made;
  }
  static void DestroyInstance() {
    T* ended = instance().exchange(nullptr);
    if constexpr (std::is_base_of_v<Object, T>) {
      release(ended);
    } else {
      delete ended;
    }
  }

 private:
  static std::atomic<T*>& instance() {
    static std::atomic<T*> one = nullptr;
    return one;
  }
  static std::recursive_mutex& lock() {
    static std::recursive_mutex one;
    return one;
  }
};

template <class T>
using SingletonReInstance = Singleton<T, true>;

}  // namespace Tolvaran
