// The ground: grey pictures that repeat, coloured by the biome and mixed by the map's masks.
#include "noise.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Makes square grey textures for the ground and small white stamps for painting masks. Each ground
// painter first fills all pixels from layered noise and then scatters details such as blades,
// pebbles or glints at random places. Details go through c.repeated with a reach around their
// centre, so that those near an edge can continue on the opposite side. Static objects at the end
// tie each painter to a name and an output path.
constexpr int SIZE = 1024;
constexpr double CELLS = 8;  // that one picture covers

// The clamp lets callers add up tones freely: a pebble of 0.85 asks for a highlight of 1.03 and
// gets plain white.
Color grey(double value) {
  Color c;
  c.r = c.g = c.b = std::clamp(value, 0.0, 1.0);
  return c;
}

// Where both noises stand at 0.5 the pixel is exactly middle; contrast scales only the broad
// shapes, while the fine grain keeps its weight of 0.1. The seed + 9 keeps the two layers from
// using the same noise.
void base(Canvas& c, double middle, double contrast, int cells, int seed) {
  c.eachPixel([=](int x, int y) {
    double u = x / double(SIZE), v = y / double(SIZE);
    return grey(middle + contrast * (clouds(u, v, cells, 6, seed) - 0.5) +
                0.1 * (clouds(u, v, 256, 1, seed + 9) - 0.5));
  });
}

void grass(Canvas& c) {
  base(c, 0.5, 0.42, 5, 1);
  for (int i = 0; i < 30000; i++) {
    double x = c.random(0, SIZE), y = c.random(0, SIZE), thick = clouds(x / SIZE, y / SIZE, 9, 2, 77);
    // Makes tufts and bare spots. Where thick is 0.46 about half the blades survive, at 0.22 or
    // less practically none, and from 0.7 on all of them.
    if (c.random(0.22, 0.7) > thick) continue;
    double length = c.random(7, 17), bend = c.random(-5, 5) + 4 * std::sin(x * 0.02 + y * 0.013);
    // Later blades are lighter on average, from 0.28 up to 0.78, and lie on top, so the dark ones
    // below read as depth.
    double tone = std::clamp(0.28 + i / 30000.0 * 0.5 + c.random(-0.14, 0.14), 0.0, 1.0);
    c.repeated(x, y, 20, [&](double px, double py) {
      // One curve goes up the left edge to the tip, the next comes down the right, closing a blade
      // 2 wide at the root. The longest is 17, within the reach of 20 given to repeated; longer
      // blades need a larger reach.
      c.move(px - 1, py).curve(px, py - length * 0.5, px + bend * 0.4, py - length * 0.8, px + bend, py - length);
      c.curve(px + bend * 0.5 + 1, py - length * 0.6, px + 1.2, py - length * 0.3, px + 1, py)
          .fill(grey(tone).alpha(0.6));
    });
  }
}

void pebble(Canvas& c, double size, double tone) {
  // Place and shape are rolled once, before repeated, so each copy of the stone is the same. A
  // shadow to the lower right and a highlight to the upper left agree on where the light comes
  // from.
  double x = c.random(0, SIZE), y = c.random(0, SIZE), flat = c.random(0.6, 0.85);
  c.repeated(x, y, size * 2, [&](double px, double py) {
    c.ellipse(px + 1, py + 1.6, size, size * flat).fill(grey(0.1).alpha(0.4));
    c.ellipse(px, py, size, size * flat).fill(grey(tone));
    c.ellipse(px - size * 0.25, py - size * 0.25, size * 0.55, size * flat * 0.5).fill(grey(tone + 0.18).alpha(0.7));
  });
}

void soil(Canvas& c) {
  base(c, 0.54, 0.62, 6, 20);
  for (int i = 0; i < 900; i++) {  // clods
    double x = c.random(0, SIZE), y = c.random(0, SIZE), r = c.random(4, 13);
    c.repeated(x, y, 30, [&](double px, double py) {
      // The gradient's centre sits up and to the left of the clod, so it is lit from the same side
      // as the pebbles. The widest clod reaches 19.5, inside the 30 given to repeated.
      c.ellipse(px, py, r * 1.5, r * 0.8)
          .fillRound(px - r * 0.4, py - r * 0.4, r * 1.5,
                     {{0, grey(0.76).alpha(0.3)}, {0.6, grey(0.5).alpha(0.16)}, {1, grey(0.2).alpha(0.2)}});
    });
  }
  for (int i = 0; i < 420; i++) pebble(c, c.random(1.2, 4.2), c.random(0.5, 0.78));
}

