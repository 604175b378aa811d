#include "core/script/faults.h"

#include <cxxabi.h>
#include <execinfo.h>
#include <sys/mman.h>
#include <ucontext.h>

#include <csignal>
#include <ctime>
#include <set>
#include <span>

#include "core/log/call_stack.h"
#include "core/log/log.h"
#include "core/object/object_table.h"
#include "core/script/limits.h"
#include "core/script/own_code.h"
#include "core/script/unit_watch.h"
#include "core/script/way_back.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// Of the last fault: where it was
static std::string& calls() {
  static std::string& text = *new std::string;
  return text;
}

// The call stack is full: something leads to itself, or is nested a hundred thousand times. Only there nothing lies
// beside the place up to which the stack is used.
static bool isOfStack(uintptr_t address, void* context) {
  constexpr uintptr_t LargestFrame = 1 << 16;
  const auto used = uintptr_t(static_cast<ucontext_t*>(context)->uc_mcontext.gregs[REG_RSP]);
  return address + LargestFrame > used && address < used + LargestFrame;
}

// A pointer that is wild may have done harm already: then the program ends as ever.
[[maybe_unused]] static bool isHarmless(int signal, const siginfo_t& info, void* context) {
  constexpr uintptr_t LargestObject = 1 << 16;
  const auto address = reinterpret_cast<uintptr_t>(info.si_addr);
  return signal != SIGSEGV || address < LargestObject || isOfStack(address, context);
}

