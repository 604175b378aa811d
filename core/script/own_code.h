#pragma once
#include <ucontext.h>

#include <cstdint>

extern "C" const char __executable_start, etext;  // by the linker: where the program's own code lies

namespace Tolvaran {

// Where the program was when the signal came
inline uintptr_t placeOf(void* context) {
  return uintptr_t(static_cast<ucontext_t*>(context)->uc_mcontext.gregs[REG_RIP]);
}

// Not that of a library
inline bool isOwnCode(uintptr_t place) {
  return place >= reinterpret_cast<uintptr_t>(&__executable_start) && place < reinterpret_cast<uintptr_t>(&etext);
}

}  // namespace Tolvaran
