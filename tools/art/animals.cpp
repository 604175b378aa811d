// Animals in parts: animal/KIND_PART, with "_s" to the right, "_f" towards us, "_b" away. All parts of a kind share one
// pivot, the ground below its middle. Four legs: body, head, tail, foreleg, hindleg; seen from the front and back there
// is one leg, to be mirrored. Legs belong behind the body. Birds have a wing and a leg. Snakes are a body and a head.
#include "beasts.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Draws animals as separate body parts and registers every part in a sheet under a name.
// Four-legged kinds and birds come from tables of proportions that shared functions turn into
// shapes, while snakes, turtles, frogs and the hedgehog have shapes of their own. The add
// functions hand the sheet a drawing function per part, with copies of the data it needs. All
// parts use one canvas size and one pivot, so they meet when laid over each other, provided that
// body, head, neck and tail take their places from the same formulas. beastHead draws a single
// head at a chosen place and size, for the most part with the same code.
constexpr double W = 220, H = 190, X = 110, GROUND = 168;
constexpr Color LINE = 0x2a211c;
// The common finish of nearly all shapes. Where two shapes must merge, a copy with line set to 0
// leaves out the outline.
constexpr Form FUR{.line = 1.9, .light = 1, .soft = 1.5, .wobble = 0.6, .grain = 1.8, .ink = LINE};

// ear() handles ROUNDED and HANGING on their own. POINTED and LONG share one outline there and
// differ in length and width.
enum Ears { POINTED, ROUNDED, LONG, HANGING };
// In the side view THIN and HAIR share one path and differ in thickness, colour and number of end
// hairs. BUSHY is what remains after the other cases, so a new value would be drawn as a bushy
// tail there.
enum Tail { BUSHY, THIN, STUMP, HAIR };

// Proportions of one four-legged kind, in canvas units or as factors of the body height. The table
// fills it by field name, and C++ wants such names in the order of declaration, so moving a field
// here means moving it in the table too.
struct Beast {
  // Becomes the middle of the picture names, as in animal/wolf_body_s. The drawing functions keep
  // a copy of this pointer, so it has to point at text that outlives them, as string literals do.
  const char* name;
  Color fur, belly;
  double length, height, legs;  // of the body; the legs below it
  // Factors: the radius of the head is 0.36 of the body height in the side view and 0.4 from the
  // front, times head. The snout is then 0.9 of that radius times snout.
  double head = 1, snout = 1;
  Ears ears = POINTED;
  Tail tail = BUSHY;
  int stripes = 0;     // 1 stripes, 2 spots
  double ear = 1;      // size of the ears
  double antlers = 0;  // length
  double horns = 0;
  bool wool = false;
  // The sign picks the kind of teeth: above 0 gives tusks that rise, a disc for a nose and
  // bristles on the back; below 0 gives fangs that hang down; 0 gives neither.
  double tusks = 0;
  // Length of the hairs on the neck, or of the bristles along the back when tusks is above 0.
  double mane = 0;
  double neck = 0;  // how high the head is carried
  int tails = 1;
  bool hooves = false;
  // Sets the number and length of the hairs in coat(). Above 0.4 it also adds tufts at chest and
  // cheeks, except for kinds with wool.
  double shaggy = 0.5;        // 0 smooth, 1 long hair
  double hump = 0;            // of the shoulders
  double round = 0;           // 1: sits like a ball
  Color limbs = Color(0, 0);  // of legs, ears and the rings round the eyes; none: as the fur
  // Up to 2 a bushy tail trails behind the body; above 2 it is carried up over the back.
  double brush = 1;           // size of the tail

  // An alpha of 0 marks the colour as not given, so the fur stands in for it.
  Color limb() const { return limbs.a > 0 ? limbs : fur; }
};

// The height on the canvas of the top of the body. As y grows downwards, a wolf with legs of 30
// and a body of 38 has its back at 168 - 30 - 38 = 100 and its belly at 138.
double back(const Beast& b) { return GROUND - b.legs - b.height; }

// Hair over the shape that was drawn last: pale above, dark below, all swept back.
void coat(Canvas& c, const Beast& b, double x, double y, double rx, double ry, double sweep) {
  // The hairs are strewn over a whole rectangle, so the corners would lie outside a rounded body
  // without this limit. It goes by the shape drawn last, hence callers must draw that shape right
  // before.
  c.inside([&] {
    // The number follows the area, so that large and small beasts look equally dense. A wolf's
    // flank has rx 44, ry 19 and shaggy 1: 836 * 0.09 gives 75 hairs.
    const int count = int(rx * ry * (0.04 + 0.05 * b.shaggy));
    for (int i = 0; i < count; i++) {
      double px = c.random(-1, 1), py = c.random(-1, 1);
      // The border between pale and dark is drawn anew for each hair. Above -0.5 all are pale,
      // below 0.4 all are dark, and between them the two mix, so no edge shows.
      Color tone = py < c.random(-0.5, 0.4) ? b.fur.light(0.3) : b.fur.dark(0.34);
      leaf(c, x + px * rx, y + py * ry, c.random(4, 7) + 4 * b.shaggy, sweep + c.random(-0.3, 0.3), 0.13,
           tone.alpha(0.42));
    }
  });
}

// Tufts that stand out from the outline, so that it isn't smooth as a toy's.
void tufts(Canvas& c, const std::vector<Point>& along, double length, double angle, Color color) {
  // Length, angle and tone vary a little from tuft to tuft, so that a row of them doesn't look
  // stamped.
  for (size_t i = 0; i < along.size(); i++)
    leaf(c, along[i].x, along[i].y, length * c.random(0.8, 1.2), angle + c.random(-0.25, 0.25), 0.26,
         color.mix(color.dark(0.3), c.random(0, 0.4)), 0.6);
}

// Stripes or spots between two x positions, drawn straight onto the finished coat. Callers do this
// last, or the hair would cover them. With lengthwise false just the stripes change; spots are
// strewn the same way in both views.
void markings(Canvas& c, const Beast& b, double left, double right, bool lengthwise = true) {
  const double y = back(b), h = b.height;
  if (b.stripes == 1 && !lengthwise) {  // seen from behind they lie across
    for (int i = 0; i < 4; i++)
      for (double side : {-1.0, 1.0}) {
        // Four pairs at 0.3, 0.47, 0.64 and 0.81 of the body height. They start 3 units outside
        // the edge and run inwards and slightly down from both sides.
        double edge = side < 0 ? left : right, at = y + h * (0.3 + i * 0.17);
        leaf(c, edge + side * 3, at, (right - left) * 0.4, side < 0 ? 0.3 : PI - 0.3, 0.16, LINE.alpha(0.85));
      }
    return;
  }
  // Nothing is drawn when stripes is 0, as the condition fails at once. Otherwise the width is cut
  // into nine equal columns with x in the middle of each.
  for (int i = 0; i < 9 && b.stripes; i++) {
    double x = left + (right - left) * (i + 0.5) / 9;
    if (b.stripes == 1) {
      leaf(c, x, y - h * 0.02, h * c.random(0.5, 0.68), PI / 2 + c.random(-0.05, 0.3), 0.1, LINE.alpha(0.88));
      // Every other column gets a short stripe rising from the belly, between the long ones that
      // hang from the back.
      if (i % 2) leaf(c, x + 4, y + h * 0.96, h * 0.3, -PI / 2 - 0.2, 0.13, LINE.alpha(0.8));
    } else {
      for (int k = 0; k < 2; k++)
        c.ellipse(x + c.random(-4, 4), y + b.height * c.random(0.15, 0.6), 2.8, 2.2).fill(Color(0xfff4e0, 0.9));
    }
  }
}

// Centre of the head in the side view. The neck in bodySide, the head picture and beastHead all
// rely on it, so that head and body meet. For a wolf r is 38 * 0.36 * 1.2 = 16.4, which gives x =
// 110 + 44 + 8.2 = 162.2 and y = 100 - 2.5 = 97.5. With round at 1 the factor drops from 0.5 to
// -0.4, and the head moves back over the body.
Point headPlace(const Beast& b) {
  double r = b.height * 0.36 * b.head;
  return {X + b.length * 0.5 + r * (0.5 - 0.9 * b.round), back(b) - r * 0.15 - b.neck};
}

