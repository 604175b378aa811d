/*
 * Brings a worker to a position, a thing or a free cell. GetTargetPosition turns the target into a
 * point, FindPath turns that into a list of cells in path, and pathIndex marks how far along it
 * the worker is. A zero vector stands for no position throughout. Entering sets IsMoving and
 * listens for the end of a leap; leaving undoes both and gives back the lock that FindPath may
 * have put on the last cell, so the map's lock counts stay balanced.
 */
#include "work/toils/toil_goto.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/building_data.h"
#include "defs/enums/collider_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/effect_map_data.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "work/enums/job_toil_state.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

ToilGoto::ToilGoto(int gridkey, Mode_ peMode, const Str& des, bool mustmove)
    : ToilGoto(World::Instance->Key2Position(gridkey), peMode, des, mustmove) {}
ToilGoto::ToilGoto(Vec3 pos, Mode_ peMode, const Str& des, bool mustmove)
    : Mode(peMode), targetPos(pos), desc(des), mustmove(mustmove) {}
// The thing is kept as an ID and looked up on each use, with 0 for none.
ToilGoto::ToilGoto(Thing* thing, Mode_ peMode, int workkey, bool follow, const Str& des)
    : Mode(peMode), targetThingID(thing ? thing->ID : 0), WorkKey(workkey), follow(follow), desc(des) {}

ToilGoto* ToilGoto::GotoGrid(int gridkey, Mode_ peMode, const Str& des) { return new ToilGoto(gridkey, peMode, des); }
ToilGoto* ToilGoto::GotoPosition(Vec3 pos, Mode_ peMode, const Str& des) { return new ToilGoto(pos, peMode, des); }
ToilGoto* ToilGoto::GotoThing(Thing* thing, Mode_ peMode, int workkey, bool follow, const Str& des) {
  return new ToilGoto(thing, peMode, workkey, follow, des);
}
ToilGoto* ToilGoto::GotoAndSeeThing(Thing* thing, float mindis) {
  // The distance is shortened by 1.5 and never falls below zero: 5 becomes 3.5, and 1 becomes 0.
  auto toil = GotoThing(thing, Mode_::Touch, 0, true)->SetMinDis(std::max(mindis - 1.5f, 0.f));
  toil->MustSee = true;
  return toil;
}
ToilGoto* ToilGoto::GotoAndSee(int key, float mindis) {
  auto toil = GotoGrid(key, Mode_::OnPos)->SetMinDis(mindis);
  toil->MustSee = true;
  return toil;
}
ToilGoto* ToilGoto::GotoFreeGrid(int begin, const Str& des) {
  // The zero position and the missing thing make GetTargetPosition fall through to beginkey, so
  // the cell is chosen when the way is sought, not here.
  auto toil = new ToilGoto(Vec3(), Mode_::OnPos, des);
  toil->beginkey = begin;
  return toil;
}

ToilGoto* ToilGoto::SetMinDis(float dis) {
  minDis = dis;
  return this;
}
ToilGoto* ToilGoto::SetFogFind(bool b) {
  FogFind = b;
  return this;
}
ToilGoto* ToilGoto::SetMoveLock(bool b) {
  movelock = b;
  return this;
}

// --- Targets ---

Thing* ToilGoto::get_targetThing() const {
  return targetThingID > 0 ? ThingMgr::Instance->FindThingByID(targetThingID) : nullptr;
}

// When this holds, standing in the right cell isn't enough for OnEnterToil to end the toil at
// once.
bool ToilGoto::get_MustHitRealPosition() const { return Mode == Mode_::Immediately || npc->get_IsSelectInRPG(); }

int ToilGoto::touchCell(BuildingThing* building, bool fromNpc) const {
  auto collider = building->def->ColliderKind;
  auto mode = collider == g_emColliderKind::NoPass ? Mode_::TouchOnly : Mode_::Touch;
  return fromNpc ? building->GetWalkAbleTouchGrid(as<Thing>(npc.get()), mode, false, FogFind)
                 : building->GetWalkAbleTouchGrid(npc->Key, mode, false, FogFind);
}

