#pragma once
#include <string_view>

namespace Tolvaran {

// Takes the next line, ended by CR LF, LF or CR; false when the text is used up.
inline bool nextLine(std::string_view& text, std::string_view& line) {
  if (text.empty()) return false;
  size_t end = text.find_first_of("\r\n");
  line = text.substr(0, end);
  if (end == text.npos) {
    text = {};
  } else {
    text.remove_prefix(end + (text.substr(end, 2) == "\r\n" ? 2 : 1));
  }
  return true;
}

}  // namespace Tolvaran
