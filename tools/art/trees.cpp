// Trees in three looks each. "_trunk" is the same tree without its leaves, in the same frame.
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// X and GROUND are the foot of the trunk and also the pivot given with each tree, so pictures of
// one tree stay in place when exchanged. As y grows downwards, a crotch of 190 lies at y = 325 -
// 190 = 135.
constexpr double W = 300, H = 350, X = 150, GROUND = 325;
constexpr Color BARK = 0x6f5038;

// The tip is a point on the canvas, not an offset from the trunk. Both the wood and the leaves are
// built from the same list, so moving a tip moves its branch and its foliage together.
struct Bough {
  Point tip;
  double size;  // of the leaves that it carries
};

struct Tree {
  Color bark = BARK;
  double thick = 24;
  double lean = 10;     // how far the trunk wanders
  double crotch = 190;  // height at which the boughs part
  std::vector<Bough> boughs;
};

// Three roots, the middle one off centre at 0.4, so that the foot does not look even. wood() calls
// this before the trunk, which then covers where they start.
void roots(Canvas& c, const Tree& tree) {
  for (double side : {-1.0, 0.4, 1.0}) {
    limb(c, {{X + side * 4, GROUND - 16}, {X + side * 13, GROUND - 4}, {X + side * 24, GROUND + 3}}, tree.thick * 0.5,
         3)
        .form(tree.bark, {.line = 1.8});
  }
}

// Divides until its twigs are thin.
void branch(Canvas& c, Color bark, Point from, double angle, double length, double thick) {
  double turn = c.random(-0.3, 0.3);
  Point middle{from.x + std::cos(angle) * length * 0.5, from.y + std::sin(angle) * length * 0.5};
  Point to{middle.x + std::cos(angle + turn) * length * 0.5, middle.y + std::sin(angle + turn) * length * 0.5};
  // Thickness falls to 0.58 each time, which ends the recursion. A bough of 11 goes on with 6.4,
  // 3.7 and 2.1, where it stops: 1 + 2 + 4 + 8 = 15 limbs. A higher factor quickly multiplies that
  // number.
  if (thick > 2.2) {
    // Twigs are drawn before the limb that carries them, so that it covers their ends. Some start
    // at its middle instead of its tip, which keeps the fork from looking regular.
    for (double side : {-0.5, 0.45})
      branch(c, bark, c.chance(0.6) ? to : middle, angle + turn + side + c.random(-0.2, 0.2),
             length * c.random(0.55, 0.8), thick * 0.58);
  }
  limb(c, {from, middle, to}, thick, thick * 0.55)
      .form(bark, {.line = std::min(1.8, 0.5 + thick * 0.13), .wobble = 0.4});
}

// Paints the shadow, the roots, the boughs and last the trunk, so that each hides where the one
// before it begins. A tree without boughs gets just roots and trunk, which the firs rely on.
void wood(Canvas& c, const Tree& tree) {
  c.shadow(X + 14, GROUND, 66, 13, 0.36);
  // One draw decides the whole sway: the trunk goes out by `bend`, back past the middle by 0.7 of
  // it and ends at 0.4. With a lean of 0 it stands straight.
  double bend = c.random(-1, 1) * tree.lean;
  Point crotch{X - bend * 0.4, GROUND - tree.crotch};
  roots(c, tree);
  for (const Bough& b : tree.boughs) {
    double dx = b.tip.x - crotch.x, dy = b.tip.y - crotch.y;
    // The first piece covers 0.56 of the way to the tip, and the twigs make up the rest. It starts
    // 12 below the crotch, while the trunk ends 4 above it, so the joint lies behind the trunk.
    branch(c, tree.bark.dark(0.06), {crotch.x + dx * 0.04, crotch.y + 12}, std::atan2(dy, dx * 0.9),
           std::hypot(dx, dy) * 0.56, tree.thick * 0.46);
  }
  std::vector<Point> spine{{X, GROUND},
                           {X + bend, GROUND - tree.crotch * 0.35},
                           {X - bend * 0.7, GROUND - tree.crotch * 0.7},
                           {crotch.x, crotch.y - 4}};
  limb(c, spine, tree.thick * 1.2, tree.thick * 0.6).form(tree.bark, {.line = 2.2, .light = 1.2});
  // The same line, a little thinner, now serves as a mask: the strokes of the bark may be placed
  // freely and still stay off the inked outline.
  limb(c, spine, tree.thick * 1.1, tree.thick * 0.5).inside([&] {
    for (int i = 0; i < 18; i++) {
      double x = X + c.random(-0.5, 0.5) * tree.thick, y = GROUND - c.random(0, tree.crotch);
      c.move(x, y).curve(x + 3, y - 8, x - 3, y - 18, x + c.random(-2, 2), y - c.random(14, 30));
      c.stroke(c.chance(0.7) ? tree.bark.dark(0.6).alpha(0.5) : tree.bark.light(0.4).alpha(0.4), 1.2);
    }
  });
}

