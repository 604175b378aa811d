#pragma once
// A mode says what the pointer does on the map: select things, give orders, plan buildings. Places are those of the
// picture; the key of a place off the map is -1. Buttons: 0 left or a touch, 1 right, 2 middle.
#include "core/math/vec.h"
#include "engine/app/guarded.h"
#include "game/enums/ui_logic_mode.h"

namespace Tolvaran {

class AreaBase;
class Npc;
class Thing;
enum class g_emSelectThingSort;

inline constexpr g_emUILogicMode CommandMode = g_emUILogicMode::Command;

// Arrows that move what is laid out on the map. They stand above, below and beside its middle.
struct MapArrows {
  Vec2 low, high;  // places on the map
  Vec2 begin;      // the corner it is moved by; at the map's edge a shape's other one may stay behind
  bool upright = true, sideways = true;
  bool handle = true;  // it can be dragged, too
};

// Which of the main screen's buttons a mode needs just now.
struct ModeButtons {
  bool confirm = false, undo = false, cancel = false, rotate = false;
  bool dragging = false;  // a drag can be dropped on the button for it
  bool done = false;      // cancelling takes nothing back
  std::optional<MapArrows> arrows = {};
  Str note = {};  // stands below the line at the top
};

class UILogicModeBase : public Object {
  GAME_CLASS(UILogicModeBase)
 public:
  static inline bool SelectLock = false;           // clicks reach no mode
  static inline bool UnLockShowThingInfo = false;  // yet the panel of a thing goes on

  Str icon;                // of the entry that led here
  bool HaveShift = false;  // Shift may change what the mode does
  g_emUILogicMode Mode = {};
  bool _did = false;  // something was applied since the mode was entered
  bool isCancel = false;
  Action<bool, bool> onLeave;  // did, cancelled

  virtual void OnModeEnter(const List<Value>&) { _did = isCancel = false; }
  virtual void OnModeStep(int /*key*/, float /*dt*/) {}
  virtual void OnModeLeave() {
    if (onLeave) Engine::guarded("leaving a mode", [this] { onLeave(_did, isCancel); });
  }
  virtual void OnDragBegin(Vec3, int /*key*/, int /*bnt*/) {}
  virtual void OnDraging(Vec3, int /*key*/, int /*bnt*/) {}
  virtual void OnDragEnd(Vec3, int /*key*/, int /*bnt*/) {}
  virtual void OnClickMap(Vec3, int /*key*/, int /*bnt*/) {}
  virtual void OnMapBntDown(Vec3, int /*key*/, int /*bnt*/) {}
  virtual void OnScroll(Vec2) {}
  virtual void OnUpdate(int /*key*/, float /*dt*/) {}
  virtual void OnLateUpdate(int /*key*/) {}
  virtual void OnDestroy() {}
  virtual void RightClick_Global() {}
  virtual void Esc_Global() {}
  virtual bool Esc_Global_HasAction() { return false; }
  virtual void Cancel() { isCancel = true; }
  virtual void DisDragging() {}
  virtual bool TurnBack() { return true; }
  bool get_InShift() const;

  // The main screen's buttons; it shows those that the mode asks for.
  HIDDEN virtual ModeButtons buttons() { return {}; }
  virtual void pressDo() {}
  virtual void pressUndo() {}
  virtual void pressCancel();  // leaves the mode, unless it has something to drop first
};

// Something that a window draws on the map and that can be clicked there.
class ISelectAdditionUpdate : public Object {
  GAME_CLASS(ISelectAdditionUpdate)
 public:
  virtual Value Check(Vec3, int /*key*/) { return {}; }  // what of it lies under a click
  virtual void Click(Vec3, int /*key*/, int /*bnt*/, const Value& /*checked*/) {}
  virtual bool Update(int /*key*/, float /*dt*/) { return false; }  // true: later ones aren't asked
};

// A mode that selects things; the others return to it.
class IBasicMode : public UILogicModeBase {
  GAME_CLASS(IBasicMode)
 public:
  int JustThing = 0;  // id of the only thing that clicks may select; -1: none
  g_emSelectThingSort CurSelectType = {};
  List<Ref<Thing>> SelectThings = List<Ref<Thing>>::make();
  Ref<AreaBase> CurSelectArea;

  virtual void ClearSelect() = 0;
  virtual void SelectNpcs(const List<Ref<Thing>>& npcs) = 0;
  virtual void SelectThing(OrNull<Thing> t) = 0;
  virtual bool SelectNpc(OrNull<Thing> npc) = 0;  // Shift adds or removes it
  virtual void AddVirtualSelect(ISelectAdditionUpdate* source) = 0;
  virtual void RemoveVirtualSelect(ISelectAdditionUpdate* source) = 0;
  Thing* get_CurSelectThing() const { return SelectThings.Count() ? SelectThings[0].get() : nullptr; }
};

}  // namespace Tolvaran
