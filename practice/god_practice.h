#pragma once
#include "defs/game_define.h"

namespace Tolvaran {

class AreaRoom;
class BuildingThing;
class Npc;

// How somebody cultivates as a god, by the faith of others.
class GodPractice : public Object {
  GAME_CLASS(GodPractice)
 public:
  static constexpr float FoundingSeconds = 1800;  // of the city, at most
  static constexpr int MostCells = 48;

  SAVED int GodCityArea = 0;
  SAVED int StatueCount = 0;  // regions that may worship this god
  SAVED int FaithJieCount = 0;
  SAVED bool NeedFeisheng = false;

  static int cityCells(float score) { return int(GameDefine::GetLinearValueByMap(GameDefine::GodCityArea, score)); }
  float AddGodCityScore(float) { return LATER("founding a god's city"); }  // the new score
  void FaithJieSuc() { LATER("the tribulation of faith"); }
  void FaithJieFailed() { LATER("the tribulation of faith"); }
  float GetPopulationThunderAddion() { return LATER("people of a god's city"), 1; }

  float AddFaith(float) { return LATER("faith"), 0; }
  void FaithJieBegin(int /*key*/, BuildingThing*, int /*kind*/) { LATER("the tribulation of faith"); }
  void AddCell() { LATER("land of a god's city"); }
  void AddCellWill(Npc*, Object* /*will*/ = nullptr) { LATER("land of a god's city"); }
  int get_MindStateLevel() const { return LATER("a god's state of mind"); }
  void AddCoreBeliever(Npc*, float /*belief*/) { LATER("people of a god's city"); }
  void AddLittlePopulation(float) { LATER("people of a god's city"); }
  int get_Population() const { return LATER("people of a god's city"); }

  // Founding the city, and the factors of how fast that goes
  void BuildGodCity() { LATER("founding a god's city"); }
  float GetBuildCitySpeed(AreaRoom*, int /*key*/) { return LATER("founding a god's city"); }
  float GetGodPower2BuildCity() { return LATER("founding a god's city"); }
  float GetMindStateLevel2BuildCity() { return LATER("founding a god's city"); }
  float GetRoom2BuildCity(AreaRoom*, int /*key*/, int /*t*/) { return LATER("founding a god's city"); }

  void ClearGodFabaoData(bool /*close*/) {}
  void UpdateGodFabaoData() {}
  bool UnLockBuilding(const Str&, bool /*msg*/ = false) { return LATER("buildings of a god's city"), false; }
  Str UnLockGodGuard(const Str&, bool /*msg*/ = false, const Str& /*name*/ = {}, bool /*only*/ = false) {
    return LATER("guards of a god"), Str();
  }
};

}  // namespace Tolvaran
