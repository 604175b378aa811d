#include "game/enter_game.h"

#include "game/world.h"

namespace Tolvaran {

void EnterGame() {
  LATER("placing the first disciples");
  World::Instance->PlayerReady();
}

}  // namespace Tolvaran
