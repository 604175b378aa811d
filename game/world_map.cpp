// The world's map: how it is made, and where things lie on it.
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/generation/map_maker.h"
#include "map/grid_mgr.h"
#include "map/map.h"

namespace Tolvaran {

// This map is ready already: it only gets its link back to this world and its AfterInit, with no
// seed, biome or maker.
void World::MakeMap(Map* m) {
  map = m;
  m->World = this;
  m->AfterInit();
}

Task<> World::MakeMap(int size) {
  // Holds the world while the coroutine waits for the maker, even if all others let go of it.
  Ref<World> keep = this;
  auto watch = GameWatch::Instance();
  map = new Map(size);
  map->World = this;
  map->Seed = watch->Seed;
  GlobleSeed = GameMain::HashText(watch->Seed);
  Ref maker = new MapMaker;
  co_await maker->Make(chooseBiome(), size, size, this, map);
  maker->Destroy();
  map->AfterInit();
}

// Rules of a game can name the country for each size.
Str World::chooseBiome() const {
  auto watch = GameWatch::Instance();
  // Any size level becomes an index into the three names: 5 counts as 2, and -1 as 0.
  int level = std::clamp(watch->SizeLevel, 0, 2);
  auto& var = *RuntimeVar::get_Var();
  Str wished[] = {var.BiomeLevel0, var.BiomeLevel1, var.BiomeLevel2};
  bool free = watch->Mode == g_emGameMode::Normal || watch->Mode == g_emGameMode::HardCore ||
              watch->Mode == g_emGameMode::Build;
  // In other modes, or where no country is named for the level, the world's own Biomes decides.
  return free && !wished[level].empty() ? wished[level] : Biomes[level];
}

void World::Destroy() {
  if (map) map->Destroy();
  map = nullptr;
  // Another world may have taken this place by now, and then it stays.
  if (Instance == this) Instance = nullptr;
}

float World::SafeGetWeatherProperty(g_emMapProperty p) {
  return Instance && Instance->map ? Instance->map->GetMapProperty(p) : 0;
}

int World::Position2GridKey(Vec3 pos, bool fix) { return GridMgr::Inst->Pos2Grid(pos + P05, fix); }
Vec3 World::Key2Position(int key) { return GridMgr::Inst->Grid2Pos(key); }

}  // namespace Tolvaran