// Tufts from the back of the crown to its front and from top to bottom.
void crown(Canvas& c, const Tree& tree, const Leaves& leaves, double flat = 0.8) {
  // The height of the whole crown, which sets the last value given to each tuft: 1 at the top, 0
  // at the bottom. In the first look it reaches from 20 to 228, so a tuft at y = 92 gets 1 - 72 /
  // 208, about 0.65.
  double top = 1e9, bottom = 0;
  for (const Bough& b : tree.boughs) top = std::min(top, b.tip.y - b.size), bottom = std::max(bottom, b.tip.y + b.size);
  struct Place {
    double x, y, size;
  };
  std::vector<Place> places;
  for (const Bough& b : tree.boughs) {
    // One tuft sits in the middle of a bough and six smaller ones around it, about 60 degrees
    // apart, so four boughs make 28 tufts.
    places.push_back({b.tip.x, b.tip.y, b.size * 0.74});
    for (int i = 0; i < 6; i++) {
      double angle = i * PI / 3 + c.random(-0.3, 0.3);
      places.push_back({b.tip.x + std::cos(angle) * b.size * 0.68, b.tip.y + std::sin(angle) * b.size * 0.5,
                        b.size * c.random(0.4, 0.56)});
    }
  }
  // Sorted by a point somewhat below the middle, so that a large tuft counts as further in front
  // than a small one at the same height. Later ones cover earlier ones.
  std::sort(places.begin(), places.end(),
            [](const Place& a, const Place& b) { return a.y + a.size * 0.3 < b.y + b.size * 0.3; });
  Color ink = leaves.dark.dark(0.62);
  // The dark shapes are all laid before the first tuft. In one loop with the tufts, the ink of a
  // front tuft would darken the leaves behind it.
  for (const Place& p : places)
    c.ellipse(p.x + 1, p.y + 2.5, p.size * 1.03 + 0.8, p.size * flat * 1.03 + 0.8).fill(ink);
  for (const Place& p : places) tuft(c, p.x, p.y, p.size, p.size * flat, leaves, 1 - (p.y - top) / (bottom - top));
}

// Adds the tree and its bare form. In both the wood is painted first, so it takes the same draws
// from c.random before the leaves use any. Reversing that order would give the trunk another shape
// than the tree that it belongs to.
void addTree(Sheet& sheet, const std::string& name, const Tree& tree, const std::function<void(Canvas&)>& leaves) {
  auto bare = [tree](Canvas& c) { wood(c, tree); };
  sheet.add(name, W, H, {X, GROUND}, [bare, leaves](Canvas& c) { bare(c), leaves(c); });
  sheet.add(name + "_trunk", W, H, {X, GROUND}, bare);
  // back() is the bare tree just added; the line must stay directly behind it.
  sheet.pictures.back().frame = name;
}

// The look must be 0, 1 or 2, as it is used as an index unchecked. Callers may change the returned
// list, since they get their own copy.
std::vector<Bough> round(int look) {
  const std::vector<Bough> looks[] = {
      {{{150, 92}, 72}, {{84, 142}, 58}, {{216, 138}, 60}, {{150, 168}, 60}},
      {{{128, 96}, 70}, {{78, 160}, 52}, {{206, 122}, 66}, {{158, 174}, 56}, {{232, 170}, 42}},
      {{{168, 88}, 68}, {{104, 118}, 62}, {{222, 152}, 56}, {{82, 172}, 44}, {{158, 172}, 60}}};
  return looks[look];
}

