// What flares up and passes: pale, to be coloured and scaled at run time.
#include "noise.h"
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Paints the effect, mark and cursor pictures in code and registers them by name through two
// static Subject objects. Each Subject runs a function on a Sheet, which receives names, sizes and
// drawing callbacks; a callback is given a Canvas and builds its paths there. The small effects
// and marks use a square of side S with centre M, while the two large clouds measure their own
// canvas. A painted path stays current until the next shape begins, so chained strokes from wide
// to narrow give one outline a border. Random values come from the canvas, so an added draw shifts
// those that follow.
constexpr double S = 128, M = S / 2;

// Fades in steps from the full colour to nothing at r. Core is the share of the radius that stays
// at full strength, and the two middle stops are spread over what remains: a core of 0.25 puts
// them at 0.5125 and 0.775. Core must stay below 1, or the stops have no room between them.
void glow(Canvas& c, double x, double y, double r, Color color, double core = 0) {
  c.circle(x, y, r).fillRound(x, y, r,
                              {{0, color},
                               {core, color},
                               {core + (1 - core) * 0.35, color.alpha(color.a * 0.5)},
                               {core + (1 - core) * 0.7, color.alpha(color.a * 0.14)},
                               {1, color.alpha(0)}});
}

// A soft cloud whose edge is broken by noise.
void puff(Canvas& c, int seed, double strength) {
  for (int y = 0; y < int(S); y++) {
    for (int x = 0; x < int(S); x++) {
      // Distance from the centre as a share of the half-width: 1 at the middle of each side, about
      // 1.41 in the corners.
      double away = std::hypot(x - M, y - M) / M;
      // The first term falls from 1.68 at the centre to 0 at a distance of 1.05, and the noise
      // eats into it. Where the noise is 0.5 it takes off 0.75, so the cloud ends at about 0.58 of
      // the half-width; where it is lower, the cloud reaches further out. That difference is what
      // breaks the edge.
      double cover = std::clamp((1.05 - away) * 1.6 - 1.5 * clouds(x / S, y / S, 4, 4, seed), 0.0, 1.0);
      // Cells too faint to see are skipped, which saves a path and a fill for each of them.
      // Strength scales the opacity after the shape is settled, so it thins the cloud without
      // shrinking it.
      if (cover > 0.004) c.rect(x, y, 1, 1).fill(Color(0xffffff, std::min(1.0, cover * strength)));
    }
  }
}

// A bank of billows with curled edges, as on a temple wall; the lower ones lie in front and are darker.
void stormCloud(Canvas& c) {
  struct Row {
    double y, reach;
    int billows;
    uint32_t shade;
  };
  // The rows are painted in list order, so each covers the feet of the one before. The widest has
  // a reach of 200; with billows up to 55 to either side it stays one unit inside a canvas 512
  // wide.
  for (auto [y, reach, billows, shade] :
       {Row{92, 90, 3, 0xf4f4fa}, {128, 160, 5, 0xd2d2e0}, {164, 200, 6, 0xacacc2}, {196, 130, 4, 0x8686a2}}) {
    for (int i = 0; i < billows; i++) {
      // Spreads the billows evenly from -reach to +reach: three billows with a reach of 90 on a
      // width of 512 stand at 166, 256 and 346. A row needs at least two, since one would divide
      // zero by zero.
      const double x = c.width / 2 + reach * (2.0 * i / (billows - 1) - 1), r = c.random(40, 50);
      const double middle = y + c.random(-8, 8);
      c.ellipse(x, middle, r * 1.1, r * 0.72)
          .form(shade, {.line = 1, .soft = 2, .wobble = 0.2, .grain = 0.3, .ink = 0xffffff});
      // Mirrors the curls about the middle of the bank, so that the two halves roll in opposite
      // directions. A billow exactly in the middle counts as right.
      const double turn = x < c.width / 2 ? 1 : -1;
      c.move(x, middle);
      // A spiral from the centre outwards, one and a half turns long, whose radius grows with the
      // angle. At the end it reaches about 0.57 r sideways and 0.42 r up or down, which keeps it
      // within the billow's 1.1 r by 0.72 r.
      for (double angle = 0; angle < 3 * PI; angle += 0.2)
        c.line(x + turn * std::cos(angle) * angle * r * 0.06, middle - std::sin(angle) * angle * r * 0.045);
      c.stroke(Color(0xffffff, 0.8), 2.2);
    }
  }
}

