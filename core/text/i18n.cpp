/*
 * Looks up translations in a table that is read at the first request. In the table's keys and
 * values a line feed is typed as \n.
 */
#include "core/text/i18n.h"

#include "core/files/tab_table.h"
#include "core/text/string_util.h"

namespace Tolvaran {

void KI18N::Init() {
  static constexpr const char* Names[] = {"zh_CN", "zh_TW", "vi_VN", "en_US"};
  // Set before the file is opened, so that a missing table is tried once and not at each text.
  inited_ = true;
  auto table = KTabReader::Open(formatText("setting/i18n/{0}.txt", Names[int(language_)]));
  for (int row = 3; table && row <= table->Row(); ++row) {
    std::string id = table->GetValue<std::string>(row, "Id", "");
    if (!id.empty()) texts_[id] = replaceAll(table->GetValue<std::string>(row, "Value", ""), "\\n", "\n");
  }
}

std::string KI18N::Str(std::string_view text) {
  if (!inited_) Init();
  auto found = texts_.find(replaceAll(replaceAll(std::string(text), "\n", "\\n"), "\r", ""));
  return found == texts_.end() || found->second.empty() ? std::string(text) : found->second;
}

}  // namespace Tolvaran
