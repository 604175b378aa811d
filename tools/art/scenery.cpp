// The main menu's landscapes, in ink and colour, by seasons, and the game's title.
#include "noise.h"
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Layout units. Most positions are fractions of these two, but details such as the boat use plain
// units and would not follow a change. With a density of 1920 / W, a picture comes to 1920 by
// 1080.
constexpr double W = 1440, H = 810;

// The lists in add() and finale() fill this by position, so a field added or moved in the middle
// changes the meaning of their values.
struct Season {
  Color sky, glow, horizon;              // from the top down
  Color far, near;                       // tones of the mountains
  Color disc, halo;                      // sun or moon
  Color leaves, blossoms;                // of the tree in front
  double snow = 0;                       // on ridges and boughs
  bool night = false, drifting = false;  // leaves or petals in the air
};

// at and width are fractions of the picture's width, and at may lie outside 0 to 1 to let a slope
// enter from the side. height is a share of the range's own height.
struct Peak {
  double at, height, width;
};

// Heights along the picture's width: bells with shoulders, roughened by finer and finer folds.
std::vector<double> ridge(Canvas& c, const std::vector<Peak>& peaks, double rough) {
  // One height for each of 720 evenly spaced points, both edges included. landscape() relies on
  // this number when it picks points with 719, the last index.
  constexpr int COUNT = 720;
  std::vector<double> heights(COUNT);
  for (const Peak& p : peaks) {
    // A larger sharp gives a broader top with steeper flanks. skew widens the left flank by as
    // much as it narrows the right one: 1.3 on the left means 0.7 on the right.
    double sharp = c.random(1.5, 2.9), skew = c.random(0.75, 1.3), shoulder = c.random(0.5, 0.72);
    double beside = p.at + p.width * c.random(-0.9, 0.9);
    for (int i = 0; i < COUNT; i++) {
      double x = i / (COUNT - 1.0);
      double away = std::abs(x - p.at) / (p.width * (x < p.at ? skew : 2 - skew));
      double side = std::abs(x - beside) / (p.width * 0.5);
      // The second bell stands within 0.9 widths of the peak, is half as wide and at most 0.72 as
      // high. Taking the larger of the two makes a shoulder instead of a swelling.
      double bell =
          p.height * std::max(std::exp(-std::pow(away, sharp) * 1.25), shoulder * std::exp(-std::pow(side, 2.4)));
      // The maximum, not the sum, so neighbouring peaks meet in a notch and keep the heights they
      // were given.
      heights[i] = std::max(heights[i], bell);
    }
  }
  int seed = c.pick(10000);
  for (int i = 0; i < COUNT; i++) {
    double x = i / (COUNT - 1.0), folds = 0, size = rough;
    // Five passes, with 13, 26, 52, 104 and 208 cells across the picture, each 0.62 as strong as
    // the one before. The limit keeps more than two samples in a cell. Adding cells to the seed
    // gives each pass its own pattern.
    for (int cells = 13; cells < COUNT / 2; cells *= 2, size *= 0.62)
      folds += size * (2 * noise(x * cells, 0, 1 << 16, seed + cells) - 1);
    // Folds grow with the height of the ground: the factor is 0.12 in the valleys and reaches 1.32
    // from a height of 0.8 upwards, so lowlands stay smooth while summits turn craggy.
    heights[i] += folds * (0.12 + std::min(heights[i], 0.8) * 1.5);
  }
  return heights;
}

// base, height and fade are fractions of the picture's height. base is the level of the foot,
// height what a peak of 1 rises above it, and fade how far below the foot the colour takes to
// vanish.
struct Range {
  double base, height, fade, rough;
  int strokes;
  std::vector<Peak> peaks;
};

