// Low plants. Crops have four pictures: "_young", the grown plant, "_ripe" and "_cut".
#include "plants.h"

namespace Art::Plants {

// Two edges meet in one tip at (x + bend, y - length). The blade leans mostly near its top, since
// at 0.8 of the length the guiding point has gone just 0.4 of the bend.
void blade(Canvas& c, double x, double y, double length, double bend, double width, Color color) {
  c.move(x - width, y).curve(x - width * 0.6, y - length * 0.4, x + bend * 0.4, y - length * 0.8, x + bend, y - length);
  c.curve(x + bend * 0.5 + width, y - length * 0.7, x + width, y - length * 0.3, x + width, y).close().fill(color);
}

// Goes from the back to the front: as t rises from 0 towards 1, roots move from GROUND - 4 to
// GROUND + 2 and colours grow lighter, so later blades stand out against earlier ones. Blades tend
// to lean away from the middle, and those at the rim are 30 percent shorter. spread is a divisor
// and must not be 0.
void grass(Canvas& c, Color dark, Color light, int count, double spread, double length) {
  for (int i = 0; i < count; i++) {
    double t = i / double(count), x = X + c.random(-1, 1) * spread;
    blade(c, x, GROUND + t * 6 - 4, length * c.random(0.6, 1.1) * (1 - 0.3 * std::abs(x - X) / spread),
          (x - X) * 0.5 + c.random(-9, 9), c.random(1.3, 2.3),
          dark.mix(light, std::clamp(t * 0.5 + c.random(0, 0.5), 0.0, 1.0)));
  }
}

// The second ring is 0.7 of the size, turned by half a petal and paler, so it shows in the gaps of
// the first. The sine makes petals that point up lighter than those that point down.
void flower(Canvas& c, double x, double y, double r, int petals, Color color, Color heart) {
  for (int ring = 0; ring < 2; ring++) {
    for (int i = 0; i < petals; i++) {
      double a = (i + ring * 0.5) * 2 * PI / petals;
      leaf(c, x, y, r * (1 - 0.3 * ring), a, 0.42, color.mix(0xffffff, 0.25 * ring + 0.12 * std::sin(-a)), 0.5);
    }
  }
  c.ellipse(x, y, r * 0.27, r * 0.24).fill(heart);
}

void bush(Canvas& c, const Leaves& leaves, Color berries) {
  c.shadow(X + 5, GROUND, 46, 9, 0.36);
  struct Place {
    double x, y, r;
  };
  std::vector<Place> places{{X, GROUND - 44, 25},      {X - 22, GROUND - 32, 22}, {X + 23, GROUND - 33, 22},
                            {X - 12, GROUND - 20, 22}, {X + 13, GROUND - 19, 23}, {X - 32, GROUND - 16, 14},
                            {X + 33, GROUND - 15, 14}};
  // The dark backing of the whole bush, 2.5 larger than the tufts, is finished first; in one loop
  // with them it would cover neighbours already drawn.
  for (const Place& p : places) c.ellipse(p.x + 1, p.y + 2, p.r + 2.5, p.r * 0.84 + 2.5).fill(leaves.dark.dark(0.6));
  for (const Place& p : places) tuft(c, p.x, p.y, p.r, p.r * 0.84, leaves, (GROUND - p.y) / 50);
  // A colour with alpha 0 means no berries, which is how the plain bush and the azalea call this.
  if (berries.a <= 0) return;
  for (int i = 0; i < 16; i++)
    c.circle(X + c.random(-36, 36), GROUND - c.random(10, 56), 3.2).form(berries, {.line = 0.9, .light = 1.6});
}

// Two rows of plants.
void field(Canvas& c, Crop crop, Stage stage) {
  // The far row comes first, so that the near one overlaps it. The rows are shifted by 4 against
  // each other: before the random part, plants stand at X - 31, X - 2 and X + 27 behind, and at X
  // - 27, X + 2 and X + 31 in front.
  for (int row = 0; row < 2; row++) {
    double y = GROUND - 26 + row * 25;
    c.shadow(X, y + 1, 54, 9, 0.36);
    for (int i = 0; i < 3; i++) crop(c, X + (i - 1) * 29 + c.random(-3, 3) + row * 4 - 2, y + c.random(-2, 2), stage);
  }
}

// Stands 1.8 r tall above y, so 23.4 for r = 13. The stem goes first because its top, at y - r, is
// hidden by the cap, whose rim lies lower.
void mushroom(Canvas& c, double x, double y, double r, Color cap) {
  c.smooth({{x - r * 0.3, y - r}, {x + r * 0.3, y - r}, {x + r * 0.4, y}, {x - r * 0.4, y}})
      .form(0xf0e4cc, {.line = 1.3});
  c.move(x - r, y - r * 0.9).curve(x - r, y - r * 2.1, x + r, y - r * 2.1, x + r, y - r * 0.9);
  c.curve(x + r * 0.5, y - r * 0.6, x - r * 0.5, y - r * 0.6, x - r, y - r * 0.9)
      .close()
      .form(cap, {.line = 1.5, .light = 1.3});
}

namespace {

void cereal(Canvas& c, double x, double y, Stage stage, Color green, Color gold) {
  Color color = stage == RIPE ? gold : stage == CUT ? gold.dark(0.1) : green;
  double length = stage == YOUNG ? 16 : stage == CUT ? 9 : 46;
  for (int i = 0; i < (stage == YOUNG ? 5 : 9); i++) {
    double bend = stage == CUT ? c.random(-1, 1) : c.random(-12, 12), root = x + c.random(-5, 5),
           l = length * c.random(0.85, 1.1);
    blade(c, root, y, l, bend, 1.5, color.mix(i % 2 ? color.light(0.3) : color.dark(0.3), 0.6));
    if (stage != RIPE || i % 2) continue;
    // Even blades bear ears, 5 of the 9. Six pairs of grains run from 8 above the tip of the blade
    // to 5 below it, so the ear hides the tip.
    for (int k = 0; k < 6; k++) {
      for (double side : {-1.0, 1.0})
        leaf(c, root + bend + bend * k * 0.04, y - l + k * 2.6 - 8, 6, -PI / 2 + side * 0.5 + bend * 0.05, 0.32,
             gold.light(0.25), 0.5);
    }
  }
}

void wheat(Canvas& c, double x, double y, Stage stage) { cereal(c, x, y, stage, 0x6f9a3a, 0xdba93c); }

void rice(Canvas& c, double x, double y, Stage stage) {
  // Ripe rice passes GROWN on, so cereal() gives it green leaves without upright ears; the hanging
  // ears are added below.
  cereal(c, x, y, stage == RIPE ? GROWN : stage, 0x5f9c48, 0xc9b45a);
  if (stage != RIPE) return;
  for (int i = 0; i < 5; i++) {
    double bend = (i - 2) * 7, top = y - 46;
    c.move(x, y - 20).curve(x, y - 40, x + bend, top - 6, x + bend * 2, top + 10).stroke(0x8a9a3a, 1.1);
    // k * k makes the grains fall faster towards the end: from top - 2 at k = 0 to about top + 8
    // at k = 6, close to the bowed stalk.
    for (int k = 0; k < 7; k++)
      c.ellipse(x + bend + bend * k / 7.0, top - 2 + k * k * 0.28, 1.7, 2.4).fill(k % 2 ? 0xf0d070 : 0xd0a83c);
  }
}

void cabbage(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.ellipse(x, y - 2, 5, 3).form(0xb8c890, {.line = 1}));
  double size = stage == YOUNG ? 8 : stage == GROWN ? 14 : 19;
  // Rings go from the outside in, with 7, 6 and 5 leaves, smaller and paler, so the inner ones lie
  // on top.
  for (int ring = 0; ring < 3; ring++) {
    for (int i = 0; i < 7 - ring; i++) {
      // Subtracting half the highest index centres the ring on straight up: in ring 0, i - 3 runs
      // from -3 to 3, and the outermost leaves, 1.86 radians from upright, hang below level.
      double a = -PI / 2 + (i - (6 - ring) / 2.0) * (0.62 - 0.1 * ring);
      double r = size * (1.05 - ring * 0.22);
      leaf(c, x, y, r * 1.3, a, 0.42, Color(0x3f7a35).mix(0xbfdc8a, 0.22 + ring * 0.3 + 0.08 * (i % 2)), 0.9);
    }
  }
  if (stage == RIPE) c.ellipse(x, y - size * 0.62, size * 0.55, size * 0.5).form(0xd8ecaa, {.line = 1, .light = 1.2});
}

void radish(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.ellipse(x, y - 1, 6, 3).fill(Color(0x3a2a1c, 0.6)));
  if (stage == RIPE) c.ellipse(x, y - 5, 8, 7.5).form(0xf3e9ee, {.line = 1.2, .light = 1.2});
  double length = stage == YOUNG ? 13 : 28;
  for (int i = 0; i < 7; i++) {
    double a = -PI / 2 + (i - 3) * 0.33;
    leaf(c, x, y - (stage == RIPE ? 10 : 2), length * c.random(0.85, 1.1), a, 0.2,
         Color(0x35702c).mix(0x8dc060, c.random(0, 1)), 0.8);
  }
}

