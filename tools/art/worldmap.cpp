// The map of the world on old paper, over which the game lays its places.
#include "noise.h"
#include "palette.h"
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

// The drawing is measured in W by H units. worldMap divides pixel positions by DENSITY to return
// to them, so the map's sheet must be given this same value.
constexpr double W = 1440, H = 900, DENSITY = 1.25;

// Above 0 is land; the coast breaks off towards the edges.
double land(double x, double y) {
  double u = x / W, v = y / H;
  // A rounded rectangle of distance: 0 in the middle, 1 halfway along a side, about 1.33 in a
  // corner. Where clouds gives 0.5, land is 0.42 in the middle and -0.2 at a side.
  double edge = std::pow(std::pow(std::abs(u - 0.5) * 2, 2.4) + std::pow(std::abs(v - 0.5) * 2, 2.4), 1 / 2.4);
  return 0.85 * (clouds(u + 0.3, v * 0.7 + 0.2, 4, 5, 7) - 0.5) + 0.42 - std::pow(edge, 2.2) * 0.62;
}
// Ranges of mountains lie along the lines where a slow noise is even.
double height(double x, double y) {
  // This is 1 where the noise is 0.5 and falls below 0 once it is more than 1/9 away.
  double even = 1 - 9 * std::abs(clouds(x / W, y / H * 0.7, 3, 2, 41) - 0.5);
  return even * (0.6 + 0.8 * clouds(x / W, y / H * 0.7, 9, 2, 47));
}
double wood(double x, double y) { return clouds(x / W, y / H * 0.7, 7, 3, 91); }

void peak(Canvas& c, double x, double y, double w, double h) {
  std::vector<Point> edge{{x - w, y}, {x - w * 0.55, y - h * 0.42}, {x - w * 0.2, y - h * 0.86},
                          {x, y - h}, {x + w * 0.24, y - h * 0.7},  {x + w * 0.6, y - h * 0.36},
                          {x + w, y}};
  // The outline is shaken once, before both uses, so that the wash and the ink line agree.
  for (Point& p : edge) p.x += c.random(-2, 2), p.y += c.random(-2, 1);
  c.smooth(edge, false).line(x + w, y + 5).line(x - w, y + 5).close();
  c.fillDown({{0, 0x6f8f80}, {0.55, 0xa9b89c}, {1, Color(0xdccfa6, 0)}});
  c.smooth(edge, false).stroke(Color(0x2c2a24, 0.85), 1.8);
  for (int i = 0; i < 7; i++) {  // the side away from the light
    double t = c.random(0.05, 0.8), px = x + w * t * 0.8, py = y - h * (1 - t) * 0.95;
    c.move(px, py).line(px + w * 0.12, py + h * c.random(0.12, 0.3)).stroke(Color(0x2c2a24, 0.4), 1.3);
  }
}

void grove(Canvas& c, double x, double y, double size) {
  for (Point tree : {Point{0, -0.5}, {-0.6, 0.1}, {0.6, 0.15}, {0, 0.4}})
    c.ellipse(x + tree.x * size, y + tree.y * size, size * 0.52, size * 0.58)
        .form(0x7f9a6a, {.line = 1, .light = 0.9, .ink = 0x3a4630});
}

