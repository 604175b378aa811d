// A body cultivator doesn't sit under the thunder: he leaps at the cloud, and stands guard while his zhen-qi returns.
#include "core/text/name_hash.h"
#include "defs/enums/gong_kind.h"
#include "fight/fabao_base.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "work/toils/body_arts.h"
#include "work/toils/breakthrough_toil.h"

namespace Tolvaran {

namespace {

// The way up lasts twice LeapSeconds: full height is reached after 0.3 s, the cloud after 0.6 s.
// The fall takes 0.3 s, since BP_cost isn't set anew between leap() and fall().
constexpr float LeapSeconds = 0.3f, BlowSeconds = 0.3f, BreathSeconds = 0.2f;

// A phase without length counts as over, which also avoids a division by zero.
float share(float passed, float whole) { return whole > 0 ? std::clamp(passed / whole, 0.f, 1.f) : 1; }
float cubed(float v) { return v * v * v; }
// Covers a part of the way that is left, so no starting point has to be kept; a part of 1 lands
// exactly on the goal.
void moveTowards(Npc& npc, Vec3 to, float part) { npc.SetPostion(npc.Pos + (to - npc.Pos) * part); }

}  // namespace

BodyPractice* ToilBrokenNeck::leaper() const {
  return npc->get_GongKind() == g_emGongKind::Body && !fromHeaven() ? npc->get_Practice()->BodyPracticeData : nullptr;
}

void ToilBrokenNeck::watchDefence(bool on) {
  EventMgr::EventHandler handler = method(this, &ToilBrokenNeck::OnBodyFightDef);
  // Entering and loading both switch this on, so the handler is removed first and is registered
  // once at most.
  EventMgr::Instance->RemoveEvent(g_emEvent::BodyFightDef, handler);
  if (on && leaper()) EventMgr::Instance->RegisterEvent(g_emEvent::BodyFightDef, handler);
}

void ToilBrokenNeck::OnBodyFightDef(Thing* t, const List<Value>& objs) {
  if (t == npc && BP_step == Defending) showGuard(npc, objs[0].toText());
}

void ToilBrokenNeck::lift(float height) { height_.set(npc, height); }

void ToilBrokenNeck::BodyAttack(float dt) {
  if (BeginKey == 0) BeginKey = npc->Key;
  Ref<FabaoBase> target = cloud();
  if (!target || !target->JieRuning) return;
  const Str wanted = leaper()->SpecialCast;
  // Holds for the frame in which a new wish is taken over into nextpart; strike() clears nextpart
  // when it has served it.
  const bool hurried = !wanted.empty() && wanted != nextpart;
  if (hurried) nextpart = wanted;

  if (BP_step == Ready) {
    if (BP_cost > 0) return void(BP_cost -= dt);
    leap();
  }
  if (BP_step == Rising) rise(dt, *target);
  if (BP_step == Striking && (BP_costuse += dt) >= BP_hitcost) {
    BP_costuse = 0;
    if (hurried) {
      // The fall is left out here: after a short breath the next leap starts from where he hangs.
      BP_step = Ready;
      BP_cost = BreathSeconds;
    } else {
      drop(*target);
    }
  }
  if (BP_step == Falling) fall(dt, hurried);
  defend(dt);
}

void ToilBrokenNeck::leap() {
  BP_step = Rising;
  BP_cost = LeapSeconds;
  BP_costuse = 0;
  npc->Face2Pos(BeginKey, true);
  summit_ = 3 * World::RandomRange(0.6f, 1.2f);
  npc->PlayAnimation("jumpfly_begin");
  // The seed is saved in place of the aim, so rise() can draw the same two offsets anew in each
  // frame, also after loading, while the cloud itself may move.
  BP_SEED = World::RandomRange(0, 999999);
}

void ToilBrokenNeck::rise(float dt, FabaoBase& target) {
  BP_costuse += dt;
  auto random = make<Dwy::GRandom>(uint32_t(BP_SEED));
  const float aside = random->RandRange(-1.f, 1.f);
  const Vec3 aim = target.Pos + Vec3{aside, random->RandRange(-2.f, 2.f), 0};
  // He stops one unit short of the aim, on his own side of it.
  Vec3 stop = aim + (npc->Pos - aim).normalized();
  const float edge = float(GridMgr::Inst->Size - 2);  // the cloud may hang beyond the map
  stop = {std::clamp(stop.x, 1.f, edge), std::clamp(stop.y, 1.f, edge), stop.z};
  moveTowards(*npc, stop, share(BP_costuse, 2 * BP_cost));
  // The rise is quick at first: after half of BP_cost he is at 1 - 0.125 = 0.875 of the summit.
  // The maximum keeps a leap that starts in the air from sinking first.
  lift(std::max(height_.get(), summit_ * (1 - cubed(1 - share(BP_costuse, BP_cost)))));
  if (BP_costuse >= 2 * BP_cost) strike(target, stop);
}

void ToilBrokenNeck::strike(FabaoBase& target, Vec3 at) {
  const Str part = leaper()->DoAttack(nullptr, &target, nextpart);
  if (!nextpart.empty()) leaper()->DoSpecialCast();
  const float blow = showBlow(npc, part, at, target.Pos, BlowSeconds);
  BP_hitcost = blow > 0 ? blow : BlowSeconds;
  nextpart = nullptr;
  BP_costuse = 0;
  BP_step = Striking;
}

void ToilBrokenNeck::drop(FabaoBase& target) {
  auto sameRoom = [this](int key) { return AreaMgr::Instance->roomAt(key) == npc->AtRoom.get(); };
  // Looks for a landing place in the room he is in; failing that he lands below the cloud, and if
  // that is off the map, where he began.
  FallKey = npc->get_map()->GetRandomGrid(BeginKey, 5, 0, true, 0, sameRoom);
  if (FallKey < 1) FallKey = target.get_FB_Key();
  if (!GridMgr::Inst->KeyVaild(FallKey)) FallKey = BeginKey;
  npc->Face2Pos(BeginKey);
  summit_ = height_.get();
  BP_step = Falling;
}

void ToilBrokenNeck::fall(float dt, bool hurried) {
  BP_costuse += dt;
  const float fallen = share(BP_costuse, BP_cost);
  moveTowards(*npc, GridMgr::Inst->Grid2Pos(FallKey), fallen);
  lift(summit_ * (1 - cubed(fallen)));
  if (fallen < 1 && !hurried) return;
  BP_step = Ready;
  BP_cost = BreathSeconds;
  npc->Face2Pos(BeginKey);
  npc->PlayAnimation("kszdidle");
}

void ToilBrokenNeck::defend(float dt) {
  BodyPractice& body = *leaper();
  auto mustWait = [&] { return body.WaitFull || (body.CurAttitudeDef && body.CurAttitudeDef->NoAtk >= 1); };
  // Ready either waits or leaps in BodyAttack before this is reached, so a guard begins in the
  // frame in which a fall or a hurried blow ends. He may still be in the air then, hence the lift
  // to 0.
  if (BP_step == Ready && mustWait()) {
    lift(0);
    npc->PlayAnimation("zzsf02");
    npc->AddModifier("BodyPractice_DefenseDebuff");
    BP_step = Defending;
  }
  if (BP_step != Defending) return;
  body.AddZhenQi(body.get_MaxZhenQi() * dt * npc->GetPropertySecond(u"BodyPratice_DefenseRecoverZhenQi"_hash));
  if (mustWait()) return;
  npc->RemoveModifier("BodyPractice_DefenseDebuff");
  BP_step = Ready;
}

}  // namespace Tolvaran
