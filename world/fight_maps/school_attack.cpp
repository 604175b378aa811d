// A sect notices intruders at its seat, turns on them, and surrenders when its elders are beaten.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/tasks/coroutine.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/formations/zhen.h"
#include "practice/formations/zhen_mgr.h"
#include "story/events/game_event_mgr.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_thing.h"
#include "things/enums/zhen_state.h"
#include "things/fill_ling.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"
#include "world/fight_maps/fight_map_ids.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/fight_map_people.h"
#include "world/outer/place_def.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr int EldersWithoutFormation = 10;
constexpr int Immortal = int(g_emGongStageLevel::God2);

void attack(Npc* npc, Npc* target) {
  npc->FightWith(target);
  npc->FightBody->AutoNext = true;
}

// Runs on for seconds after BeginSchoolAttack() has returned, so it holds its parameters by value
// and looks at each disciple again when his turn comes. Whoever is down or already fighting is
// passed over without a pause. Once the target can't act, nobody further is sent.
Task<> sendOneByOne(List<Ref<Npc>> disciples, Ref<Npc> target) {
  for (int i = 0; i < disciples.Count(); ++i) {
    Ref<Npc> npc = disciples[i];
    if (!npc->IsValid || !npc->get_CanDoAction() || npc->FightBody->IsFighting) continue;
    if (!target || !target->IsValid || !target->get_CanDoAction()) co_return;
    attack(npc, target);
    co_await Seconds(1);
  }
}

// Null means that there is no formation to stand in: no school, a school of body practice, or no
// shape given. A shape that can't be parsed is logged and treated the same way, so the attack goes
// on with elders who fight singly.
List<Ref<Node>> formationOf(SchoolData* school) {
  if (!school || school->BodyPractice || school->ZhenInfo.empty()) return nullptr;
  try {
    return ZhenMgr::Instance->ShapeInfo2Nodes(school->ZhenInfo);
  } catch (const std::invalid_argument& fault) {
    KLog::Err("The formation {0}: {1}", school->ZhenName, fault.what());
    return nullptr;
  }
}

// The core, or null if they can't stand in it.
Npc* standInFormation(SchoolData* school, const List<Ref<Npc>>& elders) {
  constexpr float LingOfTheMountain = 5000000;
  List<Ref<Node>> nodes = formationOf(school);
  if (nodes.empty() || elders.empty()) return nullptr;
  auto shape = make<ZhenShape>();
  shape->ShapeName = school->ZhenName;
  shape->Enemy = 1;
  ZhenMgr::Instance->SetShapeNode(shape, nodes);
  // The first elder's maximum is raised before fillLing() is called, so that the filling can count
  // on the new maximum.
  elders[0]->PropertyMgr->ModifierProperty("NpcLingMaxValue", LingOfTheMountain);
  fillLing(elders[0]);
  Ref<Zhen> formation = ZhenMgr::Instance->CreateZhen(false, shape, elders);
  return formation ? formation->coreNpc.get() : nullptr;
}

// The building can be missing, gone or out of order by now, and then nothing happens. Otherwise it
// changes sides first, and gets the command to open if its state is no later than WaitClose.
void raiseDefence(int buildingID) {
  auto building = as<BuildingThing>(ThingMgr::Instance->FindThingByID(buildingID));
  if (!building || !building->IsValid || !building->CheckWorkingAfterPutdown()) return;
  building->SetCamp(g_emFightCamp::Enemy);
  if (auto defence = as<BuildingHelperZhen>(building->Helper); defence && defence->State <= ZhenState::WaitClose)
    defence->OpenCMD();
}

}  // namespace

// --- Being noticed ---

void FightMapMgr::SetNpcEyeLevel(Npc* npc, int level) {
  // The exchange returns the old level, so the event goes out on a change and not at each check.
  if (std::exchange(npc->EnemyEyeLevel, level) != level)
    EventMgr::Instance->EventTrigger(g_emEvent::UpdateThingHUD, npc, {false});
}

// Somebody who doesn't hide is noticed with chance 1. For a hidden one, a lead in stages
// multiplies his sneak value: 2 stages ahead give 2, equal stages 1, 2 stages behind 0.25. Each
// unit of distance beyond 10 takes off another 0.03. With equal stages, a sneak value of 10 and
// distance 10, the chance is (30 - 10) / 100 = 0.2; at distance 20 it is -0.1, which gives level
// 1.
void FightMapMgr::GetEyeLevel(Npc* npc, Npc* tnpc, Out<float> rate, Out<int> eyelevel) {
  constexpr float Slight = 0.025f;
  float chance = 1;
  if (npc->IsInConcealment()) {
    int ahead = npc->get_LogicStage() - tnpc->get_LogicStage();
    float edge = ahead >= 1 ? float(ahead) : std::exp2(float(ahead));
    float far = GridMgr::Inst->Distance(npc->Key, tnpc->Key);
    chance = (30 - edge * npc->GetProperty("NpcFight_SneakValue") - 3 * (far - 10)) / 100;
  }
  rate = chance;
  eyelevel = chance <= 0 ? 1 : chance <= Slight ? 2 : 3;
}

