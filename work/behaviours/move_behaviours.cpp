#include "work/behaviours/move_behaviours.h"

#include "assets/tf_mgr.h"
#include "core/tasks/coroutine.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_camp.h"
#include "fight/fight_body.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/enemy_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_race_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/enums/rpg_npc_ai_move_type.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/behaviours/find.h"
#include "work/behaviours/practice_behaviours.h"
#include "work/jobs/adventure_options.h"
#include "work/jobs/job_base.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/base_commands.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

Ref<JobBase> BehaviourMoveTo::Check(Npc* npc, int, bool) { return jobForOwn(npc, {{"MoveTo", "JobMoveTo"}}); }
Ref<JobBase> BehaviourGoMapExplore::Check(Npc* npc, int, bool) {
  return jobForOwn(npc, {{"GoMapExplore", "JobLeave2Explore"}});
}

Ref<JobBase> BehaviourGotoAndStay::Check(Npc* npc, int seachr, bool) {
  for (auto& type : CommandMgr::GotoAndStayCmd)
    if (auto job = jobForNearest(npc, seachr, type, "JobGotoAndStay")) return job;
  return nullptr;
}

Ref<JobBase> BehaviourSeach::Check(Npc* npc, int seachr, bool) {
  Fn<bool(Command*)> later;
  if (npc->Rank == g_emNpcRank::Disciple && npc->EnemyType != g_emEnemyType::PlayerAttacker)
    later = [](Command* cmd) { return oldEnough(cmd); };
  Command* cmd = nearestOrder(npc, seachr, "Seach", later);
  return cmd ? newJob(as<Npc>(cmd->get_OwnerThing()) ? "JobSeachNpc" : "JobSeachItem", cmd) : nullptr;
}

// --- Exploring: with something to eat and drink ---

static bool eatable(ItemThing* item) {
  auto food = item->def->Item ? item->def->Item->Food.get() : nullptr;
  return food && food->EatDirectable > 0;
}

enum Source { AnItem, ABuilding, ACell };

static Ref<JobBase> obtain(Command* cmd, Source kind, const Value& source, int count) {
  return newJob("JobObtainThing", cmd, {false, int(kind), source, count});
}

static Ref<JobBase> obtainWater(Npc* npc, Command* cmd, int need) {
  auto map = npc->get_map();
  auto filled = [](BuildingThing* b) {
    return b->def->Name != "WaterTank" || (b->Bag && b->Bag->GetItemCount("Item_Water") > 0);
  };
  auto building = map->Things->FindBuilding(npc, 100, "Water", 0, true, true, 0, 9999, filled);
  if (!building)
    if (auto item = map->Things->FindItem(npc, 9999, {}, 0, false, "Water", 0, 9999, eatable))
      return obtain(cmd, AnItem, item, need);
  auto isWater = [map](TerrainDef* ground, int key) {
    return ground && ground->get_IsWater() && !map->IsInDark(key, true);
  };
  if (int key = map->Terrain->FindTerrain(npc->Key, isWater, g_emPathEndMode::OnPos); key > 0)
    return obtain(cmd, ACell, key, need);
  return building ? obtain(cmd, ABuilding, building, need) : nullptr;
}

Ref<JobBase> BehaviourExplore::Check(Npc* npc, int seachr, bool) {
  Command* cmd = nearestOrder(npc, seachr, "Explore");
  if (!cmd) return nullptr;
  KCoroutine::StartCoroutine(FindPath(cmd, npc));
  if (int need = 1 - npc->Bag->GetItemCountByTag("Food", 0, 9999, eatable); need > 0)
    if (auto item = npc->get_map()->Things->FindItem(npc, 9999, {}, 0, true, "Food", 0, 9999, eatable))
      return obtain(cmd, AnItem, item, need);
  if (int need = 1 - npc->Bag->GetItemCountByTag("Water", 0, 9999, eatable); need > 0)
    if (auto job = obtainWater(npc, cmd, need)) return job;
  return newJob("JobExplore", cmd);
}

