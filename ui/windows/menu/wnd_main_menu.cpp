/*
 * Builds the start screen, wires its entries and keeps it in step while it shows. Open puts a new
 * window in the shared Instance; OnInit fills it and, the first time in a run, hands over to the
 * start-up tasks, later only looking for news. OnShowUpdate drops what an earlier game left in
 * GameWatch, explains a failed load, sets picture and music and registers two events that OnHide
 * removes again. OnUpdate then follows the top window, fits the camera to the landscape and passes
 * Escape to whatever lies on top. Entries that open something go through initEntry, which applies
 * the prologue lock.
 */
#include "ui/windows/menu/wnd_main_menu.h"

#include "assets/tf_mgr.h"
#include "core/script/faults.h"
#include "core/text/format.h"
#include "engine/app/desktop.h"
#include "engine/assets/assets.h"
#include "engine/draw/pictures.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "game/define/game_define.h"
#include "game/difficulty_pack.h"
#include "game/enums/game_error.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/new_game.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "online/player_data_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/save_mgr.h"
#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/bindings/UI_Button_GameMenu.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_FlagSelect.h"
#include "ui/bindings/UI_MainMenuBnt.h"
#include "ui/bindings/UI_NewMainMenuBnt.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/cosmetics/wnd_cosmetics.h"
#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/guide/wnd_help.h"
#include "ui/windows/hud/wnd_game_safe_area.h"
#include "ui/windows/menu/bg_info.h"
#include "ui/windows/menu/lang_helper.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/menu/wnd_select_game_mode.h"
#include "ui/windows/menu/wnd_setting.h"
#include "ui/windows/menu/wnd_wallpaper.h"
#include "ui/windows/mods/wnd_online_content_ui.h"
#include "ui/windows/mods/wnd_work_shop_ui_manager.h"
#include "ui/windows/notices/wnd_notice.h"
#include "ui/windows/notices/wnd_update.h"
#include "ui/windows/prompt.h"
#include "ui/windows/teaching/wnd_teaching.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"

