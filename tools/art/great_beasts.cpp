// The beasts that whole sects fight: dragons and the phoenix. They are drawn finer than other animals, since they are
// shown several times as large. Horns, crests and eyes are parts of their own: they can be struck off.
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Paints two kinds of huge beast as separate layers for a side, a front and a back view. A builder
// for each kind registers named parts with the sheet, and the draw functions of those parts share
// helpers for coils, manes, horns and feathers. The parts use one frame and one anchor on the
// ground line, so a position taken from X and GROUND is the same spot in each and the layers meet.
// Within a part, later shapes cover earlier ones. Palette structs let one set of shapes serve
// several variants.
constexpr double W = 310, H = 230, X = 155, GROUND = 206;
constexpr Color LINE = 0x241a18;
// One style for body, limbs, horns and beak, so that pieces drawn in different parts look like one
// animal where they join.
constexpr Form HIDE{.line = 1.5, .light = 1.1, .soft = 1.4, .wobble = 0.3, .grain = 1, .ink = LINE};

// The entries at the end of the file fill this by position, so a change in the order of the fields
// would silently swap colours there.
struct Dragon {
  const char* name;
  Color scales, belly, mane, horn, eye;
  // Radius of the extra eye on the brow, in the units of the frame. At zero or below, addDragon
  // leaves the eye parts out; the small eyes in the face don't depend on it.
  double eyeSize;
};

// A soft curve through the points, in even steps.
std::vector<Point> curved(const std::vector<Point>& through, double step) {
  // Needs at least one point. The first is kept exactly, while the last is only approached, since
  // t stays below 1.
  std::vector<Point> curve{through[0]};
  const int last = int(through.size()) - 1;
  for (int i = 0; i < last; i++)
    for (double t = 0.02; t < 1; t += 0.02) {
      // A Catmull-Rom spline: the piece from b to c takes its direction from the neighbours a and
      // d, so pieces join without a kink. At both ends the missing neighbour is replaced by the
      // end point itself, which keeps the indices inside the list.
      const Point &a = through[std::max(i - 1, 0)], &b = through[i], &c = through[i + 1],
                  &d = through[std::min(i + 2, last)];
      auto at = [t](double a, double b, double c, double d) {
        return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
      };
      Point p{at(a.x, b.x, c.x, d.x), at(a.y, b.y, c.y, d.y)};
      // The samples lie unevenly, close together where the points are close. Keeping one only when
      // it is at least a step away from the last kept one evens them out, so fins and scales don't
      // crowd in short pieces.
      if (std::hypot(p.x - curve.back().x, p.y - curve.back().y) >= step) curve.push_back(p);
    }
  return curve;
}

