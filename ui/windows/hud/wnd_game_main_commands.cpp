// The bar of orders, the way to the build menu, and steps of speed.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "save/player_settings.h"
#include "ui/bindings/UI_Button_GamePlayMove.h"
#include "ui/bindings/UI_CloseBnty.h"
#include "ui/bindings/UI_CommandTip.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_GoStopButton.h"
#include "ui/bindings/UI_Order_button.h"
#include "ui/bindings/UI_TipContextScroll.h"
#include "ui/bindings/UI_cmd_icon.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_area.h"
#include "ui/windows/hud/build_menu.h"
#include "ui/windows/hud/hot_keys.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/messages/wnd_normal_message_box.h"
#include "ui/windows/prompt.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_cmd_icon;

namespace {

UILogicMgr::Entries commands() { return UILogicMgr::Instance->MainMenuListDatas.get("Commands").get("Main"); }

// Of speed: 1, 2, and 3 for the fastest.
int currentStep() { return std::clamp(int(MainManager::Instance->gamespeed), 1, 3); }
// Steps 1 and 2 are the speed itself, while 3 stands for whatever the maximum is. A speed of 5
// thus reads back as step 3.
void playAt(int step) { MainManager::Instance->Play(step < 3 ? float(step) : GameMain::get_MaxSpeed(), false); }

// Says why more speed was refused, the first reason that applies: nothing in a tutorial, the
// pause, then nothing if top speed is already selected, and last the setting that would allow
// more.
void refuseToHurry() {
  if (GameMain::Instance->TeachMode) return;
  if (!MainManager::Instance->get_Runing()) return Wnd_GameSpeedBtn::tellOfPause();
  if (Wnd_GameSpeedBtn::get_SelectTopSpeed()) return;
  if (PlayerSettings::OpenTopSpeedMode.on())
    Prompt::tip(TFMgr::Get("再快就是极速：点左边的速度，选∞。"));
  else if (PlayerSettings::MaxSpeed.get() < 1)
    Prompt::tip(TFMgr::Get("这已是最快。设置里的“最高速度”还能调高。"));
}

}  // namespace

void Wnd_GameMain::initCommands() {
  auto& speed = *UIInfo->speedPanel();
  Wnd_GameSpeedBtn::Register(speed.m_goStopBtn, speed.m_speedBtn, speed.m_speedBtnList, true);
  speed.m_goStopBtn->setTooltip([](Element*, const Value&) { return Wnd_GameSpeedBtn::tipOfPause(); });
  UIInfo->m_Fast->onClick().set([this] { DoChangeSpeed(1); });
  UIInfo->m_Slow->onClick().set([this] { DoChangeSpeed(-1); });
  UIInfo->orderTip()->m_close->onClick().set([this] { SetCmdTipsState({}, false); });
  UIInfo->hideOrders()->onClick().set([this] { UIInfo->m_CmdsHide->set_selectedIndex(1); });
  UIInfo->showOrders()->arrow()->setFlip(false, /*y=*/true);  // it brings up what the other arrow puts away
  UIInfo->showOrders()->onClick().set([this] { CancelSelect(true, /*closebuild=*/false); });
}

bool Wnd_GameMain::Unlocked(UIMainMenuListDef_Data* entry) {
  return GameMain::Instance->QuickBuild || SchoolMgr::Instance->UnLockLevel >= entry->Unlock;
}

// BuildMode 1 belongs to editing alone and -1 to the ordinary game alone; any other value fits
// both.
bool Wnd_GameMain::FitsGame(UIMainMenuListDef_Data* entry, bool editing) {
  return entry->IsInstalled() && entry->BuildMode != (editing ? -1 : 1);
}

// Turns the entry's name into a command and enters the mode that carries it out. A name that is
// not in the enum is ignored without a message.
void Wnd_GameMain::StartOrder(UIMainMenuListDef_Data* entry) {
  Str name = entry->get_ObjName();
  if (name.sv().ends_with("BlueprintCreat")) name = "BlueprintCreat";  // each tab has its own entry for it
  auto type = findEnum("g_emUICommandType")->find(name);
  if (!type) return;
  auto command = g_emUICommandType(*type);
  if (entry->CMDType == "Blueprint")
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Blueprint, entry, false, {command});
  else if (UILogicMode_Area::GetAreaName(command).empty())
    UILogicMgr::Instance->ChangeMode(CommandMode, entry, false, {command, entry->Icon, entry->Desc});
  else
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Area, entry, false, {command});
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
    if (!FitsGame(base, isSandbox(World::Instance->GameMode))) continue;
    Ref<UIMainMenuListDef_Data> entry = base;
    // The counterpart is found under kind, command type and name joined together, in that order.
    auto other = UILogicMgr::Instance->MainMenuListSonDatas.get(entry->Kind + entry->CMDType + entry->Name);
    // Only an unlocked order is swapped. A locked one keeps its own face, and is shown disabled
    // below.
    if (other && btnSelectIndex == 1 && Unlocked(entry)) entry = other;
    Str tip = TFMgr::Get(entry->Desc);
    // The hint about Ctrl is for the order still in its first form; after the swap entry equals
    // other and the line is left out.
    if (other && entry != other) tip += "\n" + formatText(TFMgr::Get("按住 Ctrl：{0}"), TFMgr::Get(other->Display));
    auto button = as<UI_cmd_icon>(list.addItemFromPool());
    button->set_enabled(Unlocked(entry));
    button->set_name(entry->Name);
    button->set_title(TFMgr::Get(entry->Display));
    button->setTooltip([tip, entry](Element*, const Value&) { return withHotKey(tip, entry->Name); });
    button->set_icon(entry->Icon);
    // The button comes from the pool and may still be marked from its last use.
    button->set_selected(false);
    button->onClick().set([entry] { StartOrder(entry); });
  }
}

