#pragma once
// An order or standing task that lies on one thing: mine this rock, carry this item, treat this NPC. It never acts by
// itself: behaviours find it, and the job that serves it reserves it, joins it and finishes it.
#include "core/json/live_object.h"
#include "map/enums/path_end_mode.h"
#include "save/records/sl_cmd.h"
#include "work/given.h"
#include "work/lock_tool.h"
#include "work/orders/ex_param.h"
#include "work/orders/work_params.h"

namespace Tolvaran {

class CommandTypeDef;
class MagicDef;
class Npc;

class Command : public SLClassDataAddion<SL_CMD> {
  GAME_CLASS(Command)
 private:
  Ref<Thing> _OwnerThing;  // stands here since every step looks at it, of thousands of commands

 public:
  float SortV = 0;
  SAVED bool m_bFinished = false;
  SAVED bool m_bDel = false;
  SAVED bool m_bValid = false;
  SAVED bool m_bDebugRemove = false;  // removed even while somebody works on it
  SAVED_P int ID = 0;
  SAVED_P float CreateTime = 0;  // second of the world; some orders wait until then
  SAVED_P Ref<CommandTypeDef> def;
  SAVED Ref<LockTool> m_cLock;
  SAVED int m_nOwnerID = 0;
  SAVED List<int> m_lisWorkOn = List<int>::make();
  SAVED_P Str CommandType;
  SAVED int m_cKey = 0;  // where its icon was placed
  SAVED Str _icon;
  SAVED_P bool ActDisable = false;   // suspended by the player
  SAVED_P bool DisCheckAct = false;  // found even if its owner is forbidden
  SAVED_P int Priority = 0;
  SAVED int RPGBind = 0;
  SAVED Ref<ExParam> _WP, _WP0, _WP1, _WP2, _WP3;
  SAVED bool NoTaskCount = false;
  SAVED HIDDEN Str Bearer;        // whose script gave the order
  Action<bool> EventOnFinished;   // true: cancelled
  bool SelectAddCommand = false;  // given to an NPC that the player had selected
  bool hasPlayerJoin = false;
  float fLastFailT = -10;
  HIDDEN float restsUntil = 0;  // in this second of the world
  HIDDEN int timesInVain = 0;   // one after the other

  Ref<SL_CMD> GetSaveData() override;
  void LoadSaveData(SL_CMD*) override {}

  // --- What the kinds of commands answer in their own way ---
  virtual bool get_NoWait() const { return false; }
  virtual void OnAfterLoad() {}
  virtual void OnAfterLoad2() {
    if (m_bValid) SetIcon();
  }
  virtual int get_GridKey();
  virtual int get_IconGridKey() { return get_GridKey(); }
  virtual bool CheckRemoveAble() { return false; }        // nothing is left to do, whoever works on it
  HIDDEN virtual bool isOwnArt() const { return false; }  // which its owner alone can carry out
  HIDDEN virtual bool waitsForMod();                      // without it, what it is about is used up for nothing
  virtual void OnFinished(bool did);
  virtual void DoAdd();
  virtual void Lock(Thing* t, int count);
  virtual void UnLock(Thing* t, int count);
  virtual void OnInit(const List<Value>&) {}
  virtual void CheckPreCondition(Npc*);
  virtual bool CouldBeFind(Npc*) { return true; }
  virtual int get_QuickCmdCount() const { return 300; }
  virtual bool get_UseQuickFind() const { return false; }
  virtual bool CouldBeFindQuick(Npc* npc);
  virtual void OnInitParam(CommandTypeDef*) {}

