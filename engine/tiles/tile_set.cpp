/*
 * Gathers the pictures of a tile set from their names when the set is first asked for, and later
 * chooses among them by number, neighbours and place. Sets are kept by name, so a name without
 * pictures keeps its empty set too.
 */
#include "engine/tiles/tile_set.h"

#include "core/text/convert.h"
#include "engine/draw/pictures.h"

namespace Tolvaran::Engine {

TileSet* TileSet::named(const std::string& name) {
  // Never deleted, so the sets outlast the destruction of statics at exit.
  static auto& sets = *new std::unordered_map<std::string, Ref<TileSet>>;
  auto [entry, fresh] = sets.try_emplace(name);
  if (!fresh) return entry->second;
  entry->second = make<TileSet>();
  const std::string start = "tile/" + name + "/";
  for (const std::string& picture : Pictures::names(start)) {
    // After the start, "5/3" is number 5 with neighbours 3, while a second slash, as in "5/15/2",
    // makes it a further look.
    std::string_view rest = std::string_view(picture).substr(start.size());
    size_t slash = std::min(rest.find('/'), rest.size());
    auto number = parseInteger(rest.substr(0, slash));
    rest = rest.substr(std::min(slash + 1, rest.size()));
    if (!number) continue;
    if (rest.find('/') != rest.npos)
      entry->second->addLook(int(*number), Pictures::find(picture));
    else
      entry->second->add(int(*number), int(parseInteger(rest).value_or(0)), Pictures::find(picture));
  }
  const std::string joined = "tile/joined/" + name + "/";
  for (const std::string& picture : Pictures::names(joined))
    if (auto number = parseInteger(std::string_view(picture).substr(joined.size()))) entry->second->join(int(*number));
  return entry->second;
}

// Looks share the choice with the ordinary picture: of two looks, place 7 gives 7 % 3 = 1, the
// first, and place 6 gives 0, the ordinary one. Otherwise neighbours 7 try 7, then 2, then 0.
Sprite* TileSet::picture(int number, int neighbours, uint32_t place) const {
  auto found = pictures_.find(number);
  if (found == pictures_.end()) return nullptr;
  if (auto looks = looks_.find(number); looks != looks_.end() && (neighbours & 15) == 15)
    if (size_t look = place % (looks->second.size() + 1)) return looks->second[look - 1];
  // The face of a wall only knows what is beside it.
  for (int known : {neighbours & 15, neighbours & (LeftOf | RightOf), 0})
    if (Sprite* sprite = found->second[size_t(known)]) return sprite;
  return nullptr;
}

}  // namespace Tolvaran::Engine