// A fixed position comes first, then the thing, then a free cell near beginkey; with none of them
// the worker's own place is the target. Going straight skips the search for a reachable cell
// beside the target, except that a building still offers a touch cell if it has one.
Vec3 ToilGoto::GetTargetPosition() {
  auto world = World::Instance.get();
  auto map = npc->get_map();
  bool straight = Mode == Mode_::OnPos || Mode == Mode_::Immediately || npc->IsFlying;
  auto centre = [&](int key) { return key > 0 ? world->Key2Position(key) : Vec3(); };
  if (targetPos != Vec3())
    return straight ? targetPos
                    : centre(map->CheckPath(npc, GridMgr::Inst->Pos2Grid(targetPos), Mode, {.seen = FogFind}));
  Thing* thing = get_targetThing();
  if (!thing) {
    if (beginkey < 1) return npc->Pos;
    int free = map->GetFreeKey(beginkey, 50);
    // The free cell is stored as the fixed target, so later searches keep to it even if it has
    // been taken since.
    return free > 0 ? targetPos = centre(free) : Vec3();
  }
  auto building = as<BuildingThing>(thing);
  if (straight) {
    int touch = building ? touchCell(building, false) : 0;
    return touch > 0 ? centre(touch) : thing->Pos;
  }
  if (building) {
    // The work cell is preferred if it can be reached; otherwise a cell from which the building
    // can be touched will do.
    if (WorkKey > 0 && map->CheckPath(npc, WorkKey, Mode_::OnPos, {.seen = FogFind}) > 0) return centre(WorkKey);
    return centre(touchCell(building, true));
  }
  return centre(thing->GetWalkAbleTouchGrid(as<Thing>(npc.get()), Mode, false, FogFind));
}

// --- Paths ---

int ToilGoto::GetNextPathGrid() const { return path.empty() ? 0 : path[std::min(pathIndex, path.Count() - 1)]; }

List<int> ToilGoto::GetCurPath() const {
  if (!path) return {};
  auto rest = List<int>::make();
  for (int i = pathIndex; i < path.Count(); ++i) rest.Add(path[i]);
  return rest;
}

// Sums the steps from the worker's present cell through the whole path: standing on 4 with path 5,
// 6, it adds the distances 4 to 5 and 5 to 6.
float ToilGoto::PathDistince() const {
  float sum = 0;
  int from = npc->Key;
  for (int key : path) sum += GridMgr::Inst->Distance(std::exchange(from, key), key);
  return sum;
}

bool ToilGoto::CanPassObstacle() const {
  // An NPC that will leap isn't flying yet while its way is sought.
  if (npc->get_IsSelectInRPG() && npc->get_JumpMove()) return npc->get_CanFly() && RPGMapMgr::Instance->JumpMove;
  // With custom flight the worker must be in the air already; otherwise being able to fly is
  // enough.
  return get_CustomFly() ? npc->IsFlying : npc->get_CanFly();
}
bool ToilGoto::leaping() const { return npc->get_JumpMove() && npc->isFighting(); }
// One who leaps in a fight counts as being in no room, so rooms don't hold it back.
AreaRoom* ToilGoto::myRoom() const { return leaping() ? nullptr : npc->AtRoom.get(); }
AreaRoom* ToilGoto::roomAt(int key) const { return leaping() ? nullptr : AreaMgr::Instance->roomAt(key); }

// Moves this toil's single lock: with 12 held, a call with 20 takes one off 12 and adds one to 20.
// A call with 0 just releases it.
void ToilGoto::lockEnd(int key) {
  auto effect = npc->get_map()->Effect.get();
  if (lockkey) effect->AddEffect(lockkey, g_emMapEffectKind::MoveLock, -1);
  if (key) effect->AddEffect(key, g_emMapEffectKind::MoveLock, 1);
  lockkey = key;
}