// The shapes are drawn twice, so that no line remains where they meet.
void bodySide(Canvas& c, const Beast& b) {
  // Here l is half the length, since the points of the trunk are measured from the middle of the
  // canvas.
  double l = b.length / 2, y = back(b), h = b.height;
  Point head = headPlace(b);
  // Lays the outline without painting it, so the caller can fill it or use it as the limit for
  // hair. A rise in round lifts the back and fills out the hind part below; hump lifts the
  // shoulders.
  auto trunk = [&]() -> Canvas& {
    if (b.wool) return lobed(c, X, y + h * 0.5, l * 1.05, h * 0.56, 11, 0.07);
    return c.smooth({{X - l, y + h * (0.4 + 0.14 * b.round)},
                     {X - l * 0.74, y + h * (0.04 - 0.1 * b.round)},
                     {X - l * 0.1, y + h * (0.1 - 0.1 * b.round)},
                     {X + l * 0.56, y - h * (0.04 + b.hump - 0.16 * b.round)},
                     {X + l * 1.02, y + h * 0.34},
                     {X + l * 0.84, y + h * 0.88},
                     {X + l * 0.1, y + h * (0.98 + 0.06 * b.round)},
                     {X - l * 0.36, y + h * (0.84 + 0.2 * b.round)},
                     {X - l * 0.84, y + h * 0.94}});
  };
  // Runs from inside the shoulder through the midpoint to the centre of the head, so both ends are
  // hidden under other shapes.
  auto neck = [&]() -> Canvas& {
    return limb(c, {{X + l * 0.6, y + h * 0.42}, {(X + l * 0.8 + head.x) / 2, (y + h * 0.2 + head.y) / 2}, head},
                h * 0.8, h * 0.5 * b.head);
  };
  Form inner = FUR;
  // For the second pass over the neck, which must cover the trunk's outline and add none of its
  // own.
  inner.line = 0;
  const bool hairy = !b.wool && b.shaggy > 0.4;
  // The chest tufts come first, so that the trunk covers their roots and just the tips stand out.
  if (hairy)
    tufts(c, {{X + l * 0.84, y + h * 0.56}, {X + l * 0.88, y + h * 0.66}, {X + l * 0.78, y + h * 0.74}}, h * 0.28,
          PI * 0.46, b.belly.mix(b.fur, 0.4));
  // First pass, with outlines: the trunk's line now crosses the root of the neck. The later pass
  // without a line paints over it there, while the outer contour stays.
  neck().form(b.fur, FUR);
  trunk().form(b.fur, FUR);
  // Wool gets curls instead of hair and ends here, so belly tint, mane and markings don't apply to
  // such kinds.
  if (b.wool) {
    c.inside([&] {
      for (int i = 0; i < 26; i++) {
        double px = X + c.random(-0.9, 0.9) * l, py = y + h * c.random(0.08, 0.95);
        c.arc(px, py, c.random(4, 7), c.random(0, 2), c.random(3.4, 5.4)).stroke(b.fur.dark(0.3).alpha(0.5), 1.3);
      }
    });
    return;
  }
  c.inside([&] {  // the belly is pale without an edge
    // The ellipses shrink and sink, with their tops at 0.66, 0.75, 0.84 and 0.93 of the height,
    // and the last one at 1.02. The thin layers add up towards the belly, which makes the soft
    // edge.
    for (int i = 0; i < 5; i++)
      c.ellipse(X + l * 0.08, y + h * (1.02 + i * 0.03), l * (1 - i * 0.07), h * (0.36 - i * 0.06))
          .fill(b.belly.alpha(0.24));
  });
  // Lays the outline again, since the hair is held within the latest shape, and that would
  // otherwise be one of the belly's ellipses.
  trunk();
  coat(c, b, X, y + h * 0.5, l, h * 0.5, PI - 0.25);
  neck().form(b.fur, inner);
  coat(c, b, (X + l * 0.7 + head.x) / 2, (y + h * 0.4 + head.y) / 2, h * 0.5, h * 0.5, PI - 0.7);
  // Shoulder and haunch
  c.arc(X - l * 0.62, y + h * 0.62, h * 0.4, -1.3, 0.9).stroke(b.fur.dark(0.6).alpha(0.5), 1.5);
  // Kinds that sit like a ball carry the head over this spot, so the shoulder line is left out for
  // them.
  if (b.round < 0.5) c.arc(X + l * 0.6, y + h * 0.56, h * 0.4, 1.9, 4).stroke(b.fur.dark(0.6).alpha(0.42), 1.4);
  // With tusks the mane value means the bristles further down, so this row is left out for them.
  if (b.mane > 0 && b.tusks == 0)
    for (int i = 0; i < 15; i++) {
      // t goes from 0 at the shoulder to 1 just behind and above the centre of the head. Because
      // the end is taken from headPlace, the mane follows a longer neck without further change.
      double t = i / 14.0, x = X + l * 0.55 + (head.x - X - l * 0.62) * t,
             my = y + h * 0.06 + (head.y - h * 0.12 - y) * t;
      leaf(c, x, my, b.mane, PI * 0.7 + c.random(-0.2, 0.2), 0.22, b.fur.dark(0.5 + 0.1 * (i % 2)), 0.7);
    }
  // The term with hump makes the roots climb towards the shoulders, along with the outline of the
  // trunk.
  if (b.tusks > 0)  // bristles along the back
    for (int i = 0; i < 16; i++)
      leaf(c, X - l * 0.6 + l * 1.3 * i / 15, y + h * (0.13 - b.hump * (i / 15.0)), b.mane * c.random(0.7, 1.1),
           -PI / 2 - 0.5, 0.2, b.fur.dark(0.45), 0.7);
  markings(c, b, X - l * 0.8, X + l * 0.7);
}

// One body for both views from the ends. Seen from the front it gets a pale belly and chest tufts;
// from behind it gets markings and, for kinds with tusks, bristles. The half width w comes from
// the height, because the length can't be seen from here.
void bodyFront(Canvas& c, const Beast& b, bool behind) {
  double w = b.height * (b.tusks > 0 ? 0.58 : 0.5), y = back(b), h = b.height;
  if (b.wool) {
    lobed(c, X, y + h * 0.5, w * 1.1, h * 0.55, 8, 0.08).form(b.fur, FUR);
    c.inside([&] {
      for (int i = 0; i < 14; i++)
        c.arc(X + c.random(-0.9, 0.9) * w, y + h * c.random(0.1, 0.9), c.random(4, 7), c.random(0, 2), 4.6)
            .stroke(b.fur.dark(0.3).alpha(0.5), 1.3);
    });
    return;
  }
  c.smooth({{X - w * 0.94, y + h * 0.34},
            {X - w * 0.5, y + h * 0.02},
            {X + w * 0.5, y + h * 0.02},
            {X + w * 0.94, y + h * 0.34},
            {X + w * 1.02, y + h * 0.76},
            {X, y + h * 1.02},
            {X - w * 1.02, y + h * 0.76}})
      .form(b.fur, FUR);
  // Must come right after the body's shape, which limits it. The ellipses share one centre and
  // shrink, so the colour is strongest in the middle.
  if (!behind)
    c.inside([&] {
      for (int i = 0; i < 4; i++)
        c.ellipse(X, y + h * 0.72, w * (0.76 - i * 0.12), h * (0.44 - i * 0.07)).fill(b.belly.alpha(0.34));
    });
  coat(c, b, X, y + h * 0.5, w, h * 0.5, PI / 2);
  if (!behind && b.shaggy > 0.4)
    tufts(c, {{X - w * 0.4, y + h * 0.4}, {X + w * 0.4, y + h * 0.4}, {X, y + h * 0.46}}, h * 0.3, PI / 2,
          b.belly.mix(b.fur, 0.15));
  if (behind) markings(c, b, X - w * 0.72, X + w * 0.72, false);
  if (behind && b.tusks > 0)  // bristles along the back, the nearest ones last
    for (int row = 0; row < 7; row++)
      for (double side : {-1.0, 1.0, -0.5, 0.5, 0.0})
        leaf(c, X + side * (8 - row), y + h * (0.06 + row * 0.05), b.mane * c.random(0.7, 1), -PI / 2 + side * 0.5,
             0.16, b.fur.dark(c.random(0.3, 0.55)), 0.5);
}

// Draws one leg whose foot stands at x on the ground; the same code serves side, front and back
// views.
void leg(Canvas& c, const Beast& b, double x, bool hind) {
  // The leg starts well above the belly so that no gap shows at the joint. For a wolf the top is
  // 168 - 30 - 13.3 = 124.7 while the belly is at 138; the body, drawn over it, hides the overlap.
  double top = GROUND - b.legs - b.height * 0.35, w = b.height * 0.22;
  // Shifts the middle of the leg: clearly backwards for a hind leg, a little forwards for a
  // foreleg.
  double bend = hind ? -w * 0.6 : w * 0.15;
  const Color foot = b.hooves ? Color(0x3c3230) : b.limb().dark(0.14);
  limb(c, {{x, top}, {x + bend, GROUND - b.legs * 0.5}, {x + 1, GROUND - 3}}, w * (hind ? 2.1 : 1.5), w * 0.74)
      .form(b.limb().dark(0.04), FUR);
  // The cast to void throws away the canvas that the chain returns, so drawing and leaving fit in
  // one statement. The same form is used further down.
  if (b.hooves)
    return void(
        c.polygon(
             {{x - w * 0.36, GROUND - 8}, {x + w * 0.5, GROUND - 8}, {x + w * 0.74, GROUND}, {x - w * 0.5, GROUND}})
            .form(foot, FUR));
  // The fixed 2.4 keeps the feet of small animals visible: a mouse has w = 3.3 and gets 4.4
  // instead of 2.0.
  const double paw = w * 0.62 + 2.4;
  c.ellipse(x + 3, GROUND - 3.4, paw, 4.6).form(foot, FUR);
  for (double toe : {0.1, 0.55})
    c.move(x + 3 + paw * toe, GROUND - 4.6).line(x + 3 + paw * toe + 0.8, GROUND - 0.6).stroke(LINE.alpha(0.7), 1.1);
}

