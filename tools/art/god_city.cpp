// The city of a god: its buildings at three sizes each, the tower in its middle, and the sky that it floats in.
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Builds a set of buildings from a few shared parts and adds them to a sheet along with a tall
// tower, a cloud and a sky. The parts stack by y: terrace() and storey() paint upwards from the y
// they get and return the y of their top, which the caller hands on as the next base. Higher
// things have a smaller y. Nothing is sorted by depth, so what stands behind has to be painted
// first. The functions in the table share one signature with a size from 0 to 2, which ruin()
// alone ignores.
constexpr double Side = 160, Middle = Side / 2, Ground = 138;
constexpr Color Wall = 0xf1e4c8, Stone = 0xcfc8b8, Pillar = 0xb5402e, Water = 0x6fc0dc;
constexpr Color Thatch = 0xc8a45c, Slate = 0x5c7080, Green = 0x3f8f78, Yellow = 0xe6b040, Blue = 0x4a78b8,
                Purple = 0x80609f, Crimson = 0xb8483a, Black = 0x3a3844;
const Form Fine{.line = 1.3, .wobble = 0.2};

// y is the line of the eaves and h the rise to the ridge. The tips end 4 outside the half width
// and 5 above y, which makes the eaves curl up.
void roof(Canvas& c, double x, double y, double w, double h, Color color) {
  const double r = w / 2, ridge = r * 0.45;
  c.move(x - r - 4, y - 5).curve(x - r * 0.7, y - 3, x - ridge, y - h * 0.5, x - ridge, y - h).line(x + ridge, y - h);
  c.curve(x + ridge, y - h * 0.5, x + r * 0.7, y - 3, x + r + 4, y - 5);
  c.curve(x + r * 0.8, y + 4, x - r * 0.8, y + 4, x - r - 4, y - 5).close().form(color, Fine);
  for (double t = -0.75; t < 0.8; t += 0.25)
    c.move(x + ridge * t, y - h + 1).line(x + r * t, y).stroke(color.dark(0.3).alpha(0.6), 0.8);
  c.move(x - ridge - 3, y - h - 3).line(x - ridge, y - h).line(x + ridge, y - h).line(x + ridge + 3, y - h - 3);
  c.stroke(color.dark(0.4), 2.2);
}

// Gives the height of its ridge.
double storey(Canvas& c, double x, double y, double w, double h, Color color, bool walled = true) {
  // Without walls the pillars and roof are still painted, and the background shows between them.
  if (walled) c.rect(x - w / 2, y - h, w, h).form(Wall, Fine);
  // The limits are exclusive: a width of 26 gives one bay with two pillars, 50 gives three bays
  // with four.
  const int bays = w > 56 ? 5 : w > 26 ? 3 : 1;
  for (int i = 0; i <= bays; ++i) c.rect(x - w / 2 + w * i / bays - 1.5, y - h, 3, h).fill(Pillar);
  if (walled) c.round(x - w * 0.09 - 1, y - h * 0.68, w * 0.18 + 2, h * 0.68, 1.5).fill(0xf0a840).stroke(RED_DARK, 1);
  // With w = 50, h = 46 and y = 138 the rise is 15.5 and the ridge comes out at 76.5.
  const double rise = 7 + w * 0.17;
  roof(c, x, y - h, w * 1.36, rise, color);
  return y - h - rise;
}

double terrace(Canvas& c, double y, double w) {
  c.rect(Middle - w / 2, y - 9, w, 9).form(Stone, Fine);
  c.polygon({{Middle - 9, y - 9}, {Middle + 9, y - 9}, {Middle + 12, y}, {Middle - 12, y}}).form(WHITE, Fine);
  return y - 9;
}

// An open stack has just its ground storey without walls, since `walled || i` is true for those
// above.
void stack(Canvas& c, double y, double w, int storeys, double narrowing, Color color, bool walled = true) {
  // Adding 5 sinks the next storey into the roof below, so no gap shows. A first storey 38 wide on
  // y = 129 has its ridge at 91.54, and the second stands on 96.54.
  for (int i = 0; i < storeys; ++i, w *= narrowing) y = storey(c, Middle, y, w, i ? 14 : 24, color, walled || i) + 5;
  // y is still 5 below the last ridge here, so the ball is centred 4 above that ridge.
  c.circle(Middle, y - 9, 3).form(GOLD, Fine);
}

// The trunk ends at 1.2 * size, inside the crown, which is painted over it.
void tree(Canvas& c, double x, double y, double size, Color color) {
  limb(c, {{x, y}, {x + 2, y - size * 0.6}, {x, y - size * 1.2}}, 5, 3).form(0x6a4a34, Fine);
  lobed(c, x, y - size * 1.35, size, size * 0.75, 7, 0.16).form(color, Fine);
}