Task<> BehaviourExplore::FindPath(Ref<Command> cmd, Ref<Npc> npc) {
  constexpr int Most = 961;
  int origin = cmd->get_GridKey(), best = 0;
  auto map = npc->get_map();
  auto grid = GridMgr::Inst.get();
  auto dark = [map, grid](int x, int y) { return map->IsInDark(grid->P2Key(x, y), true); };
  for (int i = 0; i < std::min(Most, grid->spiralLength()) && !best; ++i) {
    int key = grid->Base50ToKey(origin, i);
    if (key < 1 || !map->CheckGridWalkAble(key)) continue;
    if (map->CheckPath(npc->Key, key, g_emPathEndMode::OnPos, false, false) <= 0) continue;
    auto path = map->PathFind(npc->Key, key, false, false, dark, false, true);
    co_await KWaitForFixedStep(1);
    if (!path.empty()) best = path.last();
  }
  cmd->set_WorkParam0(best);
}

// --- Going home ---

static Ref<JobBase> leave(bool rob) { return newJob("JobLeaveMap", nullptr, {rob}); }

Ref<JobBase> BehaviourLeaveMap::Check(Npc* npc, int, bool) {
  bool smart = npc->get_IsSmartRace();
  if (smart || (npc->get_IsEliteEnemy() && !npc->get_EliteEnemyStayInMap())) {
    if (npc->bDaNeng) {
      bool spent = npc->get_LingV() <= npc->get_MaxLing() * 0.01f;
      if (spent || (!npc->isFighting() && !npc->FightBody->FindNextTarget())) return leave(false);
      if (npc->get_JiangHuSeed() < 1) return nullptr;
    }
    bool enemy = npc->Camp == g_emFightCamp::Enemy;
    if ((enemy && npc->FightBody->AttackWait > 0) || npc->HasSpecialFlag(Flag::NoLeaveMap)) return newJob("JobFree");
    return leave(enemy && smart);
  }
  bool goes = npc->HasSpecialFlag(Flag::FLAG_ANIMAL_LEAVEMAP) || npc->get_RaceType() == g_emNpcRaceType::Special;
  return goes ? leave(false) : nullptr;
}

// --- Formations and fights ---

Ref<JobBase> BehaviourInZhen::Check(Npc* npc, int, bool) {
  Zhen* formation = npc->get_InZhen() ? ZhenMgr::Instance->GetZhen(npc) : nullptr;
  return formation && formation->coreNpc != npc ? newJob("JobStayInZhen") : nullptr;
}

Ref<JobBase> BehaviourZhenAction::Check(Npc* npc, int seachr, bool) {
  if (npc->get_IsVistor()) return nullptr;
  Command* cmd = nearestOrder(npc, seachr, "ZhenAction");
  if (!cmd) cmd = nearestOrder(npc, seachr, "AlarmbellAction", {}, {}, false, false);
  return cmd ? newJob("JobSimpleAction", cmd) : nullptr;
}

Ref<JobBase> BehaviourFightWait::Check(Npc*, int, bool) {
  return newJob("JobWaitCMD", nullptr, {1.f, "Idle", TFMgr::Get("等候命令")});
}

// What the player has told the leader to do. An order to move goes first, except before a talk.
static Ref<JobBase> chosenOption(Npc* leader) {
  auto& adventure = *RPGMapMgr::Instance;
  Ref chosen = adventure.FindRPGOpt(leader);
  if (!chosen) return nullptr;
  RPG_InteractiveOpt* opt = chosen->opt;
  bool talk = opt->templateName == RPGMapMgr::DIALOG_OPT || opt->templateName == RPGMapMgr::DIALOG_OPT_NOTNPC;
  if (!talk && leader->get_MayMoveInRPG()) return adventure.RollbackDoingOpt(), nullptr;
  Thing* thing = ThingMgr::Instance->FindThingByID(chosen->thingid);
  if (!leader->IsFlying && thing->GetWalkAbleTouchGrid(leader, false, true, true) <= 0)
    return Stage::Get().ShowTip(TFMgr::Get("走不到那里。")), nullptr;
  auto& jobs = *JobMgr::Instance;
  RPGOptDef* def = opt->templateName.empty() ? nullptr : RPGMapMgr::Opts.get(opt->templateName).get();
  if (def && !def->BindSystemOpt.empty()) return jobs.CreateJob(def->BindSystemOpt, nullptr, {thing});
  if (!def && opt->scripttemplate.empty() && !opt->custom) return nullptr;
  int kind = def ? JobRPGOpt::Template : opt->scripttemplate.empty() ? JobRPGOpt::Custom : JobRPGOpt::ScriptTemplate;
  return jobs.CreateJob("JobRPGOpt", nullptr, {opt, thing->ID, kind});
}