namespace Tolvaran {

// While the player chooses, other threads read what every map shows. The menu itself comes first.
static Task<> readMapPictures() {
  co_await RealSeconds(0.3);
  Engine::Pictures::prepare({"trees", "tiles", "buildings", "plants", "rocks", "people", "animals", "great_beasts",
                             "items", "effects", "portraits", "portrait_clothes", "sheets", "ground_soil",
                             "ground_grass", "ground_stone", "ground_shallow", "ground_deep"});
}

void Wnd_MainMenu::Open() {
  Faults::afterMods = true;  // saves, mods and services can hold anything, too
  if (!UILogicMgr::Instance) UILogicMgr::Instance = make<UILogicMgr>();  // keeps the windows that open from here
  if (Instance) Instance->Dispose();
  // Stored before Show, because static helpers such as SetLoadText and the start-up task reach the
  // menu through Instance.
  Instance = make<Wnd_MainMenu>();
  Instance->Show();
  GameWatch::Instance()->StartMonoCoroutine(readMapPictures());
}

void Wnd_MainMenu::OnInit() {
  openani = false;
  noclose = true;
  bringToFontOnClick = false;
  UIInfo = UI::InGame::UI_GameMenu::CreateInstance();
  set_contentPane(UIInfo);
  SetFull();
  camera_ = Engine::SceneObject::create("camera")->add<Engine::Camera>();
  landscape_ = Engine::SceneObject::create("landscape")->add<Engine::SpriteRenderer>();
  GameWatch::Instance()->NormalBegin = true;
  LangHelper::UpdateLanguage(UIInfo->m_LagSelect);
  UIInfo->m_banben->set_text(formatText("{0} {1}", GameWatch::get_VersionText(), GEnv::PackVersion));
  UIInfo->m_banben->set_tooltip(TFMgr::Get("更新说明"));
  UIInfo->m_banben->onClick().set([] { showWindow<Wnd_Update>(0); });
  initEntries();
  initSandbox();
  initMapEditor();
  showTitle(false);
  // The exchange reads true once and leaves false, so later menus of the same run go on below. The
  // start-up calls lookForNews itself when it ends with the menu showing; a NoticeUnlock of 1
  // simply waits for the next menu.
  if (std::exchange(FristOpen, false)) return GEnv::get_useSDKLogin() ? signIn() : InitSettings();
  lookForNews();
  if (GlobleDataMgr::Instance->GetInt("NoticeUnlock") != 1) return;
  // 1 means the message is due, 2 that it was given. Writing 2 first keeps the next menu from
  // telling it again.
  GlobleDataMgr::Instance->SetInt("NoticeUnlock", 2);
  Prompt::tell(
      TFMgr::Get("您已经完成了序章，[经典模式]和[太虚幻境]"
                 "已解锁！\n现在您可以继续查看感兴趣的教学内容或者直接开始一场完整的游戏并自行探索。"));
}

// --- The entries

static bool lacksPrologue() {
  // Either condition opens the entries: UnLockGameMode set, or a Teach value of 1 or more in the
  // player's records.
  return !GEnv::UnLockGameMode && PlayerDataMgr::Instance()->PlayerMiscData->GetInt("Teach") <= 0;
}

// The lock is tested once for the grey look and again at each click, so the click goes by the
// records as they are then. The handler holds its own copy of act, since callers pass lambdas that
// end with the call.
void Wnd_MainMenu::initEntry(UI::Element* button, const Action<>& act, bool needsPrologue) {
  auto isLocked = [=] { return needsPrologue && lacksPrologue(); };  // until the player's records are known
  button->set_greyed(isLocked());
  button->onClick().set([=] { isLocked() ? Prompt::tip(TFMgr::Get("请先完成教学--序章!")) : act(); });
}

void Wnd_MainMenu::initEntries() {
  auto& info = *UIInfo;
  initEntry(info.newGameButton(),
            [this] { Wnd_SelectGameMode::ShowSelectMode(method(this, &Wnd_MainMenu::TryEnterNewGame)); });
  initEntry(info.loadButton(), [] { Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Load); });
  // needsPrologue defaults to true, so an entry added without the third value is locked for new
  // players. Tutorials must carry false, or a locked player couldn't get from here to the lesson
  // that the tip asks for.
  struct Entry {
    UI::Element* button;
    WindowOpener open;
    bool needsPrologue = true;
  };
  for (Entry entry : {Entry{info.settingsButton(), opener<Wnd_Setting>()},
                      {info.wallpapersButton(), opener<Wnd_Wallpaper>()},
                      {info.helpButton(), opener<Wnd_Help>()},
                      {info.trophiesButton(), opener<Wnd_AchievementsEntrance>()},
                      {info.tutorialsButton(), opener<Wnd_Teaching>(), false},
                      {info.newsButton(), opener<Wnd_Notice>(), false},
                      {info.looksButton(), opener<Wnd_Cosmetics>(), false},
                      {info.modsButton(), opener<Wnd_WorkShopUIManager>(), false}}) {
    // An opener may be empty; its button is then hidden instead of failing at the click.
    entry.button->set_visible(bool(entry.open));
    initEntry(entry.button, entry.open, entry.needsPrologue);
  }
  initEntry(info.m_CustomEditor, [] {
    Prompt::confirm(TFMgr::Get("是否开始自制角色"), [] { Wnd_OnlineContentUI::get_Instance()->OpenCustom(); });
  });
  // Has to follow the loop, which sets this button's visibility by its opener alone; placed before
  // it, the result would be overwritten.
  info.newsButton()->set_visible(!GEnv::NoticeAddress.empty());
  info.m_new->set_visible(false);
  info.continueButton()->set_visible(false);
  initMeetingPlaces();
  info.quitButton()->onClick().add([] {
    GlobleDataMgr::SaveData();
    GameWatch::QuitApplication();
  });
}

// Without a save the entry still opens: copied ones are found from there.
void Wnd_MainMenu::showWhetherSaved() {
  const bool hasSave = !SaveMgr::slots().empty();
  auto& entry = *UIInfo->loadButton();
  entry.set_alpha(hasSave ? 1 : 0.6f);
  // The flag is the page number: 1 shows the lock title when there is no save, 0 hides it.
  entry.m_ShowLockTitle->set_selectedIndex(!hasSave);
  entry.m_LockTitle->set_text(TFMgr::Get("还没有存档"));
}

