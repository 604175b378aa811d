#include "core/script/faults.h"

#include <cxxabi.h>
#include <ucontext.h>

#include <csetjmp>
#include <csignal>
#include <ctime>
#include <set>

#include "core/files/script_reach.h"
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
[[maybe_unused]] static bool isHarmless(int signal, const siginfo_t& info) {
  constexpr uintptr_t LargestObject = 1 << 16;
  return signal == SIGFPE || reinterpret_cast<uintptr_t>(info.si_addr) < LargestObject;
}

bool Faults::listen() {
#if !__has_feature(address_sanitizer)  // it tells more
  struct sigaction action = {};
  action.sa_flags = SA_SIGINFO | SA_NODEFER;
  action.sa_sigaction = [](int signal, siginfo_t* info, void* context) {
    if (!wayBack_ || !isHarmless(signal, *info)) {
      std::signal(signal, SIG_DFL);  // it comes again, and ends the program
      return;
    }
    goBack(context);
  };
  for (int signal : {SIGSEGV, SIGFPE}) sigaction(signal, &action, nullptr);
#endif
  return true;
}

static uintptr_t placeOf(void* context) {
  return uintptr_t(static_cast<ucontext_t*>(context)->uc_mcontext.gregs[REG_RIP]);
}

// A fault often returns in every step of the game. The call stack is collected only the first time, because that takes
// long.
void Faults::goBack(void* context) {
  static std::set<uintptr_t>& told = *new std::set<uintptr_t>;
  calls() = told.insert(placeOf(context)).second ? callStack(2) : std::string();
  siglongjmp(wayBack_->place, 1);
}

// A script's call is left by a jump only out of the game's own code: a library may be in the middle of something that
// the next call relies on.
void Faults::abandon(void* context) {
  const uintptr_t at = placeOf(context);
  if (!wayBack_ || at < reinterpret_cast<uintptr_t>(&__executable_start) || at >= reinterpret_cast<uintptr_t>(&etext))
    return;
  // A part fails alone, unless the next begins again and again: then the whole call does.
  static double last = -10;
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  const double now = double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
  if (now - std::exchange(last, now) < 2)
    while (wayBack_->outer) wayBack_ = wayBack_->outer;
  goBack(context);
}

// The errors that are on their way. One that a jump leaves behind would count for ever, as if there always were one.
struct OpenErrors {
  void* caught;
  unsigned uncaught;
};
static OpenErrors& openErrors() { return *reinterpret_cast<OpenErrors*>(abi::__cxa_get_globals()); }

int Faults::survive(int (*run)(void*), void* work) {
  [[maybe_unused]] static const bool listens = listen();
  ScriptActs same(ScriptActs::now());  // as it was, whatever the call has left undone
  const OpenErrors before = openErrors();
  WayBack back{wayBack_, {}};
  struct Leave {
    WayBack& back;
    ~Leave() { wayBack_ = back.outer; }
  } leave{back};
  if (sigsetjmp(back.place, 0)) {
    openErrors() = before;
    if (!calls().empty()) KLog::Err("What a script has done makes the game fail:\n{0}", calls());
    throw std::runtime_error("the game has failed in this call");
  }
  wayBack_ = &back;
  return run(work);
}

}  // namespace Tolvaran
