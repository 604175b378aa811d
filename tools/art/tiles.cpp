// Tiles of the map's layers: tile/SET/NUMBER, or tile/SET/NUMBER/NEIGHBOURS for brushes, which follow their neighbours
// of the same kind: 1 above, 2 right, 4 below, 8 left, added up. Those with a second name tile/joined/SET/NUMBER are of
// one kind; tile/SET/NUMBER/15/LOOK is a further look of what has all four neighbours, and
// NUMBER + 100 shows a single tile among others.
// Sets: floor; plant, what covers the ground; wall, the face of a wall; top, its upper side, which stands WALL cells
// higher; roof; house, whole roofs; mark, plain signs. Floors and built walls are pale: they get the colour of their
// material. Rock and roofs have their own.
#include "noise.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

constexpr double S = CELL, WALL = 0.6;
// Clockwise from the top, so that 1 << turn in openSides names the side which comes up after that
// many quarter turns. Another order would open the wrong sides.
constexpr int UP = 1, RIGHT = 2, DOWN = 4, LEFT = 8;
constexpr Color PALE = 0xe2ddd2, LINE = 0x2a2420;
constexpr Form FLAT{.line = 1.4, .light = 0.55, .soft = 0.7, .wobble = 0.3, .grain = 2, .ink = LINE.alpha(0.75)};

void ground(Canvas& c, Color color, int seed, double contrast = 0.16) {
  c.eachPixel([&](int x, int y) {
    // eachPixel counts in pixels, so u and v run from 0 to 1 over the canvas as long as 0.8 agrees
    // with s.density below. The rocks and roofs have the same scale built in as 80 pixels to a
    // cell.
    double u = x / double(c.width * 0.8), v = y / double(c.height * 0.8);
    // A noise value of 0.75 gives a tone of 0.25 and, at a contrast of 0.16, light(0.16); a value
    // of 0.25 gives dark(0.16). The seed alone picks the pattern, no draw from c.random is used.
    double tone = clouds(u, v, 4, 5, seed) - 0.5;
    return tone > 0 ? color.light(tone * contrast * 4) : color.dark(-tone * contrast * 4);
  });
}

// Pieces of a course that runs over the tile's edge are drawn on both sides in the same tone.
void courses(Canvas& c, int rows, int columns, double shift, Color color, double vary, const Form& form) {
  double h = S / rows, w = S / columns;
  for (int row = 0; row < rows; row++) {
    for (int i = 0; i < columns; i++) {
      // Drawn once for both copies below. Inside the inner loop the two halves of a piece would
      // differ where tiles meet.
      Color tone = c.chance(0.5) ? color.dark(c.random(0, vary)) : color.light(c.random(0, vary));
      // With 2 columns and a shift of 0.5, pieces are 50 wide and odd rows start at 25 and 75. The
      // second runs to 125, and its copy at -25 fills the gap on the left.
      double x = i * w + (row % 2) * shift * w;
      for (double px : {x, x - S}) c.rect(px, row * h, w, h).form(tone, form);
    }
  }
}

void planks(Canvas& c, bool upright, Color color) {
  Form board = FLAT;
  auto draw = [&] {
    for (int i = 0; i < 5; i++) {
      // The joints are fixed, not random: 20, 57, 24, 61 and 28 for the five boards, so
      // neighbouring boards never end at the same place.
      double y = i * S / 5, joint = 20 + (i * 37) % 70;
      Color tone = color.mix(i % 2 ? color.dark(0.5) : color.light(0.5), c.random(0.05, 0.3));
      // Both pieces belong to the board that runs over the tile's edge: what leaves on the right
      // at S comes in again on the left at 0, so they share a tone.
      for (auto [from, to] : {std::pair{joint - S, joint}, {joint, joint + S}})
        c.rect(from, y, to - from, S / 5).form(tone, board);
      for (int k = 0; k < 3; k++) {
        double gy = y + c.random(3, 17);
        // The grain starts and ends at the same height beyond both edges, so that it goes on in
        // the next tile. Just its middle may bend.
        c.move(-4, gy)
            .curve(S * 0.3, gy + c.random(-2, 2), S * 0.7, gy + c.random(-2, 2), S + 4, gy)
            .stroke(color.dark(0.5).alpha(0.2), 1);
      }
      for (double nail : {joint - 4, joint + 4}) c.circle(nail, y + S / 10, 1.2).fill(LINE.alpha(0.6));
    }
  };
  // A quarter turn alone would put the boards to the left of the tile; the shift by S brings them
  // back, and (x, y) lands on (S - y, x).
  if (upright)
    c.at(S, 0, 1, PI / 2, draw);
  else
    draw();
}

void slabs(Canvas& c, Color color, bool worn) {
  courses(c, 2, 2, 0.5, color, 0.12,
          {.line = 1.8, .light = 0.7, .soft = 0.6, .wobble = worn ? 1.2 : 0.3, .grain = 2.6, .ink = LINE.alpha(0.8)});
  for (int i = 0; i < (worn ? 9 : 3); i++) {
    double x = c.random(10, 90), y = c.random(10, 90);
    c.move(x, y).line(x + c.random(-9, 9), y + c.random(4, 14)).stroke(color.dark(0.6).alpha(0.4), 1);
  }
}

