// Workshops that make one thing well.
#include "furniture.h"

namespace Art::Furniture {

namespace {

// y is the jar's foot and the other measures are multiples of r, so one number scales the whole
// shape. With r 20 at y 40 the shoulders are 20 out at 18 and the mouth 12 out at 2. The lid comes
// after the body and reaches 13.2 out, so it covers the rim.
void jar(Canvas& c, double x, double y, double r, Color glaze, Color lid) {
  c.smooth({{x - r * 0.6, y - r * 1.9},
            {x + r * 0.6, y - r * 1.9},
            {x + r, y - r * 1.1},
            {x + r * 0.6, y},
            {x - r * 0.6, y},
            {x - r, y - r * 1.1}})
      .form(glaze, CLAY);
  c.ellipse(x, y - r * 1.9, r * 0.66, r * 0.28).form(lid, DRAPED);
}

void dyeVat(Canvas& c) {
  c.shadow(5, 36, 62, 16, 0.42);
  for (double x : {-50.0, 46.0}) c.rect(x, -104, 6, 116).form(0x8a6440, WOOD);
  c.rect(-56, -106, 112, 5).form(0x9a7450, WOOD);
  const Color cloths[] = {0x2f4a9a, 0xd8342c, 0xf0b428};
  // Each cloth hangs 30 further right with a higher hem: the right corners end at -40, -46 and
  // -52. The count of 3 must match cloths. The tubs come afterwards, so they lie over anything
  // they meet.
  for (int i = 0; i < 3; i++)
    c.smooth({{-42.0 + i * 30, -102},
              {-18.0 + i * 30, -102},
              {-16.0 + i * 30, -40.0 - i * 6},
              {-30.0 + i * 30, -34.0 - i * 5},
              {-43.0 + i * 30, -42.0 - i * 6}})
        .form(cloths[i], DRAPED);
  tub(c, -25, 30, 27, 32, 0x2c3f8a), tub(c, 28, 34, 25, 28, 0xb82c34);
}

void spinningWheel(Canvas& c) {
  c.shadow(5, 34, 54, 14, 0.4);
  c.material([&] { block(c, 0, 36, 96, 20, 8, PALE); });
  c.material([&] { limb(c, {{-22, 20}, {-20, -30}}, 8, 6).form(PALE, WOOD); });
  // The wide dark stroke goes first and the narrower colour on top, which leaves an edge on both
  // sides: 6.5 under 3.6 shows 1.45 of line each way.
  for (double r : {44.0, 37.0})
    c.circle(-20, -34, r).stroke(LINE, r > 40 ? 6.5 : 4).stroke(r > 40 ? 0xa87c50 : 0xc89a68, r > 40 ? 3.6 : 2);
  // Spokes end at 42, between the rims at 37 and 44, and the hub drawn next hides where they meet.
  for (int i = 0; i < 8; i++)
    c.move(-20, -34).line(-20 + std::cos(i * PI / 4) * 42, -34 + std::sin(i * PI / 4) * 42).stroke(0x7a5636, 2.4);
  c.circle(-20, -34, 6).form(0x8a5a34, WOOD);
  limb(c, {{38, 22}, {38, -8}}, 6, 5).form(0x9a6c44, WOOD);
  c.ellipse(38, -14, 9, 15).form(0xf8f0f4, DRAPED);
  // Both threads leave the outer rim at its top and bottom, -34 - 44 = -78 and -34 + 44 = 10, so
  // they must move with the wheel's centre and radius.
  c.move(-20, -78).line(38, -28).move(-20, 10).line(38, -2).stroke(0xf4e4ec, 1.4);
}

void kiln(Canvas& c, bool lit) {
  c.shadow(6, 38, 62, 18, 0.44);
  c.smooth({{-58, 38}, {-54, -16}, {-30, -58}, {14, -66}, {46, -34}, {58, 4}, {58, 38}}).form(0xb0704c, ROCK);
  // Dashes 10 long repeat every 15, and odd rows shift by 7 so that the joints do not line up.
  for (int row = 0; row < 5; row++)
    for (int i = -3; i <= 3; i++)
      c.move(i * 15.0 + (row % 2) * 7, 30 - row * 16.0)
          .line(i * 15.0 + (row % 2) * 7 + 10, 30 - row * 16.0)
          .stroke(LINE.alpha(0.36), 1.3);
  c.rect(12, -102, 24, 48).form(0x9a6040, ROCK);
  // The mouth comes after the brick courses, to cover them, and before the flames, which would
  // otherwise vanish under its dark fill.
  c.move(-24, 38).line(-24, 6).curve(-22, -18, 20, -18, 22, 6).line(22, 38).close().fill(0x1c120e).stroke(LINE, 2.2);
  if (lit) {
    flame(c, -8, 34, 15), flame(c, 8, 35, 13);
    steam(c, 24, -104);
  }
  jar(c, 48, 42, 11, 0x6a90a8, 0x4a6a80);
}

void mill(Canvas& c) {
  c.shadow(5, 34, 58, 17, 0.42);
  c.ellipse(0, 18, 56, 27).form(STONE.dark(0.16), ROCK);
  c.ellipse(0, 8, 50, 22).form(0xe8dcb8, {.line = 1.3, .grain = 3, .ink = LINE});  // meal
  c.move(-36, -10).line(-36, 8).curve(-30, 24, 30, 24, 36, 8).line(36, -10).close().form(STONE.dark(0.1), ROCK);
  c.ellipse(0, -12, 36, 17).form(STONE, ROCK);
  // The grooves run from 9 to 31 across but only 4 to 14 down, flattened like the 36 by 17 stone
  // they lie on.
  for (int i = 0; i < 8; i++)
    c.move(std::cos(i * PI / 4) * 9, -12 + std::sin(i * PI / 4) * 4)
        .line(std::cos(i * PI / 4) * 31, -12 + std::sin(i * PI / 4) * 14)
        .stroke(LINE.alpha(0.4), 1.4);
  c.ellipse(0, -12, 6, 3).fill(LINE);
  limb(c, {{24, -16}, {60, -28}, {74, -30}}, 7, 6).form(0x9a6c44, WOOD);
}

void wineVat(Canvas& c) {
  c.shadow(5, 36, 60, 16, 0.42);
  jar(c, -34, 20, 22, 0x7a4a34, 0xc83a30), jar(c, 34, 18, 22, 0x6a4230, 0xc83a30);
  jar(c, 0, 40, 28, 0x8a5438, 0xd0443a);
  c.polygon({{0, -4}, {18, 14}, {0, 32}, {-18, 14}}).form(0xc8322c, {.line = 1.3, .light = 0.4, .ink = LINE});
  c.text("酒", 0, 14, 22, "LXGW WenKai").fill(0x2a1410);
}

void pickleJars(Canvas& c) {
  c.shadow(5, 36, 60, 16, 0.42);
  // The back pair comes first, so the front jars overlap it. The hat's brim at y - 36 fits the
  // mouth of a jar of radius 19, which is at 19 * 1.9 = 36.1 above the foot.
  for (auto [x, y] : {std::pair{-34.0, 2.0}, {30.0, 0.0}, {-4.0, 34.0}, {46.0, 32.0}}) {
    jar(c, x, y, 19, 0x9a7448, 0xd8c088);
    c.polygon({{x - 18, y - 36}, {x, y - 54}, {x + 18, y - 36}})
        .form(0xd8b468, {.line = 1.5, .grain = 4, .ink = LINE});  // straw hats against the rain
  }
}

void paperVat(Canvas& c) {
  c.shadow(5, 38, 62, 16, 0.42);
  c.material([&] { block(c, -10, 40, 92, 46, 26, STONE, ROCK); });
  c.rect(-48, -26, 76, 34).fill(0xd8e4e0).stroke(LINE, 1.6);
  c.rect(-38, -38, 56, 34).form(0xc8a868, WOOD);
  for (int i = 1; i < 12; i++) c.move(-38 + i * 4.7, -37).line(-38 + i * 4.7, -5).stroke(LINE.alpha(0.3), 0.9);
  for (int i = 0; i < 7; i++)
    c.rect(32 + (i % 2), 30 - i * 5, 34, 5).form(0xfaf6ea, {.line = 1, .light = 0.4, .ink = LINE});
}

void jadeBench(Canvas& c) {
  table(c, 96, 74, 40);
  c.circle(-14, -62, 22).stroke(LINE, 6).stroke(0xb0b8bc, 3.4);
  c.circle(-14, -62, 5).form(GOLD, METAL);
  limb(c, {{-14, -40}, {-14, -62}}, 6, 5).form(0x7a5636, WOOD);
  stone(c, 24, -36, 34, 26, 0x7ad0a0);
  c.circle(6, -32, 7).stroke(LINE, 6).stroke(0x8ee0b4, 3.4);
}

void herbMill(Canvas& c) {  // a wheel that rolls in an iron boat
  c.shadow(5, 32, 60, 15, 0.4);
  c.move(-56, -8)
      .curve(-44, 34, 44, 34, 56, -8)
      .line(44, -8)
      .curve(34, 14, -34, 14, -44, -8)
      .close()
      .form(0x6a7278, METAL);
  for (double x : {-26.0, 22.0}) c.rect(x, 20, 8, 16).form(0x5a6268, METAL);
  c.circle(0, -14, 31).form(0x8a9298, METAL), c.circle(0, -14, 22).stroke(LINE.alpha(0.4), 2);
  limb(c, {{-44, -14}, {44, -14}}, 8, 8).form(0x9a6c44, WOOD);
  for (int i = 0; i < 16; i++)
    leaf(c, c.random(-38, 38), c.random(2, 14), 11, c.random(0, 6), 0.34, Color(0x3a7a38).mix(0xb0d070, c.random(0, 1)),
         0.6);
}

void charcoalKiln(Canvas& c, bool lit) {
  c.shadow(6, 36, 60, 18, 0.44);
  c.smooth({{-56, 36}, {-42, -12}, {0, -44}, {42, -12}, {56, 36}})
      .form(0x6a5a40, {.line = 2, .light = 1, .grain = 5, .ink = LINE});
  for (int i = 0; i < 16; i++)
    leaf(c, c.random(-44, 44), c.random(-10, 30), 10, -PI / 2 + c.random(-0.5, 0.5), 0.24,
         Color(0x5a7a38).mix(0x8aa050, c.random(0, 1)));
  c.ellipse(0, 28, 14, 11).fill(lit ? 0xe8702a : 0x1a1210).stroke(LINE, 2);
  c.ellipse(0, -40, 9, 4).fill(0x1a1210);
  if (lit) steam(c, 0, -42);
  // The third lump is drawn last and 8 higher, so it rests on the two below.
  for (double x : {-52.0, -44.0, -48.0}) c.ellipse(x, x == -48 ? 30 : 38, 5, 5).form(0x2a2828, WOOD);
}

const Subject workshops("buildings", [](Sheet& s) {
  // The pointer type admits only painters that take nothing but a Canvas; those with a lit flag go
  // through burning instead.
  auto one = [&](const char* name, void (*draw)(Canvas&)) { single(s, name, draw); };
  one("dyevat", dyeVat), one("spinningwheel", spinningWheel), burning(s, "kiln", kiln), one("mill", mill);
  one("winevat", wineVat), one("picklejars", pickleJars), one("papervat", paperVat), one("jadebench", jadeBench);
  one("herbmill", herbMill), burning(s, "charcoalkiln", charcoalKiln);
});

}  // namespace
}  // namespace Art::Furniture
