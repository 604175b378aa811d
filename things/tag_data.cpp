/*
 * Tests the levels of tags against bounds, for one tag or for a whole condition text.
 */
#include "things/tag_data.h"

#include "core/text/string_util.h"

namespace Tolvaran {

int TagData::CheckTag(const Str& tag, int min, int max) const {
  int level = GetTagLevel(tag);
  return level >= min && level <= max ? level : 0;
}

bool TagData::CheckTagString(const Str& tagstring) const {
  if (tagstring.empty()) return true;
  for (std::string_view term : splitText(tagstring, ";")) {
    auto parts = splitText(term, ",");
    int min = parts.size() > 1 ? std::stoi(std::string(parts[1])) : 0;
    int max = parts.size() > 2 ? std::stoi(std::string(parts[2])) : INT32_MAX;
    // A bare name gets bounds from 0 up, yet a missing tag fails, because CheckTag answers 0. For
    // "a,2,5" level 3 passes.
    if (!CheckTag(parts[0], min, max)) return false;
  }
  return true;
}

List<Str> TagData::GetTagNames() const { return m_mapTags.empty() ? List<Str>() : m_mapTags.Keys(); }

}  // namespace Tolvaran

#include "things/tag_data.inc"
