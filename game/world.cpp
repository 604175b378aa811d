/*
 * Creates the world, fresh or from a loaded copy, and passes its random draws on to GMathUtl. Both
 * constructors run setDefaults first, so Instance already points here when the warehouse and
 * weather are made. The seed has to be set before the first draw: the range and normal draws
 * assert it, except while GameWatch reports an old load.
 */
#include "game/world.h"

#include "core/log/assert.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "map/weather_map_data.h"
#include "online/arena/npc_fight_online.h"
#include "things/world_warehouse.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran {

Ref<World> World::Instance;
int World::Seed = 0;
bool World::m_bRandomInited = false;

World::World() {
  setDefaults();
  Warehouse = new WorldWarehouse(this);
  Weather = new WeatherMapData;
}

World::World(World* loaded) {
  setDefaults();
  SetRandomSeed(Seed);
  GameUlt::CopyJsonProperty(loaded, this);
  // What the copy left null is created here; the warehouse's link is then set to this world in
  // either case.
  if (!Warehouse) Warehouse = new WorldWarehouse(this);
  if (!Weather) Weather = new WeatherMapData;
  Warehouse->World = this;
}

void World::setDefaults() {
  Instance = this;
  ReincarnateSee = List<int>::make();
  FuSaves = Dict<Str, float>::make();
  FightOnline = new NpcFightOnline;
  DisbaleFix = {g_emBehaviourWorkKind::Build, g_emBehaviourWorkKind::Cutoff};
  Biomes = {"128Biome", "128Biome", "192Biome"};
}

void World::LoadInit() {
  Instance = this;
  SetRandomSeed(Seed);
}

void World::SetRandomSeed(int seed) {
  // The seed in use is stored even if it was drawn, so a save can start the same stream again.
  Seed = seed ? seed : GMathUtl::RandomGeneral(-999999999, 999999999);
  GMathUtl::SetRandomSeed(Seed);
  m_bRandomInited = true;
}

static void checkSeeded() {
  GException::G_Assert(World::m_bRandomInited || GameWatch::Instance()->OldLoad, "a random number before the seed");
}

int World::RandomRange(int a, int b, RandomType t) {
  checkSeeded();
  return GMathUtl::RandomRange(a, b, t);
}

float World::RandomRange(float a, float b, RandomType t) {
  checkSeeded();
  return GMathUtl::RandomRange(a, b, t);
}

float World::RandomNumberInNormalDistribution(float a, float b, RandomType t) {
  checkSeeded();
  return GMathUtl::GetNumberInNormalDistribution(a, b, t);
}

int World::RandomNumberInNormalDistributionInt(float a, float b, int min, int max, RandomType t) {
  // Misses are drawn again, at most 10000 times. After that a itself is rounded up and clamped:
  // 7.2 with a max of 6 gives 8, then 6.
  for (int tries = 0; tries < 10000; ++tries) {
    int n = int(std::ceil(RandomNumberInNormalDistribution(a, b, t)));
    if (n >= min && n <= max) return n;
  }
  return std::clamp(int(std::ceil(a)), min, max);
}

int World::GetFlag(int key) { return WorldFlags.get(key); }
void World::SetFlag(int key, int v) { WorldFlags[key] = v; }

}  // namespace Tolvaran

#include "game/world.inc"
