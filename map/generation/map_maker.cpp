#include "map/generation/map_maker.h"

#include "assets/tf_mgr.h"
#include "debug/world_debug_value.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "map/generation/biomen_mgr.h"
#include "map/generation/map_sketch.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

static void layGround(MapSketch& s) {
  for (int key = 0; key < s.count; ++key) {
    s.map->Terrain->SetTerrain(key, s.naturalGround(key), false);
    if (s.isMine(key) && key > 0 && !WorldDebugValue::NoMine)
      ThingMgr::Instance->AddPlantThing(key, static_cast<TerrainMineHelper*>(s.ground[key])->Mine, s.map);
  }
}

static void spreadLing(MapSketch& s, int rounds, float scale) {
  for (int i = 0; i < rounds; ++i) s.map->Ling->UpdateAll(true, scale);
}

Task<> MapMaker::Make(Str biomename, int, int, Ref<World> world, Ref<Map> map) {
  Ref<MapMaker> self = this;
  Ref<GameWatch> watch = GameWatch::Instance();
  watch->set_CoroutineTip(TFMgr::Get("混沌初开，乾坤始奠"));
  co_await NextFrame();
  BiomeDef* biome = BiomenMgr::GetBiomenDef(biomename);
  map->World = world;
  world->map = map;
  map->Init(biome);
  if (world->Weather) world->Weather->Init(map);
  auto sketch = std::make_shared<MapSketch>(map, biome);
  MapSketch& s = *sketch;
  for (int i = 0; i < 3; ++i) s.walk(2, 3);

  bool bare = watch->Mode == g_emGameMode::Fight || GameMain::Instance->TestMap;
  LandscapeSteps steps{{"生成云雾", [sketch] { markHome(*sketch); }}};
  if (!bare)
    for (auto& step : landscapeSteps(s)) steps.push_back(step);
  steps.emplace_back("偷埋宝藏", [sketch] { layGround(*sketch); });
  if (!bare) {
    steps.emplace_back("推演灵气流动", [sketch] { spreadLing(*sketch, sketch->side / 2, 2); });
    auto plants = std::make_shared<WildPlants>(s);
    for (auto& data : s.biome->Plants) {
      Ref<BiomePlantData> kept = data;
      steps.emplace_back("播种", [plants, kept] { plants->plan(kept); });
    }
    steps.emplace_back("推演万物生长", [plants] { plants->sow(); });
    steps.emplace_back("推演星辰变化", [sketch] { spreadLing(*sketch, sketch->side / 4, 5); });
    if (!GameMain::Instance->NoMonster) {
      steps.emplace_back("可爱的动物", [sketch] { placeAnimals(*sketch); });
      steps.emplace_back("可爱的动物", [sketch] { placeLair(*sketch); });
    }
  }
  if (watch->Mode != g_emGameMode::Fight)
    steps.emplace_back("可爱的动物", [sketch] {
      replaceByRules(*sketch);
      addByRules(*sketch);
    });
  for (auto& [tip, work] : steps) {
    watch->set_CoroutineTip(TFMgr::Get(tip));
    co_await NextFrame();
    work();
  }
}

}  // namespace Tolvaran

#include "map/generation/map_maker.inc"
