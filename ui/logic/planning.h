#pragma once

namespace Tolvaran {

// While there is one, the game stands still. Where the land is laid out, the map lies in full light, too.
class Planning {
 public:
  explicit Planning(bool lit = false);
  ~Planning();
  Planning(const Planning&) = delete;
  Planning& operator=(const Planning&) = delete;

 private:
  bool lit_;
};

}  // namespace Tolvaran
