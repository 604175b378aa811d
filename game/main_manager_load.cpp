// Loading: every manager reads its own part of the record.
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/script/faults.h"
#include "core/state/raised.h"
#include "core/system/free_memory.h"
#include "core/system/memory_shortage.h"
#include "core/text/format.h"
#include "core/time/async_operation.h"
#include "engine/app/guarded.h"
#include "game/enums/game_error.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "mods/mods_in_saves.h"
#include "save/lesson_saves.h"
#include "save/records/sl_game.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "save/save_check.h"
#include "save/save_losses.h"
#include "save/save_mgr.h"
#include "save/version_correct.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/travellers.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"

namespace Tolvaran {

namespace {

using Clock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds LongestStandstill(100);

bool loadFailed() { return GameWatch::Instance()->Error != g_emGameError::None; }

// Alike for each load of one save, but unlike any earlier in that game: the map's seed alone would draw the first
// disciples once more.
int seedAfterLoading(SL_GAME& game) {
  auto& saved = *game.World;
  return GameMain::HashText(formatText("{0} {1} {2}", game.Seed, saved.thing->MID, saved.world->get_TolSecond()));
}

std::string fileOfGame() { return formatText("the save {0}", GameWatch::Instance()->LoadFile); }

// Of the text that is about to be read
size_t sizeOfRecord() {
  if (MainMapData* trip = FightMapMgr::MainMap) return trip->SaveDataFrom.size();
  if (SL_RPG* stay = RPGMapMgr::RPGNow) return stay->LastSaveWorld.size();
  std::error_code noFile;  // the game brings its lessons along, and they are small
  const auto size = std::filesystem::file_size(SaveMgr::fileOf(GameWatch::Instance()->LoadFile).str(), noFile);
  return noFile ? 0 : size;
}

// After the first failure nothing more is done: later steps rely on the earlier ones.
void loadStep(std::string_view who, const char* what, const std::function<void()>& act) {
  if (loadFailed()) return;
  const MemoryShortage shortage;
  try {
    Allowance::use(fileOfGame(), act);
    shortage.check();
  } catch (const std::exception& e) {
    KLog::Err("{0} {1}: {2}", who, what, e.what());
    GameWatch::Instance()->Error = g_emGameError::LoadFail;
    if (shortage.hasCome()) GameWatch::Instance()->FaildMsg = SaveLosses::adviceOnMemory();
  }
}

// The sect is whole by then. What scripts have spoilt on a journey must not cost it.
void homeStep(const char* who, const std::function<void()>& act) {
  if (!loadFailed()) Engine::guarded(who, [&] { Allowance::use(fileOfGame(), act); });
}

// The record of a save and its text take more than the game that comes of them. They end with the frame.
Task<> giveRecordBack() {
  co_await NextFrame();
  giveFreeMemoryBack();
}

}  // namespace

// Nothing half-loaded runs: any failure sets the application's error, and the game scene gives way to the menu.
Task<> MainManager::Load() {
  Ref<MainManager> keep = this;
  Ref<GameWatch> watch = GameWatch::Instance();
  InLoading = DrawLoading = true;
  Raised noting(LostNames::listening);
  Faults::afterMods = true;  // a save can come from anywhere, and hold anything
  Allowance::renew(fileOfGame(), sizeOfRecord());
  watch->set_TipTitle(TFMgr::Get("读取存档"));
  watch->set_CoroutineTip(TFMgr::Get("读取存档文件"));
  co_await NextFrame();
  WorldMgr::Instance->IsLoading = true;
  watch->TempMods = nullptr;
  Ref<MainMapData> trip = FightMapMgr::MainMap;  // a party is coming home
  Ref<SL_RPG> stay = RPGMapMgr::RPGNow;
  std::optional<Raised> awaiting(std::in_place, awaitsTravellers, trip || stay);
  loadStep(watch->LoadFile, "Read", [&] {
    loaddata = readRecord();
    if (!loaddata) throw std::runtime_error("the save is refused");
    checkSave(loaddata);
    GMathUtl::SetGeneralSeed(seedAfterLoading(*loaddata));
    // The head has set the switches already. Those of the sandbox would make no automatic saves.
    const g_emGameMode told = std::exchange(watch->Mode, loaddata->World->world->GameMode);
    if (told == g_emGameMode::Build && watch->Mode != told) throw std::runtime_error("its head tells of a sandbox");
  });

  auto rested = Clock::now();
  for (int i = 0; i < m_lisManagers.Count() && !loadFailed(); ++i) {
    watch->set_CoroutineTip(formatText(TFMgr::Get("载入数据:{0}/{1}"), i + 1, m_lisManagers.Count()));
    loadPart("Load", m_lisManagers[i], [this](auto manager) { manager->Load(loaddata); });
    if (asyncInLockstep || Clock::now() - rested < LongestStandstill) continue;
    co_await NextFrame();
    rested = Clock::now();
  }
  InLoading = DrawLoading = false;
  if (trip || stay) {
    gamespeed = trip ? trip->GameSpeed : stay->GameSpeed;
    homeStep("LuaMgr ModSyncLoad", [&] { LuaMgr::Instance->ModSyncLoad(trip ? trip->luaSync : stay->luaSync); });
  }
  AfterLoad();
  awaiting.reset();
  if (trip) homeStep("FightMapMgr OnBack2School", [] { FightMapMgr::Instance->OnBack2School(); });
  FightMapMgr::MainMap = nullptr;
  homeStep("RPGMapMgr OnBack2School", [] { RPGMapMgr::Instance->OnBack2School(); });
  RPGMapMgr::RPGNow = nullptr;
  if (trip || stay) homeStep("classes of travellers", beginClassesLeftOut);
  AfterLoad2();
  loaddata = nullptr;
  loadStep(watch->LoadFile, "Losses", [] { SaveLosses::freeReservations(); });
  loadStep(watch->LoadFile, "Correct", [&] {
    if (double(watch->LoadVersion) <= 0.9512) CorrectBornYaoShou();
    VersionCorrect().Correct();
  });
  watch->StartMonoCoroutine(giveRecordBack());
}

Ref<SL_GAME> MainManager::readRecord() {
  goneMods = {};  // only the file of a save can tell
  auto watch = GameWatch::Instance();
  if (MainMapData* trip = FightMapMgr::MainMap) {
    AffixMgr::Instance->SetAffix(trip->Affixes);
    return SaveMgr::Instance->LoadFromTxt<SL_GAME>(std::exchange(trip->SaveDataFrom, nullptr));
  }
  if (SL_RPG* stay = RPGMapMgr::RPGNow) {
    AffixMgr::Instance->SetAffix(stay->Affixes);
    return SaveMgr::Instance->LoadFromTxt<SL_GAME>(std::exchange(stay->LastSaveWorld, nullptr));
  }
  bool lesson = watch->LoadFile == LessonSaves::Prologue || !watch->LoadTeachKey.empty();
  auto record = lesson ? LessonSaves::read(watch->LoadFile)
                       : SaveMgr::Instance->Load<SL_GAME>(watch->LoadFile, !GameMain::get_IgnoreCheck());
  if (!record) return nullptr;
  if (lesson) return record;
  watch->LoadFileCreateT = SaveMgr::GetLoadFileInfo(watch->LoadFile);
  if (!record->Seed.empty()) watch->Seed = record->Seed;
  return record;
}

void MainManager::loadPart(const char* what, IManagerModule* manager, const std::function<void(IManagerModule*)>& act) {
  loadStep(manager->getClass()->shortName(), what, [&] { act(manager); });
}

void MainManager::AfterLoad() {
  for (auto& manager : m_lisManagers)
    loadPart("AfterLoad", manager, [this](auto manager) { manager->AfterLoad(loaddata); });
}

void MainManager::AfterLoad2() {
  for (auto& manager : m_lisManagers)
    loadPart("AfterLoad2", manager, [this](auto manager) { manager->AfterLoad2(loaddata); });
}

void MainManager::CorrectBornYaoShou() { VersionCorrect::putGuardsToSleep(); }

void MainManager::ReLoad() {
  auto watch = GameWatch::Instance();
  watch->RealMode = watch->NewbeeMode = false;
  watch->ClearScene();
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

}  // namespace Tolvaran
