#pragma once
// Handlers of events. Those added or removed during an event take effect when the outermost running event ends.
#include <map>

#include "core/log/log.h"
#include "core/object/fn.h"
#include "core/script/faults.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

template <class Id, class... A>
class EventTable {
 public:
  using Handler = Action<A...>;

  // `repeats`: a handler added twice is called twice.
  explicit EventTable(bool repeats) : repeats_(repeats) {}

  void add(Id id, const Handler& handler) {
    if (depth_ > 0) return note(id, handler, 1);
    auto& all = handlers_[id];
    if (repeats_ || std::find(all.begin(), all.end(), handler) == all.end()) all.push_back(handler);
  }
  void remove(Id id, const Handler& handler) {
    if (depth_ > 0) return note(id, handler, -1);
    auto& all = handlers_[id];
    auto found = std::find(all.begin(), all.end(), handler);
    if (found != all.end()) all.erase(found);
  }

  // An error in a handler is logged, and ends this event for those after it.
  void raise(Id id, A... args) {
    auto found = handlers_.find(id);
    if (found == handlers_.end()) return;
    try {
      const Meanwhile raising(depth_, depth_ + 1);
      for (const Handler& handler : found->second) {
        if (handler) Faults::contain([&] { handler(args...); });
      }
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    if (depth_ == 0) applyChanges();
  }
  bool raising() const { return depth_ > 0; }
  void clear() {
    handlers_.clear();
    changes_.clear();
  }

 private:
  struct Change {
    Id id;
    Handler handler;
    int count;
  };
  void note(Id id, const Handler& handler, int count) {
    for (Change& change : changes_) {
      if (change.id == id && change.handler == handler) {
        change.count += count;
        return;
      }
    }
    changes_.push_back({id, handler, count});
  }
  void applyChanges() {
    for (const Change& change : std::exchange(changes_, {})) {
      if (change.count > 0) add(change.id, change.handler);
      if (change.count < 0) remove(change.id, change.handler);
    }
  }

  bool repeats_;
  int depth_ = 0;
  std::map<Id, std::vector<Handler>> handlers_;
  std::vector<Change> changes_;
};

}  // namespace Tolvaran