// Paints one range and returns its crest, from left to right, one point per height. landscape()
// sets woods, towers and the waterfall on that line.
std::vector<Point> mountains(Canvas& c, const Season& season, const Range& range, Color color) {
  std::vector<double> heights = ridge(c, range.peaks, range.rough);
  std::vector<Point> line;
  double top = H;
  for (size_t i = 0; i < heights.size(); i++) {
    // y grows downwards, so height is subtracted. In the far range, a peak of 0.95 stands at 0.60
    // - 0.36 * 0.95 = 0.258 of the picture, about y = 209 before the folds.
    line.push_back({W * double(i) / double(heights.size() - 1), H * (range.base - range.height * heights[i])});
    top = std::min(top, line.back().y);
  }
  Color dark = color.mix(JADE_DARK, 0.32);
  // Lays the outline anew for each use, once to fill and once to clip. The return type is spelled
  // out because a lambda would otherwise return a copy of the canvas.
  auto body = [&]() -> Canvas& {
    c.move(0, H);
    for (const Point& p : line) c.line(p.x, p.y);
    return c.line(W, H).close();
  };
  double bottom = H * (range.base + range.fade), span = H - top;
  // Gradient stops count over the whole body, from the highest crest to the bottom of the picture,
  // but the fade ends earlier. With top at 210 in the far range, bottom is 567 and at(1) is 357 /
  // 600 = 0.595. The minimum holds stops at 1 where the fade would end below the picture, as it
  // does for the near bank.
  auto at = [&](double t) { return std::min(1.0, t * (bottom - top) / span); };
  body().fillDown({{0, dark},
                   {at(0.45), color.alpha(0.97)},
                   {at(0.8), color.alpha(0.55)},
                   {at(1), color.alpha(0)},
                   {1, color.alpha(0)}});
  body().inside([&] {
    // Strokes run down the slopes, as if wrinkled by a dry brush.
    for (int i = 0; i < range.strokes; i++) {
      // Staying 8 points away from both ends keeps k - 6 and k + 6 inside the line.
      int k = 8 + c.pick(int(line.size()) - 16);
      // Positive where the ground falls to the right. The strokes bend towards that side, so they
      // follow the slope downhill.
      double slope = std::clamp((line[k + 6].y - line[k - 6].y) / (H * 0.05), -1.0, 1.0);
      // The power of 1.6 crowds the strokes near the crest, and few reach the full depth of 0.55
      // of the range's height.
      double depth = std::pow(c.random(0, 1), 1.6) * H * range.height * 0.55,
             length = H * range.height * c.random(0.03, 0.13);
      double x = line[k].x, y = line[k].y + depth;
      c.move(x, y).curve(x + slope * length * 0.35, y + length * 0.3, x + slope * length * 0.1 + c.random(-2, 2),
                         y + length * 0.7, x + slope * length * 0.45, y + length);
      Color tone = c.chance(0.72) ? dark.dark(0.45) : color.mix(0xffffff, 0.5);
      // Strokes pale with depth. The divisor's 0.62 has to stay above the 0.55 used for depth, or
      // the alpha would fall below zero; at the deepest point about 0.11 of it is left.
      c.stroke(tone.alpha(c.random(0.05, 0.2) * (1 - depth / (H * range.height * 0.62))), H * c.random(0.0012, 0.0042));
    }
    if (season.snow > 0) {
      for (size_t i = 3; i < line.size() - 3; i += 2) {
        // The difference is taken over six points, about 12 units across. From a drop of 14 on,
        // the face counts as steep and holds less than half the length of snow.
        double slope = std::abs(line[i + 3].y - line[i - 3].y),
               length = H * range.height * c.random(0.05, 0.24) * season.snow * (slope < 14 ? 1 : 0.45);
        c.move(line[i].x, line[i].y)
            .line(line[i].x + c.random(-3, 3), line[i].y + length)
            .stroke(Color(0xffffff, 0.6), c.random(2, 5));
      }
    }
  });
  // Drawn outside the clip, so the crest keeps the full width of its line, and after the snow, so
  // it is not whitened over.
  c.smooth(line, false).stroke(dark.dark(0.4).alpha(0.5), H * 0.0016);
  return line;
}

// from and to are fractions along the crest. The number of trees is fixed at 60, so a shorter
// stretch gives a denser wood.
void woods(Canvas& c, const std::vector<Point>& line, const Season& season, Color color, double from, double to,
           double size) {
  for (int i = 0; i < 60; i++) {
    const Point& p = line[size_t(c.random(from, to) * double(line.size() - 1))];
    double h = size * c.random(0.6, 1.2), y = p.y + c.random(0, size * 0.7);
    // Five tiers, each 0.19 * h above the last but 0.34 * h tall, so they overlap into a single
    // fir. Snow lies mostly on the left of each tier.
    for (int k = 0; k < 5; k++) {
      double w = h * 0.24 * (1 - k * 0.18), ty = y - h * k * 0.19;
      c.polygon({{p.x - w, ty}, {p.x, ty - h * 0.34}, {p.x + w, ty}})
          .fill(color.dark(0.3 + 0.1 * c.random(0, 1)).alpha(0.9));
      if (season.snow > 0)
        c.polygon({{p.x - w * 0.6, ty - h * 0.08}, {p.x, ty - h * 0.34}, {p.x + w * 0.3, ty - h * 0.16}})
            .fill(Color(0xffffff, 0.7));
    }
  }
}

