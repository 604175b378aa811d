#include "save/save_check.h"

#include "game/world.h"
#include "map/map.h"
#include "save/records/sl_game.h"
#include "save/records/sl_world.h"

namespace Tolvaran {

namespace {

void need(bool given, const char* what) {
  if (!given) throw std::runtime_error(std::string("the save lacks ") + what);
}

}  // namespace

void checkSave(SL_GAME* game) {
  need(game && game->World && game->World->world, "its world");
  SL_World& saved = *game->World;
  need(saved.world->map, "its map");
  need(saved.thing, "its things");
  need(saved.areas, "its areas");
  need(saved.cmds, "its orders");
}

}  // namespace Tolvaran
