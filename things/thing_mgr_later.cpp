// Operations that are declared and not built yet.
#include "things/thing_mgr.h"

namespace Tolvaran {

ItemThing* ThingMgr::CreateItemThingByRewardInfo(RewardInfo*, int) {
  return LATER("thing mgr: create item thing by reward info");
}
ItemThing* ThingMgr::AddItemThingByRewardInfo(RewardInfo*, int, int) {
  return LATER("thing mgr: add item thing by reward info");
}

}  // namespace Tolvaran
