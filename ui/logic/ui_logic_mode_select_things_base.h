#pragma once
// Base of the modes that do something to cells or to the things on them: a click does it at once, a drag lays a shape
// of cells that waits for the player to confirm it.
#include "defs/enums/select_mode.h"
#include "ui/logic/map_marks.h"
#include "ui/logic/planning.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

enum class g_emThingType;

class UILogicMode_SelectThingsBase : public UILogicModeBase {
  GAME_CLASS(UILogicMode_SelectThingsBase)
 public:
  bool IsDraging = false;
  int beginkey = 0, endkey = 0;  // corners of the shape
  int lastkey = 0;               // pointed at
  bool SelectThing = true;       // acts on things, else on bare cells
  g_emSelectMode SelectMode = g_emSelectMode::Rect;
  bool CheckFog = true;
  bool CheckMapVaild = true;
  int MaxArea = 9999;  // cells of a shape are fewer
  List<int> LastGrid = List<int>::make();
  bool InWaitConfirm = false;

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  void OnDestroy() override { planning_.reset(); }
  void OnDragBegin(Vec3 pos, int key, int bnt) override;
  void OnDraging(Vec3 pos, int key, int bnt) override;
  void OnDragEnd(Vec3 pos, int key, int bnt) override;
  void DisDragging() override { CancelLastGrind(); }
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  HIDDEN ModeButtons buttons() override;
  void pressDo() override { DoSelectGrids(); }
  void pressUndo() override { CancelLastGrind(); }
  void pressCancel() override { CancelLastGrind(); }

  // What a mode does
  virtual g_emThingType GetThingType() = 0;  // None: bare cells
  virtual bool CheckThing(int key, OrNull<Thing> t) = 0;
  virtual void Apply2Thing(int key, OrNull<Thing> t) = 0;
  virtual void OnApplyFinish(bool did) { _did |= did; }
  virtual void ChangeSelectMode(g_emSelectMode mode) { SelectMode = mode; }
  virtual void DoMapRender(const List<int>& grids);

  // The player confirms what was dragged, or drops it.
  virtual void DoSelectGrids();
  virtual void CancelLastGrind();
  void MoveShape(int key);                 // so that it begins there
  virtual void MoveBuildPos(Vec3 offset);  // by whole cells

  bool DoCheckThing(int key, OrNull<Thing> t, bool ignoreInDark = false);
  virtual List<int> GetShape(int ox, int oy, int ex, int ey) const;

 protected:
  bool liesInFog(int key) const;
  bool drawsShapes() const { return SelectMode > g_emSelectMode::Single; }
  bool forAccepted(int key, const std::function<void(Thing*)>& act);  // whether there was anything
  void showShape();
  void showCells(const List<int>& cells);
  virtual Str sizeText(int width, int height) const;
  virtual bool laysOut() const { return false; }  // the size stays in the shape's middle, else it follows the pointer
  virtual const char* confirmText() const { return ""; }
  virtual const char* foundNoneText() const { return "框里没有合适的目标。{0}"; }  // {0}: how to draw it anew
  static void sayDrag();
  void pauseGame(bool lit = false);  // until the mode is left
  static int nearestCell(Vec3 pos);

  HIDDEN MapMarks marks_;

 private:
  bool foundNone_ = false;  // the shape holds nothing that the mode could act on
  HIDDEN std::optional<Planning> planning_;
  List<int> pathKeys = List<int>::make();  // that the pointer took
};

}  // namespace Tolvaran