// A rope of scales with a pale belly and a comb of fins.
void coil(Canvas& c, const Dragon& d, const std::vector<Point>& through, double from, double to, double belly = 1) {
  // A spacing of 4 sets the rhythm of everything below: fins at every third point are about 12
  // apart, scale rows at every second about 8.
  const std::vector<Point> spine = curved(through, 4);
  auto eachStep = [&](size_t every, const std::function<void(Point p, Point up, double w)>& draw) {
    // Starts at 1 and stops one short of the end because the direction is measured between both
    // neighbours. Adding to i, not subtracting from the size, also keeps the unsigned arithmetic
    // from wrapping on an empty spine.
    for (size_t i = 1; i + 1 < spine.size(); i += every) {
      const Point &a = spine[i - 1], &b = spine[i + 1];
      double length = std::hypot(b.x - a.x, b.y - a.y);
      // The direction turned a quarter, with y growing downwards: a spine running left to right
      // gives (0, -1), the top of the screen. Points listed right to left put the fins below and
      // the belly above, so their order matters. The last value is half the width at that point;
      // halfway along a coil from 25 to 27 it is 13.
      draw(spine[i], {(b.y - a.y) / length, -(b.x - a.x) / length},
           (from + (to - from) * double(i) / double(spine.size())) / 2);
    }
  };
  // Fins come before the body, which then hides their roots.
  eachStep(3, [&](Point p, Point up, double w) {
    leaf(c, p.x + up.x * w * 0.7, p.y + up.y * w * 0.7, w + 3, std::atan2(up.y, up.x) + 0.5, 0.3, d.mane, 0.8);
  });
  limb(c, spine, from, to).form(d.scales, HIDE);
  eachStep(1, [&](Point p, Point up, double w) {
    // The factor belly slides the pale patches across the body. With a half width of 13, a factor
    // of 1 puts them 7.3 from the spine, and -0.2 puts them 1.5 to the other side. The creases
    // further down use the same factor and must move along.
    c.ellipse(p.x - up.x * w * 0.56 * belly, p.y - up.y * w * 0.56 * belly, w * 0.27, w * 0.25).fill(d.belly);
  });
  eachStep(2, [&](Point p, Point up, double w) {
    const double turn = std::atan2(up.y, up.x);
    for (double row : {0.0, 0.5})
      c.arc(p.x + up.x * w * row, p.y + up.y * w * row, w * 0.26, turn + 0.6, turn + 2.6)
          .stroke(d.scales.dark(0.5).alpha(0.6), 1);
    c.move(p.x - up.x * w * 0.36 * belly, p.y - up.y * w * 0.36 * belly)
        .line(p.x - up.x * w * 0.8 * belly, p.y - up.y * w * 0.8 * belly)
        .stroke(d.belly.dark(0.5).alpha(0.7), 0.9);
  });
}

// The knee sits halfway down and is pushed out by the whole lean, the foot by only 0.3 of it, so
// the sign of lean chooses which way the leg bends. For the foreleg, with top at GROUND - 50 and
// lean 9, the knee is 23.5 lower and 9 forward, the foot 2.7 forward. Toes point right whatever
// the lean.
void claws(Canvas& c, const Dragon& d, double x, double top, double lean) {
  const double foot = GROUND - 3;
  limb(c, {{x, top}, {x + lean, top + (foot - top) * 0.5}, {x + lean * 0.3, foot - 5}}, 17, 9).form(d.scales, HIDE);
  for (int i = 0; i < 3; i++) leaf(c, x + lean * 0.3 - 5 + i * 5, foot - 6, 12, 0.2 + i * 0.25, 0.26, 0xf4ecd8, 1.2);
  for (int i = 0; i < 3; i++)
    leaf(c, x + lean * 0.5, top + (foot - top) * 0.5, 15, PI + 0.2 + i * 0.35, 0.22, d.mane, 0.8);
}

// A fan of leaves from one root, in two rings: the long one first, then a lighter one at 0.72 of
// the length on top of it. Dividing by count - 1 puts a leaf on both end angles, so count must be
// at least 2. Angles grow clockwise on the screen, because y points down.
void mane(Canvas& c, const Dragon& d, double x, double y, double from, double to, int count, double length) {
  for (int ring = 0; ring < 2; ring++)
    for (int i = 0; i < count; i++)
      leaf(c, x, y, length * (ring ? 0.72 : 1) * c.random(0.85, 1.1), from + (to - from) * i / (count - 1.0), 0.17,
           ring ? d.mane.light(0.25) : d.mane, 1);
}

void eyeball(Canvas& c, const Dragon& d, double x, double y) {
  const double r = d.eyeSize;
  // The glow goes first and fades to nothing at its rim, so no edge shows around the ball. With a
  // radius of 11 it reaches 26.4.
  c.circle(x, y, r * 2.4).fillRound(x, y, r * 2.4, {{0, d.eye.alpha(0.7)}, {1, d.eye.alpha(0)}});
  c.ellipse(x, y, r, r * 0.86).form(d.eye, {.line = 1.4, .light = 1.6, .wobble = 0, .grain = 0, .ink = LINE});
  c.ellipse(x, y, r * 0.22, r * 0.7).fill(LINE);
}

