/*
 * Lets the player pick one of the models that WeaponModels lists for a weapon kind. DoShow sets
 * the fields before Show, because OnInit builds the buttons from them. A click on a model just
 * changes selectmodle; the OK button passes it to the callback, so OK without a click gives back
 * the old path.
 */
#include "ui/windows/making/items/wnd_select_modle.h"

#include "defs/enums/weapon_kind.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_iconSelect.h"
#include "ui/windows/making/items/weapon_models.h"

namespace Tolvaran {

Wnd_SelectModle* Wnd_SelectModle::DoShow(const Str& old, g_emWeaponKind kind, const Action<Str>& act) {
  if (kind == g_emWeaponKind::None) return nullptr;
  auto window = make<Wnd_SelectModle>();
  window->selectmodle = old;
  window->_kind = kind;
  window->_act = act;
  window->Show();
  return window;  // the root holds it
}

void Wnd_SelectModle::OnInit() {
  OneTimeDialog::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  for (auto& path : WeaponModels::of(_kind)) {
    auto button = as<UI::InGame::UI_iconSelect>(UIInfo->models()->addItemFromPool());
    WeaponModels::show(*button->m_ModleShow, path);
    button->set_selected(path == selectmodle);
    button->onClick().set([this, path] { selectmodle = path; });
  }
  UIInfo->okButton()->onClick().set([this] {
    // The callback may let go of the window, so this reference keeps it alive until Hide is done.
    Ref<Window> held = this;
    if (_act) _act(selectmodle);
    Hide();
  });
}

}  // namespace Tolvaran

#include "ui/windows/making/items/wnd_select_modle.inc"
