// The end of a game: what leads to it, and its last save.
#include <filesystem>

#include "assets/own_text.h"
#include "game/enums/event.h"
#include "game/enums/world_flag.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/ascension/ascension_ids.h"
#include "practice/npc_practice.h"
#include "save/save_mgr.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

static bool allSectsSubmit() {
  constexpr int Sects = 12;
  for (int sect = 1; sect <= Sects; ++sect)
    if (!SchoolGlobleMgr::Instance->IsSubmissionToPlayer(sect)) return false;
  return true;
}

int World::GetFinaleSucOK() {
  constexpr int SecretOfTheWorld = 7, ImmortalsNeeded = 50, ThundersNeeded = 9, DaysNeeded = 2000;
  if (JianghuMgr::Instance->IsSecretUnLocked(SecretOfTheWorld)) return EventId::EndBySecret;
  if (allSectsSubmit()) return EventId::EndBySubmission;
  int immortals = 0;
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (!npc->get_IsRealPlayerThing() || npc->get_IsPuppet() || npc->get_IsZombie()) continue;
    if (npc->IsGod && ++immortals == ImmortalsNeeded) return EventId::EndByImmortals;
    if (npc->get_Practice() && npc->get_Practice()->GodCount >= ThundersNeeded) return EventId::EndByNinthThunder;
  }
  return DayCount >= DaysNeeded ? EventId::EndByTime : 0;
}

void World::CheckFinaleAll(int test) {
  if (test == 0) {
    if (GetFlag(g_emWorldFlag::FinaleActive) > 0 || Warehouse->GetBuildingCount("Building_SleeveSpace") == 0) return;
    test = GetFinaleSucOK();
    if (test == 0) return;
  }
  GameEventMgr::Instance->TriggerEvent(test);
  SetFlag(g_emWorldFlag::FinaleActive, 1);
  EventMgr::Instance->EventTrigger(g_emEvent::FinaleActive);
}

// The last save gets a slot of its own and can't be loaded; the earlier ones stay as they are.
void GameMain::DoGameEnd() {
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs().copy())
    if (npc->get_IsRealPlayerThing() && !npc->IsGod) NpcBiographyMgr::record(*npc, BiographyType::Survived);
  NpcBiographyMgr::Instance->AddTeachNpc();
  auto watch = GameWatch::Instance();
  const Str name =
      std::filesystem::path(SaveMgr::mainSave(watch->LoadFileID).str()).filename().string() + ownText("_结局").str();
  Action<bool> leave = [](bool saved) {
    if (saved) return GameWatch::Instance()->Back2Menu({.savesChecked = true});
    if (World::Instance)
      World::Instance->SetFlag(g_emWorldFlag::FinaleFinish, 0);  // the game goes on, and its saves must load
  };
  watch->StartMonoCoroutine(MainManager->SaveWithWindow({.isNew = true, .name = name, .done = leave}));
}

// Where no last text was read, a script has set the flag, and only the player knows whether his game may end.
void GameMain::offerEnd() {
  Stage::Get().Ask(ownText(LosesUnsaved), {},
                   [this](bool yes) { yes ? DoGameEnd() : World::Instance->SetFlag(g_emWorldFlag::FinaleFinish, 0); });
}

}  // namespace Tolvaran
