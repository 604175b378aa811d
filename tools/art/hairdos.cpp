// Hair of people on the map: each style of the portraits, as far as it shows from above. "npc/hair5_f" takes the colour
// of the hair, "npc/hair5_behind_f" hangs behind the body, "npc/hair5_trim_f" is what is worn in it; ladies wear it in
// several ways: "npc/hair12_trim2_f". At the usual
// distance a head is fifteen pixels wide, so the outlines differ more than those of the portraits, and ornaments are
// larger.
#include "palette.h"
#include "people.h"

namespace Art::People {

namespace {

constexpr Color GLOSS = 0xffffff;  // dyed, the gloss is what shines on black
constexpr Color GILT = 0xf2c04c, SCARLET = 0xd83a2c;
constexpr Form CLOTHLIKE{.line = 1.7, .light = 1.1, .wobble = 0.3, .ink = LINE};
// Styles 1 to 11 are the men's and 12 to 16 the ladies'. The switches below count the ladies' from
// MEN, so a higher MEN renumbers their pictures, and the new row of STYLES has to go in before
// theirs.
constexpr int MEN = 11, BALD = 8, LADIES = 5;  // the ladies' styles follow the men's

void combed(Canvas& c, int count, double x, double y, double w, double h) {
  for (int i = 0; i < count; i++) {
    // t runs from -1 to 1 over the strands: five of them get -1, -0.5, 0, 0.5 and 1. A single
    // strand gets 0, as the division would be by zero. With a w of 13 the outermost start 6.5
    // beside x and end 13 beside it.
    double t = count > 1 ? i / (count - 1.0) * 2 - 1 : 0;
    c.move(x + t * w * 0.5, y)
        .curve(x + t * w * 0.9, y + h * 0.3, x + t * w, y + h * 0.7, x + t * w, y + h)
        .stroke(Color(0x18141a, 0.28), 1.1);
  }
}

// The hair on the skull; the face shows below its edge.
void cap(Canvas& c, Facing facing, double fringe) {
  // A larger y is further down, so a positive fringe brings the hairline over the forehead and a
  // negative one bares it: in front its middle lies at y - 15 + fringe, which is y - 8 for 7 and y
  // - 17 for -2.
  double y = HEAD;
  if (facing == BACK) {
    // No face shows from behind, so the outline goes down to y + 18 and the fringe plays no part.
    c.smooth({{X - 20, y - 4},
              {X - 15, y - 20},
              {X, y - 26},
              {X + 15, y - 20},
              {X + 20, y - 4},
              {X + 17, y + 12},
              {X + 7, y + 18},
              {X - 7, y + 18},
              {X - 17, y + 12}})
        .form(STRANDS, HAIR);
    combed(c, 7, X, y - 22, 15, 34);
    c.move(X - 15, y - 8).curve(X - 7, y - 14, X + 7, y - 14, X + 15, y - 8).stroke(GLOSS.alpha(0.9), 3.4);
    c.move(X - 12, y - 4).curve(X - 5, y - 8, X + 5, y - 8, X + 12, y - 4).stroke(GLOSS.alpha(0.5), 2);
  } else if (facing == SIDE) {
    // The face looks towards larger x. Only the last point, above the forehead, follows the
    // fringe.
    c.smooth({{X + 16, y - 9},
              {X + 11, y - 22},
              {X - 3, y - 26},
              {X - 17, y - 19},
              {X - 21, y - 3},
              {X - 17, y + 11},
              {X - 9, y + 14},
              {X - 7, y + 2},
              {X - 1, y - 6},
              {X + 8, y - 10 + fringe}})
        .form(STRANDS, HAIR);
    // The strands start 3 apart and end 1.5 apart, so they draw together towards the nape.
    for (int i = 0; i < 5; i++)
      c.move(X + 8 - i * 3, y - 21)
          .curve(X - 2 - i * 3, y - 16, X - 9 - i * 2, y - 6, X - 9 - i * 1.5, y + 7)
          .stroke(Color(0x18141a, 0.26), 1.1);
    c.move(X + 8, y - 16).curve(X - 1, y - 20, X - 11, y - 16, X - 15, y - 6).stroke(GLOSS.alpha(0.95), 3);
  } else {
    // The first seven points go over the skull from one side to the other, the last five come back
    // along the hairline. Only those five move with the fringe, so the height of the hair stays as
    // it is.
    c.smooth({{X - 20, y + 2},
              {X - 20, y - 12},
              {X - 11, y - 23},
              {X, y - 26},
              {X + 11, y - 23},
              {X + 20, y - 12},
              {X + 20, y + 2},
              {X + 16, y - 6 + fringe},
              {X + 8, y - 12 + fringe},
              {X, y - 15 + fringe},
              {X - 8, y - 12 + fringe},
              {X - 16, y - 6 + fringe}})
        .form(STRANDS, HAIR);
    combed(c, 5, X, y - 24, 13, 12);
    c.move(X - 13, y - 14 + fringe * 0.3)
        .curve(X - 8, y - 20, X + 1, y - 21, X + 9, y - 17 + fringe * 0.3)
        .stroke(GLOSS.alpha(0.95), 3);
  }
}

void bun(Canvas& c, double x, double y, double r) {
  c.ellipse(x, y, r, r * 0.88).form(STRANDS, HAIR);
  c.arc(x, y, r * 0.62, PI * 1.1, PI * 1.6).stroke(GLOSS.alpha(0.9), 2);
  c.move(x - r * 0.6, y + r * 0.1)
      .curve(x - r * 0.2, y - r * 0.7, x + r * 0.4, y - r * 0.6, x + r * 0.6, y + r * 0.2)
      .stroke(Color(0x18141a, 0.3), 1.1);
}

void fall(Canvas& c, double x, double width, double top, double length) {  // hair down the back
  // Widest at six tenths of the length, then narrowing to an end that hangs 6% lower in the
  // middle. Style 1, with a length of 44 from HEAD - 6, is widest near HEAD + 20 and ends near
  // HEAD + 41.
  c.smooth({{x - width, top},
            {x + width, top},
            {x + width * 1.1, top + length * 0.6},
            {x + width * 0.6, top + length},
            {x, top + length * 1.06},
            {x - width * 0.6, top + length},
            {x - width * 1.1, top + length * 0.6}})
      .form(STRANDS, HAIR);
  combed(c, 5, x, top + 4, width * 0.8, length * 0.85);
  const double shine = top + length * 0.42;
  c.move(x - width * 0.8, shine).curve(x - width * 0.3, shine + 4, x + width * 0.3, shine + 4, x + width * 0.8, shine);
  c.stroke(GLOSS.alpha(0.65), 3.4);
}

// Where things on top of the head are seen: from the side they lie further back.
double crownOf(Facing facing) { return facing == SIDE ? X - 6 : X; }

// Calls draw for the left and then for the right, with side telling which. From the side one of
// the two would hide the other, so there is a single call, at X - 6 with a side of -1, and apart
// does not count.
void pair(Facing facing, double apart, const std::function<void(double x, double side)>& draw) {
  for (double side : {-1.0, 1.0})
    if (facing != SIDE || side < 0) draw(facing == SIDE ? X - 6 : X + side * apart, side);
}

void loop(Canvas& c, double x, double lean, double height) {  // a standing ring of hair
  // Inside at() the origin is the foot of the ring, so it tilts about the point where it stands on
  // the head. lean is the side that pair() hands on, which makes the two rings tilt opposite ways.
  c.at(x, HEAD - 20, 1, lean * 0.42, [&] {
    // The dark stroke has to come first: 8 of hair on 11.5 of ink leaves a rim of 1.75 along both
    // edges.
    c.ellipse(0, -height / 2, 8, height / 2).stroke(HAIR.ink, 11.5).stroke(STRANDS, 8);
    c.arc(0, -height / 2, 8, PI * 1.1, PI * 1.5).stroke(GLOSS.alpha(0.8), 2);
  });
}

void tail(Canvas& c, Facing facing) {  // tied high, and falling to the shoulder
  // way mirrors the outline, so that the tail stays at the same shoulder from the front and from
  // behind, and hangs behind the head from the side. Its tip is at X + 30, X - 30 and X - 36.
  const double x = crownOf(facing), way = facing == FRONT ? 1 : -1;
  c.smooth({{x - way * 5, HEAD - 24},
            {x + way * 3, HEAD - 38},
            {x + way * 20, HEAD - 38},
            {x + way * 34, HEAD - 20},
            {x + way * 37, HEAD + 6},
            {x + way * 30, HEAD + 24},
            {x + way * 26, HEAD + 2},
            {x + way * 16, HEAD - 18}})
      .form(STRANDS, HAIR);
  c.move(x + way * 8, HEAD - 33).curve(x + way * 22, HEAD - 33, x + way * 29, HEAD - 16, x + way * 31, HEAD + 4);
  c.stroke(GLOSS.alpha(0.8), 2.4);
}

void plait(Canvas& c, Facing facing) {  // over one shoulder
  const double x = facing == FRONT ? X + 20 : facing == BACK ? X - 18 : X - 10;
  // From the lowest knot to the highest, so that each overlaps the one below it. They shrink from
  // 7.5 to 4.5 on the way down and step 1.5 left and right in turn. worn() repeats the three
  // values of x for the ribbon.
  for (int i = 5; i >= 0; i--)
    c.ellipse(x + (i % 2 ? 1.5 : -1.5), HEAD + 4 + i * 8, 7.5 - i * 0.6, 5.6).form(STRANDS, HAIR);
}

void flower(Canvas& c, double x, double y, double r, Color color) {
  // 1.257 is a fifth of a full turn. Petals of 0.5 r around centres at 0.6 r reach 1.1 r from the
  // middle, so a flower is slightly larger than its r.
  for (int i = 0; i < 5; i++)
    c.circle(x + std::cos(i * 1.257) * r * 0.6, y + std::sin(i * 1.257) * r * 0.6, r * 0.5)
        .form(color, {.line = 1.1, .light = 0.7, .ink = LINE});
  c.circle(x, y, r * 0.32).fill(0xf8d048);
}

void clasp(Canvas& c, double x, double y, Color metal) {
  c.round(x - 9, y - 4, 18, 8, 3).form(metal, {.line = 1.5, .light = 1.5, .ink = LINE});
  // The pin is drawn after the plate and so lies across it, 10 longer at either end.
  c.move(x - 19, y + 1).line(x + 19, y - 4).stroke(LINE, 4.4).stroke(metal.light(0.3), 2.4);
}

// Cloth over the hair, down to the forehead
void wrap(Canvas& c, Facing facing, Color color, double high) {
  // high lifts only the middle of the top: 5 puts it at HEAD - 31, 2 at HEAD - 28. From behind the
  // middle of the lower edge drops by 22, to HEAD + 8, to cover the back of the head.
  const double x = facing == SIDE ? X - 2 : X, low = facing == BACK ? 6 : -6;
  c.smooth({{x - 21, HEAD + low},
            {x - 19, HEAD - 17},
            {x, HEAD - 26 - high},
            {x + 19, HEAD - 17},
            {x + 21, HEAD - 6},
            {x, HEAD - 14 + (facing == BACK ? 22 : 0)}})
      .form(color, CLOTHLIKE);
}

void band(Canvas& c, Facing facing, Color color) {  // round the forehead, its ends hang down behind
  // The ends come before the band, which then covers the place where they start, at HEAD - 8.
  if (facing != FRONT) {
    const double x = facing == SIDE ? X - 20 : X;
    for (double side : {-1.0, 1.0})
      c.smooth(
           {{x, HEAD - 8}, {x + side * 5 - 1, HEAD - 6}, {x + side * 9 - 4, HEAD + 22}, {x + side * 5 - 6, HEAD + 24}})
          .form(color, CLOTHLIKE);
  }
  c.smooth({{X - 21, HEAD - 10},
            {X, HEAD - 15},
            {X + 19, HEAD - 10},
            {X + 19, HEAD - 3},
            {X, HEAD - 8},
            {X - 21, HEAD - 3}})
      .form(color, CLOTHLIKE);
}

struct Style {
  // A length of 0 means that nothing falls down the back; hair() and the list of pictures both
  // test it before they call hairBehind().
  double fringe = 0, width = 0, length = 0;  // the last two: of what falls down the back
};
// The index is the number of the style. Row 0 is never used and row 8 belongs to the bald, but
// both must stay to keep the others in place. A row left out at the end would compile and give
// zeros.
constexpr Style STYLES[MEN + LADIES + 1] = {{},          {0, 12, 44}, {0},        {5},         {0},        {2, 6, 34},
                                            {7},         {3},         {},         {5, 17, 36}, {-2},       {2, 12, 26},
                                            {6, 15, 26}, {-2},        {4, 9, 22}, {0, 13, 50}, {6, 21, 46}};

void hairBehind(Canvas& c, int style, Facing facing) {
  const Style& s = STYLES[style];
  // From the side the hair is seen edge on, at 0.55 of its width and 12 further back: style 16
  // goes from 21 to 11.55. It starts at HEAD - 6, so that the cap covers its upper end.
  fall(c, facing == SIDE ? X - 12 : X, facing == SIDE ? s.width * 0.55 : s.width, HEAD - 6, s.length);
}

void hair(Canvas& c, int style, Facing facing) {
  // side puts what sits off the middle at the same side of the person in each view: the bun of
  // style 3 is at X + 12 from the front, at X - 12 from behind and at X - 6 from the side.
  const double x = crownOf(facing), side = facing == SIDE ? 0 : facing == BACK ? -1 : 1;
  // From behind, the falling hair lies over the body and belongs to this picture. For the other
  // two facings it is a picture of its own, "_behind".
  if (facing == BACK && STYLES[style].length > 0) hairBehind(c, style, facing);
  switch (style) {
    case 1: bun(c, x, HEAD - 33, 11); break;
    case 2: tail(c, facing); break;
    case 3: bun(c, x + 12 * side, HEAD - 26, 10); break;
    case 5: bun(c, x, HEAD - 32, 10); break;
    case 6:  // short and wild
      // Seven tufts in a fan around straight up. The odd ones turn 0.14 further and the even ones
      // 0.1 back, which makes them uneven. -3 % 2 is -1 and counts as odd here too.
      for (int i = -3; i <= 3; i++)
        leaf(c, X + i * 5, HEAD - 14, 21, -PI / 2 + i * 0.34 + (i % 2 ? 0.14 : -0.1), 0.36, STRANDS, 1.6);
      break;
    // The distances 13 here and 21 for MEN + 1 are written again in worn(), where the bands and
    // bows must meet these buns.
    case 7: pair(facing, 13, [&](double at, double) { bun(c, at, HEAD - 25, 9); }); break;
    case 10: bun(c, x, HEAD - 39, 9); break;
    case MEN + 1: pair(facing, 21, [&](double at, double) { bun(c, at, HEAD - 18, 12); }); break;
    case MEN + 2: bun(c, x, HEAD - 36, 15); break;
    case MEN + 3: plait(c, facing); break;
    case MEN + 4: pair(facing, 10, [&](double at, double lean) { loop(c, at, lean, 20); }); break;
    default: break;
  }
  // The cap comes last, to cover the lower ends of buns, tufts and tail.
  cap(c, facing, STYLES[style].fringe);
}

// At one side of the head, as on the portraits
void ornament(Canvas& c, Facing facing, int way) {
  const HairWay& w = HAIR_WAYS[way];
  // Odd ways go to the right and even ones to the left, swapped from behind. As way % 4 is odd
  // just when way is, each kind of ornament keeps its side, and ways 4 apart differ only in their
  // colours.
  const double side = (way % 2 ? 1 : -1) * (facing == BACK ? -1 : 1), y = HEAD - 16;
  const double x = facing == SIDE ? X - 5 : X + side * 16;
  switch (way % 4) {
    case 0: flower(c, x, y, 10, w.trim), flower(c, x + side * 4, y + 12, 6, 0xffc4d0); break;
    case 1:
      for (int i = 0; i < 3; i++) flower(c, x + side * i * 2, y - 4 + i * 9, 7, w.trim);
      break;
    case 2:
      for (double s : {-1.0, 1.0}) c.smooth({{x, y}, {x + s * 12, y - 8}, {x + s * 12, y + 7}}).form(w.trim, CLOTHLIKE);
      break;
    default:
      // The pin rises outwards. Its bead and the pendant below it share the outer end, 14 from x,
      // so these three belong together when one is moved.
      c.move(x - side * 12, y + 4).line(x + side * 14, y - 8).stroke(LINE, 5.6).stroke(w.trim, 3.4);
      c.circle(x + side * 14, y - 8, 4.6).form(w.metal, CLOTHLIKE);
      c.round(x + side * 14 - 3, y - 2, 6, 15, 2).form(w.metal, CLOTHLIKE);
      break;
  }
}

void worn(Canvas& c, int style, Facing facing, int way) {
  // The heights and offsets below repeat those of hair() for the same style; a bun moved there
  // leaves its ornament behind unless it is moved here too.
  const double x = crownOf(facing), side = facing == BACK ? -1 : 1;
  const HairWay& w = HAIR_WAYS[way];
  switch (style) {
    case 1: clasp(c, x, HEAD - 26, GILT); break;
    case 2: c.round(x - 11, HEAD - 29, 22, 10, 3).form(0x3f8ac0, CLOTHLIKE); break;
    // The comparison counts as 0 or 1 and takes the offset away from the side, as a side of 0 does
    // in hair().
    case 3: c.round(x + 12 * side * (facing != SIDE) - 8, HEAD - 24, 16, 6, 2).form(0xe8e0d0, CLOTHLIKE); break;
    case 4:  // a scholar's cap
      wrap(c, facing, 0x3a5684, 5);
      c.polygon({{x - 13, HEAD - 24}, {x - 10, HEAD - 43}, {x + 10, HEAD - 43}, {x + 13, HEAD - 24}})
          .form(0x2f466e, CLOTHLIKE);
      // The stone sits on the forehead: in the middle from the front, 12 towards the face from the
      // side, and out of sight from behind.
      if (facing != BACK) c.round(X - 4 + (facing == SIDE) * 12, HEAD - 21, 8, 9, 2).form(0xa8e8c8, {.line = 1.4});
      break;
    case 5: band(c, facing, SCARLET); break;
    case 7:
      pair(facing, 13, [&](double at, double) { c.round(at - 6, HEAD - 21, 12, 5, 2).form(0x58b088, CLOTHLIKE); });
      break;
    case 10:  // a topknot held by two pins
      c.round(x - 8, HEAD - 29, 16, 5, 2).form(0x58b088, CLOTHLIKE);
      clasp(c, x, HEAD - 33, GILT);
      break;
    case 11:  // a traveller's cloth, knotted behind
      wrap(c, facing, 0x8aa848, 2);
      // The knot is at the back, so its ends do not show from the front. Angles grow from the
      // right downwards; 0.8 more turns the ends from 0.9 and 1.5 to 1.7 and 2.3, down and away
      // from the face.
      if (facing != FRONT)
        for (double turn : {0.9, 1.5})
          leaf(c, facing == SIDE ? X - 19 : X, HEAD - 4, 20, turn + (facing == SIDE) * 0.8, 0.32, 0x76923c, 1.4);
      break;
    case MEN + 1:  // bows below the buns
      pair(facing, 21, [&](double at, double) {
        for (double s : {-1.0, 1.0})
          c.smooth({{at, HEAD - 6}, {at + s * 9, HEAD - 11}, {at + s * 9, HEAD - 1}}).form(w.trim, CLOTHLIKE);
      });
      break;
    case MEN + 2:  // a crown
      // The three points fan out from the head, and the clasp then covers their feet.
      for (int i = -1; i <= 1; i++) leaf(c, x + i * 8, HEAD - 26, 17, -PI / 2 + i * 0.4, 0.34, w.metal, 1.5);
      clasp(c, x, HEAD - 26, w.metal);
      break;
    case MEN + 3:
      // Same x as in plait(). The lowest knot is centred on HEAD + 44, so the ribbon from HEAD +
      // 42 to HEAD + 48 ties it.
      c.round((facing == FRONT  ? X + 20
               : facing == BACK ? X - 18
                                : X - 10) -
                  6,
              HEAD + 42, 12, 6, 2)
          .form(w.trim, CLOTHLIKE);
      break;
    case MEN + 4: clasp(c, x, HEAD - 25, w.metal); break;
    default: break;
  }
  // Styles 12 and 13 have bows or a crown already and get an ornament only from way 1 on; 14 to 16
  // have one in way 0 as well.
  if (style > MEN && (way || style > MEN + 2)) ornament(c, facing, way);
}

const Subject hairdos("people", [](Sheet& s) {
  for (int style = 1; style <= MEN + LADIES; style++) {
    if (style == BALD) continue;
    const std::string name = "hair" + std::to_string(style);
    for (auto [facing, suffix] : FACINGS) {
      // A plain copy for the lambdas, since a structured binding could not be captured before
      // C++20.
      auto f = facing;
      add(s, name + suffix, [f, style](Canvas& c) { hair(c, style, f); });
      // Men have one way, ladies as many as HAIR_WAYS has rows. Styles 6 and 9 have no case in
      // worn() and would give empty pictures. Way 0 has no number in its name: "hair12_trim", then
      // "hair12_trim1".
      for (int way = 0; way < (style > MEN ? int(std::size(HAIR_WAYS)) : 1) && style != 6 && style != 9; way++)
        add(s, name + "_trim" + (way ? std::to_string(way) : "") + suffix,
            [f, style, way](Canvas& c) { worn(c, style, f, way); });
      if (f != BACK && STYLES[style].length > 0)
        add(s, name + "_behind" + suffix, [f, style](Canvas& c) { hairBehind(c, style, f); });
    }
  }
});

}  // namespace
}  // namespace Art::People
