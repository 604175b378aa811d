// What the rules of the chosen world make of a finished map.
#include "core/random/weight_random.h"
#include "core/state/raised.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/runtime_var.h"
#include "game/world_debug_value.h"
#include "map/generation/biomen_mgr.h"
#include "map/generation/map_sketch.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

static TerrainDef* terrain(const Str& name) { return TerrainMgr::GetTerraniDef(name); }

// In any other mode both replaceByRules and addByRules leave the map as it is.
static bool appliesHere() {
  using enum g_emGameMode;
  g_emGameMode mode = GameWatch::Instance()->Mode;
  return mode == Normal || mode == HardCore || mode == Build || mode == RPG || mode == EditorRPG;
}

// The plant that takes the place of another; null if none does.
static Str successor(MapSketch& s, BiomePlantR* rule, Thing* plant) {
  using enum g_emThingType;
  if (!World::RandomRate(rule->Rate)) return nullptr;
  Str next = rule->To;
  // A rule without a fixed successor picks one from its weighted list.
  if (next.empty()) {
    Ref<BiomePlantRToItem> choice = WeightRander::Random(rule->ToList);
    if (!choice) return nullptr;
    next = choice->V;
  }
  auto kind = ThingMgr::Instance->GetDef(Plant, next)->Plant->Kind;
  // A solid plant may follow one of its own kind anywhere. One of another kind would newly block
  // the cell, so it is refused at home and where an item or an npc is.
  const bool blocks = isSolid(kind);
  if (blocks && kind != plant->def->Plant->Kind) {
    ThingsData& things = *s.map->Things;
    if (s.home[plant->Key] || things.GetThingAtGrid(plant->Key, Item) || things.GetThingAtGrid(plant->Key, Npc))
      return nullptr;
  }
  return next;
}

// A successor takes the cell fully grown. Without one, the old plant stays only if the rule does
// not ask for removal and the ground, perhaps just changed, still suits it.
static void replacePlant(MapSketch& s, BiomeReplaceDef* rules, Thing* plant, TerrainDef* ground) {
  int key = plant->Key;
  BiomePlantR* rule = rules->t2Plant.get(plant->def->Name);
  Str next = rule ? successor(s, rule, plant) : Str();
  bool remove = rule && rule->RemoveIfNoNew > 0;
  if (next.isNull() && !remove && WildPlants::suits(ground, plant->def)) return;
  ThingMgr::Instance->RemoveThing(plant);
  if (!next.isNull() && !WorldDebugValue::NoMine) WildPlants::grow(s, next, 100, key);
}

// The order matters: the first two steps make mud, and the next two react to it. Water is checked
// only in the changed cells, ling soil and fertile soil on the whole map.
static void cleanShores(MapSketch& s, const std::vector<int>& keys) {
  TerrainDef *blood = terrain("BloodWater"), *shallows = terrain("ShallowWater"), *deep = terrain("DepthWater"),
             *mud = terrain("Mud"), *ling = terrain("LingSoil");
  const MapSketch::Grounds wet{shallows, mud, blood};
  // Mud counts as wet, so the shore does not eat its way on. In a row of water beside dry land the
  // first two cells turn to mud; the third has only mud and water within 2 cells and stays.
  for (TerrainDef* water : {blood, shallows})
    for (int i = 0; i < 2; ++i) s.repaint(&keys, mud, water, 2, {}, wet);
  s.repaint(nullptr, mud, ling, 1, {}, {ling, mud});
  s.repaint(nullptr, terrain("Soil"), terrain("FertileSoil"), 1, {mud}, {});
  // Mud is not among the allowed neighbours, so deep water beside a muddy shore gets a shallower
  // cell between them.
  s.repaint(&keys, RuntimeVar::get_Var()->BloodWater >= 1 ? blood : shallows, deep, 1, {}, {shallows, deep, blood});
}

