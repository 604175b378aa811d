#pragma once
#include <set>

#include "engine/draw/draw_queue.h"
#include "engine/tiles/tile_set.h"

namespace Tolvaran::Engine {

struct Tile {
  int number = 0;  // 0: nothing. -5 is the same tile as 5
  uint8_t quarterTurns = 0;
  uint16_t forward = 0;  // in a layer by rows it has the depth of the row that is so many below it
  Color32 color{255, 255, 255, 255};
  float scale = 1;
  bool operator==(const Tile&) const = default;
};

// One layer of square tiles over the map.
class TileLayer : public Object {
 public:
  explicit TileLayer(int size = 0, TileSet* tiles = nullptr);

  void resize(int size);  // empties it
  int size() const { return size_; }
  TileSet* tiles() const { return tiles_; }
  void setTiles(TileSet* tiles);

  // Cells outside the layer hold nothing and can't be written.
  const Tile& at(int x, int y) const;
  void set(int x, int y, int number, int quarterTurns = 0, int forward = 0);  // counter-clockwise; the colour stays
  void setColor(int x, int y, Color32 color);
  void setScale(int x, int y, float scale);
  void clear();
  void setFaint(const std::set<int>& cells);  // x + y * size; one sees through these

  void draw(DrawQueue& queue);

  std::string name;
  bool visible = true;
  Color32 tint{255, 255, 255, 255};
  Ref<Material> material;  // "Tiles" when there is none
  Vec2 origin;             // lower left corner of cell (0, 0) on the map
  DrawOrder order{SortingLayer::Ground};
  bool byRows = false;   // every row has a depth of its own, so that people pass in front of and behind it
  float rowOffset = 0;   // added to the depth of the rows, which is y - size
  bool hilly = false;    // masses of joined tiles are shaded like hills
  bool covered = false;  // one picture over the whole layer stands for its tiles
  bool held = false;     // keeps its looks until released: for a map that is being filled

 private:
  static constexpr int blockSize = 16, slope = 3;  // slope: cells from a hill's foot to its height
  struct Part {
    Texture* texture;
    int row;  // 0 of a flat layer
    std::vector<Vertex> vertices;
    std::vector<uint32_t> triangles;
  };
  struct Block {
    bool changed = true;
    std::vector<Part> parts;
  };
  void touch(int x, int y);
  bool continues(int x, int y, int number) const { return tiles_->joins(std::abs(at(x, y).number), number); }
  Sprite* pictureOf(int x, int y) const;
  std::vector<float> shadesOf(int left, int low) const;
  void rebuild(Block& block, int left, int low);
  void drawBlock(DrawQueue& queue, const Block& block, int low);

  int size_ = 0, blocksAcross_ = 0;
  Ref<TileSet> tiles_;
  std::vector<Tile> cells_;
  std::set<int> faint_;
  std::vector<Block> blocks_;
};

}  // namespace Tolvaran::Engine
