// Changes of scene, and the end of the program.
#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/object/collector.h"
#include "core/script/frame_watch.h"
#include "engine/app/app.h"
#include "engine/app/desktop.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "engine/scene/scenes.h"
#include "engine/sound/mixer.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/sounds.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "online/account/bs_client.h"
#include "online/comments/comment_mgr.h"
#include "online/dwy_event_mgr.h"
#include "online/player_data_mgr.h"
#include "save/cloud_save_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"
#include "story/progress/treasure_book_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/travellers.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Engine::App;

static bool scriptsHaveAsked = false;  // in this game

static void ask(const char* question, void (*leave)()) {
  GameActs itself;  // the question is the game's, and no script answers it
  Stage::Get().Ask(ownText(question), {}, [leave](bool yes) {
    if (yes) leave();
  });
}

// A script may leave the game, but only the player knows whether what isn't saved can go. He is asked once: who has
// stayed doesn't want to hear it again.
static bool isLeftToPlayer(const char* question, void (*leave)()) {
  if (!ScriptActs::now() || !MainManager::Instance) return false;
  if (std::exchange(scriptsHaveAsked, true)) return true;
  ask(question, leave);
  return true;
}

// A lesson, the editors and a game that still begins have nothing that could be saved.
static bool isGameAtStake() {
  const auto watch = GameWatch::Instance();
  return MainManager::Instance && !inLesson() && watch->Mode != g_emGameMode::Create &&
         (isPartyAway() || !watch->TrueQuit);
}

// Whoever leaves while his game is being saved relies on that save. When it has failed, he is told, and stays.
static Task<> leaveWhenSaved(std::function<void()> leave) {
  static bool isWaiting = false;  // he may close the window twice
  if (std::exchange(isWaiting, true)) co_return;
  Ref<GameWatch> watch = GameWatch::Instance();
  watch->TrueQuit = true;  // a failed save takes it back
  co_await Until([] { return !GameWatch::Instance()->Saving; });
  isWaiting = watch->NoConfirmQuit = false;
  if (std::exchange(watch->TrueQuit, false)) leave();
}

// Ends the managers of the running game; its scene follows.
void GameWatch::endGame() {
  FrameWatch::mustFinish = true;
  if (GameMain) GameMain->stopBeginning();
  if (MainManager::Instance) MainManager::Instance->Pause(true);
  // The next scene must come all the same.
  GameUlt::DisposeAllWindows();
  lisGamingWindow.Clear();
  Engine::guarded("the end of a game", [] {
    if (MainManager::Instance) MainManager::Instance->Destroy();
  });
  // A frame is still drawn here, and the picture would ask for the map.
  Engine::guarded("the end of a map's picture", [] { Stage::Get().get_MapPicture()->Destroy(); });
  for (auto channel : {Sounds::Under, Sounds::Under2, Sounds::Voice, Sounds::BossVoice, Sounds::Music})
    Sounds::Instance()->stop(channel);
  CallGCManually();
}

void GameWatch::ClearScene() {
  if (ScriptActs::now() && get_InGame()) throw std::runtime_error("the running game is the player's, and no script's");
  endGame();
  if (FightMapMgr::MainMap) Mode = std::exchange(FightMapMgr::MainMap, nullptr)->Mode;  // the visit is given up
  if (RPGMapMgr::RPGNow) Mode = std::exchange(RPGMapMgr::RPGNow, nullptr)->Mode;
  RPGMapMgr::tried = nullptr;
  ReloadSettings = true;               // scripts of the old game may have written into definitions
  SetVoiceVolume();                    // and have turned its sounds down
  LoadMiniTip();                       // and have written what is read while a game loads
  FightMapMgr::ClearDynamicItem();     // and have laid out goods at places
  TreasureBookMgr::UnLockAll = false;  // and have opened the task book
  tipTitle_ = tip_ = {};
  TFMgr::Instance->forgetScripts();
  GameDefine::ClearFixedStoryTempDic();
  ChangePack = nullptr;
  DifficultyMgr::ClosedDLC = Set<DLC>::make();
  DifficultyMgr::Constraints = Set<Str>::make();
}

static Task<> checkSavesInMenu() {
  co_await Until([] { return Engine::Scenes::active() == SceneNameDef::MainMenu; });
  if (CloudSaveMgr::get_CanReach())
    co_await CloudSaveMgr::Instance()->CheckAllCloud(false, /*needConfirmConflict=*/true);
}

static void leaveForMenu() { GameWatch::Instance()->Back2Menu({.told = true, .savesChecked = true}); }

void GameWatch::askBack2Menu() { ask(LosesUnsaved, leaveForMenu); }

