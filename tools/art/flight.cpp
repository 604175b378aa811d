// What people stand on when they fly, if it isn't their weapon: "fly/1" to "fly/11", seen from the side, the feet at
// the pivot. "ui/simplenpc/..." are the small signs that stand for people and beasts when figures are switched off.
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Draws side views of things to fly on, two pictures of cloud and a set of small white signs, and
// registers them all through one Subject. The flown things are placed relative to X and Y, and
// their pivot lies four units below Y, so moving these constants shifts the drawings and the pivot
// together. The clouds share the spiral that roll() computes from a Curl. The signs use their own
// 64-unit square and are put together from a person or a beast plus optional parts, chosen by the
// words that also make up the name.
constexpr double W = 160, H = 80, X = 80, Y = 34;
constexpr Color LINE = 0x2a2226, GOLD = 0xe8c060, JADE = 0x8fd8b8, RED = 0xc8483c, WOOD = 0xa8743c;
const Form SOLID{.line = 2, .light = 1.2, .ink = LINE};

// Spreads the petals with t from -1 to 1, leaning each outwards by t * spread and shortening the
// outer ones from 30 to 26. A single petal gets t = 0 and stands upright, which also avoids
// dividing by zero. Every second one is a little paler, so that neighbours stay distinct.
void petals(Canvas& c, Color color, int count, double spread) {
  for (int i = 0; i < count; i++) {
    double t = count > 1 ? i / (count - 1.0) * 2 - 1 : 0;
    leaf(c, X + t * 26, Y + 12, 30 - std::abs(t) * 4, -PI / 2 + t * spread, 0.34, color.mix(0xffffff, 0.2 * (i % 2)),
         1.7);
  }
}