void Wnd_MainMenu::initMeetingPlaces() {
  auto& info = *UIInfo;
  // An empty place hides its button, so what isn't configured leaves no dead entry. The same
  // string serves as tooltip.
  auto offer = [](UI::Element* button, const Str& place, const Action<>& act) {
    button->set_visible(!place.empty());
    button->set_tooltip(place);
    button->onClick().set(act);
  };
  // Each handler copies its address, because the list of pairs is gone long before a click.
  for (auto [button, address] :
       std::initializer_list<std::pair<UI::Element*, Str>>{{info.forumButton(), GEnv::ForumAddress},
                                                           {info.m_twbnt, GEnv::NewsAddress},
                                                           {info.m_fbbnt, GEnv::FriendsAddress},
                                                           {info.m_dcbnt, GEnv::TalkAddress}})
    offer(button, address, [address] { Engine::Desktop::openAddress(address.str()); });
  offer(info.m_qqbnt, GEnv::ChatGroups, [] { Prompt::tell(GEnv::ChatGroups); });
  offer(info.m_wcbnt, GEnv::ChatCode, [] {
    Wnd_Message::Show(formatText("<img src={0} width=100/>", GEnv::ChatCode), Wnd_Message::Ok, {}, false, "WeChat");
  });
  // offer has just made the picture's source the tooltip; this puts a readable word in its place.
  info.m_wcbnt->set_tooltip("WeChat");
}

void Wnd_MainMenu::OnDevModeUpdate() {
  // Everybody may make maps, so the switch is on until a player's data says otherwise.
  UIInfo->m_CustMapEditor->set_visible(GlobleDataMgr::Instance && GlobleDataMgr::Instance->GetInt("DevMode", 1) == 1);
}

void Wnd_MainMenu::ChangeBG(int choice) {
  if (!landscape_) return;  // a game has taken the place of its scene
  // The choice isn't used directly: GetRealIdx turns it into the index for both picture and music,
  // so the two stay a pair.
  int index = BGInfo::GetRealIdx(choice);
  Str picture = BGInfo::pictureOf(index);
  Engine::Pictures::prepare({Engine::Pictures::sheetOf(picture)});
  landscape_->sprite = Engine::Assets::sprite(picture);
  GameWatch::Instance()->PlayUnder2(GameDefine::BGBGM[index], false);
}

void Wnd_MainMenu::OnShowUpdate(const Objects&) {
  auto watch = GameWatch::Instance();
  watch->StartMonoCoroutine(Wnd_Notice::CheckNewNotice());
  // Left from an earlier game or choice, these two would otherwise still be set when the next game
  // is begun from here.
  watch->OldData = nullptr;
  watch->DifPack = nullptr;
  tellWhyLoadingFailed();
  ChangeBG(BGInfo::chosen());
  OnDevModeUpdate();
  Wnd_GameSafeArea::showIfNeeded();
  auto& events = *DwyEventMgr::Instance();
  // OnHide must name the same events and methods as here. The second one carries the first start
  // onward: signIn only asks for the login, and SDKLoginSuccess does the rest.
  events.RegisterEvent(g_emUIEvent::OnBadgeUpdate, method(this, &Wnd_MainMenu::OnBillboardUpdate));
  events.RegisterEvent(g_emUIEvent::OnLoginSuccess, method(this, &Wnd_MainMenu::SDKLoginSuccess));
}

void Wnd_MainMenu::OnHide() {
  auto& events = *DwyEventMgr::Instance();
  events.RemoveEvent(g_emUIEvent::OnBadgeUpdate, method(this, &Wnd_MainMenu::OnBillboardUpdate));
  events.RemoveEvent(g_emUIEvent::OnLoginSuccess, method(this, &Wnd_MainMenu::SDKLoginSuccess));
  Window::OnHide();
}

// Expects at least one value from the sender, the first telling whether the mark shows.
void Wnd_MainMenu::OnBillboardUpdate(List<Value> isNew) { UIInfo->m_new->set_visible(isNew[0].toBool()); }

