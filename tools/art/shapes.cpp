/*
 * Builds natural shapes from jittered points and paints leaves, crowns and stones with them. limb
 * and lobed work out an outline and hand it to the canvas as a path, so the caller must fill,
 * stroke or clip it next. leaf, tuft and stone paint at once; tuft lays a lobed body first and
 * scatters leaves over it. The canvas is what they share: it holds the current path and supplies
 * the random numbers. Its y axis points down, so heights are subtracted.
 */
#include "shapes.h"

namespace Art {

Canvas& limb(Canvas& c, const std::vector<Point>& spine, double from, double to) {
  std::vector<Point> left, right;
  // The spine needs two points or more, since the width is spread over count - 1 steps: from 10 to
  // 4 over four points gives 10, 8, 6 and 4.
  int count = int(spine.size());
  for (int i = 0; i < count; i++) {
    Point a = spine[std::max(0, i - 1)], b = spine[std::min(count - 1, i + 1)];
    // The floor keeps the division defined where both neighbours coincide; the offset is then
    // zero.
    double length = std::max(1e-6, std::hypot(b.x - a.x, b.y - a.y));
    double half = (from + (to - from) * i / (count - 1)) / 2;
    double dx = -(b.y - a.y) / length * half, dy = (b.x - a.x) / length * half;
    left.push_back({spine[i].x + dx, spine[i].y + dy});
    right.push_back({spine[i].x - dx, spine[i].y - dy});
  }
  // The right side goes in backwards, so the outline runs out along one side and home along the
  // other.
  left.insert(left.end(), right.rbegin(), right.rend());
  return c.smooth(left);
}

Canvas& lobed(Canvas& c, double x, double y, double rx, double ry, int lobes, double depth) {
  std::vector<Point> points;
  double turn = c.random(0, 2 * PI);
  for (int i = 0; i < lobes * 2; i++) {
    // Jitter stays within a quarter step, so the points keep their order round the outline. Even
    // ones bulge, odd ones dip: depth 0.14 gives them a reach of 0.818 to 0.902.
    double angle = turn + PI * (i + c.random(-0.25, 0.25)) / lobes;
    double reach = i % 2 ? 1 - depth * c.random(0.7, 1.3) : c.random(0.94, 1.08);
    points.push_back({x + std::cos(angle) * rx * reach, y + std::sin(angle) * ry * reach});
  }
  return c.smooth(points);
}

void leaf(Canvas& c, double x, double y, double length, double angle, double slim, Color color, double line) {
  double dx = std::cos(angle) * length, dy = std::sin(angle) * length, w = slim;
  c.move(x, y).curve(x + dx * 0.3 - dy * w, y + dy * 0.3 + dx * w, x + dx * 0.7 - dy * w, y + dy * 0.7 + dx * w, x + dx,
                     y + dy);
  c.curve(x + dx * 0.7 + dy * w, y + dy * 0.7 - dx * w, x + dx * 0.3 + dy * w, y + dy * 0.3 - dx * w, x, y).close();
  c.fill(color);
  if (line > 0) c.stroke(color.dark(0.7), line);
}

// `height` is the place in the crown, 0 at its foot and 1 at its top: higher tufts catch more light.
void tuft(Canvas& c, double x, double y, double rx, double ry, const Leaves& leaves, double height) {
  Color body = leaves.dark.mix(leaves.light, 0.12 + 0.3 * height);
  lobed(c, x, y, rx, ry, 7, 0.14).form(body, {.line = 0, .light = 1.25, .soft = 2, .lit = leaves.light});
  // The number of leaves follows the area: radii of 30 with size 9 and density 4.2 give 46.
  int count = int(leaves.density * rx * ry / (leaves.size * leaves.size));
  for (int i = 0; i < count; i++) {
    // The root spreads leaves evenly instead of crowding the middle; 1.08 lets some pass the rim
    // by up to 4%.
    double angle = c.random(0, 2 * PI), reach = std::sqrt(c.random(0, 1.08));
    double px = std::cos(angle) * reach, py = std::sin(angle) * reach;
    // Up and left are negative, so they add light. At px = py = -0.5 and height 1 this is 0.92
    // before the jitter; sums outside 0 to 1 are clamped below.
    double lit = 0.4 - 0.28 * px - 0.46 * py + 0.3 * (height - 0.5) + c.random(-0.24, 0.24);
    Color color = leaves.dark.mix(leaves.light, std::clamp(lit, 0.0, 1.0));
    leaf(c, x + px * rx, y + py * ry, leaves.size * c.random(0.75, 1.25), PI / 2 + px * 0.9 + c.random(-0.8, 0.8),
         leaves.slim, color);
  }
}

// A jagged outline; planes run from its corners to a ridge inside it.
void stone(Canvas& c, double x, double y, double w, double h, Color color) {
  // The planes below name corners and ridge points by index, so this number can't change alone.
  constexpr int COUNT = 9;
  std::vector<Point> edge;
  for (int i = 0; i < COUNT; i++) {
    // The arc runs from the left foot over the top to the right foot; the two ends keep reach 1 so
    // that the feet stand exactly w / 2 from x.
    double angle = PI + PI * i / (COUNT - 1), reach = i == 0 || i == COUNT - 1 ? 1 : c.random(0.84, 1.08);
    edge.push_back({x + std::cos(angle) * w / 2 * reach, y + std::sin(angle) * h * reach});
  }
  edge.push_back({x + w * 0.3, y + h * 0.06});
  edge.push_back({x - w * 0.25, y + h * 0.07});
  c.polygon(edge).form(color, {.line = 2.2, .light = 0.7, .wobble = 0.9, .grain = 2.4});
  std::vector<Point> ridge;
  // Three ridge points, at -0.24, -0.04 and 0.16 of the width before jitter.
  for (int i = 2; i < COUNT - 1; i += 2) {
    double t = (i - 2.0) / (COUNT - 4);
    ridge.push_back({x + w * (-0.24 + 0.5 * t) + c.random(-0.04, 0.04) * w, y - h * c.random(0.42, 0.7)});
  }
  c.polygon(edge).inside([&] {
    // The planes that look up to the light, then those that look away.
    c.polygon({edge[1], edge[2], edge[3], edge[4], ridge[1], ridge[0]}).fill(Color(0xfffbe8, 0.26));
    c.polygon({edge[4], edge[5], ridge[2], ridge[1]}).fill(Color(0xfffbe8, 0.1));
    c.polygon({edge[5], edge[6], edge[7], edge[8], {x + w * 0.2, y}, ridge[2]}).fill(Color(0x0a1020, 0.3));
    c.polygon({ridge[0], ridge[1], {x + w * 0.02, y}, {x - w * 0.3, y}}).fill(Color(0x0a1020, 0.07));
    c.polygon({ridge[1], ridge[2], {x + w * 0.2, y}, {x + w * 0.02, y}}).fill(Color(0x0a1020, 0.18));
    c.move(ridge[0].x, ridge[0].y).line(ridge[1].x, ridge[1].y).line(ridge[2].x, ridge[2].y);
    c.stroke(color.dark(0.7).alpha(0.5), 1.1);
    c.move(ridge[1].x, ridge[1].y)
        .line(x + c.random(-0.05, 0.1) * w, y - h * 0.12)
        .stroke(color.dark(0.7).alpha(0.4), 1);
    for (int i = 0; i < 3; i++) {
      double px = x + c.random(-0.4, 0.3) * w, py = y - c.random(0.05, 0.6) * h;
      c.move(px, py).line(px + c.random(2, 8), py + c.random(3, 9)).stroke(color.dark(0.75).alpha(0.45), 0.9);
    }
  });
}

}  // namespace Art
