#include "things/crowd.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/stepping.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Between two steps everybody may change anything, so nothing stays known.
bool Crowd::gathers(int what) {
  if (!Stepping::now()) known_ = 0;
  bool knew = known_ & what;
  known_ |= what;
  return !knew;
}

const std::vector<int>& Crowd::cells() {
  if (gathers(Cells)) {
    cells_.clear();
    for (auto& npc : ThingMgr::Instance->NpcList) cells_.push_back(npc->Key);
  }
  return cells_;
}

void Crowd::moved(int from, int to) {
  constexpr int Leap = 2;  // rows; nobody walks so far more than two or three times in a step
  if (std::abs(to - from) > Leap * GridMgr::Inst->Size) changed();
}

bool Crowd::isHelpless(Npc* npc) {
  return !npc->get_IsSmartRace() || !npc->get_CanDoAction() || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_TREATSLEEP);
}

const std::vector<Npc*>& Crowd::helpless() {
  if (gathers(Helpless)) {
    helpless_.clear();
    for (auto& npc : ThingMgr::Instance->NpcList)
      if (isHelpless(npc)) helpless_.push_back(npc);
  }
  return helpless_;
}

bool Crowd::hasSights() {
  if (gathers(Sights)) {
    sights_ = false;
    for (auto& npc : ThingMgr::Instance->NpcList) sights_ |= npc->WantSee || npc->BodyPuppet;
  }
  return sights_;
}

}  // namespace Tolvaran
