#pragma once

namespace Tolvaran {

// Holds a switch on, or off, until the end of a scope, however that is left.
class Raised {
 public:
  explicit Raised(bool& flag, bool value = true) : flag_(flag), before_(std::exchange(flag, value)) {}
  Raised(const Raised&) = delete;
  ~Raised() { flag_ = before_; }

 private:
  bool& flag_;
  bool before_;
};

}  // namespace Tolvaran
