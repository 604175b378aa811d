// Houses with curved roofs: halls, towers, gates and huts.
#include "shapes.h"
#include "sheet.h"

namespace Art {
namespace {

constexpr Color LINE = 0x241c18, PLASTER = 0xf0e6d0, POST = 0x9c3c2c, BEAM = 0x6a2a20, STONE = 0xb8b8b2,
                PAPER = 0xf8e8b8;
constexpr Form PLAIN{.line = 2, .light = 0.7, .wobble = 0.4, .grain = 1.6, .ink = LINE};

struct Roof {
  double width, height;  // at the eaves, and up to the ridge
  // For a width of 370, 0.62 gives a ridge of about 229; the 0.12 of the pavilion brings the roof
  // almost to a point.
  double ridge = 0.46;   // length of the ridge to the width
  Color tiles;
};

// (x, y) is the middle of the eaves. The corners turn upwards.
void roof(Canvas& c, double x, double y, const Roof& r) {
  // w is half the width and top half the ridge. The lift of the corners grows with the size: a
  // width of 370 gives 14 + 9.25 = 23.25.
  double w = r.width / 2, h = r.height, top = w * r.ridge, lift = 14 + w * 0.05;
  // The fourth power keeps the eaves nearly flat and bends them up only near the corners. With a
  // lift of 23.25 the middle hangs 4 below y, half way out it is still 2.5 below, and the corner
  // is 19.25 above.
  auto sag = [&](double t) { return lift * (t * t * t * t) - 4; };  // the eaves' height along their length
  // Every part of the slope takes its points from here, so tiles, edges and outline stay together
  // when the shape is changed. t goes from -1 at the left to 1 at the right. Half way down, the
  // width has grown by only 0.31 of the difference, but 0.65 of the height is gone: steep below
  // the ridge, flat and flaring at the eaves.
  auto column = [&](double t, double v) -> Point {                  // from the ridge, 0, to the eaves, 1
    double bow = std::pow(v, 1.7);
    double px = x + t * (top + (w - top) * bow), base = y - sag(t);
    return {px, y - h + (base - y + h) * (0.3 * v + 0.7 * std::sin(v * PI / 2))};
  };
  // The shade of the eaves falls on whatever is already there, so the wall below has to be drawn
  // before its roof.
  c.ellipse(x, y + 8, w * 0.8, 12).fill(Color(0x0a0810, 0.34));
  std::vector<Point> edge;
  for (int i = 0; i <= 12; i++) edge.push_back(column(-1, i / 12.0));
  // The eaves between the corners lie 6 lower, which gives the roof its thickness. The corners
  // themselves, i of 0 and 16, are left to the two sides.
  for (int i = 1; i < 16; i++) edge.push_back({column(-1 + i / 8.0, 1).x, column(-1 + i / 8.0, 1).y + 6});
  for (int i = 12; i >= 0; i--) edge.push_back(column(1, i / 12.0));
  c.polygon(edge).form(r.tiles.dark(0.2),
                       {.line = 2.4, .light = 1.1, .soft = 2, .wobble = 0.2, .grain = 2, .ink = LINE});
  // One row for each 10 of width, and one more. A width below 10 would make this 0 and the
  // division for t meaningless; the narrowest roof here, 124, gives 12.
  int rolls = int(r.width / 10);
  for (int i = 0; i <= rolls; i++) {  // round tiles in rows down the slope
    // The rows stop just short of the edges, at 0.985, where the hips are laid over them.
    double t = -0.985 + 1.97 * i / rolls;
    std::vector<Point> line;
    for (int k = 0; k <= 8; k++) line.push_back(column(t, k / 8.0));
    // Light comes from the left: the tiles are lightened by 0.59 there, less and less towards the
    // right, and darkened by 0.07 at the far end. The sign picks light() or dark(), each of which
    // gets a positive amount.
    double light = 0.26 - 0.34 * t;
    Color roll = light > 0 ? r.tiles.light(light) : r.tiles.dark(-light);
    c.smooth(line, false).stroke(r.tiles.dark(0.62), 5.4).stroke(roll, 3);
    // Short dark strokes across the row mark the joints between tiles.
    for (int k = 1; k < 8; k++) {
      Point p = column(t, k / 8.0);
      c.move(p.x - 1.8, p.y).line(p.x + 1.8, p.y).stroke(r.tiles.dark(0.5).alpha(0.7), 1);
    }
    Point end = column(t, 1);
    c.circle(end.x, end.y + 3, 3.1).fill(r.tiles.light(0.2)).stroke(LINE, 1.1);
  }
  for (double side : {-1.0, 1.0}) {
    std::vector<Point> hip;
    for (int k = 0; k <= 10; k++) hip.push_back(column(side, k / 10.0));
    // One more point beyond the corner, 7 out and 8 up, makes the tip curl.
    hip.push_back({hip.back().x + side * 7, hip.back().y - 8});
    c.smooth(hip, false).stroke(LINE, 9).stroke(r.tiles.light(side < 0 ? 0.2 : 0.02), 5.4);
  }
  // The ridge covers the upper ends of the tile rows and hips, so it comes after them.
  c.round(x - top - 5, y - h - 7, 2 * top + 10, 11, 3).form(r.tiles.dark(0.12), {.line = 2, .light = 1, .ink = LINE});
  for (double side : {-1.0, 1.0}) {
    // An upturned ornament at either end of the ridge, mirrored by side. Its tip is 21 above the
    // ridge and the highest point of a roof: for the upper one of hall(), 104 - 74 - 21 = 9, just
    // inside the picture.
    double e = x + side * (top + 4);
    c.smooth({{e - side * 7, y - h + 3},
              {e + side * 4, y - h + 2},
              {e + side * 9, y - h - 14},
              {e + side * 1, y - h - 21},
              {e - side * 1, y - h - 12},
              {e - side * 8, y - h - 7}})
        .form(r.tiles.dark(0.1), {.line = 1.8, .ink = LINE});
  }
}

void lattice(Canvas& c, double x, double y, double w, double h) {
  c.rect(x, y, w, h).form(PAPER, {.line = 2, .light = 0.3, .wobble = 0, .ink = LINE});
  // Panes are about 8 wide, and there are at least two each way, so even a small window has a
  // cross. A width of 30 gives 3 columns, with bars at 10 and 20.
  int columns = std::max(2, int(w / 8)), rows = std::max(2, int(h / 8));
  for (int i = 1; i < columns; i++)
    c.move(x + w * i / columns, y).line(x + w * i / columns, y + h).stroke(0x5a3422, 1.3);
  for (int i = 1; i < rows; i++) c.move(x, y + h * i / rows).line(x + w, y + h * i / rows).stroke(0x5a3422, 1.3);
}

void doors(Canvas& c, double x, double y, double w, double h) {
  for (double side : {-1.0, 1.0}) {
    // x is the middle of the doorway and y its foot; each leaf takes half of w. The lattice ends
    // at half the height and the panel starts below it, at 0.6.
    double left = side < 0 ? x - w / 2 : x;
    c.rect(left, y - h, w / 2, h).form(0x6a3a24, PLAIN);
    lattice(c, left + 4, y - h + 4, w / 2 - 8, h * 0.46);
    c.rect(left + 5, y - h * 0.4, w / 2 - 10, h * 0.32).stroke(LINE.alpha(0.5), 1.3);
    c.circle(x + side * 5, y - h * 0.46, 2.6).fill(0xe0b050).stroke(LINE, 1);
  }
}

void steps(Canvas& c, double x, double y, double w, double deep) {  // the base, with stairs before the door
  c.rect(x - w / 2, y - deep, w, deep).form(STONE, {.line = 2, .light = 0.7, .wobble = 0.8, .grain = 3, .ink = LINE});
  for (int i = 1; i < int(w / 26); i++)
    c.move(x - w / 2 + i * 26, y - deep + 2).line(x - w / 2 + i * 26, y - 2).stroke(LINE.alpha(0.3), 1.2);
  // Three steps share the height of the base and 8 more, so the lowest comes out in front of it.
  // With a deep of 20 each is 9.3 high, and they widen from 60 to 64 and 68.
  for (int i = 0; i < 3; i++)
    c.rect(x - 30 - i * 2, y - deep + i * (deep + 8) / 3, 60 + i * 4, (deep + 8) / 3)
        .form(STONE.light(0.1), {.line = 1.6, .light = 0.7, .grain = 2, .ink = LINE});
}

// One storey: posts, plaster, windows and, if it is the lowest, a door.
void storey(Canvas& c, double x, double y, double w, double h, bool door) {
  c.rect(x - w / 2, y - h, w, h).form(PLASTER, {.line = 2, .light = 0.5, .grain = 1.6, .ink = LINE});
  // Shade from the roof above, fading out at about a third of the wall.
  c.rect(x - w / 2, y - h, w, h * 0.35).fillDown({{0, Color(0x0a0810, 0.45)}, {1, Color(0x0a0810, 0)}});
  // The last bit makes the number odd, so that there is a middle bay for the door. A width of 210
  // gives 4, which becomes 5 bays of 42; 136 gives 2, which becomes 3.
  int bays = std::max(3, int(w / 52)) | 1;
  double bay = w / bays;
  for (int i = 0; i < bays; i++) {
    double left = x - w / 2 + i * bay;
    if (door && i == bays / 2)
      doors(c, x, y, bay - 8, h - 8);
    else
      lattice(c, left + 10, y - h + 14, bay - 20, h * 0.48);
  }
  // One post more than bays. They come after windows and doors, to stand over the seams, and the
  // beam then covers their tops.
  for (int i = 0; i <= bays; i++)
    c.rect(x - w / 2 + i * bay - 4, y - h - 4, 8, h + 4)
        .form(POST, {.line = 1.8, .light = 1.4, .wobble = 0.1, .ink = LINE});
  c.rect(x - w / 2 - 4, y - h - 4, w + 8, 9).form(BEAM, PLAIN);
}

void plaque(Canvas& c, double x, double y, const std::string& text) {
  // size() counts bytes, and these characters take three each in UTF-8: three characters are 9
  // bytes and give 20 * 3 + 12 = 72. Latin letters, of one byte, would get a plaque too narrow for
  // them.
  double w = 20.0 * double(text.size()) / 3 + 12;
  c.rect(x - w / 2, y - 13, w, 26).form(0x1f2a40, {.line = 1.6, .light = 0.5, .ink = LINE}).stroke(0xe0b050, 1.8);
  c.text(text, x, y, 19, "LXGW WenKai").fill(0xf4d080);
}

void hall(Canvas& c, Color tiles, const std::string& name) {
  c.shadow(212, 326, 200, 26, 0.44);
  steps(c, 200, 328, 344, 20);
  // From the bottom up, each roof over the top of its wall. The upper storey has its foot at 142,
  // slightly below the lower ridge at 138, and so seems to stand on the roof.
  storey(c, 200, 308, 308, 92, true);
  roof(c, 200, 222, {370, 84, 0.62, tiles});
  storey(c, 200, 142, 180, 40, false);
  roof(c, 200, 104, {264, 74, 0.44, tiles});
  plaque(c, 200, 214, name);
}

void house(Canvas& c, Color tiles) {
  c.shadow(150, 246, 132, 20, 0.42);
  steps(c, 140, 248, 236, 14);
  storey(c, 140, 236, 210, 84, true);
  roof(c, 140, 156, {254, 88, 0.5, tiles});
}

void pavilion(Canvas& c, Color tiles) {
  c.shadow(126, 246, 104, 20, 0.4);
  steps(c, 120, 250, 188, 16);
  // The shaded inside comes first, then the outer posts and the railing, and the two nearer posts
  // in front of it.
  c.rect(36, 158, 168, 76).fill(Color(0x181210, 0.3));
  for (double x : {36.0, 204.0}) c.rect(x - 5, 146, 10, 90).form(POST, PLAIN);
  c.rect(40, 206, 160, 6).form(BEAM, PLAIN);
  for (int i = 0; i < 9; i++) c.rect(48 + i * 17.5, 212, 5, 22).form(BEAM, {.line = 1.2, .ink = LINE});
  for (double x : {78.0, 162.0}) c.rect(x - 5, 150, 10, 90).form(POST, PLAIN);
  roof(c, 120, 156, {212, 96, 0.12, tiles});
  // The ball rests on the ridge, which is at 156 - 96 = 60 and reaches 7 higher.
  c.circle(120, 44, 9).form(0xe0b050, {.line = 1.8, .light = 1.8, .ink = LINE});
}

void pagoda(Canvas& c, Color tiles) {
  c.shadow(128, 454, 92, 20, 0.44);
  steps(c, 120, 456, 168, 18);
  double y = 440, w = 136;
  // Each floor is 82 higher and 17 narrower than the last. A roof has its ridge 86 above the foot
  // of its storey, so the next storey starts 4 below that ridge and hides the join.
  for (int floor = 0; floor < 5; floor++) {
    storey(c, 120, y, w, 50, floor == 0);
    roof(c, 120, y - 46, {w + 74, 40, 0.6, tiles});
    y -= 82, w -= 17;
  }
  // y has gone one floor beyond the last and is 30 here; another number of floors moves the spire
  // with it. The rings sit at 36, 25 and 14.
  limb(c, {{120, y + 20}, {120, y - 14}, {120, y - 34}}, 9, 2).form(0xe0b050, {.line = 1.6, .light = 1.8, .ink = LINE});
  for (int i = 0; i < 3; i++)
    c.ellipse(120, y + 6 - i * 11, 10 - i * 2, 3.4).form(0xe0b050, {.line = 1.4, .ink = LINE});
}

void gate(Canvas& c, Color tiles, const std::string& name) {
  c.shadow(186, 276, 162, 16, 0.36);
  for (double x : {40.0, 122.0, 238.0, 320.0}) {
    c.rect(x - 8, 120, 16, 150).form(POST, PLAIN);
    c.rect(x - 16, 252, 32, 24).form(STONE, {.line = 2, .grain = 3, .ink = LINE});
  }
  c.rect(26, 148, 308, 14).form(BEAM, PLAIN), c.rect(108, 96, 144, 14).form(BEAM, PLAIN);
  c.rect(118, 110, 124, 38).form(0x2f5a52, PLAIN);
  // The two low roofs come before the middle one, which is higher and overlaps their inner ends.
  for (double x : {80.0, 280.0}) roof(c, x, 140, {124, 38, 0.5, tiles});
  roof(c, 180, 92, {210, 52, 0.5, tiles});
  plaque(c, 180, 128, name);
}

void hut(Canvas& c) {
  c.shadow(122, 214, 98, 16, 0.4);
  c.rect(40, 130, 150, 82).form(0xc8b080, {.line = 2, .light = 0.6, .grain = 3, .ink = LINE});
  for (int i = 1; i < 12; i++) c.move(40 + i * 12.5, 132).line(40 + i * 12.5, 210).stroke(LINE.alpha(0.35), 1.4);
  c.rect(96, 148, 36, 64).form(0x4a3020, PLAIN);
  c.rect(54, 150, 28, 24).form(0x2a1c14, PLAIN);
  c.move(68, 150).line(68, 174).move(54, 162).line(82, 162).stroke(0x8a6a40, 3);
  // The thatch overhangs the walls, which go from 40 to 190, by 26 at either side.
  c.smooth({{14, 142}, {48, 78}, {78, 50}, {152, 50}, {182, 78}, {216, 142}, {116, 154}})
      .form(0xd4b468, {.line = 2.2, .light = 1.3, .soft = 2, .wobble = 1.4, .grain = 4, .ink = LINE});
  for (int i = 0; i < 150; i++) {
    // The straws spread with the outline: 40 to either side of 115 at the top, about 93 at the
    // lowest, where v is 0.92.
    double t = c.random(-1, 1), v = c.random(0.02, 0.92), x = 115 + t * (40 + 58 * v), y = 54 + 84 * v;
    c.move(x, y)
        .line(x + t * 8, y + c.random(9, 17))
        .stroke(Color(0xf0d890).mix(0x7a5a28, c.random(0, 1)).alpha(0.7), 1.5);
  }
  // 33 * 0.095 is nearly half a wave, so this fringe hangs 9 lower in the middle than at the ends
  // and follows the curved eaves.
  for (int i = 0; i < 34; i++)
    c.move(18 + i * 5.8, 142 + 9 * std::sin(i * 0.095))
        .line(17 + i * 5.8 + c.random(-2, 2), 150 + 9 * std::sin(i * 0.095))
        .stroke(0xb08c48, 2.2);
  c.round(72, 44, 86, 11, 5).form(0xb89048, {.line = 1.8, .grain = 4, .ink = LINE});
}

void watchtower(Canvas& c, Color tiles) {
  c.shadow(104, 326, 62, 14, 0.4);
  // The legs lean inwards, from 54 beside the middle at the foot to 36 at the top, where the
  // platform later covers their ends.
  for (double s : {-1.0, 1.0})
    limb(c, {{100 + s * 54, 328}, {100 + s * 44, 230}, {100 + s * 36, 140}}, 11, 9).form(0x8a5c38, PLAIN);
  // y is the foot of a pair of crossed braces and w about half the distance of the legs there.
  // Each brace rises by 60 and ends 6 further in, as the legs do.
  for (auto [y, w] : {std::pair{290.0, 48.0}, {220.0, 42.0}}) {
    c.move(100 - w, y)
        .line(100 + w - 6, y - 60)
        .move(100 + w, y)
        .line(100 - w + 6, y - 60)
        .stroke(LINE, 7)
        .stroke(0x9a6c44, 4);
    c.rect(100 - w - 4, y, 2 * w + 8, 8).form(0x8a5c38, PLAIN);
  }
  c.rect(44, 124, 112, 34).form(0x9a6c44, PLAIN);
  for (int i = 1; i < 9; i++) c.move(44 + i * 12.5, 126).line(44 + i * 12.5, 156).stroke(LINE.alpha(0.5), 1.5);
  for (double x : {50.0, 150.0}) c.rect(x - 4, 76, 8, 50).form(POST, PLAIN);
  c.ellipse(100, 104, 15, 17).form(0xf0e0c0, PLAIN);
  roof(c, 100, 82, {156, 58, 0.2, tiles});
}

const Subject houses("houses", [](Sheet& s) {
  const std::string folder = "res/sprs/house/";
  for (auto [name, tiles] : {std::pair{"blue", 0x3f6a82}, {"red", 0x8c4034}, {"green", 0x4a7050}}) {
    // The copy turns the number into a Color and gives the lambdas a plain variable to hold.
    Color color = tiles;
    std::string end = std::string("_") + name;
    s.add(folder + "hall" + end, 410, 350, {200, 300}, [color](Canvas& c) { hall(c, color, "聚仙殿"); });
    s.add(folder + "house" + end, 290, 270, {140, 224}, [color](Canvas& c) { house(c, color); });
    s.add(folder + "pavilion" + end, 250, 270, {120, 224}, [color](Canvas& c) { pavilion(c, color); });
  }
  // The first colour is for the pagoda, the second for the gate. The empty ending leaves the plain
  // names "pagoda" and "gate", while the halls above always carry a colour.
  for (auto [end, stone, tiles] :
       {std::tuple{"", 0x5a5f66, 0x3f6a82}, {"_red", 0x7a4a40, 0x8c4034}, {"_green", 0x4e6a58, 0x4a7050}}) {
    Color ofPagoda = stone, ofGate = tiles;
    s.add(folder + "pagoda" + end, 240, 480, {120, 428}, [ofPagoda](Canvas& c) { pagoda(c, ofPagoda); });
    s.add(folder + "gate" + end, 360, 296, {180, 262}, [ofGate](Canvas& c) { gate(c, ofGate, "山門"); });
  }
  s.add(folder + "hut", 230, 230, {115, 190}, hut);
  s.add(folder + "watchtower", 200, 344, {100, 300}, [](Canvas& c) { watchtower(c, 0x6a5444); });
});

}  // namespace
}  // namespace Art
