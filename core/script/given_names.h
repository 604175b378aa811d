#pragma once
#include <functional>

#include "core/object/class.h"
#include "core/text/nearest.h"

namespace Tolvaran {

// Names that scripts give to the game's operations. Where nothing has such a name, the game goes on with a stand-in or
// with nothing; the script's author hears of it here, with the place in the script and the nearest name.
class GivenNames {
 public:
  // The first text that fits, of those that a script has given to the running operation; empty if there is none.
  static std::string find(const std::function<bool(std::string_view)>& fits);
  static bool isGiven(std::string_view name);
  static bool isNilGiven();  // where a name should stand

  // Nothing in the dictionary has the name. False if it isn't from a script: then the game's own code has to tell.
  template <class T>
  static bool deny(const Str& name, const Dict<Str, Ref<T>>& known) {
    const bool isNil = name.empty() && isNilGiven();
    if (!isNil && !isGiven(name.sv())) return false;
    tell("there is no " + std::string(T::classInfo()->shortName()) + " " + (isNil ? "nil" : name.str()), [&] {
      std::vector<std::string_view> names;
      for (auto& [other, _] : known) names.push_back(other.sv());
      return didYouMean(name.sv(), names);
    });
    return true;
  }
  static void tell(const std::string& lack, const std::function<std::string()>& hint);  // once for each line of a file
  static void tellAnew();                                                               // the scripts are read again
  // What the game lately had no answer for, and who lacks it: an error of the script may come of that.
  struct Missed {
    std::string name, lack;
    std::string place;  // of the script that asked
  };
  static inline Missed missed;
  static void miss(const Str& name, const std::string& lack);
  static bool isByMod();  // whether it is no script of the game's own that waits for the running operation
};

}  // namespace Tolvaran
