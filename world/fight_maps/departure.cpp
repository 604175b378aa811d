// The sect's game is put aside, and the scene changes.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/frame_watch.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "save/records/sl_game.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "world/fight_maps/fight_map_files.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/travellers.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

// Each failure ends as a size of 0 with a line in the log, a missing fight map included, which is
// why it throws into its own handler. Change2FightMap takes 0 as a broken map.
int sizeOfMapAt(const Str& place) {
  try {
    PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(place);
    if (!def || !def->get_HasClassicFight()) throw std::runtime_error("the place has no fight map");
    return FightMapFiles(def->FightMap->Name).readSize();
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", place, e.what()); }
  return 0;
}

// Packs the people who wait at the place because of a secret.
void addSecrets(MapChangePack& pack, const Str& place) {
  auto& stories = *MapStoryMgr::Instance;
  for (auto& secret :
       stories.FindSecretByFlag(place, {"NpcOut", "NpcOutHide", "ElderOut", "NpcOutKill", "OutAnimal"})) {
    Str flag = stories.GetSecretDef(secret->ID)->Flag;
    if (flag != "OutAnimal") {
      auto group = make<MapChangePack::NpcStayData>();
      group->seeds = secret->StayNpcs;
      group->elder = flag == "ElderOut";
      group->sindex = stories.GetSecretIndex(secret);
      group->flag = flag;
      pack.SecretNpcs.Add(group);
    } else if (auto animals = secret->animalInfos) {
      // A secret with the flag OutAnimal but without animals adds no group at all.
      auto group = make<MapChangePack::SecretCatchAnimal>();
      group->AnimalToCatch = animals;
      group->FromSecretIdx = stories.GetSecretIndex(secret);
      pack.AnimalToCatch.Add(group);
    }
  }
}

// Reads the sect's world while it is still loaded, so it must run before the scene changes. Mode
// in particular has to be noted before setOut switches it to Fight.
Ref<MainMapData> handOver(const Str& place, const Str& savedGame) {
  auto& world = *World::Instance;
  auto& maps = *FightMapMgr::Instance;
  auto home = make<MainMapData>();
  home->SaveDataFrom = savedGame;
  home->Mode = GameWatch::Instance()->Mode;
  home->Affixes = AffixMgr::Instance->CurSaveAffix;
  home->NextThingID = ThingMgr::Instance->mid;
  home->nextArt = EsotericaMgr::Instance->MID;
  // A copy, so that later changes to the table do not reach the numbers handed over.
  home->spellNumbers = FightMgr::Instance->SkillTemplate->m_mapSkillDefIndex.copy();
  home->FromMap = place;
  home->KnownPlaces = PlacesMgr::Instance->Places;
  home->KnowLike = OutspreadMgr::Instance->get_KnowLike();
  home->knownSecrets = MapStoryMgr::Instance->lisSecrets;
  home->OutsBuild = OutspreadMgr::Instance->GetPlaceBuild(place);
  home->Hour = world.get_DayHour();
  home->Day = world.DayCount;
  home->Year = world.YearCount;
  home->YearDayCount = world.YearDayCount;
  home->GlobleSeed = GameMain::HashText(world.map->Seed);
  home->takeSharedState();
  home->luaSync = LuaMgr::Instance->GetModSyncSaveData();
  home->SLGame = new SL_GAME;
  // The managers write into the SL_GAME created just above, one after another.
  for (auto& manager : FightMapMgr::get_Normal2FightMapLoadDataModules()) manager->Save(home->SLGame);
  home->SyncData = maps.GetFightMapData(place, true);
  home->NoEnemy = maps.NoEnemy;
  home->GameSpeed = MainManager::Instance->gamespeed;
  return home;
}

// Nobody leaves before the sect is safe on disk.
Task<> setOut(Ref<MapChangePack> pack, Str place) {
  // Both are held across the wait for the save. The one held in game also shows afterwards whether
  // another game has taken its place, in which case nobody leaves.
  Ref<GameWatch> watch = GameWatch::Instance();
  Ref<MainManager> game = MainManager::Instance;
  // Set before the save starts, so both ways of giving up below must clear it again.
  watch->ChangePack = pack;
  bool saved = co_await game->Save({.automatic = true, .keepsRecord = true});
  // Takes the text out of the manager whether or not the save succeeded, so it is not left there
  // for a later use.
  Str text = std::exchange(game->LastSaveData, nullptr);
  if (!saved || text.empty() || MainManager::Instance != game) {
    watch->ChangePack = nullptr;
    Stage::Get().ShowMessage(TFMgr::Get("存档失败，弟子们没有出发。"));
    co_return;
  }
  FrameWatch::mustFinish = true;
  try {
    // Assigned only if handOver returns. After an exception MainMap is as it was, and
    // Change2FightMap, which refuses while one is set, can be tried again.
    FightMapMgr::MainMap = handOver(place, text);
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", place, e.what());
    watch->ChangePack = nullptr;
    co_return tellOfBrokenMap();
  }
  watch->LoadVersion = GameWatch::get_AppVersion();  // of all that is read from now on
  watch->Mode = g_emGameMode::Fight;
  watch->Change2FightMap();
}

}  // namespace

List<Str> FightMapMgr::MakePackNpcs(const List<Ref<Npc>>& npcs) {
  auto packs = List<Str>::make();
  for (auto& npc : npcs) {
    // Those at God2 have their job broken off first, so the packed string is made after the
    // interruption.
    if (npc->get_Practice()->get_GongStateLevel() == g_emGongStageLevel::God2)
      npc->JobEngine->InterruptJob("System", true);
    packs.Add(GetNpcPackString(npc, false));
  }
  return packs;
}

void FightMapMgr::Change2FightMap(const List<Ref<Npc>>& npcs, const Str& placename) {
  auto watch = GameWatch::Instance();
  // An empty party, or a visit already under way, ends this without a message.
  if (npcs.empty() || MainMap) return;
  if (watch->Saving) return Stage::Get().ShowMessage(TFMgr::Get("上个存档正在写入，目前还不能再次存档。"));
  leaveTimeToPlayer();
  auto pack = make<MapChangePack>();
  // The size is read before anything of the sect is touched. A broken map then costs nothing: no
  // job has been interrupted and no methods have been created.
  pack->Size = sizeOfMapAt(placename);
  if (pack->Size == 0) return tellOfBrokenMap();

  PracticeMgr::Instance->RGongMgr->CreateSchoolGongs();
  pack->Npcs = MakePackNpcs(npcs);
  noteTravellers(npcs);
  // Without force, so a hidden beast stays at home and cannot be called on the map.
  pack->lcData = GetLcPackData(LingShouMgr::Instance->runningLs, false);
  addSecrets(*pack, placename);
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"EnterFightMap"});
  // Returns at once; the save, the handover and the change of scene follow in the coroutine, by
  // which time the pack must be complete.
  watch->StartMonoCoroutine(setOut(pack, placename));
}

}  // namespace Tolvaran