void weave(Canvas& c, Color color) {  // mats of bamboo or straw
  for (int row = 0; row < 8; row++) {
    for (int i = 0; i < 8; i++) {
      // Eight fields a side is an even number, so the change between lying and standing strips
      // also holds across the seam.
      bool across = (row + i) % 2;
      double x = i * S / 8, y = row * S / 8, q = S / 8;
      c.rect(x, y, q, q).fill(color.dark(0.28));
      // A field is 12.5 wide and each of its strips 12.5 / 3 - 1, about 3.2, so the dark ground
      // laid first shows between them.
      for (int k = 0; k < 3; k++) {
        double o = k * q / 3 + 0.6;
        (across ? c.rect(x, y + o, q, q / 3 - 1) : c.rect(x + o, y, q / 3 - 1, q))
            .fill(color.mix(color.light(0.4), c.random(0, 0.8)));
      }
    }
  }
}

void carpet(Canvas& c, Color color) {
  ground(c, color, 3, 0.1);
  // The rings are centred on the corners. A tile shows a quarter of each, and four tiles that meet
  // complete it.
  for (double x : {0.0, S}) {
    for (double y : {0.0, S})
      c.circle(x, y, 26)
          .stroke(color.light(0.6).alpha(0.7), 2.4)
          .circle(x, y, 19)
          .stroke(color.light(0.6).alpha(0.5), 1.2);
  }
  for (int i = 0; i < 8; i++) leaf(c, S / 2, S / 2, 25, i * PI / 4, 0.24, color.light(0.55).alpha(0.7));
  c.circle(S / 2, S / 2, 6).fill(color.dark(0.4));
}

void cobbles(Canvas& c, Color color) {
  c.eachPixel([&](int x, int y) {
    Cell cell = cells(x / double(c.width * 0.8), y / double(c.height * 0.8), 5, 21, 0.75);
    // An edge value up to 0.06 is joint and from 0.2 on full stone. At 0.13 the gap is 0.5, which
    // darkens by 0.375.
    double gap = std::clamp((cell.edge - 0.06) / 0.14, 0.0, 1.0),
           slope = std::clamp(-(cell.x + cell.y) * 0.34, -0.22, 0.22);
    Color tone = color.dark(0.75 * (1 - gap)).dark(0.2 * hashed(cell.id, 1, 5));
    return slope > 0 ? tone.light(slope) : tone.dark(-slope);
  });
}

using Draw = std::function<void(Canvas&)>;

// What addWall needs for one material: a painter for the front, one for the upper side, and
// whether the rim is broken like rock or gets straight bands and ink lines.
struct Wall {
  int number;
  Draw face, top;
  bool rugged = false;
};

// Calls `edge` for each side without a neighbour, turned so that this side is the upper one.
void openSides(Canvas& c, int sides, const std::function<void()>& edge) {
  // The outer call turns about the tile's middle, the inner one moves the origin back to a corner,
  // so `edge` can draw as if for the upper side. For sides = 5, above and below, it runs for turns
  // 1 and 3: right and left.
  for (int turn = 0; turn < 4; turn++)
    if (!(sides & 1 << turn)) c.at(S / 2, S / 2, 1, turn * PI / 2, [&] { c.at(-S / 2, -S / 2, 1, 0, edge); });
}

// Rock ends in a broken line with a little moss. The face hangs from the lower side, so that stays straight.
void breakEdges(Canvas& c, int sides) {
  auto in = [&] { return c.random(2, 13); };
  // A corner is cut off just where both of its sides are open. With a neighbour on either one the
  // outline has to run on to the tile's edge.
  auto corner = [&](int a, int b) { return !(sides & a) && !(sides & b); };
  std::vector<Point> line;
  // The four calls below go round clockwise and join into one closed outline, so their order and
  // the direction of their points matter. The broken points are built before a closed side
  // replaces them, so in() draws seven numbers for whatever sides are given.
  auto add = [&](int side, std::vector<Point> open, Point from, Point to) {
    if (sides & side) open = {from, to};
    line.insert(line.end(), open.begin(), open.end());
  };
  // Closed sides lie 9 outside the tile. That is more than half of the widest stroke, 16 / 2 = 8,
  // so no rim shows between neighbours. The 26 is the length cut from an open corner.
  const double out = 9, left = corner(UP, LEFT) ? 26 : 0, right = corner(UP, RIGHT) ? 26 : 0;
  add(UP,
      {{left ? left : -out, 5},
       {left, 5},
       {36, in()},
       {52, in()},
       {68, in()},
       {S - right, 5},
       {right ? S - right : S + out, 5}},
      {sides & LEFT ? -out : 4, -out}, {sides & RIGHT ? S + out : S - 4, -out});
  add(RIGHT, {{S - 4, right ? right : 0}, {S - in(), 44}, {S - in(), 70}, {S - (sides & DOWN ? 4 : 1), S}},
      {S + out, 5}, {S + out, S});
  add(DOWN, {{S, S - 1}, {66, S - 3}, {34, S - 1}, {0, S - 1}}, {sides & RIGHT ? S + out : S - 4, S + out},
      {sides & LEFT ? -out : 4, S + out});
  add(LEFT, {{sides & DOWN ? 4.0 : 1.0, S}, {in(), 68}, {in(), 42}, {4, left}}, {-out, S}, {-out, 5});
  c.polygon(line).stroke(Color(0xfff4d8, 0.3), 16);
  if (!(sides & UP))
    for (int i = 0; i < 5; i++) lobed(c, c.random(16, 84), c.random(12, 24), 11, 6, 5, 0.3).fill(Color(0x5f8a3c, 0.6));
  c.polygon(line).stroke(LINE, 5);
  // Comes last, as it also cuts off the outer half of the strokes. Under the even-odd rule the
  // inside of the outline is covered twice and stays, while the surroundings are covered once and
  // go.
  c.erase([&] {
    cairo_set_fill_rule(c.cairo(), CAIRO_FILL_RULE_EVEN_ODD);
    c.polygon(line).rect(-20, -20, S + 40, S + 40).fill(0);
  });
}

