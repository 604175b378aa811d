#pragma once
#include <chrono>
#include <map>

namespace Tolvaran {

// Stopwatches by name. Each adds up the times between its starts and stops, and counts the starts.
class TWatch : public Object {
  GAME_CLASS(TWatch)
 public:
  static void StartWatch(const Str& name);
  static void StopWatch(const Str& name = {});  // without a name: the one that was started last
  static Str GetLog(const Str& name);
  static void Log(const Str& name);
  static void Clear(const Str& name);
  // All of them, the busiest first; also into a file beside the program's logs, if it is named. Then they are gone.
  static void ShowAll(const Str& file = {});

 private:
  using Clock = std::chrono::steady_clock;
  struct swa {
    Clock::duration sum{};
    std::optional<Clock::time_point> began;  // while it runs
    int c = 0;

    std::string log(std::string_view name) const;
  };
  static inline std::map<std::string, swa, std::less<>> dictSw;
  static inline std::string laststartname;
};

}  // namespace Tolvaran
