#pragma once
#include "core/text/string_util.h"

namespace Tolvaran {

// In dictionaries a text has one line, with its breaks and tabs written as "\n", "\r" and "\t".
inline std::string unescaped(std::string text) {
  for (auto [written, meant] : {std::pair{"\\n", "\n"}, {"\\r", "\r"}, {"\\t", "\t"}})
    text = replaceAll(std::move(text), written, meant);
  return text;
}

// In scripts and in the player's settings a backslash stands before other signs, too, and for itself as "\\".
std::string withoutEscapes(std::string_view written);

}  // namespace Tolvaran