  void Init(Thing* t, const List<Value>& objs);
  void InitParam(CommandTypeDef* type);
  bool IsValid();
  void FinishCommand(bool del = false, bool debug = false);
  void AddWorkOn(Thing* t);
  void RemoveWorkOn(OrNull<Thing> t);
  void UnLockAllByOwner(Thing* t);
  void DebugFix(Thing* owner);
  void StopAllLinkJob();
  void SetIcon();
  void RemoveIcon();
  void RefushCreateTime(float add);
  void ClearCreateTime() { CreateTime = 0; }
  HIDDEN void takenInVain();
  HIDDEN bool isResting() const;
  HIDDEN void restWithMod();
  bool CheckCouldBeFind_First(Npc* npc);
  bool CheckCouldBeFind_Sec(Npc* npc, int cmdCounts);
  bool CheckCouldBeFind(Npc* npc) { return CheckCouldBeFind_First(npc) && CheckCouldBeFind_Sec(npc, 0); }
  // The cell from which the NPC reaches the thing, or the owner; 0: none.
  int CheckTouchPath(Npc* npc, Thing* thing = nullptr, g_emPathEndMode mode = g_emPathEndMode::Touch);
  Str GetDebugLog();
  HIDDEN void runScript(Npc* worker, const Str& script, const Dict<Str, Value>& names);  // at its end

  bool get_IsLocked() { return m_cLock && m_cLock->get_IsLocked(); }
  bool get_HaveLocked() const { return m_cLock && m_cLock->get_LockCount() > 0; }
  bool get_OnlyWorkOn() const { return !m_lisWorkOn.empty(); }
  Thing* get_OwnerThing();
  void set_OwnerThing(Thing* t);
  Vec3 get_Pos();
  Str get_Icon() const;
  void set_Icon(const Str& icon) { _icon = icon; }

  // What the work needs to know: get(Param::Bed), set(Param::Bed, bed). See work_params.h.
  template <int N, class T>
  T get(WorkParam<N, T>) const {
    auto& box = boxOf<N>(*this);
    if constexpr (std::is_same_v<T, Thing*>)
      return box ? box->thing() : nullptr;
    else if constexpr (std::is_pointer_v<T>)
      return as<std::remove_pointer_t<T>>(box ? box->thing() : nullptr);
    else if constexpr (std::is_same_v<T, List<int>>)
      return box ? box->ids() : T();
    else
      return read(box).template to<T>();
  }
  template <int N, class T>
  void set(WorkParam<N, T>, const std::type_identity_t<T>& value) {
    write(boxOf<N>(*this), value);
  }
  template <int N, class T>
  void clear(WorkParam<N, T>) {
    write(boxOf<N>(*this), {});
  }
  template <int N, class T>
  bool has(WorkParam<N, T>) const {
    return bool(boxOf<N>(*this));
  }
  HIDDEN MagicDef* magic() const;  // that it is for; null: none

  // The same for scripts.
  Value get_WorkParam() const { return read(_WP); }
  Value get_WorkParam0() const { return read(_WP0); }
  Value get_WorkParam1() const { return read(_WP1); }
  Value get_WorkParam2() const { return read(_WP2); }
  Value get_WorkParam3() const { return read(_WP3); }
  void set_WorkParam(const Value& v) { write(_WP, v); }
  void set_WorkParam0(const Value& v) { write(_WP0, v); }
  void set_WorkParam1(const Value& v) { write(_WP1, v); }
  void set_WorkParam2(const Value& v) { write(_WP2, v); }
  void set_WorkParam3(const Value& v) { write(_WP3, v); }

 private:
  template <int N, class Order>
  static auto& boxOf(Order& order) {
    static_assert(N >= -1 && N <= 3);
    return N == 0 ? order._WP0 : N == 1 ? order._WP1 : N == 2 ? order._WP2 : N == 3 ? order._WP3 : order._WP;
  }
  static Value read(const Ref<ExParam>& box) { return box ? box->Get() : Value(); }
  static void write(Ref<ExParam>& box, const Value& v);
  bool ownerOpen(Npc* npc);

  bool iconShown_ = false;  // also over somebody's head, where m_cKey is 0
  bool isLeftForLater_ = false;
};

}  // namespace Tolvaran