// Null for an empty list. AutoAttackCheck() doesn't ask with one: without watchers it either
// returns early or, under NoEnemy, leaves each intruder before this call. Of several equally near,
// the first in the list wins.
Npc* FightMapMgr::GetNearest(int key, const List<Ref<Npc>>& npcs) {
  if (npcs.empty()) return nullptr;
  return *std::ranges::min_element(npcs, {}, [&](auto& npc) { return GridMgr::Inst->sqrDistance(key, npc->Key); });
}

void FightMapMgr::AutoAttackCheck() {
  if (attackhappen || !isDefendedSeat()) return;
  List<Ref<Npc>> watchers = npcsOf(AllSchoolNpcInMap);
  watchers.RemoveAll([](auto& npc) { return !npc->get_IsDisciple() || !npc->get_CanDoAction(); });
  if (watchers.empty() && !MainMap->NoEnemy) return;
  for (auto& npc : npcsOf(PlayerAttackNpcs)) {
    if (!npc->get_CanDoAction()) continue;
    // Here the level is just 1 on guarded ground and 0 off it, with no roll of the dice. Under
    // NoEnemy it stays at that for everybody, so no attack starts from here.
    if (bool guarded = isOnGuardedGround(npc); !guarded || MainMap->NoEnemy) {
      SetNpcEyeLevel(npc, guarded);
      continue;
    }
    float chance = 0;
    int eye = 0;
    GetEyeLevel(npc, GetNearest(npc->Key, watchers), chance, eye);
    SetNpcEyeLevel(npc, npc->IsInConcealment() ? eye : 0);
    // The first intruder noticed ends the check, because the attack turns the whole seat hostile.
    // A chance of 0 or less is never rolled.
    if (chance > 0 && World::RandomRate(chance)) return BeginSchoolAttack(npc, false);
  }
}

// --- The attack ---

Npc* FightMapMgr::CreateElderNpcBySeed(int seed) {
  // Null if no elder comes of the seed, which both callers pass over. The elder isn't yet among
  // AllSchoolNpcInMap; raiseElders() enters him there and sets his school.
  Npc* elder = SchoolPower::CreateElderNpcBySeed(seed, 0);
  if (!elder) return nullptr;
  Map* map = World::Instance->map;
  elder->EnemyType = g_emEnemyType::Defender;
  NpcMgr::Instance->AddNpc(elder, 0, map, g_emFightCamp::Enemy);
  FightMapPeople::setToDefend(elder);
  elder->SetPostion(map->GetRandomWalkableInMap());
  return elder;
}

void FightMapMgr::NoOpenBorderAttack() {
  auto intruders = World::Instance->map->Things->GetPlayerActiveNpcs();
  if (intruders.empty() || !isVisiting()) return;
  Ref<Npc> first = intruders[0];
  // A place with a school of its own answers with the full attack, and the warning given here gets
  // it past the check on EnemySchool. Elsewhere a single immortal is asked for and sent at the
  // first intruder.
  if (visitedPlace()->School > 0) return BeginSchoolAttack(first, true);
  for (int seed : SchoolGlobleMgr::Instance->GetRandomSchoolNpcIndex(MapSchool, 1, Immortal, Immortal))
    if (Npc* elder = CreateElderNpcBySeed(seed)) elder->FightWith(first);
}

// Can be called many times during one attack. Warning stays set once it has been raised, by this
// call or by a theft or blow in the visit code. After a surrender nothing more begins.
void FightMapMgr::BeginSchoolAttack(Npc* t, bool warning) {
  if (!IsSchoolCore) return;
  Warning |= warning;
  if ((!Warning && !EnemySchool) || IsSubmission) return;
  bool first = !std::exchange(alreadymakedn, true);  // at once: their blows come back here
  // Looked up on the first call alone. Later calls therefore get no formation, leave
  // kill2submissionNpc as it is and raise no elders.
  SchoolData* school = first ? SchoolGlobleMgr::Instance->GetSchoolData(MapSchool) : nullptr;
  // A formation needs one elder for each node: a shape with 7 nodes asks for 7 elders, no shape
  // for 10.
  int nodes = formationOf(school).Count(), elderCount = nodes > 0 ? nodes : EldersWithoutFormation;
  bool tracked = school && school->BodyPractice;
  // Null and empty differ here. Null means that deaths don't decide the surrender; a set that has
  // become empty means that the last one who had to fall has fallen, and NpcBeKill() then calls
  // Submission().
  if (tracked) kill2submissionNpc = Set<int>::make();
  attackhappen = true;

  auto elders = List<Ref<Npc>>::make(), disciples = List<Ref<Npc>>::make();
  for (auto& npc : npcsOf(AllSchoolNpcInMap)) {
    npc->SetCamp(g_emFightCamp::Enemy);
    if (tracked && npc->bDaNeng && !npc->get_InZhen() && !npc->get_IsDeath()) kill2submissionNpc.Add(npc->ID);
    // Those who can't act or are fighting already have changed sides above, but get no new orders.
    if (!npc->get_IsDisciple() || !npc->get_CanDoAction() || npc->FightBody->IsFighting) continue;
    // Places for elders are limited: with 12 who qualify and 10 places, the last 2 go among the
    // disciples. Of those already standing in a formation, its core alone is told to fight.
    if (!npc->get_InZhen())
      (npc->bDaNeng && elders.Count() < elderCount ? elders : disciples).Add(npc);
    else if (npc->HasSpecialFlag(g_emNpcSpecailFlag::Is_ZhenCore))
      npc->FightWith(t);
  }
  // Where deaths are being counted, the disciples aren't sent out one by one.
  if (!kill2submissionNpc) KCoroutine::StartCoroutine(sendOneByOne(disciples, t));
  if (first) raiseElders(elders, elderCount, school, t);
  raiseDefence(ZhenID);
}

