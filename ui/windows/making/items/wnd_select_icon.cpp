/*
 * Lets the player pick an icon from the pictures of one folder. A click only changes selecticon,
 * which starts as the old icon; the OK button hands it to the action, and closing the window
 * otherwise calls nothing.
 */
#include "ui/windows/making/items/wnd_select_icon.h"

#include "engine/draw/pictures.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_iconSelect.h"

namespace Tolvaran {

// Names of pictures are told apart without regard to case; definitions write them like this.
static constexpr std::string_view Folder = "res/Sprs/object/", Listed = "res/sprs/object/";

Wnd_SelectIcon* Wnd_SelectIcon::DoShow(const Str& old, const Action<Str>& act) {
  auto window = make<Wnd_SelectIcon>();
  window->selecticon = old;
  window->_act = act;
  window->Show();
  return window;  // the root holds it
}

void Wnd_SelectIcon::OnInit() {
  OneTimeDialog::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  List<Str> icons;
  // The listed prefix is exchanged for the spelling of definitions, so that IndexOf below can find
  // the old icon by its text.
  for (auto& name : Engine::Pictures::names(Listed)) icons.Add(Folder + Str(name.substr(Listed.size())));
  auto& list = *UIInfo->icons();
  list.setVirtual();
  // The renderer keeps its own copy of the names, since it runs after OnInit has returned.
  list.itemRenderer = [this, icons](int index, UI::Element* item) {
    auto button = as<UI::InGame::UI_iconSelect>(item);
    button->set_icon(icons[index]);
    button->onClick().set([this, icon = icons[index]] { selecticon = icon; });
  };
  list.set_numItems(icons.Count());
  list.set_selectedIndex(icons.IndexOf(selecticon));
  UIInfo->okButton()->onClick().set([this] {
    Ref<Window> held = this;
    if (_act) _act(selecticon);
    Hide();
  });
}

}  // namespace Tolvaran

#include "ui/windows/making/items/wnd_select_icon.inc"
