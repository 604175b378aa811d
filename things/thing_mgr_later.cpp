// Operations that are declared and not built yet.
#include "things/thing_mgr.h"

namespace Tolvaran {

Str ThingMgr::GetSpecialRandomName(ThingDef*, ThingDef*) { return LATER("thing mgr: get special random name"); }
Str ThingMgr::GetSpecialNameDesc(const Str&) { return LATER("thing mgr: get special name desc"); }
Ref<Object> ThingMgr::RandomArtData(const Str&) { return LATER("thing mgr: random art data"); }
Ref<Object> ThingMgr::GetArtData(const Str&, int) { return LATER("thing mgr: get art data"); }
ItemThing* ThingMgr::CreateItemThingByRewardInfo(RewardInfo*, int) {
  return LATER("thing mgr: create item thing by reward info");
}
ItemThing* ThingMgr::AddItemThingByRewardInfo(RewardInfo*, int, int) {
  return LATER("thing mgr: add item thing by reward info");
}
void ThingMgr::EquptNpcBodyPracticeSuperPart(Npc*) { LATER("thing mgr: equpt npc body practice super part"); }
void ThingMgr::CleanNpcMask(Npc*) { LATER("thing mgr: clean npc mask"); }

}  // namespace Tolvaran
