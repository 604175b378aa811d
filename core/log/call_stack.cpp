/*
 * Turns the return addresses on the stack into lines with function, module and offset, asking
 * dladdr about each one.
 */
#include "core/log/call_stack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include "core/text/format.h"

namespace Tolvaran {

static std::string frameText(void* address) {
  Dl_info place{};
  if (!dladdr(address, &place)) return "[?]\n";
  std::string name = "?";
  if (place.dli_sname) {
    // Gives null for names that aren't mangled, such as those of C functions, which are then shown
    // as they are. The result comes from malloc, hence free.
    char* plain = abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, nullptr);
    name = plain ? plain : place.dli_sname;
    free(plain);
  }
  // File and offset are what addr2line asks for.
  size_t offset = static_cast<char*>(address) - static_cast<char*>(place.dli_fbase);
  return formatText("[{0}] {1}:0x{2:x}\n", name, place.dli_fname, offset);
}

std::string callStack(int skip) {
  void* frames[64];
  int count = backtrace(frames, 64);
  std::string text;
  for (int i = skip + 1; i < count; ++i) text += frameText(frames[i]);
  return text;
}

}  // namespace Tolvaran
