#pragma once
// What nearly every file needs, compiled once.

// Scripts may hand over any number. One that lies beyond a vector, a text or a span is a fault, which their call
// survives (core/script/faults.h), and no way into the memory behind it.
#if !__has_feature(address_sanitizer)  // it tells more
#define _GLIBCXX_ASSERTIONS
namespace std {
[[noreturn, gnu::always_inline]] inline void __glibcxx_assert_fail(const char*, int, const char*,
                                                                   const char*) noexcept {
  __builtin_trap();
}
}  // namespace std
#endif

#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

// The limits of std::clamp may lie the wrong way round, as in a window that is too small for what it shows.
#pragma push_macro("__glibcxx_assert")
#undef __glibcxx_assert
#define __glibcxx_assert(condition)
#include <algorithm>
#include <functional>
#pragma pop_macro("__glibcxx_assert")

#include "core/object/marks.h"
