#pragma once
#include "engine/draw/sprite.h"

namespace Tolvaran::Engine {

// Neighbours that a tile continues into.
enum Neighbour : uint8_t { Above = 1, RightOf = 2, Below = 4, LeftOf = 8 };

// The pictures of tiles by their numbers. Some have one for every set of neighbours of the same number.
class TileSet : public Object {
 public:
  // All pictures "tile/NAME/NUMBER", "tile/NAME/NUMBER/NEIGHBOURS" and "tile/NAME/NUMBER/15/LOOK".
  static TileSet* named(const std::string& name);

  void add(int number, Sprite* sprite) { add(number, 0, sprite); }
  void add(int number, int neighbours, Sprite* sprite) { pictures_[number][size_t(neighbours & 15)] = sprite; }

  void addLook(int number, Sprite* sprite) { looks_[number].push_back(sprite); }
  void join(int number) {
    joined_.resize(std::max(joined_.size(), size_t(number) + 1));
    joined_[size_t(number)] = true;
  }

  // Without a picture for exactly these neighbours, one for fewer of them is given. Null when there is no such tile.
  // What has all neighbours may have several looks; `place` is any number that chooses one.
  Sprite* picture(int number, int neighbours = 0, uint32_t place = 0) const;
  // The number whose pictures show this tile among joined ones of other numbers: often its own.
  int amongOthers(int number) const { return pictures_.contains(number + Others) ? number + Others : number; }
  // Whether one continues into the other: tiles of the same number, and joined ones of any.
  bool joins(int a, int b) const { return a == b || (isJoined(a) && isJoined(b)); }
  bool isJoined(int number) const { return size_t(number) < joined_.size() && joined_[size_t(number)]; }

 private:
  static constexpr int Others = 100;
  std::unordered_map<int, std::vector<Ref<Sprite>>> looks_;
  std::vector<bool> joined_;  // by number
  std::unordered_map<int, std::array<Ref<Sprite>, 16>> pictures_;
};

}  // namespace Tolvaran::Engine
