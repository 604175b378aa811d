/*
 * Turns the movement, searching, exploring and leaving of NPCs into jobs. Each Check either looks
 * up a fitting order and returns a job bound to it, or judges by the state of the NPC alone, as
 * leaving does; null means that the behaviour has nothing to offer. Exploring is the longest path:
 * it starts a search for the edge of the dark, sends the NPC for food and water while any is
 * lacking and to be found, and explores after that.
 */
#include "work/behaviours/move_behaviours.h"

#include "core/tasks/coroutine.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing.h"
#include "things/things_bag.h"
#include "work/behaviours/find.h"
#include "work/jobs/exploring_jobs.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/leaving_jobs.h"
#include "work/jobs/new_job.h"
#include "work/jobs/water_jobs.h"
#include "work/orders/command_mgr.h"
#include "work/orders/need_commands.h"
#include "work/water.h"
#include "world/rpg/rpg_defs.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

Ref<JobBase> BehaviourMoveTo::Check(Npc* npc, int, bool) { return jobForOwn(npc, {{"MoveTo", "JobMoveTo"}}); }

Ref<JobBase> BehaviourGoMapExplore::Check(Npc* npc, int, bool) {
  return jobForOwn(npc, {{"GoMapExplore", "JobLeave2Explore"}});
}

Ref<JobBase> BehaviourGotoAndStay::Check(Npc* npc, int seachr, bool) {
  // The kinds are tried in list order, so an order of an earlier kind wins over a nearer one of a
  // later kind.
  for (auto& type : CommandMgr::GotoAndStayCmd)
    if (auto job = jobForNearest(npc, seachr, type, "JobGotoAndStay")) return job;
  return nullptr;
}

Ref<JobBase> BehaviourSeach::Check(Npc* npc, int seachr, bool) {
  Fn<bool(Command*)> later;
  // Only disciples who aren't attacking the player get the age test; for all others the filter
  // stays empty.
  if (npc->Rank == g_emNpcRank::Disciple && npc->EnemyType != g_emEnemyType::PlayerAttacker)
    later = [](Command* cmd) { return oldEnough(cmd); };
  Command* cmd = nearestOrder(npc, seachr, "Seach", {.test = later});
  return cmd ? newJob(as<Npc>(cmd->get_OwnerThing()) ? "JobSeachNpc" : "JobSeachItem", cmd) : nullptr;
}

// Tells JobObtainThing how to read the source beside it: a thing for the first two, a grid key for
// ACell.
enum Source { AnItem, ABuilding, ACell };

static Ref<JobBase> obtain(Command* cmd, Source kind, const Value& source, int count) {
  return newJobFor<JobObtainThing>(cmd, false, kind, source, count);
}

// A building with water rules out the search for items, yet open water still comes before it. So
// with a building the order is terrain, then building; without one it is item, then terrain, then
// null.
static Ref<JobBase> obtainWater(Npc* npc, Command* cmd, int need) {
  auto map = npc->get_map();
  auto building = map->Things->FindBuilding(npc, 100, "Water", {.free = true, .best = true, .test = hasWater});
  if (!building)
    if (auto item = map->Things->FindItem(npc, 9999, {}, 0, false, "Water", 0, 9999, eatableFor(npc)))
      return obtain(cmd, AnItem, item, need);
  if (int key = map->Terrain->FindTerrain(npc->Key, seenWater(map), g_emPathEndMode::OnPos); key > 0)
    return obtain(cmd, ACell, key, need);
  return building ? obtain(cmd, ABuilding, building, need) : nullptr;
}

// --- Exploring: with something to eat and drink ---

Ref<JobBase> BehaviourExplore::Check(Npc* npc, int seachr, bool) {
  Command* cmd = nearestOrder(npc, seachr, "Explore");
  if (!cmd) return nullptr;
  // The search may spread over several steps, so the job returned below can begin before
  // Param::EdgeOfDark is set.
  KCoroutine::StartCoroutine(FindPath(cmd, npc));
  // One portion is enough: with none in the bag need is 1, with three it is -2 and nothing is
  // fetched. If no food is found, he goes without.
  if (int need = 1 - npc->Bag->GetItemCountByTag("Food", 0, 9999, eatableFor(npc)); need > 0)
    if (auto item = npc->get_map()->Things->FindItem(npc, 9999, {}, 0, true, "Food", 0, 9999, eatableFor(npc)))
      return obtain(cmd, AnItem, item, need);
  if (int need = 1 - npc->Bag->GetItemCountByTag("Water", 0, 9999, eatableFor(npc)); need > 0)
    if (auto job = obtainWater(npc, cmd, need)) return job;
  return newJobFor<JobExplore>(cmd);
}

Task<> BehaviourExplore::FindPath(Ref<Command> cmd, Ref<Npc> npc) {
  constexpr int Most = 961;
  int origin = cmd->get_GridKey(), best = 0;
  auto map = npc->get_map();
  auto grid = GridMgr::Inst.get();
  auto dark = [map, grid](int x, int y) { return map->IsInDark(grid->P2Key(x, y), true); };
  // Candidates are tried along the spiral around the order's cell until one has a path. A best of
  // 0 can mean "none yet" because keys below 1 are skipped.
  for (int i = 0; i < std::min(Most, grid->spiralLength()) && !best; ++i) {
    int key = grid->Base50ToKey(origin, i);
    if (key < 1 || !map->CheckGridWalkAble(key)) continue;
    // A cell that fails this check costs neither a full path search nor a wait.
    if (map->CheckPath(npc->Key, key, g_emPathEndMode::OnPos, {.seen = false}) <= 0) continue;
    auto path = map->PathFind(npc->Key, key, false, /*fogpath=*/false, dark, false, /*free=*/true);
    co_await KWaitForFixedStep(1);
    if (!path.empty()) best = path.last();
  }
  // Written after a fruitless search too, so no result of an earlier one stays in the order.
  cmd->set(Param::EdgeOfDark, best);
}

static Ref<JobBase> leave(bool rob) { return newJob<JobLeaveMap>(rob); }

// --- Going home ---

Ref<JobBase> BehaviourLeaveMap::Check(Npc* npc, int, bool) {
  bool smart = npc->get_IsSmartRace();
  if (smart || (npc->get_IsEliteEnemy() && !npc->get_EliteEnemyStayInMap())) {
    if (npc->bDaNeng) {
      // With a maximum of 5000 he is spent at 50 or less, and then leaves even in the middle of a
      // fight. Otherwise he leaves when he neither fights nor finds a target.
      bool spent = npc->get_LingV() <= npc->get_MaxLing() * 0.01f;
      if (spent || (!npc->isFighting() && !npc->FightBody->FindNextTarget())) return leave(false);
      if (npc->get_JiangHuSeed() < 1) return nullptr;
    }
    bool enemy = npc->Camp == g_emFightCamp::Enemy;
    // An idle job instead of null keeps him here and also ends the engine's search for this round.
    if ((enemy && npc->FightBody->AttackWait > 0) || npc->HasSpecialFlag(Flag::NoLeaveMap)) return newJob<JobFree>();
    return leave(enemy && smart);
  }
  // Whoever is neither of a smart race nor an elite enemy free to go leaves by flag or by special
  // race.
  bool goes = npc->HasSpecialFlag(Flag::FLAG_ANIMAL_LEAVEMAP) || npc->get_RaceType() == g_emNpcRaceType::Special;
  return goes ? leave(false) : nullptr;
}

}  // namespace Tolvaran

#include "work/behaviours/move_behaviours.inc"
