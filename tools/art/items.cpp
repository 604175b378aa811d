// Things that lie on the ground and in stores.
#include "items.h"
#include "palette.h"

namespace Art::Items {

namespace {

// Paints the goods: one function for each kind of shape, and a list at the end that gives picture
// names, shapes and colours to add. Shapes are set out in units on a square of 84, about the
// middle line X and upwards from GROUND; y grows downwards, so GROUND minus something is higher.
// What is painted later covers what came before, so far parts go first. The list runs when the
// sheet is described, but the shapes are called later, after add has painted the shadow. No
// function keeps anything between calls.
void logs(Canvas& c, Color bark, Color wood) {
  // The first pair names the type, and the bare braces after it are converted to that type. The
  // third log lies 13 higher and comes last, so it rests over the other two.
  for (auto [x, y] : {std::pair{-16.0, 0.0}, {4.0, 1.0}, {-6.0, -13.0}}) {
    limb(c, {{X + x, GROUND - 8 + y}, {X + x + 13, GROUND - 14 + y}, {X + x + 27, GROUND - 20 + y}}, 16, 15)
        .form(bark, SOLID);
    // The cut end sits on the first point of the trunk and goes on after it. Its half height of
    // 8.2 is just over half of the limb's 16, so it hides the start of the trunk.
    c.ellipse(X + x, GROUND - 8 + y, 7.4, 8.2).form(wood, SOLID);
    for (double r : {0.62, 0.28}) c.ellipse(X + x, GROUND - 8 + y, 7.4 * r, 8.2 * r).stroke(wood.dark(0.4), 1);
  }
}

void canes(Canvas& c, Color color) {
  for (int i = 0; i < 5; i++) {
    // Whole-number division gives the row and the remainder the place in it: canes 0 to 2 lie
    // below, 3 and 4 above. Cane 4 gets y = 66 - 5 - 9 - 3 = 49 and x = 42 - 28 + 5 = 19.
    double y = GROUND - 5 - (i / 3) * 9 - (i % 3) * 3, x = X - 28 + (i % 3) * 5;
    limb(c, {{x, y}, {x + 24, y - 7}, {x + 48, y - 14}}, 7.5, 7).form(color.light(0.07 * i), SOLID);
    // The cane's three points lie on one straight line, so x + 48 * t and y - 14 * t stay on its
    // axis for whatever part t of the way.
    for (double t : {0.3, 0.7})
      c.move(x + 48 * t, y - 14 * t - 3.6).line(x + 48 * t + 1, y - 14 * t + 3.4).stroke(LINE, 1.4);
  }
}

// Bars, planks or cut stones, stacked.
void stack(Canvas& c, Color color, double w, double h, double slant, const Form& form) {
  // Shifting by 0.52 and not by half a width leaves a gap of 0.04 * w between the lower two, 1.16
  // for a width of 29. The upper block comes last, as it hides part of the tops below.
  for (auto [x, y] : {std::pair{-0.52, 0.0}, {0.52, 0.0}, {0.0, -1.0}}) {
    // This is the upper left corner of the front face. With w 29, h 12 and slant 12 the right
    // block starts at 42.58, its front ends at 71.58 and its far edge at 83.58, just inside the
    // canvas of 84. Wider blocks need a smaller slant.
    double left = X + x * w - w / 2, top = GROUND + y * (h + 1) - h;
    c.polygon({{left, top}, {left + slant, top - h * 0.62}, {left + w + slant, top - h * 0.62}, {left + w, top}})
        .form(color.light(0.24), form);
    // The far lower corner is at top + h * 0.38 because the face goes back by h * 0.62 and h - h *
    // 0.62 = h * 0.38. So the far edge is as long as the near one.
    c.polygon(
         {{left + w, top}, {left + w + slant, top - h * 0.62}, {left + w + slant, top + h * 0.38}, {left + w, top + h}})
        .form(color.dark(0.32), form);
    c.rect(left, top, w, h).form(color, form);
  }
}

// The stones go from back to front, the nearest being the lowest and lightest. The ores lay their
// specks over this same heap, so moving a stone changes them too.
void rubble(Canvas& c, Color color) {
  stone(c, X + 14, GROUND - 5, 34, 26, color.dark(0.1));
  stone(c, X - 13, GROUND - 2, 38, 32, color);
  stone(c, X + 8, GROUND + 3, 28, 17, color.light(0.06));
}

void ore(Canvas& c, Color rock, Color metal) {
  rubble(c, rock);
  for (int i = 0; i < 11; i++)
    lobed(c, X + c.random(-24, 24), GROUND - c.random(3, 24), c.random(2.5, 5), c.random(2, 4), 4, 0.3)
        .form(metal, {.line = 1, .light = 2.2, .ink = LINE});
}

void gems(Canvas& c, Color color) {
  // The glow lies behind the crystals. Its gradient fades to nothing at 34, the radius of the
  // circle, so no rim shows.
  c.circle(X, GROUND - 18, 34).fillRound(X, GROUND - 18, 34, {{0, color.light(0.4).alpha(0.45)}, {1, color.alpha(0)}});
  for (auto [x, h, a] :
       {std::tuple{-14.0, 26.0, -0.5}, {15.0, 24.0, 0.5}, {0.0, 38.0, 0.05}, {-7.0, 17.0, -0.9}, {9.0, 16.0, 0.8}}) {
    // The foot of the crystal becomes the origin, so it tilts about its foot, and the outer ones
    // lean away from the middle. h = h makes a plain variable of the structured binding, which not
    // every compiler lets a lambda capture.
    c.at(X + x * 0.6, GROUND - 1, 1, a, [&, h = h] {
      c.polygon({{-6, 0}, {-7, -h * 0.7}, {0, -h}, {7, -h * 0.68}, {6, 0}})
          .form(color, {.line = 1.7, .light = 1, .wobble = 0, .ink = LINE});
      // The lit face reuses the left outline and the tip of the crystal; both shapes must be
      // changed together.
      c.polygon({{-6, 0}, {-7, -h * 0.7}, {0, -h}, {-1, -h * 0.55}, {-1, 0}}).fill(Color(0xffffff, 0.42));
    });
  }
}

void cloth(Canvas& c, Color color) {  // folded lengths
  // Folds are 11.5 high but only 10 apart, so each upper one covers 1.5 of the one below. Their
  // widths are 48, 46 and 44.
  for (int i = 0; i < 3; i++) {
    double y = GROUND - i * 10;
    c.round(X - 24 + i, y - 11, 48 - 2 * i, 11.5, 5).form(color.light(0.1 * i), SOFT);
    c.move(X - 20, y - 5).line(X + 18, y - 5).stroke(color.dark(0.5).alpha(0.4), 1.2);
  }
  // An angle of -PI / 2 points up, and odd and even leaves lean to opposite sides. They start on
  // the topmost fold, which runs from GROUND - 31 to GROUND - 19.5.
  for (int i = 0; i < 4; i++)
    leaf(c, X - 12 + i * 8, GROUND - 26, 6, -PI / 2 + (i % 2 ? 0.6 : -0.6), 0.4, color.light(0.6));
}

void sack(Canvas& c, Color bag, Color grain) {
  c.smooth({{X - 13, GROUND - 38},
            {X + 13, GROUND - 38},
            {X + 24, GROUND - 14},
            {X + 20, GROUND},
            {X - 20, GROUND},
            {X - 24, GROUND - 14}})
      .form(bag, SOFT);
  // The rim is 3 wider to each side than the grain painted next, so a ring of the bag stays
  // visible around the filling.
  c.ellipse(X, GROUND - 39, 16, 7).form(bag.light(0.1), SOFT);
  c.ellipse(X, GROUND - 41, 13, 6).form(grain, SOLID);
  for (int i = 0; i < 26; i++)
    c.ellipse(X + c.random(-11, 11), GROUND - 41 + c.random(-5, 3), 1.5, 1).fill(grain.light(c.random(0, 0.6)));
  c.move(X - 19, GROUND - 30).curve(X - 6, GROUND - 26, X + 6, GROUND - 26, X + 19, GROUND - 30).stroke(0x8a5a34, 2.2);
}

void bundle(Canvas& c, Color dark, Color light, double length) {  // cut plants, tied in the middle
  for (int i = 0; i < 24; i++) {
    // Dividing by 23.0 keeps the fraction, so t runs from -1 for the first stalk to 1 for the
    // last.
    double t = i / 23.0 * 2 - 1;
    c.move(X + t * 13, GROUND)
        .curve(X + t * 5, GROUND - 14, X + t * 5, GROUND - 18, X + t * 20, GROUND - length * c.random(0.86, 1.05))
        .stroke(dark.mix(light, c.random(0, 1)), 2.4);
  }
  // Halfway along its curve a stalk is at t * (13 + 3 * 5 + 3 * 5 + 20) / 8, about 7.9 * t, so
  // even the outermost pass under a band that reaches 8 to each side.
  c.round(X - 8, GROUND - 20, 16, 6, 3).form(0xa85a3a, SOLID);
}

void roots(Canvas& c, Color color, Color leaves) {
  // The middle root comes last and so stands in front of its neighbours.
  for (double x : {-13.0, 13.0, 0.0}) {
    // Three leaves fan out about the upright. They are painted before the root, whose top then
    // covers their lower ends.
    for (int i = -1; i <= 1; i++)
      leaf(c, X + x, GROUND - 24, 20, -PI / 2 + i * 0.5, 0.22, leaves.light(c.random(0, 0.4)), 1);
    c.smooth({{X + x - 8, GROUND - 24},
              {X + x + 8, GROUND - 24},
              {X + x + 8, GROUND - 12},
              {X + x + 1, GROUND + 2},
              {X + x - 7, GROUND - 12}})
        .form(color, SHINY);
  }
}

// The count may not be more than 6, the number of places; 5 leaves out the one on top.
void heap(Canvas& c, Color color, double r, const Form& form, int count = 6) {
  // Here x is in tenths of the radius and y in whole radii, so the heap grows with its balls. For
  // r = 11, {-9, -0.9} is 9.9 to the left and 9.9 up. The order is that of painting: the lower
  // row, the two above it, the top.
  const Point places[] = {{-18, 0}, {0, 1}, {18, 0}, {-9, -0.9}, {10, -0.9}, {0, -1.8}};
  for (int i = 0; i < count; i++)
    c.circle(X + places[i].x * r / 10, GROUND - r + places[i].y * r, r).form(color.light(0.05 * i), form);
}

void meat(Canvas& c, Color color) {
  c.smooth({{X - 24, GROUND - 18},
            {X - 8, GROUND - 34},
            {X + 16, GROUND - 30},
            {X + 24, GROUND - 12},
            {X + 10, GROUND},
            {X - 16, GROUND}})
      .form(color, SOFT);
  c.smooth({{X - 16, GROUND - 17},
            {X - 4, GROUND - 26},
            {X + 12, GROUND - 22},
            {X + 14, GROUND - 10},
            {X, GROUND - 6},
            {X - 12, GROUND - 8}})
      .fill(color.light(0.3));
  // The bone begins within the outline of the meat and is painted over it, so no gap opens where
  // they join.
  limb(c, {{X + 16, GROUND - 24}, {X + 26, GROUND - 33}, {X + 31, GROUND - 38}}, 6, 5).form(0xf4ecd8, SOLID);
  for (double d : {-3.0, 3.0}) c.circle(X + 32 + d, GROUND - 40 + d * 0.6, 3.6).form(0xf4ecd8, SOLID);
}

void fish(Canvas& c) {
  for (double y : {-14.0, 0.0}) {
    // The two fish are shifted 4 in opposite directions, the upper, farther one to the right.
    double o = y < 0 ? 4 : -4;
    c.smooth({{X + o - 27, GROUND - 10 + y},
              {X + o - 10, GROUND - 20 + y},
              {X + o + 12, GROUND - 14 + y},
              {X + o + 16, GROUND - 10 + y},
              {X + o + 12, GROUND - 6 + y},
              {X + o - 10, GROUND + y}})
        .form(0x8fb0c0, SHINY);
    // The tail starts at 14 while the body reaches 16, and this overlap keeps them joined.
    c.polygon({{X + o + 14, GROUND - 10 + y},
               {X + o + 28, GROUND - 19 + y},
               {X + o + 24, GROUND - 10 + y},
               {X + o + 28, GROUND - 1 + y}})
        .form(0x6a8fa4, SOLID);
    c.circle(X + o - 19, GROUND - 11 + y, 2.2).fill(0xffffff).stroke(LINE, 1.2);
    for (int i = 0; i < 3; i++)
      c.arc(X + o - 8 + i * 7, GROUND - 10 + y, 4, -1.2, 1.2).stroke(Color(0x2a4050, 0.5), 1.1);
  }
}

void bowl(Canvas& c, Color china, Color food, bool steam) {
  c.move(X - 27, GROUND - 22)
      .curve(X - 24, GROUND + 2, X + 24, GROUND + 2, X + 27, GROUND - 22)
      .close()
      .form(china, SHINY);
  c.rect(X - 9, GROUND - 4, 18, 5).form(china.dark(0.1), SOLID);
  // The rim's half width of 27 and its height match the ends of the curve above; change them
  // together.
  c.ellipse(X, GROUND - 22, 27, 10).form(china.light(0.2), SOLID);
  c.ellipse(X, GROUND - 24, 22, 8.5).form(food, SOFT);
  // The remainder is zero for i = 0, 3 and 6, so three bits take the fixed colour and the other
  // six a lighter shade of the food.
  for (int i = 0; i < 9; i++)
    c.ellipse(X + c.random(-16, 16), GROUND - 25 + c.random(-5, 4), 3.4, 2)
        .fill(food.mix(i % 3 ? food.light(0.6) : Color(0x6a9a3c), 0.8));
  c.move(X - 25, GROUND - 14).curve(X - 12, GROUND - 7, X + 12, GROUND - 7, X + 25, GROUND - 14).stroke(0x3f6f9a, 2);
  if (steam)
    for (double x : {-9.0, 1.0, 11.0})
      c.move(X + x, GROUND - 34)
          .curve(X + x - 6, GROUND - 42, X + x + 6, GROUND - 48, X + x, GROUND - 58)
          .stroke(Color(0xffffff, 0.4), 2.6);
}

void pastries(Canvas& c) {  // cakes of beans and rice, cut in lozenges and stamped with a red dot
  c.ellipse(X, GROUND - 8, 31, 12).form(0xe4eef2, SHINY);
  c.ellipse(X, GROUND - 10, 24, 8).fill(Color(0x3f6f9a, 0.25));
  // The point x, y is the middle of the cake's lower lozenge; the upper face lies DEEP above it. W
  // and H are half the width and half the height of a lozenge.
  auto cake = [&](double x, double y, Color dough) {
    constexpr double W = 14, H = 7, DEEP = 9;
    // Both visible sides are one shape; the line drawn further down from corner to corner parts
    // them.
    c.polygon({{x - W, y - DEEP}, {x, y - DEEP + H}, {x + W, y - DEEP}, {x + W, y}, {x, y + H}, {x - W, y}})
        .form(dough.dark(0.12), SOFT);
    c.polygon({{x - W, y - DEEP}, {x, y - DEEP - H}, {x + W, y - DEEP}, {x, y - DEEP + H}})
        .form(dough.light(0.25), SOFT);
    c.move(x, y - DEEP + H).line(x, y + H).stroke(dough.dark(0.4), 1);
    c.ellipse(x, y - DEEP, 3.2, 1.8).fill(0xb8402c);
  };
  // The two at the back come first, then the one in front, and last the one that lies on top of
  // them.
  cake(X - 15, GROUND - 13, 0xf4ecd4), cake(X + 15, GROUND - 13, 0xb4c474);
  cake(X, GROUND - 9, 0xe8c468), cake(X, GROUND - 24, 0xf4ecd4);
}

void jar(Canvas& c, Color color, const std::string& sign) {
  c.smooth({{X - 10, GROUND - 44},
            {X + 10, GROUND - 44},
            {X + 24, GROUND - 26},
            {X + 17, GROUND},
            {X - 17, GROUND},
            {X - 24, GROUND - 26}})
      .form(color, SHINY);
  c.ellipse(X, GROUND - 46, 12, 6).form(0xc23a2c, SOFT);
  c.polygon({{X - 11, GROUND - 31}, {X, GROUND - 42}, {X + 11, GROUND - 31}, {X, GROUND - 11}})
      .form(0xf0dcae, {.line = 1.2, .light = 0.3, .ink = LINE});
  // The lozenge runs from GROUND - 42 to GROUND - 11, so its middle is at 26.5 and the sign sits
  // there.
  c.text(sign, X, GROUND - 27, 13, "LXGW WenKai").fill(0x7a2a1e);
}

void gourd(Canvas& c, Color color) {
  c.circle(X, GROUND - 17, 18).form(color, SHINY);
  c.circle(X, GROUND - 42, 11.5).form(color.light(0.06), SHINY);
  // The lower ball reaches up to GROUND - 35 and the upper one down to GROUND - 30.5. The band
  // from 34 to 28 hides where they meet, so it must follow them.
  c.round(X - 11, GROUND - 34, 22, 6, 3).form(0xb03a2c, SOLID);
  c.rect(X - 3, GROUND - 60, 6, 9).form(0x6a4a2c, SOLID);
  c.move(X + 9, GROUND - 31).curve(X + 22, GROUND - 28, X + 18, GROUND - 14, X + 25, GROUND - 8).stroke(0xb03a2c, 2.2);
}

void pills(Canvas& c, Color color) {
  c.ellipse(X, GROUND - 5, 28, 11).form(0xe8e2d2, SHINY);
  c.ellipse(X, GROUND - 7, 22, 7.5).fill(0xcfc4ac);
  // The third pill is higher but painted last, as it rests on the other two.
  for (auto [x, y] : {std::pair{-11.0, -10.0}, {11.0, -10.0}, {0.0, -14.0}}) {
    c.circle(X + x, GROUND + y, 13)
        .fillRound(X + x, GROUND + y, 15, {{0, color.light(0.5).alpha(0.5)}, {1, color.alpha(0)}});
    c.circle(X + x, GROUND + y, 7.6).form(color, SHINY);
    c.circle(X + x - 2.4, GROUND + y - 2.8, 1.9).fill(Color(0xffffff, 0.85));
  }
}

void book(Canvas& c, Color color, const std::string& sign) {
  // Inside, the origin is the middle of the book, so that cover, label and stitches turn together.
  c.at(X, GROUND - 24, 1, -0.16, [&] {
    // The pages are the cover's size, moved 4 right and 3 down, so a strip shows on two sides.
    c.round(-19, -23, 42, 50, 2).form(0xf4ead0, SOLID);
    c.round(-23, -26, 42, 50, 2).form(color, SOLID);
    c.rect(-16, -20, 12, 28).form(0xf6eedc, {.line = 1.2, .light = 0.2, .ink = LINE});
    c.text(sign, -10, -6, 12, "LXGW WenKai").fill(LINE);
    // Stitches run from the seam at 13 to the cover's right edge at -23 + 42 = 19.
    for (int i = 0; i < 4; i++) c.move(13, -20 + i * 12).line(19, -20 + i * 12).stroke(0xf4ead0, 1.7);
    c.move(13, -25).line(13, 23).stroke(Color(0xf4ead0, 0.8), 1.3);
  });
}

void scroll(Canvas& c, Color paper, Color knob) {
  c.rect(X - 20, GROUND - 34, 40, 28).form(paper, SOFT);
  for (int i = 0; i < 4; i++)
    c.move(X - 12 + i * 8, GROUND - 29)
        .line(X - 12 + i * 8, GROUND - 29 + c.random(10, 18))
        .stroke(Color(LINE).alpha(0.6), 1.6);
  // The rollers reach inwards to 18.5 and the paper out to 20, so they cover its edges. The knobs
  // overlap the roller ends by 2.
  for (double s : {-1.0, 1.0}) {
    c.round(X + s * 23 - 4.5, GROUND - 40, 9, 40, 4).form(paper.dark(0.12), SOLID);
    for (double y : {-44.0, -2.0}) c.round(X + s * 23 - 3, GROUND + y, 6, 6, 2).form(knob, SOLID);
  }
}

void talisman(Canvas& c, Color paper) {
  for (double a : {0.22, -0.14}) {
    c.at(X, GROUND - 22, 1, a, [&] {
      c.rect(-12, -28, 24, 52).form(paper, {.line = 1.6, .light = 0.5, .wobble = 0.6, .ink = LINE});
      c.circle(0, -18, 5).stroke(RED, 2);
      // The sign is one path with a cross stroke. The second curve goes on from the end of the
      // first, and the second move starts the cross stroke.
      c.move(0, -12).curve(-9, -6, 9, 0, 0, 6).curve(-9, 12, 7, 15, 0, 20).move(-7, -4).line(7, -4).stroke(RED, 2);
    });
  }
}

void robe(Canvas& c, Color color) {
  // Left and right mirror each other about X, so a point moved on one side needs its twin moved
  // too.
  c.smooth({{X - 9, GROUND - 50},
            {X + 9, GROUND - 50},
            {X + 20, GROUND - 45},
            {X + 33, GROUND - 22},
            {X + 22, GROUND - 16},
            {X + 17, GROUND - 24},
            {X + 21, GROUND},
            {X - 21, GROUND},
            {X - 17, GROUND - 24},
            {X - 22, GROUND - 16},
            {X - 33, GROUND - 22},
            {X - 20, GROUND - 45}})
      .form(color, SOFT);
  // The same path is stroked twice: 5 wide in ink, then 3 wide in the pale colour, which leaves an
  // ink edge of 1 on both sides. The sash comes later and covers the ends.
  c.move(X - 7, GROUND - 50)
      .line(X + 5, GROUND - 29)
      .move(X + 7, GROUND - 50)
      .line(X - 5, GROUND - 29)
      .stroke(LINE, 5)
      .stroke(0xfaf4e6, 3);
  c.round(X - 17, GROUND - 29, 34, 6, 2).form(color.dark(0.45), SOLID);
}

void shoes(Canvas& c) {
  // The shoes stand 24 apart but are 30 long, so the second overlaps the toe of the first.
  for (double x : {-13.0, 11.0}) {
    c.smooth({{X + x - 9, GROUND - 20},
              {X + x + 5, GROUND - 20},
              {X + x + 8, GROUND - 9},
              {X + x + 20, GROUND - 5},
              {X + x + 18, GROUND},
              {X + x - 10, GROUND}})
        .form(0x3c4a66, SOFT);
    c.rect(X + x - 10, GROUND - 3, 29, 4).form(0xf0e8d8, SOLID);
  }
}

void blade(Canvas& c, Color metal) {
  // The blade is laid out upright about the origin and turned as a whole. The guard starts at 11,
  // above the blade's foot at 12, to hide the joint.
  c.at(X, GROUND - 22, 1, 0.75, [&] {
    c.polygon({{-4.5, 12}, {-4, -28}, {0, -37}, {4, -28}, {4.5, 12}}).form(metal, SHINY);
    c.move(0, 10).line(0, -30).stroke(metal.dark(0.5).alpha(0.6), 1.1);
    c.round(-11, 11, 22, 6, 3).form(0xd8aa3c, SOLID);
    c.round(-3.4, 16, 6.8, 18, 2).form(0x7c3228, SOLID);
  });
}

void hide(Canvas& c, Color color) {
  c.smooth({{X - 12, GROUND - 40},
            {X, GROUND - 35},
            {X + 12, GROUND - 40},
            {X + 28, GROUND - 34},
            {X + 20, GROUND - 20},
            {X + 28, GROUND - 4},
            {X + 12, GROUND - 1},
            {X, GROUND + 3},
            {X - 12, GROUND - 1},
            {X - 28, GROUND - 4},
            {X - 20, GROUND - 20},
            {X - 28, GROUND - 34}})
      .form(color, SOFT);
  // Hairs start within 17 of the middle, less than the 20 at the narrowest part of the hide, which
  // keeps them on it.
  for (int i = 0; i < 26; i++) {
    double x = X + c.random(-17, 17), y = GROUND - c.random(4, 33);
    c.move(x, y).line(x + c.random(-2, 2), y + 5).stroke(color.dark(0.5).alpha(0.5), 1.2);
  }
}

void eggs(Canvas& c) {
  // The last egg lies in the hollow above the others, so it must stay last.
  for (auto [x, y] : {std::pair{-13.0, -1.0}, {13.0, -1.0}, {0.0, 0.0}, {0.0, -13.0}})
    c.ellipse(X + x, GROUND - 12 + y, 10, 12.5).form(0xf4e4cc, SHINY);
}

void corpse(Canvas& c) {  // wrapped for the grave
  c.smooth({{X - 34, GROUND - 13},
            {X - 24, GROUND - 22},
            {X, GROUND - 20},
            {X + 30, GROUND - 13},
            {X + 35, GROUND - 7},
            {X + 26, GROUND},
            {X - 22, GROUND}})
      .form(0xe4dac4, SOFT);
  // The bands bend to one side by up to 3, three quarters of the 4 given to the middle points,
  // which makes the body look round.
  for (double x : {-14.0, 4.0, 22.0})
    c.move(X + x, GROUND - 21)
        .curve(X + x + 4, GROUND - 14, X + x + 4, GROUND - 7, X + x, GROUND)
        .stroke(0x8a7250, 2.4);
}

// Constructing this object is what lets main find the sheet through Subject::all(). The drawing
// functions run after this lambda has returned, on several threads and twice for masked sheets, so
// they may hold copies but no references to its locals. Names must differ from those on the other
// sheets, or main stops.
const Subject items("items", [](Sheet& s) {
  add(s, "wood", [](Canvas& c) { logs(c, 0x7a5638, 0xd2a46c); });
  add(s, "lingwood", [](Canvas& c) { logs(c, 0x4a6a5c, 0xa8e0c0); });
  add(s, "woodblock", [](Canvas& c) { stack(c, 0xc0905a, 29, 12, 12, SOLID); });
  add(s, "lingwoodblock", [](Canvas& c) { stack(c, 0x8cc8a8, 29, 12, 12, SOLID); });
  add(s, "bamboo", [](Canvas& c) { canes(c, 0x8cb04c); });
  add(s, "bambooblock", [](Canvas& c) { stack(c, 0xb8c878, 29, 12, 12, SOLID); });
  // One row gives two pictures, such as marble and marbleblock. The colour is copied into the
  // lambdas because the loop variable is gone when they run.
  for (auto [name, color] : {std::pair{"graystone", 0xa0a5a8}, {"brownstone", 0xa48a6e}, {"marble", 0xe2e1dc}}) {
    add(s, name, [color = color](Canvas& c) { rubble(c, color); });
    add(s, std::string(name) + "block", [color = color](Canvas& c) { stack(c, color, 28, 16, 9, SOLID); });
  }
  // The specks in the ore and the stacked bars share one metal colour, so changing it alters both
  // pictures.
  for (auto [name, rock, metal] : {std::tuple{"copper", 0x7d7468, 0xd8803c},
                                   {"iron", 0x73706e, 0xa0a8ae},
                                   {"silver", 0x6a6f78, 0xeaf0f4},
                                   {"gold", 0x7a705c, 0xf4c83c}}) {
    add(s, std::string(name) + "ore", [rock = rock, metal = metal](Canvas& c) { ore(c, rock, metal); });
    add(s, name, [metal = metal](Canvas& c) { stack(c, metal, 28, 12, 8, SHINY); });
  }
  add(s, "coal", [](Canvas& c) { rubble(c, 0x3a3c42); });
  add(s, "clay", [](Canvas& c) { heap(c, 0xb07a58, 11, SOFT); });
  add(s, "lingstone", [](Canvas& c) { gems(c, 0x5fd4e4); });
  add(s, "lingcrystal", [](Canvas& c) { gems(c, 0xb08af0); });
  add(s, "jade", [](Canvas& c) { gems(c, 0x6cc490); });
  add(s, "fireagate", [](Canvas& c) { gems(c, 0xf0643c); });
  add(s, "dung", [](Canvas& c) { heap(c, 0x6a5030, 6, SOFT); });
  add(s, "cotton", [](Canvas& c) { heap(c, 0xfaf8f0, 11, SOFT); });
  add(s, "cloth", [](Canvas& c) { cloth(c, 0xd8ccb0); });
  add(s, "silk", [](Canvas& c) { cloth(c, 0xc45a78); });
  add(s, "hide", [](Canvas& c) { hide(c, 0xb08458); });
  add(s, "wheat", [](Canvas& c) { bundle(c, 0xb07c28, 0xf0d070, 48); });
  add(s, "rice", [](Canvas& c) { sack(c, 0xcab184, 0xfaf6ea); });
  add(s, "flour", [](Canvas& c) { sack(c, 0xe0d2b0, 0xfffaf0); });
  add(s, "beans", [](Canvas& c) { sack(c, 0xbfa272, 0x8aa04c); });
  add(s, "seeds", [](Canvas& c) { sack(c, 0xa88a5c, 0x6a4a2c); });
  add(s, "hemp", [](Canvas& c) { bundle(c, 0x5a7a38, 0xb0c078, 46); });
  add(s, "herb", [](Canvas& c) { bundle(c, 0x2f7a5c, 0xa0e0b0, 42); });
  add(s, "tea", [](Canvas& c) { bundle(c, 0x2f5a30, 0x9ac860, 36); });
  add(s, "cabbage", [](Canvas& c) { heap(c, 0xb8d884, 12, SOFT, 5); });
  add(s, "radish", [](Canvas& c) { roots(c, 0xf6eef0, 0x4a8a3c); });
  add(s, "carrot", [](Canvas& c) { roots(c, 0xe8823a, 0x4a8a3c); });
  add(s, "ginseng", [](Canvas& c) { roots(c, 0xdcb47a, 0x5a8a48); });
  add(s, "pumpkin", [](Canvas& c) { heap(c, 0xe89438, 11, SHINY, 6); });
  add(s, "apple", [](Canvas& c) { heap(c, 0xc8402c, 9, SHINY); });
  add(s, "pear", [](Canvas& c) { heap(c, 0xe0c850, 9, SHINY); });
  add(s, "berries", [](Canvas& c) { heap(c, 0x8a3a6a, 7, SHINY); });
  add(s, "mushroom", [](Canvas& c) { heap(c, 0xc89a68, 9, SOFT); });
  add(s, "meat", [](Canvas& c) { meat(c, 0xc0504a); });
  add(s, "cookedmeat", [](Canvas& c) { meat(c, 0xa0643a); });
  add(s, "fish", fish);
  add(s, "eggs", eggs);
  add(s, "meal", [](Canvas& c) { bowl(c, 0xf0ede4, 0xfaf4e4, true); });
  add(s, "pastries", pastries);
  add(s, "finemeal", [](Canvas& c) { bowl(c, 0xe4eef2, 0xd8924a, true); });
  add(s, "feast", [](Canvas& c) { bowl(c, 0xf0d890, 0xc0543a, true); });
  add(s, "porridge", [](Canvas& c) { bowl(c, 0xb08a68, 0xe8dcb8, true); });
  add(s, "water", [](Canvas& c) { bowl(c, 0xa0704c, 0x7ac0d8, false); });
  add(s, "wine", [](Canvas& c) { jar(c, 0x8a5a40, "酒"); });
  add(s, "medicine", [](Canvas& c) { jar(c, 0x5a8a7c, "药"); });
  add(s, "oil", [](Canvas& c) { jar(c, 0xb08a48, "油"); });
  add(s, "gourd", [](Canvas& c) { gourd(c, 0xd89a48); });
  for (auto [name, color] :
       {std::pair{"pill1", 0xb04a34}, {"pill2", 0x4a90c0}, {"pill3", 0xe0b040}, {"pill4", 0x8a5ac0}})
    add(s, name, [color = color](Canvas& c) { pills(c, color); });
  // The captured sign is a pointer to a string literal, which lives as long as the program, so
  // copying the pointer is enough.
  for (auto [name, color, sign] :
       {std::tuple{"book1", 0x3f5f86, "经"}, {"book2", 0x8a3a30, "诀"}, {"book3", 0x3f7565, "典"}})
    add(s, name, [color = color, sign = sign](Canvas& c) { book(c, color, sign); });
  add(s, "scroll", [](Canvas& c) { scroll(c, 0xefe2c0, 0x8a3a2c); });
  add(s, "paper", [](Canvas& c) { cloth(c, 0xf4ecd8); });
  add(s, "talisman", [](Canvas& c) { talisman(c, 0xf0cc60); });
  add(s, "robe", [](Canvas& c) { robe(c, 0x7fa4c4); });
  add(s, "warmrobe", [](Canvas& c) { robe(c, 0xa86a50); });
  add(s, "paperhorse", [](Canvas& c) {  // folded from one sheet
    const Color paper = 0xf4ead0;
    // Points are given in a box of their own whose corner is at X - 32, GROUND - 52, so {24, 34}
    // lands on 34, 48. A positive first value lightens the paper, a negative one darkens it by
    // that amount.
    auto fold = [&](double light, std::initializer_list<Point> edge) {
      std::vector<Point> points;
      for (Point p : edge) points.push_back({X - 32 + p.x, GROUND - 52 + p.y});
      c.polygon(points).form(light > 0 ? paper.light(light) : paper.dark(-light),
                             {.line = 1.7, .light = 0.7, .wobble = 0, .ink = LINE});
    };
    // The two darkest legs are on the far side and go first. The body comes after the legs and
    // covers their tops, then neck, head and ear follow.
    fold(-0.28, {{24, 34}, {31, 34}, {30, 52}, {26, 52}});
    fold(-0.28, {{42, 32}, {49, 32}, {46, 52}, {42, 52}});
    fold(-0.12, {{52, 22}, {64, 26}, {62, 42}, {56, 32}});
    fold(0, {{17, 32}, {27, 34}, {21, 53}, {17, 53}});
    fold(0, {{46, 32}, {55, 30}, {55, 42}, {53, 53}, {49, 53}, {50, 42}});
    fold(0.3, {{15, 24}, {30, 20}, {53, 20}, {57, 31}, {20, 36}});
    fold(0.1, {{10, 9}, {20, 5}, {31, 20}, {16, 27}});
    fold(0.4, {{10, 9}, {16, 2}, {21, 5}, {16, 15}, {3, 21}, {0, 16}});
    fold(-0.1, {{16, 2}, {19, -5}, {22, 5}});
    c.move(X - 16, GROUND - 31).line(X + 22, GROUND - 24).stroke(LINE.alpha(0.35), 1.2);
    c.rect(X - 2, GROUND - 32, 9, 12).form(0xb83a2c, {.line = 1.3, .light = 0.6});
  });
  add(s, "shoes", shoes);
  add(s, "hat", [](Canvas& c) {
    c.ellipse(X, GROUND - 10, 33, 10).form(0xb8964e, SOFT);
    c.move(X - 31, GROUND - 13).line(X, GROUND - 38).line(X + 31, GROUND - 13).form(0xd8b868, SOFT);
    for (double x : {-18.0, 0.0, 18.0}) c.move(X, GROUND - 38).line(X + x, GROUND - 9).stroke(0x8a7250, 1.4);
  });
  add(s, "sword", [](Canvas& c) { blade(c, 0xd8e4ec); });
  add(s, "copperblade", [](Canvas& c) { blade(c, 0xd8a068); });
  add(s, "corpse", corpse);
  add(s, "lost", [](Canvas& c) {
    c.round(X - 22, GROUND - 42, 44, 42, 4).form(0xc8bca4, SOLID);
    c.text("?", X, GROUND - 21, 32, "LXGW WenKai").fill(RED);
  });
});

}  // namespace
}  // namespace Art::Items