bool ToilGoto::FindPath(bool load) {
  haspEnd = true;
  pathDistance = 0;
  if (!npc) return false;
  pathEnd = GetTargetPosition();
  if (pathEnd == Vec3()) return false;
  int end = GridMgr::Inst->Pos2Grid(pathEnd);
  // The old lock is given up before the search, so a search that fails from here on leaves no cell
  // locked.
  lockEnd(0);
  if (end == npc->Key || Mode == Mode_::Immediately || npc->IsFlying) {
    // Already there, flying or moving at once, the worker needs no search, and the path is the end
    // cell alone.
    path = {end};
  } else {
    bool smooth = (npc->get_IsSmartRace() || npc->get_IsLingShou()) && !WorldMgr::Instance->IsLoading;
    path = npc->get_map()->PathFind(npc, end, false, FogFind, {}, smooth, true);
    if (path.empty()) {
      // Where no way on foot exists, one who can pass obstacles and isn't inside a room goes
      // straight to the end instead.
      if (!CanPassObstacle() || myRoom()) return false;
      justfly = true;
      path = {end};
    }
  }
  if (!load) pathIndex = 0;
  // The lock goes on the last cell of the path found, which is where the walk ends.
  if (movelock) lockEnd(path.last());
  return true;
}

// --- Beginning and ending ---

void ToilGoto::OnAdd2Job() {
  // This also overrides an earlier SetFogFind(false) for the player's own people.
  if (npc->get_IsPlayerThing()) FogFind = true;
}

void ToilGoto::listen(bool on) {
  if (!npc->get_JumpMove()) return;
  auto heard = method(this, &ToilGoto::OnJumpFlyFinish);
  if (on)
    EventMgr::Instance->RegisterEvent(g_emEvent::JumpFlyFinish, heard);
  else
    EventMgr::Instance->RemoveEvent(g_emEvent::JumpFlyFinish, heard);
}

void ToilGoto::OnEnterToil(KStateQUnit* unit) {
  npc->IsMoving = true;
  Thing* thing = get_targetThing();
  // A thing in a remote place needs no walk, so the toil counts as done.
  if (thing && thing->get_IsInRemote()) return end(unit, true);
  // A failed search isn't final for one who can pass obstacles and is outside any room; that
  // worker stays in the toil.
  if (!FindPath() && (!CanPassObstacle() || myRoom())) return end(unit, false);
  bool there = GridMgr::Inst->Pos2Grid(GetPathEndPos()) == npc->Key;
  if (there && !get_MustHitRealPosition() && !mustmove) return end(unit, true);
  listen(true);
}

bool ToilGoto::OnCheckCondition() {
  Thing* thing = get_targetThing();
  // A target that is just a position always passes, and so does a thing that is no longer found.
  return !thing || thing->IsValid;
}

// The cooldown starts when a sprint really ends; without one, SprintCD is left alone.
static void stopSprint(Npc* npc) {
  if (npc->RPGSprint <= 0) return;
  npc->SprintCD = World::now();
  npc->RPGSprint = 0;
}

void ToilGoto::OnLeaveToil(KStateQUnit*) {
  if (npc->get_JumpMove() && npc->view) npc->view->LeaveJump(true);
  lockEnd(0);
  // The worker lands unless a formation, a fight or custom flight needs it in the air.
  if (npc->IsFlying && !npc->get_InZhen() && !npc->isFighting() && !get_CustomFly()) npc->LeaveFlying();
  if (Thing* thing = get_targetThing()) npc->Face2Pos(thing->get_ViewPos());
  npc->IsMoving = false;
  listen(false);
  npc->PlayAnimation("Idle");
  if (npc->view) npc->view->ChangeNpcPetProperty("Monster", 0);
  stopSprint(npc);
}

// A toil that is to stay merely stops the sprint on arrival and goes on running; force ends it all
// the same.
void ToilGoto::FinishUnit(bool did, KStateQUnit* unit, bool force) {
  if (!stayInToil || force) return end(unit, did);
  stopSprint(npc);
}

void ToilGoto::OnAfterLoad(SL_Toil*) {
  if (!npc) return;
  // Listening has to be set up again after a load, since OnEnterToil won't run for a running toil,
  // and its path is sought anew.
  listen(true);
  if (State == g_emJobToilState::Runing) FindPath();
}

Str ToilGoto::GetToilKey() { return npc->get_ItemInHand() ? "carry" : "run"; }

Str ToilGoto::GetDesc() {
  if (!desc.empty()) return desc;
  Thing* thing = get_targetThing();
  return thing ? Str(formatText(TFMgr::Get("前往:{0}"), thing->GetName())) : TFMgr::Get("前往:目标点");
}

}  // namespace Tolvaran

#include "work/toils/toil_goto.inc"
