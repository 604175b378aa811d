// Ten cuts of clothes and trousers beside the plain one in people.cpp, with the same parts:
// "npc/torso_cut3_f", "npc/torso_cut3_trim_f", "npc/sleeve_cut3", "npc/skirt_cut3_s" and so on.
#include "people.h"

namespace Art::People {

namespace {

// Draws ten cuts of clothing, each put together from a row of CUTS that picks a collar, a belt, a
// sleeve, a skirt and a hem pattern. The Subject at the end walks the rows and adds sprites in
// pairs, one for the cloth and one for the trim. In skirt() and sleeve() a flag chooses the layer
// while the outline is built the same way for both, so that the trim fits the cloth. Within a
// sprite later calls cover earlier ones, and y grows downwards from SHOULDER past HIP to GROUND.
constexpr Form EDGE{.line = 1.3, .light = 0.7, .wobble = 0.2, .ink = LINE};

enum Collar { CROSSED, ROUND, OPEN, CAPE, VEST };
enum Belt { SASH, CORD, PLATES, NO_BELT };
enum Sleeve { WIDE, NARROW, LONG, SHORT };
enum Skirt { STRAIGHT, FLARED, TIERS, SLIT, BREECHES };

// The rows of CUTS fill these fields by position, so a change of their order means rewriting the
// whole table.
struct Cut {
  Collar collar;
  Belt belt;
  Sleeve sleeve;
  Skirt skirt;
  int pattern;  // on the hem: 0 none, 1 stripes, 2 waves, 3 flowers
};
// The place in this table becomes the number in the sprite names, from cut1 to cut10. Add new rows
// at the end, since one put in between renames those after it.
constexpr Cut CUTS[] = {{CROSSED, CORD, LONG, FLARED, 0}, {ROUND, SASH, NARROW, SLIT, 1},
                        {OPEN, SASH, WIDE, TIERS, 0},     {VEST, PLATES, SHORT, BREECHES, 0},
                        {CAPE, CORD, LONG, STRAIGHT, 2},  {ROUND, NO_BELT, WIDE, STRAIGHT, 3},
                        {VEST, SASH, NARROW, FLARED, 1},  {CROSSED, PLATES, NARROW, BREECHES, 1},
                        {CAPE, PLATES, WIDE, SLIT, 0},    {OPEN, CORD, LONG, TIERS, 3}};

// w is half the width of the body, smaller in side view. The crossed and open kinds show their two
// edges from the front and fall back to a plain band at the neck from the side and back.
void collar(Canvas& c, Facing facing, Collar kind) {
  double w = facing == SIDE ? 11.4 : 16.4;
  switch (kind) {
    case CROSSED:
      // With side = 1 the band runs from X + 5..10 at the shoulder to X - 11..-4 above the hip.
      // The one for -1 mirrors it and is painted second, so it lies on top.
      if (facing == FRONT)
        for (double side : {1.0, -1.0})
          c.polygon({{X + side * 5, SHOULDER - 7},
                     {X + side * 10, SHOULDER - 5},
                     {X - side * 4, HIP - 14},
                     {X - side * 11, HIP - 14}})
              .form(TRIM, EDGE);
      else
        c.round(X - w * 0.6, SHOULDER - 7, w * 1.2, 6, 3).form(TRIM, EDGE);
      break;
    case ROUND:
      c.round(X - w * 0.55, SHOULDER - 9, w * 1.1, 8, 3).form(TRIM, EDGE);
      if (facing == FRONT) {
        c.round(X - 2.5, SHOULDER - 2, 5, HIP - SHOULDER - 12, 1).form(TRIM, EDGE);
        for (int i = 0; i < 3; i++) c.circle(X, SHOULDER + 4 + i * 8, 1.7).fill(LINE.alpha(0.7));
      }
      break;
    case OPEN:
      if (facing == FRONT)
        for (double side : {1.0, -1.0})
          c.polygon({{X + side * 5, SHOULDER - 7},
                     {X + side * 11, SHOULDER - 5},
                     {X + side * 7, HIP + 3},
                     {X + side * 2, HIP + 3}})
              .form(TRIM, EDGE);
      else
        c.round(X - w * 0.6, SHOULDER - 7, w * 1.2, 5, 2).form(TRIM, EDGE);
      break;
    case CAPE:
      // At its widest the cape reaches 1.12 * w from the middle, 18.4 in front view against a body
      // of 16.4.
      c.smooth({{X - w * 0.5, SHOULDER - 7},
                {X + w * 0.5, SHOULDER - 7},
                {X + w * 1.12, SHOULDER + 2},
                {X + w * 1.1, SHOULDER + 12},
                {X, SHOULDER + 19},
                {X - w * 1.1, SHOULDER + 12},
                {X - w * 1.12, SHOULDER + 2}})
          .form(TRIM, EDGE);
      if (facing == FRONT) c.circle(X, SHOULDER + 1, 3).form(0xe8c860, {.line = 1});
      break;
    case VEST:
      // Two mirrored panels, of which side view keeps the one with side = 1.
      for (double side : {1.0, -1.0})
        if (facing != SIDE || side > 0)
          c.smooth({{X + side * w * 0.35, SHOULDER - 6},
                    {X + side * w * 0.85, SHOULDER - 1},
                    {X + side * w, HIP - 10},
                    {X + side * w * 0.95, HIP + 4},
                    {X + side * w * 0.3, HIP + 2},
                    {X + side * w * 0.2, HIP - 14}})
              .form(TRIM.dark(0.08), EDGE);
      break;
  }
}

// Painted after collar() on the same canvas, so it covers what hangs lower than the belt's top,
// such as the panels of the vest. NO_BELT passes none of the tests and leaves no mark.
void belt(Canvas& c, Facing facing, Belt kind) {
  double w = facing == SIDE ? 11.4 : 16.4;
  if (kind == SASH) c.round(X - w, HIP - 13, 2 * w, 8, 2).form(TRIM.dark(0.14), EDGE);
  if (kind == CORD) {
    c.round(X - w, HIP - 11, 2 * w, 3.6, 1.8).form(TRIM.dark(0.25), EDGE);
    // The loose ends hang in front and are left out at the back. The dark stroke of 3 under the
    // trim stroke of 1.6 leaves an outline of 0.7 along both edges.
    if (facing != BACK)
      for (double side : {-2.0, 2.0})
        c.move(X + side, HIP - 8)
            .curve(X + side * 2, HIP, X + side, HIP + 8, X + side * 2.4, HIP + 16)
            .stroke(LINE.alpha(0.8), 3)
            .stroke(TRIM, 1.6);
  }
  // Five plates: with w = 16.4 they start at -16.4, -9.84, -3.28, 3.28 and 9.84. The limit of w -
  // 2 keeps a rounding error in x from adding a sixth at w.
  if (kind == PLATES)
    for (double x = -w; x < w - 2; x += w / 2.5) c.round(X + x, HIP - 14, w / 2.5, 10, 1.5).form(0xb8bcc4, EDGE);
}

void sleeve(Canvas& c, Sleeve kind, bool trim) {
  double x = X + 15, y = SHOULDER;
  // The outlines share their first two points, so each kind sits on the shoulder in the same way.
  // WIDE is the last branch, and a new kind without its own outline would come out wide.
  std::vector<Point> edge =
      kind == NARROW  ? std::vector<Point>{{x - 5, y - 2},  {x + 3, y - 1}, {x + 8, y + 12}, {x + 10, y + 31},
                                           {x + 5, y + 34}, {x, y + 32},    {x - 3, y + 14}}
      : kind == LONG  ? std::vector<Point>{{x - 5, y - 2},   {x + 3, y - 1},  {x + 10, y + 12}, {x + 20, y + 34},
                                           {x + 12, y + 44}, {x - 3, y + 36}, {x - 3, y + 14}}
      : kind == SHORT ? std::vector<Point>{{x - 5, y - 2},  {x + 3, y - 1},  {x + 10, y + 10}, {x + 11, y + 18},
                                           {x + 3, y + 20}, {x - 3, y + 17}, {x - 4, y + 8}}
                      : std::vector<Point>{{x - 5, y - 2},  {x + 3, y - 1},  {x + 9, y + 12}, {x + 15, y + 31},
                                           {x + 8, y + 35}, {x - 2, y + 33}, {x - 3, y + 14}};
  if (!trim) {
    // The arm reaches y + 33 while the short sleeve ends near y + 20. It has to be painted first
    // for the sleeve to overlap it.
    if (kind == SHORT)
      limb(c, {{x + 2, y + 14}, {x + 5, y + 24}, {x + 6, y + 33}}, 8, 7)
          .form(CLOTH.light(0.6), CLOTHING);  // the shirt below it
    return void(c.smooth(edge).form(CLOTH, CLOTHING));
  }
  // Where the cuff starts below the shoulder, matched to the length of each outline above; change
  // both together. The band is larger than the sleeve at the sides and bottom, and inside() cuts
  // it to shape.
  double from = kind == SHORT ? 14 : kind == NARROW ? 25 : kind == LONG ? 33 : 27;
  c.smooth(edge).inside([&] {
    c.polygon({{x - 8, y + from}, {x + 24, y + from - 3}, {x + 24, y + 50}, {x - 8, y + 50}})
        .form(TRIM, {.line = 1.2, .light = 0.5, .ink = LINE});
  });
}

// Half widths at the waist and foot, going round from the top left. Halfway down, the sides stand
// 3 outside the waist, and the lower edge sags to low + 4.5 in the middle.
std::vector<Point> hem(double waist, double foot, double top, double low) {
  return {{X - waist, top},
          {X + waist, top},
          {X + waist + 3, top + (low - top) * 0.5},
          {X + foot, low},
          {X + foot * 0.5, low + 3.5},
          {X, low + 4.5},
          {X - foot * 0.5, low + 3.5},
          {X - foot, low},
          {X - waist - 3, top + (low - top) * 0.5}};
}

void skirt(Canvas& c, Facing facing, const Cut& cut, bool trim) {
  double w = facing == SIDE ? 12 : 16.5, low = GROUND - 7, top = HIP - 6;
  // From the front a flared skirt has a half width of 31.25 at the foot, a straight one 22 and the
  // others 25.
  double foot = (facing == SIDE ? 17 : 25) * (cut.skirt == FLARED ? 1.25 : cut.skirt == STRAIGHT ? 0.88 : 1);
  auto whole = hem(w, foot, top, low);
  // Trousers end in this branch, so the hem shapes and patterns below concern skirts.
  if (cut.skirt == BREECHES) {
    for (double side : {-1.0, 1.0}) {
      if (facing == SIDE && side < 0) continue;
      // From the front the legs are centred 9 from the middle with a half width of 9.5, so they
      // overlap by 1 and leave no gap.
      double x = facing == SIDE ? X : X + side * 9, half = facing == SIDE ? 11 : 9.5;
      std::vector<Point> leg{{x - half, top},         {x + half, top},         {x + half + 3, low - 16},
                             {x + half - 3, low - 4}, {x - half + 3, low - 4}, {x - half - 3, low - 16}};
      if (!trim)
        c.smooth(leg).form(CLOTH, CLOTHING);
      else
        c.round(x - half + 2, low - 9, 2 * half - 4, 8, 2).form(TRIM.dark(0.1), EDGE);
    }
    return;
  }
  if (!trim) {
    c.smooth(whole).form(CLOTH, CLOTHING);
    for (double t : {-0.72, -0.4, 0.35, 0.7})
      c.move(X + t * w, HIP + 4)
          .curve(X + t * w * 1.1, HIP + 14, X + t * foot, low - 14, X + t * foot, low - 2)
          .stroke(LINE.alpha(0.26), 1.3);
    // A shorter tier over the full skirt leaves the lowest part showing as the second tier. The
    // trim below repeats these hem() arguments and must be changed with them.
    if (cut.skirt == TIERS) c.smooth(hem(w + 1, foot * 0.9, top, low - 14)).form(CLOTH, CLOTHING);
    return;
  }
  if (cut.skirt == TIERS)
    c.smooth(hem(w + 1, foot * 0.9, top, low - 14)).inside([&] {
      c.rect(X - foot - 5, low - 19, 2 * foot + 10, 12).form(TRIM, EDGE);
    });
  // Bands and patterns run past the skirt on purpose, and the clip gives them the curve of the
  // hem.
  c.smooth(whole).inside([&] {
    if (cut.skirt == SLIT && facing != BACK)
      c.polygon({{X - 1, top + 4}, {X + 1, top + 4}, {X + 8, low + 8}, {X - 8, low + 8}}).form(TRIM, EDGE);
    if (cut.pattern == 1)
      for (double y : {low - 10.0, low - 3.0}) c.rect(X - foot - 5, y, 2 * foot + 10, 3).fill(TRIM.dark(0.12));
    // The circles stand 7 apart with a radius of 6, centred low enough for the clip to leave
    // mainly their upper arcs, which read as waves.
    if (cut.pattern == 2)
      for (int i = -4; i <= 4; i++) c.circle(X + i * 7, low + 3, 6).stroke(LINE.alpha(0.6), 2.6).stroke(TRIM, 1.5);
    if (cut.pattern == 3)
      for (int i = -3; i <= 3; i++) {
        double x = X + i * 8, y = low - 7 + std::abs(i) * 0.6;
        // Five petals, as 1.257 is close to a fifth of a full turn.
        for (int p = 0; p < 5; p++)
          c.circle(x + std::cos(p * 1.257) * 2.2, y + std::sin(p * 1.257) * 2.2, 1.6).fill(TRIM.light(0.3));
        c.circle(x, y, 1.1).fill(0xd8a030);
      }
    if (cut.pattern == 0) c.rect(X - foot - 5, low - 4, 2 * foot + 10, 12).form(TRIM, EDGE);
  });
}

const Subject garments("people", [](Sheet& s) {
  int number = 0;
  for (const Cut& cut : CUTS) {
    const std::string end = "_cut" + std::to_string(++number);
    for (auto [facing, suffix] : FACINGS) {
      // Lambdas could not capture structured bindings before C++20, hence the plain copy.
      // Capturing by value also frees the lambdas from the loop variables.
      Facing f = facing;
      // The cloth of the torso is the same trunk for each cut, so the trim alone tells the cuts
      // apart here.
      add(s, "torso" + end + suffix, [f](Canvas& c) { trunk(c, f); });
      add(s, "torso" + end + "_trim" + suffix, [f, cut](Canvas& c) { collar(c, f, cut.collar), belt(c, f, cut.belt); });
      add(s, "skirt" + end + suffix, [f, cut](Canvas& c) { skirt(c, f, cut, false); });
      add(s, "skirt" + end + "_trim" + suffix, [f, cut](Canvas& c) { skirt(c, f, cut, true); });
    }
    add(s, "sleeve" + end, [cut](Canvas& c) { sleeve(c, cut.sleeve, false); });
    add(s, "sleeve" + end + "_trim", [cut](Canvas& c) { sleeve(c, cut.sleeve, true); });
  }
});

}  // namespace
}  // namespace Art::People