void rockFloor(Canvas& c) {
  c.eachPixel([](int x, int y) {
    double u = x / double(SIZE), v = y / double(SIZE);
    // Shifts the lookup by a little noise, so that the borders between plates wander and aren't
    // straight.
    double bend = 0.035 * (clouds(u, v, 8, 3, 90) - 0.5), bow = 0.035 * (clouds(u, v, 8, 3, 95) - 0.5);
    Cell cell = cells(u + bend, v + bow, 14, 81, 0.85);
    // Fully closed where the noise is below about 0.42, open from 0.56 on. This breaks the net of
    // cracks into pieces.
    double closed = std::clamp((0.56 - clouds(u, v, 18, 2, 97)) * 7, 0.0, 1.0);  // cracks come and go
    // Despite its name this is 0 in the middle of a crack and 1 on the plate. An edge of 0.08 with
    // an open crack gives 0.5: the tone is then multiplied by 0.81 and the slope weighs 0.9, so
    // relief is strongest at the rims.
    double gap = std::max(closed, std::clamp((cell.edge - 0.03) / 0.1, 0.0, 1.0));
    double slope = std::clamp(-(cell.x + cell.y) * 0.28, -0.16, 0.16) * (1.4 - gap);
    // The hash of the cell's id is the same for all its pixels, which gives each plate a tone of
    // its own.
    double plate = 0.53 + 0.16 * (hashed(cell.id, 3, 83) - 0.5) + 0.34 * (clouds(u, v, 14, 5, 50) - 0.5);
    return grey((plate + slope) * (0.62 + 0.38 * gap));
  });
  for (int i = 0; i < 160; i++) {
    double x = c.random(0, SIZE), y = c.random(0, SIZE), a = c.random(0, 2 * PI), l = c.random(10, 34);
    c.repeated(x, y, 60, [&](double px, double py) {
      c.move(px, py).curve(px + std::cos(a) * l * 0.5 + 5, py + std::sin(a) * l * 0.5, px + std::cos(a) * l * 0.7,
                           py + std::sin(a) * l * 0.7 + 4, px + std::cos(a) * l, py + std::sin(a) * l);
      c.stroke(grey(0.2).alpha(0.35), 1.2);
    });
  }
  for (int i = 0; i < 200; i++) pebble(c, c.random(1.5, 4), c.random(0.5, 0.7));
}

void sand(Canvas& c) {
  c.eachPixel([](int x, int y) {
    double u = x / double(SIZE), v = y / double(SIZE);
    double bend = clouds(u, v, 3, 4, 60) * 2.2, strength = clouds(u, v, 4, 2, 66);
    // The 26 must stay a whole number: v then runs through whole waves from top to bottom and the
    // ripples meet when the picture repeats. Troughs are halved, so the light crests stand out
    // more than the dark between them.
    double wave = std::sin((v * 26 + bend * 1.6) * 2 * PI), crest = wave > 0 ? wave : wave * 0.5;
    return grey(0.62 + 0.07 * crest * strength + 0.2 * (clouds(u, v, 7, 5, 70) - 0.5) +
                0.1 * (clouds(u, v, 256, 1, 71) - 0.5));
  });
  for (int i = 0; i < 260; i++) pebble(c, c.random(0.9, 2.4), c.random(0.55, 0.85));
}

void mud(Canvas& c) {
  c.eachPixel([](int x, int y) {
    double u = x / double(SIZE), v = y / double(SIZE), wet = clouds(u, v, 7, 4, 130);
    // Only wet spots shine, from 0.56 on and fully at about 0.67. Since wet also shifts the wave,
    // the bands of light bend along the shape of the puddle.
    double shine = std::clamp((wet - 0.56) * 9, 0.0, 1.0) * (0.55 + 0.45 * std::sin((v * 34 + wet * 8) * 2 * PI));
    return grey(0.45 + 0.42 * (clouds(u, v, 9, 5, 140) - 0.5) + 0.13 * shine);
  });
  for (int i = 0; i < 150; i++) pebble(c, c.random(1.5, 3.5), c.random(0.4, 0.6));
}