Ref<JobBase> BehaviourRPGNpcAI::Check(Npc* npc, int, bool) {
  using Move = g_emRPGNpcAIMoveType;
  if (npc->get_IsPlayerThing()) {
    if (!npc->get_IsSelectInRPG()) return newJob("JobRPGPlayerMove");
    if (Ref<JobBase> job = chosenOption(npc)) return job;
    RPGMapMgr::Instance->GiveupDoingOpt();
    if (Ref<JobBase> magic = make<BehaviourAbsorbLing>()->Check(npc, 0, false)) return magic;  // ordered from the bar
    return newJob("JobRPGPlayerMove");
  }
  switch (npc->RPGAiMoveType) {
    case Move::Free: return newJob("JobFree");
    case Move::Patrol: return newJob("JobRPGAIPatrol");
    case Move::Route: return newJob(npc->RoutePath.empty() ? "JobRPGAIStay" : "JobRPGAIRoute");
    default: return newJob("JobRPGAIStay");
  }
}

// --- Actions, rituals, stories ---

Ref<JobBase> BehaviourSimpleAction::Check(Npc* npc, int seachr, bool) {
  if (npc->get_IsVistor()) return nullptr;
  if (GameWatch::Instance()->Mode == g_emGameMode::Fight && !npc->get_IsPlayerThing()) return nullptr;
  auto mine = [npc](Command* c) {
    if (static_cast<CommandSimpleAction*>(c)->Flag == "ThingStory") return true;
    Thing* owner = c->get_OwnerThing();
    if (!owner) return true;
    bool hostile = npc->Camp == g_emFightCamp::Player && owner->Camp == g_emFightCamp::Enemy;
    return !hostile && owner->StoryCMD == 0;
  };
  Command* cmd = nearestOrder(npc, seachr, "SimpleAction", mine, {}, false, false);
  if (!cmd) cmd = nearestOrder(npc, seachr, "MibaoChoosesAction", {}, {}, false, false);
  if (!cmd) cmd = nearestOrder(npc, seachr, "Linhunkaowen", {}, {}, false, false);
  return cmd ? newJob("JobSimpleAction", cmd) : nullptr;
}

Ref<JobBase> BehaviourSimpleCMDAction::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "GoWishDimu", "JobDiMuWish");
}
Ref<JobBase> BehaviourJGTunShi::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "JGTunShi", "JobJGTunShi");
}
Ref<JobBase> BehaviourSacrifice::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "Sacrifice", "JobSacrifice");
}
Ref<JobBase> BehaviourStudyThing::Check(Npc* npc, int, bool) {
  bool may = npc->get_ThinkableAnimal() && npc->HealthState == g_emNpcHealthState::Normal;
  return may ? jobForOwn(npc, {{"StudyThing", "JobStudyThing"}}) : nullptr;
}
Ref<JobBase> BehaviourNY_Jingguai::Check(Npc*, int, bool) { return newJob("JobFreeFollow"); }
Ref<JobBase> BehaviourNY_Zhuyao::Check(Npc* npc, int, bool) {
  return npc->HasSpecialFlag(Flag::FLAG_NYFOLLOW) ? newJob("JobFreePatrol") : nullptr;
}

}  // namespace Tolvaran

#include "work/behaviours/move_behaviours.inc"
