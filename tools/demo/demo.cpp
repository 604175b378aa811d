// A map of 192 x 192 cells with 3,000 things and 200 people, light, fog and texts.
// demo [size=12] [frames=120] [png=out.png] [x=96] [y=96] [light=1] [window]
#include <sys/resource.h>

#include <chrono>
#include <random>

#include "core/text/convert.h"
#include "engine/draw/canvas.h"
#include "engine/draw/device.h"
#include "engine/draw/pictures.h"
#include "engine/figures/figure.h"
#include "engine/light/light_map.h"
#include "engine/text/text_run.h"
#include "engine/tiles/ground.h"
#include "engine/tiles/map_layers.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

// The yard, the village, the walkers' box and the centre of the fog use fixed coordinates near 96,
// so they do not move when this size changes.
constexpr int mapSize = 192;
// Set before main runs, so the start times printed at the end include reading the options and
// opening the device.
const auto programStart = std::chrono::steady_clock::now();

double now() {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - programStart).count();
}

// User and system time of the whole process in milliseconds. It sums all threads, so a frame can
// cost more CPU time than it lasts.
double cpuTime() {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  auto ms = [](timeval t) { return double(t.tv_sec) * 1e3 + double(t.tv_usec) / 1e3; };
  return ms(usage.ru_utime) + ms(usage.ru_stime);
}

// The fixed seed gives the same sequence on each run. Things, walkers and lamps draw from one
// instance in turn, so one more draw in an early step shifts everything after it.
struct Random {
  std::mt19937 source{7};
  // Dividing by 2^32 maps a draw to 0..1. The highest draws round up to 2^32 as float, so the
  // upper end itself can come out.
  float operator()(float from, float to) { return from + (to - from) * float(source()) / 4294967296.f; }
};

// Smooth noise from 0 to 1.
float noise(float x, float y, int seed) {
  // Hashes a grid point to 0..1 from its low 16 bits. Unsigned arithmetic wraps, which also covers
  // negative points. A point gives the same value from each cell that touches it, so the noise has
  // no seams.
  auto corner = [&](int i, int j) {
    uint32_t h = uint32_t(i) * 374761393u + uint32_t(j) * 668265263u + uint32_t(seed) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xffff) / 65535.f;
  };
  int i = int(std::floor(x)), j = int(std::floor(y));
  float u = x - float(i), v = y - float(j);
  // Eases the fraction so that the slope is zero at grid lines and no creases show: 0.25 becomes
  // 0.0625 * 2.5 = 0.156, while 0.5 stays 0.5.
  u = u * u * (3 - 2 * u);
  v = v * v * (3 - 2 * v);
  return lerp(lerp(corner(i, j), corner(i + 1, j), u), lerp(corner(i, j + 1), corner(i + 1, j + 1), u), v);
}

// The order matters: paint uses these values as indices into its table of looks.
enum Land { Grass, Soil, Sand, Water, Paved };

// Open rectangle from x 87 to 106 and y 92 to 103.
bool inYard(float x, float y) { return std::fabs(x - 96.5f) < 9.5f && std::fabs(y - 97.5f) < 5.5f; }

Land landAt(float x, float y) {
  if (inYard(x, y)) return Paved;
  // The weights add up to 1, so the height stays within 0..1 and the limits below keep their
  // meaning. The coarse noise shapes the lakes, the finer ones roughen their shores.
  float height = 0.6f * noise(x / 22, y / 22, 1) + 0.3f * noise(x / 9, y / 9, 2) + 0.1f * noise(x / 3, y / 3, 3);
  if (height < 0.33f) return Water;
  // Sand is the narrow band just above the water level, so it forms beaches: 0.35 is sand, 0.4 is
  // already grass or soil.
  if (height < 0.375f) return Sand;
  return noise(x / 17, y / 17, 5) > 0.66f ? Soil : Grass;
}

