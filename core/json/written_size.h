#pragma once
// How much room things take in a JSON text.
#include <string_view>

#include "core/state/puts_back.h"

namespace Tolvaran {

size_t writtenSize(std::string_view text);  // a letter can take six

// While one lives, no member that is written on its thread may take more. The rest of it is left out.
class LongestMember : Meanwhile<size_t> {
 public:
  static constexpr size_t Usual = 64 << 20;
  explicit LongestMember(size_t bytes) : Meanwhile(now_, bytes) {}
  static size_t now() { return now_; }

 private:
  static inline thread_local size_t now_ = Usual;
};

}  // namespace Tolvaran
