/*
 * Runs a formation from both sides: the core that starts, rebuilds and fights with it, and the
 * members that hold their places. The core's jobs announce their stages by name through ZhenMgr,
 * and JobStayInZhen queues such named events until ToilStayInZhen turns them into animations.
 * While taking their places, members are moved by the core's toil: their true position goes to the
 * core, and a model offset shows them at their node. In a fight the core chooses its next toil
 * whenever one ends.
 */
#include "work/jobs/formation_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_dir.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "practice/formations/zhen_mgr.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;

// --- The core begins ---

static AreaRoom* roomAt(int key) { return as<AreaRoom>(AreaMgr::Instance->CheckArea(key, "Room")); }

// Gives the cells before and behind a door. A door at (5, 3) facing Up or Down gives (5, 4) and
// (5, 2), otherwise (4, 3) and (6, 3). Either may lie off the map, so the caller tests the keys.
static std::pair<int, int> sidesOf(Thing* door, g_emThingDir dir) {
  GridMgr& grid = *GridMgr::Inst;
  int x, y;
  grid.Key2P(door->Key, x, y);
  if (dir == g_emThingDir::Up || dir == g_emThingDir::Down) return {grid.P2Key(x, y + 1), grid.P2Key(x, y - 1)};
  return {grid.P2Key(x - 1, y), grid.P2Key(x + 1, y)};
}

// Searches from room to room through the doors for a walkable cell that is in no room. Gives the
// worker's own cell if it is already outside, and -1 if no door leads out. The room pushed last is
// searched first, so the cell found need not be the nearest.
int JobZhenStart::GetWorkerMoveToSpace() const {
  AreaRoom* first = roomAt(Worker->Key);
  if (!first) return Worker->Key;
  std::vector<AreaRoom*> open{first}, seen;
  while (!open.empty()) {
    AreaRoom* room = open.back();
    open.pop_back();
    // One side of a door is usually the room just searched, so without this test two joined rooms
    // would be searched for ever.
    if (std::find(seen.begin(), seen.end(), room) != seen.end()) continue;
    seen.push_back(room);
    for (auto& door : room->m_lisDoors) {
      auto building = as<BuildingThing>(door);
      auto part = building ? as<BuildingHelperDoor>(building->Helper) : nullptr;
      if (!part || !part->IsHead) continue;
      auto [one, other] = sidesOf(door, part->GetDoorDir());
      for (int key : {one, other}) {
        if (!GridMgr::Inst->KeyVaild(key)) continue;
        if (AreaRoom* next = roomAt(key))
          open.push_back(next);
        else if (Worker->get_map()->CheckGridWalkAble(key))
          return key;
      }
    }
  }
  return -1;
}

JobBase::Toils JobZhenStart::GetToilList() {
  auto toils = Toils::make();
  // With no way out (-1) the formation starts where the core stands.
  if (int key = GetWorkerMoveToSpace(); key > 0 && key != Worker->Key) toils.Add(ToilGoto::GotoGrid(key));
  // The order matters: after "waitcore" a member ignores casting events until "runauto" arrives,
  // so the latter comes last, when the places are taken.
  toils.Add(new ToilCore2Node("waitcore"));
  toils.Add(new ToilDo("_EnterFly"));
  toils.Add(new ToilZhenStart);
  toils.Add(new ToilCore2Node("runauto"));
  return toils;
}
void JobZhenStart::OnEnterJob(KStateQUnit*) { Worker->SetSpecialFlag(Flag_::ZhenStarting, 1); }
void JobZhenStart::OnLeaveJob(KStateQUnit*) { Worker->SetSpecialFlag(Flag_::ZhenStarting, 0); }
bool JobZhenStart::onAct(const Str& act, ToilDo*, bool) {
  if (act != "_EnterFly") return false;
  Worker->EnterFlying();
  return true;
}

JobBase::Toils JobRebuildZhen::GetToilList() {
  auto toils = Toils::make();
  toils.Add(new ToilCore2Node("waitcore"));
  if (World::RandomRate(0.5f)) toils.Add(new ToilZhenReunion);
  toils.Add(new ToilZhenStart);
  toils.Add(new ToilCore2Node("runauto"));
  return toils;
}

void ToilCore2Node::OnEnterToil(KStateQUnit*) { ZhenMgr::Instance->BoardcastToZhenNode(formationOf(npc), type, v); }

// --- Members take their places ---

void ToilZhenMove::begin() {
  z = formationOf(npc);
  // The goal is fixed at the core's position when the toil begins.
  target = npc->Pos;
}

void ToilZhenMove::OnEnterToil(KStateQUnit*) {
  begin();
  if (!z) return;
  for (auto& member : z->npcInZhen)
    if (member != npc) member->EnterFlying();
}

