// Operations that are declared and not built yet.
#include "things/spirits/tong_ling_mgr.h"

namespace Tolvaran {

void TongLingData::AddMemery(const Str&, int) { LATER("tong ling data: add memery"); }
void TongLingMgr::Step(float) { LATER("tong ling mgr: step"); }
void TongLingMgr::Save(SL_GAME*) { LATER("tong ling mgr: save"); }
void TongLingMgr::AfterLoad(SL_GAME*) { LATER("tong ling mgr: after load"); }
bool TongLingMgr::IsJingGuai(int) const { return LATER("tong ling mgr: is jing guai"); }
Thing* TongLingMgr::GetThing(int) { return LATER("tong ling mgr: get thing"); }
TongLingData* TongLingMgr::SetItemTongLing(int, float, TongLingType, float, int, const Str&) {
  return LATER("tong ling mgr: set item tong ling");
}
TongLingData* TongLingMgr::SetItemLife(int, bool) { return LATER("tong ling mgr: set item life"); }
void TongLingMgr::TriggerJingGuaiStory(const Str&, Thing*, bool, Thing*, const Value&, bool, bool) {
  LATER("tong ling mgr: trigger jing guai story");
}
void TongLingMgr::DoTongLingMove(Thing*, int) { LATER("tong ling mgr: do tong ling move"); }
bool TongLingMgr::JGTunShi(int, ItemThing*) { return LATER("tong ling mgr: jgtun shi"); }
void TongLingMgr::ZaoHuaSuTi(int) { LATER("tong ling mgr: zao hua su ti"); }
void TongLingMgr::SetName(Thing*, TongLingData*) { LATER("tong ling mgr: set name"); }
Npc* TongLingMgr::CreatTongLingNpc(int, g_emNpcSex, const Str&, const Str&, int) {
  return LATER("tong ling mgr: creat tong ling npc");
}
void TongLingMgr::ThongToHumanDeath(Npc*) { LATER("tong ling mgr: thong to human death"); }
int TongLingMgr::GetPutDownKeyForRuin(int, BuildingThing*) { return LATER("tong ling mgr: get put down key for ruin"); }
void TongLingMgr::giveReason(TongLingData*) { LATER("tong ling mgr: give reason"); }
void TongLingMgr::fallAsleep(int) { LATER("tong ling mgr: fall asleep"); }
void TongLingMgr::talk(TongLingData*) { LATER("tong ling mgr: talk"); }
void TongLingMgr::say(TongLingData*, Thing*, bool, bool) { LATER("tong ling mgr: say"); }
void TongLingMgr::announce(TongLingData*, Thing*) { LATER("tong ling mgr: announce"); }
void TongLingMgr::stepToHuman(float) { LATER("tong ling mgr: step to human"); }
void TongLingMgr::stepMoves(float) { LATER("tong ling mgr: step moves"); }
bool TongLingMgr::hop(Thing*) { return LATER("tong ling mgr: hop"); }
int TongLingMgr::moveTarget(Thing*) { return LATER("tong ling mgr: move target"); }
void TongLingMgr::moveThere(Thing*, int) { LATER("tong ling mgr: move there"); }
int TongLingMgr::awakeningStory(TongLingData*) const { return LATER("tong ling mgr: awakening story"); }
Thing* TongLingMgr::seedInstead(PlantThing*, int) { return LATER("tong ling mgr: seed instead"); }
Thing* TongLingMgr::putBuildingBack(BuildingThing*, int) { return LATER("tong ling mgr: put building back"); }

}  // namespace Tolvaran