class Ground {
 public:
  Ground() {
    std::array<Ref<Texture>, 4> grounds;
    // The order fixes the ground numbers 0 to 3 that the table in paint refers to.
    const char* const names[] = {"res/ground/grass", "res/ground/soil", "res/ground/stone", "res/ground/shallow"};
    for (size_t i = 0; i < 4; i++) grounds[i] = Pictures::texture(names[i]);
    material_.setTexture(propertyId("_Splat0"), combineGrounds(grounds));
    paint();
  }

  void draw(DrawQueue& queue) {
    queue.add({material_.shader(), Texture::white(), &material_}, Rect{0, 0, mapSize, mapSize}, {SortingLayer::Ground});
  }

 private:
  // Builds two masks for the whole map, one with the weights of the four grounds and one with
  // colours, by stamping a brush on each cell. Both start as plain fills, and these remain if no
  // brush could be loaded.
  void paint() {
    constexpr int side = mapSize * maskPixelsPerCell;
    Image weights(side, side, groundWeights(0)), colors(side, side, {0, 0, 0, 255});
    std::vector<Ref<Texture>> stamps;
    for (int i = 1; i <= 8; i++)
      if (Ref<Texture> stamp = Pictures::texture("res/brush/" + std::to_string(i))) stamps.push_back(stamp);
    // One entry per Land value, in enum order. Soil and sand share ground 1 and differ only in
    // colour; water takes ground 3 and paving ground 2.
    constexpr struct {
      int ground;
      Color32 color;
    } looks[] = {
        {0, {112, 158, 66}}, {1, {176, 138, 92}}, {1, {226, 206, 150}}, {3, {66, 140, 176}}, {2, {196, 194, 184}}};
    // A separate generator, so painting takes nothing from the sequence that places things and
    // people.
    std::mt19937 pick(1);
    for (int x = 0; x < mapSize && !stamps.empty(); x++)
      for (int y = 0; y < mapSize; y++) {
        // Samples the middle of the cell: cell 96, 97 is judged at 96.5, 97.5, the centre of the
        // yard.
        auto look = looks[landAt(float(x) + 0.5f, float(y) + 0.5f)];
        // Both masks get the same brush at the same cell, so the edges of ground and colour
        // coincide.
        const Image& stamp = stamps[pick() % stamps.size()]->image();
        stampGround(weights, stamp, x, y, groundWeights(look.ground));
        stampGround(colors, stamp, x, y, look.color);
      }
    material_.setTexture(propertyId("_ControlMask"), make<Texture>(std::move(weights)));
    material_.setTexture(propertyId("_ColorMask"), make<Texture>(std::move(colors)));
  }

  Material material_{"Ground"};
};

struct Thing {
  Sprite* sprite;
  Vec2 at;
  float scale;
  bool flipped;
};

// Tries random places until count things stand. A refused place is drawn again, so the result has
// exactly count entries unless a list of names is empty.
std::vector<Thing> scatterThings(Random& random, int count) {
  std::vector<Thing> things;
  std::vector<std::string> trees, small;
  for (const std::string& name : Pictures::names("res/sprs/plant"))
    if (!name.ends_with("_trunk") && !name.ends_with("stump") && !name.ends_with("_cut") && !name.ends_with("_young"))
      (name.find("growtrunk") != name.npos ? trees : small).push_back(name);
  // Without this check an empty list would be indexed below.
  if (trees.empty() || small.empty()) return things;
  while (int(things.size()) < count) {
    Vec2 at{random(0, mapSize), random(0, mapSize)};
    Land land = landAt(at.x, at.y);
    // The second yard test, one cell lower, also keeps the strip up to y 104 free. On sand about
    // one try in five is kept.
    if (land == Water || land == Paved || inYard(at.x, at.y - 1) || (land == Sand && random(0, 1) < 0.8f)) continue;
    float woods = noise(at.x / 11, at.y / 11, 77);
    // The noise gathers trees into woods: at 0.5 a thing is a tree in 60% of cases, near 0 hardly
    // ever.
    bool tree = random(0, 1) < woods * 1.2f;
    const auto& names = tree ? trees : small;
    // Neighbours get similar kinds, as the noise sets the base and chance adds at most 0.4. With
    // 10 names and noise 0.5 the index runs from 3 to about 6. The limit 0.999 keeps it below the
    // size.
    size_t kind = size_t(float(names.size()) * std::clamp(woods * 0.6f + random(0, 0.4f), 0.f, 0.999f));
    things.push_back({Pictures::get(names[kind]), at, 1.25f * random(0.8f, 1.1f), random(0, 1) < 0.5f});
  }
  return things;
}