// Needles in flat pads, as in the old ink paintings.
void pine(Canvas& c, const std::vector<Bough>& boughs) {
  const Color dark = 0x12322a, light = 0x6f9c72;
  std::vector<Bough> order = boughs;
  // From the lowest pad to the highest, the other way round than in crown(): here an upper pad
  // lies over the one below.
  std::sort(order.begin(), order.end(), [](const Bough& a, const Bough& b) { return a.tip.y > b.tip.y; });
  for (const Bough& b : order) {
    double w = b.size, h = b.size * 0.36;
    c.ellipse(b.tip.x, b.tip.y + h * 0.5, w * 0.95, h * 0.7).fill(dark.dark(0.4).alpha(0.85));
    for (int layer = 0; layer < 3; layer++) {
      for (int i = -2; i <= 2; i++) {
        // Five lobes form a row whose ends hang down, as the offset grows with the square of i.
        // For a bough of size 56, h is about 20, so the outer lobes lie 7 lower and the third
        // layer 14 higher than the first.
        double x = b.tip.x + i * w * 0.36 + c.random(-4, 4), y = b.tip.y + (i * i) * h * 0.09 - layer * h * 0.34;
        double r = w * (0.36 - layer * 0.06);
        Color body = dark.mix(light, 0.12 + 0.2 * layer);
        lobed(c, x, y, r, r * 0.52, 6, 0.12).form(body, {.line = 1.3, .light = 1.1, .soft = 1.4});
        for (int k = 0; k < 22; k++) {
          // Angles just over half a turn have a negative sine, which is upwards here, so needles
          // grow on the upper half of a lobe. The cosine in the colour makes the left side
          // lighter.
          double a = c.random(PI * 1.02, PI * 1.98), q = c.random(0.2, 1);
          double px = x + std::cos(a) * r * q, py = y + std::sin(a) * r * 0.5 * q;
          Color needle =
              dark.mix(light, std::clamp(0.35 + 0.25 * layer - 0.25 * std::cos(a) + c.random(-0.2, 0.2), 0.0, 1.0));
          c.move(px, py + 3).line(px + std::cos(a) * 3.5, py - c.random(4, 8)).stroke(needle, 1.2);
        }
      }
    }
  }
}

void fir(Canvas& c) {
  const Color dark = 0x14342b, light = 0x6aa077;
  // Tiers go from the lowest and widest to the top, each overlapping the one before. Their base
  // rises from y = 292 to 54, half their width shrinks from 84 to 16, and the last peak is at 54 -
  // 44 = 10.
  for (int tier = 0; tier < 8; tier++) {
    double t = tier / 7.0, y = 292 - tier * 34, w = 84 * (1 - t) + 16 * t, h = 58 - 14 * t;
    std::vector<Point> edge{{X, y - h}};
    int teeth = 9;
    // From right to left, ten hanging tips with nine notches between them. The term 1 - u * u
    // lowers the middle by 12, which rounds the hem towards the viewer.
    for (int i = 0; i <= teeth; i++) {
      double u = 1 - 2.0 * i / teeth;
      edge.push_back({X + u * w, y + (1 - u * u) * 12 + c.random(-2, 2)});
      if (i < teeth) edge.push_back({X + (u - 1.0 / teeth) * w * 0.92, y + (1 - u * u) * 12 - c.random(9, 14)});
    }
    c.polygon(edge).form(dark.mix(light, 0.16 + 0.4 * t), {.line = 1.8, .light = 1.2, .soft = 1.5});
    for (int i = 0; i < 56; i++) {
      double u = c.random(-0.9, 0.9), v = c.random(0.15, 0.95);
      // The side offset is multiplied by v, the way down from the peak, so needles start within
      // the triangle of their tier.
      double px = X + u * w * v, py = y - h + h * v + 6;
      Color needle =
          dark.mix(light, std::clamp(0.4 - 0.5 * u * v + 0.35 * t - 0.3 * v + c.random(-0.15, 0.15), 0.0, 1.0));
      c.move(px, py).line(px + u * 6, py + c.random(5, 10)).stroke(needle.alpha(0.85), 1.5);
    }
  }
}

void willow(Canvas& c, const std::vector<Bough>& boughs) {
  const Leaves leaves{0x35591f, 0xb9cf6a, 9, 0.22};
  for (const Bough& b : boughs)
    c.ellipse(b.tip.x, b.tip.y + 2, b.size * 0.84, b.size * 0.55).fill(leaves.dark.dark(0.55));
  for (const Bough& b : boughs) tuft(c, b.tip.x, b.tip.y, b.size * 0.8, b.size * 0.5, leaves, 0.9);
  for (int row = 0; row < 3; row++) {
    for (int i = 0; i < 26; i++) {
      // Strands go to the boughs in turn, so that each gets about the same number. The list must
      // not be empty, or the remainder would divide by zero.
      const Bough& b = boughs[i % boughs.size()];
      double x = b.tip.x + c.random(-1, 1) * b.size * 0.95, y = b.tip.y + c.random(-0.2, 0.3) * b.size;
      double length = c.random(70, 150), sway = c.random(-10, 10) + (x - X) * 0.12;
      // Later rows lie in front and are lighter, by 0.24 each, and strands left of the trunk are
      // lighter than those on the right.
      double lit = std::clamp(0.1 + 0.24 * row - (x - X) * 0.002 + c.random(-0.15, 0.15), 0.0, 1.0);
      Color color = leaves.dark.mix(leaves.light, lit);
      c.move(x, y).curve(x + sway * 0.5, y + length * 0.4, x + sway, y + length * 0.7, x + sway * 0.9, y + length);
      c.stroke(color.dark(0.35), 1.3);
      for (double t = 0.08; t < 1; t += 0.07) {
        // An estimate of the strand's curve rather than its exact formula: the sideways part grows
        // quickly and stops at 0.95 of the sway. A change to the curve above needs one here, or
        // the leaves leave their stem.
        double px = x + sway * std::min(1.0, t * 1.3) * 0.95, py = y + length * t;
        leaf(c, px, py, c.random(8, 12), PI / 2 + c.random(-0.7, 0.7), 0.22, color.mix(leaves.light, c.random(0, 0.3)));
      }
    }
  }
}

