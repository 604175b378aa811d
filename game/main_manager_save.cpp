// Saving and loading: every manager writes and reads its own part of the record.
#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_world.h"
#include "save/save_mgr.h"
#include "save/version_correct.h"

namespace Tolvaran {

namespace {

using Clock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds LongestStandstill(100);

void say(const char* text) { GameWatch::Instance()->set_CoroutineTip(TFMgr::Get(text)); }

void tellOfRunningSave() { Stage::Get().ShowMessage(TFMgr::Get("上个存档正在写入，目前还不能再次存档。")); }

void tellOfFailure() {
  Stage::Get().ShowMessage(TFMgr::Get(
      "非常抱歉！存档失败。\n愤怒的您可能会责怪开发团队，您的确有理由这样做，这本不应该发生。\n我们非常抱歉！请尝"
      "试读取旧的存档。"));
}

}  // namespace

void MainManager::DoAutoSave(int q, bool must, const Str& name, Action<bool> cb) {
  if (GameMain::Instance && GameMain::Instance->TeachMode && GameWatch::Instance()->Mode != g_emGameMode::EditorRPG)
    return;
  if (GameWatch::Instance()->Saving && !must) return tellOfRunningSave();
  savetime = 0;
  fastSaveCount = 0;
  GameWatch::Instance()->StartMonoCoroutine(SaveWithWindow(true, false, q, name, cb));
}

void MainManager::DoSave(bool auto_, bool isNew, const Str& name, Action<bool> backaction) {
  if (GameWatch::Instance()->Saving) return tellOfRunningSave();
  savetime = 0;
  GameWatch::Instance()->StartMonoCoroutine(SaveWithWindow(auto_, isNew, 0, name, backaction));
}

Task<> MainManager::SaveAndWait(bool auto_, bool isNew, Str name) {
  if (GameWatch::Instance()->Saving) {
    tellOfRunningSave();
    co_return;
  }
  savetime = 0;
  co_await SaveWithWindow(auto_, isNew, 0, name, {});
}

// The game stands still meanwhile. What follows a save only follows when it succeeded.
Task<> MainManager::SaveWithWindow(bool auto_, bool isNew, int quit, Str name, Action<bool> backaction) {
  Ref<MainManager> keep = this;
  auto watch = GameWatch::Instance();
  Pause(true);
  watch->set_TipTitle(TFMgr::Get("存档"));
  say(name.empty() ? "自动存档.." : "存档中...");
  co_await NextFrame();
  bool saved = co_await Save(auto_, isNew, name);
  watch->set_CoroutineTip({});
  Play(0, true);
  if (saved && quit == 2) {
    watch->TrueQuit = true;
    GameWatch::QuitApplication();
  } else if (saved && quit == 1) {
    watch->Back2Menu(false, true);
  } else if (saved && !name.empty()) {
    Stage::Get().ShowMessage(TFMgr::Get("存档完毕！"));
  } else if (!saved) {
    watch->TrueQuit = false;
    tellOfFailure();
  }
  if (backaction) backaction(saved);
}

Task<> MainManager::SaveIfNeed() {
  auto watch = GameWatch::Instance();
  if (watch->Mode > g_emGameMode::Challenge || !GameMain::Instance || GameMain::Instance->TeachMode || !World::Instance)
    co_return;
  co_await Until([] { return !GameWatch::Instance()->Saving; });
  savetime = 0;
  co_await SaveWithWindow(true, false, 0, {}, {});
}

Task<> MainManager::SaveAndQuit() {
  co_await SaveIfNeed();
  GameWatch::QuitApplication();
}

void MainManager::FastSave(float step) {
  if (step <= 0 || fastSaveCount >= 5) return;
  ++fastSaveCount;
  savetime += step;
}

Ref<SL_GAME> MainManager::GetSLGame() {
  Ref record = new SL_GAME;
  record->MapSize = GameMain::Instance ? GameMain::Instance->MapSize : 0;
  record->Seed = GameWatch::Instance()->Seed;
  record->Version = GameWatch::get_VersionText();
  for (auto& manager : m_lisManagers) manager->Save(record);
  return record;
}

Task<bool> MainManager::Save(bool auto_, bool isNew, Str filename, bool, bool, int, bool keepSavedata,
                             int64_t newSaveId, bool isBeginSave) {
  if (doing || !SaveMgr::Instance) co_return false;
  Ref<MainManager> keep = this;
  Pause(true);
  doing = true;
  auto began = Clock::now();
  say("准备数据");
  co_await FixedStep();
  bool saved = false;
  try {
    Str json = toJson(GetSLGame());
    if (keepSavedata) LastSaveData = json;
    int index = auto_ && GlobleDataMgr::Instance ? GlobleDataMgr::Instance->GetAutoSaveIndex() : 0;
    saved = SaveMgr::Instance->Save(json, isNew, filename, index, World::Instance->GameMode, newSaveId, isBeginSave);
    GlobleDataMgr::SaveData();
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  auto cost = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - began);
  KLog::Dbg("SaveGameCost:{0}", cost.count());
  GameWatch::Instance()->set_CoroutineTip({});
  doing = false;
  Play(0, true);
  co_return saved;
}

// Nothing half-loaded runs: any failure sets the application's error, and the game scene gives way to the menu.
Task<> MainManager::Load() {
  Ref<MainManager> keep = this;
  auto watch = GameWatch::Instance();
  InLoading = DrawLoading = true;
  watch->set_TipTitle(TFMgr::Get("读取存档"));
  say("读取存档文件");
  co_await FixedStep();
  WorldMgr::Instance->IsLoading = true;
  watch->TempMods = nullptr;
  loaddata = readRecord();
  if (!loaddata || !loaddata->World || !loaddata->World->world) watch->Error = g_emGameError::LoadFail;
  if (watch->Error == g_emGameError::None) watch->Mode = loaddata->World->world->GameMode;

  auto rested = Clock::now();
  for (int i = 0; i < m_lisManagers.Count() && watch->Error == g_emGameError::None; ++i) {
    watch->set_CoroutineTip(formatText(TFMgr::Get("载入数据:{0}/{1}"), i + 1, m_lisManagers.Count()));
    loadPart("Load", m_lisManagers[i], [this](auto manager) { manager->Load(loaddata); });
    if (Clock::now() - rested < LongestStandstill) continue;
    co_await NextFrame();
    rested = Clock::now();
  }
  InLoading = DrawLoading = false;
  if (watch->Error == g_emGameError::None) AfterLoad();
  if (watch->Error == g_emGameError::None) AfterLoad2();
  loaddata = nullptr;
  if (watch->Error == g_emGameError::None) VersionCorrect().Correct();
}

Ref<SL_GAME> MainManager::readRecord() {
  auto watch = GameWatch::Instance();
  if (watch->LoadFile == ".Teach.") return LATER("the save that teaches");
  watch->LoadFileCreateT = SaveMgr::GetLoadFileInfo(watch->LoadFile);
  auto record = SaveMgr::Instance->Load<SL_GAME>(watch->LoadFile);
  if (record && !record->Seed.empty()) {
    watch->Seed = record->Seed;
    GMathUtl::SetGeneralSeed(GameMain::HashText(record->Seed));
  }
  return record;
}

void MainManager::loadPart(const char* what, IManagerModule* manager, const std::function<void(IManagerModule*)>& act) {
  try {
    act(manager);
  } catch (const std::exception& e) {
    KLog::Err("{0} {1}: {2}", manager->getClass()->shortName(), what, e.what());
    GameWatch::Instance()->Error = g_emGameError::LoadFail;
  }
}

void MainManager::AfterLoad() {
  for (auto& manager : m_lisManagers)
    loadPart("AfterLoad", manager, [this](auto manager) { manager->AfterLoad(loaddata); });
}

void MainManager::AfterLoad2() {
  for (auto& manager : m_lisManagers)
    loadPart("AfterLoad2", manager, [this](auto manager) { manager->AfterLoad2(loaddata); });
}

void MainManager::CorrectBornYaoShou() { LATER("monsters of old saves"); }

void MainManager::ReLoad() {
  auto watch = GameWatch::Instance();
  watch->RealMode = watch->NewbeeMode = false;
  watch->ClearScene();
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

}  // namespace Tolvaran
