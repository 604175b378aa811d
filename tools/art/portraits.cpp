// Portraits in layers, which the game lays over one another from a person's looks. All layers have one frame and its
// middle as pivot. The names are fixed by the code that chooses them: SEX-LHSEX_PART, with skin 1 to 3 or hair 1 to 3.
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Paints the parts of a person's portrait, such as robe, face, eyes, hair and animal features,
// each as a picture of its own, and registers them by name. The painters draw in frame coordinates
// round the middle X, and many mirror a shape with a factor of -1 or 1. The two Subjects at the
// end run through the combinations of sex, build, skin, hair and number and hand the sheet a
// lambda for each picture, or an alias where one picture serves several names. The layers fit
// together through shared measures such as X, EYES, shoulders() and neckline(), so changing one of
// these moves several pictures.
constexpr double S = 256, X = 128, EYES = 118;
constexpr Color LINE = 0x33221e;
// Numbers in the names count from 1, so users take one off: skin 2 is SKINS[1] and hair tone 3 is
// HAIRS[2].
constexpr Color SKINS[] = {0xf4cba2, 0xfbe3cd, 0xcf9668}, HAIRS[] = {0x2b2730, 0x5a4e50, 0xc9c6c6};
constexpr Form FLESH{.line = 2, .light = 0.42, .soft = 1.6, .wobble = 0, .grain = 0.15, .ink = 0x6a3a2e};
constexpr Form CLOTH{.line = 2.2, .light = 0.85, .soft = 1.4, .wobble = 0.4, .grain = 1, .ink = LINE};

// Only the sex is kept here. Build, skin and hair tone are passed beside it, and the lambdas of
// the Subjects take a copy.
struct Person {
  bool male;
  std::string sex() const { return male ? "man" : "lady"; }
  // The word for the sex comes twice: a man gives "res/sprs/rolepainting/man-lhman", to which the
  // callers add the part and its numbers.
  std::string start() const { return "res/sprs/rolepainting/" + sex() + "-lh" + sex(); }
};

