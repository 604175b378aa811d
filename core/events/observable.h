/*
 * Keeps a list of callbacks, each tied to a weak pointer, and passes values to those whose object
 * still lives. Every public call becomes a step in one queue, which later() works off at once, or
 * after the running round if an observer made the call.
 */
#pragma once
// Tells observers of a change without keeping them alive. Changes made while it tells count afterwards.
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "core/log/log.h"
#include "core/state/raised.h"

namespace Tolvaran::VUD {

template <class... A>
class KObservable {
 public:
  using Observer = std::function<void(A...)>;

  // Each object observes once, for as long as somebody else keeps it.
  void AddObserver(const std::shared_ptr<void>& object, Observer call) {
    // The step holds only the weak pointer, so a waiting registration doesn't keep its object
    // alive. A repeated one throws when the step runs, which may be inside somebody's Notify.
    later([=, this, weak = std::weak_ptr<void>(object)] {
      if (weak.expired()) return;
      if (find(weak.lock().get()) != observers_.end()) throw std::invalid_argument("could not repeat to add observer");
      observers_.push_back({weak, call});
    });
  }
  void RemoveObserver(const std::shared_ptr<void>& object) {
    later([this, key = object.get()] {
      auto found = find(key);
      if (found != observers_.end()) observers_.erase(found);
    });
  }
  void RemoveAllObservers() {
    later([this] { observers_.clear(); });
  }
  void Notify(A... values) {
    later([=, this] {
      {
        // While this is set, later() only queues, so the loop's list can't change under it.
        const Raised telling(telling_);
        for (auto& observer : observers_) {
          auto object = observer.object.lock();
          if (object) tell(observer.call, values...);
        }
      }
      std::erase_if(observers_, [](auto& observer) { return observer.object.expired(); });
    });
  }

 private:
  struct Entry {
    std::weak_ptr<void> object;
    Observer call;
  };
  auto find(const void* key) {
    // An expired entry locks to null, so a new object at a reused address isn't taken for the old
    // one.
    return std::find_if(observers_.begin(), observers_.end(), [&](auto& o) { return o.object.lock().get() == key; });
  }
  static void tell(const Observer& call, const A&... values) {
    try {
      call(values...);
    } catch (const std::exception& e) { KLog::Err("Invoke observaber failed, exception occurred, e: {0}", e.what()); }
  }
  // At once, or after what is being told.
  void later(std::function<void()> step) {
    steps_.push_back(std::move(step));
    while (!telling_ && !steps_.empty()) {
      auto next = std::move(steps_.front());
      // Taken out before it runs, so a step that throws isn't run again by the next call.
      steps_.pop_front();
      next();
    }
  }

  std::vector<Entry> observers_;
  std::deque<std::function<void()>> steps_;
  bool telling_ = false;
};

}  // namespace Tolvaran::VUD
