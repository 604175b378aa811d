// The buttons that confirm or drop what was laid out on the map.
#include "assets/tf_mgr.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_Paste.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

static UILogicMode_SelectThingsBase* currentMode() {
  return as<UILogicMode_SelectThingsBase>(UILogicMgr::Instance->GetCurMode());
}

void Wnd_GameMain::OnClickDo() {
  if (auto mode = currentMode()) mode->DoSelectGrids();
}

void Wnd_GameMain::OnClickCancel() {
  if (auto mode = currentMode()) mode->CancelLastGrind();
}

void Wnd_GameMain::initConfirm() {
  auto& info = *UIInfo;
  info.m_n157->onClick().add(this, &Wnd_GameMain::OnClickDo);
  info.m_n167->onClick().add(this, &Wnd_GameMain::OnClickCancel);
  info.m_n160->onClick().add([] {
    if (auto build = as<UILogicMode_Build>(currentMode())) build->DoBuildRot();
  });
  info.m_n174->set_visible(false);
}

void Wnd_GameMain::updateConfirm() {
  auto mode = currentMode();
  bool waits = mode && mode->InWaitConfirm;
  UIInfo->m_n160->set_visible(as<UILogicMode_Build>(mode) && mode->SelectMode == g_emSelectMode::Single);
  if (waits == (UIInfo->m_c1->get_selectedIndex() == 1)) return;
  UIInfo->m_c1->set_selectedIndex(waits);
  if (mode) ChangeHeadMsg(waits ? TFMgr::Get("执行并发布命令！") : Str());
}

}  // namespace Tolvaran
