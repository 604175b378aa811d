// How ToilGoto moves the worker in each step.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/snow_data.h"
#include "map/terrain_data.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/leap_modifier.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/enums/body_part_kind.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/jobs/job_func.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

// How far towards the end wantsToFly and sameRoomAhead look for a room.
constexpr float LeapAhead = 5;

static int cellOf(Vec3 pos) { return GridMgr::Inst->Pos2Grid(pos, true); }
static Vec3 centreOf(int key) { return World::Instance->Key2Position(key); }
// Doesn't stop at the goal: a length above the distance leads past it. That is why approach,
// follow_ and steer compare the distance with the step first.
static Vec3 ahead(Npc* npc, Vec3 to, float length) { return npc->Pos + (to - npc->Pos).normalized() * length; }

void ToilGoto::OnStepToil(float dt, KStateQUnit* unit) {
  bool adventure = inAdventure();
  if (!waitfinish) {
    if (adventure && dir == 1 && get_CustomFly())
      steer(dt);
    else
      walk(dt, unit);
  }
  // Whoever ends in the air here keeps the toil open: the finished flag is taken back, and
  // waitfinish stops all movement. Each later step tests again, and the toil finishes once he no
  // longer flies.
  if (adventure && (unit->IsFinished || waitfinish)) {
    waitfinish = get_CustomFly() && npc->get_JumpMove() && npc->IsFlying;
    unit->IsFinished = !waitfinish;
  }
}

bool ToilGoto::mayGoOn(int next) {
  // Whom the inner demon drives can't act, but he walks.
  if (npc->HealthState != g_emNpcHealthState::Normal && npc->HealthState != g_emNpcHealthState::Demon) return false;
  // With an exact position to hit, neither a blocked cell nor a moved target is looked at.
  if (get_MustHitRealPosition()) return true;
  Thing* thing = follow ? get_targetThing() : nullptr;
  // A lastkey of 0 means that no cell of the target was recorded yet, so the first step doesn't
  // count as a move.
  bool moved = thing && lastkey && thing->Key != lastkey;
  bool open =
      npc->get_map()->CheckGridWalkAble(next, FogFind) || npc->IsFlying || npc->get_InZhen() || npc->isFighting();
  // A moved target or a blocked next cell costs a new search, and its result decides whether the
  // walk goes on.
  return (!moved && open) || FindPath();
}

// Whether it is near enough already.
bool ToilGoto::arrived(Vec3 end, int seenFrom) const {
  if (minDis <= 0 || distance(npc->Pos, end) > minDis) return false;
  // No fighter stays in the air above trees or rocks: he would turn back, and never come to strike.
  if (npc->IsFlying) return !npc->isFighting() || npc->get_map()->CheckGridWalkAble(npc->Key);
  // MustSee counts on the ground only; a flier has already returned above without a test of sight.
  return !MustSee || GameDefine::CanSee(npc->Key, seenFrom);
}

