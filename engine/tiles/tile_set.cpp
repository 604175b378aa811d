#include "engine/tiles/tile_set.h"

#include "core/text/convert.h"
#include "engine/draw/pictures.h"

namespace Tolvaran::Engine {

TileSet* TileSet::ofPictures() {
  static auto& set = *new Ref<TileSet>;
  if (set) return set;
  set = make<TileSet>();
  for (const std::string& name : Pictures::names("tile/"))
    if (auto number = parseInteger(std::string_view(name).substr(5))) set->addTile(int(*number), Pictures::find(name));
  for (const std::string& name : Pictures::names("brush/")) {
    std::string_view rest = std::string_view(name).substr(6);
    size_t slash = std::min(rest.find('/'), rest.size());
    auto number = parseInteger(rest.substr(0, slash));
    auto neighbours = parseInteger(rest.substr(std::min(slash + 1, rest.size())));
    if (number) set->addBrush(int(*number), int(neighbours.value_or(0)), Pictures::find(name));
  }
  return set;
}

Sprite* TileSet::tile(int number) const {
  auto found = tiles_.find(number);
  return found == tiles_.end() ? nullptr : found->second.get();
}

Sprite* TileSet::brush(int number, int neighbours) const {
  auto found = brushes_.find(number);
  if (found == brushes_.end()) return nullptr;
  Sprite* sprite = found->second[size_t(neighbours & 15)];
  return sprite ? sprite : found->second[0].get();
}

}  // namespace Tolvaran::Engine
