// The weapons that players choose from for those that they make: "npc/tool_weapon_KINDNUMBER". Held at their pivot and
// pointing upwards, like the tools in people.cpp.
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// The pivot leaves 126 units above the hand and 44 below. The tallest of the long weapons, the
// glaive, ends at y = 8, so a longer one needs more room here.
constexpr double W = 100, H = 170, X = 50, Y = 126;
constexpr Color STEEL = 0xe0eaf0, GOLD = 0xd8aa3c, JADE = 0x8fd0b4, BRONZE = 0xb08048, BLACK = 0x4a5058, RED = 0xb8382c;
const Form METAL{.line = 1.4, .light = 1.3, .wobble = 0.1, .grain = 0.3};
const Form PLAIN{.line = 1.3, .light = 0.9, .wobble = 0.2};

void shaft(Canvas& c, double top, Color wood, double width = 4.2) {
  limb(c, {{X, Y + 26}, {X, Y - top / 2}, {X, Y - top}}, width, width * 0.9).form(wood, PLAIN);
}

void tassel(Canvas& c, double x, double y, Color color) {
  c.move(x, y).curve(x + 3, y + 8, x - 5, y + 12, x - 1, y + 21).stroke(color.dark(0.3), 3).stroke(color, 1.8);
}

// --- Swords and sabres ---

struct Blade {
  double length, width, bend;  // how far the point leans back
  Color steel, guard, handle;
  int edge;  // 0 plain, 1 with a groove, 2 wavy, 3 toothed, 4 with rings
};

void sword(Canvas& c, const Blade& b) {
  double top = Y - 10 - b.length, w = b.width;
  if (b.edge == 2) {
    std::vector<Point> left, right;
    for (int i = 0; i <= 6; i++) {
      // Both edges are pushed the same way at the same height, left and right by turns, so the
      // blade winds but keeps its width of 2 * w. The last pair lies at 0.88 of the length and
      // leaves the rest for the point; bend has no part here.
      double y = Y - 9 - b.length * 0.88 * i / 6, wave = i % 2 ? 2.6 : -2.6;
      left.push_back({X - w + wave, y});
      right.push_back({X + w + wave, y});
    }
    left.push_back({X, top});
    // The left edge runs up to the point, so the right one must be added backwards to run down
    // again; in its own order the outline would cross itself.
    left.insert(left.end(), right.rbegin(), right.rend());
    c.smooth(left).form(b.steel, METAL);
  } else {
    double lean = b.bend;
    c.move(X - w, Y - 9)
        .curve(X - w, Y - b.length * 0.4, X - w - lean * 0.1, Y - b.length * 0.7, X + lean - w * 0.5, top + 8)
        .line(X + lean, top)
        .curve(X + lean + w * 0.3, top + 14, X + w, Y - b.length * 0.5, X + w, Y - 9)
        .close()
        .form(b.steel, METAL);
  }
  if (b.edge == 1) c.move(X, Y - 12).line(X, top + 12).stroke(b.steel.dark(0.45).alpha(0.7), 1.6);
  // Five teeth, a seventh of the length apart, on the right edge only; the last two sevenths stay
  // smooth near the point. They stand on the straight line X + w, which suits a blade without
  // bend, like the toothed one in the table below.
  if (b.edge == 3)
    for (int i = 1; i < 6; i++) {
      double y = Y - 10 - b.length * i / 7;
      c.polygon({{X + w, y + 5}, {X + w + 5, y - 4}, {X + w, y - 5}}).form(b.steel, METAL);
    }
  if (b.edge == 4)
    for (int i = 1; i < 5; i++) c.circle(X - w, Y - 10 - b.length * i / 6, 3.4).stroke(b.guard, 1.8);
  c.round(X - w - 6, Y - 11, 2 * w + 12, 5.5, 2.5).form(b.guard, PLAIN);
  c.round(X - 2.8, Y - 6, 5.6, 19, 2).form(b.handle, PLAIN);
  c.circle(X, Y + 15, 3.4).form(b.guard, PLAIN);
  // An exact test against 0 will do, because bend comes as a literal from the table and is never
  // computed. Only straight swords get a tassel.
  if (b.bend == 0) tassel(c, X, Y + 18, b.handle.light(0.25));
}

