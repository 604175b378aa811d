// Water, rock, ore and soils of a new map.
#include "core/log/log.h"
#include "game/enums/game_mode.h"
#include "game/runtime_var.h"
#include "map/enums/biome_place_type.h"
#include "map/generation/map_sketch.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/terrain_mgr.h"

namespace Tolvaran {

namespace {

// Shapes the ground of a new map in the sketch, from bare soil to water, rock, ore and special
// soils. markHome has to run first, since it fills the ground and marks the cells in keptFree that
// isFree refuses. landscapeSteps then lists the passes in their order, and most of them test the
// ground laid so far, so moving one changes what the others find. indexMines notes where the mines
// lie, and the last step uses that index for specials and ling sources.
int draw(int a, int b) { return World::RandomRange(a, b); }

// As a base of Landscape this is ready before the members there, which need stone for their mines.
struct Grounds {
  TerrainDef* named(const char* name) { return TerrainMgr::GetTerraniDef(name); }

  TerrainDef* soil = named("Soil");
  TerrainDef* fertile = named("FertileSoil");
  TerrainDef* ling = named("LingSoil");
  TerrainDef* wetland = named("WetLand");
  TerrainDef* mud = named("Mud");
  TerrainDef* stone = named("StoneLand");
  TerrainDef* shallows = named("ShallowWater");
  TerrainDef* deep = named("DepthWater");
  TerrainDef* deepest = named("DepthDepthWater");
};

struct Landscape : Grounds {
  explicit Landscape(MapSketch& s) : s(s) {}

  // Members are initialised in the order of their declaration, so s must stand before the mines
  // that are added through it, and these before rocks and ores.
  MapSketch& s;
  TerrainDef* brownRock = s.addMine("RockBrown", stone);
  TerrainDef* greyRock = s.addMine("RockGray", stone);
  TerrainDef* marble = s.addMine("RockMarble", stone);
  TerrainDef* iron = s.addMine("IronOre", stone);
  TerrainDef* copper = s.addMine("CopperOre", stone);
  TerrainDef* silver = s.addMine("SilverOre", stone);
  TerrainDef* const rocks[3] = {brownRock, greyRock, marble};
  TerrainDef* const ores[3] = {iron, copper, silver};

  // The tests capture this, so a Landscape must stay where it was built; a copy would still ask
  // the old one.
  MapSketch::Test isSoil = [this](int key) {
    TerrainDef* def = s.ground[key];
    return def == soil || def == fertile || def == ling;
  };
  MapSketch::Test isFree = [this](int key) {
    TerrainDef* def = s.ground[key];
    return (def == soil || def == fertile) && !s.keptFree[key];
  };
  MapSketch::Test isNoRock = [this](int key) { return !s.ground[key]->Abstract; };
  MapSketch::Test isNotLing = [this](int key) { return s.ground[key] != ling; };
  MapSketch::Test isPlainSoil = [this](int key) { return s.ground[key] == soil; };

  void water() {
    int S = s.scale;
    // At scale 4 this means 3 dots, 7 passes and a level of 37. The water is laid from the deepest
    // part outwards, and each outline starts from the kind laid before it.
    s.spread(deepest, S - 1, 2 * S - 1, 6 * S + 13, isFree);
    s.outline(deepest, deep, 1, 100, isSoil);
    s.outline(deep, deep, 1, 6 * S + 10, isFree);
    s.outline(deep, shallows, 4, 12 * S + 50, isSoil);
    s.smooth(shallows, 2, 6, isSoil);
    s.spread(shallows, 3, 3, 20, isFree);
    s.outline(shallows, mud, 4, 90, isSoil);
  }

  void veins() {
    int S = s.scale;
    auto vein = [&](int widest, int least, int most, TerrainDef* def) {
      // The draws go into locals because C++ leaves the order in which arguments are evaluated
      // open, and the sequence of random numbers should not depend on it.
      int width = draw(0, widest), length = draw(least, most);
      // The upper bound of a draw is left out, so a vein without a definition is grey rock or
      // marble, at index 1 or 2.
      s.vein(width, length, def ? def : rocks[draw(1, 3)], isFree);
    };
    // The bound is drawn anew in each round. At scale 4 it is 4 or 5, so there are four veins and,
    // half the time, a fifth.
    for (int i = 0; i < draw(S, S + 2); ++i) vein(S, S + 5, S + 10, iron);
    for (int i = 0; i <= S; ++i) vein(1, S + 3, S + 5, copper);
    for (int i = 0; i <= S; ++i) vein(1, S + 3, S + 5, silver);
    for (int i = 0; i < draw(1, 3); ++i) vein(1, 8, 16, nullptr);
    for (int i = 1; i < draw(1, 3); ++i) s.spread(rocks[i], draw(0, 3), 3, 3 * S + 15, isFree);
    moreByRules();
  }

