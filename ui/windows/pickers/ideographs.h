#pragma once

namespace Tolvaran {

// What fields for Chinese names take: U+4E00 to U+9FFF, as bytes, since patterns are matched byte by byte.
inline constexpr const char* Ideographs = "^(\xE4[\xB8-\xBF][\x80-\xBF]|[\xE5-\xE9][\x80-\xBF]{2})*$";

}  // namespace Tolvaran