// The registration passes 1 to 11; any number without a case of its own, such as 11, gives the
// cloud. Within a case the later parts cover the earlier ones, so the order of the calls decides
// what lies in front.
void vessel(Canvas& c, int kind) {
  switch (kind) {
    case 1:  // a gourd
      c.ellipse(X - 20, Y + 12, 30, 16).form(0xd89a48, SOLID);
      c.ellipse(X + 20, Y + 11, 18, 12).form(0xd89a48, SOLID);
      c.round(X + 36, Y + 7, 10, 7, 2).form(WOOD, SOLID);
      // The sash covers X + 4 to X + 10, where the two bulbs overlap.
      c.round(X + 4, Y, 6, 24, 2).form(RED, SOLID);
      break;
    case 2:  // a lotus
      petals(c, 0xf8a8bc, 7, 1.1);
      c.ellipse(X, Y + 16, 32, 9).form(0xffc8d4, SOLID);
      break;
    case 3:  // a banana leaf
      leaf(c, X - 58, Y + 12, 118, -0.04, 0.17, 0x6cae58, 2);
      c.move(X - 56, Y + 12).line(X + 58, Y + 8).stroke(0xd8ecb0, 2);
      break;
    case 4:  // a folding fan
      c.move(X - 50, Y + 6)
          .curve(X - 30, Y - 6, X + 30, Y - 6, X + 50, Y + 6)
          .line(X + 8, Y + 28)
          .line(X - 8, Y + 28)
          .close();
      c.form(0xfaf0dc, SOLID);
      // Nine ribs spread from 1.6 units apart at the foot to 11 at the rim. The term with abs(i)
      // lowers the outer ends to follow the curved edge: Y - 2 in the middle, Y + 3.6 at the
      // sides.
      for (int i = -4; i <= 4; i++)
        c.move(X + i * 1.6, Y + 27).line(X + i * 11, Y + std::abs(i) * 1.4 - 2).stroke(RED.alpha(0.7), 1.5);
      break;
    case 5:  // a scroll
      c.round(X - 50, Y + 2, 100, 16, 3).form(0xf6ecd0, SOLID);
      // The rollers are drawn over the sheet and hide both of its ends, at X - 50 and X + 50.
      for (double x : {-54.0, 48.0}) c.round(X + x, Y - 2, 8, 24, 3).form(0x7a4a34, SOLID);
      for (int i = 0; i < 6; i++)
        c.move(X - 38 + i * 14, Y + 6).line(X - 32 + i * 14, Y + 13).stroke(LINE.alpha(0.7), 1.8);
      break;
    case 6:  // a feather
      leaf(c, X - 58, Y + 14, 116, -0.08, 0.12, 0xf4f8fc, 2);
      c.move(X - 60, Y + 15).line(X + 54, Y + 6).stroke(0x8aa4b8, 1.8);
      break;
    case 7:  // a little boat
      c.move(X - 56, Y + 2)
          .curve(X - 30, Y + 28, X + 30, Y + 28, X + 56, Y + 2)
          .curve(X + 24, Y + 12, X - 24, Y + 12, X - 56, Y + 2);
      c.close().form(WOOD, SOLID);
      c.move(X - 44, Y + 11).curve(X - 20, Y + 18, X + 20, Y + 18, X + 44, Y + 11).stroke(LINE.alpha(0.5), 1.5);
      break;
    case 8:  // a flute
      c.round(X - 56, Y + 5, 112, 9, 4).form(JADE, SOLID);
      for (int i = 0; i < 6; i++) c.circle(X - 26 + i * 13, Y + 9, 2).fill(LINE);
      c.move(X + 50, Y + 10).curve(X + 54, Y + 20, X + 46, Y + 26, X + 52, Y + 36).stroke(RED, 2.6);
      break;
    case 9:  // a writing brush
      c.round(X - 52, Y + 5, 84, 9, 3).form(0xc49a5c, SOLID);
      c.round(X + 28, Y + 4, 8, 11, 2).form(GOLD, SOLID);
      leaf(c, X + 35, Y + 9.5, 28, 0, 0.3, 0x3a3438, 1.6);
      break;
    case 10:  // a sceptre
      limb(c, {{X - 52, Y + 14}, {X - 16, Y + 5}, {X + 20, Y + 14}, {X + 44, Y + 7}}, 9, 7).form(JADE, SOLID);
      lobed(c, X + 50, Y + 4, 14, 10, 5, 0.16).form(JADE.light(0.3), SOLID);
      lobed(c, X - 52, Y + 13, 9, 7, 5, 0.14).form(JADE.light(0.3), SOLID);
      break;
    default:  // a white cloud
      lobed(c, X, Y + 12, 52, 15, 8, 0.16).form(0xf8fbff, {.line = 1.6, .light = 0.8, .ink = Color(0x8aa0b8)});
      break;
  }
}

// --- Scrolls of cloud ---

struct Curl {
  // A side of 1 starts the spiral towards the right when it begins at the bottom, -1 towards the
  // left.
  double x, y, r, side;  // which way it rolls in
  double from = PI / 2;  // the angle at which its line begins
};
// Mirrored pairs about x = 120, with a single curl in the middle. They are painted in this order,
// so the lower pair and the middle one lie in front.
constexpr Curl SCROLLS[] = {{40, 58, 14, -1}, {200, 58, 14, 1}, {66, 48, 18, -1}, {174, 48, 18, 1}, {98, 41, 20, -1},
                            {142, 41, 20, 1}, {84, 63, 15, -1}, {156, 63, 15, 1}, {120, 57, 18, 1}};

// Returns 17 points from the outside in, over 1.7 turns. The radius shrinks from 0.78 to 0.12 of
// r, so with r = 20 it goes from 15.6 to 2.4 and the line stays inside its circle. Starting
// outside lets a caller join the points to the end of another line.
std::vector<Point> roll(const Curl& curl) {
  std::vector<Point> way;
  for (int i = 0; i <= 16; i++) {
    const double t = i / 16.0, angle = curl.from - curl.side * t * 3.4 * PI, r = curl.r * (0.78 - 0.66 * t);
    way.push_back({curl.x + std::cos(angle) * r, curl.y + std::sin(angle) * r});
  }
  return way;
}

