#pragma once
#include "ui/bindings/UI_SelectModle.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

enum class g_emWeaponKind;

// What a weapon looks like.
class Wnd_SelectModle : public OneTimeDialog<UI::InGame::UI_SelectModle> {
  GAME_CLASS(Wnd_SelectModle)
 public:
  static Wnd_SelectModle* DoShow(const Str& old, g_emWeaponKind kind, const Action<Str>& act);  // null for no kind

  void OnInit() override;

 private:
  Str selectmodle;
  g_emWeaponKind _kind = {};
  Action<Str> _act;
};

}  // namespace Tolvaran
