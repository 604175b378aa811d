/*
 * Finds cells for jobs that move their worker, and wraps some of them in toils. Cells are integer
 * keys, and 0 stands for no cell. Searches give DoAroundKey a callback that returns false to stop,
 * and a CheckPath result above 0 means that the cell can be reached. Many of the choices are
 * random, so the same call may give another cell the next time.
 */
#include "work/jobs/job_func.h"

#include "assets/tf_mgr.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Dir = g_emGridDir;

// Tries one spot on each of the four sides, beginning with a random side, and takes a reachable
// cell within r of it. With size 100, a = 45 and start = 3 the spots are (45, 99), (0, 46), (99,
// 47) and (48, 0). Without a worker, the path is tested from the cell to home, which is where a
// visible player NPC last stood or else a random walkable cell.
int JobFunc::FindWalkableEdge(Npc* Worker, bool usetkeyasdef, int r) {
  auto grid = GridMgr::Inst.get();
  int size = grid->Size;
  int a = World::RandomRange(size * 3 / 10, size * 6 / 10), start = World::RandomRange(0, 4);
  auto map = Worker ? Worker->get_map() : World::Instance->map.get();
  int home = 0;
  for (auto& npc : map->Things->GetPlayerActiveNpcs())
    if (!home && npc->AtG && !npc->get_IsHide()) home = npc->LastWalkable;
  if (!home) home = map->GetRandomWalkAbleKeyinLifeArea();
  for (int j = 0; j < 4; ++j) {
    int side = (start + j) % 4, p = a + j;
    int x = side == 0 ? 0 : side == 1 ? size - 1 : p;
    int y = side == 2 ? 0 : side == 3 ? size - 1 : p;
    int found = 0;
    grid->DoAroundKey(grid->P2Key(x, y), r, [&](int, int key) {
      int way = Worker ? map->CheckPath(Worker, key, Mode_::OnPos, {.seen = false})
                       : map->CheckPath(key, home, Mode_::OnPos, {.seen = false});
      if (way > 0) found = key;
      return found == 0;
    });
    if (found > 0) return found;
  }
  return usetkeyasdef ? home : 0;
}

// Prefers the edge, then the cell the worker was born on. If neither can be reached, the worker
// gets an idle toil shown as digging its way out, so the list is never empty.
List<Ref<ToilBase>> JobFunc::GetLeaveMapToilList(Npc* Worker, int r) {
  int key = FindWalkableEdge(Worker, false, r);
  if (key < 1) {
    key = Worker->BornGrid;
    if (Worker->get_map()->CheckPath(Worker, key, Mode_::OnPos, {.seen = false}) < 1)
      return {new ToilIdle(5, false, TFMgr::Get("挖地离开"), "wakeng")};
  }
  return {ToilGoto::GotoGrid(key)};
}

// Falls back to the edge cell itself, walkable or not, when the search around it finds nothing.
int JobFunc::GetRandomSideKey(g_emThingDir dir) {
  auto map = World::Instance->map.get();
  int edge = map->GetRandomSideKey(dir), found = edge;
  GridMgr::Inst->DoAroundKey(edge, 50, [&](int, int key) {
    if (!map->CheckGridWalkAble(key)) return true;
    found = key;
    return false;
  });
  return found;
}

int JobFunc::RandomNearOkKey(Npc* Worker, int k) {
  std::vector<int> near;
  for (int key : GridMgr::Inst->GetNeighbor(k))
    if (Worker->get_map()->CheckPath(Worker, key, Mode_::OnPos, {.seen = Worker->get_IsPlayerThing()}) > 0)
      near.push_back(key);
  return near.empty() ? 0 : near[World::RandomRange(0, int(near.size()))];
}

// The animation is used only when no neighbouring cell can be reached and the worker idles
// instead.
ToilBase* JobFunc::GetRandomMoveNearToil(Npc* Worker, const Str& desc, const Str& ani) {
  int key = RandomNearOkKey(Worker, Worker->Key);
  if (key) return ToilGoto::GotoGrid(key, Mode_::OnPos, desc);
  return new ToilIdle(0.5f, false, desc, ani);
}

bool JobFunc::CheckGridWalkAble(Npc* npc, int p) { return npc->IsFlying || npc->get_map()->CheckGridWalkAble(p); }

// Only the signs of x and y count: x = 3, y = -1 tries RightDown, then Right, then Down.
int JobFunc::GetNextMove(Npc* npc, int key, int x, int y, Out<Dir> nextdir) {
  Dir h = x > 0 ? Dir::Right : x < 0 ? Dir::Left : Dir::Null;
  Dir v = y > 0 ? Dir::Up : y < 0 ? Dir::Down : Dir::Null;
  auto cell = [key](Dir dir) { return dir == Dir::Null ? 0 : GridMgr::Inst->GetGrid(key, dir); };
  auto open = [npc](int k) { return k > 0 && CheckGridWalkAble(npc, k); };
  auto take = [&](Dir dir) {
    nextdir = dir;
    return cell(dir);
  };
  if (h == Dir::Null || v == Dir::Null) {
    Dir only = h == Dir::Null ? v : h;
    return open(cell(only)) ? take(only) : 0;
  }
  Dir across = x > 0 ? (y > 0 ? Dir::RightUp : Dir::RightDown) : (y > 0 ? Dir::LeftUp : Dir::LeftDown);
  // Two blocked cells at the sides close the diagonal between them, even if the cell beyond is
  // open; the result is then 0.
  bool squeezed = cell(h) > 0 && cell(v) > 0 && !open(cell(h)) && !open(cell(v));
  for (Dir dir : {across, h, v})
    if (open(cell(dir)) && !(dir == across && squeezed)) return take(dir);
  return 0;
}

int JobFunc::GetNextMove(Npc* npc, int key, int x, int y) {
  Dir dir{};
  return GetNextMove(npc, key, x, y, dir);
}

// True means that a walk to the leader was added. The job must be running by then, because AddToil
// asserts it.
bool JobFunc::RPG_FightFollow(JobBase* job) {
  if (!inAdventure() || !job->Worker->get_IsPlayerThing()) return false;
  constexpr float FarBehind = 10;
  Npc* leader = RPGMapMgr::leader();
  if (!leader || GridMgr::Inst->Distance(job->Worker->Key, leader->Key) <= FarBehind) return false;
  Vec3 place, face;
  leader->GetMoveDistancePosition(job->Worker.get(), place, face);
  job->AddToil(ToilGoto::GotoPosition({std::round(place.x), std::round(place.y)}));
  return true;
}

float JobFunc::GetThunderScale(Npc* npc, float N) {
  float luck = npc->PropertyMgr->get_Luck();
  return (1 + 0.125f * N) * (1.2f - 0.04f * luck) * (1 + npc->get_Practice()->thunderPenalty());
}

}  // namespace Tolvaran

#include "work/jobs/job_func.inc"
