#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// Runs a tutorial step by step, and tells the map's modes what the current step allows.
class TeachingMgr : public IManagerModule {
  GAME_CLASS(TeachingMgr)
 public:
  static inline Ref<TeachingMgr> Instance;

  bool LockLeftCtrl = false;  // the command bar ignores the Control key
  bool NoQuit = false;
  bool SelectM = false;                       // selecting by a drag is free
  bool Shift = false, Ctrl = false;           // the step wants this key held
  bool IsTeachArea = false;                   // the step waits for its cells to be covered
  bool IsTeachSelect = false;                 // only `selectitems` may get an order
  bool IsTeachBlueprint = false;              // the step waits for its buildings
  List<int> selectitems = List<int>::make();  // ids of things, or cells

  bool get_PreInit() const override { return true; }
  bool get_NotPauseRender() const override { return true; }
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  void StartTeach(const Str& /*key*/) { LATER("tutorials"); }
  void CheckTeachArea() { IsTeachArea = !selectitems.empty(); }
  bool CanBuild(const List<int>& keys) const {
    return std::all_of(selectitems.begin(), selectitems.end(), [&](int key) { return keys.Contains(key); });
  }
  bool CheckBlueprintKey(int /*key*/) const { return LATER("buildings that a tutorial asks for"); }
  void CheckTeachBlueprint() { LATER("buildings that a tutorial asks for"); }
};

}  // namespace Tolvaran