// --- Long weapons ---

enum Head { LEAF, CRESCENT, TRIDENT, HALBERD, RINGS, SCYTHE, SNAKE, SHOVEL, SERPENT, MACE, GLAIVE, HOOK, PENNANT };

void longWeapon(Canvas& c, Head head, Color steel, Color wood, Color trim) {
  constexpr double Top = 76;
  // The upper end of the shaft, at y = 50, and the origin for all the heads: negative offsets from
  // it lie above the wood.
  double y = Y - Top;
  // The cloth goes before the shaft, so that the wood lies on top where they touch. The point of
  // this weapon is the one of LEAF, shared in the switch.
  if (head == PENNANT)
    c.polygon({{X + 2, y + 4}, {X + 30, y + 14}, {X + 20, y + 19}, {X + 30, y + 26}, {X + 2, y + 24}})
        .form(trim, PLAIN);
  shaft(c, Top, wood);
  switch (head) {
    case LEAF:
    case PENNANT: leaf(c, X, y + 4, 32, -PI / 2, 0.24, steel, 1.4); break;
    case CRESCENT:
      c.move(X - 3, y + 18).curve(X + 4, y + 4, X + 2, y - 14, X - 6, y - 34);
      c.curve(X + 20, y - 26, X + 24, y + 2, X + 5, y + 18).close().form(steel, METAL);
      break;
    case TRIDENT:
      for (double side : {-1.0, 1.0})
        c.move(X, y + 6)
            .curve(X + side * 16, y + 4, X + side * 13, y - 10, X + side * 12, y - 24)
            .stroke(steel.dark(0.5), 5.6)
            .stroke(steel, 3.4);
      leaf(c, X, y + 6, 38, -PI / 2, 0.18, steel, 1.3);
      break;
    case HALBERD:
      leaf(c, X, y + 6, 34, -PI / 2, 0.2, steel, 1.3);
      c.move(X + 3, y + 14)
          .curve(X + 10, y + 8, X + 10, y - 2, X + 3, y - 6)
          .line(X + 16, y - 14)
          .curve(X + 24, y - 2, X + 24, y + 12, X + 16, y + 22)
          .close()
          .form(steel, METAL);
      break;
    case RINGS:
      c.circle(X, y - 10, 13).stroke(steel.dark(0.5), 6).stroke(steel, 3.6);
      // The sines of these angles are positive and y grows downwards, so the three loose rings
      // hang from the lower half of the large one.
      for (double a : {0.3, 1.4, 2.6}) c.circle(X + std::cos(a) * 13, y - 10 + std::sin(a) * 13, 5).stroke(trim, 2);
      break;
    case SCYTHE:
      c.move(X - 2, y + 4)
          .curve(X + 10, y - 20, X + 30, y - 18, X + 42, y + 2)
          .curve(X + 28, y - 8, X + 12, y - 4, X + 4, y + 14)
          .close()
          .form(steel, METAL);
      break;
    case SNAKE:
      c.smooth({{X - 4, y + 6},
                {X + 2, y - 4},
                {X - 5, y - 14},
                {X + 2, y - 24},
                {X, y - 40},
                {X + 7, y - 24},
                {X + 1, y - 14},
                {X + 8, y - 4},
                {X + 4, y + 6}})
          .form(steel, METAL);
      break;
    case SHOVEL:
      c.smooth({{X - 4, y + 6},
                {X - 18, y - 12},
                {X - 15, y - 25},
                {X, y - 21},
                {X + 15, y - 25},
                {X + 18, y - 12},
                {X + 4, y + 6}})
          .form(steel, METAL);
      break;
    case SERPENT:
      c.move(X - 4, y + 8)
          .line(X - 3, y - 18)
          .line(X - 10, y - 36)
          .line(X, y - 26)
          .line(X + 10, y - 36)
          .line(X + 3, y - 18)
          .line(X + 4, y + 8)
          .close()
          .form(steel, METAL);
      break;
    case MACE: lobed(c, X, y - 6, 12, 16, 8, 0.18).form(steel, METAL); break;
    case GLAIVE:
      c.move(X - 4, y + 16)
          .line(X - 4, y - 22)
          .curve(X, y - 34, X + 10, y - 40, X + 16, y - 42)
          .curve(X + 14, y - 22, X + 12, y, X + 4, y + 16)
          .close()
          .form(steel, METAL);
      break;
    case HOOK:
      leaf(c, X, y + 4, 34, -PI / 2, 0.2, steel, 1.3);
      c.move(X, y + 6)
          .curve(X + 24, y + 2, X + 24, y + 22, X + 12, y + 22)
          .stroke(steel.dark(0.5), 5.6)
          .stroke(steel, 3.2);
      break;
  }
  // A collar hides the joint of head and shaft, so it comes after both. The big ring and the mace
  // go without.
  if (head != RINGS && head != MACE) lobed(c, X, y + 14, 6.5, 5, 5, 0.3).form(trim, {.line = 1.1});
}

