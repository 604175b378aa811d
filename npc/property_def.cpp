/*
 * Works out one weighted share of a property for a level and caches the hash of a property's name.
 */
#include "npc/property_def.h"

#include "core/text/convert.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"

namespace Tolvaran {

float PropertyDataBase::GetValue(int level) {
  if (trimmed(ValueTxt).empty()) return Weight * (Base + Addion * level);
  if (!Values) {
    auto values = List<float>::make();
    for (std::string_view piece : splitText(ValueTxt, ",")) {
      auto value = parseFloat(piece);
      if (!value) throw std::invalid_argument("not a list of numbers: " + ValueTxt.str());
      values.Add(*value);
    }
    Values = values;
  }
  // Levels outside the list take its nearest end: for "1,3,6" with weight 2, level 9 gives 12.
  return Weight * Values[std::clamp(level, 0, Values.Count() - 1)];
}

int PropertyPropertyData::get_NameHash() {
  if (!hashed_) hash_ = nameHash(Name);
  hashed_ = true;
  return hash_;
}

}  // namespace Tolvaran

#include "npc/property_def.inc"
