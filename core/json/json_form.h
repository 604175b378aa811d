#pragma once
#include "core/json/json.h"

namespace Tolvaran {

// How objects of a class are written, worked out once.
struct JsonForm {
  struct Saved {
    const Member* member;
    std::string name;         // "Seed", or "Name|F" in live objects
    std::string written;      // with quotation marks and colon
    bool startsClear = true;  // 0, false or null is what reading makes of a missing member
  };

  explicit JsonForm(const Class* type);
  static const JsonForm& of(const Class* type);

  int find(std::string_view name) const;  // -1 if there is none

  const Class* type;
  const JsonConversion* conversion = nullptr;
  bool live;
  std::vector<Saved> members;
  std::unordered_map<std::string_view, int> places;
};

}  // namespace Tolvaran
