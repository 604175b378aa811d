#pragma once
// A new map before it becomes real: the ground of each cell, and the brushes that paint it. All draws come from the
// world's random stream, in a fixed order.
#include "defs/biome_def.h"
#include "defs/terrain_def.h"
#include "map/running.h"

namespace Tolvaran {

class MapSketch {
 public:
  using Test = std::function<bool(int key)>;  // null: any cell

  MapSketch(Map* map, BiomeDef* biome);

  // A percentage that passes; a hundredth does even at 0.
  static bool percent(int lv) { return World::RandomRange(0, 100) <= lv; }
  TerrainDef* naturalGround(int key) const;                                                // under rocks and ores
  TerrainMineHelper* mineAt(int key) const { return as<TerrainMineHelper>(ground[key]); }  // or null
  TerrainMineHelper* addMine(const Str& name, TerrainDef* under);

  // --- Brushes ---
  void fill(TerrainDef* def) { ground.assign(count, def); }
  void dot(TerrainDef* def, int times, const Test& may = {});
  int countAround(int key, TerrainDef* def) const;
  // Paints cells that have so many neighbours of this ground.
  void smooth(TerrainDef* def, int least, int most, const Test& may = {});
  // Dots that spread.
  void spread(TerrainDef* def, int dots, int passes, int lv, const Test& may = {});
  // Paints around every cell of a ground.
  void outline(TerrainDef* around, TerrainDef* def, int width, int lv, const Test& may = {});
  // A wandering walk from west to east, along which veins run.
  void walk(int down, int up);
  void vein(int width, int length, TerrainDef* def, const Test& may = {});
  // Repaints `from`, on the map as well, where one of `near` lies within r cells, or anything but `only`.
  using Grounds = std::vector<TerrainDef*>;
  void repaint(const std::vector<int>* keys, TerrainDef* to, TerrainDef* from, int r, const Grounds& near,
               const Grounds& only);

  Ref<Map> map;
  Ref<BiomeDef> biome;
  int side, count;
  int scale;  // 1 for small maps, 3 for the largest
  std::vector<TerrainDef*> ground;
  std::vector<bool> home;      // where the game begins, with a margin
  std::vector<bool> keptFree;  // of water and rock: where it begins, and where people come in
  int homeCentre = 0;
  std::unordered_map<std::string_view, std::vector<int>> minesByName;

 private:
  std::vector<int> walks_;
  std::vector<Ref<TerrainMineHelper>> mines_;
};

// What map_maker.cpp does one after the other, with what the loading screen says to it.
void markHome(MapSketch&);
using LandscapeSteps = std::vector<std::pair<const char*, std::function<void()>>>;
LandscapeSteps landscapeSteps(MapSketch&);

class WildPlants {
 public:
  explicit WildPlants(MapSketch& sketch) : sketch_(sketch), plans_(sketch.count) {}
  void plan(BiomePlantData* data, bool nearLing);  // only clusters grow near ling, too
  void sow();
  static bool suits(TerrainDef* ground, ThingDef* plant);
  static void grow(MapSketch& sketch, const Str& name, float progress, int key);

 private:
  struct Plan {
    Str name;
    float progress = 0;
  };
  void cluster(ThingDef* def, int count, bool nearLing);
  void scatter(ThingDef* def, BiomePlantData* data);

  MapSketch& sketch_;
  std::vector<Plan> plans_;
};

void placeAnimals(MapSketch&);
void placeLair(MapSketch&);
void replaceByRules(MapSketch&);
void addByRules(MapSketch&);

}  // namespace Tolvaran