// --- For the fists ---

void fistWeapon(Canvas& c, int form, Color steel, Color trim) {
  if (form < 3) {  // rings: plain, with a star's points, with flames
    // Eight points, an eighth of a turn apart. Their feet at radius 19 disappear under the ring,
    // which is painted later and reaches out to 20.5. For flames the tip is turned by 0.35 radians
    // against its foot, so it slants.
    if (form > 0)
      for (int i = 0; i < 8; i++) {
        double a = i * PI / 4, reach = form == 1 ? 29 : 27, turn = form == 1 ? 0 : 0.35;
        c.polygon({{X + std::cos(a - 0.16) * 19, Y - 16 + std::sin(a - 0.16) * 19},
                   {X + std::cos(a + turn) * reach, Y - 16 + std::sin(a + turn) * reach},
                   {X + std::cos(a + 0.16) * 19, Y - 16 + std::sin(a + 0.16) * 19}})
            .form(trim, METAL);
      }
    c.circle(X, Y - 16, 17).stroke(steel.dark(0.55), 7).stroke(steel, 4.6);
    return void(c.round(X - 6, Y - 4, 12, 7, 3).form(0x7c3228, PLAIN));
  }
  c.round(X - 10, Y - 12, 20, 20, 6).form(trim, PLAIN);  // a glove: with claws, with knobs, with a moon before it
  if (form == 3)
    for (double x : {-7.0, 0.0, 7.0})
      c.move(X + x - 2, Y - 11)
          .curve(X + x - 3, Y - 26, X + x, Y - 34, X + x + 5, Y - 38)
          .curve(X + x + 3, Y - 28, X + x + 3, Y - 20, X + x + 2, Y - 11)
          .close()
          .form(steel, METAL);
  if (form == 4)
    for (double x : {-7.5, -2.5, 2.5, 7.5}) c.circle(X + x, Y - 13, 3.6).form(steel, METAL);
  if (form == 5)
    c.move(X - 22, Y - 26)
        .curve(X - 14, Y - 8, X + 14, Y - 8, X + 22, Y - 26)
        .curve(X + 12, Y - 17, X - 12, Y - 17, X - 22, Y - 26)
        .close()
        .form(steel, METAL);
}

// --- Bows ---