// The flag points away from the middle of the picture, so a pair of banners comes out mirrored.
void banner(Canvas& c, double x, double y, Color color) {
  c.move(x, y).line(x, y - 52).stroke(GOLD_DARK, 2);
  c.polygon({{x, y - 52}, {x + (x < Middle ? -17 : 17), y - 43}, {x, y - 33}}).form(color, Fine);
}

void hall(Canvas& c, int size, Color color) {
  // The wings come first so that the main hall overlaps them.
  if (size == 2)
    for (double x : {Middle - 52, Middle + 52}) storey(c, x, Ground - 6, 26, 18, color);
  stack(c, terrace(c, Ground, 78 + size * 12), 58 + size * 7, size + 1, 0.7, color);
}

void tower(Canvas& c, int size, Color color) { stack(c, terrace(c, Ground, 62), 38 + size * 3, size + 3, 0.82, color); }

void pavilion(Canvas& c, int size, Color color) {
  if (size > 0) tree(c, Middle - 44, Ground - 4, 16, JADE_LIGHT);
  if (size > 1) tree(c, Middle + 46, Ground - 2, 19, 0xe8a070);
  stack(c, terrace(c, Ground, 62), 42 + size * 4, size ? 2 : 1, 0.62, color, false);
}

// Painted from the back row to the front: a larger size puts more houses behind the two that are
// there at size 0.
void houses(Canvas& c, int size, Color color) {
  if (size > 1) stack(c, Ground - 34, 36, 2, 0.7, color);
  if (size > 0)
    for (double x : {Middle - 38, Middle + 38}) storey(c, x, Ground - 22, 34, 17, color.dark(0.1));
  storey(c, Middle + 24, Ground - 4, 36, 18, color);
  storey(c, Middle - 24, Ground + 2, 40, 19, color.light(0.1));
}

void pool(Canvas& c, int size, Color color) {
  // Here size is also the number of storeys, so size 0 must skip the call or a lone ball would
  // float over the water.
  if (size > 0) stack(c, Ground - 24, 34, size, 0.65, color, false);
  c.ellipse(Middle, Ground - 10, 54, 20).form(Stone, Fine);
  c.ellipse(Middle, Ground - 12, 46, 15).fillDown({{0, Water.dark(0.2)}, {1, Water.light(0.4)}});
  for (double x : {-26.0, 8.0, 27.0}) {
    c.ellipse(Middle + x, Ground - 10 + x / 9, 8, 3.5).form(Green, Fine);
    lobed(c, Middle + x, Ground - 15 + x / 9, 5, 4.5, 5, 0.3).form(color.light(0.55), Fine);
  }
}

void garden(Canvas& c, int size, Color color) {
  if (size > 1) tree(c, Middle, Ground - 30, 32, color.dark(0.08));
  if (size > 0) tree(c, Middle + 36, Ground - 10, 23, color.light(0.2));
  tree(c, Middle - 32, Ground - 8, 23, color);
  tree(c, Middle + 6, Ground + 2, 19, color.light(0.35));
}

void gate(Canvas& c, int size, Color color) {
  if (size > 0)
    for (double x : {Middle - 40, Middle + 40}) storey(c, x, Ground, 25, 28 + size * 6, color, false);
  const double top = storey(c, Middle, Ground, 50, 46 + size * 10, color, false);
  // The roof of a gate 50 wide rises 15.5, so top + 22 hangs the board 6.5 below the eaves at any
  // size.
  c.rect(Middle - 12, top + 22, 24, 10).form(Blue.dark(0.3), Fine).stroke(GOLD, 1.2);
}

double steps(Canvas& c, int size, Color color) {
  if (size > 0)
    for (double x : {Middle - 46, Middle + 46}) banner(c, x, Ground - 6, color);
  double y = Ground;
  // Size 2 gives four terraces, 104, 85, 66 and 47 wide, and returns Ground - 36.
  for (int i = 0; i < size + 2; ++i) y = terrace(c, y, 104 - i * 19);
  return y;
}

void altar(Canvas& c, int size, Color color) {
  const double y = steps(c, size, color);
  // The flame goes before the bowl, which hides its lower end and the tops of the feet.
  c.smooth({{Middle - 11, y - 22}, {Middle - 6, y - 38}, {Middle + 2, y - 52}, {Middle + 11, y - 24}});
  c.fillDown({{0, color.light(0.2)}, {1, WHITE}});
  for (double x : {-11.0, 8.0}) c.rect(Middle + x, y - 8, 3.5, 8).fill(GOLD_DARK);
  c.round(Middle - 16, y - 24, 32, 18, 6).form(GOLD_DARK.light(0.2), Fine);
}

