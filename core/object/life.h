#pragma once
#include <memory>

namespace Tolvaran {

// A member of an object that puts functions of its own into others, which somebody may hold for longer. They do nothing
// once it has ended, where method() would keep it alive.
class Life {
 public:
  Life() = default;
  Life(const Life&) : Life() {}
  Life& operator=(const Life&) { return *this; }

  template <class F>
  auto only(F f) const {
    return [f, life = std::weak_ptr(mark_)](auto... a) {
      using Result = decltype(f(a...));
      return life.expired() ? Result() : f(a...);
    };
  }

 private:
  std::shared_ptr<void> mark_ = std::make_shared<char>();
};

}  // namespace Tolvaran