// A compound of houses and walled rooms around the yard.
void buildVillage(std::vector<Thing>& things, std::vector<Ref<TileLayer>>& layers) {
  // A picture that is not found leaves a gap in the village and does not stop the program.
  auto put = [&](const char* name, float x, float y, float scale = 1) {
    if (Sprite* sprite = Pictures::find(name)) things.push_back({sprite, {x, y}, scale, false});
  };
  put("res/sprs/house/hall_blue", 96.5f, 101);
  put("res/sprs/house/house_red", 88.5f, 101.2f);
  put("res/sprs/house/house_green", 104.5f, 101.2f);
  put("res/sprs/house/pavilion_red", 84, 96);
  put("res/sprs/house/pagoda", 110.5f, 98);
  put("res/sprs/house/gate", 96.5f, 91.2f);
  const std::string furniture = "res/sprs/buildingnew/building_";
  for (auto [name, x, y] : {std::tuple{"altar", 96.5f, 96.f},
                            {"lantern", 93.f, 94.5f},
                            {"lantern", 100.f, 94.5f},
                            {"well", 90.f, 94.f},
                            {"bed", 80.f, 89.f},
                            {"bookshelf", 82.f, 90.f},
                            {"table1", 81.f, 88.f}})
    put((furniture + name).c_str(), x, y, 1.25f);

  // Indices into the layers from makeMapLayers, which therefore has to return at least nine.
  constexpr int floorLayer = 3, wallLayer = 7, topLayer = 8;
  // Lays floor on the whole rectangle, then walls on its rim. left and low name the corner with
  // the smallest coordinates.
  auto room = [&](int left, int low, int width, int height, int wall, int floor, Color32 color) {
    for (int y = low; y < low + height; y++)
      for (int x = left; x < left + width; x++) {
        bool rim = x == left || y == low || x == left + width - 1 || y == low + height - 1;
        // The gap is in the low side: a room at 78 with width 7 has its door at x 81.
        bool door = y == low && x == left + width / 2;
        layers[floorLayer]->set(x, y, floor);
        layers[floorLayer]->setColor(x, y, {200, 170, 130});
        if (!rim || door) continue;
        layers[wallLayer]->set(x, y, wall);
        layers[topLayer]->set(x, y, wall);
        layers[wallLayer]->setColor(x, y, color);
        layers[topLayer]->setColor(x, y, color);
      }
  };
  // This room covers x 78 to 84 and y 86 to 91, around the bed, bookshelf and table placed above.
  // Moving it means moving them too.
  room(78, 86, 7, 6, 1, 2, {214, 170, 120});
  room(104, 85, 9, 6, 2, 7, {205, 205, 210});
  room(88, 84, 6, 4, 5, 4, {240, 232, 215});
}

// Position in cells and speed in cells per second; a zero speed marks a figure that stays in
// place.
struct Walker {
  Figure figure;
  Vec2 at, speed;
};

