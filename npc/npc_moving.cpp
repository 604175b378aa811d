// Walking, flying, leaping; standing where one can stay; being inside buildings or away from the map.
#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/damage_info.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_guard.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/fog_of_war.h"
#include "map/footprints.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/snow_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/leap_modifier.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "npc/stay_mark.h"
#include "npc/weapon_kind.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"
#include "save/player_settings.h"
#include "story/enums/mutation_state.h"
#include "story/events/map_story_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/crowd.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/jobs/job_mgr.h"
#include "work/toils/toil_base.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

constexpr const char* FlyingModifier = "SysFlyingModifier";
// FixCanNotStayKey holds the first against m_fStopTime and the second against m_fStopTime2, both
// summed up from dt.
constexpr float PatienceWhereNoneCanStay = 3, LongestIdle = 60;

// Parts are NPCs of their own, looked up by ID. One whose St is not 0, or whose NPC is no longer
// found, is passed over.
void eachWholePart(Npc* npc, const std::function<void(Npc*)>& use) {
  for (auto& [name, part] : npc->FightParts)
    if (part->St == 0)
      if (Npc* body = Npc::byId(part->ID)) use(body);
}

// NPCs that are on their way may find a better one now.
void lookForWayAgain(Npc* npc) {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  if (auto walk = as<ToilGoto>(job ? job->GetCurToil() : nullptr)) walk->FindPathFlag();
}

// Either the flag or the runtime setting is enough. The setting helps only the player's people,
// and only while the mutation state is Normal; without a MutationMgr it does nothing.
bool fliesWithHelp(const Npc* npc) {
  return npc->HasSpecialFlag(Flag::FLAG_ADDTIONFLY) ||
         (RuntimeVar::get_Var()->WorkerFlyable > 0 && npc->get_IsPlayerThing() && MutationMgr::Instance &&
          MutationMgr::Instance->GetModeType() == emMutationState::Normal);
}

// The race's ForbidFly holds back only elite enemies. Bosses, parts and NPCs with the flag are let
// through before it is asked. Among elites, power level 3 is enough and 2 is not.
bool leavesGroundByNature(Npc* npc) {
  return npc->get_IsBoss() || npc->get_IsPart() || npc->HasSpecialFlag(Flag::FLAG_FLYGAWALY) ||
         (npc->EliteEnemyData && npc->EliteEnemyData->nPowerLevel >= 3 && npc->get_Race()->ForbidFly < 1);
}

// Does nothing where the NPC can already stand. If no walkable cell lies within the radius, the
// NPC stays where it is.
void moveToWalkable(Npc* npc, int radius, bool noself = false) {
  Map* map = npc->get_map();
  if (!map || map->CheckGridWalkAble(npc->Key)) return;
  if (int key = map->GetWalkableAround(npc->Key, radius, noself); key > 0) npc->SetPostion(key);
}

}  // namespace

// Body practitioners and NPCs with LsInfo fly as fast as they walk. For the others Meridian
// decides: a value of 1 gives a speed of 8, and 0 still gives 3.
float Npc::GetFlySpeed() {
  if (get_GongKind() == g_emGongKind::Body || LsInfo) return std::max(GetProperty(u"MoveSpeed"_hash), 0.f);
  return 5 * PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Meridian) + 3;
}

