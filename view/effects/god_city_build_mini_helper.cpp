/*
 * Draws a small turning city from one number, the count of its cells. SetCellCount appends the
 * moment at which each new cell appears, onAnimate advances the clock, and draw derives ring,
 * angle and fall of each cell from these two alone.
 */
#include "view/effects/god_city_build_mini_helper.h"

#include <numbers>

#include "core/text/format.h"
#include "engine/app/time.h"
#include "engine/draw/pictures.h"
#include "practice/gods/god_practice.h"

namespace Tolvaran {

using namespace Engine;

// Each call adds half of what is missing.
void GodCityBuildMiniHelper::SetCellCount(int count) {
  const int shown = int(addedAt_.size()), missing = std::min(count, GodPractice::LastCell) - shown;
  // Rounded up, so that the last cell comes too. Repeated calls with 10 show 5, 8, 9 and then 10
  // cells, if LastCell allows as many.
  if (missing > 0) addedAt_.resize(shown + (missing + 1) / 2, clock_);
}

void GodCityBuildMiniHelper::onAnimate() { clock_ += Time::realDelta(); }

void GodCityBuildMiniHelper::draw(DrawQueue& queue) {
  constexpr float FullTurn = 2 * std::numbers::pi_v<float>, TurnsPerSecond = 10 / 360.f;
  constexpr float Height = 2.8f, RingWidth = 0.65f, Slant = 0.5f, Scale = 0.62f;
  const Vec2 middle = object()->position().xy() + Vec2{0, Height};
  // A picture that isn't found is left out without a word.
  auto add = [&](const Str& name, Vec2 at, float scale, int order) {
    if (Sprite* sprite = Pictures::find("res/sprs/godcity/" + name.str()))
      queue.add({.sprite = sprite,
                 .place = Affine::move(middle + at) * Affine::scale(scale, scale),
                 .order = {SortingLayer::Marker, order},
                 .color = Color{1, 0.96f, 0.85f, 0.92f}});
  };
  const int cells = int(addedAt_.size()), rings = GodPractice::GetRing(cells);
  add("cloud", {0, -0.2f}, 1 + 0.95f * float(rings), -1000);
  add(formatText("tower_{0}", std::max(rings - 1, 0)), {0, 0.5f}, Scale * 1.2f, 0);
  for (int cell = 1; cell <= cells; ++cell) {
    int index = 0;
    const int ring = GodPractice::GetRingAndIndex(cell, index);
    // A ring has room for 8 * ring cells, spread evenly, and everything turns by 10 degrees per
    // second.
    const float angle = (float(index) / float(8 * ring) + clock_ * TurnsPerSecond) * FullTurn;
    const Vec2 at = Vec2{std::sin(angle), -std::cos(angle) * Slant} * (RingWidth * (float(ring) + 0.2f));
    // Goes from 1 to 0 in the first second. Squared below, it puts a cell 3 above its place at
    // first and 0.75 after half a second.
    const float falling = std::max(1 - (clock_ - addedAt_[cell - 1]), 0.f);
    // Cells lower in the picture lie in front. The fall isn't counted, so the order doesn't change
    // with it.
    add(cell % 2 ? "cottages" : "ward", at + Vec2{0, falling * falling * 3}, Scale, int(-at.y * 100));
  }
}

}  // namespace Tolvaran

#include "view/effects/god_city_build_mini_helper.inc"
