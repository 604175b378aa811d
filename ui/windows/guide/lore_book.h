#pragma once
#include "ui/bindings/UI_IllustratedHandbookWindow.h"

namespace Tolvaran {

class UIHelpDef;

// Lore from a file of definitions, opened piece by piece by the stories of one game.
class LoreBook {
 public:
  void attach(UI::InGame::UI_IllustratedHandbookWindow& pages);
  void show();

 private:
  void InitHelpData();
  void OnClickIcon(const Str& name);

  Ref<UI::InGame::UI_IllustratedHandbookWindow> pages_;
  List<Ref<UIHelpDef>> records_;
};

}  // namespace Tolvaran
