#pragma once
// Resumable tasks: functions that wait for frames, times and conditions without holding up the game.
//
//   Task<int> Ask(Ref<Npc> npc) {
//     co_await Seconds(1);
//     co_await Until([&] { return npc->Ready; });
//     co_return npc->Answer;
//   }
//
// What a task keeps across a wait, its parameters included, is a Ref<T> or a value, never a plain pointer.
#include <coroutine>
#include <exception>

namespace Tolvaran {

class Routine;
using RoutineRef = std::shared_ptr<Routine>;

// What a task is waiting for.
class Wait {
 public:
  enum class Kind : uint8_t { Frame, EndOfFrame, FixedStep, Seconds, RealSeconds, Condition, Routine };

  explicit Wait(Kind kind, double amount = 0) : kind(kind), amount(amount) {}
  explicit Wait(std::function<bool()> condition) : kind(Kind::Condition), condition(std::move(condition)) {}
  explicit Wait(RoutineRef other) : kind(Kind::Routine), other(std::move(other)) {}

  inline bool await_ready() const noexcept;
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle);
  void await_resume() const noexcept {}

  Kind kind;
  double amount;
  std::function<bool()> condition;
  RoutineRef other;
};

// What every task's promise keeps, whatever the task's result is.
struct TaskFrame {
  Routine* routine = nullptr;
  TaskFrame* caller = nullptr;
  std::coroutine_handle<> self;
  std::exception_ptr error;
  bool isLost = false;  // left in the middle of its work by a fault: it can neither go on nor be ended

  void begin();  // runs to its first wait; a fault becomes its error
  void lose();   // within the handler of that fault
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void unhandled_exception() noexcept { error = std::current_exception(); }
};

template <class T>
struct TaskResult : TaskFrame {
  std::optional<T> value;
  template <class U>
  void return_value(U&& result) {
    value.emplace(std::forward<U>(result));
  }
};
template <>
struct TaskResult<void> : TaskFrame {
  void return_void() {}
};

template <class T = void>
class [[nodiscard]] Task {
 public:
  struct promise_type : TaskResult<T> {
    Task get_return_object() {
      auto handle = std::coroutine_handle<promise_type>::from_promise(*this);
      this->self = handle;
      return Task(handle);
    }
  };

  Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  ~Task() {
    if (handle_ && !handle_.promise().isLost) handle_.destroy();
  }

  bool await_ready() const noexcept { return false; }
  // Runs the awaited task to its first wait; one that ends at once doesn't suspend its caller.
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> caller) {
    handle_.promise().routine = caller.promise().routine;
    handle_.promise().caller = &caller.promise();
    handle_.promise().begin();
    return !handle_.done() && !handle_.promise().isLost;
  }
  T await_resume() {
    if (auto& error = handle_.promise().error) std::rethrow_exception(error);
    if constexpr (!std::is_void_v<T>) return std::move(*handle_.promise().value);
  }

 private:
  friend class Routine;
  explicit Task(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  std::coroutine_handle<promise_type> handle_;
};

// A started task. It is stopped by its handle: stop() ends it at once, or at its next wait if it is running.
class Routine {
 public:
  explicit Routine(Task<> task) : top_(std::exchange(task.handle_, {})), innermost_(&top_.promise()) {
    top_.promise().routine = this;
  }
  ~Routine() { end(); }
  Routine(const Routine&) = delete;

  bool ended() const { return !top_; }
  void stop();
  // Ends the present wait, whatever it is for: the task goes on at the next occasion.
  void wake() { woken_ = true; }

 private:
  friend class Wait;
  friend class TaskScheduler;
  std::exception_ptr resume();
  void end();

  std::coroutine_handle<Task<>::promise_type> top_;
  TaskFrame* innermost_;
  Wait wait_{Wait::Kind::Frame};
  uint64_t waitsSince_ = 0;  // the frame in which the wait began
  bool running_ = false;
  bool stopping_ = false;
  bool woken_ = false;
};

bool Wait::await_ready() const noexcept { return kind == Kind::Routine && (!other || other->ended()); }

template <class Promise>
void Wait::await_suspend(std::coroutine_handle<Promise> handle) {
  Routine& routine = *handle.promise().routine;
  routine.innermost_ = &handle.promise();
  routine.wait_ = std::move(*this);
}

inline Wait NextFrame() { return Wait(Wait::Kind::Frame); }
// After everything is drawn, before the picture is shown.
inline Wait EndOfFrame() { return Wait(Wait::Kind::EndOfFrame); }
// Ends at the n-th fixed step from here.
inline Wait FixedStep(int n = 1) { return Wait(Wait::Kind::FixedStep, n); }
// Seconds of game time: the time scale counts.
inline Wait Seconds(double seconds) { return Wait(Wait::Kind::Seconds, seconds); }
inline Wait RealSeconds(double seconds) { return Wait(Wait::Kind::RealSeconds, seconds); }
inline Wait Done(RoutineRef routine) { return Wait(std::move(routine)); }

// The condition is asked once a frame.
template <class F>
Wait Until(F&& condition) {
  static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<std::remove_cvref_t<F>>,
                "capture with [&], or name this lambda in a statement before the co_await");
  return Wait(std::function<bool()>(std::forward<F>(condition)));
}

}  // namespace Tolvaran
