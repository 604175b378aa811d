/*
 * Holds a square grid of tiles and draws it from meshes kept for blocks of 16 by 16 cells. Writing
 * to a cell marks the blocks whose looks depend on it; drawing walks the blocks in view, rebuilds
 * the marked ones and queues their parts. Pictures and hill shades depend on the cells around a
 * tile, so whoever lets a tile look farther must also widen what set() marks. Origin and tint are
 * applied while drawing and can change without a rebuild.
 */
#include "engine/tiles/tile_layer.h"

#include <algorithm>
#include <bit>

namespace Tolvaran::Engine {

TileLayer::TileLayer(int size, TileSet* tiles) : tiles_(tiles) { resize(size); }

void TileLayer::resize(int size) {
  size_ = std::max(size, 0);
  // Rounds up, so the last block may be partly filled: 40 cells need (40 + 15) / 16 = 3 blocks.
  blocksAcross_ = (size_ + blockSize - 1) / blockSize;
  clear();
}

void TileLayer::clear() {
  cells_.assign(size_t(size_) * size_, {});
  // Fresh blocks start out as changed, so the next draw builds them.
  blocks_.assign(size_t(blocksAcross_) * blocksAcross_, {});
}

void TileLayer::setTiles(TileSet* tiles) {
  tiles_ = tiles;
  for (Block& block : blocks_) block.changed = true;
}

const Tile& TileLayer::at(int x, int y) const {
  // Shared and empty, so that callers can ask for neighbours beyond the edge without checking.
  static const Tile nothing;
  return x < 0 || y < 0 || x >= size_ || y >= size_ ? nothing : cells_[size_t(y) * size_ + x];
}

void TileLayer::touch(int x, int y) {
  if (x >= 0 && y >= 0 && x < size_ && y < size_)
    blocks_[size_t(y / blockSize * blocksAcross_ + x / blockSize)].changed = true;
}

void TileLayer::set(int x, int y, int number, int quarterTurns, int forward) {
  if (x < 0 || y < 0 || x >= size_ || y >= size_) return;
  Tile& tile = cells_[size_t(y) * size_ + x];
  // Keeps the two lowest bits: -1 becomes 3, a quarter turn clockwise.
  auto turns = uint8_t(quarterTurns & 3);
  if (tile.number == number && tile.quarterTurns == turns && tile.forward == forward) return;
  tile.number = number;
  tile.quarterTurns = turns;
  tile.forward = uint16_t(forward);
  // The shade of a hill depends on cells up to slope + 1 away, a picture on the direct neighbours.
  // Both are less than a block, so these nine points hit each block concerned. Clamping matters
  // for a narrow last block: with size 34, cell 30 would ask for 34, which is outside; as 33 it
  // still marks the block that begins at 32.
  const int far = hilly ? slope + 1 : 1;
  for (int dy : {-far, 0, far})
    for (int dx : {-far, 0, far}) touch(std::clamp(x + dx, 0, size_ - 1), std::clamp(y + dy, 0, size_ - 1));
}

void TileLayer::setColor(int x, int y, Color32 color) {
  if (at(x, y).color == color || x < 0 || y < 0 || x >= size_ || y >= size_) return;
  cells_[size_t(y) * size_ + x].color = color;
  // No neighbour's looks depend on the colour, so the cell's own block is enough.
  touch(x, y);
}

void TileLayer::setScale(int x, int y, float scale) {
  if (at(x, y).scale == scale || x < 0 || y < 0 || x >= size_ || y >= size_) return;
  cells_[size_t(y) * size_ + x].scale = scale;
  touch(x, y);
}

void TileLayer::setFaint(const std::set<int>& cells) {
  if (faint_ == cells) return;
  // Cells that stop being faint need a rebuild too, so the old set is walked before it is
  // replaced.
  for (auto* changed : {&std::as_const(faint_), &cells})
    for (int cell : *changed) touch(cell % size_, cell / size_);
  faint_ = cells;
}

Sprite* TileLayer::pictureOf(int x, int y) const {
  int number = std::abs(at(x, y).number);
  if (!tiles_ || number == 0) return nullptr;
  int neighbours = (continues(x, y + 1, number) ? Above : 0) | (continues(x + 1, y, number) ? RightOf : 0) |
                   (continues(x, y - 1, number) ? Below : 0) | (continues(x - 1, y, number) ? LeftOf : 0);
  // Depends on the cell alone, so a rebuild finds the same look again.
  const uint32_t place = (uint32_t(x) * 374761393u + uint32_t(y) * 668265263u) >> 13;  // no pattern that one could see
  int alike = 0;
  for (auto [dx, dy] : {std::pair{0, 1}, {1, 0}, {0, -1}, {-1, 0}})
    alike += std::abs(at(x + dx, y + dy).number) == number;
  // Few sides have the same number, and at least one joined side has another: with one alike and
  // three continued sides, 1 < 2 and 3 > 1.
  const bool amongOthers = alike < 2 && std::popcount(unsigned(neighbours)) > alike;
  return tiles_->picture(amongOthers ? tiles_->amongOthers(number) : number, neighbours, place);
}

// How light the corners of a block's cells are, row by row, when the light comes from the upper left. A hill is the
// higher, the more rock lies around, and its back is uneven.
std::vector<float> TileLayer::shadesOf(int left, int low) const {
  // Shading a corner takes the heights on both sides of it, so 17 corners in a row need 19
  // heights.
  constexpr int corners = blockSize + 1, heights = corners + 2;
  auto rock = [this](int x, int y) { return tiles_->isJoined(std::abs(at(x, y).number)); };
  auto uneven = [](int x, int y) {  // from 0 to 1, changing within some cells
    constexpr int wide = 3;
    auto knot = [](int i, int j) {
      return float((uint32_t(i) * 374761393u + uint32_t(j) * 668265263u) >> 16 & 255) / 255;
    };
    const int i = x / wide, j = y / wide;
    const float u = float(x % wide) / wide, v = float(y % wide) / wide;
    return std::lerp(std::lerp(knot(i, j), knot(i + 1, j), u), std::lerp(knot(i, j + 1), knot(i + 1, j + 1), u), v);
  };
  std::vector<float> height, shades;
  for (int y = low - 1; y < low - 1 + heights; y++)
    for (int x = left - 1; x < left - 1 + heights; x++) {
      int around = 0;
      // Counts the 6 by 6 cells around the corner: columns 7 to 12 for corner 10. Deep inside the
      // rock that is 36 / 36 = 1.
      for (int j = y - slope; j < y + slope; j++)
        for (int i = x - slope; i < x + slope; i++) around += rock(i, j);
      // Places before the layer count as 0 here, since % would give a negative fraction for them.
      height.push_back(float(around) / (4 * slope * slope) + 0.5f * uneven(std::max(x, 0), std::max(y, 0)));
    }
  auto heightAt = [&](int x, int y) { return height[size_t((y + 1) * heights + x + 1)]; };
  for (int y = 0; y < corners; y++)
    for (int x = 0; x < corners; x++) {
      // Positive where the ground rises to the right or falls upwards, and so faces the light.
      // Level ground gets 0.84; 0.2 here already gives full light.
      float towards = heightAt(x + 1, y) - heightAt(x - 1, y) - heightAt(x, y + 1) + heightAt(x, y - 1);
      shades.push_back(std::clamp(0.84f + 0.8f * towards, 0.5f, 1.f));
    }
  return shades;
}

void TileLayer::rebuild(Block& block, int left, int low) {
  block.changed = false;
  block.parts.clear();
  // The reference holds until the next call, which may move the parts.
  auto partFor = [&](Texture* texture, int row) -> Part& {
    for (Part& part : block.parts)
      if (part.texture == texture && part.row == row) return part;
    return block.parts.emplace_back(Part{texture, row, {}, {}});
  };
  // Filled at the first hill tile, which spares blocks without hills the counting of 19 * 19 * 36
  // cells.
  std::vector<float> shades;
  for (int y = low; y < std::min(low + blockSize, size_); y++)
    for (int x = left; x < std::min(left + blockSize, size_); x++) {
      const Sprite* sprite = pictureOf(x, y);
      if (!sprite) continue;
      const Tile& tile = at(x, y);
      auto w = float(sprite->texture()->width()), h = float(sprite->texture()->height());
      const Rect& r = sprite->rect();
      const Vec2 uv[] = {
          {r.x / w, r.y / h}, {r.right() / w, r.y / h}, {r.right() / w, r.bottom() / h}, {r.x / w, r.bottom() / h}};
      // Tiles that are larger than a cell reach beyond it from their pivot.
      const Vec2 size = sprite->size() * tile.scale,
                 corner = Vec2{float(x), float(y)} - sprite->pivot() * (tile.scale / sprite->pixelsPerUnit());
      const Vec2 at[] = {corner, {corner.x + size.x, corner.y}, corner + size, {corner.x, corner.y + size.y}};

      // Counted from the block's lowest row and possibly below 0: row 20 with forward 2 in the
      // block from 16 on gives 2.
      Part& part = partFor(sprite->texture(), byRows ? y - tile.forward - low : 0);
      auto first = uint32_t(part.vertices.size());
      const bool onHill = hilly && tiles_->isJoined(std::abs(tile.number));
      if (onHill && shades.empty()) shades = shadesOf(left, low);
      for (int i = 0; i < 4; i++) {
        Color32 color = tile.color;
        if (faint_.contains(x + y * size_)) color.a /= 3;
        if (onHill) {
          const int right = i == 1 || i == 2, up = i >= 2;
          const float shade = shades[size_t((y - low + up) * (blockSize + 1) + x - left + right)];
          for (uint8_t* channel : {&color.r, &color.g, &color.b}) *channel = uint8_t(float(*channel) * shade);
        }
        // Turning shifts the picture's corners and leaves the square in place, so shades stay with
        // their corners: after one turn, corner 1 shows picture corner 0.
        part.vertices.push_back({at[i], uv[(i - tile.quarterTurns) & 3], color});
      }
      part.triangles.insert(part.triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
}

void TileLayer::drawBlock(DrawQueue& queue, const Block& block, int low) {
  static Shader* const plain = Shader::find("Tiles");
  std::vector<Vertex> placed;
  for (const Part& part : block.parts) {
    // A copy, so that the kept mesh stays free of origin and tint.
    placed = part.vertices;
    for (Vertex& v : placed) {
      v.at += origin;
      v.color = times(v.color, tint);
    }
    DrawOrder place = order;
    // Back to a row of the layer: block 16, part row 2 and size 64 give -46.
    if (byRows) place.depth = float(low + part.row - size_) + rowOffset;
    queue.add({material ? material->shader() : plain, part.texture, material}, placed, part.triangles, place);
  }
}

void TileLayer::draw(DrawQueue& queue) {
  if (!visible || covered || tint.a == 0) return;
  constexpr float beyond = 2;  // tall tiles are seen from farther below
  Rect seen = queue.view().seen();
  auto block = [&](float v) { return std::clamp(int(std::floor(v / blockSize)), 0, blocksAcross_ - 1); };
  for (int row = block(seen.y - beyond - origin.y); row <= block(seen.bottom() + beyond - origin.y); row++)
    for (int column = block(seen.x - beyond - origin.x); column <= block(seen.right() + beyond - origin.x); column++) {
      Block& b = blocks_[size_t(row * blocksAcross_ + column)];
      // A held block stays marked and is rebuilt at the first draw after its release.
      if (b.changed && !held) rebuild(b, column * blockSize, row * blockSize);
      drawBlock(queue, b, row * blockSize);
    }
}

}  // namespace Tolvaran::Engine
