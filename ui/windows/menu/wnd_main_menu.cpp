#include "ui/windows/menu/wnd_main_menu.h"

#include <random>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/difficulty_pack.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/scenes.h"
#include "save/globle_data_mgr.h"
#include "save/save_map_helper.h"
#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/bindings/UI_Button_GameMenu.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_FlagSelect.h"
#include "ui/bindings/UI_MainMenuBnt.h"
#include "ui/bindings/UI_NewMainMenuBnt.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/menu/lang_helper.h"
#include "ui/windows/menu/wnd_game_diy.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/menu/wnd_setting.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void Wnd_MainMenu::Open() {
  if (!UILogicMgr::Instance) UILogicMgr::Instance = make<UILogicMgr>();  // keeps the windows that open from here
  Instance = make<Wnd_MainMenu>();
  Instance->Show();
}

void Wnd_MainMenu::OnInit() {
  openani = false;
  noclose = true;
  UIInfo = UI::InGame::UI_GameMenu::CreateInstance();
  set_contentPane(UIInfo);
  SetFull();
  auto& info = *UIInfo;
  GameWatch::Instance()->NormalBegin = true;
  info.m_Desc->set_visible(FristOpen);
  info.m_HideMenu->set_selectedIndex(std::exchange(FristOpen, false));
  LangHelper::UpdateLanguage(info.m_LagSelect);
  info.m_banben->set_text(formatText("{0} {1}", GameWatch::get_VersionText(), GEnv::PackVersion));

  info.m_n38->onClick().add(this, &Wnd_MainMenu::leaveTitle);
  info.m_n6->onClick().add([this] { Wnd_GameDIY::ShowWnd(method(this, &Wnd_MainMenu::NewGame)); });
  info.m_n8->onClick().add([this] {
    if (UIInfo->m_n8->get_greyed())
      Wnd_Message::Show(TFMgr::Get("当前无存档！"), 1);
    else
      Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Load);
  });
  info.m_n12->onClick().add([] { Wnd_Setting::get_Instance()->ShowOrUpdate(); });
  info.m_n92->onClick().add([] {
    GlobleDataMgr::SaveData();
    GameWatch::QuitApplication();
  });
  hideUnused();
}

// Entries of the layout that lead nowhere yet
void Wnd_MainMenu::hideUnused() {
  auto& info = *UIInfo;
  for (UI::Element* entry : std::initializer_list<UI::Element*>{
           info.m_n141, info.m_n32, info.m_n67, info.m_CustomEditor, info.m_n46, info.m_n124, info.m_n147, info.m_n26,
           info.m_n110, info.m_CustMapEditor, info.m_new, info.m_n98})
    entry->set_visible(false);
}

void Wnd_MainMenu::leaveTitle() {
  UIInfo->m_Desc->set_visible(false);
  UIInfo->m_HideMenu->set_selectedIndex(0);
}

void Wnd_MainMenu::OnShowUpdate(const Objects&) {
  auto watch = GameWatch::Instance();
  watch->OldData = nullptr;
  watch->DifPack = nullptr;
  tellWhyLoadingFailed();
  SaveMapHelper::BuildSaveMap();
  UIInfo->m_n8->set_greyed(SaveMapHelper::AllSaves.empty());
}

void Wnd_MainMenu::tellWhyLoadingFailed() {
  auto watch = GameWatch::Instance();
  if (std::exchange(watch->Error, g_emGameError::None) != g_emGameError::LoadFail) return;
  watch->TempMods = {};
  Str reason = TFMgr::Get("非常抱歉！存档读取失败。请尝试检查你的模组配置或者读取旧的存档。");
  if (GameWatch::ErrCode == 1) reason = TFMgr::Get("非常抱歉！存档校验失败，文件可能已损坏。请读取旧的存档。");
  if (GameWatch::ErrCode == 2) reason = TFMgr::Get("非常抱歉！获取用户ID失败，请重试。");
  if (GameWatch::ErrCode == 3) reason = TFMgr::Get("读取存档发生错误！\n游戏不支持导入其他存档，请读取正确的存档。");
  Wnd_Message::Show(reason, 1);
}

void Wnd_MainMenu::OnUpdate() {
  Window::OnUpdate();
  if (UIInfo) UIInfo->m_saving->set_visible(GameWatch::Instance()->Saving);
}

void Wnd_MainMenu::NewGame(DifficultyPack* pack) {
  auto watch = GameWatch::Instance();
  watch->DifPack = pack;
  watch->RealMode = pack->GetLabelSelect("HardCore") == 1;
  watch->Mode = watch->RealMode ? g_emGameMode::HardCore : g_emGameMode::Normal;
  watch->NewbeeMode = false;
  watch->Seed = std::to_string(std::random_device()());
  watch->SizeLevel = pack->GetLabelSelect("MapSize");
  watch->DriverName = "Template";
  watch->LoadFile = watch->LoadTeachKey = watch->LoadFileMD5 = watch->ReplayFile = "";
  watch->LoadFileID = 0;
  watch->LoadVersion = 0;
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_main_menu.inc"
