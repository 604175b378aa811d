#pragma once
// Base of the modes in which somebody's order gets its targets: one that is pointed at and confirmed, or several with
// counts, which the search panel collects.
#include "ui/logic/aim.h"
#include "ui/logic/do_thing_info.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

class Command;

class TargetMode : public UILogicMode_SelectThingsBase {
  GAME_CLASS(TargetMode)
 public:
  using Commands = List<Ref<Command>>;
  using Picks = List<Ref<DoThingInfo>>;

  int SelectType = 1;  // 2: several
  List<Ref<Thing>> SelectThings = List<Ref<Thing>>::make();
  Ref<Thing> lastthing;    // pointed at, and fit
  bool canselect = false;  // what is pointed at is fit, be it a bare cell

  void OnModeLeave() override;
  HIDDEN ModeButtons buttons() override;
  void pressDo() override;
  void pressUndo() override { RemoveSelect(nullptr); }
  void pressCancel() override { UILogicModeBase::pressCancel(); }

  virtual Commands DoThings(const Picks& list) = 0;
  virtual void RemoveSelect(Thing* thing = nullptr);  // null: the last pick
  void RemoveSelectThing(OrNull<Thing> thing);        // null: leaves the mode
  void SelectCount(int count);                        // of what is pointed at
  void MaxSelect(Thing* thing = nullptr);
  void countOn(int step);  // the plus and minus buttons
  virtual void pick(Thing* thing, int count);
  HIDDEN bool take();  // a double click: what is pointed at joins the picks; without any it is done at once

 protected:
  virtual Thing* source() const = 0;  // of the lines
  bool several() const { return SelectType == 2; }
  void remember(Thing* thing);
  void setTarget(Thing* thing);
  Npc* npcAt(int key, bool& fits, bool enemiesFirst = false);  // the first that fits, else the last

  HIDDEN Aim aim_;
  std::optional<Vec3> clicked_;  // while a click is handled
};

}  // namespace Tolvaran