// Draws one ear with its root near x, y. side is the direction and amount of the lean: 1 and -1
// spread a pair in the front view, while the small negative values of the side view tilt both
// backwards.
void ear(Canvas& c, const Beast& b, double x, double y, double r, double side) {
  r *= b.ear;
  const Color inner(0xe8b0a0, 0.75);
  if (b.ears == ROUNDED) {
    // Uses the limb colour, so a beast with dark limbs gets dark round ears as well; the other
    // forms of ear take the fur.
    c.circle(x, y, r * 0.42).form(b.limb(), FUR);
    return void(c.circle(x, y + r * 0.06, r * 0.22).fill(b.limb().dark(0.3).mix(inner, 0.4)));
  }
  if (b.ears == HANGING) return void(leaf(c, x, y, r * 0.95, PI / 2 - side * 0.5, 0.3, b.fur.dark(0.2), 1.6));
  // A long ear reaches twice the radius but is narrower, 0.22 against 0.3 to each side. The inner
  // patch below uses the same two values and so keeps within either form.
  double length = r * (b.ears == LONG ? 2 : 0.95), w = b.ears == LONG ? 0.22 : 0.3;
  c.smooth({{x - r * w, y + r * 0.2},
            {x - r * w + side * r * 0.12, y - length * 0.6},
            {x + side * r * 0.26, y - length},
            {x + r * w + side * r * 0.1, y - length * 0.5},
            {x + r * w, y + r * 0.2}})
      .form(b.fur, FUR);
  c.polygon({{x - r * w * 0.4, y + r * 0.1}, {x + side * r * 0.16, y - length * 0.7}, {x + r * w * 0.5, y + r * 0.1}})
      .fill(inner);
}

// A dark eye with a light in it; a pale rim shows it on dark fur.
void eye(Canvas& c, const Beast& b, double x, double y, double r) {
  // Painted from the outside in: rim, dark eye, two lights. The lights sit at the same offsets in
  // both eyes, so that they seem to come from one source.
  c.ellipse(x, y, r * 1.36, r * 1.5).fill(b.fur.light(0.4).alpha(0.8));
  c.ellipse(x, y, r, r * 1.22).fill(LINE);
  c.circle(x - r * 0.3, y - r * 0.42, r * 0.38).fill(0xffffff);
  c.circle(x + r * 0.34, y + r * 0.44, r * 0.2).fill(Color(0xffffff, 0.6));
}

// Beam and tines are gathered into one path and stroked together at the end. Thus the dark stroke
// lies under all of the pale one, and no dark line cuts through the forks. The widths 5.6 and 3
// leave a rim of 1.3 on both sides.
void antler(Canvas& c, double x, double y, double length, double side) {
  c.move(x, y).curve(x + side * 4, y - length * 0.4, x + side * length * 0.5, y - length * 0.5, x + side * length * 0.5,
                     y - length);
  c.move(x + side * 3, y - length * 0.36).line(x - side * length * 0.16, y - length * 0.72);
  c.move(x + side * length * 0.42, y - length * 0.58)
      .line(x + side * length * 0.82, y - length * 0.8)
      .stroke(LINE, 5.6)
      .stroke(0xd8b888, 3);
}

// Works with two strokes like the antler. side may be a fraction: the side view passes 0.6 to
// narrow the curve.
void horn(Canvas& c, double x, double y, double length, double side) {
  c.move(x, y).curve(x + side * length * 0.7, y + 2, x + side * length, y - length * 0.4, x + side * length * 0.7,
                     y - length);
  c.stroke(LINE, 6.4).stroke(0xe8dcc0, 3.8);
}

// The head in the side view, facing right. What grows from behind the skull is drawn first, then
// the skull, then muzzle, eye and mouth upon it, and horns or antlers last.
void headSide(Canvas& c, const Beast& b) {
  const Point place = headPlace(b);
  const double x = place.x, y = place.y;
  // The radius must match the one in headPlace, or the head would sit off the neck. A wolf has r =
  // 16.4 and a snout of 17.7, so its muzzle ends about 0.8r + 17.7 = 30.9 to the right of the
  // centre, near x = 193 on a canvas 220 wide.
  double r = b.height * 0.36 * b.head, snout = r * 0.9 * b.snout;
  ear(c, b, x - r * 0.02, y - r * 0.7, r * 0.9, -0.2);
  ear(c, b, x - r * 0.42, y - r * 0.6, r, -0.4);
  if (b.shaggy > 0.4 && !b.wool)
    tufts(c, {{x - r * 0.4, y + r * 0.5}, {x - r * 0.1, y + r * 0.66}, {x - r * 0.6, y + r * 0.2}}, r * 0.66, PI * 0.74,
          b.fur.light(0.1));
  // Just the three points on the right contain the snout, so a longer muzzle leaves the skull
  // itself as it is.
  c.smooth({{x - r * 0.98, y},
            {x - r * 0.5, y - r * 0.92},
            {x + r * 0.4, y - r * 0.82},
            {x + r * 0.8 + snout * 0.36, y - r * 0.08},
            {x + r * 0.8 + snout, y + r * 0.16},
            {x + r * 0.75 + snout * 0.84, y + r * 0.62},
            {x, y + r * 0.88}})
      .form(b.fur, FUR);
  c.inside([&] {
    for (int i = 0; i < 3; i++)
      c.ellipse(x + r * 0.8 + snout * 0.36, y + r * 0.78, snout * (1 - i * 0.12) + r * 0.36, r * (0.56 - i * 0.09))
          .fill(b.belly.alpha(0.5));
  });
  if (b.tusks > 0)
    c.ellipse(x + r * 0.78 + snout, y + r * 0.34, r * 0.15, r * 0.3).form(b.belly.mix(0xd8a090, 0.5), FUR);
  else
    c.ellipse(x + r * 0.74 + snout, y + r * 0.2, r * 0.2, r * 0.17).fill(LINE);
  c.circle(x + r * 0.7 + snout, y + r * 0.14, r * 0.06).fill(Color(0xffffff, 0.6));
  // The patch lies under the eye, whose pale rim then stands out against it.
  if (b.limbs.a > 0) c.ellipse(x + r * 0.32, y - r * 0.06, r * 0.34, r * 0.42).fill(b.limbs);
  eye(c, b, x + r * 0.34, y - r * 0.14, r * 0.14 + 1);
  c.move(x + r * 0.56 + snout * 0.94, y + r * 0.42)
      .curve(x + r * 0.6 + snout * 0.5, y + r * 0.62, x + r * 0.7, y + r * 0.6, x + r * 0.5, y + r * 0.44)
      .stroke(LINE.alpha(0.8), 1.3);
  if (b.stripes == 1)
    for (double k : {0.0, 0.3, 0.6})
      leaf(c, x - r * 0.7 + k * r * 0.5, y - r * (0.2 + k), r * 0.5, 0.7 - k, 0.16, LINE.alpha(0.8));
  if (b.horns > 0) horn(c, x - r * 0.1, y - r * 0.6, b.horns, 0.6);
  if (b.antlers > 0)
    antler(c, x - r * 0.2, y - r * 0.8, b.antlers, -1), antler(c, x + r * 0.1, y - r * 0.8, b.antlers * 0.9, 0.8);
  // The tip ends at y - tusks, and the sign gives the direction. A boar's 3 puts it 3 units above
  // the centre of the head; a musk deer's -16 puts it 16 below, past the jaw, as a fang.
  if (b.tusks != 0)
    c.move(x + r * 0.7 + snout * 0.5, y + r * 0.5)
        .curve(x + r + snout * 0.5, y + r * 0.4, x + r + snout * 0.6, y + r * 0.1, x + r * 0.8 + snout * 0.6,
               y - b.tusks)
        .stroke(LINE, 4.4)
        .stroke(0xf6efdc, 2.4);
}

