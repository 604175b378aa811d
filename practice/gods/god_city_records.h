#pragma once
// What a god's city holds.

namespace Tolvaran {

class Npc;

class GCityCell : public Object {
  GAME_CLASS(GCityCell, RECORD)
 public:
  int BuildingID = 0;
  int Root = 0;  // the first cell of that building
  int ID = 0;

  List<int> GetBuildingObs(OrNull<Npc> me) const;  // the cells of its building; null without one
};

class GCityBuilding : public Object {
  GAME_CLASS(GCityBuilding, RECORD)
 public:
  static constexpr int Open = 0, Stopped = 1, OwnerDead = 2;

  int close = Open;
  int id = 0;
  Str name;
  int level = 0;
  int root = 0;
  Str sParam;
  int nParam = 0;  // the guardian of a shrine
};

class GCityCoreBeliever : public Object {
  GAME_CLASS(GCityCoreBeliever, RECORD)
 public:
  Str name;
  Str desc;
  float belive = 0;  // 0 to 1
  int age = 0;
  int dayadd = 0;  // the day of joining
  Str rolep;       // the portrait
  Str guard;       // the kind of guardian that he has become
  int wcount = 0;  // wishes granted
  int lwday = 0;   // the day of the last wish
};

class GCityGuardData : public Object {
  GAME_CLASS(GCityGuardData, RECORD)
 public:
  int id = 0;
  Str cname;  // its kind
  Str name;
  int used = 0;  // 1: enshrined
};

}  // namespace Tolvaran
