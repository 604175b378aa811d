// The thundercloud over somebody whom heaven tries. It wears itself out with its own lightning.
#include "defs/enums/gong_kind.h"
#include "defs/job_def.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/stage/fabao_picture.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

namespace {

float random(float a, float b) { return World::RandomRange(a, b); }

}  // namespace

// Once BeginJieCloud has run, progress no longer counts: the picture and CloudP both keep the last
// value they had.
void FabaoBase::SetJieCloudProgress(float p) {
  if (!cloudview || JieRuning) return;
  cloudview->SetP(p);
  CloudP = p;
}
// From here on JieCloudStep stops asking gatheringEnds. Lightning also needs StrikeT above 0,
// which this method leaves as it is.
void FabaoBase::BeginJieCloud() {
  if (cloudview) cloudview->Begin(!(OwnerNpc && OwnerNpc->get_GongKind() == g_emGongKind::Body));
  JieRuning = true;
}
// After this call the cloud's item is removed as well, so callers have to return without moving
// the cloud any more.
void FabaoBase::CloudKillSelf() {
  if (cloudview) cloudview->Kill();
  KillSelf();
  ThingMgr::Instance->RemoveThing(FromItem);
}

// While the cloud still gathers, it goes away with an owner who is gone, dead or no disciple. It
// also goes when his practice has no cloud and he has turned to a job whose TianJie is 0 or less.
// With no job at all it stays.
bool FabaoBase::gatheringEnds() const {
  if (!OwnerNpc || !OwnerNpc->IsValid || !OwnerNpc->AtG || OwnerNpc->get_IsDeath() || !OwnerNpc->get_IsDisciple())
    return true;
  JobBase* job = OwnerNpc->JobEngine ? OwnerNpc->JobEngine->get_CurJob() : nullptr;
  return !OwnerNpc->get_Practice()->HaveCloud() && job && job->jobdef && job->jobdef->TianJie <= 0;
}

// True means that this treasure is a cloud and has had its step, so Step leaves out all of the
// ordinary flight.
bool FabaoBase::JieCloudStep(float dt) {
  if (!get_IsJieCloud()) return false;
  if (!JieRuning && gatheringEnds()) {
    CloudKillSelf();
    return true;
  }
  if (JieRuning && StrikeT > 0) {
    StrikeT -= dt;
    if (StrikeT <= 0) strikeOwner(dt);
    // The strike may have used up the last Ling and ended the cloud, so this has to be asked
    // before it is moved.
    if (!IsVaild) return true;
  }
  bool body = OwnerNpc->get_GongKind() == g_emGongKind::Body;
  // Over an owner of the Body kind a running cloud stays where it is. Over others it stays while
  // they can't act, except that nopos lets one placing through.
  if (JieRuning && (body || (!OwnerNpc->get_CanDoAction() && !nopos))) return true;
  nopos = false;
  SetPos(OwnerNpc->Pos + Vec3{0, 10, 0});
  return true;
}

void FabaoBase::strikeOwner(float) {
  Map* map = OwnerNpc->get_map();
  bool body = OwnerNpc->get_GongKind() == g_emGongKind::Body;
  // A CloudDamage of 500 gives a strength of 0.5, and a bolt at the owner then costs 0.5 Ling too.
  float strength = CloudDamage * 0.001f;
  auto start = [&] { return Pos + Vec3{random(-3, 3), random(-2, 1), 0}; };
  auto strikeNear = [&](float damage, float cost) {
    Vec3 from = start();
    map->StrikePoint(map->GetRandomGrid(OwnerNpc->Key, 5), damage, 0.2f, from);
    AddLing(-cost);
  };
  if (OwnerNpc->get_CanDoAction()) {
    if (body) {
      Vec3 from = start();
      map->StrikePoint(OwnerNpc.get(), strength, random(0.5f, 1.8f), from);
      AddLing(-strength);
    } else {
      for (int n = 0; n < World::RandomRange(1, 3); ++n) {
        Vec3 from = start();
        map->StrikePoint(OwnerNpc->Key, strength, random(0.1f, 0.5f), from);
        AddLing(-strength);
      }
    }
    if (World::RandomRate(0.3f)) strikeNear(strength, strength);
    FabaoBase* guard = FightMgr::Instance->FabaoMgr->GetFaBao(OwnerNpc->FightBody->get_FabaoID());
    // This bolt at the owner's treasure hits nothing and costs no Ling.
    if (World::RandomRate(0.3f) && guard) Stage::Get().Strike(start(), guard->Pos, /*hits=*/false);
  } else {
    // Over an owner who can't act the bolts fall at random near him. At 100 Ling each, and at
    // least two a time, they soon use up the cloud.
    for (int n = 0; n < World::RandomRange(2, 4); ++n) strikeNear(0.6f, 100);
  }
  if (get_Ling() <= 0) return CloudKillSelf();
  // A new wait above 0 is what keeps the strikes coming, since JieCloudStep counts down only from
  // there.
  StrikeT = random(0.2f, body ? 0.5f : 1);
}

}  // namespace Tolvaran
