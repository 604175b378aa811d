/*
 * Each DoShow opens a fresh dialog first and then fills its widgets through UIInfo. Buttons wired
 * by answerOnClick run the caller's action and then hide the dialog, which disposes of it;
 * Wnd_InputDes instead answers from OnHide, so every way of closing it gives an answer. The
 * picture and the report form are singletons that are shown again, so the form is reset on
 * showing.
 */
#include "ui/windows/pickers/small_dialogs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_ColorButton.h"
#include "ui/bindings/UI_FabaoHelp.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_item_RollLabel.h"
#include "ui/bindings/UI_item_RollLabel2.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using namespace UI::InGame;

template <class Dialog>
static Dialog* openNew() {
  auto dialog = make<Dialog>();
  dialog->Show();
  return dialog;  // the root holds it
}

template <class T>
static void answerOnClick(Window* dialog, Element* button, const Action<T>& action, Value answer) {
  button->onClick().set([=] {
    // The handler captures a bare pointer. This reference keeps the window alive should the action
    // itself close it, as closing disposes of it and Hide still follows.
    Ref<Window> held = dialog;
    if (action) action(answer.to<T>());
    held->Hide();
  });
}

// Only the two buttons call the action, with true or false. Without a roll the label is hidden and
// the plain question remains.
Wnd_MessageBody* Wnd_MessageBody::DoShow(UI_item_RollLabel* roll, const Str& tt, const Action<bool>& action) {
  auto dialog = openNew<Wnd_MessageBody>();
  auto& info = *dialog->UIInfo;
  answerOnClick(dialog, info.okButton(), action, true);
  answerOnClick(dialog, info.cancelButton(), action, false);
  info.m_text->set_text(tt);
  info.rolledLabel()->set_visible(roll);
  if (!roll) return dialog;
  // The state is copied into the dialog's own label, so the roll that was passed in stays where it
  // is and unchanged.
  auto& label = *info.rolledLabel()->face();
  label.text()->set_text(roll->face()->text()->get_text());
  label.set_tooltip(roll->help()->get_tooltip());
  label.m_Rate->set_selectedIndex(roll->m_Rate->get_selectedIndex());
  label.m_Info->set_selectedIndex(0);
  label.m_Need->set_selectedIndex(roll->face()->m_Need->get_selectedIndex());
  info.rolledLabel()->help()->set_tooltip(roll->help()->get_tooltip());
  info.rolledLabel()->m_Rate->set_selectedIndex(roll->m_Rate->get_selectedIndex());
  info.m_frame->set_title(TFMgr::Get("体修秘体"));
  return dialog;
}

Wnd_InputDes* Wnd_InputDes::DoShow(const Str& des, const Action<Str>& back) {
  auto dialog = openNew<Wnd_InputDes>();
  auto& info = *dialog->UIInfo;
  dialog->backaction = back;
  // The old text is the answer from the start; only the OK button replaces it before hiding.
  dialog->answer_ = des;
  dialog->set_closeButton(info.m_frame->closeButton());
  info.m_title->set_text(des);
  info.m_title->m_title->requestFocus();
  info.okButton()->onClick().set([dialog] {
    dialog->answer_ = dialog->UIInfo->m_title->get_text();
    dialog->Hide();
  });
  return dialog;
}

void Wnd_InputDes::OnHide() {
  // The callback is taken out before it runs, so a further OnHide can't answer twice. It runs
  // before the base class disposes of the dialog.
  if (auto back = std::exchange(backaction, {})) back(answer_);
  OneTimeDialog::OnHide();
}

Wnd_WindowShowTips* Wnd_WindowShowTips::DoShow(const Str& tipname, Component* context, const Str& tipdesc,
                                               const Action<Component*>& lck, const Action<Component*>& rck) {
  auto dialog = openNew<Wnd_WindowShowTips>();
  auto& info = *dialog->UIInfo;
  dialog->set_closeButton(info.m_tipframe->closeButton());
  info.m_tipframe->set_title(tipname);
  info.tipText()->set_text(tipdesc);
  // A button without an action is hidden: with lck alone, only the left one shows.
  for (auto& [button, action] : {std::pair(info.leftButton(), lck), std::pair(info.rightButton(), rck)}) {
    button->set_visible(bool(action));
    answerOnClick(dialog, button, action, context);
  }
  return dialog;
}

Wnd_ColorSelect* Wnd_ColorSelect::DoShow(const Action<Str>& act) {
  constexpr int Levels = 6, Step = 51, RedsOfBlock = 3;
  auto dialog = openNew<Wnd_ColorSelect>();
  auto info = dialog->UIInfo.get();
  for (int i = 0; i < Levels * Levels * Levels; ++i) {
    // Each channel has six levels, 0 to 255 in steps of 51. A row is 18 entries: three reds with
    // six greens each, at one blue. Rows 0 to 5 hold the reds 0 to 2, rows 6 to 11 the reds 3 to
    // 5. Entry 130 is in row 7: red 3 + 0, green 4, blue 1, which makes (153, 204, 51) and the
    // digits "99cc33".
    int row = i / (Levels * RedsOfBlock);
    Color32 color(Step * (row / Levels * RedsOfBlock + i / Levels % RedsOfBlock), Step * (i % Levels),
                  Step * (row % Levels));
    Str digits = formatText("{0:x2}{1:x2}{2:x2}", int(color.r), int(color.g), int(color.b));
    auto entry = as<UI_ColorButton>(info->colours()->addItemFromPool());
    entry->colour()->set_color(color);
    entry->set_data(digits);
    // Pointing at a colour only previews it. The "#" is for display; the answer goes without it.
    entry->onRollOver().set([=] {
      info->code()->set_text("#" + digits);
      info->chosen()->colour()->set_color(color);
    });
    answerOnClick(dialog, entry, act, digits);
  }
  Root::instance()->get_modalLayer()->onClick().set(dialog, &Wnd_ColorSelect::Close);
  return dialog;
}

void Wnd_ColorSelect::OnHide() {
  // The modal layer belongs to the root and outlives this dialog, so the handler that points here
  // must go before the dialog is disposed of.
  Root::instance()->get_modalLayer()->onClick().clear();
  OneTimeDialog::OnHide();
}

void Wnd_PicMsg::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  UIInfo->set_opaque(false);
  // The whole content serves as the close button, so a click on the picture closes it.
  set_closeButton(UIInfo);
}

void Wnd_Bug::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
}

void Wnd_Bug::OnShowUpdate(const Objects&) {
  // While the game is saving, the window turns to its other page and leaves the fields alone.
  // Otherwise it starts on the form with empty fields.
  if (GameWatch::Instance()->Saving) return UIInfo->m_Mode->set_selectedIndex(1);
  FinishSubmitting();
}

void Wnd_Bug::ClearForm() {
  for (Element* input : std::initializer_list<Element*>{UIInfo->titleInput(), UIInfo->textInput(), UIInfo->m_nLIanxi})
    input->set_text("");
}

void Wnd_Bug::FinishSubmitting() {
  UIInfo->m_Mode->set_selectedIndex(0);
  ClearForm();
}

}  // namespace Tolvaran

#include "ui/windows/pickers/small_dialogs.inc"