float Npc::GetSpeed(bool skipLockMove) {
  // skipLockMove tells the speed the NPC would have if it were not locked.
  if (get_LockMove() && !skipLockMove) return 0;
  float base;
  if (IsFlying) {
    base = GetFlySpeed();
  } else {
    ItemThing* mount = NoRideHorse ? nullptr : GetHorseItem();
    Tolvaran::HorseData* horse = mount ? mount->GetHorseData() : nullptr;
    float raw = horse && horse->Speed > 0 ? horse->Speed : GetProperty(u"MoveSpeed"_hash);
    Map* m = get_map();
    int cost = m ? m->GetNodeWalkCost(Key) : 0;
    // The ground slows by 1.3 percent for each point of cost, down to half speed at most. A cost
    // of 20 leaves 74 percent; from 39 on it stays at 50 percent. In the air this does not count.
    base = std::max(raw, 0.f) * std::max(1 - 1.3f * cost / 100, 0.5f);
    // Water under a snow value of 200 or more is quicker to cross than bare ground.
    if (m && m->Snow && m->Snow->GetSnow(Key) >= 200)
      if (TerrainDef* ground = m->Terrain->GetTerrain(Key); ground && ground->get_IsWater()) base += 2;
  }
  // Added last, so it counts in full on slow ground and in the air alike.
  return base + GetProperty(u"NpcFight_MoveSpeedAdd"_hash);
}

// The order of the questions matters. The map's ban holds for everybody, bosses included. LsInfo
// then settles the matter by itself: a LingShouMove of 2 flies, 1 does not, and other values fly
// from grow level 2 on. Those who fly by nature are let through before animals, the carried,
// puppets and zombies are refused.
bool Npc::get_CanFly() {
  if (Map* m = get_map(); m && m->CantFly) return false;
  if (LsInfo) {
    int way = get_Race()->LingShouMove;
    return way == 2 || (way != 1 && GetLsGrowLevel() > 1);
  }
  if (leavesGroundByNature(this)) return true;
  if (get_RaceType() == g_emNpcRaceType::Animal || carried_ || get_IsPuppet() || get_IsZombie()) return false;
  return fliesWithHelp(this) || get_CanDoMagic();
}

// Only for the Body kind. Animals, carried ones, puppets and zombies are not refused outright as
// in get_CanFly; they fall through to the last question. The map's ban is not asked here, but
// EnterJumping asks get_CanFly and so meets it.
bool Npc::get_CanJump() {
  if (get_GongKind() != g_emGongKind::Body) return false;
  if (leavesGroundByNature(this)) return true;
  if (get_RaceType() != g_emNpcRaceType::Animal && !carried_ && !get_IsPuppet() && !get_IsZombie() &&
      (fliesWithHelp(this) || get_CanDoMagic()))
    return true;
  return get_IsLingShou();
}

// False only for a flying target when this NPC is on the ground, cannot fly and has no bow.
bool Npc::CheckFightFly(Npc* target) {
  return IsFlying || !target->IsFlying || get_CanFly() || weaponKindOf(*this) == g_emWeaponKind::Bow;
}

// Flying and jumping share IsFlying and the same modifier, so one cannot begin during the other.
// The parts are sent up after the body, and each asks for itself whether it can fly.
void Npc::EnterFlying() {
  if (get_JumpMove()) return EnterJumping();
  if (IsFlying || !get_CanFly()) return;
  if (!LsInfo) PlayAnimation("FlyEnter" + std::to_string(World::RandomRange(1, 7)));
  if (view) view->EnterFly();
  PropertyMgr->AddModifier(FlyingModifier);
  IsFlying = true;
  eachWholePart(this, [](Npc* part) { part->EnterFlying(); });
  // Comes after IsFlying is set, so that a new search already finds the NPC in the air.
  lookForWayAgain(this);
}

void Npc::LeaveFlying() {
  if (get_JumpMove()) return LeaveJumping();
  // An NPC with this flag does not come down this way.
  if (!IsFlying || HasSpecialFlag(Flag::FLAG_FLYGAWALY)) return;
  if (!LsInfo) PlayAnimation("Run");
  if (view) view->LeaveFly();
  PropertyMgr->RemoveModifier(FlyingModifier);
  IsFlying = false;
  LeaveFlyTime = World::Instance->get_TolSecond();
  // It may have been over a cell where nobody can stand, so it is put on walkable ground nearby.
  moveToWalkable(this, 10);
  eachWholePart(this, [](Npc* part) { part->LeaveFlying(); });
}

