// What is built and stands in a cell or a few. (0, 0) is the middle of the footprint; the ground lies in the picture's
// plane, heights are drawn upwards. Rotating things have "_f", "_b" and "_r" for the front, the back and the side.
#include "furniture.h"

namespace Art::Furniture {

// A block: its upper side reaches `deep` back from the front edge.
void block(Canvas& c, double x, double front, double w, double deep, double h, Color color, const Form& form) {
  // The upper side ends where the front face begins, at front - h, so the block takes h + deep in
  // height. The chair's seat, with front 10, deep 32 and h 7, has its top from -29 to 3 and its
  // face from 3 to 10. The lighter top and darker face give the sense of light from above.
  c.rect(x - w / 2, front - h - deep, w, deep).form(color.light(0.12), form);
  c.rect(x - w / 2, front - h, w, h).form(color.dark(0.16), form);
}

// x is the middle and y the upper edge. It draws the joints between boards, so count boards give
// count - 1 lines, and a count of 1 or less gives none. Lines stop 2 short of both ends to stay
// clear of the outline.
void boards(Canvas& c, double x, double y, double w, double h, int count, bool upright) {
  for (int i = 1; i < count; i++) {
    // The cast keeps the fraction; two whole numbers would divide to 0 for each i below count.
    double t = i / double(count);
    if (upright)
      c.move(x - w / 2 + w * t, y + 2).line(x - w / 2 + w * t, y + h - 2);
    else
      c.move(x - w / 2 + 2, y + h * t).line(x + w / 2 - 2, y + h * t);
    c.stroke(LINE.alpha(0.4), 1.2);
  }
}

void table(Canvas& c, double w, double deep, double h) {
  // The footprint is centred on 0, so half its depth is the front edge. For a table of 92 by 88
  // and 40 high the feet stand at 44, the board's face goes from 4 to 12 and its top from -66.4 to
  // 4. The legs are drawn first and the board covers their upper ends.
  double front = deep / 2;
  c.shadow(4, front - 4, w * 0.58, deep * 0.34, 0.4);
  c.material([&] {
    for (double side : {-1.0, 1.0}) c.rect(side * (w / 2 - 7) - 4, front - h, 8, h).form(PALE.dark(0.2), WOOD);
    c.rect(-w / 2 + 6, front - h + 6, w - 12, 7).form(PALE.dark(0.14), WOOD);
    block(c, 0, front - h + 8, w, deep * 0.8, 8, PALE);
    boards(c, 0, front - h - deep * 0.8, w, deep * 0.8, 3);
  });
}

void bed(Canvas& c, Facing f, double width, Color quilt, bool bamboo) {
  // Seen from the side, length and width change places: a bed of width 92 becomes 186 wide and
  // about 79 deep, against 92 by 178 from the front or back. All later measures come from w and
  // deep, so they follow by themselves.
  double w = f == SIDE ? 186 : width, deep = f == SIDE ? width * 0.86 : 178, front = deep / 2, h = 20;
  c.shadow(5, front - 8, w * 0.58, 24, 0.42);
  c.material([&] {
    block(c, 0, front, w, deep - 10, h, PALE);
    if (bamboo) boards(c, 0, front - h, w, h, int(w / 11), true);
  });
  auto sheet = [&](double x, double y, double sw, double sh, Color color) {
    c.round(x, y, sw, sh, 7).form(color, {.line = 1.7, .light = 1, .soft = 1.4, .wobble = 1, .ink = LINE});
  };
  // The upper edge of the bedding, 4 below the far edge of the frame. For a bed of width 92 seen
  // from the front, front is 89 and top is -95, while the frame's upper side begins at -99.
  double top = front - h - deep + 14;
  // From the side the head is at the left: pillow at that end, quilt from 62 onwards, and the
  // headboard last, over both. The rest of the function deals with the two views along the bed.
  if (f == SIDE) {
    sheet(-w / 2 + 8, top, w - 16, deep - 20, CLOTH);
    sheet(-w / 2 + 62, top - 2, w - 68, deep - 14, quilt);
    sheet(-w / 2 + 14, top + 8, 32, deep - 36, 0xf8f2e4);
    c.material([&] { c.rect(-w / 2 - 4, top - 26, 10, deep + 28).form(PALE.dark(0.06), WOOD); });
    return;
  }
  sheet(-w / 2 + 8, top, w - 16, deep - 22, CLOTH);
  // The head is at the far end for FRONT and at the near end for BACK. With width 92 the pillow
  // starts at -87 or at 21, and the quilt covers -47 to 59 or -97 to 9. Both ways 12 of sheet stay
  // bare between them, so these two lines have to change together.
  double pillow = f == FRONT ? top + 8 : top + deep - 62;
  sheet(-w / 2 + 18, pillow, w - 36, 28, 0xf8f2e4);
  sheet(-w / 2 + 5, f == FRONT ? top + 48 : top - 2, w - 10, deep - 72, quilt);
  // Seven flowers of five petals. Their range keeps 14 away from the upper and lower edge of the
  // quilt in both views, so no petal, 6 long, hangs over its end.
  for (int i = 0; i < 7; i++) {
    double x = c.random(-w / 2 + 16, w / 2 - 16), y = (f == FRONT ? top + 62 : top + 12) + c.random(0, deep - 100);
    for (int k = 0; k < 5; k++) leaf(c, x, y, 6, k * 2 * PI / 5, 0.4, quilt.light(0.6).alpha(0.8));
  }
  c.material([&] {  // the board at the head
    // Drawn last because for BACK the board is what stands nearest, and it has to cover the lower
    // edge of the pillow. For FRONT it stands at the far end, behind the pillow's place.
    double y = f == FRONT ? top - 6 : front;
    c.move(-w / 2 - 3, y)
        .line(-w / 2 - 3, y - 36)
        .curve(-w / 4, y - 52, w / 4, y - 52, w / 2 + 3, y - 36)
        .line(w / 2 + 3, y)
        .close()
        .form(PALE, WOOD);
    boards(c, 0, y - 38, w - 4, 36, 6, true);
  });
}

static void chair(Canvas& c, Facing f) {
  c.shadow(3, 24, 34, 12, 0.36);
  c.material([&] {
    // The back is a function because its turn depends on the view: for FRONT it comes before the
    // seat, which then hides the feet of the slats, and for BACK after it, in front of the seat.
    // From the side a single narrow post is enough.
    auto back = [&](double y) {
      c.round(-23, y - 62, 46, 12, 4).form(PALE, WOOD);
      for (double x : {-20.0, -4.0, 14.0}) c.rect(x, y - 52, 7, 36).form(PALE.dark(0.05), WOOD);
    };
    if (f == FRONT) back(0);
    for (double x : {-21.0, 15.0}) c.rect(x, 2, 6, 24).form(PALE.dark(0.2), WOOD);
    block(c, 0, 10, 48, 32, 7, PALE);
    if (f == BACK) back(24);
    if (f == SIDE) c.round(-25, -56, 9, 66, 3).form(PALE, WOOD);
  });
}

void cushion(Canvas& c, Color color, bool glow) {
  c.shadow(3, 10, 44, 18, 0.36);
  if (glow) c.circle(0, 0, 50).fillRound(0, 0, 50, {{0, Color(0x90f0dc, 0.55)}, {1, Color(0x90f0dc, 0)}});
  // The same shape twice, the darker one 9 lower: what shows of it below the upper one reads as
  // the thickness of the cushion.
  c.ellipse(0, 4, 40, 26).form(color.dark(0.2), WOOD);
  c.ellipse(0, -5, 40, 25).form(color, {.line = 1.8, .light = 1.3, .soft = 1.5, .ink = LINE});
  for (double r : {0.78, 0.52, 0.26}) c.ellipse(0, -5, 40 * r, 25 * r).stroke(color.dark(0.55).alpha(0.5), 1.6);
}

static void shelf(Canvas& c, Facing f, bool books) {
  double w = f == SIDE ? 44 : 92, h = 116, front = 34;
  c.shadow(5, front - 2, w * 0.6, 14, 0.42);
  c.material([&] { block(c, 0, front, w, 26, h, PALE); });
  // From the back and the side the shelf is a closed box with three lines, so books makes no
  // difference there.
  if (f != FRONT) return c.material([&] { boards(c, 0, front - h, w, h, 4, true); });
  for (int row = 0; row < 4; row++) {
    // The front is 116 high and starts at -82. Rows begin at -76 and repeat after 27.5: a niche of
    // 23, then a board of 4. The fourth board ends at 33.5, just inside the lower edge at 34, so
    // the height, the count and the step depend on each other.
    double y = front - h + 6 + row * 27.5;
    c.rect(-w / 2 + 6, y, w - 12, 23).fill(0x2a1c14);
    // The loop has no step of its own: x grows at the end of the body by the width just drawn plus
    // 1, so things of random width stand side by side without overlapping.
    for (double x = -w / 2 + 8; x < w / 2 - 14;) {
      double bw = books ? c.random(5, 9) : c.random(14, 20);
      const Color tones[] = {0xa84a3a, 0x3f7565, 0xc8a050, 0x4a6a90, 0xe0d4b8, 0x7a5a90};
      // About one book in twelve is left out, and x still moves on, which leaves a gap. The branch
      // below must ask for !books again, or such a gap would be filled with a jar.
      if (books && c.chance(0.92)) {
        double bh = c.random(15, 21);
        // bh is taken off the niche's floor at y + 23, so that books of any height stand on the
        // board. The 6 is the number of tones and has to follow the array.
        c.rect(x, y + 23 - bh, bw, bh).form(tones[c.pick(6)], {.line = 1, .light = 0.8, .wobble = 0.2, .ink = LINE});
        c.rect(x + 1, y + 23 - bh + 4, bw - 2, 2).fill(Color(0xfff4d8, 0.7));
      } else if (!books) {
        c.ellipse(x + bw / 2, y + 15, bw * 0.42, 7.5).form(tones[c.pick(6)], {.line = 1.1, .light = 1.5, .ink = LINE});
        c.rect(x + bw / 2 - 3, y + 4, 6, 5).form(0xd8c8a0, {.line = 1, .ink = LINE});
      }
      x += bw + 1;
    }
    c.material([&] { c.rect(-w / 2 + 3, y + 23, w - 6, 4).form(PALE, WOOD); });
  }
}

void flame(Canvas& c, double x, double y, double size) {
  c.circle(x, y - size * 0.5, size * 1.8)
      .fillRound(x, y - size * 0.5, size * 1.8, {{0, Color(0xffd070, 0.5)}, {1, Color(0xffa040, 0)}});
  // (x, y) is the foot of the flame. Three shapes grow from that same point, the large red one
  // first and the small pale one last, so each stays visible round the next. At size 12 the tips
  // are 18, 13 and 7.6 high.
  for (auto [scale, color] : {std::pair{1.0, 0xe8562a}, {0.72, 0xf8a030}, {0.42, 0xfff0a0}}) {
    double s = size * scale;
    // This path is not finished here: the next statement carries on from its tip, down the other
    // side and back to the foot, and then closes and fills it. Nothing may start a new path in
    // between.
    c.move(x, y).curve(x - s * 0.8, y - s * 0.1, x - s * 0.5, y - s * 0.8, x - s * 0.05, y - s * 1.5);
    c.curve(x + s * 0.1, y - s, x + s * 0.7, y - s * 0.7, x + s * 0.5, y - s * 0.2)
        .curve(x + s * 0.4, y, x + s * 0.1, y, x, y)
        .close()
        .fill(color);
  }
}

static void stove(Canvas& c, Facing f, bool lit) {  // the kitchen's
  double w = f == SIDE ? 84 : 180, front = 40;
  c.shadow(6, front - 2, w * 0.56, 20, 0.44);
  c.material([&] {
    block(c, 0, front, w, 62, 46, STONE, ROCK);
    // Three lines at 11.5 split the face, 46 high, into four equal courses of stone.
    for (int row = 1; row < 4; row++)
      c.move(-w / 2, front - row * 11.5).line(w / 2, front - row * 11.5).stroke(LINE.alpha(0.3), 1.1);
  });
  // Both sides name std::vector because the two branches of ?: need a type, which a bare list in
  // braces does not have. One pot is shown from the side, two from the front and the back.
  for (double x : f == SIDE ? std::vector<double>{0} : std::vector<double>{-44, 44}) {
    c.ellipse(x, front - 78, 32, 20).form(0x3c4248, METAL);
    c.ellipse(x, front - 80, 25, 14).fill(x < 0 ? 0xf4efe0 : 0x8a5a34);
    c.ellipse(x, front - 82, 20, 10).fill(x < 0 ? 0xfffdf4 : 0xb07a48);
    // The fire holes are in the front, so lit changes nothing in the other two views, which end
    // here for each pot.
    if (f != FRONT) continue;
    c.move(x - 17, front)
        .line(x - 17, front - 18)
        .curve(x - 14, front - 34, x + 14, front - 34, x + 17, front - 18)
        .line(x + 17, front)
        .close()
        .fill(0x1a1210)
        .stroke(LINE, 2);
    if (lit) flame(c, x, front - 2, 12);
  }
}

void cauldron(Canvas& c, double size, Color metal, bool lit) {  // three feet, two ears
  c.shadow(4, 34, size * 0.9, size * 0.26, 0.44);
  // size is half the width of the pot at its widest, and heights are counted from y. The feet are
  // fixed: they go down to y + 32 whatever the size.
  double y = 4;
  for (double x : {-0.62, 0.62, 0.0})
    c.smooth({{x * size - 6, y + 8}, {x * size + 6, y + 8}, {x * size + 4, y + 32}, {x * size - 4, y + 32}})
        .form(metal.dark(0.2), METAL);
  // The flame comes after the feet and before the body. Its foot is at y + 30 and it is 19.5 high,
  // while the body reaches down to y + 14, so the tip disappears behind the pot as it should with
  // a fire underneath.
  if (lit) flame(c, 0, y + 30, 13);
  for (double side : {-1.0, 1.0})
    c.round(side * size * 0.72 - 7, y - size * 1.05, 14, 20, 5).stroke(LINE, 7).stroke(metal.light(0.2), 3.6);
  c.smooth({{-size * 0.86, y - size * 0.62},
            {size * 0.86, y - size * 0.62},
            {size, y - size * 0.1},
            {size * 0.6, y + 14},
            {-size * 0.6, y + 14},
            {-size, y - size * 0.1}})
      .form(metal, METAL);
  for (int i = -2; i <= 2; i++)
    c.ellipse(i * size * 0.34, y - size * 0.16, size * 0.11, size * 0.15).stroke(metal.dark(0.6), 1.8);
  c.move(-size * 0.94, y - size * 0.36).line(size * 0.94, y - size * 0.36).stroke(metal.light(0.5).alpha(0.7), 1.8);
  c.ellipse(0, y - size * 0.64, size * 0.88, size * 0.3).form(metal.light(0.1), METAL);
  c.ellipse(0, y - size * 0.64, size * 0.7, size * 0.2).fill(lit ? 0x3a2016 : 0xb8a888);
}

static void danStove(Canvas& c, bool lit) {
  cauldron(c, 42, 0x9a7a3a, lit);
  // The lid fits a pot of size 42: it is 32 wide to each side, enough to cover the opening of 0.7
  // * 42 = 29.4, yet within the rim of 37. Another size above needs other numbers here.
  c.smooth({{-32, -24}, {-18, -50}, {0, -58}, {18, -50}, {32, -24}, {0, -18}}).form(0xb8924a, METAL);
  c.circle(0, -62, 7).form(GOLD, METAL);
  for (double x : {-12.0, 0.0, 12.0}) c.ellipse(x, -36, 3, 5).fill(lit ? 0xff9a3a : 0x2c2018);
  if (!lit) return;
  for (int i = 0; i < 4; i++)
    c.move(-14 + i * 9, -66).curve(-20 + i * 9, -78, -6 + i * 9, -84, -12 + i * 9, -98).stroke(Color(0xffffff, 0.3), 3);
}

// A small burner that floats beside the stove of elixirs
static void burner(Canvas& c, bool lit) {
  c.shadow(2, 16, 18, 6, 0.34);
  if (lit) c.circle(0, -8, 30).fillRound(0, -8, 30, {{0, Color(0xffc070, 0.6)}, {1, Color(0xff9040, 0)}});
  for (int i = -2; i <= 2; i++)
    leaf(c, i * 3, 12, 21, -PI / 2 + i * 0.5, 0.36, Color(0xb8924a).light(0.1 * (i % 2)), 1.5);
  c.ellipse(0, 12, 12, 5).form(0x9a7a3a, METAL);
  if (lit) flame(c, 0, -2, 9);
}

void steam(Canvas& c, double x, double y) {
  for (double dx : {-10.0, 2.0, 12.0})
    c.move(x + dx, y).curve(x + dx - 9, y - 14, x + dx + 9, y - 22, x + dx, y - 38).stroke(Color(0xffffff, 0.34), 4);
}

void tub(Canvas& c, double x, double y, double r, double h, Color inside) {  // staves and hoops
  c.smooth({{x - r, y - h}, {x + r, y - h}, {x + r * 0.92, y}, {x, y + r * 0.34}, {x - r * 0.92, y}})
      .form(0xa8784c, WOOD);
  // The lines stand 0.27 r apart at the top and 0.25 r at the bottom, as the tub narrows. abs(i) *
  // 2 ends the outer ones higher, in step with the rounded bottom.
  for (int i = -3; i <= 3; i++)
    c.move(x + i * r * 0.27, y - h + 6)
        .line(x + i * r * 0.25, y + r * 0.26 - std::abs(i) * 2)
        .stroke(LINE.alpha(0.4), 1.2);
  for (double t : {0.3, 0.75})
    c.move(x - r * 0.97, y - h * t)
        .curve(x - r * 0.4, y - h * t + r * 0.4, x + r * 0.4, y - h * t + r * 0.4, x + r * 0.97, y - h * t)
        .stroke(0x5a4a3a, 3.4);
  // The rim is drawn after the staves and hoops, so it covers their upper ends. The contents lie
  // in a smaller ellipse, 1 lower, which leaves a ring of wood round them.
  c.ellipse(x, y - h, r, r * 0.4).form(0xc89a68, WOOD);
  c.ellipse(x, y - h + 1, r * 0.84, r * 0.31).fill(inside).stroke(inside.dark(0.4), 1.3);
}

void lamp(Canvas& c, double x, double y, bool lit) {
  if (lit) c.circle(x, y, 40).fillRound(x, y, 40, {{0, Color(0xffe090, 0.5)}, {1, Color(0xffc060, 0)}});
  c.ellipse(x, y, 16, 19).form(lit ? 0xe8442f : 0xb83a2c, {.line = 1.8, .light = 0.7, .ink = LINE});
  if (lit) c.ellipse(x, y, 10, 16).fillRound(x, y, 14, {{0, Color(0xfff4b8, 0.95)}, {1, Color(0xffa050, 0.1)}});
  // k sets both the ends and the bulge of a rib. For 0.5 it goes from x + 8 out towards x + 15 and
  // back; for 0 it is a straight line down the middle. The caps follow later and cover the ends.
  for (double k : {-0.5, 0.0, 0.5})
    c.move(x + k * 16, y - 17)
        .curve(x + k * 30, y - 8, x + k * 30, y + 8, x + k * 16, y + 17)
        .stroke(Color(0x6a1a10, 0.4), 1.1);
  for (double s : {-1.0, 1.0})
    c.rect(x - 8, y + s * 19 - 3, 16, 6).form(GOLD, {.line = 1.4, .light = 1.2, .ink = LINE});
  c.move(x, y + 22).line(x, y + 34).stroke(0xd8aa48, 2);
}

void post(Canvas& c, double x, double foot, double h, double w) {
  c.material([&] { c.rect(x - w / 2, foot - h, w, h).form(PALE, WOOD); });
}

static void lantern(Canvas& c, bool lit) {
  c.shadow(3, 22, 22, 9, 0.36);
  post(c, -12, 24, 128, 8);
  c.material([&] { c.rect(-20, -100, 48, 7).form(PALE, WOOD); });
  // The cord joins beam and lamp: the beam covers -100 to -93 and the upper cap of a lamp at -58
  // begins at -80. The lamp's height and the cord's end have to move together.
  c.move(14, -94).line(14, -78).stroke(LINE, 1.6);
  lamp(c, 14, -58, lit);
}

static void candlestick(Canvas& c, bool lit) {
  c.shadow(2, 24, 20, 8, 0.34);
  c.ellipse(0, 20, 17, 8).form(GOLD, METAL);
  c.rect(-3.5, -40, 7, 60).form(GOLD, METAL);
  for (double x : {-18.0, 0.0, 18.0}) {
    // The middle candle stands 10 higher and straight on the shaft, so it gets no arm. The test
    // for 0 is exact, since x comes from the literals above.
    double y = x == 0 ? -46 : -36;
    if (x != 0) c.move(0, -18).curve(x * 0.4, -14, x, -18, x, y).stroke(LINE, 5).stroke(GOLD, 2.6);
    c.ellipse(x, y, 8, 3.6).form(GOLD, METAL);
    c.rect(x - 3.5, y - 18, 7, 17).form(0xf4ece0, {.line = 1.3, .ink = LINE});
    if (lit) flame(c, x, y - 18, 6);
  }
}

static void well(Canvas& c) {
  c.shadow(6, 36, 58, 18, 0.44);
  c.material([&] {
    for (double x : {-40.0, 34.0}) c.rect(x, -92, 8, 90).form(PALE.dark(0.1), WOOD);
  });
  c.ellipse(0, -6, 48, 28).form(STONE, ROCK);
  c.ellipse(0, -6, 36, 19).fill(0x1c2a38);
  c.ellipse(0, 0, 31, 12).fillDown({{0, Color(0x3f86a8, 0.2)}, {1, 0x7ac4dc}});
  // The front wall as one band: its upper edge sags from the sides to 21, close to the lower edge
  // of the ring at 22, and its lower edge to 40. It is drawn after the shaft and the water, so it
  // stands before them.
  c.move(-48, -6)
      .curve(-48, 30, 48, 30, 48, -6)
      .line(47, 22)
      .curve(40, 46, -40, 46, -47, 22)
      .close()
      .form(STONE.dark(0.14), ROCK);
  // (16 - i * i) * 0.7 is 0 at the ends and 11.2 in the middle, which lets the joints sink with
  // the curve of the wall: from 14 at the sides to 25.2 in the middle.
  for (int i = -4; i <= 4; i++)
    c.move(i * 11, 14 + (16 - i * i) * 0.7).line(i * 11.4, 26 + (16 - i * i) * 0.7).stroke(LINE.alpha(0.5), 1.5);
  c.material([&] { limb(c, {{-40, -70}, {0, -70}, {42, -70}}, 7, 7).form(PALE, WOOD); });
  c.move(0, -68).line(0, -20).stroke(0x8a6a40, 2.4);
  c.polygon({{-11, -30}, {11, -30}, {8, -10}, {-8, -10}}).form(0x9a6a3c, WOOD);
  c.material([&] {
    c.polygon({{-60, -78}, {-44, -112}, {44, -112}, {60, -78}}).form(PALE, WOOD);
    for (int i = -5; i <= 5; i++) c.move(i * 8, -110).line(i * 10.6, -80).stroke(LINE.alpha(0.4), 1.3);
    c.round(-48, -117, 96, 8, 3).form(PALE.dark(0.1), WOOD);
  });
}

static void waterTank(Canvas& c, double level) {
  c.shadow(5, 34, 44, 13, 0.42);
  c.smooth({{-34, -34}, {34, -34}, {42, 0}, {30, 34}, {-30, 34}, {-42, 0}})
      .form(0x7a5844, {.line = 2, .light = 1.4, .soft = 1.4, .ink = LINE});
  c.ellipse(0, -34, 36, 15).form(0x8f6a52, METAL);
  c.ellipse(0, -34, 29, 10.5).fill(0x20181a);
  // level goes from 0 to 1. As it falls, the water sinks by up to 6 and its ellipse shrinks: at
  // 0.5 it lies 3 lower and measures 25.5 by 8, against 28 by 9.5 when full. At 0 the dark inside
  // is left as it is.
  if (level > 0)
    c.ellipse(0, -34 + (1 - level) * 6, 28 - (1 - level) * 5, 9.5 - (1 - level) * 3)
        .fillDown({{0, 0x3f86a8}, {1, 0x9adcec}});
  c.text("水", 0, 4, 26, "LXGW WenKai").fill(Color(0x2a1810, 0.55));
}

static void workbench(Canvas& c, Facing f) {
  double w = f == SIDE ? 88 : 180;
  table(c, w, 78, 44);
  // A height on the upper side of the table, which reaches from -67.4 to -5 here. y is -43, and
  // the tools are placed round it. From the back the table stays bare, and from the side it has
  // just the tools on its left.
  double y = 39 - 52 - 30;
  if (f == BACK) return;
  c.rect(-w / 2 + 10, y - 8, 34, 9).form(0xc89a62, WOOD);
  c.polygon({{-w / 2 + 18, y + 16}, {-w / 2 + 56, y + 8}, {-w / 2 + 58, y + 14}, {-w / 2 + 20, y + 22}})
      .form(0xc8d0d6, METAL);
  if (f == SIDE) return;
  c.rect(18, y - 4, 46, 5).form(0x8a5a30, WOOD);
  c.rect(52, y - 14, 18, 14).form(IRON, METAL);
  for (int i = 0; i < 6; i++)
    c.move(-10 + c.random(-10, 14), y + 6).curve(-6, y, 2, y + 12, 4 + c.random(-8, 8), y + 16).stroke(0xf0d8a8, 2.4);
}

static void stoneCutter(Canvas& c) {
  c.shadow(5, 36, 52, 15, 0.42);
  c.material([&] { block(c, 0, 38, 92, 56, 28, STONE, ROCK); });
  stone(c, -14, -4, 46, 34, 0xa8acae);
  c.rect(16, -20, 34, 5).form(0x8a5a30, WOOD);
  c.rect(12, -27, 14, 18).form(IRON, METAL);
  limb(c, {{26, 0}, {40, -4}, {48, -6}}, 6, 3).form(0xc8d0d6, METAL);
}

static void forge(Canvas& c, bool lit) {
  c.shadow(6, 38, 54, 16, 0.44);
  c.rect(-24, 6, 44, 32).form(0x7a5236, WOOD);
  for (double y : {14.0, 30.0}) c.move(-24, y).line(20, y).stroke(IRON, 3);
  c.smooth({{-48, -26},
            {-24, -30},
            {34, -30},
            {34, -18},
            {14, -12},
            {16, 4},
            {26, 10},
            {-28, 10},
            {-18, 2},
            {-16, -12},
            {-34, -16}})
      .form(0x646c74, METAL);
  // The glow comes before the iron bar, so that the bar stays bright on top of it. The bar lies at
  // -38 to -32, just over the flat top of the anvil at -30.
  if (lit) c.circle(15, -36, 30).fillRound(15, -36, 30, {{0, Color(0xffa050, 0.6)}, {1, Color(0xff8030, 0)}});
  c.rect(0, -38, 30, 6).form(lit ? 0xff8a3a : 0x7a8088, {.line = 1.3, .light = 1.5, .ink = LINE});
  c.rect(-40, -48, 32, 5).form(0x8a5a30, WOOD);
  c.rect(-14, -56, 15, 19).form(IRON, METAL);
}

static void loom(Canvas& c) {
  c.shadow(5, 38, 56, 15, 0.4);
  c.material([&] {
    for (double x : {-48.0, 40.0}) c.rect(x, -72, 9, 108).form(PALE, WOOD);
    for (double y : {-74.0, 18.0}) c.rect(-52, y, 104, 9).form(PALE, WOOD);
  });
  c.rect(-38, -64, 76, 82).form(0xf4eee0, {.line = 1, .light = 0.4, .wobble = 0.1, .ink = LINE});
  for (int i = -8; i <= 8; i++) c.move(i * 4.6, -64).line(i * 4.6, 18).stroke(Color(0xa08a68, 0.5), 0.9);
  // The threads run the full height down to 18, and the woven cloth is laid over them from -22 on.
  // What stays visible above it looks like work still to be done.
  c.rect(-38, -22, 76, 40).form(0xb8543f, {.line = 1.2, .light = 0.5, .ink = LINE});
  for (int i = -3; i <= 3; i++)
    c.polygon({{i * 11.0, -14}, {i * 11.0 + 5, -2}, {i * 11.0, 10}, {i * 11.0 - 5, -2}}).fill(0xf0d08a);
}

static void tomb(Canvas& c) {
  c.shadow(8, 34, 56, 16, 0.42);
  c.ellipse(0, -2, 48, 34).form(0x7d6a4c, {.line = 2, .light = 1.5, .soft = 2, .wobble = 1, .grain = 4, .ink = LINE});
  for (int i = 0; i < 22; i++) {
    double x = c.random(-42, 42), y = c.random(-28, 20);
    c.move(x, y)
        .line(x + c.random(-3, 3), y - c.random(5, 10))
        .stroke(Color(0x5c8436).mix(0x9abf58, c.random(0, 1)), 1.8);
  }
  c.material([&] {
    c.move(-17, 38).line(-17, -16).curve(-15, -30, 15, -30, 17, -16).line(17, 38).close().form(STONE, ROCK);
    c.rect(-25, 34, 50, 8).form(STONE.dark(0.1), ROCK);
  });
  for (int i = 0; i < 3; i++) c.rect(-3, -12 + i * 14, 6, 9).stroke(Color(0x3a3a3a, 0.7), 1.6);
}

static void tablet(Canvas& c) {
  c.shadow(5, 36, 44, 13, 0.42);
  c.material([&] {
    block(c, 0, 40, 74, 20, 16, STONE, ROCK);
    c.rect(-26, -78, 52, 98).form(STONE, ROCK);
    c.move(-32, -76).curve(-22, -98, 22, -98, 32, -76).close().form(STONE.dark(0.08), ROCK);
  });
  for (double x : {-12.0, 4.0}) {
    for (int i = 0; i < 6; i++)
      c.move(x, -62 + i * 13)
          .line(x + 8, -62 + i * 13)
          .move(x + 4, -66 + i * 13)
          .line(x + 2, -56 + i * 13)
          .stroke(Color(0x3a3c40, 0.6), 1.7);
  }
}

static void frameStand(Canvas& c, double w, double h) {  // two posts and a beam with upturned ends
  c.shadow(5, 34, w * 0.56, 13, 0.4);
  // Posts stand with their feet at 36 and reach 36 - h. The beam lies there, its middle at 34 - h
  // to 44 - h, and covers their tops. Users place their load by it: for h = 132 the middle of the
  // beam is at -98 to -88, and the bell's cord starts at -92.
  for (double side : {-1.0, 1.0}) post(c, side * (w / 2 - 8), 36, h, 9);
  c.material([&] {
    c.smooth({{-w / 2 - 8, 26 - h},
              {0, 34 - h},
              {w / 2 + 8, 26 - h},
              {w / 2 + 4, 38 - h},
              {0, 44 - h},
              {-w / 2 - 4, 38 - h}})
        .form(PALE, WOOD);
  });
}

static void bell(Canvas& c) {
  frameStand(c, 100, 132);
  c.move(0, -92).line(0, -76).stroke(LINE, 5).stroke(GOLD, 2.4);
  c.move(-16, -76)
      .curve(-26, -60, -26, -20, -32, -4)
      .line(32, -4)
      .curve(26, -20, 26, -60, 16, -76)
      .curve(8, -84, -8, -84, -16, -76)
      .close()
      .form(0x8f8a4a, METAL);
  for (double y : {-56.0, -36.0, -14.0}) c.move(-26, y).line(26, y).stroke(Color(0x3a3818, 0.6), 1.8);
  for (int i = -2; i <= 2; i++) c.circle(i * 9, -46, 2.4).fill(Color(0xf0e8a0, 0.8));
}

static void drum(Canvas& c) {
  frameStand(c, 92, 92);
  c.ellipse(0, -14, 36, 36).form(RED, {.line = 2, .light = 1, .ink = LINE});
  c.ellipse(0, -14, 29, 29).form(0xf4e6c8, {.line = 1.6, .light = 0.8, .ink = LINE});
  // Sixteen studs, PI / 8 apart, on a radius of 32.5: the middle of the red ring between the skin
  // at 29 and the edge at 36.
  for (int i = 0; i < 16; i++) c.circle(std::cos(i * PI / 8) * 32.5, -14 + std::sin(i * PI / 8) * 32.5, 1.8).fill(GOLD);
  c.ellipse(0, -14, 12, 12).stroke(RED, 3);
}

static void lion(Canvas& c) {
  c.shadow(6, 36, 42, 14, 0.42);
  c.material([&] {
    block(c, 0, 40, 76, 30, 26, STONE, ROCK);
    c.smooth({{-24, 6}, {-26, -24}, {-12, -40}, {14, -40}, {26, -18}, {26, 6}}).form(STONE, ROCK);
    for (double x : {-18.0, 6.0})
      c.smooth({{x, -14}, {x + 12, -14}, {x + 14, 10}, {x - 3, 10}}).form(STONE.light(0.06), ROCK);
    // From the mane to the face the order is back to front. The mane is 29 by 27 and the face 18
    // by 17, so a lobed border stays visible all round it.
    lobed(c, 0, -50, 29, 27, 9, 0.14).form(STONE.dark(0.06), ROCK);
    c.ellipse(0, -47, 18, 17).form(STONE.light(0.08), ROCK);
  });
  for (double side : {-1.0, 1.0}) c.ellipse(side * 7, -52, 3, 3.4).fill(LINE);
  c.ellipse(0, -45, 4.5, 3).fill(LINE.alpha(0.8));
  c.move(-9, -38).curve(-4, -33, 4, -33, 9, -38).stroke(LINE, 2);
}

static void bonsai(Canvas& c) {
  c.shadow(4, 30, 34, 11, 0.38);
  limb(c, {{-2, 6}, {10, -12}, {-8, -28}, {4, -48}}, 11, 4).form(0x6a4632, WOOD);
  const Leaves leaves{0x17382c, 0x6f9c72, 6, 0.26};
  for (auto [x, y, r] : {std::tuple{24.0, -22.0, 17.0}, {-26.0, -34.0, 18.0}, {4.0, -56.0, 22.0}}) {
    // A dark ellipse 2.5 larger on each side lies behind the tuft and serves as its outline. It is
    // drawn crown by crown, so the outline of a later crown also parts it from the earlier ones.
    c.ellipse(x + 1, y + 2, r + 2.5, r * 0.56 + 2.5).fill(0x0a1814);
    tuft(c, x, y, r, r * 0.56, leaves, 0.6);
  }
  c.polygon({{-28, 4}, {28, 4}, {22, 30}, {-22, 30}}).form(0x4f7f9a, METAL);
  c.rect(-31, 0, 62, 8).form(0x6a98b0, METAL);
}

static void compass(Canvas& c) {
  c.shadow(4, 34, 44, 14, 0.4);
  c.material([&] { block(c, 0, 38, 66, 30, 30, PALE); });
  c.ellipse(0, -12, 42, 30).form(GOLD, METAL);
  for (double r : {0.86, 0.66, 0.42}) c.ellipse(0, -12, 42 * r, 30 * r).stroke(LINE, 1.4);
  // A tick each 15 degrees, with every third one thicker, which makes eight. The ends, 28 by 20
  // and 36 by 25.6, keep nearly the proportion of the dial, 42 by 30, so the ticks follow its
  // slant.
  for (int i = 0; i < 24; i++) {
    double a = i * PI / 12;
    c.move(std::cos(a) * 28, -12 + std::sin(a) * 20)
        .line(std::cos(a) * 36, -12 + std::sin(a) * 25.6)
        .stroke(LINE, i % 3 ? 0.9 : 2);
  }
  c.ellipse(0, -12, 16, 11.5).fill(0xf8f2e4).stroke(LINE, 1.3);
  // Two leaves from one middle, with angles half a turn apart, make the two halves of the needle.
  // Both need the same -0.7, or the needle would bend.
  leaf(c, 0, -12, 15, -0.7, 0.2, RED, 1), leaf(c, 0, -12, 15, PI - 0.7, 0.2, 0x2a3440, 1);
}

static void bonfire(Canvas& c, bool lit) {
  c.shadow(3, 22, 44, 14, 0.4);
  for (int i = 0; i < 9; i++) {
    double a = i * 2 * PI / 9;
    lobed(c, std::cos(a) * 36, 12 + std::sin(a) * 17, 9, 7, 4, 0.12).form(0x8c8f92, ROCK);
  }
  // The ends of a log turn about the middle by a, while the middle point stays at (0, 6), so all
  // three cross there. The flames come after the logs, the tall one first and the two small ones
  // before it.
  for (double a : {-0.5, 0.45, 0.0})
    limb(c, {{-28 * std::cos(a), 16 + 28 * std::sin(a)}, {0, 6}, {28 * std::cos(a), 14 - 28 * std::sin(a)}}, 9, 7)
        .form(0x6a4428, WOOD);
  if (lit) flame(c, 0, 16, 36), flame(c, -14, 16, 20), flame(c, 15, 17, 18);
}

static void spiritBrazier(Canvas& c, bool lit) {
  // The pot is drawn unlit in both cases, so no common flame shows under it. lit works through the
  // glow and the colour of the crystals instead, and these come after the pot to rise out of its
  // mouth.
  cauldron(c, 36, 0x4f7a78, false);
  if (lit) c.circle(0, -26, 44).fillRound(0, -26, 44, {{0, Color(0x90f8e4, 0.6)}, {1, Color(0x90f8e4, 0)}});
  for (double x : {-16.0, 14.0, -2.0})
    c.polygon({{x - 8, -18}, {x - 3, -40}, {x + 5, -44}, {x + 10, -18}}).form(lit ? 0x7ae0d4 : 0x5a8884, METAL);
}

static void smokehouse(Canvas& c, bool lit) {  // a clay oven with meat on a rod above it
  c.shadow(5, 34, 46, 14, 0.42);
  c.material([&] { block(c, 0, 38, 76, 34, 40, STONE, ROCK); });
  c.ellipse(0, 22, 15, 13).fill(0x1a1210).stroke(LINE, 2);
  if (lit) flame(c, 0, 33, 9);
  for (double x : {-34.0, 30.0}) c.rect(x, -72, 5, 56).form(0x7a5434, WOOD);
  c.rect(-40, -74, 80, 5).form(0x7a5434, WOOD);
  for (double x : {-20.0, 0.0, 20.0}) {
    c.move(x, -70).line(x, -60).stroke(LINE, 1.6);
    c.smooth({{x - 5, -60}, {x + 5, -60}, {x + 8, -38}, {x, -30}, {x - 8, -38}}).form(0x9a4430, WOOD);
  }
  for (double x : {-8.0, 12.0})
    if (lit) c.move(x, -78).curve(x - 10, -88, x + 8, -96, x - 2, -108).stroke(Color(0xffffff, 0.3), 4);
}

static void flue(Canvas& c) {  // its grate, level with the ground
  c.round(-34, -24, 68, 48, 5).form(0x8a8478, ROCK);
  // The glow is filled first and the bars are laid over it. There is no shadow, since nothing here
  // rises above the ground.
  c.round(-27, -18, 54, 36, 3).fillRound(0, 0, 34, {{0, 0xe8843a}, {1, 0x5a2416}});
  for (int i = 0; i < 5; i++) c.rect(-25 + i * 11, -18, 5, 36).form(0x4a4a4c, METAL);
}

static void firecracker(Canvas& c) {  // strings of red tubes on a pole
  c.shadow(3, 32, 24, 9, 0.36);
  c.rect(-3, -78, 6, 112).form(0x9a7a4a, WOOD);
  c.rect(-24, -80, 48, 5).form(0x9a7a4a, WOOD);
  for (double x : {-18.0, 18.0}) {
    for (int i = 0; i < 8; i++)
      for (double side : {-1.0, 1.0}) c.rect(x + side * 4.5 - 4, -72 + i * 10, 8, 9).form(RED, WOOD);
    c.move(x, 8).curve(x + 2, 14, x - 2, 18, x + 1, 24).stroke(LINE, 1.6);
  }
  c.circle(0, -82, 5).form(GOLD, METAL);
}

static void dummy(Canvas& c) {
  c.shadow(4, 32, 32, 11, 0.38);
  c.material([&] {
    c.rect(-27, 26, 54, 10).form(PALE.dark(0.1), WOOD);
    c.rect(-5, -34, 10, 62).form(PALE, WOOD);
    c.rect(-42, -34, 84, 9).form(PALE, WOOD);
  });
  c.smooth({{-18, -42}, {18, -42}, {20, -8}, {12, 8}, {-12, 8}, {-20, -8}})
      .form(0xd8b468, {.line = 1.9, .light = 1.2, .grain = 3, .ink = LINE});
  c.ellipse(0, -60, 16, 18).form(0xe0c078, {.line = 1.9, .light = 1.2, .grain = 3, .ink = LINE});
  for (double y : {-32.0, -4.0}) c.rect(-20, y, 40, 5).form(0x8a5a34, WOOD);
  c.circle(0, -17, 8).stroke(RED, 2.4), c.circle(0, -17, 2.6).fill(RED);
}

static void kennel(Canvas& c) {
  c.shadow(6, 38, 52, 15, 0.42);
  c.material([&] {
    c.rect(-40, -14, 80, 54).form(PALE.dark(0.08), WOOD);
    boards(c, 0, -14, 80, 54, 5);
  });
  c.move(-17, 40).line(-17, 12).curve(-14, -8, 14, -8, 17, 12).line(17, 40).close().fill(0x20160f).stroke(LINE, 2);
  // The roof comes last: its eaves at -8 reach over the top of the walls at -14, and its width of
  // 54 to each side stands out over their 40.
  c.material([&] {
    c.polygon({{-54, -8}, {-34, -56}, {34, -56}, {54, -8}}).form(PALE, WOOD);
    for (int i = -4; i <= 4; i++) c.move(i * 8, -54).line(i * 12, -10).stroke(LINE.alpha(0.4), 1.3);
  });
}

static void swordPillar(Canvas& c) {
  c.shadow(8, 38, 50, 16, 0.44);
  stone(c, 0, 42, 98, 40, 0x8c9194);
  c.polygon({{-15, 14}, {-13, -120}, {13, -120}, {15, 14}}).form(0xc4d0d8, METAL);
  // A thin dark layer over the right half of the blade, with the same lower and upper ends, makes
  // a ridge down the middle. It has to follow the polygon above if that changes.
  c.polygon({{-2, 14}, {-2, -120}, {13, -120}, {15, 14}}).fill(Color(0x20303c, 0.2));
  c.smooth({{-38, -122}, {0, -114}, {38, -122}, {34, -136}, {0, -130}, {-34, -136}}).form(GOLD, METAL);
  c.rect(-7, -178, 14, 46).form(0x7c3228, WOOD);
  c.circle(0, -184, 9).form(GOLD, METAL);
  c.text("劍", 0, -60, 26, "LXGW WenKai").fill(Color(0x2a3a44, 0.7));
}

static void altar(Canvas& c, Facing f) {
  double w = f == SIDE ? 84 : 176;
  table(c, w, 70, 52);
  // A height on the top of the table, which goes from -73 to -17 here, so the things of the altar
  // stand round -40. From the side the cloth, candles and fruit are left out and the burner with
  // its incense remains.
  double y = -40;
  if (f != SIDE) {
    c.polygon({{-w / 2 + 2, y - 16}, {w / 2 - 2, y - 16}, {w / 2 - 2, y + 24}, {-w / 2 + 2, y + 24}})
        .form(0xa8382a, {.line = 1.7, .light = 0.7, .ink = LINE});
    for (int i = -4; i <= 4; i++) c.circle(i * 17, y + 16, 3).fill(GOLD);
    for (double x : {-62.0, 62.0})
      c.rect(x - 4, y - 34, 8, 24).form(0xe8e0d0, {.line = 1.3, .ink = LINE}), flame(c, x, y - 34, 7);
    for (double x : {-36.0, 36.0}) {
      c.ellipse(x, y - 10, 15, 6).form(0xe8e4d8, METAL);
      // The third fruit, at k = 0, is 7 higher and drawn last, so it rests on the two below.
      for (double k : {-7.0, 7.0, 0.0})
        c.circle(x + k, y - 16 - (k == 0 ? 7 : 0), 6.4).form(0xe88a3a, {.line = 1.3, .light = 1.5, .ink = LINE});
    }
  }
  c.ellipse(0, y - 12, 19, 13).form(0x9a7a3a, METAL);
  for (double x : {-6.0, 0.0, 6.0}) {
    c.move(x, y - 20).line(x, y - 44).stroke(0x8a2a1c, 2);
    c.circle(x, y - 45, 1.8).fill(0xffa040);
    c.move(x, y - 48).curve(x - 6, y - 60, x + 6, y - 66, x, y - 80).stroke(Color(0xffffff, 0.3), 2.4);
  }
}

static void screen(Canvas& c) {
  c.shadow(5, 24, 60, 10, 0.38);
  for (int i = -1; i <= 1; i++) {
    // i % 2 is -1 for the left panel, which counts as true, so both outer panels stand 4 lower
    // than the middle one and the screen looks folded.
    double x = i * 34.0, dy = i % 2 ? 4 : 0;
    c.material([&] { c.rect(x - 17, -86 + dy, 34, 108).form(PALE, WOOD); });
    c.rect(x - 12, -80 + dy, 24, 92).form(0xf6efdc, {.line = 1.2, .light = 0.4, .ink = LINE});
    // The rectangle of the paper is given again as the limit of the painting: hills of 18 to each
    // side would otherwise run over the frame, as the paper has only 12.
    c.rect(x - 12, -80 + dy, 24, 92).inside([&] {
      for (int k = 0; k < 3; k++) c.ellipse(x + c.random(-10, 10), 10 + dy - k * 9, 18, 16).fill(Color(0x3f7565, 0.28));
      if (i == 1) c.circle(x, -60 + dy, 7).fill(Color(0xc8452f, 0.8));
      if (i == -1) c.move(x - 10, 0 + dy).curve(x, -30, x - 4, -50, x + 8, -70 + dy).stroke(0x2a2420, 2.6);
    });
  }
}

static void door(Canvas& c, Facing f, double open) {
  if (f == SIDE) {
    c.material([&] { c.rect(-8, -60, 16, 110).form(PALE, WOOD); });
    // The leaf slides down out of view: its top falls with open while its lower end stays at 40.
    // Shut it covers -50 to 40, fully open 10 to 40.
    c.material([&] { c.rect(-5, -50 + open * 60, 10, 90 - open * 60).form(PALE.dark(0.2), WOOD); });
    return;
  }
  if (open > 0) c.rect(-38, -58, 76, 108).fill(Color(0x14100e, 0.55));
  for (double side : {-1.0, 1.0}) {
    // Shut, each leaf is 37 wide: -38 to -1 and 1 to 38. At open = 1 the width is 10.36, and since
    // the outer edge stays in place, the leaves draw back to the posts and show the dark doorway
    // behind.
    double w = 37 * (1 - open * 0.72), x = side < 0 ? -38 : 38 - w;
    c.material([&] { c.rect(x, -58, w, 108).form(PALE.dark(0.1), WOOD); });
    // Paper, lattice and ring are drawn on a shut door alone; at any other value the leaf is too
    // narrow or seen too much edge on to carry them.
    if (open > 0) continue;
    c.rect(x + 6, -50, w - 12, 48).form(0xf6eac8, {.line = 1.4, .light = 0.3, .ink = LINE});
    for (int i = 1; i < 4; i++)
      c.move(x + 6 + i * (w - 12) / 4, -50)
          .rect(x + 6 + i * (w - 12) / 4 - 0.8, -50, 1.6, 48)
          .rect(x + 6, -50 + i * 12 - 0.8, w - 12, 1.6)
          .fill(0x5a3a26);
    c.circle(side * 5, 12, 4).stroke(LINE, 4).stroke(GOLD, 2);
  }
  // The frame follows the leaves, so its posts and lintel cover their outer and upper edges.
  c.material([&] {
    for (double x : {-48.0, 38.0}) c.rect(x, -64, 10, 114).form(PALE, WOOD);
    c.rect(-50, -72, 100, 12).form(PALE, WOOD);
  });
}

// With red paper for the New Year
static void festiveDoor(Canvas& c, Facing f, double open) {
  // The plain door comes first and the paper is laid on it, so the measures below depend on door:
  // strips of 8 sit on the posts of 10, and the one above lies inside the lintel at -72 to -60.
  door(c, f, open);
  constexpr Color Paper = 0xc8322c;
  if (f == SIDE) {
    c.rect(-4, -52, 8, 70).form(Paper, {.line = 1.2, .light = 0.4, .ink = LINE});
    return;
  }
  for (double x : {-47.0, 39.0}) c.rect(x, -54, 8, 74).form(Paper, {.line = 1.2, .light = 0.4, .ink = LINE});
  c.rect(-26, -71, 52, 10).form(Paper, {.line = 1.2, .light = 0.4, .ink = LINE});
  // The diamonds belong to the leaves, near the middle of each when shut. Once the leaves have
  // drawn back there is nothing to hold them, while the paper on the frame stays.
  if (open > 0) return;
  for (double x : {-19.0, 19.0})
    c.polygon({{x, -42}, {x + 14, -28}, {x, -14}, {x - 14, -28}}).form(Paper, {.line = 1.2, .light = 0.4, .ink = LINE});
}

static void remains(Canvas& c) {  // what a cultivator leaves behind
  c.shadow(0, 16, 52, 20, 0.4);
  c.circle(0, -20, 62).fillRound(0, -20, 62, {{0, Color(0xfff0b0, 0.6)}, {1, Color(0xffe080, 0)}});
  c.smooth({{-44, 20}, {-30, 4}, {30, 4}, {44, 20}, {0, 30}}).form(0xe8e4da, {.line = 1.8, .light = 1, .ink = LINE});
  c.smooth({{-20, 8}, {-18, -28}, {0, -34}, {18, -28}, {20, 8}}).form(0xf0ece2, {.line = 1.8, .light = 1, .ink = LINE});
  c.ellipse(0, -46, 15, 17).form(0xf4eedd, {.line = 1.7, .light = 1, .ink = LINE});
  for (double s : {-1.0, 1.0}) c.move(s * 9, -46).line(s * 3, -46).stroke(LINE, 1.5);
  // Nine sparks on a circle of 40 round (0, -26). The angle steps by 0.7, so the last is at 5.6 of
  // 6.28 and the ring stays slightly open; each points outwards along its own angle.
  for (int i = 0; i < 9; i++)
    leaf(c, std::cos(i * 0.7) * 40, -26 + std::sin(i * 0.7) * 40, 9, i * 0.7, 0.3, Color(0xffe890, 0.8));
}

static void wreck(Canvas& c, int look, bool wooden) {
  const Color pale = 0xe4dac8;  // for the colour of the material
  c.shadow(3, 14, 48, 30, 0.34);
  for (int i = 0; i < 11; i++) {
    // y grows with i from -22 to 33, so pieces nearer to the front are drawn later and lie on
    // those behind. x and the angle are random, y is not, which spreads the rubble evenly over the
    // cell.
    double x = c.random(-34, 34), y = -22 + i * 5.5, a = c.random(-0.9, 0.9);
    if (wooden)
      c.at(x, y, 1, a + look, [&] { c.rect(-26, -6, c.random(34, 56), 12).form(pale.dark(c.random(0, 0.25)), WOOD); });
    else
      stone(c, x, y, c.random(22, 42), c.random(14, 28), pale.dark(c.random(0.05, 0.25)));
  }
}

// A cell where something is being built: pegs and cord, posts, a frame, and mats before the finished work.
static void site(Canvas& c, int stage) {
  const Color wood = 0xb98a54;
  c.shadow(4, 34, 46, 16, 0.3);
  c.rect(-46, -30, 92, 74).form(Color(0xa88a62, 0.75), {.line = 0, .light = 0.5, .grain = 5});
  for (int i = 0; i < 7; i++)
    lobed(c, c.random(-38, 38), c.random(-20, 36), 5, 3.6, 4, 0.2).form(0xa8a49a, {.line = 1.2, .ink = LINE});
  // Stages build up: 1 has pegs of 16 with a cord, and from 2 on the same uprights are 84 high
  // with beams across. More than 2 adds a brace and another beam, more than 3 the mats. Only the
  // cord is taken away again.
  double h = stage == 1 ? 16 : 84;
  auto uprights = [&](double y) {
    for (double x : {-42.0, 36.0}) c.rect(x, y - h, 7, h).form(wood, WOOD);
  };
  // The back pair comes first and the front pair, at 42, after the rear beams and the brace, so
  // the frame has depth. Joining the two calls would put the front posts behind those beams.
  uprights(-18);
  if (stage > 1)
    for (double y : {-96.0, -58.0}) c.rect(-48, y, 96, 6).form(wood.light(0.1), WOOD);
  if (stage > 2) {
    c.move(-40, -22).line(38, -96).stroke(LINE, 7).stroke(wood, 4);
    c.rect(-50, -52, 100, 9).form(wood.dark(0.1), WOOD);
  }
  uprights(42);
  if (stage == 1) c.move(-40, -24).line(38, -24).line(38, 34).line(-40, 34).close().stroke(0xe8dcc0, 1.8);
  if (stage > 1) c.rect(-48, -36, 96, 6).form(wood.light(0.16), WOOD);
  if (stage > 3) {
    c.rect(-45, -34, 90, 66).form(0xd8c48c, {.line = 1.8, .light = 0.6, .grain = 4, .ink = LINE});
    for (int i = 1; i < 9; i++) c.move(-45, -34 + i * 7.4).line(45, -34 + i * 7.4).stroke(Color(0x7a5a28, 0.5), 1.3);
  }
}

static void dirt(Canvas& c) {
  for (int i = 0; i < 26; i++)
    c.ellipse(c.random(-34, 34), c.random(-34, 34), c.random(2, 9), c.random(1.5, 6))
        .fill(Color(0x3a2a1a, c.random(0.08, 0.26)));
  for (int i = 0; i < 4; i++)
    leaf(c, c.random(-26, 26), c.random(-26, 26), 9, c.random(0, 6), 0.3, Color(0x8a6a34, 0.8), 0.8);
}

// It stands above the Subject below on purpose of order: within one source file such objects are
// initialised from top to bottom, so the text is ready before furniture is set up.
static const std::string folder = "res/sprs/buildingnew/building_";

// The drawing functions count from the middle of the footprint. Here (0, 0) is moved to (W / 2,
// MIDDLE), the very point given as the anchor, so the two have to stay equal. draw is captured by
// value and does not depend on this call's parameter.
void place(Sheet& s, const std::string& name, std::function<void(Canvas&)> draw) {
  s.add(name, W, H, {W / 2, MIDDLE}, [draw](Canvas& c) { c.at(W / 2, MIDDLE, 1, 0, [&] { draw(c); }); });
}

// For things that look the same from all sides. One picture is drawn, and the four suffixes become
// aliases of it, so a request for "well_f" or "well_wood" leads to "well". An alias holds the name
// asked for first and the real one second.
void single(Sheet& s, const std::string& name, std::function<void(Canvas&)> draw) {
  place(s, folder + name, std::move(draw));
  for (const char* side : {"_f", "_b", "_r", "_wood"}) s.aliases.push_back({folder + name + side, folder + name});
}

// The plain name is the burning state and "_cold" the other. Both go through single, so each has
// its own four aliases, such as "forge_cold_f". It takes a plain function with a lit flag and no
// facing.
void burning(Sheet& s, const std::string& name, void (*draw)(Canvas&, bool)) {
  single(s, name, [draw](Canvas& c) { draw(c, true); });
  single(s, name + "_cold", [draw](Canvas& c) { draw(c, false); });
}

// Three real pictures, one for each view, and the plain name as an alias of the front. No "_wood"
// alias is made here, unlike in single.
void turning(Sheet& s, const std::string& name, std::function<void(Canvas&, Facing)> draw) {
  for (auto [facing, suffix] : {std::pair{FRONT, "_f"}, {BACK, "_b"}, {SIDE, "_r"}})
    place(s, folder + name + suffix, [draw, facing = facing](Canvas& c) { draw(c, facing); });
  s.aliases.push_back({folder + name, folder + name + "_f"});
}

static const Subject furniture("buildings", [](Sheet& s) {
  s.masked = true;
  s.unit = CELL * VIEW_SCALE;
  turning(s, "bed", [](Canvas& c, Facing f) { bed(c, f, 92, 0x5f86a8, false); });
  turning(s, "bamboobed", [](Canvas& c, Facing f) { bed(c, f, 88, 0x7fa878, true); });
  turning(s, "doublebed", [](Canvas& c, Facing f) { bed(c, f, 184, 0xb0443a, false); });
  turning(s, "chair", chair);
  turning(s, "bookshelf", [](Canvas& c, Facing f) { shelf(c, f, true); });
  turning(s, "itemshelf", [](Canvas& c, Facing f) { shelf(c, f, false); });
  // The stove turns and also burns. burning has no facing, so the two states are written out here,
  // with "_cold" as part of the name: the pictures become "stove_cold_f" and so on.
  turning(s, "stove", [](Canvas& c, Facing f) { stove(c, f, true); });
  turning(s, "stove_cold", [](Canvas& c, Facing f) { stove(c, f, false); });
  turning(s, "workbench", workbench);
  turning(s, "altar", altar);
  // door takes any share from 0 to 1, but just the two ends are made into pictures.
  turning(s, "door", [](Canvas& c, Facing f) { door(c, f, 0); });
  turning(s, "door_open", [](Canvas& c, Facing f) { door(c, f, 1); });
  turning(s, "festivedoor", [](Canvas& c, Facing f) { festiveDoor(c, f, 0); });
  turning(s, "festivedoor_open", [](Canvas& c, Facing f) { festiveDoor(c, f, 1); });
  single(s, "table1", [](Canvas& c) { table(c, 92, 88, 40); });
  single(s, "table2", [](Canvas& c) { table(c, 188, 88, 40); });
  single(s, "table4", [](Canvas& c) { table(c, 188, 182, 40); });
  single(s, "cushion", [](Canvas& c) { cushion(c, 0xd8b468, false); });
  single(s, "refiningcushion", [](Canvas& c) { cushion(c, 0xb85a48, true); });
  single(s, "refiningcushion_cold", [](Canvas& c) { cushion(c, 0xb85a48, false); });
  burning(s, "danstove", danStove);
  single(s, "danstove_part", [](Canvas& c) { burner(c, false); });
  single(s, "danstove_part_work", [](Canvas& c) { burner(c, true); });
  single(s, "tripod", [](Canvas& c) { cauldron(c, 34, 0x6f7a5a, false); });
  // Here the plain name is the cold one, the other way round from burning, so the tripod is added
  // by hand. Its flames start at -14, near the mouth of the pot, with the tall middle one last and
  // in front.
  single(s, "tripod_lit", [](Canvas& c) {
    cauldron(c, 34, 0x6f7a5a, true);
    for (double x : {-12.0, 12.0, 0.0}) flame(c, x, -14, x == 0 ? 22 : 14);
  });
  burning(s, "candlestick", candlestick);
  burning(s, "lantern", lantern);
  single(s, "well", well);
  // level = level copies the value bound by the loop into the lambda, which then no longer refers
  // to the loop's own entry.
  for (auto [name, level] : {std::pair{"watertanka", 0.0}, {"watertankb", 0.5}, {"watertankc", 1.0}})
    single(s, name, [level = level](Canvas& c) { waterTank(c, level); });
  single(s, "stonecutter", stoneCutter);
  burning(s, "forge", forge);
  single(s, "loom", loom);
  single(s, "tomb", tomb);
  single(s, "tablet", tablet);
  single(s, "bell", bell);
  single(s, "drum", drum);
  single(s, "lion", lion);
  single(s, "bonsai", bonsai);
  single(s, "fengshui", compass);
  burning(s, "bonfire", bonfire);
  single(s, "firecracker", firecracker);
  burning(s, "spiritbrazier", spiritBrazier);
  burning(s, "smokehouse", smokehouse);
  single(s, "flue", flue);
  single(s, "dummy", dummy);
  single(s, "doghouse", kennel);
  single(s, "swordpillar", swordPillar);
  single(s, "screen", screen);
  single(s, "yitui", remains);
  single(s, "lost", [](Canvas& c) {
    c.shadow(4, 34, 44, 14, 0.36);
    c.rect(-40, -40, 80, 76).form(0xb8b0a0, WOOD);
    c.text("?", 0, -2, 54, "LXGW WenKai").fill(RED);
  });
  // Building sites use place, so they get no aliases: their names must be asked for exactly as
  // "site1" to "site4" after the folder.
  for (int stage = 1; stage <= 4; stage++)
    place(s, folder + "site" + std::to_string(stage), [stage](Canvas& c) { site(c, stage); });
  for (int look = 1; look <= 2; look++) place(s, "res/sprs/dirt" + std::to_string(look), dirt);
  // Ruins: stone 1 to 4, wood 5 to 7.
  for (int look = 1; look <= 7; look++)
    place(s, folder + "posunjianzhu0" + std::to_string(look), [look](Canvas& c) { wreck(c, look, look > 4); });
  // The roof's edge over a door, seen from its side and from its front.
  place(s, folder + "wa1a",
        [](Canvas& c) { c.rect(-14, -50, 28, 100).form(0xd8d4c8, WOOD), boards(c, 0, -50, 28, 100, 8); });
  // The same edge turned by a quarter: 100 by 28 with upright lines in place of 28 by 100 with
  // level ones. Both are split into 8, so the tiles have one width in the two views.
  place(s, folder + "wa1b",
        [](Canvas& c) { c.rect(-50, -14, 100, 28).form(0xd8d4c8, WOOD), boards(c, 0, -14, 100, 28, 8, true); });
});

}  // namespace Art::Furniture