// The position and the half sizes w and h are fractions of the picture.
void mist(Canvas& c, Color color, double x, double y, double w, double h, double strength) {
  c.at(W * x, H * y, 1, 0, [&] {
    // Uneven scaling turns the unit circle and its gradient into a flat ellipse together. A plain
    // ellipse with a round gradient would be cut off at its upper and lower edges.
    cairo_scale(c.cairo(), W * w, H * h);
    c.circle(0, 0, 1).fillRound(
        0, 0, 1, {{0, color.alpha(strength)}, {0.55, color.alpha(strength * 0.55)}, {1, color.alpha(0)}});
  });
}

void tower(Canvas& c, double x, double y, double s, int floors, bool lit) {
  const Color wall = 0x6d2a20, roof = 0x22201f;
  for (int i = 0; i < floors; i++) {
    // Widths shrink by 0.17 of the ground floor with each storey, while heights stay the same. The
    // fifth storey still has 0.32, but a seventh would fall below zero, so floors must not exceed
    // six.
    double k = 1 - 0.17 * i, base = y - i * s * 0.62;
    c.rect(x - s * 0.34 * k, base - s * 0.42, s * 0.68 * k, s * 0.42).fill(wall);
    for (double q : {-0.2, 0.0, 0.2})
      c.rect(x + q * s * k - s * 0.045, base - s * 0.32, s * 0.09, s * 0.26).fill(Color(0xf0c46a, lit ? 1 : 0.8));
    // The roof is one path over three statements: up the left eave, along the ridge and down the
    // right, then back beneath with a sag. Nothing else may be drawn in between.
    c.move(x - s * 0.66 * k, base - s * 0.4)
        .curve(x - s * 0.42 * k, base - s * 0.42, x - s * 0.3 * k, base - s * 0.56, x - s * 0.24 * k, base - s * 0.66);
    c.line(x + s * 0.24 * k, base - s * 0.66)
        .curve(x + s * 0.3 * k, base - s * 0.56, x + s * 0.42 * k, base - s * 0.42, x + s * 0.66 * k, base - s * 0.4);
    c.curve(x + s * 0.3 * k, base - s * 0.30, x - s * 0.3 * k, base - s * 0.30, x - s * 0.66 * k, base - s * 0.4)
        .close()
        .fill(roof);
  }
  // The mast starts a little below the ridge of the last roof, so no gap shows at its foot.
  double top = y - floors * s * 0.62;
  c.move(x, top - s * 0.34).line(x, top + s * 0.02).stroke(roof, s * 0.05);
}

