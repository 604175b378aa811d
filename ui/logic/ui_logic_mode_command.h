#pragma once
// Gives one kind of order to everything suitable: mine, log, harvest, dismantle, hunt, cancel.
//   ChangeMode(CommandMode, entry, true, {g_emUICommandType::Mine})
#include "defs/enums/ui_command_type.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

class BuildingThing;

class UILogicMode_Command : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_Command)
 public:
  static constexpr int bluemax = 20;  // longest side of a blueprint

  g_emUICommandType cmdtype = {};
  int removetrapid = -1;  // the only trap area to shrink

  UILogicMode_Command() { Mode = CommandMode; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  g_emThingType GetThingType() override;
  bool CheckThing(int key, OrNull<Thing> t) override;
  void Apply2Thing(int key, OrNull<Thing> t) override;
  void OnApplyFinish(bool did) override;
  void DoSelectGrids() override;
  void DoMapRender(const List<int>& grids) override;
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void OnDragBegin(Vec3 pos, int key, int bnt) override;
  void OnDraging(Vec3 pos, int key, int bnt) override;
  void OnDragEnd(Vec3 pos, int key, int bnt) override;
  HIDDEN ModeButtons buttons() override;
  void pressUndo() override { CancelCommand(); }
  void pressCancel() override { CancelCommand(); }
  void CancelLastGrind() override;
  void dropMarks();
  void CancelCommand();  // drops the rectangle, or the last plans that were marked

  static bool isMerePlan(Thing* t);  // nothing was spent on it yet

 private:
  // Plans are marked step by step and cancelled together (ui_logic_mode_command_plans.cpp).
  bool marksPlans() const { return cmdtype == g_emUICommandType::ClearBuildingCMD; }
  void markPlans(const List<int>& cells);
  void showMarkedPlans();
  static void DoClearBuildingCMD(int key);
  void DoBlueprintCheck(const List<int>& grids);
  void offerBlueprint();

  const char* confirmText() const override { return "执行并发布命令！"; }
  const char* foundNoneText() const override;
  AreaBase* areaAt(int key) const;
  void cancelOrders(int key);
  void banItems(int key);
  void dismantle(BuildingThing* building);

  std::vector<std::vector<int>> selectCancelDatas;  // cells of each step
  HIDDEN MapMarks doomed_;
  List<Ref<Thing>> bluebuildings;
  List<int> floors;
  bool openminimap = false;    // to be shown again after the drag
  bool dragged_ = false;       // a whole selection is being applied
  std::optional<bool> allow_;  // what becomes of banned and allowed items in a selection: as with the first one
};

}  // namespace Tolvaran