// Here side is more than a sign: it scales the sideways reach and leaves the height alone. With
// length 42 and side -0.75 the tip lies 27 to the left and 36 up. A smaller value gives a steeper
// horn, which is how the side view tells its two horns apart.
void antlers(Canvas& c, const Dragon& d, double x, double y, double side, double length) {
  const Point a{x + side * length * 0.34, y - length * 0.42}, tip{x + side * length * 0.86, y - length * 0.86};
  const std::vector<std::vector<Point>> prongs = {
      {{x, y}, a, tip},
      {a, {a.x - side * length * 0.05, a.y - length * 0.42}},
      {{(a.x + tip.x) / 2, (a.y + tip.y) / 2}, {tip.x + side * length * 0.12, a.y - length * 0.08}}};
  for (auto& prong : prongs) limb(c, prong, 7, 2).form(d.horn, HIDE);
}

// Looks to the right, so the mane fans out to the left and is drawn first, behind the skull. The
// jaw, the mouth and the teeth follow in that order, each lying over the one before.
void faceSide(Canvas& c, const Dragon& d, double x, double y) {
  mane(c, d, x - 6, y + 2, PI * 0.62, PI * 1.34, 11, 40);
  c.smooth({{x - 14, y - 12},
            {x + 4, y - 17},
            {x + 22, y - 8},
            {x + 42, y - 9},
            {x + 47, y + 1},
            {x + 26, y + 7},
            {x + 4, y + 14},
            {x - 12, y + 8}})
      .form(d.scales, HIDE);
  c.smooth({{x + 2, y + 13}, {x + 22, y + 9}, {x + 38, y + 10}, {x + 34, y + 18}, {x + 10, y + 21}})
      .form(d.scales.dark(0.12), HIDE);
  c.smooth({{x + 12, y + 8}, {x + 40, y + 3}, {x + 37, y + 11}, {x + 14, y + 14}}).fill(0x7a2420);
  // Each tooth starts slightly higher than the one behind it, from y + 5.15 to y + 4.15, to follow
  // the rising upper lip; the points all end at y + 12.
  for (double k : {17.0, 24.0, 31.0, 37.0})
    c.polygon({{x + k, y + 6 - k * 0.05}, {x + k + 4, y + 6 - k * 0.05}, {x + k + 2, y + 12}}).fill(0xfcf6e4);
  c.circle(x + 41, y - 5, 2).fill(LINE);
  c.ellipse(x + 8, y - 7, 4.6, 3.8).form(d.eye, {.line = 1.2, .light = 1.2, .wobble = 0, .ink = LINE});
  c.circle(x + 9, y - 7, 1.5).fill(LINE);
  for (int i = 0; i < 4; i++) leaf(c, x + 10 + i * 4, y + 17, 15, PI * 0.62 + i * 0.06, 0.2, d.mane, 0.8);
  // The same path is stroked twice, wide and dark, then narrow and coloured, which leaves a dark
  // rim of 0.7 on both sides.
  c.move(x + 43, y).curve(x + 62, y + 4, x + 60, y + 26, x + 74, y + 22).stroke(LINE, 3).stroke(d.mane, 1.6);
  c.move(x + 41, y - 6).curve(x + 56, y - 26, x + 66, y - 12, x + 78, y - 28).stroke(LINE, 3).stroke(d.mane, 1.6);
}