void worldMap(Canvas& c) {
  // The shore line darkens by up to 0.55 where land is 0 and fades quickly on both sides. Ripples
  // follow lines of equal depth, about 0.024 apart, and die out away from the coast.
  c.eachPixel([](int x, int y) {
    double depth = land(x / DENSITY, y / DENSITY);
    Color sea = Color(0xa9c0b8).mix(0x7fa3a0, std::clamp(-depth * 5, 0.0, 1.0));
    Color shore = Color(0xe9dcb6).mix(0xd9cba0, std::clamp(depth * 3, 0.0, 1.0));
    double coast = std::exp(-std::abs(depth) * 120);
    double ripple = depth < 0 ? 0.1 * std::max(0.0, std::sin(depth * 260)) * std::exp(depth * 14) : 0;
    return (depth < 0 ? sea : shore).dark(0.55 * coast).light(ripple);
  });
  // Draws points until one lies on land above the margin; it would never return if no land rose
  // that high.
  auto inland = [&](double margin) {
    while (true) {
      Point p{c.random(40, W - 40), c.random(50, H - 30)};
      if (land(p.x, p.y) > margin) return p;
    }
  };
  for (int i = 0; i < 13; i++) {  // rivers run down from the heights
    Point p = inland(0.06);
    std::vector<Point> course{p};
    double way = c.random(0, 2 * PI);
    for (int step = 0; step < 90 && land(p.x, p.y) > -0.004; step++) {
      double best = way, lowest = 9;
      for (double turn : {-0.6, -0.3, 0.0, 0.3, 0.6}) {
        // It looks 22 ahead but moves only 11, and the small random term makes the course wander
        // on even ground. The loop's limit lies just below 0, so a river's end reaches into the
        // sea.
        double level = land(p.x + std::cos(way + turn) * 22, p.y + std::sin(way + turn) * 22) + c.random(0, 0.006);
        if (level < lowest) lowest = level, best = way + turn;
      }
      way = best;
      p = {p.x + std::cos(way) * 11, p.y + std::sin(way) * 11};
      course.push_back(p);
    }
    // More than 12 points means at least 12 steps, or 132 units; shorter courses are dropped.
    if (course.size() > 12) c.smooth(course, false).stroke(Color(0x3f6a72, 0.7), 4).stroke(0x9cc0bc, 2.4);
  }
  struct Place {
    Point at;
    bool mountain;
  };
  std::vector<Place> places;
  for (int i = 0; i < 5200; i++) {
    Point p = inland(0.02);
    // Height is tested first, so a spot that suits both becomes a mountain.
    if (height(p.x, p.y) > 0.42)
      places.push_back({p, true});
    else if (wood(p.x, p.y) > 0.58)
      places.push_back({p, false});
  }
  // Sorting by y puts near things over far ones, and also decides who keeps a crowded spot, since
  // the loop below serves the first comer.
  std::sort(places.begin(), places.end(), [](const Place& a, const Place& b) { return a.at.y < b.at.y; });
  std::vector<Point> taken;
  for (const Place& place : places) {
    // Only the newcomer's room counts: a peak needs 24 across or 14.4 down from anything placed, a
    // grove 10 or 6.
    double room = place.mountain ? 24 : 10;
    if (std::any_of(taken.begin(), taken.end(), [&](Point q) {
          return std::abs(q.x - place.at.x) < room && std::abs(q.y - place.at.y) < room * 0.6;
        }))
      continue;
    taken.push_back(place.at);
    // A height of 0.62 gives 0.2 * 52 + 12 = 22.4; the cap holds peaks to 43.2.
    double size = place.mountain ? std::min(0.6, height(place.at.x, place.at.y) - 0.42) * 52 + 12 : c.random(5, 8);
    if (place.mountain)
      peak(c, place.at.x, place.at.y, size * c.random(0.75, 1), size * c.random(1.1, 1.6));
    else
      grove(c, place.at.x, place.at.y - size, size);
  }
  for (int i = 0; i < 130; i++) {  // waves
    Point p{c.random(30, W - 30), c.random(30, H - 30)};
    if (land(p.x, p.y) > -0.06) continue;
    c.move(p.x - 13, p.y)
        .curve(p.x - 8, p.y - 6, p.x - 3, p.y - 6, p.x, p.y)
        .curve(p.x + 4, p.y - 6, p.x + 9, p.y - 6, p.x + 13, p.y)
        .stroke(Color(0x3f6468, 0.5), 1.6);
  }
  c.at(W - 118, H - 122, 1, 0, [&] {  // the rose of the winds: red is north, in every language
    for (double r : {62.0, 50.0}) c.circle(0, 0, r).stroke(Color(0x3a2a20, 0.7), 1.8);
    for (int i = 0; i < 8; i++)
      leaf(c, 0, 0, i % 2 ? 34 : 58, i * PI / 4 - PI / 2, 0.12, i == 0 ? RED : Color(0x3a2a20), 1);
  });
  // Grain and darkened edges come last, so they age the ink as well as the ground.
  c.rect(0, 0, W, H).multiply(paperGrain(), 1, 0.8);
  c.rect(0, 0, W, H)
      .fillRound(W / 2, H / 2, W * 0.64,
                 {{0, Color(0x5a3a1a, 0)}, {0.62, Color(0x5a3a1a, 0)}, {1, Color(0x3a2410, 0.55)}});
}

