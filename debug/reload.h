#pragma once
// Reads definitions anew while a game runs. What exists already keeps the ones it was made from.
#include "core/state/raised.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

// Reads the definitions of one manager again. False while no game runs.
template <class Manager>
bool reloadDefinitions() {
  auto manager = MainManager::GetManager<Manager>();
  if (!manager) return false;
  Raised reloading(GameWatch::Instance()->ReloadSettings);  // what was read before is read again
  manager->InitConfig();
  return true;
}

inline bool reloadSkillTrees() {
  if (!PracticeMgr::Instance) return false;
  Raised reloading(GameWatch::Instance()->ReloadSettings);
  PracticeMgr::Instance->SkillTree->Init();
  return true;
}

inline void reloadBodyPractice() {
  if (!PracticeMgr::Instance) return;
  Raised reloading(GameWatch::Instance()->ReloadSettings);
  PracticeMgr::Instance->loadBodies();
}

}  // namespace Tolvaran
