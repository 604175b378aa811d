// Boulders, ores, ruins and what lies about the wilderness.
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// A single Subject registers every sprite here by handing the sheet a path and a drawing function.
// The sprites share one 140 by 120 canvas anchored at (70, 100), and y grows downward, so GROUND
// minus a number is a height and the strip below GROUND holds shadows and front edges. Drawing
// runs back to front: the shadow or crater first, then the bodies, then details, so reordering
// calls changes what hides what. Scatter and tints come from the canvas's random source.
constexpr double W = 140, H = 120, X = 70, GROUND = 100;

// Look 0 has a dark stone behind and a small one at the left, look 1 drops the back stone for a
// wider main one, and look 2 lowers the main stone and moves the small one to the right.
void boulders(Canvas& c, Color color, int look) {
  c.shadow(X + 8, GROUND, 62, 13, 0.42);
  if (look != 1) stone(c, X - 26, GROUND - 6, 56, 42, color.dark(0.12));
  stone(c, X + (look == 2 ? 12 : 8), GROUND, look == 1 ? 104 : 84, look == 2 ? 52 : 66, color);
  if (look != 2) stone(c, X - 36, GROUND + 3, 34, 22, color.dark(0.05));
  if (look == 2) stone(c, X + 44, GROUND + 4, 32, 22, color.light(0.08));
  // Blades start 4 below the ground line and rise 3 to 9 above it; drawn last, they cover the foot
  // of the stones.
  for (int i = 0; i < 9; i++) {  // grass grows round the foot
    double x = X + c.random(-52, 56);
    c.move(x, GROUND + 4)
        .line(x + c.random(-3, 3), GROUND - c.random(3, 9))
        .stroke(Color(0x5c8436).mix(0x9abf58, c.random(0, 1)), 1.7);
  }
}

// The shape is laid out for size 20 with its base at the origin, so it scales and leans about its
// foot: size 12 gives a scale of 0.6 and a height of 13.2.
void crystal(Canvas& c, double x, double y, double size, double angle, Color color) {
  c.at(x, y, size / 20, angle, [&] {
    c.polygon({{-5, 0}, {-6, -14}, {0, -22}, {6, -13}, {5, 0}}).form(color, {.line = 1.4, .light = 1});
    c.polygon({{-5, 0}, {-6, -14}, {0, -22}, {-1, -12}, {-1, 0}}).fill(Color(0xffffff, 0.42));
    c.move(-1, 0).line(-1, -12).line(0, -22).stroke(color.dark(0.4), 0.7);
  });
}

void ore(Canvas& c, Color rock, Color metal, bool crystals) {
  c.shadow(X + 8, GROUND, 60, 13, 0.42);
  stone(c, X - 30, GROUND - 4, 50, 40, rock.dark(0.1));
  stone(c, X + 8, GROUND, 88, 66, rock);
  // The ranges keep the 13 deposits over the main stone, x from 40 to 110 and y from 52 to 92.
  for (int i = 0; i < 13; i++) {
    double x = X + c.random(-30, 40), y = GROUND - c.random(8, 48);
    if (crystals)
      crystal(c, x, y, c.random(12, 24), c.random(-0.7, 0.7), metal);
    else
      lobed(c, x, y, c.random(3, 8), c.random(2.5, 5.5), 4, 0.3).form(metal, {.line = 1.1, .light = 2.2});
  }
}

// Here x is the centre line and y the foot; the broken crown rises up to 12 above h, so leave room
// for it.
void pillar(Canvas& c, double x, double y, double h, double r) {
  c.rect(x - r, y - h, 2 * r, h).form(0xb4b1a6, {.light = 1.3, .grain = 2.4});
  for (double u : {-0.5, 0.0, 0.5})
    c.move(x + u * r, y - h + 4).line(x + u * r, y - 2).stroke(Color(0x3a3c3c, 0.35), 1.4);
  c.polygon(
       {{x - r, y - h}, {x - r * 0.4, y - h - 9}, {x + r * 0.1, y - h - 3}, {x + r * 0.6, y - h - 12}, {x + r, y - h}})
      .form(0xc2bfb2);
  // The plinth comes last to hide the lower ends of the grooves, which run on to y - 2.
  c.rect(x - r - 5, y - 9, 2 * r + 10, 10).form(0xa09d92, {.grain = 2});
}