void replaceByRules(MapSketch& s) {
  const Str& name = RuntimeVar::get_Var()->MapMakerReplace;
  BiomeReplaceDef* rules = appliesHere() && !name.empty() ? BiomenMgr::BiomeRInfo->GetDef(name) : nullptr;
  if (!rules) return;
  // The index by plant name is built on first use and kept in the def. Where two rules share a
  // From, the later one wins.
  if (!rules->t2Plant)
    for (auto& rule : rules->Plant) rules->t2Plant[rule->From] = rule;
  std::vector<int> changed;
  for (int key = 0; key < s.count; ++key) {
    TerrainDef* ground = s.naturalGround(key);
    for (auto& rule : rules->Terrain) {
      // With Neq above 0 the rule is turned round and matches each ground except From: for From
      // Soil, a cell of Mud gives false != true and matches.
      bool matches = (ground == terrain(rule->From)) != (rule->Neq > 0);
      // A rule that matches but loses its roll lets the next one try; the first to win ends the
      // search, so a cell changes at most once here.
      if (!matches || !World::RandomRate(rule->Rate)) continue;
      s.ground[key] = ground = terrain(rule->To);
      s.map->Terrain->SetTerrain(key, ground, false, {}, g_emThingDir::Down, -1, true);
      changed.push_back(key);
      break;
    }
    // The plant is judged against the new ground, so this has to follow the terrain rules of the
    // same cell.
    if (Ref<Thing> plant = s.map->Things->GetThingAtGrid(key, g_emThingType::Plant))
      replacePlant(s, rules, plant, ground);
  }
  cleanShores(s, changed);
}

// --- More of everything ---

static void addBuildings(Map* map, const Set<Str>& names) {
  if (names.empty()) return;
  // This object lives until the function returns, so both adding a building and BuildFinish happen
  // during its lifetime.
  Raised making(WorldMgr::Instance->MapMakeBuild);
  for (const Str& name : names) {
    int key = map->GetRandomWalkableInMap();
    BuildingThing* building = ThingMgr::Instance->AddBuildingThing(key, name, map, {}, g_emThingDir::Down, {});
    if (!building) continue;
    building->BuildFinish();
    PlayerNews::light(IllHandType::Environmental, IllHandLabel::NaturalWonders, name);
  }
}

// One plant for each name. If 1000 tries find no walkable cell without a plant, that name is
// passed over.
static void addPlants(MapSketch& s, const Set<Str>& names) {
  constexpr int Tries = 1000;
  for (const Str& name : names) {
    for (int i = 0; i < Tries; ++i) {
      int key = s.map->GetRandomWalkableInMap();
      if (key <= 0 || s.map->Things->GetThingAtGrid(key, g_emThingType::Plant)) continue;
      WildPlants::grow(s, name, 100, key);
      break;
    }
  }
}

static void addAnimals(MapSketch& s, const List<Ref<BiomeAnimalData>>& animals) {
  // One budget for all kinds together: centres and members both draw on it, even when their cell
  // is then refused, so kinds late in the list may get none.
  int left = MostMade;
  for (auto& data : animals) {
    for (int i = 0; i < data->Count && left-- > 0; ++i) {
      int key = 0;
      for (int tries = 0; tries < 50 && (key < 1 || s.home[key]); ++tries) key = s.map->GetRandomWalkableInMap();
      // After 50 tries without a walkable cell outside home, this centre is given up along with
      // its herd.
      if (key < 1 || s.home[key]) continue;
      ThingMgr::Instance->AddNpc(data->AnimalName, key, s.map);
      if (data->ClusterRadius < 1) continue;
      List<int> around = GridMgr::Inst->GetAroundGrid(key, data->ClusterRadius);
      // The limit is drawn anew at each step. For a ClusterCount of 10 it lies between 5 and 11,
      // so at least 5 members are tried while the budget lasts.
      for (int k = 0; k < World::RandomRange(0.5f, 1.1f) * data->ClusterCount && left-- > 0; ++k) {
        int member = around[World::RandomRange(0, around.Count())];
        if (s.map->CheckGridWalkAble(member) && !s.home[member])
          ThingMgr::Instance->AddNpc(data->AnimalName, member, s.map);
      }
    }
  }
}

void addByRules(MapSketch& s) {
  if (!appliesHere()) return;
  RuntimeVar& rules = *RuntimeVar::get_Var();
  addBuildings(s.map, rules.AddBuildings);
  addPlants(s, rules.AddPlants);
  addAnimals(s, rules.Animals);
  if (rules.Snow > 0) s.map->SetSnow(rules.Snow);
  // Comes last: fertile soil within 2 cells of ling soil turns to mud.
  s.repaint(nullptr, terrain("Mud"), terrain("FertileSoil"), 2, {terrain("LingSoil")}, {});
}

}  // namespace Tolvaran
