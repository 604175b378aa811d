// Desks and tables with what lies on them, places to practise at, shrines and wonders.
#include "furniture.h"

namespace Art::Furniture {

namespace {

// The gradient runs from the given colour at the centre to the same colour at alpha 0 on the edge,
// so the light ends without a visible rim. The alpha in color is the peak strength. Call it before
// whatever should stand in front of the light.
void glow(Canvas& c, double x, double y, double r, Color color) {
  c.circle(x, y, r).fillRound(x, y, r, {{0, color}, {1, color.alpha(0)}});
}

void chessTable(Canvas& c) {
  table(c, 92, 84, 38);
  c.rect(-33, -66, 66, 46).form(0xd8b070, {.line = 1.6, .light = 0.5, .ink = LINE});
  // The 66 by 46 board is split into eight columns of 8.25 and six rows of about 7.7. Counting
  // from 1 leaves out the edges, which the board's own outline draws.
  for (int i = 1; i < 8; i++) c.move(-33 + i * 8.25, -65).line(-33 + i * 8.25, -21).stroke(LINE.alpha(0.55), 0.9);
  for (int i = 1; i < 6; i++) c.move(-32, -66 + i * 7.7).line(32, -66 + i * 7.7).stroke(LINE.alpha(0.55), 0.9);
  // Pieces lie on crossings, at column i * 5 % 7 and row i * 3 % 5. As 7 and 5 share no factor, a
  // pair repeats only after 35 steps, so the 13 pieces get 13 different spots. For i = 3 that is
  // column 1, row 4, at (-16.45, -27.5), in the dark colour.
  for (int i = 0; i < 13; i++)
    c.ellipse(-24.7 + (i * 5 % 7) * 8.25, -58.3 + (i * 3 % 5) * 7.7, 3.8, 2.8)
        .form(i % 2 ? 0x262428 : 0xfaf8f0, {.line = 0.8, .light = 1.5, .ink = LINE});
}

void zitherTable(Canvas& c) {
  table(c, 96, 70, 40);
  c.smooth({{-50, -54}, {40, -60}, {46, -52}, {44, -40}, {-42, -34}, {-48, -42}}).form(0x1e1a22, METAL);
  // The strings lie 1.7 apart on the left and 2.0 apart on the right, so the set widens from 10.2
  // to 12 across.
  for (int i = 0; i < 7; i++) c.move(-42, -47 + i * 1.7).line(42, -56 + i * 2.0).stroke(Color(0xfff0c8, 0.85), 0.9);
  // The dots climb 0.8 for each 8 to the right, nearly the slope of the first string (9 in 84), so
  // the row stays just above it. Change the two together.
  for (int i = 0; i < 9; i++) c.circle(-30 + i * 8.0, -50 - i * 0.8, 1.5).fill(0xfff4d8);
  c.move(44, -48).curve(54, -40, 50, -28, 54, -16).stroke(0xc83a30, 3);
}

void writingDesk(Canvas& c) {
  table(c, 96, 74, 42);
  c.polygon({{-26, -60}, {22, -60}, {26, -34}, {-30, -34}}).form(0xfaf6e8, {.line = 1.3, .light = 0.4, .ink = LINE});
  c.move(-12, -54).curve(-2, -58, 4, -46, -8, -42).move(8, -54).line(10, -40).stroke(0x1c1818, 3);
  c.rect(-43, -52, 12, 15).form(0x3a3a40, METAL), c.ellipse(-37, -45, 4, 4.6).fill(0x0c0c10);
  c.rect(32, -58, 11, 18).form(0x5a90a0, CLAY);
  // The brushes share one foot in the middle of the pot's mouth, 32 + 11 / 2 = 37.5, and lean sets
  // how far each tip swings out. Stroking one path twice, 3.6 wide in dark and then 2 in light,
  // leaves 0.8 of outline on either side; legs, hoops and handles further down are drawn the same
  // way.
  for (double lean : {-7.0, 0.0, 7.0})
    c.move(37.5, -58).line(37.5 + lean, -84).stroke(LINE, 3.6).stroke(0xc89a60, 2),
        leaf(c, 37.5 + lean, -82, 11, -PI / 2 + lean * 0.05, 0.3, 0x2a2420);
}

void sawhorse(Canvas& c) {
  c.shadow(5, 34, 60, 15, 0.4);
  c.material([&] {
    // The two legs of a pair cross at x near y = -4, which leaves a V above. The log comes
    // afterwards so that it lies in front of them.
    for (double x : {-32.0, 32.0})
      limb(c, {{x - 17, 36}, {x + 13, -34}}, 8, 7).form(PALE, WOOD),
          limb(c, {{x + 17, 36}, {x - 13, -34}}, 8, 7).form(PALE.dark(0.12), WOOD);
  });
  limb(c, {{-58, -16}, {58, -20}}, 25, 25).form(0x8a5f3c, {.line = 2, .light = 1.2, .grain = 4, .ink = LINE});
  // The cut end is centred on the log's last point, and its half height of 12.5 is half the log's
  // 25. Move or resize both together.
  c.ellipse(58, -20, 7, 12.5).form(0xe0b880, WOOD), c.ellipse(58, -20, 3.4, 6.6).stroke(0x9a6c3c, 1.3);
  c.polygon({{-12, -74}, {2, -78}, {8, -8}, {2, -6}}).form(0xc8d2d8, METAL);
  c.round(-21, -88, 30, 13, 5).form(0x9a5a34, WOOD);
  for (int i = 0; i < 14; i++) c.ellipse(c.random(-22, 26), 36 + c.random(-6, 6), 3, 1.8).fill(0xf0d8a0);
}

void trainingGround(Canvas& c) {  // sand, a rack of staves, posts and a stone to lift
  c.ellipse(0, 6, 118, 84).form(Color(0xd8c08c, 0.85), {.line = 1.4, .light = 0.3, .grain = 6, .ink = LINE.alpha(0.4)});
  // (x, y) is the foot of the post and the rest is measured up from it: 82 to the top, with arms
  // at 66, 50 and 32. The sign s sends the arms right, left, right.
  auto post = [&](double x, double y) {
    c.shadow(x + 3, y, 20, 7, 0.36);
    c.material([&] { c.rect(x - 7, y - 82, 14, 82).form(PALE, WOOD); });
    for (auto [dy, s] : {std::pair{-66.0, 1.0}, {-50.0, -1.0}, {-32.0, 1.0}})
      limb(c, {{x, y + dy}, {x + s * 26, y + dy + 3}}, 6, 5).form(0xb88a58, WOOD);
    c.rect(x - 9, y - 26, 18, 12).form(0xc8b070, {.line = 1.3, .grain = 4, .ink = LINE});
  };
  // Drawing goes from back to front: the posts with feet at -26 and -22, then the rack and its
  // staves, then the post with its foot at 62. A nearer thing drawn earlier would be covered by
  // those behind it.
  post(-62, -26), post(60, -22);
  c.material([&] {
    c.rect(-34, -66, 68, 7).form(PALE, WOOD), c.rect(-32, -66, 6, 50).form(PALE, WOOD),
        c.rect(26, -66, 6, 50).form(PALE, WOOD);
  });
  for (int i = 0; i < 4; i++)
    limb(c, {{-18 + i * 12.0, -14}, {-15 + i * 12.0, -98}}, 4.4, 3.6).form(i % 2 ? 0xa8382a : 0x9a6c44, WOOD);
  post(-8, 62);
  stone(c, 62, 60, 40, 28, 0x9a9ea0), c.round(52, 26, 20, 11, 4).stroke(LINE, 6).stroke(0xb0b4b6, 3);
}

void swordPost(Canvas& c) {
  c.shadow(4, 32, 34, 11, 0.4);
  stone(c, 0, 36, 60, 22, 0x9a9ea0);
  limb(c, {{0, 20}, {-2, -40}, {2, -96}}, 30, 26).form(0x5a4638, {.line = 2.1, .light = 1.1, .grain = 4, .ink = LINE});
  // The cuts are a wide dark stroke with a narrow pale one on top. The first entry names
  // std::tuple and so fixes the type of the whole list, here four ints; a fraction in a later
  // entry would be cut to a whole number.
  for (auto [x, y, tx, ty] : {std::tuple{-12, -70, 13, -56}, {12, -40, -11, -24}, {-11, -8, 10, 0}, {9, -84, -6, -78}})
    c.move(x, y).line(tx, ty).stroke(0x1a120c, 5).stroke(0xe8c08c, 2.4);
  c.at(9, -62, 1, 0.9, [&] {
    c.polygon({{-3, 0}, {-3, -44}, {3, -44}, {3, 0}}).form(0xd4dee6, METAL), c.rect(-10, -50, 20, 5).form(GOLD, METAL),
        c.rect(-3, -66, 6, 16).form(0x7c3228, WOOD);
  });
}

void puppetStand(Canvas& c) {
  c.shadow(3, 26, 42, 14, 0.38);
  // Two equal ellipses 8 apart, the darker one below, make a disc with a visible thickness.
  c.material([&] { c.ellipse(0, 22, 40, 17).form(PALE.dark(0.14), WOOD), c.ellipse(0, 14, 40, 17).form(PALE, WOOD); });
  c.rect(18, -92, 6, 106).form(0x8a6440, WOOD), c.rect(-14, -96, 40, 6).form(0x8a6440, WOOD);
  // The list holds ints, and braces refuse an int variable where a double is wanted, as a
  // narrowing conversion. Multiplying by 1.0 makes doubles of them.
  for (auto [x, y, tx, ty] : {std::tuple{-12, -30, -20, -8}, {10, -30, 14, -8}, {-6, -10, -8, 12}, {6, -10, 7, 12}})
    limb(c, {{x * 1.0, y * 1.0}, {tx * 1.0, ty * 1.0}}, 6, 5).form(0xd8b078, WOOD);
  c.round(-10, -40, 20, 32, 6).form(0xc89a60, WOOD), c.circle(0, -54, 12).form(0xe0bc88, WOOD);
  for (double s : {-1.0, 1.0}) c.circle(s * 4.4, -55, 1.9).fill(LINE);
  // One path holds three threads, to the top of the head and to the ends of the arms at (-20, -8)
  // and (14, -8). If the limbs above move, these ends must follow. Drawn last, the threads pass in
  // front of the puppet.
  c.move(0, -66).line(-2, -90).move(-20, -8).line(-8, -92).move(14, -8).line(10, -92).stroke(0xf4ecd8, 1);
}

void spiritCushion(Canvas& c) {
  glow(c, 0, -4, 66, Color(0x70d8ff, 0.55));
  cushion(c, 0x4a7ac0, false);
  for (int i = 0; i < 7; i++) {
    // Seven crystals stand at equal angles on a ring flattened to 44 by 27, as seen from above at
    // a slant. The 0.3 turns the ring a little: i = 0 lands near (42, 14) instead of exactly at
    // the right.
    double a = i * 2 * PI / 7 + 0.3, x = std::cos(a) * 44, y = 6 + std::sin(a) * 27;
    c.polygon({{x - 5, y + 3}, {x - 3, y - 10}, {x + 1, y - 15}, {x + 5, y - 8}, {x + 5, y + 3}})
        .form(0x7ae8f0, {.line = 1.3, .light = 1.8, .ink = LINE});
  }
}

void pineBonsai(Canvas& c) {
  c.shadow(4, 30, 44, 12, 0.38);
  c.polygon({{-36, 8}, {36, 8}, {28, 32}, {-28, 32}}).form(0x7a3a2a, CLAY);
  c.ellipse(0, 8, 36, 8).form(0x5a7a3c, DRAPED);
  limb(c, {{-8, 8}, {16, -16}, {-12, -40}, {10, -70}}, 13, 5).form(0x6a4632, WOOD);
  // Each entry is a pad of needles with its centre and half width. The second layer sits 5 higher,
  // is 24 percent narrower and has more of the light green (0.6 against 0.2), so the pad looks lit
  // from above.
  for (auto [x, y, w] : {std::tuple{34.0, -20.0, 24.0}, {-32.0, -42.0, 26.0}, {28.0, -58.0, 20.0}, {4.0, -80.0, 27.0}})
    for (int layer = 0; layer < 2; layer++) {
      lobed(c, x, y - layer * 5, w * (1 - layer * 0.24), 9, 7, 0.14)
          .form(Color(0x1c4a38).mix(0x6a9c74, 0.2 + layer * 0.4), {.line = 1.3, .light = 1});
      for (int i = 0; i < 9; i++)
        c.move(x + c.random(-0.8, 0.8) * w, y - layer * 5)
            .line(x + c.random(-0.9, 0.9) * w, y - 9 - layer * 6)
            .stroke(Color(0x8ab88a, 0.7), 1.1);
    }
}

// One shape serves warm, cold and blue lanterns. Where lit is false, flameColor has no effect, so
// the cold one may pass any colour.
void stoneLantern(Canvas& c, Color flameColor, bool lit) {
  c.shadow(4, 32, 32, 11, 0.4);
  constexpr Color rock = 0xb4b8b4;
  c.polygon({{-24, 34}, {-17, 20}, {17, 20}, {24, 34}}).form(rock, ROCK);
  c.rect(-9, -34, 18, 56).form(rock.dark(0.1), ROCK),
      c.polygon({{-24, -32}, {24, -32}, {18, -42}, {-18, -42}}).form(rock, ROCK);
  // The glow goes between the post and the lamp box: it spills over what is already drawn, while
  // the box covers its middle and keeps its own colour.
  if (lit) glow(c, 0, -58, 58, flameColor.alpha(0.6));
  c.rect(-19, -74, 38, 32).form(rock, ROCK);
  c.round(-10, -70, 20, 24, 5).fill(lit ? flameColor.light(0.5) : Color(0x2a2a2c)).stroke(LINE, 1.8);
  if (lit) leaf(c, 0, -47, 18, -PI / 2, 0.42, flameColor, 0), leaf(c, 0, -47, 11, -PI / 2, 0.4, 0xffffff);
  c.smooth({{-38, -72}, {-18, -92}, {0, -100}, {18, -92}, {38, -72}, {0, -78}}).form(rock.dark(0.06), ROCK);
  c.circle(0, -104, 6).form(rock, ROCK);
}

void ancestorTablet(Canvas& c) {
  c.shadow(5, 34, 52, 14, 0.42);
  c.material([&] { block(c, 0, 36, 92, 40, 34, PALE); });
  c.polygon({{-44, -40}, {44, -40}, {44, -6}, {-44, -6}}).form(0xb8302a, DRAPED);
  for (int i = -3; i <= 3; i++) c.circle(i * 12.0, -10, 2.6).fill(GOLD);
  // Each tablet stands on y = -42 and rises by h, with its roof on top. The gilt panel starts 4
  // below the upper edge and ends 4 above the foot, whatever h is.
  for (auto [x, h] : {std::pair{-27.0, 46.0}, {27.0, 46.0}, {0.0, 66.0}}) {
    c.rect(x - 11, -42 - h, 22, h).form(0x3a2420, WOOD),
        c.rect(x - 7, -38 - h, 14, h - 8).form(0xe0b850, {.line = 1.2, .light = 0.6, .ink = LINE});
    c.polygon({{x - 15, -42 - h}, {x, -54 - h}, {x + 15, -42 - h}}).form(0x8a2c24, WOOD);
    // The spacing of the three marks grows with h so that they stay on the panel. For h = 46 they
    // start at about -76, -67 and -57, and the last ends near -51, above the panel's lower edge at
    // -46.
    for (int i = 0; i < 3; i++) c.rect(x - 3, -30 - h + i * (h - 18) / 3, 6, 6).fill(0x3a2018);
  }
  c.ellipse(0, -26, 12, 7).form(0x8a7438, METAL);
  for (double x : {-4.0, 0.0, 4.0})
    c.move(x, -30).line(x, -46).stroke(0x8a2a1c, 1.6), c.circle(x, -47, 1.6).fill(0xff9a3a);
}

void brazier(Canvas& c, bool lit) {  // an iron basket on three legs
  c.shadow(4, 32, 36, 12, 0.42);
  for (auto [x, tx] : {std::pair{-20.0, -28.0}, {20.0, 28.0}, {0.0, 2.0}})
    c.move(x, -8).line(tx, 34).stroke(LINE, 7).stroke(0x5a6068, 4);
  // Coals come first, then flames, then the bars and hoops of the basket. This order is what puts
  // the fire inside the iron.
  for (int i = 0; i < 9; i++)
    c.ellipse(c.random(-22, 22), -28 + c.random(-5, 4), 9, 6)
        .form(lit ? Color(0xe85a28).mix(0x3a2420, c.random(0, 0.8)) : Color(0x3a3432),
              {.line = 1.2, .grain = 3, .ink = LINE});
  if (lit) flame(c, -11, -28, 17), flame(c, 12, -28, 15), flame(c, 0, -26, 26);
  // Nine bars are 8.6 apart at the rim and 4 apart at the bottom, so the basket narrows from 34.4
  // to 16 on either side. The upper hoop's half width of 36 just takes in the outermost bars.
  for (int i = -4; i <= 4; i++)
    c.move(i * 8.6, -30).curve(i * 8.4, -10, i * 5.5, 0, i * 4.0, 4).stroke(LINE, 4.4).stroke(0x6a727a, 2.4);
  for (auto [y, r] : {std::pair{-28.0, 36.0}, {-10.0, 30.0}})
    c.move(-r, y).curve(-r * 0.5, y + 11, r * 0.5, y + 11, r, y).stroke(LINE, 6).stroke(0x78808a, 3.4);
}

void sleeveSpace(Canvas& c) {  // a whole landscape in a sleeve
  glow(c, 0, -44, 84, Color(0xc8a8ff, 0.5));
  c.shadow(3, 30, 36, 11, 0.36);
  c.smooth({{-14, 32}, {14, 32}, {26, -14}, {52, -64}, {-52, -64}, {-26, -14}}).form(0x4a3a80, DRAPED);
  for (double x : {-16.0, 0.0, 16.0})
    c.move(x * 0.6, 26).curve(x, 0, x * 1.6, -30, x * 2.2, -56).stroke(Color(0x201848, 0.6), 2);
  // The inner ellipse is 7 narrower and 4 lower than the gold one on each side, and what stays
  // uncovered is the rim of the mouth.
  c.ellipse(0, -64, 52, 20).form(0xe0c060, METAL), c.ellipse(0, -64, 45, 16).fillDown({{0, 0x2a2060}, {1, 0x6ab0e0}});
  // The peaks share a base at -58, inside the mouth. The tallest comes last so that it overlaps
  // both neighbours.
  for (auto [x, h] : {std::pair{-20.0, 22.0}, {16.0, 28.0}, {0.0, 38.0}})
    c.polygon({{x - 14, -58}, {x, -58 - h}, {x + 14, -58}}).form(0x5a9a80, ROCK);
  for (int i = 0; i < 9; i++) c.circle(c.random(-44, 44), -70 - c.random(0, 44), 1.8).fill(0xfff8d0);
}

void drugBench(Canvas& c) {
  table(c, 96, 74, 40);
  for (int row = 0; row < 2; row++)
    for (int i = 0; i < 4; i++) {
      c.rect(-44 + i * 15.0, -86 + row * 16.0, 15, 16).form(0xa8744a, WOOD);
      // The knob sits in the middle of its drawer: 7.5 right of and 8 below the corner used for
      // the 15 by 16 front. Both formulas must keep the same steps.
      c.circle(-36.5 + i * 15.0, -78 + row * 16.0, 1.9).fill(GOLD);
    }
  c.move(20, -56).curve(22, -34, 42, -34, 44, -56).close().form(0xe8ece8, CLAY),
      limb(c, {{34, -50}, {46, -74}}, 5, 7).form(0xd8dcd8, CLAY);
  for (int i = 0; i < 8; i++)
    leaf(c, -18 + c.random(-16, 16), -38 + c.random(-4, 4), 13, c.random(0, 6), 0.34,
         Color(0x3a7a40).mix(0xa8d080, c.random(0, 1)), 0.7);
}

void scriptureShelf(Canvas& c, double filled) {  // scrolls with hanging tags under a small roof
  c.shadow(5, 34, 60, 14, 0.42);
  c.material([&] { block(c, 0, 36, 94, 26, 108, PALE); });
  c.polygon({{-62, -94}, {-40, -122}, {40, -122}, {62, -94}}).form(0x8a2c24, WOOD);
  for (int row = 0; row < 4; row++) {
    double y = -66 + row * 26.0;
    c.rect(-41, y, 82, 22).fill(0x2a1c14);
    for (int i = 0; i < 6; i++) {
      double x = -34 + i * 13.6;
      // filled is the chance for each of the 24 slots on its own, so 0.5 gives about twelve
      // scrolls and not exactly twelve.
      if (!c.chance(filled)) continue;
      // Both colours depend on row + i, which sets them in diagonals. They belong to the slot, so
      // an empty slot does not shift the pattern of the others.
      c.circle(x, y + 8, 5.6).form((row + i) % 3 ? 0xf0e4c4 : 0xe0b850, {.line = 1.1, .light = 0.9, .ink = LINE}),
          c.circle(x, y + 8, 1.8).fill(0x8a5a34);
      c.rect(x - 1.8, y + 13, 3.6, 9).fill((row + i) % 2 ? 0xc83a30 : 0x3a7a6a);
    }
  }
}

void swordWard(Canvas& c) {  // swords in a ring round an altar
  glow(c, 0, -30, 80, Color(0xa8d8ff, 0.5));
  block(c, 0, 38, 92, 40, 14, 0x98a0a8, ROCK);
  // Swords are listed from the outside inwards, and the large middle one comes last to stand in
  // front of the rest.
  for (auto [x, lean, h] :
       {std::tuple{-34.0, -0.3, 0.8}, {34.0, 0.3, 0.8}, {-17.0, -0.14, 0.95}, {17.0, 0.14, 0.95}, {0.0, 0.0, 1.2}})
    c.at(x, 8, h, lean, [&] {
      c.polygon({{-5, 4}, {-5, -84}, {0, -98}, {5, -84}, {5, 4}}).form(0xd0e4f4, METAL),
          c.rect(-12, -2, 24, 5).form(GOLD, METAL);
    });
}

void herbTripod(Canvas& c) {
  cauldron(c, 36, 0x4a7a5c, false);
  for (int i = 0; i < 22; i++)
    leaf(c, c.random(-24, 24), -22 + c.random(-3, 4), c.random(16, 30), -PI / 2 + c.random(-1, 1), 0.26,
         Color(0x2a6a34).mix(0xb0e078, c.random(0, 1)), 0.7);
  for (double x : {-14.0, 12.0, 0.0})
    for (int k = 0; k < 5; k++) leaf(c, x, -46 - std::abs(x) * 0.5, 8, k * 2 * PI / 5, 0.5, 0xf0a8d0, 0.5);
}

void starDial(Canvas& c) {  // rings within rings
  c.shadow(4, 32, 40, 12, 0.4);
  c.material([&] { c.polygon({{-32, 34}, {-20, 10}, {20, 10}, {32, 34}}).form(PALE.dark(0.1), METAL); });
  limb(c, {{0, 14}, {0, -8}}, 9, 7).form(0x9a7a3a, METAL);
  // The hoops share one centre and a longer half axis of 46; the shorter one of 15 or 17 makes
  // them look like equal circles tipped away from the viewer.
  for (auto [rx, ry, turn] : {std::tuple{46.0, 46.0, 0.0}, {46.0, 15.0, 0.4}, {46.0, 17.0, -0.7}, {17.0, 46.0, 0.2}})
    c.at(0, -52, 1, turn, [&] { c.ellipse(0, 0, rx, ry).stroke(LINE, 6).stroke(0xd8aa48, 3.4); });
  c.circle(0, -52, 9).form(0x5a90e0, METAL);
  // 0.9 is close to 2 * PI / 7, so seven steps go once round without a visible gap. The rings of
  // stones in everFire and dragonHole use rounded steps in the same way, 0.7 for nine and 0.57 for
  // eleven.
  for (int i = 0; i < 7; i++) c.circle(std::cos(i * 0.9) * 30, -52 + std::sin(i * 0.9) * 28, 2.4).fill(0xfffce0);
}

void mountainStele(Canvas& c) {  // on the back of a stone tortoise
  c.shadow(6, 36, 62, 16, 0.44);
  for (double x : {-38.0, 34.0}) c.ellipse(x, 30, 15, 9).form(0x8a8e88, ROCK);
  c.ellipse(-56, 12, 16, 12).form(0x989c94, ROCK), c.circle(-60, 9, 2.4).fill(LINE);
  // The shell covers the inner parts of the legs and the head, which are therefore drawn before
  // it.
  c.smooth({{-46, 30}, {-38, 2}, {0, -8}, {38, 2}, {48, 30}}).form(0x989c94, ROCK);
  c.rect(-24, -120, 48, 118).form(0xb0b2aa, ROCK);
  c.smooth({{-30, -118}, {-22, -142}, {0, -150}, {22, -142}, {30, -118}}).form(0xa0a49c, ROCK);
  c.text("鎮", 0, -86, 28, "LXGW WenKai").fill(0x8a2018), c.text("山", 0, -44, 28, "LXGW WenKai").fill(0x8a2018);
}

void everFire(Canvas& c) {
  c.shadow(4, 32, 44, 14, 0.42);
  for (int i = 0; i < 9; i++) stone(c, std::cos(i * 0.7) * 36, 22 + std::sin(i * 0.7) * 14, 23, 18, 0x787a84);
  glow(c, 0, -30, 80, Color(0x70a8ff, 0.55));
  // h sets the width as well as the height: the foot reaches 0.24 * h to each side, about 18 for h
  // = 74. The pale core comes last, and at 0.85 opacity the flames behind still show through a
  // little.
  for (auto [x, h, color] :
       {std::tuple{-12.0, 52.0, 0x3a6ae8}, {13.0, 48.0, 0x3a6ae8}, {0.0, 74.0, 0x5a9aff}, {0.0, 46.0, 0xd0ecff}})
    c.move(x - h * 0.24, 22)
        .curve(x - h * 0.4, -h * 0.3, x - h * 0.1, -h * 0.5, x, -h)
        .curve(x + h * 0.1, -h * 0.5, x + h * 0.4, -h * 0.3, x + h * 0.24, 22)
        .close()
        .fill(Color(color, 0.85));
}

void sandPit(Canvas& c) {  // for tidy animals
  c.shadow(3, 22, 50, 16, 0.26);
  c.material([&] { c.round(-46, -22, 92, 58, 8).form(PALE.dark(0.1), WOOD); });
  c.round(-38, -15, 76, 44, 5).form(0xe4d09c, {.line = 1.3, .light = 0.4, .grain = 6, .ink = LINE});
  for (auto [x, y] : {std::pair{-16.0, 4.0}, {14.0, 14.0}}) {
    c.ellipse(x, y, 5, 4).fill(Color(0x8a6c3c, 0.7));
    // Three toes above the pad; the outer two sit 1.4 lower than the middle one, which gives the
    // print its arch.
    for (int i = -1; i <= 1; i++)
      c.ellipse(x + i * 4.4, y - 6 + std::abs(i) * 1.4, 1.8, 2.2).fill(Color(0x8a6c3c, 0.7));
  }
}

void dragonHole(Canvas& c) {
  glow(c, 0, 0, 84, Color(0x80ffd0, 0.4));
  c.ellipse(0, 8, 60, 36).form(0x6a5a48, ROCK),
      c.ellipse(0, 8, 46, 26).fillRound(0, 14, 46, {{0, 0x50e8b8}, {0.5, 0x143a34}, {1, 0x0a0c0c}});
  // Stones go over the edge of the pit and hide the seam between earth and shine. The wisps
  // follow, so they rise in front of the stones.
  for (int i = 0; i < 11; i++) stone(c, std::cos(i * 0.57) * 58, 18 + std::sin(i * 0.57) * 34, 27, 20, 0x847a68);
  for (double x : {-16.0, 4.0, 20.0})
    c.move(x, 4).curve(x - 14, -24, x + 14, -40, x, -72).stroke(Color(0xb0ffe0, 0.5), 5);
}

// open runs from 0 for shut to 1 for wide open, and values between work too. A facing other than
// SIDE gets the front view.
void beastDoor(Canvas& c, Facing f, double open) {  // a maw of red lacquer
  constexpr Color skin = 0x8a1e24;
  // Seen from the side, the leaf's lower edge stays at 42 while its top sinks from -50 to -10. The
  // cast to void lets one statement draw and return.
  if (f == SIDE)
    return void(
        c.rect(-11, -66, 22, 118).form(skin, WOOD).rect(-6, -50 + open * 60, 12, 92 - open * 60).form(0x3a1418, WOOD));
  if (open > 0) c.rect(-38, -58, 76, 108).fill(Color(0x1c0406, 0.75));
  for (double side : {-1.0, 1.0}) {
    // Each leaf keeps its outer edge at 38 and shrinks towards it. Shut, both are 38 wide and meet
    // at 0; fully open, about 10.6 of each remains and the dark opening drawn before shows between
    // them.
    double w = 38 * (1 - open * 0.72), x = side < 0 ? -38 : 38 - w;
    c.rect(x, -58, w, 108).form(0x3a1418, WOOD);
  }
  for (double s : {-1.0, 1.0}) {
    c.rect(s < 0 ? -52 : 39, -64, 13, 114).form(skin, WOOD);
    // The fangs start at 39, the inner edge of the posts, and point 13 inwards. They come after
    // the leaves, so they stay visible when the door is shut.
    for (int i = 0; i < 3; i++)
      c.polygon({{s * 39, -40 + i * 30.0}, {s * 26, -30 + i * 30.0}, {s * 39, -24 + i * 30.0}})
          .form(0xf4ecd4, {.line = 1.4, .ink = LINE});
  }
  c.smooth({{-56, -58}, {-50, -92}, {0, -102}, {50, -92}, {56, -58}, {0, -66}}).form(skin, WOOD);
  for (double s : {-1.0, 1.0}) {
    c.ellipse(s * 22, -80, 11, 9).form(0xf8d040, METAL), c.ellipse(s * 20, -80, 3, 7).fill(0x100808);
    limb(c, {{s * 40, -90}, {s * 58, -104}, {s * 56, -124}}, 11, 2).form(0xe8dcc0, WOOD);
  }
  for (int i = -2; i <= 2; i++)
    c.polygon({{i * 15.0 - 6, -64}, {i * 15.0, -44}, {i * 15.0 + 6, -64}}).form(0xf4ecd4, {.line = 1.4, .ink = LINE});
}

// Building this object hands the drawings over under the sheet name. A new piece of furniture has
// to be named in here to be drawn.
const Subject rooms("buildings", [](Sheet& s) {
  // Works only for functions that take nothing but the canvas. Those with further arguments are
  // wrapped in a lambda below that fills them in.
  auto one = [&](const char* name, void (*draw)(Canvas&)) { single(s, name, draw); };
  one("chesstable", chessTable), one("zithertable", zitherTable), one("writingdesk", writingDesk);
  one("sawhorse", sawhorse), one("trainingground", trainingGround), one("swordpost", swordPost);
  one("puppetstand", puppetStand), one("spiritcushion", spiritCushion), one("pinebonsai", pineBonsai);
  single(s, "stonelantern", [](Canvas& c) { stoneLantern(c, 0xffb040, true); });
  single(s, "stonelantern_cold", [](Canvas& c) { stoneLantern(c, 0xffb040, false); });
  single(s, "everlantern", [](Canvas& c) { stoneLantern(c, 0x5aa8ff, true); });
  one("ancestortablet", ancestorTablet), one("sleevespace", sleeveSpace), one("drugbench", drugBench);
  burning(s, "brazier", brazier);
  one("swordward", swordWard), one("herbtripod", herbTripod);
  one("stardial", starDial), one("mountainstele", mountainStele), one("everfire", everFire);
  one("sandpit", sandPit), one("dragonhole", dragonHole);
  single(s, "scriptureshelf", [](Canvas& c) { scriptureShelf(c, 1); });
  // look 1, 2 and 3 become fill chances of 0, 0.5 and 1. It is captured by value, so each callback
  // keeps its own number after the loop has moved on.
  for (int look = 1; look <= 3; look++)  // by how much it holds
    place(s, "res/sprs/building_drevan/building_cjshujia0" + std::to_string(look),
          [look](Canvas& c) { scriptureShelf(c, (look - 1) * 0.5); });
  turning(s, "beastdoor", [](Canvas& c, Facing f) { beastDoor(c, f, 0); });
  turning(s, "beastdoor_open", [](Canvas& c, Facing f) { beastDoor(c, f, 1); });
});

}  // namespace
}  // namespace Art::Furniture