// An old tree that leans into the picture; its boughs carry flat pads of leaves.
void oldTree(Canvas& c, const Season& season, double x, double y, double s) {
  struct Pad {
    double x, y, w;
  };
  // Listed from the top down; lower pads are painted later and overlap those above.
  const std::vector<Pad> pads{{-0.02, -1.16, 0.34}, {0.34, -0.92, 0.28}, {-0.46, -0.82, 0.32}, {0.47, -0.60, 0.32},
                              {-0.62, -0.48, 0.4},  {0.72, -0.30, 0.28}, {-0.98, -0.24, 0.34}};
  // Tree measures are multiples of s around (x, y). Subtracting px mirrors the shape, so a
  // positive x in the tables lies to the left.
  auto place = [&](double px, double py) { return Point{x - px * s, y + py * s}; };
  const Color bark = 0x4a372a;
  const std::vector<Point> trunk{{0.12, 0.62},  {0.1, 0.3},    {0.1, 0.08},    {-0.02, -0.16},
                                 {0.06, -0.42}, {-0.1, -0.66}, {-0.02, -0.94}, {0.02, -1.14}};
  // Finds the trunk's middle at a height by going along its pieces, which works only while the
  // points run steadily upwards. For -0.06 it stops between 0.08 and -0.16, goes 0.58 of the way
  // and gets an x of about 0.03.
  auto trunkAt = [&](double height) {
    size_t i = 1;
    while (i + 1 < trunk.size() && trunk[i].y > height) i++;
    double t = (height - trunk[i - 1].y) / (trunk[i].y - trunk[i - 1].y);
    return place(trunk[i - 1].x + (trunk[i].x - trunk[i - 1].x) * t, height);
  };
  // Boughs come before the trunk, which then covers their joints. Each leaves the trunk 0.24 below
  // its pad and ends just under the pad's middle, where the leaves hide the tip.
  for (const Pad& p : pads) {
    Point joint = trunkAt(std::min(p.y + 0.24, 0.1)), tip = place(p.x, p.y + 0.05);
    Point bend{joint.x + (tip.x - joint.x) * 0.5, joint.y + (tip.y - joint.y) * 0.25 + s * 0.03};
    limb(c, {joint, bend, tip}, s * 0.045, s * 0.012)
        .form(bark, {.line = 2.4, .light = 1, .wobble = 1, .ink = 0x14100e});
  }
  std::vector<Point> spine;
  for (const Point& p : trunk) spine.push_back(place(p.x, p.y));
  limb(c, spine, s * 0.14, s * 0.03).form(bark, {.line = 3, .light = 1.3, .wobble = 1.6, .grain = 3, .ink = 0x14100e});
  // No new outline is laid here: the bark lines are held by the trunk just drawn, so this has to
  // follow it directly.
  c.inside([&] {
    for (int i = 0; i < 90; i++) {
      Point p = place(c.random(-0.12, 0.16), c.random(-1.1, 0.4));
      c.move(p.x, p.y)
          .curve(p.x + 3, p.y + 8, p.x - 3, p.y + 14, p.x + c.random(-3, 3), p.y + c.random(12, 30))
          .stroke(Color(0x14100e, 0.5), 1.6);
    }
  });
  for (const Pad& p : pads) {
    const Color dark = season.leaves.dark(0.62), light = season.leaves.light(0.3);
    // Each layer is a little higher, smaller and lighter than the one below, from 0.1 to 0.88 of
    // the leaf colour. Only the lowest has an ink line, which keeps the upper ones soft.
    for (int layer = 0; layer < 4; layer++) {
      for (int i = 0; i < 8; i++) {
        double u = c.random(-0.85, 0.85), r = p.w * s * c.random(0.26, 0.4) * (1 - layer * 0.14);
        Point m = place(p.x + u * p.w, p.y + u * u * 0.05 - layer * 0.028);
        lobed(c, m.x, m.y, r, r * 0.44, 7, 0.12)
            .form(dark.mix(season.leaves, 0.1 + 0.26 * layer),
                  {.line = layer ? 0.0 : 2.4, .light = 0.9, .soft = 2, .ink = dark.dark(0.5)});
        for (int k = 0; k < 30; k++) {
          // These angles cover the upper half of the clump, since y grows downwards. The cosine in
          // the tone brightens the left side, where the sun or moon stands as seen from the tree.
          double a = c.random(PI * 1.02, PI * 1.98), q = c.random(0.3, 1.02);
          double nx = m.x + std::cos(a) * r * q, ny = m.y + std::sin(a) * r * 0.44 * q;
          Color tone =
              dark.mix(light, std::clamp(0.3 + 0.2 * layer - 0.2 * std::cos(a) + c.random(-0.2, 0.2), 0.0, 1.0));
          c.move(nx, ny + 3).line(nx + std::cos(a) * 6, ny - c.random(4, 11)).stroke(tone, 1.5);
        }
        if (season.snow > 0 && layer == 3)
          lobed(c, m.x, m.y - r * 0.2, r * 0.9, r * 0.28, 6, 0.1).form(0xf6f9fc, {.line = 0, .light = 0.7, .soft = 2});
      }
    }
    if (season.blossoms.a > 0)
      for (int i = 0; i < 60; i++) {
        Point m = place(p.x + c.random(-1, 1) * p.w, p.y + c.random(-0.16, 0.06));
        // 1.257 is a fifth of a full turn, one step for each petal.
        for (int k = 0; k < 5; k++)
          c.circle(m.x + std::cos(k * 1.257) * 3.2, m.y + std::sin(k * 1.257) * 2.8, 2.7)
              .fill(season.blossoms.mix(0xffffff, c.random(0, 0.6)));
        c.circle(m.x, m.y, 1.4).fill(season.blossoms.dark(0.4));
      }
  }
}