void statue(Canvas& c, int size, Color color) {
  // steps() runs while the arguments are worked out, so the terraces are painted before the
  // figure. Inside, 0, 0 is the middle of its base.
  c.at(Middle, steps(c, size, Crimson), 0.9 + size * 0.15, 0, [&] {
    c.circle(0, -46, 16).fill(GOLD.alpha(0.45)).stroke(GOLD, 1.5);
    c.smooth({{-16, 0}, {-13, -24}, {-7, -37}, {7, -37}, {13, -24}, {16, 0}}).form(color, Fine);
    c.circle(0, -45, 8).form(color.light(0.2), Fine);
    c.move(-11, -26).line(0, -19).line(11, -26).stroke(color.dark(0.4), 1.3);
  });
}

void ruin(Canvas& c, int, Color color) {
  stone(c, Middle - 18, Ground - 4, 40, 34, color);
  stone(c, Middle + 20, Ground, 34, 20, color);
}

void sky(Canvas& c) {
  c.rect(0, 0, c.width, c.height).fillDown({{0, 0x141c34}, {0.45, 0x35466e}, {0.8, 0xa87f84}, {1, 0xe8bc8c}});
  for (int i = 0; i < 140; ++i) {
    const double x = c.random(0, c.width), y = c.random(0, c.height * 0.5);
    // Stars fade from 0.8 at the top to 0.05 at half height; a taller star field would need
    // another slope to keep alpha above zero.
    c.circle(x, y, c.random(0.3, 0.9)).fill(WHITE.alpha(0.8 - y / c.height * 1.5));
  }
  c.rect(0, 0, c.width, c.height)
      .fillRound(c.width / 2, c.height * 0.4, 330, {{0, GOLD.alpha(0.5)}, {1, GOLD.alpha(0)}});
  // Rows go from far to near, growing larger and denser with `near`. They start and end outside
  // the canvas so that its edges are covered too.
  for (double y = c.height * 0.56; y < c.height + 40; y += 34)
    for (double x = c.random(-60, 0); x < c.width + 60; x += c.random(70, 130)) {
      const double near = y / c.height, at = y + c.random(-12, 12);
      lobed(c, x, at, 95 * near, 30 * near, 9, 0.14);
      c.fillDown({{0, Color(0xffe8d0, near * 0.5)}, {1, Color(0xb890a8, 0)}});
    }
}

const Subject godCity("god_city", [](Sheet& s) {
  const struct {
    const char* name;
    void (*draw)(Canvas&, int, Color);
    Color color;
  } buildings[] = {{"cottages", houses, Thatch},    {"ward", houses, Slate},        {"cloudtown", houses, Blue},
                   {"incense", hall, Yellow},       {"bell", tower, Green},         {"fair", houses, Crimson},
                   {"cloister", hall, Slate},       {"spring", pool, Yellow},       {"pool", pool, Crimson},
                   {"thundertower", tower, Purple}, {"gate", gate, Yellow},         {"drill", gate, Crimson},
                   {"orchard", garden, 0xf0a0b4},   {"stillness", pavilion, Green}, {"teahouse", pavilion, Thatch},
                   {"judgement", hall, Black},      {"almshouse", hall, Green},     {"forge", altar, 0xf07030},
                   {"whetstone", altar, Blue},      {"treasury", tower, Yellow},    {"niche", pavilion, Crimson},
                   {"guardhall", hall, Crimson},    {"roster", statue, Slate},      {"altar", altar, Purple},
                   {"sculptor", statue, Yellow},    {"ruin", ruin, Stone}};
  const std::string folder = "res/sprs/godcity/";
  for (auto& building : buildings)
    for (int size = 0; size < 3; ++size)
      s.addWhole(folder + building.name + (size ? "_" + std::to_string(size) : ""), Side, Side, [=](Canvas& c) {
        c.shadow(Middle, Ground - 2, 58, 14, 0.3);
        building.draw(c, size, building.color);
      });
  for (int rings = 0; rings <= 4; ++rings)
    s.addWhole(folder + "tower_" + std::to_string(rings), Side, 2 * Side, [=](Canvas& c) {
      c.shadow(Middle, Side + Ground - 2, 70, 16, 0.3);
      // Whole-number division makes the storeys 2, 3, 5, 6 and 8 for 0 to 4 rings. The canvas is
      // twice as high, so the ground lies at Side + Ground.
      stack(c, terrace(c, terrace(c, Side + Ground, 124), 102), 74, 2 + rings * 3 / 2, 0.86, Yellow);
    });
  s.addWhole(folder + "cloud", Side, Side / 2, [](Canvas& c) {
    lobed(c, Middle, 40, 68, 26, 8, 0.2).fillDown({{0, WHITE.alpha(0.95)}, {1, Color(0xd8b0b8, 0.25)}});
  });
  s.addWhole(folder + "sky", 960, 540, sky);
});

}  // namespace
}  // namespace Art