// What carries great beasts
void stormCloud(Canvas& c) {
  const Color dark = 0x34304a, pale = 0xa49cd0;
  for (double side : {-1.0, 1.0})  // wisps trail behind
    leaf(c, 120 + side * 66, 66, 52, side > 0 ? 0.06 : PI - 0.06, 0.12, dark, 2);
  c.ellipse(120, 64, 74, 13).form(dark, {.line = 0, .light = 0.6});
  const Form puff{.line = 2.4, .light = 1.3, .lit = pale, .ink = 0x14121e};
  // Each ball gets its line before the next ball is painted, so that a ball in front also hides
  // the lines behind it. Higher balls are mixed slightly paler.
  for (const Curl& curl : SCROLLS) {
    c.circle(curl.x, curl.y, curl.r).form(dark.mix(pale, 0.16 * (1 - curl.y / 80)), puff);
    c.smooth(roll(curl), false).stroke(pale.alpha(0.75), 2);
  }
}

// Swirls, as on old maps where nobody has been
void unknownLand(Canvas& c) {
  constexpr double WIDTH = 4;
  // The path is taken by value because the spiral's points are appended to it. The whole is then
  // smoothed as one line, with no corner where the scroll begins.
  auto scroll = [&](std::vector<Point> way, const Curl& end) {
    for (Point p : roll(end)) way.push_back(p);
    c.smooth(way, false).stroke(0xffffff, WIDTH);
  };
  // The spiral starts at its lowest point, here about (150, 79), close to the height of the last
  // point at (112, 82). Side 1 carries on to the right, so the line rolls in without doubling
  // back.
  scroll({{8, 85}, {60, 78}, {112, 82}}, {150, 55, 31, 1});
  scroll({{30, 64}, {56, 59}}, {86, 42, 21, 1});
  c.smooth({{178, 84}, {206, 79}, {234, 85}}, false).stroke(0xffffff, WIDTH);
  c.move(92, 95).line(152, 95).stroke(0xffffff, WIDTH);
}

// --- Signs ---

constexpr double SIDE = 64, MID = 32;
const Form FLAT{.line = 2.6, .light = 0.3, .wobble = 0, .grain = 0, .ink = LINE};

// A kind that matches no name, such as "kongshou", draws nothing. The weapons stand in the right
// part of the sign, beside the body.
void weapon(Canvas& c, const std::string& kind) {
  // The dark stroke is 4 wider than the white one, which leaves an outline of 2 on either side.
  auto bar = [&](double x1, double y1, double x2, double y2, double width) {
    c.move(x1, y1).line(x2, y2).stroke(LINE, width + 4).stroke(0xffffff, width);
  };
  // The comma keeps both bars, blade and guard, under the one condition.
  if (kind == "jian") bar(44, 48, 58, 14, 4), bar(41, 38, 53, 43, 3);
  if (kind == "changchui") bar(44, 60, 56, 8, 3), c.polygon({{52, 16}, {58, 2}, {61, 18}}).form(0xffffff, FLAT);
  if (kind == "huan") c.circle(50, 42, 8).stroke(LINE, 8).stroke(0xffffff, 4);
  if (kind == "gong") {
    c.move(46, 16).curve(64, 26, 64, 46, 46, 56).stroke(LINE, 7.5).stroke(0xffffff, 3.6);
    c.move(46, 16).line(46, 56).stroke(LINE, 2);
  }
  if (kind == "shuangshouchui") bar(46, 56, 53, 26, 3.4), c.round(43, 12, 20, 14, 3).form(0xffffff, FLAT);
}