const Subject rocks("rocks", [](Sheet& s) {
  s.unit = CELL * VIEW_SCALE;
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.add("res/sprs/rock/" + name, W, H, {X, GROUND}, std::move(draw));
  };
  for (auto [name, color] :
       {std::pair{"gray", 0x979c9f}, {"brown", 0x9b8268}, {"marble", 0xd9d8d2}, {"moss", 0x84906c}}) {
    // Both values are captured by copy, so a drawing function stays valid after the loop moves on.
    // File names count from 1, giving gray1 to gray3.
    for (int look = 0; look < 3; look++)
      add(std::string(name) + std::to_string(look + 1), [color = color, look](Canvas& c) { boulders(c, color, look); });
  }
  add("copper", [](Canvas& c) { ore(c, 0x7d7468, 0xd8803c, false); });
  add("iron", [](Canvas& c) { ore(c, 0x73706e, 0xb0563c, false); });
  add("silver", [](Canvas& c) { ore(c, 0x6a6f78, 0xe8eef2, false); });
  add("gold", [](Canvas& c) { ore(c, 0x7a705c, 0xf4c83c, false); });
  add("coal", [](Canvas& c) { ore(c, 0x6c6a68, 0x26272b, false); });
  add("lingstone", [](Canvas& c) { ore(c, 0x5d6470, 0x6fe0e8, true); });
  add("fireagate", [](Canvas& c) { ore(c, 0x6a5a58, 0xf0583a, true); });
  add("jade", [](Canvas& c) { ore(c, 0x747c74, 0x74c898, true); });
  add("salt", [](Canvas& c) { ore(c, 0xc8bcb4, 0xf8fcff, true); });
  add("clay", [](Canvas& c) { boulders(c, 0xb86a48, 2); });
  add("sulfur", [](Canvas& c) { ore(c, 0x7c7860, 0xf4e82c, true); });
  add("cinnabar", [](Canvas& c) { ore(c, 0x8a8480, 0xd01c2c, true); });
  add("meteorite", [](Canvas& c) {
    c.ellipse(X + 4, GROUND, 64, 14).form(0x4a4038, {.line = 1.2, .grain = 4});  // its crater
    stone(c, X + 2, GROUND, 74, 60, 0x34343e);
    // The halo fades to zero alpha at its radius of 7, so no rim shows round the white core.
    for (int i = 0; i < 9; i++) {
      double x = X + c.random(-24, 28), y = GROUND - c.random(10, 46);
      c.circle(x, y, 7)
          .fillRound(x, y, 7, {{0, Color(0xa8c0ff, 0.9)}, {1, Color(0x6080ff, 0)}})
          .circle(x, y, 1.8)
          .fill(0xffffff);
    }
  });
  add("ruin1", [](Canvas& c) {
    c.shadow(X + 8, GROUND, 56, 12, 0.4);
    pillar(c, X - 24, GROUND - 4, 66, 11);
    pillar(c, X + 22, GROUND, 38, 11);
    stone(c, X + 48, GROUND + 4, 30, 16, 0xb4b1a6);
  });
  add("ruin2", [](Canvas& c) {
    c.shadow(X + 8, GROUND, 58, 12, 0.4);
    for (int row = 0; row < 5; row++) {
      // Integer division narrows the wall as it rises: 5, 5, 4, 4, 3 stones. Only the top two rows
      // can lose stones, and odd rows shift by 9 to stagger the joints.
      for (int i = 0; i < 5 - row / 2; i++) {
        if (row > 2 && c.chance(0.35)) continue;
        c.rect(X - 52 + i * 22 + (row % 2) * 9, GROUND - 13 - row * 13, 21, 12.5)
            .form(Color(0xa79a86).mix(0x82796c, c.random(0, 1)), {.line = 1.4, .grain = 2.4});
      }
    }
    stone(c, X + 42, GROUND + 4, 40, 18, 0x9a9080);
  });
  add("ruin3", [](Canvas& c) {  // a tablet broken in two
    c.shadow(X + 8, GROUND, 50, 11, 0.4);
    c.rect(X - 34, GROUND - 12, 68, 13).form(0x8c9094, {.grain = 2});
    c.polygon({{X - 24, GROUND - 12},
               {X - 24, GROUND - 70},
               {X - 4, GROUND - 60},
               {X + 10, GROUND - 66},
               {X + 24, GROUND - 48},
               {X + 24, GROUND - 12}})
        .form(0xa4a8aa, {.grain = 2.4});
    for (double x : {-12.0, 2.0, 14.0}) {
      // Four marks per column, at 20, 28, 36 and 44; the highest ends at 48, still under the
      // sloping break. A fifth would cross it in the right column.
      for (double y = 20; y < 46; y += 8)
        c.move(X + x, GROUND - y).line(X + x + 5, GROUND - y - 4).stroke(Color(0x3c4044, 0.6), 1.8);
    }
  });
  add("bones", [](Canvas& c) {
    c.shadow(X + 4, GROUND, 46, 9, 0.3);
    // Both strokes follow the same curve, the dark 6.5 first and the pale 4 over it, leaving an
    // outline of 1.25 on either side.
    for (int i = 0; i < 5; i++)
      c.move(X - 4 + i * 9, GROUND - 3)
          .curve(X - 10 + i * 9, GROUND - 26, X + 8 + i * 9, GROUND - 30, X + 9 + i * 9, GROUND - 12)
          .stroke(0x5f5644, 6.5)
          .stroke(0xece4cc, 4);
    c.ellipse(X - 26, GROUND - 13, 15, 13).form(0xece4cc, {.light = 1.1});
    for (double x : {-32.0, -21.0}) c.ellipse(X + x, GROUND - 12, 3.4, 4.2).fill(0x30281e);
    for (int i = 0; i < 4; i++)
      c.move(X - 33 + i * 4.5, GROUND - 3).line(X - 33 + i * 4.5, GROUND + 1).stroke(0x5f5644, 1.3);
  });
  add("chest", [](Canvas& c) {
    c.shadow(X + 6, GROUND, 46, 10, 0.42);
    c.rect(X - 36, GROUND - 34, 72, 34).form(0x8a5a34, {.light = 0.9});
    c.move(X - 38, GROUND - 34)
        .curve(X - 36, GROUND - 60, X + 36, GROUND - 60, X + 38, GROUND - 34)
        .close()
        .form(0xa06c3e);
    // The lid peaks near 53 in the middle but is only about 49 high at 24 from the centre, so
    // straps 49 tall meet its curve and end at the ground.
    for (double x : {-24.0, 24.0}) c.rect(X + x - 4, GROUND - 53 + 4, 8, 49).form(0xc09a48, {.line = 1.3});
    c.rect(X - 7, GROUND - 42, 14, 16).form(0xd8b460, {.line = 1.6});
    c.circle(X, GROUND - 35, 2.4).fill(0x2a1c10);
  });
  add("cargo", [](Canvas& c) {
    c.shadow(X + 6, GROUND, 48, 10, 0.42);
    // Here x is the left edge and y the bottom. The frame and brace follow the plank lines to
    // cover their ends.
    auto crate = [&](double x, double y, double size) {
      c.rect(x, y - size, size, size).form(0xb98a54, {.light = 0.8, .grain = 1.6});
      for (int i = 1; i < 4; i++)
        c.move(x, y - size * i / 4).line(x + size, y - size * i / 4).stroke(Color(0x4a3018, 0.6), 1.4);
      c.rect(x, y - size, size, size).stroke(0x6a4526, 5).stroke(0xc79b62, 2.6);
      c.move(x + 3, y - 3).line(x + size - 3, y - size + 3).stroke(0x6a4526, 5).stroke(0xc79b62, 2.8);
    };
    // Order sets depth: the third crate's bottom lies 4 below the second's top, so it must be
    // drawn after it to seem to rest on it.
    crate(X + 6, GROUND - 6, 36), crate(X - 42, GROUND, 44), crate(X - 24, GROUND - 40, 32);
  });
});

}  // namespace
}  // namespace Art