void pumpkin(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.move(x - 6, y).curve(x, y - 5, x + 4, y, x + 9, y - 3).stroke(0x7a6a38, 2));
  for (int i = 0; i < (stage == YOUNG ? 3 : 7); i++) {
    double a = i * 0.9, r = stage == YOUNG ? 6 : 15;
    leaf(c, x + std::cos(a) * r * 0.4, y - 6 + std::sin(a) * r * 0.3, r, a, 0.6,
         Color(0x2f6428).mix(0x86b455, c.random(0.1, 0.9)), 0.9);
  }
  if (stage == GROWN) flower(c, x + 4, y - 14, 6, 5, 0xf0b030, 0xb06a18);
  if (stage != RIPE) return;
  // The middle lobe comes last so that it lies in front of the two side ones.
  for (double side : {-1.0, 1.0, 0.0})
    c.ellipse(x + side * 7, y - 9, side == 0 ? 7 : 8.5, 10).form(0xe08a28, {.line = 1.4, .light = 1.3});
  c.move(x, y - 18).line(x + 2, y - 24).stroke(0x4f6a28, 3);
}

void cotton(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.move(x, y).line(x + 1, y - 10).stroke(0x6a5030, 2));
  double height = stage == YOUNG ? 14 : 42;
  c.move(x, y).line(x + 1, y - height).stroke(0x5a6a34, 2);
  for (int i = 0; i < (stage == YOUNG ? 4 : 11); i++) {
    double t = c.random(0.25, 1), side = i % 2 ? 1 : -1;
    leaf(c, x, y - height * t, 13 - 4 * t, -PI / 2 + side * c.random(0.6, 1.6), 0.45,
         Color(0x3a6a30).mix(0x8ab460, c.random(0, 1)), 0.7);
  }
  if (stage != RIPE) return;
  for (int i = 0; i < 6; i++) {
    double px = x + c.random(-13, 13), py = y - c.random(14, 46);
    lobed(c, px, py, 5.5, 5, 4, 0.2).form(0xfbfaf4, {.line = 1, .light = 0.8});
  }
}

