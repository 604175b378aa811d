// How keys and pointer become the leader's order to move.
#include <numbers>

#include "defs/enums/npc_specail_flag.h"
#include "engine/input/input.h"
#include "game/stage/stage.h"
#include "map/grid_mgr.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "ui/enums/move_mode_rpg.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/windows/adventure/enemy_list.h"
#include "ui/windows/adventure/wnd_rpg.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "work/job_npc_engine.h"
#include "work/jobs/magic_jobs.h"
#include "work/orders/give.h"
#include "work/orders/move_commands.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

// Radians in one degree, for the sine and cosine of the leader's angle.
constexpr float Degree = std::numbers::pi_v<float> / 180;

bool canChangePlaces(Npc* npc) {
  // Null counts as able, so a missing old leader doesn't prevent the takeover.
  return !npc || !(npc->get_IsDeath() || npc->isFighting() || npc->CheckHealthState(g_emNpcHealthState::Coma));
}

std::optional<Vec3> pointedAt() {
  auto layer = UI_WorldLayer::get_Instance();  // none between two games
  return layer ? std::optional(toWorld(layer->MousePostion.xy())) : std::nullopt;
}

void markClick() {
  if (auto place = pointedAt()) Stage::Get().ShowEffect("Effect/System/ripple", *place, 0.5f);
}

}  // namespace

CommandMoveTo* UILogicMode_RPG::CheckMoveTo(Npc* npc) { return as<CommandMoveTo>(npc->CheckCommandSingle("MoveTo")); }

CommandMoveTo* UILogicMode_RPG::AddMoveToIfNotExist(Npc* npc) {
  auto move = CheckMoveTo(npc);
  // A new order starts with target 0 and still has to be given a target or a direction. The result
  // can be null, and callers check for that.
  return move ? move : give<CommandMoveTo>(npc, 0);
}

// The order has to go too, or the magic would be begun again at once.
void UILogicMode_RPG::giveUpMagic(Npc* npc) {
  JobBase* job = npc->JobEngine->get_CurJob();
  // The Ref holds the order while it finishes, since finishing may release the job that points to
  // it.
  if ((as<JobMagicNormal>(job) || as<JobAbsorbLing>(job)) && job->CMD) Ref(job->CMD)->FinishCommand(true);
}

void UILogicMode_RPG::dropInteraction(Npc* npc) {
  giveUpMagic(npc);
  if (!RPGMapMgr::Instance->IsDoingOpt()) return;
  RPGMapMgr::Instance->GiveupDoingOpt();
  // The job is cleared only if an interaction was under way. Otherwise a walk that was just
  // ordered would be lost.
  if (npc->JobEngine->get_CurJob()) npc->JobEngine->ClearJob();
}

void UILogicMode_RPG::handOver(Npc* old, Npc* next) {
  // Places are exchanged only if neither is dead, fighting or in a coma. Otherwise the new leader
  // starts from where he stands, though he may still inherit the order to move.
  bool free = canChangePlaces(old) && canChangePlaces(next);
  if (free) dropInteraction(old ? old : next);
  if (!old) return;
  if (free) {
    next->SetPostion(old->Pos);
    // Copies, so that the two persons don't go on writing into the same lists.
    next->MovedDistance = old->MovedDistance.copy();
    next->MovedGrid = old->MovedGrid.copy();
    next->LastMovedGridK = old->LastMovedGridK;
  }
  // A fighter who moves by jumping doesn't take over the walk of the last leader.
  bool leaps = !next->get_IsDeath() && next->isFighting() && next->get_JumpMove();
  if (Ref from = CheckMoveTo(old); from && !leaps)
    if (auto to = AddMoveToIfNotExist(next)) to->target = from->target, to->dirx = from->dirx, to->diry = from->diry;
  // Comes after the order has been copied, and in every case with an old leader, so that he
  // doesn't walk on by himself.
  old->ResetMove();
}

void UILogicMode_RPG::moveByClick(Npc* npc, int key) {
  // A target with both directions at 0 is a walk to that cell. followKeys relies on this to leave
  // a clicked walk alone when no key is held.
  if (auto move = AddMoveToIfNotExist(npc)) move->target = key, move->dirx = move->diry = 0;
  markClick();
  dropInteraction(npc);
}

void UILogicMode_RPG::steer(Npc* npc, Vec3 way, int target) {
  // A way of almost no length has no direction, so the present order stays untouched.
  auto move = way.length() < 1e-5f ? nullptr : AddMoveToIfNotExist(npc);
  if (!move) return;
  move->target = target;
  // Directions are whole numbers, not unit steps: a way of (0.4, -2.6) becomes 0 and -3.
  move->dirx = int(std::nearbyint(way.x));
  move->diry = int(std::nearbyint(way.y));
  npc->Face2Pos(npc->Pos + way);
}