// Pads to two digits: 7 gives "07" and 10 gives "10". It expects a number from 0 up, as the sign
// of a negative one would end up behind the zero.
std::string two(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

// The outline is a dark shade of the hair itself, not LINE, so every dyed colour gets an outline
// that goes with it.
Form hairForm(Color color) {
  return {.line = 2, .light = 1.25, .soft = 1.5, .wobble = 0.3, .grain = 0.5, .ink = color.dark(0.75)};
}

// ---- body and clothes

double shoulders(const Person& p, int type) { return (p.male ? 82 : 68) + (type - 1) * 13; }
// Half the width of the opening at the neck, growing by 3 with each build: 21, 24, 27 for men and
// 17, 20, 23 for ladies. As in shoulders(), type counts from 1.
double neckline(const Person& p, int type) { return (p.male ? 21 : 17) + (type - 1) * 3; }

// The body is 8 narrower at each side than shoulders(), so that a robe or shirt of the same type
// covers it. A man of type 1 has 74 here against 82 for his robe.
void bare(Canvas& c, const Person& p, int type, Color skin) {
  double w = shoulders(p, type) - 8, neck = (p.male ? 23 : 14) + (type - 1) * 3;
  // The outline runs down to 270, past the frame's 256, so its lower edge is never seen as a line
  // across the chest.
  c.smooth({{X - neck, 150},
            {X + neck, 150},
            {X + neck + 3, 184},
            {X + w * 0.7, 200},
            {X + w, 222},
            {X + w, 270},
            {X - w, 270},
            {X - w, 222},
            {X - w * 0.7, 200},
            {X - neck - 3, 184}})
      .form(skin, FLESH);
  // Shade on the neck at the height of the chin, which head() puts between 160 and 174.
  c.ellipse(X, 168, neck + 2, 13).fill(skin.dark(0.25).alpha(0.5));
  for (double s : {-1.0, 1.0})
    c.move(X + s * 8, 206).curve(X + s * 22, 202, X + s * 34, 204, X + s * 46, 200).stroke(Color(0x8a5040, 0.5), 1.6);
}

// The two painters of clothes share these: paintRobe() acts only on Armour, paintEdges() only on
// Clouds, Leaves and Fur. With None, both draw just the plain garment.
enum class Motif { None, Clouds, Leaves, Fur, Armour };

// The one outline for both layers of a robe: paintRobe() fills it and paintEdges() holds its
// pattern inside it, so a change here keeps them matched. The widest, a man's of type 3, reaches
// 108 + 8 = 116 from the middle, from x 12 to 244, and so stays in the frame.
std::vector<Point> robeOf(const Person& p, int type) {
  const double w = shoulders(p, type), neck = neckline(p, type);
  return {{X - neck, 180}, {X - w * 0.62, 194}, {X - w, 216},    {X - w - 8, 272}, {X + w + 8, 272},
          {X + w, 216},    {X + w * 0.62, 194}, {X + neck, 180}, {X, 214}};
}

// Robes and their edges are white: the game gives them the colours that they have on the map.
void paintRobe(Canvas& c, const Person& p, int type, Motif motif) {
  const double w = shoulders(p, type), neck = neckline(p, type);
  const Color white = 0xffffff, fold = white.dark(0.6);
  c.material([&] {
    c.smooth(robeOf(p, type)).form(white, CLOTH);
    // The folds are held inside the robe's outline just drawn, so this has to come before another
    // shape is begun.
    c.inside([&] {
      for (double s : {-1.0, 1.0}) {
        c.move(X + s * w * 0.78, 206)
            .curve(X + s * w * 0.66, 226, X + s * w * 0.72, 244, X + s * w * 0.64, 262)
            .stroke(fold.alpha(0.45), 2.2);
        c.move(X + s * w * 0.5, 232)
            .curve(X + s * w * 0.44, 242, X + s * w * 0.46, 252, X + s * w * 0.4, 262)
            .stroke(fold.alpha(0.3), 1.8);
      }
    });
    // Three plates on each shoulder, from the top down, so that each lower one lies over the end
    // of the one above: the first spans 196 to 220 and the second starts at 209. The outer corners
    // step by 14 and the inner ones by 12, which spreads the plates like a fan.
    if (motif == Motif::Armour)
      for (double s : {-1.0, 1.0})
        for (int i = 0; i < 3; i++)
          c.smooth({{X + s * (w * 0.56), 196 + i * 13.0},
                    {X + s * (w * 0.86), 202 + i * 13.0},
                    {X + s * (w + 6), 220 + i * 14.0},
                    {X + s * (w * 0.7), 220 + i * 12.0}})
              .form(white.dark(0.45), {.line = 2, .light = 1.7, .ink = LINE});
  });
  // The inner collar is a V-shaped band, 18 high at its point. It is drawn after material() has
  // ended and in its own off-white, unlike the robe and the plates.
  c.polygon({{X - neck + 3, 181}, {X, 232}, {X + neck - 3, 181}, {X + neck + 4, 184}, {X, 250}, {X - neck - 4, 184}})
      .form(0xfaf6ec, {.line = 1.6, .light = 0.5, .ink = LINE});
}

// Draws what lies on top of the robe of the same type: pattern, crossed edges and fur. It works
// out shoulders and neckline just as paintRobe() does, and must go on doing so for the two to
// meet.
void paintEdges(Canvas& c, const Person& p, int type, Motif motif) {
  const double w = shoulders(p, type), neck = neckline(p, type);
  const Color white = 0xffffff;
  c.material([&] {
    // The robe's outline serves only as a limit here. It isn't filled, as that would put a second
    // robe over the first.
    if (motif == Motif::Clouds || motif == Motif::Leaves)
      c.smooth(robeOf(p, type)).inside([&] {
        for (double s : {-1.0, 1.0})
          for (int i = 0; i < 3; i++) {
            // The figures stand in a zigzag at each side: for a man of type 1, w is 82, so they
            // are about 38, 53 and 68 from the middle, at heights 222, 237 and 222.
            const double x = X + s * (w * 0.46 + i * 15), y = 222 + (i % 2) * 15;
            if (motif == Motif::Clouds)
              c.arc(x, y, 5.5, 0.4, 5.2)
                  .stroke(white.alpha(0.75), 2)
                  .arc(x + 6, y + 4, 3.5, 3, 7.6)
                  .stroke(white.alpha(0.75), 1.7);
            else
              for (int k = 0; k < 4; k++) leaf(c, x, y, 8, k * PI / 2 + 0.4, 0.26, white.alpha(0.75));
          }
      });
    // Each strip starts at one side of the neck and crosses to the other side below. The order
    // decides which lies on top: the one from the left of the picture comes last and covers the
    // other.
    for (double s : {1.0, -1.0})
      c.smooth({{X + s * neck, 178},
                {X + s * (neck + 12), 183},
                {X - s * 2, 236},
                {X - s * 24, 274},
                {X - s * 40, 274},
                {X - s * 12, 226}})
          .form(white, {.line = 2, .light = 0.7, .wobble = 0.2, .ink = LINE});
  });
  if (motif != Motif::Fur) return;
  for (int i = 0; i < 22; i++) {  // along the collar
    // t runs from -1 to 1, which sets the tufts along a V: at the ends they are neck + 13 from the
    // middle at height 186, near the middle they hang down to about 237.
    const double t = i / 21.0 * 2 - 1;
    lobed(c, X + t * (neck + 13), 240 - std::abs(t) * 54, 10, 9, 6, 0.14)
        .form(0xf2ebe0, {.line = 1.1, .light = 0.9, .ink = 0x8a7c70});
  }
}

// ---- face

// Most people have the same build: what their faces are like goes with the tone of their skin, too.
void head(Canvas& c, int shape, int tone, bool male) {
  // tone counts from 1 to 3. A value outside that would read past SKINS.
  const Color skin = SKINS[tone - 1];
  // Shapes 2 to 7 are asked for. A male is a child from 5 on and a female from 6 on, so `man`
  // means a grown man and is false for boys.
  bool child = shape >= (male ? 5 : 6), man = male && !child;
  // w is half the width of the face, chin the height at which it ends. jaw adds to 0.3 to give the
  // share of w that is left at the cheeks: 0.6 makes it 0.9 of w.
  double w = child ? 42 : male ? 40 : 38, chin = child ? 160 : male ? 170 : 165, jaw = man ? 0.6 : 0.54;
  const bool broad = male ? shape == 4 || shape == 6 : shape == 5 || shape == 7;  // with full cheeks, not with jowls
  const double cheeks = child ? 139 : man ? 146 : 148, tip = child ? 0.38 : man ? 0.42 : 0.26;
  // The changes for tone and shape add up. A man of tone 2 and shape 4 gets w = 40 - 1.5 + 6 =
  // 44.5, chin = 174 and jaw = 0.6 - 0.09 + 0.06 = 0.57. Children skip the part for tone, so they
  // keep one build in all three skins.
  if (!child && tone == 2) w -= 1.5, chin += 4, jaw -= 0.09;          // long, with a pointed chin
  if (!child && tone == 3) w += 1, chin -= man ? 2 : 4, jaw += 0.07;  // short and square
  if (shape == (male ? 3 : 4)) w += 2, jaw += 0.05;
  if (broad) w += 6, jaw += 0.06;
  // Twelve points, clockwise from the upper left, with the right half mirrored on the left. With a
  // strong jaw the cheeks pass the 0.98 of the temples: tone 3 and shape 4 give a man 0.3 + 0.73 =
  // 1.03.
  c.smooth({{X - w * 0.62, 62},
            {X, 52},
            {X + w * 0.62, 62},
            {X + w, 92},
            {X + w * 0.98, 122},
            {X + w * (0.3 + jaw), cheeks},
            {X + w * tip, chin - 1},
            {X, chin + 1},
            {X - w * tip, chin - 1},
            {X - w * (0.3 + jaw), cheeks},
            {X - w * 0.98, 122},
            {X - w, 92}})
      .form(skin, FLESH);
  for (double s : {-1.0, 1.0}) {
    // The flattened scale turns the round blush into an oval, and its colour fades to nothing at
    // the rim, so no edge shows. Grown men get a faint one of 0.08, ladies and children 0.38.
    c.at(X + s * 24, 138, 1, 0, [&] {
      cairo_scale(c.cairo(), 1, 0.62);
      c.circle(0, 0, 14).fillRound(0, 0, 14, {{0, Color(0xf08070, man ? 0.08 : 0.38)}, {1, Color(0xf08070, 0)}});
    });
    if (man && !broad)  // below the cheekbones
      c.move(X + s * 36, 134)
          .curve(X + s * 31, 142, X + s * 28, 147, X + s * 22, 152)
          .stroke(skin.dark(0.4).alpha(0.22), 3);
  }
  if (man) c.move(X - 5, 163).curve(X - 2, 161, X + 2, 161, X + 5, 163).stroke(skin.dark(0.5).alpha(0.3), 1.6);
}

// eyeOf() fills this by position, so the order of the fields matters: a new one in the middle
// would shift the values in its tables. What a row leaves out keeps the default given here.
struct Eye {
  // width is measured from the middle of the eye to a corner, so it is half of the whole. open
  // scales all heights, and tilt is how far the outer corner rises while the inner one sinks.
  double width = 12, open = 9, tilt = 0;
  Color iris = 0x4a3026;
  double lash = 3.2;  // a lady's; men and boys have only the edge of the lid
  enum { Bare, Freckles, Mole, Rouge } mark = Bare;
  bool closed = false, lady = true;
};

// `side` is -1 on the left of the picture, 1 on its right.
void eye(Canvas& c, double side, const Eye& e) {
  // The middles of the eyes are 19.5 from the middle of the face. The eye patch and the lost eye
  // below are placed at 21 to fit.
  double x = X + side * 19.5, w = e.width, o = e.open;
  // Turns the eye's own coordinates into the picture's: u goes from -1 at the nose to 1 at the
  // temple on either side, v downwards. With width 12, open 9 and no tilt, at(1.05, -0.15) on the
  // right is x = 147.5 + 12.6 = 160.1 and y = 118 - 1.35 = 116.65.
  auto at = [&](double u, double v) { return Point{x + side * u * w, EYES + v * o - u * e.tilt}; };
  Point inner = at(-1, 0.25), outer = at(1.05, -0.15), top = at(0, -1.1), low = at(0.1, 0.85);
  // A closed eye is only the curve of the lid and a reddish scar across it. It returns before the
  // marks, so freckles, mole and rouge never show with it.
  if (e.closed) {
    c.move(inner.x, inner.y)
        .curve(at(-0.4, 0.9).x, at(-0.4, 0.9).y, at(0.5, 0.9).x, at(0.5, 0.9).y, outer.x, outer.y)
        .stroke(LINE, 2.8);
    c.move(x - side * 3, EYES - 17).curve(x, EYES - 6, x + 2, EYES + 4, x - side * 1, EYES + 18).stroke(0xa8584a, 2.6);
    return;
  }
  // The heights come from (i * 5) % 8, which gives 0, 5, 2, 7, 4, 1, 6. That looks scattered
  // without random numbers, so both eyes have mirrored freckles.
  if (e.mark == Eye::Freckles)
    for (int i = 0; i < 7; i++)
      c.circle(x + side * (i * 4.2 - 14), EYES + 17 + (i * 5) % 8, 1.5).fill(Color(0x9a5a3c, 0.6));
  // Only on the right of the picture, as both eyes are painted from the same Eye and there would
  // be two moles otherwise.
  if (e.mark == Eye::Mole && side > 0) c.circle(x + 7, EYES + 17, 2.3).fill(0x3a2220);
  if (e.mark == Eye::Rouge)
    c.move(outer.x - side * 7, outer.y - 3)
        .curve(outer.x, outer.y - 4, outer.x + side * 5, outer.y - 7, outer.x + side * 10, outer.y - 12)
        .stroke(Color(0xc83a34, 0.75), 5);
  // Traces the upper lid from the nose outwards and the lower lid back. It returns the canvas so
  // that the fill and the limit for the iris can follow on the same outline.
  auto white = [&]() -> Canvas& {
    c.move(inner.x, inner.y)
        .curve(at(-0.6, -0.9).x, at(-0.6, -0.9).y, at(0.5, -1.3).x, at(0.5, -1.3).y, outer.x, outer.y);
    return c.curve(at(0.6, 0.8).x, at(0.6, 0.8).y, at(-0.4, 1.1).x, at(-0.4, 1.1).y, inner.x, inner.y).close();
  };
  // The limit is what lets the lids cut the iris. With open 9 the iris reaches up to about 109
  // while the lid's curve stops near 110.5, so without it the iris would stick out on top.
  white().fill(0xfffdf8).inside([&] {
    double r = o * 0.92;
    c.circle(x, EYES - o * 0.06, r)
        .fillDown({{0, e.iris.dark(0.7)}, {0.5, e.iris}, {1, e.iris.light(0.45)}})
        .stroke(e.iris.dark(0.8), 1.5);
    c.circle(x, EYES, r * 0.44).fill(0x100a0a);
    // The lights in the eye aren't multiplied by side: both eyes have the large one at the upper
    // left, as if lit from one place.
    c.circle(x - r * 0.34, EYES - r * 0.42, r * 0.3)
        .fill(0xffffff)
        .circle(x + r * 0.36, EYES + r * 0.4, r * 0.14)
        .fill(Color(0xffffff, 0.8));
    // The shadow of the upper lid. The line is 7 wide, but only its lower part falls inside the
    // eye.
    c.move(inner.x, inner.y - 2)
        .curve(at(-0.6, -0.9).x, at(-0.6, -0.9).y, at(0.5, -1.3).x, at(0.5, -1.3).y, outer.x, outer.y)
        .stroke(Color(0x3a2030, e.lady ? 0.25 : 0.12), 7);
  });
  // A lady's upper line runs 2 beyond the corner and ends in a small lash. Others get a line of
  // fixed width 2, whatever lash says.
  double beyond = e.lady ? 2 : 0;
  c.move(inner.x, inner.y)
      .curve(at(-0.6, -0.95).x, at(-0.6, -0.95).y, at(0.5, -1.36).x, at(0.5, -1.36).y, outer.x + side * beyond,
             outer.y - beyond / 2)
      .stroke(LINE, e.lady ? e.lash : 2);
  if (e.lady) c.move(outer.x + side * 2, outer.y - 1).line(outer.x + side * 5, outer.y - 4).stroke(LINE, e.lash * 0.55);
  c.move(low.x - side * w * 0.4, low.y + 0.6).line(low.x + side * w * 0.5, low.y - 0.6).stroke(LINE.alpha(0.5), 1.1);
  c.move(top.x - side * w * 0.6, top.y - 2)
      .curve(top.x, top.y - 5, top.x + side * w * 0.6, top.y - 4.6, top.x + side * w * 1.05, top.y - 0.5)
      .stroke(LINE.alpha(0.34), 1.2);
}

// Takes ids from 1 to 10 and returns a copy. Id 9 is the blindfold, for which the caller never
// asks here: its empty row keeps id 10 in the right place.
Eye eyeOf(bool male, int id) {
  if (male) {
    // Rows are in the order width, open, tilt, iris, lash, mark. The 2 for lash has to stand there
    // for the mark to follow it.
    const Eye eyes[] = {{10.5, 7.6, -0.8, 0x5a3a22},
                        {13, 4.4, 3.6, 0x2a2630},
                        {.closed = true},
                        {10, 7.6, -2.6, 0x6a4828, 2, Eye::Freckles},
                        {12.5, 3.8, -0.6, 0x2f4a5c, 2, Eye::Mole},
                        {11.5, 10, 0},
                        {11, 9, 0.6, 0x5a4028},
                        {.closed = true},
                        {},
                        {.closed = true}};
    Eye chosen = eyes[id - 1];
    // Set once for the whole table, as the default is a lady's eye.
    chosen.lady = false;
    return chosen;
  }
  const Eye eyes[] = {{12, 9, 0.6, 0x4a3026, 3},
                      {14, 6, 4.8, 0x2c2c3a, 3.6, Eye::Rouge},
                      {11, 11.6, -1, 0x7a5430, 2.4, Eye::Freckles},
                      {11.5, 6, -2.4, 0x4a3026, 3},
                      {13, 7.8, -3, 0x3e5c58, 3.8, Eye::Mole},
                      {12.5, 12, 0.4},
                      {12, 11, 1, 0x5a4028},
                      {.closed = true},
                      {},
                      {.closed = true}};
  return eyes[id - 1];
}

// One picture across both eyes, which is why id 9 has no left and right picture as the others do.
void blindfold(Canvas& c) {
  c.smooth(
       {{X - 43, EYES - 9}, {X, EYES - 13}, {X + 43, EYES - 9}, {X + 42, EYES + 8}, {X, EYES + 11}, {X - 42, EYES + 8}})
      .form(0xe8e2d8, CLOTH);
  for (double y : {-3.0, 4.0})
    c.move(X - 38, EYES + y)
        .curve(X - 12, EYES + y - 2, X + 12, EYES + y - 2, X + 38, EYES + y)
        .stroke(LINE.alpha(0.25), 1.3);
}

// They differ enough to be told apart in a small portrait.
void brow(Canvas& c, int id, Color color, bool male) {
  // arch lifts the middle of the brow, and reach makes it longer, or shorter when it is negative.
  struct Brow {
    double thick, arch, tilt, reach = 0;  // tilt: how much the outer end rises
  };
  // Both tables have seven rows for ids 1 to 7. A new id needs a row in each, as well as a longer
  // loop in the Subject.
  constexpr Brow OfMen[] = {{6, 1, -1.5},     {9.6, 1, 4.5}, {4, 7.5, 1, 2}, {7.4, 4, -3.5},
                            {10, 2, 1.5, -3}, {4, 0, 5, 3},  {6, 5, -5}};
  constexpr Brow OfLadies[] = {{2.6, 5, 0.5},     {5.6, 1, 3.5},  {2.2, 9, -1, 2}, {2.4, 8.5, -3},
                               {5.4, 6, 1.5, -4}, {2.4, 2, 0, 3}, {3.6, 8, 4}};
  const Brow& b = (male ? OfMen : OfLadies)[id - 1];
  for (double s : {-1.0, 1.0}) {
    // The tilt also lowers the inner end a little. For a man's id 2, with tilt 4.5, y = 118 - 15 +
    // 1.8 = 104.8 and the outer end is at 104.8 + 1.5 - 4.5 = 101.8, so the brow slopes down to
    // the nose. With id 7 and -5 it is 101 inside and 107.5 outside.
    double x = X + s * 9, y = EYES - (male ? 15 : 20) + b.tilt * 0.4, e = X + s * ((male ? 35 : 33) + b.reach);
    c.move(x, y).curve(x + s * 8, y - b.arch - 1, e - s * 8, y - b.arch - b.tilt, e, y + 1.5 - b.tilt);
    // The way back is the lower edge. It shares the outer point with the upper one, so the brow
    // tapers there, and closing it leaves the inner end as thick as `thick`.
    c.curve(e - s * 8, y - b.arch - b.tilt + b.thick * 0.7, x + s * 8, y - b.arch + b.thick, x, y + b.thick)
        .close()
        .fill(color);
  }
}

// These lines have no picture of their own. They are drawn together with the white brows, so age
// comes with them.
void wrinkles(Canvas& c) {
  const Color line(0x7a4a38, 0.5);
  for (double y : {80.0, 87.0}) c.move(X - 17, y).curve(X - 6, y - 2, X + 6, y - 2, X + 17, y).stroke(line, 1.6);
  for (double s : {-1.0, 1.0}) {
    c.move(X + s * 12, 138).curve(X + s * 18, 142, X + s * 20, 148, X + s * 19, 154).stroke(line, 2);
    c.move(X + s * 10, 131).curve(X + s * 16, 134, X + s * 24, 134, X + s * 30, 130).stroke(line, 1.7);
  }
}

void nose(Canvas& c, int id, Color skin, bool male) {
  struct Nose {
    // length moves the tip down, or up when negative; hook bends the bridge aside and makes the
    // tip hang. Male id 2 gives w = 7.6 + 1.6 = 9.2 and y = 142 + 4 = 146.
    double width, length = 0, hook = 0;
  };
  constexpr Nose Kinds[] = {{3.8, -2}, {7.6, 4, 1.5}, {3.2, 5, 1.5}, {8.4, -2}, {3.4, -5}, {5.4, 4, 3.5}};
  const Nose& n = Kinds[id - 1];
  double w = n.width + (male ? 1.6 : 0), y = (male ? 142 : 140) + n.length;
  // The bridge is drawn on the left only, so the nose seems turned a little. It is fainter than
  // the line below the tip.
  c.move(X - 2, male ? 116 : 122)
      .curve(X - 3.5 - n.hook, 128, X - w - 1 - n.hook, y - 4, X - w, y)
      .stroke(skin.dark(0.34).alpha(male ? 0.6 : 0.46), 2.2);
  c.move(X - w, y).curve(X - 1.5, y + 3 + n.hook, X + 1.5, y + 3 + n.hook, X + w, y - 0.6);
  c.stroke(skin.dark(0.66).alpha(0.8), 2);
  c.ellipse(X + 1, y - 6, 1.4 + w * 0.2, 3.4).fill(skin.light(0.7).alpha(0.7));
}

void mouth(Canvas& c, int id, bool male) {
  struct Mouth {
    double width, smile, full = 4.6;  // smile: how much the corners rise
  };
  constexpr Mouth Kinds[] = {{7.5, -0.6, 6}, {15.5, 4.6, 4}, {8, -1.2, 6.4},
                             {9, 1.6, 3.4},  {12.5, 4.4, 3}, {6.5, 0, 5.4}};
  const Mouth& m = Kinds[id - 1];
  // The middle sinks by 0.4 of the smile and the corners rise above it by all of it. Id 2, with
  // 4.6, has its middle at 153.84 and its corners at 149.24; id 3, with -1.2, has them at 151.52
  // and 152.72, so its corners droop.
  double w = m.width, y = 152 + m.smile * 0.4, end = y - m.smile;
  if (male) {  // no red on his lips, only the shade below them
    w += 1;
    c.move(X - w, end).curve(X - w * 0.4, y + 2, X + w * 0.4, y + 2, X + w, end).stroke(0x6a3a2c, 2.4);
    c.move(X - w * 0.45, y + m.full + 2)
        .curve(X - 2, y + m.full + 3.5, X + 2, y + m.full + 3.5, X + w * 0.45, y + m.full + 2)
        .stroke(Color(0x8a5040, 0.5), 2);
    return;
  }
  // Ids 4 to 6 share one paler red, id 2 has its own, and 1 and 3 are the deep red.
  Color lip = id >= 4 ? 0xd06a5c : id == 2 ? 0xd8786a : 0xb8342f;
  // The upper lip goes from corner to corner with a dip at X, then the lower lip leads back. The
  // dark line between the lips is drawn last, or the red would cover it.
  c.move(X - w, end)
      .curve(X - w * 0.4, y - 3, X - 1.5, y - 3.4, X, y - 2)
      .curve(X + 1.5, y - 3.4, X + w * 0.4, y - 3, X + w, end);
  c.curve(X + w * 0.5, y + m.full, X - w * 0.5, y + m.full, X - w, end).close().fill(lip.alpha(0.9));
  c.move(X - w - 1, end - 0.6)
      .curve(X - w * 0.4, y + 1.6, X + w * 0.4, y + 1.6, X + w + 1, end - 0.6)
      .stroke(0x6a2a24, 1.8);
}

// 2 stands off, 3 has the long lobes of the wise.
void ears(Canvas& c, int id, int tone, bool male) {
  const Color skin = SKINS[tone - 1];
  // off pushes the upper part of the ear outwards and up; lobe lengthens its lower end by 11.
  double off = id == 2 ? 5 : 0, lobe = id == 3 ? 11 : 0;
  for (double s : {-1.0, 1.0}) {
    double x = X + s * 41;
    c.smooth({{x - s * 3, 110},
              {x + s * (4 + off), 107 - off},
              {x + s * (7 + off), 115},
              {x + s * 4, 129 + lobe},
              {x - s * 2, 131 + lobe}})
        .form(skin, FLESH);
    c.move(x + s * (3 + off), 112)
        .curve(x + s * 4, 118, x + s * 1, 120, x + s * 2, 126)
        .stroke(Color(0x8a5040, 0.6), 1.4);
    // Only a lady's first ears carry rings. The kind goes with the tone, as there is a picture for
    // each tone anyway: a green bead, two pearls or a golden hoop.
    if (male || id != 1) continue;
    if (tone == 1) c.circle(x + s * 3, 134, 3.6).form(0x58b890, {.line = 1.2, .light = 1.7, .ink = LINE});
    if (tone == 2) c.circle(x + s * 3, 133, 3).circle(x + s * 3, 141, 4).form(0xfdf8f0, {.line = 1.2, .ink = LINE});
    // The same circle is stroked twice: 2.4 of gold over 4 of dark leaves an edge of 0.8 at each
    // side. Horns, loops of hair and pins are outlined in this way too.
    if (tone == 3) c.circle(x + s * 3, 139, 6).stroke(LINE, 4).stroke(0xf0c050, 2.4);
  }
}

// ---- hair

void strands(Canvas& c, Color color, const std::vector<Point>& from, const std::vector<Point>& to, int count,
             double bow) {
  for (int i = 0; i < count; i++) {
    // The half step keeps the strands off the ends of both lines: with 9 of them, t goes from
    // about 0.06 to 0.94.
    double t = (i + 0.5) / count;
    // Finds the point at share t of a line of points, counting each stretch as equally long. With
    // three points, t = 0.75 gives 1.5: half way from the second to the third. k is held to the
    // last stretch so that k + 1 exists, and each line needs two points or more.
    auto along = [&](const std::vector<Point>& line) {
      double at = t * double(line.size() - 1);
      size_t k = std::min(size_t(at), line.size() - 2);
      double u = at - double(k);
      return Point{line[k].x + (line[k + 1].x - line[k].x) * u, line[k].y + (line[k + 1].y - line[k].y) * u};
    };
    Point a = along(from), b = along(to);
    c.move(a.x, a.y).curve(a.x + (b.x - a.x) * 0.2, a.y + (b.y - a.y) * 0.4 - bow, b.x, b.y - (b.y - a.y) * 0.4, b.x,
                           b.y);
    // Every third strand is light, beginning with the first; the rest are dark.
    c.stroke(i % 3 ? color.dark(0.55).alpha(0.5) : color.light(0.42).alpha(0.55), 1.5);
  }
}

// The hair over the forehead; `part` moves the parting, `low` lets it hang into the face, `sides` beside it.
void fringe(Canvas& c, Color color, double part, double low, double sides) {
  double p = X + part;
  // The first eight points go over the head from the left to the right end, the other eight come
  // back along the hairline. low acts in full at 20 from the middle, by 0.7 at 34 and by 0.2 at
  // the parting: low = 8 gives 84, 91.6 and 67.6. The parting moves only the two points round p.
  std::vector<Point> edge{{X - 43, 112 + sides},
                          {X - 47, 88},
                          {X - 36, 56},
                          {X - 14, 41},
                          {X + 14, 41},
                          {X + 36, 56},
                          {X + 47, 88},
                          {X + 43, 112 + sides},
                          {X + 38, 100},
                          {X + 34, 86 + low * 0.7},
                          {X + 20, 76 + low},
                          {p + 3, 66 + low * 0.2},
                          {p - 3, 66 + low * 0.2},
                          {X - 20, 76 + low},
                          {X - 34, 86 + low * 0.7},
                          {X - 38, 100}};
  c.smooth(edge).form(color, hairForm(color));
  c.inside([&] {
    // Two sets of strands fall from the parting to either side. They have to follow p and sides as
    // the outline does, or they would part elsewhere than the hair.
    strands(c, color, {{p, 42}, {p + 16, 42}, {p + 24, 44}}, {{p + 8, 72}, {X + 32, 90}, {X + 42, 110 + sides}}, 9, 8);
    strands(c, color, {{p, 42}, {p - 16, 42}, {p - 24, 44}}, {{p - 8, 72}, {X - 32, 90}, {X - 42, 110 + sides}}, 9, 8);
  });
}

void bun(Canvas& c, Color color, double x, double y, double r) {
  c.ellipse(x, y, r, r * 0.86).form(color, hairForm(color));
  c.inside([&] {
    strands(c, color, {{x - r, y + 2}, {x, y - r}, {x + r, y + 2}},
            {{x - r * 0.5, y + r}, {x, y + r}, {x + r * 0.5, y + r}}, 7, 2);
  });
}

void clasp(Canvas& c, double x, double y, Color metal) {
  c.round(x - 13, y - 5, 26, 10, 3).form(metal, {.line = 1.8, .light = 1.8, .ink = LINE});
  c.circle(x, y, 3.4).form(0xc8402f, {.line = 1.2, .light = 1.6, .ink = LINE});
  c.move(x - 27, y - 4).line(x + 27, y - 8).stroke(LINE, 4).stroke(metal.light(0.2), 2);
}

// The hair at the back, a picture apart from the hair in front. It is a little darker than the
// colour given, to lie in shadow. width is half the spread at the shoulders, and the strands run
// past the bottom, to be cut at the outline.
void behind(Canvas& c, Color color, double width, double bottom) {
  std::vector<Point> edge{{X - 44, 80},
                          {X, 46},
                          {X + 44, 80},
                          {X + width, 140},
                          {X + width + 4, bottom - 26},
                          {X + width * 0.7, bottom},
                          {X - width * 0.7, bottom},
                          {X - width - 4, bottom - 26},
                          {X - width, 140}};
  c.smooth(edge).form(color.dark(0.12), hairForm(color));
  c.inside([&] {
    strands(c, color, {{X - 44, 84}, {X, 70}, {X + 44, 84}},
            {{X - width - 2, bottom}, {X, bottom + 8}, {X + width + 2, bottom}}, 26, 0);
  });
}

// Loose hair at one side of the face. Its outline begins at the middle of the picture and goes to that side.
void lock(Canvas& c, Color color, double side, std::vector<Point> outline) {
  // outline is a copy, so it can be changed in place: with side -1, an x of 36 becomes 128 - 36 =
  // 92. The lock's outline stays the current one afterwards, which manHair() needs to keep strands
  // inside it.
  for (Point& p : outline) p.x = X + side * p.x;
  c.smooth(outline).form(color, hairForm(color));
}

void blossom(Canvas& c, double x, double y, double r, Color color) {
  // Each petal is mixed with 0.1 more white than the one before, from none to 0.4, so that
  // neighbours can be told apart.
  for (int i = 0; i < 5; i++) leaf(c, x, y, r, i * 2 * PI / 5, 0.42, color.mix(0xffffff, 0.1 * i), 1);
  c.circle(x, y, r * 0.22).fill(0xf0c040);
}

void pendant(Canvas& c, double x, double y, Color metal) {
  c.move(x, y).line(x, y + 12).stroke(metal, 1.8);
  for (int i = 0; i < 3; i++)
    c.circle(x, y + 14 + i * 8, 3)
        .form(i % 2 ? Color(0xd84838) : Color(0x9ad4b8), {.line = 1.1, .light = 1.6, .ink = LINE});
}

// Tone 1 takes the way's colour in full, even for way 0; tone 2 only a share of 0.35 over its
// grey. Tone 3 ignores the way, and the Subject relies on that to leave out pictures that would be
// the same.
Color dyedHair(int way, int tone) {
  return tone == 1 ? HAIR_WAYS[way].young : tone == 2 ? HAIRS[1].mix(HAIR_WAYS[way].young, 0.35) : HAIRS[2];
}

void braid(Canvas& c, Color color, Point from, Point to, double r, Color ribbon) {
  constexpr int Knots = 8;
  // From the bottom up, so that each knot lies over the one below it. Both ends count, which makes
  // nine knots; they sway by 2.5 to either side and shrink to 0.65 of r, from 13 to 8.45.
  for (int i = Knots; i >= 0; i--) {
    const double t = double(i) / Knots, x = from.x + (to.x - from.x) * t, y = from.y + (to.y - from.y) * t;
    c.ellipse(x + (i % 2 ? 2.5 : -2.5), y, r * (1 - t * 0.35), r * 0.78).form(color, hairForm(color));
  }
  c.smooth({{to.x - 6, to.y + 4}, {to.x + 6, to.y + 4}, {to.x + 4, to.y + 24}, {to.x - 4, to.y + 24}})
      .form(color, hairForm(color));
  c.round(to.x - 9, to.y - 2, 18, 9, 3).form(ribbon, CLOTH);
}

// Tails first, then the loops, then the knot, each covering where the last ones meet.
void bow(Canvas& c, double x, double y, double size, Color color) {
  for (double s : {-1.0, 1.0}) {
    c.smooth(
         {{x, y}, {x + s * size * 0.5, y + size * 0.4}, {x + s * size * 0.7, y + size * 1.7}, {x + s * 3, y + size}})
        .form(color.dark(0.15), CLOTH);
    c.smooth({{x, y}, {x + s * size, y - size * 0.6}, {x + s * size * 1.1, y + size * 0.4}}).form(color, CLOTH);
  }
  c.circle(x, y, size * 0.28).form(color, CLOTH);
}

// At one side of the head: blossoms, a comb with pearls, a bow, or a pin with a tassel.
void ornament(Canvas& c, double x, double y, double side, int way) {
  const HairWay& w = HAIR_WAYS[way];
  // The kind repeats every four ways, while the colours come from the way itself.
  switch (way % 4) {
    case 0: blossom(c, x, y, 19, w.trim), blossom(c, x + side * 12, y + 22, 12, 0xf8a8c0); break;
    case 1:
      for (int i = 0; i < 4; i++) blossom(c, x + side * (i * 6 - 6), y - 10 + i * 15, 10 - i % 2 * 2, w.trim);
      // PI + 0.6 is the mirror image of -0.6 across the upright, so the comb points outwards on
      // both sides.
      leaf(c, x + side * 6, y + 4, 22, side > 0 ? -0.6 : PI + 0.6, 0.3, w.metal, 1.6);
      break;
    case 2: bow(c, x + side * 5, y, 19, w.trim); break;
    default:
      c.move(x - side * 22, y + 6).line(x + side * 26, y - 12).stroke(LINE, 6).stroke(w.trim, 3.6);
      c.circle(x + side * 26, y - 12, 6.5).form(w.metal, {.line = 1.6, .light = 1.7, .ink = LINE});
      c.move(x + side * 26, y - 6).line(x + side * 26, y + 14).stroke(w.trim, 2);
      c.round(x + side * 26 - 4, y + 12, 8, 24, 3).form(w.metal, CLOTH);
      break;
  }
}

// Cut straight above the brows
void bangs(Canvas& c, Color color, double sides) {
  // The upper eight points are those of fringe(), so either kind of front hair fits the same head.
  // Only the lower edge differs, nearly level at 90 to 93.
  c.smooth({{X - 43, 112 + sides},
            {X - 47, 88},
            {X - 36, 56},
            {X - 14, 41},
            {X + 14, 41},
            {X + 36, 56},
            {X + 47, 88},
            {X + 43, 112 + sides},
            {X + 34, 110 + sides},
            {X + 35, 93},
            {X + 18, 90},
            {X, 91},
            {X - 18, 90},
            {X - 35, 93},
            {X - 34, 110 + sides}})
      .form(color, hairForm(color));
  c.inside([&] {
    strands(c, color, {{X - 22, 42}, {X, 40}, {X + 22, 42}}, {{X - 40, 96}, {X, 92}, {X + 40, 96}}, 17, 4);
  });
}

// What is drawn first lies behind: a bun before the fringe looks out from behind the head, one
// after it, as in style 3, sits on top. Style 8 is bald and must not be passed, since the default
// would draw style 11 for it.
void manHair(Canvas& c, int style, Color color) {
  switch (style) {
    case 1: bun(c, color, X, 32, 17), fringe(c, color, 0, -4, 4), clasp(c, X, 44, 0xe0b860); break;
    case 2:  // tied high, the tail over the shoulder
      c.smooth({{X - 10, 44},
                {X + 4, 14},
                {X + 44, 12},
                {X + 74, 48},
                {X + 80, 112},
                {X + 64, 176},
                {X + 56, 104},
                {X + 30, 52}})
          .form(color.dark(0.08), hairForm(color));
      fringe(c, color, 0, -8, -10), c.round(X - 13, 32, 34, 12, 3).form(0x3f8ac0, CLOTH);
      break;
    case 3: fringe(c, color, -20, 6, 8), bun(c, color, X + 20, 36, 16), clasp(c, X + 18, 48, 0xe8e0d0); break;
    case 4:  // a scholar's cap
      fringe(c, color, 0, -8, -6);
      c.smooth({{X - 45, 70}, {X - 38, 30}, {X, 20}, {X + 38, 30}, {X + 45, 70}, {X, 60}}).form(0x2f466e, CLOTH);
      c.smooth({{X - 46, 74}, {X, 62}, {X + 46, 74}, {X + 45, 62}, {X, 50}, {X - 45, 62}}).form(0x3a5684, CLOTH);
      c.round(X - 7, 48, 14, 13, 3).form(0xa8dcc0, {.line = 1.6, .light = 1.7, .ink = LINE});
      break;
    case 5:  // a band round the forehead
      bun(c, color, X, 32, 16), fringe(c, color, 10, 2, 14);
      c.smooth({{X - 46, 84}, {X, 70}, {X + 46, 84}, {X + 45, 93}, {X, 79}, {X - 45, 93}}).form(0xd03a2b, CLOTH);
      break;
    case 6: {  // short and wild
      std::vector<Point> tufts{{X - 46, 96}};
      // Goes round the upper half of the head from one side to the other, with y growing
      // downwards. Even points are at 48 from the middle and odd ones at 58 and 62 in turn: for i
      // = 3, 15 % 4 * 2 = 6 makes it 62. The polygon keeps the tufts pointed.
      for (int i = 0; i <= 14; i++) {
        const double a = PI * (1.04 + i * 0.92 / 14), r = i % 2 ? 56 + i * 5 % 4 * 2 : 48;
        tufts.push_back({X + std::cos(a + (i % 2) * 0.07) * r, 84 + std::sin(a + (i % 2) * 0.07) * r});
      }
      tufts.push_back({X + 46, 96});
      c.polygon(tufts).form(color, hairForm(color));
      fringe(c, color, 16, 8, 4);
      break;
    }
    case 7:
      for (double s : {-1.0, 1.0}) bun(c, color, X + s * 27, 42, 17);
      bangs(c, color, -4);
      for (double s : {-1.0, 1.0}) c.round(X + s * 25 - 10, 52, 20, 7, 3).form(0x58b088, CLOTH);
      break;
    case 9:  // loose, over both shoulders
      for (double s : {-1.0, 1.0}) {
        lock(c, color, s, {{36, 74}, {50, 96}, {57, 150}, {60, 206}, {44, 222}, {36, 190}, {43, 140}});
        // Held inside the lock just drawn. The strands aren't mirrored by lock(), so their points
        // take s themselves.
        c.inside([&] {
          strands(c, color, {{X + s * 38, 80}, {X + s * 48, 90}}, {{X + s * 42, 220}, {X + s * 58, 210}}, 6, 0);
        });
      }
      fringe(c, color, -4, 6, 20);
      break;
    case 10:  // combed back under a high crown
      bun(c, color, X, 20, 15), fringe(c, color, 0, -14, -18), clasp(c, X, 38, 0x58b088), clasp(c, X, 28, 0xe0b860);
      break;
    default:  // a traveller's cloth
      fringe(c, color, 12, 4, 16);
      c.smooth({{X - 46, 76}, {X - 40, 40}, {X, 28}, {X + 40, 40}, {X + 46, 76}, {X, 62}}).form(0x8aa848, CLOTH);
      c.smooth({{X + 38, 62}, {X + 60, 70}, {X + 56, 100}, {X + 44, 84}}).form(0x76923c, CLOTH);
      break;
  }
}

void ladyHair(Canvas& c, int style, Color color, int way) {
  const HairWay& w = HAIR_WAYS[way];
  // Odd ways wear it on the right of the picture, even ones on the left. Style 3 doesn't use this:
  // its ornament stays on the right, where the plait hangs.
  const double side = way % 2 ? 1 : -1;  // on which the ornament is
  switch (style) {
    case 1:  // a bun over each ear
      for (double s : {-1.0, 1.0}) bun(c, color, X + s * 43, 58, 21);
      bangs(c, color, 4);
      for (double s : {-1.0, 1.0}) bow(c, X + s * 45, 76, 11, w.trim);
      // Styles 1 and 2 have no ornament with way 0, while the other three have one with every way.
      if (way) ornament(c, X + side * 36, 48, side, way);
      break;
    case 2:  // all of it put up
      bun(c, color, X, 24, 25), fringe(c, color, 0, -12, -8);
      // Even ways have a comb of five teeth, 14, 18, 22, 18 and 14 long, spread like a fan. The
      // clasp comes after it and hides the roots.
      if (way % 2 == 0)
        for (int i = -2; i <= 2; i++)
          leaf(c, X + i * 9, 48, 22 - std::abs(i) * 4, -PI / 2 + i * 0.3, 0.24, w.metal, 1.6);
      clasp(c, X, 48, w.metal);
      if (way) ornament(c, X + side * 32, 52, side, way);
      for (double s : {-1.0, 1.0}) pendant(c, X + s * 42, 62, w.metal);
      break;
    case 3:  // a plait over the shoulder
      fringe(c, color, -26, 8, 22), braid(c, color, {X + 45, 128}, {X + 44, 218}, 13, w.trim);
      ornament(c, X + 38, 74, 1, way);
      break;
    case 4:  // two standing loops
      for (double s : {-1.0, 1.0})
        c.at(X + s * 18, 47, 0.86, s * 0.42, [&] {
          c.ellipse(0, -22, 11, 21).stroke(color.dark(0.75), 17).stroke(color, 12.5);
          c.arc(0, -22, 11, PI * 1.1, PI * 1.6).stroke(color.light(0.4), 2);
        });
      fringe(c, color, 0, 0, 46), clasp(c, X, 44, w.metal);
      // Even ways add a chain over the forehead. Its two halves meet at X and 80, where the drop
      // covers the join.
      if (way % 2 == 0) {
        c.move(X - 34, 66)
            .curve(X - 16, 76, X - 6, 80, X, 80)
            .curve(X + 6, 80, X + 16, 76, X + 34, 66)
            .stroke(w.metal, 2);
        c.polygon({{X, 76}, {X + 6, 84}, {X, 94}, {X - 6, 84}}).form(w.trim, {.line = 1.4, .light = 1.8, .ink = LINE});
      }
      ornament(c, X + side * 38, 64, side, way);
      break;
    default:  // waves
      for (double s : {-1.0, 1.0})
        lock(c, color, s,
             {{34, 70},
              {54, 98},
              {50, 128},
              {64, 156},
              {56, 186},
              {66, 214},
              {46, 224},
              {40, 190},
              {47, 160},
              {37, 128}});
      fringe(c, color, 10, 8, 20), ornament(c, X + side * 38, 62, side, way);
      break;
  }
}

struct Fall {
  double width, bottom;
};
// One entry for each style of ladyHair(), in its order, taken as style - 1 and handed to behind().
// Hair that is put up, style 2, shows the least at the back. A new style needs an entry here.
constexpr Fall LADIES_FALLS[] = {{46, 184}, {40, 150}, {42, 172}, {52, 250}, {66, 246}};

// Of things that became human: eaves, leaves or a jewel between rings.
void spiritHair(Canvas& c, int kind, Color color, bool male) {
  const Form hair = hairForm(color);
  // The rings come before the fringe, which hides their lower ends. Roof, leaves and jewel come
  // after it and lie on the hair.
  if (kind == 2)
    for (double s : {-1.0, 1.0}) c.ellipse(X + s * 30, 38, 16, 20).stroke(LINE, 17).stroke(color, 12);
  fringe(c, color, 0, 2, male ? 14 : 34);
  if (kind == 0)
    for (int tier = 0; tier < 2; tier++) {
      // The lower roof is first, at 54 and 58 to each side, then the upper one at 34 and 40, whose
      // eaves cover the ridge of the lower.
      double y = 54 - tier * 20, w = 58 - tier * 18;
      c.move(X - w, y - 12).curve(X - w * 0.6, y + 6, X + w * 0.6, y + 6, X + w, y - 12);
      c.curve(X + w * 0.5, y - 9, X + w * 0.35, y - 20, X + w * 0.3, y - 24).line(X - w * 0.3, y - 24);
      c.curve(X - w * 0.35, y - 20, X - w * 0.5, y - 9, X - w, y - 12).close().form(color, hair);
    }
  if (kind == 0) c.circle(X, 8, 7).form(0xe8b848, {.line = 2});
  if (kind == 1) {
    // Eleven leaves, shorter towards the sides. For a negative odd i the remainder is -1, which
    // still counts as true, so the two greens alternate all the way.
    for (int i = -5; i <= 5; i++)
      leaf(c, X + i * 9, 58 + std::abs(i) * 3, 44 - std::abs(i) * 3, -PI / 2 + i * 0.24, 0.26,
           i % 2 ? 0x6aa84c : 0x8cc468, 2);
    blossom(c, X + 26, 54, 14, 0xff9ab4);
  }
  if (kind == 2) c.polygon({{X, 16}, {X + 13, 34}, {X, 54}, {X - 13, 34}}).form(0x7fe0c8, {.line = 2, .light = 1.6});
}

void beard(Canvas& c, int style, Color color) {
  // A tuft from y down to a point at y + length, which bend moves sideways. Inside this function
  // the name stands for the tuft and hides the lock() used for loose hair.
  auto lock = [&](double x, double y, double w, double length, double bend) {
    c.move(x - w, y)
        .curve(x - w, y + length * 0.5, x + bend, y + length * 0.8, x + bend, y + length)
        .curve(x + bend + 3, y + length * 0.7, x + w, y + length * 0.5, x + w, y)
        .close()
        .form(color, hairForm(color));
  };
  // Style 3 is a beard without a moustache. Style 2 has nothing but the moustache, with ends that
  // stop at 152, where those of the others hang to 164.
  if (style != 3)
    for (double s : {-1.0, 1.0})
      c.move(X + s * 2, 146)
          .curve(X + s * 9, 143, X + s * 14, 148, X + s * (style == 2 ? 17 : 20), style == 2 ? 152 : 164)
          .stroke(color.dark(0.2), style == 4 ? 5 : 3.4);
  if (style == 1) lock(X, 160, 9, 40, 0);
  if (style == 3) lock(X, 159, 13, 24, 0);
  // The side tufts come first, so that the middle one lies over them.
  if (style == 4) lock(X - 14, 156, 12, 44, -2), lock(X + 14, 156, 12, 44, 2), lock(X, 158, 15, 66, 0);
  if (style == 5) lock(X, 160, 6, 62, 3);
  if (style == 6) lock(X - 26, 150, 11, 30, 6), lock(X + 26, 150, 11, 30, -6), lock(X, 158, 18, 34, 0);
}

void jewel(Canvas& c, int style) {  // on the forehead or at the ears
  // Odd styles are a flower on the forehead with 3, 4 or 5 petals for 1, 3 and 5. Half of the last
  // index is taken off to centre them: style 3 has the turns -0.9, -0.3, 0.3 and 0.9. Even styles
  // are pendants at the ears.
  if (style % 2) {
    for (int i = 0; i < 3 + style / 2; i++)
      leaf(c, X, 84, 8, -PI / 2 + (i - (2 + style / 2) / 2.0) * 0.6, 0.3, 0xc8382c);
    c.circle(X, 86, 2.2).fill(0xe8b040);
  } else {
    for (double s : {-1.0, 1.0}) pendant(c, X + s * 44, 128, style == 2 ? Color(0xe0b860) : Color(0xd0dce4));
  }
}

// ---- animal folk

struct Folk {
  const char* word;
  Color fur, muzzle;
  // Widens the muzzle, and 0 means a beak instead.
  double snout;
  int ears;                      // 0 none, 1 round, 2 pointed, 3 long, 4 horns, 5 comb
  // ofMen must be given, as wholeMark() reads its first letter. ofLadies may be null, and then no
  // name for ladies is made.
  const char *ofMen, *ofLadies;  // names of what is left of it on a human head
  // Goes by the first letter of the name: "jinan01" and "wanan01" are whole, the others in the
  // table are split in left and right. A new name with one of these letters would be taken for a
  // whole one.
  bool wholeMark() const { return ofMen[0] == 'j' || ofMen[0] == 'w'; }  // the same picture for both sides
};

const Form FUR{.line = 2.2, .light = 1, .soft = 1.6, .wobble = 0.8, .grain = 2, .ink = LINE};

void animalEar(Canvas& c, const Folk& f, double s) {
  // Kinds 0 and 5 match nothing here and draw no ears.
  if (f.ears == 1)
    c.circle(X + s * 40, 62, 18).form(f.fur, FUR), c.circle(X + s * 40, 64, 10).fill(f.muzzle.alpha(0.8));
  if (f.ears == 2 || f.ears == 3) {
    // h is the height of the tip, smaller being higher: long ears reach up to 2, pointed ones to
    // 46. The other points of the ear follow from it.
    double h = f.ears == 3 ? 2 : 46;
    c.smooth({{X + s * 16, 68}, {X + s * 26, h + 24}, {X + s * 38, h}, {X + s * 50, h + 34}, {X + s * 46, 86}})
        .form(f.fur, FUR);
    c.smooth({{X + s * 27, 68}, {X + s * 37, h + 14}, {X + s * 42, 74}}).fill(Color(0xe8a898, 0.8));
  }
  if (f.ears == 4)
    c.move(X + s * 30, 66)
        .curve(X + s * 60, 66, X + s * 66, 40, X + s * 50, 20)
        .stroke(LINE, 15)
        .stroke(0xe8dcc0, 10.5);
}

// What is left of the animal on a human head: ears and horns, a comb, or scales on the cheeks.
void animalMark(Canvas& c, const Folk& f, double side) {
  animalEar(c, f, side);
  if (f.ears == 5)
    for (int i = -1; i <= 1; i++) c.ellipse(X + i * 13, 38 - (i ? 0 : 8), 9, 14).form(0xd83a2c, FUR);
  // Scales are only for those without ears. They are drawn on the cheek asked for, and on the
  // other one too if a single picture serves both sides.
  for (double s : {side, -side})
    for (int i = 0; i < 4 && f.ears == 0 && (s == side || f.wholeMark()); i++)
      c.ellipse(X + s * (34 - i % 2 * 5), 122 + i * 7, 5, 4).form(f.fur, FUR);
}

// Worn by those with an animal's head
void headdress(Canvas& c, int kind) {
  // Kinds 0 to 4 are in the order of the ornaments' names in the Subject below. The default is the
  // flower, drawn there with 5.
  switch (kind) {
    case 0: c.round(X - 15, 26, 30, 24, 5).form(0x2f3a4c, CLOTH), clasp(c, X, 46, 0xe0b860); break;
    case 1:
      c.smooth({{X - 84, 70}, {X, 16}, {X + 84, 70}, {X, 62}}).form(0xc8a860, CLOTH);
      for (int i = -3; i <= 3; i++) c.move(X, 20).line(X + i * 22, 64).stroke(Color(0x7a5a2c, 0.5), 1.6);
      break;
    case 2: bun(c, HAIRS[0], X, 38, 17), clasp(c, X, 50, 0xb8c4cc); break;
    case 3:
      c.smooth({{X - 44, 74}, {X - 36, 36}, {X, 26}, {X + 36, 36}, {X + 44, 74}, {X, 58}}).form(0x46566e, CLOTH);
      break;
    case 4:
      c.smooth({{X - 48, 82}, {X - 42, 40}, {X, 24}, {X + 42, 40}, {X + 48, 82}, {X, 66}}).form(0x98a4ac, CLOTH);
      c.move(X, 26).line(X, 6).stroke(0xa83a2b, 7);
      break;
    default: blossom(c, X + 34, 56, 15, 0xe8788c), blossom(c, X + 46, 72, 9, 0xf8c0cc); break;
  }
}

void animalHead(Canvas& c, const Folk& f) {
  // Ears and comb come before the head, which covers their roots.
  for (double s : {-1.0, 1.0}) animalEar(c, f, s);
  if (f.ears == 5)
    for (int i = -1; i <= 1; i++) c.ellipse(X + i * 13, 50 - (i ? 0 : 8), 10, 16).form(0xd83a2c, FUR);
  c.smooth({{X - 30, 62},
            {X, 52},
            {X + 30, 62},
            {X + 48, 96},
            {X + 46, 130},
            {X + 24, 162},
            {X, 170},
            {X - 24, 162},
            {X - 46, 130},
            {X - 48, 96}})
      .form(f.fur, FUR);
  // Made a string so that the letters are compared and not the addresses. Only this animal has
  // stripes.
  if (std::string(f.word) == "laohu")
    for (double s : {-1.0, 1.0})
      for (int i = 0; i < 3; i++)
        c.move(X + s * 46, 106 + i * 14)
            .line(X + s * 28, 110 + i * 11)
            .move(X + s * (5 + i * 8), 58 + i * 2)
            .line(X + s * (4 + i * 6), 74)
            .stroke(LINE, 4);
  // The muzzle grows with snout: 1.6 gives an oval of 26.6 by 19.8, 0.2 one of 18.2 by 15.6.
  if (f.snout > 0) {
    c.ellipse(X, 144, 17 + f.snout * 6, 15 + f.snout * 3)
        .form(f.muzzle, {.line = 1.6, .light = 1, .ink = LINE.alpha(0.6)});
    c.smooth({{X - 8, 133}, {X + 8, 133}, {X + 4, 141}, {X - 4, 141}}).fill(LINE);
    c.move(X, 141)
        .line(X, 150)
        .move(X - 10, 152)
        .curve(X - 5, 156, X - 2, 154, X, 150)
        .curve(X + 2, 154, X + 5, 156, X + 10, 152)
        .stroke(LINE, 2);
  } else {
    c.polygon({{X - 13, 134}, {X + 13, 134}, {X, 158}}).form(0xe8a838, FUR);
  }
  // The values stop at lash, so these eyes keep the default of a lady's, with lashes, for either
  // sex.
  for (double s : {-1.0, 1.0}) eye(c, s, {11, 9, 1, 0x9a6a20, 3});
}

// Of those who wear no robe, as on the map
void paintShirt(Canvas& c, const Person& p, int type) {
  // Between the body's shoulders() - 8 and the robe's full width, so the shirt covers the skin.
  const double w = shoulders(p, type) - 4, neck = neckline(p, type);
  c.smooth({{X - neck - 6, 182},
            {X - w * 0.64, 195},
            {X - w, 217},
            {X - w - 4, 272},
            {X + w + 4, 272},
            {X + w, 217},
            {X + w * 0.64, 195},
            {X + neck + 6, 182},
            {X, 226}})
      .form(0xf0ece2, CLOTH);
  for (double s : {-1.0, 1.0})  // seams of the short sleeves
    c.move(X + s * w * 0.74, 206)
        .curve(X + s * w * 0.66, 226, X + s * w * 0.7, 246, X + s * w * 0.72, 270)
        .stroke(LINE.alpha(0.4), 1.8);
  for (double y : {240.0, 254.0}) c.move(X - 9, y).line(X + 9, y).stroke(LINE.alpha(0.5), 1.8);
}

// Apart from the other portraits because masked holds for the whole sheet. Each sex, build and cut
// gives a robe and its edges: 2 * 3 * 11 = 66 pairs.
const Subject portraitClothes("portrait_clothes", [](Sheet& s) {
  s.unit = S;
  s.masked = true;
  using enum Motif;  // by the numbers of the cuts in garments.cpp
  constexpr Motif Motifs[] = {None, Clouds, None, Leaves, Fur, Clouds, Leaves, None, Armour, Clouds, Leaves};
  for (const Person p : {Person{true}, Person{false}})
    for (int type = 1; type <= 3; type++)
      for (int cut = 0; cut < int(std::size(Motifs)); cut++) {
        // A man of type 2 in cut 3 gets "res/sprs/rolepainting/man-lhman002_cloth03".
        const std::string name = p.start() + "00" + std::to_string(type) + "_cloth" + two(cut);
        const Motif motif = Motifs[cut];
        s.add(name, S, S, {X, S / 2}, [=](Canvas& c) { paintRobe(c, p, type, motif); });
        s.add(name + "_edges", S, S, {X, S / 2}, [=](Canvas& c) { paintEdges(c, p, type, motif); });
        // Ties the edges to the robe by name. back() is the picture added last, so this must
        // follow straight after the edges are added.
        s.pictures.back().frame = name;
      }
});

const Subject portraits("portraits", [](Sheet& s) {
  s.unit = S;
  // Gives every picture here the same size and pivot, on which the laying over one another
  // depends.
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.add(name, S, S, {X, S / 2}, std::move(draw));
  };
  for (const Person p : {Person{true}, Person{false}}) {
    const std::string start = p.start();
    for (int type = 1; type <= 3; type++) {
      add(start + "00" + std::to_string(type) + "_shirt", [=](Canvas& c) { paintShirt(c, p, type); });
      for (int skin = 1; skin <= 3; skin++)
        add(start + "00" + std::to_string(type) + "_body01_" + std::to_string(skin),
            [=](Canvas& c) { bare(c, p, type, SKINS[skin - 1]); });
    }
    for (int skin = 1; skin <= 3; skin++) {
      std::string end = "_" + std::to_string(skin);
      // The numbers start at 2, as head() expects; ears and noses start at 1.
      for (int shape = 2; shape <= 7; shape++)
        add(start + "_head" + two(shape) + end, [=](Canvas& c) { head(c, shape, skin, p.male); });
      for (int id = 1; id <= 6; id++)
        add(start + "_bz" + two(id) + end, [=](Canvas& c) { nose(c, id, SKINS[skin - 1], p.male); });
      for (int id = 1; id <= 3; id++) add(start + "_er" + two(id) + end, [=](Canvas& c) { ears(c, id, skin, p.male); });
    }
    for (int id = 1; id <= 10; id++) {
      if (id == 9) {
        add(start + "_yj09", blindfold);
        continue;
      }
      // "l" is the person's own left eye, which is on the right of the picture, hence side 1.
      add(start + "_yj" + two(id) + "l", [=](Canvas& c) { eye(c, 1, eyeOf(p.male, id)); });
      add(start + "_yj" + two(id) + "r", [=](Canvas& c) { eye(c, -1, eyeOf(p.male, id)); });
    }
    for (int id = 1; id <= 6; id++) add(start + "_zui" + two(id), [=](Canvas& c) { mouth(c, id, p.male); });
    // Brows come only in the dark and the white tone, and the white ones bring the wrinkles.
    for (int tone : {1, 3})
      for (int id = 1; id <= 7; id++)
        add(start + "_mm" + two(id) + "_" + std::to_string(tone), [=](Canvas& c) {
          brow(c, id, HAIRS[tone - 1].dark(0.15), p.male);
          if (tone == 3) wrinkles(c);
        });
    for (int tone = 1; tone <= 3; tone++) {
      std::string end = "_" + std::to_string(tone);
      Color color = HAIRS[tone - 1];
      // White hair isn't dyed, only adorned.
      for (int way = 0; way < int(std::size(HAIR_WAYS)); way++) {
        // Way 0 adds nothing to the name: a lady's style 1 in tone 2 is "_hair01a_2" plain and
        // "_hair01a_2_way3" with way 3.
        const std::string last = end + (way ? "_way" + std::to_string(way) : "");
        const Color dyed = dyedHair(way, tone);
        // With tone 3 the colour is the same for every way. Men's hair, beards and the hair at the
        // back would then be repeated, so they are made for way 0 only; a lady's front hair is
        // still made, as its ornament changes.
        const bool differs = way == 0 || tone < 3;
        for (int style = 1; p.male && differs && style <= 11; style++) {
          if (style == 8) continue;  // bald
          const std::string name = start + "_hair" + two(style);
          add(name + (style == 1 ? "a" : "") + last, [=](Canvas& c) { manHair(c, style, dyed); });
          // Only a man's first style has hair at the back, so only its names carry "a" and "b".
          if (style == 1) add(name + "b" + last, [=](Canvas& c) { behind(c, dyed, 46, 214); });
        }
        for (int style = 1; p.male && differs && style <= 6; style++)
          add(start + "_pj" + two(style) + last, [=](Canvas& c) { beard(c, style, dyed); });
        for (int style = 1; !p.male && style <= 5; style++) {
          const std::string name = start + "_hair" + two(style);
          add(name + "a" + last, [=](Canvas& c) { ladyHair(c, style, dyed, way); });
          const Fall fall = LADIES_FALLS[style - 1];
          if (differs) add(name + "b" + last, [=](Canvas& c) { behind(c, dyed, fall.width, fall.bottom); });
        }
      }
      const char* spirits[] = {"hairjianzhu", "hairzhiwu", "hairwupin02"};
      for (int kind = 0; kind < 3; kind++)
        add("res/sprs/rolepainting/chengjing-" + p.sex() + "-lh" + p.sex() + "_" + spirits[kind] + end,
            [=](Canvas& c) { spiritHair(c, kind, color, p.male); });
    }
    // Ladies have jewels under the names that are beards for men, and in one tone only.
    if (!p.male)
      for (int style = 1; style <= 5; style++)
        add(start + "_pj" + two(style) + "_1", [=](Canvas& c) { jewel(c, style); });
    for (int wound = 1; wound <= 3; wound++)
      add(start + "_ss" + two(wound), [=](Canvas& c) {
        // Three scratches for each step of the wound, so 3, 6 or 9, spread over the face from 98
        // to 158 across and 84 to 152 down.
        for (int i = 0; i < wound * 3; i++) {
          double x = X + c.random(-30, 30), y = c.random(84, 152);
          c.move(x, y).line(x + c.random(4, 14), y + c.random(-6, 6)).stroke(Color(0x9c2a24, 0.75), 2.6);
        }
      });
    for (int type = 1; type <= 3; type++)
      add("res/sprs/rolepainting/monster_half-monster_" + p.sex() + "_body" + two(type),
          [=](Canvas& c) { bare(c, p, type, 0xc8a888); });
  }
  for (int id = 1; id <= 5; id++) {
    add("res/sprs/rolepainting/man-lh001_yinj0" + std::to_string(id), [=](Canvas& c) {
      const Color inks[] = {0xc8382c, 0x3f8ac0, 0x9a5ac8, 0xe0a030, 0x3fa070};
      // One leaf more with each id, from 3 to 7, fanned evenly about the upright: id 1 has turns
      // of -0.5, 0 and 0.5.
      for (int i = 0; i < 2 + id; i++) leaf(c, X, 82, 11, -PI / 2 + (i - (1 + id) / 2.0) * 0.5, 0.22, inks[id - 1]);
    });
    add("res/sprs/rolepainting/man-lh001_bh0" + std::to_string(id), [=](Canvas& c) {
      // Odd ids are on the right, even ones on the left; 1 and 2 on the cheek, the others on the
      // forehead. Ids 3 and 5 share a place and differ only in their angle.
      double x = X + (id % 2 ? 22 : -26), y = id < 3 ? 130 : 96, a = id * 0.7;
      c.move(x - std::cos(a) * 13, y - std::sin(a) * 13)
          .line(x + std::cos(a) * 13, y + std::sin(a) * 13)
          .stroke(Color(0x9c4a3c, 0.8), 3);
      for (int i = -1; i <= 1; i++)
        c.move(x + std::cos(a) * i * 8 - 4, y + std::sin(a) * i * 8 + 3)
            .line(x + std::cos(a) * i * 8 + 4, y + std::sin(a) * i * 8 - 3)
            .stroke(Color(0x9c4a3c, 0.7), 1.6);
    });
  }
  for (auto [side, name] : {std::pair{1.0, "l"}, {-1.0, "r"}}) {
    const std::string lost = std::string("res/sprs/rolepainting/monster_half-monster_ty_") + name;
    add(lost + "yanzhao01", [side = side](Canvas& c) {
      c.move(X - side * 44, 86).line(X + side * 48, 112).stroke(LINE, 4);
      c.ellipse(X + side * 21, 112, 17, 14).form(0x3a2c28, CLOTH);
    });
    add(lost + "pohuaiyan01", [side = side](Canvas& c) {
      c.ellipse(X + side * 21, 113, 14, 9).fill(Color(0x5a3a34, 0.9));
      c.move(X + side * 10, 100).line(X + side * 32, 126).stroke(0x9c4a3c, 3.4);
    });
  }
  // The order must match the kinds of headdress(), as the index is handed to it. Each picture is
  // made once and shared by all the animals through aliases.
  const char* ornaments[] = {"daoguan01", "douli01", "faji01", "shushengmao01", "touguan01"};
  for (int i = 0; i < int(std::size(ornaments)); i++)
    add("portrait/headdress" + std::to_string(i), [i](Canvas& c) { headdress(c, i); });
  const Folk folk[] = {{"xiong", 0x6a4c38, 0xb08c6c, 1, 1, "xiongnan01", nullptr},
                       {"wa", 0x6fa848, 0xd8e8a8, 1, 0, "wanan01", "wanv01"},
                       {"she", 0x5a8a58, 0xdce0a0, 0.4, 0, "shenan01", "shenv01"},
                       {"niu", 0x7a5a44, 0xd8b898, 1.6, 4, "niunan01", "niunv01"},
                       {"tu", 0xf0ebe2, 0xfdf8f2, 0.2, 3, "tunan01", "tunv01"},
                       {"mao", 0xe0a860, 0xfaf0e0, 0.2, 2, "maonan01", "miaonv01"},
                       {"lang", 0x868c94, 0xe4e4e0, 1, 2, "langnan01", "langnv01"},
                       {"ji", 0xf4ead8, 0xf4ead8, 0, 5, "jinan01", "jilady01"},
                       {"laohu", 0xe89a3c, 0xfaf0e0, 0.8, 1, "laohunan01", "laohunv01"},
                       {"yezhu", 0x5c4a40, 0xb08878, 1.4, 2, "yezhunan01", "yezhunv01"},
                       {"vorrel", 0x7c7290, 0xe4dcec, 0.6, 2, "vorrel01", nullptr},
                       {"gui", 0x7a9a60, 0xd0d8a0, 0.6, 0, "guinan01", nullptr}};
  for (const Folk& f : folk) {
    std::string start = "res/sprs/rolepainting/monster_half-monster_", name = start + "ty_" + f.word + "01";
    // f is copied into the lambda, because the table it comes from lasts only as long as this
    // function.
    add(name, [f](Canvas& c) { animalHead(c, f); });
    // Holds only the brows and whiskers and not the head, which stays the picture above.
    add(name + "_old", [](Canvas& c) {  // white brows and whiskers
      for (double s : {-1.0, 1.0}) {
        leaf(c, X + s * 10, 96, 28, PI / 2 - s * 1.25, 0.2, 0xf4f4f0, 1.6);
        for (double y : {150.0, 156.0}) leaf(c, X + s * 12, y, 34, PI / 2 - s * 0.7, 0.12, 0xf4f4f0, 1.6);
      }
      leaf(c, X, 162, 40, PI / 2, 0.2, 0xf4f4f0, 1.6);
    });
    // The head is the same for both sexes, so their names lead to the one picture.
    for (const char* sex : {"lady_", "man_"})
      s.aliases.push_back({start + sex + f.word + "01", name}),
          s.aliases.push_back({start + sex + f.word + "01_old", name + "_old"});
    for (int i = 0; i < int(std::size(ornaments)); i++)
      for (const char* kind : {"ty_", "lady_", "man_"})
        s.aliases.push_back({start + kind + f.word + "01_" + ornaments[i], "portrait/headdress" + std::to_string(i)});
    if (std::string(f.word) == "vorrel") {
      const std::string other = "res/sprs/rolepainting/vorreli dlc-monster_";
      for (const char* sex : {"lady_", "man_"}) s.aliases.push_back({other + sex + "vorrel01", name});
      for (int i = 0; i < int(std::size(ornaments)); i++)
        s.aliases.push_back({other + "ty_vorrel01_" + ornaments[i], "portrait/headdress" + std::to_string(i)});
    }
    const std::string mark = "res/sprs/rolepainting/monster_tezheng-monster_tezheng_";
    for (auto [side, end] : {std::pair{1.0, "l"}, {-1.0, "r"}}) {
      // A whole mark is drawn once, for side 1, and its name gets no ending.
      if (f.wholeMark() && side < 0) continue;
      std::string last = f.wholeMark() ? "" : end;
      add(mark + f.ofMen + last, [f, side = side](Canvas& c) {
        // The left picture shows both sides and the right one only its own.
        if (side > 0 && !f.wholeMark()) animalMark(c, f, -1);  // the hair hides most of the other picture
        animalMark(c, f, side);
      });
      if (std::string(f.word) == "vorrel")
        s.aliases.push_back(
            {"res/sprs/rolepainting/vorreli dlc-monster_tezheng_vorrel01" + last, mark + f.ofMen + last});
      // Ladies share the men's picture under their own name.
      if (f.ofLadies) s.aliases.push_back({mark + f.ofLadies + last, mark + f.ofMen + last});
    }
  }
  add("res/sprs/rolepainting/monster_half-monster_lady_hua01", [](Canvas& c) { headdress(c, 5); });  // a flower
  add("res/sprs/rolepainting/monster_half-monster_ty_gui01_beishi", [](Canvas& c) {  // the shell on a turtle's back
    // The shell reaches from 112 to 280, past the lower edge of the frame. Five plates follow its
    // upper rim, the middle one at 132 and the outermost at 164.
    c.ellipse(X, 196, 98, 84).form(0x5c6a48, FUR);
    for (int i = -2; i <= 2; i++) c.ellipse(X + i * 38, 132 + std::abs(i) * 16, 15, 13).stroke(0x9aa870, 3.4);
  });
});

}  // namespace
}  // namespace Art