// The order matters: first the pause, then a fresh path, then the test of the next cell, then
// arrival, and only then movement. Arrival is tested before decideFlight, so nobody takes off when
// he is near enough already.
void ToilGoto::walk(float dt, KStateQUnit* unit) {
  if (jumpcd > 0) {
    jumpcd -= dt;
    return;
  }
  int flies = npc->IsFlying ? 1 : -1;
  // Flight that this toil doesn't control can begin or end between two steps. The sign then flips,
  // say from -1 to 1, and the old path is dropped. EnterFly and LeaveFly set findpathflag
  // themselves.
  bool changed = get_CustomFly() && npcflyprevframe != 0 && flies != npcflyprevframe;
  npcflyprevframe = flies;
  if (findpathflag || changed) {
    checkspr = true;
    findpathflag = false;
    FindPath();
  }
  if (!GetNextPathGrid() || !mayGoOn(GetNextPathGrid())) return FinishUnit(false, unit);
  // Read again, because mayGoOn may have replaced the path.
  int next = GetNextPathGrid();
  if (checkspr) Sprint();
  checkspr = false;
  RPGDash();
  Thing* thing = get_targetThing();
  // The target's cell is recorded at most every 0.1, and after mayGoOn has compared it with the
  // earlier one.
  if (follow && thing && World::now() - lastfollow > 0.1f) {
    lastkey = thing->Key;
    lastfollow = World::now();
  }
  Vec3 end = GetPathEndPos();
  int endKey = cellOf(end);
  if (arrived(end, thing ? thing->Key : endKey)) return FinishUnit(true, unit);
  // In the last cell on foot the centre no longer matters; he goes straight to the end point.
  if (npc->Key == endKey && !npc->IsFlying && next == endKey) return approach(end, dt, unit);
  Heading heading{centreOf(next)};
  // decideFlight may also land the worker or finish the unit; heading.stop then keeps follow_ from
  // moving him in this step.
  if (npc->IsFlying || (npc->get_CanFly() && wantsToFly(end))) heading = decideFlight(heading, end, unit);
  if (!heading.stop) follow_(dt, unit, heading, end);
}

void ToilGoto::approach(Vec3 end, float dt, KStateQUnit* unit) {
  float step = (lockspeed > 0 ? lockspeed : npc->GetSpeed()) * dt;
  // With speed 4 and dt 0.1 the step is 0.4. If 0.3 is left he is put exactly on the end, so the
  // test below finds a distance of about 0 and finishes.
  SetNpcPosition(npc, distance(npc->Pos, end) <= step ? end : ahead(npc, end, step));
  if (distance(npc->Pos, end) < 1e-5f) FinishUnit(true, unit);
}

void ToilGoto::follow_(float dt, KStateQUnit* unit, Heading heading, Vec3 end) {
  Vec3 point = heading.point;
  int last = path.last();
  const bool exact = get_MustHitRealPosition() || (npc->IsFlying && !heading.toDoor);
  // The exact position replaces the cell's centre for the last cell only. During a leap the leap's
  // own target must stay, since reaching it ends the leap.
  if (exact && targetPos != Vec3() && GetNextPathGrid() == last && !jumping) point = targetPos;
  float speed = FixSubSpeed(get_movespeed(), npc);
  MonsterRun(speed, dt, point, true);
  // Whoever lies on the ground doesn't move, but MonsterRun above has still turned him and set the
  // speed of his view.
  if (fall(dt)) return;
  float step = speed * dt;
  bool reached = distance(npc->Pos, point) <= step;
  SetNpcPosition(npc, reached ? point : ahead(npc, point, step));
  // Entering the target's cell is enough to end a leap. pathIndex stays as it is, for a leap
  // doesn't follow the path cell by cell.
  if (jumping && (reached || npc->Key == jumptarget)) {
    endLeap();
    return;
  }
  // The target has to be seen, as before the step. Who saw only the next cell struck in vain, and began again for ever.
  Thing* target = get_targetThing();
  // On the way to a door, being near the goal doesn't count: the room still has to be entered on
  // foot.
  if (!heading.toDoor && arrived(end, target ? target->Key : cellOf(end))) return FinishUnit(true, unit);
  // A flight to the door leaves the path aside, so pathIndex must not advance; LeaveFly asks for a
  // new path there.
  if (!reached || heading.toDoor) return;
  ++pathIndex;
  // With 4 cells, reaching the one at index 3 makes pathIndex 4. He is then done if he stands in
  // the last cell or the point was targetPos itself.
  if (pathIndex < path.Count() || (npc->Key != last && point != targetPos)) return;
  npc->Face2Pos(target ? target->get_ViewPos() : end);
  FinishUnit(true, unit);
}

// --- Flying: over longer ways outside; a closed room is entered on foot, through its door ---