void tea(Canvas& c, double x, double y, Stage stage) {
  double size = stage == YOUNG ? 8 : 17;
  c.ellipse(x + 1, y - size * 0.7 + 2, size + 1.5, size * 0.86 + 1.5).fill(0x0e2412);
  // Picking leaves the bush standing, so CUT keeps the full size of 17 and differs from GROWN by a
  // duller green; the pale young shoots belong to RIPE.
  tuft(c, x, y - size * 0.7, size, size * 0.86, {0x1f4a26, stage == CUT ? 0x5a8040 : 0x7fae50, 7, 0.3}, 0.5);
  if (stage != RIPE) return;
  for (int i = 0; i < 14; i++)
    leaf(c, x + c.random(-14, 14), y - c.random(12, 28), 7, -PI / 2 + c.random(-0.6, 0.6), 0.3, 0xc4e27a, 0.5);
}

void ginseng(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.ellipse(x, y - 1, 6, 3).fill(Color(0x3a2a1c, 0.6)));
  double height = stage == YOUNG ? 12 : 30;
  for (int stem = -1; stem <= 1; stem++) {
    // The middle stem rises to 1.05 of the height, the outer two to 0.8 and half the height
    // sideways: for a grown plant of 30, that is 31.5, and 24 with 15 to the left and right.
    double px = x + stem * height * 0.5, py = y - height * (stem ? 0.8 : 1.05);
    c.move(x, y).curve(x, y - height * 0.5, px, py + 6, px, py).stroke(0x5a7a3a, 1.6);
    for (int i = 0; i < 5; i++)
      leaf(c, px, py, height * 0.42, -PI / 2 + (i - 2) * 0.75, 0.24, Color(0x2f7040).mix(0x9ad080, c.random(0.2, 0.9)),
           0.7);
  }
  if (stage != RIPE) return;
  for (int i = 0; i < 9; i++)
    c.circle(x + c.random(-5, 5), y - height - 7 + c.random(-4, 4), 2.4).form(0xd83a2c, {.line = 0.8, .light = 1.5});
}

