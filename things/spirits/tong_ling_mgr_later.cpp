// Operations that are declared and not built yet.
#include "things/spirits/tong_ling_mgr.h"

namespace Tolvaran {

// The parameters carry no names because the body reads none of them; the text handed to LATER
// spells out the manager and the operation.
void TongLingMgr::TriggerJingGuaiStory(const Str&, Thing*, bool, Thing*, const Value&, bool, bool) {
  LATER("tong ling mgr: trigger jing guai story");
}
void TongLingMgr::ZaoHuaSuTi(int) { LATER("tong ling mgr: zao hua su ti"); }
void TongLingMgr::SetName(Thing*, TongLingData*) { LATER("tong ling mgr: set name"); }
Npc* TongLingMgr::CreatTongLingNpc(int, g_emNpcSex, const Str&, const Str&, int) {
  // The result of LATER becomes an Npc pointer here and an int or a Thing pointer further down, so
  // it has to convert to each of these return types.
  return LATER("tong ling mgr: creat tong ling npc");
}
void TongLingMgr::ThongToHumanDeath(Npc*) { LATER("tong ling mgr: thong to human death"); }
// Static, so it reaches the spirits only through Instance.
int TongLingMgr::GetPutDownKeyForRuin(int, BuildingThing*) { return LATER("tong ling mgr: get put down key for ruin"); }
void TongLingMgr::announce(TongLingData*, Thing*) { LATER("tong ling mgr: announce"); }
void TongLingMgr::stepToHuman(float) { LATER("tong ling mgr: step to human"); }
int TongLingMgr::awakeningStory(TongLingData*) const { return LATER("tong ling mgr: awakening story"); }
Thing* TongLingMgr::seedInstead(PlantThing*, int) { return LATER("tong ling mgr: seed instead"); }
Thing* TongLingMgr::putBuildingBack(BuildingThing*, int) { return LATER("tong ling mgr: put building back"); }

}  // namespace Tolvaran