// Whether it has arrived. It stands at the core, and is seen at its place.
bool ToilZhenMove::move(Npc* member, Vec3 offset, float dt) {
  const Vec3 from = member->Pos, shift = member->GetModelOffset();
  bool arrived;
  float share;
  // Both branches take a share of what is left, so position and offset arrive together. By speed:
  // 10 to go, speed 4 and dt 0.5 make a step of 2, a share of 0.2. By time: totalt 2, movet 1.5
  // and dt 0.25 make 0.25 / 0.5, a share of 0.5.
  if (get_useSpeed()) {
    float way = (target + offset - from - shift).xy().length(), step = std::min(get_speed() * dt, way);
    arrived = step >= way;
    share = way > 0 ? step / way : 1;
  } else {
    arrived = movet + dt >= get_totalt();
    share = arrived ? 1 : dt / (get_totalt() - movet);
  }
  member->SetPostion(from + (target - from) * share);
  member->SetModelOffset(shift + (offset - shift) * share);
  member->Face2Pos(target + offset - shift);
  return arrived;
}

void ToilZhenMove::OnStepToil(float dt, KStateQUnit* unit) {
  if (!z || z->coreNpc != npc) return end(unit, true);
  bool all = true;
  for (int i = 0; i < z->aryZhenNpcId.Count(); ++i) {
    int id = z->aryZhenNpcId[i];
    // Empty and broken nodes are passed over and do not hold up the end.
    Npc* member = id && !z->IsNodeNpcBroken(id) ? Npc::byId(id) : nullptr;
    if (member && !move(member, GetViewOffset(z->nodeOf(i)), dt)) all = false;
  }
  // Advanced only after the loop, so that every member in this step reckons with the same time.
  movet += dt;
  if (all) end(unit, true);
}

Vec3 ToilZhenStart::GetViewOffset(Node* node) const { return ZhenMgr::offsetOf(node); }

// --- Members hold them ---

JobBase::Toils JobStayInZhen::GetToilList() {
  CantInterruptJob = true;
  return {new ToilStayInZhen};
}
// Events lie flat in one list, type then value, and HandleEvent reads them back in twos; both must
// be added together.
void JobStayInZhen::AddEvent(const Str& info, const Str& v) {
  if (!toilEvents) toilEvents = List<Str>::make();
  toilEvents.Add(info);
  toilEvents.Add(v);
}
void JobStayInZhen::HandleEvent(const Action<Str, Str>& handler) {
  if (toilEvents.empty()) return;
  if (handler)
    for (int i = 0; i + 1 < toilEvents.Count(); i += 2) handler(toilEvents[i], toilEvents[i + 1]);
  // Without a handler the waiting events are dropped too.
  toilEvents.Clear();
}

ToilStayInZhen::ToilStayInZhen() : ToilIdle(-1, false, TFMgr::Get("运转阵法")) {}

void ToilStayInZhen::OnAfterLoad(SL_Toil* data) {
  ToilIdle::OnAfterLoad(data);
  // Played directly, since PlayAni would skip a name equal to ani.
  if (!ani.empty()) npc->PlayAnimation(ani);
}

void ToilStayInZhen::OnStepToil(float dt, KStateQUnit* unit) {
  ToilIdle::OnStepToil(dt, unit);
  if (auto stay = as<JobStayInZhen>(Job)) stay->HandleEvent([this](Str type, Str v) { HandleEvent(type, v); });
  // The member is seen at Pos plus its offset, so looking to Pos minus the offset turns it towards
  // the core.
  npc->Face2Pos(npc->Pos - npc->GetModelOffset());
  if (!npc->get_InZhen()) end(unit, true);
}

void ToilStayInZhen::HandleEvent(const Str& type, const Str& v) {
  constexpr const char* AT_WORK = "chuangong1";
  if (type == "waitcore") {
    statae = -1;
  } else if (type == "runauto") {
    statae = 1;
    PlayAni(AT_WORK, 1, 0);
  } else if (statae == -1) {
    return;
  } else if (type == "enterjointjian") {
    PlayAni("Fabao", 2, 2);
  } else if (type == "leavejointjian") {
    PlayAni(AT_WORK, 2, 0);
  } else if (type == "aftercastskill") {
    PlayAni(AT_WORK, 1, 0);
  } else if (type == "precastskill") {
    if (FightSkillDef* skill = FightMgr::Instance->GetSkillDef(v)) PlayAni(skill->CastAni, 1, 1);
  }
}