// Unlike EnterFlying, it plays no animation and tells the view nothing.
void Npc::EnterJumping() {
  if (IsFlying || !get_CanFly()) return;
  PropertyMgr->AddModifier(FlyingModifier);
  IsFlying = true;
  eachWholePart(this, [](Npc* part) { part->EnterJumping(); });
  lookForWayAgain(this);
}

void Npc::LeaveJumping() {
  if (!IsFlying) return;
  PlayAnimation("Run");
  if (view) view->LeaveJump();
  PropertyMgr->RemoveModifier(FlyingModifier);
  PropertyMgr->RemoveModifier(LeapModifier);  // it outlives a leap that an order has broken off
  IsFlying = false;
  // A fighter stays where the leap ended, even on a cell that is not walkable.
  if (!FightBody || !FightBody->IsFighting) moveToWalkable(this, 10);
  eachWholePart(this, [](Npc* part) { part->LeaveJumping(); });
}

void Npc::Face2Pos(int key, bool im) { Face2Pos(GridMgr::Inst->Grid2Pos(key), im); }
void Npc::Face2Pos(Vec3 pos, bool im) {
  if (view) view->Face2Pos(pos, im);
  Vec3 way = pos - Pos;
  // A position equal to the NPC's own gives no direction, so the old angle stays. Angles are
  // counted from the y axis towards x: a way of (0, 1) is 0 degrees, and (1, 0) is 90.
  if (way.x != 0 || way.y != 0) Ang = std::atan2(way.x, way.y) * 180 / float(M_PI);
}
void Npc::Face2Ang(float angle, bool im) {
  Ang = angle;
  if (view) view->Face2Pos(angle, im);
}
// The direction with value 1 is 0 degrees, and each further one adds 90, so 3 gives 180.
void Npc::Face2Dir(g_emThingDir dir, bool im) { Face2Ang((int(dir) - 1) * 90.f, im); }
// The reverse of Face2Pos: an angle of 90 gives (1, 0, 0). Sine belongs to x and cosine to y,
// because 0 points along y.
Vec3 Npc::get_Forword() const {
  float radians = Ang * float(M_PI) / 180;
  return {std::sin(radians), std::cos(radians), 0};
}

// --- From cell to cell ---

void Npc::OnMoved() {
  // Both clocks of FixCanNotStayKey start anew, since the NPC is not stuck while it moves.
  m_fStopTime = m_fStopTime2 = 0;
  OnMoved_RPG();
}

void Npc::OnChangePos() {
  Thing::OnChangePos();
  if (ZhenMgr::Instance && get_InZhen()) ZhenMgr::Instance->OnZhenNpcPosChange(this);
}

void Npc::OnChangeKey(int old) {
  if (isLoading()) return;
  Map* map = get_map();
  IsInAreaLife = map && (map->m_mapLifeAreaCount.ContainsKey(Key) || AreaMgr::Instance->CheckArea(Key, "Life"));
  if (EventOnChangeKey) EventOnChangeKey(Key);
  StayMark::end(this);
  // What follows concerns traces on the ground, which are left only on foot and on lit cells.
  if (!map || !map->IsInLight(Key) || IsFlying) return;

  if (PlayerSettings::GraphicsQuality.on()) showStep(*map, Key, Pos);
  TerrainDef* ground = map->Terrain->GetTerrain(Key);
  if (ground && ground->DustPower > 0) {
    // One step in ten on dusty ground loads the feet with its full DustPower.
    if (World::RandomRate(0.1f)) Dust = ground->DustPower;
    if (World::RandomRate(0.0001f)) ThingMgr::Instance->AddDust(Key);
  } else if (ground) {
    if (ground->IsFloor > 0) {
      // Clean feet dirty a floor once in a thousand steps. Dusty ones drop one unit in six steps
      // of ten, so a Dust of 3 is gone after about five floor cells.
      if (Dust < 1) {
        if (World::RandomRate(0.001f)) ThingMgr::Instance->AddDust(Key);
      } else if (World::RandomRate(0.6f)) {
        --Dust;
        ThingMgr::Instance->AddDust(Key);
      }
    }
    // Ground with a negative DustPower takes off whatever dust is still carried.
    if (ground->DustPower < 0) Dust = 0;
  }
  if (old > 0) map->Effect->AddEffect(old, g_emMapEffectKind::MoveLock, 1, 0, true);
  map->Effect->AddEffect(Key, g_emMapEffectKind::MoveLock, 1, 0, false);
  if (get_IsPlayerThing() && IsInAreaLife) map->AddWalkAbleCache(Key);
  if (EliteEnemyData && isFighting()) CutRemovePlantInCollider();
}

