/*
 * Declares a dialog that DoShow opens with the icon's present text and a callback taking a text,
 * and keeps both.
 */
#pragma once
#include "ui/bindings/UI_SelectIcon.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// The icon of an item.
class Wnd_SelectIcon : public OneTimeDialog<UI::InGame::UI_SelectIcon> {
  GAME_CLASS(Wnd_SelectIcon)
 public:
  static Wnd_SelectIcon* DoShow(const Str& old, const Action<Str>& act);

  void OnInit() override;

 private:
  Str selecticon;
  Action<Str> _act;
};

}  // namespace Tolvaran