void bow(Canvas& c, double reach, double bulge, bool curls, Color wood, Color trim) {
  // The lower part is only 0.72 of the upper, so the grip sits below the middle. The longest
  // reach, 56, runs from y = 62 to about 158, still inside H.
  double top = Y - 8 - reach, low = Y - 8 + reach * 0.72, x = X - 6;
  // Only lays the path, from the top down, without painting. It is called before each of the two
  // strokes; the dark one shows 1.2 on both sides of the wood.
  auto stave = [&] {
    c.move(x, top);
    if (curls) c.curve(x + 8, top + 2, x + 8, top + 6, x + 6, top + 11);
    c.curve(x + bulge, top + reach * 0.5, x + bulge * 0.6, Y - 16, x + bulge * 0.75, Y - 8);
    // Without curls the wood ends exactly at (x, low); with them it stops 9 higher and the next
    // curve leads it there. Either way both ends lie on x, where the string is drawn.
    c.curve(x + bulge * 0.6, Y, x + bulge, low - reach * 0.4, x + (curls ? 6 : 0), low - (curls ? 9 : 0));
    if (curls) c.curve(x + 8, low - 5, x + 8, low - 1, x, low);
  };
  stave();
  c.stroke(wood.dark(0.6), 6);
  stave();
  c.stroke(wood, 3.6);
  c.move(x, top).line(x, low).stroke(0xece4d4, 1.1);
  // The stave crosses Y - 8 at x + bulge * 0.75, so the grip is centred there, 6.8 wide and from Y
  // - 16 to Y.
  c.round(x + bulge * 0.75 - 3.4, Y - 16, 6.8, 16, 2.5).form(trim, PLAIN);
}

// --- Hammers ---

void hammer(Canvas& c, int form, Color metal, Color trim) {
  shaft(c, 40, 0x7a4a2c, 5);
  double y = Y - 52;
  switch (form) {
    case 0: lobed(c, X, y, 17, 17, 9, 0.07).form(metal, METAL); break;
    case 1:
      c.polygon({{X - 8, y - 17},
                 {X + 8, y - 17},
                 {X + 17, y - 8},
                 {X + 17, y + 8},
                 {X + 8, y + 17},
                 {X - 8, y + 17},
                 {X - 17, y + 8},
                 {X - 17, y - 8}})
          .form(metal, METAL);
      break;
    case 2:
      // Ten spikes with their feet at radius 14, which the ball of radius 15 then covers; painted
      // the other way round, the feet would show.
      for (int i = 0; i < 10; i++) {
        double a = i * PI / 5;
        c.polygon({{X + std::cos(a - 0.2) * 14, y + std::sin(a - 0.2) * 14},
                   {X + std::cos(a) * 24, y + std::sin(a) * 24},
                   {X + std::cos(a + 0.2) * 14, y + std::sin(a + 0.2) * 14}})
            .form(trim, METAL);
      }
      c.circle(X, y, 15).form(metal, METAL);
      break;
    case 3: c.round(X - 23, y - 11, 46, 22, 3).form(metal, METAL); break;
    case 4:
      for (double side : {-1.0, 1.0})
        c.move(X + side * 2, y - 10)
            .curve(X + side * 14, y - 10, X + side * 22, y - 20, X + side * 26, y - 18)
            .curve(X + side * 30, y, X + side * 26, y + 16, X + side * 22, y + 18)
            .curve(X + side * 16, y + 8, X + side * 10, y + 8, X + side * 2, y + 8)
            .close()
            .form(metal, METAL);
      break;
    case 5:
      c.smooth({{X - 10, y + 14}, {X - 15, y - 6}, {X, y - 24}, {X + 15, y - 6}, {X + 10, y + 14}}).form(metal, METAL);
      break;
    case 6: c.round(X - 7, y - 26, 14, 44, 5).form(metal, METAL); break;
    case 7:
      for (double x : {-13.0, 13.0}) c.circle(X + x, y, 12).form(metal, METAL);
      break;
    default: c.round(X - 19, y - 16, 38, 32, 9).form(metal, METAL);
  }
  c.round(X - 8, y + 17, 16, 6, 2).form(trim, PLAIN);
  if (form == 0 || form == 3 || form == 8) c.circle(X, y, 5).form(trim, PLAIN);
}

