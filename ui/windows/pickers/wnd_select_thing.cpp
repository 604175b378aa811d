/*
 * Lists definitions of one type by name and reports the name clicked last once the window closes.
 * Select stores the request and opens the window, fillList builds the entries, and click only
 * notes the name and shows its details. The answer is given in OnHide, whichever way the window
 * was closed. Whoever wants crop texts has to set field before the list is filled.
 */
#include "ui/windows/pickers/wnd_select_thing.h"

#include "defs/enums/element_kind.h"
#include "defs/thing_def.h"
#include "map/areas/area_base.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/framework/enter_key.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using UI::InGame::UI_ThingSelectItem;

void Wnd_SelectThing::Select(const List<Str>& selects, const Action<Str>& cb, const Str& title, g_emThingType type,
                             bool, const Action<UI_ThingSelectItem*, int>& render) {
  names_ = selects;
  CallBack = cb;
  title_ = title;
  type_ = type;
  RenderFunc = render;
  ShowOrUpdate();
}

void Wnd_SelectThing::OnInit() {
  PopupWindow::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->m_things->onClickItem().add(this, &Wnd_SelectThing::click);
  UIInfo->okButton()->onClick().add([this] { Hide(); });
  enterPresses(this, UIInfo->okButton());
}

// Its title and its close button stand out of it, and the clock and the news are to be seen.
void Wnd_SelectThing::OnShowUpdate(const Objects& objs) {
  constexpr float Left = 20, Clock = 118, News = 340, Bottom = 20;
  PopupWindow::OnShowUpdate(objs);
  auto root = Root::instance();
  // The lower bound is applied last, so a window too large for the space keeps its left and top
  // edges in view. On a root 1920 wide, a window of 800 gets an x from 20 to 780.
  auto within = [](float at, float least, float most) { return std::round(std::max(least, std::min(at, most))); };
  setPosition(within(get_x(), Left, root->get_width() - News - get_width()),
              within(get_y(), Clock, root->get_height() - Bottom - get_height()));
}

void Wnd_SelectThing::fillList() {
  // Forgets the choice of the last time, so that closing without a click reports null.
  selectname = nullptr;
  UIInfo->m_ShowTips->set_selectedIndex(0);
  UIInfo->m_frame->set_title(titleOrDefault(title_));
  UIInfo->m_things->removeChildrenToPool();
  for (int i = 0; i < names_.Count(); ++i) {
    auto def = ThingMgr::Instance->GetDef(type_, names_[i], true);
    // Names without a definition get no entry. RenderFunc still receives the position in names_,
    // which may then be ahead of the row in the list.
    if (!def) continue;
    auto entry = as<UI_ThingSelectItem>(UIInfo->m_things->addItemFromPool());
    entry->set_title(def->get_ThingName());
    entry->set_name(def->Name);
    // The click reads these back: data is the name to report, data2 the text for the details.
    entry->set_data(def->Name);
    entry->m_element->m_Fouls->set_selectedIndex(int(def->ElementKind));
    entry->m_element->set_visible(def->ElementKind != g_emElementKind::None);
    showThingIcon(entry->m_icon, def);
    const Str crop = type_ == g_emThingType::Plant ? cropText(def, field) : Str();
    entry->set_data2(def->get_ThingName() + "\n" + def->get_Desc() + (crop.empty() ? "" : "\n") + crop);
    entry->set_tooltip(crop);
    if (RenderFunc) RenderFunc(entry, i);
  }
}

void Wnd_SelectThing::click(UI::Event* event) {
  auto entry = clickedEntry<UI_ThingSelectItem>(event);
  selectname = entry->get_data().toText();
  UIInfo->m_ShowTips->set_selectedIndex(1);
  UIInfo->details()->set_text(entry->get_data2().toText());
  UIInfo->m_tipframe->set_title(entry->get_title());
  if (event->doubleClick) Hide();
}

void Wnd_SelectThing::OnHide() {
  PopupWindow::OnHide();
  RenderFunc = {};
  field = nullptr;
  // The settings are dropped and the callback is cleared before it is called, so it can open this
  // window again without losing what it sets.
  if (auto closed = std::exchange(CallBack, {})) closed(selectname);
}

}  // namespace Tolvaran

#include "ui/windows/pickers/wnd_select_thing.inc"
