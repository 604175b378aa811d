#pragma once
#include <chrono>
#include <map>

namespace Tolvaran {

// Named stopwatches: how long something took in all, and how often. For scripts and for code that is being examined.
class TWatch : public Object {
  GAME_CLASS(TWatch)
 public:
  static void StartWatch(const Str& name);
  static void StopWatch(const Str& name = {});  // null: the one started last
  static Str GetLog(const Str& name);           // null for an unknown one
  static void Log(const Str& name);
  static void Clear(const Str& name) { watches_.erase(name.str()); }
  // Old names that scripts still call; they measure nothing.
  static void StopWatchNoLog(const Str& /*name*/) {}
  static void LogAndClear(const Str& /*name*/) {}
  static void sw(const Str& /*name*/) {}
  static void st(const Str& /*name*/) {}
  static void ShowAll(const Str& file = {});  // the most often started first, also into this file; then forgets them

 private:
  using Clock = std::chrono::steady_clock;
  struct Watch {
    Clock::duration total{};
    std::optional<Clock::time_point> since;  // while it runs
    int starts = 0;
  };
  static inline std::map<std::string, Watch> watches_;
  static inline Str last_;
};

}  // namespace Tolvaran
