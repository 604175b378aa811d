#pragma once
// A table of translations for tools; the game's own texts go through TFMgr.
#include <string>
#include <string_view>
#include <unordered_map>

namespace Tolvaran {

enum class LanguageEnum { zh_CN, zh_TW, vi_VN, en_US };

class KI18N {
 public:
  explicit KI18N(LanguageEnum language) : language_(language) {}
  std::string Str(std::string_view text);  // the text itself when the table doesn't have it

 private:
  void Init();
  LanguageEnum language_;
  bool inited_ = false;
  std::unordered_map<std::string, std::string> texts_;
};

}  // namespace Tolvaran