// Where the signal's handler works, as there may be no room left on the usual stack
[[maybe_unused]] static void makeRoomForHandler() {
  constexpr size_t Room = 1 << 20, Fence = 1 << 16;
  void* place = mmap(nullptr, Fence + Room, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (place == MAP_FAILED) return;
  const stack_t stack{.ss_sp = static_cast<char*>(place) + Fence, .ss_flags = 0, .ss_size = Room};
  if (mprotect(stack.ss_sp, Room, PROT_READ | PROT_WRITE) == 0) sigaltstack(&stack, nullptr);
}

#if __has_feature(address_sanitizer)
// It would put variables elsewhere, and PutsBack finds them by their place on the stack.
extern "C" const char* __asan_default_options() { return "detect_stack_use_after_return=0"; }
#endif

bool Faults::listen() {
#if !__has_feature(address_sanitizer)  // it tells more
  makeRoomForHandler();
  struct sigaction action = {};
  action.sa_flags = SA_SIGINFO | SA_NODEFER | SA_ONSTACK;
  action.sa_sigaction = [](int signal, siginfo_t* info, void* context) {
    if (!wayBack_ || !isHarmless(signal, *info, context)) {
      if (signal == SIGILL) std::terminate();  // by a check of our own (core/prelude.h): the log gets the call stack
      std::signal(signal, SIG_DFL);            // it comes again, and ends the program
      return;
    }
    goBack(placeOf(context));
  };
  for (int signal : {SIGSEGV, SIGFPE, SIGILL}) sigaction(signal, &action, nullptr);
#endif
  return true;
}

static std::terminate_handler unlessSurvived = nullptr;

// An exception would leave a destructor, or whatever else lets none out.
void Faults::onTerminate() {
  constexpr int Outermost = 4;  // beyond this function, two of the library's and one of the compiler's
  void* calls[Outermost + 1] = {};
  backtrace(calls, Outermost + 1);
  if (wayBack_) goBack(uintptr_t(calls[Outermost]));
  unlessSurvived();
  std::abort();
}

// The log, which begins and ends as it likes, has a handler, too.
static void endExceptionsBy([[maybe_unused]] std::terminate_handler ours) {
#if !__has_feature(address_sanitizer)
  if (const auto before = std::set_terminate(ours); before != ours) unlessSurvived = before;
#endif
}

static std::span<const char> stackOfSignals() {
  stack_t stack = {};
  sigaltstack(nullptr, &stack);
  return {static_cast<const char*>(stack.ss_sp), stack.ss_size};
}

// The end of the stack on which that lies
static const char* endOfStack(const void* place) {
  constexpr ptrdiff_t LargestStack = 8 << 20;  // nothing else lies below the main one for far more than that
  const auto at = static_cast<const char*>(place);
  const auto signals = stackOfSignals();
  return at >= signals.data() && at < signals.data() + signals.size() ? signals.data() : at - LargestStack;
}

// A fault often returns in every step of the game. The call stack is collected only the first time, because that takes
// long.
void Faults::goBack(uintptr_t place) {
  isLeaving = true;
  static std::set<uintptr_t>& told = *new std::set<uintptr_t>;
  calls() = told.insert(place).second ? callStack(2) : std::string();
  // Now, as these places will soon be used again. One of them may have failed before, while it put something back.
  const auto signals = stackOfSignals();
  const char* end = endOfStack(wayBack_);
  if (end != signals.data()) PutsBack::leave(signals.data(), signals.data() + signals.size());
  PutsBack::leave(end, wayBack_);
  siglongjmp(wayBack_->place, 1);
}

// A script's call is left by a jump only out of the game's own code: a library may be in the middle of something that
// the next call relies on.
void Faults::abandon(void* context) {
  if (!wayBack_ || FrameWatch::isOfFrame(wayBack_) || !isOwnCode(placeOf(context)))
    return;  // a frame has a limit of its own
  // A part fails alone, unless the next begins again and again: then the whole call does.
  static double last = -10;
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  const double now = double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
  if (now - std::exchange(last, now) < 2)
    while (wayBack_->outer && !FrameWatch::isOfFrame(wayBack_->outer)) wayBack_ = wayBack_->outer;
  goBack(placeOf(context));
}

void Faults::leaveTo(WayBack* outer, uintptr_t place) {
  WayBack* way = wayBack_;
  while (way && way != outer) way = way->outer;
  if (!way) return;
  wayBack_ = way;
  goBack(place);
}

static Faults::OpenErrors& openErrors() { return *reinterpret_cast<Faults::OpenErrors*>(abi::__cxa_get_globals()); }
Faults::OpenErrors::OpenErrors() { *this = openErrors(); }
void Faults::OpenErrors::putBack() const { openErrors() = *this; }
bool Faults::OpenErrors::areAny() { return openErrors().caught_ || openErrors().uncaught_; }
void Faults::OpenErrors::setAside() { openErrors().caught_ = nullptr, openErrors().uncaught_ = 0; }

static volatile int ticksSinceBreak = 0;

void UnitWatch::tick(void* context) {
  ticksSinceBreak = ticksSinceBreak + 1;
  const double seconds = ticksSinceBreak / 20.;
  if (Faults::afterMods && seconds > 3 * ScriptLimits::mostSeconds) Faults::abandon(context);
}

int Faults::survive(int (*run)(void*), void* work) {
  [[maybe_unused]] static const bool listens = listen();
  const OpenErrors before;
  WayBack back{wayBack_, isLeaving, {}};
  struct Leave {
    WayBack& back;
    ~Leave() {
      wayBack_ = back.outer;
      ticksSinceBreak = 0;
    }
  } leave{back};
  ticksSinceBreak = 0;
  endExceptionsBy(onTerminate);
  if (sigsetjmp(back.place, 0)) {
    isLeaving = back.isLeaving;
    ticksSinceBreak = 0;  // to forget a great many objects can take long, too
    before.putBack();
    const Raised whole(ScriptLimits::mustFinish);  // a limit may have been passed, too
    if (ScriptLimits::watchesThisThread()) ObjectTable::get().forget(endOfStack(&back), &back);
    if (!calls().empty()) KLog::Err("What a script has done makes the game fail:\n{0}", calls());
    throw std::runtime_error("the game has failed in this call");
  }
  wayBack_ = &back;
  return run(work);
}

}  // namespace Tolvaran
