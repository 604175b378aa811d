// Measures how long scripts keep the game busy. Lua's instructions and the game's requests for memory are checked only
// once a call takes long: checking them in every call would be slow.
#include <fcntl.h>
#include <pthread.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <ctime>
#include <new>

#include "core/object/step_memory.h"
#include "core/script/allowance.h"
#include "core/script/binding.h"
#include "core/script/frame_memory.h"
#include "core/script/machine_limits.h"
#include "core/script/own_step.h"
#include "core/script/unit_watch.h"
#include "core/system/memory_shortage.h"
#include "core/system/stack.h"

namespace Tolvaran {

size_t mostOfMachine = size_t(sysconf(_SC_PHYS_PAGES)) / 4 * 3 * size_t(sysconf(_SC_PAGESIZE));

namespace {

constexpr double Tick = 0.05;  // seconds of computing
constexpr double GameCounts = 10;

pthread_t scriptThread;

// Of memory, by the whole program. It may be called at any time.
size_t pagesUsed() {
  char text[100] = {};
  const int file = open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
  if (file < 0) return 0;
  const bool isRead = read(file, text, sizeof text - 1) > 0;
  close(file);
  const char* second = isRead ? strchr(text, ' ') : nullptr;
  return second ? size_t(atoll(second)) : 0;
}

const size_t PageSize = size_t(sysconf(_SC_PAGESIZE));

bool takesTooMuch(size_t pagesBefore) {
  const size_t pages = pagesUsed();
  return pages > pagesBefore && (pages - pagesBefore) * PageSize > ScriptLimits::mostBytes;
}

}  // namespace

bool ScriptLimits::watchesThisThread() {
  startClock();
  return pthread_equal(pthread_self(), scriptThread);
}

size_t ScriptLimits::bytesUsed() { return pagesUsed() * PageSize; }

// A signal for each twentieth of a second that the thread of the scripts computes.
void ScriptLimits::startClock() {
  static pid_t startedIn = 0;
  if (std::exchange(startedIn, getpid()) == getpid()) return;
  scriptThread = pthread_self();
  stackEnd_ = uintptr_t(stackOfThread().data());
  struct sigaction action = {};
  action.sa_sigaction = [](int, siginfo_t*, void* context) { tick(context); };
  action.sa_flags = SA_RESTART | SA_SIGINFO | SA_NODEFER;
  sigaction(SIGVTALRM, &action, nullptr);
  sigevent event = {};
  event.sigev_notify = SIGEV_THREAD_ID;
  event.sigev_signo = SIGVTALRM;
  event._sigev_un._tid = pid_t(syscall(SYS_gettid));
  const timespec each{0, long(Tick * 1e9)};
  const itimerspec times{each, each};
  timer_t timer;
  if (timer_create(CLOCK_THREAD_CPUTIME_ID, &event, &timer) || timer_settime(timer, 0, &times, nullptr))
    throw std::runtime_error("there is no clock for the scripts");
  static const int forks = pthread_atfork(nullptr, nullptr, startClock);  // a process that is split off has no timers
  (void)forks;
}

void ScriptLimits::startCounting() {
  if (begun_ >= 0) return;
  pages_ = pagesUsed();
  begun_ = secondsComputed();
}

void ScriptLimits::lookSoon() {
  gameMustLook_ = true;
  // With the very next instruction: a hundred can take for ever, if each compares long texts.
  if (!overran_) lookAtOnce(main_);
  isDue_ = true;
}

// At any time, in the middle of anything: only what signals may do.
void ScriptLimits::tick(void* context) {
  ScriptLimits* limits = running_;
  FrameWatch::tick();
  const size_t pages = pagesUsed();
  FrameMemory::tick(pages * PageSize);
  machineIsFull_ = pages * PageSize > mostOfMachine;
  if (!limits) {
    ScriptAccount::forgive(GameCounts * Tick);
    gameMustLook_ = true;
    FrameWatch::leaveLate(context);
    Allowance::tick(context);
    OwnStep::tick(context);
    return UnitWatch::tick(context);
  }
  limits->payer_ ? limits->payer_->add(Tick) : void(limits->unpaid_ += Tick);
  computed_ = computed_ + Tick;
  const bool isFirst = limits->begun_ < 0;
  limits->startCounting();
  // However short the call: somebody has to pay for it, and whoever has just used up his time is ended, so that the
  // player hears of it.
  if (!isFirst || machineIsFull_ || !limits->payer_ || limits->payer_->rests()) limits->lookSoon();
  sinceLook_ = limits->inScript_ ? sinceLook_ + Tick : 0;
  if (sinceLook_ > mostSecondsStuck) limits->leaveStuck(context);
  const bool isStuck = limits->begun_ >= 0 && secondsComputed() - limits->begun_ > 2 * mostSeconds;
  if (isStuck && limits->caller_ && !limits->inScript_) Faults::abandon(context);
}

void ScriptLimits::lookAtGame(size_t size) {
  ScriptLimits* limits = running_;
  if (mustFinish || Faults::isLeaving || !pthread_equal(pthread_self(), scriptThread) || Faults::OpenErrors::areAny())
    return;  // whoever cleans up, or deals with an error, may finish
  if (stackLeft() < StackForErrors) throw Allowance::TooCostly("the game's calls are nested too deeply");
  if (!limits) {
    gameMustLook_ = Allowance::isUsedUp();  // whoever catches it fails with the next object that he makes
    Allowance::check(size);
    FrameMemory::check(size);
    return OwnStep::check();
  }
  if (!limits->caller_ || limits->inScript_) return;
  if (!limits->overran_) {
    const char* excess = limits->exceeded(limits->caller_);
    const bool isCounted = limits->begun_ >= 0;  // before that, nobody knows what the program had taken already
    if (!excess && (size > mostBytes || (isCounted && takesTooMuch(limits->pages_)))) excess = TooMuchMemory;
    gameMustLook_ = false;
    if (!excess) return;
    const bool before = std::exchange(limits->inScript_, true);  // the text needs memory too
    limits->excess_ = placeOfAuthor(limits->caller_) + excess;
    limits->inScript_ = before;
    limits->overran_ = true;
  }
  gameMustLook_ = true;  // whoever catches it fails with the next object that he makes
  throw Allowance::TooCostly(limits->excess_.c_str());
}

}  // namespace Tolvaran

