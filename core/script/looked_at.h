#pragma once
#include <unordered_map>
#include <vector>

#include "core/object/object.h"

namespace Tolvaran {

// What scripts have had made, and only looked at since: somebody for a name, an item for its price. Whatever else a
// script does with such an object, be it to read its number, somebody may need it later: then it is no longer here.
class LookedAt {
 public:
  void add(Object* made) { objects_.emplace(made, made); }
  void use(const Object* object) {
    if (!objects_.empty()) objects_.erase(object);
  }
  size_t count() const { return objects_.size(); }

  // Those that aren't held by a script any more. They are here no longer.
  template <class F>
  std::vector<Ref<Object>> takeForgotten(F isHeld) {
    std::vector<Ref<Object>> forgotten;
    for (auto& [object, kept] : objects_)
      if (!isHeld(object)) forgotten.push_back(kept);
    for (auto& object : forgotten) objects_.erase(object.get());
    return forgotten;
  }

 private:
  std::unordered_map<const Object*, Ref<Object>> objects_;
};

}  // namespace Tolvaran