// A script can show what belongs to lessons, editors or the beginning, and the player may press what leads back there.
void GameWatch::Back2Menu(WayBack how) {
  if (!how.savesChecked && isGameAtStake()) return askBack2Menu();
  Back2Menu(how.told, how.savesChecked);
}

void GameWatch::Back2Menu(bool showMsg, bool needBackCheck) {
  if (isLeftToPlayer(LosesUnsaved, leaveForMenu)) return;
  if (Saving && MainManager::Instance) {
    StartMonoCoroutine(leaveWhenSaved([=, this] { Back2Menu(showMsg, needBackCheck); }));
    return;
  }
  ClearScene();
  InTeach = false;
  LoadScene::LoadLevel(SceneNameDef::MainMenu);
  if (needBackCheck) StartMonoCoroutine(checkSavesInMenu());
  if (showMsg) Stage::Get().ShowLoading(TFMgr::Get("正在返回主菜单"), {}, {});
}

void GameWatch::Change2Map(const Str& scene) {
  endGame();
  LoadScene::LoadLevel(scene);
  Stage::Get().ShowLoading(TFMgr::Get("正在加载"), {}, {});
}

void GameWatch::Change2FightMap() { Change2Map(SceneNameDef::FightWorld); }

void GameWatch::ChangeBack2School() {
  ChangePack = nullptr;
  Change2Map(SceneNameDef::GameWorld);
}

void GameWatch::OnSceneLoaded(const Str& name) {
  scriptsHaveAsked = false;
  GameUlt::DisposeAllWindows();
  lisGamingWindow.Clear();
  set_CoroutineTip({});
  GameMain = nullptr;
  Engine::Time::setScale(1);
  if (name == SceneNameDef::MainMenu) {
    Engine::Desktop::confineCursor(false);
    Engine::Mixer::setValue("Under2Volume", 0);
    SetAudioMute(false);  // the map's camera may have muted it, and is gone
  }
  RegisterGlobalEvent(true);
  DwyEventMgr::Instance()->Clear();
  GlobleDataMgr::SaveData();
  MyPlayerPrefs::Save();
  CommentMgr::Save();
  if (GlobleDataMgr::Instance) Stage::Get().SetInterfaceVolume(0.8f * GlobleDataMgr::Instance->GetFloat("Voice", 0.5f));
  ChangeUIScale(0.5f, true);
  collectRings();  // what the old scene left behind
}

// A game that can't be left without a save is saved first; everything else asks once.
bool GameWatch::OnQuitAsked() {
  bool teaching = GameMain && GameMain->TeachMode;
  if (!NoConfirmQuit && !teaching && App::attended()) {
    if (!std::exchange(InQuitConfirm, true))
      Stage::Get().Ask(ownText("是否确定退出游戏"), {}, [this](bool yes) {
        InQuitConfirm = false;
        if (yes) QuitApplication();
      });
    return false;
  }
  const bool savesFirst = Mode == g_emGameMode::HardCore && World::Instance && MainManager::Instance;
  if (Saving && !savesFirst) {
    StartMonoCoroutine(leaveWhenSaved(QuitApplication));
    return false;
  }
  if (!savesFirst || (TrueQuit && !Saving)) {
    PlayerDataMgr::Instance()->writeAll();
    GlobleDataMgr::SaveData();
    MyPlayerPrefs::Save();
    CommentMgr::Save();
    return true;
  }
  if (Saving) {
    ScriptStage::Instance->ShowMessage(TFMgr::Get("上个存档正在写入，目前还不能再次存档。"), {});
  } else {
    MainManager::Instance->DoAutoSave(2, false, {});
    TrueQuit = true;
  }
  return false;
}

void GameWatch::QuitApplication() {
  if (isLeftToPlayer("是否确定退出游戏", QuitApplication)) return;
  Instance()->NoConfirmQuit = true;
  BSClient::Exit();
  App::quit();
}

Task<> GameWatch::SaveAndUpdate(bool needSave) {
  if (needSave && MainManager::Instance) co_await MainManager::Instance->SaveIfNeed();
}

void GameWatch::OnFocus(bool focused) {
  if (!World::Instance || !focused || (GameMain && GameMain->Paint)) return;
  bool locked = GlobleDataMgr::Instance && GlobleDataMgr::Instance->GetInt("LockMouse") > 0;
  Engine::Desktop::confineCursor(locked || Engine::Desktop::fullScreen());
}

bool GameWatch::PlayFinale() {
  Stage::Get().ShowWindow("Wnd_Finale");
  return true;
}

}  // namespace Tolvaran