// Spreads people, then one animal per eight people, over a box reaching reach to each side of
// 96.5, 96. For 200 people that makes 225 walkers. walk must get the same reach.
std::vector<Walker> makeWalkers(Random& random, int count, Vec2 reach) {
  constexpr Color32 cloths[] = {{223, 233, 242}, {143, 180, 216}, {201, 138, 138}, {154, 196, 154},
                                {216, 197, 138}, {168, 149, 200}, {106, 127, 149}, {240, 240, 240}};
  constexpr const char* tools[] = {"", "", "", "sword", "axe", "broom", "fan"};
  constexpr const char* doing[] = {"Run", "Run", "Run", "Run", "Idle", "Sit", "Chop", "Talk"};
  std::vector<Walker> walkers;
  for (int i = 0; i < count; i++) {
    PersonLook look;
    look.clothes = look.trousers = cloths[i % 8];
    // The trim never equals the cloth: the two indices differ by 4i + 3, which is odd and so no
    // multiple of 8.
    look.clothesTrim = look.trousersTrim = cloths[(i * 5 + 3) % 8];
    look.hairStyle = 1 + i % 8;
    // Every eleventh person has a beard, with styles 1 to 6 in turn: person 22 gets 1 + 2 = 3.
    look.beard = i % 11 == 0 ? 1 + i / 11 % 6 : 0;
    if (i % 5 == 0) look.hair = {184, 184, 192};
    look.tool = tools[size_t(i) % std::size(tools)];
    Walker walker{Figure::person(look), {96.5f + random(-reach.x, reach.x), 96 + random(-reach.y, reach.y)}, {}};
    // Three people in a row share an action, and half of the entries are Run.
    std::string action = doing[size_t(i / 3) % std::size(doing)];
    walker.figure.motion.playFrom(action, random(0, 1));
    float way = random(0, 6.2831853f);
    if (action == "Run") walker.speed = Vec2{std::cos(way), std::sin(way)} * 1.4f;
    // Radians to degrees. Runners lose this value at the first walk, which derives their facing
    // from the speed.
    walker.figure.facing = way * 57.29578f;
    walkers.push_back(std::move(walker));
  }
  constexpr const char* animals[] = {"wolf",  "fox",    "crane",   "deer", "tiger",
                                     "snake", "rabbit", "chicken", "ox",   "eagle"};
  for (int i = 0; i < count / 8; i++) {
    Walker walker{Figure::animal(animals[size_t(i) % std::size(animals)]),
                  {96.5f + random(-reach.x, reach.x), 96 + random(-reach.y, reach.y)},
                  {}};
    constexpr const char* acts[] = {"Run", "Idle", "Run", "Eat", "Run", "Sleep"};
    std::string action = acts[size_t(i / 2) % std::size(acts)];
    walker.figure.motion.playFrom(action, random(0, 1));
    walker.figure.facing = random(0, 360);
    if (action == "Run") walker.speed = Vec2{random(-1, 1), random(-1, 1)}.normalized() * 1.2f;
    walkers.push_back(std::move(walker));
  }
  return walkers;
}

void walk(std::vector<Walker>& walkers, float seconds, Vec2 reach) {
  for (Walker& w : walkers) {
    w.at += w.speed * seconds;
    // Turning back relies on equal time steps: the next step undoes the one that crossed the edge.
    // If it were shorter, the walker would still be outside and turn again.
    if (std::fabs(w.at.x - 96.5f) > reach.x) w.speed.x = -w.speed.x;
    if (std::fabs(w.at.y - 96) > reach.y) w.speed.y = -w.speed.y;
    // Degrees counted from the y axis towards x, so a speed of 1.4, 0 faces 90. Standing figures
    // are left out and keep their facing.
    if (w.speed.length() > 0) w.figure.facing = std::atan2(w.speed.x, w.speed.y) * 57.29578f;
    w.figure.motion.advance(seconds);
  }
}

// Texts as a game shows them: shaped once and kept.
class Panel {
 public:
  Panel() {
    const std::string body =
        "天苍历二百四十五年腊月，山门初立，弟子三人于月轮山下开荒、伐木、采石，建起第一座大殿。灵气汇聚之处，草木渐生；"
        "夜深灯火未熄，掌门仍在推演功法，思量来年的收成与远行。Disciples cut wood, mine stone and practise.";
    // Cuts the text by measured width, not at words. Each pass shapes all that remains and keeps
    // it whole up to 330 pixels, or else cuts at the byte found at 325. start and length count
    // bytes, and the loop ends only if each cut is longer than zero.
    for (size_t start = 0; start < body.size();) {
      TextRun all(std::string_view(body).substr(start), {.size = 17});
      size_t length = all.width() <= 330 ? body.size() - start : all.byteAt(325);
      lines_.emplace_back(std::string_view(body).substr(start, length), TextStyle{.size = 17});
      start += length;
    }
    for (const char* text :
         {"建造", "采集", "伐木", "挖矿", "种植", "烹饪", "炼丹", "炼器", "制符", "阵法", "世界", "设置"})
      buttons_.emplace_back(text, TextStyle{.size = 18, .bold = true});
  }