void spiritHerb(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(blade(c, x, y, 8, 1, 2, 0x3f8a80));
  double length = stage == YOUNG ? 12 : 34;
  if (stage == RIPE) {
    c.circle(x, y - 24, 24).fillRound(x, y - 24, 24, {{0, Color(0x9af8e0, 0.5)}, {1, Color(0x9af8e0, 0)}});
  }
  for (int i = 0; i < 6; i++)
    leaf(c, x, y, length * c.random(0.85, 1.1), -PI / 2 + (i - 2.5) * 0.36, 0.16,
         Color(0x1f7a78).mix(0xa2f0cc, c.random(0.1, 0.9)), 0.8);
  if (stage == RIPE) flower(c, x, y - length - 2, 8, 6, 0xd8b4ff, 0xfff0a0);
}

// stage counts from 0 to 4 in the order of lotusStages and is not a Stage: 2 floating leaves, 5
// leaves, a bud, an open flower, and the flower with its glow and dew.
void lotus(Canvas& c, int stage) {
  for (int i = 0; i < (stage == 0 ? 2 : 5); i++) {
    double x = X + c.random(-34, 34), y = GROUND - 12 + c.random(-14, 6);
    c.ellipse(x, y, 19, 9).form(Color(0x2f6a48).mix(0x7fb070, c.random(0, 0.7)), {.line = 1.4});
    c.move(x, y).line(x + 12, y - 4).stroke(0x1c4a32, 1.2);
  }
  if (stage < 2) return;
  if (stage == 4)
    c.circle(X, GROUND - 26, 34).fillRound(X, GROUND - 26, 34, {{0, Color(0x9af8e0, 0.6)}, {1, Color(0x9af8e0, 0)}});
  // The same 9 petals make bud and flower: at 0.09 the outermost lean 0.36 radians from upright,
  // at 0.36 they lean 1.44 and lie almost level.
  double spread = stage == 2 ? 0.09 : 0.36;
  for (int i = 0; i < 9; i++)
    leaf(c, X, GROUND - 14, 25, -PI / 2 + (i - 4) * spread, 0.3, Color(0xe87aa0).mix(0xfff0f4, c.random(0.2, 0.9)),
         0.9);
  if (stage == 4) c.circle(X, GROUND - 27, 5).form(0x8af0e0, {.line = 1.2, .light = 1.5});
}

void hemp(Canvas& c, double x, double y, Stage stage) {
  double height = stage == YOUNG ? 16 : stage == CUT ? 8 : 52;
  c.move(x, y).line(x, y - height).stroke(0x5a7038, 2.2);
  if (stage == CUT) return;
  // A step of 0.37 gives 3 tiers of leaves, at 0.25, 0.62 and 0.99; a step of 0.15 gives 6, the
  // last at 1. The limit of 1.01 keeps that last one despite rounding.
  for (double t = 0.25; t <= 1.01; t += stage == YOUNG ? 0.37 : 0.15) {
    for (int i = -2; i <= 2; i++) {
      double spread = i * 0.55;
      leaf(c, x, y - height * t, (16 - std::abs(i) * 3) * (stage == YOUNG ? 0.6 : 1.15 - 0.4 * t), -PI / 2 + spread,
           0.13, Color(0x2f6030).mix(stage == RIPE ? 0xd0c868 : 0x90c068, c.random(0.1, 0.9)), 0.5);
    }
  }
}

