/*
 * Saves the values of the map's cells to a file, loads them into layers of its own, and lets them
 * spread there without touching the map. UpdateLQ goes through the cells a few at a time, and
 * UpdateLingUnit lets one cell shrink and flow into its neighbours. The layers are drawn as
 * landscapes of crossing lines, all on one scale.
 */
#include "debug/test_scenes/lingtest.h"

#include <filesystem>
#include <fstream>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "debug/test_scenes/test_scene.h"
#include "map/grid_mgr.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/running.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// Every number has its length in front.
template <class T>
void put(std::string& bytes, T value) {
  // The type sets the size in the file, so a type of another width would change the format.
  static_assert(sizeof value == 4);
  bytes += char(sizeof value);
  bytes.append(reinterpret_cast<char*>(&value), sizeof value);
}

template <class T>
T take(std::string_view& bytes) {
  T value;
  size_t length = bytes.empty() ? 0 : uint8_t(bytes[0]);
  // An empty rest counts as length 0 and fails too. A longer number is let through: its first four
  // bytes are used and the others skipped.
  if (length < sizeof value || bytes.size() <= length) throw std::runtime_error("the ling file is damaged");
  std::memcpy(&value, bytes.data() + 1, sizeof value);
  bytes.remove_prefix(length + 1);
  return value;
}

// The landscape, seen from above one of its corners. Its highest mountain always has the same height.
Vec2 flat(int x, int y, float height) { return {float(x - y) * 0.1f, float(x + y) * 0.05f + height * 4}; }

const TestScene lingtestScene("lingtest", [](Wnd_TestScene& window) {
  Ref test = window.root().add<lingtest>();
  window.addButton("Save", [] { lingtest::Save(currentMap()->Ling); });
  window.addButton("Load", [test] { test->xLoad(); });
  window.addButton("Step", [test] { test->Step(); });
  for (auto& [caption, value] : std::initializer_list<std::pair<const char*, bool*>>{{"AutoRun", &test->AutoRun},
                                                                                     {"value", &test->showvalue},
                                                                                     {"svalue", &test->showsvalue},
                                                                                     {"tocalc", &test->showtocalc},
                                                                                     {"aura", &test->showaura},
                                                                                     {"record", &test->record}})
    window.addSwitch(caption, *value);
  window.camera().size = 7;
  window.camera().object()->setPosition({0, 5});
});

}  // namespace

void lingtest::Save(LingMapData* data, const Str& filepath) {
  std::string bytes;
  put(bytes, int32_t(GridMgr::Inst->Size));
  put(bytes, int32_t(GridMgr::Inst->GridCount));
  for (int key = 0; key < GridMgr::Inst->GridCount; ++key) {
    put(bytes, data->cells()[key].Value);
    put(bytes, data->cells()[key].SValue);
    put(bytes, data->GetLingAdd(currentMap(), key));
  }
  writeFile(GFileUtil::LocateFile(filepath), bytes);
}

void lingtest::Load(const Str& filepath) {
  std::error_code none;
  // The record is only ever added to, so that of the last run has to go first.
  std::filesystem::remove(writable(GFileUtil::LocateFile(rec_file)), none);
  auto file = readFile(GFileUtil::LocateFile(filepath));
  if (!file) throw std::runtime_error("there is no file " + filepath.str());
  std::string_view bytes = *file;
  int size = take<int32_t>(bytes), count = take<int32_t>(bytes);
  // Squared in 64 bits, as a damaged size such as 50000 would overflow an int.
  if (size < 0 || int64_t(size) * size != count) throw std::runtime_error("the ling file is damaged");
  // Filled completely before the members change, so a file that breaks off leaves the old
  // landscape as it was.
  std::vector<float> layers[3];
  for (int key = 0; key < count; ++key)
    for (auto& layer : layers) layer.push_back(take<float>(bytes));
  Size = size;
  values = std::move(layers[0]);
  svalues = std::move(layers[1]);
  lingadd = std::move(layers[2]);
}

void lingtest::xLoad() {
  Load();
  // UpdateLQ steps on before it calculates, so -1 makes cell 0 the next.
  curPoint = -1;
}

void lingtest::onFixedStep() {
  if (AutoRun) Step();
}

void lingtest::UpdateLQ(int Count) {
  for (; Count > 0; --Count) {
    // A call never runs on into the next round. With 100 cells and a Count of 30, the fourth call
    // does 10 and stops; with 50, the third merely goes back to the start.
    if (++curPoint >= int(values.size())) {
      curPoint = -1;
      return;
    }
    UpdateLingUnit(curPoint);
  }
}

