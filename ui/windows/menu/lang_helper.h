#pragma once

namespace Tolvaran {

namespace UI::InGame {
class UI_FlagSelect;
}

struct LangHelper {
  // Offers all languages; the chosen one counts from the next start on.
  static void UpdateLanguage(UI::InGame::UI_FlagSelect* selector);
};

}  // namespace Tolvaran
