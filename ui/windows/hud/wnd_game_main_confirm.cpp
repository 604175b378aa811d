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

static UILogicModeBase* currentMode() { return UILogicMgr::Instance->GetCurMode(); }

void Wnd_GameMain::OnClickDo() { currentMode()->pressDo(); }
void Wnd_GameMain::OnClickCancel() { currentMode()->pressCancel(); }

void Wnd_GameMain::initConfirm() {
  auto& info = *UIInfo;
  info.m_n157->onClick().add(this, &Wnd_GameMain::OnClickDo);
  info.m_n167->onClick().add(this, &Wnd_GameMain::OnClickCancel);
  info.m_n160->onClick().add([] {
    if (auto build = as<UILogicMode_Build>(currentMode())) build->DoBuildRot();
  });
  info.m_n174->onClick().add([] { currentMode()->pressUndo(); });
}

void Wnd_GameMain::updateConfirm() {}

}  // namespace Tolvaran
