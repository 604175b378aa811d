/*
 * Pauses the game and resumes it at the end; light is added and subtracted, not set, so
 * overlapping plannings take back only their own share.
 */
#include "ui/logic/planning.h"

#include "game/main_manager.h"
#include "view/map/map_render.h"

namespace Tolvaran {

static void light(int more) {
  if (auto render = MapRender::Instance.get()) render->set_SetWhiteSky(render->get_SetWhiteSky() + more);
}

Planning::Planning(bool lit)
    : end_([lit] {
        if (MainManager::Instance) MainManager::Instance->Play(0, true);
        if (lit) light(-1);
      }) {
  if (MainManager::Instance) MainManager::Instance->Pause(true);
  if (lit) light(1);
}

}  // namespace Tolvaran