// A whirl of clouds seen from below: curled arms round a dark eye.
void whirl(Canvas& c) {
  // Half the width serves as the unit for both axes, so the canvas has to be square for the whirl
  // to sit in its middle.
  const double middle = c.width / 2;
  for (int y = 0; y < int(c.height); y++) {
    for (int x = 0; x < int(c.width); x++) {
      const double dx = (x - middle) / middle, dy = (y - middle) / middle, r = std::hypot(dx, dy);
      if (r > 1) continue;
      // Adding the logarithm of the distance to the angle winds the arms into spirals, tighter
      // towards the eye. The 0.12 keeps the logarithm finite at the very centre, where r can be 0.
      const double turned = std::atan2(dy, dx) + 3.4 * std::log(r + 0.12), around = turned / (2 * PI);
      // The angle jumps by a whole turn where atan2 passes from PI to -PI. Taking only the
      // fraction gives both sides of that jump the same noise coordinate.
      const double rough = clouds(around - std::floor(around), r * 0.9, 6, 5, 41);
      // Four arms, as the cosine runs through four periods in one turn; a whole number is needed
      // here, or a seam would show at the jump of the angle. The noise shifts the phase and makes
      // the arms ragged.
      const double arms = 0.5 + 0.5 * std::cos(4 * turned + rough * 5);
      // The edge thins towards the rim, sooner where the noise is high. The eye is fully clear up
      // to r = 0.05 and has no more effect from about r = 0.19.
      const double edge = std::clamp((1 - r) * 2.6 - rough * 0.9, 0.0, 1.0), eye = std::clamp(r * 7 - 0.35, 0.0, 1.0);
      // Between the arms the cover still reaches 0.52, so the whirl is one sheet and not four
      // separate strips. On an arm the factor is 1.15, hence the limit at 1.
      const double cover = std::min(edge * eye * (0.52 + 0.63 * arms), 1.0);
      Color grey(0xffffff, cover);
      grey.r = grey.g = grey.b = std::clamp(0.5 + 0.5 * arms * (0.4 + 0.8 * rough), 0.0, 1.0);
      if (cover > 0.004) c.rect(x, y, 1, 1).fill(grey);
    }
  }
}

// Every second ray has 0.6 of the length. An even count keeps long and short alternating all the
// way round; an odd one would put two long rays side by side, the first and the last.
void star(Canvas& c, double x, double y, double r, int rays, double slim) {
  glow(c, x, y, r * 0.6, Color(0xffffff, 0.9));
  for (int i = 0; i < rays; i++) leaf(c, x, y, r * (i % 2 ? 0.6 : 1), i * 2 * PI / rays, slim, 0xffffff);
}

// Both kinds share the paper look and the three dots, and differ in outline and dot size. The
// small circles of a thought are drawn before the cloud, so the cloud would cover them where they
// meet.
void bubble(Canvas& c, bool thought) {
  const Form paper{.line = 3, .light = 0.4, .wobble = 0.6, .ink = INK};
  if (thought) {
    for (auto [x, y, r] : {std::tuple{38.0, 104.0, 8.0}, {26.0, 118.0, 4.5}}) c.circle(x, y, r).form(0xfdf8ea, paper);
    lobed(c, M, 50, 56, 40, 8, 0.1).form(0xfdf8ea, paper);
  } else {
    // The box and its tail are one path, so the ink outline runs round both without a line across
    // the neck. The tail leaves the lower edge at x = 60, points to (34, 114) and returns at x =
    // 40.
    c.move(30, 12)
        .line(98, 12)
        .curve(122, 12, 122, 12, 122, 34)
        .line(122, 64)
        .curve(122, 86, 122, 86, 98, 86)
        .line(60, 86)
        .line(34, 114)
        .line(40, 86)
        .line(30, 86);
    c.curve(6, 86, 6, 86, 6, 64).line(6, 34).curve(6, 12, 6, 12, 30, 12).close().form(0xfdf8ea, paper);
  }
  for (double x : {38.0, 64.0, 90.0}) c.circle(x, 50, thought ? 6 : 8).fill(thought ? INK_SOFT : INK);
}