// Head from the front, or from behind when behind is set. Both views share ears, horns and skull;
// the view from behind stops after the hair.
void headFront(Canvas& c, const Beast& b, bool behind) {
  const bool bowed = behind && b.tusks > 0;  // hardly more than its ears is seen above the back
  // The centre lies slightly below the line of the back in the front view and half a radius above
  // it from behind. For a wolf with r = 18.2 and the back at 100 that is 101.8 and 90.9.
  double r = b.height * 0.4 * b.head, y = back(b) + (bowed ? r * 0.5 : behind ? -r * 0.5 : r * 0.1);
  // These come before the skull, so that it covers their roots.
  for (double s : {-1.0, 1.0}) {
    if (b.antlers > 0) antler(c, X + s * r * 0.4, y - r * 0.7, b.antlers, s);
    if (b.horns > 0) horn(c, X + s * r * 0.5, y - r * 0.6, b.horns, s);
    ear(c, b, X + s * r * 0.72, y - r * 0.66, r, s);
    if (b.shaggy > 0.4 && !b.wool)
      tufts(c, {{X + s * r * 0.7, y + r * 0.1}, {X + s * r * 0.64, y + r * 0.34}}, r * 0.6, PI / 2 - s * 0.9,
            b.fur.light(0.1));
  }
  // Grazers have long faces.
  const double slim = b.hooves && !b.wool ? 0.8 : 1, chin = b.hooves && !b.wool ? 1.3 : 0.95;
  // Hoofed kinds without wool have chin at 1.3, which also selects the narrower jaw of 0.44. For
  // the others chin is 0.95 and the jaw 0.66.
  c.smooth({{X - r * slim, y - r * 0.1},
            {X - r * 0.6 * slim, y - r * 0.85},
            {X + r * 0.6 * slim, y - r * 0.85},
            {X + r * slim, y - r * 0.1},
            {X + r * (chin > 1 ? 0.44 : 0.66), y + r * (chin - 0.27)},
            {X, y + r * chin},
            {X - r * (chin > 1 ? 0.44 : 0.66), y + r * (chin - 0.27)}})
      .form(b.fur, FUR);
  // Nothing of the face is seen from behind, so hair finishes the picture.
  if (behind) return coat(c, b, X, y, r, r, PI / 2);
  // A long snout points towards the viewer here, so its effect on the width stops at 1.15; a horse
  // with 1.7 gets no more than that. low is y for round faces and 0.35r deeper for long ones,
  // which takes nose and mouth down with the chin.
  const double muzzle = r * (chin > 1 ? 0.42 : 0.5) * std::min(b.snout, 1.15), low = y + r * (chin - 0.95);
  c.inside([&] { c.ellipse(X, low + r * 0.62, muzzle * 1.5, r * 0.5).fill(b.belly.alpha(0.5)); });
  // Without an outline, so that the muzzle blends into the face.
  c.ellipse(X, low + r * 0.5, muzzle, r * 0.36).form(b.belly, {.line = 0, .light = 0.7});
  if (b.tusks > 0) {  // a disc to dig with
    c.ellipse(X, low + r * 0.36, r * 0.36, r * 0.27).form(b.belly.mix(0xd8a090, 0.5), FUR);
    for (double s : {-1.0, 1.0}) c.ellipse(X + s * r * 0.13, low + r * 0.36, r * 0.07, r * 0.1).fill(LINE);
  } else {
    c.ellipse(X, low + r * 0.34, r * 0.18, r * 0.13).fill(LINE);
    c.circle(X - r * 0.05, low + r * 0.3, r * 0.05).fill(Color(0xffffff, 0.6));
    for (double s : {-1.0, 1.0})
      c.move(X, low + r * 0.46)
          .curve(X + s * r * 0.04, low + r * 0.64, X + s * r * 0.2, low + r * 0.68, X + s * r * 0.28, low + r * 0.56)
          .stroke(LINE.alpha(0.85), 1.2);
  }
  for (double s : {-1.0, 1.0}) {
    if (b.limbs.a > 0) c.ellipse(X + s * r * 0.5, y, r * 0.3, r * 0.38).fill(b.limbs);
    eye(c, b, X + s * r * 0.48, y - r * 0.06, r * 0.14 + 1);
    // In this view the sign of tusks matters and not its size: the length of tusks and fangs
    // follows from the head's radius.
    if (b.tusks > 0)
      c.move(X + s * r * 0.36, y + r * 0.66).line(X + s * r * 0.52, y + r * 0.2).stroke(LINE, 4).stroke(0xf6efdc, 2.2);
    if (b.tusks < 0)  // fangs
      c.move(X + s * r * 0.24, low + r * 0.6)
          .line(X + s * r * 0.28, low + r * 1.06)
          .stroke(LINE, 4)
          .stroke(0xf6efdc, 2.2);
    if (b.stripes == 1) {
      leaf(c, X + s * r * 0.94, y + r * 0.06, r * 0.36, s > 0 ? PI - 0.1 : 0.1, 0.2, LINE.alpha(0.85));
      leaf(c, X + s * r * 0.16, y - r * 0.82, r * 0.46, PI / 2 - s * 0.1, 0.16, LINE.alpha(0.85));
    }
  }
}

// x is the root of the tail. The height of the root is worked out here in the same way as the
// turning point in addBeast, and the two must stay equal for several tails to spread from one
// spot.
void tailSide(Canvas& c, const Beast& b, double x) {
  double y = back(b) + b.height * 0.22, l = b.height * b.brush;
  if (b.tail == STUMP) return void(c.ellipse(x - 3, y, 8, 6.4).form(b.belly, FUR));
  if (b.tail == THIN || b.tail == HAIR) {
    limb(c, {{x + 4, y}, {x - l * 0.3, y + l * 0.2}, {x - l * 0.28, y + l * 0.9}}, b.tail == THIN ? 5 : 9,
         b.tail == THIN ? 4 : 6)
        .form(b.tail == THIN ? b.fur : b.fur.dark(0.5), FUR);
    // A thin tail ends in one tuft. The hairy one gets four, starting higher up and growing
    // longer, with angles that alternate.
    const int hairs = b.tail == THIN ? 1 : 4;
    for (int i = 0; i < hairs; i++)
      leaf(c, x - l * 0.28, y + l * (0.8 - i * 0.18), l * (0.36 + i * 0.1), PI / 2 + (i % 2 ? 0.16 : -0.1), 0.26,
           b.fur.dark(0.5), 1.2);
    return;
  }
  // For a squirrel l is 17 * 2.3 = 39.1 and the root lies at 148.7, so the tip rises to about
  // 111.6, well above its back at 145.
  if (b.brush > 2) {  // carried over the back
    c.smooth({{x + 5, y + 4},
              {x - l * 0.42, y},
              {x - l * 0.62, y - l * 0.5},
              {x - l * 0.3, y - l * 0.95},
              {x + l * 0.04, y - l * 0.86},
              {x - l * 0.16, y - l * 0.5}})
        .form(b.fur, FUR);
    return void(c.inside([&] { c.ellipse(x - l * 0.08, y - l * 0.86, l * 0.22, l * 0.2).fill(b.belly); }));
  }
  c.smooth({{x + 6, y - 3},
            {x - l * 0.5, y - l * 0.14},
            {x - l * 1.05, y - l * 0.52},
            {x - l * 1.2, y - l * 0.2},
            {x - l * 0.72, y + l * 0.36},
            {x + 4, y + l * 0.16}})
      .form(b.fur, FUR);
  c.inside([&] {
    for (int i = 0; i < 7; i++)  // the pale tip runs out in hairs
      leaf(c, x - l * 1.24, y - l * (0.5 - i * 0.07), l * c.random(0.44, 0.62), 0.5 - i * 0.02, 0.2, b.belly);
  });
  coat(c, b, x - l * 0.5, y, l * 0.6, l * 0.4, PI + 0.3);
}