void UILogicMode_RPG::OnMapBntDown(Vec3, int, int button) {
  // Only starts the clock; the steering begins with the next OnModeStep.
  if (button == 0) held_ = 0.f;
}

// Whoever walks on is done with what he looked at. In a fight, the foe's card stays.
void UILogicMode_RPG::leaveBehind() {
  constexpr float Near = 2;
  if (selected_ && !EnemyList::fightIsOn() && SimpleDistance2CurNpc(selected_->Key) > Near)
    SelectThing(nullptr, true, 0);
}

void UILogicMode_RPG::followPointer(Npc* npc, int key, float dt) {
  constexpr float MarksPerSecond = 5;
  if (!Engine::Input::held(Engine::KeyCode::Mouse0)) return held_.reset();  // a drag ends without a click
  // held_ must have a value here, which the caller has checked.
  float before = std::exchange(*held_, *held_ + dt);
  // A mark appears whenever the time passes a fifth of a second: going from 0.19 to 0.21 turns
  // 0.95 into 1.05, so the whole part changes from 0 to 1.
  if (int(before * MarksPerSecond) != int(*held_ * MarksPerSecond)) markClick();
  leaveBehind();
  auto& grid = *GridMgr::Inst;
  // On the map the way runs from cell to cell and the cell is the target. Beyond its edge only the
  // direction to the pointer is left, with target 0.
  if (grid.KeyVaild(key))
    steer(npc, grid.Grid2Pos(key) - grid.Grid2Pos(npc->Key), key);
  else if (auto place = pointedAt())
    steer(npc, *place - npc->Pos, 0);
}

void UILogicMode_RPG::followKeys(Npc* npc) {
  // Asked once for all keys. While somebody types, each key reads as released, so a steered walk
  // ends below.
  auto held = [listens = takesKeys()](const char* id) { return listens && InputMgr::Instance->GetInputKey(id); };
  if (auto screen = Wnd_RPG::shown()) {
    if (held("Attack")) screen->QuickAtk();
    if (held("Sprint")) screen->DoSprint();
    if (held("StopJob")) screen->StopJob();
  }
  int dx = int(held("right")) - int(held("left")), dy = int(held("Up")) - int(held("down"));
  if (dx || dy) {
    // Angles run clockwise from up: right and up gives 90 - 45 = 45, left and down 270 - 45 = 225,
    // down alone 90 + 90 = 180.
    int angle = dx > 0 ? 90 - 45 * dy : dx < 0 ? 270 + 45 * dy : 90 - 90 * dy;
    // Whoever is dead or has a health state other than 0 isn't turned, but the order is written
    // all the same.
    if (!int(npc->HealthState) && !npc->get_IsDeath()) npc->Face2Ang(float(angle), true);
    if (auto move = AddMoveToIfNotExist(npc)) move->dirx = dx, move->diry = dy;
    leaveBehind();
    return dropInteraction(npc);
  }
  auto move = CheckMoveTo(npc);
  bool sprints = npc->RPGSprint > 0 || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INSPRINT);
  // Only a walk steered by direction ends when the keys are released. One with a target cell and
  // no direction goes on, and so does one led by the pointer or a sprint.
  if (held_ || sprints || !move || (move->target > 0 && !move->get_IsMoveDir())) return;
  if (npc->isFighting())
    move->target = npc->Key, move->dirx = move->diry = 0;
  else if (!npc->IsFlying || !npc->get_JumpMove())
    npc->ResetMove();
}

void UILogicMode_RPG::OnModeStep(int key, float dt) {
  constexpr float SprintAim = 10;
  justEntered_ = false;
  Ref<Npc> leader = get_CurNpc();
  if (!leader || !leader->IsValid) return;
  if (MapCamera::Instance && !MapCamera::Instance->leavesLeader()) MapCamera::Instance->LockAtThing(leader);
  if (held_) followPointer(leader, key, dt);
  if (moveMode_ != g_emMoveMode_RPG::Mouse) followKeys(leader);
  // Refreshed after pointer and keys, so leaveBehind in this step still measured from the cell of
  // the step before.
  GridMgr::Inst->Key2P(leader->Key, CurNpcX, CurNpcY);
  // A sprint that can't be steered overrides what was written above and carries straight on:
  // facing 90 degrees gives a way of (10, 0).
  if (leader->RPGSprint > 0 && !leader->get_MayMoveInRPG())
    steer(leader, Vec3(std::sin(leader->Ang * Degree), std::cos(leader->Ang * Degree)) * SprintAim, 0);
}

}  // namespace Tolvaran
