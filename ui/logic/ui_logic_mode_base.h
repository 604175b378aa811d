#pragma once
// A mode says what the pointer does on the map: select things, give orders, plan buildings. Places are those of the
// picture; the key of a place off the map is -1. Buttons: 0 left or a touch, 1 right, 2 middle.
#include "core/math/vec.h"

namespace Tolvaran {

// Modes beside those that definitions name
inline constexpr g_emUILogicMode CommandMode{2}, LuaMode{7}, RPGMode{9}, SingleNpcMode{10};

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
    if (onLeave) onLeave(_did, isCancel);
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
  virtual void SelectThing(Thing* t) = 0;
  virtual bool SelectNpc(Npc* npc) = 0;  // Shift adds or removes it
  Thing* get_CurSelectThing() const { return SelectThings.Count() ? SelectThings[0].get() : nullptr; }
};

}  // namespace Tolvaran