const Subject plants("plants", [](Sheet& s) {
  s.unit = CELL * VIEW_SCALE;
  const std::string folder = "res/sprs/plant/";
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.add(folder + name, W, H, {X, GROUND}, std::move(draw));
  };
  struct Kind {
    const char* name;
    Crop crop;
  };
  for (const Kind& kind : {Kind{"wheat", wheat},
                           {"rice", rice},
                           {"cabbage", cabbage},
                           {"radish", radish},
                           {"pumpkin", pumpkin},
                           {"cotton", cotton},
                           {"tea", tea},
                           {"ginseng", ginseng},
                           {"magicherb", spiritHerb},
                           {"hemp", hemp}}) {
    for (auto [stage, suffix] : {std::pair{YOUNG, "_young"}, {GROWN, ""}, {RIPE, "_ripe"}, {CUT, "_cut"}}) {
      // stage is a structured binding, which cannot be captured plainly before C++20, so it is
      // copied under its own name. kind is copied as well, since the list it refers to ends with
      // the loop.
      add(std::string(kind.name) + suffix, [kind, stage = stage](Canvas& c) { field(c, kind.crop, stage); });
    }
  }
  // The flowers and the mushroom use the number; the others get the same drawing call under three
  // names, so any difference between their looks comes from c.random().
  for (int look = 1; look <= 3; look++) {
    std::string n = std::to_string(look);
    add("bush" + n, [](Canvas& c) { bush(c, {0x224a22, 0x8cba58}, {0, 0}); });
    add("berries" + n, [](Canvas& c) { bush(c, {0x2a4f24, 0x86a850}, 0xc8372c); });
    add("azalea" + n, [](Canvas& c) {
      bush(c, {0x2a4f2c, 0x7fa858}, {0, 0});
      for (int i = 0; i < 13; i++)
        flower(c, X + c.random(-33, 33), GROUND - c.random(14, 56), 6.5, 5, 0xe0508a, 0xffe0b0);
    });
    add("grass" + n, [](Canvas& c) { grass(c, 0x33611f, 0xa9cc5e, 38, 30, 40); });
    add("drygrass" + n, [](Canvas& c) { grass(c, 0x7a6428, 0xe0c878, 36, 30, 42); });
    add("fern" + n, [](Canvas& c) {
      for (int i = 0; i < 9; i++) {
        double a = -PI / 2 + (i - 4) * 0.34, l = c.random(34, 46);
        for (double t = 0.12; t < 1; t += 0.085) {
          // The last term lets the frond sink by up to 12 towards its tip, while the leaflets
          // shrink from about 10 to 3.5.
          double x = X + std::cos(a) * l * t, y = GROUND - 4 + std::sin(a) * l * t + t * t * 12;
          for (double side : {-1.0, 1.0})
            leaf(c, x, y, 11 * (1 - t * 0.7), a + side * 1.1, 0.2, Color(0x26582c).mix(0x93c86a, c.random(0.1, 0.9)));
        }
      }
    });
    const Color petals[] = {0xf7f2e4, 0xf2c53c, 0x8f7ae0};
    add("flowers" + n, [petal = petals[look - 1]](Canvas& c) {
      grass(c, 0x35661f, 0x9cc45c, 26, 28, 26);
      for (int i = 0; i < 7; i++) {
        double x = X + (i - 3) * 9 + c.random(-3, 3), y = GROUND - c.random(18, 44);
        c.move(x, GROUND - 2).curve(x, GROUND - 10, x - 2, y + 8, x, y).stroke(0x4a7a30, 1.5);
        flower(c, x, y, 7, 7, petal, 0xd88a20);
      }
    });
    add("reed" + n, [](Canvas& c) {
      grass(c, 0x4a6a2a, 0xb0bf62, 26, 26, 66);
      for (int i = 0; i < 5; i++) {
        double x = X + c.random(-24, 24), y = GROUND - c.random(52, 74);
        c.move(x, GROUND).line(x + 2, y).stroke(0x6f7a3a, 1.6);
        c.round(x - 1, y - 14, 6, 17, 3).form(0x7a4a26, {.line = 1.1});
      }
    });
    add("mushroom" + n, [look](Canvas& c) {
      c.shadow(X + 4, GROUND, 26, 6, 0.3);
      const Color caps[] = {0xb8452f, 0xc8a070, 0x7a5aa8};
      // The biggest comes last and stands 2 lower, in front of the other two.
      for (auto [x, r] : {std::pair{X - 15.0, 8.0}, {X + 16.0, 9.0}, {X, 13.0}})
        mushroom(c, x, GROUND - (r < 12 ? 0 : -2), r, caps[look - 1]);
    });
  }
  // From the first leaves to the flower that holds its dew
  const char* lotusStages[] = {"lotus_young", "lotus_leaves", "lotus_bud", "lotus", "lotus_ripe"};
  for (int stage = 0; stage < 5; stage++) add(lotusStages[stage], [stage](Canvas& c) { lotus(c, stage); });
  add("lost", [](Canvas& c) {  // stands for every unknown plant
    grass(c, 0x5a5f50, 0xb8bca8, 30, 26, 34);
    c.text("?", X, GROUND - 40, 34, "LXGW WenKai").fill(0xa83a2b);
  });
});

}  // namespace
}  // namespace Art::Plants
