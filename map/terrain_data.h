#pragma once
// The ground of each cell: what lies on top, and what lies under a floor or a filled surface.
#include "core/json/live_object.h"
#include "defs/enums/thing_dir.h"
#include "defs/terrain_def.h"
#include "map/grid_manager.h"
#include "save/records/sl_terrain_data.h"

namespace Tolvaran {

class Map;
enum class g_emPathEndMode;

class TerrainData : public SLClassDataAddion<SL_TerrainData> {
  GAME_CLASS(TerrainData)
 public:
  using Elements = List<Ref<TerrainDef::TerrainElement>>;
  class TerrainDataUnit : public Object {
    GAME_CLASS(TerrainDataUnit)
   public:
    g_emThingDir dir = g_emThingDir::Down;
    Str Stuff;  // what a floor is made of
    Ref<TerrainDef> Top;
    Ref<TerrainDef> Under;  // null without a cover
  };

  int WaterCount = 0;

  void Init(int x, int y);
  Map* get_map() const;
  TerrainDataUnit* GetTerrainDataUnit(int key) const { return m_Data.GetGridData(key); }
  TerrainDef* GetTerrain(int key) const { return size_t(key) < tops_.size() ? tops_[key].get() : nullptr; }
  TerrainDef* GetTerrainUnder(int key) const;
  TerrainDef* GetTerrainUnder2Top(int key) const;  // the natural ground
  TerrainDef* GetTerrain(int x, int y, InOut<Str> stuff, InOut<g_emThingDir> dir) const;
  TerrainDef* GetTerrainUnder(int x, int y) const;
  TerrainDef* GetTerrainUnder2Top(int x, int y) const;
  Str GetTerrainName(int key, bool down = false) const;
  // False only when the cell is covered just like that.
  bool CheckTerrain(int key, const Str& name, const Str& stuff, g_emThingDir dir) const;

  void SetTerrain(int key, OrNull<TerrainDef> def, bool draw = true, const Str& stuff = {},
                  g_emThingDir dir = g_emThingDir::Down, int brsuhindex = -1, bool keepfloor = false);
  void SetTerrain(int key, const Str& defname, bool draw = true, const Str& stuff = {},
                  g_emThingDir dir = g_emThingDir::Down, int brsuhindex = -1, bool keepfloor = false);
  void RemoveTerrain(int key, bool draw = true);
  void SetTerrainStuff(int key, const Str& stuff);
  void RemoveTerrainStuff(int key);
  void FullTerrain(int key, const Str& defname, bool keepfloor = false);
  Elements GetElements(OrNull<TerrainDef> def, const Str& stuff) const;  // strengthened by the material
  void SetElements(int key, const Elements& elements, bool remove = false);
  void SetElement(int key, g_emElementKind kind, float value, bool remove = false);
  void RefuseFloor(int key, bool updateedge = false, bool updateCost = false);

  // The nearest cell whose ground passes, not nearer than disr; -1 if there is none.
  int FindTerrain(int key, const Fn<bool(TerrainDef*, int)>& con, g_emPathEndMode endmode = {}, int disr = 0, int r = 0,
                  int okey = 0);
  // Tries a single cell, drawn at random; 0 if it does not pass.
  int RandomTerrain(int key, const Fn<bool(TerrainDef*, int)>& con, bool walkable = false, int disr = 0, int r = 0);
  void RandomKillSchool();

  Ref<SL_TerrainData> GetSaveData() override;
  void LoadSaveData(SL_TerrainData* data) override;
  void AfterLoad();

 private:
  struct Layers {
    Ref<TerrainDef> top, under;
    Str stuff;
  };
  void book(int key, const Layers& old, const Layers& now);
  void drawChange(int key, TerrainDataUnit* unit, TerrainDef* def, TerrainDef* prevUnder, const Str& stuff,
                  bool keepfloor);
  void drawEdge(int key, const Str& stuff);
  void addLing(int key, float v);
  TerrainDataUnit* unitOf(int key);
  void clear();

  GridManagerEx<Ref<TerrainDataUnit>> m_Data;
  std::vector<Ref<TerrainDef>> tops_;  // of its units, close together: what many cells are asked for
};

}  // namespace Tolvaran
