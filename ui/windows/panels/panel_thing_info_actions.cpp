// What can be done with the selected thing. The first action is the last button, and F1.
#include "engine/input/input.h"
#include "npc/npc.h"
#include "ui/actions/thing_ui_command_define.h"
#include "ui/bindings/UI_ThingCMDButton.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "uikit/root.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;
using UI::InGame::UI_ThingCMDButton;

static bool targetIsPicked() { return UILogicMgr::Instance->Mode != UILogicMgr::Instance->DefaultMode; }

void Panel_ThingInfo::UpdateBnts() {
  auto& selection = *UILogicMgr::Instance->BasicMode;
  auto sort = as<Npc>(thing) ? g_emSelectThingSort::Npc : selection.CurSelectType;
  actions_ = ThingUICommandDefine::Offered(sort, thing, area, selection.SelectThings.Count() > 1);
  int count = actions_.Count();
  Panel->m_cmdbnts->itemRenderer = [this, count](int i, Element* button) {
    showAction(actions_[count - 1 - i], as<UI_ThingCMDButton>(button), count - i);
  };
  Panel->m_cmdbnts->set_numItems(count);
}

void Panel_ThingInfo::showAction(ThingUIActionBntBase* action, UI_ThingCMDButton* button, int number) {
  bool adds = action->Shift && Input::held(KeyCode::LeftShift);
  button->set_name(action->Name);
  button->set_title(action->Name);
  button->set_tooltip(action->Desc);
  button->set_icon(action->Icon);
  button->m_inputkey->set_text("F" + std::to_string(number));
  button->m_cancel->set_selectedIndex(!adds && action->IsActed(thing, area));
  button->m_Status->set_selectedIndex(action == CurBnt && targetIsPicked());
  button->set_enabled(action->IsEnable(thing, area));
  button->onClick().set([this, action = Ref(action)] { clickAction(action); });
}

void Panel_ThingInfo::pressKeys() {
  if (UI::Root::instance()->get_focus()) return;  // somebody types
  for (int i = 0; i < std::min(actions_.Count(), 12); ++i)
    if (Input::wentDown(KeyCode(int(KeyCode::F1) + i))) return clickAction(actions_[i]);
}

// Several things follow the first: all get the order, or all lose it.
void Panel_ThingInfo::clickAction(ThingUIActionBntBase* pressed) {
  auto& logic = *UILogicMgr::Instance;
  Ref<ThingUIActionBntBase> action = pressed;
  updateTimer = 1;  // shows the change in the next frame
  if (action == CurBnt && targetIsPicked()) return logic.ToDefaultMode();
  CurBnt = action;
  auto things = logic.BasicMode->SelectThings.copy();
  if (things.Count() < 2) {
    if (action->IsEnable(thing, area)) action->Act(thing, area);
  } else {
    bool acted = action->IsActed(things[0], nullptr);
    for (auto& each : things) {
      if (!each->IsValid || !action->IsVaild(each, nullptr) || !action->IsEnable(each, nullptr)) continue;
      if (action->IsActed(each, nullptr) != acted) continue;
      action->Act(each, nullptr);
      if (action->MulTarget != 1 && !acted) break;  // one target at a time
    }
  }
  if (action->Hide) logic.BasicMode->ClearSelect();
}

}  // namespace Tolvaran