// Adds sixteen tops, one for each sum of neighbours, and four faces. The painters take copies of
// the wall, so they do not depend on the caller's object, which may be a temporary.
void addWall(Sheet& s, const Wall& wall) {
  std::string end = "/" + std::to_string(wall.number) + "/";
  for (int sides = 0; sides < 16; sides++) {
    s.addWhole("tile/top" + end + std::to_string(sides), S, S, [wall, sides](Canvas& c) {
      wall.top(c);
      if (wall.rugged) return breakEdges(c, sides);
      // A bright rim towards the light, a dark one away from it, an ink line round the whole.
      struct Edge {
        int side;
        double x, y, w, h;
        Color rim;
      };
      const Edge edges[] = {{UP, 0, 0, S, 9, Color(0xfffbe8, 0.4)},
                            {LEFT, 0, 0, 9, S, Color(0xfffbe8, 0.3)},
                            {RIGHT, S - 9, 0, 9, S, Color(0x0a0e18, 0.26)},
                            {DOWN, 0, S - 9, S, 9, Color(0x0a0e18, 0.2)}};
      // The rims are all laid before the first ink line; in a single loop a later rim would tint
      // the lines already drawn at the corners.
      for (const Edge& e : edges)
        if (!(sides & e.side)) c.rect(e.x, e.y, e.w, e.h).fill(e.rim);
      for (const Edge& e : edges) {
        if (sides & e.side) continue;
        bool flat = e.w > e.h;
        // The line is 2.5 wide at the outer border of a band of 9. On the right and below that
        // border is at the far end, hence the shift of 9 - 2.5 = 6.5.
        c.rect(e.x + (e.side == RIGHT ? 6.5 : 0), e.y + (e.side == DOWN ? 6.5 : 0), flat ? S : 2.5, flat ? 2.5 : S)
            .fill(LINE);
      }
    });
    // back() means the top added just above, so no other picture may be added in between. The same
    // goes for the face below.
    s.pictures.back().frame = "tile/top" + end;  // all have the same grain
    // Faces come about for the sums 0, 2, 8 and 10, that is, for neighbours left and right in each
    // combination.
    if (sides & (UP | DOWN)) continue;           // the face only knows its sides
    s.addWhole("tile/wall" + end + std::to_string(sides), S, S, [wall, sides](Canvas& c) {
      wall.face(c);
      // The top stands 0.6 cells higher and covers the upper 0.4 of the face. The shadow is
      // therefore full down to 1 - WALL = 0.4 and fades out below it, where the face comes into
      // view.
      c.rect(0, 0, S, S)
          .fillDown({{0, Color(0x0a0e18, 0.34)},
                     {1 - WALL, Color(0x0a0e18, 0.34)},
                     {1 - WALL + 0.16, Color(0x0a0e18, 0.04)},
                     {0.86, Color(0x0a0e18, 0)},
                     {1, Color(0x0a0e18, 0.3)}});
      if (!(sides & LEFT)) c.rect(0, 0, 2.5, S).fill(LINE).rect(2.5, 0, 4, S).fill(Color(0xfffbe8, 0.25));
      if (!(sides & RIGHT)) c.rect(S - 2.5, 0, 2.5, S).fill(LINE).rect(S - 8, 0, 5.5, S).fill(Color(0x0a0e18, 0.25));
      c.rect(0, S - 2.5, S, 2.5).fill(LINE);
      // A broken top no longer covers the whole width. The face keeps 5 above the line at 1 -
      // WALL, so that it still reaches under the top.
      if (wall.rugged) c.erase([&] { c.rect(0, 0, S, S * (1 - WALL) - 5).fill(0); });  // it would show beside its top
    });
    s.pictures.back().frame = "tile/wall" + end;
  }
}

