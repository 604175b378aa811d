#pragma once
#include "engine/draw/sprite.h"

namespace Tolvaran::Engine {

// Neighbours that a tile continues into.
enum Neighbour : uint8_t { Above = 1, RightOf = 2, Below = 4, LeftOf = 8 };

// The pictures of tiles by their numbers. Some have one for every set of neighbours of the same number.
class TileSet : public Object {
 public:
  // All pictures "tile/NAME/NUMBER" and "tile/NAME/NUMBER/NEIGHBOURS".
  static TileSet* named(const std::string& name);

  void add(int number, Sprite* sprite) { add(number, 0, sprite); }
  void add(int number, int neighbours, Sprite* sprite) { pictures_[number][size_t(neighbours & 15)] = sprite; }

  // Without a picture for exactly these neighbours, one for fewer of them is given. Null when there is no such tile.
  Sprite* picture(int number, int neighbours = 0) const;

 private:
  std::unordered_map<int, std::array<Ref<Sprite>, 16>> pictures_;
};

}  // namespace Tolvaran::Engine
