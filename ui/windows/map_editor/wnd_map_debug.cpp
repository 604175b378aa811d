/*
 * Takes the settings for a trial of the edited map and starts it. ShowDebug() fills the form from
 * the shared RPGDebug::inst, EnterMap() asks for a birth point and a confirmation, and begin()
 * writes the form back and enters.
 */
#include "ui/windows/map_editor/wnd_map_debug.h"

#include "core/text/convert.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "world/rpg/dlg_mgr.h"
#include "world/rpg/rpg_debug.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

void Wnd_MapDebug::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->startButton()->onClick().set([this] { EnterMap(); });
  UIInfo->cancelButton()->onClick().set([this] { Hide(); });
  CenterOn(Root::instance(), true);
}

void Wnd_MapDebug::ShowDebug() {
  ShowOrUpdate();
  // The object is kept between openings, so the last settings come back; begin() relies on its
  // being there.
  if (!RPGDebug::inst) RPGDebug::inst = make<RPGDebug>();
  auto& trial = *RPGDebug::inst;
  UIInfo->worldInput()->set_text(trial.world);
  UIInfo->mapInput()->set_text(trial.map);
  UIInfo->peopleInput()->set_text(std::to_string(trial.npccount));
}

void Wnd_MapDebug::EnterMap() {
  RPGMapMgr::Instance->CheckBornPoint();
  if (RPGMapMgr::Instance->info().BornPoint.empty())
    return Prompt::tell(tr("请先在'地图编辑-坐标点-角色出生点'中设置合适的角色出生点。"));
  // Nothing is written to the trial until the player agrees.
  Prompt::confirm(tr("是否确定进入地图编辑（不会自动保存，如有修改，请先手动保存）"), [this] { begin(); });
}

void Wnd_MapDebug::begin() {
  constexpr int64_t LargestParty = 30;
  auto& trial = *RPGDebug::inst;
  trial.world = UIInfo->worldInput()->get_text();
  trial.map = UIInfo->mapInput()->get_text();
  trial.allgod = UIInfo->unhurtBox()->get_selected();
  // Text that is no number counts as 0 and becomes 1; 45 becomes 30. Clamping comes before the
  // cast, so a huge number cannot overflow int.
  trial.npccount =
      int(std::clamp(parseInteger(UIInfo->peopleInput()->get_text()).value_or(0), int64_t(1), LargestParty));
  // Both loads come before the trial starts, the definitions first.
  DlgMgr::Instance->ResLoadDefs();
  DlgMgr::Instance->loadEdited();
  trial.EnterDebug();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_map_debug.inc"