void Wnd_MainMenu::tellWhyLoadingFailed() {
  auto watch = GameWatch::Instance();
  // The exchange clears the error whatever its kind, so a failed load is told once and not at each
  // return to the menu. Other kinds end here and leave TempMods alone.
  if (std::exchange(watch->Error, g_emGameError::None) != g_emGameError::LoadFail) return;
  watch->TempMods = {};
  Str reason = TFMgr::Get(
      "非常抱歉！存档读取失败。\n愤怒的您可能会责怪开发团队，您的确有理由这样做，这本不应该发生。\n"
      "我们非常抱歉！请尝试检查你的模组配置或者读取旧的存档。");
  // The reasons go from general to particular, the later replacing the earlier: ErrCode 2 replaces
  // the general apology, and a FaildMsg that isn't empty replaces that in turn. The support
  // address is added to whichever text is left.
  if (GameWatch::ErrCode == 1) reason = TFMgr::Get("非常抱歉！存档校验失败，文件可能已损坏。请读取旧的存档。");
  if (GameWatch::ErrCode == 2) reason = TFMgr::Get("非常抱歉！获取用户ID失败，请重试。");
  if (GameWatch::ErrCode == 3) reason = TFMgr::Get("读取存档发生错误！\n游戏不支持导入其他存档，请读取正确的存档。");
  if (Str told = std::exchange(watch->FaildMsg, {}); !told.empty()) reason = told;
  if (!GEnv::SupportAddress.empty())
    reason += formatText(TFMgr::Get("\n如果需要支持或者报告问题，请发送邮件至:\n{0}。"), GEnv::SupportAddress);
  Wnd_Message::Show(reason, Wnd_Message::Ok);
}

void Wnd_MainMenu::OnUpdate() {
  Window::OnUpdate();
  UIInfo->m_saving->set_visible(GameWatch::Instance()->Saving);
  // Saves come and go in windows above the menu.
  if (auto top = Root::instance()->get_topWindow(); std::exchange(top_, top) != top) showWhetherSaved();
  if (!landscape_) return;
  if (landscape_->sprite) {  // it covers the screen, whatever its shape
    Vec2 size = landscape_->sprite->size();
    // The camera's size is half the height it sees, so the smaller of the two limits keeps the
    // view inside the picture. A picture of 20 by 10 on a square screen gives min(10, 20) / 2 = 5,
    // cutting the sides; on a screen three times as wide as high it gives min(10, 6.67) / 2 =
    // 3.33, cutting top and bottom.
    camera_->size = std::min(size.y, size.x * camera_->pixelHeight() / camera_->pixelWidth()) / 2;
  }
  // With a popup open the key isn't passed on to the window beneath it.
  if (Engine::Input::wentDown(Engine::KeyCode::Escape) && !Root::instance()->get_hasAnyPopup()) escape();
}

// In a game, the map's input does this.
void Wnd_MainMenu::escape() {
  // Goes from the special to the general: messages and windows with their own Esc decide for
  // themselves, and the menu turns back to its first page. The menu must be tested before the last
  // line, as its noclose would make Escape do nothing there. That line also covers the case of no
  // window at all.
  auto window = as<Window>(Root::instance()->get_topWindow());
  if (auto message = as<Wnd_Message>(window)) return message->EscDown();
  if (auto own = dynamic_cast<IEscOverride*>(window)) return own->Esc();
  if (window == this) return UIInfo->m_Mode->set_selectedIndex(0);
  if (window && !window->noclose) window->Hide();
}

// --- Beginning and ending

void Wnd_MainMenu::TryEnterNewGame(DifficultyPack* pack, const List<Str>& affixs) { startNewGame(pack, affixs); }

bool Wnd_MainMenu::CanSave() { return MainManager::isSavedOnLeaving(); }

Str Wnd_MainMenu::GetExitBtnTxt() { return TFMgr::Get(CanSave() ? "保存并退出" : "退出"); }

Task<> Wnd_MainMenu::_SaveAndQuit() {
  // With a MainManager the ending is left to it and awaited; without one the program is asked to
  // quit directly. As a static task it uses nothing of the menu and can run when none stands.
  if (MainManager::Instance)
    co_await MainManager::Instance->SaveAndQuit();
  else
    GameWatch::QuitApplication();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_main_menu.inc"
