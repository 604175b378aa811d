/*
 * Draws a storm that gathers over a place, flickers and fades, and lets the tribulation steer it
 * through JieCloudView. The view creates the cloud at the first SetPos and then only sets goals on
 * it; the cloud itself moves shown_ towards them in onAnimate, and nearly all sizes and strengths
 * in the drawing follow from shown_. After Kill the view lets go of the cloud, which fades and
 * destroys its own object.
 */
#include "view/effects/storm_cloud.h"

#include "engine/draw/pictures.h"
#include "engine/light/lightning.h"
#include "engine/visual/light.h"
#include "view/map/places.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// For the whole way between 0 and 1; half a cloud gathers in 0.6 s.
constexpr float GathersIn = 1.2f, FadesIn = 2.5f;  // seconds
constexpr float AboveHead = 4.9f;                  // cells; the lightning begins higher, behind the cloud
constexpr Color Thunder{0.36f, 0.39f, 0.52f}, Faith{1, 0.78f, 0.36f};
constexpr Color32 OnlyAdds{0, 255, 0, 0};

// Three waves of unrelated speeds are multiplied and the negative part is cut off, which gives
// uneven flashes with dark gaps between them.
float flicker(float t) { return std::max(std::sin(t * 13.1f) * std::sin(t * 5.3f) * std::sin(t * 2.1f + 1), 0.f); }

}  // namespace

void StormCloud::onAnimate() {
  // Once it ends, the goal is 0 whatever was gathered.
  float dt = Sight::gameDelta(), goal = ends ? 0 : gathered;
  age_ += dt;
  // The step is limited both ways, faster up than down. With no game time both limits are 0 and
  // the cloud holds still.
  shown_ += std::clamp(goal - shown_, -dt / FadesIn, dt / GathersIn);
  // Squared, so that half a cloud brings only a quarter of the gloom. It is raised here, never
  // lowered.
  gloom = std::max(gloom, shown_ * shown_);
  if (auto light = object()->get<Light>()) light->strength = shown_ * (0.5f + 2 * flicker(age_));
  // Waits for the fading, so a cloud doesn't vanish at once when it is told to end.
  if (ends && shown_ <= 0) object()->destroy();
}

// Seen from below: layers turn at different speeds, the inner ones faster.
void StormCloud::drawWhirl(DrawQueue& queue, Vec2 eye) const {
  Color dark = lerp(Thunder, tint, 0.22f), bright = lerp(Thunder, tint, 0.6f);
  // Faith replaces both colours, and the tint then has no part in the whirl.
  if (ofFaith) dark = lerp(Thunder, Faith, 0.6f), bright = Faith;
  struct Layer {
    const char* picture;
    float size, turns, height;
    Color color;
  };
  const Layer layers[] = {{"effect/whirl", 3.1f, 0.16f, 0.2f, dark.withAlpha(0.9f)},
                          {"effect/whirl", 2.2f, 0.3f, 0, lerp(dark, bright, 0.4f).withAlpha(0.85f)},
                          {"effect/whirl", 1.2f, 0.62f, -0.25f, bright.withAlpha(0.8f)}};
  // Starts at about a third of its size and grows as it gathers.
  float size = 0.35f + 0.65f * shown_;
  // Counts up with each picture: the whirls take 10 to 12, the clouds in front of them 13 to 15.
  int order = 10;
  // Each layer is turned first and flattened to about half its height afterwards, so it looks like
  // a level disc seen at a slant. Flattening first would make an oval that tumbles.
  for (auto& [picture, width, turns, height, color] : layers)
    queue.add({.sprite = Pictures::get(picture),
               .place = Affine::move(eye + Vec2{0, height}) * Affine::scale(width * size, width * size * 0.52f) *
                        Affine::turn(-turns * age_),
               .order = {SortingLayer::Marker, order++},
               .color = color.withAlpha(color.a * std::min(shown_ * 1.6f, 1.f))});
  // The middle cloud comes last and so lies over the two at the sides.
  for (float side : {-1.f, 1.f, 0.f}) {
    float drift = std::sin(age_ * 0.5f + side * 2) * 0.2f;
    queue.add({.sprite = Pictures::get("effect/stormcloud"),
               .place = Affine::move(eye + Vec2{side * 3.9f * size + drift, side == 0 ? -2.2f : -1.1f} * size) *
                        Affine::scale(size * (side == 0 ? 1.05f : 0.8f), size * 0.75f),
               .order = {SortingLayer::Marker, order++},
               .color = lerp(dark, Color{0.8f, 0.84f, 0.96f}, 0.25f).withAlpha(std::min(shown_ * 1.6f, 0.94f)),
               .flipX = side < 0});
  }
}