bool ToilGoto::wantsToFly(Vec3 end) const {
  // Who has to fly does so however near the end is. Out of a house everybody walks.
  const bool must = justfly || (bodyback && leaping());
  // The shorter of two distances counts. With a target 30 away, minDis 20 and a path end 28 away
  // it is min(10, 28) = 10.
  const float far =
      std::min(distance(npc->Pos, targetPos != Vec3() ? targetPos : end) - minDis, distance(npc->Pos, end));
  const float enough = npc->get_JumpMove() ? GameDefine::JUMPFLY_DISTANCEMIN : GameDefine::NEEDFLY_DISTANCE;
  if (!must && (far <= enough || roomAt(cellOf(ahead(npc, end, LeapAhead))))) return false;
  // This also binds those who must fly: no take-off inside a room, nor within 10 of the last
  // take-off or landing.
  if (myRoom() || World::now() - lastfly <= 10) return false;
  auto building = as<BuildingThing>(npc->get_map()->Things->GetThingAtGrid(npc->Key, g_emThingType::Building));
  return !building || !as<BuildingHelperDoor>(building->Helper);
}

void ToilGoto::takeOff() {
  // Does nothing in the air, so decideFlight can call it in each step. EnterFly would otherwise
  // restart lastfly and ask for a new path every time.
  if (!npc->IsFlying && !get_CustomFly()) EnterFly();
}

bool ToilGoto::sameRoomAhead(AreaRoom* room, Vec3 end) const {
  // Doesn't look past the end: with the end 2 away it tests the cell 2 ahead, not 5, which might
  // lie beyond the room.
  return roomAt(cellOf(ahead(npc, end, std::min(LeapAhead, distance(npc->Pos, end))))) == room;
}

void ToilGoto::landIn(AreaRoom* room, Vec3 end) {
  // The room must not be null, or sameRoomAhead would also match open ground.
  if (npc->IsFlying && !get_CustomFly() && !bodyback && npc->get_map()->CheckGridWalkAble(npc->Key) &&
      sameRoomAhead(room, end))
    LeaveFly();
}

// Whether somebody who flies can come down on a cell: not within a room; of a door, on the side that leads outside.
bool ToilGoto::isLandingPlace(int key) const {
  auto building = as<BuildingThing>(npc->get_map()->Things->GetThingAtGrid(key, g_emThingType::Building));
  auto door = building ? as<BuildingHelperDoor>(building->Helper) : nullptr;
  if (!door) return !roomAt(key);
  // A door that faces up or down has its two sides above and below it, another one left and right.
  bool upright = building->Dir == g_emThingDir::Up || building->Dir == g_emThingDir::Down;
  auto grid = GridMgr::Inst.get();
  int a = grid->GetGrid(key, upright ? g_emGridDir::Up : g_emGridDir::Left);
  int b = grid->GetGrid(key, upright ? g_emGridDir::Down : g_emGridDir::Right);
  // A door between two rooms is refused; one open side is enough.
  return !(roomAt(a) && roomAt(b));
}

int ToilGoto::findDoor(int endKey) {
  // The search runs from the goal back towards the worker and stops at the first landing place,
  // which is therefore the last cell of the way. 0 means that there is none.
  auto stop = [this](int x, int y) { return isLandingPlace(GridMgr::Inst->P2Key(x, y)); };
  auto way = npc->get_map()->PathFind(endKey, npc->Key, false, FogFind, stop);
  return way.empty() ? 0 : way.last();
}