  void moreByRules() {
    RuntimeVar& rules = *RuntimeVar::get_Var();
    const std::pair<int, TerrainDef*> more[] = {
        {rules.BrownStoneRandomCount, brownRock}, {rules.GrayStoneRandomCount, greyRock},
        {rules.MarbleStoneRandomCount, marble},   {rules.IronRandomCount, iron},
        {rules.CoppernRandomCount, copper},       {rules.SilverRandomCount, silver}};
    for (auto [dots, def] : more)
      if (dots > 0) s.spread(def, std::min(dots, 300), 3, 3 * s.scale + 15, isFree);
  }

  void bodies() {
    int S = s.scale;
    for (TerrainDef* ore : ores) {
      // At scale 4 an ore gets 0 to 4 dots, 1 to 4 passes and a level of 17, 21 or 25.
      int dots = draw(0, S + 1), passes = draw(1, S + 1), lv = draw(1, 4) * S + 13;
      s.spread(ore, dots, passes, lv, isFree);
    }
    s.spread(brownRock, draw(2, S + 1), S + 1, 4 * S + 13, isFree);
    // Brown rock wraps the other kinds, so this has to follow the spreading of the ores above.
    for (TerrainDef* wrapped : {greyRock, marble, iron, copper, silver})
      s.outline(wrapped, brownRock, 1, 12 * S + 50, isFree);
    for (TerrainDef* ore : ores) s.outline(ore, brownRock, draw(1, 2), 8 * S + 8, isFree);
    for (TerrainDef* rock : rocks) s.outline(rock, brownRock, draw(1, S), 8 * S + 8, isFree);
    s.smooth(brownRock, 2, 9, isFree);
  }

  void stoneLand() {
    for (TerrainDef* rock : {brownRock, iron, silver, copper, brownRock}) s.outline(rock, stone, 1, 30, isNoRock);
    s.outline(stone, stone, 1, 5, isSoil);
    s.smooth(stone, 2, 9, isSoil);
  }