// In the bar, or else in the build menu.
static UIMainMenuListDef_Data* orderNamed(const Str& name) {
  for (auto& entry : commands())
    if (entry->get_ObjName() == name) return entry;
  // Builds also holds buildings, so only entries of the type Command are compared here.
  for (auto& [type, entries] : UILogicMgr::Instance->MainMenuListDatas.get("Builds"))
    for (auto& entry : entries)
      if (entry->CMDType == "Command" && entry->get_ObjName() == name) return entry;
  return nullptr;
}

// An unknown or locked name does nothing, so callers needn't check first.
void Wnd_GameMain::SelectCMD(const Str& name) {
  if (auto entry = orderNamed(name); entry && Unlocked(entry)) StartOrder(entry);
}

void Wnd_GameMain::BackToSelectMode() {
  if (UIInfo) UIInfo->m_cmds->clearSelection();
}

void Wnd_GameMain::SetCmdTipsState(const Str& tips, bool visible) {
  if (!UIInfo) return;
  // Without text the tip is hidden even if visible is true, and the text from before stays in the
  // hidden title.
  UIInfo->orderTip()->set_visible(visible && !tips.empty());
  // Translated texts carry a backslash and an n as two characters, which become a real line break
  // here.
  if (!tips.empty()) UIInfo->orderTip()->m_title->set_text(replaceAll(TFMgr::Get(tips).str(), "\\n", "\n"));
}

// --- The build menu

void Wnd_GameMain::OpenBuild() {
  if (!UIInfo) return;
  UILogicMgr::Instance->BasicMode->ClearSelect();
  CancelSelect(true, /*closebuild=*/false);
  SearchPanelClose();
  ProducePanelClose();
  if (auto messages = Wnd_NormalMessageBox::shown()) messages->Hide();
  // Selection and panels are cleared first. If the menu then has nothing to open, the method
  // returns before the pause, and builduistop stays false.
  if (!Builds->open()) return;
  if (!std::exchange(builduistop, true)) MainManager::Instance->Pause(true);
  SetGameMode(Building);
}

void Wnd_GameMain::CloseBuild() {
  // Only an open menu is closed, so Play answers the one Pause of OpenBuild.
  if (!std::exchange(builduistop, false)) return;
  Builds->close();
  SetGameMode(Playing);
  MainManager::Instance->Play(0, true);
  UILogicMgr::Instance->ToDefaultMode();
}

void Wnd_GameMain::ClearBuildState() {
  // May be called before the menu exists.
  if (Builds) Builds->forgetChoice();
}
void Wnd_GameMain::UpdateList(const Str& type) { Builds->showType(type); }
void Wnd_GameMain::UpdateMainListLable(const Str& lable) { Builds->showLabel(lable); }

// --- Speed

void Wnd_GameMain::DoChangeSpeed(int level) {
  // At step 3 a further step up clamps back to 3, and the unchanged step leads to the explanation.
  // At step 1 a step down changes nothing and stays silent.
  int step = std::clamp(currentStep() + level, 1, 3);
  if (MainManager::Instance->syspause > 0) return;
  if (step != currentStep())
    playAt(step);
  else if (level > 0)
    refuseToHurry();
}

// Below the slowest speed comes the pause.
void Wnd_GameMain::stepSpeed(int by) {
  auto& manager = *MainManager::Instance;
  if (manager.syspause > 0) return;
  // Worked out before playAt changes the speed. Paused at step 3, one step up resumes at 1, and
  // the player is told why it is slower than before.
  const bool startsSlower = !manager.get_Runing() && by > 0 && currentStep() > 1;
  // The pause counts as step 0: running at 1, a step down gives 0 and pauses; when already paused,
  // a step down does nothing.
  int step = (manager.get_Runing() ? currentStep() : 0) + by;
  if (step > 3)
    refuseToHurry();
  else if (step > 0)
    playAt(step);
  else if (manager.get_Runing())
    Wnd_GameSpeedBtn::pauseForPlayer();
  if (startsSlower) Prompt::tip(TFMgr::Get("从1倍速继续。再按一次便加快。"));
}

}  // namespace Tolvaran
