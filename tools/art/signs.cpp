// Plain signs that the silhouettes lack, white as they are.
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// Side and middle of a sign. The side is also the sheet's unit, so one sign fills one unit of the
// interface.
constexpr double S = 80, M = S / 2;

// The male ring sits low and left to make room for its arrow, whose shaft starts where the ring's
// upper right edge lies, near (46, 34). The female ring sits high, and its stem starts just below
// the ring's foot at 49.
void sex(Canvas& c, bool male) {
  double x = male ? 33 : M, y = male ? 47 : 30;
  c.circle(x, y, 19).stroke(0xffffff, 8);
  if (male)
    c.move(47, 33).line(70, 10).move(50, 10).line(70, 10).line(70, 30).stroke(0xffffff, 8);
  else
    c.move(x, 50).line(x, 76).move(x - 13, 63).line(x + 13, 63).stroke(0xffffff, 8);
}

// Drawings are only stored here and run later, so they capture what they need by value.
const Subject signs("signs", [](Sheet& s) {
  s.unit = S;
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.addWhole("icon/" + name, S, S, std::move(draw));
  };
  add("plus", [](Canvas& c) { c.move(M, 16).line(M, 64).move(16, M).line(64, M).stroke(0xffffff, 12); });
  add("minus", [](Canvas& c) { c.move(16, M).line(64, M).stroke(0xffffff, 12); });
  const char* ways[] = {"up", "right", "down", "left"};
  for (int way = 0; way < 4; way++)
    add(ways[way], [way](Canvas& c) {
      // The upward arrow is turned clockwise by quarters, so the order of the names matters: way 1
      // carries the tip from above the middle to its right.
      c.at(M, M, 1, way * PI / 2, [&] { c.move(-20, 10).line(0, -12).line(20, 10).stroke(0xffffff, 11); });
    });
  add("star", [](Canvas& c) {
    std::vector<Point> points;
    // Tips at radius 36 alternate with notches at 15, 36 degrees apart. The centre is at 42, below
    // the middle, because the lowest tips reach only 29 down while the top one reaches 36 up.
    for (int i = 0; i < 10; i++)
      points.push_back({M + std::sin(i * PI / 5) * (i % 2 ? 15 : 36), 42 - std::cos(i * PI / 5) * (i % 2 ? 15 : 36)});
    c.polygon(points).fill(0xffffff).stroke(0xffffff, 4);
  });
  add("male", [](Canvas& c) { sex(c, true); });
  add("female", [](Canvas& c) { sex(c, false); });
  add("honour", [](Canvas& c) {  // a name on a board, as it hangs over a gate
    c.move(20, 26).line(M, 7).line(60, 26).stroke(0xffffff, 5);
    c.notched(4, 24, S - 8, 46, 8).fill(0xffffff);
    // The frame and the character are cut out of the filled board, so the background shows through
    // them.
    c.erase([&] {
      c.notched(10, 30, S - 20, 34, 6).stroke(0xffffff, 2.4);
      c.text("名", M, 47, 32, BRUSH).fill(0xffffff);
    });
  });
  add("lotus-crown", [](Canvas& c) {  // of cultivators, with its pin
    c.move(5, 50).line(75, 44).stroke(0xffffff, 5).circle(6, 50, 5).fill(0xffffff);
    const std::vector<Point> bud{{28, 62}, {27, 36}, {M, 8}, {53, 36}, {52, 62}};
    for (double side : {-1.0, 1.0})
      c.smooth({{M + side * 10, 62}, {M + side * 30, 54}, {M + side * 27, 20}, {M + side * 8, 36}}).fill(0xffffff);
    // Cutting the bud's outline after the petals and before its own fill leaves a gap of 3 units
    // around it; the inner half of the cut is filled again.
    c.erase([&] { c.smooth(bud).stroke(0xffffff, 6); });
    c.smooth(bud).fill(0xffffff);
    c.round(17, 61, 46, 11, 4).fill(0xffffff);
  });
  for (auto [name, sign] : {std::pair("cnflag", "中"), {"enflag", "EN"}})  // languages
    add(name, [sign](Canvas& c) {
      c.round(2, 12, S - 4, S - 24, 8).fill(0xffffff);
      c.erase([&] { c.text(sign, M, M, 46, HAND).fill(0xffffff); });
    });
  // The five elements, and none, as seals
  const char* elements[] = {"无", "金", "木", "水", "火", "土"};
  const Color colors[] = {0x8a8478, 0xc8a24a, 0x4f8a52, 0x3f7fae, 0xb8452f, 0x9a7048};
  // The number in the name indexes both lists, so their order must stay the same.
  for (int i = 0; i < 6; i++)
    add("element/" + std::to_string(i), [sign = elements[i], color = colors[i]](Canvas& c) {
      c.round(5, 5, S - 10, S - 10, 9).form(color, {.line = 0, .light = 0.5, .wobble = 1.6, .grain = 4});
      c.text(sign, M, M, 52, BRUSH).fill(0xfff6e4);
    });
});

}  // namespace
}  // namespace Art
