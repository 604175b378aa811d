/*
 * Shows a newly made treasure with its picture, description and values, and holds back the work
 * that follows until the window closes. Show passes the treasure and a callback on to
 * OnShowUpdate, which stores the callback and fills the texts. Closing by any way leads to OnHide,
 * which runs what was stored.
 */
#include "ui/windows/practice/wnd_fa_bao_info.h"

#include "game/game_ult.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_TipContextScroll2.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_description.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

void Wnd_FaBaoInfo::Show(Thing*, ItemThing* fabao, const Action<>& makeSure) {
  get_Instance()->ShowOrUpdate({fabao, Value(makeSure)});
}

void Wnd_FaBaoInfo::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  useFrame(this, UIInfo->m_frame);
  UIInfo->m_confirm->onClick().add([this] { Hide(); });
  UIInfo->m_confirm->permitted = true;  // the work waits for it, also in a lesson
  for (Component* text : std::initializer_list<Component*>{UIInfo->description(), UIInfo->values()})
    text->getChild<UI::TextField>()->set_color(Color32(243, 232, 205));
}

void Wnd_FaBaoInfo::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto [item, closed] = openedWith<Wnd_FaBaoInfo>(objs);
  // Added and not replaced: a second treasure may arrive while the window is open, and both pieces
  // of work must go on. It happens before the check of the item, so a missing treasure doesn't
  // hold up the work.
  if (objs.Count() > 1) MakeSure.Add(closed);
  CenterOn(Root::instance());
  if (!item || !item->get_IsFaBao()) return;
  auto told = describeThing(item, nullptr, true);
  Str base = GameUlt::GetWuTiBaseInfo(item);
  std::string values(told.info.sv());
  // The base information is shown with the description, so it is cut out of the values, along with
  // the line breaks then left at the front.
  if (auto at = values.find(base.sv()); at != std::string::npos) values.erase(at, base.sv().size());
  values.erase(0, values.find_first_not_of('\n'));
  UIInfo->m_frame->set_text(item->GetName());
  UIInfo->description()->set_text(onDark(withoutLastBreak(base + "\n" + told.desc)));
  UIInfo->values()->set_text(onDark(withoutLastBreak(values)));
  UIInfo->values()->get_scrollPane()->scrollTop();
  UIInfo->picture()->set_icon(formatText("thingid://{0}", item->ID));
  UIInfo->picture()->m_ShowElement->set_selectedIndex(1);
  UIInfo->picture()->m_element->m_Fouls->set_selectedIndex(int(item->get_ElementKind()));
}

void Wnd_FaBaoInfo::OnHide() {
  SingletonWindowEx::OnHide();
  // The list is emptied before the calls, so a callback that opens this window again adds to a
  // fresh list and none runs twice.
  for (auto& goOn : std::exchange(MakeSure, {}))
    if (goOn) goOn();
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_fa_bao_info.inc"