// The land is shared out among these points, in the measure of places (2528 across). Their order is that of
// Settings/World/WorldRegion.txt: the seats of the sects, the regions, and outlying parts of both.
constexpr Point MIDDLES[] = {{1310, 470},  {1092, 855}, {1401, 273},  {491, 983},  {300, 1110},  {1984, 546},
                             {1984, 764},  {1438, 100}, {428, 150},   {819, 240},  {1456, 1310}, {1700, 1074},
                             {1350, 760},  {1611, 555}, {990, 620},   {1693, 828}, {520, 400},   {740, 560},
                             {1019, 1119}, {1150, 290}, {1392, 1065}, {1800, 320}, {728, 1274},  {780, 892}};
// One scale serves both axes: {1310, 470} becomes about 746, 268 on the map.
constexpr double PLACES_ACROSS = 2528;

// How far a point lies inside a part; below 0 it is outside. Borders meander.
double depthIn(int part, double x, double y) {
  // Every part bends the point in the same way, so neighbours share one border without gaps.
  double u = x + 16 * std::sin(y / 41) + 6 * std::sin((x + y) / 15),
         v = y + 16 * std::sin(x / 47) + 6 * std::sin((x - y) / 17);
  auto distance = [&](Point p) { return std::hypot(u - p.x * W / PLACES_ACROSS, v - p.y * W / PLACES_ACROSS); };
  double own = distance(MIDDLES[part]), depth = W;
  for (int other = 0; other < int(std::size(MIDDLES)) && depth > 0; other++)
    if (other != part) depth = std::min(depth, (distance(MIDDLES[other]) - own) / 2);
  // The unbent point is used here, so the part ends at the drawn coast.
  return depth > 0 ? std::min(depth, land(x, y) * 500) : depth;
}

// A white wash that is strongest along its border; the game colours it.
void worldPart(Canvas& c, int part) {
  constexpr double SHADES = 32;
  for (double y = 0; y < H; y++) {
    double from = 0, shade = 0;
    for (double x = 0; x <= W; x++) {
      double depth = depthIn(part, x, y);
      // Rounding to 32 steps lets equal neighbours merge into one run. Depth 0.5 gives 11, the
      // inside settles at 13, and near the peak 33 can occur, hence the clamp when filling.
      double next =
          depth <= 0 ? 0 : std::round(SHADES * std::min(depth / 1.5, 0.42 + 0.58 * std::exp((2 - depth) / 5)));
      if (next == shade) continue;
      if (shade > 0) c.rect(from, y, x - from, 1).fill(Color(0xffffff, std::min(shade / SHADES, 1.0)));
      from = x, shade = next;
    }
  }
}

const Subject parts("map_parts", [](Sheet& s) {
  s.unit = 1;
  // Icons are numbered from 1, so reordering MIDDLES changes which part each name shows.
  for (int part = 0; part < int(std::size(MIDDLES)); part++)
    s.add("icon/map/part/" + std::to_string(part + 1), W, H, {0, 0}, [part](Canvas& c) { worldPart(c, part); });
  s.addWhole("icon/map/swatch", 20, 20, [](Canvas& c) { c.rect(0, 0, 20, 20).fill(0xffffff); });
});

const Subject map("map_world", [](Sheet& s) {
  s.density = DENSITY, s.unit = 1;
  s.addWhole("icon/map/world", W, H, worldMap);
});

}  // namespace
}  // namespace Art