void* operator new(size_t size) {
  Tolvaran::ScriptLimits::checkGame(size);
  void* place = malloc(size ? size : 1);
  if (!place) Tolvaran::MemoryShortage::refuse(size);
  Tolvaran::StepMemory::noteNew(place);
  Tolvaran::ScriptLimits::noteGiven(place, size);
  return place;
}
void* operator new[](size_t size) { return operator new(size); }
void* operator new(size_t size, const std::nothrow_t&) noexcept {
  return Tolvaran::ScriptLimits::isStackFull() ? nullptr : malloc(size ? size : 1);
}
void* operator new[](size_t size, const std::nothrow_t& how) noexcept { return operator new(size, how); }

extern "C" void tc_free_sized(void* place, size_t size) __attribute__((weak));  // quicker, if that allocator is there

void operator delete(void* place, size_t size) noexcept {
  using namespace Tolvaran;
  HeldMemory::letGo(place);
  if (ScriptLimits::isStackFull() || StepMemory::keeps(place, size)) return;  // then this place is lost, but no other
  tc_free_sized ? tc_free_sized(place, size) : free(place);
}
void operator delete(void* place) noexcept {
  Tolvaran::HeldMemory::letGo(place);
  if (!Tolvaran::ScriptLimits::isStackFull() && !Tolvaran::StepMemory::keeps(place)) free(place);
}
void operator delete[](void* place) noexcept { operator delete(place); }
void operator delete[](void* place, size_t) noexcept { operator delete(place); }