void StormCloud::drawSheetLightning(DrawQueue& queue, Vec2 eye) const {
  float flash = flicker(age_), size = 0.35f + 0.65f * shown_;
  Color shine = lerp(ofFaith ? Faith : tint, Color{0.8f, 0.9f, 1}, 0.4f);
  auto glow = [&](Vec2 at, Vec2 wide, float alpha) {
    queue.add({.sprite = Pictures::get("effect/light"),
               .place = Affine::move(at) * Affine::scale(wide.x, wide.y),
               .order = {SortingLayer::Marker, 12},
               .color = shine.withAlpha(alpha),
               .extra = OnlyAdds});
  };
  // This soft glow is there with or without thunder; what follows appears only in a flash.
  glow(eye, Vec2{3.4f, 1.7f} * size, shown_ * (0.35f + 0.15f * std::sin(age_ * 2)));
  if (!thunders || flash < 0.06f) return;
  glow(eye, Vec2{10, 4.4f} * size, flash);
  // Changes eight times a second of game time, so the bolts keep one shape for an eighth of a
  // second before they leap elsewhere.
  auto seed = uint32_t(age_ * 8);
  for (uint32_t i = 0; i < 3; ++i) {
    // From 0 to 6.2, nearly a full turn. The factor 37 spreads the three bolts: with seed 0 they
    // point to 0, 3.7 and 1.1.
    float angle = float((seed * 7 + i * 37) % 63) / 10;
    Vec2 tip = eye + Vec2{std::cos(angle) * 4.2f, std::sin(angle) * 1.9f} * size;
    const auto path = boltFrom(eye, tip, 0.35f, seed + i);
    queue.line(path, 0.12f, 0.02f, Color{1, 1, 1, 0.9f}, shine.withAlpha(0.2f), {SortingLayer::Marker, 18});
  }
}

void StormCloud::draw(DrawQueue& queue) {
  if (shown_ <= 0) return;
  // The shadow on the ground, in a lower layer than the cloud.
  queue.add({.sprite = Pictures::get("effect/light"),
             .place = Affine::move(under) * Affine::scale(12, 7),
             .order = {SortingLayer::Default, 5},
             .color = Color{0.02f, 0.03f, 0.08f, 0.5f * shown_}});
  Vec2 eye = under + Vec2{0, AboveHead};
  drawWhirl(queue, eye);
  drawSheetLightning(queue, eye);
  if (!ofFaith) return;
  queue.add({.sprite = Pictures::get("effect/beam"),
             .place = Affine::move(under + Vec2{0, 2.6f}) * Affine::scale(2.2f, 4.6f),
             .order = {SortingLayer::Marker, 9},
             .color = Faith.withAlpha(0.6f * shown_),
             .extra = OnlyAdds});
}

// --- As the tribulation asks for it ---

void JieCloudView::SetPos(Vec3 pos) {
  constexpr float CloudHeight = 10;  // where the tribulation puts it
  // The position given is that of the cloud, so its height is taken off again to find the ground
  // below.
  Vec2 under = toPicture(pos) - Vec2{0, CloudHeight};
  // Until this has run there is no cloud, and the other calls do nothing.
  if (!cloud) {
    auto sky = SceneObject::create("storm cloud");
    cloud = sky->add<StormCloud>();
    // Taken once, when the cloud is made; the colour of its light is set then too.
    cloud->tint = color;
    sky->add<Light>([&](Light& light) {
      light.radius = 9;
      light.color = lerp(color, Color{0.7f, 0.8f, 1}, 0.5f);
      light.strength = 0;
    });
  }
  cloud->under = under;
  cloud->object()->setPosition({under.x, under.y, 0});
}

void JieCloudView::SetMode(bool ofFaith) {
  if (cloud) cloud->ofFaith = ofFaith;
}
void JieCloudView::SetP(float p) {
  if (cloud) cloud->gathered = std::clamp(p, 0.f, 1.f);
}
void JieCloudView::Begin(bool openbolt) {
  // Gathers fully even if SetP has asked for less before.
  SetP(1);
  if (cloud) cloud->thunders = openbolt;
}
void JieCloudView::Kill() {
  // The order matters: the cloud must be told to end while it can still be reached. A later SetPos
  // makes a new one.
  if (cloud) cloud->ends = true;
  cloud = nullptr;
}

}  // namespace Tolvaran

#include "view/effects/storm_cloud.inc"