  void soils() {
    s.spread(ling, s.scale, 6, 33, isSoil);
    // isNotLing refuses nothing but ling soil, so water and rock beside it pass as well.
    s.outline(ling, wetland, 1, 100, isNotLing);
    s.outline(wetland, wetland, 1, 90, isNotLing);
    s.outline(wetland, wetland, 1, 5, isSoil);
    s.smooth(wetland, 2, 9, isSoil);
    s.outline(mud, mud, 1, 10, isSoil);
    s.smooth(mud, 2, 9, isSoil);
    for (TerrainDef* patches : {mud, fertile, wetland}) s.spread(patches, 5, 3, 20, isSoil);
    // isPlainSoil leaves fertile and ling soil alone, which isSoil would accept.
    s.outline(fertile, wetland, 2, 2, isPlainSoil);
    s.smooth(wetland, 2, 9, isPlainSoil);
  }
};

// Some rocks and ores of this country are something else.
void placeSpecials(MapSketch& s) {
  for (auto& special : s.biome->Specials) {
    // A source that the index doesn't know is skipped, so indexMines must have run before.
    auto found = s.minesByName.find(special->Source);
    if (found == s.minesByName.end()) continue;
    // The new mine keeps the natural ground of the cell. The index isn't renewed here, so
    // placeLingSources still finds the cell under its former name.
    auto replace = [&](int key) { s.ground[key] = s.addMine(special->Name, s.naturalGround(key)); };
    if (special->Type == g_emBiomePlaceType::RandomReplace) {
      // Param counts in thousandths: 250 replaces about a quarter of the cells.
      for (int key : found->second)
        if (World::RandomRate(special->Param / 1000.f)) replace(key);
    } else if (special->Type == g_emBiomePlaceType::Replace) {
      // The same cell can be drawn twice, so Param is the most that are replaced.
      for (int i = 0; i < special->Param; ++i) replace(found->second[draw(0, int(found->second.size()))]);
    } else {
      KLog::Err("{0}: specials can only replace", s.biome->Name);
    }
  }
}

void placeLingSources(MapSketch& s) {
  constexpr float Strength = 197;
  constexpr int Apart = 64, Tries = 100;
  static constexpr const char* Names[] = {"IronOre", "CopperOre", "SilverOre", "DepthWater", "DepthDepthWater"};
  // Without one of the three ores there are no sources. This also keeps the search for a name
  // below from running for ever when the index is empty.
  if (std::none_of(Names, Names + 3, [&](auto name) { return s.minesByName.contains(name); })) return;
  const int wanted = s.scale == 4 ? 7 : s.scale;
  std::vector<int> chosen;
  for (int i = 0; i < wanted; ++i) {
    for (int tries = 0;; ++tries) {
      // The name is drawn before the cell, so a rare ore is as likely as a common one.
      auto found = s.minesByName.end();
      while (found == s.minesByName.end()) found = s.minesByName.find(Names[draw(0, 5)]);
      int key = found->second[draw(0, int(found->second.size()))];
      bool tooNear = std::any_of(chosen.begin(), chosen.end(), [&](int other) {
        return other == key || GridMgr::Inst->sqrDistance(other, key) < Apart * Apart;
      });
      // After 100 refusals the next cell is taken even if it is too near; otherwise a small map
      // might never finish.
      if (tooNear && tries < Tries) continue;
      chosen.push_back(key);
      break;
    }
  }
  for (int key : chosen) s.map->Ling->AddLingSource({key}, Strength);
}

void indexMines(MapSketch& s) {
  for (int key = 0; key < s.count; ++key)
    if (auto mine = s.mineAt(key)) s.minesByName[mine->Mine].push_back(key);
}

}  // namespace

// The home of the sect, and where people come in at the edges: no water and no rock there.
void markHome(MapSketch& s) {
  Grounds g;
  bool fight = GameWatch::Instance()->Mode == g_emGameMode::Fight;
  s.fill(fight ? TerrainMgr::GetTerraniDef("Null") : g.soil);
  // With a side of 192 the centre lies at 76 to 132 across and 114 to 132 up.
  int x = draw(4 * (s.side / 10), 7 * (s.side / 10)), y = draw(6 * (s.side / 10), 7 * (s.side / 10));
  s.homeCentre = x + s.side * y;
  s.ground[s.homeCentre] = g.fertile;
  // Fertile soil serves as a marker here. Its first extent becomes the space to be born in, the
  // wider one below becomes home, and then the marked cells turn back into soil.
  s.outline(g.fertile, g.fertile, 2, 100);
  s.outline(g.fertile, g.fertile, 5, 20);
  s.smooth(g.fertile, 2, 4);
  for (int key = 1; key < s.count; ++key) {
    if (s.ground[key] != g.fertile) continue;
    s.map->BornSpace.Add(key);
    s.keptFree[key] = true;
  }
  s.outline(g.fertile, g.fertile, 2, 100);
  for (int key = 1; key < s.count; ++key) {
    if (s.ground[key] != g.fertile) continue;
    s.home[key] = true;
    s.ground[key] = g.soil;
  }
  s.map->BornCenter = s.homeCentre;
  for (int edge = 0; edge < 4; ++edge) {
    int from = draw(int(s.side * 0.3f), int(s.side * 0.6f));
    // The bound is drawn again for each cell, so a way in is 5 to 14 cells long, and long ones are
    // rare.
    for (int i = 0; i < draw(5, 15); ++i) {
      // The keys lie on the left, right, bottom and top edge, in this order.
      const int keys[] = {s.side * (from + i), s.side - 1 + s.side * (from + i), from + i,
                          from + i + s.side * (s.side - 1)};
      if (keys[edge] < s.count) s.keptFree[keys[edge]] = true;  // small maps end before the way in does
    }
  }
}

LandscapeSteps landscapeSteps(MapSketch& sketch) {
  // The steps share this object and keep it alive. Its mines are added to the sketch now, not when
  // a step runs, and the sketch itself must outlast the steps.
  auto land = std::make_shared<Landscape>(sketch);
  auto& s = sketch;
  return {{"生成山川", [land, &s] { s.spread(land->fertile, 20, 4, 30); }},
          {"生成河流", [land] { land->water(); }},
          {"整理山脉", [land] { land->veins(); }},
          {"埋下矿石", [land] { land->bodies(); }},
          {"生成星辰日月", [land] { land->stoneLand(); }},
          {"生成大地土壤", [land] { land->soils(); }},
          {"埋下灵脉", [&s] { indexMines(s); }},
          {"喝杯水", [&s] {
             placeSpecials(s);
             placeLingSources(s);
           }}};
}

}  // namespace Tolvaran
