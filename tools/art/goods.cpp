// What orchards, gardens, wilds and workshops give.
#include "items.h"

namespace Art::Items {

namespace {

// Draws goods as small still lifes, one sprite for each name, and adds them to the sheet of items.
// Most of the work sits in the lambda of the Subject at the end, which calls add() with a name and
// a drawing function. Shapes used more than once are free functions such as three(), bundle() and
// sack(), while fruit, caps and jug are local lambdas that add a whole sprite from a few colors.
// Positions count from X in the middle and GROUND at the foot, with y growing downwards. Later
// shapes cover earlier ones, so the order of calls is the order of depth.
constexpr Color GREEN = 0x5f9040;

// Calls `one` for three things in front and behind.
void three(const std::function<void(double x, double y)>& one) {
  // The one behind comes first and the two in front may overlap it. Callers that paint several
  // shapes in `one` finish a whole thing before the next begins.
  one(X + 1, GROUND - 26), one(X - 15, GROUND - 10), one(X + 16, GROUND - 9);
}

// The leaves fan out around straight up, 0.8 radians apart: three stand at -0.8, 0 and 0.8 from
// it. Dividing by 2.0 keeps the fan centred for even counts too, with four at -1.2, -0.4, 0.4 and
// 1.2.
void sprig(Canvas& c, double x, double y, double size, Color color, int leaves = 3) {
  for (int i = 0; i < leaves; i++)
    leaf(c, x, y, size, -PI / 2 + (i - (leaves - 1) / 2.0) * 0.8, 0.34, color.light(0.12 * i), 1.1);
}

// `head` gets the place for the top of each of nine stems and paints whatever grows there.
void bundle(Canvas& c, Color stems, const std::function<void(double x, double y)>& head) {  // tied in the middle
  for (int i = 0; i < 9; i++) {
    double t = (i - 4) / 4.0;
    // t runs from -1 to 1. The stems are 14 wide to each side at the foot, drawn in to 3 at the
    // tie and 20 at the top, and odd ones stand 7 higher.
    c.move(X + t * 14, GROUND - 2)
        .curve(X + t * 3, GROUND - 16, X + t * 3, GROUND - 18, X + t * 20, GROUND - 38 - (i % 2) * 7)
        .stroke(LINE, 3.4)
        .stroke(stems.light(0.1 * (i % 3)), 2);
  }
  // A second loop, so that no stem crosses a head. (i - 4) * 5 equals t * 20 from above, and the
  // same 7 for odd stems keeps heads on their stems; change both loops together.
  for (int i = 0; i < 9; i++) head(X + (i - 4) * 5.0, GROUND - 40 - (i % 2) * 7);
  c.round(X - 9, GROUND - 21, 18, 6, 3).form(0xa8583a, SOLID);
}

// The petals are spread evenly over a full turn, whatever their number, and the heart goes last to
// hide where they meet.
void blossom(Canvas& c, double x, double y, double r, int petals, Color color, Color heart) {
  for (int i = 0; i < petals; i++) leaf(c, x, y, r, i * 2 * PI / petals, 0.42, color.light(0.1 * (i % 3)), 0.9);
  c.circle(x, y, r * 0.28).form(heart, {.line = 0.9, .light = 1.4, .ink = LINE});
}

void sack(Canvas& c, Color grain) {
  c.smooth({{X - 25, GROUND - 24},
            {X + 25, GROUND - 24},
            {X + 28, GROUND - 6},
            {X + 18, GROUND + 2},
            {X - 18, GROUND + 2},
            {X - 28, GROUND - 6}})
      .form(0xc8ac7c, SOFT);
  c.ellipse(X, GROUND - 26, 24, 10).form(grain, {.line = 1.6, .grain = 5, .ink = LINE});
  // Loose grains, lighter and darker by turns, keep within 19 and 6 of the middle so that they
  // stay on the heap, whose radii are 24 and 10.
  for (int i = 0; i < 20; i++)
    c.ellipse(X + c.random(-19, 19), GROUND - 27 + c.random(-6, 5), 2.5, 2)
        .fill(grain.mix(i % 2 ? grain.light(0.5) : grain.dark(0.3), 0.8));
}

void crystals(Canvas& c, Color color) {
  // The first entry names std::tuple, which gives the bare braces after it a type. The same form
  // with std::pair returns in many loops below. The smallest crystal is last and stands in front.
  for (auto [x, h, lean] :
       {std::tuple{-16.0, 26.0, -0.4}, {15.0, 24.0, 0.4}, {-5.0, 38.0, -0.08}, {7.0, 30.0, 0.16}, {0.0, 17.0, 0.0}})
    c.at(X + x, GROUND, 1, lean, [&] {
      // Drawn around its foot at 0, 0, so that `lean` tilts the crystal without lifting it off the
      // ground.
      c.polygon({{-6, 0}, {-7, -h * 0.7}, {0, -h}, {7, -h * 0.66}, {6, 0}}).form(color, SHINY);
      // The pale face shares the left edge and the tip with the crystal, which makes it look cut.
      c.polygon({{-6, 0}, {-7, -h * 0.7}, {0, -h}, {-1, -h * 0.6}, {-1, 0}}).fill(Color(0xffffff, 0.35));
    });
}

const Subject goods("items", [](Sheet& s) {
  // Adds a sprite of three equal fruits. `top` is called after each fruit with a point 0.8 * r
  // above its middle, so whatever it paints lies over the skin. The inner lambda takes its own
  // copies of r, color and top, as those are gone once this call returns.
  auto fruit = [&](const std::string& name, double r, Color color, std::function<void(Canvas&, double, double)> top) {
    add(s, name, [=](Canvas& c) {
      three([&](double x, double y) {
        c.ellipse(x, y, r, r * 0.9).form(color, SHINY);
        top(c, x, y - r * 0.8);
      });
    });
  };
  fruit("persimmon", 13, 0xf08424, [](Canvas& c, double x, double y) {
    // Four leaves a quarter turn apart; 0.78 turns them by about 45 degrees into a diagonal cross.
    for (int i = 0; i < 4; i++) leaf(c, x, y + 2, 9, i * PI / 2 + 0.78, 0.5, GREEN, 0.9);
  });
  fruit("greenplum", 11, 0x9cc84c, [](Canvas& c, double x, double y) {
    leaf(c, x, y, 13, -0.7, 0.34, GREEN, 1), c.move(x, y + 2).line(x - 1, y - 5).stroke(LINE, 1.8);
  });
  fruit("lychee", 11, 0xd83a48, [](Canvas& c, double x, double y) {
    // y is the point near the top of the fruit, not its middle, so 10 is added to spread the spots
    // around the middle.
    for (int i = 0; i < 12; i++)
      c.circle(x + c.random(-8, 8), y + 10 + c.random(-8, 7), 1.2).fill(Color(0x7a1420, 0.7));
    leaf(c, x, y, 12, -0.5, 0.3, 0x2f6a34, 1);
  });
  add(s, "chestnut", [](Canvas& c) {
    // 26 steps of 0.242 make about one full turn. The spines start in the middle, and the husk
    // painted next leaves 8 of their length showing at the sides and 7 above and below.
    for (int i = 0; i < 26; i++)
      c.move(X - 12, GROUND - 26)
          .line(X - 12 + std::cos(i * 0.242) * 23, GROUND - 26 + std::sin(i * 0.242) * 20)
          .stroke(0x7a8a30, 2);
    c.ellipse(X - 12, GROUND - 26, 15, 13).form(0xa8b048, SOLID);
    for (auto [x, y] : {std::pair{-14.0, -9.0}, {16.0, -22.0}, {13.0, -6.0}}) {
      c.smooth({{X + x - 11, GROUND + y + 3},
                {X + x - 7, GROUND + y - 8},
                {X + x, GROUND + y - 13},
                {X + x + 7, GROUND + y - 8},
                {X + x + 11, GROUND + y + 3},
                {X + x, GROUND + y + 8}})
          .form(0x8a4424, SHINY);
      c.ellipse(X + x, GROUND + y + 4, 8, 3).fill(0xd8b080);
    }
  });
  add(s, "cocoon", [](Canvas& c) {
    three([&](double x, double y) {
      // The cocoon behind stands at X + 1, so it leans the same way as the right one.
      c.at(x, y, 1, x > X ? 0.4 : -0.4, [&] {
        c.smooth({{-16, 0}, {-9, -9}, {9, -9}, {16, 0}, {9, 9}, {-9, 9}}).form(0xfaf6ea, SOFT);
        for (int i = -1; i <= 1; i++)
          c.move(-11, i * 4.5).curve(-3, i * 4.5 - 3, 4, i * 4.5 + 3, 11, i * 4.5).stroke(Color(0xb8a888, 0.8), 1.1);
      });
    });
  });
  add(s, "camphor", [](Canvas& c) {
    for (auto [x, y] : {std::pair{-15.0, -8.0}, {14.0, -8.0}, {0.0, -22.0}})
      c.round(X + x - 11, GROUND + y - 9, 22, 17, 4).form(0xf4faf8, SHINY);
    leaf(c, X + 8, GROUND - 30, 20, -0.5, 0.4, 0x3a7a44, 1.2),
        leaf(c, X + 8, GROUND - 30, 17, -1.8, 0.4, 0x5a9a50, 1.2);
  });
  add(s, "lacquer", [](Canvas& c) {
    c.move(X - 25, GROUND - 26)
        .curve(X - 22, GROUND + 5, X + 22, GROUND + 5, X + 25, GROUND - 26)
        .close()
        .form(0xa87c50, SOLID);
    // The rim hides the straight edge that close() drew across the tub, and the dark pool lies
    // inside the rim.
    c.ellipse(X, GROUND - 26, 25, 9).form(0xc89a68, SOLID), c.ellipse(X, GROUND - 25, 20, 6.5).form(0x5a1414, SHINY);
    limb(c, {{X + 4, GROUND - 28}, {X + 20, GROUND - 50}}, 4, 3).form(0x9a6c44, SOLID);
    c.move(X - 25, GROUND - 24).curve(X - 27, GROUND - 14, X - 21, GROUND - 12, X - 22, GROUND - 5).stroke(0x5a1414, 4);
  });
  add(s, "thunderwood", [](Canvas& c) {
    // Two logs lie below and the third is painted last, on top of them.
    for (auto [x, y] : {std::pair{-16.0, 0.0}, {4.0, 1.0}, {-6.0, -13.0}}) {
      limb(c, {{X + x, GROUND - 8 + y}, {X + x + 27, GROUND - 20 + y}}, 16, 15).form(0x463c50, SOLID);
      c.ellipse(X + x, GROUND - 8 + y, 7.4, 8.2).form(0x8a7898, SOLID);
      // The wide translucent stroke under the thin pale one reads as a glow around the spark.
      c.move(X + x + 8, GROUND - 16 + y)
          .line(X + x + 13, GROUND - 9 + y)
          .line(X + x + 17, GROUND - 18 + y)
          .line(X + x + 24, GROUND - 13 + y)
          .stroke(Color(0xa890ff, 0.7), 5)
          .stroke(0xf8f4ff, 1.7);
    }
  });
  // Flowers and what dyers want
  add(s, "rosepetals", [](Canvas& c) {
    // The loose petals lie first and the rose of three shrinking rings goes on top, each ring 0.12
    // lighter than the one around it.
    for (int i = 0; i < 26; i++)
      leaf(c, X + c.random(-22, 16), GROUND - c.random(0, 18), 13, c.random(0, 6), 0.56,
           Color(0xc82450).mix(0xf89ab0, c.random(0, 1)), 0.8);
    for (double r : {12.0, 8.0, 4.0})
      lobed(c, X + 4, GROUND - 25, r, r * 0.9, 6, 0.14)
          .form(Color(0xd83058).light(0.12 * (12 - r) / 4), {.line = 1.2, .ink = LINE});
  });
  add(s, "chrysanthemums",
      [](Canvas& c) { three([&](double x, double y) { blossom(c, x, y, 14, 15, 0xf0c02c, 0xd88a20); }); });
  add(s, "peonyroot", [](Canvas& c) {
    // A comma joins the root and its cut end into one statement, so both belong to the loop
    // without braces. The cut end has to follow the root to show.
    for (auto [y, lean] : {std::pair{-4.0, -6.0}, {-14.0, 4.0}, {-23.0, -3.0}})
      limb(c, {{X - 27, GROUND + y}, {X, GROUND + y - 5}, {X + 25, GROUND + y + lean}}, 10, 4).form(0xb88890, SOLID),
          c.ellipse(X - 27, GROUND + y, 4, 5).form(0xf4dcd4, SOLID);
    blossom(c, X + 15, GROUND - 31, 12, 8, 0xe8608c, 0xf8d040);
  });
  add(s, "orchids", [](Canvas& c) {
    // Five narrow leaves stand behind the flowers, 0.36 radians apart around straight up.
    for (int i = -2; i <= 2; i++) leaf(c, X, GROUND - 2, 40, -PI / 2 + i * 0.36, 0.1, 0x3a7048, 1);
    for (auto [x, y] : {std::pair{-14.0, -34.0}, {13.0, -30.0}, {0.0, -46.0}}) {
      for (double a : {-2.7, -1.57, -0.4, 0.5, 2.6}) leaf(c, X + x, GROUND + y, 13, a, 0.32, 0xe0f0b8, 1);
      c.circle(X + x, GROUND + y + 2, 3.4).form(0xb85aa0, SHINY);
    }
  });
  add(s, "goji", [](Canvas& c) {
    for (int i = 0; i < 17; i++)
      c.at(X + c.random(-21, 21), GROUND - c.random(2, 20), 1, c.random(-1.2, 1.2),
           [&] { c.ellipse(0, 0, 4.4, 7.4).form(0xe83420, SHINY); });
    leaf(c, X + 4, GROUND - 22, 20, -0.9, 0.3, GREEN, 1);
  });
  add(s, "reeds", [](Canvas& c) {
    // The head is centred on the x it gets and reaches from 9 above y to 5 below it, so it covers
    // the tip of its stem.
    bundle(c, 0xc8b478, [&](double x, double y) {
      c.round(x - 2.6, y - 9, 5.2, 14, 2.4).form(0x8a5a34, {.line = 1.2, .ink = LINE});
    });
  });
  add(s, "indigo", [](Canvas& c) {
    // The angle follows i and spreads evenly to 1.2 radians on both sides, while place, length and
    // color are random. The tie goes last over the leaves.
    for (int i = 0; i < 13; i++)
      leaf(c, X + c.random(-9, 9), GROUND - 4, c.random(28, 40), -PI / 2 + (i - 6) * 0.2, 0.3,
           Color(0x1f4a74).mix(0x7ab0c8, c.random(0, 1)), 1);
    c.round(X - 11, GROUND - 14, 22, 6, 3).form(0xa8583a, SOLID);
  });
  add(s, "safflower", [](Canvas& c) {
    three([&](double x, double y) {
      // Petals fan out to 1.2 radians on both sides of straight up, and the green base then covers
      // their lower ends.
      for (int i = 0; i < 13; i++) leaf(c, x, y, 17, -PI / 2 + (i - 6) * 0.2, 0.14, i % 2 ? 0xf0682c : 0xd82c20, 0.6);
      c.ellipse(x, y + 2, 8, 8).form(0x7a9848, SOLID);
    });
  });
  add(s, "gardenia", [](Canvas& c) {
    three([&](double x, double y) {
      c.ellipse(x, y, 8, 12).form(0xf09020, SHINY);
      for (double k : {-3.6, 0.0, 3.6}) c.move(x + k, y - 10).line(x + k, y + 9).stroke(Color(0x9a4c10, 0.7), 1.2);
      sprig(c, x, y - 10, 9, GREEN);
    });
  });
  add(s, "gromwell", [](Canvas& c) {
    // The middle root is last in the list because it stands in front. In each the leaves go before
    // the root, whose thick end hides where they join.
    for (double x : {-14.0, 13.0, 0.0}) {
      sprig(c, X + x, GROUND - 28, 17, 0x8aa084, 4);
      limb(c, {{X + x, GROUND - 28}, {X + x + 2, GROUND - 12}, {X + x - 4, GROUND + 3}}, 12, 2).form(0x7a2c7a, SOLID);
    }
  });
  // Crops
  add(s, "soybeans", [](Canvas& c) { sack(c, 0xe4cc7c); });
  add(s, "millet", [](Canvas& c) { sack(c, 0xecb43c); });
  add(s, "rapeseed", [](Canvas& c) { sack(c, 0x3c3028); });
  add(s, "ginger", [](Canvas& c) {
    for (auto [x, y, rx, ry] : {std::tuple{-15.0, -8.0, 13.0, 9.0},
                                {14.0, -7.0, 13.0, 9.0},
                                {0.0, -14.0, 14.0, 12.0},
                                {-9.0, -25.0, 8.0, 9.0},
                                {13.0, -21.0, 8.0, 8.0}}) {
      // The mark across each knob spans 0.7 of its radius to both sides, so it stays inside
      // whatever the size.
      c.ellipse(X + x, GROUND + y, rx, ry).form(0xe4bc78, SOLID);
      c.move(X + x - rx * 0.7, GROUND + y)
          .curve(X + x, GROUND + y - 3, X + x, GROUND + y - 3, X + x + rx * 0.7, GROUND + y)
          .stroke(Color(0x9a7034, 0.7), 1.2);
    }
  });
  add(s, "sugarcane", [](Canvas& c) {
    for (int i = 0; i < 5; i++) {
      // i / 3 is the layer and i % 3 the place in it, both whole numbers: three canes lie below
      // and two above. The fifth, i = 4, starts at X - 23, GROUND - 18.
      double y = GROUND - 5 - (i / 3) * 10 - (i % 3) * 3, x = X - 28 + (i % 3) * 5;
      limb(c, {{x, y}, {x + 48, y - 14}}, 8.5, 8).form(Color(0x8a3458).light(0.06 * i), SOLID),
          c.ellipse(x, y, 2.6, 4.2).form(0xf0e8b8, SOLID);
      // The joints follow the slope of the cane, which runs from x, y to x + 48, y - 14. At t =
      // 0.3 that is 14.4 along and 4.2 up.
      for (double t : {0.3, 0.65})
        c.move(x + 48 * t, y - 14 * t - 4).line(x + 48 * t + 1, y - 14 * t + 4).stroke(0xe8c8b0, 2);
    }
  });
  add(s, "grapes", [](Canvas& c) {
    // Rows of 5, 4, 3 and 2 grapes. Halving with 2.0 centres each row, so neighbouring rows are
    // shifted by half a grape, and a step of 11 with a radius of 6.4 makes the grapes overlap.
    for (int row = 0; row < 4; row++)
      for (int i = 0; i <= 4 - row; i++)
        c.circle(X + (i - (4 - row) / 2.0) * 11, GROUND - 33 + row * 9.5, 6.4)
            .form(Color(0x5a2c80).light(0.05 * row), SHINY);
    c.move(X, GROUND - 38).line(X + 2, GROUND - 50).stroke(0x6a4a30, 3),
        leaf(c, X + 1, GROUND - 42, 22, -0.4, 0.6, GREEN, 1.2);
  });
  add(s, "melon", [](Canvas& c) {
    c.ellipse(X - 5, GROUND - 17, 25, 19).form(0x4a9448, SHINY);
    // The stripes start and end 10 * k from the middle and bend out to 34 * k, which follows the
    // roundness of the melon.
    for (double k : {-0.7, -0.25, 0.25, 0.7})
      c.move(X - 5 + k * 10, GROUND - 35)
          .curve(X - 5 + k * 34, GROUND - 26, X - 5 + k * 34, GROUND - 8, X - 5 + k * 10, GROUND)
          .stroke(0x1c4824, 3);
    // The rind is painted over the lower edge of the slice.
    c.polygon({{X + 2, GROUND + 2}, {X + 32, GROUND + 2}, {X + 17, GROUND - 25}}).form(0xe84048, SOLID),
        c.rect(X + 2, GROUND - 1, 30, 5).form(0xb8dc98, SOLID);
    // The middle seed sits 6 higher. Comparing with 17 is exact here, as x comes straight from the
    // list.
    for (double x : {11.0, 17.0, 23.0}) c.ellipse(X + x, GROUND - 8 - (x == 17 ? 6 : 0), 1.5, 2.4).fill(0x1c1410);
  });
  add(s, "lotusroot", [](Canvas& c) {
    limb(c, {{X - 26, GROUND - 22}, {X + 22, GROUND - 34}}, 16, 15).form(0xe0c8a8, SOLID);
    c.move(X - 2, GROUND - 36).line(X, GROUND - 21).stroke(LINE, 2.2);
    for (auto [x, y] : {std::pair{-13.0, -9.0}, {14.0, -8.0}}) {
      c.circle(X + x, GROUND + y, 12).form(0xf4e8d4, SOLID);
      // Six holes a sixth of a turn apart and one more in the middle.
      for (int i = 0; i < 6; i++)
        c.circle(X + x + std::cos(i * PI / 3) * 6.4, GROUND + y + std::sin(i * PI / 3) * 6.4, 2).fill(0x8a6c50);
      c.circle(X + x, GROUND + y, 1.8).fill(0x8a6c50);
    }
  });
  add(s, "caltrops", [](Canvas& c) {
    three([&](double x, double y) {
      c.smooth({{x - 19, y - 8}, {x - 8, y - 3}, {x + 8, y - 3}, {x + 19, y - 8}, {x + 9, y + 8}, {x - 9, y + 8}})
          .form(0x4a2838, SHINY),
          c.ellipse(x, y - 1, 4, 2).fill(0xc8a890);
    });
  });
  // Mushrooms and rare herbs
  add(s, "lingzhi", [](Canvas& c) {
    limb(c, {{X - 8, GROUND}, {X - 2, GROUND - 18}, {X + 2, GROUND - 28}}, 7, 8).form(0x7a2818, SHINY);
    // Shrinking ovals from the rim inwards. The first, with q = 1, is the pale edge; the others go
    // from dark red towards orange as q falls, mixed by 0.18, 0.42 and 0.68.
    for (double q : {1.0, 0.82, 0.58, 0.32})
      c.ellipse(X + 2, GROUND - 30, 27 * q, 14 * q)
          .form(q == 1 ? Color(0xf4dca4) : Color(0x8a2414).mix(0xe87844, 1 - q),
                {.line = q == 1 ? 1.8 : 0.5, .light = 1.4, .ink = LINE});
  });
  // Adds three mushrooms, with a glow in the color of the cap behind them when `shines` is set.
  // The large one in the middle comes last.
  auto caps = [&](const std::string& name, Color cap, Color stem, Color dots, bool shines) {
    add(s, name, [=](Canvas& c) {
      if (shines) c.circle(X, GROUND - 20, 36).fillRound(X, GROUND - 20, 36, {{0, cap.alpha(0.6)}, {1, cap.alpha(0)}});
      for (auto [x, r] : {std::pair{-16.0, 10.0}, {16.0, 9.0}, {0.0, 15.0}}) {
        // Sizes scale with r. The stem reaches 1.2 * r and the cap starts at r, so the cap hides
        // the top of the stem: with r = 15 that is 18 against 15.
        c.round(X + x - r * 0.3, GROUND - r * 1.2, r * 0.6, r * 1.2, 3).form(stem, SOLID);
        c.move(X + x - r, GROUND - r)
            .curve(X + x - r, GROUND - r * 2.5, X + x + r, GROUND - r * 2.5, X + x + r, GROUND - r)
            .close()
            .form(cap, SHINY);
        for (auto [dx, dy] : {std::pair{-0.45, 1.35}, {0.4, 1.3}, {0.0, 1.75}})
          c.circle(X + x + dx * r, GROUND - dy * r, r * 0.14).fill(dots);
      }
    });
  };
  caps("glowcap", 0x3cb4ec, 0xd0f6ff, 0xffffff, true);
  caps("redcap", 0xd82820, 0xf4ecd8, 0xfffaf0, false);
  add(s, "ginsengroot", [](Canvas& c) {
    // Arms and legs come before the body, so that it covers the places where they join.
    for (double side : {-1.0, 1.0}) {
      limb(c, {{X + side * 5, GROUND - 32}, {X + side * 17, GROUND - 26}, {X + side * 25, GROUND - 34}}, 8, 1.5)
          .form(0xe0b878, SOLID);
      limb(c, {{X + side * 4, GROUND - 18}, {X + side * 10, GROUND - 6}, {X + side * 9, GROUND + 4}}, 10, 1.5)
          .form(0xe0b878, SOLID);
    }
    c.smooth(
         {{X - 9, GROUND - 37}, {X + 9, GROUND - 37}, {X + 10, GROUND - 18}, {X, GROUND - 11}, {X - 10, GROUND - 18}})
        .form(0xe8c488, SOLID);
    for (double y : {-31.0, -25.0, -19.0})
      c.move(X - 7, GROUND + y).line(X + 7, GROUND + y + 1).stroke(Color(0x9a7034, 0.7), 1.1);
    c.move(X - 10, GROUND - 28).line(X + 10, GROUND - 30).stroke(0xd83028, 2.6), sprig(c, X, GROUND - 37, 15, GREEN, 5);
  });
  add(s, "snowlotus", [](Canvas& c) {
    c.circle(X, GROUND - 22, 34).fillRound(X, GROUND - 22, 34, {{0, Color(0xd0f0ff, 0.7)}, {1, Color(0xd0f0ff, 0)}});
    // The middle petal is 33 long and the outermost 26, spread to 1.35 radians on both sides. The
    // mix grows by 0.1 per petal, from the base color to white at the last.
    for (int i = 0; i < 11; i++)
      leaf(c, X, GROUND - 8, 33 - std::abs(i - 5) * 1.4, -PI / 2 + (i - 5) * 0.27, 0.3,
           Color(0xe4eccc).mix(0xffffff, 0.1 * i), 1.1);
    lobed(c, X, GROUND - 18, 9, 7, 9, 0.12).form(0x7a4a80, SOLID);
  });
  add(s, "flamegrass", [](Canvas& c) {
    c.circle(X, GROUND - 22, 36).fillRound(X, GROUND - 22, 36, {{0, Color(0xff9a30, 0.55)}, {1, Color(0xff6020, 0)}});
    // Blades shorten from 42 in the middle to 30 at the edges. i % 4 repeats four shades, so
    // neighbours differ.
    for (int i = 0; i < 11; i++)
      leaf(c, X + (i - 5) * 1.5, GROUND - 4, 42 - std::abs(i - 5) * 2.4, -PI / 2 + (i - 5) * 0.16, 0.14,
           Color(0xb82014).mix(0xf8a030, (i % 4) * 0.3), 1);
    c.round(X - 10, GROUND - 15, 20, 6, 3).form(0x7a3a24, SOLID);
  });
  add(s, "swordgrass", [](Canvas& c) {
    // Foot and tilt both grow with the distance from the middle blade, which spreads them like a
    // fan; the band then holds them at the foot.
    for (int i = 0; i < 7; i++)
      c.at(X + (i - 3) * 2.4, GROUND - 2, 1, (i - 3) * 0.17, [&] {
        c.polygon({{-3.4, 0}, {-3.4, -36}, {0, -48}, {3.4, -36}, {3.4, 0}}).form(i % 2 ? 0xc8dce8 : 0x9ab8c0, SHINY);
      });
    c.round(X - 11, GROUND - 14, 22, 6, 3).form(0x6a4a70, SOLID);
  });
  // From mines
  add(s, "salt", [](Canvas& c) {
    // The heap carries grain in its form, and the small squares on top add lighter and darker
    // crystals.
    c.smooth(
         {{X - 29, GROUND + 2}, {X - 14, GROUND - 18}, {X, GROUND - 28}, {X + 14, GROUND - 18}, {X + 29, GROUND + 2}})
        .form(0xf6f8fa, {.line = 1.8, .light = 1, .grain = 6, .ink = LINE});
    for (int i = 0; i < 12; i++)
      c.rect(X + c.random(-22, 20), GROUND - c.random(0, 16), 4, 4).fill(Color(i % 2 ? 0xffffff : 0xb8ccd8, 0.9));
  });
  add(s, "sulfur", [](Canvas& c) { crystals(c, 0xf0dc28); });
  add(s, "cinnabar", [](Canvas& c) { crystals(c, 0xc81c30); });
  // From beasts
  add(s, "milk", [](Canvas& c) {
    c.smooth({{X - 13, GROUND - 40},
              {X + 13, GROUND - 40},
              {X + 24, GROUND - 18},
              {X + 16, GROUND + 2},
              {X - 16, GROUND + 2},
              {X - 24, GROUND - 18}})
        .form(0xb87c54, SOFT);
    c.ellipse(X, GROUND - 40, 15, 6).form(0xd09a70, SOLID), c.ellipse(X, GROUND - 40, 11.5, 4.2).fill(0xfdfaf2);
    // The spill begins at the right edge of the milk and uses its color, so the two read as one.
    c.move(X + 11, GROUND - 40)
        .curve(X + 19, GROUND - 32, X + 12, GROUND - 26, X + 15, GROUND - 19)
        .stroke(0xfdfaf2, 4.4);
  });
  add(s, "wool", [](Canvas& c) {
    // The two lower tufts come first and the larger one rests on them. The curls are open arcs
    // placed at random near the middle of each tuft.
    for (auto [x, y, r] : {std::tuple{-14.0, -10.0, 15.0}, {14.0, -10.0, 15.0}, {0.0, -22.0, 17.0}}) {
      lobed(c, X + x, GROUND + y, r, r * 0.84, 9, 0.14).form(0xf6f0e2, SOFT);
      for (int i = 0; i < 4; i++)
        c.arc(X + x + c.random(-8, 8), GROUND + y + c.random(-6, 6), 4, 0.4, 4.6).stroke(Color(0xb8a888, 0.8), 1.2);
    }
  });
  add(s, "silkrolls", [](Canvas& c) {
    // The color is deduced as a plain int from the number, so it has to be wrapped in Color before
    // dark() can be called. The rolls are painted from the lowest up.
    for (auto [y, color] : {std::pair{-6.0, 0xe8a8c4}, {-17.0, 0xf0d0e4}, {-28.0, 0xd8b8f0}}) {
      c.round(X - 27, GROUND + y - 5, 54, 12, 5).form(color, SHINY);
      c.ellipse(X + 25, GROUND + y + 1, 3.6, 5).form(Color(color).dark(0.16), SOLID);
    }
    // The loose end has the color of the lowest roll and starts on it, so keep it in step with the
    // first entry above.
    c.smooth({{X - 22, GROUND - 6}, {X - 2, GROUND - 4}, {X - 4, GROUND + 6}, {X - 24, GROUND + 5}})
        .form(0xe8a8c4, SHINY);
  });
  add(s, "musk", [](Canvas& c) {
    c.smooth({{X - 17, GROUND - 24},
              {X - 6, GROUND - 35},
              {X + 6, GROUND - 35},
              {X + 17, GROUND - 24},
              {X + 19, GROUND - 6},
              {X, GROUND + 3},
              {X - 19, GROUND - 6}})
        .form(0x6a3c28, SOFT);
    // The second move() lifts the pen, so one stroke paints both ends of the string.
    c.round(X - 9, GROUND - 38, 18, 7, 3).form(GREEN, SOLID), c.move(X - 7, GROUND - 38)
                                                                  .line(X - 12, GROUND - 49)
                                                                  .move(X + 7, GROUND - 38)
                                                                  .line(X + 12, GROUND - 49)
                                                                  .stroke(0xd8b078, 2.6);
    for (double x : {-11.0, 3.0})
      c.move(X + x, GROUND - 44)
          .curve(X + x + 8, GROUND - 52, X + x - 2, GROUND - 58, X + x + 7, GROUND - 64)
          .stroke(Color(0xffe8c0, 0.6), 2.4);
  });
  add(s, "feathers", [](Canvas& c) {
    // Quill ends meet near the foot, with the outer feathers tilted by half a radian and the
    // upright one in front. The color is an int here as well and is wrapped below for dark().
    for (auto [x, lean, color] : {std::tuple{-13.0, -0.5, 0x3a8a98}, {13.0, 0.5, 0xd8c8a0}, {0.0, 0.0, 0x2f9a6a}})
      c.at(X + x, GROUND - 2, 1, lean, [&] {
        c.smooth({{-7, -16}, {-9, -34}, {0, -52}, {9, -34}, {7, -16}, {0, -10}}).form(color, SOFT);
        c.move(0, 0).line(0, -48).stroke(0xf4ecd8, 1.9);
        for (double y : {-20.0, -28.0, -36.0})
          c.move(0, y).line(-7, y - 6).move(0, y).line(7, y - 6).stroke(Color(color).dark(0.4), 1);
      });
  });
  add(s, "tigerbone", [](Canvas& c) {
    // Here 0, 0 is the middle of the bone, unlike the shapes that tilt around their foot, so the
    // two cross at their centres.
    for (double lean : {0.5, -0.5})
      c.at(X, GROUND - 18, 1, lean, [&] {
        c.rect(-25, -4.4, 50, 8.8).form(0xf0e0b8, SOLID);
        // Two knobs at each end, painted after the shaft to cover its square corners.
        for (double sx : {-1.0, 1.0})
          for (double sy : {-1.0, 1.0}) c.circle(sx * 26, sy * 5, 6.4).form(0xf0e0b8, SOLID);
        for (double x : {-12.0, 0.0, 12.0}) c.move(x, -4).curve(x + 3, 0, x - 2, 1, x + 2, 4).stroke(0xc87830, 2.4);
      });
  });
  // From workshops
  add(s, "tofu", [](Canvas& c) {
    c.round(X - 31, GROUND - 6, 62, 9, 3).form(0xb88a58, SOLID);
    for (auto [x, y] : {std::pair{-25.0, -7.0}, {2.0, -7.0}, {-12.0, -24.0}}) {
      // l and b are the left and lower edges of the front face. The top face is shifted 6 right
      // and 7 up, and the third block, 17 higher, rests on the tops of the other two.
      double l = X + x, b = GROUND + y;
      c.polygon({{l, b - 16}, {l + 6, b - 23}, {l + 29, b - 23}, {l + 23, b - 16}}).form(0xffffff, SOFT),
          c.rect(l, b - 16, 23, 16).form(0xf8f4e8, SOFT);
    }
  });
  add(s, "sugar", [](Canvas& c) {
    // Lumps grow lighter away from the middle by 0.01 for each unit of x, so the one at 19 gets
    // 0.19.
    for (auto [x, y] : {std::pair{-18.0, -7.0}, {1.0, -8.0}, {19.0, -6.0}, {-8.0, -20.0}, {11.0, -21.0}})
      c.round(X + x - 10, GROUND + y - 7, 20, 14, 3).form(Color(0x9a4c24).light(0.05 * std::abs(x) / 5), SHINY);
  });
  // Adds a jug with a sign on its label. `text` is copied as a bare pointer, so pass a literal or
  // something else that outlives the drawing.
  auto jug = [&](const std::string& name, Color clay, Color label, const char* text) {
    add(s, name, [=](Canvas& c) {
      c.smooth({{X - 9, GROUND - 42},
                {X + 9, GROUND - 42},
                {X + 23, GROUND - 24},
                {X + 18, GROUND + 2},
                {X - 18, GROUND + 2},
                {X - 23, GROUND - 24}})
          .form(clay, SHINY);
      c.round(X - 11, GROUND - 50, 22, 10, 4).form(label, SOFT);
      c.polygon({{X, GROUND - 33}, {X + 14, GROUND - 19}, {X, GROUND - 5}, {X - 14, GROUND - 19}})
          .form(label, {.line = 1.3, .light = 0.4, .ink = LINE});
      // The sign uses the same middle, X and GROUND - 19, as the diamond behind it; move them
      // together.
      c.text(text, X, GROUND - 19, 17, "LXGW WenKai").fill(0x2a1410);
    });
  };
  jug("rapeoil", 0x5a4a30, 0xe8b830, "油"), jug("plumwine", 0x8ab0a0, 0xa0d060, "梅");
  add(s, "brick", [](Canvas& c) {
    // The second row is shifted by 14, half a brick, to bridge the joint below. Rows are 13 apart
    // for a front 12 high.
    for (auto [x, y] : {std::pair{-28.0, 0.0}, {0.0, 0.0}, {-14.0, -13.0}, {-14.0, -26.0}}) {
      double l = X + x, b = GROUND + y;
      c.polygon({{l, b - 12}, {l + 7, b - 18}, {l + 35, b - 18}, {l + 28, b - 12}}).form(0xa8b0b6, SOLID),
          c.rect(l, b - 12, 28, 12).form(0x7c868e, SOLID);
    }
  });
  add(s, "porcelain", [](Canvas& c) {
    c.smooth({{X - 7, GROUND - 50},
              {X + 7, GROUND - 50},
              {X + 5, GROUND - 40},
              {X + 21, GROUND - 22},
              {X + 11, GROUND + 2},
              {X - 11, GROUND + 2},
              {X - 21, GROUND - 22},
              {X - 5, GROUND - 40}})
        .form(0xf4f8fa, SHINY);
    for (int i = 0; i < 5; i++) leaf(c, X, GROUND - 20, 11, i * 2 * PI / 5, 0.34, 0x2a62b0);
    // Two bands in one path, one near the foot and one at the neck, so that a single stroke paints
    // both.
    c.move(X - 11, GROUND - 4)
        .line(X + 11, GROUND - 4)
        .move(X - 6, GROUND - 41)
        .line(X + 6, GROUND - 41)
        .stroke(0x2a62b0, 2.4);
  });
  add(s, "jadependant", [](Canvas& c) {
    c.move(X, GROUND - 56).line(X, GROUND - 38).stroke(LINE, 4).stroke(0xd83030, 2.4);
    // A ring made from strokes without a fill, so its hole stays open. Each stroke is narrower
    // than the last, which leaves a dark outline, the jade and a pale line along its middle.
    c.circle(X, GROUND - 24, 16).stroke(LINE, 13).stroke(0x70d0a0, 9.4).stroke(Color(0xd8ffe8, 0.6), 2.6);
    for (double x : {-4.0, 0.0, 4.0}) c.move(X, GROUND - 8).line(X + x, GROUND + 6).stroke(0xd83030, 2.2);
  });
  add(s, "curedmeat", [](Canvas& c) {
    c.rect(X - 30, GROUND - 52, 60, 5).form(0x9a6c44, SOLID);
    // Each piece hangs from its own string, which starts at the pole and ends 1 below the top of
    // the meat, so that the meat covers the end.
    for (double x : {-18.0, 0.0, 18.0}) {
      c.move(X + x, GROUND - 48).line(X + x, GROUND - 40).stroke(LINE, 1.8);
      c.smooth({{X + x - 6, GROUND - 41},
                {X + x + 6, GROUND - 41},
                {X + x + 8, GROUND - 12},
                {X + x, GROUND - 2},
                {X + x - 8, GROUND - 12}})
          .form(0x9a3428, SHINY);
      for (double k : {-3.0, 3.0}) c.move(X + x + k, GROUND - 38).line(X + x + k, GROUND - 10).stroke(0xf0c8a0, 2.2);
    }
  });
});

}  // namespace
}  // namespace Art::Items