// The calm upper side of a built wall lets the rooms stand out.
Draw cap(Color color) {
  return [color](Canvas& c) { ground(c, color, 33, 0.06); };
}

void timberFace(Canvas& c) {
  planks(c, true, 0xd8ccb8);
  // This beam starts 4 above the part that the top leaves in view. Beams reach 4 past the tile on
  // both sides, which keeps the inked ends out of sight, so they run on from tile to tile.
  c.rect(-4, S * (1 - WALL) - 4, S + 8, 13).form(0xc4b69e, FLAT);
  c.rect(-4, S - 13, S + 8, 12).form(0xc4b69e, FLAT);
}

void plasterFace(Canvas& c) {
  ground(c, 0xf0ece2, 40, 0.08);
  c.rect(-4, S * (1 - WALL) - 4, S + 8, 11).form(0xb8a488, FLAT);
  c.rect(-4, S - 15, S + 8, 15).form(0xa8a49c, FLAT);
}

void bambooFace(Canvas& c) {
  for (int i = 0; i < 8; i++) {
    double x = i * S / 8;
    c.rect(x, -6, S / 8, S + 12)
        .form(Color(0xe6e4c4).dark(c.random(0, 0.12)), {.line = 1.3, .light = 1.3, .wobble = 0, .ink = LINE});
    // The knots follow from the cane's index: 50 and 88 for the first, 73 and 96 for the second.
    // They fall below 1 - WALL, in the part of the face that is seen.
    for (double y : {50.0 + (i * 23) % 30, 88.0 + (i * 17) % 9})
      c.move(x + 1, y).line(x + S / 8 - 1, y).stroke(LINE.alpha(0.5), 1.4);
  }
  c.rect(-4, 56, S + 8, 5).form(0xc8b48c, FLAT);
}

void bambooTop(Canvas& c) {
  for (int i = 0; i < 5; i++)
    c.rect(-6, i * S / 5, S + 12, S / 5)
        .form(Color(0xe6e4c4).dark(c.random(0, 0.1)), {.line = 1.3, .light = 1.1, .wobble = 0, .ink = LINE});
}

constexpr Color HILL = 0x94795e;

// Light and shade on a rock's upper side: facets, and cracks that come and go. A further look only differs within the
// cell, so that all looks fit beside each other.
double weathered(double u, double v, int look) {
  // Computes one complete pattern for a seed. Noise shifts the place first, so that the facets get
  // bent borders, and a second noise decides where cracks open: not at all up to 0.5, fully from
  // about 0.64.
  auto shade = [u, v](int seed) {
    double bend = 0.1 * (clouds(u, v, 4, 3, seed + 40) - 0.5), bow = 0.1 * (clouds(u, v, 4, 3, seed + 45) - 0.5);
    Cell cell = cells(u + bend, v + bow, 2, seed, 0.95);
    double open = std::clamp((clouds(u, v, 3, 2, seed + 50) - 0.5) * 7, 0.0, 1.0);
    double crack = std::clamp(1 - cell.edge / 0.07, 0.0, 1.0) * open;
    double slope = std::clamp(-(cell.x + cell.y) * 0.12, -0.1, 0.1);
    return 0.55 * (clouds(u, v, 4, 5, seed) - 0.5) + slope - 0.22 * crack;
  };
  // Is 0 at the rim and reaches 1 an eighth of a cell inwards. All looks share seed 84 at the rim,
  // while look 2, for example, turns to seed 110 inside.
  double within = std::clamp(std::min({u, v, 1 - u, 1 - v}) * 8, 0.0, 1.0);
  return look ? shade(84) * (1 - within) + shade(84 + 13 * look) * within : shade(84);
}

Color shaded(Color color, double tone) { return tone > 0 ? color.light(tone) : color.dark(-tone); }

