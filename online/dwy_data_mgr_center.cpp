/*
 * Creates the list of the player's managers, starts them in two rounds and steps them. Create
 * comes first, then PreInit for those that work before the sign-in, then Init for the rest. In
 * each round the order of the list decides who goes first.
 */
#include "online/dwy_data_mgr_center.h"

#include "core/log/log.h"
#include "online/dwy_event_mgr.h"
#include "online/net_mgr.h"
#include "online/player_cosmetics_mgr.h"
#include "online/player_data_mgr.h"
#include "save/cloud_save_mgr.h"

namespace Tolvaran {

Ref<DwyDataMgrCenter> DwyDataMgrCenter::Instance;

void DwyDataMgrCenter::Create() {
  if (Instance) return;
  Instance = new DwyDataMgrCenter;
  Instance->mgrs = {DwyEventMgr::Instance(), PlayerDataMgr::Instance(),      CloudSaveMgr::Instance(),
                    NetMgr::Instance(),      PlayerCosmeticsMgr::Instance(), DwyMiscMgr::Instance()};
}

void DwyDataMgrCenter::PreInit() {
  InitMgrs(true);
  IsPreInit = true;
}

void DwyDataMgrCenter::Init() {
  InitMgrs(false);
  IsAllInit = true;
}

void DwyDataMgrCenter::InitMgrs(bool pre) {
  for (auto& manager : mgrs) {
    if (manager->get_PreInit() != pre) continue;
    // A manager that fails is logged and doesn't keep the later ones from starting; it is still
    // stepped afterwards.
    try {
      manager->OnInit();
    } catch (const std::exception& e) {
      KLog::Err("Mgr:{0} 初始化失败:{1}", manager->getClass()->shortName(), e.what());
    }
  }
}

void DwyDataMgrCenter::Step(float seconds) {
  if (!Instance || !Instance->IsPreInit) return;
  // Between PreInit and Init only the early managers run, as the others are not set up yet.
  for (auto& manager : Instance->mgrs)
    if (Instance->IsAllInit || manager->get_PreInit()) manager->OnStep(seconds);
}

void DwyDataMgrCenter::NoticeLocalSettingsReady() { tell(&DwyDataMgrBase::OnLocalSettingsReady); }

}  // namespace Tolvaran

#include "online/dwy_data_mgr_center.inc"
