/*
 * On each frame the line's points are worked out anew from the places of two objects, so the arc
 * follows when they move. arc picks a centre a little off the middle between them, and slerp
 * swings round it from the target to the start.
 */
#include "debug/test_scenes/test_line.h"

#include "debug/test_scenes/test_scene.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene testLineScene("TestLine", [](Wnd_TestScene& window) {
  auto test = window.root().add<TestLine>();
  test->start = window.addPicture("icon/broadsword", {-3, 2})->object();
  test->target = window.addPicture("icon/crossed-swords", {4, 3})->object();
  test->lr = window.root().add<LineRenderer>();
  window.camera().size = 4;
  window.camera().object()->setPosition({0, 4});
});

// Turns the direction evenly, and goes evenly from one length to the other.
static Vec3 slerp(Vec3 from, Vec3 to, float part) {
  float length = lerp(from.length(), to.length(), part);
  Vec3 a = from.normalized(), b = to.normalized();
  // Rounding can push the product slightly past 1, where acos gives no number.
  float angle = std::acos(std::clamp(a.dot(b), -1.f, 1.f)), sine = std::sin(angle);
  // For equal or opposite directions the sine is near zero and cannot be divided by, so a straight
  // blend serves.
  if (sine < 1e-4f) return lerp(from, to, part);
  return (a * std::sin((1 - part) * angle) + b * std::sin(part * angle)) / sine * length;
}

std::vector<Vec3> TestLine::arc(Vec3 s, Vec3 t) {
  constexpr int Points = 20;
  Vec3 way = s - t, middle = (s + t) / 2, foot;
  // The centre moves at right angles to the line, towards the origin, by 1 at most. From (-3, 2)
  // to (4, 3) the middle (0.5, 2.5) moves to about (0.64, 1.51).
  if (way.dot(way) > 0) foot = way * (middle.dot(way) / way.dot(way));
  Vec3 aside = foot - middle;
  Vec3 center = middle + (aside.length() > 1 ? aside.normalized() : aside);
  std::vector<Vec3> points;
  // Dividing by Points - 1 makes the last part exactly 1, so both ends are met.
  for (int i = 0; i < Points; ++i) points.push_back(center + slerp(t - center, s - center, float(i) / (Points - 1)));
  return points;
}

void TestLine::onFrame() {
  if (start && target && lr) lr->points = arc(start->position(), target->position());
}

}  // namespace Tolvaran

#include "debug/test_scenes/test_line.inc"
