#pragma once

namespace Tolvaran {

namespace UI::InGame {
class UI_FlagSelect;
}

class LangHelper : public Object {
  GAME_CLASS(LangHelper)
 public:
  // Offers all languages; the chosen one counts from the next start on.
  static void UpdateLanguage(UI::InGame::UI_FlagSelect* selector);
};

}  // namespace Tolvaran
