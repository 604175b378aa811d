// Start-up, settings and what the program does in every frame.
#include "game/game_watch.h"
#include "core/time/machine.h"

#include "assets/tf_mgr.h"
#include "core/events/global_event.h"
#include "core/files/file_util.h"
#include "core/files/unread_files.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/system/device.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "engine/app/app.h"
#include "engine/app/desktop.h"
#include "engine/app/frame.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "engine/assets/assets.h"
#include "engine/scene/scenes.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/g_env.h"
#include "game/game_ult.h"
#include "game/main_manager.h"
#include "game/model_info_mgr.h"
#include "game/replay/replay_saved.h"
#include "game/sounds.h"
#include "game/stage/stage.h"
#include "game/stuck_frames.h"
#include "mods/mods_mgr.h"
#include "online/account/bs_client.h"
#include "online/account/db_mgr.h"
#include "online/comments/comment_mgr.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "online/player_cosmetics_mgr.h"
#include "online/player_data_mgr.h"
#include "online/user_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"
#include "save/player_file.h"
#include "save/player_settings.h"
#include "story/progress/achievement_mgr.h"

namespace Tolvaran {

using Engine::App;

// Carries the program from start-up through sign-in and does its work of every frame. Awake sets
// up log, settings and screen, hooks this object into the engine's callbacks, and either calls
// SDKLoginSuccess at once or leaves it until the player has signed in. SDKLoginSuccess first
// settles whose files are used and then loads the player's data. Steps run through attempt may
// fail without stopping the later ones.
int GameWatch::ErrCode = 0;
// Turns true inside SDKLoginSuccess once the save ID is set, but before the player's data is
// loaded.
bool GameWatch::SDKLogined = false;
bool GameWatch::NeedWaitSDK = false;

namespace {

constexpr const char* VersionText = "1.2";
constexpr float MinuteSeconds = 60;
// Indexed by a setting from 0 to 2, as is the next list; the methods that use them clamp the index
// to that range.
constexpr int FrameRates[] = {18, 30, 60};
constexpr int AutoSaveMinutes[] = {5, 10, 30};
constexpr int LowMemoryGigabytes = 4;

// A failure of one step doesn't keep the program from starting.
template <class F>
void attempt(const char* what, F step) {
  try {
    step();
  } catch (const std::exception& e) { UnreadFiles::note(formatText("{0}: {1}", what, e.what())); }
}

}  // namespace

// The seed is the milliseconds of the current second, 0 to 999 without leading zeros.
GameWatch::GameWatch()
    : Seed(std::to_string(Machine::now().time_since_epoch() / std::chrono::milliseconds(1) % 1000)) {}

RoutineRef GameWatch::StartMonoCoroutine(Task<> task) { return Engine::tasks().start(std::move(task)); }

void GameWatch::Awake() {
  // Comes first, so that the later steps have a log to write to.
  attempt("Log", [] {
    constexpr int64_t MostBytes = 100 << 20;  // a script may print the same line for hours
    KLog::Init({.folder = "Tolvaran",
                .consoleLevel = App::inWindow() ? KLogLevel::Debug : KLogLevel::Info,
                .toFile = App::inWindow(),
                .fileLevel = KLogLevel::Debug,
                .maxFileSize = MostBytes});
  });
  attempt("Settings", [] { GEnv::ReadEnv(); });  // with the keys of the files that follow
  attempt("Screen", [&] {
    ChangeMaxFPS(PlayerSettings::MaxFPS.get());
    SetBeginGraph();
  });
  RegisterGlobalEvent(false);
  // This callback and those below keep `this`, so the object must live as long as the engine can
  // call them.
  Engine::Scenes::onLoaded([this](const Str& name, Engine::SceneMode) { OnSceneLoaded(name); });
  App::onQuit([this] {
    if (!OnQuitAsked()) App::refuseQuit();
  });
  App::onFocus([this](bool focused) { OnFocus(focused); });
  watchForStuckFrames();
  Engine::Frame::at(Engine::Stage::FixedStep, [] { GlobleEvent::Instance->Step(); });
  // Real time, so this work doesn't slow down or stop with the game's time scale.
  Engine::Frame::at(Engine::Stage::Update, [this] { frame(Engine::Time::realDelta()); });
  ChangeUIScale(0.5f, true);
  attempt("LoadMiniTip", [&] { LoadMiniTip(); });
  DwyDataMgrCenter::Create();
  DwyDataMgrCenter::Instance->PreInit();
  // Must be set before SDKLoginSuccess runs, which reads it to decide whether to set up the mods.
  NeedWaitSDK = GEnv::get_useSDKLogin();  // the menu signs the player in
  if (!NeedWaitSDK) SDKLoginSuccess();
  SaveSaveMode = get_RescueLowMemory() ? 10 : 0;
  KLog::Dbg("{0}", GAndroidFunc::getRunningMemory());  // and once a minute from now on
}

void GameWatch::frame(float real) {
  timeSinceStartUnScale += real;
  KLog::Update();
  DwyDataMgrCenter::Step(real);
  PlayerFile::writeWhatWaits(real);
  if (CommentMgr::Instance) CommentMgr::Instance->Update(real);
  Sounds::Instance()->setPitch(Sounds::BossVoice, Engine::Time::scale());
  if ((memoryTimer_ += real) >= MinuteSeconds) {
    memoryTimer_ = 0;
    KLog::Dbg("{0}", GAndroidFunc::getRunningMemory());
  }
  if (SaveMsg) {
    // Cleared before Do, so a request made while it runs is kept for the next frame.
    SaveMsg = false;
    make<ReplayCommandSaved>()->Do();
  }
}

// Whom the saves and settings belong to is known from here on.
void GameWatch::SDKLoginSuccess() {
  KLog::Dbg("GameWatch_SDKLoginSuccess_start");
  Ref user = UserMgr::Instance();
  // Comes before the save ID and LogicData change, so what was set so far is saved while the old
  // ones still hold.
  MyPlayerPrefs::Save();
  DwyDataMgrCenter::Instance->Init();
  // Stays ahead of the loading below; without a login the ID is empty.
  GFileUtil::SetPlayerSaveID(BSClient::get_IsLogin() ? user->get_UserID().str() : "");
  SDKLogined = true;
  MyPlayerPrefs::LogicData = false;  // now the account's own
  PlayerDataMgr::Instance()->Load();
  DwyDataMgrCenter::Instance->NoticeLocalSettingsReady();
  PlayerCosmeticsMgr::Instance()->AlignInUsingCosmetic();
  attempt("GlobleDataMgr.LoadData", [] { GlobleDataMgr::LoadData(); });
  // A game may already be there when the sign-in comes late; otherwise no achievements are started
  // here.
  if (Instance()->GameMain) attempt("Achievement", [] { Instance()->AwakeAchievement(); });
  if (NeedWaitSDK) attempt("Mods", [] { ModsMgr::Instance->Init(true); });  // what this player has made
  // Told after the loading steps, so listeners don't run ahead of them.
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::OnLoginSuccess);
  // Reads GlobleDataMgr, so it has to follow LoadData.
  Instance()->SetCursor();
  CommentMgr::Load();
  Instance()->SetVoiceVolume();
  KLog::Dbg("GameWatch_SDKLoginSuccess_end");
  if (!GEnv::get_useSDKLogin()) return;
  DBMgr::Init(BSClient::Channel, std::to_string(GEnv::PackVersion));
  DBMgr::Login(user->get_UserID());
  DBMgr::SetUserName(UserMgr::DwyUserName);
  DBMgr::SetServer("Android");
  DBMgr::SetStaticProperties({{"SDKID", BSClient::uid.str()}});
}