void bolt(Canvas& c) {
  // Three passes over the same zigzag, from broad and faint to narrow and opaque, build a halo
  // round a sharp core. The second move adds the side branch to the same path, because nothing has
  // been painted in between.
  for (auto [width, alpha] : {std::pair{16.0, 0.12}, {9.0, 0.3}, {3.4, 1.0}}) {
    c.move(70, 2)
        .line(46, 44)
        .line(72, 52)
        .line(40, 96)
        .line(58, 100)
        .line(44, 126)
        .move(60, 48)
        .line(92, 70)
        .line(86, 88)
        .stroke(Color(0xffffff, alpha), width);
  }
}

// Falls with a slant to the left: a drop 40 long ends 6.4 units to the left of its start.
void drop(Canvas& c, double x, double y, double length, double width) {
  c.move(x, y).line(x - length * 0.16, y + length).stroke(Color(0xffffff, 0.8), width);
}

// The local add puts the prefix "effect/" before the name and fixes the size at S by S; pictures
// of another size call addWhole themselves.
const Subject effects("effects", [](Sheet& s) {
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.addWhole("effect/" + name, S, S, std::move(draw));
  };
  add("light", [](Canvas& c) { glow(c, M, M, M, 0xffffff); });
  add("glow", [](Canvas& c) { glow(c, M, M, M, Color(0xffffff, 0.8), 0.25); });
  // The number is captured by value, so each drawing keeps its own. Smoke takes the seeds 17, 34
  // and 51 and dust 22, 39 and 56, so no two of these clouds are given the same one.
  for (int i = 1; i <= 3; i++) {
    add("smoke" + std::to_string(i), [i](Canvas& c) { puff(c, i * 17, 0.85); });
    add("dust" + std::to_string(i), [i](Canvas& c) {
      puff(c, i * 17 + 5, 0.5);
      for (int k = 0; k < 22; k++)
        c.circle(c.random(12, 116), c.random(12, 116), c.random(1, 3)).fill(Color(0xffffff, c.random(0.3, 0.8)));
    });
  }
  add("spark", [](Canvas& c) { star(c, M, M, M - 4, 8, 0.05); });
  add("sparks", [](Canvas& c) {
    // Each streak starts 18 to 40 units from the centre and points along the same angle, so all of
    // them fly outwards. At most 40 + 22 = 62 units are reached, just short of the edge at 64.
    for (int i = 0; i < 16; i++) {
      double a = c.random(0, 2 * PI), r = c.random(18, 40);
      leaf(c, M + std::cos(a) * r, M + std::sin(a) * r, c.random(9, 22), a, 0.1, 0xffffff);
    }
    glow(c, M, M, 26, Color(0xffffff, 0.8));
  });
  add("leaves", [](Canvas& c) {
    for (int i = 0; i < 11; i++)
      leaf(c, c.random(16, 112), c.random(16, 112), c.random(14, 24), c.random(0, 2 * PI), 0.3,
           Color(0xffffff).dark(c.random(0, 0.3)), 1.5);
  });
  add("chips", [](Canvas& c) {
    // A chip is drawn round its own origin, from x = -7 to somewhere between 2 and 10, so that
    // at() turns it about a point within it.
    for (int i = 0; i < 13; i++)
      c.at(c.random(18, 110), c.random(18, 110), 1, c.random(0, PI),
           [&] { c.rect(-7, -2.6, c.random(9, 17), 5.2).form(0xf0ece4, {.line = 1.5, .ink = INK}); });
  });
  add("splash", [](Canvas& c) {
    c.ellipse(M, 96, 46, 14).stroke(Color(0xffffff, 0.8), 4).ellipse(M, 96, 28, 8).stroke(Color(0xffffff, 0.6), 3);
    // Nine jets fan out from the water: the middle one is 64 high and upright, the outermost are
    // 28 high and lean by 0.8 radians. The droplet's height is 1.06 times that of its jet, so the
    // drops follow the same arch.
    for (int i = -4; i <= 4; i++) {
      double h = 64 - std::abs(i) * 9;
      leaf(c, M + i * 5, 92, h, -PI / 2 + i * 0.2, 0.08, Color(0xffffff, 0.85));
      c.circle(M + i * 11, 92 - h * 1.06, 3.4).fill(Color(0xffffff, 0.9));
    }
  });
  add("ring", [](Canvas& c) {
    for (auto [width, alpha] : {std::pair{14.0, 0.1}, {8.0, 0.25}, {3.0, 0.95}})
      c.circle(M, M, 50).stroke(Color(0xffffff, alpha), width);
  });
  add("rune", [](Canvas& c) {  // a circle of practice under a person
    for (double r : {60.0, 52.0, 27.0}) c.circle(M, M, r).stroke(Color(0xffffff, 0.9), 2.2);
    const char* signs[] = {"乾", "兑", "离", "震", "巽", "坎", "艮", "坤"};
    for (int i = 0; i < 8; i++) {
      // Sine for x and minus cosine for y start at the top and go clockwise; the third sign, at a
      // quarter turn, stands on the right. The radius of 40 places them between the rings of 27
      // and 52.
      double a = i * PI / 4;
      c.text(signs[i], M + std::sin(a) * 40, M - std::cos(a) * 40, 17, HAND).fill(Color(0xffffff, 0.95));
    }
    // The dark and light halves of the inner disc come from one path. It runs from the top down
    // the right side, then back up through two half circles of half the radius: the lower bulges
    // left, the upper, drawn in the negative direction, right. Each arc begins where the last one
    // ended, so the three join without a gap, and nothing may be painted until the path is closed.
    c.arc(M, M, 22, -PI / 2, PI / 2);
    cairo_arc(c.cairo(), M, M + 11, 11, PI / 2, -PI / 2);
    cairo_arc_negative(c.cairo(), M, M - 11, 11, PI / 2, -PI / 2);
    c.close().fill(Color(0xffffff, 0.9)).circle(M, M, 22).stroke(0xffffff, 2);
  });
  add("pillar", [](Canvas& c) {
    c.rect(30, 0, 68, S)
        .fillAcross({{0, Color(0xffffff, 0)},
                     {0.3, Color(0xffffff, 0.35)},
                     {0.5, Color(0xffffff, 0.95)},
                     {0.7, Color(0xffffff, 0.35)},
                     {1, Color(0xffffff, 0)}});
  });
  add("beam", [](Canvas& c) {  // stands on its lower end, and is lost in the sky
    // The gradient runs only from side to side, so the fading along the height is done row by row.
    // The factor a rises from 0 at the top to 1 at y = 90, with 0.5 at y = 45, and drops again
    // over the last six rows.
    for (int y = 0; y < int(S); y++) {
      double a = std::min(y / 90.0, 1.0) * std::min((S - y) / 6, 1.0);
      c.rect(24, y, 80, 1)
          .fillAcross({{0, Color(0xffffff, 0)},
                       {0.36, Color(0xffffff, 0.3 * a)},
                       {0.5, Color(0xffffff, 0.85 * a)},
                       {0.64, Color(0xffffff, 0.3 * a)},
                       {1, Color(0xffffff, 0)}});
    }
  });
  add("bubble", [](Canvas& c) {
    c.circle(M, M, 62).fillRound(M, M, 62,
                                 {{0, Color(0xffffff, 0.03)},
                                  {0.7, Color(0xffffff, 0.12)},
                                  {0.95, Color(0xffffff, 0.7)},
                                  {1, Color(0xffffff, 0)}});
    // A highlight at the upper left, as angles here grow clockwise from the right: PI is left and
    // 1.5 PI is the top.
    c.arc(M, M, 48, 3.6, 4.4).stroke(Color(0xffffff, 0.7), 4);
  });
  add("steps", [](Canvas& c) { c.ellipse(44, 76, 13, 22).fill(0xffffff).ellipse(84, 50, 13, 22).fill(0xffffff); });
  add("lantern", [](Canvas& c) {
    glow(c, M, M, M, Color(0xffb050, 0.7));
    c.smooth({{40, 26}, {88, 26}, {92, 56}, {80, 100}, {48, 100}, {36, 56}}).fillDown({{0, 0xe86a34}, {1, 0xffeca8}});
  });
  add("sword", [](Canvas& c) {  // flown on
    glow(c, M, M, 40, Color(0xa8e0ff, 0.4));
    const Form steel{.line = 1.6, .light = 1.4, .wobble = 0, .ink = INK};
    c.polygon({{30, 59}, {108, 59}, {124, 64}, {108, 69}, {30, 69}}).form(0xdceef8, steel);
    // The guard comes last and spans x = 25 to 32, hiding both the end of the grip at 28 and the
    // start of the blade at 30.
    c.rect(6, 61, 22, 6).form(RED_DARK, steel).round(25, 53, 7, 22, 3).form(GOLD, steel);
  });
  add("arrow", [](Canvas& c) {
    const Form wood{.line = 1.6, .light = 1.4, .wobble = 0, .grain = 0, .ink = INK};
    c.rect(10, 60, 96, 8).form(0xe4bc7c, wood);
    c.polygon({{100, 55}, {124, 64}, {100, 73}, {105, 64}}).form(0xdceef8, wood);
    for (double side : {-1.0, 1.0})
      c.polygon({{4, M + side * 12}, {26, M + side * 12}, {36, M + side * 2}, {12, M + side * 2}}).form(0xf4ece0, wood);
  });
  add("petal", [](Canvas& c) { leaf(c, 24, 84, 90, -0.5, 0.34, 0xffffff); });
  add("fire", [](Canvas& c) {
    glow(c, M, 84, 60, Color(0xffb050, 0.5));
    // Four layers from dark red to pale yellow, each a smaller copy. All tongues stand on y = 116,
    // so the brighter layers sit low inside the darker ones: the middle tongue is 100 high in the
    // first and 26 in the last.
    for (auto [k, color] : {std::pair{1.0, 0xe8502a}, {0.76, 0xf88c2a}, {0.5, 0xfcc844}, {0.26, 0xfff4c0}}) {
      // The middle tongue comes last in each layer and so lies over its neighbours. The test side
      // == 0 is exact because the value is a literal.
      for (double side : {-0.62, 0.6, 0.0}) {
        double x = M + side * 38 * k, h = (side == 0 ? 100 : 64) * k, w = (side == 0 ? 27 : 19) * k;
        c.move(x, 116)
            .curve(x - w * 1.5, 112, x - w, 116 - h * 0.5, x - w * 0.1, 116 - h)
            .curve(x + w * 0.2, 116 - h * 0.62, x + w * 1.5, 116 - h * 0.5, x, 116)
            .fill(color);
      }
    }
  });
  add("bolt", bolt);
  // What the elements throw
  add("blade", [](Canvas& c) {
    glow(c, M, M, 44, Color(0xffe9a0, 0.45));
    const Form steel{.line = 2, .light = 1.5, .wobble = 0, .grain = 0, .ink = 0x8a6420};
    c.polygon({{M, 4}, {M + 9, 30}, {M + 7, 88}, {M - 7, 88}, {M - 9, 30}}).form(0xfdf2c8, steel);
    c.rect(M - 17, 86, 34, 8).form(GOLD, steel).rect(M - 4, 94, 8, 24).form(0xa8783a, steel);
  });
  add("shard", [](Canvas& c) {
    glow(c, M, M, 48, Color(0x90dcff, 0.4));
    // The tall middle crystal is last in the list, so it stands in front of the two others.
    for (auto [x, tip, foot, w] :
         {std::tuple{M - 20, 36.0, 104.0, 11.0}, {M + 20, 28.0, 108.0, 12.0}, {M, 8.0, 120.0, 17.0}}) {
      c.polygon({{x, tip}, {x + w, tip + 26}, {x + w * 0.7, foot}, {x - w * 0.7, foot}, {x - w, tip + 26}})
          .form(0xc8f0ff, {.line = 1.8, .light = 1.6, .wobble = 0, .grain = 0, .ink = 0x3a7ca8});
      // A pale facet over the left part, sharing the crystal's left edge, suggests a ridge running
      // from the tip to the foot.
      c.polygon({{x, tip}, {x + w * 0.1, foot}, {x - w * 0.7, foot}, {x - w, tip + 26}}).fill(Color(0xffffff, 0.45));
    }
  });
  add("boulder", [](Canvas& c) { stone(c, M, 106, 92, 82, 0xb09468); });
  add("slash", [](Canvas& c) {
    c.move(10, 100)
        .curve(40, 92, 92, 56, 120, 10)
        .curve(104, 66, 58, 108, 10, 100)
        .close()
        .fillAcross({{0, Color(0xffffff, 0)}, {0.6, Color(0xffffff, 0.9)}, {1, 0xffffff}});
  });
  add("talk", [](Canvas& c) { bubble(c, false); });
  add("think", [](Canvas& c) { bubble(c, true); });
  add("sleep", [](Canvas& c) {
    for (auto [x, y, size] : {std::tuple{36.0, 92.0, 30.0}, {66.0, 60.0, 42.0}, {100.0, 26.0, 30.0}})
      c.text("Z", x, y, size, HAND).stroke(INK, 7).fill(0xf4f8ff);
  });
  add("heart", [](Canvas& c) {
    // Starts at the lower point and goes up the left side. The right side mirrors it, each x being
    // 128 minus its partner, so a change on one side needs the same on the other.
    c.move(M, 112)
        .curve(0, 70, 10, 16, 42, 16)
        .curve(56, 16, M, 28, M, 38)
        .curve(M, 28, 72, 16, 86, 16)
        .curve(118, 16, 128, 70, M, 112)
        .close()
        .form(0xe8505a, {.line = 4, .light = 1.4, .ink = INK});
  });
  add("note", [](Canvas& c) {
    // The pale stroke of 7 over the ink stroke of 13 leaves a border of 3 on both sides. The heads
    // follow and cover the open ends of the stems.
    c.move(50, 96).line(50, 24).line(100, 14).line(100, 84).stroke(INK, 13).stroke(0xfdf8ea, 7);
    for (auto [x, y] : {std::pair{38.0, 98.0}, {88.0, 86.0}})
      c.ellipse(x, y, 16, 12).form(0xfdf8ea, {.line = 4, .ink = INK});
  });
  add("rain", [](Canvas& c) {
    // The ranges keep every drop on the canvas: the lowest end is 84 + 44 = 128, the leftmost
    // about 10 - 7 = 3.
    for (int i = 0; i < 9; i++) drop(c, c.random(10, 124), c.random(0, 84), c.random(26, 44), 1.7);
  });
  add("snow", [](Canvas& c) {
    for (int i = 0; i < 14; i++) glow(c, c.random(8, 120), c.random(8, 120), c.random(3, 8), 0xffffff, 0.3);
  });
  add("hail", [](Canvas& c) {
    for (int i = 0; i < 9; i++)
      c.circle(c.random(8, 120), c.random(8, 120), c.random(2.5, 5))
          .form(0xeef6fc, {.line = 1.4, .light = 1.4, .ink = 0x8aa0b4});
  });
  add("sand", [](Canvas& c) {
    for (int i = 0; i < 46; i++) {
      double x = c.random(0, 110), y = c.random(4, 124);
      c.move(x, y)
          .line(x + c.random(4, 16), y + c.random(-1, 1))
          .stroke(Color(0xffffff, c.random(0.2, 0.7)), c.random(0.8, 2));
    }
  });
  add("cloud", [](Canvas& c) { puff(c, 71, 0.7); });
  s.addWhole("effect/stormcloud", 4 * S, 2 * S, stormCloud);
  s.addWhole("effect/whirl", 4 * S, 4 * S, whirl);
  add("feather", [](Canvas& c) {
    leaf(c, 24, 108, 116, -0.86, 0.14, 0xffffff, 2), c.move(14, 120).line(112, 22).stroke(INK.alpha(0.5), 2);
  });

  auto mark = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.addWhole("mark/" + name, S, S, std::move(draw));
  };
  mark("select", [](Canvas& c) {  // round the feet of whoever is chosen
    // With the origin moved to the middle, the flattening to 0.56 leaves the centre in place. Each
    // of the four arcs is cut by 0.2 radians at both ends, which opens the gaps between them.
    c.at(M, M, 1, 0, [&] {
      cairo_scale(c.cairo(), 1, 0.56);
      for (int i = 0; i < 4; i++)
        c.arc(0, 0, 52, i * PI / 2 + 0.2, i * PI / 2 + PI / 2 - 0.2)
            .stroke(Color(INK).alpha(0.7), 12)
            .stroke(0xffffff, 6);
    });
  });
  mark("target", [](Canvas& c) {
    c.circle(M, M, 38).stroke(INK.alpha(0.7), 11).stroke(0xffffff, 5);
    for (int i = 0; i < 4; i++)
      c.move(M + std::cos(i * PI / 2) * 26, M + std::sin(i * PI / 2) * 26)
          .line(M + std::cos(i * PI / 2) * 56, M + std::sin(i * PI / 2) * 56)
          .stroke(INK.alpha(0.7), 11)
          .stroke(0xffffff, 5);
  });
  mark("arrow", [](Canvas& c) {
    c.polygon({{M, 122}, {22, 66}, {48, 66}, {48, 10}, {80, 10}, {80, 66}, {106, 66}})
        .form(0xffffff, {.line = 6, .light = 0.4, .ink = INK});
  });
  // The drawings below capture this by copy, as it is local to the registering function and may be
  // gone when they run.
  const Form token{.line = 5, .light = 0.6, .ink = INK};
  mark("person", [=](Canvas& c) {
    c.smooth({{M, 44}, {96, 80}, {98, 118}, {30, 118}, {32, 80}}).form(0xffffff, token);
    c.circle(M, 32, 24).form(0xffffff, token);
  });
  mark("beast", [=](Canvas& c) {
    c.ellipse(M, 86, 32, 26).form(0xffffff, token);
    // The outer toes sit lower than the inner ones: y is 52 at x = 24 and about 37.7 at x = 50.
    for (double x : {24.0, 50.0, 78.0, 104.0}) c.circle(x, 30 + std::abs(x - M) * 0.55, 13).form(0xffffff, token);
  });
  mark("plate", [](Canvas& c) { c.circle(M, M, 58).fill(PAPER.alpha(0.92)).stroke(RED, 7); });
  mark("disc", [](Canvas& c) { c.circle(M, M, 62).fill(Color(0xffffff, 0.8)).stroke(0xffffff, 2); });
  mark("ban",
       [](Canvas& c) { c.circle(M, M, 48).move(30, 30).line(98, 98).stroke(INK.alpha(0.8), 22).stroke(0xe0483a, 13); });
});

