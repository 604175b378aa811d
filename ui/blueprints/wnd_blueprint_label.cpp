/*
 * Lets the player choose one label for a blueprint, and add or delete labels. The caller's
 * callback is kept until `answer` takes it: OK passes the selected label, while closing the window
 * or opening it for another blueprint passes the old one. GlobleDataMgr holds the labels, each
 * with the keys of its blueprints, and the rows are rebuilt from there after each addition or
 * deletion. A choice only changes `selectlabel`; storing it is up to the callback.
 */
#include "ui/blueprints/wnd_blueprint_label.h"

#include "assets/tf_mgr.h"
#include "game/game_ult.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_BlueLable.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_main_back.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

bool Wnd_BlueprintLabel::isReserved(const Str& label) {
  auto& logic = *UILogicMgr::Instance;
  return label == logic.AllBlueprintLabel || label == logic.MyBlueprintLabel || label == logic.OffsetBlueprintLabel ||
         label == logic.WBlueprintLabel;
}

void Wnd_BlueprintLabel::ShowBlueprintLabel(int key, const Str& oldlabel, const Answer& action) {
  answer(_oldlabel);  // it may still be open for another blueprint
  _key = key;
  _oldlabel = oldlabel;
  _backaction = action;
  selectlabel = "";
  // Nothing is selected if no label holds the key; if several do, the last one wins.
  for (auto& [label, keys] : GlobleDataMgr::Instance->BlueprintLabel)
    if (keys.Contains(key)) selectlabel = label;
  // The build menu stands still anyway; only its way back is hidden meanwhile.
  if (auto back = wnd_GameMainBack::get_Instance(); !get_isShowing()) oldindex = std::exchange(back->defselect, 0);
  ShowOrUpdate();
  Uplabellist();
}

void Wnd_BlueprintLabel::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->nameInput()->m_title->set_promptText(TFMgr::Get("名称"));
  UIInfo->addButton()->onClick().add([this] { addLabel(); });
  UIInfo->okButton()->onClick().add([this] {
    answer(selectlabel);
    Hide();
  });
  CenterOn(Root::instance(), true);
}

void Wnd_BlueprintLabel::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // Asked on every update, so that the button follows the typing; blanks alone leave it disabled.
  UIInfo->addButton()->set_enabled(!typed().empty());
}

void Wnd_BlueprintLabel::OnHide() {
  SingletonWindowEx::OnHide();
  // The menu may have been closed first.
  if (auto main = Wnd_GameMain::get_Ready(); main && main->builduistop)
    wnd_GameMainBack::get_Instance()->defselect = oldindex;
  // Does nothing after OK, whose handler has already used up the callback.
  answer(_oldlabel);
}

void Wnd_BlueprintLabel::answer(const Str& label) {
  // The callback is taken out before it is called. It can't be called twice, and one that opens
  // the dialog again may set a new callback without losing it.
  if (auto action = std::exchange(_backaction, {})) action(label, _key, _oldlabel);
}

void Wnd_BlueprintLabel::Uplabellist() {
  auto& list = *UIInfo->labels();
  list.removeChildrenToPool();
  for (auto& [text, keys] : GlobleDataMgr::Instance->BlueprintLabel) {
    auto row = as<UI::InGame::UI_BlueLable>(list.addItemFromPool());
    row->set_title(text);
    row->chosenBox()->set_selected(text == selectlabel);
    // `set` and not `add`, since rows come from a pool and may still carry the handler of an
    // earlier label. A second click on the chosen label clears the choice. All boxes are then set
    // again, because the click changed only its own.
    row->chosenBox()->onChanged().set([this, label = text] {
      selectlabel = label == selectlabel ? Str("") : label;
      for (int i = 0; i < UIInfo->labels()->get_childCount(); ++i) {
        auto each = as<UI::InGame::UI_BlueLable>(UIInfo->labels()->getChildAt(i));
        each->chosenBox()->set_selected(each->get_title() == selectlabel);
      }
    });
    row->deleteButton()->onClick().set([this, label = text] {
      if (label == selectlabel) selectlabel = "";
      // `|=` keeps the mark of an earlier change if there was nothing to remove.
      GlobleDataMgr::Instance->modifier |= GlobleDataMgr::Instance->BlueprintLabel.Remove(label);
      Uplabellist();
    });
  }
}

// The field itself keeps its blanks, or no label of two words could be typed.
Str Wnd_BlueprintLabel::typed() const { return std::string(trimmed(UIInfo->nameInput()->get_title().sv())); }

void Wnd_BlueprintLabel::addLabel() {
  auto& labels = GlobleDataMgr::Instance->BlueprintLabel;
  Str label = typed(), title = TFMgr::Get("蓝图标签");
  // Both refusals leave the typed text in the field, so that the player can correct it.
  if (labels.ContainsKey(label)) return Prompt::tell(TFMgr::Get("已经有重复的标签。"), title);
  if (GameUlt::WordCheck(label)) return Prompt::tell(TFMgr::Get("文中含有敏感词汇，请斟酌后重书。"), title);
  // A reserved name isn't added, for it would look like a tab that the game has already; the field
  // is cleared all the same.
  if (!label.empty() && !isReserved(label)) labels[label] = List<int>::make();
  GlobleDataMgr::Instance->modifier = true;
  GlobleDataMgr::SaveData();
  Uplabellist();
  UIInfo->nameInput()->set_title("");
}

}  // namespace Tolvaran

#include "ui/blueprints/wnd_blueprint_label.inc"
