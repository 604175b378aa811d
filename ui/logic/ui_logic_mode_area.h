#pragma once
// Lays out an area: the cells of a rectangle join the area in which it begins, or found a new one.
//   ChangeMode(g_emUILogicMode::Area, entry, true, {g_emUICommandType::AreaStorage})
#include "defs/enums/thing_type.h"
#include "game/enums/ui_logic_mode.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

enum class g_emUICommandType;

class UILogicMode_Area : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_Area)
 public:
  g_emUICommandType cmdtype = {};
  Str AreaName;      // type of the area
  int beginid = -1;  // id of the area to extend; -1: whichever is there

  static Str GetAreaName(g_emUICommandType type);  // empty: the order makes no area

  UILogicMode_Area() { Mode = g_emUILogicMode::Area; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  void OnDragEnd(Vec3 pos, int key, int bnt) override;
  HIDDEN ModeButtons buttons() override;
  g_emThingType GetThingType() override { return g_emThingType::None; }
  bool CheckThing(int key, OrNull<Thing> t) override;
  void Apply2Thing(int key, OrNull<Thing> t) override;
  void OnApplyFinish(bool did) override;
  void DoMapRender(const List<int>& grids) override;
  void DoSelectGrids() override;
  void DoBuildArea() { DoSelectGrids(); }
  void CancelBuildArea() { CancelLastGrind(); }
  void Reset() { CancelLastGrind(); }
  void OnClickMap(Vec3, int key, int bnt) override {  // moves the rectangle
    if (bnt == 0 && InWaitConfirm && key >= 0) MoveShape(key);
  }

 private:
  const char* confirmText() const override { return "请点击确认执行建造！"; }
  bool laysOut() const override { return true; }
  void showAreas() const;
  Str soilOf(const List<int>& cells) const;

  Ref<AreaBase> area_;       // that the selection joins
  Str soil_;                 // of the field that is laid out
  bool awaitsCrop_ = false;  // the field just laid out
};

}  // namespace Tolvaran