// The bird is drawn about one unit long and flying to the right, so stroke widths are small
// fractions as well. up scales the wing heights: 1 lifts them fully, and a negative value turns
// them below the body.
void crane(Canvas& c, double x, double y, double s, double angle, double up) {
  c.at(x, y, s, angle, [&] {
    c.move(-0.1, 0.02)
        .curve(0.1, -0.5 * up, 0.35, -0.72 * up, 0.72, -0.78 * up)
        .curve(0.55, -0.45 * up, 0.4, -0.1 * up, 0.28, 0.06)
        .close()
        .fill(0xfdfaf0);
    c.move(0.42, -0.72 * up)
        .curve(0.6, -0.8 * up, 0.8, -0.84 * up, 0.98, -0.8 * up)
        .curve(0.78, -0.6 * up, 0.6, -0.4 * up, 0.46, -0.2 * up)
        .close()
        .fill(0x1c1a18);
    c.move(0, 0.02)
        .curve(-0.12, -0.45 * up, -0.32, -0.6 * up, -0.62, -0.62 * up)
        .curve(-0.42, -0.3 * up, -0.25, -0.05, -0.02, 0.1)
        .close()
        .fill(0xf1ecdd);
    c.move(-0.36, -0.58 * up)
        .curve(-0.55, -0.64 * up, -0.7, -0.66 * up, -0.86, -0.6 * up)
        .curve(-0.66, -0.44 * up, -0.5, -0.28 * up, -0.38, -0.14 * up)
        .close()
        .fill(0x2a2724);
    c.move(-0.22, 0.06).curve(0, -0.1, 0.3, -0.1, 0.5, 0.02).curve(0.3, 0.16, 0, 0.18, -0.22, 0.06).fill(0xfdfaf0);
    c.move(0.46, 0.02).curve(0.62, -0.04, 0.74, -0.1, 0.92, -0.08).stroke(0x1c1a18, 0.045);
    c.circle(0.93, -0.085, 0.035).fill(RED);
    c.move(0.95, -0.08).line(1.12, -0.06).stroke(0x6a5a3c, 0.025);
    c.move(-0.2, 0.07).line(-0.72, 0.16).stroke(0x1c1a18, 0.025);
  });
}

void lake(Canvas& c, const Season& season) {
  double y = H * 0.86;
  Color water = season.horizon.mix(season.far, 0.45);
  // The water starts transparent and thickens over its first quarter, so the shore melts into the
  // mist without an edge.
  c.rect(0, y, W, H - y).fillDown({{0, water.alpha(0)}, {0.25, water.alpha(0.85)}, {1, water.mix(season.near, 0.4)}});
  for (int i = 0; i < 260; i++) {
    // Squaring t crowds the ripples towards the far shore. Those further down are longer and
    // thicker, which makes the water look flat and receding.
    double t = c.random(0, 1), ly = y + 16 + (H - y) * t * t, x = c.random(0, W), l = 20 + 90 * t;
    c.move(x - l, ly)
        .curve(x - l * 0.4, ly - 1.5, x + l * 0.4, ly + 1.5, x + l, ly)
        .stroke((c.chance(0.6) ? season.glow.light(0.5) : season.near).alpha(c.random(0.06, 0.3)), 1 + t);
  }
  // A boat, and the light that lies on the water below the sun
  for (int i = 0; i < 34; i++) {
    // The streaks are centred on W * 0.6, the sun's place in landscape(); if one moves, so must
    // the other.
    double ly = y + 12 + i * 3, w = c.random(10, 46);
    c.move(W * 0.6 - w, ly).line(W * 0.6 + w, ly).stroke(season.disc.alpha(0.22), 2);
  }
  double x = W * 0.4, by = H * 0.915;
  c.ellipse(x, by + 7, 58, 5).fill(season.near.dark(0.5).alpha(0.4));
  c.move(x - 60, by - 7)
      .curve(x - 30, by + 9, x + 30, by + 9, x + 66, by - 10)
      .curve(x + 30, by, x - 30, by + 1, x - 60, by - 7)
      .close()
      .fill(0x2a211c);
  c.move(x - 20, by - 1).curve(x - 16, by - 24, x + 16, by - 24, x + 20, by - 1).close().fill(0x5a4634);
  c.smooth({{x + 34, by - 3}, {x + 33, by - 18}, {x + 38, by - 25}, {x + 43, by - 18}, {x + 43, by - 3}})
      .fill(0xe8e0d0);
  c.polygon({{x + 28, by - 23}, {x + 38, by - 32}, {x + 48, by - 23}}).fill(0xb08a48);
  c.move(x + 46, by - 26).line(x + 60, by + 12).stroke(0x2a211c, 2);
}

