// Where a figure is seen: on its way, in the air, on a mount.
#include "defs/equip_data.h"
#include "engine/app/time.h"
#include "engine/tween/tween.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "view/npc/npc_view.h"
#include "view/things/building_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float FlyHeight = 1.6f, ClimbSpeed = 3.2f, HighestJump = 4;
constexpr float GlideAtMost = 1.5f;  // cells
constexpr float StepsPerSecond = 15;
constexpr float HipHeight = 0.36f, SeatHeight = 0.22f;

// Turned by at most `most` degrees, the shorter way round.
float turned(float from, float to, float most) {
  float way = std::remainder(to - from, 360.f);
  return std::abs(way) <= most ? to : from + std::copysign(most, way);
}

}  // namespace

void NpcView::place(Vec2 at) {
  at_ = at;
  if (!object_) return;
  Vec2 feet = at + Vec2{modelOffset_.x, modelOffset_.y + Foot};
  float before = npc().InBuilding ? 0.9f : 0.05f;  // of the bed or the chair
  const Motion& motion = figure_->figure.motion.current();
  if (npc().InBuilding && (motion.sits() || motion.name() == "Sleep")) feet.y += SeatHeight;
  if (npc().InBuilding && motion.name() == "Lie") {
    Vec2 foot = BuildingView::placeOn(npc().InBuilding->GetObstacle());
    feet.y = foot.y + 0.05f;
    before = at.y - foot.y + 0.05f;
  }
  object_->setPosition({feet.x, feet.y, depthAt(at.y) - before});
  extras_.moveTo(at + Vec2{0, height_});
}

Vec3 NpcView::get_Pos() const { return toWorld(at_); }

// On its way it glides from step to step; farther it is put at once.
void NpcView::SetPostion(Vec3 pos) {
  Vec2 target = toPicture(pos);
  if (_needCatchPos && distance(target, at_) < GlideAtMost) return;
  _needCatchPos = false;
  place(target);
}

// Seen there first, and then on the way to where it really is.
void NpcView::SetFakeViewPosition(Vec3 pos) {
  if (distance(toPicture(pos), at_) > GlideAtMost) place(toPicture(pos));
  _needCatchPos = true;
}

void NpcView::UpdateLateMove(float dt) {
  if (!_needCatchPos) return;
  Vec2 target = toPicture(thing_->Pos), way = target - at_;
  float left = way.length(), speed = std::max(npc().GetSpeed(), 0.5f);
  float step = Time::scale() * dt * speed + std::max(0.f, left - speed / StepsPerSecond);
  _needCatchPos = left > step;
  place(_needCatchPos ? at_ + way * (step / left) : target);
}

void NpcView::SetModelOffset(Vec3 offset) {
  modelOffset_ = offset;
  place(at_);
}

void NpcView::Face2Pos(Vec3 pos, bool im, bool) {
  Vec2 way = pos.xy() - thing_->Pos.xy();
  Face2Pos(way.length() < 1e-4f ? 180 : std::atan2(way.x, way.y) * 57.29578f, im);
}

void NpcView::Face2Pos(float ang, bool im) {
  targetdir = ang;
  if (figure_ && (std::exchange(fristface, false) || im)) figure_->figure.facing = ang;
}

// Whoever sleeps or meditates shows his face.
void NpcView::turn() {
  const std::string& motion = figure_->figure.motion.current().name();
  bool resting = person_ && (motion == "Sleep" || motion == "Lie" || motion == "Practice");
  float wanted = resting ? 180 : targetdir, &facing = figure_->figure.facing;
  float way = std::abs(std::remainder(wanted - facing, 360.f));
  facing = turned(facing, wanted, (10 + 20 * std::min(way / 180, 1.f)) * (npc().get_IsBoss() ? 0.3f : 1));
}

void NpcView::RotHandleScale(float v, float d) {
  Ref<NpcView> keep = this;
  Tween::value<float>(size_, v, d, [keep](float now) { keep->size_ = now; });
}

// --- In the air ---

void NpcView::EnterJump(bool, float dis) {
  jumped_ = 0;
  jumpSeconds_ = dis < 2 ? 0 : dis / std::max(npc().GetSpeed(), 0.5f);
}

void NpcView::LeaveJump(bool fix) {
  jumpSeconds_ = 0;
  if (fix && !flying) height_ = 0;
}

void NpcView::climb(float dt) {
  float before = height_;
  bool lifted = flying && (npc().get_IsEliteEnemy() || !(npc().get_IsBoss() || npc().get_IsPart()));
  if (jumped_ < jumpSeconds_) {
    float t = std::min((jumped_ += dt) / jumpSeconds_, 1.f);
    height_ = 4 * t * (1 - t) * std::clamp(jumpSeconds_ * 2, 1.f, HighestJump);
  } else {
    height_ += std::clamp((lifted ? FlyHeight : 0) - height_, -ClimbSpeed * dt, ClimbSpeed * dt);
  }
  if (lifted != bool(flyobj))
    flyobj = lifted ? EffectPool::BindEffect("Effect/Practice/flight", GetBip("Bip001 R Calf")) : Ref<EffectHelper>();
  if (height_ != before) place(at_);
}

// --- On a mount ---

void NpcView::ChangeHorse() {
  if (Horseview) Horseview->object()->destroy();
  Horseview = nullptr;
  ItemThing* item = npc().IsGod || npc().NoRideHorse || !npc().Equip ? nullptr : npc().GetHorseItem();
  HorseData* data = item ? item->GetHorseData() : nullptr;
  if (!data) return;
  Horseview = SceneObject::create("mount", object_)->add<FigureRenderer>();
  Horseview->object()->setLocalPosition({0, 0, 0.01f});
  Horseview->sortingLayer = SortingLayer::Standing;
  Horseview->figure = Figure::animal(data->GetMod().sv());
  Horseview->figure.scale = 1.3f * (data->GetScale() > 0 ? data->GetScale() : 1);
  Horseview->visible = false;
}

// The mount goes as its rider is asked to, and carries him on its back.
void NpcView::ride() {
  figure_->lift = height_;
  if (!Horseview) return;
  bool ridden = figure_->visible && !npc().InBuilding && npc().get_CanDoMagic();
  if (std::exchange(Horseview->visible, ridden) != ridden) replay_ = true;
  if (!ridden) return;
  Figure& mount = Horseview->figure;
  const char* gait = npc().IsMoving ? "Run" : "Idle";
  if (mount.motion.current().name() != gait) mount.motion.play(gait);
  mount.motion.paused = figure_->figure.motion.paused;
  mount.facing = figure_->figure.facing;
  Horseview->lift = height_;
  mount.stand({}, height_);
  figure_->lift = mount.point("Bip001 Spine").y - HipHeight;
}

}  // namespace Tolvaran