// Registers twelve pictures for one kind: five from the side, three from the front and four from
// behind, as the tail has no front view. The drawing functions hold their own copy of the beast,
// which matters because callers go on to change theirs.
void addBeast(Sheet& s, const Beast& b) {
  auto add = [&](const char* part, std::function<void(Canvas&)> draw) {
    s.add(std::string("animal/") + b.name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  add("body_s", [b](Canvas& c) { bodySide(c, b); });
  add("head_s", [b](Canvas& c) { headSide(c, b); });
  // Several tails spread like a fan.
  auto fan = [b](Canvas& c, double x, double y, const std::function<void()>& tail) {
    // Turns the tail about its root in steps of 0.32 radians, centred on the normal position. One
    // tail gives an angle of 0; five give 0.64, 0.32, 0, -0.32 and -0.64.
    for (int i = 0; i < b.tails; i++) {
      // Save and restore keep the turns from adding up. The shift to the root and back is what
      // makes it the centre of the rotation.
      cairo_save(c.cairo());
      cairo_translate(c.cairo(), x, y);
      cairo_rotate(c.cairo(), (b.tails - 1) * 0.16 - i * 0.32);
      cairo_translate(c.cairo(), -x, -y);
      tail();
      cairo_restore(c.cairo());
    }
  };
  add("tail_s", [b, fan](Canvas& c) {
    // The rump of the trunk is at 0.5 of the length, so at 0.47 the root of the tail lies just
    // inside the body.
    double x = X - b.length * 0.47;
    fan(c, x, back(b) + b.height * 0.22, [&] { tailSide(c, b, x); });
  });
  add("foreleg_s", [b](Canvas& c) { leg(c, b, X + b.length * 0.34, false); });
  add("hindleg_s", [b](Canvas& c) { leg(c, b, X - b.length * 0.36, true); });
  for (bool behind : {false, true}) {
    std::string end = behind ? "_b" : "_f";
    add(("body" + end).c_str(), [b, behind](Canvas& c) { bodyFront(c, b, behind); });
    add(("head" + end).c_str(), [b, behind](Canvas& c) { headFront(c, b, behind); });
    // Stands to the right of the middle, so that its mirror image about the pivot becomes the
    // other leg. Front and back use the same drawing.
    add(("leg" + end).c_str(), [b](Canvas& c) { leg(c, b, X + b.height * 0.28, false); });
  }
  add("tail_b", [b, fan](Canvas& c) {
    double y = back(b) + b.height * 0.34, h = b.height;
    fan(c, X, y, [&] {
      if (b.tail == STUMP) return void(c.ellipse(X, y + h * 0.08, h * 0.12 + 2, h * 0.15 + 2).form(b.belly, FUR));
      if (b.tail == BUSHY) {
        c.smooth({{X - h * 0.1, y},
                  {X + h * 0.1, y},
                  {X + h * 0.26, y + h * 0.5},
                  {X + h * 0.04, y + h * 0.96},
                  {X - h * 0.2, y + h * 0.5}})
            .form(b.fur, FUR);
        c.inside([&] {
          for (int i = 0; i < 5; i++) leaf(c, X + h * 0.06, y + h, h * 0.42, -PI / 2 - 0.5 + i * 0.24, 0.2, b.belly);
        });
        return coat(c, b, X, y + h * 0.4, h * 0.2, h * 0.4, PI / 2);
      }
      // The remaining two kinds, HAIR and THIN, share one path as in the side view, and the colour
      // tells them apart.
      const Color hair = b.tail == HAIR ? b.fur.dark(0.5) : b.fur;
      if (b.tusks > 0) h *= 0.6;
      limb(c, {{X, y}, {X + 5, y + h * 0.36}, {X + 1, y + h * 0.74}}, b.tail == HAIR ? 9 : 5, 4).form(hair, FUR);
      leaf(c, X + 1, y + h * 0.66, h * 0.3, PI / 2, 0.3, b.fur.dark(0.5), 1.2);
    });
  });
}

// Proportions of one bird. The table lists the values by position, so a new field belongs at the
// end, or the later values would shift to the wrong ones. size is the length of the body and the
// measure for head and feathers; an alpha of 0 means that a colour is absent.
struct Bird {
  const char* name;
  Color plumage, wing, beak;
  double size, legs, neck;
  Color comb = Color(0, 0);
  double train = 0;            // long feathers behind, with an eye on each
  double tail = 0;             // how steeply it rises
  Color throat = Color(0, 0);  // none: as the plumage
};

// Rows of small feathers within the shape that was drawn last
void plumage(Canvas& c, const Bird& b, double x, double y, double rx, double ry) {
  // Six rows of small arcs, with those below the middle moved by 0.15, half the distance between
  // two arcs, so that they overlap like tiles. A pale ellipse then lightens the belly.
  c.inside([&] {
    for (double row = -0.7; row < 1; row += 0.32)
      for (double at = -1; at < 1; at += 0.3)
        c.arc(x + (at + (row > 0 ? 0.15 : 0)) * rx, y + row * ry, b.size * 0.09, 0.2, PI - 0.2)
            .stroke(b.plumage.dark(0.5).alpha(0.34), 1.1);
    c.ellipse(x + rx * 0.2, y + ry, rx, ry * 0.5).fill(b.plumage.light(0.5).alpha(0.35));
  });
}

// side is tested just for being 0: 0 draws the face from the front with two eyes, anything else
// draws it facing right with one.
void birdHead(Canvas& c, const Bird& b, double x, double y, double side) {
  double r = b.size * 0.26;
  if (b.comb.a > 0) lobed(c, x, y - r * 0.9, r * 0.8, r * 0.6, 4, 0.25).form(b.comb, FUR);
  c.circle(x, y, r).form(b.plumage, FUR);
  if (side != 0)
    c.polygon({{x + r * 0.8, y - r * 0.3}, {x + r * 0.8 + b.size * 0.26, y + r * 0.16}, {x + r * 0.8, y + r * 0.4}})
        .form(b.beak, FUR);
  else
    c.polygon({{x - r * 0.3, y + r * 0.1}, {x + r * 0.3, y + r * 0.1}, {x, y + r * 0.9}}).form(b.beak, FUR);
  // The length of the neck decides who has wattles: the chicken with 7 does, while the crane with
  // 36 and the peacock with 24 have a comb colour alone.
  if (b.comb.a > 0 && b.neck < 20)  // wattles
    c.ellipse(x + (side != 0 ? r * 0.86 : 0), y + r * 0.9, r * 0.2, r * 0.36).form(b.comb, FUR);
  for (double s : side != 0 ? std::vector<double>{0.3} : std::vector<double>{-0.5, 0.5}) {
    c.circle(x + s * r, y - r * 0.2, 2.9).fill(0xfff0c0);
    c.circle(x + s * r, y - r * 0.2, 2.1).fill(LINE);
    c.circle(x + s * r - 0.6, y - r * 0.2 - 0.7, 0.7).fill(0xffffff);
  }
}

// Registers the pictures of one bird. The drawing functions capture by value, which copies the
// bird behind the reference, so callers may pass a temporary.
void addBird(Sheet& s, const Bird& b) {
  auto add = [&](const std::string& part, std::function<void(Canvas&)> draw) {
    s.add(std::string("animal/") + b.name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  // Centre and half length of the body, shared by all parts. A crane has y = 168 - 48 - 25.2 =
  // 94.8 and r = 28.
  double y = GROUND - b.legs - b.size * 0.45, r = b.size / 2;
  auto train = [=](Canvas& c, double x, double top, double towards, double step) {
    // Nine feathers spread around the direction towards, with the fifth in the middle and the
    // outer ones 3 shorter per step: 84 in the middle and 72 at the ends for a peacock. Birds with
    // a train of 0 skip the loop.
    for (int i = 0; i < 9 && b.train > 0; i++) {
      double a = towards + (i - 4) * step, length = b.train - std::abs(i - 4) * 3;
      leaf(c, x, top, length, a, 0.13, b.wing.mix(0x7ac04c, 0.12 * (i % 4)), 1.2);
      // The eye sits at 0.8 of the feather, so its place follows from the same angle and length.
      double ex = x + std::cos(a) * length * 0.8, ey = top + std::sin(a) * length * 0.8;
      c.circle(ex, ey, 6).fill(0xe8b838).circle(ex, ey, 4).fill(0x1c5aa8).circle(ex, ey, 1.8).fill(0x7ae0d0);
    }
  };
  add("body_s", [=](Canvas& c) {
    // Train and tail feathers come first, so that the body covers their roots.
    train(c, X - r * 0.5, y, PI - 0.16, 0.075);
    for (int i = -2; i <= 2; i++)
      leaf(c, X - r * 0.7, y, r * (1.2 + 0.5 * b.tail), PI + i * 0.18 - 0.14 + b.tail, 0.17,
           b.wing.light(i % 2 ? 0.2 : 0.05), 1.3);
    c.smooth({{X - r, y - r * 0.1},
              {X - r * 0.2, y - r * 0.62},
              {X + r * 0.8, y - r * 0.4},
              {X + r, y + r * 0.1},
              {X + r * 0.3, y + r * 0.74},
              {X - r * 0.5, y + r * 0.5}})
        .form(b.plumage, FUR);
    plumage(c, b, X, y, r, r * 0.66);
  });
  add("wing_s", [=](Canvas& c) {
    // The feathers get shorter and turn further down from one to the next. Later ones lie on top
    // and are lighter, which keeps them apart.
    for (int i = 0; i < 5; i++)
      leaf(c, X + r * 0.4, y - r * 0.16, r * (1.5 - i * 0.14), PI - 0.06 - i * 0.16, 0.2, b.wing.light(0.08 * i), 1.4);
  });
  add("head_s", [=](Canvas& c) {
    // The neck starts inside the breast and ends near the centre of the head, which is drawn over
    // it.
    limb(c, {{X + r * 0.6, y - r * 0.1}, {X + r * 0.9, y - r * 0.5 - b.neck * 0.5}, {X + r, y - r * 0.6 - b.neck}},
         r * 0.62, r * 0.34)
        .form(b.throat.a > 0 ? b.throat : b.plumage, FUR);
    birdHead(c, b, X + r * 1.06, y - r * 0.7 - b.neck, 1);
  });
  for (bool behind : {false, true}) {
    std::string end = behind ? "_b" : "_f";
    add("body" + end, [=](Canvas& c) {
      // From the front the train stands up as a wide fan behind the body.
      if (!behind) train(c, X, y, -PI / 2, 0.3);
      // From behind it hangs down, reduced to 0.55. The origin is moved to the middle of the body,
      // hence the zeros for the root.
      if (behind) c.at(X, y, 0.55, 0, [&] { train(c, 0, 0, PI / 2, 0.16); });
      if (behind)
        for (int i = -2; i <= 2; i++) leaf(c, X, y, r * 1.05, PI / 2 + i * 0.26, 0.2, b.wing, 1.4);
      c.ellipse(X, y, r * 0.66, r * 0.7).form(b.plumage, FUR);
      plumage(c, b, X, y, r * 0.6, r * 0.6);
      for (double s : {-1.0, 1.0})
        leaf(c, X + s * r * 0.56, y - r * 0.4, r * 1.1, PI / 2 + s * 0.12, 0.24, b.wing, 1.4);
    });
    add("head" + end, [=](Canvas& c) {
      limb(c, {{X, y - r * 0.3}, {X, y - r * 0.5 - b.neck * 0.5}, {X, y - r * 0.6 - b.neck}}, r * 0.56, r * 0.34)
          .form(b.throat.a > 0 ? b.throat : b.plumage, FUR);
      behind ? void(c.circle(X, y - r * 0.7 - b.neck, b.size * 0.26).form(b.plumage, FUR))
             : birdHead(c, b, X, y - r * 0.7 - b.neck, 0);
    });
  }
  // One leg without a direction in its name. It begins inside the body, and shank and toes form a
  // single path, so that the two strokes make one clean rim.
  add("leg", [=](Canvas& c) {
    c.move(X + 4, y + r * 0.4)
        .line(X + 4, GROUND - 2)
        .line(X + 11, GROUND)
        .move(X + 4, GROUND - 2)
        .line(X + 6, GROUND + 2)
        .move(X + 4, GROUND - 2)
        .line(X - 2, GROUND)
        .stroke(LINE, 4.4)
        .stroke(b.beak, 2.3);
  });
}

void addSnake(Sheet& s, const char* name, Color skin, Color belly, double antlers = 0) {
  auto add = [&](const std::string& part, std::function<void(Canvas&)> draw) {
    s.add(std::string("animal/") + name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  // Lays two pale diamonds on each stretch between neighbouring points, at 0.2 and 0.7 of the way.
  // The seven points of the side view thus carry twelve.
  auto scales = [=](Canvas& c, const std::vector<Point>& spine) {
    for (size_t i = 0; i + 1 < spine.size(); i++)
      for (double t : {0.2, 0.7}) {
        double x = spine[i].x + (spine[i + 1].x - spine[i].x) * t, y = spine[i].y + (spine[i + 1].y - spine[i].y) * t;
        c.polygon({{x - 5, y}, {x, y - 4}, {x + 5, y}, {x, y + 4}}).fill(belly.alpha(0.8));
      }
  };
  add("body_s", [=](Canvas& c) {
    const std::vector<Point> spine{{X + 44, GROUND - 10}, {X + 26, GROUND - 22}, {X + 4, GROUND - 7},
                                   {X - 18, GROUND - 21}, {X - 40, GROUND - 7},  {X - 62, GROUND - 14},
                                   {X - 76, GROUND - 8}};
    limb(c, spine, 17, 3).form(skin, FUR);
    scales(c, spine);
  });
  for (const char* end : {"_f", "_b"})
    add(std::string("body") + end, [=](Canvas& c) {
      // Three coils from the bottom up, with half widths of 34, 26 and 18. Each is 9 higher and a
      // little lighter, and covers part of the one below.
      for (int i = 0; i < 3; i++)
        c.ellipse(X, GROUND - 10 - i * 9, 34 - i * 8, 15 - i * 3).form(skin.light(0.06 * i), FUR);
      scales(c, {{X - 24, GROUND - 4}, {X, GROUND + 1}, {X + 24, GROUND - 4}});
    });
  // side is 1 for the view from the side, where the neck leans and the muzzle reaches right, and 0
  // for the upright views. Without face it stops after the shape and the antlers, which are seen
  // from behind too.
  auto head = [=](Canvas& c, double x, double y, double side, bool face) {
    limb(c, {{x - side * 14, GROUND - 12}, {x - side * 8, y + 18}, {x, y}}, 16, 13).form(skin, FUR);
    c.smooth({{x - 10, y - 2},
              {x - 2, y - 10},
              {x + 9 + side * 5, y - 7},
              {x + 13 + side * 6, y + 1},
              {x + 6, y + 8},
              {x - 8, y + 7}})
        .form(skin, FUR);
    if (antlers > 0) antler(c, x - 5, y - 7, antlers, -1), antler(c, x + 3, y - 8, antlers, 1);
    if (!face) return;
    c.circle(x + 4, y - 3, 2).fill(0xf8e060).stroke(LINE, 1.1);
    c.move(x + 13 + side * 6, y + 1)
        .line(x + 22 + side * 6, y + 2)
        .line(x + 27 + side * 6, y - 1)
        .stroke(0xd0403a, 1.6);
  };
  add("head_s", [=](Canvas& c) { head(c, X + 58, GROUND - 38, 1, true); });
  add("head_f", [=](Canvas& c) { head(c, X, GROUND - 48, 0, true); });
  add("head_b", [=](Canvas& c) { head(c, X, GROUND - 48, 0, false); });
}

// Low on the ground, a shell and a head
void addTurtle(Sheet& s, const char* name, Color skin, Color back) {
  auto add = [&](const std::string& part, std::function<void(Canvas&)> draw) {
    s.add(std::string("animal/") + name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  // The ends are held as std::string so that the comparisons inside compare text; with plain
  // character pointers they would compare addresses.
  for (std::string end : {"_s", "_f", "_b"}) {
    // The side view has a wider shell and puts the head at its right edge, while in the other two
    // the head is on the middle line.
    double w = end == "_s" ? 36 : 29, x = end == "_s" ? X + 36 : X, y = GROUND - 15;
    add("body" + end, [=](Canvas& c) {
      for (double side : {-1.0, 1.0}) c.ellipse(X + side * w * 0.75, GROUND - 6, 12, 7).form(skin, FUR);
      c.smooth({{X - w, GROUND - 12},
                {X - w * 0.6, GROUND - 38},
                {X + w * 0.6, GROUND - 38},
                {X + w, GROUND - 12},
                {X, GROUND - 6}})
          .form(back, FUR);
      // The outer two plates lie 4 lower than the middle one, following the curve of the shell.
      for (int i = -1; i <= 1; i++)
        lobed(c, X + i * w * 0.5, GROUND - 26 + std::abs(i) * 4, 7, 6, 6, 0.1).fill(back.dark(0.3));
    });
    add("head" + end, [=](Canvas& c) {
      c.ellipse(x, y, 11, 9).form(skin, FUR);
      if (end == "_b") return;
      for (double side : {-1.0, 1.0}) c.circle(x + side * 5, y - 2, 1.6).fill(0xf8e060).stroke(LINE, 1.6);
    });
  }
}

// A frog sits on folded legs, with its eyes on top.
void addFrog(Sheet& s, const char* name, Color skin, Color belly) {
  auto add = [&](const std::string& part, std::function<void(Canvas&)> draw) {
    s.add(std::string("animal/") + name + "_" + part, W, H, {X, GROUND}, std::move(draw));
  };
  auto warts = [=](Canvas& c, double x, double y, double rx, double ry) {
    c.inside([&] {
      // y is the lower edge of the region: the warts are strewn upwards from it, and the shape
      // drawn just before cuts them off at its outline.
      for (int i = 0; i < 9; i++)
        c.ellipse(x + c.random(-0.8, 0.8) * rx, y - c.random(0, 0.8) * ry, c.random(2, 4), c.random(1.6, 3))
            .fill(skin.dark(0.34).alpha(0.7));
    });
  };
  // The bulge is drawn in all views; seen is false from behind, where the iris and pupil are
  // hidden.
  auto eyeball = [=](Canvas& c, double x, double y, bool seen) {
    c.circle(x, y, 7).form(skin, FUR);
    if (!seen) return;
    c.circle(x, y - 0.4, 4.6).fill(0xf8e060).stroke(LINE, 1.2);
    c.ellipse(x, y - 0.4, 3, 1.6).fill(LINE);
  };
  add("body_s", [=](Canvas& c) {
    c.smooth({{X - 32, GROUND - 9},
              {X - 16, GROUND - 28},
              {X + 10, GROUND - 36},
              {X + 24, GROUND - 22},
              {X + 14, GROUND - 7}})
        .form(skin, FUR);
    // Follows the trunk at once, as the warts and the belly tint take their limit from it. The
    // legs come after and lie on top.
    warts(c, X - 4, GROUND - 16, 24, 16);
    c.inside([&] { c.ellipse(X + 18, GROUND - 8, 18, 10).fill(belly.alpha(0.8)); });
    limb(c, {{X + 14, GROUND - 20}, {X + 13, GROUND - 10}, {X + 19, GROUND - 3}}, 9, 5).form(skin, FUR);
    c.ellipse(X - 16, GROUND - 13, 15, 10).form(skin.light(0.06), FUR);  // the folded leg
    limb(c, {{X - 22, GROUND - 6}, {X - 8, GROUND - 4}, {X + 4, GROUND - 3}}, 7, 4).form(skin, FUR);
  });
  add("head_s", [=](Canvas& c) {
    c.smooth({{X + 2, GROUND - 30},
              {X + 18, GROUND - 40},
              {X + 36, GROUND - 32},
              {X + 38, GROUND - 25},
              {X + 22, GROUND - 17},
              {X + 4, GROUND - 20}})
        .form(skin, FUR);
    c.inside([&] { c.ellipse(X + 24, GROUND - 16, 18, 8).fill(belly.alpha(0.8)); });
    c.move(X + 38, GROUND - 26).curve(X + 30, GROUND - 22, X + 20, GROUND - 23, X + 13, GROUND - 27).stroke(LINE, 1.4);
    eyeball(c, X + 20, GROUND - 40, true);
  });
  for (bool behind : {false, true}) {
    const std::string end = behind ? "_b" : "_f";
    add("body" + end, [=](Canvas& c) {
      for (double side : {-1.0, 1.0}) {
        c.ellipse(X + side * 21, GROUND - 13, 10, 12).form(skin.light(0.06), FUR);
        c.ellipse(X + side * 21, GROUND - 3, 9, 4).form(skin, FUR);
      }
      c.smooth({{X - 19, GROUND - 10},
                {X - 13, GROUND - 32},
                {X + 13, GROUND - 32},
                {X + 19, GROUND - 10},
                {X, GROUND - 4}})
          .form(behind ? skin : belly, FUR);
      // From behind there are warts and no forelegs, so this view ends here.
      if (behind) return warts(c, X, GROUND - 10, 16, 20);
      for (double side : {-1.0, 1.0})
        limb(c, {{X + side * 11, GROUND - 18}, {X + side * 10, GROUND - 8}, {X + side * 8, GROUND - 2}}, 8, 5)
            .form(skin, FUR);
    });
    add("head" + end, [=](Canvas& c) {
      c.ellipse(X, GROUND - 31, 21, 12).form(skin, FUR);
      for (double side : {-1.0, 1.0}) eyeball(c, X + side * 12, GROUND - 41, !behind);
      if (!behind)
        c.move(X - 16, GROUND - 29)
            .curve(X - 8, GROUND - 23, X + 8, GROUND - 23, X + 16, GROUND - 29)
            .stroke(LINE, 1.4);
    });
  }
}

void addHedgehog(Sheet& s) {
  const Color face = 0xe8cca4, spines = 0x7a6450;
  for (std::string end : {"_s", "_f", "_b"}) {
    bool side = end == "_s";
    s.add("animal/hedgehog_body" + end, W, H, {X, GROUND}, [=](Canvas& c) {
      double w = side ? 30 : 25;
      for (double x : {-0.6, 0.6}) c.ellipse(X + x * w, GROUND - 3, 7, 5).form(face, FUR);
      c.smooth({{X - w, GROUND - 12},
                {X - w * 0.7, GROUND - 32},
                {X + w * 0.5, GROUND - 34},
                {X + w, GROUND - 13},
                {X, GROUND - 4}})
          .form(spines, FUR);
      // Rows run from the inside to the rim, with r from 0.45 to 1.01, so the outer spines lie
      // over the inner ones and stick out past the body. Odd rows are turned by 0.1, half the step
      // between spines, to fill the gaps.
      for (int row = 0; row < 5; row++)
        for (int i = -6; i <= 6; i++) {
          double a = i * 0.2 + (row % 2) * 0.1, r = 0.45 + row * 0.14;
          double x = X + std::sin(a) * w * r * 1.05, y = GROUND - 10 - std::cos(a) * 24 * r;
          // The tip points away from the middle. In the side view it is moved 5 to the left as
          // well, so that the spines lie backwards from the head.
          c.polygon({{x - 2.4, y + 2}, {x + std::sin(a) * 9 - (side ? 5 : 0), y - std::cos(a) * 10}, {x + 2.4, y + 2}})
              .fill(spines.mix(i % 2 ? Color(0xf4e4c8) : Color(0x3a2c24), 0.55));
        }
    });
    s.add("animal/hedgehog_head" + end, W, H, {X, GROUND}, [=](Canvas& c) {
      double x = side ? X + 30 : X, y = GROUND - 13;
      if (end == "_b") return void(c.ellipse(x, y - 6, 7, 5).form(spines, FUR));
      c.smooth({{x - 11, y - 6}, {x + 2, y - 9}, {x + (side ? 16 : 10), y}, {x + 2, y + 7}, {x - 11, y + 5}})
          .form(face, FUR);
      // From the side the nose sits at the tip of the snout on the right; from the front it is in
      // the middle and a little lower.
      c.circle(side ? x + 16 : x, side ? y : y + 4, 2.8).fill(LINE);
      for (double k : side ? std::vector<double>{4} : std::vector<double>{-5, 5})
        c.circle(x + k, y - 3, 1.9).fill(LINE);
    });
  }
}

// Fields that an entry leaves out keep the defaults of Beast. Names serve as keys: beastHead and
// the coats below look kinds up by them, so a renamed kind must be renamed there as well.
const Beast BEASTS[] = {
    {.name = "wolf",
     .fur = 0x868c94,
     .belly = 0xdcdcd8,
     .length = 88,
     .height = 38,
     .legs = 30,
     .head = 1.2,
     .snout = 1.2,
     .shaggy = 1},
    {.name = "fox",
     .fur = 0xd87a38,
     .belly = 0xf8efe0,
     .length = 66,
     .height = 28,
     .legs = 20,
     .head = 1.34,
     .snout = 1.1,
     .shaggy = 0.8},
    {.name = "dog",
     .fur = 0xc89a60,
     .belly = 0xf4e8d0,
     .length = 68,
     .height = 32,
     .legs = 24,
     .head = 1.26,
     .ears = HANGING,
     .shaggy = 0.6},
    {.name = "cat",
     .fur = 0xe0a860,
     .belly = 0xfaf0e0,
     .length = 52,
     .height = 24,
     .legs = 16,
     .head = 1.45,
     .snout = 0.4,
     .tail = THIN,
     .stripes = 1,
     .shaggy = 0.3},
    {.name = "tiger",
     .fur = 0xe89a3c,
     .belly = 0xfaf0e0,
     .length = 112,
     .height = 48,
     .legs = 30,
     .head = 1.14,
     .snout = 0.7,
     .ears = ROUNDED,
     .tail = THIN,
     .stripes = 1,
     .shaggy = 0.5},
    {.name = "bear",
     .fur = 0x6a4c38,
     .belly = 0x9a7858,
     .length = 108,
     .height = 58,
     .legs = 26,
     .head = 1.08,
     .snout = 0.8,
     .ears = ROUNDED,
     .tail = STUMP,
     .shaggy = 1,
     .hump = 0.08},
    {.name = "deer",
     .fur = 0xb8824c,
     .belly = 0xf4e6cc,
     .length = 82,
     .height = 36,
     .legs = 42,
     .head = 1.02,
     .tail = STUMP,
     .stripes = 2,
     .ear = 0.8,
     .antlers = 30,
     .neck = 12,
     .hooves = true,
     .shaggy = 0.2},
    {.name = "doe",
     .fur = 0xc69a68,
     .belly = 0xf4e6cc,
     .length = 76,
     .height = 33,
     .legs = 40,
     .head = 1.02,
     .tail = STUMP,
     .stripes = 2,
     .ear = 1,
     .neck = 12,
     .hooves = true,
     .shaggy = 0.2},
    {.name = "boar",
     .fur = 0x5c4a40,
     .belly = 0x7c685a,
     .length = 88,
     .height = 52,
     .legs = 15,
     .head = 1.04,
     .snout = 1.2,
     .tail = THIN,
     .ear = 0.6,
     .tusks = 3,
     .mane = 12,
     .hooves = true,
     .shaggy = 1,
     .hump = 0.12},
    {.name = "rabbit",
     .fur = 0xe8e0d4,
     .belly = 0xffffff,
     .length = 40,
     .height = 27,
     .legs = 8,
     .head = 1.3,
     .snout = 0.3,
     .ears = LONG,
     .tail = STUMP,
     .shaggy = 0.3,
     .round = 1},
    {.name = "ox",
     .fur = 0x7a5a44,
     .belly = 0xb09478,
     .length = 122,
     .height = 56,
     .legs = 32,
     .head = 0.9,
     .snout = 1.2,
     .ears = HANGING,
     .tail = THIN,
     .horns = 20,
     .hooves = true,
     .shaggy = 0.3,
     .hump = 0.08},
    {.name = "horse",
     .fur = 0x9a6440,
     .belly = 0xb8845c,
     .length = 112,
     .height = 48,
     .legs = 50,
     .head = 0.8,
     .snout = 1.7,
     .tail = HAIR,
     .ear = 0.7,
     .mane = 20,
     .neck = 22,
     .hooves = true,
     .shaggy = 0.1},
    {.name = "sheep",
     .fur = 0xf4f0e6,
     .belly = 0xe0d8c8,
     .length = 74,
     .height = 42,
     .legs = 18,
     .head = 0.95,
     .ears = HANGING,
     .tail = STUMP,
     .wool = true,
     .hooves = true},
    {.name = "vorrel",
     .fur = 0x7c7290,
     .belly = 0xe4dcec,
     .length = 60,
     .height = 28,
     .legs = 18,
     .head = 1.34,
     .snout = 0.8,
     .ears = LONG,
     .stripes = 1,
     .ear = 0.7,
     .shaggy = 0.7},
    {.name = "yak",
     .fur = 0x4a3a34,
     .belly = 0x2c2220,
     .length = 118,
     .height = 66,
     .legs = 18,
     .head = 0.72,
     .snout = 1.1,
     .ears = HANGING,
     .tail = HAIR,
     .horns = 26,
     .wool = true,
     .hooves = true,
     .shaggy = 1},
    {.name = "monkey",
     .fur = 0xa47c50,
     .belly = 0xf0c0a4,
     .length = 44,
     .height = 27,
     .legs = 26,
     .head = 1.35,
     .snout = 0.35,
     .ears = ROUNDED,
     .tail = THIN,
     .neck = 8,
     .brush = 1.5},
    {.name = "panda",
     .fur = 0xf4f2ea,
     .belly = 0xffffff,
     .length = 96,
     .height = 56,
     .legs = 20,
     .head = 1.05,
     .snout = 0.55,
     .ears = ROUNDED,
     .tail = STUMP,
     .shaggy = 0.3,
     .limbs = 0x28262a},
    {.name = "squirrel",
     .fur = 0xb8602c,
     .belly = 0xf8ecd8,
     .length = 27,
     .height = 17,
     .legs = 6,
     .head = 1.3,
     .snout = 0.5,
     .brush = 2.3},
    {.name = "muskdeer",
     .fur = 0x6f5646,
     .belly = 0xc0ac94,
     .length = 62,
     .height = 29,
     .legs = 30,
     .head = 0.95,
     .ears = LONG,
     .tail = STUMP,
     .stripes = 2,
     .ear = 0.5,
     .tusks = -16,
     .neck = 7,
     .hooves = true},
    {.name = "otter",
     .fur = 0x6a4a34,
     .belly = 0xdcc8a8,
     .length = 74,
     .height = 22,
     .legs = 7,
     .head = 1.15,
     .snout = 0.5,
     .ears = ROUNDED,
     .tail = BUSHY,
     .ear = 0.6,
     .brush = 1.4},
    {.name = "mouse",
     .fur = 0xa09488,
     .belly = 0xdcd0c4,
     .length = 28,
     .height = 15,
     .legs = 4,
     .head = 1.3,
     .ears = ROUNDED,
     .tail = THIN,
     .shaggy = 0.2,
     .round = 0.7},
};

// Hands over a function that fills a sheet with all animals: first the kinds of the table, then
// the coats derived from dog and fox, then the kinds with functions of their own.
const Subject animals("animals", [](Sheet& s) {
  for (const Beast& beast : BEASTS) addBeast(s, beast);
  // Spirit beasts: the coats that a player can choose, and how each looks when it is grown
  struct Coat {
    // name is null where the young beast looks like the plain kind, which the table has already
    // registered. beast is the key of the kind whose shape is borrowed.
    const char *name, *grown, *beast;
    Color fur, belly;
  };
  for (const Coat& coat : {Coat{nullptr, "greatdog", "dog", 0xc89a60, 0xf4e8d0},
                           {"snowdog", "greatsnowdog", "dog", 0xf2efe8, 0xffffff},
                           {"inkdog", "greatinkdog", "dog", 0x3c3a3e, 0x6a6668},
                           {nullptr, "greatfox", "fox", 0xd87a38, 0xf8efe0},
                           {"snowfox", "greatsnowfox", "fox", 0xeef2f6, 0xffffff},
                           {"moonfox", "greatmoonfox", "fox", 0x6f86b4, 0xe4ecf8}})
    for (Beast beast : BEASTS) {
      // The loop works on copies, so the changes below never reach the table. The comparison needs
      // a std::string, or it would compare pointers.
      if (std::string(beast.name) != coat.beast) continue;
      beast.fur = coat.fur;
      beast.belly = coat.belly;
      // An assignment on purpose: it sets the name and skips the young beast when that is null.
      // The null is replaced on the next line, before the name is used again.
      if ((beast.name = coat.name)) addBeast(s, beast);
      beast.name = coat.grown;
      // Body and head grow while the legs keep their length. A dog goes from 68 by 32 to 76.2 by
      // 35.8, and since the head is measured by the height, it grows along.
      beast.length *= 1.12;
      beast.height *= 1.12;
      // The ears tell the two kinds apart: dogs have hanging ears and get a mane, foxes get five
      // tails.
      if (beast.ears == HANGING)
        beast.mane = 13;
      else
        beast.tails = 5;
      addBeast(s, beast);
    }
  // The zeros stand for train and tail, which have to be written out to reach the throat colour
  // behind them.
  addBird(s, {"crane", 0xfaf8f2, 0x2a2a30, 0x5a5248, 56, 48, 36, 0xc8382c, 0, 0, 0x34343a});
  addBird(s, {"chicken", 0xd88a48, 0x7a3c24, 0xe8b848, 46, 12, 7, 0xd0382c, 0, 0.5});
  addBird(s, {"eagle", 0x7a5638, 0x4a3424, 0xf0c040, 54, 12, 6});
  addBird(s, {"duck", 0xe8dcc0, 0x5a8a70, 0xf0a030, 42, 7, 8});
  addBird(s, {"goose", 0xc8b8a0, 0x6a5a4c, 0xf08828, 50, 12, 30});
  addBird(s, {"peacock", 0x1f6fb0, 0x2a8a5c, 0x8a8070, 44, 20, 24, 0x1c58a0, 84});
  addHedgehog(s);
  addFrog(s, "frog", 0x74ac4c, 0xe4ecb0);
  addTurtle(s, "turtle", 0x9aa870, 0x5c6a48);
  addTurtle(s, "xuanwu", 0x5f8f78, 0x26382f);
  addSnake(s, "snake", 0x5a8a4a, 0xe8d070);
  addSnake(s, "whitesnake", 0xe8ecf0, 0xa8c4e0);
});

}  // namespace

// Draws a head of the given radius centred at x, y. side is 's', 'f' or 'b', as in the picture
// names. Kinds of the table reuse their own head code; the chicken and the simple round heads are
// handled below.
void beastHead(Canvas& c, const std::string& kind, char side, double x, double y, double radius) {
  for (const Beast& b : BEASTS) {
    if (kind != b.name) continue;
    // r repeats the radius that headSide or headFront works out for itself, so the scale brings
    // exactly that to the wanted size. A wolf from the side has 16.4, so a radius of 32.8 gives a
    // scale of 2.
    const double r = b.height * (side == 's' ? 0.36 : 0.4) * b.head, scale = radius / r;
    const Point at = side == 's' ? headPlace(b) : Point{X, back(b) + (side == 'b' ? -r * 0.5 : r * 0.1)};
    // The head code draws at fixed places on its own canvas. Taking at times the scale from the
    // target moves that centre onto x, y.
    c.at(x - at.x * scale, y - at.y * scale, scale, 0,
         [&] { side == 's' ? headSide(c, b) : headFront(c, b, side == 'b'); });
    return;
  }
  if (kind == "chicken") {
    // birdHead takes 0.26 of size as its radius, so dividing by 0.26 makes it come out as asked:
    // 13 gives a size of 50 and a radius of 13 again. The neck of 0 lets the wattles appear.
    const Bird hen{"", 0xd88a48, 0x8a4a28, 0xe8b848, radius / 0.26, 0, 0, 0xd0382c};
    if (side != 'b') return birdHead(c, hen, x, y, side == 's');
    // From behind there is no beak or eye, so comb and skull are drawn directly, the comb first to
    // hide its lower edge.
    lobed(c, x, y - radius * 0.9, radius * 0.8, radius * 0.6, 4, 0.25).form(hen.comb, FUR);
    return void(c.circle(x, y, radius).form(hen.plumage, FUR));
  }
  // Frogs have their eyes on top, snakes a narrow head, turtles a blunt one.
  const bool frog = kind == "frog", snake = kind == "snake";
  // A kind that matched nothing so far and is neither frog nor snake ends up with the turtle's
  // colour and shape.
  const Color skin = frog ? 0x8cc060 : snake ? 0x5a8a4a : 0x9aa870;
  // ahead moves the points on the right outwards in the side view, which turns the round face into
  // a short muzzle.
  const double wide = frog ? 1.12 : snake ? 0.82 : 0.9, ahead = side == 's' ? radius * 0.4 : 0;
  auto eyes = [&] {
    for (double s : {-1.0, 1.0}) {
      // From the side one eye is seen, and its x doesn't depend on s, so one pass is enough.
      if (side == 's' && s < 0) continue;
      double ex = side == 's' ? x + radius * 0.3 : x + s * radius * (frog ? 0.62 : 0.46);
      double ey = y - radius * (frog ? 0.78 : 0.1);
      // The frog's bulges are drawn from behind too; the iris and pupil that follow are not.
      if (frog) c.circle(ex, ey, radius * 0.34).form(skin, FUR);
      if (side == 'b') continue;
      c.ellipse(ex, ey, radius * (frog ? 0.22 : 0.16), radius * 0.2).fill(0xf8e060).stroke(LINE, 1.3);
      c.ellipse(ex, ey, radius * 0.07, radius * 0.15).fill(LINE);
    }
  };
  // Before the skull, which then covers the lower part of the bulges, so that they seem to grow
  // out of it. Other kinds have their eyes on the face and draw them after it.
  if (frog) eyes();
  c.smooth({{x - radius * wide, y},
            {x - radius * 0.6, y - radius * 0.8},
            {x + radius * 0.6, y - radius * 0.8},
            {x + radius * wide + ahead, y + radius * 0.1},
            {x + radius * 0.66 + ahead, y + radius * 0.7},
            {x, y + radius * 0.9},
            {x - radius * 0.7, y + radius * 0.66}})
      .form(skin, FUR);
  if (side != 'b') {
    // The mouth starts at 0.3 of the radius right of the centre in the side view, and 0.55 left of
    // it from the front.
    c.move(x - (side == 's' ? -0.3 : 0.55) * radius, y + radius * 0.34)
        .curve(x, y + radius * 0.62, x + radius * 0.3, y + radius * 0.6, x + radius * 0.6 + ahead, y + radius * 0.32)
        .stroke(LINE, 1.6);
    if (snake)
      for (int i = 0; i < 3; i++)
        c.polygon({{x - 4, y - radius * (0.2 + i * 0.2)},
                   {x, y - radius * (0.3 + i * 0.2)},
                   {x + 4, y - radius * (0.2 + i * 0.2)},
                   {x, y - radius * (0.1 + i * 0.2)}})
            .fill(Color(0xe8d070, 0.8));
  }
  if (!frog) eyes();
}

}  // namespace Art