void weather(Canvas& c, const Season& season) {  // petals, leaves or flakes in the air
  // Snow wins over blossoms, and blossoms win over leaves. Flakes fall whenever there is snow,
  // while petals and leaves also need drifting.
  Color color = season.snow > 0 ? Color(0xffffff) : season.blossoms.a > 0 ? season.blossoms : season.leaves.light(0.2);
  int count = season.snow > 0 ? 420 : season.drifting ? 80 : 0;
  for (int i = 0; i < count; i++) {
    double x = c.random(0, W), y = c.random(0, H), r = c.random(1.2, 3.4);
    if (season.snow > 0)
      c.circle(x, y, r).fill(color.alpha(c.random(0.35, 0.9)));
    else
      leaf(c, x, y, r * 3.2, c.random(0, 2 * PI), 0.34, color.mix(0xffffff, c.random(0, 0.3)).alpha(0.85));
  }
}

// Painted from back to front: sky, three ranges with mist between them, water, tree and near bank,
// then birds and weather. Each range sits lower than the last and leans more towards the near
// tone.
void landscape(Canvas& c, const Season& s) {
  const Color haze = s.horizon.light(0.35);
  c.rect(0, 0, W, H).fillDown({{0, s.sky}, {0.32, s.sky.mix(s.glow, 0.7)}, {0.55, s.glow}, {1, s.horizon}});
  if (s.night)
    for (int i = 0; i < 240; i++)
      c.circle(c.random(0, W), c.random(0, H * 0.5), c.random(0.5, 1.5)).fill(Color(0xfff8e0, c.random(0.3, 0.95)));
  double sx = W * 0.6, sy = H * 0.3, r = H * 0.095;
  c.circle(sx, sy, r * 4.2)
      .fillRound(sx, sy, r * 4.2, {{0, s.halo.alpha(0.6)}, {0.2, s.halo.alpha(0.5)}, {1, s.halo.alpha(0)}});
  c.circle(sx, sy, r).fillDown({{0, s.disc}, {1, s.disc.mix(s.halo, 0.5)}});
  if (s.night)
    c.circle(sx - 20, sy - 14, 13).fill(Color(0xd8cfae, 0.5)).circle(sx + 22, sy + 16, 18).fill(Color(0xd8cfae, 0.4));

  mountains(c, s,
            {.60,
             .36,
             .10,
             .055,
             1100,
             {{.1, .75, .08},
              {.22, .5, .07},
              {.36, .86, .05},
              {.46, .55, .08},
              {.70, .62, .06},
              {.82, .95, .06},
              {.93, .6, .09}}},
            s.far);
  mist(c, haze, 0.5, 0.6, 0.62, 0.1, 0.75);
  auto second = mountains(c, s,
                          {.70,
                           .40,
                           .12,
                           .06,
                           1900,
                           {{.02, .8, .09},
                            {.15, .45, .08},
                            {.30, .72, .045},
                            {.37, .5, .05},
                            {.64, .45, .08},
                            {.76, .88, .055},
                            {.88, .62, .07},
                            {1, .85, .08}}},
                          s.far.mix(s.near, 0.4));
  // A waterfall
  Point spring = second[size_t(0.315 * 719)];
  for (int i = 0; i < 30; i++) {
    double x = spring.x + c.random(-3, 3), y = spring.y + c.random(16, 60);
    c.move(x, y)
        .curve(x + 2, y + 40, x - 3, y + 70, x + c.random(-5, 5), y + c.random(60, 150))
        .stroke(Color(0xffffff, 0.3), 1.3);
  }
  mist(c, haze, 0.3, 0.7, 0.5, 0.09, 0.8), mist(c, haze, 0.85, 0.68, 0.4, 0.07, 0.6);
  auto third = mountains(c, s,
                         {.82,
                          .42,
                          .14,
                          .06,
                          3000,
                          {{-.02, .95, .1},
                           {.12, .62, .06},
                           {.25, .3, .09},
                           {.52, .26, .1},
                           {.70, .78, .075},
                           {.80, .52, .06},
                           {.97, .95, .09}}},
                         s.far.mix(s.near, 0.75));
  woods(c, third, s, s.near, 0.56, 0.9, H * 0.035), woods(c, third, s, s.near, 0.04, 0.3, H * 0.03);
  Point high = third[size_t(0.7 * 719)], low = third[size_t(0.125 * 719)];
  // The towers stand slightly below the crest, so their feet do not hang in the air where the
  // ridge is rough.
  tower(c, high.x, high.y + H * 0.012, H * 0.05, 5, s.night), tower(c, low.x, low.y + H * 0.012, H * 0.034, 2, s.night);
  mist(c, haze, 0.56, 0.83, 0.42, 0.1, 0.85), mist(c, haze, 0.1, 0.86, 0.35, 0.08, 0.7);
  lake(c, s);
  oldTree(c, s, W * 0.915, H * 0.8, H * 0.4);
  // The foot of this range lies below the picture, so only its hills show. It follows the tree in
  // order to cover the lower trunk.
  auto bank =
      mountains(c, s, {1.02, .34, .3, .06, 2600, {{-.03, .85, .13}, {.15, .2, .08}, {.89, .46, .09}, {1.02, .9, .08}}},
                s.near.dark(0.35));
  woods(c, bank, s, s.near.dark(0.3), 0.0, 0.12, H * 0.07);
  for (auto [x, y, size, angle, up] : {std::tuple{.73, .145, .050, -.12, 1.0},
                                       {.775, .215, .036, -.08, -.6},
                                       {.685, .225, .030, -.1, 1.0},
                                       {.82, .12, .026, -.1, .8}})
    crane(c, W * x, H * y, H * size, angle, up);
  weather(c, s);
  // Grain and the darkened rim go over the finished picture, so they bind all layers alike. The
  // rim is clear up to half its radius; the corners lie at about 0.85 of it and get an alpha near
  // 0.31.
  c.rect(0, 0, W, H).multiply(paperGrain(), 0.7, 0.8);
  c.rect(0, 0, W, H)
      .fillRound(W / 2, H * 0.48, W * 0.68, {{0, Color(0, 0)}, {0.5, Color(0, 0)}, {1, Color(0x1f140a, 0.44)}});
}

