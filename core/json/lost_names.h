#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Tolvaran {

// Names in a save that nothing has any more, as when a mod was removed. Whoever looks a name up in vain says so here.
class LostNames {
 public:
  static inline bool listening = false;  // while a save is loaded

  // The class of what had the name; each is kept, and logged, once.
  static void note(std::string_view className, std::string_view name) {
    if (listening && !name.empty()) add(className, name);
  }
  struct Lost {
    std::string className, name;
    auto operator<=>(const Lost&) const = default;
  };
  static bool hasAny(std::string_view className);
  static std::vector<Lost> take();  // in the order in which they came up

 private:
  static void add(std::string_view className, std::string_view name);
};

}  // namespace Tolvaran
