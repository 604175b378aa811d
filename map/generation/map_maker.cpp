/*
 * Makes a map as a coroutine that first collects named steps and then runs one a frame, so that
 * the player can follow the progress. The ground takes shape in a sketch, which the steps share;
 * layGround carries it over to the real map. Ling, plants and animals come after that because they
 * build on the ground and the mines laid there.
 */
#include "map/generation/map_maker.h"

#include "assets/tf_mgr.h"
#include "core/script/allowance.h"
#include "defs/biome_def.h"
#include "defs/described_name.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "game/enums/game_mode.h"
#include "game/world_debug_value.h"
#include "map/enums/biome_place_type.h"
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
    // The sketch keeps rock and ore as kinds of ground. The map gets the natural ground instead,
    // and the mine as a thing on top.
    s.map->Terrain->SetTerrain(key, s.naturalGround(key), false);
    if (auto mine = s.mineAt(key); mine && key > 0 && !WorldDebugValue::NoMine)
      ThingMgr::Instance->AddPlantThing(key, mine->Mine, s.map);
  }
}

static void spreadLing(MapSketch& s, int rounds, float scale) {
  for (int i = 0; i < rounds; ++i) s.map->Ling->UpdateAll(true, scale);
}

Task<> MapMaker::Make(Str biomename, int, int, Ref<World> world, Ref<Map> map) {
  // A coroutine can outlive its caller, so it holds on to its own object over the waits.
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

  // A fight or a test map still gets its home and its ground, but no landscape, plants or beasts.
  bool bare = watch->Mode == g_emGameMode::Fight || GameMain::Instance->TestMap;
  std::vector<std::pair<Str, std::function<void()>>> steps;  // each with what the player reads meanwhile
  auto add = [&](const char* tip, std::function<void()> work) { steps.emplace_back(TFMgr::Get(tip), std::move(work)); };
  add("生成云雾", [sketch] { markHome(*sketch); });
  if (!bare)
    for (auto& [tip, work] : landscapeSteps(s)) add(tip, work);
  add("偷埋宝藏", [sketch] { layGround(*sketch); });
  if (!bare) {
    // A side of 192 gives 96 rounds here, and 48 stronger ones once the plants are sown.
    add("推演灵气流动", [sketch] { spreadLing(*sketch, sketch->side / 2, 2); });
    auto plants = std::make_shared<WildPlants>(s);
    for (auto& data : s.biome->Plants) {
      ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Plant, data->PlantName);
      Str name = def ? def->get_ThingName() : Str(), space = TFMgr::Instance->get_SpaceConnectStr();
      bool clusters = data->Type == g_emBiomePlaceType::Cluster;
      // The step runs frames later, so it holds its own references to the plans and the plant
      // data.
      auto sowing = [plants, kept = Ref<BiomePlantData>(data)](bool nearLing) {
        return [=] { plants->plan(kept, nearLing); };
      };
      steps.emplace_back(describedName(TFMgr::Get(clusters ? "播种" : "放点"), name), sowing(false));
      // Clusters are planned a second time with nearLing set. sow comes after the plans of all
      // plants.
      if (clusters) steps.emplace_back(name + space + TFMgr::Get("成长"), sowing(true));
    }
    add("推演万物生长", [plants] { plants->sow(); });
    add("推演星辰变化", [sketch] { spreadLing(*sketch, sketch->side / 4, 5); });
    if (!GameMain::Instance->NoMonster) {
      add("可爱的动物", [sketch] { placeAnimals(*sketch); });
      add("可爱的动物", [sketch] { placeLair(*sketch); });
    }
  }
  if (watch->Mode != g_emGameMode::Fight)
    add("可爱的动物", [sketch] {
      replaceByRules(*sketch);
      addByRules(*sketch);
    });
  const std::string country = formatText("the country {0} {1}", biome->Name, biome->FromMod);
  // The allowance is renewed once, so the steps of this country draw on it together.
  Allowance::renew(country);
  for (auto& [tip, work] : steps) {
    watch->set_CoroutineTip(tip);
    // The wait lets the tip appear before the work holds up the frame.
    co_await NextFrame();
    // A faulty definition costs the map what it describes, not the game. One that asks for a million forests, as those
    // of mods can, leaves no map that anybody could play.
    const auto step = [&] { Engine::guarded("Map", work); };
    // Without the afterMods flag a step runs outside the allowance, though still guarded.
    Faults::afterMods ? Allowance::use(country, step) : step();
  }
}

}  // namespace Tolvaran

#include "map/generation/map_maker.inc"
