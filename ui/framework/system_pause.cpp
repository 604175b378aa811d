/*
 * Stops and resumes the game through MainManager; without a manager both calls do nothing.
 */
#include "ui/framework/system_pause.h"

#include "game/main_manager.h"

namespace Tolvaran {

void SystemPause::hold() {
  if (MainManager::Instance) MainManager::Instance->Pause(true);
}

void SystemPause::release() {
  if (MainManager::Instance) MainManager::Instance->Play(0, true);
}

}  // namespace Tolvaran