// Plays only if checklevel is at least the level now held, then holds the new level.
// "enterjointjian" holds 2, so a "precastskill" checking with 1 is refused until "leavejointjian",
// checking with 2, brings the level down to 0.
void ToilStayInZhen::PlayAni(const Str& name, int checklevel, int level) {
  if (checklevel < anilevel || name == ani) return;
  ani = name;
  npc->PlayAnimation(name);
  anilevel = level;
}

// --- The core fights ---

void JobZhenFighting::OnInit(const List<Value>& objs) {
  JobFighting::OnInit(objs);
  CantInterruptJob = true;
}

void JobZhenFighting::OnToilFinish(ToilBase* toil, g_emJobToilState) {
  Zhen* formation = formationOf(Worker);
  if (!formation) return;
  if (toil->Flag == "Cast") ZhenMgr::Instance->BoardcastToZhenNode(formation, "aftercastskill", {});
  try {
    // A fault is logged and goes no further, so the idle toil below can still be added.
    AddNextFightToil(toil);
  } catch (const std::exception& fault) { KLog::Err("{0}: {1}", Worker->GetName(), fault.what()); }
  // If the finished toil is still the last, nothing was added, and a short idle brings control
  // back here.
  if (toil == m_lisToils.last()) AddToil(new ToilIdle(0.5f, false, TFMgr::Get("阵法运转")));
}

// Unlike somebody who fights alone, the core always looks for the next enemy, and casts also when there is none.
void JobZhenFighting::AddNextFightToil(ToilBase* toil) {
  if (obeysOrder()) return;
  // On a cell that cannot be walked on, a waiting skill is cast from the spot if possible, without
  // approaching; only then does the core try to leave.
  if (!Worker->get_map()->CheckGridWalkAble(Worker->Key) && (AddToilWithWaitCast(true) || leavesBadCell())) return;
  findTarget();
  if (!choosesSkillOrFollowsTreasure()) return;
  // After a cast, one time in ten, a flying core shifts its place instead. The skill already
  // chosen stays in WaitCast for the next round.
  if (toil->Flag == "Cast" && World::RandomRate(0.1f) && Worker->IsFlying)
    if (int key = Worker->get_map()->Terrain->RandomTerrain(Worker->Key, {}, true, 1, 3); key > 0)
      return void(AddToil(ToilGoto::GotoGrid(key, g_emPathEndMode::Immediately)->SetFogFind(false)));
  AddToilWithWaitCast(false);
}

void JobZhenFighting::findTarget() {
  FightBody& body = *Worker->FightBody;
  Thing* target = body.get_Target();
  const bool stays = !IsTargetIllegal(target);
  if (!stays) target = body.FindNextTarget();
  // A lawful target is kept as it is, except that an enemy worker passes it through ToRealTarget
  // each time.
  if (target && (!stays || Worker->get_IsEnemyThing())) target = Worker->ToRealTarget(target);
  if (target != body.get_Target()) body.SetTarget(target);
}

// Fills WaitCast if it is empty and there is a target. False means a toil to follow the treasure
// was added instead, so the caller must not cast.
bool JobZhenFighting::choosesSkillOrFollowsTreasure() {
  constexpr float Far = 50, Near = 45;
  FightBody& body = *Worker->FightBody;
  if (body.WaitCast || !body.get_Target()) return true;
  auto treasure = FightMgr::Instance->FabaoMgr->GetFaBao(body.get_FabaoID());
  const bool lingReady = !treasure || (treasure->NeedLing && Worker->get_LingV() > 0);
  const int aim = treasure && treasure->target() ? treasure->target()->get_FB_Key() : 0;
  // Following starts at 50 and stops at 45: from 52 away the core closes in to 45, then stays
  // until the gap is 50 again, which prevents constant small moves.
  if (!lingReady && aim && !GameMain::Instance->TeachMode &&
      distance(World::Instance->Key2Position(aim), Worker->Pos) >= Far) {
    AddToil(ToilGoto::GotoGrid(aim)->SetMinDis(Near))->SetFogFind(false);
    return false;
  }
  const bool byWeapon = !Worker->get_CanDoMagic() || Worker->get_AttackWhenInCastFabao() || NoActiveFabao();
  body.WaitCast = make<SkillCastData>();
  body.WaitCast->Skill = byWeapon ? body.NormalAttack : Str(lingReady ? "NormalShield" : "NormalFabao");
  return true;
}

bool JobZhenFighting::AddToilWithWaitCast(bool onlyAddCast) {
  FightBody& body = *Worker->FightBody;
  // The tests run left to right, so CheckSkillCast never sees an empty WaitCast.
  return body.WaitCast && body.CheckSkillCast(body.WaitCast) && castOrApproach(!onlyAddCast);
}

}  // namespace Tolvaran

#include "work/jobs/formation_jobs.inc"
