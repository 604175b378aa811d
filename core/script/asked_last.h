#pragma once
#include <functional>
#include <vector>

#include "core/object/str.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// While a game is written, what scripts keep in it is only marked. They are asked when all else stands there: whatever
// they do to the game meanwhile, the save holds what the player sees.
class AskedLast : PutsBack {
 public:
  AskedLast();
  ~AskedLast() override { now_ = outer_; }

  // What the function gives, or a mark for it. Those that are marked are asked once, in the order of their marks.
  static Str text(const std::function<Str()>& ask, size_t longest = 4 << 20);
  // A mark for a value that isn't a text; empty is none. Only while one lives.
  static Str json(std::function<std::string()> ask, size_t longest = 4 << 20);

  // The text with all that was asked for. What fails or doesn't fit is left out, and `lost` is told why.
  std::string complete(std::string_view written, const std::function<void(const std::string& why)>& lost);

 private:
  static inline AskedLast* now_ = nullptr;
  AskedLast* outer_;
  std::string mark_;  // which nobody else can have written
  struct Asked {
    std::function<std::string()> ask;
    size_t longest;
  };
  std::vector<Asked> asked_;
};

}  // namespace Tolvaran
