#pragma once
#include <unordered_map>
#include <vector>

#include "core/object/object.h"

namespace Tolvaran {

// What scripts have had made, and only looked at since: somebody for a name, an item for its price. Once a script has
// read the number of such an object, changed it or handed it to the game, somebody may need it later: then it is no
// longer here.
class LookedAt {
 public:
  void add(Object* made, int number) { objects_.try_emplace(made, made, number); }
  void use(const Object* object) { objects_.erase(object); }
  size_t count() const { return objects_.size(); }
  bool contains(const Object* object) const { return objects_.contains(object); }
  int numberOf(const Object* object) const { return objects_.at(object).number; }

  // Those that aren't held by a script any more. They are here no longer.
  template <class F>
  std::vector<Ref<Object>> takeForgotten(F isHeld) {
    std::vector<Ref<Object>> forgotten;
    for (auto& [object, made] : objects_)
      if (!isHeld(object)) forgotten.push_back(made.kept);
    for (auto& object : forgotten) objects_.erase(object.get());
    return forgotten;
  }

 private:
  struct Made {
    Made(Object* object, int number) : kept(object), number(number) {}
    Ref<Object> kept;
    int number;  // by which the game finds it
  };
  std::unordered_map<const Object*, Made> objects_;
};

class LuaEnv;
bool isOnlyLookedAt(const LuaEnv& scripts, const Object* object);

}  // namespace Tolvaran
