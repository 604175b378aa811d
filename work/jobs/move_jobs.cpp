/*
 * Carries out movement: following the player's order, walking to a thing to stay there, and
 * getting off a cell where one can't remain. JobMoveTo asks its order for the next cell or
 * direction on every step and feeds one ToilGoto with new targets, remembering the last cell in
 * LastTarget. The two jobs that leave a bad cell choose `target` in OnPreStart, which must run
 * before GetToilList, as the toils are built from it. When no path leads there, they use an
 * immediate move or a timed toil that ends in a jump.
 */
#include "work/jobs/move_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/command_type_def.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/npc_body_data.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_func.h"
#include "work/orders/move_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;

// --- Where the player points ---

JobBase::Toils JobMoveTo::GetToilList() { return {new ToilIdle(1)}; }
// Null while the idle toil from GetToilList is still the current one; send() takes that as the
// sign to create the walk.
ToilGoto* JobMoveTo::walk() const { return as<ToilGoto>(GetCurToil()); }

void JobMoveTo::OnStepJob(float dt, KStateQUnit*) {
  auto order = as<CommandMoveTo>(CMD.get());
  if (!order) return;
  g_emGridDir turn{};
  int key = order->GetNext(Worker, turn);
  bool steered = order->get_IsMoveDir();
  // Set anew on each step, so a walk that was held open by steering may end once the order gives
  // no more direction.
  if (auto toil = walk()) toil->stayInToil = steered;
  Vec3 dir(order->dirx, order->diry), step = Worker->Pos;
  if (steered)
    step = stepInDirection(key, dir);
  else if (key > 0 && key != LastTarget)
    step = World::Instance->Key2Position(key);
  // `step` starts as the worker's own position, so a distance near 0 means there is no new target.
  // The running walk then just takes over the direction and needs no new path.
  if (distance(step, Worker->Pos) >= 1e-5f) {
    send(step, order->dirx, order->diry);
    LastTarget = key;
  } else if (auto toil = walk()) {
    toil->dirx = order->dirx, toil->diry = order->diry, toil->dir = steered;
  }
  if (turn != g_emGridDir::Null) Worker->Face2Pos(Worker->Pos + dir);
  if (inAdventure() && Worker->get_IsPlayerThing()) {
    // Within 2 units of the end of an ordered path the jumping stops; a steered walk has no such
    // end and is never near.
    bool near = !steered && walk() && distance(walk()->GetPathEndPos(), Worker->Pos) < 2;
    Worker->RPGJumpStep(dt, RPGMapMgr::Instance->JumpMove && !near);
  }
}

Vec3 JobMoveTo::stepInDirection(int key, Vec3 dir) const {
  Vec3 at = Worker->Pos;
  // This cell was already sent, so staying put tells OnStepJob not to send it again.
  if (key > 0 && key == LastTarget) return at;
  float most = float(GridMgr::Inst->Size - 1);
  Vec3 step = at;
  if (key > 0) {
    int size = GridMgr::Inst->Size;
    // Drops the axis on which the worker is already in line. With Size 100, going from key 505 to
    // 506 keeps the row, so a direction of (1, 1) becomes (1, 0).
    if (key % size == Worker->Key % size) dir.x = 0;
    if (key / size == Worker->Key / size) dir.y = 0;
    // Scales the larger part to 1, so (3, 4) gives a step of (0.75, 1). The check for 0 avoids a
    // division by zero when the key is the worker's own cell.
    float largest = std::max(std::abs(dir.x), std::abs(dir.y));
    if (largest > 0) step = at + dir / largest;
  } else if (Worker->IsFlying || Worker->get_map()->CheckGridWalkAble(Worker->Key)) {
    // Without a cell to aim at, go only as far as the next grid line, so that the ground is looked
    // at again there. Fliers skip the check of the ground.
    step = WorkerDirEndPos(dir.x, dir.y);
  }
  return {std::clamp(step.x, 0.f, most), std::clamp(step.y, 0.f, most), at.z};
}

// The first point in this direction where x or y is a whole number.
Vec3 JobMoveTo::WorkerDirEndPos(float mx, float my) const {
  Vec3 at = Worker->Pos;
  auto until = [](float from, float by) {
    if (by == 0) return std::numeric_limits<float>::infinity();
    // Adding or taking 1 after rounding makes a start on a whole number aim at the next one: from
    // 2 going up the goal is 3, not 2 itself.
    return ((by > 0 ? std::floor(from) + 1 : std::ceil(from) - 1) - from) / by;
  };
  // From (2.25, 3.5) along (1, -1), x needs 0.75 and y 0.5, so the end is (2.75, 3). With no
  // direction both are infinite and the position stays.
  float t = std::min(until(at.x, mx), until(at.y, my));
  return std::isfinite(t) ? at + Vec3(mx, my) * t : at;
}

