#include "core/script/faults.h"

#include <ucontext.h>

#include <csetjmp>
#include <csignal>

#include "core/log/call_stack.h"
#include "core/log/log.h"

extern "C" const char __executable_start, etext;  // by the linker: where the program's own code lies

namespace Tolvaran {

struct WayBack {
  WayBack* outer;
  sigjmp_buf place;
};

// Of the last fault: where it was
static std::string& calls() {
  static std::string& text = *new std::string;
  return text;
}

// A pointer that is wild may have done harm already: then the program ends as ever.
static bool isHarmless(int signal, const siginfo_t& info) {
  constexpr uintptr_t LargestObject = 1 << 16;
  return signal == SIGFPE || reinterpret_cast<uintptr_t>(info.si_addr) < LargestObject;
}

bool Faults::listen() {
#if !__has_feature(address_sanitizer)  // it tells more
  struct sigaction action = {};
  action.sa_flags = SA_SIGINFO | SA_NODEFER;
  action.sa_sigaction = [](int signal, siginfo_t* info, void*) {
    if (!wayBack_ || !isHarmless(signal, *info)) {
      std::signal(signal, SIG_DFL);  // it comes again, and ends the program
      return;
    }
    goBack();
  };
  for (int signal : {SIGSEGV, SIGFPE}) sigaction(signal, &action, nullptr);
#endif
  return true;
}

void Faults::goBack() {
  calls() = callStack(2);
  siglongjmp(wayBack_->place, 1);
}

// Only out of the game's own code: a library may be in the middle of something that the next call relies on.
void Faults::abandon(void* context) {
  const auto at = static_cast<ucontext_t*>(context)->uc_mcontext.gregs[REG_RIP];
  if (wayBack_ && at >= reinterpret_cast<greg_t>(&__executable_start) && at < reinterpret_cast<greg_t>(&etext))
    goBack();
}

int Faults::survive(int (*run)(void*), void* work) {
  [[maybe_unused]] static const bool listens = listen();
  WayBack back{wayBack_, {}};
  struct Leave {
    WayBack& back;
    ~Leave() { wayBack_ = back.outer; }
  } leave{back};
  if (sigsetjmp(back.place, 0)) {
    KLog::Err("A script's call failed in the game:\n{0}", calls());
    throw std::runtime_error("the game has failed in this call");
  }
  wayBack_ = &back;
  return run(work);
}

}  // namespace Tolvaran