void faceFront(Canvas& c, const Dragon& d, double x, double y, bool behind) {
  mane(c, d, x, y, PI * 0.9, PI * 2.1, 17, 38);
  c.smooth({{x - 19, y - 10},
            {x, y - 17},
            {x + 19, y - 10},
            {x + 15, y + 10},
            {x + 9, y + 24},
            {x - 9, y + 24},
            {x - 15, y + 10}})
      .form(d.scales, HIDE);
  // From behind, a second mane falls over the back of the skull in place of the face. Whatever is
  // added below this line shows only from the front.
  if (behind) return mane(c, d, x, y - 4, PI * 0.2, PI * 0.8, 9, 30);
  c.smooth({{x - 11, y + 8}, {x + 11, y + 8}, {x + 13, y + 21}, {x, y + 26}, {x - 13, y + 21}})
      .form(d.scales.light(0.14), HIDE);
  for (double s : {-1.0, 1.0}) {
    c.circle(x + s * 5, y + 13, 1.8).fill(LINE);
    c.ellipse(x + s * 9, y - 2, 4.6, 3.8).form(d.eye, {.line = 1.2, .light = 1.2, .wobble = 0, .ink = LINE});
    c.circle(x + s * 9, y - 2, 1.5).fill(LINE);
    c.polygon({{x + s * 9, y + 21}, {x + s * 13, y + 20}, {x + s * 11, y + 29}}).fill(0xfcf6e4).stroke(LINE, 0.9);
    c.move(x + s * 11, y + 14).curve(x + s * 32, y + 10, x + s * 30, y + 36, x + s * 46, y + 30);
    c.stroke(LINE, 3).stroke(d.mane, 1.6);
  }
  // The angle is reduced by i, not increased, so that the hairs spread outwards: at i = -2 the
  // root is on the left and the angle passes a right angle, which leans left too.
  for (int i = -2; i <= 2; i++) leaf(c, x + i * 3, y + 25, 15, PI / 2 - i * 0.16, 0.2, d.mane, 0.8);
}