ToilGoto::Heading ToilGoto::decideFlight(Heading heading, Vec3 end, KStateQUnit* unit) {
  // These keep the heading they came with: they neither take off nor land here.
  if ((npc->isFighting() && !npc->get_JumpMove()) || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_FLYGAWALY))
    return heading;
  if (jumping) return {centreOf(jumptarget)};
  if (!npc->IsFlying) doorkey = 0;  // the goal may be another one than in the last flight
  int endKey = cellOf(end);
  AreaRoom* room = roomAt(endKey);
  // Somebody on foot who is in the room or right beside it needs no door, but a flier does.
  bool byDoor = room && room->get_IsConnected() && !get_CustomFly() &&
                (npc->IsFlying || (myRoom() != room && !room->IsAround(npc->Key)));
  if (!room) {
    takeOff();
  } else if (!byDoor) {
    takeOff();
    landIn(room, end);
  } else {
    // A search that finds nothing leaves 0, so it is made again in the next step.
    if (!doorkey) doorkey = findDoor(endKey);
    if (!doorkey) {
      if (justfly) takeOff();  // no way leads there on foot; on the other side the door will be found
      landIn(room, end);
    } else {
      // Here the way to the door decides, not the way to the goal: if the door is near he stays on
      // foot and keeps to his path.
      float far = GridMgr::Inst->Distance(npc->Key, doorkey) - minDis;
      if (!npc->IsFlying &&
          far > (npc->get_JumpMove() ? GameDefine::JUMPFLY_DISTANCEMIN : GameDefine::NEEDFLY_DISTANCE))
        takeOff();
      if (npc->IsFlying && npc->Key != doorkey) heading.point = centreOf(doorkey);
      heading.toDoor = npc->IsFlying;
      // He lands at the door and the step ends, because the path for walking is only found in the
      // next one. If no way on foot leads from here to the goal, the toil fails at once.
      if (npc->IsFlying && npc->Key == doorkey) {
        LeaveFly();
        jumptarget = 0;
        heading.stop = true;
        if (npc->get_map()->CheckPath(npc, endKey, g_emPathEndMode::OnPos, {.seen = FogFind, .walk = true}) <= 0)
          FinishUnit(false, unit);
      }
    }
  }
  if (heading.stop || !npc->get_JumpMove() || get_CustomFly() || !npc->IsFlying) return heading;
  return planLeap(heading);
}

void ToilGoto::EnterFly() {
  // A path found for walking doesn't fit flying, so a new one is asked for.
  findpathflag = didfly = true;
  lastfly = World::now();
  npc->EnterFlying();
}

void ToilGoto::LeaveFly() {
  findpathflag = true;
  didfly = false;
  lastfly = World::now();
  npc->LeaveFlying();
  npc->PlayAnimation("Run");
}

// --- Leaps of body cultivators ---

int ToilGoto::leapTarget(Vec3 to, float length) const {
  int planned = cellOf(ahead(npc, to, length));
  if (bodyback) return planned;
  auto grid = GridMgr::Inst.get();
  // Only cells nearer to the planned spot than he is now are accepted, so a leap doesn't lead away
  // from it.
  int nearest = grid->sqrDistance(npc->Key, planned);
  int found = npc->get_map()->GetWalkableAround(planned, 10, false, 0, [&](int key) {
    int far = grid->sqrDistance(key, planned);
    // Outside a fight tiny leaps are refused: 4 cells straight on give 16, 5 give 25, which is
    // above 24.
    return far < nearest && (leaping() || (grid->sqrDistance(key, npc->Key) > 24 && !roomAt(key)));
  });
  // If nothing fits, the planned cell is used as it is.
  return found > 0 ? found : planned;
}

ToilGoto::Heading ToilGoto::planLeap(Heading heading) {
  float far = distance(npc->Pos, heading.point);
  // Rounded down to halves and capped at 25: 12.7 gives floor(25.4) / 2 = 12.5. Below 5 there is
  // no length.
  float length = far < 5 ? 0 : std::min(std::floor(far * 2) / 2, 25.f);
  // Shortens a leap that would come nearer than minDis. With far 20 and minDis 10 it becomes 20 -
  // 10 + 1.5 = 11.5, which ends 8.5 away, just within reach.
  if (far - length < minDis) length = far - minDis + 1.5f;
  int target = length > 0 || (npc->AtRoom && !bodyback) ? leapTarget(heading.point, length) : 0;
  // His own cell as target means no leap; he then lands below.
  if (target > 0 && target != npc->Key) {
    jumptarget = target;
    jumping = true;
    npc->Face2Pos(target);
    npc->AddModifier(LeapModifier);
    npc->PlayAnimation(length >= 5 ? "jumpfly" : "Run", false);
    if (npc->view) {
      // Read after LeapModifier was added, so the leap keeps the speed that it gives.
      lockspeed = npc->GetSpeed();
      npc->view->EnterJump(false, distance(npc->Pos, centreOf(target)));
      npc->PlayAnimationView("jumpfly_begin");
    }
    return {centreOf(target)};
  }
  // Has to be read before LeaveFly, which sets lastfly to now and would make it always true. It is
  // true if he took off in this same step; he then still walks on in it.
  bool justLanded = lastfly == World::now();
  endLeap();
  // endLeap has just set its pause, but no leap took place, so there is nothing to wait for.
  jumpcd = 0;
  LeaveFly();
  heading.stop = !justLanded;
  return heading;
}