  void draw(Canvas& canvas, int width, int height) {
    canvas.begin(width, height);
    auto w = float(width), h = float(height);
    canvas.fill({0, 0, w, 34}, {28, 32, 38, 210});
    canvas.text(top_, {14, 24}, {240, 230, 200});
    canvas.fill({w - 380, 50, 364, h - 170}, {32, 36, 44, 222});
    canvas.fill({w - 380, 50, 364, 30}, {122, 59, 48, 235});
    canvas.text(title_, {w - 366, 72}, {255, 255, 255});
    for (size_t i = 0; i < lines_.size(); i++) canvas.text(lines_[i], {w - 366, 104 + 24 * float(i)}, {226, 222, 210});
    for (size_t i = 0; i < buttons_.size(); i++) {
      // Buttons are 70 wide with a gap of 6.
      float x = 12 + 76 * float(i);
      canvas.fill({x, h - 60, 70, 46}, {40, 46, 58, 225});
      canvas.text(buttons_[i], {x + (70 - buttons_[i].width()) / 2, h - 31}, {238, 232, 214});
    }
    canvas.finish();
  }

 private:
  TextRun top_{"第246年 春 第8天 07:00   晴   温度 16℃   灵石 1280   弟子 12   速度 ×1", {.size = 17}};
  TextRun title_{"弟子信息", {.size = 18, .bold = true}};
  std::vector<TextRun> lines_, buttons_;
};

// One byte per cell, row by row: 0 within seen, 127 in a ring of 10 cells around it, 255 beyond.
// The noise adds up to 6 cells to the distance, so the border is uneven.
std::vector<uint8_t> makeFog(float seen) {
  std::vector<uint8_t> fog(size_t(mapSize) * mapSize);
  for (int y = 0; y < mapSize; y++)
    for (int x = 0; x < mapSize; x++) {
      float away = distance(Vec2{float(x), float(y)}, {96, 96}) + 6 * noise(float(x) / 5, float(y) / 5, 50);
      fog[size_t(y) * mapSize + size_t(x)] = away < seen ? 0 : away < seen + 10 ? 127 : 255;
    }
  return fog;
}

}  // namespace

