#include "things/people_cells.h"

#include "game/stepping.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

const std::vector<int>& PeopleCells::get() {
  auto& people = ThingMgr::Instance->NpcList;
  if (known_ && cells_.size() == size_t(people.Count())) return cells_;
  cells_.clear();
  for (auto& npc : people) cells_.push_back(npc->Key);
  known_ = Stepping::now();
  return cells_;
}

void PeopleCells::moved(int from, int to) {
  constexpr int Leap = 2;  // rows; nobody walks so far more than two or three times in a step
  if (std::abs(to - from) > Leap * GridMgr::Inst->Size) forget();
}

}  // namespace Tolvaran