const Subject weapons("people", [](Sheet& s) {
  // The number goes up before it is used, so each kind starts at 1. The order of the tables fixes
  // the names: an entry put in the middle renames all those after it, so new ones belong at the
  // end.
  auto add = [&](const char* kind, int& number, std::function<void(Canvas&)> draw) {
    s.add("npc/tool_weapon_" + std::string(kind) + std::to_string(++number), W, H, {X, Y}, std::move(draw));
  };
  int swords = 0, poles = 0, fists = 0, bows = 0, hammers = 0;
  const Blade blades[] = {{66, 3.6, 0, STEEL, GOLD, 0x7c3228, 0},       {72, 3.2, 0, 0xd0eef0, JADE, 0x2f6a5a, 1},
                          {64, 6.5, 8, STEEL, BRONZE, 0x5a3a24, 0},     {70, 5.2, 13, 0xdce4ea, GOLD, RED, 1},
                          {68, 4.2, 0, 0xb8d8f0, STEEL, 0x34507c, 2},   {62, 8, 3, 0xc4ccd4, BRONZE, RED, 4},
                          {74, 4.6, 0, 0xf4dc90, GOLD, 0x6a2c50, 1},    {60, 5.4, 0, BLACK, RED, 0x2a2226, 3},
                          {56, 4.4, 16, 0xe8f0e4, JADE, 0x4a3a28, 0},   {70, 4, 0, 0xe0b0a0, 0x9c3a2c, BLACK, 2},
                          {76, 7.2, 0, 0xd8d0f0, 0x8a70c0, 0x3c2c60, 1}};
  // Each drawing gets its own copy of the blade, since the table is a local array and is gone once
  // this function returns.
  for (const Blade& blade : blades) add("jian", swords, [blade](Canvas& c) { sword(c, blade); });

  constexpr Color steels[] = {STEEL, 0xd0eef0, 0xc4ccd4, 0xf4dc90, 0xb8d8f0};
  constexpr Color woods[] = {0x7a3a2a, 0x5a3a24, BLACK, 0x96673c};
  constexpr Color trims[] = {RED, JADE, GOLD, 0x5c78b0};
  // Runs from the first name of the enum to the last, so a head added after PENNANT would be left
  // out. Five steels against four woods and trims repeat only after 20 heads, so these 13 all
  // differ: head 12 gets steels[2], woods[0] and trims[0].
  for (int head = LEAF; head <= PENNANT; head++)
    add("chang", poles,
        [=](Canvas& c) { longWeapon(c, Head(head), steels[head % 5], woods[head % 4], trims[head % 4]); });

  // Both tables are read by form and need six entries. The first colours the ring, or the claws,
  // knobs and moon; the second the points and flames, or the glove. Form 0, the plain ring, makes
  // no use of the second.
  constexpr Color rings[] = {GOLD, STEEL, 0xe08040, STEEL, GOLD, 0xb8d8f0},
                  gloves[] = {GOLD, GOLD, RED, 0x6a4a34, 0x50404a, 0x34507c};
  for (int form = 0; form < 6; form++)
    add("huan", fists, [=](Canvas& c) { fistWeapon(c, form, rings[form], gloves[form]); });

  struct Stave {
    double reach, bulge;
    bool curls;
    Color wood, trim;
  };
  const Stave staves[] = {{44, 22, false, 0xa8703c, 0x5a3a24}, {48, 24, true, 0x8a4a2a, GOLD},
                          {52, 20, false, 0x6a8a4a, JADE},     {40, 28, true, 0x3c3438, RED},
                          {50, 26, true, 0xe0c080, 0x9c3a2c},  {56, 22, true, 0x9ac8d8, 0x34507c},
                          {46, 30, false, 0xc04a34, GOLD},     {54, 28, true, 0xa890d0, STEEL}};
  for (const Stave& b : staves)
    add("gong", bows, [b](Canvas& c) { bow(c, b.reach, b.bulge, b.curls, b.wood, b.trim); });

  // One entry for each form of hammer, as in the bands below. The loop to 9 doesn't check the
  // lengths, so both tables and its bound must grow together.
  constexpr Color metals[] = {GOLD, BLACK, 0x98a2aa, 0x98a2aa, STEEL, JADE, BRONZE, 0xc8503c, 0x7c88b0};
  constexpr Color bands[] = {RED, GOLD, 0xc4ccd4, BRONZE, RED, GOLD, BLACK, GOLD, 0xd8d0f0};
  for (int form = 0; form < 9; form++)
    add("shuangshou", hammers, [=](Canvas& c) { hammer(c, form, metals[form], bands[form]); });
});

}  // namespace
}  // namespace Art