void bamboo(Canvas& c, int look, bool leaves) {
  c.shadow(X + 10, GROUND, 60, 12, 0.32);
  const Color dark = 0x3c6424, light = 0xa9c863;
  int canes = 6 + look;
  struct Cane {
    double x, y, top, lean;
  };
  std::vector<Cane> all;
  // The canes are all placed before the first is painted, so their places do not depend on whether
  // leaves follow. That lets the bare picture match the full one.
  for (int i = 0; i < canes; i++)
    all.push_back({X - 48 + 96.0 * i / (canes - 1) + c.random(-6, 6), GROUND - c.random(0, 12), c.random(24, 96),
                   c.random(-18, 18)});
  // Those whose foot is lower stand nearer and are painted last.
  std::sort(all.begin(), all.end(), [](const Cane& a, const Cane& b) { return a.y < b.y; });
  for (const Cane& cane : all) {
    double x = cane.x, y = cane.y;
    while (y > cane.top) {
      // A cane is built from its foot in pieces of 30, bent by the square of its height. One of
      // 250 with a lean of 18 has moved by 18 * 0.12 * 0.12, about 0.3, after the first piece and
      // by 18 at the top.
      double t = (cane.y - y) / (cane.y - cane.top), next = y - 30, lean = cane.lean * t * t;
      // The limit of 1 holds the bend when the last piece reaches beyond the top. A cane of 250
      // takes nine pieces, 270 in all.
      double nextLean = cane.lean * std::pow(std::min(1.0, t + 30 / (cane.y - cane.top)), 2);
      limb(c, {{x + lean, y}, {x + (lean + nextLean) / 2, (y + next) / 2}, {x + nextLean, next + 1.5}}, 9 - 4 * t,
           8.4 - 4 * t)
          .form(dark.mix(light, 0.35 + 0.45 * t), {.line = 1.4, .light = 1.3});
      c.move(x + nextLean - 5 + 2 * t, next + 1).line(x + nextLean + 5 - 2 * t, next + 1).stroke(light.light(0.3), 1.6);
      y = next;
    }
    if (!leaves) continue;
    for (int i = 0; i < 26; i++) {
      double py = c.random(cane.top - 8, cane.top + 150), t = (cane.y - py) / (cane.y - cane.top);
      // The same bend as for the pieces, so that a twig starts on the cane. Its leaves turn away
      // from it to the side on which it grows.
      double px = x + cane.lean * t * t, side = c.chance(0.5) ? 1 : -1, reach = c.random(6, 24);
      c.move(px, py).line(px + side * reach, py - 5).stroke(dark, 1);
      for (int k = 0; k < 3; k++) {
        leaf(c, px + side * reach, py - 5, c.random(16, 26), PI / 2 - side * c.random(0.2, 1.3), 0.16,
             dark.mix(light, c.random(0.05, 0.95)), 0.5);
      }
    }
  }
}

void blossoms(Canvas& c, const Tree& tree, Color petal, int count) {
  for (const Bough& b : tree.boughs) {
    for (int i = 0; i < count; i++) {
      // The root spreads the blossoms evenly over the disc; a plain random radius would crowd them
      // in the middle. The factor 1.1 lets a few stand beyond the leaves.
      double a = c.random(0, 2 * PI), q = std::sqrt(c.random(0, 1)) * b.size * 1.1;
      double x = b.tip.x + std::cos(a) * q, y = b.tip.y + std::sin(a) * q * 0.8, turn = c.random(0, 1);
      for (int k = 0; k < 5; k++) {
        double angle = turn + k * 2 * PI / 5;
        c.circle(x + std::cos(angle) * 2.6, y + std::sin(angle) * 2.4, 2.1).fill(petal.mix(0xffffff, c.random(0, 0.5)));
      }
      c.circle(x, y, 1.1).fill(petal.dark(0.35));
    }
  }
}

