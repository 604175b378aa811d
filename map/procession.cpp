/*
 * Brings a leader and then followers onto the map from one cell at its side, one follower in each
 * fixed step. The number still to come lives in the saved notes and not in the tasks, so
 * comeInProcession writes it, follow counts it down, and endProcession takes it up again after
 * loading.
 */
#include "map/procession.h"

#include "assets/tf_mgr.h"
#include "core/script/piles.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_dir.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "save/miscellaneous_save_mgr.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* ProcessionLeader = "NY_Shuyao";
constexpr int MostFollowers = 10;

struct Followers {  // still waiting at the edge of the map, behind their leader
  DataFactory& notes = *MiscellaneousSaveMgr::Instance->DataFactory;
  int count() const { return std::min(notes.GetInt("WuLongFollowers"), MostFollowers); }
  void set(int count) { notes.SetInt("WuLongFollowers", count); }
};

// The promise must have a name: it has to last until AddNpc has returned.
Npc* bringGuest(Map* map, const char* race, int key, const Object* announced) {
  const ScriptPiles::Fulfils promise(announced);
  return ThingMgr::Instance->AddNpc(race, key, map, g_emFightCamp::Friend);
}

Task<> follow(Ref<Map> map, int key, Ref<Object> announced) {
  // Asked again after each wait, since the world or its map may have changed meanwhile.
  while (World::Instance && World::Instance->map == map) {
    Followers waiting;
    if (waiting.count() <= 0) co_return;
    waiting.set(waiting.count() - 1);
    bringGuest(map, "NY_Jingguai", key, announced);
    co_await FixedStep();
  }
}

}  // namespace

Task<> comeInProcession(Ref<Map> map, Ref<Object> announced) {
  co_await FixedStep();
  int key = map->GetRandomSideKey(g_emThingDir::None);
  if (Ref leader = bringGuest(map, ProcessionLeader, key, announced)) {
    leader->AddModifier("SysNewYearHead");
    leader->AddSimpleActionCommand(5, "ksLRDL", TFMgr::Get("围观"), {});
  }
  // The better the sect's fengshui, the more come.
  const int rank = int(SchoolMgr::Instance->get_FengShui());
  // Rank 1 gives 10, rank 8 gives 3, and rank 0 gives 4. Written before the wait, so a save made
  // during it has the number.
  Followers().set(rank == 0 ? 4 : 11 - rank);
  co_await FixedStep(10);
  co_await follow(map, key, announced);
}

Task<> endProcession(Ref<Map> map) {
  co_await FixedStep();  // until the loaded game begins
  int key = 0;
  // The rest come in where the leader stands now; without a leader key stays 0 and nobody comes.
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->RaceDefName == ProcessionLeader) key = npc->Key;
  if (key > 0) co_await follow(map, key, make<Object>());
}

}  // namespace Tolvaran
