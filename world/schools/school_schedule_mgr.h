/*
 * Declares the rows of the two timetables and the manager that walks them. The sorted lists are
 * static and come from the settings, while sldata travels with the saved game.
 */
#pragma once
// Two timetables: what happens once after the sect was founded, and what happens every year.
#include "game/loop_manager.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_SchoolSche;
}  // namespace SaveLoad

class ScheData : public Object {
  GAME_CLASS(ScheData)
 public:
  // The saved set of finished entries holds these numbers, so a row given a new Id counts as not
  // yet happened.
  int Id = 0;
  int Day = 0;  // after the founding
  int Sec = 0;
  int Secret = 0;
  Str Lua;
};

class YearScheData : public Object {
  GAME_CLASS(YearScheData)
 public:
  int Id = 0;
  int YearDay = 0;
  int Sec = 0;
  int Event = 0;
};

class SchoolScheduleMgr : public LoopManager<SchoolScheduleMgr> {
  GAME_CLASS(SchoolScheduleMgr)
 public:
  static inline Ref<SchoolScheduleMgr> Instance;
  static inline List<Ref<ScheData>> SortedSche = List<Ref<ScheData>>::make();
  static inline List<Ref<YearScheData>> SortedYearSche = List<Ref<YearScheData>>::make();

  Ref<SL_SchoolSche> sldata;
  // Position of the first entry in SortedSche not yet passed; it has meaning only for the current
  // sorting.
  int CheckIdx = 0;
  int YearCheckIdx = 0;

  SchoolScheduleMgr();
  float get_LoopInterval() const override { return 60; }
  bool get_NoFightMap() const override { return true; }
  bool get_NoRPG() const override { return true; }
  bool get_NoFresh() const override { return true; }
  bool get_PreInit() const override { return true; }
  void LoadSetting() override;
  void OnStep(float dt) override;
  void OnBeginRun() override {
    // Checks at once when a run begins, without waiting for the first loop interval.
    if (!rests()) OnStep(0);
  }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  void CreateSchool(int day);
  bool IsSchoolScheduleFinish(int id) const;

 private:
  void checkSchool();
  void checkYear();
  void happen(ScheData* entry);
  void happen(YearScheData* entry);
};

}  // namespace Tolvaran