void ToilGoto::endLeap() {
  const bool landed = jumping;
  lockspeed = 0;
  npc->RemoveModifier(LeapModifier);
  jumptarget = 0;
  jumping = false;
  if (npc->view) npc->view->LeaveJump();
  jumpcd = 0.1f;
  npc->PlayAnimation("Run");
  // Raised last, with all leap state cleared: if the event comes back to OnJumpFlyFinish, jumping
  // is false and the leap isn't ended twice.
  if (landed) npc->raise(g_emEvent::JumpFlyFinish);
}

void ToilGoto::OnJumpFlyFinish(Thing* thing, const List<Value>&) {
  if (thing == npc && jumping) endLeap();
}

// --- Speed and mishaps ---

static bool startSprint(Npc* npc) {
  // The time is kept on the npc, so the wait holds from one toil to the next.
  if (npc->get_JumpMove() || !npc->get_IsDisciple() || World::now() - npc->SprintCD <= 1) return false;
  npc->PlayAnimation(npc->IsFlying ? "FlyEnter2" : "FlyIdle2");
  npc->AddModifier("SysSprintModifier");
  npc->SprintCD = World::now();
  return true;
}

// In adventures only the player's button starts a sprint.
void ToilGoto::Sprint() {
  if (!inAdventure() && npc->isFighting() && !targetThingID) startSprint(npc);
}

void ToilGoto::RPGDash() {
  // If startSprint refuses, RPGSprint keeps its value and the wish is tried again in the next
  // step.
  if (inAdventure() && npc->RPGSprint > 0 && startSprint(npc)) npc->RPGSprint = 0;
}

float ToilGoto::FixSubSpeed(float speed, Npc* npc) {
  ItemThing* item = npc->get_ItemInHand();
  if (!item && !npc->get_NpcInHand()) return speed;
  float loss = npc->GetPropertySecond(u"WeightCarryLossSpeedRate"_hash);
  // With a rate of 0.02, 11 pieces lose 0.02 * 10 = 0.2 of the speed, and a single piece nothing.
  // A carried npc at speed 3 gives 0.02 * 90 = 1.8, which is cut to 0.8, so a fifth of the speed
  // is always left.
  loss *= npc->get_NpcInHand() ? speed * 30 : float(item->Count - 1);
  return speed - std::clamp(loss, 0.f, 0.8f) * speed;
}

// Ordinary people slip on ice. Whether it lies there.
bool ToilGoto::fall(float dt) {
  if (jidao > 0) {
    jidao -= dt;
    if (jidao > 0) return true;
    npc->PlayAnimation("Run");
    return false;
  }
  // The chance is drawn per step, not per second, so more steps per second mean more falls.
  if (npc->IsFlying || npc->get_IsDisciple() || !World::RandomRate(0.001f)) return false;
  auto map = npc->get_map();
  auto ground = map->Terrain->GetTerrain(npc->Key);
  // Ice is water with at least 200 of snow on it.
  if (!ground || !ground->get_IsWater() || map->Snow->GetSnow(npc->Key) < 200) return false;
  npc->PropertyMgr->BodyData->RandomDamage(0.1f, "Bruise1", g_emBodyPartKind::Flesh, {.from = TFMgr::Get("摔倒")});
  npc->PlayAnimation("kshuadao");
  jidao = 1.3f;
  // The step of the fall itself still moves him; he lies from the next one on, until 1.3 seconds
  // are used up.
  return false;
}