void lingtest::UpdateLingUnit(int dkey) {
  float& own = values[dkey];
  if (svalues[dkey] < own) {
    constexpr float Much = 2500;
    // Loses 0.1 or one percent, whichever is more: 5 becomes 4.9, 100 becomes 99. From 2500 on the
    // loss grows steeply, and 5000 falls to about 2800. Both formulas give 2475 at 2500, so there
    // is no jump.
    float left = own < Much ? std::min(own - 0.1f, own * 0.99f) : own * std::pow(own / Much, -0.8239087f) * 0.99f;
    own = std::max(left, 0.f);
  }
  // What the cell gets added doesn't flow on; a negative addition counts as none.
  float strength = own - std::max(lingadd[dkey], 0.f);
  if (strength < 1) return;
  constexpr int Neighbours[8][2] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};
  // The strength stays the same for all eight, and what flows out isn't taken from the cell.
  // Neighbours change at once, so cells later in the round already see it.
  for (auto [dx, dy] : Neighbours) {
    int x = dkey % Size + dx, y = dkey / Size + dy;
    // Without the check on x, a cell at the left edge would flow into the end of another row.
    if (x < 0 || y < 0 || x >= Size || y >= Size) continue;
    int to = x + y * Size;
    float there = tocalc(to);
    if (strength <= there) continue;
    float flow = LingMapData::flowFor(strength - there);
    if (record) write(dkey, strength, to, there, flow);
    values[to] = std::max(values[to] + flow, 0.f);
  }
}

void lingtest::write(int from, float strength, int to, float there, float flow) const {
  // Opened and closed for each line, so the line is written out before the calculation goes on.
  std::ofstream(writable(GFileUtil::LocateFile(rec_file)), std::ios::app)
      << formatText("({0}.{1},{2}:{3}) => ({4}.{5},{6}:{7}) : {8}\n", from % Size, from / Size, from, strength,
                    to % Size, to / Size, to, there, flow);
}

// --- The landscape ---

void lingtest::draw(DrawQueue& queue) {
  if (showvalue) drawLayer(queue, values, {1, 1, 1});
  if (showsvalue) drawLayer(queue, svalues, {1, 0, 0});
  if (showaura) drawLayer(queue, lingadd, {0, 1, 1});
  if (showtocalc) {
    // This layer isn't stored, so it is worked out anew for each drawing.
    std::vector<float> layer(values.size());
    for (size_t key = 0; key < layer.size(); ++key) layer[key] = tocalc(int(key));
    drawLayer(queue, layer, {0, 0, 1});
  }
  if (viewx >= 0 && viewy >= 0 && viewx < Size && viewy < Size) drawCross(queue);
}

float lingtest::highest() const {
  // Starting from 1 avoids a division by zero and keeps tiny values from looking like mountains.
  // Hidden layers count too, so switching one on doesn't change the scale.
  float most = 1;
  for (auto layer : {&values, &svalues, &lingadd})
    for (float height : *layer) most = std::max(most, height);
  return most;
}

void lingtest::drawLayer(DrawQueue& queue, const std::vector<float>& layer, Color color) const {
  std::vector<Vec2> row(Size), column(Size);
  float unit = 1 / highest();
  for (int i = 0; i < Size; ++i) {
    for (int j = 0; j < Size; ++j) {
      // Cells are stored row by row, so the row runs along x at y = i, and the column along y at x
      // = i.
      row[j] = flat(j, i, layer[j + i * Size] * unit);
      column[j] = flat(i, j, layer[i + j * Size] * unit);
    }
    for (auto& line : {row, column}) queue.line(line, 0.02f, 0.02f, color, color, drawOrder());
  }
}

void lingtest::drawCross(DrawQueue& queue) const {
  constexpr Color Yellow{1, 0.92156863f, 0.015686275f};
  int key = viewx + viewy * Size;
  // Follows the first layer shown in this order, or the values if none is.
  float height = showvalue ? values[key] : showtocalc ? tocalc(key) : showsvalue ? svalues[key] : values[key];
  height /= highest();
  // Both lines are level, at the height of the chosen cell, and cross there.
  const Vec2 lines[][2] = {{flat(0, viewy, height), flat(Size, viewy, height)},
                           {flat(viewx, 0, height), flat(viewx, Size, height)}};
  for (auto& line : lines) queue.line(line, 0.03f, 0.03f, Yellow, Yellow, drawOrder());
}

}  // namespace Tolvaran

#include "debug/test_scenes/lingtest.inc"
