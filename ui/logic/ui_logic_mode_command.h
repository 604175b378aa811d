#pragma once
// Gives one kind of order to everything suitable: mine, log, harvest, dismantle, hunt, cancel.
//   ChangeMode(CommandMode, entry, true, {g_emUICommandType::Mine})
#include "ui/logic/planning.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

class UILogicMode_Command : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_Command)
 public:
  g_emUICommandType cmdtype = {};

  UILogicMode_Command() { Mode = CommandMode; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  g_emThingType GetThingType() override;
  bool CheckThing(int key, Thing* t) override;
  void Apply2Thing(int key, Thing* t) override;
  void OnApplyFinish(bool did) override;
  void DoSelectGrids() override;

 private:
  void cancelOrders(int key);
  void banItems(int key);
  void dismantle(BuildingThing* building);
  static bool isMerePlan(Thing* t);  // nothing was spent on it yet

  HIDDEN std::optional<Planning> planning_;
  bool dragged_ = false;       // a whole selection is being applied
  std::optional<bool> allow_;  // what becomes of banned and allowed items in a selection: as with the first one
};

}  // namespace Tolvaran