// The NPC must be on a map. Plants of kind Mine vanish at once, high plants are shown falling
// first, and other kinds stay.
void Npc::CutRemovePlantInCollider() {
  if (!ColliderData) return;
  for (int key : ColliderData->GetObstacle(Key)) {
    if (!GridMgr::Inst->KeyVaild(key)) continue;
    // Holds on to the plant, which is taken out of the map below and may have no other owner left.
    Ref<PlantThing> plant = as<PlantThing>(get_map()->Things->GetThingAtGrid(key, g_emThingType::Plant));
    if (!plant || !plant->def || !plant->def->Plant) continue;
    if (plant->def->Plant->Kind == g_emPlantKind::Mine) {
      ThingMgr::Instance->RemoveThing(plant);
    } else if (plant->def->Plant->Kind == g_emPlantKind::HighPlant) {
      plant->showFall();
      plant->get_IsAlive() ? plant->CutRemove() : ThingMgr::Instance->RemoveThing(plant);
    }
  }
}

bool Npc::CheckKeyStayOK(int key, bool checkg) {
  Map* map = get_map();
  if (key <= 0 || !map) return false;
  float most = GetPropertySecond(u"ToleranceTMax"_hash), least = GetPropertySecond(u"ToleranceTMin"_hash);
  auto bearable = [&](float t) { return t >= least && t <= most; };
  // With checkg, an unbearable cell is forgiven if the whole map is unbearable too, as moving
  // would not help. Someone who bears 0 to 40 may stay at -5 when the map has -10, but not when it
  // has 20.
  if (!bearable(map->GetTemperature(key)) && !(checkg && !bearable(map->GetGlobleTemperature()))) return false;
  // A guard must also stay within its area. An area that is no longer found binds nobody.
  if (GuardAreaId < 1) return true;
  AreaBase* area = AreaMgr::Instance->FindAreaByID(GuardAreaId);
  return !area || area->GridInArea(key);
}

// A monster walled in breaks out.
static void breakOut(Npc* monster) {
  JobNpcEngine* jobs = monster->JobEngine;
  // It has to be awake before it can break anything.
  if (monster->IsSleeping || jobs->IsInJob("JobYSSleep")) jobs->InterruptJob("System", true);
  if (!monster->AtRoom || monster->AtRoom->m_lisWalls.empty()) return;
  // A copy, because walls that fall may leave the room's own list during the loop.
  List<Ref<Thing>> walls = monster->AtRoom->m_lisWalls.copy();
  // The upper bound is left out: a room with ten walls loses one to four. Each pick is taken off
  // the copy, so no wall is hit twice, and a pick that is not a building ends it early.
  for (int n = World::RandomRange(1, std::min(walls.Count(), 5)); n > 0 && !walls.empty(); --n) {
    int i = World::RandomRange(0, walls.Count());
    Ref<Thing> wall = walls[i];
    walls.RemoveAt(i);
    if (!as<BuildingThing>(wall.get())) break;
    // Damage as high as the wall's full health, however much it has left.
    wall->ReduceDamage(wall->get_MaxHp(), monster, {}, g_emDamageSource::SkillAttack);
  }
  if (monster->view) monster->view->Say(TFMgr::Get("吼！"), 2);
}