// Living rock: its face is broken in steep planes, its top is weathered. What is found in the hills lies within their
// own rock, as a stain with veins. Grey rock and marble also make whole hills.
void addRock(Sheet& s, int number, Color color, Color ore = {0, 0}, bool crystals = false) {
  // These rocks have their colour over the whole cell. They get a second set under number + 100,
  // whose top shows them as a stain instead.
  const bool whole = number <= 13;
  auto veins = [=](Canvas& c, double top) {
    // The default ore has no opacity, which stands for a rock without veins.
    if (ore.a <= 0) return;
    for (int i = 0; i < 9; i++) {
      double x = c.random(16, 84), y = c.random(top, 86);
      if (crystals)
        c.polygon({{x - 4, y + 3}, {x - 3, y - 6}, {x + 1, y - 11}, {x + 4, y - 5}, {x + 4, y + 3}})
            .form(ore, {.line = 1.2, .light = 1.6});
      else
        lobed(c, x, y, c.random(3, 7), c.random(2.5, 5), 4, 0.3).form(ore, {.line = 1, .light = 2});
    }
  };
  auto stained = [=](double u, double v, bool mixed) {
    if (whole && !mixed) return color;
    // The noise moves the border of the stain by up to 0.12 if it stays within 0 to 1. The rock's
    // own colour is full up to a distance of about 0.23 and gone from 0.4; at 0.3 its share is
    // 0.6.
    double far = std::hypot(u - 0.5, v - 0.5) + 0.24 * (clouds(u, v, 5, 3, number) - 0.5);
    return HILL.mix(color, std::clamp((0.4 - far) * 6, 0.0, 1.0));
  };
  auto face = [=](Canvas& c) {
    c.eachPixel([=](int x, int y) {
      double u = x / 80.0, v = y / 80.0, bend = 0.16 * (clouds(u, v, 5, 3, 12) - 0.5);
      Cell cell = cells(u + bend, v * 0.7 + bend, 3, 60, 0.95);
      double gap = std::clamp(cell.edge / 0.12, 0.0, 1.0), slope = std::clamp(-cell.x * 0.5 - cell.y * 0.3, -0.24, 0.2);
      double tone = 0.5 * (clouds(u, v, 6, 4, 15) - 0.5) + slope;
      // With v held at 0.5 just the distance sideways counts, so the stain runs down the face as
      // an upright band.
      return shaded(stained(u, 0.5, false).dark(0.3 + 0.26 * (1 - gap)), tone);
    });
    // A crystal rises 11 above its place, so one at 52 reaches up to 41, still below the line at
    // 40 where the top ends. On the upper side veins may start at 20.
    veins(c, 52);
  };
  auto top = [=](int look, bool mixed = false) {
    return [=](Canvas& c) {
      c.eachPixel([=](int x, int y) {
        double u = x / 80.0, v = y / 80.0;
        return shaded(stained(u, v, mixed).light(0.14), weathered(u, v, look));
      });
      veins(c, 20);
    };
  };
  addWall(s, {number, face, top(0), true});
  const std::string end = std::to_string(number);
  // The name without neighbours leads to the picture for sides 0, the one with open edges all
  // round.
  for (const char* set : {"top", "wall"})
    s.aliases.push_back({std::string("tile/joined/") + set + "/" + end, std::string("tile/") + set + "/" + end + "/0"});
  // These are added without breakEdges: with four neighbours there is no open side to break.
  for (int look = 1; look <= 3; look++) s.addWhole("tile/top/" + end + "/15/" + std::to_string(look), S, S, top(look));
  if (whole) addWall(s, {number + 100, face, top(0, true), true});
}

// A roof has a ridge towards each of its neighbours, and slopes down from it to both sides.
struct Slope {
  double along, down;  // in cells; down from the ridge
  double light;        // -1 to 1
};

// Finds on which slope a point lies. A neighbour to the left or right brings a level ridge on that
// half, so the distance across no longer counts there; one above or below does the same for the
// distance down. With sides = LEFT, the point (0.2, 0.3) has across 0 and down 0.16, so it lies on
// the upper slope.
Slope slopeAt(double u, double v, int sides) {
  double x = u - 0.5, y = v - 0.46;
  double across = sides & (x < 0 ? LEFT : RIGHT) ? 0 : std::abs(x),
         down = sides & (y < 0 ? UP : DOWN) ? 0 : std::abs(y);
  bool inner = across == 0 && down == 0;  // between two ridges, the nearer one counts
  bool sideways = inner ? std::abs(x) < std::abs(y) : across > down;
  if (sideways) return {v, std::abs(x), x < 0 ? 0.45 : -0.7};
  return {u, std::abs(y), y < 0 ? 0.9 : -0.15};
}

Color thatch(const Slope& at) {
  double straw = clouds(at.along, at.down * 0.06, 32, 2, 60) - 0.5;
  // Adding 1 keeps the sum positive, as fmod would pass on a negative sign when the straw noise is
  // low near the ridge.
  double layer = std::fmod(at.down * 5.6 + straw * 0.7 + 1, 1.0);
  // The cap of the ridge, with a dark band every quarter of a cell. Four bands to a cell keep the
  // spacing over the seams.
  if (at.down < 0.07) return Color(0x9a7a44).dark(std::fmod(at.along * 4, 1.0) < 0.16 ? 0.45 : at.down * 3);
  return Color(0xd2ae62).mix(0x8a6a34, std::clamp(0.25 - straw * 1.3 + 0.5 * std::pow(1 - layer, 4), 0.0, 1.0));
}

Color roofTiles(const Slope& at) {
  // Six full waves fit into a cell, so the rolls of neighbouring tiles meet. The rows repeat seven
  // times per cell of slope, and the first 16 percent of each lies in shadow.
  double roll = std::sin(at.along * 12 * PI), row = std::fmod(at.down * 7, 1.0);
  if (at.down < 0.075) return Color(0x9aa8b4).dark(at.down > 0.05 ? 0.7 : 0.1);
  return Color(0x5c7488).light(std::max(roll, 0.0) * 0.22).dark(std::max(-roll, 0.0) * 0.45 + (row < 0.16 ? 0.25 : 0));
}

