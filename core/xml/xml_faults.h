#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/object/class.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// While one lives, a faulty definition is told of and left out, and the rest of its file counts.
class XmlFaults {
 public:
  using Tell = std::function<void(const std::string& fault)>;  // "file:line: what"

  // With `isParameter` also what belongs to no member is told, and ignored as always. Some classes have free
  // parameters: those that scripts get by GetParam.
  explicit XmlFaults(Tell tell, std::function<bool(std::string_view name)> isParameter = {})
      : tell(std::move(tell)), isParameter(std::move(isParameter)) {}
  static const XmlFaults* now() { return now_; }

  const Tell tell;
  const std::function<bool(std::string_view name)> isParameter;
  // Which numbers, choices and switches each record of a mod's definitions leaves out. One that begins at 0 can't tell
  // by itself whether the file has made it 0.
  struct Gaps {
    Ref<Object> record;  // stays, so that no other gets its address
    std::vector<const Member*> members;
  };
  mutable std::unordered_map<const Object*, Gaps> gaps;
  // By its class and name, where the fault lies for which a definition was left out: "file:line". Others may ask for it
  // later, until the definitions are read anew.
  static inline std::map<std::pair<const Class*, std::string>, std::string> leftOut;

 private:
  static inline const XmlFaults* now_ = nullptr;
  Meanwhile<const XmlFaults*> reads_{now_, this};
};

}  // namespace Tolvaran
