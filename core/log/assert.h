#pragma once
// Preconditions: a failed G_Assert is logged with the calls that led to it and ends the unit of work around it.
#include <stdexcept>
#include <string_view>

namespace Tolvaran {

struct AssertError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class GException {
 public:
  // Its place in the program tells which assertion has failed.
  [[gnu::always_inline]] static void G_Assert(bool condition, std::string_view message = {}) {
    if (!condition) fail(message);
  }
  // A guard: `if (G_LogProcessError(thing != nullptr, "...")) return;`
  static bool G_LogProcessError(bool condition, std::string_view) { return !condition; }
  static void ErrorMsg(std::string_view message);

 private:
  [[noreturn]] static void fail(std::string_view message);
};

}  // namespace Tolvaran
