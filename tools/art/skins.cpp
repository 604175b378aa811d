// Looks of the interface's panels, buttons and bars, each a picture in nine parts.
// States: "_on" pressed or chosen, "_off" not to be used.
#include "palette.h"
#include "sheet.h"

namespace Art {
namespace {

constexpr double W = 96, H = 64;  // of most skins; their middle is stretched

enum State { NORMAL, ON, OFF };
// The suffix completes a skin's name; the normal state adds nothing, so its name is the bare one.
constexpr std::pair<State, const char*> STATES[] = {{NORMAL, ""}, {ON, "_on"}, {OFF, "_off"}};

// Darkness below a panel, as of a lamp above it.
void drop(Canvas& c, double w, double h, double reach, double strength, double down, double corner = 3) {
  // The strength is shared out over nested layers, each 0.8 wider on every side than the next one
  // in. Near the panel more of them overlap, so the shadow fades outwards. A reach of 14 at 0.46
  // gives 14 layers of about 0.033.
  int steps = int(reach);
  for (int i = steps; i > 0; i--)
    c.round(-i * 0.8, -i * 0.8 + down, w + i * 1.6, h + i * 1.6, corner + i).fill(Color(0, strength / steps));
}

// Angular ornament in the four corners.
void fret(Canvas& c, double x, double y, double w, double h, double s, Color color) {
  // Bit 0 of the corner picks the right side and bit 1 the bottom; the negative scale mirrors the
  // ornament so that it points inwards. Saving and restoring keeps one corner's transform out of
  // the next.
  for (int corner = 0; corner < 4; corner++) {
    cairo_save(c.cairo());
    cairo_translate(c.cairo(), corner & 1 ? x + w : x, corner & 2 ? y + h : y);
    cairo_scale(c.cairo(), corner & 1 ? -s : s, corner & 2 ? -s : s);
    c.move(0, 1.9).line(0, 0).line(1.9, 0).stroke(color, 1.4 / s);
    c.move(0.45, 1.9).line(0.45, 0.45).line(1.9, 0.45).stroke(color, 1.4 / s);
    c.move(0.45, 1.25).line(0.95, 1.25).line(0.95, 0.95).line(1.25, 0.95).line(1.25, 0.45).stroke(color, 1.4 / s);
    cairo_restore(c.cairo());
  }
}

// Even in its stretched middle, of which low panels have next to nothing.
void paper(Canvas& c, double w, double h, double foot) {
  // Height of the shaded top, which matches the top border of the skins made with it. It is turned
  // into a share of h for the gradient, as is the foot: with h = 470 and foot = 190 the even part
  // runs from 0.085 to 0.596. Head and foot together must not exceed h, or the stops would cross.
  constexpr double Head = 40;
  drop(c, w, h, 14, 0.46, 6);
  c.round(0, 0, w, h, 3);
  c.fillDown({{0, 0xf9f2e1}, {Head / h, 0xf4ead3}, {1 - foot / h, 0xf4ead3}, {1, 0xe9dab8}});
  c.multiply(paperGrain(), 0.75);
  c.round(0, 0, w, h, 3).stroke(0x3a2a20, 2.4);
  c.round(5, 5, w - 10, h - 10, 1).stroke(GOLD_DARK.alpha(0.75), 1.2);
  fret(c, 9, 9, w - 18, h - 18, 9, GOLD_DARK.alpha(0.85));
}

// Faint ink mountains at the foot of a sheet.
void mountains(Canvas& c, double x, double y, double w, double h) {
  // Ranges are painted from the highest base to the lowest, at 0.42, 0.62 and 0.82 of the height,
  // each over the one before.
  for (int range = 0; range < 3; range++) {
    double base = y + h * (0.42 + 0.2 * range), rough = 0;
    c.move(x, y + h);
    for (int i = 0; i <= 60; i++) {
      // Keeping 0.8 of the last value makes the ridge wander instead of flicker, and holds the sum
      // between -5 and 5.
      rough = rough * 0.8 + c.random(-1, 1);
      // Two waves of different pace make uneven peaks; the shift by range keeps the ridges from
      // running parallel.
      double peaks = std::abs(std::sin(i * 0.14 + range * 2)) + 0.35 * std::abs(std::sin(i * 0.33 + range));
      c.line(x + w * i / 60, base + rough * h * 0.035 - peaks * h * 0.26);
    }
    c.line(x + w, y + h).close();
    // Nearer ranges are stronger: 0.15, then 0.2025, then 0.255. Each fades to nothing at the
    // foot.
    double tone = 0.15 * (1 + 0.35 * range);
    c.fillDown({{0, JADE_DARK.alpha(tone)}, {0.55, JADE_DARK.alpha(tone * 0.5)}, {1, JADE_DARK.alpha(0)}});
  }
}

// `opacity` belongs to the dark body and `line` is the opacity of the gold line, not its width.
// The shadow reaches 6 * 0.7 + 2 = 6.2 below the panel, so a skin needs an outset of at least
// that; these use 7.
void lacquer(Canvas& c, double w, double h, double corner, double opacity, double line) {
  for (int i = 6; i > 0; i--) c.notched(-i * 0.7, -i * 0.7 + 2, w + i * 1.4, h + i * 1.4, corner).fill(Color(0, 0.045));
  c.notched(0, 0, w, h, corner);
  c.fillDown({{0, Color(0x2c3638, opacity)}, {0.5, Color(0x1f2729, opacity)}, {1, Color(0x161c1e, opacity)}});
  c.stroke(Color(0x0c0f10, 0.9), 1.6);
  c.notched(3.5, 3.5, w - 7, h - 7, corner).stroke(GOLD.alpha(line), 1);
}

// The shadow reaches 7 * 0.7 + 3 = 7.9 below, just within the outset of 8 that the plaques are
// given. The corner cuts shrink from 9 to 7 as the gold lines step inwards.
void plaque(Canvas& c, double w, double h, Color top, Color bottom) {
  for (int i = 7; i > 0; i--) c.notched(-i * 0.7, -i * 0.7 + 3, w + i * 1.4, h + i * 1.4, 9).fill(Color(0, 0.05));
  c.notched(0, 0, w, h, 9).fillDown({{0, top}, {1, bottom}}).stroke(0x0d0907, 2);
  c.notched(3.5, 3.5, w - 7, h - 7, 8).stroke(GOLD.alpha(0.95), 1.5);
  c.notched(7, 7, w - 14, h - 14, 7).stroke(GOLD.alpha(0.4), 0.8);
}

// The state changes the colours before anything is painted. OFF replaces them outright, so the
// buttons of different looks become the same grey; ON lightens the face and keeps the line.
void button(Canvas& c, double w, double h, Color top, Color bottom, Color line, State state) {
  if (state == OFF) top = 0xa39a8a, bottom = 0x8b8375, line = 0xc4bba9;
  if (state == ON) top = top.light(0.18), bottom = bottom.light(0.12);
  for (int i = 4; i > 0; i--) c.notched(-i * 0.5, -i * 0.5 + 2, w + i, h + i, 6).fill(Color(0, 0.06));
  c.notched(0, 0, w, h, 6).fillDown({{0, top.light(0.12)}, {0.14, top}, {1, bottom}});
  c.stroke(bottom.dark(0.5), 1.5);
  c.notched(3.5, 3.5, w - 7, h - 7, 5).stroke(line.alpha(0.6), 1);
}

// Works like button, but ON also turns the ring white and leaves the bottom colour as it was. The
// radius is 1 short of half the size, which keeps the disc's rim inside its square.
void disc(Canvas& c, double size, Color top, Color bottom, Color ring, State state) {
  double m = size / 2, r = m - 1;
  if (state == OFF) top = 0x8d877c, bottom = 0x6f695f, ring = 0xb9b1a2;
  if (state == ON) top = top.light(0.22), ring = WHITE;
  for (int i = 5; i > 0; i--) c.circle(m, m + 2, r + i * 0.8).fill(Color(0, 0.06));
  // The gradient's centre lies up and to the left, so the disc looks domed under a light from
  // there.
  c.circle(m, m, r).fillRound(m - r * 0.3, m - r * 0.45, r * 1.4, {{0, top.light(0.14)}, {1, bottom}});
  c.circle(m, m, r - 0.6).stroke(0x120e0b, 1.6);
  c.circle(m, m, r - 2.8).stroke(ring.alpha(0.95), 1.6);
}

// A printed seal: its edge is slightly uneven, the colour has small gaps.
void seal(Canvas& c, double w, double h, Color color) {
  std::vector<Point> edge;
  // The first corner is repeated at the end so that the fourth side also has a corner to run to.
  const Point corners[] = {{0, 0}, {w, 0}, {w, h}, {0, h}, {0, 0}};
  for (int side = 0; side < 4; side++) {
    for (int i = 0; i < 12; i++) {
      // t stops at 11/12, because the next side starts with the corner itself; otherwise corners
      // would be doubled. The outline has 48 points.
      double t = i / 12.0;
      edge.push_back({corners[side].x + (corners[side + 1].x - corners[side].x) * t + c.random(-0.7, 0.7),
                      corners[side].y + (corners[side + 1].y - corners[side].y) * t + c.random(-0.7, 0.7)});
    }
  }
  c.polygon(edge).fillDown({{0, color.light(0.06)}, {1, color.dark(0.16)}});
  // Flecks follow the area, one for about 80 square units: a seal of 48 by 48 gets 29.
  for (int i = 0; i < w * h / 80; i++)
    c.circle(c.random(2, w - 2), c.random(2, h - 2), c.random(0.3, 0.9)).fill(PAPER.alpha(0.35));
}

void brushStroke(Canvas& c, double w, double h, Color color) {
  for (int i = 0; i < 30; i++) {
    // `thin` is 1 at the upper edge of the stroke, 0 in its middle and nearly 1 again at the lower
    // edge.
    double y = h * (0.15 + 0.7 * i / 30), thin = std::abs(i / 15.0 - 1);
    // Squaring it lets the outer bristles run dry by up to 30% of the width, while those near the
    // middle lose little beyond the last random tenth. That gives the stroke its ragged end.
    double from = c.random(0, w * 0.04), to = w * (1 - c.random(0, 0.3) * thin * thin) - c.random(0, w * 0.1);
    c.move(from, y).curve(from + w * 0.3, y - h * 0.08, from + w * 0.6, y + h * 0.1, to, y);
    c.stroke(color.alpha(c.random(0.35, 0.85)), h / 20);
  }
}

// Light of a bar's liquid: made grey, the bar's colour is given at run time.
void liquid(Canvas& c, double w, double h) {
  c.round(0, 0, w, h, h / 2).fillDown({{0, 0xffffff}, {0.42, 0xd8d8d8}, {1, 0x8c8c8c}});
}

// The big sheets have their own file with fewer pixels to a unit than the small skins: skin/sheet
// with its outset is 748 by 498 units, thus 1122 by 747 pixels.
const Subject sheets("sheets", [](Sheet& s) {
  s.density = 1.5, s.unit = 1;
  // The mountains start at 470 - 190 = 280, exactly where the bottom border begins, so they keep
  // their height when the sheet grows taller. A change to one of these numbers must be made to the
  // others.
  s.addSkin("skin/sheet", 720, 470, {60, 40, 60, 190}, 14, [](Canvas& c) {
    paper(c, 720, 470, 190);
    c.round(6, 6, 708, 458, 2).inside([&] { mountains(c, 0, 280, 720, 190); });
  });
  s.addSkin("skin/paper", 520, 360, {40, 40, 40, 40}, 14, [](Canvas& c) { paper(c, 520, 360, 40); });
  s.addSkin("skin/slip", 240, 160, {12, 12, 12, 12}, 9, [](Canvas& c) {
    drop(c, 240, 160, 7, 0.3, 3);
    c.round(0, 0, 240, 160, 2).fillDown({{0, Color(0xf7efdc, 0.97)}, {1, Color(0xecdfc1, 0.97)}});
    c.multiply(paperGrain(), 0.6);
    c.round(0, 0, 240, 160, 2).stroke(Color(0x5a4636, 0.85), 1.2);
  });
});

const Subject skins("skins", [](Sheet& s) {
  s.density = 2, s.unit = 1;
  // The border `line` is wider than the fade of the ruled lines below: the fade ends at 0.25 * 96
  // = 24 and the border at 28.8, so only the even middle is stretched.
  const Border small{12, 12, 12, 12}, line{W * 0.3, 0, W * 0.3, 0};

  s.addSkin("skin/ink", W, H, {16, 16, 16, 16}, 7, [](Canvas& c) { lacquer(c, W, H, 7, 0.97, 0.55); });
  s.addSkin("skin/inklow", W, H, {16, 16, 16, 16}, 7, [](Canvas& c) { lacquer(c, W, H, 6, 0.95, 0.3); });
  // Larger than the other ink skins to hold corner ornaments: they reach 8 + 1.9 * 7 = 21.3
  // inwards, within the border of 32, so they aren't stretched.
  s.addSkin("skin/inkdeep", 120, 100, {32, 32, 32, 32}, 7, [](Canvas& c) {
    lacquer(c, 120, 100, 9, 1, 0.7);
    fret(c, 8, 8, 104, 84, 7, GOLD.alpha(0.5));
  });
  s.addSkin("skin/plaque", W, H, {20, 20, 20, 20}, 8, [](Canvas& c) { plaque(c, W, H, 0x3a2a22, 0x1d1512); });
  s.addSkin("skin/plaquered", W, H, {20, 20, 20, 20}, 8, [](Canvas& c) { plaque(c, W, H, 0x8a2f22, 0x4d140e); });

  struct Look {
    const char* name;
    Color top, bottom, line;
  };
  for (auto [state, suffix] : STATES) {
    for (const Look& k :
         {Look{"btnred", 0xb5402f, 0x812519, 0xf0cf9a}, Look{"btnjade", 0x4b8070, 0x2c5448, 0xd8e6c8},
          Look{"btnpaper", 0xefe2c4, 0xd9c69c, 0x8f6f3c}, Look{"btnink", 0x3a4547, 0x1f2628, 0xd9b878}}) {
      // The look and the state are copied into the drawing, since it runs after this list and loop
      // are gone.
      s.addSkin(std::string("skin/") + k.name + suffix, W, 48, {14, 14, 14, 14}, 5,
                [k, state](Canvas& c) { button(c, W, 48, k.top, k.bottom, k.line, state); });
    }
    for (const Look& k :
         {Look{"disc", 0x44524f, 0x1b2423, GOLD}, Look{"discjade", 0x4b8675, 0x1c3f36, GOLD},
          Look{"discred", 0xb34633, 0x6d1d13, GOLD}, Look{"discpaper", 0xf6ecd4, 0xd6c49b, GOLD_DARK}}) {
      // With no border of its own, a disc gets only the outset of 7 as its border, which holds the
      // shadow; the disc itself scales as one piece.
      s.addSkin(std::string("skin/") + k.name + suffix, 56, 56, {}, 7,
                [k, state](Canvas& c) { disc(c, 56, k.top, k.bottom, k.line, state); });
    }
  }

  // These skins have just two states, so the plain name and "_on" must both exist.
  for (bool on : {false, true}) {
    std::string suffix = on ? "_on" : "";
    s.addSkin("skin/row" + suffix, W, 40, {8, 4, 24, 4}, 0, [on](Canvas& c) {
      if (on) {
        c.round(0, 0, W, 40, 2).fillAcross({{0, JADE.alpha(0.42)}, {1, JADE.alpha(0.08)}});
        // The red mark is 4 wide and lies in the left border of 8, so it stays as narrow on a long
        // row. The rule along the foot is likewise within the bottom border.
        c.rect(0, 3, 4, 34).fill(RED);
      }
      c.rect(0, 39, W, 1)
          .fillAcross({{0, GOLD_DARK.alpha(0.1)},
                       {0.15, GOLD_DARK.alpha(0.55)},
                       {0.85, GOLD_DARK.alpha(0.55)},
                       {1, GOLD_DARK.alpha(0.1)}});
    });
    s.addSkin("skin/card" + suffix, W, H, small, 5, [on](Canvas& c) {
      drop(c, W, H, 4, 0.18, 2);
      c.round(0, 0, W, H, 3).fillDown({{0, on ? 0xe3eedd : 0xfbf6ea}, {1, on ? 0xc5dcc9 : 0xefe4cb}});
      c.round(0, 0, W, H, 3).stroke(on ? RED.alpha(0.95) : GOLD_DARK.alpha(0.7), on ? 2 : 1.1);
    });
    s.addSkin("skin/well" + suffix, W, H, small, 1, [on](Canvas& c) {
      c.round(0, 0, W, H, 4).fill(Color(0x0b0e0f, 0.62)).stroke(GOLD.alpha(on ? 1 : 0.35), on ? 1.6 : 1);
    });
    s.addSkin("skin/tile" + suffix, W, H, small, 1, [on](Canvas& c) {
      c.round(0, 0, W, H, 5);
      c.fillDown({{0, Color(on ? 0x47605a : 0x3a4648, 0.95)}, {1, Color(on ? 0x2a4039 : 0x20282a, 0.95)}});
      c.stroke(GOLD.alpha(on ? 0.9 : 0.45), on ? 1.6 : 1);
    });
    s.addSkin("skin/tab" + suffix, W, 36, {12, 8, 12, 4}, 1, [on](Canvas& c) {
      // The slanted sides take 6 units each, within the side borders of 12, so a wide tab keeps
      // their slope at its ends.
      c.polygon({{0, 36}, {6, 2}, {W - 6, 2}, {W, 36}});
      c.fillDown({{0, on ? 0x9c3627 : 0x35413f}, {1, on ? 0x6b2016 : 0x202827}})
          .stroke(GOLD.alpha(on ? 0.8 : 0.4), 1.1);
    });
    s.addSkin("skin/box" + suffix, 24, 24, {}, 4, [on](Canvas& c) {
      c.round(1, 1, 22, 22, 2).fill(0xfbf6e8).stroke(0x3a2a20, 1.6);
      // The tick runs past the box's upper right corner; the outset of 4 leaves room for its tip
      // and line width.
      if (on) c.move(5, 12).line(10.5, 18.5).line(25, -1.5).stroke(RED, 3.2);
    });
    s.addSkin("skin/choice" + suffix, 24, 24, {}, 2, [on](Canvas& c) {
      c.circle(12, 12, 10).fill(0xfbf6e8).stroke(0x3a2a20, 1.6);
      if (on) c.circle(12, 12, 5.5).fill(RED);
    });
  }

  s.addSkin("skin/inset", W, H, small, 1,
            [](Canvas& c) { c.round(0, 0, W, H, 3).fill(Color(0xd9c8a2, 0.38)).stroke(GOLD_DARK.alpha(0.55), 1); });
  s.addSkin("skin/input", W, 40, small, 1, [](Canvas& c) {
    // The darker top fifth is 8 units high, within the top border of 12, so a taller field keeps
    // the same sunken edge.
    c.round(0, 0, W, 40, 3).fillDown({{0, 0xe6d9bb}, {0.2, 0xfbf6e8}, {1, 0xfdf9ee}}).stroke(0x5a4636, 1.4);
  });
  s.addSkin("skin/frame", W, H, {24, 24, 24, 24}, 6, [](Canvas& c) {
    // A wide dark line with a thin gold one on the same path gives a gold line edged in dark. It
    // reaches 3 + 2.5 = 5.5 outwards, within the outset of 6. Nothing is filled, so the picture
    // behind stays visible.
    c.round(-3, -3, W + 6, H + 6, 3).stroke(0x1a1411, 5);
    c.round(-3, -3, W + 6, H + 6, 3).stroke(GOLD.alpha(0.9), 1.3);
    fret(c, 3, 3, W - 6, H - 6, 7, GOLD.alpha(0.8));
  });
  s.addSkin("skin/photo", W, H, small, 10, [](Canvas& c) {
    drop(c, W, H, 8, 0.35, 4);
    c.rect(0, 0, W, H).fill(0xfbf6e8).stroke(0x5a4636, 1.2);
    // Clears the middle after painting, which also takes away the shadow laid under it; a rim 6
    // wide remains.
    c.erase([&] { c.rect(6, 6, W - 12, H - 12).fill(0); });
  });
  s.addSkin("skin/selected", W, H, {16, 16, 16, 16}, 3,
            [](Canvas& c) { c.notched(0, 0, W, H, 7).stroke(0xf0c46a, 2.4); });
  s.addSkin("skin/shade", 16, 16, {}, 0, [](Canvas& c) { c.rect(0, 0, 16, 16).fill(Color(0x0b0d0e, 0.55)); });
  s.addSkin("skin/white", 16, 16, {}, 0, [](Canvas& c) { c.rect(0, 0, 16, 16).fill(0xffffff); });
  // Unlike the ruled lines it has no border, so its fade stretches along with the width.
  s.addSkin("skin/mist", W, 16, {}, 0, [](Canvas& c) {
    c.rect(0, 0, W, 16).fillAcross({{0, Color(0x0d1213, 0)}, {0.5, Color(0x0d1213, 0.72)}, {1, Color(0x0d1213, 0)}});
  });
  for (auto [name, color] : {std::pair{"line", GOLD_DARK}, {"linegold", GOLD}, {"linered", RED}}) {
    s.addSkin(std::string("skin/") + name, W, 2, line, 0, [color](Canvas& c) {
      c.rect(0, 0.4, W, 1.2)
          .fillAcross({{0, color.alpha(0)}, {0.25, color.alpha(0.8)}, {0.75, color.alpha(0.8)}, {1, color.alpha(0)}});
    });
  }
  s.addSkin("skin/vline", 2, H, {0, H * 0.3, 0, H * 0.3}, 0, [](Canvas& c) {
    c.rect(0.5, 0, 1, H)
        .fillDown({{0, GOLD.alpha(0)}, {0.25, GOLD.alpha(0.45)}, {0.75, GOLD.alpha(0.45)}, {1, GOLD.alpha(0)}});
  });
  s.addSkin("skin/brush", 180, 8, {30, 0, 60, 0}, 1, [](Canvas& c) { brushStroke(c, 180, 8, RED); });
  s.addSkin("skin/brushink", 180, 8, {30, 0, 60, 0}, 1, [](Canvas& c) { brushStroke(c, 180, 8, INK); });
  s.addSkin("skin/seal", 48, 48, {6, 6, 6, 6}, 1, [](Canvas& c) { seal(c, 48, 48, RED); });
  s.addSkin("skin/print", 48, 48, {6, 6, 6, 6}, 1,
            [](Canvas& c) { seal(c, 48, 48, Color(0xffffff, 1)); });  // any colour
  s.addSkin("skin/sealjade", 48, 48, {6, 6, 6, 6}, 1, [](Canvas& c) { seal(c, 48, 48, JADE); });

  // The ends are round with radius 6, inside borders of 8, so a long bar keeps its round ends. The
  // fill below does the same with 5 inside 7.
  s.addSkin("skin/bar", 48, 12, {8, 0, 8, 0}, 1,
            [](Canvas& c) { c.round(0, 0, 48, 12, 6).fill(Color(0x0e1112, 0.85)).stroke(GOLD.alpha(0.5), 0.9); });
  s.addSkin("skin/barpaper", 48, 12, {8, 0, 8, 0}, 1,
            [](Canvas& c) { c.round(0, 0, 48, 12, 6).fill(Color(0x4a3b30, 0.55)).stroke(GOLD_DARK.alpha(0.5), 0.9); });
  s.addSkin("skin/barfill", 48, 10, {7, 0, 7, 0}, 0, [](Canvas& c) { liquid(c, 48, 10); });
  // The new name comes first, then the picture it stands for; both bars share one grey fill.
  s.aliases.push_back({"skin/barpaperfill", "skin/barfill"});
  s.addSkin("skin/knob", 22, 22, {}, 4, [](Canvas& c) {
    // The shadow sits 1.5 lower than the knob and passes its square by as much, which the outset
    // covers.
    c.circle(11, 12.5, 11).fill(Color(0, 0.25));
    c.circle(11, 11, 10).fillRound(8, 7, 13, {{0, 0x6a4a38}, {1, 0x2a1a12}}).stroke(0x120e0b, 1.5);
    c.circle(11, 11, 6.5).stroke(GOLD, 1.4);
    c.circle(11, 11, 2).fill(GOLD);
  });
  s.addSkin("skin/scroll", 10, 40, {0, 6, 0, 6}, 0,
            [](Canvas& c) { c.round(2, 0, 6, 40, 3).fill(GOLD_DARK.alpha(0.25)); });
  // One unit wider on both sides than the track above and centred on the same x = 5, so the grip
  // covers the track.
  s.addSkin("skin/grip", 10, 40, {0, 6, 0, 6}, 0,
            [](Canvas& c) { c.round(1, 0, 8, 40, 4).fill(JADE_DARK.alpha(0.85)).stroke(GOLD.alpha(0.4), 0.8); });
  s.addSkin("skin/dot", 16, 16, {}, 1, [](Canvas& c) { c.circle(8, 8, 7).fill(RED).stroke(WHITE.alpha(0.9), 1.4); });
  s.addSkin("skin/day", 256, 12, {8, 0, 8, 0}, 1, [](Canvas& c) {
    c.round(0, 0, 256, 12, 6);
    // One day from left to right, dark at both ends and brightest at 0.5. The stops lie closer
    // together around the two orange ones, at 0.27 and 0.76, so the colour turns quickly there.
    c.fillAcross({{0, 0x1a2440},
                  {0.2, 0x2c3a63},
                  {0.27, 0xd98a5a},
                  {0.34, 0xbfe0e8},
                  {0.5, 0xe9f4f2},
                  {0.68, 0xc4e0e2},
                  {0.76, 0xd9764a},
                  {0.84, 0x38365f},
                  {1, 0x141b33}});
    c.stroke(GOLD.alpha(0.8), 1);
  });
  s.addSkin("skin/daymark", 12, 18, {}, 1, [](Canvas& c) {
    c.polygon({{6, 0}, {12, 9}, {6, 18}, {0, 9}}).fill(RED).stroke(WHITE, 1.2);
  });
});

}  // namespace
}  // namespace Art