// The title in brush letters with its seal; the font lacks simplified characters.
void title(Canvas& c) {
  struct Letter {
    const char* text;
    double x, y, size;
  };
  const Letter letters[] = {{"雲", 116, 122, 205}, {"岫", 272, 140, 170}, {"録", 426, 118, 192}};
  // Nine faint strokes from 45 down to 5 wide pile up towards the letters, reaching about 0.37
  // opacity where all overlap. All halos come before the ink, so none lies over a neighbouring
  // letter.
  for (int glow = 9; glow > 0; glow--)
    for (const Letter& l : letters) c.text(l.text, l.x, l.y, l.size, RUNNING).stroke(Color(0xfbf5e6, 0.05), glow * 5);
  for (const Letter& l : letters) c.text(l.text, l.x, l.y, l.size, RUNNING).fill(0x17110e).stroke(0x17110e, 1.6);
  c.round(540, 58, 42, 88, 2).form(RED, {.line = 0, .light = 0.3, .wobble = 1.2, .grain = 5});
  c.text("山", 561, 80, 33, BRUSH).fill(0xfff3dc), c.text("門", 561, 123, 33, BRUSH).fill(0xfff3dc);
}

// The temporary Subject is made for what its constructor does. The callback keeps a copy of the
// season but only the pointer in name, so pass string literals, which live as long as the program.
void add(const char* name, const Season& season) {
  Subject("menu_" + std::string(name), [name, season](Sheet& s) {
    s.density = 1920 / W, s.unit = 1;
    s.addWhole("icon/menu/" + std::string(name), W, H, [season](Canvas& c) { landscape(c, season); });
  });
}