// Makes up the number that BeginSchoolAttack() asked for: with 10 wanted and 7 at hand, 3 seeds
// are drawn. Fewer may come of it, since a seed that yields nobody is skipped.
void FightMapMgr::raiseElders(List<Ref<Npc>> elders, int count, SchoolData* school, Npc* target) {
  constexpr int InSeclusion = 200;  // where their numbers begin
  bool seated = MapSchool == visitedPlace()->School;
  int missing = count - elders.Count();
  if (missing > 0)
    for (int seed : SchoolGlobleMgr::Instance->GetRandomSchoolNpcIndex(MapSchool, missing, Immortal, Immortal, {},
                                                                       InSeclusion, seated)) {
      Npc* elder = CreateElderNpcBySeed(seed);
      if (!elder) continue;
      elder->SchoolID = MapSchool;
      elders.Add(elder);
      // Entered here so that later calls of BeginSchoolAttack() and Submission() reach the new
      // elder too. Where deaths are counted, he also has to fall before the seat surrenders.
      AllSchoolNpcInMap.Add(elder->ID);
      if (kill2submissionNpc) kill2submissionNpc.Add(elder->ID);
    }
  // In a formation the order goes to the core alone. If none could be formed, each elder attacks
  // for himself.
  if (Npc* core = standInFormation(school, elders)) return attack(core, target);
  for (auto& elder : elders) attack(elder, target);
}

// Gives an empty list, not null, when nobody stands by the victim. The victim must exist, as his
// school is read unchecked.
List<Ref<Npc>> FightMapMgr::whoStandsBy(Npc* victim) {
  auto people = List<Ref<Npc>>::make();
  if (!isVisiting() || !Instance->isDefendedSeat() || victim->SchoolID != Instance->MapSchool) return people;
  for (auto& npc : npcsOf(Instance->AllSchoolNpcInMap))
    if (npc->get_CanDoAction()) people.Add(npc);
  return people;
}

// --- Its end ---

void FightMapMgr::Submission() {
  constexpr float ForEver = -1;
  if (!isDefendedSeat()) return;
  // Set before anything else changes, so that a blow arriving from now on is turned away by
  // BeginSchoolAttack().
  IsSubmission = MainMap->Submission = true;
  GameWatch::Instance()->PlayBGM("bgmZF");
  for (auto& npc : npcsOf(AllSchoolNpcInMap)) {
    // Whoever is down keeps his camp and whatever he was doing.
    if (!npc->get_CanDoAction()) continue;
    npc->SetCamp(g_emFightCamp::Friend);
    npc->FightBody->InterruptFight();
    const char* bow = npc->get_LogicStage() > 0 ? "dazuo" : "ketou";
    npc->JobEngine->BeginJobImmediately(newJob<JobIdle>(ForEver, bow, TFMgr::Get("臣服")));
  }
  if (auto defence = as<BuildingThing>(ThingMgr::Instance->FindThingByID(ZhenID)); defence && defence->IsValid)
    defence->SetCamp(g_emFightCamp::Friend);
  // AutoAttackCheck() no longer touches these levels once an attack has happened, so the last one
  // shown would stay over their heads.
  for (auto& npc : npcsOf(PlayerAttackNpcs)) {
    SetNpcEyeLevel(npc, 0);
    if (npc->FightBody->IsFighting) npc->FightBody->InterruptFight();
  }
  SchoolGlobleMgr::Instance->GetSchoolPower(MapSchool)->Submission();
  World::Instance->map->SetNoFog();
  GameEventMgr::Instance->TriggerEvent(EventId::SectSurrenders, nullptr,
                                       SchoolGlobleMgr::Instance->GetSchoolName(MapSchool));
}

}  // namespace Tolvaran
