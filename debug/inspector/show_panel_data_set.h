#pragma once
#include "debug/inspector/comp_obj.h"
#include "debug/inspector/game_obj.h"
#include "debug/inspector/property_obj.h"
#include "engine/scene/component.h"

namespace Tolvaran::RemoteDebugger {

// What the tool knows of the game.
class ShowPanelDataSet : public Object {
  GAME_CLASS(ShowPanelDataSet)
 public:
  static inline Dict<int, Ref<GameObj>> ms_GameObjDict = Dict<int, Ref<GameObj>>::make();
  static inline List<Ref<GameObj>> ms_lstRootRDObjs = List<Ref<GameObj>>::make();
  static inline Dict<int, Ref<GameObj>> ms_rdFrustumObjDict = Dict<int, Ref<GameObj>>::make();  // those in sight
  static inline List<Ref<GameObj>> ms_lstFrustumRootRDObjs = List<Ref<GameObj>>::make();
  static inline Dict<int, Ref<CompObj>> ms_CompObjDict = Dict<int, Ref<CompObj>>::make();
  static inline List<Ref<CompObj>> ms_currentSelectComps =
      List<Ref<CompObj>>::make();  // of the last object that was asked for
  static inline List<Ref<PropertyObj>> ms_currentPropertys = List<Ref<PropertyObj>>::make();  // of the last component
  static inline Ref<Engine::Component> ms_remoteComponent;  // takes the values of the one that is looked at

  static void InitDataSet();
  HIDDEN static void AddGameObj(GameObj& rd) { add(rd, ms_GameObjDict, ms_lstRootRDObjs); }
  HIDDEN static void AddFrustumRDObject(GameObj& rd) { add(rd, ms_rdFrustumObjDict, ms_lstFrustumRootRDObjs); }
  HIDDEN static void AddCompObj(CompObj& rdComp) { ms_CompObjDict[rdComp.m_nInstanceID] = &rdComp; }
  // A component of this class, to look at a remote one; null if it can't be made here.
  static Ref<Engine::Component> AddRemoteComponent(const Str& szComponentType);

  // The neighbours in the tree as it is shown: below an object stands what it holds, if it is expanded.
  static GameObj* GetPreGameObj(OrNull<GameObj> rd);
  static GameObj* GetNextGameObj(OrNull<GameObj> rd);

 private:
  using Objects = Dict<int, Ref<GameObj>>;
  static void add(GameObj& rd, Objects& all, List<Ref<GameObj>>& roots);
  static std::vector<GameObj*> shown();
};

}  // namespace Tolvaran::RemoteDebugger