// Light plays on the bed of shallow water in fine threads; deep water only heaves.
void water(Canvas& c, bool deep) {
  c.eachPixel([deep](int x, int y) {
    double u = x / double(SIZE), v = y / double(SIZE);
    double bend = 0.09 * (clouds(u, v, 6, 3, 150) - 0.5), bow = 0.09 * (clouds(u, v, 6, 3, 155) - 0.5);
    auto threads = [&](int count, int seed) {
      // The + 1 moves the lookup by one whole picture and keeps it above zero where bend is
      // slightly negative at the edge.
      double level = clouds(u + bend + 1, v + bow + 1, count, 2, seed) - 0.5;
      // Brightest where the noise crosses 0.5, which happens along thin lines. It falls to about
      // half at 0.02 from the crossing and to 0.03 at 0.1. The second noise makes the threads fade
      // in and out.
      return std::exp(-std::abs(level) * 34) * clouds(u, v, 8, 2, seed + 5);
    };
    double swell = 0.3 * (clouds(u, v, 5, 4, 170) - 0.5);
    // Shallow water lays two nets of different fineness over each other; deep water has one faint
    // net, so the swell dominates.
    return deep ? grey(0.5 + swell + 0.1 * threads(9, 161))
                : grey(0.55 + swell + 0.28 * threads(12, 160) + 0.2 * threads(17, 165));
  });
  for (int i = 0; i < 340; i++) {
    double x = c.random(0, SIZE), y = c.random(0, SIZE), l = c.random(10, 46);
    c.repeated(x, y, 60, [&](double px, double py) {
      c.move(px - l / 2, py)
          .curve(px - l / 4, py - 3, px + l / 4, py - 3, px + l / 2, py)
          .stroke(grey(0.95).alpha(c.random(0.08, 0.3)), 1.5);
    });
  }
}

void snow(Canvas& c) {
  // So light that noise can push the sum past 1; grey cuts it off at white.
  base(c, 0.86, 0.24, 4, 180);
  for (int i = 0; i < 500; i++) {
    double x = c.random(0, SIZE), y = c.random(0, SIZE);
    c.repeated(x, y, 4, [&](double px, double py) { c.circle(px, py, c.random(0.6, 1.5)).fill(grey(1)); });
  }
}

void litter(Canvas& c) {
  base(c, 0.42, 0.5, 6, 190);
  for (int i = 0; i < 5200; i++) {
    double x = c.random(0, SIZE), y = c.random(0, SIZE), a = c.random(0, 2 * PI), l = c.random(8, 16),
           tone = c.random(0.3, 0.82);
    c.repeated(x, y, 20, [&](double px, double py) { leaf(c, px, py, l, a, 0.3, grey(tone).alpha(0.85), 0.5); });
  }
}

// Each is a file of its own, since it repeats.
struct Ground {
  // The Subject is a temporary, so nothing of it stays in Ground. The function captures two
  // pointers, one to a literal and one to a plain function, and both stay valid after the
  // constructor ends. A painter that captured something wouldn't convert to this function pointer.
  Ground(const char* name, void (*draw)(Canvas&)) {
    Subject(("ground_" + std::string(name)), [name, draw](Sheet& s) {
      // 1024 over 8 gives 128 pixels for each cell of the map.
      s.unit = SIZE / CELLS;
      s.addWhole("res/ground/" + std::string(name), SIZE, SIZE, draw);
    });
  }
};
const Ground grounds[] = {{"grass", grass},
                          {"soil", soil},
                          {"stone", rockFloor},
                          {"sand", sand},
                          {"mud", mud},
                          {"shallow", [](Canvas& c) { water(c, false); }},
                          {"deep", [](Canvas& c) { water(c, true); }},
                          {"snow", snow},
                          {"litter", litter}};

// Soft stamps with which the ground's masks are painted; only their alpha counts.
const Subject stamps("stamps", [](Sheet& s) {
  for (int look = 1; look <= 8; look++) {
    s.addWhole("res/brush/" + std::to_string(look), 24, 24, [look](Canvas& c) {
      for (int y = 0; y < 24; y++) {
        for (int x = 0; x < 24; x++) {
          // 11.5 is the middle of pixels 0 to 23, so the stamp is centred and its values stay
          // within 0.96 on both axes.
          double dx = (x - 11.5) / 12, dy = (y - 11.5) / 12;
          // Two noises, a coarse and a fine one, fray the rim. The seeds come from look, 7 and 8
          // for the first stamp, 14 and 15 for the second, so no two stamps share one.
          double rough = 0.5 * (noise(x / 5.0, y / 5.0, 64, look * 7) - 0.5) +
                         0.22 * (noise(x / 2.2, y / 2.2, 64, look * 7 + 1) - 0.5);
          // Without the noise, cover is full up to a distance of 0.52 and gone at 0.86. A larger
          // divisor would make the rim softer.
          double cover = std::clamp((0.86 - std::hypot(dx, dy) + rough) / 0.34, 0.0, 1.0);
          c.rect(x, y, 1, 1).fill(Color(0xffffff, cover));
        }
      }
    });
  }
});

}  // namespace
}  // namespace Art