// Called again and again with the time passed. It gathers how long the NPC has stood where it
// cannot stay, or has strolled on one cell, and then sends or puts it elsewhere. OnMoved sets both
// clocks back.
void Npc::FixCanNotStayKey(float dt) {
  if (Key != LastRenderKey || !get_CanDoAction() || get_IsBoss() || get_IsPart() || get_InZhen() ||
      HasSpecialFlag(Flag::FLAG_USEMAGIC))
    return;
  bool flee = RuntimeVar::get_Var()->OpenNpcLeaveDanger >= 1 && !get_IsRealPlayerThing();
  // Those who do not flee are left alone inside a building or in a room that is not connected.
  if (!flee && (InBuilding || (AtRoom && !AtRoom->get_IsConnected()))) return;
  static const Str strolling = "JobFree";
  bool idles = JobEngine->IsInJob(strolling);
  if (idles) m_fStopTime2 += dt;
  bool smart = get_IsSmartRace(), fightMap = World::Instance->GameMode == g_emGameMode::Fight;
  // Who cares about temperature and guard area. The player's people on a fight map do not. Of
  // those who flee, smart races and elites do; of the others, only smart ones whose job would keep
  // them on the cell.
  bool minds =
      (!fightMap || !get_IsPlayerThing()) && (flee ? smart || get_IsEliteEnemy() : smart && JobEngine->IsJobKeyStay());
  bool idledLong = idles && m_fStopTime2 > LongestIdle;
  // All is well on a walkable cell, unless the NPC has idled too long or minds the place and
  // cannot bear it.
  if (get_map()->CheckGridWalkAble(Key) && !idledLong && (!minds || CheckKeyStayOK(Key, true))) return;
  m_fStopTime += dt;
  if (get_IsPlayerThing() && inAdventure()) {
    m_fStopTime = 0;
    return;
  }
  // With a dt of 1, the third call reaches 3 and goes on.
  if (m_fStopTime < PatienceWhereNoneCanStay) return;
  // An escape already under way is not begun a second time. The clock is not set back here, so if
  // the escape ends without a move, the next call acts at once.
  for (const char* escape : {"JobGoToWalkable", "JobNpcLeaveDanger_Special", "JobLeaveMap"})
    if (JobEngine->IsInJob(escape)) return;
  m_fStopTime = 0;
  if (RaceDefName == "Boss_Zhulong" || RaceDefName == "SP_Zhulong") return;
  // These are put on a walkable cell directly, without a job. LastWalkable serves first; 0 means
  // there is none yet, and a random cell in the life area is taken.
  if (!GridMgr::Inst->KeyVaild(Key) || LsInfo) {
    if (LastWalkable == 0) LastWalkable = get_map()->GetRandomWalkAbleKeyinLifeArea();
    SetPostion(LastWalkable);
    return;
  }
  auto begin = [&](const char* job) { JobEngine->BeginJob(JobMgr::Instance->CreateJob(job)); };
  if (!flee) return begin("JobGoToWalkable");
  if (get_IsEliteEnemy())
    breakOut(this);
  else
    begin(fightMap ? "JobGoToWalkable" : "JobNpcLeaveDanger_Special");
  // A guard that is stuck while no fight is on looks for one.
  if (GuardAreaId >= 1 && !FightBody->IsFighting && as<AreaGuard>(AreaMgr::Instance->FindAreaByID(GuardAreaId)))
    if (Thing* target = FightBody->FindNextTarget()) FightWith(target);
}

void Npc::OpenFog(int key) {
  if (Map* m = get_map()) m->OpenFog(key, 1);
}

// --- Inside buildings ---

void Npc::JumpInBuilding(BuildingThing* b, int index, bool setpos) {
  // The former building is left first, while InBuilding and the index still belong to it. No move
  // to walkable ground is needed, as a new place follows.
  JumpOutFromBuilding(false);
  if (view) view->HorseLeave();
  InBuilding = b;
  m_nWorkSpaceIndex = index;
  b->NpcJumpIn(this, index);
  // Without setpos the NPC takes the work space but keeps its position and angle.
  if (!setpos) return;
  SetPostion(index);
  Pos = b->GetWorkSpacePos(index);
  Ang = b->GetWorkSpaceAng(index);
  if (!view) return;
  view->SetPostion(Pos);
  view->Face2Pos(Ang, true);
}

