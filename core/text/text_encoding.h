#pragma once
// A tool for settings files that other programs have written: finds out how a text is encoded, and makes it UTF-8.
#include <string>
#include <string_view>

namespace Tolvaran {

bool isUtf8(std::string_view text);  // no byte in it is broken

class KEncodingConverter {
 public:
  static std::string GetEncodingName(std::string_view bytes);  // "UTF-8", "GB2312" or "OTHER"
  static bool IsUTF8NoBom(std::string_view bytes);
  static std::string ConvertUTF8(std::string_view bytes);  // without byte-order mark
  static bool IsConfFile(std::string_view name);
  // One file or all settings files below a folder; `check` changes nothing. Gives the report.
  static std::string ConvertUTF8File(bool check, const std::string& path, bool isDetailLog = true);

  // How likely the bytes are in this encoding; 100 or more is certain.
  static int UTF8Probability(std::string_view bytes);
  static int GB2312Probability(std::string_view bytes);
  static int ASCIIProbability(std::string_view bytes);
};

}  // namespace Tolvaran
