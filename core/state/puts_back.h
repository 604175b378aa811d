#pragma once
#include <atomic>
#include <type_traits>
#include <utility>

namespace Tolvaran {

// The base of whatever puts something back at the end of a scope. A fault that is survived (core/script/faults.h)
// leaves functions without their destructors, but those of such objects run all the same.
class PutsBack {
 public:
  PutsBack(const PutsBack&) = delete;
  PutsBack& operator=(const PutsBack&) = delete;

  // Nobody goes on with the functions whose variables lie there. The newest object puts back first.
  static void leave(const void* from, const void* to) noexcept;

 protected:
  PutsBack() : older_(std::exchange(newest_, this)) {}
  virtual ~PutsBack() { forget(this); }
  // The last line of constructors that call nothing else: a fault in the next instruction already finds the whole
  // object in memory, and not half of it in registers.
  static void stand() { std::atomic_signal_fence(std::memory_order_seq_cst); }
  // No limit that a script or a frame has passed (core/script/limits.h) ends this: a destructor must not fail.
  static void finish(void (*act)(void*), void* what);

 private:
  // Mostly the newest one; those of a task that waits stand above others that end before them.
  static void forget(const PutsBack* one) {
    PutsBack** place = &newest_;
    while (*place && *place != one) place = &(*place)->older_;
    if (*place) *place = one->older_;
  }
  static inline thread_local constinit PutsBack* newest_ = nullptr;
  PutsBack* older_;
};

template <class T>
struct ValueBefore {
  T& place;
  const T before;
};

// Gives something another value until the end of a scope: `Meanwhile deeper(depth_, depth_ + 1);`
template <class T>
class Meanwhile : ValueBefore<T>, PutsBack {  // in this order, as a fault can come at any time
 public:
  Meanwhile(T& place, std::type_identity_t<T> value) : ValueBefore<T>{place, place} {
    stand();
    place = std::move(value);
  }
  ~Meanwhile() override { this->place = this->before; }
};

// Does something at the end of a scope, and finishes it. A class that does more at its end than to set values back has
// one as its last member, and no destructor: `AtEnd<> end_{[this] { game_->Play(0, true); }};`
template <class F = std::function<void()>>
class AtEnd : PutsBack {
 public:
  explicit AtEnd(F act) : act_(std::move(act)) { stand(); }
  ~AtEnd() override {
    finish([](void* act) { (*static_cast<F*>(act))(); }, &act_);
  }

 private:
  F act_;
};

// Holds a lock until the end of a scope.
template <class Mutex>
class HeldLock : PutsBack {
 public:
  explicit HeldLock(Mutex& mutex) : mutex_(mutex) {
    stand();
    mutex.lock();
  }
  ~HeldLock() override { mutex_.unlock(); }

 private:
  Mutex& mutex_;
};

}  // namespace Tolvaran