// The value itself means nothing: initialising it runs the add() calls at start-up. A blossom
// colour of {0, 0} stands for a tree without blossoms.
const bool all = [] {
  add("1", {0xc4d2ca, 0xf0e4cc, 0xf2e2c4, 0xb4c6bd, 0x4f786a, 0xc2452f, 0xf2a477, 0x2b5043, {0, 0}});
  add("2", {0xb8d4dc, 0xf4e6dc, 0xf4ddd4, 0xb8cfc4, 0x5f8a70, 0xf0e0b0, 0xfae6b8, 0x9c5068, 0xf9c4d2, 0, false,
            true});  // spring
  add("3", {0xd8c8a8,
            0xf4dcae,
            0xeccf9c,
            0xc4b494,
            0x7a5a3e,
            0xd0502c,
            0xf4a050,
            0xb8482a,
            {0, 0},
            0,
            false,
            true});                                                                                       // autumn
  add("4", {0xb4c0cc, 0xe2e6ea, 0xe8ebee, 0xc0ccd4, 0x5c7484, 0xe8d8c0, 0xf4ece0, 0x2b4a4a, {0, 0}, 1});  // winter
  add("5", {0x0e1a34, 0x2c4468, 0x4a6480, 0x3c5674, 0x1c3444, 0xf6eed4, 0xa8b8d0, 0x1c3c3c, {0, 0}, 0, true});  // night
  return true;
}();

// The end of the game: the night is torn open, and cranes fly into the light behind it.
void finale(Canvas& c) {
  const Color gold = 0xffdf94;
  landscape(c, {0x141c3c, 0x8a6a70, 0xe8b078, 0x6c6484, 0x24384a, 0xfff6dc, gold, 0x1c3c3c, {0, 0}, 0, true});
  // The place of the moon in landscape(), so the sky tears open right over it.
  const double x = W * 0.6, y = H * 0.3;
  for (int i = 0; i < 46; i++) {
    const double angle = c.random(0, 2 * PI), width = c.random(0.01, 0.05), reach = H * c.random(0.5, 1.1);
    c.polygon({{x, y},
               {x + std::cos(angle) * reach, y + std::sin(angle) * reach},
               {x + std::cos(angle + width) * reach, y + std::sin(angle + width) * reach}})
        .fillRound(x, y, reach, {{0, gold.alpha(0.3)}, {1, gold.alpha(0)}});
  }
  constexpr int Steps = 18;
  // Nineteen points down the left side and nineteen back up the right make one closed outline.
  // Step i fills places i and 37 - i, so the two sides meet at 18 and 19.
  std::vector<Point> rift(2 * Steps + 2);
  for (int i = 0; i <= Steps; i++) {
    const double t = double(i) / Steps, middle = x + (t - 0.5) * 90 + c.random(-16, 16);
    // Half the width is 100 in the middle and runs to nothing at both ends. The random shift sits
    // in middle, which both sides share, so the tear zigzags without changing its width.
    const double half = 100 * std::pow(std::sin(t * PI), 2.2), height = y + (t - 0.5) * H * 0.66;
    rift[i] = {middle - half, height};
    rift[2 * Steps + 1 - i] = {middle + half, height};
  }
  // Wide strokes first and narrow ones last build up the glow. The fill follows and covers the
  // half of them that lies inside.
  for (int glow = 8; glow > 0; glow--) c.polygon(rift).stroke(gold.alpha(0.07), glow * 12);
  c.polygon(rift).fillRound(x, y, H * 0.33, {{0, 0xffffff}, {0.5, 0xfff4d0}, {1, gold}});
  for (int i = 0; i < 13; i++) {
    // near falls from 1 to 0 along the row. The first crane is large, low and to the left, at
    // 0.067 of the height; the last is 0.012 and close to the rift. The random offset fades too,
    // so the line gathers at the light.
    const double t = i / 12.0, near = 1 - t;
    crane(c, W * (0.16 + 0.42 * std::sqrt(t)), H * (0.3 + 0.42 * near * near) + c.random(-26, 26) * near,
          H * (0.012 + 0.055 * near * near), -0.4, i % 3 ? 1 : -0.6);
  }
}

const Subject ending("finale", [](Sheet& s) {
  s.density = 1920 / W, s.unit = 1;
  s.addWhole("icon/finale", W, H, finale);
});

// The letters and the seal in title() are placed by hand for these 600 by 240 units. Change
// density to get another resolution, not the size.
const Subject logo("logo", [](Sheet& s) {
  s.density = 1.5, s.unit = 1;
  s.addWhole("icon/logo", 600, 240, title);
});

}  // namespace
}  // namespace Art
