#pragma once

namespace Tolvaran {

// While there is one, the game stands still and the map lies in full light.
class Planning {
 public:
  Planning();
  ~Planning();
  Planning(const Planning&) = delete;
  Planning& operator=(const Planning&) = delete;
};

}  // namespace Tolvaran
