#pragma once

namespace Tolvaran {

// What fields for Chinese names take: U+4E00 to U+9FFF, as bytes, since patterns are matched byte by byte. By the first
// pattern a field keeps the ideographs of what is pasted, by the second only texts that hold nothing else.
inline constexpr const char* Ideograph = "\xE4[\xB8-\xBF][\x80-\xBF]|[\xE5-\xE9][\x80-\xBF]{2}";
inline constexpr const char* Ideographs = "^(\xE4[\xB8-\xBF][\x80-\xBF]|[\xE5-\xE9][\x80-\xBF]{2})*$";

}  // namespace Tolvaran
