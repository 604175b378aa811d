/*
 * Makes a stroke of lightning from a trunk and four weaker side branches, and lights up the place
 * that it hits. strike builds all shapes once; afterwards only age_ changes, which onAnimate uses
 * for the light and for the end, and draw for the brightness.
 */
#include "view/effects/lightning_bolt.h"

#include "engine/app/time.h"
#include "engine/draw/pictures.h"
#include "engine/light/lightning.h"
#include "engine/visual/light.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float Lasts = 0.42f;  // seconds
constexpr DrawOrder OverLight{SortingLayer::Marker, 8};

}  // namespace

void LightningBolt::strike(SceneObject* parent, Vec2 from, Vec2 to, float complexity) {
  // Counts up with each bolt, so that successive bolts get different seeds.
  static uint32_t seed = 0;
  const float chaos = std::max(complexity, 0.1f);
  auto object = SceneObject::create("bolt", parent);
  // The object stands where the bolt hits, so its light shines there. The branches keep the
  // coordinates that were passed in.
  object->setPosition({to.x, to.y, 0});
  object->add<Light>([](Light& light) {
    light.radius = 8;
    light.color = {0.7f, 0.82f, 1};
  });
  auto bolt = object->add<LightningBolt>();
  bolt->branches_.push_back({boltFrom(from, to, chaos, ++seed), 1});
  // A copy, because the push_back below may move the branches and leave a reference dangling.
  const std::vector<Vec2> trunk = bolt->branches_[0].way;
  for (uint32_t i = 0; i < 4; ++i) {
    // Branches start between two and five sevenths of the way: with 21 points at 6, 9, 12 and 15.
    size_t at = trunk.size() * (2 + i) / 7;
    Vec2 ahead = trunk[std::min(at + 6, trunk.size() - 1)] - trunk[at];
    // The sides alternate, and the reach varies between 1.1 and 2.3 times the stretch ahead.
    float side = (seed + i) % 2 ? 1.f : -1.f, reach = 1.1f + 0.3f * float((seed * 5 + i * 3) % 5);
    Vec2 tip = trunk[at] + (ahead + Vec2{-ahead.y, ahead.x} * (side * 0.8f)) * reach;
    bolt->branches_.push_back({boltFrom(trunk[at], tip, chaos, seed * 8 + i), 0.45f});
  }
}

void LightningBolt::onAnimate() {
  age_ += Time::realDelta();
  if (auto light = object()->get<Light>()) light->strength = 2 * std::max(1 - age_ / Lasts, 0.f);
  if (age_ >= Lasts) object()->destroy();
}

// A bolt flashes twice: the second, weaker flash follows a short dimming.
void LightningBolt::draw(DrawQueue& queue) {
  // The dimming lasts from about 0.09 to 0.15 s, at 0.3 of the brightness.
  float t = age_ / Lasts, bright = std::max(1 - t, 0.f) * (t > 0.22f && t < 0.36f ? 0.3f : 1);
  struct Pass {
    float width;
    Color color;
  };
  const Pass passes[] = {{0.85f, {0.36f, 0.5f, 1, 0.16f}}, {0.34f, {0.56f, 0.72f, 1, 0.5f}}, {0.1f, {1, 1, 1, 1}}};
  for (auto& [width, color] : passes)
    for (const Branch& branch : branches_) {
      // Only the trunk has a width of 1; the others taper to a fifth and fade as much.
      float wide = width * branch.width, end = branch.width < 1 ? 0.2f : 1;
      Color faded = color.withAlpha(color.a * bright);
      queue.line(branch.way, wide, wide * end, faded, faded.withAlpha(faded.a * end), OverLight);
    }
  // The trunk is the first branch, and its last point is where the flash of the hit belongs.
  Vec2 hit = branches_[0].way.back();
  for (auto [size, color] : {std::pair{Vec2{3.4f, 1.8f}, Color{0.5f, 0.66f, 1, 0.8f}}, {{1.2f, 0.8f}, {1, 1, 1, 1}}})
    queue.add({.sprite = Pictures::get("effect/light"),
               .place = Affine::move(hit) * Affine::scale(size.x, size.y),
               .order = OverLight,
               .color = color.withAlpha(color.a * bright),
               .extra = {0, 255, 0, 0}});
}

}  // namespace Tolvaran

#include "view/effects/lightning_bolt.inc"
