// The buttons that confirm or drop what was laid out on the map, and the line that says what the pointer does there.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/replay/replay_mgr.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_Paste.h"
#include "ui/bindings/UI_Button_jia01.h"
#include "ui/bindings/UI_Button_jian01.h"
#include "ui/bindings/UI_Panel_HeadMsg.h"
#include "ui/bindings/UI_PhoneCancel.h"
#include "ui/blueprints/ui_logic_mode_blueprint.h"
#include "ui/logic/target_mode.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

static UILogicModeBase* currentMode() { return UILogicMgr::Instance->GetCurMode(); }

using Press = ReplayCommandMapButton;

void Wnd_GameMain::OnClickDo() { ReplayMgr::perform<Press>(Press::Confirm); }
void Wnd_GameMain::OnClickPaste() { ReplayMgr::perform<Press>(Press::Undo); }
void Wnd_GameMain::OnClickCancel() { ReplayMgr::perform<Press>(Press::Cancel); }

void Wnd_GameMain::initConfirm() {
  auto& info = *UIInfo;
  info.confirmButton()->onClick().add(this, &Wnd_GameMain::OnClickDo);
  info.cancelButton()->onClick().add(this, &Wnd_GameMain::OnClickCancel);
  info.rotateButton()->onClick().add([] {
    if (auto build = as<UILogicMode_Build>(currentMode())) build->DoBuildRot();
    if (auto placing = as<UILogicMode_Blueprint>(currentMode())) placing->DoBuildRot(1);
  });
  info.undoButton()->onClick().add(this, &Wnd_GameMain::OnClickPaste);
  auto countOn = [](int step) {
    return [step] {
      if (auto mode = as<TargetMode>(currentMode())) mode->countOn(step);
    };
  };
  info.lessButton()->onClick().add(countOn(-1));
  info.moreButton()->onClick().add(countOn(1));
  info.allButton()->onClick().add([] {
    if (auto mode = as<TargetMode>(currentMode())) mode->MaxSelect();
  });
  onCount_ = [](int count) {
    if (auto mode = as<TargetMode>(currentMode()); mode && count >= 0) mode->SelectCount(count);
  };
  info.m_Counttxt->onClick().add([this] {
    auto choose = [this](float count) {
      if (onCount_) onCount_(int(std::ceil(count)));
    };
    auto describe = [](float count) { return formatText(TFMgr::Get("选取{0:N0}个"), count); };
    auto& field = *UIInfo->m_Counttxt;
    Wnd_Message::ShowSlider(TFMgr::Get("批量选取"), Wnd_Message::OkCancel, choose, true, describe, {},
                            field.get_data().to<float>(), true, float(std::atoi(field.get_text().c_str())));
  });
}

void Wnd_GameMain::updateConfirm() {
  auto buttons = currentMode() ? currentMode()->buttons() : ModeButtons();
  UIInfo->confirmButton()->set_visible(buttons.confirm);
  UIInfo->undoButton()->set_visible(buttons.undo);
  UIInfo->cancelButton()->set_visible(buttons.cancel);
  UIInfo->rotateButton()->set_visible(buttons.rotate);
  buttons.dragging ? ShowCancelBtn() : HideCancelBtn();
}

void Wnd_GameMain::ShowCancelBtn() {
  if (UIInfo) UIInfo->phoneCancel()->set_visible(true);
}

void Wnd_GameMain::HideCancelBtn() {
  if (UIInfo) UIInfo->phoneCancel()->set_visible(false);
}

void Wnd_GameMain::ActivePhoneBtns(bool active) {
  if (!UIInfo) return;
  auto& info = *UIInfo;
  for (Element* button : {info.moveRight(), info.moveLeft(), info.moveDown(), info.moveUp(), info.rotateButton(),
                          info.allButton(), info.dragHandle()})
    button->set_touchable(active);
}

void Wnd_GameMain::SetCountTxtData(int max) { UIInfo->m_Counttxt->set_data(max); }

// --- The line at the top

void Wnd_GameMain::BeginHeadMsg(const Str& basetxt) {
  HeadMsgBase = lastHeadMsg = basetxt;
  if (!UIInfo) return;
  UIInfo->m_HeadMsg->set_visible(true);
  UIInfo->m_HeadMsg->set_text(basetxt);
  UIInfo->m_HeadMsg->m_ShowIcon->set_selectedIndex(0);
}

void Wnd_GameMain::ChangeHeadMsg(const Str& txt) {
  lastHeadMsg = txt;
  if (UIInfo) UIInfo->m_HeadMsg->set_text(txt.empty() ? HeadMsgBase : txt);
}

Str Wnd_GameMain::GetHeadMsg() const { return UIInfo ? UIInfo->m_HeadMsg->get_text() : Str(); }

void Wnd_GameMain::EndHeadMsg() {
  lastHeadMsg = {};
  if (UIInfo) UIInfo->m_HeadMsg->set_visible(false);
}

void Wnd_GameMain::ChangeHeadMsgIcon(const Str& icon) {
  if (!UIInfo) return;
  UIInfo->m_HeadMsg->m_headIcon->set_url(icon);
  UIInfo->m_HeadMsg->m_ShowIcon->set_selectedIndex(1);
}

}  // namespace Tolvaran
