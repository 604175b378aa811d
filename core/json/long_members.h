#pragma once
#include <unordered_map>
#include <unordered_set>

#include "core/object/class.h"

namespace Tolvaran {

// Finds out which lists, tables and texts fill a JSON text that nobody could read again. Written once more, it has less
// of those, and all of the others.
class LongMembers {
 public:
  // Whatever takes less than much in all isn't what fills it.
  explicit LongMembers(size_t usual, size_t much = 1) : usual(usual), much_(much) {}

  size_t usual;            // what one of an ordinary game may take
  bool withinCut = false;  // while one of those is written: all that is in it counts together

  bool isCut(const Member& member) const { return !cut_.empty() && cut_.contains(&member); }
  // Of what is written in it, only what isn't another's already
  void note(const Member& member, size_t length) {
    lengths_[&member] += length;
    noted_ += length;
  }
  size_t noted() const { return noted_; }
  // From now on these are cut to what is usual. False if there are none.
  bool cutLongest() {
    size_t most = 0;
    for (auto& [member, length] : lengths_) most = std::max(most, length);
    for (auto& [member, length] : lengths_)
      if (length >= much_ && length > most / 2) cut_.insert(member);
    lengths_.clear();
    return most >= much_;
  }

 private:
  std::unordered_map<const Member*, size_t> lengths_;
  std::unordered_set<const Member*> cut_;
  size_t noted_ = 0, much_;
};

}  // namespace Tolvaran
