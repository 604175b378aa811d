/*
 * Asks for a family and a given name, a sex and a race, and hands them to a callback. It is opened
 * either through open, which shows the window and then prepares it, or with objects, which
 * OnShowUpdate unpacks. OnUpdate enables the button while both names are filled in, and confirm
 * relies on that state. Hiding the window in another way gives no answer.
 */
#include "ui/windows/menu/wnd_input_npc.h"

#include "assets/tf_mgr.h"
#include "engine/input/input.h"
#include "npc/population/npc_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/menu/race_choice.h"
#include "ui/windows/pickers/ideographs.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void Wnd_InputNpc::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  set_closeButton(info.m_frame->closeButton());
  info.m_F->m_title->onSubmit().add([given = info.m_L->m_title.get()] { given->requestFocus(); });
  info.m_L->m_title->onSubmit().add(this, &Wnd_InputNpc::confirm);
  info.m_ok->onClick().add(this, &Wnd_InputNpc::confirm);
  info.maleBox()->onClick().add([this] { chooseSex(0); });
  info.femaleBox()->onClick().add([this] { chooseSex(1); });
  // Names of either sex, as this window does not know whom it renames
  InputHelper::SetRandomInput(info.m_F, [] { return NpcMgr::Instance->GetRandomPrefixName("Human"); });
  InputHelper::SetRandomInput(info.m_L, [] { return NpcMgr::Instance->GetRandomSuffixName("Human"); });
  bool chinese = TFMgr::Instance->get_IsSimpleChinese();
  for (auto field : {info.m_F->m_title, info.m_L->m_title}) {
    // In simplified Chinese a name has up to three characters from Ideograph; otherwise up to ten,
    // with spaces, tabs and line breaks excluded.
    field->set_restrict(chinese ? Ideograph : "[^ \\t\\r\\n]+");
    field->set_maxLength(chinese ? 3 : 10);
  }
}

void Wnd_InputNpc::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Without objects the caller is open, which prepares the window itself after ShowOrUpdate.
  if (objs.empty()) return;
  auto [named, family, given] = openedWith<Wnd_InputNpc>(objs);
  // The caller takes two names only, so the adapter drops nickname, sex and race.
  prepare([named = named](Str family, Str given, Str, g_emNpcSex, Str) { named(family, given); }, Renaming, family,
          given);
  // Esc looks at the same controller, so hiding the button bars that way out too.
  ShowCloseButton(false);
}

// A mode other than Newborn means renaming, the default 0 included, although 0 is NewPerson in
// Page. For mode 2 the names passed in are dropped and the fields start empty.
void Wnd_InputNpc::InputName(const EventHandler& callback, const Str& f, const Str& l, int mode) {
  mode == Newborn ? open(callback, Newborn, {}, {}) : open(callback, Renaming, f, l);
}

void Wnd_InputNpc::open(const EventHandler& callback, Page page, const Str& family, const Str& given) {
  ShowOrUpdate();
  prepare(callback, page, family, given);
}

// Names, sex and race are all set anew, so nothing stays from the previous use. The races are
// offered before one of them is selected.
void Wnd_InputNpc::prepare(const EventHandler& callback, Page page, const Str& family, const Str& given) {
  cb = callback;
  auto& info = *UIInfo;
  info.m_Mode->set_selectedIndex(page);
  info.m_F->set_text(family);
  info.m_L->set_text(given);
  info.m_F->m_title->requestFocus();
  chooseSex(0);
  offerRaces(*info.races());
  info.races()->set_value("Human");
  CenterOn(Root::instance(), true);
}

// Both boxes follow the page, so exactly one is selected, whichever was clicked.
void Wnd_InputNpc::chooseSex(int page) {
  UIInfo->m_sex->set_selectedIndex(page);
  UIInfo->maleBox()->set_selected(page == 0);
  UIInfo->femaleBox()->set_selected(page == 1);
}

void Wnd_InputNpc::OnHide() {
  SingletonWindowEx::OnHide();
  ShowCloseButton(true);
}

void Wnd_InputNpc::ShowCloseButton(bool show) { UIInfo->m_frame->m_hasClose->set_selectedIndex(show); }

void Wnd_InputNpc::Esc() {
  if (UIInfo->m_frame->m_hasClose->get_selectedIndex() > 0) Hide();
}

void Wnd_InputNpc::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto& info = *UIInfo;
  info.m_ok->set_enabled(!info.m_F->get_text().empty() && !info.m_L->get_text().empty());
  if (info.m_F->m_title->get_focused() && Engine::Input::wentDown(Engine::KeyCode::Tab))
    info.m_L->m_title->requestFocus();
}

// The window hides before it answers: the callback may ask again.
void Wnd_InputNpc::confirm() {
  auto& info = *UIInfo;
  // Submitting the given name gets here without the button, so its state has to be tested again.
  if (!info.m_ok->get_enabled()) return;
  Hide();
  // Page 0 becomes the value 1 and page 1 the value 2.
  auto sex = g_emNpcSex(info.m_sex->get_selectedIndex() + 1);
  // cb is emptied before the call; if the callback asks again, the new callback it stores isn't
  // wiped.
  if (auto answer = std::exchange(cb, {}))
    answer(info.m_F->get_text(), info.m_L->get_text(), {}, sex, info.races()->get_value());
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_input_npc.inc"