int main(int count, char** words) {
  std::unordered_map<std::string, std::string> options;
  for (int i = 1; i < count; i++) {
    std::string word = words[i];
    // A word without an equals sign is taken whole as the name and gets the value "1".
    size_t equals = std::min(word.find('='), word.size());
    options[word.substr(0, equals)] = equals < word.size() ? word.substr(equals + 1) : "1";
  }
  auto number = [&](const char* name, float otherwise) {
    return options.contains(name) ? toValue<float>(options[name], otherwise) : otherwise;
  };

  DeviceOptions device{.screen = options.contains("window") ? Screen::Window : Screen::Memory};
  device.width = int(number("w", 1280));
  device.height = int(number("h", 720));
  // The device comes first, as the pictures and the ground textures are made after it.
  if (!Device::open(device)) {
    fprintf(stderr, "No pictures can be drawn here\n");
    return 1;
  }
  double opened = now();
  Pictures::open(ART_FOLDER);
  Pictures::prepare({"trees", "people", "plants", "houses", "buildings", "tiles"});
  Ground ground;
  releaseEnded();
  double painted = now();

  Random random;
  Vec2 reach{number("reachx", 17), number("reachy", 9)};
  std::vector<Thing> things = scatterThings(random, int(number("things", 3000)));
  std::vector<Ref<TileLayer>> layers = makeMapLayers(mapSize);
  buildVillage(things, layers);
  std::vector<Walker> walkers = makeWalkers(random, int(number("people", 200)), reach);
  LightMap light;
  float day = number("day", 1);
  light.setAmbient(Color(0.95f, 1, 1.1f) * day);
  light.setFog(makeFog(number("seen", 34)), mapSize);
  std::vector<Lamp> lamps;
  for (int i = 0; i < 46; i++) lamps.push_back({{random(0, mapSize), random(0, mapSize)}, 4, {1, 0.75f, 0.4f}, 0.9f});
  // Five lamps in a row across the yard, from x 88.5 to 104.5.
  for (int i = -2; i <= 2; i++) lamps.push_back({{96.5f + float(i) * 4, 94}, 5, {1, 0.75f, 0.4f}, 1});
  light.setLamps(lamps);
  Panel panel;
  Canvas canvas;
  DrawQueue queue;

  CameraView view{.center = {number("x", 96.5f), number("y", 96.3f)}, .size = number("size", 12)};
  view.width = device.width;
  view.height = device.height;
  int frames = int(number("frames", 120));
  double firstFrame = 0, gathering = 0, cpuStart = cpuTime();
  std::vector<double> times;
  for (int frame = 0; frame < frames; frame++) {
    double start = now();
    // Time follows the frame number, not the clock, so the camera and the walkers take the same
    // course at any speed of drawing.
    float time = float(frame) / 60;
    CameraView moved = view;
    moved.center += Vec2{std::sin(time), 0.4f * std::cos(time)} * number("pan", 0.6f);
    walk(walkers, 1.f / 60, reach);
    queue.begin(moved);
    ground.draw(queue);
    for (auto& layer : layers) layer->draw(queue);
    // Things and walkers share one layer and the same depth formula, so they are sorted among each
    // other by y. The depth lies between -192 and 0.
    for (const Thing& t : things)
      queue.add({.sprite = t.sprite,
                 .place = Affine::move(t.at) * Affine::scale(t.scale, t.scale),
                 .order = {SortingLayer::Standing, 0, t.at.y - mapSize},
                 .flipX = t.flipped});
    for (Walker& w : walkers) w.figure.draw(queue, w.at, {SortingLayer::Standing, 0, w.at.y - mapSize});
    if (number("light", 1) > 0) light.draw(queue);
    // Covers walking and filling the queue, but not finish, and is summed over all frames.
    gathering += now() - start;
    queue.finish();
    // The panel follows queue.finish so that it lies over the scene.
    if (number("ui", 1) > 0) panel.draw(canvas, view.width, view.height);
    // Taken after the panel and before present, so the picture holds the complete last frame.
    if (frame == frames - 1 && options.contains("png")) savePng(options["png"], Device::capture());
    Device::present();
    if (frame == 0) firstFrame = now();
    // The first 20 frames are warm-up. CPU time restarts at the end of frame 19 and times begins
    // with frame 20, so both cover the same frames: 100 of 120.
    if (frame == 19) cpuStart = cpuTime();
    if (frame >= 20) times.push_back(now() - start);
  }

  double cpu = (cpuTime() - cpuStart) / std::max<double>(1, double(times.size()));
  std::ranges::sort(times);
  // Needs the sorted times. With 100 samples, 0.95 gives index 94; with no samples the result is
  // 0.
  auto part = [&](double p) { return times.empty() ? 0 : times[size_t(p * double(times.size() - 1))]; };
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  // Linux reports ru_maxrss in kilobytes, hence the division by 1024.
  printf("start: context %.0f ms, ground %.0f ms, first frame %.0f ms; peak memory %ld MB\n", opened, painted - opened,
         firstFrame, usage.ru_maxrss / 1024);
  printf("frame: median %.1f ms, 95%% %.1f ms, CPU %.1f ms; gathering %.2f ms; %zu sprites, %zu + %zu batches\n",
         part(0.5), part(0.95), cpu, gathering / frames, queue.spriteCount(), queue.batchCount(), canvas.batchCount());
}
