#pragma once
#include "core/text/name_hash.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"

namespace Tolvaran {

// Whoever strolls walks slowly. The answer is how fast he could walk.
inline float setPace(Npc* npc, float most) {
  auto& properties = *npc->PropertyMgr;
  properties.SetPropertyOverwrite("MoveSpeed", std::min(npc->GetSpeed(/*skipLockMove=*/true), most));
  return properties.GetProperty(u"MoveSpeed"_hash, /*noow=*/true);
}

// An effect that begins or ends on the way changes his pace, too: else he would crawl on long after it.
inline void adjustPace(Npc* npc, Out<float> fullSpeed, float most) {
  auto& properties = *npc->PropertyMgr;
  auto speed = properties.GetGetPropertyData(u"MoveSpeed"_hash);
  if (!speed || speed->ow.isNull()) return;  // he has just stopped
  if (properties.GetProperty(u"MoveSpeed"_hash, /*noow=*/true) == fullSpeed) return;
  properties.RemovePropertyOverwrite("MoveSpeed");
  fullSpeed = setPace(npc, most);
}

}  // namespace Tolvaran
