#include "online/dwy_data_mgr_center.h"

#include "core/log/log.h"
#include "online/player_cosmetics_mgr.h"
#include "online/player_data_mgr.h"

namespace Tolvaran {

Ref<DwyDataMgrCenter> DwyDataMgrCenter::Instance;

void DwyDataMgrCenter::Create() {
  if (Instance) return;
  Instance = new DwyDataMgrCenter;
  Instance->mgrs = {PlayerDataMgr::Instance(), PlayerCosmeticsMgr::Instance()};
}

void DwyDataMgrCenter::Init() {
  for (auto& manager : mgrs) {
    try {
      manager->OnInit();
    } catch (const std::exception& e) {
      KLog::Err("Mgr:{0} 初始化失败:{1}", manager->getClass()->shortName(), e.what());
    }
  }
  isInit_ = true;
}

void DwyDataMgrCenter::Step(float seconds) {
  if (Instance && Instance->isInit_) Instance->tell(&DwyDataMgrBase::OnStep, seconds);
}

void DwyDataMgrCenter::NoticeLocalSettingsReady() { tell(&DwyDataMgrBase::OnLocalSettingsReady); }

}  // namespace Tolvaran

#include "online/dwy_data_mgr_center.inc"
