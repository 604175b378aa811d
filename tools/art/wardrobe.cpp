// What only some people wear, or lack: capes, underclothes as a cut of their own ("npc/torso_bare_f"; their second
// colour is the skin), a wooden leg, the hair of things that became human, with a "_trim" that keeps its colours.
#include "people.h"

namespace Art::People {

namespace {

// --- Capes: the cloth behind the body, and what lies over the shoulders ---

void cape(Canvas& c, Facing facing, bool trim) {
  // The hem: y grows downwards, so this lies 14 above the ground. The outline, the folds and the
  // band of the trim are all measured from it and move together.
  const double low = GROUND - 14;
  std::vector<Point> edge;
  if (facing == SIDE)
    edge = {{X - 3, SHOULDER - 7}, {X + 5, SHOULDER - 3}, {X - 4, SHOULDER + 16}, {X - 8, HIP + 8},      {X - 12, low},
            {X - 27, low + 5},     {X - 35, low - 2},     {X - 25, HIP - 4},      {X - 15, SHOULDER + 8}};
  else
    edge = {{X - 13, SHOULDER - 7}, {X + 13, SHOULDER - 7}, {X + 23, SHOULDER + 8}, {X + 28, HIP},
            {X + 33, low},          {X + 16, low + 6},      {X, low + 3},           {X - 16, low + 6},
            {X - 33, low},          {X - 28, HIP},          {X - 23, SHOULDER + 8}};
  if (trim) {
    // The outline only clips here. The band is a plain strip from low - 5 to low + 9, deeper than
    // the lowest points of the hem at low + 6, so its curved lower edge comes from the cape
    // itself.
    c.smooth(edge).inside([&] { c.rect(0, low - 5, W, 14).form(TRIM, {.line = 1.2, .light = 0.5, .ink = LINE}); });
    if (facing == BACK) c.round(X - 14, SHOULDER - 10, 28, 7, 3).form(TRIM, {.line = 1.3, .light = 0.7, .ink = LINE});
    return;
  }
  c.smooth(edge).form(CLOTH, CLOTHING);
  // Four folds that fan out on the way down: from the front, t = -0.7 starts at X - 11.2 and ends
  // at X - 21. They stop at low - 4, one unit below the upper edge of the trim's band.
  for (double t : {-0.7, -0.3, 0.25, 0.65}) {
    double from = facing == SIDE ? X - 8 + t * 6 : X + t * 16, to = facing == SIDE ? X - 22 + t * 9 : X + t * 30;
    c.move(from, SHOULDER + 6).curve(from, HIP - 12, to, HIP, to, low - 4).stroke(LINE.alpha(0.3), 1.3);
  }
}

void mantle(Canvas& c, Facing facing) {
  double x = facing == SIDE ? X - 1 : X, w = facing == SIDE ? 11 : 17;
  c.smooth({{x - w, SHOULDER - 3},
            {x, SHOULDER - 8},
            {x + w, SHOULDER - 3},
            {x + w * 0.8, SHOULDER + 5},
            {x, SHOULDER + (facing == FRONT ? 9 : 6)},
            {x - w * 0.8, SHOULDER + 5}})
      .form(CLOTH, CLOTHING);
  // The clasp goes on last, over the cloth. From the side it moves forward by 0.7 of w, to X +
  // 6.7; from behind it is left out.
  if (facing != BACK) c.circle(x + (facing == SIDE ? w * 0.7 : 0), SHOULDER + 3, 3).form(0xe8c860, {.line = 1});
}

// --- Underclothes: a short shirt without sleeves, and short trousers ---

void shirt(Canvas& c, Facing facing, bool skin) {
  double w = facing == SIDE ? 11.5 : 16;
  if (skin) {  // the neck and the breast above it
    // The cast to void drops what the drawing chain gives back, so painting and leaving fit in one
    // statement.
    if (facing == BACK) return void(c.round(X - 8, SHOULDER - 7, 16, 6, 3).form(SKIN.dark(0.05), FLESH));
    double x = facing == SIDE ? X + 4 : X;
    return void(c.smooth({{x - 8, SHOULDER - 6}, {x + 8, SHOULDER - 6}, {x + 2, SHOULDER + 13}, {x - 2, SHOULDER + 13}})
                    .form(SKIN, FLESH));
  }
  c.smooth({{X - w * 0.55, SHOULDER - 5},
            {X + w * 0.55, SHOULDER - 5},
            {X + w, SHOULDER + 3},
            {X + w * 0.92, HIP - 12},
            {X + w * 0.95, HIP + 5},
            {X - w * 0.95, HIP + 5},
            {X - w * 0.92, HIP - 12},
            {X - w, SHOULDER + 3}})
      .form(CLOTH, CLOTHING);
  if (facing != BACK)
    for (double y : {2.0, 10.0}) c.move(X - 5, HIP - 16 + y).line(X + 5, HIP - 16 + y).stroke(LINE.alpha(0.5), 1.2);
}

void bareArm(Canvas& c, bool skin) {
  double x = X + 15, y = SHOULDER;
  // The skin starts at y + 8 while the cloth below reaches y + 12, so arm and shirt overlap
  // instead of leaving a gap.
  if (skin) return void(limb(c, {{x + 1, y + 8}, {x + 4, y + 20}, {x + 6, y + 34}}, 9, 7).form(SKIN, FLESH));
  c.smooth({{x - 5, y - 2}, {x + 3, y - 1}, {x + 7, y + 9}, {x + 1, y + 12}, {x - 4, y + 9}}).form(CLOTH, CLOTHING);
}

void shorts(Canvas& c, Facing facing, bool skin) {
  for (double side : {-1.0, 1.0}) {
    if (facing == SIDE && side < 0) continue;
    // In front the legs stand 8 from the middle and the cloth is 8.5 wide to each side of them, so
    // the two halves overlap by one unit at X.
    double x = facing == SIDE ? X : X + side * 8, half = facing == SIDE ? 10 : 8.5;
    if (skin)
      limb(c, {{x, HIP + 14}, {x + side, GROUND - 14}, {x, GROUND - 5}}, 11, 8).form(SKIN, FLESH);
    else
      c.smooth({{x - half, HIP - 4},
                {x + half, HIP - 4},
                {x + half + 1, HIP + 17},
                {x, HIP + 20},
                {x - half - 1, HIP + 17}})
          .form(CLOTH, CLOTHING);
  }
}

// --- Hair of things that became human ---

void cap(Canvas& c, Facing facing) {
  double y = HEAD;
  if (facing == BACK)
    c.smooth({{X - 20, y - 4},
              {X - 15, y - 20},
              {X, y - 26},
              {X + 15, y - 20},
              {X + 20, y - 4},
              {X + 17, y + 14},
              {X, y + 20},
              {X - 17, y + 14}});
  else if (facing == SIDE)
    c.smooth({{X + 16, y - 9},
              {X + 11, y - 22},
              {X - 3, y - 26},
              {X - 17, y - 19},
              {X - 21, y - 3},
              {X - 17, y + 13},
              {X - 9, y + 14},
              {X - 7, y + 2},
              {X - 1, y - 6},
              {X + 8, y - 10}});
  else
    c.smooth({{X - 20, y + 4},
              {X - 20, y - 12},
              {X - 11, y - 23},
              {X, y - 26},
              {X + 11, y - 23},
              {X + 20, y - 12},
              {X + 20, y + 4},
              {X + 15, y - 6},
              {X, y - 14},
              {X - 15, y - 6}});
  // Each branch above only lays down a path; this one call paints it, so every view gets the same
  // colour and ink.
  c.form(STRANDS, HAIR);
}

void roofHair(Canvas& c, Facing facing, bool trim) {  // swept up like the eaves of a hall
  double w = facing == SIDE ? 19 : 25, x = facing == SIDE ? X - 4 : X;
  // The ball's lower edge is at HEAD - 40.6, just below the top of the upper tier at HEAD - 42, so
  // it rests on the roof. If the tiers change, this height must follow.
  if (trim) return void(c.circle(x, HEAD - 44, 3.4).form(0xe8b848, {.line = 1.2}));
  cap(c, facing);
  for (int tier = 0; tier < 2; tier++) {
    // In front the lower tier is at HEAD - 20 and reaches 25 to each side, the upper at HEAD - 30
    // and reaches 17. The ends lie at y - 5 while the middle sags towards y + 3, which turns the
    // eaves up.
    double y = HEAD - 20 - tier * 10, half = w - tier * 8;
    c.move(x - half, y - 5).curve(x - half * 0.6, y + 3, x + half * 0.6, y + 3, x + half, y - 5);
    c.curve(x + half * 0.5, y - 4, x + half * 0.35, y - 10, x + half * 0.3, y - 12)
        .line(x - half * 0.3, y - 12)
        .curve(x - half * 0.35, y - 10, x - half * 0.5, y - 4, x - half, y - 5)
        .close()
        .form(STRANDS, HAIR);
  }
}

void leafHair(Canvas& c, Facing facing, bool trim) {  // leaves and a flower
  if (!trim) return cap(c, facing);
  double x = facing == SIDE ? X - 3 : X;
  // Nine leaves fan out around the middle one, which points straight up and is 21 long. At i = 4
  // the leaf is 15 long, sits 6.4 lower and is turned by 1.2 radians. For odd negative i the
  // remainder is -1, which still counts as true, so both sides match in colour.
  for (int i = -4; i <= 4; i++)
    leaf(c, x + i * 4, HEAD - 17 + std::abs(i) * 1.6, 21 - std::abs(i) * 1.5, -PI / 2 + i * 0.3, 0.26,
         i % 2 ? 0x6aa84c : 0x8cc468, 1.2);
  // 1.257 is about a fifth of a full turn, so five petals close the ring. The heart comes after
  // them and covers the place where they meet.
  for (int i = 0; i < 5; i++)
    c.circle(x + 9 + std::cos(i * 1.257) * 4.4, HEAD - 21 + std::sin(i * 1.257) * 4.4, 3.4).fill(0xff9ab4);
  c.circle(x + 9, HEAD - 21, 2.4).fill(0xf8d860);
}

void jadeHair(Canvas& c, Facing facing, bool trim) {  // two rings under a jewel
  double x = facing == SIDE ? X - 4 : X;
  if (trim)
    return void(c.polygon({{x, HEAD - 36}, {x + 6, HEAD - 28}, {x, HEAD - 19}, {x - 6, HEAD - 28}})
                    .form(0x7fe0c8, {.line = 1.3, .light = 1.6}));
  for (double side : {-1.0, 1.0}) {
    if (facing == SIDE && side > 0) continue;
    c.ellipse(x + side * 13, HEAD - 31, 8, 11).stroke(HAIR.ink, 8.6).stroke(STRANDS, 5.4);
  }
  // Painted last, because the rings reach down to HEAD - 20 and the cap, whose top is at HEAD -
  // 26, must hide their lower ends.
  cap(c, facing);
}

// --- What those with an animal's head wear on it, as in their portraits ---

void headdress(Canvas& c, Facing facing, int kind) {
  double x = facing == SIDE ? X - 2 : X, y = HEAD - 22;
  switch (kind) {
    case 1: c.round(x - 7, y - 8, 14, 11, 2).form(0x2f3a4c, CLOTHING); break;
    case 2: c.smooth({{x - 30, y + 7}, {x, y - 14}, {x + 30, y + 7}, {x, y + 3}}).form(0xc8a860, CLOTHING); break;
    case 3: c.ellipse(x, y - 6, 8, 7).form(0x3a3640, HAIR); break;
    case 4:
      c.smooth({{x - 18, y + 8}, {x - 14, y - 8}, {x, y - 11}, {x + 14, y - 8}, {x + 18, y + 8}, {x, y + 2}})
          .form(0x46566e, CLOTHING);
      break;
    case 5:
      c.smooth({{x - 19, y + 10}, {x - 16, y - 6}, {x, y - 12}, {x + 16, y - 6}, {x + 19, y + 10}, {x, y + 4}})
          .form(0x98a4ac, CLOTHING);
      c.move(x, y - 11).line(x, y - 20).stroke(0xa83a2b, 4);
      break;
    // Kind 6 lands here, as would any number without a case of its own: a flower built like the
    // one in leafHair, without the leaves.
    default:
      for (int i = 0; i < 5; i++)
        c.circle(x + 13 + std::cos(i * 1.257) * 4.4, y + std::sin(i * 1.257) * 4.4, 3.6).fill(0xf090a8);
      c.circle(x + 13, y, 2.4).fill(0xf8d860);
      break;
  }
}

const Subject wardrobe("people", [](Sheet& s) {
  for (auto [facing, suffix] : FACINGS) {
    const std::string end = suffix;
    // Before C++20 a lambda can't capture a structured binding, so the facing is copied to a plain
    // variable first. The lambdas copy it again and so don't depend on the loop still running when
    // they are called.
    auto f = facing;
    add(s, "cape" + end, [f](Canvas& c) { cape(c, f, false); });
    add(s, "cape_trim" + end, [f](Canvas& c) { cape(c, f, true); });
    add(s, "mantle" + end, [f](Canvas& c) { mantle(c, f); });
    for (int kind = 1; kind <= 6; kind++)
      add(s, "monster_hair" + std::to_string(kind) + end, [f, kind](Canvas& c) { headdress(c, f, kind); });
    add(s, "torso_bare" + end, [f](Canvas& c) { shirt(c, f, false); });
    add(s, "torso_bare_trim" + end, [f](Canvas& c) { shirt(c, f, true); });
    add(s, "skirt_bare" + end, [f](Canvas& c) { shorts(c, f, false); });
    add(s, "skirt_bare_trim" + end, [f](Canvas& c) { shorts(c, f, true); });
    add(s, "hairjianzhu" + end, [f](Canvas& c) { roofHair(c, f, false); });
    add(s, "hairjianzhu_trim" + end, [f](Canvas& c) { roofHair(c, f, true); });
    add(s, "hairzhiwu" + end, [f](Canvas& c) { leafHair(c, f, false); });
    add(s, "hairzhiwu_trim" + end, [f](Canvas& c) { leafHair(c, f, true); });
    add(s, "hairwupin02" + end, [f](Canvas& c) { jadeHair(c, f, false); });
    add(s, "hairwupin02_trim" + end, [f](Canvas& c) { jadeHair(c, f, true); });
  }
  // The arm and the wooden leg take no facing, so they stand outside the loop and their names have
  // no suffix.
  add(s, "sleeve_bare", [](Canvas& c) { bareArm(c, false); });
  add(s, "sleeve_bare_trim", [](Canvas& c) { bareArm(c, true); });
  add(s, "pegleg", [](Canvas& c) {
    limb(c, {{X + 7, HIP + 14}, {X + 7.5, GROUND - 12}, {X + 8, GROUND}}, 12.5, 6)
        .form(0xb07c48, {.line = 1.6, .light = 1.2});
    c.round(X + 1.5, HIP + 24, 12, 4, 2).form(0x6a4a34, {.line = 1.2});
  });
});

}  // namespace
}  // namespace Art::People
