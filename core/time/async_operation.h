#pragma once
// Work on a thread of its own that a task can wait for:
//   WaitForAsyncOperation<Picture> loading([&](const std::stop_token&) { return load(file); });
//   co_await Until([&] { return !loading.keepWaiting(); });
#include <atomic>
#include <functional>
#include <optional>
#include <thread>

#include "core/files/script_reach.h"
#include "core/log/log.h"

namespace Tolvaran {

// While a script plays, frames take no time, and no number of them is sure to outlast a thread. So asking whether the
// work is done then waits for it.
inline bool asyncInLockstep = false;

template <class T>
class WaitForAsyncOperation {
 public:
  using AsyncFunction = std::function<T(const std::stop_token&)>;

  explicit WaitForAsyncOperation(AsyncFunction work)
      : thread_([this, work = std::move(work), ofScript = ScriptActs::now()](const std::stop_token& stop) {
          ScriptActs same(ofScript);
          try {
            result_ = work(stop);
          } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
          done_.store(true, std::memory_order_release);
          done_.notify_all();
        }) {}

  bool keepWaiting() const {
    if (asyncInLockstep) done_.wait(false, std::memory_order_acquire);
    return !done_.load(std::memory_order_acquire);
  }
  // Once the waiting is over.
  bool Success() const { return result_.has_value(); }
  T& Result() { return *result_; }
  void Cancel() { thread_.request_stop(); }

 private:
  std::optional<T> result_;
  std::atomic<bool> done_ = false;
  std::jthread thread_;  // ended and waited for before the rest goes
};

}  // namespace Tolvaran
