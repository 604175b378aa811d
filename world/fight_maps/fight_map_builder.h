#pragma once
#include "world/fight_maps/fight_map_files.h"

namespace Tolvaran {

class FightMapMgr;
class ItemThing;
class MainMapData;
class Map;
class PlaceDef;
enum class g_emThingType;

// Turns the bare world of a fight into the place that is visited: the sect's state, the party, the ground, and all that
// stands and lies there. What was taken on earlier visits stays away. Files: fight_map_builder.cpp, map_things.cpp.
class FightMapBuilder {
 public:
  FightMapBuilder(FightMapMgr& maps, bool loose);

  void build();
  void placeParty();
  SL_MapData& record() const { return *record_; }

 private:
  void layGround();
  void chooseCentre();
  void takeOverManagers();
  void unpackParty();
  void setClock();
  void meetSchool();
  void addAreas();
  void setSky();

  void addPlantsAndBuildings();
  void addPlant(const Str& what, int cell);
  void addBuilding(const Str& what, int cell);
  void addItems();
  void addItem(const Str& what, int cell);
  void addBooks();
  void addManuals();
  void addKeptItems();
  void layOut(ItemThing* item, int cell, bool comesBack);
  bool isFree(int cell) const;  // nothing was taken from it
  bool exists(g_emThingType type, const Str& name) const;

  FightMapMgr& maps_;
  MainMapData& home_;
  PlaceDef& place_;
  Map& map_;
  FightMapFiles files_;
  Ref<SL_MapData> record_;
};

}  // namespace Tolvaran
