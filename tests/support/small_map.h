/*
 * Sets up the managers that a map relies on, generates the map and covers it with soil; the
 * destructor takes this down again. Code under test reaches the managers through their static
 * instances, so there can be only one SmallMap at a time: a second would replace the instances of
 * the first, and whichever ends first would clear them for both.
 */
#pragma once
// A small world with a bare map, for tests: SmallMap world(20);
#include "fight/fight_mgr.h"
#include "game/difficulty_mgr.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/generation/biomen_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/terrain_mgr.h"
#include "map/weather_map_data.h"
#include "mods/mods_mgr.h"
#include "npc/population/npc_mgr.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/orders/command_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

struct SmallMap {
  explicit SmallMap(int side) {
    // This one and NpcMgr are kept if they exist, and the destructor leaves them, so what a test
    // changes in them reaches the next SmallMap. A test can also put its own ModsMgr in place
    // beforehand.
    if (!ModsMgr::Instance) ModsMgr::Instance = new ModsMgr;
    EventMgr::Instance = new EventMgr;
    WorldMgr::Instance = new WorldMgr;
    GameMain::Instance = new GameMain;
    GameMain::Instance->_NoFog = true;
    GameEventMgr::Instance = new GameEventMgr;
    GameEventMgr::Instance->InitWeather();
    SchoolMgr::Instance = new SchoolMgr;
    DifficultyMgr::Instance = new DifficultyMgr;
    if (!NpcMgr::Instance) NpcMgr::Instance = new NpcMgr;
    FightMgr::Instance = new FightMgr;
    GameEventMgr::Instance->CurDriver = new EventDriverDef;
    EventDriverDef::classInfo()->applyDefaults(GameEventMgr::Instance->CurDriver);
    TerrainMgr().InitConfig();
    BiomenMgr().InitConfig();
    // Fixes the side by which cells are turned into keys, so it comes before the map and before
    // any call of at().
    GridMgr::Inst->Init(side);
    things->InitConfig();
    things->Init();
    areas->InitConfig();
    areas->Init();
    areas->PreRun();
    commands->InitConfig();
    commands->Init();
    spirits->Init();
    // Before the map is generated, so that each run gets the same one.
    World::SetRandomSeed(1);
    World::Instance = world;
    map = new Map(side);
    world->map = map;
    map->World = world;
    map->Init(BiomenMgr::GetBiomenDef("128Biome"));
    if (!world->Weather) world->Weather = new WeatherMapData;
    world->Weather->Init(map);
    world->Weather->ChangeDay();
    // Covers whatever the generation has laid, so tests needn't care about it. With a side of 20
    // the keys go from 0 to 399.
    for (int key = 0; key < side * side; ++key) map->Terrain->SetTerrain(key, "Soil", false);
  }
  ~SmallMap() {
    // The map and the managers are destroyed while the static instances still stand; those are
    // cleared only afterwards.
    map->Destroy();
    // World and map point to each other; this cuts the ring.
    world->map = nullptr;
    world->Weather = nullptr;
    areas->Destroy();
    commands->Destroy();
    spirits->Destroy();
    World::Instance = nullptr;
    ThingMgr::Instance = nullptr;
    GameMain::Instance = nullptr;
    WorldMgr::Instance = nullptr;
    EventMgr::Instance = nullptr;
    GameEventMgr::Instance = nullptr;
    SchoolMgr::Instance = nullptr;
    FightMgr::Instance = nullptr;
  }
  int at(int x, int y) const { return GridMgr::Inst->P2Key(x, y); }

  // These are made before the constructor's body runs, thus before the instances that it sets.
  // What needs those has to wait for InitConfig and Init. The map is made only in the body.
  Ref<ThingMgr> things = new ThingMgr;
  Ref<AreaMgr> areas = new AreaMgr;
  Ref<CommandMgr> commands = new CommandMgr;
  Ref<TongLingMgr> spirits = new TongLingMgr;
  Ref<World> world = new World;
  Ref<Map> map;
};

}  // namespace Tolvaran
