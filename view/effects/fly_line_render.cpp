/*
 * Shows lights that fly along an arc and straight rays that grow from one point to another, both
 * drawn by the shared drawShine. Fly and Begin each create an object with one component, which
 * then updates its ends, time and place in onAnimate, is drawn from that state, and destroys its
 * own object when its time is over.
 */
#include "view/effects/fly_line_render.h"

#include "engine/app/time.h"
#include "engine/draw/pictures.h"
#include "things/thing.h"
#include "view/map/places.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float TrailSeconds = 0.35f, GrowthPerSecond = 5;
constexpr DrawOrder OverLight{SortingLayer::Marker, -3};

// When the thing is gone or no longer valid, the last known place stays, and the light goes on to
// there.
void follow(Vec3& place, const Ref<Thing>& thing) {
  if (thing && thing->IsValid) place = thing->get_ViewPos();
}

// Effects that are bound to it go along.
void carry(SceneObject* holder, Vec3 place) {
  Vec2 at = toPicture(place);
  holder->setPosition({at.x, at.y, 0});
}

void drawSpark(DrawQueue& queue, Vec2 at, Color color) {
  for (auto [picture, size, tint] : {std::tuple{"effect/glow", 0.7f, color}, {"effect/spark", 0.5f, Color{1, 1, 1, 1}}})
    queue.add({.sprite = Pictures::get(picture),
               .place = Affine::move(at) * Affine::scale(size, size),
               .order = OverLight,
               .color = tint});
}

}  // namespace

// Two passes: a wide one in the colour and a white core of about a third of the width. With a tail
// of 0 the start is transparent and still a tenth as wide; with 1 the line is even from end to
// end.
void drawShine(DrawQueue& queue, std::span<const Vec2> points, float width, Color color, float tail) {
  if (points.size() < 2) return;
  for (auto [share, tint] : {std::pair{1.f, color.withAlpha(color.a * 0.45f)}, {0.35f, Color{1, 1, 1, color.a * 0.9f}}})
    queue.line(points, width * share * std::max(tail, 0.1f), width * share, tint.withAlpha(tint.a * tail), tint,
               OverLight);
}

// --- Flying lights ---

FlyLineRender* FlyLineRender::Fly(Vec3 from, Vec3 to, float t, Color color, Action<Vec3> cb, Thing* begin, Thing* end) {
  auto line = SceneObject::create("fly line")->add<FlyLineRender>();
  line->from_ = from, line->to_ = to;
  line->color_ = color;
  // Time is divided by MaxT, so it must not be 0.
  line->MaxT = std::max(t, 0.01f);
  line->CallBack = cb;
  line->begin = begin, line->end = end;
  return line;
}

// The curve leaves 3 to the right and above, and arrives from 3 to the left and above. From (0, 0)
// to (10, 0), the middle is at (5, 2.25).
Vec3 FlyLineRender::GetPointAtTime(float s) const {
  s = std::clamp(s, 0.f, 1.f);
  float r = 1 - s;
  return from_ * (r * r * r) + (from_ + Vec3(3, 3)) * (3 * r * r * s) + (to_ + Vec3(-3, 3)) * (3 * r * s * s) +
         to_ * (s * s * s);
}

void FlyLineRender::onAnimate() {
  follow(from_, begin);
  follow(to_, end);
  T += Time::delta();
  carry(object(), GetPointAtTime(T / MaxT));
  // After arrival the object stays for the length of the trail, so that the trail can run into the
  // end.
  if (T >= MaxT + TrailSeconds) object()->destroy();
  // onAnimate goes on after arrival, so the callback is taken out before it is called and is heard
  // once.
  if (T >= MaxT && CallBack) std::exchange(CallBack, {})(to_);
}

void FlyLineRender::draw(DrawQueue& queue) {
  std::array<Vec2, 10> trail;
  // The trail covers the last 0.35 s of the flight. With a MaxT of 1 it spans 0.15 to 0.5 at T =
  // 0.5, and 0.85 to 1 at T = 1.2.
  float first = std::max(T - TrailSeconds, 0.f) / MaxT, last = std::min(T / MaxT, 1.f);
  if (last <= first) return;
  for (size_t i = 0; i < trail.size(); ++i) trail[i] = toPicture(GetPointAtTime(lerp(first, last, float(i) / 9)));
  drawShine(queue, trail, 0.24f, color_, 0);
  if (T < MaxT) drawSpark(queue, trail.back(), color_);
}

// --- Rays ---

BeamRender* BeamRender::Begin(Vec3 from, Vec3 to, float t, Color color, Action<Vec3> cb, Thing* begin, Thing* end) {
  auto beam = SceneObject::create("beam")->add<BeamRender>();
  beam->beginpos = from, beam->endpos = to;
  beam->color_ = color;
  beam->T = t;
  beam->CallBack = cb;
  beam->begin = begin, beam->end = end;
  return beam;
}

SceneObject* BeamRender::foot() {
  // Made at the first request; from then on onAnimate keeps it at the start of the ray.
  if (!foot_) foot_ = SceneObject::create("foot", object());
  return foot_.get();
}

void BeamRender::onAnimate() {
  follow(beginpos, begin);
  follow(endpos, end);
  // The ray reaches its full length after 0.2 s.
  disf = std::min(disf + GrowthPerSecond * Time::delta(), 1.f);
  carry(object(), tip());
  if (foot_) carry(foot_.get(), beginpos);
  // A T of 0 is never counted down, so such a ray stays until Kill gives it a small rest to use
  // up. Game time counts here, so a pause holds the end back.
  if (T <= 0 || (T -= Sight::gameDelta()) > 0) return;
  object()->destroy();
  if (CallBack) CallBack(tip());
}

void BeamRender::draw(DrawQueue& queue) {
  const Vec2 ends[] = {toPicture(beginpos), toPicture(tip())};
  drawShine(queue, ends, 0.35f, color_, 1);
  for (Vec2 at : ends) drawSpark(queue, at, color_);
}

}  // namespace Tolvaran

#include "view/effects/fly_line_render.inc"