bool GameWatch::get_InGame() { return Instance()->GameMain; }
Str GameWatch::get_VersionText() { return VersionText; }

float GameWatch::get_AppVersion() {
  static const float version = [] {
    std::string_view text = VersionText;
    const bool threeParts = std::count(text.begin(), text.end(), '.') > 1;
    // Of three parts the first is dropped: "0.1.25" is read as 1.25. A result below 1 is raised to
    // 1.
    if (threeParts) text.remove_prefix(text.find('.') + 1);
    float read = std::max(toValue<float>(text), 1.f);
    if (threeParts)
      KLog::Dbg("配置表相关使用的AppVersion==>{0} versionStr==>{1}", read, text);
    else
      KLog::Dbg("配置表相关使用的AppVersion==>{0}", read);
    return read;
  }();
  return version;
}

// Takes the number after the underscore: "a_12" gives 12, and so does a plain "12". More than two
// parts give 0.
int64_t GameWatch::GetVersionV(const Str& s) {
  auto parts = splitText(s, "_");
  return parts.size() > 2 ? 0 : toValue<int64_t>(parts.back());
}

bool GameWatch::get_RescueLowMemory() {
  // Worked out once and kept. An unknown model counts as having enough memory; exactly 4 counts as
  // low.
  static const bool low = [] {
    Ref model = ModelInfoMgr::GetModelInfo();
    return model && model->RAM <= LowMemoryGigabytes;
  }();
  return low;
}

Str GameWatch::get_Channel() { return "Local"; }

float GameWatch::GetAutoSaveTime() { return float(AutoSaveMinutes[std::clamp(PlayerSettings::AutoSave.get(), 0, 2)]); }

