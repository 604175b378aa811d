// The bar of orders.
#include "assets/tf_mgr.h"
#include "game/game_main.h"
#include "game/world.h"
#include "ui/bindings/UI_cmd_icon.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_area.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_cmd_icon;

namespace {

UILogicMgr::Entries commands() { return UILogicMgr::Instance->MainMenuListDatas.get("Commands").get("Main"); }

bool editing() {
  auto mode = World::Instance->GameMode;
  return mode == g_emGameMode::Build || mode == g_emGameMode::Create || mode == g_emGameMode::EditorRPG;
}

}  // namespace

bool Wnd_GameMain::Unlocked(UIMainMenuListDef_Data* entry) {
  return GameMain::Instance->QuickBuild || SchoolMgr::Instance->UnLockLevel >= entry->Unlock;
}

bool Wnd_GameMain::FitsGame(UIMainMenuListDef_Data* entry, bool editing) {
  return entry->BuildMode == 0 || (entry->BuildMode == 1) == editing;
}

void Wnd_GameMain::StartOrder(UIMainMenuListDef_Data* entry) {
  auto type = findEnum("g_emUICommandType")->find(entry->get_ObjName());
  if (!type) return;
  auto command = g_emUICommandType(*type);
  if (UILogicMode_Area::GetAreaName(command).empty())
    UILogicMgr::Instance->ChangeMode(CommandMode, entry, false, {command, entry->Icon, entry->Desc});
  else
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Area, entry, false, {command});
  auto window = Wnd_GameMain::get_Instance();
  window->BeginHeadMsg(TFMgr::Get(entry->Desc));
  window->ChangeHeadMsgIcon(entry->Icon);
}

// While Ctrl is held, some orders are replaced by their counterparts.
void Wnd_GameMain::set__BtnSelectIndex(int v) {
  if (std::exchange(btnSelectIndex, v) != v) UpdateCMDS();
}

void Wnd_GameMain::UpdateCMDS() {
  if (!UIInfo) return;
  auto& list = *UIInfo->m_cmds;
  list.removeChildrenToPool();
  for (auto& base : commands()) {
    if (!FitsGame(base, editing())) continue;
    Ref<UIMainMenuListDef_Data> entry = base;
    if (btnSelectIndex == 1 && Unlocked(entry))
      if (auto other = UILogicMgr::Instance->MainMenuListSonDatas.get(entry->Kind + entry->CMDType + entry->Name))
        entry = other;
    auto button = as<UI_cmd_icon>(list.addItemFromPool());
    button->set_enabled(Unlocked(entry));
    button->set_name(entry->Name);
    button->set_title(TFMgr::Get(entry->Display));
    button->set_tooltip(TFMgr::Get(entry->Desc));
    button->set_icon(entry->Icon);
    button->set_selected(false);
    button->onClick().set([entry] { StartOrder(entry); });
  }
}

void Wnd_GameMain::SelectCMD(const Str& name) {
  for (auto& entry : commands()) {
    if (entry->get_ObjName() != name) continue;
    if (Unlocked(entry)) StartOrder(entry);
    return;
  }
}

}  // namespace Tolvaran