// Turns the current walk to a new target if there is one, and otherwise adds a walk and ends the
// idle toil. The walk is added first, so that it is in the list when the waiting toil finishes.
void JobMoveTo::send(Vec3 step, int dirx, int diry) {
  ToilGoto* toil = walk();
  bool fresh = !toil;
  if (fresh) toil = ToilGoto::GotoPosition(step)->SetFogFind(false);
  toil->dirx = dirx, toil->diry = diry;
  toil->dir = toil->stayInToil = dirx || diry;
  toil->targetPos = step;
  if (!fresh) return toil->FindPathFlag();
  AddToil(toil);
  if (inAdventure()) toil->SetFogFind(false);  // a party walks into the dark
  if (ToilBase* waiting = GetCurToil(); waiting && waiting != toil) waiting->FinishToil(true);
  Worker->PlayAnimation(Worker->CurAni);
}

void JobMoveTo::OnLeaveJob(KStateQUnit*) {
  // A job that is left before it is done does not finish the order here.
  if (Did && CMD) CMD->FinishCommand();
}

// Movement, seconds, script.
static Str stayData(Command* cmd, size_t part) {
  // A part that is absent comes back empty: for "sit|8", part 2 is empty and no script runs. `cmd`
  // must not be null.
  auto parts = splitText(cmd->def->SParam, "|");
  return part < parts.size() ? Str(parts[part]) : Str();
}

// --- A place to stay at ---

JobBase::Toils JobGotoAndStay::GetToilList() {
  // Seconds that are absent or can't be read count as 0.
  float seconds = parseFloat(stayData(CMD, 1)).value_or(0);
  return {ToilGoto::GotoThing(owner()), new ToilIdle(seconds, false, CMD->def->SParam2, stayData(CMD, 0))};
}

void JobGotoAndStay::OnLeaveJob(KStateQUnit*) {
  if (Str script = Did && CMD ? stayData(CMD, 2) : Str(); !script.empty())
    CMD->runScript(Worker, script, {{"it", owner()}});
}

Str JobGotoAndStay::GetDesc() { return CMD && !CMD->def->SParam2.empty() ? CMD->def->SParam2 : JobBase::GetDesc(); }

// --- Off a bad cell ---

void JobGoToWalkable::OnPreStart(Npc* npc) {
  target =
      npc->get_map()->GetWalkableAround(npc->Key, 50, true, 0, [npc](int key) { return npc->CheckKeyStayOK(key); });
}

JobBase::Toils JobGoToWalkable::GetToilList() {
  // No suitable cell was found, so wait a while instead of walking.
  if (target <= 0) return {new ToilIdle(5)};
  bool walks = Worker->get_map()->CheckPath(Worker->Key, target, Mode_::OnPos) > 0;
  return {ToilGoto::GotoGrid(target, walks ? Mode_::OnPos : Mode_::Immediately)};
}

Str JobGoToWalkable::GetDesc() { return TFMgr::Get("移动"); }

void JobNpcLeaveDanger_Special::OnPreStart(Npc* npc) {
  target =
      npc->get_IsPlayerThing() ? npc->get_map()->GetRandomWalkAbleKeyinLifeArea() : GetWalkableAndStayOkNode(npc, 50);
}

int JobNpcLeaveDanger_Special::GetWalkableAndStayOkNode(Npc* npc, int r) const {
  auto map = npc->get_map();
  int found = 0;
  GridMgr::Inst->DoAroundKey(npc->Key, r, [&](int, int key) {
    // 0 means nothing found yet, and the callback returns false after the first match to end the
    // search. The worker's own cell is left out, as it is the one to get away from.
    if (key != npc->Key && map->CheckGridWalkAble(key) && npc->CheckKeyStayOK(key, true)) found = key;
    return found == 0;
  });
  return found ? found : map->GetRandomWalkAbleKeyinLifeArea();
}

JobBase::Toils JobNpcLeaveDanger_Special::GetToilList() {
  if (Worker->get_map()->CheckPath(Worker->Key, target) > 0) return {ToilGoto::GotoGrid(target)};
  bool disciple = Worker->get_IsDisciple();
  auto magic = new ToilIdle(5, false, TFMgr::Get(disciple ? "避灾之法" : "挖地离开"), disciple ? "zzsf02" : "wakeng");
  // This flag ties the toil to OnToilFinish, which does the actual move, and to GetDesc; the text
  // must be the same in all three.
  return {magic->SetFlag("Teleport")};
}

void JobNpcLeaveDanger_Special::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag == "Teleport") Worker->SetPostion(target);
}

Str JobNpcLeaveDanger_Special::GetDesc() {
  ToilBase* toil = GetCurToil();
  return toil && toil->Flag == "Teleport" ? toil->GetDesc() : TFMgr::Get("移动");
}

}  // namespace Tolvaran

#include "work/jobs/move_jobs.inc"