// Pointers; the pivot is the point that touches.
const Subject cursors("cursors", [](Sheet& s) {
  s.density = 1, s.unit = 1;
  const Form paper{.line = 1.8, .light = 0.6, .wobble = 0, .grain = 0.3, .ink = INK};
  auto add = [&](const std::string& name, Point tip, std::function<void(Canvas&)> draw) {
    // The fields are filled by position, so this list has to follow the order in which the picture
    // type declares them. Tip is the pivot, in the same 40 by 40 units as the drawing.
    s.pictures.push_back({"cursor/" + name, 40, 40, tip, std::move(draw), {}, false, {}});
  };
  auto arrow = [paper](Canvas& c, Color color) {
    c.polygon({{3, 2}, {3, 29}, {10, 23}, {15, 35}, {21, 32}, {16, 21}, {25, 21}}).form(color, paper);
  };
  add("arrow", {3, 2}, [=](Canvas& c) { arrow(c, 0xfdf6e4); });
  add("click", {3, 2}, [=](Canvas& c) { arrow(c, GOLD); });
  add("attack", {4, 4}, [=](Canvas& c) {
    c.polygon({{3, 3}, {12, 6}, {27, 22}, {22, 27}, {6, 12}}).form(0xdce6ec, paper);
    c.move(18, 31).line(31, 18).stroke(INK, 6.5).stroke(GOLD, 3.6).move(26, 26).line(35, 35).stroke(INK, 6.5).stroke(
        0x8c3a2c, 3.6);
  });
  add("move", {20, 20}, [=](Canvas& c) {
    // One arrow pointing up is drawn at four quarter turns. It begins 4 units from the centre,
    // leaving the pivot open, and ends at 18, two units short of the edge.
    for (int i = 0; i < 4; i++)
      c.at(20, 20, 1, i * PI / 2, [&] {
        c.polygon({{-2.4, -4}, {-2.4, -11}, {-7, -11}, {0, -18}, {7, -11}, {2.4, -11}, {2.4, -4}})
            .form(0xfdf6e4, paper);
      });
  });
  add("text", {20, 20}, [](Canvas& c) {
    // The two bars and the stem form one path, so the ink is laid down whole before the pale
    // stroke, and no dark line crosses the joints.
    c.move(14, 5).line(26, 5).move(20, 5).line(20, 35).move(14, 35).line(26, 35).stroke(INK, 5).stroke(0xfdf6e4, 2);
  });
});

}  // namespace
}  // namespace Art
