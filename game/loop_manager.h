#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// A manager whose work is done every LoopInterval game seconds. The waiting time is kept in saves.
class IManagerModule_LoopInterval : public IManagerModule {
  GAME_CLASS(IManagerModule_LoopInterval)
 public:
  float fNowWait = 0;
  bool ForceStepImmediately = false;  // works at the next step, whatever the waiting time

  void InitConfig() override { TryLoadSetting(false); }
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  virtual void OnStep(float dt) = 0;  // dt is the interval
  virtual float get_LoopInterval() const = 0;
  virtual bool get_IsLoadSetting() const { return true; }
  virtual void set_IsLoadSetting(bool) {}
  virtual bool get_NoFightMap() const { return false; }
  virtual bool get_NoFresh() const { return false; }
  virtual bool get_NoRPG() const { return false; }
  virtual void CheckSetting() {}
  virtual void LoadSetting() { set_IsLoadSetting(true); }

  void TryLoadSetting(bool force);

 protected:
  bool rests() const;
};

// The usual form. T declares `static Ref<T> Instance;`. Definitions are read once in the life of the program.
template <class T>
class LoopManager : public IManagerModule_LoopInterval {
 public:
  static inline bool IsTLoadSetting = false;

  void Init() override { T::Instance = static_cast<T*>(this); }
  void Destroy() override { T::Instance = nullptr; }
  bool get_IsLoadSetting() const override { return IsTLoadSetting; }
  void set_IsLoadSetting(bool v) override { IsTLoadSetting = v; }
};

}  // namespace Tolvaran
