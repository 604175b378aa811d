// The pieces from which the windows of formations build their nodes and gauges.
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

constexpr double Side = 128, Middle = Side / 2;

// A dark disc with a bright rim and a wreath of strokes
void nodeDisc(Canvas& c, Color rim, int strokes) {
  c.circle(Middle, Middle, 60).fill(0x141c22).stroke(rim, 4);
  c.circle(Middle, Middle, 50).stroke(rim.alpha(0.35), 1.5);
  for (int i = 0; i < strokes; i++) {
    const double turn = 2 * PI * i / strokes;
    c.circle(Middle + std::sin(turn) * 14, Middle - std::cos(turn) * 14, 14).stroke(rim.alpha(0.45), 1.5);
  }
}

const Subject formations("formations", [](Sheet& s) {
  auto add = [&](const std::string& name, std::function<void(Canvas&)> draw) {
    s.addWhole("icon/zhen/" + name, Side, Side, std::move(draw));
  };
  add("eye", [](Canvas& c) { nodeDisc(c, 0x8fc8e0, 3); });
  add("core", [](Canvas& c) { nodeDisc(c, 0xf0c878, 8); });
  add("slot", [](Canvas& c) { c.circle(Middle, Middle, 58).fill(0xd8d8d8).stroke(0xffffff, 8); });
  add("gauge", [](Canvas& c) { c.circle(Middle, Middle, 57).stroke(0xffffff, 10); });
  add("cell", [](Canvas& c) {
    c.polygon({{4, 64}, {37, 15}, {91, 15}, {124, 64}, {91, 113}, {37, 113}})
        .fill(Color(0xffffff, 0.14))
        .stroke(0xffffff, 3);
  });
});

}  // namespace
}  // namespace Art