void fruits(Canvas& c, const Tree& tree, Color color) {
  for (const Bough& b : tree.boughs) {
    for (int i = 0; i < 5; i++) {
      // Without a root, unlike the blossoms, so fruits gather towards the middle of their bough,
      // and at least 0.2 of its size from the centre.
      double a = c.random(0, 2 * PI), q = c.random(0.2, 0.95) * b.size;
      c.circle(b.tip.x + std::cos(a) * q, b.tip.y + std::sin(a) * q * 0.8, 6).form(color, {.line = 1.3, .light = 1.5});
    }
  }
}

// A bare stem with fans at its top
void palm(Canvas& c, int look) {
  c.shadow(X + 14, GROUND, 60, 12, 0.36);
  // The look 1 is upright, 0 leans left and 2 right by 22, with the top at 120, 132 or 144.
  double lean = (look - 1) * 22, top = 120 + look * 12;
  limb(c, {{X, GROUND}, {X + lean * 0.3, GROUND - 90}, {X + lean, top}}, 25, 17)
      .form(0x7a5c40, {.line = 2.1, .light = 1.2, .grain = 4});
  for (double y = top + 10; y < GROUND - 10; y += 13) {
    // The power of 1.4 follows the bend of the stem drawn above closely enough for the scars to
    // sit on it. At the foot the offset is 0, at the top the full lean.
    double x = X + lean * std::pow((GROUND - y) / (GROUND - top), 1.4);
    c.move(x - 11, y).curve(x - 4, y + 7, x + 4, y + 7, x + 11, y).stroke(0x3a2a1c, 2.2);
  }
  for (int i = 0; i < 22; i++) {  // the fans in front last
    // Fans alternate between both sides and swing from hanging, 3.1 away from upright, to almost
    // upright, 0.16 for the last. The first thirteen reach far out, the others are short and fill
    // the heart.
    double a = -PI / 2 + (i % 2 ? 1 : -1) * (3.1 - i * 0.14), reach = i < 13 ? c.random(42, 62) : c.random(8, 30),
           x = X + lean + std::cos(a) * reach, y = top + std::sin(a) * reach * 0.8 + 10;
    c.move(X + lean, top).line(x, y).stroke(0x5f7a3a, 4);
    for (int k = 0; k < 11; k++)
      leaf(c, x, y, c.random(34, 44), a + (k - 5) * 0.25, 0.11,
           Color(0x1f5a30).mix(0x94c060, std::clamp(0.55 - 0.4 * std::sin(a) + c.random(-0.3, 0.3), 0.0, 1.0)), 0.9);
  }
}

// What lightning left, with a glow in its cracks
void struck(Canvas& c, int look) {
  c.shadow(X + 10, GROUND, 62, 13, 0.4);
  const Color coal = 0x3c3434;
  double lean = (look - 1) * 18;
  for (double side : {-1.0, 1.0})
    limb(c,
         {{X + side * 8, GROUND},
          {X + side * 14 + lean * 0.4, GROUND - 90},
          {X + side * 34 + lean, GROUND - 165 - side * 22}},
         34, 9)
        .form(coal, {.line = 2.2, .light = 1.3, .grain = 4});
  for (auto [x, y, tx, ty] : {std::tuple{-18, 100, -66, 150}, {22, 110, 76, 138}, {-28, 140, -50, 190}})
    limb(c, {{X + x + lean * 0.5, GROUND - y * 1.0}, {X + tx + lean, GROUND - ty * 1.0}}, 11, 2)
        .form(coal, {.line = 1.7});
  // First a wide, half clear orange, then a narrow pale line on the same way, which together look
  // like a glow.
  for (int pass = 0; pass < 2; pass++)
    c.move(X + lean, GROUND - 128)
        .line(X - 9 + lean * 0.6, GROUND - 98)
        .line(X + 7 + lean * 0.5, GROUND - 74)
        .line(X - 6, GROUND - 46)
        .line(X + 4, GROUND - 14)
        .stroke(pass ? Color(0xfff0c0) : Color(0xff8a30, 0.6), pass ? 2.4 : 10);
}