void addDragon(Sheet& s, const Dragon& d) {
  // The draw functions capture by value and so hold their own copy of the palette. That matters if
  // they run after this call, since the palettes passed in are temporaries.
  auto add = [&](const std::string& part, std::function<void(Canvas&)> draw) {
    s.add(std::string("animal/") + d.name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  // The head, the horns and the brow eye are all placed from this point, and the body's spine ends
  // 8 behind it and 12 below. Moving one without the other opens a gap at the neck.
  constexpr double hx = X + 58, hy = GROUND - 116;  // the head, from the side
  add("body_s", [=](Canvas& c) {
    coil(c, d,
         {{X - 74, GROUND - 46},
          {X - 56, GROUND - 66},
          {X - 32, GROUND - 66},
          {X - 12, GROUND - 44},
          {X + 10, GROUND - 34},
          {X + 34, GROUND - 46},
          {X + 46, GROUND - 74},
          {X + 50, GROUND - 104}},
         25, 27);
  });
  add("tail_s", [=](Canvas& c) {
    // Begins beside the first point of the body's spine and nearly as wide, 23 against 25, so the
    // two coils read as one.
    coil(c, d, {{X - 76, GROUND - 44}, {X - 92, GROUND - 30}, {X - 108, GROUND - 36}, {X - 118, GROUND - 56}}, 23, 8);
    for (int i = 0; i < 7; i++)
      leaf(c, X - 117, GROUND - 54, 30, -PI / 2 - 0.75 + i * 0.24, 0.2, i % 2 ? d.mane : d.mane.light(0.25), 1);
  });
  add("foreleg_s", [=](Canvas& c) { claws(c, d, X + 34, GROUND - 50, 9); });
  add("hindleg_s", [=](Canvas& c) { claws(c, d, X - 50, GROUND - 60, -11); });
  add("head_s", [=](Canvas& c) { faceSide(c, d, hx, hy); });
  add("horn_s",
      [=](Canvas& c) { antlers(c, d, hx - 4, hy - 13, -0.75, 42), antlers(c, d, hx + 3, hy - 15, -0.5, 38); });
  // Both views share one geometry. Only the belly's offset and the face differ, so a change to the
  // points moves front and back together.
  for (bool behind : {false, true}) {
    std::string end = behind ? "_b" : "_f";
    double y = GROUND - 106;
    add("body" + end, [=](Canvas& c) {
      coil(c, d,
           {{X + 40, GROUND - 22},
            {X, GROUND - 12},
            {X - 42, GROUND - 26},
            {X - 28, GROUND - 50},
            {X + 8, GROUND - 50},
            {X + 20, GROUND - 68},
            {X + 4, GROUND - 94}},
           26, 27, behind ? -0.2 : 0.9);
    });
    add("leg" + end, [=](Canvas& c) { claws(c, d, X + 24, GROUND - 46, 4); });
    add("head" + end, [=](Canvas& c) { faceFront(c, d, X, y, behind); });
    add("horn" + end, [=](Canvas& c) {
      for (double side : {-1.0, 1.0}) antlers(c, d, X + side * 8, y - 12, side * 0.7, 42);
    });
  }
  // Only the back view gets a tail here. It starts at the body's first point but for 2 units, and
  // the tuft sits where the curve ends.
  add("tail_b", [=](Canvas& c) {
    coil(c, d, {{X + 38, GROUND - 22}, {X + 60, GROUND - 26}, {X + 72, GROUND - 44}}, 22, 8);
    for (int i = 0; i < 6; i++) leaf(c, X + 72, GROUND - 42, 26, -PI / 2 - 0.5 + i * 0.24, 0.2, d.mane, 1);
  });
  if (d.eyeSize <= 0) return;
  // The eye that makes day and night stands on the brow.
  add("eye_s", [=](Canvas& c) { eyeball(c, d, hx + 16, hy - 15); });
  add("eye_f", [=](Canvas& c) { eyeball(c, d, X, GROUND - 117); });
  // Draws nothing, yet registers the name, so an eye has all three views like the head it belongs
  // to.
  add("eye_b", [](Canvas&) {});
}

struct Plume {
  Color red, gold, blue;
};

// A curved tail feather. The control point is the middle of the straight line moved sideways by
// bend, so the row of barbs bows by half of it: 9 for a bend of 18. Zero gives a straight feather,
// and the sign chooses the side.
void plume(Canvas& c, const Plume& p, double x, double y, double length, double angle, double bend) {
  const double tx = x + std::cos(angle) * length, ty = y + std::sin(angle) * length;
  const double mx = (x + tx) / 2 - std::sin(angle) * bend, my = (y + ty) / 2 + std::cos(angle) * bend;
  // Runs from 1 to 12 of 13, leaving both ends free: the root stays bare and the tip has room for
  // the large leaf and the eye spot. Barbs grow from about 9 to 13 on the way out.
  for (int i = 1; i < 13; i++) {
    double t = i / 13.0, r = 1 - t;
    double px = x * r * r + 2 * mx * r * t + tx * t * t, py = y * r * r + 2 * my * r * t + ty * t * t;
    for (double s : {-1.0, 1.0}) leaf(c, px, py, 9 + 4 * t, angle + s * 0.55, 0.2, i % 2 ? p.red : p.gold, 0.6);
  }
  c.move(x, y).curve(mx, my, mx, my, tx, ty).stroke(p.gold, 1.6);
  leaf(c, tx - std::cos(angle) * 9, ty - std::sin(angle) * 9, 26, angle, 0.36, p.gold, 1.1);
  c.circle(tx + std::cos(angle) * 4, ty + std::sin(angle) * 4, 4.6).fill(p.blue).stroke(LINE, 0.9);
  c.circle(tx + std::cos(angle) * 4, ty + std::sin(angle) * 4, 1.9).fill(0xfff6d8);
}

// A wing of three rows over one root at 1, 0.7 and 0.4 of the length, shorter ones on top. The
// feather at the angle from is the longest: with length 84 and count 9 the first row shrinks from
// 84 to about 58. So the order of the two angles decides the wing's leading edge, and count must
// be at least 2.
void feathers(Canvas& c, const Plume& p, double x, double y, double length, double from, double to, int count) {
  for (int row = 0; row < 3; row++)
    for (int i = 0; i < count; i++) {
      // One tone for each row; a further row needs a further entry.
      const Color tones[] = {p.gold, p.red, p.red.light(0.2)};
      leaf(c, x, y, length * (1 - row * 0.3) * (1 - 0.35 * i / count), from + (to - from) * i / (count - 1.0), 0.14,
           tones[row], 1);
    }
}

void addPhoenix(Sheet& s, const std::string& name, const Plume& p) {
  auto add = [&](const std::string& part, std::function<void(Canvas&)> draw) {
    s.add("animal/" + name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  constexpr double y = GROUND - 70, hx = X + 44, hy = GROUND - 122;
  add("body_s", [=](Canvas& c) {
    // The tail is drawn before the body, which covers the roots. Its bend falls from 18 to -6
    // across the fan, so the plumes curl apart and don't run parallel.
    for (int i = 0; i < 5; i++) plume(c, p, X - 22, y + 4, 96 - i * 7, PI * 0.84 + i * 0.15, 18 - i * 6);
    c.smooth({{X - 34, y + 2}, {X - 6, y - 20}, {X + 24, y - 18}, {X + 34, y}, {X + 12, y + 20}, {X - 18, y + 16}})
        .form(p.red, HIDE);
    for (int i = 0; i < 16; i++)
      c.arc(X - 14 + (i % 6) * 8, y - 4 + (i / 6) * 7.0, 4, 0, PI).stroke(p.gold.alpha(0.9), 1.2);
  });
  add("wing_s", [=](Canvas& c) { feathers(c, p, X + 14, y - 8, 84, PI * 1.02, PI * 1.42, 9); });
  // Here foot is not a height but the x where the neck leaves the body; its height is fixed at y -
  // 8. The middle is pushed 4 forward to give the neck its curve.
  auto neck = [=](Canvas& c, double x, double top, double foot) {
    limb(c, {{foot, y - 8}, {(foot + x) / 2 + 4, (y + top) / 2}, {x, top}}, 24, 12).form(p.red, HIDE);
    for (int i = 0; i < 5; i++)
      leaf(c, (foot + x) / 2 + 3, (y + top) / 2 + i * 5 - 8, 12, PI / 2 + 0.3, 0.3, p.gold, 0.7);
  };
  add("head_s", [=](Canvas& c) {
    neck(c, hx, hy, X + 22);
    c.ellipse(hx + 2, hy - 2, 12, 10).form(p.red, HIDE);
    c.smooth({{hx + 11, hy - 6}, {hx + 27, hy - 1}, {hx + 29, hy + 5}, {hx + 11, hy + 3}}).form(p.gold, HIDE);
    c.ellipse(hx + 6, hy - 4, 2.6, 2.2).fill(0xfff0b0).stroke(LINE, 1.1), c.circle(hx + 6.6, hy - 4, 1).fill(LINE);
  });
  add("crest_s", [=](Canvas& c) {
    for (int i = 0; i < 4; i++) plume(c, p, hx - 2, hy - 8, 32 - i * 4, -PI * 0.5 - 0.1 - i * 0.3, -5);
  });
  for (bool behind : {false, true}) {
    std::string end = behind ? "_b" : "_f";
    add("wings" + end, [=](Canvas& c) {
      for (double side : {-1.0, 1.0}) {
        // An angle is mirrored by taking it from PI: -0.5 becomes PI + 0.5, and 0.75 becomes PI -
        // 0.75. Both wings thus start at the raised edge, where the longest feathers belong.
        double out = side > 0 ? -0.5 : PI + 0.5, down = side > 0 ? 0.75 : PI - 0.75;
        feathers(c, p, X + side * 16, y - 10, 70, out, down, 8);
      }
    });
    add("body" + end, [=](Canvas& c) {
      // The tail is seen only from behind, and hangs down in a fan of 0.6 to each side.
      if (behind)
        for (int i = 0; i < 5; i++) plume(c, p, X, y + 6, 70, PI / 2 - 0.6 + i * 0.3, 0);
      c.smooth({{X - 22, y - 10}, {X, y - 22}, {X + 22, y - 10}, {X + 16, y + 18}, {X, y + 26}, {X - 16, y + 18}})
          .form(p.red, HIDE);
      for (int i = 0; i < 12; i++)
        c.arc(X - 12 + (i % 4) * 8, y - 4 + (i / 4) * 8.0, 4, 0, PI).stroke(p.gold.alpha(0.9), 1.2);
    });
    add("head" + end, [=](Canvas& c) {
      // The neck belongs to the head here and reaches down to y + 2, over the breast, so this part
      // has to lie above the body.
      limb(c, {{X, y + 2}, {X, (y + hy) / 2}, {X, hy}}, 34, 18).form(p.red, HIDE);
      for (int row = 0; row < 5; row++)  // a collar of scales down to the breast
        for (int i = -2; i <= 2; i++)
          leaf(c, X + i * (3.4 + row * 0.9), hy + 14 + row * 8 - std::abs(i) * 2, 13, PI / 2 - i * 0.12, 0.3,
               (row + i) % 2 ? p.gold : p.red.light(0.2), 0.7);
      for (double side : {-1.0, 1.0})  // cheeks that stand out like flames
        for (int i = 0; i < 3; i++)
          leaf(c, X + side * 10, hy + 2 + i * 3, 17 - i * 2, side > 0 ? 0.5 + i * 0.3 : PI - 0.5 - i * 0.3, 0.26,
               p.gold, 0.8);
      c.smooth(
           {{X - 15, hy - 4}, {X - 9, hy - 16}, {X + 9, hy - 16}, {X + 15, hy - 4}, {X + 7, hy + 9}, {X - 7, hy + 9}})
          .form(p.red, HIDE);
      // Neck, collar, cheeks and skull serve both views; the eyes and the beak below belong to the
      // front alone.
      if (behind) return;
      for (double side : {-1.0, 1.0}) {
        leaf(c, X + side * 3, hy - 4, 17, side > 0 ? -0.5 : PI + 0.5, 0.24, p.gold, 0.8);
        c.ellipse(X + side * 7.4, hy - 3, 3.6, 3).fill(0xfff0b0).stroke(LINE, 1.2);
        c.circle(X + side * 7, hy - 3, 1.5).fill(LINE);
      }
      c.smooth({{X - 5, hy}, {X, hy - 4}, {X + 5, hy}, {X + 2, hy + 11}, {X, hy + 15}, {X - 2, hy + 11}})
          .form(p.gold, HIDE);
    });
    add("crest" + end, [=](Canvas& c) {
      for (int i = -1; i <= 1; i++) plume(c, p, X, hy - 9, 30, -PI / 2 + i * 0.42, 0);
    });
  }
  // Has no view in its name, unlike the other parts, and is drawn once, right of the middle.
  add("leg", [=](Canvas& c) {
    c.move(X + 8, y + 14).line(X + 6, GROUND - 4).stroke(LINE, 6.4).stroke(p.gold, 3.8);
    for (int i = 0; i < 3; i++) leaf(c, X + 6, GROUND - 5, 14, 0.1 + i * 0.5, 0.2, p.gold, 1.2);
  });
}

// A number behind the name: the hide of that stage of its fight.
const Subject greatBeasts("great_beasts", [](Sheet& s) {
  s.density = 2;
  // The last number is the brow eye's radius, so the dragons with 0 get no eye parts. Variants of
  // one beast differ here in colour only, and their parts line up exactly.
  addDragon(s, {"dragon", 0x3c8f96, 0xf2dc94, 0x2f6fae, 0xe8cf8c, 0xf8e060, 0});
  addDragon(s, {"dragon1", 0x3a3f78, 0xc4dcff, 0xe4f0ff, 0xf4f8ff, 0x8cf4ff, 0});
  addDragon(s, {"torchdragon", 0xa8302c, 0xf6c060, 0xf0a030, 0x4a3430, 0xffc838, 11});
  addDragon(s, {"torchdragon1", 0x6c3c88, 0xf0a080, 0xe8587c, 0x3c2838, 0xff8a3c, 11});
  addDragon(s, {"torchdragon2", 0x222c50, 0x8cb4ec, 0x5c7cd0, 0xc0d0f0, 0xd4f6ff, 11});
  addPhoenix(s, "phoenix", {0xe04a2a, 0xf8c040, 0x2f7fa0});
  addPhoenix(s, "phoenix1", {0xffc83c, 0xfff4c8, 0x3fa8f0});
});

}  // namespace
}  // namespace Art
