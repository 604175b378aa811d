#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

// What belongs to the player and not to a game, and lives as long as the program. The centre tells all of them of what
// happens; each overrides what it needs.
class DwyDataMgrBase : public Object {
  GAME_CLASS(DwyDataMgrBase)
 public:
  virtual bool get_PreInit() const { return false; }  // works before anybody has signed in
  virtual void OnInit() {}
  virtual void OnLocalSettingsReady() {}
  virtual void OnNetSettingLoaded() {}       // the player's records are read
  virtual void OnStep(float /*seconds*/) {}  // of real time
  virtual void OnLocalInit() {}              // a game begins
  virtual void Save(SL_GAME*) {}
  virtual void Load(SL_GAME*) {}
  virtual void AfterLoad(SL_GAME*) {}
  virtual void AfterLoad2(SL_GAME*) {}
};

class DwyDataMgrCenter : public Object {
  GAME_CLASS(DwyDataMgrCenter)
 public:
  static Ref<DwyDataMgrCenter> Instance;

  static void Create();  // once
  void PreInit();        // those that work before the sign-in
  void Init();           // the others
  static void Step(float seconds);
  void NoticeLocalSettingsReady();
  // Calls one of the hooks of every manager.
  template <class... P, class... A>
  void tell(void (DwyDataMgrBase::*hook)(P...), A... a) {
    for (auto& manager : mgrs) (manager->*hook)(a...);
  }

  List<Ref<DwyDataMgrBase>> mgrs;

  bool IsPreInit = false;
  bool IsAllInit = false;

 private:
  void InitMgrs(bool pre);
};

// Hands the happenings of a game on to the player's managers.
class GameSaveNoticeMgr : public IManagerModule {
  GAME_CLASS(GameSaveNoticeMgr)
 public:
  void InitConfig() override {}
  void Init() override { tell(&DwyDataMgrBase::OnLocalInit); }
  void Destroy() override {}
  void Save(SL_GAME* data) override { tell(&DwyDataMgrBase::Save, data); }
  void Load(SL_GAME* data) override { tell(&DwyDataMgrBase::Load, data); }
  void AfterLoad(SL_GAME* data) override { tell(&DwyDataMgrBase::AfterLoad, data); }
  void AfterLoad2(SL_GAME* data) override { tell(&DwyDataMgrBase::AfterLoad2, data); }

 private:
  template <class Hook, class... A>
  void tell(Hook hook, A... a) {
    if (DwyDataMgrCenter::Instance) DwyDataMgrCenter::Instance->tell(hook, a...);
  }
};

}  // namespace Tolvaran