void addRoof(Sheet& s, int number, Color (*cover)(const Slope&)) {
  for (int sides = 0; sides < 16; sides++) {
    s.addWhole("tile/roof/" + std::to_string(number) + "/" + std::to_string(sides), S, S, [=](Canvas& c) {
      c.eachPixel([=](int x, int y) {
        Slope at = slopeAt((x + 0.5) / 80, (y + 0.5) / 80, sides);
        Color color = cover(at);
        return at.light > 0 ? color.light(at.light * 0.2) : color.dark(-at.light * 0.4);
      });
      const Color eaves = LINE.alpha(0.85);
      if (!(sides & UP)) c.rect(0, 0, S, 2.5).fill(eaves);
      if (!(sides & DOWN)) c.rect(0, S - 5, S, 5).fill(eaves);
      if (!(sides & LEFT)) c.rect(0, 0, 2.5, S).fill(eaves);
      if (!(sides & RIGHT)) c.rect(S - 2.5, 0, 2.5, S).fill(eaves);
    });
  }
}

// A piece of a whole roof. `down`: the sides to which it slopes; at the eaves it ends there.
void addHouseRoof(Sheet& s, int first, int down, bool eaves, Color (*cover)(const Slope&)) {
  // The number is made of the offset of the covering, the bits of `down`, and 16 for eaves. Thatch
  // thus takes 1 to 31 and tiles, with an offset of 32, 33 to 63, without a clash.
  s.addWhole("tile/house/" + std::to_string(first + down + (eaves ? 16 : 0)), S, S, [=](Canvas& c) {
    c.eachPixel([=](int x, int y) {
      const double u = (x + 0.5) / 80, v = (y + 0.5) / 80;
      // The distance from each side. A point belongs to the nearest side that the roof slopes to,
      // and the ridge runs where the two nearest are equally far. `down` needs at least one bit:
      // with none, the difference would be 0 and everything ridge.
      const std::pair<int, double> ways[] = {{UP, v}, {RIGHT, 1 - u}, {DOWN, 1 - v}, {LEFT, u}};
      int side = 0;
      double way = 9, next = 9;
      for (auto [to, far] : ways) {
        if (!(down & to)) continue;
        if (far < way)
          next = way, way = far, side = to;
        else
          next = std::min(next, far);
      }
      const bool sideways = side == LEFT || side == RIGHT;
      const double light = side == UP ? 0.75 : side == LEFT ? 0.4 : side == RIGHT ? -0.55 : -0.1;
      // Below 0.08 from the ridge its cap is seen, so slopes begin lower.
      const Slope at{sideways ? v : u, next - way < 0.09 ? (next - way) * 0.8 : 1.1 - way, light};
      const Color color = cover(at);
      return light > 0 ? color.light(light * 0.2) : color.dark(-light * 0.4);
    });
    if (!eaves) return;
    const Color edge = LINE.alpha(0.85);
    if (down & UP) c.rect(0, 0, S, 3).fill(edge);
    if (down & DOWN) c.rect(0, S - 6, S, 6).fill(edge);
    if (down & LEFT) c.rect(0, 0, 3, S).fill(edge);
    if (down & RIGHT) c.rect(S - 3, 0, 3, S).fill(edge);
  });
}

void fadeOut(Canvas& c, int sides, double width) {
  // Takes away a strip along each open side, wholly at the rim and not at all at `width`. It has
  // to follow the painting that it should fade.
  openSides(c, sides, [&] { c.erase([&] { c.rect(0, 0, S, width).fillDown({{0, Color(0, 1)}, {1, Color(0, 0)}}); }); });
}

void field(Canvas& c, int sides) {  // pale: it takes the colour of its earth
  ground(c, 0xe0fcc8, 11, 0.14);
  // Each furrow begins and ends with the same dark tone, and three fill the cell, so the rows go
  // on into the tile below.
  for (int i = 0; i < 3; i++)
    c.rect(0, i * S / 3, S, S / 3)
        .fillDown({{0, Color(0x201408, 0.34)},
                   {0.3, Color(0xf0ffe0, 0.5)},
                   {0.7, Color(0xffffff, 0.1)},
                   {1, Color(0x201408, 0.34)}});
  for (int i = 0; i < 26; i++)
    c.circle(c.random(4, 96), c.random(4, 96), c.random(0.8, 2.2)).fill(Color(0x201408, 0.25));
  fadeOut(c, sides, 12);
}

// A place marked out with a cord
void yard(Canvas& c, int sides, Color earth) {
  c.rect(0, 0, S, S).fill(earth);
  // The fading comes before the cord, which would otherwise be thinned out along with the earth.
  fadeOut(c, sides, 6);
  openSides(c, sides, [&] {
    // The pieces reach from 6 to 44 and from 56 to 94. That leaves gaps of 12 within the tile and
    // also to the first piece of the next one.
    for (double x : {6.0, 56.0}) c.round(x, 3, 38, 5, 2.5).fill(Color(0xf4e6c0, 0.8));
  });
}