void person(Canvas& c, bool lady, const std::string& held, bool fights) {
  if (lady)
    c.smooth({{MID - 7, 28}, {MID + 7, 28}, {MID + 10, 42}, {MID + 19, 60}, {MID - 19, 60}, {MID - 10, 42}})
        .form(0xffffff, FLAT);
  else
    c.smooth({{MID - 14, 32}, {MID, 27}, {MID + 14, 32}, {MID + 13, 60}, {MID - 13, 60}}).form(0xffffff, FLAT);
  if (lady)
    for (double side : {-1.0, 1.0}) c.circle(MID + side * 8, 8, 5).form(0xffffff, FLAT);
  else
    c.circle(MID, 6, 4.6).form(0xffffff, FLAT);
  // The head follows the hair and covers its lower part: the head's top is at y = 7.5, while the
  // buns reach down to 13 and the topknot to 10.6.
  c.circle(MID, 18, 10.5).form(0xffffff, FLAT);
  weapon(c, held);
  // The crossed strokes sit at the upper left, clear of the weapon on the right. As one path they
  // get their ink first, so no dark edge cuts through the crossing.
  if (fights) c.move(4, 16).line(16, 28).move(16, 16).line(4, 28).stroke(LINE, 8).stroke(0xffffff, 3.6);
}

void beast(Canvas& c, bool elite, bool fights) {
  for (double side : {-1.0, 1.0})
    c.polygon({{MID + side * 5, 24}, {MID + side * 17, 8}, {MID + side * 20, 32}}).form(0xffffff, FLAT);
  // Painted after the ears, so that the face hides their inner ends.
  c.smooth({{MID - 20, 34}, {MID, 20}, {MID + 20, 34}, {MID + 11, 54}, {MID, 59}, {MID - 11, 54}}).form(0xffffff, FLAT);
  for (double side : {-1.0, 1.0}) c.ellipse(MID + side * 8, 36, 2.6, 3.4).fill(LINE);
  c.ellipse(MID, 47, 3.6, 2.6).fill(LINE);
  if (elite)
    c.polygon({{MID - 11, 18}, {MID - 13, 3}, {MID - 5, 9}, {MID, 0}, {MID + 5, 9}, {MID + 13, 3}, {MID + 11, 18}})
        .form(0xffffff, FLAT);
  if (fights)
    for (double side : {-1.0, 1.0})
      c.polygon({{MID + side * 4, 52}, {MID + side * 10, 50}, {MID + side * 7, 63}}).form(0xffffff, FLAT);
}

const Subject flight("flight", [](Sheet& s) {
  for (int kind = 1; kind <= 11; kind++)
    s.add("fly/" + std::to_string(kind), W, H, {X, Y + 4}, [kind](Canvas& c) { vessel(c, kind); });
  s.add("fly/storm", 240, 84, {120, 42}, stormCloud);
  s.add("mark/unknown", 240, 100, {120, 50}, unknownLand);
  auto sign = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.add("ui/simplenpc/juseicon_" + name, SIDE, SIDE, {MID, MID}, std::move(draw));
  };
  for (const char* way : {"daiji", "gongji"}) {
    // Only the first letter is compared, here and for sex and kind below, so a new word must not
    // share it with one of the other meaning.
    const bool fights = way[0] == 'g';
    // The underscore after held is added only if held has a character, so a name never gets two in
    // a row; "man", "jian" and "gongji" give "man_jian_gongji". The lambda copies held as a
    // pointer, which stays valid because it points to a string literal.
    for (const char* sex : {"man", "lady"})
      for (const char* held : {"", "kongshou", "jian", "changchui", "huan", "gong", "shuangshouchui"})
        sign(std::string(sex) + "_" + held + (*held ? "_" : "") + way,
             [=, lady = sex[0] == 'l'](Canvas& c) { person(c, lady, held, fights); });
    for (const char* kind : {"putong", "jingying"})
      sign(std::string("yaoshou_") + kind + "_" + way,
           [=, elite = kind[0] == 'j'](Canvas& c) { beast(c, elite, fights); });
  }
  sign("yun", [](Canvas& c) { lobed(c, MID, MID, 28, 10, 7, 0.2).form(0xffffff, FLAT); });
});

}  // namespace
}  // namespace Art