void Npc::JumpOutFromBuilding(bool movepos) {
  // InBuilding is cleared below, so this reference keeps the building alive until the end.
  Ref<BuildingThing> building = InBuilding;
  if (!building) return;
  if (view) view->HorseEnter();
  // The building needs the old index to free the right space, so it is told before the index
  // becomes -1.
  building->NpcJumpOut(this, m_nWorkSpaceIndex);
  m_nWorkSpaceIndex = -1;
  InBuilding = nullptr;
  if (movepos) moveToWalkable(this, 5, true);
}

// The two know each other by ID and not by pointer, so neither keeps the other alive.
void Npc::BindBodyBuilding(BuildingThing* building) {
  BodyBuildingID = building->ID;
  building->BodyNpcID = ID;
  raise(g_emEvent::RPGDoDeath);
}

// --- Away from the map, and back ---

static void leaveSight(Npc* npc) {
  npc->ClearDraw();
  npc->DoStopWorking();
  // The things are picked out of the slot before the NPC lets go of it. A Count of 0 has nothing
  // to pick out.
  if (SpaceThing* slot = npc->get_SpaceThing()) {
    if (npc->Count > 0) slot->PickOutThing(npc->Count);
    npc->set_SpaceThing(nullptr);
  }
  if (npc->FightBody) npc->FightBody->OnPickUp();
  npc->Hide = true;
  Crowd::changed();
  npc->FrishRender = false;
}
static void comeBack(Npc* npc) { npc->SetPostion(npc->Key, true); }

void Npc::EnterMapExplore() {
  SetSpecialFlag(Flag::FLAG_FIGHTHIDE, 1);  // a load comes here again
  leaveSight(this);
}
// Sets a second flag beside the hiding one. LeaveFightMapRealExplore takes both back, while
// LeaveMapExplore would leave this one standing.
void Npc::EnterFightMapRealExplore() {
  AddSpecialFlag(Flag::FLAG_FIGHTHIDE);
  SetSpecialFlag(Flag::EnterFightMapReal, 1000);
  leaveSight(this);
}

void Npc::LeaveMapExplore() {
  Hide = false;
  RemoveSpecialFlag(Flag::FLAG_FIGHTHIDE);
  comeBack(this);
  JobBase* job = JobEngine ? JobEngine->get_CurJob() : nullptr;
  // The toil that was current during the journey ends here. It is first forced into the running
  // state and then finished.
  if (Ref<ToilBase> toil = job ? job->GetCurToil() : nullptr) {
    toil->ForceSetRuning();
    toil->FinishToil(true);
  }
  if (!MapStoryMgr::Instance) return;
  // The flag lets the gold story be told once for each NPC. After that, as for everybody else, a
  // return has one chance in a thousand of the random one.
  if (get_Practice() && get_Practice()->GetGoldLevel() >= 1 && !HasSpecialFlag(Flag::FLAG_GLODTITLE)) {
    SetSpecialFlag(Flag::FLAG_GLODTITLE, 1);
    MapStoryMgr::Instance->TriggerStorySelection("Story_TitleGold", this);
  } else if (World::RandomRate(0.001f)) {
    MapStoryMgr::Instance->TriggerStorySelection("Story_TitleRandom", this);
  }
}

void Npc::LeaveFightMapRealExplore() {
  Hide = false;
  RemoveSpecialFlag(Flag::FLAG_FIGHTHIDE);
  RemoveSpecialFlag(Flag::EnterFightMapReal);
  comeBack(this);
  DropGrabJoiner();
  // Here the whole job is broken off, whereas LeaveMapExplore finishes only its current toil.
  if (JobEngine) JobEngine->InterruptJob("System", true);
}

}  // namespace Tolvaran
