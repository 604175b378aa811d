#pragma once
#include <unordered_map>

#include "core/object/class.h"
#include "core/object/container.h"

namespace Tolvaran {

// Static members outlive the game that a script belongs to. What scripts write there, and what they do to the lists
// that lie there, is taken back when their environment ends.
class FirstValues {
 public:
  void keep(const StaticDef& member);  // a script is about to write it, or gets hold of its list
  void noteChange(const Container& list) {
    if (auto known = lists_.find(&list); known != lists_.end()) known->second = true;
  }
  void putBack();

 private:
  void watch(Container& list);
  bool isChanged(Container& list) const;

  std::unordered_map<const StaticDef*, Value> values_;  // of lists a copy
  std::unordered_map<const StaticDef*, Ref<Container>> held_;
  std::unordered_map<const Container*, bool> lists_;  // with those inside: whether scripts have changed them
};

}  // namespace Tolvaran
