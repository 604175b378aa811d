// What a sect enjoys, sleeps in, keeps out others with and cultivates at.
#include "furniture.h"

namespace Art::Furniture {

namespace {

// --- To enjoy ---

void swing(Canvas& c) {
  c.shadow(4, 30, 56, 12, 0.34);
  c.material([&] {
    // s mirrors each pair of legs. Both legs of a side meet at 44, -116, but the inner foot ends
    // 16 higher up, which sets it further back. The beam comes after them and hides the joints.
    for (double s : {-1.0, 1.0}) {
      limb(c, {{s * 58, 32}, {s * 44, -116}}, 8, 7).form(PALE, WOOD);
      limb(c, {{s * 36, 16}, {s * 44, -116}}, 7, 6).form(PALE.dark(0.1), WOOD);
    }
    c.rect(-54, -122, 108, 9).form(PALE, WOOD);
  });
  // The ropes spread slightly, from 17 at the beam to 18.7 at the seat, and the seat drawn next
  // covers their lower ends.
  for (double x : {-17.0, 17.0}) c.move(x, -114).line(x * 1.1, 2).stroke(LINE, 3).stroke(0xc8a868, 1.6);
  c.rect(-24, 0, 48, 8).form(0xb83a30, WOOD);
  // Sprigs climb each rope in steps of 20, from -20 to -100. Even ones are green and point left,
  // odd ones are pink and point right.
  for (double x : {-17.0, 17.0})
    for (int i = 0; i < 5; i++)
      leaf(c, x, -20 - i * 20, 9, i % 2 ? 0.4 : PI - 0.4, 0.4, i % 2 ? 0xf08aa8 : 0x7ab060, 0.6);
}

void pitchPot(Canvas& c) {
  c.shadow(4, 30, 36, 12, 0.38);
  c.smooth({{-9, -46}, {9, -46}, {9, -14}, {27, 8}, {16, 32}, {-16, 32}, {-27, 8}, {-9, -14}}).form(0x8a7a3a, METAL);
  for (double s : {-1.0, 1.0}) c.round(s * 17 - 5, -48, 10, 18, 3).form(0x9a8a48, METAL);
  // lean is measured from upright, with positive to the right. The arrow at -17 stands in the left
  // ear, whose middle is also -17; its lean of -0.25 puts the far end near -30, -98. Changing the
  // length of 54 means changing it in both coordinates.
  for (auto [x, lean] : {std::pair{0.0, 0.1}, {-17.0, -0.25}, {4.0, 0.4}}) {
    double tx = x + std::sin(lean) * 54, ty = -46 - std::cos(lean) * 54;
    c.move(x, -46).line(tx, ty).stroke(LINE, 3.4).stroke(0xd8b078, 2);
    // The two feathers open 0.42 to either side of a direction that turns with the arrow, so they
    // stay attached to it at any lean.
    for (double s : {-0.6, 0.6}) leaf(c, tx, ty, 14, PI / 2 + lean + s * 0.7, 0.26, 0xd83a30, 0.7);
  }
  c.move(-44, 38).line(-8, 44).move(14, 42).line(46, 34).stroke(LINE, 3.4).stroke(0xd8b078, 2);
}

void bath(Canvas& c) {
  c.shadow(6, 36, 64, 18, 0.42);
  tub(c, 0, 30, 52, 40, 0x7ac4d4);
  // The half-clear water goes over the tub's own surface, and petals and steam go over the water.
  c.ellipse(0, -9, 42, 14).fillDown({{0, Color(0xc8f4f8, 0.8)}, {1, Color(0x4aa0b8, 0.4)}});
  // These ranges keep the petals' starting points inside the water, an ellipse 42 by 14 around y
  // -9: even the corner 34, -16 falls within it.
  for (int i = 0; i < 9; i++) leaf(c, c.random(-34, 34), c.random(-16, -2), 7, c.random(0, 6), 0.5, 0xf07a9a, 0.5);
  steam(c, -14, -24), steam(c, 18, -20);
  c.round(34, -22, 26, 34, 4).form(0xf4f0e4, DRAPED);
}

void teaSeat(Canvas& c) {
  c.shadow(4, 20, 62, 22, 0.3);
  c.round(-62, -26, 124, 62, 5).form(0xc8b878, {.line = 1.7, .light = 0.5, .grain = 4, .ink = LINE});
  for (double s : {-1.0, 1.0}) c.ellipse(s * 42, 12, 17, 10).form(0x4a7a68, DRAPED);
  // The top is drawn after the front and is 2 narrower on each side. It spans -30 to -6, so the
  // pot at -30 stands on its back edge and the cups at -18 on its middle.
  c.round(-24, -18, 48, 30, 3).form(0x7a4a30, WOOD), c.round(-22, -30, 44, 24, 3).form(0x9a6440, WOOD);
  c.ellipse(-4, -30, 12, 9).form(0x7a3a2a, CLAY);
  c.move(7, -32).line(16, -37).stroke(LINE, 5).stroke(0x7a3a2a, 3);
  c.circle(-4, -40, 2.6).form(0x7a3a2a, CLAY);
  for (double x : {-17.0, 16.0}) c.ellipse(x, -18, 4.4, 3).form(0xf4f4ec, CLAY);
  steam(c, -4, -44);
}

void stage(Canvas& c) {
  c.shadow(8, 44, 104, 20, 0.42);
  c.material([&] { block(c, 0, 46, 190, 66, 22, PALE); });
  // The stage is built from back to front: curtain, folds, disc, posts, roof and lamps. Moving the
  // curtain later would bury the disc, and moving the roof earlier would let the posts stick
  // through it.
  c.rect(-86, -128, 172, 88).form(0x8a2420, DRAPED);
  // Nine folds 19 apart reach 76 to either side, inside the curtain's 86. Each one bends right and
  // then left, and returns to its own x at the hem.
  for (int i = -4; i <= 4; i++)
    c.move(i * 19.0, -126).curve(i * 19.0 + 5, -100, i * 19.0 - 5, -70, i * 19.0, -42).stroke(Color(0x4a0c10, 0.5), 3);
  c.circle(0, -84, 22).form(GOLD, METAL), c.text("戲", 0, -84, 28, "LXGW WenKai").fill(0x6a1410);
  for (double x : {-92.0, 82.0}) c.rect(x, -138, 10, 162).form(0xb03a2c, WOOD);
  c.polygon({{-118, -130}, {-84, -168}, {84, -168}, {118, -130}}).form(0x4a6a7c, WOOD);
  // The tile lines fan out with the roof: the last runs from 80 at the ridge to 108.8 at the
  // eaves, where the roof itself goes from 84 to 118.
  for (int i = -8; i <= 8; i++) c.move(i * 10.0, -166).line(i * 13.6, -132).stroke(LINE.alpha(0.4), 1.4);
  for (double x : {-58.0, 58.0}) lamp(c, x, -108, true);
}

void archeryButt(Canvas& c) {
  c.shadow(4, 34, 44, 13, 0.38);
  for (double s : {-1.0, 1.0}) limb(c, {{s * 32, 36}, {s * 14, -50}}, 7, 6).form(0x9a6c44, WOOD);
  c.circle(0, -24, 42).form(0xd8b468, {.line = 2, .light = 1, .grain = 4, .ink = LINE});
  // The rings must go from the largest to the smallest, because each is a full disc that covers
  // the middle of the one before.
  for (auto [r, color] : {std::pair{33.0, 0xf4efe0}, {24.0, 0x3a6a9a}, {15.0, 0xd0382c}, {6.0, 0xf4c83c}})
    c.circle(0, -24, r).fill(color).stroke(LINE.alpha(0.6), 1.2);
  // x, y is where the arrow meets the target; the shaft comes out up and to the right, with its
  // feather at the free end.
  for (auto [x, y] : {std::pair{-9.0, -32.0}, {12.0, -14.0}, {3.0, -27.0}}) {
    c.move(x, y).line(x + 26, y - 20).stroke(LINE, 3).stroke(0xc89a60, 1.7);
    leaf(c, x + 26, y - 20, 10, 2.4, 0.4, 0xf0f0f0, 0.6);
  }
}

void sandTable(Canvas& c) {
  table(c, 96, 84, 38);
  c.rect(-42, -64, 84, 46).form(0xe0c890, {.line = 1.6, .light = 0.5, .grain = 5, .ink = LINE});
  // The three numbers are a hill's middle and its size r: the top is r above the middle and the
  // foot 0.7 r below. The hill at -24, -44 of size 11 therefore runs from -55 down to about -36.
  for (auto [x, y, r] : {std::tuple{-24.0, -44.0, 11.0}, {-10.0, -38.0, 8.0}, {26.0, -54.0, 9.0}})
    c.polygon({{x - r, y + r * 0.7}, {x, y - r}, {x + r, y + r * 0.7}}).form(0x8a9a58, ROCK);
  c.move(-40, -26).curve(-10, -34, 10, -22, 40, -34).stroke(0x6ab0cc, 4);
  // The staff stands with its foot at -40, and the pennant hangs from the top 8 of its 20.
  for (auto [x, color] : {std::pair{4.0, 0xd0342c}, {16.0, 0xd0342c}, {30.0, 0x2a5a9a}}) {
    c.move(x, -40).line(x, -60).stroke(LINE, 1.7);
    c.polygon({{x, -60}, {x + 10, -56}, {x, -52}}).form(color, {.line = 0.9, .ink = LINE});
  }
}

void herbRack(Canvas& c) {
  c.shadow(5, 34, 52, 13, 0.38);
  for (double x : {-48.0, 42.0}) c.rect(x, -82, 6, 118).form(0x9a7048, WOOD);
  const Color herbs[] = {0x7aa050, 0xd06a38, 0xe0c858};
  // Trays sit at -66, -30 and 6, and each takes its herb from the list by number, so a fourth tray
  // would need a fourth colour. Leaves are scattered after their own tray but before the next, so
  // a lower tray may cover what hangs down to it.
  for (int i = 0; i < 3; i++) {
    double y = -66 + i * 36.0;
    c.ellipse(0, y, 46, 13).form(0xd0b070, {.line = 1.7, .grain = 4, .ink = LINE});
    for (int k = 0; k < 18; k++)
      leaf(c, c.random(-34, 34), y + c.random(-7, 5), 9, c.random(0, 6), 0.34,
           herbs[i].mix(herbs[i].light(0.4), c.random(0, 1)), 0.5);
  }
}

void fishBasin(Canvas& c) {
  c.shadow(5, 34, 56, 16, 0.4);
  c.move(-52, -18).curve(-50, 44, 50, 44, 52, -18).close().form(0x4a78a8, CLAY);
  for (int i = -2; i <= 2; i++) c.ellipse(i * 18.0, 10 - std::abs(i) * 4.0, 6, 8).stroke(0xe8f0f8, 1.8);
  // First the rim, then the smaller water surface inside it, which leaves a ring of glaze 7 wide
  // at the sides. The fish and the lily pad have to follow, or the water would hide them.
  c.ellipse(0, -18, 52, 20).form(0xe8f0f4, CLAY), c.ellipse(0, -17, 45, 16).fillDown({{0, 0x3a86a0}, {1, 0x9adcec}});
  // s is the way a fish looks, 1 for right and -1 for left. Body and tail start from the same
  // point, 8 behind x, and the two tail leaves point the other way, 0.4 above and below level.
  for (auto [x, y, color, s] :
       {std::tuple{-16.0, -18.0, 0xf05a28, 1.0}, {14.0, -12.0, 0xf8f4ec, -1.0}, {8.0, -24.0, 0xf0a030, 1.0}}) {
    leaf(c, x - s * 8, y, 17, s > 0 ? 0 : PI, 0.3, color, 1);
    leaf(c, x - s * 8, y, 8, s > 0 ? PI - 0.4 : 0.4, 0.4, color, 0.8),
        leaf(c, x - s * 8, y, 8, s > 0 ? PI + 0.4 : -0.4, 0.4, color, 0.8);
  }
  c.ellipse(30, -20, 10, 4).form(0x6aa860, {.line = 1, .ink = LINE});
}

// --- To sleep in ---

void kang(Canvas& c, Facing f, bool lit) {
  // Lying sideways swaps long and short: 186 by 82 from the side, 96 by 178 otherwise. front is
  // the lower edge, placed so that the footprint is centred on y 0.
  double w = f == SIDE ? 186 : 96, deep = f == SIDE ? 82 : 178, front = deep / 2;
  c.shadow(5, front - 6, w * 0.56, 20, 0.42);
  c.material([&] { block(c, 0, front, w, deep - 12, 30, STONE, ROCK); });
  for (int i = 1; i < 3; i++)
    c.move(-w / 2 + 2, front - i * 10).line(w / 2 - 2, front - i * 10).stroke(LINE.alpha(0.34), 1.2);
  // The top surface begins a block's height of 30 and a depth of deep - 12 above the front edge,
  // and the mat starts 2 further in. From the side that is 41 - 30 - 82 + 14 = -57. A change to
  // the block's height must be repeated here.
  double top = front - 30 - deep + 14;
  c.round(-w / 2 + 6, top, w - 12, deep - 18, 4).form(0xd8c078, {.line = 1.5, .light = 0.6, .grain = 4, .ink = LINE});
  // From the side the pillow lies at the left end and the quilt covers the rest; in the other two
  // views the pillow is at the top and the quilt below it.
  if (f == SIDE)
    c.round(-w / 2 + 54, top + 3, w - 66, deep - 26, 7).form(0xc8483a, DRAPED),
        c.round(-w / 2 + 14, top + 10, 30, deep - 42, 6).form(0xf8f2e4, DRAPED);
  else
    c.round(-w / 2 + 10, top + 44, w - 20, deep - 66, 7).form(0xc8483a, DRAPED),
        c.round(-w / 2 + 18, top + 10, w - 36, 26, 6).form(0xf8f2e4, DRAPED);
  // Seen from behind there is no fire mouth, so lit makes no difference in that view.
  if (f == BACK) return;
  c.move(-14, front)
      .line(-14, front - 12)
      .curve(-12, front - 24, 12, front - 24, 14, front - 12)
      .line(14, front)
      .close()
      .fill(0x1a1210)
      .stroke(LINE, 2);
  if (lit) flame(c, 0, front - 1, 9);
}

void hammock(Canvas& c, Facing f) {
  // reach is half the distance between the posts. The cloth, its cords and the pillow are mostly
  // given as shares of it, so the same shape serves the short and the long view.
  double reach = f == SIDE ? 92 : 52;
  c.shadow(0, 26, reach * 0.8, 14, 0.3);
  for (double s : {-1.0, 1.0}) limb(c, {{s * reach, 34}, {s * (reach - 4), -66}}, 9, 7).form(0x8a6440, WOOD);
  c.smooth({{-reach + 8, -52},
            {-reach * 0.4, -18},
            {reach * 0.4, -18},
            {reach - 8, -52},
            {reach * 0.5, 8},
            {-reach * 0.5, 8}})
      .form(0xe0cc98, DRAPED);
  // The cords get shorter and rise a little towards the ends, following the sag: the middle one
  // runs from -20 to 8, the outermost from -28 to 2.
  for (int i = -4; i <= 4; i++)
    c.move(i * reach * 0.15, -20 - std::abs(i) * 2.0)
        .line(i * reach * 0.13, 8 - std::abs(i) * 1.5)
        .stroke(Color(0x8a6a38, 0.7), 1.4);
  c.ellipse(-reach * 0.42, -22, 15, 9).form(0xf4f0e4, DRAPED);
}

void bunks(Canvas& c, Facing f) {  // three mats in a row on one frame
  double w = f == SIDE ? 186 : 288, deep = f == SIDE ? 250 : 178, front = deep / 2;
  c.shadow(5, front - 6, w * 0.54, 20, 0.42);
  c.material([&] { block(c, 0, front, w, deep - 12, 16, PALE); });
  const Color quilts[] = {0x6a8aa8, 0x9a7a58, 0x7a9a70};
  // The same reckoning as in kang, with a frame 16 high: the surface starts 2 above this line.
  double top = front - 16 - deep + 14;
  // From the side the three mats lie one below another, each taking a third of the depth;
  // otherwise they lie side by side, each taking a third of the width. A bed seen from the front
  // is (288 - 12) / 3 = 92 wide, with 6 of that left as a gap.
  for (int i = 0; i < 3; i++) {
    if (f == SIDE) {
      double y = top + 4 + i * (deep - 20) / 3;
      c.round(-w / 2 + 46, y, w - 54, (deep - 20) / 3 - 6, 6).form(quilts[i], DRAPED),
          c.round(-w / 2 + 8, y + 8, 30, (deep - 20) / 3 - 22, 5).form(0xf4f0e4, DRAPED);
    } else {
      double x = -w / 2 + 6 + i * (w - 12) / 3;
      c.round(x, top + 42, (w - 12) / 3 - 6, deep - 64, 6).form(quilts[i], DRAPED),
          c.round(x + 10, top + 8, (w - 12) / 3 - 26, 26, 5).form(0xf4f0e4, DRAPED);
    }
  }
}

void jadeBed(Canvas& c, Facing f) {
  double w = f == SIDE ? 186 : 94, deep = f == SIDE ? 80 : 178, front = deep / 2;
  c.shadow(5, front - 6, w * 0.56, 20, 0.42);
  // The glow comes before the block, so the solid jade covers its middle and only the halo around
  // the bed remains.
  c.circle(0, -16, 92).fillRound(0, -16, 92, {{0, Color(0xa0f0f0, 0.4)}, {1, Color(0xa0f0f0, 0)}});
  block(c, 0, front, w, deep - 12, 26, 0x9ae0d8, {.line = 2, .light = 2, .wobble = 0.5, .ink = LINE});
  for (int i = 0; i < 12; i++) {
    // Cracks start at least 8 inside the top surface, which spans from front - deep - 14 to front
    // - 26, and 10 inside its sides. Their other ends may lie up to 14 away each way, so a few can
    // cross an edge.
    double x = c.random(-w / 2 + 10, w / 2 - 10), y = c.random(front - deep - 6, front - 34);
    c.move(x, y).line(x + c.random(-14, 14), y + c.random(-14, 14)).stroke(Color(0xffffff, 0.7), 1.6);
  }
  // Two wisps of cold rise from either half of the bed. Multiplying by s mirrors the whole curve,
  // so both bend towards the middle on the way up.
  for (double s : {-1.0, 1.0})
    c.move(s * w * 0.3, front - 60)
        .curve(s * w * 0.4, front - 84, s * w * 0.1, front - 96, s * w * 0.3, front - 118)
        .stroke(Color(0xffffff, 0.4), 4);
}

// --- Light, heat and cold ---

void glowJar(Canvas& c) {
  c.circle(0, 0, 58).fillRound(0, 0, 58, {{0, Color(0x70e0ff, 0.6)}, {1, Color(0x50c8ff, 0)}});
  c.shadow(2, 24, 22, 8, 0.3);
  // The glass is partly clear and lets the glow behind it through. What lives inside is painted
  // over it afterwards, so it keeps its full colour.
  c.smooth({{-12, -34}, {12, -34}, {22, -8}, {16, 24}, {-16, 24}, {-22, -8}}).form(Color(0xb8f0f8, 0.75), METAL);
  for (auto [x, y] : {std::pair{-7.0, 12.0}, {8.0, 14.0}, {0.0, 2.0}}) {
    c.move(x, y + 8).line(x, y - 2).stroke(0xe8ffff, 2.6);
    c.ellipse(x, y - 4, 7, 5).form(0x40b8e8, {.line = 1, .light = 1.6, .ink = LINE});
  }
  c.ellipse(0, -34, 13, 5).form(0x8a6a44, WOOD);
}

void lampTree(Canvas& c, bool lit) {
  c.shadow(3, 32, 30, 11, 0.36);
  c.ellipse(0, 26, 26, 11).form(GOLD, METAL);
  limb(c, {{0, 24}, {0, -136}}, 9, 5).form(0xb8924a, METAL);
  for (int row = 0; row < 4; row++)
    for (double s : {-1.0, 1.0}) {
      // Going up, the arms shorten by 9 and rise by 30: reaches of 46, 37, 28 and 19 at heights of
      // -22, -52, -82 and -112. Each arm leaves the stem 14 below its cup, dips, and turns up to
      // end under it.
      double reach = 46 - row * 9, y = -22 - row * 30;
      c.move(0, y + 14)
          .curve(s * reach * 0.6, y + 18, s * reach, y + 12, s * reach, y)
          .stroke(LINE, 5)
          .stroke(0xc89a48, 2.8);
      c.ellipse(s * reach, y, 8, 3.4).form(GOLD, METAL);
      // Flames are the only difference between lit and unlit, so the lamp keeps its shape when it
      // changes state.
      if (lit) flame(c, s * reach, y - 1, 7);
    }
  c.ellipse(0, -138, 9, 4).form(GOLD, METAL);
  if (lit) flame(c, 0, -139, 9);
}

void poleLamp(Canvas& c, bool lit) {
  c.shadow(3, 30, 24, 9, 0.36);
  stone(c, 0, 34, 44, 20, 0xa8aaa4);
  c.material([&] { c.rect(-5, -176, 10, 196).form(PALE, WOOD); });
  c.polygon({{-26, -162}, {0, -184}, {26, -162}}).form(0x4a6a7c, WOOD);
  // The halo goes over the pole and the roof, which therefore catch some light, but under the
  // pane, which keeps a clean bright colour of its own.
  if (lit) c.circle(0, -140, 56).fillRound(0, -140, 56, {{0, Color(0xffe8a0, 0.6)}, {1, Color(0xffd070, 0)}});
  c.rect(-18, -162, 36, 40).form(lit ? 0xfff0b8 : 0xe8e0c8, {.line = 1.8, .light = 0.4, .ink = LINE});
  // Four bars 12 apart divide the pane, 36 wide, into three panels, with the outer two on its
  // edges.
  for (double x : {-18.0, -6.0, 6.0, 18.0}) c.move(x, -162).line(x, -122).stroke(0x6a3a24, 2.4);
  c.rect(-21, -124, 42, 5).form(0x8a5034, WOOD);
}

void iceBasin(Canvas& c) {
  c.shadow(4, 32, 44, 14, 0.38);
  for (double x : {-30.0, 24.0}) c.rect(x, 20, 7, 16).form(0x7a6a3a, METAL);
  c.polygon({{-42, -16}, {42, -16}, {34, 26}, {-34, 26}}).form(0x9a8a48, METAL);
  for (int i = -2; i <= 2; i++) c.circle(i * 13.0, 6, 5).stroke(0x5a4a20, 1.8);
  c.polygon({{-44, -18}, {-34, -36}, {34, -36}, {44, -18}}).form(0x6a5a30, METAL);
  // The third block sits higher and is drawn last, so it rests on the other two. They all come
  // after the basin's rim, to heap up above it.
  for (auto [x, y, r] : {std::tuple{-18.0, -30.0, 15.0}, {14.0, -32.0, 17.0}, {-2.0, -44.0, 14.0}})
    c.polygon({{x - r, y}, {x - r * 0.7, y - r}, {x + r * 0.7, y - r * 1.1}, {x + r, y}, {x, y + r * 0.4}})
        .form(0xc8ecfa, {.line = 1.6, .light = 2, .ink = LINE});
  steam(c, 0, -54);
}

// --- To keep people out ---

void palisade(Canvas& c) {
  c.shadow(4, 34, 54, 10, 0.38);
  c.material([&] {
    for (int i = 0; i < 6; i++) {
      // The remainder gives an uneven but fixed row of tips: 0, 2, 4, 1, 3, 0 become -58, -64,
      // -70, -61, -67, -58. It needs no random numbers. Poles are 15 wide at steps of 17, which
      // leaves a gap of 2.
      double x = -50 + i * 17.0, top = -58 - (i * 7 % 5) * 3.0;
      c.polygon({{x, 34}, {x, top + 14}, {x + 7.5, top}, {x + 15, top + 14}, {x + 15, 34}})
          .form(PALE.dark(0.05 * (i % 3)), WOOD);
    }
  });
  // The two ties must follow the poles to be seen across them.
  for (double y : {-26.0, 10.0}) c.rect(-52, y, 104, 6).form(0xb89a60, {.line = 1.5, .grain = 4, .ink = LINE});
}

void stakes(Canvas& c) {
  c.shadow(4, 30, 54, 14, 0.38);
  // The log comes first, so that the stakes cross in front of it.
  c.material([&] { limb(c, {{-50, 4}, {50, 4}}, 11, 11).form(PALE.dark(0.1), WOOD); });
  for (int i = 0; i < 5; i++)
    for (double s : {-1.0, 1.0}) {
      // A pair shares one x and leans both ways: for s = 1 the foot is 14 to the left and the
      // point 19 to the right, and -1 mirrors it. The right-leaning stake is drawn second and in a
      // lighter colour, so the crossing can be read.
      double x = -40 + i * 20.0;
      c.polygon({{x - s * 14 - 3, 32},
                 {x + s * 15 - 2.5, -44},
                 {x + s * 19, -58},
                 {x + s * 19 + 2, -44},
                 {x - s * 14 + 4, 32}})
          .form(s > 0 ? 0xa87c50 : 0x9a6c44, WOOD);
    }
}

// open goes from 0, shut, to 1, fully open. The back view is drawn like the front.
void ironDoor(Canvas& c, Facing f, double open) {
  constexpr Color plate = 0x6a727a;
  if (f == SIDE) {
    // From the side the door's lower end stays at 40 while its upper end sinks: open at 1 shortens
    // it from 92 to 32.
    c.rect(-10, -64, 20, 116).form(plate.dark(0.2), METAL),
        c.rect(-6, -52 + open * 60, 12, 92 - open * 60).form(plate, METAL);
    return;
  }
  // The dark passage must lie under the leaves, which still cover its outer strips when the door
  // is open.
  if (open > 0) c.rect(-38, -58, 76, 108).fill(Color(0x14100e, 0.55));
  for (double side : {-1.0, 1.0}) {
    // Each leaf narrows towards its own post, from 38 to 38 * 0.28 = 10.64. The left one keeps its
    // edge at -38; the right one moves its x to 27.36, so that it still ends at 38.
    double w = 38 * (1 - open * 0.72), x = side < 0 ? -38 : 38 - w;
    c.rect(x, -58, w, 108).form(plate, METAL);
    // The studs are spaced for a full leaf, with the last column 30 from its edge, and would not
    // fit on a narrowed one.
    if (open > 0) continue;
    for (int row = 0; row < 5; row++)
      for (int i = 0; i < 3; i++)
        c.circle(x + 8 + i * 11, -46 + row * 22, 3.2).form(GOLD, {.line = 1, .light = 1.8, .ink = LINE});
  }
  if (open == 0)
    for (double s : {-1.0, 1.0}) c.circle(s * 9, 4, 6).stroke(LINE, 5).stroke(GOLD, 2.6);
  for (double x : {-50.0, 38.0}) c.rect(x, -66, 12, 116).form(plate.dark(0.3), METAL);
  c.rect(-52, -76, 104, 14).form(plate.dark(0.2), METAL);
}

// --- Elements ---

void metalPillar(Canvas& c) {
  c.shadow(4, 30, 30, 11, 0.4);
  c.polygon({{-18, 30}, {-14, -92}, {0, -112}, {14, -92}, {18, 30}}).form(0xd8dce4, METAL);
  // Each band is 1.2 shorter than the one below and starts 0.6 further right, so they stay centred
  // as the pillar tapers. The sign comes afterwards because the third band crosses it at -44.
  for (int i = 0; i < 4; i++) c.rect(-17 + i * 0.6, 12 - i * 28, 34 - i * 1.2, 5).form(GOLD, METAL);
  c.text("金", 0, -44, 22, "LXGW WenKai").fill(0x5a4a20);
}

void woodTotem(Canvas& c) {
  c.shadow(4, 30, 32, 11, 0.4);
  limb(c, {{0, 32}, {-3, -40}, {3, -92}}, 38, 28).form(0x7a5a38, WOOD);
  for (double s : {-1.0, 1.0}) c.ellipse(s * 8, -58, 4.5, 7).fill(0x1c140c);
  c.move(-10, -34).curve(-4, -26, 4, -26, 10, -34).stroke(0x1c140c, 3);
  // The crown comes after the trunk and hides its cut top. The leaves point upwards, give or take
  // 1.5, and their colour is drawn anew between dark and light green for each.
  for (int i = 0; i < 22; i++)
    leaf(c, c.random(-20, 22), -92 + c.random(-8, 12), 22, -PI / 2 + c.random(-1.5, 1.5), 0.36,
         Color(0x2a6a30).mix(0xa0d860, c.random(0, 1)), 0.8);
  // The sprigs alternate sides while climbing 14 at a time, from 20 up to -78; the angle flips
  // with the side so that each points away from the trunk.
  for (int i = 0; i < 8; i++) leaf(c, i % 2 ? 17 : -17, 20 - i * 14.0, 13, i % 2 ? -0.5 : PI + 0.5, 0.4, 0x6ab048, 0.7);
}

void waterBasin(Canvas& c) {
  c.shadow(4, 30, 44, 14, 0.4);
  c.smooth({{-15, 32}, {15, 32}, {9, 4}, {-9, 4}}).form(0x5a6a7c, ROCK);
  c.move(-46, -18).curve(-38, 18, 38, 18, 46, -18).close().form(0x6a7c90, ROCK);
  c.ellipse(0, -18, 46, 17).form(0x8090a4, ROCK), c.ellipse(0, -17, 39, 13).fillDown({{0, 0x1c3a7a}, {1, 0x5ab0e8}});
  for (double r : {26.0, 14.0}) c.ellipse(0, -17, r, r * 0.34).stroke(Color(0xe0f8ff, 0.7), 1.5);
  // The drops stand 9 apart at mixed heights: the remainders 0, 3, 2, 1, 0 put them at -34, -61,
  // -52, -43 and -34.
  for (int i = 0; i < 5; i++)
    c.ellipse((i - 2) * 9.0, -34 - (i * 3 % 4) * 9.0, 3.2, 4.6)
        .form(0x8ad8f8, {.line = 0.9, .light = 1.8, .ink = LINE});
}

void firePillar(Canvas& c) {
  c.shadow(4, 30, 30, 11, 0.4);
  c.polygon({{-24, 32}, {-15, -52}, {15, -52}, {24, 32}}).form(0xa8382a, ROCK);
  c.polygon({{-26, -50}, {-16, -66}, {16, -66}, {26, -50}}).form(0x5a2a20, ROCK);
  for (double y : {18.0, -12.0})
    c.polygon({{-7, y}, {0, y - 18}, {7, y}, {0, y + 7}}).form(0xf89a30, {.line = 1.2, .ink = LINE});
  // The largest flame comes last, in front of the two beside it.
  flame(c, -8, -62, 14), flame(c, 9, -62, 13), flame(c, 0, -60, 22);
}

void earthMound(Canvas& c) {
  c.shadow(5, 34, 56, 16, 0.42);
  const Color tones[] = {0x8a6a3c, 0xa8824a, 0xc89c58};
  // The steps must be laid from the bottom up, since each block hides the back of the one below.
  // Widths go 104, 76, 48 while the front edge moves from 36 to 16 to -4, and the golden stone
  // stands on the last.
  for (int i = 0; i < 3; i++) block(c, 0, 36 - i * 20.0, 104 - i * 28.0, 34 - i * 6.0, 17, tones[i], ROCK);
  c.polygon({{-13, -36}, {0, -64}, {13, -36}, {0, -26}}).form(0xe8c060, METAL);
}

// --- For the fields ---

void compost(Canvas& c) {
  c.shadow(5, 34, 54, 15, 0.4);
  for (double x : {-52.0, 46.0}) c.rect(x, -24, 7, 60).form(0x8a6440, WOOD);
  c.smooth({{-46, 34}, {-36, -10}, {0, -34}, {36, -12}, {46, 34}})
      .form(0x4a3624, {.line = 1.8, .light = 0.9, .grain = 6, .ink = LINE});
  for (int i = 0; i < 26; i++)
    leaf(c, c.random(-36, 36), c.random(-18, 28), 11, c.random(0, 6), 0.3,
         Color(0x7a5a2c).mix(0x9aa850, c.random(0, 1)), 0.5);
  // The rails come after the heap and its leaves, so the heap seems held in behind them, while the
  // posts were drawn before it.
  for (double y : {2.0, 20.0}) c.rect(-54, y, 108, 6).form(0xa07c50, WOOD);
  steam(c, 0, -36);
}

void waterWheel(Canvas& c) {
  c.ellipse(0, 34, 60, 15).fillDown({{0, Color(0x9adcf0, 0.7)}, {1, Color(0x4a90b8, 0.3)}});
  for (double x : {-12.0, 8.0}) c.rect(x, -40, 6, 78).form(0x7a5636, WOOD);
  for (double r : {62.0, 52.0}) c.circle(0, -32, r).stroke(LINE, 6).stroke(0xa87c50, 3.4);
  for (int i = 0; i < 12; i++) {
    // Twelve spokes stand PI / 6, or 30 degrees, apart around the same centre as the rims, 0, -32.
    double a = i * PI / 6;
    c.move(0, -32).line(std::cos(a) * 58, -32 + std::sin(a) * 58).stroke(LINE, 3.6).stroke(0x9a6c44, 2);
    // Each paddle is drawn around its own origin and turned with the spoke, so its x runs
    // outwards. Placed at 60 and reaching from -3 to 9, it covers 57 to 69 and straddles the outer
    // rim at 62.
    c.at(std::cos(a) * 60, -32 + std::sin(a) * 60, 1, a,
         [&] { c.rect(-3, -10, 12, 20).form(0xc89a68, {.line = 1.3, .ink = LINE}); });
  }
  c.circle(0, -32, 9).form(0x7a5636, WOOD);
  for (int i = 0; i < 7; i++) c.ellipse(52 + c.random(-6, 12), c.random(-50, 16), 2.6, 4).fill(Color(0xc8f0ff, 0.9));
}

void scarecrow(Canvas& c) {
  c.shadow(4, 32, 26, 9, 0.36);
  c.rect(-3.5, -70, 7, 104).form(0x9a7048, WOOD), c.rect(-48, -52, 96, 6).form(0x9a7048, WOOD);
  c.smooth({{-40, -56}, {40, -56}, {40, -36}, {18, -34}, {22, 8}, {-22, 8}, {-18, -34}, {-40, -36}})
      .form(0x5a7a9a, DRAPED);
  c.rect(-8, -20, 14, 12).form(0xc88a50, {.line = 1.2, .ink = LINE});
  // Straw sticks out of each sleeve as a fan of five, 0.26 apart and up to 0.52 above or below
  // level. The left hand starts from PI to point the other way.
  for (double s : {-1.0, 1.0})
    for (int i = 0; i < 5; i++) leaf(c, s * 40, -46, 17, (s > 0 ? 0 : PI) + (i - 2) * 0.26, 0.12, 0xe8c460, 0.6);
  c.circle(0, -74, 15).form(0xe8cc88, {.line = 1.7, .grain = 4, .ink = LINE});
  for (double s : {-1.0, 1.0}) c.circle(s * 5, -75, 2).fill(LINE);
  // The hat is last and its brim at -80 cuts across the head, whose top is at -89.
  c.polygon({{-32, -80}, {0, -104}, {32, -80}}).form(0xd8b050, {.line = 1.8, .grain = 5, .ink = LINE});
}

// --- To cultivate at ---

void thoughtStone(Canvas& c) {
  c.shadow(6, 34, 54, 17, 0.44);
  c.circle(0, -30, 84).fillRound(0, -30, 84, {{0, Color(0xd8c8ff, 0.45)}, {1, Color(0xd8c8ff, 0)}});
  c.smooth({{-42, 34}, {-48, -30}, {-24, -84}, {14, -92}, {42, -48}, {46, 10}, {36, 36}}).form(0x8c8a98, ROCK);
  // Both rings and the sign share the centre -2, -34, which lies slightly off the stone's axis;
  // they have to be moved together.
  c.circle(-2, -34, 26).stroke(0xe8dcff, 3);
  c.circle(-2, -34, 18).stroke(Color(0xe8dcff, 0.7), 2), c.text("悟", -2, -34, 26, "LXGW WenKai").fill(0xf4ecff);
}

void plumPillars(Canvas& c) {
  c.shadow(6, 30, 120, 34, 0.3);
  // Each entry gives the middle of a pillar's foot and its height, so its top is at y - h: the
  // first stands at -46 and ends at -98. The list runs from the back row to the front, and a new
  // pillar must be put in its row, or it will cover one that stands nearer.
  for (auto [x, y, h] : {std::tuple{-84.0, -46.0, 52.0},
                         {0.0, -62.0, 74.0},
                         {84.0, -44.0, 60.0},
                         {-46.0, 10.0, 66.0},
                         {44.0, 14.0, 48.0},
                         {-94.0, 52.0, 44.0},
                         {0.0, 60.0, 56.0},
                         {92.0, 56.0, 70.0}}) {
    c.material([&] { c.rect(x - 13, y - h, 26, h).form(PALE.dark(0.1), WOOD); });
    c.ellipse(x, y, 13, 5).fill(Color(0x2a1c14, 0.5));
    c.ellipse(x, y - h, 13, 6).form(0xd8b078, WOOD), c.ellipse(x, y - h, 6, 2.6).stroke(0x8a6434, 1.2);
  }
}

void wishTree(Canvas& c) {
  c.shadow(6, 34, 48, 14, 0.4);
  limb(c, {{0, 36}, {-6, -30}, {4, -74}}, 22, 14).form(0x6a4a34, WOOD);
  for (double s : {-1.0, 1.0}) limb(c, {{2, -58}, {s * 30, -92}, {s * 50, -100}}, 10, 4).form(0x6a4a34, WOOD);
  // The crown covers the ends of the boughs. It has to come before the ribbons, which hang over
  // the leaves from between -110 and -84.
  for (auto [x, y, r] : {std::tuple{-42.0, -104.0, 28.0}, {42.0, -108.0, 28.0}, {0.0, -126.0, 36.0}})
    tuft(c, x, y, r, r * 0.74, {0x245a2c, 0x9aca60}, 0.6);
  for (int i = 0; i < 17; i++) {
    double x = c.random(-60, 60), y = c.random(-110, -84);
    c.move(x, y)
        .curve(x - 4, y + 12, x + 4, y + 20, x, y + c.random(26, 42))
        .stroke(0x7a1410, 5)
        .stroke(i % 4 ? 0xe83a30 : 0xf4c040, 3.4);
  }
}

void spiritSpring(Canvas& c) {
  c.circle(0, -10, 84).fillRound(0, -10, 84, {{0, Color(0x90f8e8, 0.55)}, {1, Color(0x90f8e8, 0)}});
  c.ellipse(2, 12, 62, 32).form(0x9aa4a0, ROCK), c.ellipse(0, 8, 50, 24).fillDown({{0, 0x3ab8b8}, {1, 0xb0fff0}});
  // Nine stones 0.7 apart reach 5.6 around the circle, which leaves 0.68 to the first one again,
  // so the ring closes evenly. They come after the water and cover its edge.
  for (int i = 0; i < 9; i++) stone(c, std::cos(i * 0.7) * 58, 20 + std::sin(i * 0.7) * 28, 24, 17, 0xa4aca8);
  // Five jets rise from one point and fall to either side. The outermost lands 38 from the middle,
  // still inside the water, which is 50 wide each way.
  for (int i = -2; i <= 2; i++)
    c.move(0, 4).curve(i * 5.0, -52, i * 15.0, -48, i * 19.0, 6).stroke(Color(0xd8fffa, 0.9), 3.4);
  c.ellipse(0, -34, 8, 12).fillRound(0, -34, 14, {{0, 0xffffff}, {1, Color(0x90f8e8, 0)}});
}

void swordPool(Canvas& c) {
  c.shadow(4, 34, 60, 18, 0.38);
  block(c, 0, 40, 116, 66, 16, 0x8a9298, ROCK);
  c.round(-48, -36, 96, 52, 5).fillDown({{0, 0x2a5a7a}, {1, 0x9ad4e4}}).stroke(LINE, 2);
  // Each sword is drawn upright around its own origin, with the blade from 4 to -58 and the hilt
  // above, and then leaned as a whole. The sheet of water is already there, so the blades stand
  // over it.
  for (auto [x, lean] : {std::pair{-28.0, -0.14}, {2.0, 0.05}, {30.0, 0.2}})
    c.at(x, -4, 1, lean, [&] {
      c.polygon({{-5, 4}, {-4, -58}, {4, -58}, {5, 4}}).form(0xd4dee6, METAL);
      c.rect(-13, -64, 26, 6).form(GOLD, METAL), c.rect(-3.5, -86, 7, 22).form(0x7c3228, WOOD);
    });
  // The ripples share x 2 with the middle sword and are drawn over its foot.
  for (double r : {12.0, 20.0}) c.ellipse(2, 0, r, r * 0.34).stroke(Color(0xffffff, 0.6), 1.4);
}

void bronzeCrane(Canvas& c) {
  c.shadow(4, 32, 30, 11, 0.4);
  c.ellipse(0, 30, 26, 10).form(0x4a6a5c, METAL);
  for (double x : {-5.0, 6.0}) c.rect(x - 1.8, -24, 3.6, 54).form(0x5a7a68, METAL);
  c.smooth({{-36, -22}, {-10, -52}, {20, -46}, {24, -28}, {2, -16}}).form(0x5f8a74, METAL);
  // The feathers start 4 lower each time and turn a little further upwards, so they spread towards
  // the tail. Each is also darker than the last, which keeps them apart where they overlap.
  for (int i = 0; i < 4; i++) leaf(c, 8, -40 + i * 4, 40, PI - 0.1 - i * 0.12, 0.2, Color(0x6f9a80).dark(0.1 * i), 1.3);
  limb(c, {{18, -40}, {30, -70}, {18, -94}, {24, -108}}, 12, 6).form(0x5f8a74, METAL);
  c.circle(25, -110, 8).form(0x6a9880, METAL), c.polygon({{31, -114}, {56, -120}, {32, -106}}).form(GOLD, METAL);
  c.circle(24, -117, 3).fill(0xd0382c);
  // The smoke starts beside the tip of the beak, at 56, -120.
  c.move(54, -122).curve(48, -136, 62, -142, 54, -158).stroke(Color(0xffffff, 0.5), 4);
}

// --- Furniture and gardens ---

void bench(Canvas& c, Facing f) {
  // From the side the bench is narrow but deep, 40 by 62, against 92 by 22 in the other views. The
  // legs are set 10 in from either end and drawn first, so the seat covers their tops.
  double w = f == SIDE ? 40 : 92;
  c.shadow(3, 18, w * 0.6, 10, 0.34);
  c.material([&] {
    for (double s : {-1.0, 1.0}) c.rect(s * (w / 2 - 10) - 4, -2, 8, 24).form(PALE.dark(0.2), WOOD);
    block(c, 0, 6, w, f == SIDE ? 62 : 22, 7, PALE);
  });
}

void wardrobe(Canvas& c, Facing f) {
  double w = f == SIDE ? 48 : 94;
  c.shadow(5, 34, w * 0.6, 14, 0.42);
  c.material([&] { block(c, 0, 36, w, 28, 122, PALE); });
  // The back and the sides are plain boards and end here; doors, flowers and drawers belong to the
  // front alone. Returning the call works because material yields nothing.
  if (f != FRONT) return c.material([&] { boards(c, 0, -86, w, 122, 4, true); });
  // The doors leave a gap of 6 in the middle, from -3 to 3, and the lock drawn over it joins them.
  // Each flower has six petals PI / 3 apart, centred on its door at 22.
  for (double s : {-1.0, 1.0}) {
    c.rect(s < 0 ? -41 : 3, -78, 38, 84).form(0x8a2c24, {.line = 1.6, .light = 0.8, .ink = LINE});
    for (int i = 0; i < 6; i++) leaf(c, s * 22, -38, 15, i * PI / 3, 0.32, 0xe8c060, 0.7);
  }
  c.circle(0, -34, 9).form(GOLD, METAL);
  for (double x : {-40.0, 2.0}) c.rect(x, 12, 38, 18).form(0x8a2c24, {.line = 1.6, .light = 0.8, .ink = LINE});
}

void vase(Canvas& c) {
  c.shadow(3, 28, 24, 9, 0.36);
  for (int i = 0; i < 9; i++) {
    // The twigs fan out around straight up, from -0.96 to 0.96, each with a length of its own. All
    // grow from 0, -34, which the vase, drawn later, hides behind its neck.
    double a = -PI / 2 + (i - 4) * 0.24, l = c.random(44, 66);
    limb(c, {{0, -34}, {std::cos(a) * l * 0.6, -34 + std::sin(a) * l * 0.6}, {std::cos(a) * l, -34 + std::sin(a) * l}},
         3, 2)
        .form(0x5a4030, {.line = 0.8, .ink = LINE});
    // Five petals a fifth of a turn apart make a blossom at the tip. Tip and petals must use the
    // same a and l as the twig.
    for (int k = 0; k < 5; k++)
      leaf(c, std::cos(a) * l, -34 + std::sin(a) * l, 9, k * 2 * PI / 5, 0.5, i % 2 ? 0xe8406a : 0xf8b0c4, 0.6);
  }
  c.smooth({{-9, -38}, {9, -38}, {8, -26}, {24, -4}, {14, 28}, {-14, 28}, {-24, -4}, {-8, -26}}).form(0xf0f4f4, CLAY);
  c.move(-20, 4).curve(-8, -10, 8, 16, 20, 0).stroke(0x2a5a9a, 3), c.ellipse(0, 10, 7, 5).stroke(0x2a5a9a, 2);
}

void rockGarden(Canvas& c) {
  c.shadow(6, 36, 96, 20, 0.42);
  c.ellipse(0, 26, 94, 28).fillDown({{0, Color(0x4a98b0, 0.9)}, {1, Color(0xa0dcec, 0.9)}}).stroke(LINE.alpha(0.5), 2);
  // x, y, width and height of each rock. The tall one comes third, in front of the two beside it,
  // and the small one last, as it stands nearest.
  for (auto [x, y, w, h] : {std::tuple{-50.0, 26.0, 60.0, 58.0},
                            {42.0, 24.0, 66.0, 74.0},
                            {-4.0, 34.0, 74.0, 116.0},
                            {64.0, 40.0, 36.0, 28.0}})
    stone(c, x, y, w, h, 0x9aa4a4);
  // Two streams 6 apart and 5 wide read as one fall. They have to follow the rocks, and end at 26
  // in the water.
  for (double x : {-6.0, 0.0})
    c.move(x + 14, -58).curve(x + 22, -20, x + 16, 0, x + 20, 26).stroke(Color(0xe8fcff, 0.9), 5);
  for (auto [x, y] : {std::pair{-30.0, -60.0}, {50.0, -38.0}, {-56.0, -22.0}})
    tuft(c, x, y, 17, 11, {0x1c4a30, 0x84b070, 7, 0.2}, 0.7);
}

void flowerArch(Canvas& c, Facing f) {
  double w = f == SIDE ? 26 : 48;
  c.shadow(3, 34, w + 8, 12, 0.34);
  for (double s : {-1.0, 1.0}) c.rect(s * w - 4, -86, 8, 122).form(0xe8e0d0, WOOD);
  c.move(-w - 6, -82).curve(-w, -128, w, -128, w + 6, -82).stroke(LINE, 11).stroke(0xe8e0d0, 7.4);
  for (int i = 0; i < 70; i++) {
    // t spreads the flowers over the frame: below 0.28 they fall on the left post, above 0.72 on
    // the right, and between them on the arch. That is 28 parts in a hundred for each post and 44
    // for the arch.
    double t = c.random(0, 1), x, y;
    if (t < 0.28 || t > 0.72)
      x = t < 0.5 ? -w : w, y = 30 - c.random(0, 116);
    else
      x = (t - 0.5) / 0.22 * w, y = -84 - 32 * std::cos((t - 0.5) / 0.22 * PI / 2);
    // Odd numbers are leaves and even ones blossoms. Among the blossoms, multiples of 4 are pale
    // and the others pink.
    if (i % 2)
      leaf(c, x, y, 15, c.random(0, 6), 0.5, Color(0x2f6a34).mix(0x9ac868, c.random(0, 1)), 0.6);
    else
      for (int k = 0; k < 5; k++)
        leaf(c, x + c.random(-1, 1), y, 8, k * 2 * PI / 5, 0.5, i % 4 ? 0xe8507c : 0xfcd8e0, 0.5);
  }
}

void stoneTable(Canvas& c) {
  c.shadow(4, 30, 62, 20, 0.38);
  // The stools come first, so the table's foot and top cover whatever they overlap. Each is an
  // open-topped body closed by the ellipse of its seat.
  for (double x : {-46.0, 46.0})
    c.move(x - 13, 8)
        .line(x - 13, 26)
        .curve(x - 10, 34, x + 10, 34, x + 13, 26)
        .line(x + 13, 8)
        .close()
        .form(STONE.dark(0.14), ROCK),
        c.ellipse(x, 8, 13, 6).form(STONE, ROCK);
  c.rect(-9, -18, 18, 46).form(STONE.dark(0.2), ROCK);
  // The same ellipse twice, the darker one 6 lower, gives the slab its thickness.
  c.ellipse(0, -18, 40, 19).form(STONE.dark(0.14), ROCK), c.ellipse(0, -24, 40, 19).form(STONE, ROCK);
  // Five lines each way form the board. They are 8 apart across but only 4.5 apart down, so that
  // it lies flat like the round top.
  for (int i = -2; i <= 2; i++)
    c.move(i * 8.0, -34).line(i * 8.0, -14).move(-18, -24 + i * 4.5).line(18, -24 + i * 4.5).stroke(LINE.alpha(0.4), 1);
  for (auto [x, y, color] : {std::tuple{-8.0, -28.0, 0x1c1c1c}, {8.0, -24.0, 0xffffff}, {0.0, -20.0, 0x1c1c1c}})
    c.ellipse(x, y, 3, 2).fill(color);
}

const Subject yard("buildings", [](Sheet& s) {
  auto one = [&](const char* name, void (*draw)(Canvas&)) { single(s, name, draw); };
  one("swing", swing), one("pitchpot", pitchPot), one("bath", bath), one("teaseat", teaSeat), one("stage", stage);
  one("archerybutt", archeryButt), one("sandtable", sandTable), one("herbrack", herbRack), one("fishbasin", fishBasin);
  // turning hands its painters a facing and nothing else, so these small functions fill in the
  // rest: the kang is drawn with its fire burning.
  turning(s, "kang", [](Canvas& c, Facing f) { kang(c, f, true); });
  turning(s, "hammock", hammock), turning(s, "bunks", bunks), turning(s, "jadebed", jadeBed);
  one("glowjar", glowJar), burning(s, "lamptree", lampTree), burning(s, "polelamp", poleLamp),
      one("icebasin", iceBasin);
  one("palisade", palisade), one("stakes", stakes);
  // The shut and the open door are two entries drawn by one painter, which differ only in the last
  // number.
  turning(s, "irondoor", [](Canvas& c, Facing f) { ironDoor(c, f, 0); });
  turning(s, "irondoor_open", [](Canvas& c, Facing f) { ironDoor(c, f, 1); });
  one("metalpillar", metalPillar), one("woodtotem", woodTotem), one("waterbasin", waterBasin);
  one("firepillar", firePillar), one("earthmound", earthMound);
  one("compost", compost), one("waterwheel", waterWheel), one("scarecrow", scarecrow);
  one("thoughtstone", thoughtStone), one("plumpillars", plumPillars), one("wishtree", wishTree);
  one("spiritspring", spiritSpring), one("swordpool", swordPool), one("bronzecrane", bronzeCrane);
  turning(s, "bench", bench), turning(s, "wardrobe", wardrobe), turning(s, "flowerarch", flowerArch);
  one("vase", vase), one("rockgarden", rockGarden), one("stonetable", stoneTable);
});

}  // namespace
}  // namespace Art::Furniture
