#pragma once
// Places a blueprint: the player moves and turns its preview, and confirms; then all of it is planned at once.
//   ChangeMode(g_emUILogicMode::Blueprint, nullptr, false, {g_emUICommandType::BlueprintBuilding, blueprint})
#include "ui/blueprints/blueprint_data.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"
#include "view/things/element_area_show.h"

namespace Tolvaran {

class CollierData;

class UILogicMode_Blueprint : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_Blueprint)
 public:
  Ref<BlueprintData> blueprintData;            // null: there is nothing to place
  g_emThingDir uirotdir = g_emThingDir::Down;  // Down: as it was kept
  bool ischeckenble = false;                   // all of it fits where it is shown
  int buildkey = 0;                            // its lower left corner; `lastkey` is its middle

  UILogicMode_Blueprint() { Mode = g_emUILogicMode::Blueprint; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  void OnDragBegin(Vec3 pos, int key, int bnt) override;
  void OnDraging(Vec3 pos, int key, int bnt) override;
  void OnDragEnd(Vec3 pos, int key, int bnt) override;
  void DisDragging() override { OnDragEnd({}, 0, 0); }
  g_emThingType GetThingType() override;
  bool CheckThing(int, OrNull<Thing>) override { return true; }
  void Apply2Thing(int key, OrNull<Thing>) override { SetBuildKey(key); }
  HIDDEN ModeButtons buttons() override;
  void pressDo() override { DoBuildBlueprint(); }
  void pressUndo() override {}
  void pressCancel() override { UILogicModeBase::pressCancel(); }

  void SetBuildKey(int key);
  void MoveBuildPos(Vec3 offset) override;
  void DoBuildRot(int step);  // quarters, clockwise
  bool CheckCanRot() const;
  void DoBuildBlueprint();

 private:
  // An entry that can be built, as it stands after the turns so far.
  struct Part {
    Ref<BlueprintBuildData> entry;
    Ref<ThingDef> def, material;
    g_emThingDir dir;
    Ref<ElementAreaShow> area;

    bool isTile() const;
    Ref<CollierData> footprint() const;
  };

  Vec2 extent() const;  // from the first cell to the last, before any turn
  Vec2 half() const;    // in whole cells
  Vec2 turned(Vec2 size) const;
  int cellOf(const Part& part) const;  // -1: off the map
  void show(Part& part, int cell, CollierData& footprint, bool fits);
  void plan(const Part& part, int cell);
  void grab(Vec3 pos);
  Str note() const;

  HIDDEN std::vector<Part> parts_;
  bool leftOut_ = false;           // locked buildings
  bool holdsTrees_ = false;        // where its floor will be: they stay
  int plannedAt_ = -1;             // its middle when it was confirmed last; -1: not yet
  Vec3 lastdragpos, lastbuildpos;  // of the pointer and the middle when the drag began
};

}  // namespace Tolvaran
