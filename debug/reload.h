#pragma once
// Reads definitions anew while a game runs. What exists already keeps the ones it was made from.
#include "game/game_watch.h"
#include "game/main_manager.h"

namespace Tolvaran {

// While one lives, what was read before is read again.
class Reloading {
 public:
  Reloading() { GameWatch::Instance()->ReloadSettings = true; }
  ~Reloading() { GameWatch::Instance()->ReloadSettings = false; }
  Reloading(const Reloading&) = delete;
};

// Those of one manager. False while no game runs.
template <class Manager>
bool reloadDefinitions() {
  auto manager = MainManager::GetManager<Manager>();
  if (!manager) return false;
  Reloading reloading;
  manager->InitConfig();
  return true;
}

}  // namespace Tolvaran