void GameWatch::CallGCManually() { GameUlt::GCCollect(); }

Str GameWatch::get_TipTitle() const { return tipTitle_.empty() ? TFMgr::Get("读取存档") : tipTitle_; }

void GameWatch::set_CoroutineTip(const Str& text) {
  if (text == coroutineTip_) return;
  // A tip is drawn only when the note was empty before, so it stays the same while the notes of
  // one load follow each other.
  if (coroutineTip_.empty() && !MiniTips.empty()) tip_ = MiniTips[GMathUtl::RandomGeneral(0, MiniTips.Count())];
  coroutineTip_ = text;
  // Whoever saves or loads goes on, whatever becomes of the note.
  Engine::guarded("a note on the screen", [&] { Stage::Get().ShowLoading(text, get_TipTitle(), tip_); });
}

void GameWatch::LoadMiniTip() {
  std::string folder = "Settings/Ui/MiniTip";
  if (!TFMgr::Instance->get_IsSimpleChinese()) folder = "Language/" + TFMgr::Instance->lan.str() + "/" + folder;
  auto tips = List<Str>::make();
  auto all = [](auto&) { return true; };
  auto read = [&](auto& file) {
    if (file.extension() != ".txt") return;
    std::string text = GFileUtil::ReadTXT(file.string(), true).value_or("");
    for (auto line : splitText(text, "\n"))
      if (!line.empty()) tips.Add(line);
  };
  // Each folder is tried for itself: a failure is logged, and the tips already read and the other
  // folders still count.
  for (auto& place : ModsMgr::Instance->GetPath(folder, true)) try {
      Allowance::use(place.path, [&] { GFileUtil::ForeachFiles(place.path, all, read); });
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  // Replaced only at the end, so until then set_CoroutineTip draws from the old list.
  MiniTips = tips;
}

void GameWatch::ChangeMaxFPS(int index) { App::setFrameRate(FrameRates[std::clamp(index, 0, 2)]); }

void GameWatch::SetBeginGraph() {
  Engine::Device::drawCoarsely(!PlayerSettings::GraphicsQuality.on());
  int width = MyPlayerPrefs::GetInt("Screen_Width"), height = MyPlayerPrefs::GetInt("Screen_Height");
  if (App::inWindow() && width > 0 && height > 0)
    Engine::Desktop::resize(width, height, MyPlayerPrefs::GetInt("Screen_Wnd") < 1);
}

void GameWatch::ChangeUIScale(float f, bool apply) {
  f = std::clamp(f, 0.f, 1.f);
  // A larger f gives a smaller design size, with the height changing by the greater share; 0.5
  // gives 1440 by 900.
  if (apply) Stage::Get().SetDesignSize(std::ceil((1.2f - 0.4f * f) * 1440), std::ceil((1.4f - 0.8f * f) * 900));
}

void GameWatch::SetCursor() {
  // Until GlobleDataMgr exists, the game's own arrow is used.
  bool system = GlobleDataMgr::Instance && GlobleDataMgr::Instance->GetInt("SystemCursor") != 0;
  Stage::Get().Changed("cursor", system ? "" : "cursor/arrow");
}

void GameWatch::InitUISystem() {
  // The flag is set before SetUp runs, so a second call does nothing, even one made from within
  // SetUp.
  if (!std::exchange(interfaceIsUp_, true)) Stage::Get().SetUp();
}

void GameWatch::AwakeAchievement() {
  if (Achievement) return;
  // Assigned before Init, so what Init calls can already reach it here.
  Achievement = new AchievementMgr;
  Achievement->Init();
}

// With `false` an existing instance is kept and only gets the listeners; with `true` it is
// destroyed first and they are registered on a new one, since they belong to the instance.
void GameWatch::RegisterGlobalEvent(bool remakeInstance) {
  if (remakeInstance && GlobleEvent::Instance) GlobleEvent::Instance->ForceDestroy();
  if (remakeInstance || !GlobleEvent::Instance) GlobleEvent::Instance = new GlobleEvent;
  GlobleEvent::Instance->RegisterEvent(g_emGlobleEventType::OpenWindow, [this](const List<Value>& objs) {
    // Windows are collected only while MainManager runs; the event must carry the window as its
    // first value.
    if (MainManager::Instance && MainManager::Instance->get_Runing()) lisGamingWindow.Add(objs[0].toObject());
  });
  GlobleEvent::Instance->RegisterEvent(g_emGlobleEventType::WindowEvent, [](const List<Value>& objs) {
    // Passed on to the game's own events; without an EventMgr it is dropped.
    if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::WindowEvent, nullptr, objs);
  });
}

}  // namespace Tolvaran

#include "game/game_watch.inc"