// A plant that covers the ground; beside another of its kind it goes on.
void moss(Canvas& c, int sides, Color color, Color flowers) {
  ground(c, color, 71, 0.3);
  for (int i = 0; i < 70; i++) {
    double x = c.random(2, 98), y = c.random(2, 98), r = c.random(3, 7);
    lobed(c, x, y, r, r * 0.8, 6, 0.3).fill(color.mix(c.chance(0.5) ? color.light(0.4) : color.dark(0.35), 0.6));
  }
  // A flower colour without opacity skips the loop, which is how a plant without flowers is given.
  for (int i = 0; flowers.a > 0 && i < 16; i++) c.circle(c.random(6, 94), c.random(6, 94), 2.4).fill(flowers);
  fadeOut(c, sides, 34);
}

const Subject tiles("tiles", [](Sheet& s) {
  s.density = 0.8;
  s.seamless = true;
  auto floor = [&](int number, const Draw& draw) { s.addWhole("tile/floor/" + std::to_string(number), S, S, draw); };
  floor(1, [](Canvas& c) { c.rect(0, 0, S, S).fill(0xffffff); });  // for the snow on floors
  floor(2, [](Canvas& c) { planks(c, false, PALE); });
  floor(3, [](Canvas& c) { slabs(c, PALE, false); });
  floor(4, [](Canvas& c) { courses(c, 5, 2, 0.5, PALE, 0.16, FLAT); });  // bricks
  floor(5, [](Canvas& c) { weave(c, 0xe0d8b8); });
  floor(6, [](Canvas& c) { cobbles(c, 0xe6e2d8); });
  floor(7, [](Canvas& c) { slabs(c, 0xf2f2f0, true); });  // marble
  floor(8, [](Canvas& c) { carpet(c, 0xd8cfc4); });
  floor(9, [](Canvas& c) { ground(c, 0xcfc6b4, 9, 0.2); });  // beaten earth
  floor(10, [](Canvas& c) { courses(c, 4, 4, 0, PALE, 0.1, FLAT); });
  floor(11, [](Canvas& c) {  // ploughed field
    ground(c, 0x7a5a3c, 11, 0.2);
    for (int i = 0; i < 4; i++) {
      c.rect(-4, i * 25.0 + 3, S + 8, 15)
          .form(0x8a6644, {.line = 0, .light = 1.6, .soft = 2, .wobble = 1.4, .grain = 4});
      c.rect(0, i * 25.0 + 18, S, 7).fill(Color(0x2a1a10, 0.34));
    }
  });

  addWall(s, {1, timberFace, [](Canvas& c) { planks(c, false, 0xfff4e0); }});
  addWall(s, {2,
              [](Canvas& c) {
                courses(c, 5, 2, 0.5, 0xd4d2cc, 0.2,
                        {.line = 1.7, .light = 0.9, .wobble = 0.9, .grain = 2.6, .ink = LINE});
              },
              [](Canvas& c) { slabs(c, 0xf4f2ec, true); }});
  addWall(s, {3, [](Canvas& c) { courses(c, 8, 3, 0.5, 0xd6d0c8, 0.16, FLAT); }, cap(0xb0a89e)});
  addWall(s, {4, bambooFace, bambooTop});
  addWall(s, {5, plasterFace, cap(0x8c8a86)});
  addRock(s, 11, 0x8c9194);
  addRock(s, 12, 0x94795e);
  addRock(s, 13, 0xd2d1cb);
  addRock(s, 14, 0x7d7468, 0xd8803c);
  addRock(s, 15, 0x77716e, 0xb0563c);
  addRock(s, 16, 0x6f747c, 0xe8eef2);
  addRock(s, 17, 0x5f6672, 0x6fe0e8, true);
  addRock(s, 24, 0x6e6a66, 0x1c1c22);        // coal
  addRock(s, 25, 0x857a60, 0xf8c830);        // gold
  addRock(s, 26, 0xd8c8be, 0xf8fcff, true);  // salt
  addRock(s, 27, 0xb86a48);                  // clay
  addRock(s, 28, 0x5e5250, 0xf8503a, true);  // agate
  addRock(s, 29, 0x7c7860, 0xf4e82c, true);  // sulphur
  addRock(s, 30, 0x94908c, 0xc81c2c);        // cinnabar
  addRock(s, 31, 0x7c8a80, 0x58c890, true);  // jade
  addRock(s, 32, 0x728058, 0xa0c850);        // overgrown
  addRoof(s, 21, thatch);
  s.addWhole("tile/roof/22", S, S, [](Canvas& c) { c.rect(0, 0, S, S).fill(Color(0x14120e, 0.3)); });  // a cave's rock
  addRoof(s, 23, roofTiles);
  // Starts at 1, since a piece of roof must slope to some side.
  for (int down = 1; down < 16; down++)
    for (bool eaves : {false, true}) {
      addHouseRoof(s, 0, down, eaves, thatch);
      addHouseRoof(s, 32, down, eaves, roofTiles);
    }
  floor(42, [](Canvas& c) { planks(c, true, 0x8a7458); });  // carries a floor over water

  const std::pair<Color, Color> mosses[] = {
      {0x5f9048, {0, 0}}, {0x5f9a5c, 0xc0ffd8}, {0x6a9c4c, 0xf4efc8}, {0x6aa866, 0xe0fff0}, {0x8a8a54, {0, 0}}};
  for (int kind = 0; kind < 5; kind++)
    for (int sides = 0; sides < 16; sides++)
      s.addWhole("tile/plant/" + std::to_string(kind + 1) + "/" + std::to_string(sides), S, S,
                 [look = mosses[kind], sides](Canvas& c) { moss(c, sides, look.first, look.second); });

  auto mark = [&](const std::string& name, const Draw& draw) { s.addWhole("tile/mark/" + name, S, S, draw); };
  mark("1", [](Canvas& c) { c.rect(0, 0, S, S).fill(Color(0xffffff, 0.45)); });
  mark("2", [](Canvas& c) { c.round(4, 4, S - 8, S - 8, 8).fill(Color(0xffffff, 0.35)).stroke(0xffffff, 4); });
  mark("3", [](Canvas& c) {  // a place to stand on
    c.round(8, 8, S - 16, S - 16, 12).stroke(Color(0xffffff, 0.8), 4);
    for (double side : {-1.0, 1.0}) {
      c.ellipse(S / 2 + side * 12, S / 2 + 6 - side * 6, 8, 13).fill(Color(0xffffff, 0.8));
      c.ellipse(S / 2 + side * 12, S / 2 + 24 - side * 6, 6, 6).fill(Color(0xffffff, 0.8));
    }
  });
  mark("4", [](Canvas& c) {
    c.rect(0, 0, S, S).fill(Color(0xffffff, 0.2)).inside([&] {
      // The stripes are 25 apart, a quarter of the cell, and slant by a whole cell, so they meet
      // those of the neighbouring tiles. Starting at -4 fills the lower left corner.
      for (int i = -4; i < 8; i++) c.move(i * 25.0, 0).line(i * 25.0 + S, S).stroke(Color(0xffffff, 0.5), 6);
    });
  });
  mark("5", [](Canvas& c) { c.move(20, 20).line(80, 80).move(80, 20).line(20, 80).stroke(0xffffff, 10); });
  const Draw chosen = [](Canvas& c) {
    c.rect(0, 0, S, S).fill(Color(0xffffff, 0.24));
    for (double x : {6.0, S - 6}) {
      for (double y : {6.0, S - 6}) {
        // Both arms point inwards from their corner: at x = 6 the arm runs to 28, at x = 94 back
        // to 72.
        double dx = x < 50 ? 22 : -22, dy = y < 50 ? 22 : -22;
        c.move(x + dx, y).line(x, y).line(x, y + dy).stroke(0xffffff, 6);
      }
    }
  };
  mark("6", chosen);  // under a chosen thing
  mark("7", chosen);  // and on top of rock
  // back() is mark 7, so this has to follow it directly. The shift lifts the sign by the height at
  // which a wall's upper side stands.
  s.pictures.back().pivot.y += S * WALL;
  mark("51", [](Canvas& c) {  // shadow of what stands by itself
    c.rect(0, 0, S, S)
        .fillRound(S / 2, S / 2, S / 2,
                   {{0, Color(0xffffff, 0.9)}, {0.5, Color(0xffffff, 0.6)}, {1, Color(0xffffff, 0)}});
  });
  for (int sides = 0; sides < 16; sides++) {
    const std::string end = "/" + std::to_string(sides);
    mark("34" + end, [sides](Canvas& c) { yard(c, sides, Color(0xb89c68, 0.5)); });  // storage
    mark("45" + end, [sides](Canvas& c) { yard(c, sides, Color(0xd8c060, 0.4)); });  // pen
    mark("38" + end, [sides](Canvas& c) { field(c, sides); });
    mark("50" + end, [sides](Canvas& c) { c.rect(0, 0, S, S).fill(0xffffff), fadeOut(c, sides, 16); });  // shadow
    mark("area/" + std::to_string(sides), [sides](Canvas& c) {
      c.rect(0, 0, S, S).fill(Color(0xffffff, 0.3));
      if (!(sides & UP)) c.rect(0, 0, S, 6).fill(0xffffff);
      if (!(sides & DOWN)) c.rect(0, S - 6, S, 6).fill(0xffffff);
      if (!(sides & LEFT)) c.rect(0, 0, 6, S).fill(0xffffff);
      if (!(sides & RIGHT)) c.rect(S - 6, 0, 6, S).fill(0xffffff);
    });
  }
});

}  // namespace
}  // namespace Art
