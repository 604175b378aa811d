#pragma once
#include "engine/draw/sprite.h"

namespace Tolvaran::Engine {

// Neighbours that a brush continues into.
enum Neighbour : uint8_t { Above = 1, RightOf = 2, Below = 4, LeftOf = 8 };

// The pictures of tiles by their numbers, and of brushes, whose picture follows the neighbours.
class TileSet : public Object {
 public:
  // "tile/12" is tile 12, "brush/37/5" is brush 37 with neighbours above and below. What a brush lacks is
  // shown by its picture without neighbours.
  static TileSet* ofPictures();

  void addTile(int number, Sprite* sprite) { tiles_[number] = sprite; }
  void addBrush(int number, int neighbours, Sprite* sprite) { brushes_[number][size_t(neighbours & 15)] = sprite; }

  Sprite* tile(int number) const;  // null when there is none
  Sprite* brush(int number, int neighbours = 0) const;

 private:
  std::unordered_map<int, Ref<Sprite>> tiles_;
  std::unordered_map<int, std::array<Ref<Sprite>, 16>> brushes_;
};

}  // namespace Tolvaran::Engine