void ToilGoto::MonsterRun(float speed, float dt, Vec3 target, bool face) {
  if (face) npc->Face2Pos(target);
  if (!npc->view) return;
  float scale = 1, run = 0;
  if (RaceDef* race = npc->get_Race()) {
    scale = race->AutoSpeedScale;
    run = float(race->MonsterRun);
  }
  // Scales the view only, not the movement: speed 6 gives 2, or 0.6 for a LingShou, times the
  // scale of the race.
  npc->view->SetMoveSpeed(speed / (npc->get_IsLingShou() ? 10 : 3) * scale);

  // The running look lasts 2 seconds and is then set back to 0; no new one is drawn meanwhile. It
  // needs a speed of at least 6 on the ground.
  if (monsterrun > 0) {
    monsterrun -= dt;
    if (monsterrun <= 0) npc->view->ChangeNpcPetProperty("Monster", 0);
  } else if (run > 0 && speed / 3 >= 2 && !npc->IsFlying && World::RandomRate(0.005f)) {
    npc->view->ChangeNpcPetProperty("Monster", run);
    monsterrun = 2;
  }
}

void ToilGoto::SetNpcPosition(Npc* npc, Vec3 position) {
  try {
    // Takes the old position, so it has to come before the move.
    if (npc->view) npc->view->SetFakeViewPosition(npc->Pos);
    npc->SetPostion(position);
  } catch (const std::exception& e) {
    KLog::Err("Set {0} to Position {1}.\nex:{2}", npc->GetName(), position, e.what());
  }
}

void ToilGoto::SetNpcPosition(Npc* npc, int key) {
  try {
    npc->SetPostion(key);
  } catch (const std::exception& e) { KLog::Err("Set {0} to key {1}.\nex:{2}", npc->GetName(), key, e.what()); }
}

// --- Steered by the player: one cell after another, along walls ---

void ToilGoto::steer(float dt) {
  RPGDash();
  float speed = FixSubSpeed(get_movespeed(), npc);
  MonsterRun(speed, dt, {}, false);
  float left = speed * dt;
  // One step may cross several cells: with 3 left to go, three pieces of length 1 are walked. The
  // bound of 100 ends the loop in any case.
  for (int piece = 0; piece < 100 && left > 0; ++piece) {
    g_emGridDir way{};
    int next = JobFunc::GetNextMove(npc, npc->Key, dirx, diry, way);
    // A key is row * Size + column. With a Size of 100, going from 305 to 406 gives x = 6 - 5 = 1
    // and y = 4 - 3 = 1.
    int x = next ? next % GridMgr::Inst->Size - npc->Key % GridMgr::Inst->Size : 0;
    int y = next ? next / GridMgr::Inst->Size - npc->Key / GridMgr::Inst->Size : 0;
    Vec3 point = centreOf(npc->Key);
    if (next) {
      // Normalized, so a diagonal piece isn't longer than a straight one.
      point = npc->Pos + Vec3(float(x), float(y)).normalized();
    } else {
      // With no cell to go to he may still move up to the centre, but isn't pulled back: pushed to
      // the right at x 10.7 with the centre at 10.5, he stays at 10.7.
      if (dirx > 0 ? point.x < npc->Pos.x : point.x > npc->Pos.x) point.x = npc->Pos.x;
      if (diry > 0 ? point.y < npc->Pos.y : point.y > npc->Pos.y) point.y = npc->Pos.y;
    }
    npc->Face2Pos(point);
    float far = distance(npc->Pos, point);
    SetNpcPosition(npc, far <= left ? point : ahead(npc, point, left));
    // A blocked way uses up the rest of the step.
    left = next ? left - far : 0;
  }
}

}  // namespace Tolvaran