const Subject trees("trees", [](Sheet& s) {
  s.density = 0.8;  // they are large
  s.unit = CELL * VIEW_SCALE;
  const std::string folder = "res/sprs/plant_growtrunk/scene_";
  // Looks count from 0 in the code and from 1 in the names: look 0 of yangshu ends in yangshu001.
  auto numbered = [&](const std::string& name, int look) { return folder + name + "00" + std::to_string(look + 1); };
  struct Kind {
    const char* name;
    Tree tree;
    Leaves leaves;
    Color blossom;
  };
  const Kind kinds[] = {
      {"yangshu", {0x8b8474, 20, 6, 150, {}}, {0x28541f, 0xa9c75c}, {0, 0}},            // poplar
      {"zhangshu", {0x5f4632, 28, 12, 130, {}}, {0x1b4426, 0x7fb052}, {0, 0}},          // camphor
      {"yinxing", {0x7b6a55, 22, 5, 150, {}}, {0x8a6a14, 0xf6d957, 8, 0.5}, {0, 0}},    // ginkgo
      {"fengshu", {0x5c4030, 22, 10, 135, {}}, {0x6e1f16, 0xf0953f, 9, 0.45}, {0, 0}},  // maple
      {"taoshu", {0x4f382e, 20, 16, 125, {}}, {0x98486a, 0xfbd0da, 7, 0.6}, 0xfbd3de},  // peach
      {"lishu", {0x55463a, 20, 14, 130, {}}, {0x55713c, 0xe4ebc8, 7, 0.5}, 0xfffdf4},   // pear
  };
  struct Season {
    const char *kind, *name;
    Leaves leaves;
  };
  const Season seasons[] = {{"yangshu", "_autumn", {0x86621a, 0xf0d060}},
                            {"fengshu", "_spring", {0x98486a, 0xf8c4d2, 9, 0.45}},
                            {"fengshu", "_summer", {0x2c5a2c, 0xa2c660, 9, 0.45}},
                            {"taoshu", "_summer", {0x35602e, 0xb4cc74, 7, 0.6}},
                            {"taoshu", "_autumn", {0x7a3c1c, 0xeca850, 7, 0.6}}};
  for (const Kind& kind : kinds) {
    for (int look = 0; look < 3; look++) {
      Tree tree = kind.tree;
      tree.boughs = round(look);
      // The lean serves here as the sign of a slender kind, so raising it to 7 or more also
      // changes the crown. A bough at (84, 142) moves to about (104, 147), nearer to the trunk,
      // and shrinks by 8 percent.
      if (tree.lean < 7) {  // slender kinds grow high
        for (Bough& b : tree.boughs)
          b.tip.x = X + (b.tip.x - X) * 0.7, b.tip.y = 72 + (b.tip.y - 92) * 1.5, b.size *= 0.92;
      }
      addTree(s, numbered(kind.name, look), tree, [=](Canvas& c) {
        crown(c, tree, kind.leaves);
        // A blossom colour without opacity means none. Otherwise there are 34 to a bough, painted
        // over the crown.
        if (kind.blossom.a > 0) blossoms(c, tree, kind.blossom, 34);
      });
      // A season paints its wood first, as the plain picture does, and changes just the leaves.
      // The names are compared as strings, since comparing the pointers would not compare the
      // text.
      for (const Season& season : seasons)
        if (season.kind == std::string(kind.name))
          s.add(numbered(kind.name, look) + season.name, W, H, {X, GROUND}, [=](Canvas& c) {
            wood(c, tree);
            crown(c, tree, season.leaves);
          });
    }
  }
  // Fruit trees: through the year, and with what they bear
  struct Orchard {
    const char* name;
    Tree tree;
    Leaves leaves, autumn;
    Color fruit;
    double size;
  };
  for (const Orchard& kind :
       {Orchard{"shishu",
                {0x4a3c34, 22, 18, 120, {}},
                {0x2c5a26, 0xa4c458, 12, 0.46},
                {0x8a2c14, 0xf08a38, 12, 0.46},
                0xf88418,
                9},
        {"lizi", {0x6a5a4c, 27, 8, 140, {}}, {0x3a5e20, 0xc0d468, 15, 0.2}, {0x7a5a1c, 0xe4c058, 15, 0.2}, 0xb8c040, 8},
        {"lizhi",
         {0x5a4638, 30, 6, 96, {}},
         {0x123c26, 0x528c40, 11, 0.3},
         {0x123c26, 0x528c40, 11, 0.3},
         0xd82c3c,
         6.5},
        {"sangshu",
         {0x8a7658, 30, 10, 84, {}},
         {0x48742c, 0xd0e878, 17, 0.56},
         {0x907a28, 0xf0dc70, 17, 0.56},
         0xfdfaf0,
         6}}) {
    for (int look = 0; look < 3; look++) {
      Tree tree = kind.tree;
      tree.boughs = round(look);
      // A low crotch marks the two wide kinds, 96 and 84. A tip at (84, 142) goes to about (76,
      // 177). The same change is made again for the ripe tree below, and both must stay alike for
      // the crowns to agree.
      if (tree.crotch < 100)  // wide and low
        for (Bough& b : tree.boughs) b.tip.x = X + (b.tip.x - X) * 1.12, b.tip.y = b.tip.y * 0.6 + 92;
      addTree(s, numbered(kind.name, look), tree, [=](Canvas& c) { crown(c, tree, kind.leaves); });
      // Compares just the red of the dark tone. An autumn set with the same red would be taken for
      // an evergreen and get no picture.
      if (kind.autumn.dark.r != kind.leaves.dark.r)  // others are green all year
        s.add(numbered(kind.name, look) + "_autumn", W, H, {X, GROUND},
              [=](Canvas& c) { wood(c, tree), crown(c, tree, kind.autumn); });
    }
    Tree tree = kind.tree;
    tree.boughs = round(1);
    if (tree.crotch < 100)
      for (Bough& b : tree.boughs) b.tip.x = X + (b.tip.x - X) * 1.12, b.tip.y = b.tip.y * 0.6 + 92;
    bool bare = kind.name == std::string("shishu");  // its fruit outlasts the leaves
    // One ripe picture for a kind, in the form of look 1. The fruits come after the crown so that
    // no leaves hide them.
    s.add(folder + kind.name + "_ripe", W, H, {X, GROUND}, [=](Canvas& c) {
      wood(c, tree);
      if (!bare) crown(c, tree, kind.leaves);
      for (const Bough& b : tree.boughs)
        for (int i = 0; i < 11; i++) {
          double a = c.random(0, 2 * PI), q = c.random(0.1, 1) * b.size;
          double x = b.tip.x + std::cos(a) * q, y = b.tip.y + std::sin(a) * q * 0.8;
          c.ellipse(x, y, kind.size, kind.size * 0.92).form(kind.fruit, {.line = 1.5, .light = 1.5});
          if (kind.name == std::string("lizi"))
            for (int k = 0; k < 9; k++)
              c.move(x, y).line(x + std::cos(k * 0.7) * 12, y + std::sin(k * 0.7) * 12).stroke(0x7a8428, 1.2);
        }
    });
  }
  for (int look = 0; look < 3; look++) {
    // The plum flowers on bare wood in the cold, and is green for the rest of the year.
    Tree plum{0x43332e, 22, 26, 110, round(look)};
    auto wooded = [=](Canvas& c) { wood(c, plum); };
    s.add(numbered("meishu", look), W, H, {X, GROUND},
          [=](Canvas& c) { wooded(c), blossoms(c, plum, look == 1 ? 0xf8f0ee : 0xe83a64, 44); });
    // Summer has no picture of its own and leads to the spring one, which the loop below adds.
    s.aliases.push_back({numbered("meishu", look) + "_summer", numbered("meishu", look) + "_spring"});
    for (const char* season : {"_spring", "_autumn"})
      s.add(numbered("meishu", look) + season, W, H, {X, GROUND}, [=](Canvas& c) {
        // The second letter tells the seasons apart: "_autumn" has an a there, "_spring" an s. A
        // further name in the list would get the green leaves unless it also had an a.
        wooded(c), crown(c, plum,
                         season[1] == 'a' ? Leaves{0x6a6a28, 0xd0c068, 8, 0.42} : Leaves{0x33602c, 0xa0c468, 8, 0.42});
      });
    // Slender, with cuts in its bark from which the lacquer runs
    Tree lacquer{0xa09a8c, 17, 4, 185, round(look)};
    // Brings the crown together high on the stem: a tip at y = 168 moves up to about 111, and
    // sizes shrink to 0.74.
    for (Bough& b : lacquer.boughs)
      b.tip.x = X + (b.tip.x - X) * 0.8, b.tip.y = 58 + (b.tip.y - 92) * 0.7, b.size *= 0.74;
    auto cuts = [](Canvas& c) {
      for (int i = 0; i < 4; i++) {
        double y = GROUND - 34 - i * 26;
        c.move(X - 9, y - 5).line(X, y).line(X + 9, y - 5).stroke(0x1c1614, 3.4);
        c.move(X, y).line(X, y + 11).stroke(0x5a1c14, 3);
      }
    };
    addTree(s, numbered("qishu", look), lacquer, [=](Canvas& c) {
      // The cuts belong to the leaves' part, so the "_trunk" picture does not show them. They lie
      // before the crown, which may cover them.
      cuts(c), crown(c, lacquer, {0x7a2418, 0xf4683c, 18, 0.16}, 0.62);
    });
    // Pale wood under leaves of violet
    Tree spirit{0xd8d0dc, 24, 14, 130, round(look)};
    addTree(s, numbered("lingtan", look), spirit, [=](Canvas& c) {
      crown(c, spirit, {0x2c2470, 0xa4b4ff, 10, 0.34});
      for (const Bough& b : spirit.boughs)
        for (int i = 0; i < 5; i++) {
          double x = b.tip.x + c.random(-0.8, 0.8) * b.size, y = b.tip.y + c.random(-0.6, 0.6) * b.size;
          c.circle(x, y, 9).fillRound(x, y, 9, {{0, Color(0xd8fff8, 0.9)}, {1, Color(0x90f0f0, 0)}});
        }
    });
    // Palms and struck trees bypass addTree, since they do not grow from boughs, and so have no
    // "_trunk" picture.
    s.add(numbered("zonglv", look), W, H, {X, GROUND}, [look](Canvas& c) { palm(c, look); });
    s.add(numbered("leiji", look), W, H, {X, GROUND}, [look](Canvas& c) { struck(c, look); });
  }
  // Taken by position: the pear is the sixth entry of kinds, so a new kind has to be added behind
  // it or this index moved.
  Tree pear = kinds[5].tree;
  pear.boughs = round(1);
  addTree(s, folder + "lishu001a", pear, [=](Canvas& c) {
    crown(c, pear, {0x2b5a28, 0x9fc060});
    fruits(c, pear, 0xe2c04a);
  });
  for (int look = 0; look < 3; look++) {
    const std::vector<Bough> pads[] = {
        {{{92, 182}, 54}, {{214, 158}, 56}, {{112, 112}, 52}, {{196, 88}, 50}, {{150, 56}, 56}},
        {{{210, 190}, 50}, {{84, 150}, 58}, {{206, 120}, 52}, {{122, 82}, 54}, {{176, 50}, 46}},
        {{{96, 200}, 42}, {{218, 176}, 50}, {{84, 136}, 50}, {{208, 108}, 56}, {{140, 70}, 60}}};
    Tree tree{0x6a4632, 26, 22, 130, pads[look]};
    addTree(s, numbered("songshu", look), tree, [=](Canvas& c) { pine(c, tree.boughs); });
    // The empty list of boughs leaves a straight, tall trunk, which fir() then covers with tiers
    // that need no boughs.
    Tree spruce{0x5a4030, 20, 0, 250, {}};
    addTree(s, numbered("shanshu", look), spruce, [](Canvas& c) { fir(c); });
    Tree weeping{0x6b5844, 26, 16, 170, round(look)};
    addTree(s, numbered("liushu", look), weeping, [=](Canvas& c) { willow(c, weeping.boughs); });
    s.add(numbered("zhuzi", look), W, H, {X, GROUND}, [look](Canvas& c) { bamboo(c, look, true); });
    s.add(numbered("zhuzi", look) + "_trunk", W, H, {X, GROUND}, [look](Canvas& c) { bamboo(c, look, false); });
    // Bamboo does not pass through wood(), so its bare form and the shared frame are set here by
    // hand, as addTree does for the others.
    s.pictures.back().frame = numbered("zhuzi", look);
  }
  s.add(folder + "stump", 90, 70, {45, 56}, [](Canvas& c) {
    c.shadow(50, 56, 36, 9, 0.34);
    // The roots come first, then the block over their ends, and last the cut face with its rings,
    // which has to lie on top of the block.
    for (double side : {-1.0, 1.0})
      limb(c, {{45 + side * 8, 46}, {45 + side * 18, 54}, {45 + side * 30, 58}}, 12, 3).form(BARK, {.line = 1.8});
    c.smooth({{27, 30}, {63, 30}, {65, 54}, {45, 60}, {25, 54}}).form(BARK);
    c.ellipse(45, 30, 18.5, 9).form(0xd2a873, {.line = 1.8, .light = 0.5});
    for (double r : {0.72, 0.45, 0.2}) c.ellipse(45, 30, 18 * r, 8.6 * r).stroke(Color(0x8c5f36, 0.8), 1.1);
  });
});

}  // namespace
}  // namespace Art
