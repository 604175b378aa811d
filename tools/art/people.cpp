// People in parts, and what they hold.
#include "people.h"

namespace Art::People {

namespace {

// `out` is the side of its outer corner, where a lady's lashes are.
void eye(Canvas& c, double x, double y, double width, bool lady, double out) {
  double high = lady ? 3.6 : 2.9;
  c.ellipse(x, y, 2.2 * width, high).fill(0x241a1c);
  c.ellipse(x - 0.6 * width, y - 1.2, 0.8 * width, 1.1).fill(0xffffff);
  c.move(x - 3.4 * width, y - 2.3)
      .curve(x - 1.5 * width, y - high - 1.1, x + 1.5 * width, y - high - 1.1, x + 3.6 * width, y - 2)
      .stroke(0x241a1c, lady ? 1.7 : 1.4);
  // out is 1 or -1 and mirrors the two lashes: for the eye left of the nose, seen from the front,
  // it is -1, so they point further left.
  if (lady)
    c.move(x + out * 2.8 * width, y - 2.6)
        .line(x + out * 5 * width, y - 4.4)
        .move(x + out * 3 * width, y - 1.2)
        .line(x + out * 5 * width, y - 1.8)
        .stroke(0x241a1c, 1.2);
}

// Runs from the end near the nose to the outer one. With out at -1 and a width of 1, a lady's brow
// starts at x + 4 and ends at x - 4.4.
void brow(Canvas& c, double x, double y, double width, bool lady, double out) {
  if (lady)
    c.move(x - out * 4 * width, y)
        .curve(x - out * width, y - 2.6, x + out * 2 * width, y - 2.4, x + out * 4.4 * width, y + 0.6)
        .stroke(LINE, 1.2);
  else
    c.move(x - out * 4.2 * width, y - 0.4)
        .curve(x - out * width, y - 1.9, x + out * 2 * width, y - 1.9, x + out * 5 * width, y + 0.4)
        .stroke(LINE, 1.9);
}

constexpr int BEARDS = 6;  // the same as on the portraits

// Locks hang first and the moustache is stroked over their tops. Style 2 is a moustache alone,
// style 3 a chin lock alone, and the others combine both. From the side the beard moves 12 to the
// right, to where the mouth is.
void beard(Canvas& c, Facing facing, int style) {
  double x = facing == SIDE ? X + 12 : X;
  auto lock = [&](double dx, double y, double w, double length) {
    double at = x + dx;
    // length is measured from the root at y, so the middle lock of style 4 ends 13 + 32 = 45 below
    // HEAD, and its neighbours end at 32.
    c.smooth({{at - w, HEAD + y},
              {at, HEAD + y + 2},
              {at + w, HEAD + y},
              {at + w * 0.6, HEAD + y + length * 0.6},
              {at, HEAD + y + length},
              {at - w * 0.6, HEAD + y + length * 0.6}})
        .form(STRANDS, HAIR);
  };
  if (style == 1) lock(0, 14, 5, 20);
  if (style == 3) lock(0, 13, 7, 13);
  if (style == 4) lock(-6, 12, 5, 20), lock(6, 12, 5, 20), lock(0, 13, 7, 32);
  if (style == 5) lock(0, 14, 3.5, 30);
  if (style == 6) lock(-9, 8, 4.5, 15), lock(9, 8, 4.5, 15), lock(0, 12, 8, 17);
  if (style == 3) return;
  // From the side the loop stops after s = -1, which leaves the half that runs back towards the
  // ear. The ends drop to 11 below HEAD for style 2 and to 17 for the rest.
  for (double s = -1; s <= (facing == SIDE ? -1 : 1); s += 2)
    c.move(x + s, HEAD + 9)
        .curve(x + s * 4, HEAD + 8, x + s * 7, HEAD + 9, x + s * 8, HEAD + (style == 2 ? 11 : 17))
        .stroke(STRANDS.dark(0.3), style == 4 ? 3 : 2.2);
}

// The neck is painted first so that the face covers its top. It ends at HEAD + 26, which is
// SHOULDER, and so overlaps the trunk, whose upper edge is at SHOULDER - 5. Front and back share
// one outline.
void head(Canvas& c, Facing facing, bool lady) {
  const Color lips = lady ? 0xc83c44 : 0x9c4a40;
  const double blush = lady ? 0.42 : 0.14;
  c.rect(X - 5, HEAD + 12, 10, 14).form(SKIN.dark(0.1), FLESH);
  if (facing == SIDE) {
    c.smooth({{X - 17, HEAD - 8},
              {X, HEAD - 22},
              {X + 15, HEAD - 11},
              {X + 15.5, HEAD},
              {X + 18, HEAD + 5},
              {X + 15, HEAD + 8},
              {X + (lady ? 12 : 13.5), HEAD + 16},
              {X + 3, HEAD + 19},
              {X - 12, HEAD + 10}})
        .form(SKIN, FLESH);
    // One eye is visible. The nose points right, so the outer corner is on the left and out is -1;
    // the width of 0.8 narrows the eye as it is seen at an angle.
    eye(c, X + 9.5, HEAD + 1.5, 0.8, lady, -1);
    brow(c, X + 9.5, HEAD - 5.5, 0.8, lady, -1);
    c.move(X + 10, HEAD + 12).line(X + 14, HEAD + 11.5).stroke(lips, lady ? 2 : 1.5);
    c.ellipse(X + 5, HEAD + 8, 3.8, 2.3).fill(Color(0xf08070, blush));
    c.ellipse(X - 5, HEAD + 3, 3.2, 4.4).form(SKIN.dark(0.03), FLESH);
    return;
  }
  for (double side : {-1.0, 1.0}) c.ellipse(X + side * 19, HEAD + 3, 3.2, 4.6).form(SKIN, FLESH);
  const double jaw = lady ? 9 : 12;
  c.smooth({{X - 18, HEAD - 8},
            {X, HEAD - 22},
            {X + 18, HEAD - 8},
            {X + 18, HEAD + 4},
            {X + jaw, HEAD + 16},
            {X, HEAD + 20},
            {X - jaw, HEAD + 16},
            {X - 18, HEAD + 4}})
      .form(SKIN, FLESH);
  if (facing == BACK) return;
  for (double side : {-1.0, 1.0}) {
    eye(c, X + side * 7.8, HEAD + 2.4, lady ? 1.08 : 0.95, lady, side);
    brow(c, X + side * 8, HEAD - 5, 1, lady, side);
    c.ellipse(X + side * 12, HEAD + 9, 3.8, 2.3).fill(Color(0xf08070, blush));
  }
  c.move(X - 0.5, HEAD + 7).line(X + 1, HEAD + 8).stroke(Color(0x9c5a48, 0.7), 1.2);
  if (lady) {
    c.ellipse(X, HEAD + 13.2, 2.6, 1.5).fill(lips);
    c.move(X - 3.2, HEAD + 12.6)
        .curve(X - 1, HEAD + 13.6, X + 1, HEAD + 13.6, X + 3.2, HEAD + 12.6)
        .stroke(0x8c2c34, 0.9);
  } else {
    c.move(X - 3.4, HEAD + 13).curve(X - 1, HEAD + 14, X + 1, HEAD + 14, X + 3.4, HEAD + 13).stroke(lips, 1.6);
  }
}

// trunk() gives the shape, and the folds are laid on it as fractions of its half width: with 17
// from the front they start at X - 7.65 and X + 8.5.
void torso(Canvas& c, Facing facing) {
  trunk(c, facing);
  const double w = trunkWidth(facing);
  for (double t : {-0.45, 0.5})
    c.move(X + t * w, SHOULDER + 12)
        .curve(X + t * w * 0.8, HIP - 18, X + t * w, HIP - 12, X + t * w * 0.8, HIP - 8)
        .stroke(Color(LINE.mix(CLOTH, 0.4)).alpha(0.4), 1.2);
}

// Holds nothing of the trunk itself, since it is multiplied with the cloth's second colour. Both
// pictures must keep to the same measures: the belt's half width of 16.4 or 11.4 is about 0.95 of
// trunkWidth(), as is the trunk at that height.
void torsoTrim(Canvas& c, Facing facing) {
  double w = facing == SIDE ? 11.4 : 16.4;
  Form edge{.line = 1.3, .light = 0.7, .wobble = 0.2, .ink = LINE};
  if (facing == FRONT) {  // the collar crosses over the breast, the right side under the left
    // The strips cross, and the one painted later lies on top; swapping them would turn the lap of
    // the robe around. They stop just above the belt, which starts at HIP - 13.
    c.polygon({{X + 5, SHOULDER - 7}, {X + 10, SHOULDER - 5}, {X - 6, HIP - 14}, {X - 12, HIP - 14}}).form(TRIM, edge);
    c.polygon({{X - 5, SHOULDER - 7}, {X - 10, SHOULDER - 5}, {X + 8, HIP - 14}, {X + 14, HIP - 14}}).form(TRIM, edge);
  } else if (facing == SIDE) {
    c.polygon({{X + 1, SHOULDER - 7}, {X + 6, SHOULDER - 5}, {X + 11, SHOULDER + 12}, {X + 10, SHOULDER + 18}})
        .form(TRIM, edge);
  } else {
    c.smooth({{X - 9, SHOULDER - 6},
              {X, SHOULDER - 3},
              {X + 9, SHOULDER - 6},
              {X + 7, SHOULDER - 1},
              {X, SHOULDER + 1},
              {X - 7, SHOULDER - 1}})
        .form(TRIM, edge);
  }
  c.round(X - w, HIP - 13, 2 * w, 8, 2).form(TRIM.dark(0.1), edge);
  if (facing != BACK) {
    double x = facing == SIDE ? X + 5 : X + 3;
    limb(c, {{x, HIP - 7}, {x + 1, HIP + 6}, {x - 1, HIP + 20}}, 4, 3.4).form(TRIM.dark(0.04), edge);
    c.circle(x, HIP - 9, 2.6).form(0xb8dcc4, {.line = 1});
  }
}

// Draws the skirt, or with trim just the hem band and, from the front, a strip down the middle.
// Both use the same outline, so a change of edge moves them together.
void skirt(Canvas& c, Facing facing, bool trim) {
  double w = facing == SIDE ? 12 : 16.5, foot = facing == SIDE ? 17 : 25, low = GROUND - 7;
  std::vector<Point> edge{{X - w, HIP - 6},
                          {X + w, HIP - 6},
                          {X + w + 3, HIP + 12},
                          {X + foot, low},
                          {X + foot * 0.5, low + 3.5},
                          {X, low + 4.5},
                          {X - foot * 0.5, low + 3.5},
                          {X - foot, low},
                          {X - w - 3, HIP + 12}};
  if (trim) {
    // The band is drawn 4 wider than the skirt on both sides and lower than its hem; inside()
    // confines it to the outline, so the trim ends where the cloth does.
    c.smooth(edge).inside([&] {
      c.smooth({{X - foot - 4, low - 5},
                {X - foot * 0.5, low - 2},
                {X, low - 1},
                {X + foot * 0.5, low - 2},
                {X + foot + 4, low - 5},
                {X + foot + 4, low + 8},
                {X - foot - 4, low + 8}})
          .form(TRIM, {.line = 1.2, .light = 0.5, .ink = LINE});
      if (facing == FRONT)
        c.polygon({{X - 3, HIP - 6}, {X + 3, HIP - 6}, {X + 6, low + 5}, {X - 1, low + 5}})
            .form(TRIM, {.line = 1.2, .light = 0.5, .ink = LINE});
    });
    c.smooth(edge).stroke(LINE.alpha(0), 0);
    return;
  }
  c.smooth(edge).form(CLOTH, CLOTHING);
  for (double t : {-0.72, -0.4, 0.35, 0.7})
    c.move(X + t * w, HIP + 4)
        .curve(X + t * w * 1.1, HIP + 14, X + t * foot, low - 14, X + t * foot, low - 2)
        .stroke(LINE.alpha(0.26), 1.3);
}

// The top is at HIP + 14, ten below the lower edge of the trunk at HIP + 4, so the upper body has
// to be set lower than when standing to meet it.
void crossedLegs(Canvas& c, Facing facing) {  // sitting: the robe spreads over the knees
  double w = facing == SIDE ? 26 : 37;
  c.smooth({{X - 15, HIP + 14},
            {X + 15, HIP + 14},
            {X + w, GROUND - 14},
            {X + w - 3, GROUND - 3},
            {X, GROUND + 2},
            {X - w + 3, GROUND - 3},
            {X - w, GROUND - 14}})
      .form(CLOTH, CLOTHING);
  for (double side : {-1.0, 1.0})
    c.move(X + side * 6, HIP + 24)
        .curve(X + side * 16, GROUND - 14, X + side * 24, GROUND - 10, X + side * (w - 6), GROUND - 9)
        .stroke(LINE.alpha(0.32), 1.4);
  if (facing == FRONT)
    c.smooth({{X - 13, GROUND - 7}, {X, GROUND - 11}, {X + 13, GROUND - 7}, {X, GROUND - 1}})
        .form(CLOTH.dark(0.14), CLOTHING);
}

// Hangs from the right shoulder, seen from the front; mirrored for the other arm.
void sleeve(Canvas& c, bool trim) {
  double x = X + 15, y = SHOULDER;
  std::vector<Point> edge{{x - 5, y - 2},  {x + 3, y - 1},  {x + 9, y + 12}, {x + 15, y + 31},
                          {x + 8, y + 35}, {x - 2, y + 33}, {x - 3, y + 14}};
  // The cast to void lets the return end the function with an expression of another type. With
  // trim, the cuff alone is drawn.
  if (!trim) return void(c.smooth(edge).form(CLOTH, CLOTHING));
  c.smooth(edge).inside([&] {
    c.polygon({{x - 6, y + 27}, {x + 20, y + 25}, {x + 20, y + 40}, {x - 6, y + 40}})
        .form(TRIM, {.line = 1.2, .light = 0.5, .ink = LINE});
  });
}

// The trouser ends at GROUND - 6 and the shoe, painted after it, begins at GROUND - 10, so the
// shoe hides the hem. Both lie to the right of X, as the sleeve does.
void leg(Canvas& c) {
  c.rect(X + 3, HIP + 10, 9, 26).form(0xd6d6dc, CLOTHING);
  c.smooth({{X + 1.5, GROUND - 7},
            {X + 7, GROUND - 10},
            {X + 14, GROUND - 6},
            {X + 16, GROUND - 1},
            {X + 8, GROUND + 1},
            {X + 1.5, GROUND}})
      .form(0x4a3c3a, {.line = 1.5});
}

// Tools are held at their pivot and point upwards.
void grip(Canvas& c, double x, double y, double length, Color wood = 0x96673c) {
  // length counts from the pivot upwards; 16 more stick out below the hand. The axe, with 46,
  // therefore has a handle of 62, and its head is placed near GY - 46.
  limb(c, {{x, y + 16}, {x, y - length / 2}, {x, y - length}}, 4.4, 3.8).form(wood, {.line = 1.4, .light = 1.3});
}

// Fills a sheet by handing over a name, a size, a pivot and a drawing function for each picture.
// The first loop gives 7 pictures for each facing and 6 beards for two of them, 33 together, with
// names such as npc/head_lady_s.
const Subject people("people", [](Sheet& s) {
  const std::string folder = "npc/";
  for (auto [facing, suffix] : FACINGS) {
    const std::string end = suffix;
    // A lambda cannot capture a structured binding before C++20, so the facing is copied into a
    // plain variable. The lambdas hold it by value and stay valid after the loop.
    auto f = facing;
    add(s, "head" + end, [f](Canvas& c) { head(c, f, false); });
    add(s, "head_lady" + end, [f](Canvas& c) { head(c, f, true); });
    add(s, "torso" + end, [f](Canvas& c) { torso(c, f); });
    add(s, "torso_trim" + end, [f](Canvas& c) { torsoTrim(c, f); });
    add(s, "skirt" + end, [f](Canvas& c) { skirt(c, f, false); });
    add(s, "skirt_trim" + end, [f](Canvas& c) { skirt(c, f, true); });
    add(s, "sit" + end, [f](Canvas& c) { crossedLegs(c, f); });
    if (f == BACK) continue;
    for (int style = 1; style <= BEARDS; style++)
      add(s, "beard" + std::to_string(style) + end, [f, style](Canvas& c) { beard(c, f, style); });
  }
  // Hats look the same from the three sides; the same function is entered under each suffix, so a
  // hat can be named in the same way as the head below it.
  for (auto [facing, suffix] : FACINGS) {
    add(s, std::string("strawhat") + suffix, [](Canvas& c) {
      c.move(X - 34, HEAD - 8).curve(X - 20, HEAD - 16, X - 8, HEAD - 30, X, HEAD - 38);
      c.curve(X + 8, HEAD - 30, X + 20, HEAD - 16, X + 34, HEAD - 8)
          .curve(X + 16, HEAD - 1, X - 16, HEAD - 1, X - 34, HEAD - 8)
          .close()
          .form(0xdcb878, {.line = 1.8, .light = 1.2});
      // The straw lines follow the brim, which hangs lowest in the middle: the one at i = 0 ends
      // 2.48 above HEAD, and those at i = 4 and i = -4 end 6 above it.
      for (int i = -4; i <= 4; i++)
        c.move(X + i * 1.2, HEAD - 34)
            .line(X + i * 7, HEAD - 6 + (16 - i * i) * 0.22)
            .stroke(Color(0x6a4a20, 0.4), 1.2);
    });
    add(s, std::string("crown") + suffix, [](Canvas& c) {
      // A lotus bud over the topknot, with a jade pin through it
      c.move(X - 22, HEAD - 27).line(X + 22, HEAD - 31).stroke(LINE, 5).stroke(0x9ad4b8, 3);
      c.circle(X - 22, HEAD - 27, 3.4).form(0x9ad4b8, {.line = 1.2});
      // Outer petals first, then the bud, then the ring: the ring spans HEAD - 23 to HEAD - 17 and
      // covers the feet of both at HEAD - 20.
      for (double side : {-1.0, 1.0})
        c.smooth({{X + side * 4, HEAD - 20}, {X + side * 15, HEAD - 26}, {X + side * 13, HEAD - 42}, {X, HEAD - 34}})
            .form(0xb8842c, {.line = 1.5, .light = 1.2});
      c.smooth({{X - 9, HEAD - 20}, {X - 9, HEAD - 34}, {X, HEAD - 48}, {X + 9, HEAD - 34}, {X + 9, HEAD - 20}})
          .form(0xd8a840, {.line = 1.5, .light = 1.3});
      c.round(X - 13, HEAD - 23, 26, 6, 2).form(0x7a5424, {.line = 1.4});
    });
    add(s, std::string("felthat") + suffix, [](Canvas& c) {
      c.smooth({{X - 23, HEAD - 8}, {X - 19, HEAD - 30}, {X, HEAD - 39}, {X + 19, HEAD - 30}, {X + 23, HEAD - 8}})
          .form(0x8a7866, {.line = 1.6, .light = 1.2});
      c.round(X - 25, HEAD - 16, 50, 10, 5).form(0xa8947c, {.line = 1.6, .light = 1.3});
    });
    add(s, std::string("veilhat") + suffix, [](Canvas& c) {
      // The veil is see-through, so the face shows behind it, and it goes first so that the brim
      // covers its upper edge. It reaches HEAD + 24, four below the chin.
      c.polygon({{X - 30, HEAD - 12}, {X + 30, HEAD - 12}, {X + 26, HEAD + 24}, {X - 26, HEAD + 24}})
          .fill(Color(0xf4f6fa, 0.42));
      c.move(X - 36, HEAD - 10).curve(X - 18, HEAD - 17, X - 7, HEAD - 28, X, HEAD - 35);
      c.curve(X + 7, HEAD - 28, X + 18, HEAD - 17, X + 36, HEAD - 10)
          .curve(X + 16, HEAD - 5, X - 16, HEAD - 5, X - 36, HEAD - 10)
          .close()
          .form(0xe4e0d8, {.line = 1.6, .light = 1.2});
    });
    add(s, std::string("tigercap") + suffix, [](Canvas& c) {
      for (double side : {-1.0, 1.0}) c.circle(X + side * 16, HEAD - 32, 6).form(0xe89a38, {.line = 1.5});
      c.smooth({{X - 23, HEAD - 6}, {X - 18, HEAD - 29}, {X, HEAD - 36}, {X + 18, HEAD - 29}, {X + 23, HEAD - 6}})
          .form(0xe89a38, {.line = 1.6, .light = 1.2});
      for (double y : {-31.0, -26.0, -21.0}) c.move(X - 6, HEAD + y).line(X + 6, HEAD + y).stroke(0x4a2a18, 1.8);
      c.move(X, HEAD - 31).line(X, HEAD - 21).stroke(0x4a2a18, 1.8);
    });
    add(s, std::string("scholarcap") + suffix, [](Canvas& c) {
      c.polygon({{X - 20, HEAD - 12}, {X - 17, HEAD - 38}, {X + 17, HEAD - 38}, {X + 20, HEAD - 12}})
          .form(0x3a4254, {.line = 1.6, .light = 1.3});
      c.round(X - 22, HEAD - 18, 44, 8, 3).form(0x4c566c, {.line = 1.5, .light = 1.2});
    });
  }
  add(s, "sleeve", [](Canvas& c) { sleeve(c, false); });
  add(s, "sleeve_trim", [](Canvas& c) { sleeve(c, true); });
  // The hand is centred in the opening of the sleeve, which spans X + 13 to X + 30 at its lower
  // end.
  add(s, "hand", [](Canvas& c) { c.ellipse(X + 21, SHOULDER + 36, 4.6, 5).form(SKIN, FLESH); });
  add(s, "leg", leg);
  // A closed eyelid, to be laid over an open eye. Its half height of 4.8 exceeds the 3.6 of a
  // lady's eye, so one lid serves everyone, while her outer lashes, which reach 5 widths out, stay
  // visible.
  auto lid = [](Canvas& c, double x, double y, double width) {
    c.ellipse(x, y - 0.8, 4.6 * width, 4.8).fill(SKIN.dark(0.02));
    c.move(x - 3.4 * width, y).curve(x - width, y + 2.6, x + width, y + 2.6, x + 3.4 * width, y).stroke(0x241a1c, 1.5);
  };
  // Placed to match the eyes of head(), so both have to move together. There is no lid for the
  // back view, which has no eyes.
  add(s, "lids_f", [lid](Canvas& c) { lid(c, X - 7.6, HEAD + 2, 1), lid(c, X + 7.6, HEAD + 2, 1); });
  add(s, "lids_s", [lid](Canvas& c) { lid(c, X + 10, HEAD + 1, 0.75); });
  add(s, "quilt", [](Canvas& c) {
    c.round(X - 32, SHOULDER - 2, 64, 80, 9).form(0x5f86a8, CLOTHING);
    c.round(X - 33, SHOULDER - 5, 66, 14, 6).form(0xe8e4d8, CLOTHING);
  });
  s.add(folder + "shadow", 90, 40, {45, 20}, [](Canvas& c) { c.shadow(45, 20, 34, 12, 0.5); });

  struct Tool {
    const char* name;
    void (*draw)(Canvas&);
  };
  // Static, so that the lambdas below can use them without a capture and still convert to the
  // plain function pointer in Tool. The pivot leaves 110 above the hand and 40 below; the spear,
  // the tallest, reaches GY - 100.
  constexpr static double GX = 40, GY = 110;
  const Tool tools[] = {
      {"axe",
       [](Canvas& c) {
         grip(c, GX, GY, 46);
         c.smooth({{GX - 2, GY - 46},
                   {GX + 12, GY - 52},
                   {GX + 20, GY - 42},
                   {GX + 17, GY - 28},
                   {GX + 8, GY - 33},
                   {GX - 2, GY - 34}})
             .form(0xc4ced6, {.light = 1.3});
       }},
      {"pick",
       [](Canvas& c) {
         grip(c, GX, GY, 48);
         c.smooth({{GX - 28, GY - 36},
                   {GX - 12, GY - 49},
                   {GX + 12, GY - 49},
                   {GX + 28, GY - 36},
                   {GX + 10, GY - 42},
                   {GX - 10, GY - 42}})
             .form(0xaab4be, {.light = 1.3});
       }},
      {"hoe",
       [](Canvas& c) {
         grip(c, GX, GY, 52);
         c.polygon({{GX - 3, GY - 54},
                    {GX + 20, GY - 50},
                    {GX + 22, GY - 36},
                    {GX + 14, GY - 34},
                    {GX + 11, GY - 45},
                    {GX - 3, GY - 47}})
             .form(0xa4aeb6, {.light = 1.2});
       }},
      {"hammer",
       [](Canvas& c) {
         grip(c, GX, GY, 36);
         c.round(GX - 14, GY - 48, 28, 15, 2).form(0x98a2aa, {.light = 1.2});
       }},
      {"sword",
       [](Canvas& c) {
         c.polygon({{GX - 3.5, GY - 9}, {GX - 3, GY - 66}, {GX, GY - 76}, {GX + 3, GY - 66}, {GX + 3.5, GY - 9}})
             .form(0xe6f0f6, {.line = 1.3, .wobble = 0});
         c.move(GX, GY - 10).line(GX, GY - 68).stroke(Color(0x5a7080, 0.6), 1);
         c.round(GX - 9, GY - 10, 18, 5, 2).form(0xd8aa3c, {.line = 1.3});
         c.round(GX - 2.6, GY - 5, 5.2, 17, 2).form(0x7c3228, {.line = 1.2});
         c.move(GX, GY + 13).curve(GX + 2, GY + 20, GX - 4, GY + 24, GX, GY + 32).stroke(0xc0392c, 2);
       }},
      {"spear",
       [](Canvas& c) {
         grip(c, GX, GY, 76, 0x7a3a2a);
         // y grows downwards, so an angle of -PI / 2 points the blade up. It starts 2 below the
         // end of the shaft, and the red tuft hides the joint.
         leaf(c, GX, GY - 74, 26, -PI / 2, 0.22, 0xdfe8ee, 1.2);
         lobed(c, GX, GY - 72, 6, 5, 5, 0.3).form(0xc03a2e, {.line = 1});
       }},
      {"staff",
       [](Canvas& c) {
         grip(c, GX, GY, 70, 0x7a5230);
         c.circle(GX, GY - 74, 8).form(0x7fe0c8, {.line = 1.4, .light = 1.8});
       }},
      {"bow",
       [](Canvas& c) {
         c.move(GX - 2, GY - 36)
             .curve(GX + 18, GY - 22, GX + 18, GY + 14, GX - 2, GY + 28)
             .stroke(0x3a2414, 5.5)
             .stroke(0xa8703c, 3);
         c.move(GX - 2, GY - 36).line(GX - 2, GY + 28).stroke(0xece4d4, 1.1);
       }},
      {"fan",
       [](Canvas& c) {
         c.move(GX, GY)
             .line(GX - 24, GY - 30)
             .curve(GX - 12, GY - 42, GX + 12, GY - 42, GX + 24, GY - 30)
             .close()
             .form(0xfaf2e0, {.line = 1.5});
         // i * i shortens the outer ribs to follow the rounded edge: the middle one ends at GY -
         // 39, where the curve peaks, and the outermost at GY - 30.
         for (int i = -3; i <= 3; i++)
           c.move(GX, GY).line(GX + i * 7.5, GY - 39 + i * i).stroke(Color(0x7a5a3a, 0.7), 1.1);
       }},
      {"broom",
       [](Canvas& c) {
         grip(c, GX, GY, 34);
         for (int i = -5; i <= 5; i++)
           c.move(GX + i * 0.6, GY - 32)
               .curve(GX + i, GY - 44, GX + i * 3, GY - 52, GX + i * 3.4, GY - 66)
               .stroke(i % 2 ? 0xb89048 : 0xe0c070, 2.6);
         c.round(GX - 5, GY - 40, 10, 5, 2).form(0x9c3a2c, {.line = 1.1});
       }},
      {"brush",
       [](Canvas& c) {
         grip(c, GX, GY, 30, 0xc49a5c);
         leaf(c, GX, GY - 28, 16, -PI / 2, 0.3, 0x2a2224, 1);
       }},
      {"rod",
       [](Canvas& c) {
         c.move(GX, GY + 12)
             .curve(GX, GY - 30, GX + 4, GY - 60, GX + 26, GY - 88)
             .stroke(0x4a3218, 3.4)
             .stroke(0xb08a48, 1.8);
         c.move(GX + 26, GY - 88).line(GX + 34, GY - 20).stroke(Color(0xffffff, 0.7), 0.9);
       }},
  };
  s.add(folder + "tool_bowl", 40, 30, {20, 18}, [](Canvas& c) {
    c.ellipse(20, 10, 10, 5).form(0xfaf6ea, {.line = 1.2});
    c.move(8, 10).curve(9, 25, 31, 25, 32, 10).close().form(0x8fb8c8, {.line = 1.5, .ink = LINE});
  });
  // Too wide for the frame of the other tools, so it has its own; the hand holds the pole 4 above
  // its lower end.
  s.add(folder + "tool_umbrella", 130, 164, {52, 151}, [](Canvas& c) {
    c.move(52, 155).line(64, 20).stroke(LINE, 4).stroke(0xb08a54, 2);
    c.move(8, 42).curve(30, 4, 98, 4, 122, 42).curve(90, 50, 40, 50, 8, 42).close().form(CLOTH, CLOTHING);
    for (double x : {28.0, 52.0, 78.0, 102.0}) c.move(65, 14).line(x, 46).stroke(LINE.alpha(0.4), 1);
  });
  for (const Tool& tool : tools) s.add(folder + "tool_" + tool.name, 80, 150, {GX, GY}, tool.draw);
});

}  // namespace
}  // namespace Art::People
