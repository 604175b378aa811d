/*
 * Offers a button for each kind of item and gives the chosen one to the caller's action. Each way
 * of closing ends in OnHide, which answers -1 if no choice came first.
 */
#include "ui/windows/making/items/wnd_custom_select_type.h"

#include "defs/enums/cust_item_type.h"
#include "game/define/game_define.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"

namespace Tolvaran {

Wnd_CustomSelectType* Wnd_CustomSelectType::ShowSelect(const Action<int>& action) {
  auto window = make<Wnd_CustomSelectType>();
  window->m_action = action;
  window->Show();
  return window;  // the root holds it
}

void Wnd_CustomSelectType::OnInit() {
  OneTimeDialog::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  for (int kind = 0; kind < int(CustItemType::_Count); ++kind) {
    auto button = UIInfo->kinds()->addItemFromPool();
    button->set_text(GameDefine::GetCustItemTypeName(CustItemType(kind)));
    button->onClick().set([this, kind] {
      // Keeps the window alive until the handler is done, as hiding may release it.
      Ref<Window> held = this;
      answer(kind);
      Hide();
    });
  }
}

void Wnd_CustomSelectType::answer(int kind) {
  // The action is emptied before it is called, so the -1 from OnHide can't follow a choice.
  if (auto hear = std::exchange(m_action, {})) hear(kind);
}

void Wnd_CustomSelectType::OnHide() {
  Ref<Window> held = this;
  answer(-1);
  OneTimeDialog::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/making/items/wnd_custom_select_type.inc"
