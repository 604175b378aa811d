// More crops, flowers, mushrooms, water plants and rare herbs.
#include "plants.h"

namespace Art::Plants {

namespace {

// Three short strokes, 8 high and leaning 0.6 to the right. It returns nothing, so a crop can
// write `return stubble(...)` and leave in the same statement, before its living parts are drawn.
void stubble(Canvas& c, double x, double y, Color color) {
  for (double dx : {-3.0, 0.0, 3.5}) c.move(x + dx, y).line(x + dx + 0.6, y - 8).stroke(color, 1.8);
}

// --- Crops ---

void soybean(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return stubble(c, x, y, 0x8a7440);
  // Any stage that gets past the cut test and is not RIPE takes the green pair. The two tones are
  // the ends of a range: a leaf mixes them by 0.2 to 0.9, so no leaf has quite the pure dark of
  // its own stalk.
  Color dark = stage == RIPE ? 0x8a7a2c : 0x2c6430, light = stage == RIPE ? 0xe0c860 : 0x9ccc70;
  for (int i = 0; i < 6; i++) {  // leaves in threes
    // Stalk ends go from x - 12.5 to x + 12.5 in steps of 5, while their height cycles through 10,
    // 19 and 28. For i = 4 the end is at (x + 7.5, y - 19). The cycle keeps neighbours from
    // standing in one row.
    double px = x + (i - 2.5) * 5, py = y - 10 - (i % 3) * 9;
    c.move(x, y).line(px, py).stroke(dark, 1.3);
    for (int k = -1; k <= 1; k++)
      leaf(c, px, py, 11, -PI / 2 + k * 1.15, 0.52, dark.mix(light, c.random(0.2, 0.9)), 0.7);
  }
  if (stage != RIPE) return;
  // The pods come after the leaves, so they lie on top. Their angle is around PI / 2, which points
  // down the picture, as y grows downwards here.
  for (int i = 0; i < 6; i++)
    leaf(c, x + c.random(-11, 11), y - c.random(8, 24), 10, PI / 2 + c.random(-0.4, 0.4), 0.3, 0x9a6a34, 1);
}

void millet(Canvas& c, double x, double y, Stage stage) {  // foxtails heavy with seed
  if (stage == CUT) return stubble(c, x, y, 0xb89850);
  for (int i = 0; i < 5; i++)
    blade(c, x + c.random(-4, 4), y, c.random(24, 36), c.random(-15, 15), 2.6,
          Color(0x3f7430).mix(0xa8c860, c.random(0, 1)));
  if (stage != RIPE) return;
  // The stalk ends at side * 7 and the seed head starts at side * 6, so the two overlap and no gap
  // shows. With top = y - 48 the right head runs from (x + 6, y - 50) over (x + 13, y - 43) to (x
  // + 16, y - 27): it bends outwards and hangs.
  for (double side : {-1.0, 1.0}) {
    double top = y - c.random(44, 52);
    c.move(x, y).curve(x, y - 26, x + side * 2, top, x + side * 7, top - 2).stroke(0x8a9440, 1.8);
    limb(c, {{x + side * 6, top - 2}, {x + side * 13, top + 5}, {x + side * 16, top + 21}}, 8, 4.5)
        .form(0xdc9a30, {.line = 1.1, .light = 1.3, .grain = 3});
  }
}

void rape(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return stubble(c, x, y, 0x9aa060);
  for (int i = 0; i < 5; i++)
    leaf(c, x, y - 3, 17, -PI / 2 + (i - 2) * 0.6, 0.34, Color(0x3a6e48).mix(0x8fba80, c.random(0, 1)), 0.7);
  for (int i = -1; i <= 1; i++) {
    // abs(i) * 7 lowers the two outer stems: they end at y - 31, the middle one at y - 38.
    double px = x + i * 9, py = y - 38 + std::abs(i) * 7;
    c.move(x, y).line(px, py).stroke(0x6a9448, 1.5);
    for (int k = 0; k < 11; k++) {
      // The angles -0.6 and PI + 0.6 mirror each other about the upright, so odd pods point up to
      // the right and even ones up to the left. They step down the stem by 1.6, from py - 4 to py
      // + 12. Flowers are strewn round the stem's end instead.
      if (stage == RIPE)  // pods
        leaf(c, px, py + k * 1.6 - 4, 8, k % 2 ? -0.6 : PI + 0.6, 0.14, 0xc8b468, 0.6);
      else
        c.circle(px + c.random(-6, 6), py + c.random(-6, 5), 2.6).fill(Color(0xffd820).mix(0xfff490, c.random(0, 0.7)));
    }
  }
}

void ginger(Canvas& c, double x, double y, Stage stage) {
  // A drawing chain has a value, and a void function may not return one. The cast to void drops
  // it, so the drawing and the exit fit in one statement; melon, gromwell and panax do the same.
  if (stage == CUT) return void(c.ellipse(x, y - 1, 7, 3).fill(Color(0x3a2a1c, 0.6)));
  for (int stem = -1; stem <= 1; stem++) {
    double lean = stem * 9;
    c.move(x + stem * 3, y).line(x + stem * 3 + lean, y - 40).stroke(0x6f9440, 2);
    // lean * k / 6 is worked out from the left and lean is a double, so the fraction survives.
    // Written as lean * (k / 6) it would be a division of whole numbers and give 0 for k from 0 to
    // 5, and the leaves would no longer follow the leaning stem.
    for (int k = 0; k < 6; k++)
      leaf(c, x + stem * 3 + lean * k / 6, y - 7 - k * 6, 15, k % 2 ? -0.55 : PI + 0.55, 0.14,
           (stage == RIPE ? Color(0x98943c).mix(0xd8cc70, c.random(0, 1))
                          : Color(0x2f7440).mix(0x8cc878, c.random(0, 1))),
           0.6);
  }
  if (stage != RIPE) return;
  // The first entry alone names std::pair; the others take their type from it, so they too must be
  // two doubles. The middle root is the largest and stands last, which lays it over the other two.
  for (auto [dx, r] : {std::pair{-8.0, 5.0}, {7.0, 5.5}, {0.0, 6.5}})
    c.ellipse(x + dx, y - 2, r, r * 0.72).form(0xe4bc74, {.line = 1.2, .light = 1.3});
}

void sugarcane(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return stubble(c, x, y, 0x9a5a70);
  Color cane = stage == RIPE ? 0x8a3a5c : 0x6f9450;
  for (double dx : {-6.0, 5.0}) {
    // Five joints of 12 are stacked from y upwards to y - 60, each 0.3 further right than the one
    // below. k % 2 makes the second and fourth lighter, which lets the joints be told apart.
    for (int k = 0; k < 5; k++)
      c.rect(x + dx - 2.4 + k * 0.3, y - 12 - k * 12, 4.8, 12)
          .form(cane.light(0.06 * (k % 2)), {.line = 1, .light = 1.2, .wobble = 0});
    // The leaves start at y - 54, inside the top joint, which reaches from y - 48 to y - 60. They
    // bend by -26 to 26, the middle one not at all. A change to the number or height of the joints
    // has to move this start too.
    for (int i = 0; i < 5; i++)
      blade(c, x + dx + 1, y - 54, c.random(20, 32), (i - 2) * 13, 2, Color(0x3a7434).mix(0xa4cc68, c.random(0, 1)));
  }
}

void melon(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.move(x - 8, y).curve(x, y - 5, x + 4, y, x + 10, y - 3).stroke(0x7a7a40, 2));
  // The angles run from 0 to 5.4 of the 6.28 that make a full turn, so seven leaves form a nearly
  // closed ring. It is 11 wide and 5 high on each side of its middle, as a ring lying on the
  // ground looks. The fruit or flower is drawn later and covers its middle.
  for (int i = 0; i < 7; i++) {
    double a = i * 0.9;
    lobed(c, x + std::cos(a) * 11, y - 5 + std::sin(a) * 5, 6.5, 5, 5, 0.3)
        .form(Color(0x3a6e40).mix(0x90b878, c.random(0, 1)), {.line = 0.8});
  }
  if (stage != RIPE) return flower(c, x + 2, y - 11, 5, 5, 0xf4dc50, 0xc89a28);
  c.ellipse(x, y - 9, 13, 11).form(0x4f9a4c, {.line = 1.5, .light = 1.4});
  // Each stripe starts and ends at k * 6 and is pulled out to k * 17, so it bulges with the fruit.
  // For k = 0.7 it starts 4.2 from the middle and gets to about 10 at its widest, still within the
  // half width of 13.
  for (double k : {-0.7, -0.25, 0.25, 0.7})
    c.move(x + k * 6, y - 19).curve(x + k * 17, y - 14, x + k * 17, y - 4, x + k * 6, y + 1).stroke(0x1c4424, 2.2);
}

void indigo(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return stubble(c, x, y, 0x8a5a50);
  for (int i = 0; i < 9; i++)
    leaf(c, x + c.random(-4, 4), y - c.random(2, 22), 15, -PI / 2 + (i - 4) * 0.34, 0.36,
         Color(0x1f5566).mix(0x6aa8b0, c.random(0, 1)), 0.7);
  if (stage != RIPE) return;
  // k * i moves a bead outwards by one for each step up, so the side spikes lean away from the
  // middle: the last bead for i = 1 is at (x + 15, y - 47). For i = 0 the term is 0 and the spike
  // is upright.
  for (int i = -1; i <= 1; i++)
    for (int k = 0; k < 6; k++) c.circle(x + i * 10 + k * i, y - 30 - k * 3.4, 2.4).form(0xe07aa8, {.line = 0.7});
}

void safflower(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return stubble(c, x, y, 0x9a8a50);
  for (int i = -1; i <= 1; i++) {
    double px = x + i * 11, py = y - 40 + std::abs(i) * 10;
    c.move(x, y).line(px, py).stroke(0x6a8a48, 1.8);
    // i * 11 * k / 4 has whole numbers only and is cut towards zero: the offsets are 0, 2, 5 and 8
    // for i = 1 and the same to the left for i = -1. The leaves thus keep near the slanting stem
    // on both sides alike.
    for (int k = 0; k < 4; k++)
      leaf(c, x + i * 11 * k / 4, y - 6 - k * 8, 11, k % 2 ? -0.4 : PI + 0.4, 0.26,
           Color(0x446e3c).mix(0x94b470, c.random(0, 1)), 0.6);
    c.ellipse(px, py, 5, 5.5).form(0x7a9a50, {.line = 1});
    // Nine narrow petals fan out by 1.12 radians to either side of the upright. They start 3 above
    // the middle of the green head and are drawn after it, so its lower part stays visible as a
    // cup.
    if (stage == RIPE)
      for (int k = 0; k < 9; k++) leaf(c, px, py - 3, 10, -PI / 2 + (k - 4) * 0.28, 0.12, k % 2 ? 0xf0742c : 0xd83a24);
  }
}

void gromwell(Canvas& c, double x, double y, Stage stage) {
  if (stage == CUT) return void(c.ellipse(x, y - 1, 6, 3).fill(Color(0x50203c, 0.7)));
  for (int i = 0; i < 11; i++)
    leaf(c, x, y - c.random(0, 12), c.random(16, 24), -PI / 2 + (i - 5) * 0.27, 0.11,
         Color(0x56705c).mix(0xb4c8a4, c.random(0, 1)), 0.6);
  if (stage != RIPE) return;
  for (int i = 0; i < 5; i++) flower(c, x + (i - 2) * 6, y - 26 - (i % 2) * 8, 5, 5, 0x9a50c0, 0xf8e8b0);
  // The root is drawn last and goes from y - 4 down to y + 4, so it shows in front of the leaves,
  // half above and half below the foot of the plant.
  limb(c, {{x - 2, y - 4}, {x, y + 1}, {x + 5, y + 4}}, 7, 2).form(0x702c60, {.line = 1});
}

void grapes(Canvas& c, double x, double y, double size) {
  // Places are in units of size: rows of three, two and one, 0.8 apart. Neighbours in a row are 1
  // apart with a radius of 0.56, so they overlap a little; at size 6.4 that is a distance of 6.4
  // against a width of 7.2.
  const Point places[] = {{-1, 0}, {0, 0}, {1, 0}, {-0.5, 0.8}, {0.5, 0.8}, {0, 1.6}};
  for (auto [dx, dy] : places)
    c.circle(x + dx * size, y + dy * size, size * 0.56).form(0x5c3478, {.line = 0.9, .light = 1.8});
}

void vine(Canvas& c, Stage stage) {  // on a trellis
  c.shadow(X + 4, GROUND, 50, 9, 0.34);
  for (double x : {-42.0, 38.0}) c.rect(X + x, GROUND - 66, 5, 66).form(0x9a7450, {.line = 1.4});
  for (double y : {-66.0, -42.0}) c.rect(X - 48, GROUND + y, 96, 4).form(0xa8845c, {.line = 1.3});
  limb(c, {{X - 2, GROUND}, {X + 5, GROUND - 28}, {X - 3, GROUND - 62}}, 7, 4).form(0x5f4634, {.line = 1.4});
  // The trellis and the trunk are already drawn here, so a cut vine keeps them and loses its
  // leaves and grapes. Moving this test up would leave an empty cell.
  if (stage == CUT) return;
  for (int i = 0; i < 26; i++)
    lobed(c, X + c.random(-44, 44), GROUND - c.random(38, 74), 8, 7, 5, 0.32)
        .form(Color(0x35682c).mix(0xa0c860, c.random(0, 1)), {.line = 0.9});
  if (stage == RIPE)
    for (double x : {-34.0, -12.0, 12.0, 33.0}) grapes(c, X + x, GROUND - 44 + std::abs(x) * 0.2, 6.4);
}

// --- Bushes and flowers ---

void rose(Canvas& c, double x, double y, double r, Color color) {  // petals folded round each other
  lobed(c, x, y, r, r * 0.9, 6, 0.14).form(color, {.line = 1.1, .light = 0.9});
  // The smaller the ring, the shorter its arc: 0.4 / q moves the start from 0.56 for the outer
  // ring to 2 for the inner one, while the end barely changes. The open part of each ring differs,
  // so they look like petals laid over one another and not like a target.
  for (double q : {0.72, 0.46, 0.2}) c.arc(x + q, y, r * q, 0.4 / q, 4.6 + q).stroke(color.dark(0.45), 1.3);
}

void gardenia(Canvas& c, bool ripe) {
  bush(c, {0x163a20, 0x5c9440, 12, 0.42}, {0, 0});
  for (int i = 0; i < 8; i++) {
    double x = X + c.random(-32, 32), y = GROUND - c.random(14, 58);
    if (ripe)
      c.ellipse(x, y, 4.6, 6.6)
          .form(0xf08a20, {.line = 1.2, .light = 1.5})
          .move(x, y - 6)
          .line(x, y - 11)
          .stroke(0x7a6a28, 2);
    else
      flower(c, x, y, 9.5, 6, 0xf8f4e8, 0xf0d878);
  }
}

void goji(Canvas& c, bool ripe) {  // thin twigs that hang over
  c.shadow(X + 4, GROUND, 44, 9, 0.34);
  for (int i = 0; i < 15; i++) {
    double side = (i - 7) / 7.0, top = c.random(50, 66) - std::abs(side) * 16;
    // The two points shape a twig that goes up and falls over. For side = 1 and a random 60, top
    // is 44: the knee lies at (X + 34, GROUND - 66) and the tip at (X + 50, GROUND - 15.4). The
    // knee only pulls the twig; it does not pass through it.
    const Point tip{X + side * 50, GROUND - top * 0.35}, knee{X + side * 34, GROUND - top * 1.5};
    // A point of the quadratic Bézier curve from the root (X, GROUND), at t = 0, to the tip, at t
    // = 1, with the knee as its control point. Twig, leaves and berries all ask this one function,
    // so they stay together when the shape changes.
    auto at = [&](double t) {
      double u = 1 - t;
      return Point{u * u * X + 2 * u * t * knee.x + t * t * tip.x, u * u * GROUND + 2 * u * t * knee.y + t * t * tip.y};
    };
    for (double t = 0; t < 1; t += 0.1) {
      Point from = at(t), to = at(t + 0.1);
      c.move(from.x, from.y).line(to.x, to.y).stroke(0x8a7a50, 1.8);
    }
    for (double t = 0.2; t < 1; t += 0.07) {
      Point p = at(t);
      leaf(c, p.x, p.y, 12, PI / 2 + side + c.random(-1.4, 1.4), 0.26, Color(0x3f6e38).mix(0xa8d078, c.random(0, 1)),
           0.6);
    }
    // ripe stands in the loop's condition, so an unripe bush does not enter it. The berries sit at
    // t = 0.34, 0.54, 0.74 and 0.94, and 5 below the twig, as if hanging from it.
    for (double t = 0.34; ripe && t < 1; t += 0.2)
      c.ellipse(at(t).x + 2, at(t).y + 5, 3.2, 5).form(0xf03418, {.line = 0.9, .light = 1.6});
  }
}

void thorns(Canvas& c) {
  c.shadow(X + 3, GROUND, 50, 10, 0.4);
  for (int i = 0; i < 18; i++) {
    double from = c.random(-44, 44), to = from + c.random(-40, 40), top = c.random(30, 62);
    Color cane = Color(0x5c3a30).mix(0x9a6c4c, c.random(0, 1));
    // One path is stroked twice, dark at 4.2 and then brown at 2.6, which leaves an edge of 0.8 on
    // both sides. The order matters: the wide stroke would hide the narrow one.
    c.move(X + from, GROUND)
        .curve(X + from, GROUND - top, X + to, GROUND - top, X + to, GROUND - c.random(4, 24))
        .stroke(0x2a1a16, 4.2)
        .stroke(cane, 2.6);
    for (double t : {0.25, 0.5, 0.75}) {
      // The thorn's place comes from the cane's own Bézier formula. Its first two x values are
      // equal, and so are its last two, which leaves 3t² - 2t³; the height is 3t(1 - t) of top,
      // with both ends taken to be on the ground. At t = 0.5 that is halfway across and 0.75 of
      // top.
      double x = X + from + (to - from) * (3 * t * t - 2 * t * t * t), y = GROUND - top * 3 * t * (1 - t);
      c.polygon({{x - 2.5, y}, {x + c.random(-5, 5), y - 8}, {x + 2.5, y}}).fill(0xe4d0b0).stroke(0x2a1a16, 0.7);
    }
  }
  for (int i = 0; i < 16; i++)
    leaf(c, X + c.random(-42, 42), GROUND - c.random(8, 50), 8, c.random(0, 6), 0.4,
         Color(0x54703c).mix(0x9aa860, c.random(0, 1)), 0.5);
}

void chrysanthemum(Canvas& c) {
  for (int i = 0; i < 16; i++)
    lobed(c, X + c.random(-32, 32), GROUND - c.random(4, 26), 8, 6, 5, 0.34)
        .form(Color(0x3a5e38).mix(0x88a868, c.random(0, 1)), {.line = 0.8});
  const Color colors[] = {0xf8c828, 0xf8f0d8, 0xe89a28};
  for (int i = 0; i < 7; i++) {
    // i * 5 % 3 runs 0, 2, 1, 0, 2, 1, 0, so the flowers stand 24, 44 or 34 above the ground and
    // no two neighbours share a height.
    double x = X + (i - 3) * 11, y = GROUND - 24 - (i * 5 % 3) * 10;
    // Rings go from the outside in, since later ones lie on top. Petals shorten from 11 to 8 to 5
    // and get brighter, and half a step of turn puts the petals of the second ring in the gaps of
    // the first.
    for (int ring = 0; ring < 3; ring++)
      for (int k = 0; k < 14; k++)
        leaf(c, x, y, 11 - ring * 3, (k + ring * 0.5) * 2 * PI / 14, 0.17, colors[i % 3].dark(0.18 - ring * 0.09), 0.4);
  }
}

void peony(Canvas& c) {
  for (int i = 0; i < 18; i++)
    leaf(c, X + c.random(-22, 22), GROUND - c.random(0, 14), c.random(20, 30), -PI / 2 + c.random(-1.2, 1.2), 0.34,
         Color(0x2a5a34).mix(0x84b070, c.random(0, 1)), 0.8);
  for (auto [x, y, color] : {std::tuple{-24.0, 38.0, 0xe8508c}, {24.0, 42.0, 0xf6d4e0}, {0.0, 58.0, 0xc8285c}}) {
    for (int ring = 0; ring < 3; ring++)
      for (int k = 0; k < 9 - ring * 2; k++) {
        // The rings have 9, 7 and 5 petals at a radius of 13, 9 and 5. The divisor has to be the
        // same count as in the loop above, or the ring would not close evenly.
        double a = (k + ring * 0.5) * 2 * PI / (9 - ring * 2), r = 13 - ring * 4;
        lobed(c, X + x + std::cos(a) * r * 0.8, GROUND - y + std::sin(a) * r * 0.62, 8 - ring, 7 - ring, 4, 0.14)
            .form(Color(color).light(0.16 * ring), {.line = 0.9, .light = 0.8});
      }
    c.circle(X + x, GROUND - y, 3.4).fill(0xf8d040);
  }
}

void orchid(Canvas& c) {  // as painters draw it: a few long leaves, each in one stroke
  for (int i = 0; i < 15; i++)
    blade(c, X + c.random(-5, 5), GROUND, c.random(34, 66), (i - 7) * 8 + c.random(-4, 4), 2.4,
          Color(0x24503c).mix(0x7ab080, c.random(0, 1)));
  for (int i = 0; i < 5; i++) {
    // Flowers stand 15 apart from X - 30 to X + 30; the second and fourth are 18 higher. All
    // stalks start at (X, GROUND), in the middle of the leaves.
    double x = X + (i - 2) * 15, y = GROUND - 44 - (i % 2) * 18;
    c.move(X, GROUND).curve(X, GROUND - 30, x, y + 14, x, y).stroke(0x86a468, 1.5);
    for (double a : {-2.6, -0.5, -1.57, 0.6, 2.5}) leaf(c, x, y, 12, a, 0.26, 0xdceeb0, 0.8);
    leaf(c, x, y, 8, PI / 2, 0.5, 0xb85aa0, 0.8);
  }
}

// --- Mushrooms ---

void lingzhi(Canvas& c) {  // glossy brackets on a log
  c.shadow(X + 4, GROUND, 46, 9, 0.4);
  limb(c, {{X - 42, GROUND - 10}, {X, GROUND - 12}, {X + 40, GROUND - 9}}, 20, 18)
      .form(0x6a5040, {.line = 1.7, .grain = 3});
  c.ellipse(X + 41, GROUND - 9, 5, 9).form(0xc89a68, {.line = 1.4});
  for (auto [x, y, r] : {std::tuple{-22.0, 26.0, 14.0}, {21.0, 24.0, 13.0}, {0.0, 40.0, 20.0}}) {
    limb(c, {{X + x, GROUND - 14}, {X + x + 3, GROUND - y + 6}}, 6, 7).form(0x7a2c1c, {.line = 1.2, .light = 1.6});
    // From the outside in: the whole cap with a pale rim, then smaller ellipses that go from dark
    // to bright red and rise by (1 - q) * 2, which makes the cap look domed. q == 1 is a sound
    // test, since 1.0 is held exactly.
    for (double q : {1.0, 0.82, 0.6, 0.36})
      c.ellipse(X + x, GROUND - y - (1 - q) * 2, r * q, r * 0.52 * q)
          .form(q == 1 ? Color(0xf4dca0) : Color(0x8a2414).mix(0xe0703c, 1 - q),
                {.line = q == 1 ? 1.5 : 0.5, .light = 1.4});
  }
}

void glowCaps(Canvas& c) {
  c.circle(X, GROUND - 24, 46).fillRound(X, GROUND - 24, 46, {{0, Color(0x58e0ff, 0.5)}, {1, Color(0x58e0ff, 0)}});
  for (auto [x, y, r] : {std::tuple{-24.0, 4.0, 8.0}, {25.0, 2.0, 9.0}, {-9.0, 0.0, 11.0}, {11.0, -3.0, 7.0}}) {
    c.move(X + x, GROUND - y)
        .curve(X + x - 3, GROUND - y - r, X + x + 3, GROUND - y - r * 2, X + x, GROUND - y - r * 2.6)
        .stroke(0x2a5a78, 5)
        .stroke(0xc8f4ff, 3);
    // The cap starts at 2.2 r above the foot and its control points lie at 4.4 r, so it peaks at
    // 3.85 r. The stem ends at 2.6 r, inside the cap, and is drawn first, so its end is hidden.
    c.move(X + x - r, GROUND - y - r * 2.2)
        .curve(X + x - r * 0.6, GROUND - y - r * 4.4, X + x + r * 0.6, GROUND - y - r * 4.4, X + x + r,
               GROUND - y - r * 2.2)
        .close()
        .form(0x40b8e8, {.line = 1.3, .light = 1.5});
    for (double k : {-0.4, 0.3}) c.circle(X + x + r * k, GROUND - y - r * 2.9, 1.6).fill(0xf0ffff);
  }
}

void redCaps(Canvas& c) {
  c.shadow(X + 4, GROUND, 34, 8, 0.34);
  for (auto [x, r] : {std::pair{-24.0, 9.0}, {23.0, 11.0}, {0.0, 18.0}}) {
    mushroom(c, X + x, GROUND, r, 0xd8241c);
    // Spots spread to 0.75 r on both sides. (i * 2) % 3 scatters their height, and the last factor
    // falls from 1 in the middle to 0.25 at the ends, so that the outer ones keep to the lower
    // edge of the cap. For r = 18 and i = 4 the height is 1.75 r, or 31.5.
    for (int i = 0; i < 7; i++)
      c.ellipse(X + x + (i - 3) * r * 0.25, GROUND - r * (1.12 + 0.42 * ((i * 2) % 3) * (1 - std::abs(i - 3) / 4.0)),
                r * 0.11 + 0.6, r * 0.09 + 0.5)
          .fill(0xfffaf0);
  }
}

// --- In the water ---

void lilyPad(Canvas& c, double x, double y, double r, Color color) {
  c.ellipse(x, y, r, r * 0.42).form(color, {.line = 1.3, .light = 0.9});
  for (int i = 0; i < 8; i++)
    c.move(x, y)
        .line(x + std::cos(i * PI / 4) * r * 0.85, y + std::sin(i * PI / 4) * r * 0.34)
        .stroke(color.light(0.4).alpha(0.7), 1);
}

void tallLotus(Canvas& c, Stage stage) {  // its leaves stand above the water like umbrellas
  for (int i = 0; i < 3; i++) c.ellipse(X + (i - 1) * 30, GROUND + 1, 17, 4).stroke(Color(0xe8fbff, 0.55), 1.4);
  for (auto [x, y, r] : {std::tuple{-28.0, 34.0, 21.0}, {27.0, 28.0, 20.0}, {1.0, 48.0, 25.0}}) {
    c.move(X + x * 0.8, GROUND)
        .curve(X + x, GROUND - y * 0.5, X + x, GROUND - y, X + x, GROUND - y)
        .stroke(0x4f7a44, 2.8);
    // A skip and not a return: the loop goes on, so all three stalks are still drawn when the
    // leaves are gone.
    if (stage == CUT) continue;
    lilyPad(c, X + x, GROUND - y, r, Color(0x3a7a54).mix(0x8cc084, c.random(0, 0.8)));
  }
  if (stage == CUT) return;
  for (auto [x, y] : {std::pair{-14.0, 66.0}, {20.0, 58.0}}) {
    c.move(X + x * 0.6, GROUND - 6).line(X + x, GROUND - y).stroke(0x5f8a50, 2.4);
    if (stage == RIPE)  // seed heads
      c.polygon({{X + x - 9, GROUND - y - 9},
                 {X + x + 9, GROUND - y - 9},
                 {X + x + 2, GROUND - y + 4},
                 {X + x - 2, GROUND - y + 4}})
          .form(0x8aa050, {.line = 1.4})
          .ellipse(X + x, GROUND - y - 9, 9, 3.4)
          .form(0xd0c070, {.line = 1.2});
    else
      for (int k = 0; k < 9; k++)
        leaf(c, X + x, GROUND - y, 17, -PI / 2 + (k - 4) * 0.3, 0.32, Color(0xf07aa4).mix(0xfff0f4, c.random(0.1, 0.9)),
             0.8);
  }
}

void caltrop(Canvas& c, Stage stage) {
  for (auto [x, y] : {std::pair{-26.0, -16.0}, {24.0, -18.0}, {-2.0, 0.0}}) {
    double cx = X + x, cy = GROUND - 10 + y;
    c.ellipse(cx, cy + 3, 25, 10).stroke(Color(0xe8fbff, 0.5), 1.3);
    for (int ring = 0; ring < 2; ring++)
      for (int k = 0; k < 9; k++) {
        // Two rings of nine leaves at a radius of 17 and 9, the inner one turned by half a step.
        // The factor 0.44 flattens them to lie on the water. The names are declared in this order
        // because px and py need a and r.
        double a = (k + ring * 0.5) * 2 * PI / 9, r = 17 - ring * 8, px = cx + std::cos(a) * r,
               py = cy + std::sin(a) * r * 0.44;
        c.polygon({{px - 6, py}, {px, py - 4.4}, {px + 6, py}, {px, py + 4.4}})
            .form((stage == RIPE ? Color(0x9a4434).mix(0xd89a60, c.random(0, 1))
                                 : Color(0x3a7444).mix(0x98c468, c.random(0, 1))),
                  {.line = 0.9});
      }
    if (stage == RIPE)  // horned nuts
      c.polygon({{cx - 11, cy - 9},
                 {cx - 4, cy - 5},
                 {cx + 4, cy - 5},
                 {cx + 11, cy - 9},
                 {cx + 5, cy + 4},
                 {cx - 5, cy + 4}})
          .form(0x3c2230, {.line = 1.2, .light = 1.6});
    else
      flower(c, cx, cy - 3, 5, 4, 0xffffff, 0xf0d040);
  }
}

// --- Rare herbs: one in a cell ---

void panax(Canvas& c, Stage stage) {  // its root has arms and legs
  if (stage == CUT) return void(c.ellipse(X, GROUND - 3, 15, 6).fill(Color(0x3a2a1c, 0.6)));
  c.shadow(X + 2, GROUND, 28, 7, 0.3);
  if (stage == RIPE) {
    for (double s : {-1.0, 1.0}) {
      limb(c, {{X + s * 4, GROUND - 22}, {X + s * 15, GROUND - 18}, {X + s * 22, GROUND - 8}}, 7, 1.5)
          .form(0xe0b878, {.line = 1.2});
      limb(c, {{X + s * 3, GROUND - 12}, {X + s * 8, GROUND - 2}, {X + s * 6, GROUND + 9}}, 9, 1.5)
          .form(0xe0b878, {.line = 1.2});
    }
    c.smooth({{X - 8, GROUND - 24}, {X + 8, GROUND - 24}, {X + 9, GROUND - 10}, {X, GROUND - 4}, {X - 9, GROUND - 10}})
        .form(0xe8c488, {.line = 1.4, .light = 1.2});
    for (double y : {-20.0, -15.0, -10.0})
      c.move(X - 7, GROUND + y).line(X + 7, GROUND + y + 1).stroke(Color(0x8a6434, 0.6), 1.1);
  }
  // A ripe plant stands on its root, whose top is at GROUND - 24, so all that grows above is
  // measured from foot and rises with it. At other stages the root is not drawn and foot is the
  // ground itself.
  double foot = GROUND - (stage == RIPE ? 24 : 0);
  for (int stem = -1; stem <= 1; stem++) {
    double px = X + stem * 26, py = foot - 30 + std::abs(stem) * 6;
    c.move(X, foot).curve(X, foot - 16, px * 0.5 + X * 0.5, py, px, py).stroke(0x5f8a3c, 2.2);
    for (int i = 0; i < 5; i++)
      leaf(c, px, py, 19, -PI / 2 + (i - 2) * 0.72, 0.32, Color(0x24683c).mix(0x94d07c, c.random(0.2, 0.9)), 0.9);
  }
  c.move(X, foot - 28).line(X, foot - 46).stroke(0x6f9440, 2);
  for (int i = 0; i < 13; i++)
    c.circle(X + c.random(-7, 7), foot - 49 + c.random(-6, 5), 3)
        .form(stage == RIPE ? 0xe8281c : 0x9cc060, {.line = 0.9, .light = 1.6});
}

void snowLotus(Canvas& c, Stage stage) {
  c.ellipse(X, GROUND - 2, 40, 11).form(0xe8f2fa, {.line = 1, .light = 0.5});
  if (stage == CUT) return;
  // The count must be odd for petals / 2, cut to a whole number, to name the middle petal. With 11
  // it is 5, and the fan opens by 1.35 radians to either side; with 5 it is 2, and a bud of 0.28
  // remains. The middle petal is also the longest.
  int petals = stage == RIPE ? 11 : 5;
  double spread = stage == RIPE ? 0.27 : 0.14;
  if (stage == RIPE)
    c.circle(X, GROUND - 34, 42).fillRound(X, GROUND - 34, 42, {{0, Color(0xd0f0ff, 0.6)}, {1, Color(0xd0f0ff, 0)}});
  for (int i = 0; i < 8; i++)
    leaf(c, X, GROUND - 4, 27, -PI / 2 + (i - 3.5) * 0.42, 0.22, Color(0x5a8a78).mix(0xb4d4b8, c.random(0, 1)), 0.8);
  for (int i = 0; i < petals; i++)
    leaf(c, X, GROUND - 10, 43 - std::abs(i - petals / 2) * 1.6, -PI / 2 + (i - petals / 2) * spread, 0.3,
         Color(0xe4eccc).mix(0xffffff, c.random(0, 0.9)), 1);
  if (stage == RIPE) lobed(c, X, GROUND - 24, 11, 8, 9, 0.12).form(0x7a4a80, {.line = 1.2, .grain = 3});
}

void flameGrass(Canvas& c, Stage stage) {
  if (stage == CUT) return grass(c, 0x50241c, 0x9a5030, 12, 14, 12);
  if (stage == RIPE)
    c.circle(X, GROUND - 32, 46).fillRound(X, GROUND - 32, 46, {{0, Color(0xff9030, 0.5)}, {1, Color(0xff6020, 0)}});
  for (int i = 0; i < 15; i++) {
    // bend and length are kept in variables because the blade and its spark both need them:
    // drawing new random numbers for the spark would part it from the tip. Outer blades lean
    // further and are up to 14 shorter.
    double bend = (i - 7) * 4 + c.random(-4, 4), length = c.random(34, 60) - std::abs(i - 7) * 2;
    blade(c, X + (i - 7) * 1.6, GROUND, length, bend, 3.2, Color(0x9a1c14).mix(0xf88a28, c.random(0, 1)));
    if (stage == RIPE && i % 2) c.circle(X + (i - 7) * 1.6 + bend, GROUND - length, 3).fill(0xfff0a0);
  }
}

void swordGrass(Canvas& c, Stage stage) {
  if (stage == CUT) return grass(c, 0x50606a, 0x9ab0ba, 12, 14, 12);
  for (int i = 0; i < 11; i++) {
    double lean = (i - 5) * 0.11, length = c.random(40, 66) - std::abs(i - 5) * 2, x = X + (i - 5) * 3;
    // lean is an angle from the upright, so sine goes across and cosine up. With i = 10 and a
    // length of 50, lean is 0.55 and the tip lies 26.1 to the right of the foot and 42.6 above the
    // ground.
    double tx = x + std::sin(lean) * length, ty = GROUND - std::cos(lean) * length;
    c.polygon({{x - 3.4, GROUND}, {tx - 3, ty + 12}, {tx, ty}, {tx + 3, ty + 12}, {x + 3.4, GROUND}})
        .form(stage == RIPE ? 0xc4d8e4 : 0x8fb4a8, {.line = 1.1, .light = 1.9, .wobble = 0});
    c.move(x, GROUND).line(tx, ty + 4).stroke(Color(0xffffff, 0.7), 0.9);
  }
  // Drawn after the blades, so this pale light lies over them. The glow of the flame grass and the
  // snow lotus comes before their leaves and stays behind.
  if (stage == RIPE)
    c.circle(X, GROUND - 40, 34).fillRound(X, GROUND - 40, 34, {{0, Color(0xe8f8ff, 0.4)}, {1, Color(0xe8f8ff, 0)}});
}

const Subject flora("plants", [](Sheet& s) {
  s.unit = CELL * VIEW_SCALE;
  static constexpr double ABOVE = 44;  // room for what grows higher than a cell
  // The picture gets 44 more rows at the top. The anchor and the drawing both move down by the
  // same ABOVE, so the functions above can go on using the coordinates of a plain cell and still
  // reach up to y = -44. Changing one of the three uses alone would shift plants off their cell.
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.add("res/sprs/plant/" + name, W, H + ABOVE, {X, GROUND + ABOVE},
          [draw](Canvas& c) { c.at(0, ABOVE, 1, 0, [&] { draw(c); }); });
  };
  // The empty suffix makes the grown plant the one with the plain name: "soybean", "soybean_ripe",
  // "soybean_cut". Both lists below go through these three stages.
  const std::pair<Stage, const char*> stages[] = {{GROWN, ""}, {RIPE, "_ripe"}, {CUT, "_cut"}};
  struct Kind {
    const char* name;
    Crop crop;
  };
  for (const Kind& kind : {Kind{"soybean", soybean},
                           {"millet", millet},
                           {"rape", rape},
                           {"ginger", ginger},
                           {"sugarcane", sugarcane},
                           {"melon", melon},
                           {"indigo", indigo},
                           {"safflower", safflower},
                           {"gromwell", gromwell}})
    for (auto [stage, suffix] : stages)
      add(std::string(kind.name) + suffix, [kind, stage = stage](Canvas& c) { field(c, kind.crop, stage); });
  // These functions draw a whole cell by themselves from X and GROUND. The crops above take a
  // place instead and are handed to field, so the two kinds need separate lists and signatures.
  struct Single {
    const char* name;
    void (*draw)(Canvas&, Stage);
  };
  for (const Single& single : {Single{"vine", vine},
                               {"lotuspond", tallLotus},
                               {"caltrop", caltrop},
                               {"panax", panax},
                               {"snowlotus", snowLotus},
                               {"flamegrass", flameGrass},
                               {"swordgrass", swordGrass}})
    for (auto [stage, suffix] : stages)
      add(std::string(single.name) + suffix, [single, stage = stage](Canvas& c) { single.draw(c, stage); });
  // These bushes have two pictures and none for a cut plant. The names chosen here must keep to
  // the suffix used in stages.
  for (bool ripe : {false, true}) {
    add(ripe ? "gardenia_ripe" : "gardenia", [ripe](Canvas& c) { gardenia(c, ripe); });
    add(ripe ? "goji_ripe" : "goji", [ripe](Canvas& c) { goji(c, ripe); });
    add(ripe ? "rose_ripe" : "rose", [ripe](Canvas& c) {
      bush(c, {0x24482c, 0x7aa050}, {0, 0});
      // The bush is drawn first so that the roses lie on it. i % 3 is 0 for the first rose and
      // then for each third one, which makes 4 of 11 pale; a bush that is not ripe has 4 small
      // ones, 2 of them pale.
      for (int i = 0; i < (ripe ? 11 : 4); i++)
        rose(c, X + c.random(-34, 34), GROUND - c.random(12, 60), ripe ? 8.5 : 4.5, i % 3 ? 0xd02c50 : 0xf07a90);
    });
  }
  add("thorns", thorns);
  add("chrysanthemum", chrysanthemum);
  add("peony", peony);
  add("orchid", orchid);
  add("lingzhi", lingzhi);
  add("glowcap", glowCaps);
  add("redcap", redCaps);
});

}  // namespace
}  // namespace Art::Plants
